// The one road to the game server. Endpoints are called through QVAPIHelper; here a call gets the parameters that all
// have, is enciphered and posted, and its reply is merged into the data pool. Then the reply's "error_code" decides:
//
//     0                   the caller's onSuccess
//     3011, 9000, 9002    a dialog, then the boot scene
//     9001, 9003          the popup for maintenance, or for an old version
//     −1, others below 0  a dialog: the same request again, or the boot scene
//     others              the server's text in a dialog, then the caller's onError
//
// Many requests may run at once. Each has its own callbacks, tag and options; a caller that has gone hears nothing,
// while its reply is still merged and its dialogs still open. One function may serve several calls: it finds the tag of
// the answered one in `requestTag`.
#pragma once

#include "util/Game.h"

#include <map>

namespace engine {
class HttpReply;
class HttpRequest;
} // namespace engine

class ZKNetConnection : public Object {
public:
	/// Never destroyed.
	static ZKNetConnection& getInstance();

	/// The server's Unix time, by the last reply that told it.
	static std::int64_t getCurrentTime();

	// --- options of a call: only whether a key is there counts -------------------------------------------------------

	/// No busy overlay.
	static constexpr char hideProgressKey[] = "ZKNETCONNECTION_OPTIONS_HIDE_PROGRESS_KEY";
	/// The server's own errors go straight to `onError`. Those of the table above that restart, retry or open a popup
	/// still do.
	static constexpr char noErrorDialogKey[] = "ZKNETCONNECTION_OPTIONS_NO_ERROR_DIALOG_KEY";

	// --- calls -------------------------------------------------------------------------------------------------------

	/// Posts to `base` (or the default address when it is empty) followed by `path`. All up to "protocol/" gives way to
	/// `protocolBaseUrl`. The dictionary, which may be null, also receives the parameters that all calls have.
	void call(const std::string& base, const std::string& path, Dictionary* parameters, Callback<> onSuccess,
	          Callback<> onError, const Dictionary* options, int tag);

	/// For developers: after a second the JSON text is merged as if it were a reply. Text that is none is an error.
	void callDummyResponse(std::string json, Callback<> onSuccess, Callback<> onError,
	                       const Dictionary* options = nullptr);

	/// For a new start of the game: requests under way still reach the server, but their replies do nothing.
	void forgetCalls() { calls_.clear(); }

	/// The tag of the last call; inside a caller's function, that of the answered one.
	int requestTag = 0;

	/// From the version file: where the requests go, and the version of the data, which all of them tell.
	std::string protocolBaseUrl, dataVersion;

	/// Gets the pool's "loading" block, or null, after each successful reply and before the caller: for the pictures
	/// that load in the background (ImageDownloadManager::addLoadingData).
	Callback<Dictionary*> onLoading;

	/// For developers: the state of a player who is simulated here. Requests leave it alone.
	const Ref<Dictionary> workingRoot = Dictionary::create();

	/// Always false.
	bool isConnection() const { return false; }

	// --- texts -------------------------------------------------------------------------------------------------------

	/// Merges a JSON object into the data pool; false when the text holds none.
	static bool commitDataPool(std::string_view json);
	/// See PicoJson.
	static Ref<Dictionary> parseJson(std::string_view json);
	static Ref<Array> parseJsonArray(std::string_view json);

	/// "a=1&b=x&c[]=1&c[]=2", in the dictionary's order. Texts are percent-encoded only with `encode`.
	static std::string createParams(const Dictionary* parameters, bool encode);
	std::string replaceBaseURL(const std::string& url) const;

	static std::string urlEncode(std::string_view text);
	/// Line breaks become "<br>", as the screens' texts want them.
	static std::string urlDecode(std::string_view text);

private:
	/// All that is needed to answer a call, or to send it again.
	struct Call {
		std::string base, path;
		Ref<Dictionary> parameters, options; // copies, without the parameters that all calls have
		Callback<> onSuccess, onError;
		int tag;
		bool isBusyShown = false;

		bool has(const char* option) const { return options && options->has(option); }
	};
	class CannedReply;

	ZKNetConnection() = default;

	void addCommonParameters(Dictionary* parameters) const;
	void callbackHttpRequest(HttpRequest* request, HttpReply* reply);
	void endConnection(const Call& call);
	void endSuccess(const Call& call);
	void endError(const Call& call, int errorCode);
	void answer(const Call& call, const Callback<>& function);
	void offerRetry(const Call& call);
	void onRetryYes(const Call& call);

	std::map<int, Call> calls_;       // under way, by the id of the HTTP request
	std::int64_t serverTimeDiff_ = 0; // this device's time minus the server's, in seconds
};
