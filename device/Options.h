// Addresses, ids and keys that differ from one deployment to the next. Each has a value for playing against the local
// server, which an environment variable replaces.
//
//     const std::string address = device::options::loginHost.get() + "/version/1.5.7/version.json";
#pragma once

#include <string>

namespace device {

class Option {
public:
	constexpr Option(const char* variable, const char* otherwise) : variable(variable), otherwise(otherwise) {}

	/// Read anew each time; an empty variable counts as a value.
	std::string get() const;

	const char* const variable;
	const char* const otherwise;
};

namespace options {

/// Where the version file lies, without a final "/".
inline constexpr Option loginHost{"VELMORA_LOGIN_HOST", "http://127.0.0.1:8157"};
/// Bases of the game's requests until the version file names the server: for most calls, for the canned data pool, and
/// for calls that name none.
inline constexpr Option developmentAddress{"VELMORA_DEVELOPMENT_ADDRESS", "http://127.0.0.1:8157/"};
inline constexpr Option dataPoolAddress{"VELMORA_DATAPOOL_ADDRESS", "http://127.0.0.1:8157/"};
inline constexpr Option defaultAddress{"VELMORA_DEFAULT_ADDRESS", "http://127.0.0.1:8157/"};
/// The list of title pictures until the version file names one.
inline constexpr Option titlePicturesAddress{"VELMORA_TITLE_PICTURES", "http://127.0.0.1:8157/title/image.json"};

/// 8 ASCII characters; the game server's must be the same.
inline constexpr Option bodyCipherKey{"VELMORA_BODY_KEY", "hinoki57"};

/// Pages for the browser, and the developers' page for the web view.
inline constexpr Option supportPage{"VELMORA_SUPPORT_PAGE", "http://127.0.0.1:8157/support.html"};
inline constexpr Option testPage{"VELMORA_TEST_PAGE", "http://127.0.0.1:8157/test.html"};
/// The application's id follows directly.
inline constexpr Option storePage{"VELMORA_STORE_PAGE", "http://127.0.0.1:8157/store?id="};
inline constexpr Option gamePage{"VELMORA_GAME_PAGE", "http://127.0.0.1:8157/"};

/// Services that a desktop doesn't have: push sender, crash service, ad tracking's number for the tutorial's end, and
/// the leaderboards of scores and of the picture book.
inline constexpr Option pushSenderId{"VELMORA_PUSH_SENDER", ""};
inline constexpr Option crashServiceKey{"VELMORA_CRASH_KEY", ""};
inline constexpr Option tutorialEndEvent{"VELMORA_TUTORIAL_EVENT", "0"};
inline constexpr Option leaderboard{"VELMORA_LEADERBOARD", ""};
inline constexpr Option pictureBookLeaderboard{"VELMORA_PICTURE_BOOK_LEADERBOARD", ""};

} // namespace options
} // namespace device
