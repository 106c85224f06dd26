// What the two versions of litehtml that systems have do each in its own way. One file for each offers the same names;
// once no system has 0.6 any more, its file can go.
//
//   PageContainer      what the library asks, as 0.9 asks it
//   TimedTag           an element that looks at the clock while it is set
//   parsePage          the page in its starting look (see PageStyle.h)
//   getChildren, getDisplay
//   getPlace           where an element stands, with its border
#pragma once

#if __has_include(<litehtml/render_item.h>)
#include "device/PageElements09.h"
#else
#include "device/PageElements06.h"
#endif
