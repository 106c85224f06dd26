/*
 * Sends the client's requests as enciphered form posts and turns the replies into callbacks or
 * dialogs. call() files what it was given under the request's id; callbackHttpRequest() takes it
 * out again, fills the data pool with the reply and goes on to endSuccess() or endError(). Both
 * read the pool, so it must be filled before them. A retry sends the filed call once more as a new
 * request. Canned replies fill the same pool after a short wait, without a request.
 */
#include "net/ZKNetConnection.h"

#include "device/Options.h"
#include "engine/base/Clock.h"
#include "engine/net/Http.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Settings.h"
#include "net/DeviceAccess.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "net/QVJsonParser.h"
#include "net/Screens.h"
#include "net/SmartBeatManager.h"
#include "util/AppUtil.h"
#include "util/PicoJson.h"

#include <charconv>

namespace {

/// Marks requests whose bodies are enciphered, and so their replies.
constexpr char sealedTag[] = "ENCRYPTOR";
constexpr char busyText[] = "通信中";
constexpr std::size_t mostBytes = 8 << 20; // all that a player has takes less than one

/// Error codes with a meaning of their own; the others are the server's messages to the player.
enum ServerErrorCode {
	// Set by the client itself: for a failed request, an empty body or a reply that the pool
	// doesn't take.
	lostConnection = -1,
	accountReset = 3011,
	fatal = 9000,
	maintenance = 9001,
	dataUpdate = 9002,
	oldVersion = 9003,
};

void restart()
{
	Screens::get().restart();
}

void onResetOK()
{
	clearUUID();
	settings::setText("transfer_code", "");
	// The emptied code is written out before the scene is replaced, so it doesn't depend on a
	// later flush.
	settings::flush();
	Screens::get().repair(); // a server that doesn't know the player may have other files, too
}

/// "key=value", or a pair for each element; "" for what can't be sent.
std::string toPair(const std::string& key, const Object* value, bool encode)
{
	if (const Text* text = as<const Text>(value))
		return key + "=" + (encode ? ZKNetConnection::urlEncode(text->get()) : text->get());
	if (is<Integer>(value))
		return key + "=" + std::to_string(intOf(value));
	// Six decimals are written whatever the number: 1.5 becomes "1.500000".
	if (is<Float>(value) || is<Double>(value))
		return key + format("=%f", doubleOf(value));
	if (const Boolean* truth = as<const Boolean>(value))
		return key + (truth->get() ? "=true" : "=false");

	// Texts and integers in an array each get a pair of their own, other elements are left out: 3
	// and 5 under "ids" become "ids[]=3&ids[]=5".
	std::string pairs;
	if (const Array* array = as<const Array>(value))
		for (const Ref<Object>& element : *array)
			if (is<Text>(element) || is<Integer>(element))
				pairs += (pairs.empty() ? "" : "&") + key + "[]=" + textOf(element);
	return pairs;
}

/// The byte that two hex digits stand for, or −1 when they are none.
int hexToChar(std::string_view digits)
{
	int byte = -1;
	const char* const end = digits.data() + digits.size();
	const auto [read, error] = std::from_chars(digits.data(), end, byte, 16);
	// from_chars takes a minus sign and stops at the first wrong character, so "-5" and "4G" need
	// the checks for the sign and the end. The length check comes before digits[0] is read and
	// refuses an escape that the end of the text cuts short.
	return digits.size() == 2 && digits[0] != '-' && read == end ? byte : -1;
}

/// The byte that an escape such as "%0A" stands for, or −1 when there is none at this place.
int readEscape(std::string_view text, std::size_t at)
{
	// The range check comes first: it also keeps at + 1 within what substr accepts, even for a "%"
	// at the very end.
	return at < text.size() && text[at] == '%' ? hexToChar(text.substr(at + 1, 2)) : -1;
}

bool isLF(std::string_view text, std::size_t at)
{
	return readEscape(text, at) == '\n';
}

} // namespace

ZKNetConnection& ZKNetConnection::getInstance()
{
	// The Ref lies on the heap and is never deleted, so the object can still be reached while
	// other statics are destroyed at exit.
	static const Ref<ZKNetConnection>& instance = *new Ref<ZKNetConnection>(new ZKNetConnection);
	return *instance;
}

std::int64_t ZKNetConnection::getCurrentTime()
{
	// The difference is device time minus server time. If the device said 1000 when the server
	// said 940, it is 60, and at 1010 on the device this gives 950.
	return clock::getUnixSeconds() - getInstance().serverTimeDiff_;
}

