// The show with which a league begins; its name and its days rise at the end.
#pragma once

#include "Classes/WithFooterScene/Kassen/Shows/SokkoAnimeLayerBase.h"

class SokkoStartAnimeLayer : public SokkoAnimeLayerBase {
public:
	/// The league's type chooses the picture of the armies.
	bool init(int graphicType);
	using SokkoAnimeLayerBase::init;

private:
	void finishAnim(const std::string& movement) override;
	void raiseText(const std::string& text, float size, float y, float delay, Callback<Node*> onArrival);
};
