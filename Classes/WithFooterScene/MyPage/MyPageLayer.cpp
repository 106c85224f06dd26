/*
 * Builds the home page from one layout and the data pool once the transition to it has finished,
 * then leads into the login bonus or the chain of dialogs. Banners come first, because their
 * height decides how far the scroll view and its contents shift. Deck, guild, balloons and badges
 * are then filled in by looking up widgets by name. Touches are shut off when the start-up begins
 * and are given back on leaving, unless another home page has taken over.
 */
#include "Classes/WithFooterScene/MyPage/MyPageLayer.h"

#include "Classes/SceneController.h"
#include "Classes/TitleScene/LoginBonusScene.h"
#include "Classes/WithFooterScene/Common/Camp/GuildTickerLayer.h"
#include "Classes/WithFooterScene/Common/Camp/UnitAvatarFieldLayer.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/org/ScrollBar.h"
#include "device/Options.h"
#include "engine/base/Notices.h"
#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Stage.h"
#include "engine/ui/ScrollView.h"
#include "model/CardData.h"
#include "model/DeckData.h"
#include "model/GuildData.h"
#include "model/Records.h"
#include "net/DeviceAccess.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"
#include "util/AppUtil.h"
#include "util/FileResource.h"
#include "util/comController.h"

void MyPageLayer::onEnterTransitionDidFinish()
{
	FooterSceneInfomationEventObserver::onEnterTransitionDidFinish();
	SoundManager::sharedInstance()->playBGM(bgm::title);

	// Has to come before the steps below, which look up their widgets in this layout.
	const Ref<LayoutGroup> group = ui::addLayout(*this, "2_1_mypage", 0, rootTag);
	UIWidgetUtil::setImage(group, "img_background", FileResource::getBackGround());

	// The answer of initTopBanner() is how much higher the banners' area has become; makeRoom()
	// fits the scroll view to it.
	makeRoom(initTopBanner());
	initButtons();
	updateIcons();
	initDeck();
	initGuild();
	if (FooterSceneHeader* const header = getWithFooterScene()->getHeader()) {
		header->backPageID = FooterPageID::home;
		header->setHeaderLayer(HeaderPanel::home);
		header->updateLayer();
	}
	initBalloons();
	// Must follow initBalloons(): during the battle lesson it hides the balloon and date that may
	// just have been shown there.
	initTips();
	start();
}

// Takes one of two ways. With login bonuses waiting, the whole scene is replaced after 0.2 seconds
// and nothing else is set up. Otherwise the dialogs start from step 0 and the page begins to
// listen for notices.
void MyPageLayer::start()
{
	static constexpr float delay = 0.2f;
	// Shut off before the delay, so that no tap can open another page while the start is pending.
	setTouchSceneEnabled(false);

	const Array* const bonuses = dataPool().getArray("login_bonus");
	if (bonuses && !bonuses->isEmpty()) {
		scheduleOnce({this, &MyPageLayer::startLoginBonus}, delay);
		return;
	}
	startupStep_ = 0;
	scheduleOnce({this, &MyPageLayer::checkDialog}, delay);
	if (const int level = dataPool().getInt("pc.level"); level > 0)
		KamoronExt::DeviceAccess::submitGooglePlayLeaderboards(device::options::leaderboard.get(), level);
	setInfomationEvent();
	notices::observe("EVENT_CLOSE_INFOMATION", {this, &MyPageLayer::endInfomationCheckDialog});
}

void MyPageLayer::startLoginBonus()
{
	Stage::get().replaceScene(LoginBonusScene::scene());
}

void MyPageLayer::onExit()
{
	// A home page that has taken this one's place may hold the touches for its own notices.
	const WithFooterScene* const hub = getWithFooterScene();
	const auto* const home = hub ? as<MyPageLayer>(hub->getPage()) : nullptr;
	// The cast gives null for a page of another class, and then the touches come back. They stay
	// as they are only if the current page is a different home page.
	if (!home || home == this)
		setTouchSceneEnabled(true);

	FooterSceneInfomationEventObserver::onExit();
	removeInfomationEvent();
	// The counterpart of the call in start(); without it, a notice could still be sent to a page
	// that has left.
	notices::ignore(this, "EVENT_CLOSE_INFOMATION");
}

