// How sounds get on with each other: categories, the rules in their banks, the listener, and the configuration texts.
#include "tests/sound/Banks.h"

#include "engine/base/Log.h"
#include "sound/config/DriverConfig.h"
#include "sound/config/LayoutManager.h"
#include "sound/config/VolumeConfigSystem.h"
#include "sound/system/AttributeSystem.h"

#include <cstring>

#include <gtest/gtest.h>

using bankWriter::writeBank;
using engine::LogCatcher;
using ZORV::VolumeConfigSystem;

namespace {

/// A looping sound; `level` tells it from others in the mix.
bankWriter::Sound makeSound(int level)
{
	bankWriter::Sound sound{.materials = {makeTone(2000, level)}};
	// The loop covers the whole tone, so the sound never ends by itself. If it is missing later,
	// something has stopped or refused it.
	bankWriter::setLoop(sound.materials[0], 0, 2000);
	return sound;
}

// All zeros is the command that does nothing.
struct Command {
	std::uint8_t decision = 0, action = 0;
	std::int32_t value = 0, parameter = 0;
};

struct Condition {
	std::uint8_t code;
	std::int32_t value;
};

/// Attribute data with at most one rule of one condition.
std::string makeAttributes(int filter, const Command& otherwise, std::optional<Condition> condition = {},
                           const Command& met = {})
{
	// 28 bytes are a head of 16 and a command of 12. A rule adds 24: its condition in the first
	// 12, from 28, and its command in the last 12, from 40.
	std::string data(condition ? 52 : 28, '\0');
	const auto put = [&data](std::size_t offset, auto value) {
		// The type of the value decides how many bytes are written, which is why the callers cast.
		// Copying bytes also spares the offsets any alignment.
		std::memcpy(data.data() + offset, &value, sizeof value);
	};
	// A command is two single bytes, a gap of two, and two 32-bit numbers at 4 and 8.
	const auto putCommand = [&](std::size_t offset, const Command& command) {
		put(offset, command.decision);
		put(offset + 1, command.action);
		put(offset + 4, command.value);
		put(offset + 8, command.parameter);
	};
	put(2, std::uint16_t(5)); // its own attribute, and the one that it looks for
	put(4, std::uint16_t(5));
	// The filter chooses which playing sounds the rules look at. In the tests below 0 takes all
	// others, 2 those with ids from 100 to 200, 4 the same id, 8 the same thousand and 16 the same
	// external id.
	put(6, std::uint8_t(filter));
	put(7, std::uint8_t(condition ? 1 : 0));
	put(8, std::uint32_t(100)); // ids
	put(12, std::uint32_t(200));
	putCommand(16, otherwise);
	if (condition) {
		put(28, condition->code);
		put(31, std::uint8_t(1));
		put(32, condition->value);
		putCommand(40, met);
	}
	return data;
}

/// Starts sounds of a bank and tells the levels of those that are left, in the order in which they began.
class Crowd {
public:
	explicit Crowd(std::vector<bankWriter::Sound> sounds, const char* configuration = nullptr)
	    : bytes_(writeBank(sounds)), library_(configuration), bank_(SdSoundSystem_AddData(bytes_.data()))
	{
		// An EXPECT, because the fatal checks return from the function and can't be used in a
		// constructor. The initialisers before it rely on the order of the members: bytes,
		// library, bank.
		EXPECT_EQ(akbFindFault(bytes_.data(), bytes_.size()), nullptr);
	}
	SoundHandle start(int index, std::uint16_t externalId = 0)
	{
		const SoundHandle sound = externalId ? SdSoundSystem_CreateSoundWithExternalID(bank_, index, externalId)
		                                     : SdSoundSystem_CreateSound(bank_, index);
		SdSoundSystem_SoundCtrl_Start(sound, 0);
		started_.push_back({index, sound});
		// Two steps carry out the start and the rules that it sets off, so each sound meets the
		// outcome of those before it.
		library_.step(2);
		return sound;
	}
	std::vector<int> getLeft() const
	{
		std::vector<int> left;
		// Sounds that were refused are in the list as well, but no longer exist and are left out.
		for (const auto& [index, sound] : started_)
			if (SdSoundSystem_SoundCtrl_IsExist(sound))
				left.push_back(index);
		return left;
	}
	void step(int count) { library_.step(count); }

private:
	std::string bytes_;
	SteppedSound library_;
	BankID bank_;
	std::vector<std::pair<int, SoundHandle>> started_;
};

using Left = std::vector<int>;

} // namespace

