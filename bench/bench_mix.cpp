// How a minute of menus, a quest with its result and a siege sound: all of it goes through the real mixer, without a
// device. For each it prints the peak before it is cut to full scale, the loudness of the whole and of its loudest
// fifth of a second, every jump from one second to the next with what was asked for in it, and the effects that were
// swallowed because another sound had just begun. Into a folder, if one is named, it saves what was heard, as raw
// samples: 32000 a second, stereo, 16 bits.
#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "content/maker/sounds/Instrument.h"
#include "content/maker/sounds/Wave.h"
#include "engine/base/Random.h"
#include "sound/SdSoundSystem.h"
#include "sound/SteppedSound.h"
#include "tour/Battles.h"
#include "tour/Walk.h"

#include <fstream>
#include <map>

namespace {

constexpr double largestJump = 8, audible = -45; // LU and LUFS
constexpr int fullScale = 32767;

/// Lets the library play as long as each of the walk's frames, and notes what the game asks of it.
class Listener {
public:
	Listener(Walk& walk, SteppedSound& library) : walk_(walk), library_(library)
	{
		walk.onFrame = [this] { hearFrame(); };
	}
	~Listener() { walk_.onFrame = nullptr; }

	/// From here on.
	void start()
	{
		log_.emplace();
		library_.forget();
		start_ = walk_.getStage().getSeconds();
		asked_.clear();
		swallowed_.clear();
		peak_ = 0;
	}

	void report(const char* name, const std::string& folder)
	{
		log_.reset();
		const content::Wave wave = getWave();
		std::printf("%-6s %4.0f s: peak %+.1f dB at %.1f s, %.1f LUFS, loudest %.1f LUFS\n", name, getSeconds(),
		            20 * std::log10(peak_), peakTime_, content::getLoudness(wave, false),
		            content::getLoudness(wave, true));
		double before = 0;
		for (std::size_t second = 0; (second + 1) * content::soundRate <= wave.getLength(); ++second) {
			const double now = content::getLoudness(cut(wave, second), false);
			if (second > 0 && before > audible && std::abs(now - before) > largestJump)
				std::printf("  %+5.1f LU at %3zu s:%s\n", now - before, second, asked_[int(second)].c_str());
			before = now;
		}
		for (const auto& [sound, times] : swallowed_)
			std::printf("  swallowed %dx:%s\n", times, sound.c_str());
		if (!folder.empty())
			save(folder + "/" + name + ".raw");
	}

private:
	double getSeconds() const { return double(library_.getSamples().size()) / 2 / content::soundRate; }

	void hearFrame()
	{
		if (!log_)
			return library_.step(2);
		for (const std::string& line : log_->getLines()) {
			int id = 0;
			char end = 0;
			if (std::sscanf(line.c_str(), "playSE%d%c", &id, &end) == 1 && id > 0)
				asked_[int(getSeconds())] += format(" S%03d", id);
			else if (std::sscanf(line.c_str(), "playBGM id=%d", &id) == 1)
				asked_[int(getSeconds())] += format(" B%03d", id);
			else if (std::sscanf(line.c_str(), "SE%d comes too soon", &id) == 1)
				++swallowed_[format(" S%03d", id)];
		}
		log_.reset();
		log_.emplace();
		while (getSeconds() < walk_.getStage().getSeconds() - start_)
			library_.step();
		float peaks[2];
		SdSoundSystem_Util_GetPeakLevels(peaks);
		if (const float peak = std::max(peaks[0], peaks[1]); peak > peak_)
			peak_ = peak, peakTime_ = getSeconds();
	}

	content::Wave getWave() const
	{
		content::Wave wave;
		const std::vector<std::int16_t>& samples = library_.getSamples();
		for (std::size_t i = 0; i + 1 < samples.size(); i += 2) {
			wave.left.push_back(float(samples[i]) / fullScale);
			wave.right.push_back(float(samples[i + 1]) / fullScale);
		}
		return wave;
	}

	static content::Wave cut(const content::Wave& wave, std::size_t second)
	{
		const auto get = [&](const std::vector<float>& side) {
			const auto from = side.begin() + std::ptrdiff_t(second * content::soundRate);
			return std::vector<float>(from, from + content::soundRate);
		};
		return {get(wave.left), get(wave.right)};
	}

	void save(const std::string& path) const
	{
		const std::vector<std::int16_t>& samples = library_.getSamples();
		std::ofstream(path, std::ios::binary)
		    .write(reinterpret_cast<const char*>(samples.data()), std::streamsize(samples.size() * sizeof samples[0]));
	}

	Walk& walk_;
	SteppedSound& library_;
	std::optional<LogCatcher> log_; // of the last frame; none while nothing is measured
	double start_ = 0;
	std::map<int, std::string> asked_; // by second
	std::map<std::string, int> swallowed_;
	float peak_ = 0;
	double peakTime_ = 0;
};

void playBattle(Walk& walk)
{
	static constexpr double result = 20; // seconds
	battles::fightToTheEnd(walk);
	walk.seconds(3);
	battles::goToResult(walk);
	walk.seconds(result);
}

void goHome(Walk& walk)
{
	SceneController::sharedController().setNextScene(TargetScenes::home);
	walk.seePage(FooterPageID::home);
	walk.closeDialogs();
}

/// At the pace of one who knows his way.
void lookAround(Walk& walk)
{
	for (int round = 0; round < 2; ++round)
		for (const char* const button :
		     {"btn_quest", "btn_gacha", "btn_busho", "btn_kassen", "btn_etc", "btn_mypage"}) {
			walk.tap(button);
			walk.seconds(4);
		}
}

} // namespace

int main(int count, char** words)
{
	const std::string folder = count > 1 ? words[1] : "";
	SteppedSound library;
	Walk walk;
	Random::get().seed(1);
	Listener listener(walk, library);
	walk.drawsEvery = 0;
	walk.beginAtHome();

	listener.start();
	lookAround(walk);
	listener.report("menus", folder);

	battles::startQuest(walk, 202, battles::getSomeHelper(walk));
	listener.start();
	playBattle(walk);
	listener.report("quest", folder);
	goHome(walk);

	battles::startSiege(walk);
	listener.start();
	playBattle(walk);
	listener.report("siege", folder);
}
