/*
 * Picks the dialog for a failed request and fills it from the data pool or with fixed text.
 */
#include "Classes/layer/RefusedRequest.h"

#include "net/QVDataPool.h"

static std::string getText(const char* key)
{
	return dataPool().getString(key).value_or("");
}

void RefusedRequest::showServerText()
{
	DialogLayer::createOKMiddle(getText("error_title"), getText("error_text"))->show();
}

void RefusedRequest::showServerTextLarge()
{
	DialogLayer::createOK(getText("error_title"), getText("error_text"))->show();
}

void RefusedRequest::showNotReached()
{
	DialogLayer::createOKMiddle("通信エラー",
	                            "通信エラーが発生いたしました。\n\n※電波の良いところで再度お試しください。")
	    ->show();
}

void RefusedRequest::explain(DialogLayer::Answer retry)
{
	// From 0 up the server has answered and its own text is shown; retry is then dropped without
	// being called.
	if (dataPool().getErrorCode() >= 0)
		return showServerText();
	DialogLayer::createYesNo("通信エラー", retryText, std::move(retry), {})->show();
}
