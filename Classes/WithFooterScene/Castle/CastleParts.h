// The base of the siege's panels and rows: a picture out of a layout, with names that open profiles and a button that
// opens a castle's members.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"

class CardData;

class CastleParts : public Widget {
public:
	/// The picture `child` of a layout in the siege's folder.
	static Ref<Widget> loadPanel(const std::string& layout, std::string_view child);
	static bool isRare(const Dictionary* record);
	/// The kind of profile for that player.
	static int getProfileKind(const std::string& playerID);
	/// "img_icon_chiun", for a card whose boon helps in a siege.
	static void showBoon(WidgetTree tree, const CardData& card);

	/// Shown and live, or neither.
	void setMemberButtonValid(bool valid);

protected:
	/// The boon of cards that helps here.
	static constexpr int siegeBoon = 2;

	void setPanel(Widget* panel);
	/// A player's name, which opens his profile.
	void showPlayer(std::string_view label, const std::string& name, const std::string& playerID);
	/// Thumbnail and unit type.
	void showCastle(const Dictionary* boss, const Dictionary* unit);
	void bindMembers(const char* button, std::string raidID);

	Ref<Widget> panel_;

private:
	void pushPlayer(Widget* link);
	void onProfile();
	void member_button_push();
	void onMembers();

	std::vector<std::string> players_; // by the tags of their links
	int profileKind_ = 0;
	const char* memberButton_ = "";
	std::string raidID_;
};
