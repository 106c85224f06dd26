// Former name of DeviceTest.h.
#pragma once

#include "tests/device/DeviceTest.h"
