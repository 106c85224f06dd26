/*
 * Carries the two volumes between the sound manager and a settings file, `load` into the manager
 * and `save` out of it, as whole numbers under one key each.
 */
#include "sound/Volumes.h"

#include "sound/SoundManager.h"
#include "util/SettingsFile.h"

static constexpr const char *settingsName = "sound.conf", *effectsKey = "SE", *musicKey = "BGM";

void volumes::load()
{
	SoundManager& sounds = *SoundManager::sharedInstance();
	const Ref<Dictionary> kept = SettingsFile(settingsName).read();
	if (kept->has(effectsKey))
		sounds.setSeVolume(float(intOf(kept->get(effectsKey))));
	if (kept->has(musicKey))
		sounds.setBgmVolume(float(intOf(kept->get(musicKey))));
}

void volumes::save()
{
	const SoundManager& sounds = *SoundManager::sharedInstance();
	const Ref<Dictionary> kept = Dictionary::create();
	// Rounds to the nearest whole number: 0.4 is kept as 0, 0.5 as 1.
	kept->set(effectsKey, std::to_string(std::lround(sounds.getSeVolume())));
	kept->set(musicKey, std::to_string(std::lround(sounds.getBgmVolume())));
	SettingsFile(settingsName).write(*kept);
}