// Switches header, footer, the page's layout and the back key together, so that none of them stays
// open while the rest are shut. Scene and layout may be absent, for example on leaving; the back
// key is set in any case.
void MyPageLayer::setTouchSceneEnabled(bool enable)
{
	if (WithFooterScene* const hub = getWithFooterScene())
		hub->setFooterAndHeaderTouchEnable(enable);
	if (LayoutGroup* const group = getRootLayer())
		group->setTouchEnabled(enable);
	allowBackKey(enable);
}

// --- banners ---------------------------------------------------------------------------------------------------------

/// What the layout's own pieces are made for.
static constexpr int usualBannerHeight = 104;

// Fills the container with one clone of the layout's first banner per campaign and answers the
// change of its height, which may be negative. Banners that take 145 and 200 make 345, plus a foot
// of 24 is 369; if the layout had 300, the answer is 69. Without entries or a sample nothing
// changes and the answer is 0.
float MyPageLayer::initTopBanner()
{
	static constexpr float left = 309, top = 28, foot = 24;

	const Array* const entries = dataPool().getArray("campaigns.top_banner");
	if (!entries) {
		LOG_INFO("バナーなし?");
		return 0;
	}
	Widget* const container = getRootLayer()->getByName("img_recommend");
	// Held by a reference, so the sample stays valid after it has been taken out of the container.
	const Ref<Widget> sample(container ? container->getByName("img_banner_0") : nullptr);
	if (!sample)
		return 0;
	const Ref<Widget> secondSample(container->getByName("img_banner_1"));

	float y = top, total = 0;
	for (int i = 0; i < entries->size(); ++i) {
		const Ref<Widget> banner = sample->clone();
		const float height =
		    fillBanner(*banner, comController::getArrayParamDict(entries, i), i == entries->size() - 1);
		// y counts downwards from the container's top, hence the minus sign.
		banner->setPosition(left, -y);
		container->addChild(banner);
		y += height;
		total += height;
	}
	sample->removeFromParent();
	if (secondSample)
		secondSample->removeFromParent();

	const Size before = container->getSize();
	container->setSize(before.width, total + foot);
	LOG_INFO("banners: height %.0f, before %.0f", double(total + foot), double(before.height));
	return container->getSize().height - before.height;
}

// Fills one banner and answers the room it takes, from which the caller places the next. A picture
// 104 high without a balloon takes 145. One 154 high with a balloon text of 30 takes 45 for the
// balloon, 50 for the extra height and 145, together 240.
float MyPageLayer::fillBanner(Widget& banner, Dictionary* entry, bool isLast)
{
	static constexpr float step = 145, frameMargin = 12, textMargin = 15, borderGap = 3;

	const std::string path = FileResource::getRotateBanner(Records::getText(entry, "banner_file"));
	const Ref<Texture> picture = path.empty() ? nullptr : textures::load(path);
	// Without a picture the layout's height is assumed, so extra is 0 and nothing shifts.
	const int height = picture ? picture->getHeight() : usualBannerHeight;
	const int extra = height - usualBannerHeight;

	auto* const button = banner.getByName<Button>("img_banner");
	if (button) {
		if (picture)
			button->setPictures(path, path, path);
		button->setPressedZoom(false);
		button->setTouchable(true);
		// This is how onBanner() learns which campaign was tapped.
		button->setUserObject(entry);
		button->setTap({this, &MyPageLayer::onBanner});
	}
	if (Widget* const frame = banner.getByName("img_banner_frame"))
		frame->setSize(frame->getSize().width, float(height) + frameMargin);

	float balloonHeight = 0;
	if (Widget* const balloon = banner.getByName("img_balloon")) {
		const Size text = replaceBannerText(banner, Records::getText(entry, "top_balloon_text"));
		if (text.height > 0) {
			balloonHeight = text.height + textMargin;
			balloon->setSize(balloon->getSize().width, balloonHeight);
			// A higher picture pushes the balloon down by its extra height; a lower one lets it
			// move up.
			balloon->setPositionY(balloon->getPositionY() - float(extra));
		} else {
			balloon->setVisible(false);
		}
	}
	if (Widget* const border = banner.getByName("img_border"); border && button) {
		border->setVisible(!isLast);
		const float gap = balloonHeight > 0 ? borderGap : 2 * borderGap;
		// The line lies below picture and balloon. With the button at 0 and a height of 104, it
		// comes to -125 without a balloon and to -167 with one of 45.
		border->setPosition(0, button->getPositionY() - float(height) - gap - balloonHeight - textMargin);
	}
	return balloonHeight + float(extra) + step;
}