TEST(Categories, keepTheMoreImportantSounds)
{
	std::vector<bankWriter::Sound> sounds;
	// A higher number is more important. With room for two, 5 and 3 play first; then 4 drives out
	// the 3, 1 is turned away, and the second 3 replaces the first, so that of equals the newer
	// one stays.
	for (const int priority : {5, 3, 4, 1, 3}) {
		sounds.push_back(makeSound(1000));
		sounds.back().category = 1;
		sounds.back().priority = priority;
	}
	LogCatcher log;
	const struct {
		int added;
		Left left;
	} cases[] = {{2, {0, 2}}, {3, {0, 1}}, {4, {0, 4}}}; // more, less and as important as the second
	for (const auto& each : cases) {
		Crowd crowd(sounds, "CATEGORY 1 2\nCATEGORY 2 0\nEND");
		crowd.start(0);
		crowd.start(1);
		crowd.start(each.added);
		EXPECT_EQ(crowd.getLeft(), each.left);
		EXPECT_EQ(SdSoundSystem_CategoryCtrl_GetSoundsCount(1), 2);
		EXPECT_EQ(SdSoundSystem_CategoryCtrl_GetMaxSounds(2), 0);
		// Category 2 has room for no sounds, and stopping it is refused.
		EXPECT_EQ(SdSoundSystem_CategoryCtrl_Stop(2, 0), -1);
	}
	// One message for each of the three cases, also for the one where the newcomer itself had to
	// go.
	EXPECT_EQ(log.count("System stopped a low priority sound.[0]"), 3);
}

TEST(Categories, changeAllTheirSounds)
{
	std::vector<bankWriter::Sound> sounds = {makeSound(1000)};
	sounds[0].category = 2;
	Crowd crowd(sounds, "CATEGORY 1 4\nCATEGORY 2 4\nEND");
	const SoundHandle first = crowd.start(0);
	EXPECT_EQ(SdSoundSystem_CategoryCtrl_SetVolume(2, 0.5f, 160), 0);
	crowd.step(5);
	EXPECT_FLOAT_EQ(SdSoundSystem_SoundCtrl_GetVolume(first), 0.75f);
	crowd.step(5);
	EXPECT_FLOAT_EQ(SdSoundSystem_CategoryCtrl_GetVolume(2), 0.5f);

	SdSoundSystem_CategoryCtrl_SetPause(2, 1, 160);
	crowd.step(5);
	// The first sound is halfway through its pause. The newcomer starts at full volume and fades
	// over the remaining 80 ms; after the two steps in start() it is at 1 - 32 / 80 = 0.6, times
	// the 0.5 of its category.
	const SoundHandle second = crowd.start(0);                               // joins the fade in its middle
	EXPECT_FLOAT_EQ(SdSoundSystem_SoundCtrl_GetVolume(second), 0.5f * 0.6f); // 32 of the 80 ms that were left
	crowd.step(8);
	EXPECT_EQ(SdSoundSystem_SoundCtrl_IsPaused(first), 1);
	EXPECT_EQ(SdSoundSystem_SoundCtrl_IsPaused(second), 1);
	// One call releases both sounds, though they joined the pause at different times.
	SdSoundSystem_CategoryCtrl_SetPause(2, 0, 0);
	crowd.step(2);
	EXPECT_EQ(SdSoundSystem_SoundCtrl_IsPaused(second), 0);
	SdSoundSystem_CategoryCtrl_Stop(2, 0);
	crowd.step(2);
	EXPECT_EQ(crowd.getLeft(), Left());
}

