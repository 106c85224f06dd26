// What the tests of the toolkit share: a download folder of the test's own, an open stage, and small files to load.
#pragma once

#include "engine/armature/ArmatureData.h"
#include "engine/base/Notices.h"
#include "engine/graphics/Frame.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Files.h"
#include "engine/ui/Layouts.h"
#include "tests/device/DeviceTest.h"
#include "tests/engine/base/Patience.h"
#include "util/Game.h"

#include <gmock/gmock.h>

class ToolkitTest : public device::DeviceTest {
protected:
	static void SetUpTestSuite() { stage = Stage::open(Stage::hidden()); }
	static void TearDownTestSuite() { stage = nullptr; }

	ToolkitTest()
	{
		forgetFiles(); // of other tests, which may have used the same paths
		stage->replaceScene(scene);
		stage->runFrame();
	}
	~ToolkitTest() override
	{
		scene->removeAllChildren();
		stage->runFrame();
		forgetFiles();
	}
	static void forgetFiles()
	{
		layouts::purge();
		armatures::dropAll();
		textures::dropAll();
		frames::dropAll();
	}

	/// Below the download folder; answers the full path.
	std::string write(const std::string& name, std::string_view bytes) const
	{
		std::string path = root + name;
		EXPECT_TRUE(files::write(path, bytes));
		return path;
	}
	std::string writePicture(const std::string& name, int width, int height) const
	{
		EXPECT_TRUE(files::makeFolder(std::filesystem::path(root + name).parent_path().string()));
		EXPECT_TRUE(Image(width, height).savePng(root + name));
		return root + name;
	}
	/// An armature named like its file, with one bone "body" and the movement "anim1".
	std::string writeArmature(const std::string& folder, const std::string& name, const std::string& keys = "[]") const
	{
		return write(folder + name + "/" + name + ".ExportJson",
		             R"({"armatures": [{"name": ")" + name +
		                 R"(", "bones": [{"name": "body"}], "movements": [{"name": "anim1", "length": 200, "loop": true,
		                     "keys": {"body": )" +
		                 keys + "}}]}]}");
	}
	Ref<Widget> loadLayout(std::string_view source) const
	{
		std::vector<std::string> errors;
		const auto json = layouts::fromSource(source, errors);
		EXPECT_THAT(errors, testing::IsEmpty());
		layouts::purge();
		return layouts::load(write("test.ExportJson", json.value_or("")));
	}

	/// Runs frames until something has come from another thread.
	template <class Test>
	static bool until(Test test)
	{
		for (const Patience patience; patience && !test();) {
			stage->runFrame();
			usleep(1000);
		}
		return test();
	}

	static inline std::unique_ptr<Stage> stage;
	const Ref<Scene> scene = Scene::create();
	const std::string root = device::folders::getDownload() + "/";
};

/// Writes down the notices that it hears.
class Listener : public Object {
public:
	void listen(const std::vector<std::string>& names)
	{
		for (std::size_t i = 0; i < names.size(); ++i)
			notices::observe(names[i], {this, std::array{&Listener::hear<0>, &Listener::hear<1>, &Listener::hear<2>,
			                                             &Listener::hear<3>, &Listener::hear<4>}[i]});
	}

	/// The places of the names in the list, in the order in which they came: "02".
	std::string heard;
	Ref<Object> object; // of the last one

private:
	template <int number>
	void hear(Object* posted)
	{
		heard += char('0' + number);
		object = posted;
	}
};
