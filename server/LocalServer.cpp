/*
 * Answers the client's HTTP requests out of a content folder and a Game, and spoils answers when
 * it is told to. A request enters through Running::answer, which sorts it into chat, file or game
 * call; each of these asks takeTrouble first what shall go wrong and lets makeReply do it to the
 * bytes. LocalServer owns one Running from a successful start to stop, and its calls reach the
 * same game, troubles and noted requests as the HTTP side. A mutex guards the latter two and the
 * lost answers. The calls that ask or change the game, and takeRequests, need a running server.
 */
#include "server/LocalServer.h"

#include "server/Form.h"
#include "server/Game.h"
#include "server/HttpServer.h"
#include "server/Resources.h"

#include "device/Cipher.h"
#include "device/Options.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/storage/Files.h"

#include <mutex>
#include <zlib.h>

namespace server {

namespace {

// std::size counts the closing zero of such an array, so the code below cuts a prefix with size -
// 1.
constexpr char versionPath[] = "/version/1.5.7/version.json", protocolPath[] = "/protocol/",
               downloadPath[] = "/download/", picturesPath[] = "/pictures";

// The ending alone decides, and the first that fits wins; any other path is sent as plain bytes.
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

/// The error code of the troubles that are answers of the game, else 0.
int getErrorCode(const std::optional<Trouble::Kind>& trouble)
{
	using enum Trouble::Kind;
	// An empty optional equals no kind, so without a trouble every comparison fails and the result
	// is 0.
	if (trouble == maintenance)
		return Game::maintenance;
	if (trouble == oldVersion)
		return Game::oldVersion;
	if (trouble == dataUpdate)
		return Game::dataUpdate;
	return trouble == fatal ? Game::fatal : 0;
}

} // namespace

// A new start makes a new one, so troubles, noted requests and lost answers never outlive a stop.
struct LocalServer::Running {
	Options options;
	std::string key, address;
	Resources resources;
	Game game;
	/// By path, for all who fetch one at the same time: an archive takes 15 MB, and a slow reader keeps it for long.
	std::map<std::string, std::weak_ptr<const std::string>> files;

	std::mutex mutex; // of what follows
	std::vector<Trouble> troubles;
	std::vector<std::string> requests;
	/// Answers that a trouble kept from the client, by request. A client that asks again gets them: so a purchase
	/// happens once.
	std::map<std::string, std::string> lostAnswers;

	HttpServer http{[this](const HttpRequest& request) { return answer(request); }}; // ends before all that it uses

	using Kind = Trouble::Kind;

	// Takes the first trouble, in the order they were caused, whose place occurs anywhere in the
	// path. An empty place fits every path. One with 0 times left is passed over but stays in the
	// list, so the next that fits gets its turn.
	std::optional<Kind> takeTrouble(const std::string& path, std::string* text = nullptr)
	{
		std::lock_guard lock(mutex);
		for (Trouble& trouble : troubles)
			if (trouble.times != 0 && path.find(trouble.where) != std::string::npos) {
				// Only a number above 0 counts down: 2 strikes twice, while -1 stays -1 and
				// strikes until it is cured.
				trouble.times -= trouble.times > 0;
				if (text)
					*text = trouble.text;
				return trouble.kind;
			}
		return std::nullopt;
	}

	/// The bytes, or what the trouble makes of them.
	static HttpReply makeReply(std::string bytes, const char* type, std::optional<Kind> trouble, int status = 200)
	{
		// The trouble travels with the reply too, as some kinds change neither status nor bytes
		// here.
		HttpReply reply{.status = status, .type = type, .trouble = trouble};
		if (trouble == Kind::badStatus) {
			// This replaces the status of the caller too, such as the 401 of a chat.
			reply.status = 503;
			bytes = "<html><body>Service Unavailable</body></html>";
		} else if (trouble == Kind::garbage) {
			// The length stays, and the mask moves with the place: byte 0 is mixed with 0x5a, byte
			// 1 with 0x61. The cast keeps the low eight bits once the sum outgrows a byte.
			for (std::size_t i = 0; i < bytes.size(); ++i)
				bytes[i] = char(bytes[i] ^ (0x5a + i * 7));
		} else if (trouble == Kind::empty) {
			bytes.clear();
		}
		reply.body = std::make_shared<std::string>(std::move(bytes));
		return reply;
	}

	// Needs the address, so the port must be bound before. Without a movie its two fields are
	// missing, not empty.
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
		// The listed paths begin with the folder, so cutting its length leaves the bare name. If
		// several files fit, the first listed is taken.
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
		// Cutting the web folder turns "server/web/title/a.png" under the content into
		// "/title/a.png", which readFile finds again in the same folder.
		for (const std::string& path : engine::files::list(web + "/title"))
			list.push_back(address + path.substr(web.size()));
		return list.dump();
	}

