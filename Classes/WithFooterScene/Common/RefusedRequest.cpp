/*
 * Turns a failed purchase into a dialog, choosing by the error code in the data pool.
 */
#include "Classes/WithFooterScene/Common/RefusedRequest.h"

#include "net/QVDataPool.h"

void RefusedRequest::showServerText()
{
	const QVDataPool& pool = QVDataPool::getInstance();
	DialogLayer::createOKMiddle(pool.getString("error_title").value_or(""), pool.getString("error_text").value_or(""))
	    ->show();
}

void RefusedRequest::explain(DialogLayer::Answer retry)
{
	// Zero or more means that the server answered, so its own text is shown. A negative code
	// brings the offer to retry, where Yes runs the caller's callback and No has none.
	if (QVDataPool::getInstance().getErrorCode() >= 0)
		return showServerText();
	DialogLayer::createYesNo("通信エラー",
	                         "通信エラーが発生いたしました。\nリトライいたしますか？\n\n"
	                         "※電波の良いところで再度お試しください。\nデータが破損する可能性がございます。",
	                         std::move(retry), {})
	    ->show();
}
