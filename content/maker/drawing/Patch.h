// A four-sided piece of cloth or plates that hangs and bulges: (0, 0) is its upper left corner, (1, 1) its lower right.
#pragma once

#include "content/maker/drawing/Shape.h"

namespace content {

struct Patch {
	Vec topLeft, topRight, bottomRight, bottomLeft;
	double sag = 0;   ///< how far the middle of each row hangs below its ends
	double bulge = 0; ///< how far the middle of each side stands out

	Vec at(double u, double v) const;
	/// The part between two rows and two columns.
	Shape band(double top, double bottom, double left = 0, double right = 1) const;
	/// A line down the patch or across it.
	Shape down(double u, double from = 0, double to = 1) const;
	Shape across(double v, double from = 0, double to = 1) const;
};

} // namespace content
