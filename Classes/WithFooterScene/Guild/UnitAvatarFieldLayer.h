// The camp in which the guild's members walk about. They arrive one after another. The layer's place is the middle of
// the camp.
#pragma once

#include "engine/scene/Layer.h"
#include "model/GuildData.h"
#include "util/Game.h"

#include <deque>

class UnitAvatarLayer;

class UnitAvatarFieldLayer : public Layer {
public:
	/// Members walk in the middle of the field's width; of `walk` count its size and its distance from the field's
	/// foot. The number chooses the ground.
	static Ref<UnitAvatarFieldLayer> createWithSize(Size size, const Rect& walk, int background);
	bool init(Size size, const Rect& walk, int background);

	/// All members come in, little by little. Null is no guild.
	void addAvatar(const GuildData* guild);
	/// One, at once; null when the member's card has no figure.
	UnitAvatarLayer* addAvatar(const GuildUserData& member);

	void update(float seconds) override;

private:
	Size size_;
	Rect walk_;
	Ref<Dictionary> figures_; // by unit
	std::deque<Ref<GuildUserData>> waiting_;
	std::vector<Ref<UnitAvatarLayer>> avatars_;
	float untilNext_ = 0.5f;
	double elapsed_ = 0;
	int frames_ = 0;
};
