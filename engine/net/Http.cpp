#include "engine/net/Http.h"

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/Strings.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <deque>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

namespace engine {

namespace {

constexpr long mostRedirects = 5;

struct Patience {
	long connectSeconds = 10, silentSeconds = 60;
} patience;

std::atomic<int> worksUnderWay = 0;

struct Transfer;
using TransferPointer = std::shared_ptr<Transfer>;

/// Requests that go one after another.
struct Queue {
	std::atomic<bool> hasEnded = false; // by a failure, or dropped

	// The worker's own.
	std::deque<TransferPointer> waiting;
	bool isBusy = false;
};
using QueuePointer = std::shared_ptr<Queue>;

/// One request on its way: what the worker has to know of it, and what came back. Nothing here belongs to the main
/// thread's objects.
struct Transfer {
	int serial = 0;
	HttpRequest::Method method{};
	std::string url, body;
	std::vector<std::string> headers;
	double connectLimit = 0, wholeLimit = 0;
	std::size_t mostBytes = 0;
	Patience patience;
	HttpRequest::Work work;
	bool isWorkLong = false;
	QueuePointer queue; // may be null

	std::atomic<std::int64_t> received = 0;
	std::string reply, error, lastUrl;
	long status = 0;
	bool success = false, isWorkDone = false;
	bool endsQueue = false;
	std::thread workThread; // of long work
	std::atomic<bool> hasWorked = false, isPosted = false;

	bool hasOwnConnection = false; // or may take one that another request has left
	CURL* handle = nullptr;
	CURLU* address = nullptr;
	curl_slist* lines = nullptr;

	~Transfer() { release(); }
	/// Gives back what belongs to the library; the worker does it, before the main thread gets the transfer.
	void release()
	{
		curl_easy_cleanup(std::exchange(handle, nullptr));
		curl_url_cleanup(std::exchange(address, nullptr));
		curl_slist_free_all(std::exchange(lines, nullptr));
	}

