/*
 * Keeps a field of walking figures in step with the guild chat. Members wait in a queue, and
 * update places them one by one, turns the elapsed time into whole frames, moves the figures,
 * hands out new messages and last decides which names and balloons may show. A figure has its
 * balloon while it stands and loses it when it walks on. The avatar keeps the last message and its
 * number, so the balloon can be made again at the next stop, and the number tells old messages
 * from new.
 */
#include "Classes/WithFooterScene/Common/Camp/UnitAvatarFieldLayer.h"

#include "Classes/WithFooterScene/Common/Camp/UnitAvatarLayer.h"
#include "Classes/WithFooterScene/Common/Camp/UnitAvatarMessageLayer.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouUtil.h"
#include "Classes/WithFooterScene/Common/Chat/ChatAPIManager.h"
#include "Classes/WithFooterScene/Common/Chat/ChatTalkData.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "engine/base/Random.h"
#include "engine/scene/Stage.h"
#include "model/Records.h"
#include "model/StCardData.h"
#include "net/KamoronExt.h"
#include "util/comController.h"

// Defined here because the header merely declares the avatar and balloon classes that figures_
// refers to; here their definitions are known.
UnitAvatarFieldLayer::UnitAvatarFieldLayer() = default;
UnitAvatarFieldLayer::~UnitAvatarFieldLayer() = default;

Ref<UnitAvatarFieldLayer> UnitAvatarFieldLayer::createWithSize(Size size, const Rect& walk, bool withChat,
                                                               int background)
{
	return make<UnitAvatarFieldLayer>(size, walk, withChat, background);
}

bool UnitAvatarFieldLayer::init(Size size, const Rect& walk, bool withChat, int background)
{
	static constexpr int lowGround = 10;
	static constexpr float lower = -140;

	size_ = size;
	walk_ = walk;
	// The whole field to begin with; a page with less room calls setBalloonRoom again afterwards.
	setBalloonRoom(size.width, size.height / 2);
	graphics_ = BusyouUtil::getJsonData("GraphicData_lobbyUnit.json");
	if (const Ref<Sprite> ground =
	        Sprite::create(downloadWritablePath() + format("/publicimg/ui/common/bg_UI_robi_%02d.png", background))) {
		if (background == lowGround)
			ground->setPositionY(lower);
		addChild(ground);
	}
	hasChat_ = withChat;
	if (withChat)
		ChatAPIManager::getInstance().startChat();
	scheduleUpdate();
	return true;
}

// Only queues the members; placeNext makes the figures later. A second call queues the same
// members again.
void UnitAvatarFieldLayer::addAvatar(const GuildData* guild)
{
	if (!guild)
		return;
	const Ref<Array> members = guild->guildMemberList();
	for (const Ref<Object>& member : *members)
		if (auto* const user = as<GuildUserData>(member))
			waiting_.emplace_back(user);
}

UnitAvatarLayer* UnitAvatarFieldLayer::addAvatar(const GuildUserData& member)
{
	const Ref<StCardData> card = StCardData::createWithID(member.cardID());
	if (!card)
		return nullptr;
	LOG_DEBUG("addUser %s,card %d,id %s", member.playerName().c_str(), member.cardID(), member.playerID().c_str());
	const Ref<UnitAvatarLayer> avatar =
	    UnitAvatarLayer::create(comController::getDictParamDict(graphics_, std::to_string(card->unit_id())));
	if (!avatar)
		return nullptr;

	// A whole number from -way/2 on: for a way of 320 it lies between -160 and 159, so the start
	// is inside the range.
	const auto anywhere = [](float way) { return float(Random::get().nextBelow(int(way))) - way / 2; };
	// The field's origin is its middle, so its foot is at -height/2. With a height of 500 and a
	// walk from 90 up, 110 high, the range's centre is at y = -250 + 90 + 55 = -105.
	avatar->setMoveRange({0, -size_.height / 2 + walk_.y + walk_.height / 2}, walk_.getSize(),
	                     {anywhere(walk_.width), anywhere(walk_.height)});
	avatar->setCharacterName(member.playerName());
	avatar->setNameVisible(false); // until it is known to have room
	// A new avatar stands, so this call sets it walking.
	avatar->setMoveRandom();
	addChild(avatar);
	figures_.push_back({avatar, member.tagName()});
	return avatar;
}

void UnitAvatarFieldLayer::update(float seconds)
{
	untilNext_ -= seconds;
	if (untilNext_ <= 0 && !waiting_.empty())
		placeNext();

	elapsed_ += seconds;
	// Counted from the total time, so that fractions of a frame are not lost. At 30 frames a
	// second, ticks of 0.02 s add up to 0.6, 1.2, 1.8 and 2.4 frames and pass 0, 1, 0 and 1.
	const int passed = int(elapsed_ * Stage::framesASecond) - frames_;
	if (passed == 0)
		return;
	frames_ += passed;
	walk(passed);

	ChatAPIManager& chat = ChatAPIManager::getInstance();
	if (hasChat_) {
		chat.drive(seconds);
		// Looks through the messages only when the highest number has risen since the last look.
		if (std::exchange(seenNumber_, chat.getHighestMessageNumber()) < chat.getHighestMessageNumber())
			updateChatMessage();
	}
	// After the walk and the new balloons, since it compares the places they have now.
	untangleSigns();
	if (WithFooterScene* const hub = WithFooterScene::getInstance())
		hub->setChatBlink(chat.isNewMessage());
}

void UnitAvatarFieldLayer::placeNext()
{
	static constexpr float interval = 0.1f;
	// addAvatar has just appended the new figure, so it is the last one. The chat may hold a
	// message of this member already, which then shows at once.
	if (addAvatar(*waiting_.front()) && hasChat_)
		updateChatMessageOneUnit(figures_.back());
	// The member leaves the queue even if it got no figure, or it would block those behind it.
	waiting_.pop_front();
	untilNext_ = interval;
}

