// Volumes by name, from a text that can be loaded, asked, changed and written back:
//
//     ;BUS MASTER 0.8
//     ;BUS BGM 0.5
//     MUSIC1 1.0
//     ;END
//
// A label belongs to the bus above it. Names are found by their beginning, whatever the case: "B" finds "BGM".
// For one thread; the library itself doesn't use it.
#pragma once

#include <cstddef>
#include <string_view>

namespace ZORV {

class VolumeConfigSystem {
public:
	/// The last place of each table stays empty.
	static int Initialize(int busCapacity, int labelCapacity);
	static void Release();

	/// -1 for a text that isn't whole or doesn't fit; what was read before the fault stays.
	static int Load(std::string_view text);
	/// Room for the text with its final zero; 0 when none is loaded.
	static std::size_t GetDataSize();
	static int GetData(char* text);

	static float GetMasterVolume();
	static void SetMasterVolume(float volume);
	// Getters answer 1 for an unknown name, setters -1.
	static float GetBusVolume(std::string_view bus);
	static int SetBusVolume(std::string_view bus, float volume);
	static float GetLabelVolume(std::string_view label);
	static int SetLabelVolume(std::string_view label, float volume);
	/// The label's times its bus's.
	static float GetVolume(std::string_view label);
};

} // namespace ZORV
