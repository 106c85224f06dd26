// The player has risen: the old level and the new one, then a plate for each thing that it raises. He taps it through,
// and it removes itself.
#pragma once

#include "engine/armature/Armature.h"
#include "engine/scene/Layer.h"
#include "util/Game.h"

class PlayerLevelUpEffect : public Layer {
public:
	static Ref<PlayerLevelUpEffect> create(int before, int after) { return make<PlayerLevelUpEffect>(before, after); }
	bool init(int before, int after);

	void start();
	/// Skips the first part, or closes when all plates are there.
	void touchFunc();

	/// It says how many levels remain until sieges or guild wars open.
	bool isAddMessageAnime() const;

private:
	enum class Part { waiting, intro, plates, allShown, closing };

	void showMessage();
	void onMovement(Armature*, MovementEvent event);
	void FrameEvent(Bone*, const std::string& event);
	void endIntro();
	void addPlates();
	void showNextPlate();
	void setDisAppear();

	int m_before = 0, m_after = 0;
	Part part_ = Part::waiting;
	Ref<Armature> show_;
	std::array<Ref<Armature>, 5> statusPlates_;
	std::size_t shownPlates_ = 0;
};
