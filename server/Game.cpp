#include "server/Game.h"

#include "server/Families.h"

#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/storage/Files.h"

#include <ctime>
#include <random>

namespace server {

namespace {

const char* const chatRooms = "chat"; // in the file of players

/// "Card/setDeck/" and "card/setDeck" are the same.
std::string simplify(std::string_view path)
{
	std::string simple(path.substr(0, path.find('?')));
	std::transform(simple.begin(), simple.end(), simple.begin(),
	               [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
	while (simple.ends_with("/"))
		simple.pop_back();
	return simple;
}

std::string makeKey()
{
	std::random_device random;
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

Json makeError(int code, std::string title, std::string text)
{
	return {{"error_code", code}, {"error_title", std::move(title)}, {"error_text", std::move(text)}};
}

} // namespace

void Game::open(Options options)
{
	std::lock_guard lock(mutex_);
	options_ = std::move(options);
	world_.open(options_.content);
	players_.clear();
	chat_ = Chat();
	const auto kept = options_.memory.empty() ? std::nullopt : engine::files::read(options_.memory);
	if (!kept)
		return;
	const Json file = Json::parse(*kept, nullptr, false);
	if (!file.is_object()) {
		LOG_ERROR("server: '%s' is broken; it is kept aside", options_.memory.c_str());
		engine::files::rename(options_.memory, options_.memory + ".broken");
		return;
	}
	chat_.setRooms(file.value(chatRooms, Json::object()));
	for (const auto& [id, player] : file.items())
		if (id != chatRooms && player.contains("pool") && player["pool"].is_object())
			players_[id] = {getText(player, "key"), getText(player, "token"), player["pool"],
			                player.value("notes", Json::object())};
}

void Game::save()
{
	if (options_.memory.empty())
		return;
	Json file = Json::object();
	for (const auto& [id, player] : players_)
		file[id] = {{"key", player.key}, {"token", player.token}, {"pool", player.pool}, {"notes", player.notes}};
	file[chatRooms] = chat_.getRooms();
	if (!engine::files::write(options_.memory, file.dump(-1, ' ', false, Json::error_handler_t::replace)))
		LOG_ERROR("server: '%s' can't be written", options_.memory.c_str());
}

Json Game::makeLoading() const
{
	return {{"base_url", options_.pictures},
	        {"version", options_.pictureVersion},
	        {"card_img_url", options_.pictures + "/publicimg/c/l/l_%d.png"},
	        {"image_list", options_.pictureList}};
}

std::string Game::refuse(int code) const
{
	Json reply = makeError(code, "お知らせ", "ただいま遊ぶことができません。");
	if (code == maintenance)
		reply["maintenance_text"] = "ただいまメンテナンスを行っています。\n\n終わるまで、しばらくお待ちください。\n"
		                            "ご迷惑をおかけして申し訳ありません。";
	reply["current_time"] = std::time(nullptr);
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
	for (auto& [id, player] : players_) {
		const auto [tree, below] = locate(player, path);
		reach(*tree, below) = value;
		settle(reach(*tree, below), std::time(nullptr));
	}
	save();
}

Json Game::getPlayer(std::string_view path)
{
	std::lock_guard lock(mutex_);
	if (players_.empty())
		return nullptr;
	const auto [tree, below] = locate(players_.begin()->second, path);
	const Json* const found = find(*tree, below);
	return found ? *found : Json();
}

Player& Game::addPlayer(const std::string& key, const std::string& name, const std::string& sample, std::int64_t now)
{
	int number = 10000001;
	while (players_.contains(std::to_string(number)))
		++number;
	Player& player = players_[std::to_string(number)];
	player.key = key;
	player.pool["pc"] = {{"id", std::to_string(number)}, {"name", name}};
	fill(world_, player, sample, now);
	return player;
}

Player* Game::findByKey(const std::string& key)
{
	for (auto& [id, player] : players_)
		if (!key.empty() && player.key == key)
			return &player;
	return nullptr;
}

void Game::startSession(Player& player) const
{
	player.token = makeKey();
	player.notes["greeted"] = 0;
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
	for (auto& [id, player] : players_) {
		if (token.empty() || getText(player.notes, "chat") != token)
			continue;
		const Chat::Speaker speaker{getText(player.pool, "pc.name"), "tag" + id, getText(player.notes, "guild")};
		const std::int64_t now = std::time(nullptr);
		if (const Json* const first = find(world_.getRaw("people"), "chat." + speaker.room))
			chat_.begin(speaker.room, *first, now);
		for (const Json& notice : player.notes.value("chat_notices", Json::array()))
			chat_.announce(getText(notice, "room"), getText(notice, "text"), now);
		player.notes.erase("chat_notices");
		std::string reply = chat_.answer(speaker, options_.address + chatPath, path, from, body, now);
		if (!body.empty())
			save();
		return reply;
	}
	return "";
}

Player* Game::enter(const std::string& path, const Form& form, std::int64_t now, Json& reply)
{
	Player* player = nullptr;
	if (path == "login/createuser") {
		const std::string key = form.getText("key1"), name = form.getText("name");
		if (key.empty() || name.empty())
			throw Refusal{refused, "確認", "名前を入力してください。"};
		player = findByKey(key);
		if (!player)
			player = &addPlayer(key, name, "newcomer", now);
		else
			player->pool["pc"]["name"] = name;
	} else if (path == "login/createsession") {
		player = findByKey(form.getText("uuid"));
		if (!player)
			throw Refusal{accountGone, "データがありません",
			              "このサーバーにはお客様のデータがありません。\n新しく始めますか？"};
	} else if (path == "login/createsessionfordebug") {
		const std::string name = form.getText("name");
		const std::string sample = name == "seasoned" || name == "newcomer" ? name : "fresh";
		player = findByKey(sample);
		if (!player)
			player = &addPlayer(sample, sample, sample, now);
		reply["uuid"] = player->key;
	} else if (path == "login/transfer") {
		player = takeOver(form, now);
		reply["key1"] = player->key;
		reply["transfer"] = {{"code", form.getText("code")}};
		return player;
	} else {
		return nullptr;
	}
	startSession(*player);
	reply["cookie"] = {{"user_id", getText(player->pool, "pc.id")}, {"token", player->token}};
	return player;
}

Player* Game::takeOver(const Form& form, std::int64_t now)
{
	const std::string code = form.getText("code"), password = form.getText("password");
	Player* found = nullptr;
	for (auto& [id, player] : players_)
		if (!code.empty() && getText(player.notes, "transfer.code") == code &&
		    getText(player.notes, "transfer.password") == password && !password.empty())
			found = &player;
	// Whoever wants to see the whole game takes the sample player over, each time a new one.
	const Json& sample = world_.getRaw("players").value("take_over", Json::object());
	if (!found && !code.empty() && code == getText(sample, "code") && password == getText(sample, "password"))
		found = &addPlayer("", "", "seasoned", now);
	if (!found)
		throw Refusal{refused, "引き継ぎできません", "引き継ぎコードまたは\nパスワードが違います。"};
	found->key = makeKey(); // the old device has lost the player
	return found;
}

Player& Game::findPlayer(const Form& form)
{
	const auto found = players_.find(form.getText("_user_id"));
	if (found == players_.end() || found->second.token.empty() || found->second.token != form.getText("_token"))
		throw Refusal{fatal, "接続が切れました", "もう一度はじめから接続します。"};
	return found->second;
}

/// The client passes over an empty object, even one that is to replace its own ("#name"). Null takes its own away.
static void markEmptiedTables(Json& branch)
{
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
	const std::int64_t now = std::time(nullptr);
	Json reply = Json::object();
	std::lock_guard lock(mutex_);
	try {
		if (const std::string version = form.getText("_dataver"); !version.empty() && version != options_.dataVersion)
			throw Refusal{dataUpdate, "", ""};
		const Json& written = world_.getRaw("replies");
		const auto handler = getHandlers().find(path);
		const auto data = written.find(path);
		Player* player = enter(path, form, now, reply);
		const bool isForAll = path == "login/starttutorial";
		if (handler == getHandlers().end() && data == written.end() && !player)
			throw Refusal{refused, "確認", "まだありません。"};

		Player nobody;
		if (!player)
			player = isForAll ? &nobody : &findPlayer(form);
		// Work on a copy, so that a refusal leaves everything as it was.
		Json pool = player->pool, notes = player->notes;
		Visit visit{world_, form, now, pool, notes};
		if (data != written.end()) {
			visit.reply = data->value("reply", Json::object());
			settle(visit.reply, now);
		}
		if (handler != getHandlers().end())
			handler->second(visit);
		if (data != written.end())
			for (const Json& branch : data->value("send", Json::array()))
				visit.send(branch.get<std::string>());
		merge(reply, visit.reply);
		markEmptiedTables(reply);
		if (path == "top/login" || path == "login/starttutorial" || path == "login/createuser")
			reply["loading"] = makeLoading();
		player->pool = std::move(pool);
		player->notes = std::move(notes);
		save();
		Json first = {{"error_code", success}, {"current_time", now}};
		first.update(reply);
		reply = std::move(first);
	} catch (const Refusal& refusal) {
		reply = makeError(refusal.code, refusal.title, refusal.text);
		reply["current_time"] = now;
	} catch (const std::exception& error) {
		LOG_ERROR("server: '%s' fails: %s", path.c_str(), error.what());
		reply = makeError(refused, "エラー", "サーバーでエラーが発生しました。");
		reply["current_time"] = now;
	}
	return reply.dump(-1, ' ', false, Json::error_handler_t::replace);
}

} // namespace server