	/// Answers whether the queue goes on.
	bool doWork()
	{
		if (!success || !work)
			return success;
		++worksUnderWay;
		if (!queue || !queue->hasEnded)
			isWorkDone = work(reply);
		--worksUnderWay;
		return isWorkDone;
	}
};

std::size_t take(char* bytes, std::size_t size, std::size_t count, void* transferPointer)
{
	Transfer& transfer = *static_cast<Transfer*>(transferPointer);
	if (transfer.reply.size() + size * count > transfer.mostBytes)
		return 0; // ends the transfer
	transfer.reply.append(bytes, size * count);
	transfer.received = std::int64_t(transfer.reply.size());
	return size * count;
}

/// A part of an address; "" when it has none.
std::string getPart(CURLU* address, CURLUPart part, unsigned flags = 0)
{
	char* text = nullptr;
	const std::string found = curl_url_get(address, part, &text, flags) == CURLUE_OK ? text : "";
	curl_free(text);
	return found;
}

/// Blanks and letters beyond ASCII are escaped, as a browser does.
constexpr unsigned asBrowser = CURLU_URLENCODE | CURLU_ALLOW_SPACE;

/// Scheme, host and port.
std::string getServer(const char* url)
{
	std::string server;
	CURLU* const address = curl_url();
	if (curl_url_set(address, CURLUPART_URL, url, asBrowser) == CURLUE_OK)
		for (const CURLUPart part : {CURLUPART_SCHEME, CURLUPART_HOST, CURLUPART_PORT})
			server += getPart(address, part, CURLU_DEFAULT_PORT) + ' ';
	curl_url_cleanup(address);
	return server;
}

bool isWeb(CURLU* address)
{
	const std::string scheme = getPart(address, CURLUPART_SCHEME);
	return scheme == "http" || scheme == "https";
}

/// Asked before each request goes out, the ones after a redirect too.
int stayWithServer(void* transferPointer, char*, char*, int, int)
{
	const Transfer& transfer = *static_cast<Transfer*>(transferPointer);
	char* url = nullptr;
	curl_easy_getinfo(transfer.handle, CURLINFO_EFFECTIVE_URL, &url);
	return url && getServer(url) == getServer(transfer.url.c_str()) ? CURL_PREREQFUNC_OK : CURL_PREREQFUNC_ABORT;
}

/// The library does as the environment says; but no proxy leads back to this machine.
void chooseProxy(const Transfer& transfer)
{
	const std::string host = getPart(transfer.address, CURLUPART_HOST);
	if (host == "127.0.0.1" || host == "localhost" || host == "[::1]")
		curl_easy_setopt(transfer.handle, CURLOPT_NOPROXY, "*");
}

long toMilliseconds(double seconds)
{
	return long(std::clamp(seconds * 1000, 1.0, 1e9));
}

/// Makes the library's handle; answers what is wrong, or null.
const char* prepare(Transfer& transfer)
{
	transfer.address = curl_url();
	if (curl_url_set(transfer.address, CURLUPART_URL, transfer.url.c_str(), asBrowser) != CURLUE_OK ||
	    !isWeb(transfer.address))
		return "the address is no http or https address";

	const auto addLine = [&](const char* line) {
		if (curl_slist* longer = curl_slist_append(transfer.lines, line))
			transfer.lines = longer;
	};
	addLine("Expect:"); // no asking before a long body, which costs a second where the server doesn't answer
	for (std::string& line : transfer.headers) {
		// The library takes "Name:" as a wish to leave a line out, and "Name;" as a line without a value.
		const std::size_t colon = line.find(':');
		if (colon != std::string::npos && line.find_first_not_of(" \t", colon + 1) == std::string::npos)
			line.erase(colon) += ';';
		addLine(line.c_str());
	}

	CURL* handle = transfer.handle = curl_easy_init();
	if (!handle)
		return "no memory for a request";
	curl_easy_setopt(handle, CURLOPT_PRIVATE, &transfer);
	curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
	// A name that can't be found out mustn't hold up the others after its time is over, nor the program's end.
	curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
	curl_easy_setopt(handle, CURLOPT_CURLU, transfer.address);
	// A server may be closing a connection that was used before. The library then sends the request again by itself,
	// even one that the server has carried out. So what changes something there has a connection of its own, and leaves
	// none behind.
	transfer.hasOwnConnection = transfer.method != HttpRequest::Method::get;
	curl_easy_setopt(handle, CURLOPT_FRESH_CONNECT, long(transfer.hasOwnConnection));
	curl_easy_setopt(handle, CURLOPT_FORBID_REUSE, long(transfer.hasOwnConnection));
	constexpr long mostIdleSeconds = 5; // one that has rested for longer may have gone without a word
	curl_easy_setopt(handle, CURLOPT_MAXAGE_CONN, mostIdleSeconds);
	chooseProxy(transfer);
	curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
	curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
	curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
	curl_easy_setopt(handle, CURLOPT_MAXREDIRS, mostRedirects);
	if (!transfer.body.empty() || !transfer.headers.empty()) {
		curl_easy_setopt(handle, CURLOPT_PREREQFUNCTION, stayWithServer);
		curl_easy_setopt(handle, CURLOPT_PREREQDATA, &transfer);
	}
	curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer.lines);
	curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, take);
	curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
	curl_easy_setopt(handle, CURLOPT_MAXFILESIZE_LARGE, curl_off_t(transfer.mostBytes));

	if (transfer.method != HttpRequest::Method::get) {
		curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(transfer.body.size()));
		curl_easy_setopt(handle, CURLOPT_POSTFIELDS, transfer.body.c_str());
	}
	if (transfer.method == HttpRequest::Method::put)
		curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, "PUT");

	curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT_MS,
	                 transfer.connectLimit > 0 ? toMilliseconds(transfer.connectLimit)
	                                           : transfer.patience.connectSeconds * 1000);
	if (transfer.wholeLimit > 0) {
		curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, toMilliseconds(transfer.wholeLimit));
	} else {
		curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 1L);
		curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, transfer.patience.silentSeconds);
	}
	return nullptr;
}

/// Whether it may have met only used connections, each of which its server was closing.
bool isStranded(const Transfer& transfer, CURLcode result)
{
	long opened = 0, redirects = 0; // a redirect may lead from a new connection to used ones
	curl_easy_getinfo(transfer.handle, CURLINFO_NUM_CONNECTS, &opened);
	curl_easy_getinfo(transfer.handle, CURLINFO_REDIRECT_COUNT, &redirects);
	return !transfer.hasOwnConnection && (opened == 0 || redirects > 0) && transfer.received == 0 &&
	       (result == CURLE_SEND_ERROR || result == CURLE_RECV_ERROR || result == CURLE_GOT_NOTHING);
}

