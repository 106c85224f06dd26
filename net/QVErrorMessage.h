// The text for an error that the server gives no text for.
#pragma once

#include "util/Game.h"

class QVErrorMessage {
public:
	static std::string getErrorMessage(int errorCode);
};
