// A screen's own small file of settings: a property list in the writable folder, whose values read as texts.
#pragma once

#include "util/Game.h"

class SettingsFile {
public:
	explicit SettingsFile(std::string_view name);

	/// Never null: a missing or broken file has no values.
	Ref<Dictionary> read() const;
	/// In place of all that was there; whoever wants to keep other values reads them first. The log tells how it went.
	void write(const Dictionary& values) const;

private:
	std::string path_;
};
