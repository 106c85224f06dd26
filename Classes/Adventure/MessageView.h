// The speaker's name and his words in a talk, and the sign that asks for a tap once they stand whole.
#pragma once

#include "Classes/Adventure/AdventureParts.h"
#include "Classes/Adventure/adventureMessageLabelSprite.h"

namespace engine {
class TextWidget;
}
class AnimeLoader;

class MessageView : public AdventureParts {
public:
	static Ref<MessageView> create();
	MessageView();
	~MessageView() override;
	bool init();

	/// Its own name label looks like this one, and stands there.
	void takeNameLook(const TextWidget& label, Point place);
	/// The name goes into the layout's label; the words take the place and look of the other, which is hidden.
	void initByKamostudioParts(TextWidget& name, TextWidget& message);

	/// For the owner to hang up; hidden until the first `start`.
	Node* getViewNode() const { return view_; }
	adventureMessageLabelSprite& getLabel() const { return *label_; }
	void setViewStartPos(Point topLeft) { label_->setViewStartPos(topLeft); }
	void setViewMessageWakuSize(Size size) { label_->setViewMessageWakuSize(size); }
	void setTouchIconPos(Point place) { touchIcon_->setPosition(place); }
	/// Until the next words have been uncovered.
	void setAbsTalkIconVisible(bool visible) { touchIcon_->setVisible(visible); }

	void setMessage(std::string_view text, std::string_view name);

	void start() override;
	bool update() override;
	void skip() override;

private:
	Ref<Node> view_, touchIcon_;
	Ref<AnimeLoader> touchIconFile_;
	Ref<adventureMessageLabelSprite> label_;
	Ref<Label> ownName_;
	Weak<TextWidget> layoutName_;
	bool wasFinished_ = false;
};
