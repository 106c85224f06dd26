// A folder of a test's own, gone at its end.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

class TemporaryFolder {
public:
	TemporaryFolder()
	{
		// mkdtemp() writes a unique ending over the six X and creates the folder, so the name has
		// to be a buffer it may change.
		std::string name = std::filesystem::temp_directory_path() / "velmora-test-XXXXXX";
		path_ = ::mkdtemp(name.data());
	}
	~TemporaryFolder()
	{
		std::error_code error;
		std::filesystem::remove_all(path_, error);
	}
	// A copy would remove the folder under the other one.
	TemporaryFolder(const TemporaryFolder&) = delete;
	TemporaryFolder& operator=(const TemporaryFolder&) = delete;

	const std::string& get() const { return path_; }
	std::string operator/(const std::string& name) const { return path_ + '/' + name; }

private:
	std::string path_;
};