// Puts a label of several lines in place of the sample text, with the sample's place, anchor, font
// size and colour, and answers its size. An empty text gives an empty size, which fillBanner()
// takes as the sign to hide the balloon.
Size MyPageLayer::replaceBannerText(const Widget& banner, const std::string& text)
{
	auto* const sample = banner.getByName<TextWidget>("txt_banner_balloon");
	if (!sample)
		return {};
	sample->setVisible(false);
	if (text.empty())
		return {};
	static constexpr int defaultFont = 1;
	const Ref<Node> label = UIWidgetUtil::createMultilineLabelEx(text, sample->getSize().width, sample->getFontSize(),
	                                                             defaultFont, sample->getColor());
	label->setAnchorPoint(sample->getAnchorPoint());
	label->setPosition(sample->getPosition());
	sample->getParent()->addChild(label);
	return label->getContentSize();
}

void MyPageLayer::makeRoom(float growth)
{
	/// The layout's view is so much higher than what it holds.
	static constexpr float spare = 150;

	auto* const view = getRootLayer()->getByName<ScrollView>("Scroll_layer");
	if (!view)
		return;
	// A growth of 200 makes the inner area 50 higher, one of 100 makes it 50 lower. Heights count
	// from the bottom, so the children move by the same amount to keep their distance from the
	// top.
	const float shift = growth - spare;
	view->setInnerSize({view->getInnerSize().width, view->getInnerSize().height + shift});
	for (const Ref<Node>& child : view->getChildren())
		child->setPositionY(child->getPositionY() + shift);
	// These two also go down by the full growth to stay below the banners. Together with the shift
	// above, they end up 150 lower than in the layout, however high the banners are.
	for (const char* const name : {"btn_menu", "btn_message"})
		if (Widget* const button = view->getByName(name))
			button->setPositionY(button->getPositionY() - growth);
	view->setBounce(false);

	static constexpr float barHeight = 782;
	static constexpr Point barPlace{610, 108};
	const Ref<ScrollBar> bar = ScrollBar::create(view, barHeight);
	bar->setPosition(barPlace);
	addChild(bar);
}

// --- the deck in use, and the guild ----------------------------------------------------------------------------------

void MyPageLayer::initDeck()
{
	static constexpr int places = 5;
	static constexpr KiraIcon::IconType uprightCard = 3;
	static constexpr Point boonPlace{24, -139};

	const Ref<DeckData> deck = DeckData::create(-1);
	for (int i = 0; i < places; ++i) {
		Widget* const place = getRootLayer()->getByName(format("img_card_dummy_%d", i + 1));
		if (!place)
			continue;
		// Places beyond what the deck can hold are disabled, unlike the merely empty ones below.
		if (i >= deck->getCardMax()) {
			place->setEnabled(false);
			continue;
		}
		// Cleared before the card is checked, so an empty place doesn't keep the layout's sample
		// name.
		UIWidgetUtil::setLabel(place, "txt_busho_name", "");
		const Ref<CardData> card = CardData::create(deck->getCardID(i));
		// An empty place keeps the layout's picture and gets no tap.
		if (card->getGraID() <= 0)
			continue;
		if (auto* const image = as<ImageView>(place))
			image->setPicture(FileResource::getCardRectangle(card->getGraID()));
		place->setTouchable(true);
		place->setTap({this, &MyPageLayer::onDeck});
		KiraIcon::addKiraIcon(card->getKiraCard(), uprightCard, place);
		if (const auto boon = card->getExtraEffect()) {
			const Ref<Sprite> icon = Sprite::create(FileResource::getExtraEffectIcon(
			    boon->type, card->getNewFlag() != 0, true, card->getRarity(), card->getRank(), boon->value));
			if (icon) {
				icon->setPosition(boonPlace);
				place->addNode(icon);
			}
		}
	}
}

