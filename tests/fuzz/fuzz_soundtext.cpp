// Both configuration texts of the sound library.
#include "engine/base/Log.h"
#include "sound/config/DriverConfig.h"
#include "sound/config/VolumeConfigSystem.h"

#include <cstdint>
#include <string>
#include <string_view>

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
	using ZORV::VolumeConfigSystem;
	engine::log::level = engine::LogLevel::off;
	const std::string text(reinterpret_cast<const char*>(data), size);
	ZORV::DriverConfig config;
	config.Analyse(text);
	// Goes one past the last category, so an index out of range has to be survived as well.
	for (int i = 0; i <= config.getCategoryCount(); ++i)
		config.GetCategoryParam(i);

	VolumeConfigSystem::Initialize(8, 16);
	if (VolumeConfigSystem::Load(text) == 0) {
		// Works for a shorter or empty text too, as position 0 is valid at any length.
		VolumeConfigSystem::GetVolume(std::string_view(text).substr(0, 4));
		// The buffer is exactly as long as GetDataSize says, so that has to cover all that GetData
		// writes.
		std::string written(VolumeConfigSystem::GetDataSize(), '\0');
		VolumeConfigSystem::GetData(written.data());
	}
	VolumeConfigSystem::Release();
	return 0;
}
