// The popup in which a deck gets a new name.
#pragma once

#include "engine/ui/EditBox.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class DeckRenameLayer : public LayoutGroup {
public:
	/// Calls back when the name is saved or the player gives up; the owner removes it.
	static Ref<DeckRenameLayer> create(int deck, Callback<> done) { return make<DeckRenameLayer>(deck, done); }
	using LayoutGroup::init;
	bool init(int deck, Callback<> done);

	void keyBackClicked() override;

private:
	/// True for a name that won't do. Its length is for the server to judge.
	static bool checkDeckName(std::string_view name) { return name.empty(); }
	void onDeckNameChange();
	void onClose() { done_(); }

	int deck_ = 0;
	Callback<> done_;
	Ref<EditBox> editBox_;
};
