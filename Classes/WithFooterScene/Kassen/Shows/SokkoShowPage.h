// The base of the pages that are nothing but one of the league's shows. When it ends, the guild war's top is opened
// again, which may be the next show.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"

class SokkoAnimeLayerBase;

class SokkoShowPage : public FooterSceneMainLayerBase {
public:
	void onEnterTransitionDidFinish() override;
	void onExit() override;
	void keyBackClicked() override {}

protected:
	/// Makes the show and plays it.
	virtual void exec() = 0;
	void play(const Ref<SokkoAnimeLayerBase>& show);

private:
	void onShowEnd();

	Weak<Node> show_;
};
