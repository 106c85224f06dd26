// The game's one door to sound: music, jingles, effects and voices, by their place in a sound list.
//
//     SoundManager::sharedInstance()->playSE(se::button);
//
// The download folder holds four lists, "gamesoundlist/bgmlist", "selist", "jinglelist" and "voicelist": names of sound
// banks that lie beside them. A sound's id is its place there, from 1 on; 0 is none. An id beyond the list plays
// nothing.
//
// There is one music channel, and 20 slots for all else. A jingle takes the music's place; when it has ended the music
// starts again from its beginning. After an effect no other one starts for three frames, and the same voice or jingle
// starts only once in a frame: several at once would be one blow.
//
// On the main thread only.
#pragma once

#include "engine/base/Object.h"
#include "sound/SoundID.h"
#include "sound/runtime/Ids.h"

#include <array>
#include <deque>
#include <optional>
#include <string>
#include <vector>

class SoundManager final : public engine::Object {
public:
	static constexpr int slotCount = 20;

	/// Made by the first call. It plays nothing before `initialize`.
	static SoundManager* sharedInstance();
	/// Reads the lists and loads all effects. Called by the boot, each time anew.
	void initialize();
	/// Stops all sounds and ends the library; the next `sharedInstance` starts anew.
	void release();

	/// Asking for the music that plays keeps it playing; 0 stops it. Whether it repeats is up to the bank.
	void playBGM(SoundID id);
	/// In place of the music, which comes back afterwards.
	void playJINGLE(SoundID id);
	/// False while there is no music or jingle, or it is paused.
	bool isPlayBGM();

	void playSE(SoundID id);
	/// Also right after another effect.
	void playSEIgnorePlayableCount(SoundID id);
	void playVOICE(SoundID id);
	/// A jingle that is heard together with the music.
	void playJINGLEforSE(SoundID id);
	/// Stops all slots, or one.
	void stopSE();
	void stopSE_One(int slot);
	/// The slot that the last `playSE` has started. When a call leaves it as it was, nothing was played.
	int getLastEffectSlot() const { return lastSlot_; }

	/// The id of a bank by its name, 0 when it isn't in the list.
	SoundID getIndexSE(const std::string& name) const;
	SoundID getIndexJINGLE(const std::string& name) const;
	SoundID getIndexVOICE(const std::string& name) const;

	/// 0 to 1, also for what plays already. All slots have the effects' volume.
	void setBgmVolume(float volume);
	void setSeVolume(float volume);
	float getBgmVolume() const { return musicVolume_; }
	float getSeVolume() const { return effectVolume_; }

	/// For the way to the background and back.
	void soundSystemSuspend();
	void soundSystemResume();

	/// Stops everything and forgets the effects.
	void release_SoundDatas();
	/// Only logs: nothing here vibrates.
	void setVibration(int count);

	/// Every frame.
	void update(float seconds);

	bool init();

private:
	using Names = std::vector<std::string>;

	/// A sound, and the bank that was loaded for it alone.
	struct Channel {
		SoundHandle sound = 0;
		BankID bank = 0;
		std::string bytes;
	};

	void SoundSystemInitialize();
	void SoundSystemRelease();
	void ZORVSD_PreLoadSound_SE();
	BankID addZORVSD_PreLoadSound_SEOne(const std::string& name);
	void ZORVSD_PlaySound_SE(int index);
	int choose_SE_SoundCtrlNum();
	void ZORVSD_PlaySound_BGM(const std::optional<std::string>& path);
	int ZORVSD_CheckSoundStatus_BGM() const;

	void playOnSlot(const Names& names, SoundID id);
	static void load(Channel& channel, const std::optional<std::string>& path, float volume);
	static void start(Channel& channel, BankID bank, float volume);
	static void clear(Channel& channel);

	Names musicNames_, effectNames_, jingleNames_, voiceNames_;
	std::vector<BankID> effects_;     // 0 for one that can't be played
	std::deque<Channel> effectBanks_; // until the effects are loaded anew

	Channel music_;
	SoundID currentMusic_ = 0;
	SoundID musicAfterJingle_ = 0;
	float musicVolume_ = 1, effectVolume_ = 1;

	std::array<Channel, slotCount> slots_;
	int lastSlot_ = 0;
	int cooldown_ = 0;                                               // frames in which no effect starts
	std::vector<std::pair<const Names*, SoundID>> startedThisFrame_; // voices, and jingles among the effects
	int framesToSettle_ = 0; // after a resume, while sounds may still look paused
};
