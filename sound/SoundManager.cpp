/*
 * Plays music and jingles on one channel, and effects, voices and short jingles on a ring of
 * slots, all through the SdSoundSystem functions. initialize() starts the library, reads the name
 * lists and preloads the effects; from then on a sound is asked for by its place in a list,
 * counted from 1. update() runs the clocks between calls: it brings the music back after a jingle
 * and ends the pause between effects. The library reads a bank's bytes where they lie, so a
 * Channel keeps them until its bank has been removed.
 */
#include "sound/SoundManager.h"

#include "device/Folders.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/scene/Scheduler.h"
#include "engine/storage/Files.h"
#include "sound/SdSoundSystem.h"
#include "sound/bank/Akb.h"
#include "sound/bank/AkbCheck.h"

#include <algorithm>
#include <iterator>
#include <sstream>

using namespace engine;

namespace {

// playSE() sets cooldown_ to 3 and update() takes one off each time, so another effect is refused
// after one or two updates and played after three.
constexpr int framesBetweenEffects = 3;
constexpr int voicesWithoutList = 113;
constexpr const char* keyFile = "sound.key"; // packed; for enciphered banks, 256 bytes

Ref<SoundManager> instance;
bool isLibraryInitialized = false;

std::string getFolder()
{
	return device::folders::getDownload() + "/gamesoundlist";
}

/// None for an id that isn't in the list, and for a name that leads elsewhere.
std::optional<std::string> findPath(const std::vector<std::string>& names, SoundID id)
{
	// Id 1 is names[0]. Without this check, id 0 would wrap round to a huge index.
	if (id < 1 || id > int(names.size()))
		return std::nullopt;
	return files::join(getFolder(), names[std::size_t(id - 1)]);
}

/// Names parted by white space; none when there is no such list.
std::optional<std::vector<std::string>> readNames(const char* list)
{
	const auto bytes = files::read(getFolder() + "/" + list);
	if (!bytes)
		return std::nullopt;
	std::istringstream text(*bytes);
	return std::vector<std::string>{std::istream_iterator<std::string>(text), {}};
}

// Gives V001.akb to V113.akb, so that id 7 is V007.akb. A voice list that can be read but is empty
// doesn't lead here.
std::vector<std::string> makeVoiceNames()
{
	std::vector<std::string> names;
	for (int i = 1; i <= voicesWithoutList; ++i)
		names.push_back(format("V%03d.akb", i));
	return names;
}

// The inverse of findPath's numbering: a name at index 2 gives 3, an unknown one 0. Of equal names
// the first counts.
SoundID findName(const std::vector<std::string>& names, const std::string& name)
{
	const auto found = std::find(names.begin(), names.end(), name);
	return found == names.end() ? 0 : SoundID(found - names.begin()) + 1;
}

/// Empty, and a log line, when there is no bank that can be played.
std::string readBank(const std::string& path)
{
	auto bytes = files::read(path);
	if (!bytes)
		return {};
	// SdSoundSystem_AddData requires this check, and both places that add a bank take their bytes
	// from here.
	if (const char* fault = akbFindFault(bytes->data(), bytes->size())) {
		LOG_WARNING("%s is not played: %s", path.c_str(), fault);
		return {};
	}
	return std::move(*bytes);
}

/// A sound that couldn't be made is 0 or -1. Others may be negative too.
bool isSound(SoundHandle sound)
{
	return sound != 0 && sound != -1;
}

// A paused sound counts as not playing although it still exists, so its slot may be given to the
// next sound.
bool isPlaying(SoundHandle sound)
{
	return SdSoundSystem_SoundCtrl_IsExist(sound) && !SdSoundSystem_SoundCtrl_IsPaused(sound);
}

} // namespace

// ---- Life

SoundManager* SoundManager::sharedInstance()
{
	if (!instance) {
		isLibraryInitialized = false;
		instance = make<SoundManager>();
	}
	return instance;
}

bool SoundManager::init()
{
	LOG_INFO("SoundManager::initA");
	Scheduler::get().every({this, &SoundManager::update});
	return true;
}

void SoundManager::SoundSystemInitialize()
{
	if (isLibraryInitialized)
		return;
	const auto key = files::read(files::getFullPath(keyFile));
	// The size must match exactly, or the copy would run past the array or leave part of it unset.
	if (key && key->size() == akbKeySize) {
		std::uint8_t bytes[akbKeySize];
		std::copy(key->begin(), key->end(), bytes);
		akbSetEncKey(bytes);
	}
	SdSoundSystem_SetAssetManager(files::getPackedFolder().c_str());
	SdSoundSystem_Create(nullptr);
	isLibraryInitialized = true;
}

void SoundManager::SoundSystemRelease()
{
	if (!isLibraryInitialized)
		return;
	SdSoundSystem_StopAllSounds(0);
	SdSoundSystem_Terminate();
	isLibraryInitialized = false;
}

