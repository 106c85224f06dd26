/*
 * The hub scene that keeps header, footer and fade while the pages between them change. On
 * entering it builds a stack of containers, fills them and opens the first page that
 * SceneController names. Static functions find the running hub through getInstance, so other
 * screens can use it without a pointer and have to cope when there is none. The rest guards input:
 * a block while the keyboard is open, and the checks that decide whether the back key may act.
 */
#include "Classes/WithFooterScene/WithFooterScene.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/Chat/ChatLayer.h"
#include "Classes/WithFooterScene/Common/Profile/StreakReset.h"
#include "Classes/WithFooterScene/Common/Recovery/ExpandBusyouLayer.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/InputBlockLayer.h"
#include "Classes/layer/ProgressLayer.h"
#include "Classes/layer/ProgressLoadingLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/base/Notices.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Stage.h"
#include "net/QVDataPool.h"

static constexpr char keyboardOpens[] = "VELMORA_KEYBOARD_EXCLUSION_EVENT_OPEN";
static constexpr char keyboardCloses[] = "VELMORA_KEYBOARD_EXCLUSION_EVENT_CLOSE";

static Scene* getRunningScene()
{
	// Null when the stage isn't open; getInstance then finds no hub.
	return Stage::isOpen() ? Stage::get().getRunningScene() : nullptr;
}

Ref<Scene> WithFooterScene::scene(MakePage makePage)
{
	static constexpr int hubTag = 1;
	const Ref<WithFooterScene> hub = make<WithFooterScene>();
	// Set before the hub enters the scene, as its first page is opened once the transition has
	// finished.
	hub->makePage_ = std::move(makePage);
	Ref<Scene> scene = Scene::create();
	scene->addChild(hub, 0, hubTag);
	return scene;
}

WithFooterScene* WithFooterScene::getInstance()
{
	// Looks only at direct children of the running scene, which is where scene() puts the hub.
	if (const Scene* const scene = getRunningScene())
		for (const Ref<Node>& node : scene->getChildren())
			if (auto* const hub = as<WithFooterScene>(node))
				return hub;
	return nullptr;
}

WithFooterScene::~WithFooterScene()
{
	releaseFade();
}

// --- coming and going ------------------------------------------------------------------------------------------------

void WithFooterScene::onEnter()
{
	Layer::onEnter();
	listenToTouches(touchOrder::beforeAll, false);
}

void WithFooterScene::onEnterTransitionDidFinish()
{
	Layer::onEnterTransitionDidFinish();

	static constexpr struct {
		// The z values decide what covers what, not the order of the rows. The fade at 30000
		// covers the pages and the middle container, while header, footer and popups stay above
		// it.
		HubContainer tag;
		int z;
	} containers[] = {{backContainer, 0},       {pageContainer, 10000},   {middleContainer, 20000},
	                  {footerContainer, 45000}, {headerContainer, 40000}, {popupContainer, 50000},
	                  {fadeContainer, 30000}};
	for (const auto& container : containers)
		addChild(Layer::create(), container.z, container.tag);
	// The containers have to exist by now, since createHeader and createFade look theirs up by tag
	// and use them at once. The first page comes last, when header, footer and fade are ready.
	createFooter();
	createHeader();
	createFade();
	setPage(SceneController::sharedController().getWithFooterSceneFirstPage(), nullptr, true);

	notices::observe(keyboardOpens, {this, &WithFooterScene::onOpenKeyboard});
	notices::observe(keyboardCloses, {this, &WithFooterScene::onCloseKeyboard});
}

void WithFooterScene::onExit()
{
	Layer::onExit();
	stopListeningToTouches();
	// Counterpart of the two observers registered when the transition finished.
	notices::ignore(this, keyboardOpens);
	notices::ignore(this, keyboardCloses);
}

void WithFooterScene::createHeader()
{
	Node* const container = getChildByTag(headerContainer);
	// A second call replaces the header instead of adding another.
	container->removeAllChildren();
	const Ref<FooterSceneHeader> header = FooterSceneHeader::create();
	container->addChild(header);
	header_ = header;
	header->setWithFooterScene(this);
	header->setTouchPriority(touchOrder::header);
	header->setHeaderLayer(HeaderPanel::home);
}

// --- the fade --------------------------------------------------------------------------------------------------------

static constexpr char darkened[] = "FOOTERSCENEFADE_EVENT_OUTEND";
// The darkened notice leads to prevFadeEnd, this one to nextFadeEnd.
static constexpr char cleared[] = "FOOTERSCENEFADE_EVENT_INEND";

void WithFooterScene::createFade()
{
	// Drops an earlier fade and its observers, so that each notice is registered once.
	releaseFade();
	fade_ = FooterSceneFade::create();
	getChildByTag(fadeContainer)->addChild(fade_, 0, fadeTag);
	notices::observe(darkened, {this, &WithFooterScene::prevFadeEnd}, fade_);
	notices::observe(cleared, {this, &WithFooterScene::nextFadeEnd}, fade_);
}

void WithFooterScene::releaseFade()
{
	// Makes a repeated call harmless: the pointer is cleared at the end, and the destructor calls
	// this whether or not a fade was ever made.
	if (!fade_)
		return;
	notices::ignore(this, darkened);
	notices::ignore(this, cleared);
	fade_->removeFromParent();
	fade_->release();
	fade_ = nullptr;
}

// --- touches ---------------------------------------------------------------------------------------------------------