void MyPageLayer::initGuild()
{
	static constexpr float rightmostBadge = 237;
	const Ref<GuildData> guild = GuildData::getCurrent();
	LayoutGroup* const group = getRootLayer();

	UIWidgetUtil::setVisible(group, "img_column_guild", false);
	UIWidgetUtil::setLabel(group, "txt_number_rank", dataPool().getInt("pc.power_ranking_in_guild"));
	// Without a guild the label invites the player to look for one; a tap leads to onGuild() in
	// both cases.
	ui::setLine(group, "txt_guild_name", guild ? guild->name() : "ギルドを探す");
	auto* const name = group->getByName<TextWidget>("txt_guild_name");
	UIWidgetUtil::setTextLinkUnderBar(name);
	Widget* const badge = getSign("txt_guild_name", "img_badge_mini");
	ui::setBlinking(badge, dataPool().getInt("guild_request_count") >= 1);
	// Puts the badge at the end of the name, but no further than 237. With a scale of 1 and a
	// badge 40 wide, a name of 200 gives 180, and one of 300 gives 237 instead of 280. The limit
	// is divided by the scale because the badge lies inside the label and is scaled with it.
	if (badge)
		badge->setPositionX(
		    std::min(name->getSize().width - badge->getSize().width / 2, rightmostBadge / name->getScale()));

	initLobby(guild);
}

void MyPageLayer::initLobby(const GuildData* guild)
{
	static constexpr Size lobbySize{640, 500};
	static constexpr Rect walkway{130, 20, 380, 30};
	static constexpr Point lobbyPlace{320, -380}, newsPlace{0, -622};
	static constexpr int background = 10, behind = -1;

	Widget* const base = getRootLayer()->getByName("img_base");
	if (!base)
		return;
	const Ref<UnitAvatarFieldLayer> lobby = UnitAvatarFieldLayer::createWithSize(lobbySize, walkway, true, background);
	lobby->addAvatar(guild);
	lobby->setPosition(lobbyPlace);
	// The negative order draws the avatars behind the base's other contents.
	base->addNode(lobby, behind);

	// The welcome page of the tutorial shows the avatars but no guild news.
	if (getWithFooterSceneNowPageID() == FooterPageID::tutorialWelcomeHome)
		return;
	const Ref<GuildTickerLayer> news = GuildTickerLayer::createWithLogList(dataPool().getArray("guild.log_list"));
	news->setPosition(newsPlace);
	base->addNode(news);
}

// --- balloons --------------------------------------------------------------------------------------------------------

void MyPageLayer::initBalloons()
{
	// All three start without balloon and date; setBalloonText() shows again what has a text.
	// Without "gvg_info" the battle button therefore stays bare.
	for (const char* const name : {"btn_battle", "btn_gacha", "btn_quest"}) {
		Widget* const button = getRootLayer()->getByName(name);
		UIWidgetUtil::setVisible(button, "img_info", false);
		UIWidgetUtil::setVisible(button, "img_date", false);
	}
	setBalloonText("btn_quest", dataPool().getString("top_balloon_text.quest").value_or(""), "");
	setBalloonText("btn_gacha", dataPool().getString("top_balloon_text.gacha").value_or(""), "");

	const Dictionary* const war = dataPool().getDictionary("gvg_info");
	if (!war)
		return;
	const auto getDate = [war](const char* key) {
		return AppUtil::dateToString(comController::getDictParamLongLongInt(war, key));
	};
	// A running league shows its begin and end, otherwise the date on which the next one begins.
	setBalloonText("btn_battle", Records::getText(war, "balloon_text"),
	               comController::getDictParamInt(war, "is_league_ongoing") != 0
	                   ? getDate("current_league_begin") + "〜" + getDate("current_league_end")
	                   : getDate("next_league_begin") + "開戦!");
}

