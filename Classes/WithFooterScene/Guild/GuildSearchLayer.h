// The search for a guild: by name, by id, among the recommended ones, or by conditions of its own.
#pragma once

#include "Classes/WithFooterScene/Guild/GuildDetailSearchLayer.h"
#include "engine/ui/EditBox.h"

class GuildSearchLayer : public GuildDetailSearchLayer {
public:
	GuildSearchLayer();
	void onEnterTransitionDidFinish() override;

private:
	void onRecommend();
	void onNameSearch();
	void onIDSearch();

	Ref<EditBox> nameBox_, idBox_;
};
