// Requests to the server: many at once, answered in any order, each with exactly one reply on the main thread.
//
//     auto request = HttpRequest::create();
//     request->setUrl(address);
//     request->setReply({this, &VersionLoader::onReply});
//     http::send(request);
#pragma once

#include "engine/base/Callback.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class HttpRequest;

/// What came back. `body` belongs to the receiver, who may change it.
class HttpReply : public Object {
public:
	/// The whole body arrived and the status is 200 to 299.
	bool success = false;
	/// 0 when the server never answered.
	int status = 0;
	std::string body;
	/// Where it came from, after all redirects.
	std::string url;
	/// Why there was no success, for logs.
	std::string error;
	/// What the request's work answered; false when it didn't run.
	bool isWorkDone = false;
	Ref<HttpRequest> request;
};

class HttpRequest : public Object {
public:
	enum class Method { get, post, put };

	static Ref<HttpRequest> create();

	void setMethod(Method method) { method_ = method; }
	/// http and https only; others fail. A request with a body or with header lines follows no redirect to another
	/// server: what it carries is meant for this one.
	void setUrl(std::string url) { url_ = std::move(url); }
	/// Whole lines, such as "Content-Type: application/json". A line with a line break in it is left out, with a log
	/// line.
	void setHeaders(std::vector<std::string> lines);
	void setBody(std::string bytes) { body_ = std::move(bytes); }
	/// Any text, to tell requests apart.
	void setTag(std::string tag) { tag_ = std::move(tag); }
	/// Seconds for connecting and for the whole transfer; 0 = no limit of its own: then it ends after 10 s without a
	/// connection, or 60 s without a byte.
	void setTimeLimits(double connecting, double whole) { connectLimit_ = connecting, wholeLimit_ = whole; }
	/// How long the reply may be; a longer one fails. Without it there is room for any page or picture.
	void setMostBytes(std::size_t count) { mostBytes_ = count; }
	/// Followed weakly, like every target. Called once, never inside `send`.
	void setReply(Callback<HttpRequest*, HttpReply*> reply) { reply_ = std::move(reply); }

	/// What to do with the body of a success away from the main thread, such as writing it to a file. It may take the
	/// body away, and must hold plain values only. All requests wait for it, unless it is said to be long: then it has
	/// a thread of its own and only its queue waits.
	using Work = std::function<bool(std::string& body)>;
	void setWork(Work work, bool isLong = false) { work_ = std::move(work), isWorkLong_ = isLong; }
	/// Requests with the same queue go one at a time, in the order of `send`: each starts as soon as the one before it
	/// and its work are done, without waiting for the main thread. The first whose transfer or work fails ends the
	/// queue: all that were sent behind it, until its own reply is heard, are dropped without a reply. "" is no queue.
	void setQueue(std::string name) { queue_ = std::move(name); }

	Method getMethod() const { return method_; }
	const std::string& getUrl() const { return url_; }
	const std::vector<std::string>& getHeaders() const { return headers_; }
	const std::string& getBody() const { return body_; }
	const std::string& getTag() const { return tag_; }
	double getConnectLimit() const { return connectLimit_; }
	double getWholeLimit() const { return wholeLimit_; }
	std::size_t getMostBytes() const { return mostBytes_; }
	const Callback<HttpRequest*, HttpReply*>& getReply() const { return reply_; }
	const Work& getWork() const { return work_; }
	bool isWorkLong() const { return isWorkLong_; }
	const std::string& getQueue() const { return queue_; }

	/// Unique in the life of the program, never -1.
	int getId() const { return id_; }
	/// Bytes of the reply's body so far.
	std::int64_t getReceived() const;

private:
	HttpRequest();

	Method method_ = Method::get;
	std::string url_, body_, tag_, queue_;
	std::vector<std::string> headers_;
	double connectLimit_ = 0, wholeLimit_ = 0;
	std::size_t mostBytes_ = 16 << 20;
	Callback<HttpRequest*, HttpReply*> reply_;
	Work work_;
	bool isWorkLong_ = false;
	int id_;
};

namespace http {

/// A server's address as people type it, such as " example.org:8157/": with its "http://" and without a final "/". None
/// for what is no address of a server.
std::optional<std::string> readServer(std::string_view typed);

/// Never blocks. Main thread only; other threads post to it first. What the request says at this moment counts; the
/// same request may be sent again, also while it runs.
void send(Ref<HttpRequest> request);

/// Bytes received so far by a running request, by its id; 0 for an unknown one.
std::int64_t getReceived(int id);

/// How many requests have not been answered yet.
int getRunningCount();
/// Is one still on its way, or the work of a dropped one? Otherwise replies only wait for the next frame.
bool isWorking();

/// How long a request without limits of its own waits for a connection, and then for each further byte. 10 and 60 at
/// the start.
void setPatience(int connectSeconds, int silentSeconds);

/// Drops the requests of a queue without a reply. Work that has begun goes on to its end; then the worker lets go of
/// it, with all that it holds.
void dropQueue(const std::string& name);

/// Drops all running requests without a reply and ends the worker; the next `send` starts anew. For the program's end.
void stop();

} // namespace http
} // namespace engine
