/*
 * Opens one file for the whole bank and gives each sound a StreamReader of its own on it. A reader
 * is kept beside the handle of its sound, and Update frees it when that sound's status is none.
 */
#include "sound/bank/StreamingBank.h"

#include "sound/runtime/Log.h"
#include "sound/system/SoundSystem.h"

namespace ZORV {

int StreamingBank::Initialize(const INIT_PARAM& param)
{
	file_.Open(param.path, param.mode == INIT_PARAM::asset);
	return 0;
}

void StreamingBank::Update()
{
	std::erase_if(readers_,
	              [](const STREAMREADERLISTITEM& item) { return Sound(item.user).GetStatus() == Sound::none; });
	BankImpl::Update();
}

int StreamingBank::CreateSoundCore(Sound& sound, int, const SoundImpl::Options& options)
{
	std::unique_ptr<StreamReader> reader(new StreamReader(file_));
	if (!reader || !reader->getBuffer()) {
		SD_WARNING("create stream read buffer failed!! heap memory insufficient");
		return -1;
	}
	// The sound is given bare pointers to the reader and its buffer. On success the list takes
	// over ownership; on failure the reader is destroyed on return.
	if (SoundSystem::CreateStreamingSound(sound, reader.get(), reader->getBuffer(), reader->bufferSize, options) != 0)
		return -1;
	readers_.push_back({std::move(reader), sound.getHandle()});
	return 0;
}

} // namespace ZORV