void deliver(const TransferPointer& transfer);

CURLM* openMulti()
{
	constexpr long mostConnections = 64; // further requests wait, so that a long list can't take every file descriptor
	CURLM* const multi = curl_multi_init();
	curl_multi_setopt(multi, CURLMOPT_MAX_TOTAL_CONNECTIONS, mostConnections);
	curl_multi_setopt(multi, CURLMOPT_PIPELINING, CURLPIPE_NOTHING); // each request has its own
	return multi;
}

/// Carries all transfers on a thread of its own.
class Worker {
public:
	Worker() : multi_(openMulti()), thread_([this] { run(); }) {}
	~Worker()
	{
		isEnding_ = true;
		curl_multi_wakeup(multi_);
		thread_.join();
		curl_multi_cleanup(multi_);
	}

	void start(TransferPointer transfer)
	{
		{
			const std::lock_guard lock(mutex_);
			incoming_.push_back(std::move(transfer));
		}
		curl_multi_wakeup(multi_);
	}

	/// Looks for transfers whose queue has ended.
	void dropEnded()
	{
		hasDropped_ = true;
		curl_multi_wakeup(multi_);
	}

private:
	void run()
	{
		while (!isEnding_) {
			takeIncoming();
			takeWorked();
			int running = 0;
			curl_multi_perform(multi_, &running);
			int left = 0;
			while (const CURLMsg* message = curl_multi_info_read(multi_, &left))
				if (message->msg == CURLMSG_DONE)
					finish(message->easy_handle, message->data.result);
			constexpr int longestWait = 60'000;
			curl_multi_poll(multi_, nullptr, 0, longestWait, nullptr);
		}
		for (const TransferPointer& transfer : transfers_) {
			curl_multi_remove_handle(multi_, transfer->handle);
			transfer->release();
			if (transfer->queue)
				transfer->queue->waiting.clear(); // each of them holds the queue
		}
		for (const TransferPointer& transfer : working_) {
			transfer->workThread.join();
			if (transfer->queue)
				transfer->queue->waiting.clear();
		}
	}

	void takeIncoming()
	{
		std::vector<TransferPointer> incoming;
		{
			const std::lock_guard lock(mutex_);
			incoming.swap(incoming_);
		}
		if (hasDropped_.exchange(false))
			std::erase_if(transfers_, [&](const TransferPointer& transfer) {
				if (!transfer->queue || !transfer->queue->hasEnded)
					return false;
				curl_multi_remove_handle(multi_, transfer->handle);
				transfer->release();
				transfer->queue->waiting.clear();
				transfer->queue->isBusy = false;
				return true;
			});
		for (TransferPointer& transfer : incoming) {
			if (const QueuePointer queue = transfer->queue) {
				queue->waiting.push_back(std::move(transfer));
				startNext(*queue);
			} else {
				startNow(std::move(transfer));
			}
		}
	}

	void startNext(Queue& queue)
	{
		if (queue.isBusy)
			return;
		if (queue.hasEnded)
			queue.waiting.clear();
		if (queue.waiting.empty())
			return;
		queue.isBusy = true;
		TransferPointer transfer = std::move(queue.waiting.front());
		queue.waiting.pop_front();
		startNow(std::move(transfer));
	}

	void startNow(TransferPointer transfer)
	{
		if (const char* fault = prepare(*transfer)) {
			transfer->error = fault;
			hand(std::move(transfer));
		} else {
			curl_multi_add_handle(multi_, transfer->handle);
			transfers_.push_back(std::move(transfer));
		}
	}

