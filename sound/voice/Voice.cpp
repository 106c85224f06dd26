/*
 * Plays one material by passing the buffers of a transfer on to a source of the mixer. Create has
 * to succeed first, since Play uses the transfer and the source without asking. Play queues two
 * buffers, and from then on OnBufferEnd fetches one more whenever the source has used one up,
 * until the transfer is finished and the queue is empty.
 */
#include "sound/voice/Voice.h"

#include "sound/bank/Akb.h"
#include "sound/mixer/CoreSystem.h"
#include "sound/runtime/Log.h"
#include "sound/system/StreamingSound.h"
#include "sound/voice/StreamingTransfers.h"
#include "sound/voice/TransferDecoded.h"
#include "sound/voice/TransferMSAdpcm.h"
#include "sound/voice/TransferOggVorbis.h"
#include "sound/voice/TransferPcm.h"

namespace ZORV {

Voice::~Voice()
{
	// Null when Create failed before it had a source. This body runs before the members are
	// destroyed, so the source is gone before transfer_ frees the buffers it reads from.
	if (source_)
		source_->Destroy();
}

Transfer* Voice::makeTransfer(bool streaming, int startMilliseconds)
{
	auto* stream = streaming ? static_cast<StreamingSound*>(&sound_) : nullptr;
	// Decoded samples are taken only if they reach the start. Otherwise decoded_ stays null, and
	// Update has nothing to do.
	if (DecodedMaterial* decoded = sound_.findDecoded(material_); decoded && decoded->reaches(startMilliseconds)) {
		decoded_ = decoded;
		return new TransferDecoded(material_, *decoded);
	}
	switch (akbMaterialGetAudioFormat(material_)) {
	case AkbFormat::pcm:
		return stream ? static_cast<Transfer*>(new TransferPcmStreaming(*stream, material_))
		              : new TransferPcm(material_);
	case AkbFormat::msAdpcm:
		return stream ? static_cast<Transfer*>(new TransferMSAdpcmStreaming(*stream, material_))
		              : new TransferMSAdpcm(material_);
	// Create has refused unknown formats by now, so this is Ogg Vorbis.
	default:
		return stream ? static_cast<Transfer*>(new TransferVorbisStreaming(*stream, material_))
		              : new TransferOggVorbis(material_);
	}
}

int Voice::Create(bool streaming, int startMilliseconds)
{
	finished_ = true; // unless all goes well
	const AkbFormat format = akbMaterialGetAudioFormat(material_);
	if (format != AkbFormat::pcm && format != AkbFormat::msAdpcm && format != AkbFormat::oggVorbis) {
		SD_WARNING("akb file unkwon audio format!!! %d", int(format));
		return -1;
	}
	transfer_.reset(makeTransfer(streaming, startMilliseconds));
	if (!transfer_) {
		SD_WARNING("Create Transfer failed!! heap memory insufficient");
		return -1;
	}
	const Transfer::Result result = transfer_->Initialize(startMilliseconds);
	if (result != Transfer::ready) {
		SD_WARNING("%s", result == Transfer::startsTooLate ? "[warn] seek time over"
		                                                   : "[Error] Voice::Initialize transfer initialize failed");
		return -1;
	}
	if (CoreSystem::CreateSource(source_, akbMaterialGetSampleRate(material_), akbMaterialGetChannel(material_),
	                             this) != 0)
		return -1;
	finished_ = false;
	return 0;
}

void Voice::Play()
{
	// Two buffers, so that one still plays while OnBufferEnd fetches the next. For a short
	// material the second call may find the transfer finished and queue nothing.
	ExecuteTransfer();
	ExecuteTransfer();
	source_->Start();
}

void Voice::Stop()
{
	finished_ = true;
	source_->Stop();
}

void Voice::Update()
{
	if (decoded_)
		decoded_->decode();
}

void Voice::ExecuteTransfer()
{
	if (transfer_->IsFinished())
		return;
	const void* address = nullptr;
	int length = 0;
	transfer_->Execute(address, length);
	if (length > 0)
		source_->QueueBuffer(address, length);
}

void Voice::OnBufferEnd()
{
	ExecuteTransfer();
	// The transfer can be finished while its last buffer still waits in the queue, so both are
	// asked.
	if (transfer_->IsFinished() && source_->GetQueueBufferCount() == 0)
		finished_ = true;
}

} // namespace ZORV
