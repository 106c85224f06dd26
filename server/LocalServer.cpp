#include "server/LocalServer.h"

#include "server/Game.h"
#include "server/HttpServer.h"
#include "server/Resources.h"

#include "device/Cipher.h"
#include "device/Options.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/storage/Files.h"

#include <atomic>
#include <chrono>
#include <mutex>
#include <thread>
#include <zlib.h>

namespace server {

namespace {

constexpr char host[] = "127.0.0.1";
constexpr char versionPath[] = "/version/1.5.7/version.json", protocolPath[] = "/protocol/",
               downloadPath[] = "/download/", picturesPath[] = "/pictures";
constexpr std::size_t longestRequest = std::size_t(64) << 10; // the game needs a few KB

const char* getType(std::string_view path)
{
	static constexpr std::pair<std::string_view, const char*> types[] = {{".html", "text/html; charset=utf-8"},
	                                                                     {".css", "text/css"},
	                                                                     {".png", "image/png"},
	                                                                     {".jpg", "image/jpeg"},
	                                                                     {".json", "application/json"},
	                                                                     {".txt", "text/plain; charset=utf-8"}};
	for (const auto& [ending, type] : types)
		if (path.ends_with(ending))
			return type;
	return "application/octet-stream";
}

/// Web pages of others may neither send forms to this machine nor reach it under a name of their own.
bool comesFromElsewhere(const httplib::Request& request)
{
	const std::string to = request.get_header_value("Host"), name = to.substr(0, to.find(':'));
	return request.has_header("Origin") || (!to.empty() && name != host && name != "localhost");
}

/// The limit for requests holds only for a body that says its length beforehand and travels as it is; ours all do.
bool tellsItsLength(const httplib::Request& request)
{
	return !request.has_header("Transfer-Encoding") && !request.has_header("Content-Encoding") &&
	       (request.method == "GET" || request.method == "HEAD" || request.has_header("Content-Length"));
}

/// The status with which a request is refused before anything is done for it, else 0.
int getRefusal(const httplib::Request& request)
{
	if (comesFromElsewhere(request))
		return 403;
	if (!tellsItsLength(request))
		return 411;
	return request.ranges.size() > 1 ? 416 : 0; // the library would make a copy for each
}

/// The error code of the troubles that are answers of the game, else 0.
int getErrorCode(const std::optional<Trouble::Kind>& trouble)
{
	using enum Trouble::Kind;
	if (trouble == maintenance)
		return Game::maintenance;
	if (trouble == oldVersion)
		return Game::oldVersion;
	if (trouble == dataUpdate)
		return Game::dataUpdate;
	return trouble == fatal ? Game::fatal : 0;
}

} // namespace

struct LocalServer::Running {
	Options options;
	std::string key, address;
	Resources resources;
	Game game;
	HttpServer http;
	std::thread thread;
	std::atomic<bool> isStopping = false;

	/// A file for all who fetch it at the same time: an archive takes 15 MB, and a slow reader keeps it for long.
	struct File {
		std::once_flag isRead;
		std::optional<std::string> bytes; // none when there is no such file
	};
	std::mutex filesMutex;
	std::map<std::string, std::weak_ptr<File>> files; // by path

	std::mutex mutex; // of what follows
	std::vector<Trouble> troubles;
	std::vector<std::string> requests;
	/// Answers that a trouble kept from the client, by request. A client that asks again gets them: so a purchase
	/// happens once.
	std::map<std::string, std::string> lostAnswers;

	using Kind = Trouble::Kind;

	std::optional<Kind> takeTrouble(const std::string& path, std::string* text = nullptr)
	{
		std::lock_guard lock(mutex);
		for (Trouble& trouble : troubles)
			if (trouble.times != 0 && path.find(trouble.where) != std::string::npos) {
				trouble.times -= trouble.times > 0;
				if (text)
					*text = trouble.text;
				return trouble.kind;
			}
		return std::nullopt;
	}

