/*
 * Takes a sound from the request to play to a running voice, and keeps that voice's volume, pitch
 * and pan up to date. Play goes straight to CorePlay when the data is there; otherwise the sound
 * waits and Update calls CorePlay later. The setters aim smoothly moving values, Update advances
 * these, and UpdateVolume, UpdatePitch and UpdatePan combine them for the voice. A stop or pause
 * with a fade is only begun by its method; Update completes it once the fade has reached zero.
 */
#include "sound/system/SoundImpl.h"

#include "sound/bank/Akb.h"
#include "sound/config/CategoryManager.h"
#include "sound/config/LayoutManager.h"
#include "sound/runtime/Log.h"
#include "sound/runtime/Random.h"
#include "sound/system/AttributeSystem.h"
#include "sound/system/SoundManager.h"

#include <algorithm>
#include <cmath>

namespace ZORV {

int SoundImpl::Initialize(SoundHandle handle, const Options& options)
{
	handle_ = handle;
	options_ = options;
	state_ = ready;
	return 0;
}

int SoundImpl::Destroy()
{
	if (state_ != ready && state_ != finished) {
		SD_WARNING("sound can't destroy!! [id:%d][state:%d]", handle_, int(state_.load()));
		return -1;
	}
	std::unique_ptr<Voice> ended;
	{
		const Lock lock(SoundManager::getMutex());
		ended = std::move(voice_);
	}
	return 0; // the voice goes without the lock: it may have to wait for the output thread
}

// ---- Playing

int SoundImpl::Play(int fadeIn, int start)
{
	// Indexed by state_, so the order must match State. The entry for ready is never read, and
	// paused is never stored in state_.
	static constexpr const char* refusals[] = {"Play sound is not ready",
	                                           "",
	                                           "Play sound is already play waiting",
	                                           "Play sound is already playing",
	                                           "Play sound is already finish waiting",
	                                           "Play sound is already finished"};
	if (state_ != ready) {
		SD_INFO("%s[%d]", refusals[state_], handle_);
		return state_ == notReady ? -1 : 0;
	}
	fadeVolume_.SetTarget(1, fadeIn);
	start_ = start;
	elapsed_ += start;
	if (IsReadyForPlay())
		return CorePlay();
	state_ = playWaiting;
	return 0;
}

/// None when chance wants nothing to be heard this time.
std::optional<int> SoundImpl::chooseMaterial()
{
	std::uint8_t* sound = GetData();
	const int count = akbSoundGetNumMaterials(sound);
	const AkbSoundType type = akbSoundGetType(sound);
	isNeverPlaced_ = type == AkbSoundType::neverPlaced;
	if (GetType() == streaming || count == 0)
		return 0; // a stream has no other at hand
	// The last choice is kept in the bank's record and not in this object, so later sounds of the
	// same record carry the sequence on. With three materials, 2 is followed by (2 + 1) % 3 = 0.
	const int last = akbSoundGetWork(sound);

	if (type == AkbSoundType::sequential) {
		const int next = last == akbNoMaterial ? 0 : (last + 1) % count;
		akbSoundSetWork(sound, next);
		return next;
	}
	if (type != AkbSoundType::random)
		return 0;

	const int draw = random::getPercent();
	int chosen = 0;
	// Takes the first material whose value reaches the draw. With values 30, 60 and 90 a draw of
	// 45 gives material 1, and a draw of 95 gives none, so the sound stays silent.
	while (chosen < count && akbSoundGetRandomValue(sound, chosen) < draw)
		++chosen;
	if (chosen == count) {
		akbSoundSetWork(sound, akbNoMaterial);
		return std::nullopt;
	}
	if (chosen == last) { // not twice in a row: the most likely one of the others
		int highest = 0;
		// If 1 was also the last, this takes 2, whose 90 is the highest left. Equal values go to
		// the lower index; with a single material, or only zeros besides, the repeat stands.
		for (int i = 0; i < count; ++i)
			if (i != last && akbSoundGetRandomValue(sound, i) > highest) {
				highest = akbSoundGetRandomValue(sound, i);
				chosen = i;
			}
	}
	akbSoundSetWork(sound, chosen);
	return chosen;
}

int SoundImpl::CorePlay()
{
	std::uint8_t* sound = GetData();
	if (akbSoundGetType(sound) == AkbSoundType::empty) {
		SD_INFO("empty!!!");
		state_ = finished;
		return 0;
	}
	const std::optional<int> index = chooseMaterial();
	// The state is still ready or playWaiting, so Stop ends the sound at once. Silence by chance
	// or by rule is no error, hence the 0; the rules aren't asked when chance has already refused.
	if (!index || !AttributeSystem::Execute(*this)) {
		Stop(0);
		return 0;
	}

	const std::uint8_t* material = akbSoundGetMaterialData(sound, *index);
	std::unique_ptr<Voice> voice(material ? new Voice(*this, material) : nullptr);
	if (!voice || voice->Create(GetType() == streaming, start_) != 0) {
		if (material && !voice)
			SD_WARNING("[SoundImpl::Play] create voice failed!! heap memory insufficient");
		else
			SD_WARNING("[SoundImpl::Play]voice create failed");
		state_ = finished;
		return -1;
	}
	{
		const Lock lock(SoundManager::getMutex());
		voice_ = std::move(voice);
	}

	const auto category = int(akbSoundGetCategory(sound));
	if (CategoryImpl* joined = CategoryManager::GetCategory(category))
		joined->AddSound(handle_);
	else if (CategoryManager::isConfigured())
		SD_WARNING(
		    "SoundManager::CreateSound System created a data that has not been registered category!! [category = %d]",
		    category);
	if (state_ == finished) // the category was full of more important sounds
		return 0;

	if (akbMaterialGetEnableRandomVolume(material)) {
		const AkbRange range = akbMaterialGetRandomVolume(material);
		materialVolume_ = random::between(range.a, range.b);
	}
	if (akbMaterialGetEnableRandomPitch(material)) {
		const AkbRange range = akbMaterialGetRandomPitch(material);
		materialPitch_ = random::between(range.a, range.b);
	}
	innerRange_ = akbSoundGetInnerRange(sound);
	outerRange_ = akbSoundGetOuterRange(sound);
	// Panning first, since volume and pan use its results, and all of it before the voice plays,
	// so it doesn't begin with other settings.
	UpdateLayoutPanning();
	UpdateVolume();
	UpdatePitch();
	UpdatePan();
	voice_->Play();
	state_ = playing;
	// A pause may have come before there was a voice to suspend.
	if (pauseState_ == isPaused)
		voice_->Suspend();
	return 0;
}

void SoundImpl::Stop(int fadeOut)
{
	if (state_ == finished)
		return;
	if (state_ < playing) {
		state_ = finished;
		return;
	}
	fadeVolume_.SetTarget(0, fadeOut);
	// A second stop cuts a running fade short. A paused sound can't fade either, because Update
	// leaves its values alone. The state stays finishWaiting until Update finds the voice
	// finished.
	if (state_ == finishWaiting || pauseState_ == isPaused || fadeOut <= 0)
		voice_->Stop();
	state_ = finishWaiting;
}

void SoundImpl::PauseOn(int fadeOut)
{
	// A sound that is fading out isn't paused, or its fade would stand still.
	if (state_ == finishWaiting || state_ == finished)
		return;
	// Only the first pause acts, the others just count: after two PauseOn, the first PauseOff
	// lowers the count to 1 and the second resumes.
	if (pauseCount_ < 1) {
		pauseVolume_.SetTarget(0, fadeOut);
		if (fadeOut > 0) {
			pauseState_ = pausing;
		} else {
			UpdateVolume();
			if (voice_)
				voice_->Suspend();
			pauseState_ = isPaused;
		}
	}
	++pauseCount_;
}

void SoundImpl::PauseOff(int fadeIn)
{
	if (pauseCount_ == 1) {
		pauseVolume_.SetTarget(1, fadeIn);
		UpdateVolume();
		if (voice_ && !voice_->IsFinished())
			voice_->Resume();
		pauseState_ = none;
	}
	pauseCount_ = std::max(pauseCount_ - 1, 0);
}

void SoundImpl::Update(int milliseconds)
{
	if (state_ == notReady || state_ == ready || state_ == finished)
		return;
	if (voice_ && voice_->IsFinished()) {
		state_ = finished;
		return;
	}
	if (voice_)
		voice_->Update();
	if (pauseState_ != isPaused) {
		const bool isPlaced = options_.isPlaced;
		if (isPlaced)
			UpdateLayoutPanning();
		bool volumeMoves = isPlaced, pitchMoves = false;
		// Every value has to advance, so the results are joined with |=, which doesn't stop at the
		// first that moves. Likewise pan_ is updated before isPlaced is tested.
		for (DynamicValue* each : {&fadeVolume_, &attributeVolume_, &mainVolume_, &pauseVolume_, &randomVolume_})
			volumeMoves |= each->Update(milliseconds);
		for (DynamicValue* each : {&pitch_, &randomPitch_})
			pitchMoves |= each->Update(milliseconds);
		const bool panMoves = pan_.Update(milliseconds) || isPlaced;
		if (volumeMoves)
			UpdateVolume();
		if (pitchMoves)
			UpdatePitch();
		if (panMoves)
			UpdatePan();
	}
	if (state_ == playWaiting && IsReadyForPlay())
		CorePlay();
	if (pauseState_ == pausing && pauseVolume_.GetValue() <= 0) {
		if (voice_)
			voice_->Suspend();
		pauseState_ = isPaused;
	}
	if (state_ == finishWaiting && fadeVolume_.GetValue() <= 0)
		voice_->Stop();
	if (state_ != playWaiting && pauseState_ != isPaused)
		elapsed_ += milliseconds;
}

// ---- Volume, pitch and pan

void SoundImpl::UpdateVolume()
{
	const std::uint8_t* sound = GetData();
	// One factor of 0 silences the sound; 0.5 from mainVolume_ and 0.8 from the category, with 1
	// elsewhere, give 0.4. It is stored even without a voice, for getVolume.
	volume_ = mainVolume_.GetValue() * fadeVolume_.GetValue() * pauseVolume_.GetValue() * attributeVolume_.GetValue() *
	          (sound ? akbSoundGetVolume(sound) : 1) * randomVolume_.GetValue() * materialVolume_ * categoryVolume_ *
	          attenuation_;
	if (voice_)
		voice_->SetVolume(volume_);
}

void SoundImpl::UpdatePitch()
{
	if (voice_)
		voice_->SetPitch(pitch_.GetValue() * randomPitch_.GetValue() * materialPitch_);
}

void SoundImpl::UpdatePan()
{
	if (voice_)
		voice_->SetPan(pan_.GetValue() + layoutPan_);
}

void SoundImpl::UpdateLayoutPanning()
{
	if (!options_.isPlaced || isNeverPlaced_) {
		attenuation_ = 1;
		layoutPan_ = 0;
		return;
	}
	// The ranges are read in CorePlay, so a placed sound that still waits has none and gets 0
	// here.
	if (!(outerRange_ > 0)) {
		attenuation_ = 0;
		return;
	}
	const auto& rows = LayoutManager::GetListenerMatrix();
	float place[3]; // sideways, up, ahead of the listener
	for (int i = 0; i < 3; ++i)
		place[i] = rows[i][0] * position_[0] + rows[i][1] * position_[1] + rows[i][2] * position_[2] + rows[i][3];
	const float distance = std::hypot(place[0], place[1], place[2]);
	// Full volume up to the inner range, then a straight line down to 0 at the outer one: with 10
	// and 50, a distance of 30 gives (50 - 30) / 40 = 0.5.
	attenuation_ = distance <= innerRange_ ? 1 : std::max((outerRange_ - distance) / (outerRange_ - innerRange_), 0.0f);
	// Fully sideways is 1 or -1, and 45 degrees gives 0.5. The abs folds the back onto the front,
	// so the pan stays in that range. Straight above or below, the last pan is kept.
	if (place[0] != 0 || place[2] != 0)
		layoutPan_ = std::atan2(place[0], std::abs(place[2])) * 2 / float(M_PI);
}

void SoundImpl::SetVolume(float volume, int time)
{
	mainVolume_.SetTarget(volume, time);
	if (time <= 0)
		UpdateVolume();
}

void SoundImpl::SetAttrVolume(float volume, int time)
{
	attributeVolume_.SetTarget(volume, time);
	if (time <= 0)
		UpdateVolume();
}

void SoundImpl::SetRandomVolume(float a, float b, int time)
{
	randomVolume_.SetTarget(random::between(a, b), time);
	if (time <= 0)
		UpdateVolume();
}

void SoundImpl::SetPitch(float pitch, int time)
{
	pitch_.SetTarget(pitch, time);
	if (time <= 0)
		UpdatePitch();
}

void SoundImpl::SetRandomPitch(float a, float b, int time)
{
	randomPitch_.SetTarget(random::between(a, b), time);
	if (time <= 0)
		UpdatePitch();
}

void SoundImpl::SetPan(float pan, int time)
{
	pan_.SetTarget(pan, time);
	if (time <= 0)
		UpdatePan();
}

void SoundImpl::SetCategoryVolume(float volume)
{
	if (volume == categoryVolume_)
		return;
	categoryVolume_ = volume;
	UpdateVolume();
}

void SoundImpl::SetPosition(float x, float y, float z)
{
	position_[0] = x;
	position_[1] = y;
	position_[2] = z;
}

// ---- What others ask

SoundImpl::State SoundImpl::GetState() const
{
	// Read once, so both tests see the same state even if the update thread changes it meanwhile.
	const State state = state_;
	return pauseState_ == isPaused && state != finished ? paused : state;
}

bool SoundImpl::IsLoop() const
{
	return akbSoundGetIsLoop(GetData());
}

std::int64_t SoundImpl::GetPlayTime() const
{
	return akbSoundGetPlayTime(GetData());
}

int SoundImpl::GetPriority() const
{
	const std::uint8_t* sound = GetData();
	return sound ? akbSoundGetPriority(sound) : 0;
}

void SoundImpl::PrintDebugInfo() const
{
	// The caller must hold the list's lock, since voice_ is read here.
	SD_INFO("Sound[id:%d][type:%d]", handle_, int(GetType()));
	SD_INFO("-State %d:%d", int(state_.load()), int(pauseState_.load()));
	const auto print = [](const char* name, const DynamicValue& value) {
		SD_INFO("-Vol %s[n:%f][t:%f][r:%d]", name, double(value.GetValue()), double(value.GetTargetValue()),
		        value.GetRemainTime());
	};
	print("main", mainVolume_);
	print("attr", attributeVolume_);
	print("fade", fadeVolume_);
	print("pause", pauseVolume_);
	SD_INFO("-Voice %p", static_cast<const void*>(voice_.get()));
}

} // namespace ZORV