	void finish(CURL* handle, CURLcode result)
	{
		const auto place = std::find_if(transfers_.begin(), transfers_.end(),
		                                [&](const TransferPointer& each) { return each->handle == handle; });
		if (isStranded(**place, result))
			return startAnew(**place);
		TransferPointer transfer = std::move(*place);
		transfers_.erase(place);

		curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &transfer->status);
		if (char* url = nullptr; curl_easy_getinfo(handle, CURLINFO_EFFECTIVE_URL, &url) == CURLE_OK && url)
			transfer->lastUrl = url;
		transfer->success = result == CURLE_OK && transfer->status >= 200 && transfer->status <= 299;
		if (result != CURLE_OK)
			transfer->error = curl_easy_strerror(result);
		else if (!transfer->success)
			transfer->error = format("status %ld", transfer->status);
		curl_multi_remove_handle(multi_, handle);
		hand(std::move(transfer));
	}

	/// From where it has come to, with a connection of its own and in the time that is left.
	void startAnew(Transfer& transfer)
	{
		double passed = 0;
		char* url = nullptr;
		curl_easy_getinfo(transfer.handle, CURLINFO_TOTAL_TIME, &passed);
		curl_easy_getinfo(transfer.handle, CURLINFO_EFFECTIVE_URL, &url);
		curl_url_set(transfer.address, CURLUPART_URL, url, 0);
		curl_multi_remove_handle(multi_, transfer.handle);
		transfer.hasOwnConnection = true;
		curl_easy_setopt(transfer.handle, CURLOPT_FRESH_CONNECT, 1L);
		if (transfer.wholeLimit > 0)
			curl_easy_setopt(transfer.handle, CURLOPT_TIMEOUT_MS, toMilliseconds(transfer.wholeLimit - passed));
		curl_multi_add_handle(multi_, transfer.handle);
	}

	void hand(TransferPointer transfer)
	{
		transfer->release();
		if (!transfer->success || !transfer->isWorkLong) {
			transfer->endsQueue = !transfer->doWork();
			return settle(std::move(transfer));
		}
		transfer->workThread = std::thread([this, transfer = transfer.get()] {
			transfer->endsQueue = !transfer->doWork();
			transfer->hasWorked = true;
			curl_multi_wakeup(multi_);
		});
		working_.push_back(std::move(transfer));
	}

	/// Goes on with transfers whose long work is done.
	void takeWorked()
	{
		const auto isDone = [](const TransferPointer& transfer) { return transfer->hasWorked.load(); };
		for (auto done = working_.begin(); (done = std::find_if(done, working_.end(), isDone)) != working_.end();) {
			TransferPointer transfer = std::move(*done);
			done = working_.erase(done);
			transfer->workThread.join();
			settle(std::move(transfer));
		}
	}

	void settle(TransferPointer transfer)
	{
		const QueuePointer queue = transfer->queue;
		if (queue && transfer->endsQueue)
			queue->hasEnded = true;
		mainThread::post([transfer] { deliver(transfer); });
		transfer->isPosted = true;
		if (queue) {
			queue->isBusy = false;
			startNext(*queue);
		}
	}

	CURLM* multi_;
	std::atomic<bool> isEnding_ = false, hasDropped_ = false;
	std::mutex mutex_;
	std::vector<TransferPointer> incoming_;  // guarded by the mutex
	std::vector<TransferPointer> transfers_; // the thread's own
	std::list<TransferPointer> working_;     // the same, with long work under way
	std::thread thread_;
};

/// What the main thread keeps of a request until its reply.
struct Running {
	Ref<HttpRequest> request;
	TransferPointer transfer;
};

struct State {
	std::map<int, Running> running; // by serial number
	std::map<std::string, QueuePointer> queues;
	std::unique_ptr<Worker> worker;
	int lastSerial = 0;

	// The library must not be in use when the program's own exit takes it down.
	~State() { worker = nullptr; }
};

State& getState()
{
	static const CURLcode ready = curl_global_init(CURL_GLOBAL_ALL);
	static State state;
	(void)ready;
	return state;
}

/// Forgets the requests of a queue, so that the next one begins it anew.
void forgetQueue(const QueuePointer& queue)
{
	State& state = getState();
	std::erase_if(state.queues, [&](const auto& entry) { return entry.second == queue; });
	std::vector<Running> dropped; // their destructors may send anew
	for (auto entry = state.running.begin(); entry != state.running.end();) {
		if (entry->second.transfer->queue != queue) {
			++entry;
			continue;
		}
		dropped.push_back(std::move(entry->second));
		entry = state.running.erase(entry);
	}
}

void deliver(const TransferPointer& transfer)
{
	State& state = getState();
	const auto entry = state.running.find(transfer->serial);
	if (entry == state.running.end())
		return; // dropped by `stop`
	const Ref<HttpRequest> request = std::move(entry->second.request);
	state.running.erase(entry);
	if (transfer->queue && transfer->endsQueue)
		forgetQueue(transfer->queue);

	const Ref<HttpReply> reply(new HttpReply);
	reply->success = transfer->success;
	reply->status = int(transfer->status);
	reply->body = std::move(transfer->reply);
	reply->error = std::move(transfer->error);
	reply->url = std::move(transfer->lastUrl);
	reply->isWorkDone = transfer->isWorkDone;
	reply->request = request;
	const Callback<HttpRequest*, HttpReply*> callback = request->getReply();
	callback(request, reply);
}

} // namespace

