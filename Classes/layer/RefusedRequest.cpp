#include "Classes/layer/RefusedRequest.h"

#include "net/QVDataPool.h"

void RefusedRequest::showServerText()
{
	const QVDataPool& pool = QVDataPool::getInstance();
	DialogLayer::createOKMiddle(pool.getString("error_title").value_or(""), pool.getString("error_text").value_or(""))
	    ->show();
}

void RefusedRequest::showNotReached()
{
	DialogLayer::createOKMiddle("通信エラー",
	                            "通信エラーが発生いたしました。\n\n※電波の良いところで再度お試しください。")
	    ->show();
}

void RefusedRequest::explain(DialogLayer::Answer retry)
{
	if (QVDataPool::getInstance().getErrorCode() >= 0)
		return showServerText();
	DialogLayer::createYesNo("通信エラー", retryText, std::move(retry), {})->show();
}
