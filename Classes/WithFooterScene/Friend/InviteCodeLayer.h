// The player's invitation code, with ways to pass it on; and the field for the code of whoever invited him.
#pragma once

#include "Classes/WithFooterScene/Friend/InvitePage.h"
#include "engine/ui/EditBox.h"

class InviteCodeLayer : public InvitePage {
public:
	void onEnterTransitionDidFinish() override;

	struct Message {
		std::string title, text;
	};
	/// A record of the dialog messages, with the player's code, the present and the game's address filled in.
	static Message getMessageData(int id);

private:
	void onCodeExecute();
	void onCodeExecuteSuccess();
	void onTweetButton();
	void onLineButton();
	void onMailButton();
	void onFaceBookButton();
	void onCodeCopyButton();

	Ref<EditBox> codeBox_;
};
