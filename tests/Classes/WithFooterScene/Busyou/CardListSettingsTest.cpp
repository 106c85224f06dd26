/*
 * Checks what a card list's filter and sort become after the settings are closed and opened again.
 * The settings file lives in a temporary folder, so the player's own file is untouched. choose()
 * writes a choice through one CardListSettings, and read() opens a fresh one, so its answer can
 * come only from the file or the defaults.
 */
#include "Classes/WithFooterScene/Busyou/Select/CardListSettings.h"

#include "engine/storage/Files.h"
#include "model/CardSortCode.h"
#include "tests/engine/storage/TemporaryFolder.h"
#include "util/Game.h"

#include <gtest/gtest.h>

namespace {

class CardListSettingsTest : public testing::Test {
protected:
	CardListSettingsTest() { files::setWritableFolder(folder_.get()); }
	~CardListSettingsTest() override { files::setWritableFolder(before_); }

	static std::string getFile() { return files::getWritableFolder() + "/busyoulist_setting.conf"; }
	/// As the next start finds it.
	static std::pair<int, int> read(SaveType type, bool isTutorial = false)
	{
		CardListSettings settings;
		settings.open(isTutorial);
		return {settings.getChoice(type).filter, settings.getChoice(type).sort};
	}
	static void choose(bool isTutorial)
	{
		CardListSettings settings;
		settings.open(isTutorial);
		settings.setFilter(SaveType::sale, 3);
		settings.setSort(SaveType::sale, CardSortCode::powerUp);
		// Set like a real list, so that KeepsEachListsChoice can show that this one isn't kept.
		settings.setSort(SaveType::none, CardSortCode::powerUp);
		settings.close(isTutorial);
	}

private:
	// Must stay a member with an initializer: it is filled before the constructor's body switches
	// the folder.
	const std::string before_ = files::getWritableFolder();
	TemporaryFolder folder_;
};

using Choice = std::pair<int, int>;

} // namespace

TEST_F(CardListSettingsTest, AFilterWithoutAButtonIsAll)
{
	CardListSettings settings;
	settings.open(false);
	// No button stands for 77, so the next start reads 0.
	settings.setFilter(SaveType::sale, 77);
	settings.close(false);
	EXPECT_EQ(read(SaveType::sale).first, 0);
}

TEST_F(CardListSettingsTest, KeepsEachListsChoice)
{
	choose(false);
	EXPECT_EQ(read(SaveType::sale), Choice(3, CardSortCode::powerUp));
	EXPECT_EQ(read(SaveType::possession), Choice(0, CardSortCode::newest));
	EXPECT_EQ(read(SaveType::formation), Choice(0, CardSortCode::attackDown)) << "it doesn't offer the newest first";
	EXPECT_EQ(read(SaveType::none), Choice(0, CardSortCode::newest));
}

TEST_F(CardListSettingsTest, TheTutorialLeavesTheFileAlone)
{
	// In the tutorial nothing is written, and further down nothing is read either: the saved 3 is
	// there, yet the tutorial starts with 0.
	choose(true);
	EXPECT_FALSE(files::exists(getFile()));
	choose(false);
	EXPECT_EQ(read(SaveType::sale, true), Choice(0, CardSortCode::newest));
}

TEST_F(CardListSettingsTest, OldAndBrokenFilesGiveTheDefaults)
{
	choose(false);
	const std::string text = files::read(getFile()).value();
	std::string old = text;
	// The first 3 after "VER" becomes a 2, which makes the file look older. Its sort then comes
	// back as rarityUp, not as the newest that a broken file gives.
	old[old.find('3', old.find("VER"))] = '2';
	files::write(getFile(), old);
	EXPECT_EQ(read(SaveType::sale), Choice(0, CardSortCode::rarityUp));

	files::write(getFile(), text.substr(0, text.size() / 2));
	EXPECT_EQ(read(SaveType::sale), Choice(0, CardSortCode::newest));
}