	/// Sends the bytes, or what the trouble makes of them.
	void send(httplib::Response& to, std::string bytes, const char* type, std::optional<Kind> trouble)
	{
		if (trouble == Kind::slow) {
			std::this_thread::sleep_for(std::chrono::milliseconds(500));
		} else if (trouble == Kind::badStatus) {
			to.status = 503;
			bytes = "<html><body>Service Unavailable</body></html>";
		} else if (trouble == Kind::garbage) {
			for (std::size_t i = 0; i < bytes.size(); ++i)
				bytes[i] = char(bytes[i] ^ (0x5a + i * 7));
		} else if (trouble == Kind::empty) {
			bytes.clear();
		} else if (trouble == Kind::cutOff || trouble == Kind::silent) {
			const std::size_t size = bytes.size(), half = size / 2;
			to.set_content_provider(
			    size, type,
			    [this, bytes = std::move(bytes), half, trouble](std::size_t at, std::size_t, httplib::DataSink& sink) {
				    if (at < half)
					    return sink.write(bytes.data() + at, half - at);
				    while (trouble == Kind::silent && !isStopping && sink.is_writable())
					    std::this_thread::sleep_for(std::chrono::milliseconds(20));
				    return false;
			    });
			return;
		}
		to.set_content(std::move(bytes), type);
	}

	std::string makeVersionFile() const
	{
		const std::string movie = findMovie();
		const std::int64_t size = movie.empty() ? 0 : engine::files::getSize(options.content + "/server/" + movie);
		Json file = {{"protocol_base_url", address + protocolPath},
		             {"download_base_url", address + downloadPath},
		             {"version", resources.getVersion()}};
		if (!movie.empty()) {
			file["movie_file_name"] = movie;
			file["movie_file_size"] = std::to_string(size);
		}
		file.update({{"image_json_url", address + "/title/image.json"},
		             {"ios_info_url", address + "/news.html"},
		             {"android_info_url", address + "/news.html"},
		             {"zorv_bridge_url", address + "/account.html"},
		             {"lobi_web_url", address + "/community.html"},
		             {"lobi_app_scheme", address + "/community.html"},
		             {"lobi_package_name", "velmora.community"},
		             {"smartbeat", "0"}});
		return file.dump(1, '\t');
	}

	/// "opening.mp4" or of any other kind; "" for none.
	std::string findMovie() const
	{
		const std::string start = options.content + "/server/";
		for (const std::string& path : engine::files::list(options.content + "/server"))
			if (path.starts_with(start + "opening."))
				return path.substr(start.size());
		return "";
	}

	std::string makeTitlePictures() const
	{
		Json list = Json::array();
		const std::string web = options.content + "/server/web";
		for (const std::string& path : engine::files::list(web + "/title"))
			list.push_back(address + path.substr(web.size()));
		return list.dump();
	}

	void answerGame(const httplib::Request& request, httplib::Response& reply)
	{
		std::string answer;
		const std::optional<Kind> trouble = takeTrouble(request.path, &answer);
		const std::string form = device::cipher::open(request.body, key);
		if (form.empty() && !request.body.empty()) {
			LOG_WARNING("server: a request that doesn't open with this key");
			reply.status = 400;
			return;
		}
		const std::string path = request.path.substr(std::size(protocolPath) - 1);
		if (options.notesRequests) {
			std::lock_guard lock(mutex);
			requests.push_back(path + "?" + form);
		}
		if (const int error = getErrorCode(trouble))
			answer = game.refuse(error);
		else if (trouble != Kind::answer)
			answer = askGame(path, form, trouble);
		send(reply, device::cipher::seal(answer, key), "text/plain", trouble);
	}