TEST(Rules, decideWhoPlays)
{
	constexpr std::uint8_t refuse = 7, stopAll = 1, stopFirst = 8, stopLeastImportant = 5, stopQuietest = 13;
	const Command nothing, refused{.decision = refuse};
	// Met when at least three of the sounds picked by the filter play. Among ids from 100 to 200
	// there are only two, so the same rule does nothing there.
	const Condition threeOrMore{0x04, 3};
	// The sounds 0 to 2 play when the last one with the rules starts. Their ids are 100, 150 and 7100, their priorities
	// 5, 2 and 9, their levels 3000, 2000 and 1000.
	const struct {
		const char* what;
		std::string attributes;
		// An id of 1 equals none of the others and lies outside 100 to 200.
		std::uint32_t id;
		Left left;
	} cases[] = {
	    {"refused while any other plays", makeAttributes(0, refused), 1, {0, 1, 2}},
	    {"refused by its own kind, of which there is none", makeAttributes(4, refused), 1, {0, 1, 2, 3}},
	    {"refused by its own kind", makeAttributes(4, refused), 150, {0, 1, 2}},
	    {"refused by the same thousand", makeAttributes(8, refused), 7999, {0, 1, 2}},
	    {"the first of three gives way", makeAttributes(0, nothing, threeOrMore, {.action = stopFirst}), 1, {1, 2, 3}},
	    {"not so among two of the ids",
	     makeAttributes(2, nothing, threeOrMore, {.action = stopFirst}),
	     1,
	     {0, 1, 2, 3}},
	    {"the ids are stopped", makeAttributes(2, {.action = stopAll}), 1, {2, 3}},
	    {"the least important one", makeAttributes(0, {.action = stopLeastImportant}), 1, {0, 2, 3}},
	    {"the quietest one", makeAttributes(0, {.action = stopQuietest}), 1, {0, 1, 3}},
	    {"rules that are cut short are none", makeAttributes(0, refused, threeOrMore).substr(0, 20), 1, {0, 1, 2, 3}},
	};
	for (const auto& each : cases) {
		SCOPED_TRACE(each.what);
		std::vector<bankWriter::Sound> sounds = {makeSound(1000), makeSound(1000), makeSound(1000), makeSound(1000)};
		const std::uint32_t ids[] = {100, 150, 7100, each.id};
		// The newcomer has the lowest priority of all, yet the rule that stops the least important
		// sound takes number 1: a sound doesn't count among its own victims.
		const int priorities[] = {5, 2, 9, 0};
		// The tones are equally loud, so the quietest sound is found by its volume, here number 2
		// with 0.7.
		const float volumes[] = {0.9f, 0.8f, 0.7f, 1};
		for (std::size_t i = 0; i < 4; ++i) {
			sounds[i].id = ids[i];
			sounds[i].priority = priorities[i];
			sounds[i].volume = volumes[i];
		}
		// Only the last sound carries rules; the first three start unhindered. Attributes cut to
		// 20 bytes end inside the first command, and the sound then plays although that command
		// would refuse it.
		sounds[3].attributes = each.attributes;
		Crowd crowd(sounds);
		for (int i = 0; i < 4; ++i)
			crowd.start(i);
		EXPECT_EQ(crowd.getLeft(), each.left);
	}
}

