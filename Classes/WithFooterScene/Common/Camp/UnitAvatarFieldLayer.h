// The camp in which the guild's members walk about. They arrive one after another, and what they last said in the chat
// stands in a balloon over their heads. The layer's place is the middle of the camp.
#pragma once

#include "engine/scene/Layer.h"
#include "model/GuildData.h"
#include "util/Game.h"

#include <deque>

class UnitAvatarLayer;
class UnitAvatarMessageLayer;

class UnitAvatarFieldLayer : public Layer {
public:
	/// Members walk in the middle of the field's width; of `walk` count its size and its distance from the field's
	/// foot. With chat the field keeps the chat client running and shows balloons. The number chooses the ground.
	static Ref<UnitAvatarFieldLayer> createWithSize(Size size, const Rect& walk, bool withChat, int background);
	bool init(Size size, const Rect& walk, bool withChat, int background);

	/// For pages that cover the camp's rim: balloons keep within that width around the middle, and below that height.
	void setBalloonRoom(float width, float top) { balloonWidth_ = width, balloonTop_ = top; }

	/// All members come in, little by little. Null is no guild.
	void addAvatar(const GuildData* guild);
	/// One, at once; null when the member's card has no figure.
	UnitAvatarLayer* addAvatar(const GuildUserData& member);

	UnitAvatarFieldLayer();
	~UnitAvatarFieldLayer() override;
	void update(float seconds) override;

private:
	struct Figure {
		Ref<UnitAvatarLayer> avatar;
		std::string tag; // the member's, in the chat
		Weak<UnitAvatarMessageLayer> balloon = {};
		int colorType = 0;
	};

	void placeNext();
	void walk(int frames);
	void untangleSigns();
	void updateChatMessage();
	void updateChatMessageOneUnit(Figure& figure);
	static void removeChatMessageOneUnit(Figure& figure);
	/// False when the member has said nothing new.
	bool takeNewMessage(Figure& figure, bool isNameChecked);
	/// Above the figure, but below what the page lays over the camp.
	Point getBalloonPlace(const UnitAvatarLayer& avatar, const UnitAvatarMessageLayer& balloon) const;
	void showBalloon(Figure& figure, bool jumps);

	Size size_;
	Rect walk_;
	float balloonWidth_ = 0, balloonTop_ = 0;
	Ref<Dictionary> graphics_; // by unit
	std::deque<Ref<GuildUserData>> waiting_;
	std::vector<Figure> figures_;
	float untilNext_ = 0.5f;
	double elapsed_ = 0;
	int frames_ = 0;
	bool hasChat_ = false;
	int seenNumber_ = 0;
};
