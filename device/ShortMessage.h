// A few words near the foot of the screen, which go by themselves, as a phone's own system shows them.
#pragma once

#include "device/Overlay.h"
#include "engine/graphics/Typeset.h"

#include <memory>

namespace device {

class ShortMessage final : public Overlay {
public:
	/// Takes the place of the one before. Without a stage there is nobody to read it.
	static void show(const std::string& text);
	/// The one that shows; "" for none.
	static std::string getShown();
	static void stop();

private:
	explicit ShortMessage(const std::string& text);
	void draw(engine::Canvas& canvas) override;

	static std::unique_ptr<ShortMessage>& shown();

	const std::string text_;
	const engine::Ref<engine::Typeset> letters_;
	const double end_; // the stage's time
};

} // namespace device