// --- sending ---------------------------------------------------------------------------------------------------------

void ZKNetConnection::call(const std::string& base, const std::string& path, Dictionary* parameters,
                           Callback<> onSuccess, Callback<> onError, const Dictionary* options, int tag)
{
	requestTag = tag;
	LOG_INFO("setRetry url=%s,name=%s", base.c_str(), path.c_str());
	// Copied before the common parameters are added below, which go into the caller's own
	// dictionary. So a retry starts from what the caller passed and gets the common values of its
	// own moment.
	Call call{base, path, AppUtil::deepCopy(parameters), AppUtil::deepCopy(options), onSuccess, onError, tag};

	Ref<Dictionary> all(parameters);
	if (!all)
		all = Dictionary::create();
	addCommonParameters(all);

	const Ref<HttpRequest> request = HttpRequest::create();
	request->setMethod(HttpRequest::Method::post);
	request->setUrl(replaceBaseURL((base.empty() ? device::options::defaultAddress.get() : base) + path));
	request->setHeaders({"Content-Type: text/plain"}); // the form lies beneath the cipher
	request->setBody(encryptor(createParams(all, false), device::options::bodyCipherKey.get()));
	request->setTag(sealedTag);
	request->setMostBytes(mostBytes);
	request->setReply({this, &ZKNetConnection::callbackHttpRequest});

	// Remembered in the call, so that endConnection() removes an overlay only if this call has
	// added one.
	call.isBusyShown = !call.has(hideProgressKey) && !Screens::get().isLoadingDoorShown();
	if (call.isBusyShown)
		Screens::get().showBusy(busyText);
	SmartBeatManager::addBreadCrumb(path);
	// Filed before it is sent, because callbackHttpRequest() ignores a reply whose id it doesn't
	// find.
	calls_.emplace(request->getId(), std::move(call));
	http::send(request);
}

void ZKNetConnection::addCommonParameters(Dictionary* parameters) const
{
	// A user id, token or data version that isn't known yet is left out rather than sent empty.
	const QVDataPool& pool = dataPool();
	if (const auto user = pool.getString("cookie.user_id"))
		parameters->set("_user_id", *user);
	if (const auto token = pool.getString("cookie.token"))
		parameters->set("_token", *token);
	parameters->set("_appver", KamoronExt::DeviceAccess::getGameVersion());
	if (!dataVersion.empty())
		parameters->set("_dataver", dataVersion);
	parameters->set("is_ios", "0");
}

std::string ZKNetConnection::replaceBaseURL(const std::string& url) const
{
	constexpr std::string_view protocol = "protocol/";
	const std::size_t found = url.find(protocol);
	if (protocolBaseUrl.empty() || found == std::string::npos)
		return url;
	// All up to and including the first "protocol/" gives way to the new base: with the base "B/",
	// "A/protocol/user/get" becomes "B/user/get". The base must bring its own slash at the end, as
	// the old one is cut off.
	return protocolBaseUrl + url.substr(found + protocol.size());
}

// --- answering -------------------------------------------------------------------------------------------------------

void ZKNetConnection::callbackHttpRequest(HttpRequest* request, HttpReply* reply)
{
	// Taking the entry out means that a call is answered once at most. The extracted node keeps it
	// alive to the end of this method, so a callback may send new requests, which change `calls_`,
	// without harm to `call`.
	auto found = calls_.extract(request->getId());
	if (!found)
		return;
	const Call& call = found.mapped();
	if (!reply->success || reply->body.empty())
		return endError(call, lostConnection);

	AppUtil::testTimeDiff();
	// Noted for the warning below, since the body is moved away next.
	const std::size_t length = reply->body.size();
	std::string json = std::move(reply->body);
	if (request->getTag() == sealedTag)
		json = decryptor(json, device::options::bodyCipherKey.get());
	Ref<Dictionary> data = QVJsonParser::parse(std::move(json));
	AppUtil::testTimeDiff("ZKNET_JSON");
	AppUtil::testTimeDiff("ZKNET_OUTLOG");

	QVDataPool& pool = dataPool();
	// The reply must be in the pool before anything is answered: the error code, the dialog texts
	// and the server's time are all read from there. A reply that the pool refuses is treated like
	// a lost connection, so the player is offered a retry.
	if (!pool.assign(std::move(data))) {
		LOG_WARNING("errorjson: a reply of %zu bytes can't be read", length); // it may hold a session or a password
		return endError(call, lostConnection);
	}
	AppUtil::testTimeDiff("ZKNET_DP");
	if (pool.isSuccess())
		endSuccess(call);
	else
		endError(call, pool.getErrorCode());
}

