// One message of the chat as it is shown: plain text, who wrote it and when, and how large its balloon is.
#pragma once

#include "util/Game.h"

class ChatTalkData : public Object {
public:
	/// Of balloons.
	enum ColorType { plain = 0, member = 1, own = 2, cheer = 3 };

	/// From a record of ChatAPIManager's list.
	static Ref<ChatTalkData> createWithDictionary(const Dictionary* record) { return make<ChatTalkData>(record); }
	bool init(const Dictionary* record);

	/// Is the record newer than that number, and written by the player of that name?
	static bool checkAvaterMessage(const Dictionary* record, std::string_view name, int number);
	/// What the player reads for a tag of the system, such as "<E:name>"; "" for one that isn't known.
	static std::string replaceSystemMessage(std::string_view raw);

	std::string text, nickName, tagName;
	int messageNumber = 0;
	bool isOwn = false;

	bool isSystemMessage() const { return isSystem_; }
	bool checkCheerEnable() const { return !isOwn && !isSystem_; }
	/// Does it tell of a cheer?
	bool isSendCheer() const;
	ColorType getColorType() const;
	/// "09:05" for a day, "昨日" for another, then "04/01".
	std::string getTimeText() const;

	/// Wraps the text; only the first call counts. What follows is right from then on.
	void setLines(float fontSize, float width);
	const std::string& getLines() const { return lines_; }
	Size getBalloonSize() const { return {430, textHeight_ + 32}; }
	int getCellHeight() const { return int(textHeight_) + 100; }

private:
	std::int64_t time_ = 0;
	bool isSystem_ = false;
	std::string lines_;
	float textHeight_ = 0;
};
