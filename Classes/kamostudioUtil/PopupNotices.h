// How a kamostudioBasePopup tells of its buttons.
#pragma once

#include <string>

/// The name of the notice that "button<number>" posts, from 1 to 6.
inline std::string getButtonNotice(int number)
{
	return "EVENT_KAMOSTUDIOBASEPOPUP_PUSHBTN" + std::to_string(number);
}
