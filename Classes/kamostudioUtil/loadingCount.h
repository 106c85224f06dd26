// How many armature files are still being loaded. The battle goes on past its loading step only at 0.
#pragma once

#include "util/Game.h"

class loadingCount final : public Object {
public:
	static loadingCount* sharedInstance();
	/// The next `sharedInstance` starts at 0.
	static void releaseInstance();

	int getCount() const { return count_; }
	void add() { ++count_; }
	/// Never falls below 0.
	void subtract() { count_ = std::max(0, count_ - 1); }

	/// Loads a file now, counted meanwhile, so that later images find it in the store.
	static void loadingData(std::string_view file);

private:
	int count_ = 0;
};