TEST(Rules, lowerTheOthersAndFadeIn)
{
	std::vector<bankWriter::Sound> sounds = {makeSound(1000), makeSound(1000)};
	// The low byte is the goal in per cent, the bits above it the time in ms: 160 * 256 + 50 =
	// 41010.
	constexpr int halfInAWhile = 160 << 8 | 50;
	sounds[1].attributes = makeAttributes(16, {.decision = 1, .action = 7, .value = 160, .parameter = halfInAWhile});
	Crowd crowd(sounds);
	const SoundHandle first = crowd.start(0, 8), stranger = crowd.start(0, 9);
	const SoundHandle second = crowd.start(1, 8); // the first one's kin, by the program's own id
	// With the two steps in start() this makes 80 of 160 ms. The first sound is halfway from 1 to
	// 0.5, the second halfway from 0 to 1, and the stranger with another external id is untouched.
	crowd.step(3);
	EXPECT_FLOAT_EQ(SdSoundSystem_SoundCtrl_GetVolume(first), 0.75f);
	EXPECT_FLOAT_EQ(SdSoundSystem_SoundCtrl_GetVolume(second), 0.5f);
	EXPECT_FLOAT_EQ(SdSoundSystem_SoundCtrl_GetVolume(stranger), 1);
}

TEST(Layout, soundsFadeWithTheirDistance)
{
	std::vector<bankWriter::Sound> sounds = {makeSound(16384)};
	sounds[0].innerRange = 10;
	sounds[0].outerRange = 30;
	std::string bytes = writeBank(sounds);
	SteppedSound library;
	const SoundHandle sound = SdSoundSystem_CreateLayoutSound(SdSoundSystem_AddData(bytes.data()), 0);
	SdSoundSystem_SoundCtrl_Start(sound, 0);
	const struct {
		float x, z, volume;
		int side; // the louder one
	} cases[] = {{0, 5, 1, 0}, {0, 20, 0.5f, 0}, {0, 40, 0, 0}, {20, 0, 0.5f, 1}, {-20, 0, 0.5f, -1}};
	for (const auto& each : cases) {
		SdSoundSystem_SoundCtrl_SetPosition(sound, each.x, 0, each.z);
		// More than the two buffers in flight, so the last samples belong to the new position.
		library.step(4);
		EXPECT_FLOAT_EQ(SdSoundSystem_SoundCtrl_GetVolume(sound), each.volume);
		const int left = library.getSamples()[library.getSamples().size() - 2], right = library.getSamples().back();
		// Gives 1 if the right side is louder, -1 for the left and 0 if both are the same.
		EXPECT_EQ((right > left) - (right < left), each.side) << each.x;
	}

	// The listener goes to the sound and looks along the x axis.
	SdSoundSystem_Layout_SetCoordinateType(1);
	// The sound is still at x = -20 from the last case, so its distance is now 0.
	SdSoundSystem_Layout_SetListener(-20, 0, 0, 1, 0, 0, 0, 1, 0);
	library.step();
	EXPECT_FLOAT_EQ(SdSoundSystem_SoundCtrl_GetVolume(sound), 1);
	const auto turned = ZORV::LayoutManager::GetListenerMatrix();
	// The third row gives the depth in front of the listener. Looking along x from -20, that is x
	// + 20.
	EXPECT_EQ(turned[2], (std::array<float, 4>{1, 0, 0, 20}));
	SdSoundSystem_Layout_SetListenerRotation(0, 0, 0, 0, 0, 0);
	library.step();
	EXPECT_EQ(ZORV::LayoutManager::GetListenerMatrix()[2], (std::array<float, 4>{0, 0, 1, 0}));
	SdSoundSystem_Layout_SetCoordinateType(0);
}