void SoundManager::initialize()
{
	SoundSystemInitialize();
	playBGM(0);
	playSE(0);
	// playBGM(0) returns early when currentMusic_ is 0 already, as it is during a jingle, so the
	// channel is cleared here as well.
	clear(music_);
	musicNames_ = readNames("bgmlist").value_or(Names());
	jingleNames_ = readNames("jinglelist").value_or(Names());
	effectNames_ = readNames("selist").value_or(Names());
	voiceNames_ = readNames("voicelist").value_or(makeVoiceNames());
	ZORVSD_PreLoadSound_SE();
}

void SoundManager::release()
{
	// Dropping instance below may drop the last other reference; this one keeps the object alive
	// until the function has returned.
	const Ref<SoundManager> alive(this);
	release_SoundDatas();
	clear(music_); // a jingle
	Scheduler::get().stopAll(this);
	// Terminating drops the preloaded effect banks too. Their bytes are still held by this object
	// at that point.
	SoundSystemRelease();
	instance = nullptr;
}

void SoundManager::release_SoundDatas()
{
	stopSE();
	effects_.clear();
	playBGM(0);
}

/// Names that aren't banks have no place here, so all later effects move up.
void SoundManager::ZORVSD_PreLoadSound_SE()
{
	effects_.clear();
	// Removing a bank stops its sounds and waits until they have gone; only then may the bytes be
	// freed by the clear below.
	for (const Channel& loaded : effectBanks_)
		SdSoundSystem_RemoveData(loaded.bank);
	effectBanks_.clear();
	for (const std::string& name : effectNames_) {
		if (name.find(".akb") == std::string::npos)
			LOG_INFO("サウンドファイルでない");
		else
			effects_.push_back(addZORVSD_PreLoadSound_SEOne(name));
	}
}

// Answers 0 for a file that can't be read or played. The caller stores that 0 as well, so the
// effects after it keep their numbers, and start() makes no sound for it.
BankID SoundManager::addZORVSD_PreLoadSound_SEOne(const std::string& name)
{
	const auto path = files::join(getFolder(), name);
	std::string bytes = path ? readBank(*path) : "";
	if (bytes.empty())
		return 0;
	// The bytes are moved to their final place before the library gets their address, because
	// moving a string can change where its data lies.
	Channel& loaded = effectBanks_.emplace_back();
	loaded.bytes = std::move(bytes);
	return loaded.bank = SdSoundSystem_AddData(loaded.bytes.data());
}

void SoundManager::update(float)
{
	if (framesToSettle_ > 0)
		--framesToSettle_;
	else if (musicAfterJingle_ != 0 && ZORVSD_CheckSoundStatus_BGM() == 1)
		playBGM(musicAfterJingle_);
	cooldown_ = std::max(cooldown_ - 1, 0);
	startedThisFrame_.clear();
}

void SoundManager::soundSystemSuspend()
{
	if (isLibraryInitialized)
		SdSoundSystem_Suspend();
}

void SoundManager::soundSystemResume()
{
	if (!isLibraryInitialized)
		return;
	SdSoundSystem_Resume();
	// Requests are carried out later by the library's thread, so the next two updates don't judge
	// whether a jingle has ended; the third does.
	framesToSettle_ = 2;
}

void SoundManager::setVibration(int count)
{
	LOG_INFO("setVibration count=%d", count);
}

// ---- Channels

void SoundManager::load(Channel& channel, const std::optional<std::string>& path, float volume)
{
	channel.bytes = path ? readBank(*path) : "";
	if (channel.bytes.empty())
		return;
	channel.bank = SdSoundSystem_AddData(channel.bytes.data());
	start(channel, channel.bank, volume);
	if (channel.sound == 0)
		clear(channel);
}

// Leaves channel.sound as it was on failure, so callers pass a cleared channel and test for 0. The
// bank isn't noted in the channel: a preloaded effect's bank is shared, and clear() must not
// remove it.
void SoundManager::start(Channel& channel, BankID bank, float volume)
{
	const SoundHandle sound = bank == 0 ? 0 : SdSoundSystem_CreateSound(bank, 0);
	if (!isSound(sound))
		return;
	channel.sound = sound;
	SdSoundSystem_SoundCtrl_SetVolume(sound, volume, 0);
	SdSoundSystem_SoundCtrl_Start(sound, 0);
}

/// The bank's bytes may go only when the library has let go of them.
void SoundManager::clear(Channel& channel)
{
	if (channel.sound != 0)
		SdSoundSystem_SoundCtrl_Stop(channel.sound, 0);
	if (channel.bank != 0)
		SdSoundSystem_RemoveData(channel.bank);
	channel = {};
}

// ---- Music and jingles

void SoundManager::playBGM(SoundID id)
{
	LOG_INFO("playBGM id=%d", id);
	// Any direct request for music, even for silence, cancels the return to the earlier track.
	musicAfterJingle_ = 0;
	if (id == currentMusic_)
		return;
	currentMusic_ = id;
	if (id == 0) {
		clear(music_);
		return;
	}
	const auto path = findPath(musicNames_, id);
	LOG_INFO("soundpath = %s", path ? path->c_str() : "none");
	ZORVSD_PlaySound_BGM(path);
}

