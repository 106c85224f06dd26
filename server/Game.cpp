/*
 * Turns a request into a JSON reply and keeps what it changed. open comes first: it loads the
 * world and the players. A request then takes the one mutex, works on a copy of its player and
 * hands it to keep, which writes the file before it replaces the player in memory, so a Refusal on
 * the way leaves both as they were. The private methods count on the mutex being held already and
 * don't lock it themselves.
 */
#include "server/Game.h"

#include "server/Families.h"
#include "server/Seasons.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/base/Utf8.h"
#include "engine/storage/Files.h"
#include "engine/storage/PrivateFile.h"

#include <filesystem>
#include <random>

namespace server {

namespace {

const char* const chatRooms = "chat"; // in the file of players
constexpr std::size_t mostPlayers = 100;
constexpr int narrowestName = 4, widestName = 14; // half-width characters: two to seven whole ones

/// "Card/setDeck/" and "card/setDeck" are the same.
std::string simplify(std::string_view path)
{
	// Without a '?' find gives npos, and substr takes the whole path. "Top/Login/?a=1" ends as
	// "top/login".
	std::string simple(path.substr(0, path.find('?')));
	std::transform(simple.begin(), simple.end(), simple.begin(),
	               [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
	while (simple.ends_with("/"))
		simple.pop_back();
	return simple;
}

int measureWidth(std::string_view name)
{
	int width = 0;
	for (std::size_t at = 0; at < name.size(); at += engine::utf8::getCharacterLength(name, at)) {
		// ASCII and the half-width forms U+FF61 to U+FF9F count 1, the rest 2: "Ken" makes 3 and
		// is too short, two kanji make 4 and pass.
		const std::uint16_t letter = engine::utf8::decode(name.substr(at));
		width += letter < 0x80 || (letter >= 0xFF61 && letter <= 0xFF9F) ? 1 : 2;
	}
	return width;
}

bool isBlank(std::string name)
{
	// Full-width spaces become plain ones first, so that a name of nothing else is blank too.
	return engine::trim(engine::replaceAll(std::move(name), "　", " ")).empty();
}

std::string makeKey()
{
	std::random_device random;
	// Four 32-bit numbers of eight hex digits, with leading zeros, make 32 characters.
	return engine::format("%08x%08x%08x%08x", random(), random(), random(), random());
}

const Handlers& getHandlers()
{
	static const Handlers all = [] {
		Handlers handlers;
		using namespace families;
		for (const Handlers* family :
		     {&entry, &tutorial, &formation, &quests, &social, &war, &siege, &territory, &draws, &shops, &contests})
			handlers.insert(family->begin(), family->end());
		return handlers;
	}();
	return all;
}

std::string toText(const Json& tree)
{
	// Text from a client may hold broken UTF-8, on which a plain dump throws; here a replacement
	// character takes its place.
	return tree.dump(-1, ' ', false, Json::error_handler_t::replace);
}

Json makeError(int code, std::string title, std::string text)
{
	return {{"error_code", code}, {"error_title", std::move(title)}, {"error_text", std::move(text)}};
}

} // namespace

bool Game::open(Options options)
{
	std::lock_guard lock(mutex_);
	options_ = std::move(options);
	world_.open(options_.content);
	// The keys go through the same simplify as the paths in answer, or the lookup there would miss
	// them.
	Json replies = Json::object(); // by request, however its name is written there
	for (const auto& [path, reply] : world_.getRaw("replies").items())
		replies[simplify(path)] = reply;
	world_.change("replies", std::move(replies));
	players_.clear();
	written_.clear();
	chat_ = Chat();
	const std::string& memory = options_.memory;
	std::error_code missing;
	if (memory.empty() || !std::filesystem::exists(memory, missing))
		return true;
	using std::filesystem::perms;
	std::filesystem::permissions(memory, perms::owner_read | perms::owner_write, missing);
	const auto kept = engine::files::read(memory);
	if (!kept) { // and must not be replaced
		LOG_ERROR("server: '%s' can't be read", memory.c_str());
		return false;
	}
	const Json file = parse(*kept, 200);
	if (!file.is_object()) {
		LOG_ERROR("server: '%s' is broken; it is kept aside", memory.c_str());
		engine::files::rename(memory, memory + ".broken");
		return true;
	}
	chat_.setRooms(file.value(chatRooms, Json::object()));
	for (const auto& [id, value] : file.items()) {
		// Also for entries that make no player below: the file is put together from written_, so
		// the next write carries them along.
		written_[id] = toText(value);
		if (id != chatRooms && value.contains("pool") && value["pool"].is_object())
			players_[id] = {id, getText(value, "key"), getText(value, "token"), value["pool"],
			                value.value("notes", Json::object())};
	}
	return true;
}

void Game::write(const std::string& name, const Json& value)
{
	if (options_.memory.empty())
		return;
	std::string text = toText(value), &written = written_[name];
	// A request that changed nothing costs no writing.
	if (text == written)
		return;
	// From here written holds the new text and text the old one, which is needed again if the disk
	// refuses.
	std::swap(text, written);
	file_.clear();
	// The texts of the others are joined as they stand; just the one for this name was made anew.
	// The name goes through toText for its quotes and escapes.
	for (const auto& [each, its] : written_)
		file_.append(file_.empty() ? "{" : ",\n").append(toText(each)).append(":").append(its);
	if (engine::files::writePrivate(options_.memory, file_.append("}")))
		return;
	// Puts the old text back. If that is empty, the name was new, and its entry has to go: the
	// next file would otherwise have a key without a value.
	std::swap(text, written);
	if (written.empty())
		written_.erase(name);
	throw Refusal{fatal, "容量が不足しています",
	              "ストレージ容量が不足している為、\nデータを更新できません。\n"
	              "ストレージ容量を十分に確保の上、\n再度アプリを起動してください。"};
}

void Game::keep(Player player)
{
	// Writing comes first: when it throws, players_ still has the player as he was.
	write(player.id, {{"key", player.key}, {"token", player.token}, {"pool", player.pool}, {"notes", player.notes}});
	players_[player.id] = std::move(player);
}

void Game::keep(Chat chat)
{
	write(chatRooms, chat.getRooms());
	chat_ = std::move(chat);
}

Json Game::makeLoading() const
{
	return {{"base_url", options_.pictures},
	        {"version", options_.pictureVersion},
	        {"card_img_url", options_.pictures + "/publicimg/c/l/l_%d.png"},
	        {"image_list", options_.pictureList}};
}

// Touches no state of the game, so it takes no lock.
std::string Game::refuse(int code) const
{
	Json reply = makeError(code, "お知らせ", "ただいま遊ぶことができません。");
	if (code == maintenance)
		reply["maintenance_text"] = "ただいまメンテナンスを行っています。\n\n終わるまで、しばらくお待ちください。\n"
		                            "ご迷惑をおかけして申し訳ありません。";
	reply["current_time"] = engine::clock::getUnixSeconds();
	return reply.dump();
}

void Game::changeWorld(std::string_view path, const Json& value)
{
	std::lock_guard lock(mutex_);
	world_.change(path, value);
}

/// "notes.guild" lies in the notes, "pc.coin" in the pool.
static std::pair<Json*, std::string_view> locate(Player& player, std::string_view path)
{
	static constexpr std::string_view notes = "notes.";
	if (path.starts_with(notes))
		return {&player.notes, path.substr(notes.size())};
	return {&player.pool, path};
}

void Game::changePlayers(std::string_view path, const Json& value)
{
	std::lock_guard lock(mutex_);
	// keep assigns to an entry that exists, so the loop over players_ stays valid. Players are
	// written one by one: when one is refused, those before him have changed already.
	for (const auto& [id, player] : players_) {
		Player changed = player;
		const auto [tree, below] = locate(changed, path);
		reach(*tree, below) = value;
		settle(reach(*tree, below), engine::clock::getUnixSeconds());
		keep(std::move(changed));
	}
}

Json Game::getPlayer(std::string_view path)
{
	std::lock_guard lock(mutex_);
	// Null means that there is no player, or nothing at this path.
	if (players_.empty())
		return nullptr;
	// The map is sorted by id, so this is the player with the lowest one.
	const auto [tree, below] = locate(players_.begin()->second, path);
	const Json* const found = find(*tree, below);
	return found ? *found : Json();
}

// The new player isn't in players_ yet. He lasts once answer keeps him at the end of the request,
// so a refusal in between leaves no trace of him.
Player Game::makePlayer(const std::string& key, const std::string& name, const std::string& sample,
                        std::int64_t now) const
{
	if (players_.size() >= mostPlayers)
		throw Refusal{refused, "確認", "このサーバーにはこれ以上\nプレイヤーを作れません。"};
	// Takes the lowest free number: with 10000001 and 10000003 in use it is 10000002.
	int number = 10000001;
	while (players_.contains(std::to_string(number)))
		++number;
	Player player;
	player.id = std::to_string(number);
	player.key = key;
	player.pool["pc"] = {{"name", name}};
	fill(world_, player, sample, now);
	return player;
}

std::optional<Player> Game::findByKey(const std::string& key) const
{
	for (const auto& [id, player] : players_)
		if (!key.empty() && player.key == key)
			return player;
	return std::nullopt;
}

void Game::startSession(Player& player) const
{
	// Ends the session before, since findPlayer compares with this token alone.
	player.token = makeKey();
	player.notes["greeted"] = 0;
	// The chat's token is made once and outlives sessions, unlike the one above.
	if (getText(player.notes, "chat").empty())
		player.notes["chat"] = makeKey();
	Json& pc = player.pool["pc"];
	pc["chatapi_token_json"] = Json{{"userToken", player.notes["chat"]},
	                                {"userEndPointUrl", options_.address + chatPath},
	                                {"tagName", "tag" + getText(pc, "id")}}
	                               .dump(); // a text with JSON in it, as the client wants it
}

std::string Game::answerChat(const std::string& token, std::string_view path, int from, const std::string& body)
{
	std::lock_guard lock(mutex_);
	// A player who has had no session yet has no chat token, and an empty one must not find him.
	const auto found = std::ranges::find_if(
	    players_, [&](const auto& each) { return !token.empty() && getText(each.second.notes, "chat") == token; });
	if (found == players_.end())
		return "";
	// Both are copies, and what follows changes just these until they are kept.
	Player player = found->second;
	Chat chat = chat_;
	const Chat::Speaker speaker{getText(player.pool, "pc.name"), "tag" + player.id, getText(player.notes, "guild")};
	const std::int64_t now = engine::clock::getUnixSeconds();
	if (const Json* const first = find(world_.getRaw("people"), "chat." + speaker.room))
		chat.begin(speaker.room, *first, now);
	// Notices wait in the player's notes until his next chat request. They are erased afterwards,
	// so that they are said once, and announced before the answer, so that it can include them.
	for (const Json& notice : player.notes.value("chat_notices", Json::array()))
		chat.announce(getText(notice, "room"), getText(notice, "text"), now);
	player.notes.erase("chat_notices");
	std::string reply = chat.answer(speaker, options_.address + chatPath, path, from, body, now);
	keep(std::move(chat));
	keep(std::move(player));
	return reply;
}

// Gives a player for the login requests and nothing for other paths; answer then looks for a
// session instead. What it puts into reply is merged with the handler's part later.
std::optional<Player> Game::enter(const std::string& path, const Form& form, std::int64_t now, Json& reply) const
{
	std::optional<Player> player;
	if (path == "login/createuser") {
		const std::string key = form.getText("key1"), name = form.getText("name");
		if (key.empty() || name.empty())
			throw Refusal{refused, "確認", "名前を入力してください。"};
		if (isBlank(name))
			throw Refusal{unusableName, "確認", "このプレイヤー名は使用できません。"};
		if (const int width = measureWidth(name); width < narrowestName || width > widestName)
			throw Refusal{wrongName, "確認", "プレイヤー名は、全角2〜7文字分でご入力ください。"};
		// A key that is known gets its player back under the new name, so a repeated request
		// doesn't make a second one.
		player = findByKey(key);
		if (!player)
			player = makePlayer(key, name, "newcomer", now);
		else
			player->pool["pc"]["name"] = name;
	} else if (path == "login/createsession") {
		player = findByKey(form.getText("uuid"));
		if (!player)
			throw Refusal{accountGone, "データがありません",
			              "このサーバーにはお客様のデータがありません。\n新しく始めますか？"};
	} else if (path == "login/createsessionfordebug") {
		const std::string name = form.getText("name");
		// Names other than these two become "fresh". The sample's name is also the player's key,
		// so the next such login finds the same player.
		const std::string sample = name == "seasoned" || name == "newcomer" ? name : "fresh";
		player = findByKey(sample);
		if (!player)
			player = makePlayer(sample, sample, sample, now);
		reply["uuid"] = player->key;
	} else if (path == "login/transfer") {
		player = takeOver(form, now);
		reply["key1"] = player->key;
		reply["transfer"] = {{"code", getText(player->notes, "transfer.code")}};
		// Leaves before startSession. The client has the new key now, and "login/createsession"
		// with it as uuid finds the player.
		return player;
	} else {
		return std::nullopt;
	}
	// Reached by the three requests that open a session. The cookie holds what findPlayer asks for
	// later as _user_id and _token.
	startSession(*player);
	reply["cookie"] = {{"user_id", player->id}, {"token", player->token}};
	return player;
}

Player Game::takeOver(const Form& form, std::int64_t now) const
{
	const std::string code = form.getText("code"), password = form.getText("password");
	std::optional<Player> found;
	for (const auto& [id, player] : players_)
		if (!code.empty() && getText(player.notes, "transfer.code") == code &&
		    getText(player.notes, "transfer.password") == password && !password.empty())
			found = player;
	// Whoever wants to see the whole game takes the sample player over, each time a new one.
	const Json& sample = world_.getRaw("players").value("take_over", Json::object());
	if (!found && !code.empty() && code == getText(sample, "code") && password == getText(sample, "password"))
		found = makePlayer("", "", "seasoned", now);
	if (!found)
		throw Refusal{refused, "引き継ぎできません", "引き継ぎコードまたは\nパスワードが違います。"};
	found->key = makeKey(); // the old device has lost the player
	return *std::move(found);
}

const Player& Game::findPlayer(const Form& form) const
{
	const auto found = players_.find(form.getText("_user_id"));
	// A player without a session has an empty token, and a form without _token gives "" as well;
	// the two must not match.
	if (found == players_.end() || found->second.token.empty() || found->second.token != form.getText("_token"))
		throw Refusal{fatal, "接続が切れました", "もう一度はじめから接続します。"};
	return found->second;
}

/// The client passes over an empty object, even one that is to replace its own ("#name"). Null takes its own away.
static void markEmptiedTables(Json& branch)
{
	// {"#deck":{}} becomes {"#deck":null}, while {"deck":{}} stays. A table is judged before its
	// contents: {"#a":{"#b":{}}} ends as {"#a":{"#b":null}}. Arrays aren't searched.
	for (auto& [key, value] : branch.items())
		if (value.is_object() && value.empty() && key.starts_with('#'))
			value = nullptr;
		else if (value.is_object())
			markEmptiedTables(value);
}

std::string Game::answer(std::string_view fullPath, std::string_view body)
{
	const std::string path = simplify(fullPath);
	const Form form(body);
	const std::int64_t now = engine::clock::getUnixSeconds();
	Json reply = Json::object();
	// Held until the reply is done, so requests run one after another, and the player copied here
	// can't change elsewhere before he is kept.
	std::lock_guard lock(mutex_);
	try {
		// A request that names no version passes.
		if (const std::string version = form.getText("_dataver"); !version.empty() && version != options_.dataVersion)
			throw Refusal{dataUpdate, "", ""};
		const Json& written = world_.getRaw("replies");
		const auto handler = getHandlers().find(path);
		const auto data = written.find(path);
		// Comes before the check for unknown paths, because a login may have neither a handler nor
		// a written reply and is still answered.
		std::optional<Player> player = enter(path, form, now, reply);
		const bool isForAll = path == "login/starttutorial";
		if (handler == getHandlers().end() && data == written.end() && !player) {
			LOG_WARNING("server: no answer is known to '%s'", path.c_str());
			throw Refusal{refused, "確認", "まだありません。"};
		}
		// "login/starttutorial" needs no session: it works on an empty player, who is not kept
		// below.
		if (!player)
			player = isForAll ? Player() : findPlayer(form);
		Visit visit{world_, form, now, player->pool, player->notes};
		forgetFuture(visit);
		// The written reply is laid down first, so that the handler finds it and can change it.
		if (data != written.end()) {
			visit.reply = data->value("reply", Json::object());
			settle(visit.reply, now);
		}
		// Seasons are turned before the handler runs, so that what the player does now falls into
		// the new day or week.
		if (!isForAll)
			seasons::turn(visit);
		if (handler != getHandlers().end()) {
			handler->second(visit);
			if (!isForAll)
				families::sendSigns(visit);
		}
		// After the handler, so that these branches show the player as it left him.
		if (data != written.end())
			for (const Json& branch : data->value("send", Json::array()))
				visit.send(branch.get<std::string>());
		merge(reply, visit.reply);
		markEmptiedTables(reply);
		if (path == "top/login" || path == "login/starttutorial" || path == "login/createuser")
			reply["loading"] = makeLoading();
		// Must come after the last change to the player. If the disk refuses, the Refusal is
		// caught below and the finished reply is dropped.
		if (!isForAll)
			keep(*std::move(player));
		Json first = {{"error_code", success}, {"current_time", now}};
		// What the reply has under the same names wins, so a handler can set an error_code of its
		// own.
		first.update(reply);
		reply = std::move(first);
	} catch (const Refusal& refusal) {
		// Replaces the whole reply, so nothing of a half-done request goes out.
		reply = makeError(refusal.code, refusal.title, refusal.text);
		reply["current_time"] = now;
	} catch (const std::exception& error) {
		// Such as a JSON value of the wrong type. The player's copy is dropped here too, and the
		// client gets a plain refusal.
		LOG_ERROR("server: '%s' fails: %s", path.c_str(), error.what());
		reply = makeError(refused, "エラー", "サーバーでエラーが発生しました。");
		reply["current_time"] = now;
	}
	return toText(reply);
}

} // namespace server
