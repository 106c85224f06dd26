// In battles for points, up to four panels slide in at the left edge: whose doing has changed the points, and by how
// much.
#pragma once

#include "engine/scene/Node.h"
#include "util/Game.h"

#include <array>

class PointPanels final : public Node {
public:
	static Ref<PointPanels> create();

	/// Takes the battle as it stands now for the one from which changes count.
	void endAddPointEffect() { baseline_ = {measureHp(), measurePoints()}; }
	/// What the points have changed by since the last call; 0 while nobody's HP have changed.
	int getChangedPoint();
	/// Slides the next panel in, with a warlord's face.
	void createAddPointPanel(int face, int points);

private:
	using Hp = std::pair<int, int>;
	struct Baseline {
		Hp hp;
		int points = 0;
	};

	static Hp measureHp();
	static int measurePoints();

	void startAddPointEffect();
	static Ref<Node> createAddPointPanelObject(int points);
	static void changeAddPointPanel(Node* panel, int face, int points);
	void finishAddPointPanel(Node* panel);
	void resetIsUsePanel(int index);

	std::array<Ref<Node>, 4> panels_;
	int next_ = 0;
	Baseline baseline_;
};
