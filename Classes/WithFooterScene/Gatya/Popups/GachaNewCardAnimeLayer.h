// Plays the server's announcements of new cards ("ad"), one armature after another, over the whole screen. The caller
// adds it to the running scene.
//
// An armature plays its movements in order from number 1 on; the last one loops.
#pragma once

#include "Classes/WithFooterScene/FooterPageID.h"
#include "engine/armature/Armature.h"
#include "engine/scene/Layer.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

#include <vector>

class AnimeLoader;

class GachaNewCardAnimeLayer : public Layer {
public:
	enum class Mode { gacha, myPage };

	static bool isNewAnime();
	/// Ends with a button that leads to the draws.
	static Ref<GachaNewCardAnimeLayer> create() { return make<GachaNewCardAnimeLayer>(Mode::gacha); }
	/// Closes by itself after the last announcement.
	static Ref<GachaNewCardAnimeLayer> createWithMyPage() { return make<GachaNewCardAnimeLayer>(Mode::myPage); }
	GachaNewCardAnimeLayer();
	~GachaNewCardAnimeLayer() override;
	bool init(Mode mode);

	/// Called when the layer leaves.
	void setEndCallback(Callback<> end) { end_ = std::move(end); }

	void onExit() override;

private:
	void loadAnnouncement();
	void nextAnnouncement();
	bool isLastAnnouncement() const { return index_ + 1 >= int(announcements_.size()); }
	void playNextMovement();
	void updateButtons();

	void onMovementEvent(Armature* armature, MovementEvent event);
	void onScreen();
	void onSkip();
	void onGacha() { leaveFor(FooterPageID::gachaTop); }
	void onMyPage() { leaveFor(FooterPageID::home); }
	void leaveFor(int pageID);

	Mode mode_ = Mode::gacha;
	std::vector<Ref<Dictionary>> announcements_;
	int index_ = 0;
	Ref<AnimeLoader> loader_;
	Ref<Armature> armature_, prompt_;
	Ref<LayoutGroup> group_;
	int nextMovement_ = 0;
	Callback<> end_;
};