	HttpReply answer(const HttpRequest& request)
	{
		// Chat must come first, since it is read with GET as well and would be looked for among
		// the files otherwise.
		if (request.path.starts_with(std::string(Game::chatPath) + "/"))
			return answerChat(request);
		if (request.method == "GET")
			return answerFile(request);
		return request.path.starts_with(protocolPath) ? answerGame(request) : HttpReply{.status = 404};
	}

	// The trouble is taken before the body is opened, so a request with a wrong key uses up one of
	// its times as well.
	HttpReply answerGame(const HttpRequest& request)
	{
		std::string answer;
		const std::optional<Kind> trouble = takeTrouble(request.path, &answer);
		const std::string form = device::cipher::open(request.body, key);
		// An empty form out of a body that isn't empty means that opening failed. A request
		// without a body is fine and has an empty form.
		if (form.empty() && !request.body.empty()) {
			LOG_WARNING("server: a request that doesn't open with this key");
			return {.status = 400};
		}
		const std::string path = request.path.substr(std::size(protocolPath) - 1);
		// Noted before the trouble acts, so a refused request is in the list too.
		if (options.notesRequests) {
			std::lock_guard lock(mutex);
			requests.push_back(path + "?" + form);
		}
		// A refusal or a text of the trouble's own never reaches the game, so nothing happens
		// there and no answer has to be kept.
		if (const int error = getErrorCode(trouble))
			answer = game.refuse(error);
		else if (trouble != Kind::answer)
			answer = askGame(path, form, trouble);
		// Sealed first and spoiled afterwards: garbage is what the cipher meets, not what lies
		// within it.
		return makeReply(device::cipher::seal(answer, key), "text/plain", trouble);
	}

