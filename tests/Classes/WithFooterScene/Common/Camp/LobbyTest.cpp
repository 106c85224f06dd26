// What moves on the guild's pages and on the home page: the news belt, and the members in their camp.
#include "Classes/WithFooterScene/Common/Camp/GuildTickerLayer.h"
#include "Classes/WithFooterScene/Common/Camp/UnitAvatarFieldLayer.h"
#include "Classes/WithFooterScene/Common/Camp/UnitAvatarLayer.h"
#include "tests/Classes/WithFooterScene/HubTest.h"

using testing::ElementsAre;

namespace {

class LobbyTest : public HubTest {
protected:
	/// What passes by on the belt within so many seconds.
	std::vector<std::string> watch(const Node& ticker, int seconds)
	{
		// A text is noted only when it differs from the last one noted, so a label that stays for
		// many frames counts once, while "甲" after "乙" counts again.
		std::vector<std::string> texts;
		// Ten looks of three frames make a second at 30 frames.
		for (int i = 0; i < seconds * 10; ++i) {
			robot.frames(3);
			for (const Ref<Node>& child : ticker.getChildren())
				if (const auto* const label = as<Label>(child))
					if (texts.empty() || texts.back() != label->getText())
						texts.push_back(label->getText());
		}
		return texts;
	}
};

TEST_F(LobbyTest, RunsTheNewsInTurn)
{
	const Ref<Array> texts = Array::create();
	for (const char* const text : {"甲", "乙"})
		texts->append(Text::create(text));
	const Ref<GuildTickerLayer> ticker = GuildTickerLayer::createWithStringList(texts);
	robot.show(Ref<Node>(ticker));
	// Eight seconds are enough for both texts and the start of the second round.
	EXPECT_THAT(watch(*ticker, 8), ElementsAre("甲", "乙", "甲"));

	// A fixed message takes the place of the running news for as long as it is set.
	ticker->setFixMessage(true, "大将を選んでください", true);
	EXPECT_THAT(watch(*ticker, 4), ElementsAre("大将を選んでください"));
	ticker->setFixMessage(false, "", true);
	// The news goes on where it was broken off: "甲" was the last to run, so "乙" is next.
	EXPECT_THAT(watch(*ticker, 2), ElementsAre("乙"));

	// Without a log there is still a ticker, just an empty one.
	EXPECT_EQ(GuildTickerLayer::createWithLogList(nullptr)->getChildrenCount(), 0);
	// The random mode has nothing to pick from here and must show no label.
	const Ref<GuildTickerLayer> empty = GuildTickerLayer::createRandomModeWithStringList(Array::create());
	robot.show(Ref<Node>(empty));
	EXPECT_THAT(watch(*empty, 1), ElementsAre());
}

TEST_F(LobbyTest, LetsTheMembersWalkWithinTheCamp)
{
	// The figures lie in the content folder, but are looked for among the downloads.
	std::filesystem::create_directory_symlink(content / "lobby_unit", download / "lobby_unit");
	// Members 1 and 4 share card 101, whose unit 11 has a figure. Unit 99999 of member 2 has none,
	// and card 7 of member 3 has no record.
	know(R"({"st": {"card_data": {"101": {"ID": 101, "unit_id": 11}, "102": {"ID": 102, "unit_id": 99999}}},
		"guild": {"member_list": [{"player_user_id": "1", "card_id": 101, "player_name": "焔政"},
			{"player_user_id": "2", "card_id": 102}, {"player_user_id": "3", "card_id": 7},
			{"player_user_id": "4", "card_id": 101}]}})");
	// The camp reaches from 130 to 130 + 380 = 510. Measured from the middle of the 640 wide field
	// that is -190 to 190, the limits checked below.
	const Ref<UnitAvatarFieldLayer> field =
	    UnitAvatarFieldLayer::createWithSize({640, 500}, {130, 20, 380, 30}, false, 10);
	field->addAvatar(GuildData::getCurrent());
	robot.show(Ref<Node>(field));

	float left = 0, right = 0;
	std::size_t count = 0;
	for (int i = 0; i < 60 * 30; ++i) {
		robot.frames();
		// Starts anew in each frame, so the last frame decides, while left and right collect the
		// whole minute's walk.
		count = 0;
		for (const Ref<Node>& child : field->getChildren())
			if (is<UnitAvatarLayer>(child)) {
				++count;
				left = std::min(left, child->getPositionX());
				right = std::max(right, child->getPositionX());
			}
	}
	EXPECT_EQ(count, 2u) << "the others have no figure";
	EXPECT_GE(left, -190);
	EXPECT_LE(right, 190);
	EXPECT_GT(right - left, 50) << "they walk";
}

} // namespace
