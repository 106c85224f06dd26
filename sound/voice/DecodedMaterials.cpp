/*
 * Decodes a Vorbis material completely at its first request and keeps the samples for later ones.
 * A failed attempt stays in the map as an entry without frames, so it gives null again without
 * another try.
 */
#include "sound/voice/DecodedMaterials.h"

#include "sound/bank/Akb.h"
#include "sound/voice/VorbisFile.h"

namespace ZORV {

const DecodedMaterials::Samples* DecodedMaterials::get(const std::uint8_t* material)
{
	const std::int64_t frameSize = akbMaterialGetChannel(material) * std::int64_t(sizeof(std::int16_t));
	const std::int64_t size = akbMaterialGetNumSamples(material) * frameSize;
	// The size is checked before the map is touched, so refused materials leave no entry behind.
	if (akbMaterialGetAudioFormat(material) != AkbFormat::oggVorbis || size == 0 || size > mostBytes)
		return nullptr;
	const auto [place, isNew] = materials_.try_emplace(material);
	Samples& samples = place->second;
	if (isNew) {
		VorbisFile file;
		auto data = makeBuffer<std::int16_t>(std::size_t(size) / sizeof(std::int16_t));
		if (data && file.open(material)) {
			const std::int64_t bytes = file.readAll(data.get(), size);
			// Counts the frames that were really read, which may be fewer than the material
			// states.
			samples = {std::move(data), bytes / frameSize};
		}
	}
	return samples.frames > 0 ? &samples : nullptr;
}

} // namespace ZORV
