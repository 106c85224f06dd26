// All that the server has told, in one tree. Every reply is merged into it; the master tables are its branch "st".
//
//     const int level = dataPool().getInt("pc.level");
//     const Dictionary* card = dataPool().getDictionary("pc.cards.1042");
//
// A path is a text of keys with "." between; "cards[2]" is the third element of "cards". What a path doesn't lead to
// reads as null, none or 0.
//
// What a reply does to the pool, key by key:
//
//     a dictionary    grows into the one that is there; an empty one changes nothing
//     an array        replaces the elements of the one that is there
//     null            removes the key
//     anything else   takes the key's place
//     "#key"          replaces the whole value, dictionaries and arrays too
//
// A dictionary or an array that is reached through keys alone stays the same object over all replies, so whoever holds
// it sees it change. Elements of arrays are new objects each time.
#pragma once

#include "util/Game.h"

class QVDataPool {
public:
	static QVDataPool& getInstance();

	/// Merges a reply; false only for null. One that is moved in costs less: what nobody else holds isn't copied.
	bool assign(Ref<Dictionary> reply);

	// --- reading -----------------------------------------------------------------------------------------------------

	/// The root. Screens set flags of their own directly in it.
	Dictionary* getPoolDictionary() const { return root_; }
	/// Without `split` the path is one key of the root, dots and all.
	Object* get(std::string_view path, bool split = true) const;
	Dictionary* getDictionary(std::string_view path) const;
	Array* getArray(std::string_view path) const;
	/// None unless it is a text. A null in an array reads "null".
	std::optional<std::string> getString(std::string_view path) const;
	/// Truncated; of a text the leading number counts.
	int getInt(std::string_view path) const;
	double getDouble(std::string_view path) const;
	std::int64_t getLongLong(std::string_view path) const;
	/// The JSON object inside a text, parsed anew each time, or null.
	Ref<Dictionary> getJsonDictionary(std::string_view path) const;

	// --- what the last reply said ------------------------------------------------------------------------------------

	/// "error_code", or −2 when there is none that is a number.
	int getErrorCode() const;
	bool isSuccess() const { return getErrorCode() == 0; }
	/// The server's Unix time.
	std::int64_t getGameTime() const;
	/// The server's time minus the device's, in seconds.
	int getServerTimeDiff() const;

	/// The two guild-war leagues.
	bool isTenka() const;
	bool isMugen() const;
	/// Whether the server recommends guilds.
	bool isRecommendedActive() const;
	/// Above 0 while the application is under review.
	int isReview() const;

	/// True for the first caller, until the server resets it.
	bool firstView();
	/// True at most once in 180 s; `now` in Unix seconds.
	bool checkSokkoBattleConfirm(std::int64_t now);

	// --- master tables -----------------------------------------------------------------------------------------------

	/// Puts the downloaded "init_datapool.json" in place of "st". A missing or broken file changes nothing.
	void commitLocalDP();

	// --- for developers ----------------------------------------------------------------------------------------------

	void clear();
	/// The pool as "test.plist" in the writable folder.
	void write() const;
	void log() const;
	void loadDummyStatic();
	void testDP();
	void testArrayFix();
	/// The leaves below a value, itself included.
	static int countObject(const Object* object);
	static int countDictionary(const Dictionary* dictionary);
	static int countArray(const Array* array);
	Array* getDummyCastleList() const;
	int getDummyCastleHP() const;
	/// The path before its last "."; "" without one.
	static std::string parseDirectory(std::string_view path);

	/// Is it an Integer, a Double or a Float?
	static bool hasNumber(const Object* object);

private:
	QVDataPool();

	Ref<Dictionary> root_;
};

/// The one pool of the program.
inline QVDataPool& dataPool()
{
	return QVDataPool::getInstance();
}
