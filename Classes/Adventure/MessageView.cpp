/*
 * Joins the speaker's name, the words and the tap sign under one node. `setMessage` fills in a
 * step, `start` shows the node and begins, and each `update` uncovers the label a little further
 * until it reports that all is shown. The name goes to the layout's label if one was given, else
 * to an own one.
 */
#include "Classes/Adventure/MessageView.h"

#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "engine/armature/Armature.h"
#include "engine/ui/Widgets.h"

Ref<MessageView> MessageView::create()
{
	return make<MessageView>();
}

MessageView::MessageView() = default;
MessageView::~MessageView() = default;

bool MessageView::init()
{
	static constexpr int touchIconTag = 1001;
	static constexpr float nameSize = 24;

	view_ = Node::create();
	view_->setVisible(false);
	ownName_ = Label::create("", adventureMessageLabelSprite::font, nameSize);
	view_->addChild(ownName_);
	label_ = make<adventureMessageLabelSprite>();
	view_->addChild(label_);

	touchIconFile_ = AnimeLoader::create(getAnimeFile("icon_touch_screen"));
	const Ref<Armature> icon = touchIconFile_->createArmature();
	icon->play("Animation1", Armature::Loop::yes);
	icon->setPosition(320, 24);
	icon->setVisible(false);
	view_->addChild(icon, 0, touchIconTag);
	touchIcon_ = icon;
	return true;
}

void MessageView::takeNameLook(const TextWidget& label, Point place)
{
	ownName_->setPosition(place);
	ownName_->setColor(label.getColor());
	ownName_->setAnchorPoint(label.getAnchorPoint());
	ownName_->setFontSize(label.getFontSize());
}

void MessageView::initByKamostudioParts(TextWidget& name, TextWidget& message)
{
	layoutName_ = &name;
	name.setText("");
	label_->setTextColor(message.getColor());
	label_->setFontSize(0, message.getFontSize());
	label_->setViewStartPos(message.getPosition());
	message.setVisible(false);
}

void MessageView::setMessage(std::string_view text, std::string_view name)
{
	const std::string speaker = replaceDataBaseString(std::string(name));
	// Held weakly, so the own label takes over when the layout is gone.
	if (layoutName_)
		layoutName_->setText(speaker);
	else
		ownName_->setText(speaker);
	label_->setString(text);
}

void MessageView::start()
{
	view_->setVisible(true);
	isBusy_ = true;
}

bool MessageView::update()
{
	if (isBusy_)
		isBusy_ = label_->advance();
	// Acts only on a change, so an icon hidden by `setAbsTalkIconVisible` stays hidden while the
	// label is still finished.
	if (label_->isFinished() != wasFinished_) {
		wasFinished_ = !wasFinished_;
		LOG_DEBUG("MessageView::update() %d", wasFinished_);
		touchIcon_->setVisible(wasFinished_);
	}
	return isBusy_;
}

void MessageView::skip()
{
	// The busy state stays until the next `update`, which then shows the tap sign.
	if (isBusy_)
		label_->skip();
}
