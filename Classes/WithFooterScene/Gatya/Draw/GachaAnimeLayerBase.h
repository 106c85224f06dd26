// A show that lies over the hub, ticks thirty times a second, and tells its owner when it is over.
#pragma once

#include "engine/scene/Node.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class GachaAnimeLayerBase : public LayoutGroup {
public:
	bool init() override
	{
		schedule({this, &GachaAnimeLayerBase::anime_update}, 1.f / 30);
		return LayoutGroup::init();
	}

	void setEndCallbackFunc(Callback<Node*> end) { end_ = std::move(end); }

protected:
	virtual void anime_update(float) {}

	/// Ends the show.
	virtual void onOk()
	{
		end_(this);
		removeFromParent();
	}

private:
	Callback<Node*> end_;
};
