// Looks for another player by his name or by his invitation code.
#pragma once

#include "Classes/WithFooterScene/Friend/FriendBaseLayer.h"
#include "engine/ui/EditBox.h"

class FriendSearchLayer : public FriendBaseLayer {
public:
	void onEnterTransitionDidFinish() override;

private:
	void onFriendNameSearchStart();
	void onFriendNameSearchSuccess();
	void onFriendCodeSearchStart();
	void onFriendCodeSearchSuccess();
	void onFriendSearchError();

	Ref<EditBox> nameBox_, codeBox_;
};
