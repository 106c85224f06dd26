/*
 * Plays the show of a draw as a chain of modes: the doors, each card, then the summary. setMode
 * starts a mode's animation through playAnim, await notes the armature whose end counts, and
 * onAnimFinish leads through finishAnim to the next mode. A tap beside the buttons, or the back
 * key, calls changeNextMode, which ends the waiting modes and hurries a card's entry. initLayer
 * reads the records and chooses the door, buildGate makes the shared armatures after the reading
 * ahead, and buildNextCard makes the cards, one a tick or the rest at once when they are due.
 */
#include "Classes/WithFooterScene/Gatya/Draw/GatyaPlayLayer.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/WithFooterScene/Gatya/GachaShow.h"
#include "Classes/WithFooterScene/Gatya/GachaUtil.h"
#include "Classes/kamostudioUtil/AnimeUtil.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/base/Random.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Sprite.h"
#include "engine/ui/Widget.h"
#include "net/QVDataPool.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/FileResource.h"

#include <algorithm>
#include <optional>

static constexpr int summaryPlaces = 11;
static constexpr int firstCheeredRarity = 4;

// Higher numbers lie in front: new marks over the cards, blossoms over both, the buttons over
// everything.
enum Depth { blackZ = 1, baseZ, cardZ, summaryMarkZ, newMarkZ, cherryZ, promptZ = 8, buttonZ = 100 };

GatyaPlayLayer::GatyaPlayLayer() = default;
GatyaPlayLayer::~GatyaPlayLayer() = default;

Ref<GatyaPlayLayer> GatyaPlayLayer::create(const std::vector<Ref<Dictionary>>& cards, int tutorialPageID)
{
	const Ref<GatyaPlayLayer> layer = make<GatyaPlayLayer>();
	layer->initLayer(cards, tutorialPageID);
	return layer;
}

Point GatyaPlayLayer::getCardNewPosition(int index)
{
	// Places count from the screen's centre, four to a row. Index 5 is column 1 of row 1, which
	// gives (-80, 0).
	static constexpr int columns = 4;
	return {float(-240 + 160 * (index % columns)), float(240 - 240 * (index / columns))};
}

int GatyaPlayLayer::getSkipFrame(int rarity)
{
	// The frame to which a tap jumps during a card's entry, by rarity. Where it is 0 there is
	// nothing to jump over, and the tap goes straight to the waiting mode.
	static constexpr int frames[] = {0, 0, 16, 45, 82, 172};
	return rarity >= 0 && rarity <= GachaShow::highestRarity ? frames[rarity] : 0;
}

// --- building --------------------------------------------------------------------------------------------------------

void GatyaPlayLayer::initLayer(const std::vector<Ref<Dictionary>>& cards, int tutorialPageID)
{
	static constexpr int skipTag = 101;

	const Ref<Widget> layout = ui::load("6_5_9_kyouka_ui/6_7_8_inherit_ui");
	// A touchable root could take the taps that are meant for changeNextMode.
	layout->setTouchable(false);
	addWidget(layout);
	getRoot()->setZOrder(buttonZ);
	setTouchPriority(touchOrder::show);
	addChild(BackKeyBlock::create());
	setBackKeyEnabled(true);
	UIWidgetUtil::setButtonSelector(this, "btn_skip", {this, &GatyaPlayLayer::onSkip}, skipTag);
	// finishAnim shows the button when the doors have opened.
	UIWidgetUtil::setVisible(this, "btn_skip", false);

	addChild(ColorLayer::create({0, 0, 0}), blackZ);
	// All records are read before the door is chosen, because the door depends on the count and on
	// bestRarity_.
	for (const Ref<Dictionary>& record : cards)
		addCard(*record);
	if (cards_.empty()) {
		LOG_INFO("m_getCard_num = 0");
		LOG_INFO("_card_rarity_list.size = 0");
	}
	const Dictionary* const master = dataPool().getDictionary(format("st.gacha_data.%d", GachaUtil::getDrawnID()));
	// A missing master record is passed as none rather than type 0, since a single card gets the
	// silver door only with a known type.
	door_ = GachaDoor::choose(master ? std::optional(intOf(master->get("type"))) : std::nullopt, int(cards_.size()),
	                          bestRarity_, tutorialPageID);
	// The armatures are made in the callback, so base_ and the others are unset until it runs.
	GachaShow::readAhead({this, &GatyaPlayLayer::buildGate});
}