TEST(DriverConfig, readsCategories)
{
	LogCatcher log;
	const struct {
		const char* text;
		std::vector<int> mostSounds;
	} cases[] = {
	    {"", {}},
	    {"category 7 4\r\n  CATEGORY 9 0\nMAX_AT9 3\n\nCATEGORY 1 2x\nEND\nCATEGORY 1 1", {4, 0, 2}},
	    {"CATEGORY 1 4\nsomething else\nCATEGORY 2 4", {4}},
	    {"CATEGORY\nCATEGORY 1", {0, 0}},
	};
	// The second text shows most of the rules: capitals don't matter, the number after the keyword
	// is ignored and the order counts, other MAX_AT9-like lines are passed over, 2x is read as 2,
	// and END closes the text. In the third an unknown line ends the reading, and in the fourth
	// missing numbers are 0.
	for (const auto& each : cases) {
		ZORV::DriverConfig config;
		EXPECT_EQ(config.Analyse(each.text), 0);
		ASSERT_EQ(config.getCategoryCount(), int(each.mostSounds.size())) << each.text;
		for (int i = 0; i < config.getCategoryCount(); ++i)
			EXPECT_EQ(config.GetCategoryParam(i), each.mostSounds[std::size_t(i)]);
		// An index just past the end gives 0.
		EXPECT_EQ(config.GetCategoryParam(config.getCategoryCount()), 0);
	}
	// Eight categories are kept; the ninth is dropped with a message.
	std::string nine;
	for (int i = 0; i < 9; ++i)
		nine += "CATEGORY 1 1\n";
	ZORV::DriverConfig config;
	config.Analyse(nine);
	EXPECT_EQ(config.getCategoryCount(), 8);
	EXPECT_TRUE(log.has("too much Categories Appended!!!"));
}

TEST(VolumeConfig, isReadAskedAndWrittenBack)
{
	ASSERT_EQ(VolumeConfigSystem::Initialize(4, 4), 0);
	EXPECT_EQ(VolumeConfigSystem::GetDataSize(), 0u);
	ASSERT_EQ(
	    VolumeConfigSystem::Load(
	        ";bus master 0.8\n\n;BUS BGM 0.5\nMUSIC1 1.0\n;BUS BG 9\n\t MUSIC2 0.25\n;BUS SE 0.75\nHIT 1\n;END\n"),
	    0);
	// Names match by their beginning and without regard to capitals, so b finds BGM. For the same
	// reason the line BUS BG 9 makes no new bus and leaves the 0.5 as it is, and MUSIC2 still
	// belongs to BGM.
	EXPECT_FLOAT_EQ(VolumeConfigSystem::GetMasterVolume(), 0.8f);
	EXPECT_FLOAT_EQ(VolumeConfigSystem::GetBusVolume("b"), 0.5f);
	// Label times bus, 0.25 * 0.5; the master volume isn't included.
	EXPECT_FLOAT_EQ(VolumeConfigSystem::GetVolume("MUSIC2"), 0.125f);
	EXPECT_FLOAT_EQ(VolumeConfigSystem::GetLabelVolume("none"), 1);
	EXPECT_EQ(VolumeConfigSystem::SetBusVolume("none", 0), -1);
	EXPECT_EQ(VolumeConfigSystem::SetBusVolume("SE", 1), 0);
	EXPECT_EQ(VolumeConfigSystem::SetLabelVolume("hit", 0.5f), 0);

	// Filled with x so that a byte left unwritten, or a missing end of the string, shows up in the
	// comparison.
	std::string text(VolumeConfigSystem::GetDataSize(), 'x');
	EXPECT_EQ(VolumeConfigSystem::GetData(text.data()), 0);
	EXPECT_STREQ(text.c_str(), ";BUS MASTER 0.800000\n\n;BUS BGM 0.500000\nMUSIC1 1.000000\nMUSIC2 0.250000\n\n"
	                           ";BUS SE 1.000000\nHIT 0.500000\n\n;END");
	EXPECT_EQ(VolumeConfigSystem::Load(text.c_str()), 0);

	// In turn: a label before any bus, a bus without a name, a master, a bus and a label without a
	// volume, no end, and one bus too many, as the master takes one of the four places.
	for (const char* broken : {"MUSIC1 1\n;END", ";BUS\n;END", ";BUS MASTER\n;END", ";BUS A\n;END", ";BUS A 1\nB\n;END",
	                           ";BUS A 1", ";BUS A 1\n;BUS B 1\n;BUS C 1\n;BUS D 1\n;END"})
		EXPECT_EQ(VolumeConfigSystem::Load(broken), -1) << broken;
	VolumeConfigSystem::Release();
	EXPECT_EQ(VolumeConfigSystem::GetMasterVolume(), 1);
}
