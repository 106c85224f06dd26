/*
 * Plays short films on a hidden stage and checks what is seen, what is heard and what the client
 * is told. The film moves on as the stage runs its frames, and its end reaches results through
 * ndkFinishMovie: 1 for a film that played or was skipped, 0 for one that can't be played. The
 * last tests leave the stage's frames out and ask a FilmReader directly, moving it forward in time
 * with goTo, which answers false once there is nothing more to show.
 */
#include "tests/device/DeviceTest.h"

#include "device/FilmReader.h"
#include "device/Movie.h"
#include "engine/base/Log.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Files.h"

namespace device {

class MovieTest : public DeviceTest {
protected:
	MovieTest()
	{
		stage->replaceScene(engine::Scene::create());
		stage->runFrame();
		client::ndkFinishMovie.set([this](int result) { results.push_back(result); });
	}
	~MovieTest() override
	{
		// Stopped while the stage still lives, since members go only after this body. The handler
		// refers to this object and has to go too.
		Movie::stop();
		client::ndkFinishMovie.set(nullptr);
	}

	/// Frames until the end is heard.
	int runToEnd()
	{
		int frames = 0;
		// The limit turns a film that never ends into a failed test instead of a hang.
		for (; results.empty() && frames < 200; ++frames)
			stage->runFrame();
		return frames;
	}

