/*
 * Covers the scene in black, with either a looping animation or a label whose dots a timer
 * rewrites. Nobody needs to hold the layer: it is found again by its type among the direct
 * children of the running scene, so showing and removing must meet the same scene.
 */
#include "Classes/WithFooterScene/Etc/InfoProgressLayer.h"

#include "Classes/kamostudioUtil/Shows.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/armature/Armature.h"
#include "engine/scene/Stage.h"

Ref<InfoProgressLayer> InfoProgressLayer::create(std::string_view text, int style)
{
	return make<InfoProgressLayer>(text, style);
}

bool InfoProgressLayer::init(std::string_view text, int style)
{
	static constexpr float secondsADot = 0.7f;

	addChild(ColorLayer::create({0, 0, 0}));
	if (style == animation) {
		const Ref<Armature> loading = shows::createPlain("loading_anime");
		loading->setPosition(0, 480); // it is made for the foot of the screen, where the news have a bar
		loading->play("01_loop");
		addChild(loading);
	} else {
		text_ = text;
		const Ref<Label> label = Label::create(text, "Courier New", 50);
		label->setAnchorPoint(0, 0.5f);
		label->setPosition(160, 480);
		addChild(label);
		label_ = label;
		schedule({this, &InfoProgressLayer::addDot}, secondsADot);
	}
	return true;
}

void InfoProgressLayer::addDot(float)
{
	static constexpr int mostDots = 3;
	// Goes 0, 1, 2, 3 and back to 0: the bare text returns every 2.8 seconds.
	dotCount_ = dotCount_ == mostDots ? 0 : dotCount_ + 1;
	// Starts from the stored text, as dots added to the label's own text would pile up.
	std::string text = text_;
	for (int i = 0; i < dotCount_; ++i)
		text += "・";
	label_->setText(text);
}

void InfoProgressLayer::show()
{
	ui::addToScene(this);
}

void InfoProgressLayer::removeCurrentProgress()
{
	// One call takes away one layer; two that were shown need two calls.
	for (const Ref<Node>& node : Stage::get().getRunningScene()->getChildren())
		if (is<InfoProgressLayer>(node))
			return node->removeFromParent();
}
