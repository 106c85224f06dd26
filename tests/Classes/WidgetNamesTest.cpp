// Screens find widgets by name and go on without those that a layout lacks, so a mistyped name says nothing by itself.
// Here every text of the screens that looks like a widget's name has to stand in a built layout or armature.
#include "engine/base/Strings.h"
#include "engine/storage/Files.h"
#include "util/Game.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <set>

namespace {

using Names = std::set<std::string, std::less<>>;

constexpr std::string_view beginnings[] = {"btn_",   "img_",    "txt_",       "dgtxt_", "pnl_",
                                           "bar_",   "scroll_", "cbx_",       "icon_",  "Scroll_",
                                           "Panel_", "Button_", "TextField_", "Label_", "AtlasLabel_"};

/// What looks like a name and stands nowhere.
const Names exceptions{
    // Parts that a layout may have: the screens hide, remove or bind them. The sample world has none.
    "btn_active_status", "btn_beginner", "btn_class", "btn_conquer", "btn_group", "btn_guild_info", "btn_how_play",
    "btn_more1012l", "btn_refusal_subleader", "Scroll_chapter", "btn_solicit_2", "btn_special2", "img_451_icon_skill_5",
    "img_attention_bottom", "img_attention_top", "img_badge_chat", "img_eff_dummy4", "img_exchange_1", "img_icon21",
    "img_icon31", "img_icon51", "img_icon52", "img_icon61", "img_icon62", "img_icon81", "img_item_pnl_%d",
    "img_name_arrow", "img_splendid_marker3", "img_text_box", "img_ticker_cover", "img_txt", "img_username_apeal",
    "img_username_guildleader", "txt_record4", "txt_record5", "txt_sortie_info2", "txt_sortie_info3",
    "txt_sortie_info4", "txt_thumb_lv_0", "txt_thumb_lv_02", "txt_thumb_lv_1", "txt_title5", "txt_title6",
    // Get their number elsewhere.
    "img_hime", "img_icon_saiun", "img_icon_tenun", "img_le", "img_ssr", "pnl_endless", "pnl_evquest_g",
    "pnl_evquest_p", "pnl_guild", "pnl_meikan", "pnl_personal", "pnl_totalpow", "txt_card",
    // Names that copies are given.
    "img_items_%d",
    // Pictures, and words of the server's data.
    "btn_311_gaiden", "btn_311_retsuden", "btn_speed_1x", "btn_speed_2x", "img_action", "img_set"};

/// The names in all built files, and their own, by which some rows are loaded.
Names readBuiltNames()
{
	static constexpr std::string_view key = "\"name\"";
	Names names;
	const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
	for (const std::string& file : files::listBelow((program.parent_path() / "content").string())) {
		if (!file.ends_with(".ExportJson"))
			continue;
		const std::string json = files::read(file).value_or("");
		for (std::size_t at = 0; (at = json.find(key, at)) != json.npos;) {
			at = json.find('"', at + key.size()) + 1;
			names.insert(json.substr(at, json.find('"', at) - at));
		}
		names.insert(std::filesystem::path(file).stem());
	}
	return names;
}

bool looksLikeName(std::string_view text)
{
	return std::ranges::any_of(beginnings, [&](auto& each) { return text.starts_with(each); }) &&
	       std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '%'; });
}

TEST(WidgetNames, StandInABuiltLayout)
{
	const Names names = readBuiltNames();
	ASSERT_FALSE(names.empty());
	Names unused = exceptions;
	for (const std::string& file : files::listBelow(std::filesystem::absolute("Classes").string())) {
		int number = 0;
		for (std::string_view line : engine::split(files::read(file).value_or(""), "\n")) {
			++number;
			const std::vector<std::string> pieces = engine::split(line.substr(0, line.find("//")), "\"");
			for (std::size_t i = 1; i + 1 < pieces.size(); i += 2) { // every second one stands in quotes
				const std::string& text = pieces[i];
				if (!looksLikeName(text))
					continue;
				// "txt_name%d", "txt_name_" and "txt_name" + number are beginnings.
				const std::string beginning = text.substr(0, text.find('%'));
				const bool goesOn = beginning != text || text.ends_with('_') || pieces[i + 1].starts_with(" +");
				const auto name = names.lower_bound(beginning);
				if (name != names.end() && (goesOn ? name->starts_with(beginning) : *name == text))
					continue;
				unused.erase(text);
				EXPECT_TRUE(exceptions.contains(text)) << file << ":" << number << ": no widget \"" << text << "\"";
			}
		}
	}
	EXPECT_THAT(unused, testing::IsEmpty()) << "these are no exceptions any more";
}

} // namespace