HttpRequest::HttpRequest()
{
	static int lastId = 0;
	id_ = ++lastId;
}

Ref<HttpRequest> HttpRequest::create()
{
	return new HttpRequest;
}

void HttpRequest::setHeaders(std::vector<std::string> lines)
{
	const auto isBroken = [](const std::string& line) {
		return line.find_first_of(std::string_view("\r\n\0", 3)) != std::string::npos;
	};
	if (std::erase_if(lines, isBroken) > 0)
		LOG_ERROR("a header line with a line break is left out");
	headers_ = std::move(lines);
}

std::int64_t HttpRequest::getReceived() const
{
	return http::getReceived(id_);
}

namespace http {

std::optional<std::string> readServer(std::string_view typed)
{
	constexpr std::string_view blanks = " \t\r\n", digits = "0123456789";
	const std::size_t first = typed.find_first_not_of(blanks);
	if (first == typed.npos)
		return {};
	std::string text(typed.substr(first, typed.find_last_not_of(blanks) + 1 - first));
	if (text.find_first_not_of(digits) == text.npos) // a port, which would be taken for a machine's number
		return {};
	if (text.find(":/") == text.npos)
		text.insert(0, "http://");

	const std::unique_ptr<CURLU, void (*)(CURLU*)> address(curl_url(), curl_url_cleanup);
	if (curl_url_set(address.get(), CURLUPART_URL, text.c_str(), 0) != CURLUE_OK || !isWeb(address.get()) ||
	    text.find_first_of("?#") != text.npos)
		return {};
	std::string server = getPart(address.get(), CURLUPART_URL);
	server.erase(server.find_last_not_of('/') + 1);
	return server;
}

void send(Ref<HttpRequest> request)
{
	if (!request)
		return;
	State& state = getState();
	const auto transfer = std::make_shared<Transfer>();
	transfer->serial = ++state.lastSerial;
	transfer->method = request->getMethod();
	transfer->url = request->getUrl();
	transfer->headers = request->getHeaders();
	transfer->body = request->getBody();
	transfer->connectLimit = request->getConnectLimit();
	transfer->wholeLimit = request->getWholeLimit();
	transfer->mostBytes = request->getMostBytes();
	transfer->patience = patience;
	transfer->work = request->getWork();
	transfer->isWorkLong = request->isWorkLong();
	if (!request->getQueue().empty()) {
		QueuePointer& queue = state.queues[request->getQueue()];
		if (!queue)
			queue = std::make_shared<Queue>();
		transfer->queue = queue;
	}

	if (!state.worker)
		state.worker = std::make_unique<Worker>();
	state.running[transfer->serial] = {std::move(request), transfer};
	state.worker->start(transfer);
}

std::int64_t getReceived(int id)
{
	const std::map<int, Running>& running = getState().running;
	const auto latest = std::find_if(running.rbegin(), running.rend(),
	                                 [&](const auto& entry) { return entry.second.request->getId() == id; });
	return latest == running.rend() ? 0 : latest->second.transfer->received.load();
}

int getRunningCount()
{
	return int(getState().running.size());
}

bool isWorking()
{
	return worksUnderWay > 0 ||
	       std::ranges::any_of(getState().running, [](const auto& entry) { return !entry.second.transfer->isPosted; });
}

void setPatience(int connectSeconds, int silentSeconds)
{
	patience = {connectSeconds, silentSeconds};
}

void dropQueue(const std::string& name)
{
	State& state = getState();
	const auto entry = state.queues.find(name);
	if (entry == state.queues.end())
		return;
	const QueuePointer queue = entry->second;
	queue->hasEnded = true;
	forgetQueue(queue);
	if (state.worker)
		state.worker->dropEnded();
}

void stop()
{
	State& state = getState();
	state.worker = nullptr;
	state.queues.clear();
	// Their destructors may send anew.
	std::map<int, Running> dropped;
	dropped.swap(state.running);
}

} // namespace http
} // namespace engine