// Shows a button's balloon and date, each only if its text isn't empty. Size and place are changed
// relative to their present values, so a further call with a text on the same layout would add to
// the shift.
void MyPageLayer::setBalloonText(std::string_view buttonName, const std::string& text, const std::string& date)
{
	Widget* const button = getRootLayer()->getByName(buttonName);
	Widget* const balloon = button ? button->getByName("img_info") : nullptr;
	if (!balloon)
		return;

	if (!text.empty()) {
		Ref<Node> words;
		if (buttonName == "btn_quest") {
			words = createColorBalloonText("LvUPで", text, "");
		} else {
			const std::string red =
			    buttonName == "btn_battle" ? dataPool().getString("gvg_info.balloon_text_red").value_or("") : "";
			const std::size_t at = red.empty() ? std::string::npos : text.find(red);
			// Only the first match turns red: "ABCD" with "BC" splits into "A", "BC" and "D". If
			// the red words don't occur in the text, it stays black as a whole.
			words = at == std::string::npos
			            ? createColorBalloonText(text, "", "")
			            : createColorBalloonText(text.substr(0, at), red, text.substr(at + red.size()));
		}
		// The balloon hangs by its upper right corner, and the layout's stands 105 points beside the button's middle.
		static constexpr float middle = 105, margin = 6, widthMore = 15, heightMore = 4;
		const Size size = words->getContentSize();
		// The labels are centred on the layer's lower edge, so half the height is added; the
		// text's top and right edge thus lie 6 inside the balloon's corner.
		words->setPosition(-size.width - margin, -size.height / 2 - margin);
		balloon->removeAllChildren();
		balloon->addChild(words);
		balloon->setSize(size.width + widthMore, balloon->getSize().height + heightMore);
		// Sets the middle 105 left of the old corner, then goes right by half the new width, so
		// balloons of different widths share one middle. Words 100 wide make a balloon of 115 and
		// move its corner by -47.5.
		balloon->setPosition(balloon->getPositionX() - middle + balloon->getSize().width / 2,
		                     balloon->getPositionY() + heightMore);
	}
	balloon->setVisible(!text.empty());

	UIWidgetUtil::setVisible(button, "img_date", !date.empty());
	if (!date.empty())
		UIWidgetUtil::setLabel(button, "txt_date", date);
}

// Lays up to three pieces of text side by side in one layer, each starting where the one before it
// ended. An empty string is allowed for a piece that isn't wanted.
Ref<Node> MyPageLayer::createColorBalloonText(std::string_view before, std::string_view red, std::string_view after)
{
	static constexpr float fontSize = 20;
	static constexpr Color black{0, 0, 0}, vermilion{255, 0, 0};
	const struct {
		std::string_view text;
		Color color;
	} parts[] = {{before, black}, {red, vermilion}, {after, black}};

	const Ref<Layer> layer = Layer::create();
	float width = 0, height = 0;
	for (const auto& part : parts) {
		const Ref<Label> label = Label::create(part.text, "", fontSize);
		label->setFillColor(part.color);
		label->setAnchorPoint(0, 0.5f);
		label->setPositionX(width);
		layer->addChild(label);
		width += label->getContentSize().width;
		// The first piece with a height sets the layer's height, so an empty leading piece doesn't
		// decide it.
		if (height == 0)
			height = label->getContentSize().height;
	}
	layer->setContentSize(width, height);
	return layer;
}

