/*
 * Turns records of the data pool into user objects, narrows them by unit type, and writes one user
 * into a row. The steps are independent: a list can be filled without being filtered.
 */
#include "Classes/WithFooterScene/Common/PlayerRows.h"

#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "model/Records.h"

PlayerRows::Users PlayerRows::at(std::string_view path)
{
	Users users;
	for (Dictionary* const record : Records::at(path))
		users.push_back(GuildUserData::create(record));
	return users;
}

PlayerRows::Users PlayerRows::filter(Users users, int button)
{
	static constexpr int types[] = {1, 3, 2, 4}; // after "all": foot, bow, horse, special
	// Button 0 keeps everybody. The others count from 1, so button 2 looks at types[1] and keeps
	// attribute 3; a button above 4 would read past the table and must not be passed.
	if (button > 0)
		std::erase_if(users,
		              [&](const Ref<GuildUserData>& user) { return user->cardAttribute() != types[button - 1]; });
	return users;
}

void PlayerRows::fill(WidgetTree row, const GuildUserData& user)
{
	static constexpr int noBeginner = -1;

	ui::setLine(row, "txt_name", user.playerName());
	UIWidgetUtil::setLabel(row, "txt_level", format("Lv.%d", user.playerLevel()));
	UIWidgetUtil::setLabel(row, "txt_last_playtime", user.lastUpdateTimeText());
	// Any value but −1 shows the mark, 0 included.
	UIWidgetUtil::setVisible(row, "img_icon_beginner", user.rookie() != noBeginner);
	social::showLeaderCard(row, user.cardID(), user.currentCardLevel());
	UIWidgetUtil::setLabelWithComma(row, "txt_parameter_0", user.playerAttack(), true);
	UIWidgetUtil::setLabelWithComma(row, "txt_parameter_1", user.playerDefense(), true);
	UIWidgetUtil::setLabelWithComma(row, "txt_parameter_2", user.playerHP(), true);
}