void ZKNetConnection::endConnection(const Call& call)
{
	if (call.isBusyShown)
		Screens::get().hideBusy();
	// A time below 1 leaves the last known difference as it is.
	if (const std::int64_t serverTime = dataPool().getLongLong("current_time"); serverTime >= 1) {
		const std::int64_t now = clock::getUnixSeconds();
		serverTimeDiff_ = now - serverTime;
		LOG_INFO("d_server_time %ld,server %ld,time %ld", long(serverTimeDiff_), long(serverTime), long(now));
	}
}

void ZKNetConnection::endSuccess(const Call& call)
{
	endConnection(call);

	const QVDataPool& pool = dataPool();
	onLoading(pool.getDictionary("loading"));

	const Array* const achievements = pool.getArray("gpgs");
	if (!achievements || achievements->isEmpty()) {
		LOG_INFO(achievements ? "gpgs 0" : "gpgs NULL");
	} else {
		std::string ids;
		// Elements that aren't texts are skipped, the rest are joined with commas: "a" and "b" go
		// out as "a,b".
		for (const Ref<Object>& id : *achievements)
			if (is<Text>(id))
				ids += (ids.empty() ? "" : ",") + textOf(id);
		LOG_INFO("gpgs %s", ids.c_str());
		KamoronExt::DeviceAccess::submitGooglePlayAchievement(ids);
	}
	// Comes last, as the caller's function may fill the pool anew, for example through
	// commitDataPool().
	answer(call, call.onSuccess);
}

// Ends a call that failed. Codes with a case of their own never reach the caller's onError: they
// lead to a popup, a restart, a repair or a retry, even when the call asked for no error dialog.
// With any other code, such a call gets onError at once; otherwise a negative code offers a retry,
// and the rest show the server's text and call onError once the player has pressed OK.
void ZKNetConnection::endError(const Call& call, int errorCode)
{
	LOG_INFO("errorCode %d", errorCode);
	endConnection(call);

	Screens& screens = Screens::get();
	const QVDataPool& pool = dataPool();
	// Copied now, as the pool may hold another reply by the time the dialog is read.
	const std::string title = pool.getString("error_title").value_or("");
	const std::string text = pool.getString("error_text").value_or("");
	switch (errorCode) {
	case accountReset:
		screens.showYesNo(title, text, onResetOK, restart);
		break;
	case fatal:
		screens.showOk(title, text, restart);
		break;
	case maintenance:
		screens.showMaintenance();
		break;
	case oldVersion:
		screens.showVersionCheck();
		break;
	case dataUpdate:
		screens.showOk("ゲームデータの更新があります",
		               "ゲームデータの更新があります。\n「OK」ボタンを押して、\nゲームを再起動してください。", restart);
		break;
	case lostConnection:
		offerRetry(call);
		break;
	default:
		if (call.has(noErrorDialogKey))
			answer(call, call.onError);
		else if (errorCode < 0)
			offerRetry(call);
		else
			screens.showOk(title, text, [this, call] { answer(call, call.onError); });
		return;
	}
	// The dialog lies beneath the overlay of another request that still runs.
	screens.hideBusy();
}

// Asks whether to send the call again; the other answer restarts the game. The lambda holds a copy
// of the call, because the entry in `calls_` is already gone and the caller's `call` ends long
// before a button is pressed.
void ZKNetConnection::offerRetry(const Call& call)
{
	Screens::get().showYesNo(
	    "通信エラー",
	    "通信エラーが発生いたしました。\nリトライいたしますか？\n\n"
	    "※電波の良いところで再度お試し下さい。\nデータが破損する可能性がございます。",
	    [this, call] { onRetryYes(call); }, restart);
}

void ZKNetConnection::onRetryYes(const Call& failed)
{
	// call() adds the common parameters to the dictionary it is given, so it gets a copy and the
	// failed call's own stay as they were.
	call(failed.base, failed.path, AppUtil::deepCopy(failed.parameters.get()), failed.onSuccess, failed.onError,
	     failed.options, failed.tag);
}

void ZKNetConnection::answer(const Call& call, const Callback<>& function)
{
	// Requests sent since have put their own tags here. The tag of this call is set back first, so
	// that the function finds the one that belongs to its answer.
	requestTag = call.tag;
	function();
}

// --- canned replies --------------------------------------------------------------------------------------------------

