// One text of the ticker: it slides in from the right, stands, and leaves to the left, seen only inside a rectangle.
#pragma once

#include "engine/scene/Label.h"
#include "util/Game.h"

class clippingLabel final : public Node {
public:
	/// `onEnd` is called each time a text has left.
	static Ref<clippingLabel> create(Callback<> onEnd);

	/// The middle of the rectangle, in the parent's space; there the text stands.
	void setClippingPosition(Point middle) { middle_ = middle; }
	void setClippingSize(Size size) { size_ = size; }

	void setString(std::string_view text) { label_->setText(text); }
	void setLabelMoveStart();

	void visit(Canvas& canvas) override;

private:
	void setLabelMoveEnd();

	Ref<Label> label_;
	Point middle_;
	Size size_;
	Callback<> onEnd_;
};
