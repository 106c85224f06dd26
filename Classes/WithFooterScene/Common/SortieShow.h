// What happens between a sortie's button and the choice of a helper: the spent points run out of the header's gauge,
// the leaders appear with a quake, they strike, and the page turns white. Nothing can be tapped meanwhile.
//
// The show is a child of its page. Its armature loops "anim1" until the start, then plays "anim2" and "anim3".
#pragma once

#include "engine/armature/Armature.h"
#include "engine/scene/Layer.h"
#include "util/Game.h"

class SortieShow : public Node {
public:
	struct Listeners {
		/// The gauge's value, in every frame; never when nothing is spent.
		Callback<int> onGauge;
		Callback<> onStrike;
		/// All is white. Called once.
		Callback<> onEnd;
	};

	/// The caller hangs the armature where it belongs.
	static Ref<SortieShow> create(Armature* armature) { return make<SortieShow>(armature); }
	bool init(Armature* armature);

	/// A card's figure on a bone; one that hasn't been downloaded yet is left out.
	void setFace(std::string_view bone, int picture);
	void start(int gaugeFrom, int gaugeTo, Listeners listeners);
	bool isRunning() const { return mode_ != idle; }

	void update(float seconds) override;
	void onExit() override;
	bool touchBegan(Touch&) override { return true; }

private:
	enum MODE { idle, appearing, striking, struck, ended };

	void finishAnim(Armature* armature, MovementEvent event);
	void quakefunc();
	static void shakeHub(Point offset);

	Ref<Armature> armature_;
	Ref<ColorLayer> white_;
	Listeners listeners_;
	MODE mode_ = idle;
	int gaugeFrom_ = 0, gaugeTo_ = 0;
	int frame_ = 0, whiteFrame_ = 0;
};
