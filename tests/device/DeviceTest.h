// A data folder of its own for each test, and a fresh desktop.
#pragma once

#include "device/Bridge.h"
#include "device/Desktop.h"
#include "device/Folders.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace device {

class DeviceTest : public testing::Test {
protected:
	DeviceTest()
	{
		std::filesystem::remove_all(folder);
		folders::setData(folder);
	}
	~DeviceTest() override
	{
		Desktop::get().reset();
		bridge::restoreDesktop();
		folders::setData("");
		std::filesystem::remove_all(folder);
	}

	const std::string folder = testing::TempDir() + "velmora-device-" + std::to_string(::getpid());
	static constexpr char data[] = "tests/device/data/";
};

} // namespace device