	const std::unique_ptr<engine::Stage> stage = engine::Stage::open(engine::Stage::hidden());
	const std::string film = std::string(data) + "film.mp4"; // 1.2 s, 320 x 180
	std::vector<int> results;
};

TEST_F(MovieTest, PlaysToItsEndAndSaysSoOnce)
{
	manager::playOpeningMovie(film);
	EXPECT_TRUE(results.empty());
	stage->runFrames(10);

	// Whole and in the middle of the screen, between black bars.
	const engine::Image picture = stage->capture();
	// The film is 320 x 180 and fills the width of 640, so it is 360 high and reaches from 300 to
	// 660. Rows 290 and 670 lie just outside.
	EXPECT_EQ(picture.at(320, 290), (engine::Image::Pixel{0, 0, 0, 255}));
	EXPECT_EQ(picture.at(320, 670), (engine::Image::Pixel{0, 0, 0, 255}));
	EXPECT_GT(picture.at(20, 500).r, 200);  // red at the left …
	EXPECT_GT(picture.at(620, 400).b, 200); // … cyan at the right

	const int frames = 10 + runToEnd();
	// At 30 frames a second 1.2 s are 36 frames.
	EXPECT_GE(frames, 35);
	EXPECT_LE(frames, 45); // the pictures may wait for the sound
	// More frames after the end, so that a second report would be noticed.
	stage->runFrames(10);
	EXPECT_EQ(results, std::vector{1});
	EXPECT_FALSE(Movie::isPlaying());
	EXPECT_EQ(stage->capture().at(20, 500).r, 0);
}

TEST_F(MovieTest, CanBeSkippedAndPlayedAgain)
{
	manager::playOpeningMovie(film);
	stage->runFrames(3);
	manager::skipOpeningMovie();
	manager::skipOpeningMovie();
	// A skip doesn't call the client from within; the news comes with a later frame.
	EXPECT_TRUE(results.empty());
	EXPECT_LE(runToEnd(), 3);
	// Nothing plays any more, so this must not report a second end.
	manager::skipOpeningMovie();
	stage->runFrames(5);
	EXPECT_EQ(results, std::vector{1});

	results.clear();
	client::ndkFinishMovie.set([this](int result) {
		results.push_back(result);
		// Only the first end starts the film again, or it would go on for ever.
		if (results.size() == 1)
			manager::playOpeningMovie(film); // from inside the news of the first one's end
	});
	manager::playOpeningMovie(film);
	manager::skipOpeningMovie();
	runToEnd();
	stage->runFrames(5);
	// Clearing up after the first film must not stop the one begun in its handler.
	EXPECT_TRUE(Movie::isPlaying());
	EXPECT_EQ(results, std::vector{1});
}

TEST_F(MovieTest, AnswersZeroForWhatCannotBePlayed)
{
	const std::string bytes = *engine::files::read(film);
	engine::files::write(folder + "/cut.mp4", bytes.substr(0, 300));
	// A playlist under a film's name that points to a good film. It must be refused and not
	// followed.
	engine::files::write(folder + "/list.mp4", "#EXTM3U\n#EXTINF:1,\n" + film + "\n");
	engine::files::write(folder + "/empty.mp4", "");
	for (const std::string& path : {folder + "/missing.mp4", folder + "/cut.mp4", folder + "/list.mp4",
	                                folder + "/empty.mp4", std::string("http://127.0.0.1:1/film.mp4"), std::string()}) {
		const engine::LogCatcher log;
		results.clear();
		manager::playOpeningMovie(path);
		// Failure too is told with a later frame and never from inside the call, so the game sees
		// the same order either way.
		EXPECT_TRUE(results.empty());
		stage->runFrames(4);
		EXPECT_EQ(results, std::vector{0}) << path;
		EXPECT_EQ(log.getLines().size(), 1u);
	}
}

TEST_F(MovieTest, PlaysABrokenFilmAsFarAsItGoes)
{
	std::string bytes = *engine::files::read(film);
	// The first half stays whole so that the film can be opened. After it each seventh byte is
	// overwritten, and the end still counts as played.
	for (std::size_t i = bytes.size() / 2; i < bytes.size(); i += 7)
		bytes[i] = char(i);
	engine::files::write(folder + "/broken.mp4", bytes);
	manager::playOpeningMovie(folder + "/broken.mp4");
	EXPECT_LT(runToEnd(), 200);
	EXPECT_EQ(results, std::vector{1});
}

TEST_F(MovieTest, EndsAFilmWithTooManyPictures)
{
	const std::unique_ptr<FilmReader> reader = FilmReader::open(std::string(data) + "crowded.mp4");
	ASSERT_TRUE(reader); // 2048 x 2048, 1000 pictures a second, 0.2 s
	EXPECT_TRUE(reader->goTo(0.01));
	const engine::LogCatcher log;
	// Some 140 pictures lie between 0.01 s and 0.15 s. The reader gives up on so many in one step
	// and ends the film.
	EXPECT_FALSE(reader->goTo(0.15));
	EXPECT_TRUE(log.has("too many pictures"));
}

TEST_F(MovieTest, ShowsTheLastPictureToItsEnd)
{
	const std::unique_ptr<FilmReader> reader = FilmReader::open(std::string(data) + "stills.mp4");
	ASSERT_TRUE(reader); // two pictures of 2 s
	// The last picture starts at 2 s and no other follows, yet it has to stay until 4 s.
	EXPECT_TRUE(reader->goTo(3.9));
	EXPECT_FALSE(reader->goTo(4.1));
}

TEST_F(MovieTest, ReadsPicturesAndSound)
{
	const std::unique_ptr<FilmReader> reader = FilmReader::open(film);
	ASSERT_TRUE(reader);
	EXPECT_EQ(reader->getSize(), (engine::Size{320, 180}));
	EXPECT_EQ(reader->getSoundChannels(), 2);
	EXPECT_EQ(reader->getSoundRate(), 44100);
	std::size_t samples = 0;
	float loudest = 0;
	double seconds = 0;
	// Sound is taken after each step of 0.1 s. The limit of 5 s stops the loop if the film doesn't
	// end.
	for (; reader->goTo(seconds) && seconds < 5; seconds += 0.1)
		for (const float sample : reader->takeSound()) {
			loudest = std::max(loudest, std::abs(sample));
			++samples;
		}
	for (const int width : {24, 320, 360, 1080}) // no multiples of the scaler's blocks
		EXPECT_EQ(reader->getPicture(width, 180).getWidth(), width);
	EXPECT_NEAR(seconds, 1.2, 0.15);
	// The samples of both channels come in one row, so 1.2 s are about 1.2 * 44100 * 2 = 105840 of
	// them.
	EXPECT_NEAR(double(samples) / 2 / 44100, 1.2, 0.1);
	EXPECT_GT(loudest, 0.05f);
	EXPECT_LE(loudest, 1.01f);
}

} // namespace device