void GatyaPlayLayer::buildGate()
{
	base_ = addArmature(GachaShow::baseArmature, baseZ);
	cherry_ = addArmature(GachaShow::cherryArmature, cherryZ);
	newMark_ = addArmature(GachaShow::newMarkArmature, newMarkZ);
	prompt_ = addArmature(GachaShow::promptArmature, promptZ);
	// The armature comes with the gold door, so just the other two metals replace the pictures on
	// its bones.
	if (door_.metal != GachaDoor::gold)
		for (const char* const bone : {"door_rare", "door_rare_add"})
			AnimeUtil::replaceTexture(base_, bone, 0,
			                          door_.metal == GachaDoor::bronze ? "441_door_bronze.png" : "441_door_silver.png");
	setMode(MODE_READY);
}

Ref<Armature> GatyaPlayLayer::addArmature(const std::string& name, int z)
{
	// loaders_ holds on to each loader until onExit clears the list.
	const Ref<Armature> armature = loaders_.emplace_back(GachaShow::load(name))->createArmatureWithDefaultFrameEvent();
	armature->setPosition(GachaShow::screenCenter);
	armature->setMovementEvent({this, &GatyaPlayLayer::onAnimFinish});
	addChild(armature, z);
	return armature;
}

void GatyaPlayLayer::addCard(const Dictionary& record)
{
	// The rarity picks the card's armature and its skip frame, so it is kept within
	// 1..highestRarity; 0 becomes 1.
	const int rarity = std::clamp(intOf(record.get("rarity")), 1, GachaShow::highestRarity);
	bestRarity_ = std::max(bestRarity_, rarity);
	cards_.push_back({intOf(record.get("id")), rarity, intOf(record.get("new_flag")) != 0, {}, {}});
}

bool GatyaPlayLayer::buildNextCard()
{
	// Cards are built in drawn order, so those before builtCards_ have their armature. False means
	// that none is left to build.
	if (builtCards_ == int(cards_.size()))
		return false;
	const int index = builtCards_++;
	Card& card = cards_[std::size_t(index)];
	card.armature = addArmature(GachaShow::getCardArmature(card.rarity), cardZ);
	card.armature->play("ready");
	if (const CardData owned(card.id); owned.getPcCard()) {
		putPicture(*card.armature, "card", owned);
		// The base armature carries the cards of the summary on bones counted from 1: index 0
		// fills "card1". putPicture passes over a bone that does not exist.
		putPicture(*base_, format("card%d", index + 1), owned);
	}
	// Cards past the eleventh get no mark in the summary.
	if (card.isNew && index < summaryPlaces) {
		card.summaryMark = addArmature(GachaShow::newMarkArmature, summaryMarkZ);
		card.summaryMark->setPosition(GachaShow::screenCenter + getCardNewPosition(index));
		card.summaryMark->play("ready");
	}
	return true;
}

void GatyaPlayLayer::putPicture(Armature& armature, std::string_view bone, const CardData& card)
{
	Bone* const holder = armature.getBone(bone);
	const Ref<Sprite> picture = holder ? Sprite::create(FileResource::getCardM(card.getGraID())) : nullptr;
	if (!picture)
		return;
	if (KiraIcon* const sparkle = KiraIcon::addKiraIconLayer(card.getKiraCard(), KiraIcon::forArmatureCards, picture))
		sparkles_.emplace_back(sparkle);
	holder->setCascadeOpacity(true);
	holder->setDisplay(0, picture);
}

void GatyaPlayLayer::onEnterTransitionDidFinish()
{
	GachaAnimeLayerBase::onEnterTransitionDidFinish();
	// Silence for the show; onExit brings the title music back.
	SoundManager::sharedInstance()->playBGM(bgm::none);
}

void GatyaPlayLayer::onExit()
{
	SoundManager::sharedInstance()->playBGM(bgm::title);
	loaders_.clear();
	GachaAnimeLayerBase::onExit();
}

// --- the course ------------------------------------------------------------------------------------------------------