bool WithFooterScene::touchBegan(Touch& touch)
{
	static constexpr int aboveAll = 100000;
	Scene* const scene = getRunningScene();
	const Ref<Armature> effect = UIWidgetUtil::createTouchEffect();
	effect->setPosition(scene->toNode(touch.getLocation()));
	// Goes into the scene rather than the hub, whose own z there is 0, so the effect is drawn over
	// all of the hub's containers.
	scene->addChild(effect, aboveAll);
	effect->setMovementEvent({this, &WithFooterScene::onAnimationEvent});
	effect->play("anim1");
	return true;
}

void WithFooterScene::onAnimationEvent(Armature* effect, MovementEvent event)
{
	// Other events of the animation are ignored; the effect has to stay until it has played
	// through.
	if (event == MovementEvent::complete)
		effect->removeFromParent();
}

void WithFooterScene::addInputBlockLayer(int priority)
{
	// One block at a time. A second opening notice without a closing one in between adds nothing,
	// so a single closing notice is enough to lift it.
	if (inputBlockLayer_)
		return;
	const Ref<InputBlockLayer> block = InputBlockLayer::create(priority);
	getRunningScene()->addChild(block);
	inputBlockLayer_ = block;
}

void WithFooterScene::onOpenKeyboard()
{
	LOG_INFO("onOpenKeyboard");
	addInputBlockLayer(touchOrder::beforeAll);
}

void WithFooterScene::onCloseKeyboard()
{
	LOG_INFO("onCloseKeyboard");
	if (inputBlockLayer_)
		inputBlockLayer_->removeFromParent();
	inputBlockLayer_ = nullptr; // it lives on until the frame ends
}

// --- the back key ----------------------------------------------------------------------------------------------------

bool WithFooterScene::getBackKeyEnable()
{
	const auto refuse = [](const char* why) {
		LOG_INFO("WithFooterScene::getBackKeyEnable() false! %s", why);
		return false;
	};
	if (const WithFooterScene* const hub = getInstance()) {
		if (!hub->backKeyEnableFlag_)
			return refuse("flag off");
		// Turned on in frame 500, the key is still refused in frame 500 and accepted from 501 on.
		// Otherwise the press that made a screen turn the flag on again could also act on what
		// lies beneath.
		if (hub->backKeyFrame_ == Scheduler::get().getFrame())
			return refuse("flag just on");
	}
	if (ExpandBusyouLayer::getCurrentExpandLayer())
		return refuse("ExpandBusyouLayer open");
	// Also false while pages change or a progress display is up.
	return !isWaiting();
}

bool WithFooterScene::isWaiting()
{
	const WithFooterScene* const hub = getInstance();
	// The first reason that applies is the one logged. Without a hub the fade is left out, but
	// both progress displays still count.
	const char* const why = hub && hub->isFading_                                         ? "pages change"
	                        : ProgressLoadingLayer::isShowedProgress()                    ? "ProgressLoadingLayer show"
	                        : UIWidgetUtil::isExistNode<ProgressLayer>(getRunningScene()) ? "ProgressLayer show"
	                                                                                      : nullptr;
	if (why)
		LOG_INFO("WithFooterScene::getBackKeyEnable() false! %s", why);
	return why != nullptr;
}

void WithFooterScene::setBackKeyEnableFlag(bool enable)
{
	// Only a change from off to on marks the frame. Turning on a flag that is already on doesn't
	// refuse the key for another frame.
	if (enable && !backKeyEnableFlag_)
		backKeyFrame_ = Scheduler::get().getFrame();
	backKeyEnableFlag_ = enable;
}

void WithFooterScene::setBackKeyEnableFlag_Global(bool enable)
{
	if (WithFooterScene* const hub = getInstance())
		hub->setBackKeyEnableFlag(enable);
}

bool WithFooterScene::getBackKeyEnableFlag_Global()
{
	const WithFooterScene* const hub = getInstance();
	// Without a hub nothing holds the key back, so the answer is true.
	return !hub || hub->backKeyEnableFlag_;
}

// --- services for pages ----------------------------------------------------------------------------------------------

void WithFooterScene::updateMainLayerBaseView()
{
	// Does nothing while no page is there.
	if (FooterSceneMainLayerBase* const page = getPage())
		page->updateMainLayerView();
}

void WithFooterScene::setFooterAndHeaderTouchEnable(bool enable)
{
	if (LayoutGroup* const footer = getFooter())
		footer->setTouchEnabled(enable);
	if (header_)
		header_->setTouchEnabled(enable);
}

bool WithFooterScene::startCardLimitCheck()
{
	const QVDataPool& pool = dataPool();
	// A full stock is still allowed: 100 cards of 100 pass, 101 open the dialog. The normal cards
	// are checked first, so at most one dialog opens even when both limits are exceeded. True
	// means that a dialog was opened.
	if (pool.getInt("pc.card_num_max") < pool.getInt("pc.card_num"))
		showNormalCardMaxErrorDialog();
	else if (pool.getInt("pc.card_mix_num_max") < pool.getInt("pc.card_mix_num"))
		showMixCardMaxErrorDialog();
	else
		return false;
	return true;
}

void WithFooterScene::showNormalCardMaxErrorDialog()
{
	getPopupContainer()->addChild(ExpandBusyouLayer::create());
}

void WithFooterScene::showMixCardMaxErrorDialog()
{
	static constexpr int aboveTheHub = 50000;
	// Becomes a child of the hub itself, unlike the dialog for normal cards, which goes into the
	// popup container.
	addChild(ExpandBusyouLayer::createWithMixCardMax(), aboveTheHub);
}

void WithFooterScene::showChatView()
{
	static constexpr int chatZ = 50000;
	// While a footer button's request is running, the chat isn't opened and the press is dropped,
	// not kept for later.
	if (isFooterConnecting_)
		LOG_INFO("フッターボタン通信中キャンセル");
	else
		ChatLayer::openFullScreenChat(this, chatZ);
}
