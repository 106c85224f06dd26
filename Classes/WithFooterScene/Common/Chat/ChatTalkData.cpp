/*
 * Turns a record of the chat into what the player reads. init tells a tag of the system from a
 * player's message by its first character, replaces the one and escapes the other, and keeps
 * names, number and time beside the text. Colour and time text are worked out from these at each
 * call. Lines, balloon size and cell height rest on the stored text height, so setLines has to run
 * before they are asked for.
 */
#include "Classes/WithFooterScene/Common/Chat/ChatTalkData.h"

#include "Classes/WithFooterScene/Common/Chat/ChatAPIManager.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "engine/base/Clock.h"
#include "engine/base/Utf8.h"
#include "model/Records.h"

/// Of "2015-04-01 09:05:00", in local standard time; now for what is no such date.
static std::int64_t parseTime(std::string_view text)
{
	// The last field starts at 17, and substr throws for a start beyond the end, so shorter texts
	// must be turned away first.
	static constexpr std::size_t shortest = 17;
	if (text.size() < shortest)
		return clock::getUnixSeconds();
	const auto field = [text](std::size_t at, std::size_t length = 2) { return parseInt(text.substr(at, length)); };
	const std::int64_t time =
	    clock::toUnixSeconds({field(0, 4), field(5), field(8), field(11), field(14), field(17)}, false);
	return time > 0 ? time : clock::getUnixSeconds();
}

bool ChatTalkData::init(const Dictionary* record)
{
	const std::string raw = Records::getText(record, "messageData");
	isSystem_ = raw.starts_with('<');
	text = isSystem_ ? replaceSystemMessage(raw) : ChatAPIManager::escapeMessage(raw);
	nickName = Records::getText(record, "nickName");
	tagName = Records::getText(record, "tagName");
	messageNumber = intOf(record->get("messageNumber"));
	isOwn = tagName == ChatAPIManager::getInstance().getMyChatTag();
	time_ = parseTime(Records::getText(record, "createAt"));
	return true;
}

// An empty name matches nobody, and tags of the system are left out by the same first character as
// in init.
bool ChatTalkData::checkAvaterMessage(const Dictionary* record, std::string_view name, int number)
{
	return intOf(record->get("messageNumber")) > number && !name.empty() &&
	       Records::getText(record, "nickName") == name && !Records::getText(record, "messageData").starts_with('<');
}

std::string ChatTalkData::replaceSystemMessage(std::string_view raw)
{
	if (raw.starts_with("<C>"))
		return "新たなギルドの作成が完了しました。\n\n入力した発言はコチラに表示されます。\n"
		       "仲間に挨拶したり、\n攻略情報を交換しましょう。";
	if (raw.starts_with("<ERROR_CONNECT>"))
		return "チャットシステムは現在メンテナンス中です";
	static constexpr int before = 3, after = 1; // "<E:" and ">"
	// Counted in characters, not bytes, so a Japanese name stays whole: "<E:Taro>" has 8, and 8 -
	// 3 - 1 leaves the 4 of the name. This runs before the tag is known, so the lower bound of 0
	// covers texts such as "<E:".
	const std::string name = utf8::cut(raw, before, std::max(utf8::count(raw) - before - after, 0));
	if (raw.starts_with("<E:"))
		return name + "さんがギルドに加入しました";
	if (raw.starts_with("<L:"))
		return name + "さんがギルドから退団しました";
	return {};
}

bool ChatTalkData::isSendCheer() const
{
	static constexpr std::string_view ending = "を応援しました！";
	// The phrase must end the text and occur nowhere earlier in it. ends_with comes first, so the
	// subtraction can't fall below zero.
	return text.ends_with(ending) && text.find(ending) == text.size() - ending.size();
}

ChatTalkData::ColorType ChatTalkData::getColorType() const
{
	// A cheer wins over the writer: the player's own cheer gets the cheer balloon, not his own
	// colour.
	return isSendCheer() ? cheer : isOwn ? own : member;
}

std::string ChatTalkData::getTimeText() const
{
	static constexpr std::int64_t day = 24 * 60 * 60;
	// The age is elapsed time and not a change of calendar day: 86,399 seconds still give the
	// hour, 86,400 give "昨日" and 172,800 the date.
	const std::int64_t age = clock::getUnixSeconds() - time_;
	const clock::Date date = clock::toDate(time_);
	if (age < day)
		return format("%02d:%02d", date.hour, date.minute);
	return age < 2 * day ? "昨日" : format("%02d/%02d", date.month, date.day);
}

void ChatTalkData::setLines(float fontSize, float width)
{
	static constexpr int mostLines = 20;
	// A height above 0 marks the text as wrapped; later calls return here, even with another size
	// or width.
	if (textHeight_ > 0)
		return;
	lines_ = ui::wrap(text, width, fontSize, mostLines);
	// Empty lines are measured as one space, so that there is a line to take the height from.
	textHeight_ = Typeset::create(lines_.empty() ? " " : lines_, {.size = fontSize})->getSize().height;
}