	/// Lists of messages travel deflated, all else plain: a client must read both.
	void answerChat(const httplib::Request& request, httplib::Response& reply)
	{
		const std::optional<Kind> trouble = takeTrouble(request.path);
		const std::string path = request.path.substr(std::size(Game::chatPath) - 1);
		const int from = engine::parseInt(request.get_param_value("startMessageNumber"));
		std::string answer;
		try {
			answer = game.answerChat(request.get_header_value("X-HTTP-USER-TOKEN"), path, from,
			                         request.method == "POST" ? request.body : "");
		} catch (const Refusal&) {
			reply.status = 507; // the disk is full
			return;
		}
		if (answer.empty()) {
			reply.status = 401;
			answer = R"({"errorCode": "1017"})"; // the client then reads its token anew
		} else if (answer.find("\"entry\"") != std::string::npos) {
			std::string packed(compressBound(answer.size()), ' ');
			uLongf size = packed.size();
			compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(answer.data()),
			         answer.size());
			packed.resize(size);
			answer = std::move(packed);
		}
		send(reply, std::move(answer), "application/json", trouble);
	}

	std::string askGame(const std::string& path, const std::string& form, std::optional<Kind> trouble)
	{
		const std::string request = path + "?" + form;
		std::string answer;
		{
			std::lock_guard lock(mutex);
			if (const auto lost = lostAnswers.extract(request))
				answer = lost.mapped();
		}
		if (answer.empty())
			answer = game.answer(path, form);
		if (trouble && trouble != Kind::slow) {
			std::lock_guard lock(mutex);
			lostAnswers[request] = answer;
		}
		return answer;
	}

	void answerFile(const httplib::Request& request, httplib::Response& reply)
	{
		std::string path = request.path == "/" ? "/index" : request.path;
		if (path.find('.') == std::string::npos)
			path += ".html";
		std::string instead;
		const std::optional<Kind> trouble = takeTrouble(path, &instead);
		if (trouble == Kind::answer)
			return send(reply, std::move(instead), getType(path), trouble);
		const std::shared_ptr<const File> file = share(path);
		if (!file->bytes)
			reply.status = 404;
		else if (trouble || file->bytes->empty())
			send(reply, *file->bytes, getType(path), trouble);
		else
			reply.set_content_provider(file->bytes->size(), getType(path),
			                           [file](std::size_t at, std::size_t size, httplib::DataSink& sink) {
				                           return sink.write(file->bytes->data() + at, size);
			                           });
	}

	std::shared_ptr<const File> share(const std::string& path)
	{
		std::shared_ptr<File> file;
		{
			std::lock_guard lock(filesMutex);
			std::erase_if(files, [](const auto& each) { return each.second.expired(); });
			std::weak_ptr<File>& known = files[path];
			file = known.lock();
			if (!file)
				known = file = std::make_shared<File>();
		}
		std::call_once(file->isRead, [&] { file->bytes = readFile(path); });
		return file;
	}

	std::optional<std::string> readFile(const std::string& path) const
	{
		if (path == versionPath)
			return makeVersionFile();
		if (path == "/title/image.json")
			return makeTitlePictures();
		if (path == std::string(downloadPath) + "dllist.txt")
			return resources.getList();
		if (path.starts_with(downloadPath)) {
			const std::string name = path.substr(std::size(downloadPath) - 1);
			if (!name.empty() && name == findMovie())
				return engine::files::read(options.content + "/server/" + name);
			return resources.get(name);
		}
		const bool isPicture = path.starts_with(std::string(picturesPath) + "/publicimg/");
		const auto file = engine::files::join(options.content + (isPicture ? "/served" : "/server/web"),
		                                      isPicture ? path.substr(std::size(picturesPath) - 1) : path);
		return file && engine::files::exists(*file) ? engine::files::read(*file) : std::nullopt;
	}

