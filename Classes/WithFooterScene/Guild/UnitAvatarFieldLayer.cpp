/*
 * Draws the camp's ground and lets the members' figures walk on it. A guild's members wait in a
 * queue, from which update takes one at a time and has the other addAvatar build the figure.
 * update also moves the figures on by whole frames and sorts them by depth.
 */
#include "Classes/WithFooterScene/Guild/UnitAvatarFieldLayer.h"

#include "Classes/WithFooterScene/Busyou/BusyouUtil.h"
#include "Classes/WithFooterScene/Guild/UnitAvatarLayer.h"
#include "engine/base/Random.h"
#include "engine/scene/Stage.h"
#include "model/StCardData.h"
#include "net/KamoronExt.h"
#include "util/comController.h"

Ref<UnitAvatarFieldLayer> UnitAvatarFieldLayer::createWithSize(Size size, const Rect& walk, int background)
{
	return make<UnitAvatarFieldLayer>(size, walk, background);
}

bool UnitAvatarFieldLayer::init(Size size, const Rect& walk, int background)
{
	static constexpr int lowGround = 10;
	static constexpr float lower = -140;

	size_ = size;
	walk_ = walk;
	figures_ = BusyouUtil::getJsonData("GraphicData_lobbyUnit.json");
	if (const Ref<Sprite> ground =
	        Sprite::create(downloadWritablePath() + format("/publicimg/ui/common/bg_UI_robi_%02d.png", background))) {
		if (background == lowGround)
			ground->setPositionY(lower);
		addChild(ground);
	}
	scheduleUpdate();
	return true;
}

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
	const Ref<UnitAvatarLayer> avatar =
	    UnitAvatarLayer::create(comController::getDictParamDict(figures_, std::to_string(card->unit_id())));
	if (!avatar)
		return nullptr;

	// Gives a start between minus and plus half the way: 200 leads to -100 up to 99.
	const auto anywhere = [](float way) { return float(Random::get().nextBelow(int(way))) - way / 2; };
	// Converts from the field's foot to its middle: with a height of 600, walk_.y 50 and a walk
	// height of 200, the centre lies at -300 + 50 + 100 = -150.
	avatar->setMoveRange({0, -size_.height / 2 + walk_.y + walk_.height / 2}, walk_.getSize(),
	                     {anywhere(walk_.width), anywhere(walk_.height)});
	avatar->setCharacterName(member.playerName());
	avatar->setMoveRandom();
	addChild(avatar);
	avatars_.push_back(avatar);
	return avatar;
}

void UnitAvatarFieldLayer::update(float seconds)
{
	static constexpr float interval = 0.1f;
	untilNext_ -= seconds;
	// The countdown goes on while nobody waits, so once it has run out, a guild added later starts
	// to arrive at the next update. A member without a figure uses up his turn too.
	if (untilNext_ <= 0 && !waiting_.empty()) {
		addAvatar(*waiting_.front());
		waiting_.pop_front();
		untilNext_ = interval;
	}

	elapsed_ += seconds;
	// Counted from the total time, so fractions aren't lost: at 7.9 frames with 5 already done,
	// passed is 2 and the 0.9 counts later.
	const int passed = int(elapsed_ * Stage::framesASecond) - frames_;
	if (passed == 0)
		return;
	frames_ += passed;
	for (const Ref<UnitAvatarLayer>& avatar : avatars_) {
		static constexpr float front = 300;
		avatar->nextFrame(passed);
		// The lower a figure stands, the further in front it is drawn: y -100 gives 400, y 50
		// gives 250.
		const int z = int(front - avatar->getPositionY());
		if (z != avatar->getZOrder())
			avatar->setZOrder(z);
	}
}
