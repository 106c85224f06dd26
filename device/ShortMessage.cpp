/*
 * Shows one text at a time over the scene for three seconds of the stage's time and fades it out
 * at the end. show first ends the former message, then makes a new one if a stage is open; draw
 * watches the time and ends the message itself.
 */
#include "device/ShortMessage.h"

#include "engine/scene/Stage.h"

namespace device {

std::unique_ptr<ShortMessage>& ShortMessage::shown()
{
	// Never destroyed, so no message is torn down among the statics at exit.
	static auto& message = *new std::unique_ptr<ShortMessage>;
	return message;
}

void ShortMessage::show(const std::string& text)
{
	stop();
	if (engine::Stage::isOpen())
		shown().reset(new ShortMessage(text));
}

std::string ShortMessage::getShown()
{
	return shown() ? shown()->text_ : "";
}

void ShortMessage::stop()
{
	shown().reset();
}

ShortMessage::ShortMessage(const std::string& text)
    : Overlay(shortMessage), text_(text),
      letters_(engine::Typeset::create(text, {.size = 22, .align = engine::Align::center})),
      end_(engine::Stage::get().getSeconds() + 3)
{}

void ShortMessage::draw(engine::Canvas& canvas)
{
	constexpr float foot = 130, margin = 18, fadeSeconds = 0.4f; // above the footer

	const engine::Stage& stage = engine::Stage::get();
	const auto left = float(end_ - stage.getSeconds());
	// This deletes the object, so none of its members may be touched afterwards.
	if (left <= 0)
		return stop(); // and with it this message
	// Full until 0.4 seconds are left; at 0.1 it is 0.1 / 0.4 = 0.25.
	const float strength = std::min(left / fadeSeconds, 1.f);
	const engine::Size size = letters_->getSize();
	const engine::Point corner{std::round((stage.getDesignSize().width - size.width) / 2), foot};
	canvas.fillRect({corner.x - margin, corner.y - margin, size.width + 2 * margin, size.height + 2 * margin},
	                {0, 0, 0, 0.8f * strength});
	canvas.setTransform(canvas.getTransform() * engine::Transform{1, 0, 0, 1, corner.x, corner.y});
	letters_->draw(canvas, {255, 255, 255}, std::uint8_t(255 * strength));
}

} // namespace device
