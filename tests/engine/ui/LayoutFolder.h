// What the tests of widgets share: a folder with pictures and layouts of a test's own.
#pragma once

#include "engine/storage/Files.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Robot.h"
#include "engine/ui/Widgets.h"
#include "tests/engine/storage/TemporaryFolder.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace engine {

class LayoutFolder {
public:
	~LayoutFolder()
	{
		layouts::purge();
		textures::dropAll();
		frames::dropAll();
	}

	std::string operator/(const std::string& name) const { return folder_ / name; }

	void write(const std::string& name, std::string_view bytes) const
	{
		EXPECT_TRUE(files::write(folder_ / name, bytes));
	}

	/// A plain picture with a dark edge.
	void addPicture(const std::string& name, int width, int height, Color color) const
	{
		Image image(width, height);
		for (int y = 0; y < height; ++y)
			for (int x = 0; x < width; ++x) {
				const bool edge = x < 2 || y < 2 || x >= width - 2 || y >= height - 2;
				const int part = edge ? 2 : 1;
				image.getRow(y)[x] = {std::uint8_t(color.r / part), std::uint8_t(color.g / part),
				                      std::uint8_t(color.b / part), 255};
			}
		EXPECT_TRUE(image.savePng(folder_ / name));
	}

	/// Writes a layout in the short form as JSON and answers its path.
	std::string add(const std::string& name, std::string_view source) const
	{
		std::vector<std::string> errors;
		const std::optional<std::string> json = layouts::fromSource(source, errors);
		EXPECT_THAT(errors, testing::IsEmpty());
		write(name, json.value_or(""));
		return folder_ / name;
	}

	Ref<Widget> load(std::string_view source, const std::string& name = "test.ExportJson") const
	{
		layouts::purge();
		return layouts::load(add(name, source));
	}

private:
	TemporaryFolder folder_;
};

/// A group with that widget in it.
inline Ref<LayoutGroup> group(Ref<Widget> widget)
{
	const Ref<LayoutGroup> group = LayoutGroup::create();
	group->addWidget(std::move(widget));
	return group;
}

} // namespace engine