void GatyaPlayLayer::setMode(MODE mode)
{
	LOG_DEBUG("GatyaPlayLayer::setMode %d", mode);
	m_mode = mode;
	switch (mode) {
	case MODE_READY:
		playAnim(ANIM_READY);
		// Nothing is awaited in MODE_READY, so the first door has to be started from here.
		return setMode(MODE_FIRST_DOOR);
	case MODE_CARD_IN:
		// A quick player can get here before anime_update has built every card. The rest are built
		// now, as the next card needs its armature and the summary all the pictures.
		while (buildNextCard()) {
		}
		// Past the last card the summary follows; an empty draw goes there directly.
		return m_getCard_index < int(cards_.size()) ? playAnim(ANIM_CARD_IN) : setMode(MODE_SUMMARY_IN);
	case MODE_CARD_WAIT:
		return playAnim(ANIM_CARD_WAIT);
	case MODE_CARD_OUT:
		return playAnim(ANIM_CARD_OUT);
	case MODE_SUMMARY_IN:
		UIWidgetUtil::setVisible(this, "btn_skip", false);
		return playAnim(ANIM_ANIM5);
	case MODE_SUMMARY:
		return playAnim(ANIM_ANIM6);
	case MODE_ANIM_SINGLE_LAST:
		LOG_DEBUG("goto MODE_ANIM_SINGLE_LAST");
		return playAnim(ANIM_SINGLE_LAST);
	case MODE_END:
		return onOk();
	default: // the doors, whose modes and animations have the same numbers
		return playAnim(ANIM(mode));
	}
}

void GatyaPlayLayer::playAnim(ANIM anim)
{
	m_animMode = anim;
	switch (anim) {
	case ANIM_READY:
		for (Armature* const armature : {base_, cherry_, newMark_})
			armature->play("ready");
		prompt_->play("03_null");
		return;
	case ANIM_ANIM1:
		return await(*base_, door_.metal == GachaDoor::bronze ? "anim1_free" : "anim1");
	case ANIM_ANIM1_LOOP:
		return await(*base_, "anim1_loop");
	case ANIM_ANIM2:
		if (door_.cherry >= 1)
			cherry_->play(format("anim%d", door_.cherry));
		return await(*base_, "anim2");
	case ANIM_ANIM2_LOOP:
		return await(*base_, "anim2_loop");
	case ANIM_ANIM3:
		return await(*base_, "anim3");
	case ANIM_ANIM3_LOOP:
		return await(*base_, "anim3_loop");
	case ANIM_ANIM4:
		return await(*base_, "anim4");
	case ANIM_CARD_IN:
		return await(*getCard().armature, "anim1");
	case ANIM_CARD_WAIT:
	case ANIM_SINGLE_LAST:
		// Both modes look alike but lead on differently: MODE_CARD_WAIT moves to MODE_CARD_OUT
		// when its animation ends, while MODE_ANIM_SINGLE_LAST stays until a tap ends the show.
		if (getCard().isNew)
			newMark_->play("anim1");
		prompt_->play("01_action");
		return await(*getCard().armature, "anim2");
	case ANIM_CARD_OUT:
		newMark_->play("ready");
		prompt_->play("03_null");
		return await(*getCard().armature, "anim3");
	case ANIM_ANIM5:
		return await(*base_, "anim5");
	case ANIM_ANIM6:
		for (const Card& card : cards_)
			if (card.summaryMark)
				card.summaryMark->play("anim2");
		prompt_->play("01_action");
		return await(*base_, "anim6");
	}
	LOG_DEBUG("playAnim :%d", anim);
}

void GatyaPlayLayer::await(Armature& armature, std::string_view movement)
{
	// Set before playing, so that an event sent from within play() is already compared with the
	// right armature.
	awaited_ = &armature;
	armature.play(movement);
}

void GatyaPlayLayer::onAnimFinish(Armature* armature, MovementEvent event)
{
	// addArmature binds every armature to this method, marks and prompt included, so the ends of
	// those not awaited must be ignored.
	if (event == MovementEvent::complete && armature == awaited_.get())
		finishAnim();
}