void SoundManager::playJINGLE(SoundID id)
{
	if (id == 0)
		return;
	// A second jingle must not overwrite the track to return to. With music 5 playing, jingle 2
	// and then jingle 3 both leave 5 here, and update() calls playBGM(5) after the last. An
	// unknown jingle id silences the music until update() restores it.
	if (musicAfterJingle_ == 0)
		musicAfterJingle_ = currentMusic_;
	currentMusic_ = 0; // so that it starts afresh
	ZORVSD_PlaySound_BGM(findPath(jingleNames_, id));
}

void SoundManager::ZORVSD_PlaySound_BGM(const std::optional<std::string>& path)
{
	// load() overwrites the bytes, so the library has to let go of the old bank first.
	clear(music_);
	load(music_, path, musicVolume_);
}

/// 1 when nothing is heard of it any more.
int SoundManager::ZORVSD_CheckSoundStatus_BGM() const
{
	return music_.sound == 0 || !isPlaying(music_.sound);
}

// True during a jingle from playJINGLE() too, since it shares the music's channel.
bool SoundManager::isPlayBGM()
{
	const int status = ZORVSD_CheckSoundStatus_BGM();
	LOG_INFO("SOUNDSTATUSCHECK %d", status);
	return status == 0;
}

void SoundManager::setBgmVolume(float volume)
{
	musicVolume_ = volume;
	if (music_.sound != 0)
		SdSoundSystem_SoundCtrl_SetVolume(music_.sound, volume, 0);
}

// ---- Effects, voices, and jingles among them

void SoundManager::playSE(SoundID id)
{
	LOG_INFO("playSE%d", id);
	if (id == 0)
		return;
	if (cooldown_ > 0) {
		LOG_DEBUG("SE%d comes too soon", id);
		return;
	}
	cooldown_ = framesBetweenEffects;
	ZORVSD_PlaySound_SE(id - 1);
}

void SoundManager::playSEIgnorePlayableCount(SoundID id)
{
	cooldown_ = 0;
	playSE(id);
}

void SoundManager::ZORVSD_PlaySound_SE(int index)
{
	// At volume 0 an effect isn't started at all, so raising the volume later doesn't make it
	// heard.
	if (effectVolume_ == 0 || index < 0 || index >= int(effects_.size()))
		return;
	const int slot = choose_SE_SoundCtrlNum();
	Channel& channel = slots_[std::size_t(slot)];
	start(channel, effects_[std::size_t(index)], effectVolume_);
	if (channel.sound != 0)
		lastSlot_ = slot;
}

/// The next free slot after the last effect's, or the one right after it when all are busy.
int SoundManager::choose_SE_SoundCtrlNum()
{
	// With lastSlot_ at slotCount - 1 the search wraps round to slot 0.
	const int first = (lastSlot_ + 1) % slotCount;
	int chosen = first;
	for (int i = 0; i < slotCount; ++i) {
		const int slot = (first + i) % slotCount;
		const SoundHandle sound = slots_[std::size_t(slot)].sound;
		if (sound == 0 || !isPlaying(sound)) {
			chosen = slot;
			break;
		}
	}
	stopSE_One(chosen);
	return chosen;
}

void SoundManager::playVOICE(SoundID id)
{
	playOnSlot(voiceNames_, id);
}

void SoundManager::playJINGLEforSE(SoundID id)
{
	playOnSlot(jingleNames_, id);
}

void SoundManager::playOnSlot(const Names& names, SoundID id)
{
	const std::pair sound(&names, id);
	// The list's address is part of the key, so voice 3 and jingle 3 may start in the same frame,
	// but voice 3 not twice.
	if (id == 0 || std::ranges::find(startedThisFrame_, sound) != startedThisFrame_.end())
		return;
	startedThisFrame_.push_back(sound);
	// These sounds ignore a running cooldown but start a new one, which holds back effects from
	// playSE().
	cooldown_ = framesBetweenEffects;
	load(slots_[std::size_t(choose_SE_SoundCtrlNum())], findPath(names, id), effectVolume_);
}

void SoundManager::stopSE()
{
	for (int slot = 0; slot < slotCount; ++slot)
		stopSE_One(slot);
	// After a stop, the same voice may be started again within the frame.
	startedThisFrame_.clear();
}

void SoundManager::stopSE_One(int slot)
{
	if (slot >= 0 && slot < slotCount)
		clear(slots_[std::size_t(slot)]);
}

void SoundManager::setSeVolume(float volume)
{
	effectVolume_ = volume;
	for (const Channel& channel : slots_)
		if (channel.sound != 0)
			SdSoundSystem_SoundCtrl_SetVolume(channel.sound, volume, 0);
}

SoundID SoundManager::getIndexSE(const std::string& name) const
{
	return findName(effectNames_, name);
}

SoundID SoundManager::getIndexJINGLE(const std::string& name) const
{
	return findName(jingleNames_, name);
}

SoundID SoundManager::getIndexVOICE(const std::string& name) const
{
	return findName(voiceNames_, name);
}
