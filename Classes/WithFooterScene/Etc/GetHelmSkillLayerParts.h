// One command skill in the tree of GetHelmSkillLayer: a panel of the layout with the skill's record. Its button posts
// "EVENT_GETHELMSKILL_GETBUTTON" with {"ID": the skill}.
#pragma once

#include "engine/ui/Widgets.h"
#include "util/Game.h"

class GetHelmSkillLayerParts : public Widget {
public:
	static Ref<GetHelmSkillLayerParts> create(Ref<Widget> panel, const Dictionary* skill);

	/// Of the record: "ID", "name", "description", "level", "need_point" and "need_id", the skill before it.
	int getInt(const char* key) const;
	std::string getText(const char* key) const;

	/// A cleared skill has no button; another one's is live when the skill can be had.
	void showState(bool isCleared, bool isGetable);

private:
	void onGet();

	Ref<Widget> panel_;
	Ref<Dictionary> skill_;
};