	/// Lists of messages travel deflated, all else plain: a client must read both.
	HttpReply answerChat(const HttpRequest& request)
	{
		const std::optional<Kind> trouble = takeTrouble(request.path);
		const std::string path = request.path.substr(std::size(Game::chatPath) - 1);
		const int from = Form(request.query).getInt("startMessageNumber");
		std::string answer;
		try {
			answer = game.answerChat(request.getHeader("X-HTTP-USER-TOKEN"), path, from,
			                         request.method == "POST" ? request.body : "");
		} catch (const Refusal&) {
			return {.status = 507}; // the disk is full
		}
		if (answer.empty()) // the client then reads its token anew
			return makeReply(R"({"errorCode": "1017"})", "application/json", trouble, 401);
		if (answer.find("\"entry\"") != std::string::npos) {
			// compressBound is the most that deflating can take. The size goes in as the room
			// there is and comes out as the bytes used, hence the resize.
			std::string packed(compressBound(answer.size()), ' ');
			uLongf size = packed.size();
			compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(answer.data()),
			         answer.size());
			packed.resize(size);
			answer = std::move(packed);
		}
		return makeReply(std::move(answer), "application/json", trouble);
	}

	// The whole "path?form" is the key, so only an exact repeat gets the old answer. If a purchase
	// meets a bad status, the game has already done it; the repeat is answered from lostAnswers
	// and the game isn't asked again.
	std::string askGame(const std::string& path, const std::string& form, std::optional<Kind> trouble)
	{
		const std::string request = path + "?" + form;
		std::string answer;
		{
			std::lock_guard lock(mutex);
			// Taken out, so it is given once; if a trouble strikes the repeat too, it is put back
			// below.
			if (const auto lost = lostAnswers.extract(request))
				answer = lost.mapped();
		}
		if (answer.empty())
			answer = game.answer(path, form);
		// A slow answer doesn't count as lost.
		if (trouble && trouble != Kind::slow) {
			std::lock_guard lock(mutex);
			lostAnswers[request] = answer;
		}
		return answer;
	}

	HttpReply answerFile(const HttpRequest& request)
	{
		std::string path = request.path == "/" ? "/index" : request.path;
		// "/" becomes "/index.html" and "/news" becomes "/news.html". A dot anywhere in the path,
		// even in a folder, prevents the ending.
		if (path.find('.') == std::string::npos)
			path += ".html";
		std::string instead;
		const std::optional<Kind> trouble = takeTrouble(path, &instead);
		// The trouble's own text is sent even for a path that has no file.
		if (trouble == Kind::answer)
			return makeReply(std::move(instead), getType(path), trouble);
		const std::shared_ptr<const std::string> file = share(path);
		if (!file)
			return {.status = 404};
		// Without a trouble all readers share the same bytes. With one they are copied, since
		// makeReply may change them.
		return trouble ? makeReply(*file, getType(path), trouble) : HttpReply{.type = getType(path), .body = file};
	}

	std::shared_ptr<const std::string> share(const std::string& path)
	{
		// A failed read leaves an empty entry behind, which counts as expired and goes here at the
		// next call.
		std::erase_if(files, [](const auto& each) { return each.second.expired(); });
		std::shared_ptr<const std::string> file = files[path].lock();
		// Reads only when nobody holds the file any more, so files that are made up, like the
		// version, are made anew then.
		if (std::optional<std::string> bytes = file ? std::nullopt : readFile(path))
			files[path] = file = std::make_shared<std::string>(*std::move(bytes));
		return file;
	}

	std::optional<std::string> readFile(const std::string& path) const
	{
		if (path == versionPath)
			return makeVersionFile();
		if (path == "/title/image.json")
			return makeTitlePictures();
		// Must stand before the other downloads, or the list would be looked up as a resource of
		// that name.
		if (path == std::string(downloadPath) + "dllist.txt")
			return resources.getList();
		if (path.starts_with(downloadPath)) {
			const std::string name = path.substr(std::size(downloadPath) - 1);
			// The movie lies outside the resources. Without the test for an empty name,
			// "/download/" would equal the "" of a missing movie.
			if (!name.empty() && name == findMovie())
				return engine::files::read(options.content + "/server/" + name);
			return resources.get(name);
		}
		const bool isPicture = path.starts_with(std::string(picturesPath) + "/publicimg/");
		// "/pictures/publicimg/a.png" is read from "served/publicimg/a.png", all else from the web
		// folder. Where join gives no path, there is no file.
		const auto file = engine::files::join(options.content + (isPicture ? "/served" : "/server/web"),
		                                      isPicture ? path.substr(std::size(picturesPath) - 1) : path);
		return file && engine::files::exists(*file) ? engine::files::read(*file) : std::nullopt;
	}

	// The order matters: the game needs the version of the resources and the bound address, and
	// requests are let in only when all is open.
	bool start()
	{
		if (!engine::files::isFolder(options.content + "/served")) {
			LOG_ERROR("server: no content in '%s'", options.content.c_str());
			return false;
		}
		// An empty memory stays empty, so that no file is put at "/".
		const std::string memory = options.memory.empty() ? "" : options.memory + "/";
		resources.open(options.content + "/served", memory.empty() ? "" : memory + "resources.json",
		               options.hasArchives, options.newestFile);

		address = http.bind(options.port);
		if (address.empty()) {
			LOG_ERROR("server: port %d can't be had", options.port);
			return false;
		}
		if (!game.open({.content = options.content,
		                .memory = memory.empty() ? "" : memory + "players.json",
		                .address = address,
		                .pictures = address + picturesPath,
		                .dataVersion = resources.getVersion(),
		                .pictureVersion = resources.getLateVersion(),
		                .pictureList = resources.getLatePictures()}))
			return false;
		http.start();
		LOG_INFO("server: %s", address.c_str());
		return true;
	}
};

// Defined here, as is the destructor, because the unique_ptr needs the whole of Running.
LocalServer::LocalServer() = default;

LocalServer::~LocalServer()
{
	stop();
}

bool LocalServer::start(const Options& options)
{
	// The old server must be gone first, or it would still hold the port that the new one wants.
	stop();
	running_ = std::make_unique<Running>();
	running_->options = options;
	running_->key = options.key.empty() ? device::options::bodyCipherKey.get() : options.key;
	// A failed start leaves nothing behind: the address is "" again and troubles are ignored.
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
	running_.reset();
}

void LocalServer::cause(const Trouble& trouble)
{
	if (!running_)
		return;
	std::lock_guard lock(running_->mutex);
	running_->troubles.push_back(trouble);
}

// Lost answers stay, so a client that repeats its request after the cure still gets its own.
void LocalServer::cure()
{
	if (!running_)
		return;
	std::lock_guard lock(running_->mutex);
	running_->troubles.clear();
}

// Goes straight to the game: no trouble strikes, nothing is noted and no lost answer is used.
std::string LocalServer::ask(const std::string& path, const std::string& form)
{
	return running_->game.answer(path, form);
}

std::vector<std::string> LocalServer::takeRequests()
{
	std::lock_guard lock(running_->mutex);
	// Taken and emptied under one lock, so no request is lost or told twice.
	return std::exchange(running_->requests, {});
}

void LocalServer::changeWorld(const std::string& path, const std::string& value)
{
	// The value is parsed as JSON, so a string needs its quotes.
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
