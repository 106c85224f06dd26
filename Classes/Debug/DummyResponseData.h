// Canned replies of the game server, packed with the program, for pages that developers open without one.
#pragma once

#include <string>

class DummyResponseData {
public:
	/// The JSON text of reply 0 to 50 ("dummy_json/…"); "" for any other, or when its file is missing.
	static std::string dummyResponse(int id);
};