/// Waits, answers, and goes. The wait is its busy overlay's, and ends with the scene.
class ZKNetConnection::CannedReply : public Object {
public:
	static void start(std::string json, Callback<> onSuccess, Callback<> onError)
	{
		const Ref<CannedReply> reply(new CannedReply);
		reply->json_ = std::move(json);
		reply->onSuccess_ = onSuccess;
		reply->onError_ = onError;
		// The local Ref ends with start(), so the object holds itself until the wait is over.
		// onFuncDummy() must let go of it, or it would never be freed.
		reply->alive_ = reply;
		// An empty `scene_` could mean that the scene has gone or that there was none to begin
		// with; the flag tells the two apart.
		reply->hasScene_ = getScene() != nullptr;
		reply->scene_ = getScene();
		Scheduler::get().once({reply, &CannedReply::onFuncDummy}, delay);
	}

private:
	static constexpr float delay = 1;

	static Scene* getScene() { return Stage::isOpen() ? Stage::get().getRunningScene() : nullptr; }

	void onFuncDummy()
	{
		alive_ = nullptr; // the call itself keeps it to its end
		// When another scene runs by now, neither function is called. A reply that was started
		// without a scene is answered whatever runs.
		if (hasScene_ && scene_.get() != getScene())
			return;
		LOG_INFO("onFuncDummy");
		Screens::get().hideBusy();
		(commitDataPool(json_) ? onSuccess_ : onError_)();
	}

	std::string json_;
	Callback<> onSuccess_, onError_;
	Ref<CannedReply> alive_;
	Weak<Scene> scene_;
	bool hasScene_ = false;
};

void ZKNetConnection::callDummyResponse(std::string json, Callback<> onSuccess, Callback<> onError, const Dictionary*)
{
	Screens::get().showBusy(busyText);
	CannedReply::start(std::move(json), onSuccess, onError);
}

// --- texts -----------------------------------------------------------------------------------------------------------

bool ZKNetConnection::commitDataPool(std::string_view json)
{
	// Goes through PicoJson, not through the parser for server replies, so true and false reach
	// the pool here.
	return dataPool().assign(parseJson(json));
}

Ref<Dictionary> ZKNetConnection::parseJson(std::string_view json)
{
	return PicoJson::parseObject(json);
}

Ref<Array> ZKNetConnection::parseJsonArray(std::string_view json)
{
	return PicoJson::parseArray(json);
}

std::string ZKNetConnection::createParams(const Dictionary* parameters, bool encode)
{
	std::string body;
	if (!parameters)
		return body;
	bool isFirst = true;
	for (const auto& entry : *parameters) {
		// True only for the first entry, so the separator stands between entries and not in front:
		// a=1 and b=x give "a=1&b=x".
		if (!std::exchange(isFirst, false))
			body += '&';
		body += toPair(entry.key, entry.value, encode);
	}
	return body;
}

std::string ZKNetConnection::urlEncode(std::string_view text)
{
	constexpr std::string_view kept = "-._~";
	std::string encoded;
	for (const char byte : text) {
		// Setting this bit turns capital letters into small ones, so one range covers both; no
		// other ASCII character becomes a letter by it.
		const char small = char(byte | 0x20);
		if ((small >= 'a' && small <= 'z') || (byte >= '0' && byte <= '9') || kept.find(byte) != kept.npos)
			encoded += byte;
		else
			encoded += format("%%%02x", unsigned(static_cast<unsigned char>(byte)));
	}
	return encoded;
}

// Decodes for display and isn't the reverse of urlEncode(): an escaped line break becomes "<br>"
// and "+" a space. A "%" without two hex digits behind it stays as it is.
std::string ZKNetConnection::urlDecode(std::string_view text)
{
	std::string decoded;
	for (std::size_t at = 0; at < text.size(); ++at) {
		const int byte = readEscape(text, at);
		if (byte < 0) {
			decoded += text[at] == '+' ? ' ' : text[at];
			continue;
		}
		// Moves to the escape's last digit; the loop's own step then leaves it.
		at += 2;
		if (byte != '\r' && byte != '\n') {
			decoded += char(byte);
			continue;
		}
		decoded += "<br>";
		// An escaped CR and LF in a row count as one break. In "a%0D%0Ab", `at` is 3 here, the LF
		// is found at 4, and the jump to 6 lets the loop go on at "b", which gives "a<br>b".
		if (byte == '\r' && isLF(text, at + 1))
			at += 3;
	}
	return decoded;
}