void UnitAvatarFieldLayer::walk(int frames)
{
	static constexpr float front = 300;
	for (Figure& figure : figures_) {
		UnitAvatarLayer& avatar = *figure.avatar;
		// Despite its name, isWait is true while the avatar walks.
		const bool wasWalking = avatar.isWait();
		avatar.nextFrame(frames);
		// Lower figures stand in front: y = -160 gives 460, y = -50 gives 350. In the lobby's
		// range this stays below the 1000 from which balloons start.
		if (const int z = int(front - avatar.getPositionY()); z != avatar.getZOrder())
			avatar.setZOrder(z);
		// Only a change between walking and standing matters here. An avatar that a new message
		// stops gets its balloon from takeNewMessage.
		if (!hasChat_ || avatar.isWait() == wasWalking)
			continue;
		if (wasWalking)
			updateChatMessageOneUnit(figure);
		else
			removeChatMessageOneUnit(figure);
	}
}

/// Of names and balloons that would cover each other only one shows: the newest balloon, or else the name that shows
/// already, so that none flickers.
void UnitAvatarFieldLayer::untangleSigns()
{
	std::vector<Figure*> order;
	for (Figure& figure : figures_)
		order.push_back(&figure);
	// Highest first: by message number, with -1 for figures without a balloon, then names that
	// show already, then figures in front. Each sign gets its room unless an earlier one has taken
	// it.
	std::ranges::sort(order, std::greater(), [](const Figure* figure) {
		const UnitAvatarLayer& avatar = *figure->avatar;
		return std::tuple(figure->balloon ? avatar.getMessageNumber() : -1, avatar.isNameVisible(), avatar.getZOrder());
	});

	std::vector<Rect> taken;
	for (const Figure* const figure : order) {
		Rect area = figure->balloon ? figure->balloon->getArea() : figure->avatar->getNameArea();
		const Point place = figure->balloon ? getBalloonPlace(*figure->avatar, *figure->balloon)
		                                    : figure->avatar->getPosition() + UnitAvatarLayer::overhead;
		area.x += place.x;
		area.y += place.y;
		// Only signs that show take room; a hidden one does not push out those after it.
		const bool hasRoom = std::ranges::none_of(taken, [&area](const Rect& other) { return area.intersects(other); });
		if (hasRoom)
			taken.push_back(area);
		if (figure->balloon)
			figure->balloon->setVisible(hasRoom);
		figure->avatar->setNameVisible(hasRoom && !figure->balloon);
	}
}

// --- balloons --------------------------------------------------------------------------------------------------------

void UnitAvatarFieldLayer::updateChatMessage()
{
	for (Figure& figure : figures_)
		takeNewMessage(figure, false);
}

void UnitAvatarFieldLayer::updateChatMessageOneUnit(Figure& figure)
{
	// Without a new message the last one is shown again, this time without the jump.
	if (!takeNewMessage(figure, true) && !figure.avatar->getMessage().empty())
		showBalloon(figure, false);
}

void UnitAvatarFieldLayer::removeChatMessageOneUnit(Figure& figure)
{
	if (figure.balloon)
		figure.balloon->removeFromParent();
	figure.balloon = nullptr;
}

bool UnitAvatarFieldLayer::takeNewMessage(Figure& figure, bool isNameChecked)
{
	UnitAvatarLayer& avatar = *figure.avatar;
	for (const Ref<Dictionary>& record : ChatAPIManager::getInstance().getMessageList()) {
		if (Records::getText(record, "tagName") != figure.tag)
			continue;
		const std::string writer = Records::getText(record, "nickName");
		// A single figure is checked with its own name, a round over all figures with the
		// writer's.
		const std::string& name = isNameChecked ? avatar.getCharacterName() : writer;
		if (writer == "null" || !ChatTalkData::checkAvaterMessage(record, name, avatar.getMessageNumber()))
			continue;
		const Ref<ChatTalkData> talk = ChatTalkData::createWithDictionary(record);
		// Text, number and colour are stored first because showBalloon reads them. setMessage also
		// makes the avatar stand still.
		avatar.setMessage(talk->text, talk->messageNumber);
		figure.colorType = talk->getColorType();
		showBalloon(figure, true);
		return true;
	}
	return false;
}

Point UnitAvatarFieldLayer::getBalloonPlace(const UnitAvatarLayer& avatar, const UnitAvatarMessageLayer& balloon) const
{
	const Point place = avatar.getCharPos() + UnitAvatarLayer::overhead;
	// The balloon's upper edge stays at or below balloonTop_. With a top of 44 and a height of 46
	// its middle is at most at 21, so a place at y = 36 comes down to 21 while one at -19 stays.
	return {place.x, std::min(place.y, balloonTop_ - balloon.getArea().height / 2)};
}

void UnitAvatarFieldLayer::showBalloon(Figure& figure, bool jumps)
{
	static constexpr int overFigures = 1000;

	// figure.balloon knows a single balloon; an older one left in the layer could not be removed
	// through it any more.
	removeChatMessageOneUnit(figure);
	UnitAvatarLayer& avatar = *figure.avatar;
	const auto balloon = UnitAvatarMessageLayer::create(avatar.getMessage(), balloonWidth_, avatar.getCharPos().x,
	                                                    jumps, figure.colorType);
	balloon->setPosition(getBalloonPlace(avatar, *balloon));
	// The sum is made in double, where a large message number cannot overflow an int.
	addChild(balloon, toInt(double(avatar.getMessageNumber()) + overFigures)); // the newest in front
	figure.balloon = balloon;
}