	bool start()
	{
		if (!engine::files::isFolder(options.content + "/served")) {
			LOG_ERROR("server: no content in '%s'", options.content.c_str());
			return false;
		}
		const std::string memory = options.memory.empty() ? "" : options.memory + "/";
		resources.open(options.content + "/served", memory.empty() ? "" : memory + "resources.json",
		               options.hasArchives, options.newestFile);

		http.set_tcp_nodelay(true);
		http.set_payload_max_length(longestRequest);
		http.set_pre_routing_handler([](const httplib::Request& request, httplib::Response& reply) {
			const int refusal = getRefusal(request);
			if (refusal == 0)
				return httplib::Server::HandlerResponse::Unhandled;
			reply.status = refusal;
			return httplib::Server::HandlerResponse::Handled;
		});
		// The library's own options would share the port with a server that is there already.
		http.set_socket_options([](socket_t socket) {
			const int yes = 1;
			setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
		});
		http.set_exception_handler([](const httplib::Request& request, httplib::Response& reply, std::exception_ptr) {
			LOG_ERROR("server: no answer to '%s'", request.path.c_str());
			reply.status = 500;
		});
		const std::string chat = std::string(Game::chatPath) + "/.*";
		const httplib::Server::Handler chatHandler = [this](const auto& request, auto& reply) {
			answerChat(request, reply);
		};
		http.Get(chat, chatHandler).Post(chat, chatHandler).Put(chat, chatHandler);
		http.Get(".*", [this](const auto& request, auto& reply) { answerFile(request, reply); });
		http.Post(std::string(protocolPath) + ".*",
		          [this](const auto& request, auto& reply) { answerGame(request, reply); });

		const int port = http.bind(host, options.port);
		if (port <= 0) {
			LOG_ERROR("server: port %d can't be had", options.port);
			return false;
		}
		address = std::string("http://") + host + ":" + std::to_string(port);
		if (!game.open({.content = options.content,
		                .memory = memory.empty() ? "" : memory + "players.json",
		                .address = address,
		                .pictures = address + picturesPath,
		                .dataVersion = resources.getVersion(),
		                .pictureVersion = resources.getLateVersion(),
		                .pictureList = resources.getLatePictures()}))
			return false;
		thread = std::thread([this] { http.listen_after_bind(); });
		while (!http.is_running()) // `stop` before that would be lost
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		LOG_INFO("server: %s", address.c_str());
		return true;
	}
};

LocalServer::LocalServer() = default;

LocalServer::~LocalServer()
{
	stop();
}

bool LocalServer::start(const Options& options)
{
	stop();
	running_ = std::make_unique<Running>();
	running_->options = options;
	running_->key = options.key.empty() ? device::options::bodyCipherKey.get() : options.key;
	if (!running_->start())
		running_.reset();
	return running_ != nullptr;
}

std::string LocalServer::getAddress() const
{
	return running_ ? running_->address : "";
}

void LocalServer::stop()
{
	if (!running_)
		return;
	running_->isStopping = true;
	running_->http.stop();
	running_->thread.join();
	running_.reset();
}

void LocalServer::cause(const Trouble& trouble)
{
	if (!running_)
		return;
	std::lock_guard lock(running_->mutex);
	running_->troubles.push_back(trouble);
}

void LocalServer::cure()
{
	if (!running_)
		return;
	std::lock_guard lock(running_->mutex);
	running_->troubles.clear();
}

std::string LocalServer::ask(const std::string& path, const std::string& form)
{
	return running_->game.answer(path, form);
}

std::vector<std::string> LocalServer::takeRequests()
{
	std::lock_guard lock(running_->mutex);
	return std::exchange(running_->requests, {});
}

void LocalServer::changeWorld(const std::string& path, const std::string& value)
{
	running_->game.changeWorld(path, Json::parse(value));
}

void LocalServer::changePlayers(const std::string& path, const std::string& value)
{
	running_->game.changePlayers(path, Json::parse(value));
}

std::string LocalServer::getPlayer(const std::string& path)
{
	return running_->game.getPlayer(path).dump();
}

} // namespace server
