// The guild's busiest screens, every frame drawn by the software renderer: the main thread's time against a frame's.
#include "Classes/WithFooterScene/Common/Camp/UnitAvatarFieldLayer.h"
#include "Classes/WithFooterScene/Common/Chat/ChatAPIManager.h"
#include "engine/ui/TableView.h"
#include "tour/SocialSteps.h"

#include <ctime>

// Walks through the game to a guild's screen and then to its chat, and times 600 frames of each on
// the thread's own CPU clock. measure() runs a step and the walk's frame together, turns their
// seconds into shares of a frame and prints the median and the slow end. The chat has to be filled
// before it is opened and scrolled.
static double getThreadSeconds()
{
	timespec time{};
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
	return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

static void measure(Walk& walk, const char* what, const std::function<void()>& eachFrame)
{
	static constexpr std::size_t frames = 600;
	// Every frame has to be drawn while measuring; the walk in between draws only one in 30.
	walk.drawsEvery = 1;
	std::vector<double> shares;
	while (shares.size() < frames) {
		const double start = getThreadSeconds();
		eachFrame();
		walk.frames();
		// Seconds times frames a second: 1 is a whole frame's time.
		shares.push_back((getThreadSeconds() - start) * Stage::framesASecond);
	}
	std::ranges::sort(shares);
	// Of 600 sorted shares, index 594 is the sixth slowest.
	std::printf("%-32s %.2f of a frame; the slowest hundredth %.2f\n", what, shares[frames / 2],
	            shares[frames * 99 / 100]);
	walk.drawsEvery = 30;
}

int main()
{
	static constexpr int messages = 200;
	static constexpr float pointsAFrame = 40;

	Walk walk;
	walk.beginAtHome();
	openFromMenu(walk, "btn_guildmenu", FooterPageID::guildTop);
	walk.see<UnitAvatarFieldLayer>().addAvatar(GuildData::getCurrent()); // twice the sample is more than a full guild
	walk.seconds(4);
	measure(walk, "a full guild walking", [] {});

	ChatAPIManager& chat = ChatAPIManager::getInstance();
	for (int i = chat.getMessageCount(); i < messages; ++i)
		chat.requestSendMessage(format("%d番目の伝令です。今夜の合戦は二十時から、遅れずに集まってください。", i));
	walk.onFrame = [&] { chat.onUpdate(4); }; // posts keep their distance
	walk.until([&] { return chat.getMessageCount() >= messages; }, "all messages", 120);
	// Otherwise the chat's update would also run in the measured frames.
	walk.onFrame = nullptr;
	scrollTo(walk, "btn_see");
	walk.tap("btn_see");
	TableView& table = walk.see<TableView>();
	measure(walk, "a chat of 200 being scrolled", [&] { table.setOffset(table.getOffset() + pointsAFrame); });
}
