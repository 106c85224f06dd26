/*
 * Puts the bare error number into one fixed Japanese message.
 */
#include "net/QVErrorMessage.h"

std::string QVErrorMessage::getErrorMessage(int errorCode)
{
	return format("エラー errorCode=%d", errorCode);
}
