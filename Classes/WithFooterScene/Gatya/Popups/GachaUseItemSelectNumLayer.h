// The last step before a draw: the player says yes, and for tickets also how many draws he wants.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Touch.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class DialogLayer;

class GachaUseItemSelectNumLayer : public Layer {
public:
	using Answer = Callback<Node*>;

	/// What the selector says of the tickets.
	struct Tickets {
		int owned = 0, each = 0;
		int mostDraws = 0;
		std::string title, name, unit;
	};

	/// For an entry of "pc.gacha_list". `onOK` gets a node whose tag is the number of draws.
	static Ref<GachaUseItemSelectNumLayer> create(int gachaID, Answer onOK, Answer onCancel);
	~GachaUseItemSelectNumLayer() override;

	/// Puts it into the running scene. With nothing to ask, it cancels at once.
	void show();

	void onEnter() override;
	bool touchBegan(Touch&) override { return true; }

protected:
	GachaUseItemSelectNumLayer(Answer onOK, Answer onCancel);
	void initSelector(const Tickets& tickets, int count);

private:
	void initOffer(Dictionary* entry);
	void setCount(int count);
	void onLeft() { setCount(count_ - 1); }
	void onRight() { setCount(count_ + 1); }
	void onOK();
	void onCancel(Node* sender);

	Answer onOK_, onCancel_;
	Weak<LayoutGroup> selector_;
	Ref<DialogLayer> dialog_;
	int count_ = 1, mostDraws_ = 0;
};