// --- signs and badges ------------------------------------------------------------------------------------------------

Ref<Action> MyPageLayer::createBlinkAction()
{
	return UIWidgetUtil::createBlinkAction();
}

// Null if the layout, the button or the sign is missing; code that uses the result directly has to
// check it.
Widget* MyPageLayer::getSign(std::string_view button, std::string_view sign) const
{
	const Widget* const widget = getRootLayer() ? getRootLayer()->getByName(button) : nullptr;
	return widget ? widget->getByName(sign) : nullptr;
}

// Reads the counts from the pool again, so it can be repeated after they change; the first call is
// made while the page is built.
void MyPageLayer::updateIcons()
{
	const int presents = dataPool().getInt("present.available_num");
	ui::setBlinking(getSign("btn_present_box", "img_badge_middle_1"), presents >= 1);
	UIWidgetUtil::setLabelWithComma(getRootLayer(), "txt_badge_2", presents, true);

	UIWidgetUtil::setVisible(getRootLayer(), "btn_news", dataPool().isReview() <= 0);
	ui::setBlinking(getSign("btn_news", "img_badge_mini"), dataPool().getInt("is_new_info") == 1);
}

void MyPageLayer::initTips()
{
	static constexpr int beginnersBelow = 10;
	LayoutGroup* const group = getRootLayer();

	const bool isLesson = SceneController::sharedController().isTutorialStatusDorvelWithFooterScene();
	ui::setBlinking(getSign("btn_battle", "img_tip"), isLesson);
	// The tip takes the place of balloon and date during the lesson.
	if (isLesson)
		for (const char* const name : {"img_info", "img_date"})
			if (Widget* const hidden = getSign("btn_battle", name))
				hidden->setVisible(false);

	ui::setBlinking(getSign("btn_message", "img_tip"), dataPool().getInt("is_new_message") == 1);
	ui::setBlinking(getSign("btn_map", "img_tip"), dataPool().getInt("is_map_alert") == 1);
	ui::setBlinking(getSign("btn_mission", "img_tip"), dataPool().getInt("pc.achievement_balloon") != 0);
	ui::setBlinking(getSign("btn_other", "img_tip"), dataPool().getInt("pc.achievement_balloon") > 0 || hasMenuNews());
	// The blinking is started here and the sign then made transparent, so that setChatBlink() can
	// switch it through the opacity alone.
	ui::setBlinking(getSign("btn_chat", "img_tip"), true);
	setChatBlink(false);
	UIWidgetUtil::setGuildLogBlink(group);

	Widget* const quest = group->getByName("btn_quest");
	const int level = dataPool().getInt("pc.level");
	// Outside the tutorial, players up to level 9 get a glow on the quest button; from level 10 on
	// it is gone.
	if (quest && dataPool().getInt("pc.is_tutorial") == 0 && level < beginnersBelow) {
		static constexpr float size = 0.66f;
		const Ref<Armature> glow = AnimeLoader::create(getAnimeFile("6_2_1_button_anim"))->createArmature();
		glow->setScale(size);
		glow->play("anim2_1", Armature::Loop::yes);
		quest->addNode(glow);
	}
}

// One of the three is enough: a guild request, a skill ready to level up, or an invitation by a
// guild.
bool MyPageLayer::hasMenuNews()
{
	return dataPool().getInt("guild_request_count") > 0 || dataPool().getInt("direct_skill.can_levelup") == 1 ||
	       dataPool().getInt("guild_scouted_count") > 0;
}

void MyPageLayer::updateMainLayerView()
{
	const bool isNew = hasMenuNews();
	LOG_INFO("update menu mark %d", isNew);
	ui::setBlinking(getSign("btn_other", "img_tip"), isNew);
}

void MyPageLayer::setChatBlink(bool blink)
{
	// Changes the opacity and leaves visibility and blinking alone; without a layout or sign it
	// does nothing.
	if (Widget* const sign = getSign("btn_chat", "img_tip"))
		sign->setOpacity(blink ? 255 : 0);
}
