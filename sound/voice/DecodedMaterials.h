// What a bank has decoded of its Vorbis materials. An effect is heard again and again, music goes round in a loop: each
// is decoded once.
#pragma once

#include "sound/voice/DecodedMaterial.h"

#include <cstdint>
#include <unordered_map>

namespace ZORV {

class DecodedMaterials {
public:
	/// Null for a material that is too long, of another format or can't be opened. On the update thread.
	DecodedMaterial* get(const std::uint8_t* material)
	{
		DecodedMaterial& decoded = materials_.try_emplace(material, material).first->second;
		return decoded.isUsable() ? &decoded : nullptr;
	}

private:
	std::unordered_map<const std::uint8_t*, DecodedMaterial> materials_;
};

} // namespace ZORV