void GatyaPlayLayer::finishAnim()
{
	switch (m_mode) {
	case MODE_FIRST_DOOR:
	case MODE_SECOND_DOOR:
	case MODE_THIRD_DOOR:
	case MODE_SUMMARY_IN:
		// Relies on the order of MODE: what follows in time must also follow in number.
		return setMode(MODE(m_mode + 1));
	case MODE_DOOR_OPENS:
		// A single card gets no skip button.
		UIWidgetUtil::setVisible(this, "btn_skip", cards_.size() > 1);
		return setMode(MODE_CARD_IN);
	case MODE_CARD_IN:
		return setMode(getCardWaitMode());
	case MODE_CARD_WAIT:
		return setMode(MODE_CARD_OUT);
	case MODE_CARD_OUT:
		// The card is put back before the index moves on, since getCard() would then mean the next
		// one.
		getCard().armature->play("ready");
		++m_getCard_index;
		LOG_DEBUG("finishAnim ANIM_CARD_OUT m_getCard_index:%d", m_getCard_index);
		return setMode(MODE_CARD_IN);
	default:
		LOG_DEBUG("finishAnim:%d", m_animMode);
	}
}

void GatyaPlayLayer::changeNextMode()
{
	switch (m_mode) {
	case MODE_FIRST_WAIT:
		// The voice is heard at the first tap, if the best card has rarity 4 or more; the mode
		// then moves on as for the other doors.
		if (bestRarity_ >= firstCheeredRarity)
			pushsoundplay();
		[[fallthrough]];
	case MODE_SECOND_WAIT:
	case MODE_THIRD_WAIT:
		return setMode(MODE(m_mode + 1));
	case MODE_CARD_IN:
		// For rarity 4, a tap at frame 30 jumps to frame 82, and a second tap goes on to the
		// waiting mode.
		if (const int frame = getSkipFrame(getCard().rarity); getCard().armature->getFrame() < frame)
			return getCard().armature->goToFrameAndPlay(frame);
		return setMode(getCardWaitMode());
	case MODE_CARD_WAIT:
		return setMode(MODE_CARD_OUT);
	case MODE_SUMMARY:
	case MODE_ANIM_SINGLE_LAST:
		return setMode(MODE_END);
	// Taps while a door moves, a card leaves or the summary comes in do nothing.
	default:
		break;
	}
}

void GatyaPlayLayer::onSkip()
{
	// The button may have been held since before the summary.
	if (m_mode >= MODE_SUMMARY_IN)
		return;
	// Each card has its armature by now, because MODE_CARD_IN, which builds them all, starts right
	// after the button appears.
	for (const Card& card : cards_)
		card.armature->play("ready");
	newMark_->play("ready");
	prompt_->play("03_null");
	// This makes base_ the awaited armature, so a late end of a card's movement no longer counts.
	setMode(MODE_SUMMARY_IN);
}

void GatyaPlayLayer::anime_update(float seconds)
{
	// Not before the gate stands, whose first frames have pictures enough to bring.
	if (m_mode > MODE_FIRST_DOOR)
		buildNextCard();
	// Sparkles are held weakly and may be gone along with their pictures, hence the check.
	for (const Weak<KiraIcon>& sparkle : sparkles_)
		if (sparkle)
			sparkle->updateArmature(seconds);
}

void GatyaPlayLayer::pushsoundplay()
{
	static constexpr SoundID cheers[] = {22, 23, 24, 25, 66, 67, 68, 69, 100, 101, 102, 103};
	SoundManager::sharedInstance()->playVOICE(cheers[Random::get().nextBelow(int(std::size(cheers)))]);
}

// --- touches ---------------------------------------------------------------------------------------------------------

bool GatyaPlayLayer::touchBegan(Touch& touch)
{
	if (UIWidgetUtil::isShowedKamoStudioBasePopup()) // which lies above the show
		return false;
	// Noted for touchEnded, so that pressing a button does not also move the show on. The touch is
	// claimed either way, or a tap beside the buttons would never end here.
	isButtonTouched_ = GachaAnimeLayerBase::touchBegan(touch);
	return true;
}

void GatyaPlayLayer::touchEnded(Touch& touch)
{
	GachaAnimeLayerBase::touchEnded(touch);
	if (!isButtonTouched_)
		changeNextMode();
}

void GatyaPlayLayer::keyBackClicked()
{
	changeNextMode();
}
