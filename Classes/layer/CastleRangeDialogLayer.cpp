/*
 * Builds a dialog from one row of a constant table, looked up by the current range, and turns a
 * press into a notice. The row decides which button panel stays, which buttons are wired with
 * which range, and which message record is shown. The range travels as the number given to each
 * button and is read back from its tag on the press. The notice goes out before the dialog leaves
 * its parent.
 */
#include "Classes/layer/CastleRangeDialogLayer.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Notices.h"
#include "model/DataController.h"
#include "model/Records.h"
#include "util/comController.h"

/// What a current range offers: a panel of the layout, the ranges behind its buttons, and a message of the table.
struct CastleRangeDialogLayer::Choices {
	// Has the same value as notChosen, so no button can put the range back to notChosen: choose()
	// takes -1 as leaving things as they are.
	static constexpr int closes = -1;
	struct Choice {
		const char* button;
		int range;
	};

	int current;
	const char* panel;
	std::vector<Choice> buttons;
	int message;
};

// Gives a row of the static table, or null for a range that has none; init() then still adds the
// popup, but wires no button and sets no text.
const CastleRangeDialogLayer::Choices* CastleRangeDialogLayer::getChoices(int currentRange)
{
	static const Choices all[] = {
	    {onlyMe, "btn_type6", {{"btn_guild_2", guild}, {"btn_open_2", everyone}, {"btn_close_3", Choices::closes}}, 56},
	    {guild, "btn_type3", {{"btn_yes", everyone}, {"btn_no", Choices::closes}}, 57},
	    {everyone, "btn_type4", {{"btn_close", Choices::closes}}, 54},
	    {notChosen, "btn_type5", {{"btn_close_2", onlyMe}, {"btn_guild", guild}, {"btn_open", everyone}}, 51},
	};
	for (const Choices& choices : all)
		if (choices.current == currentRange)
			return &choices;
	return nullptr;
}

Ref<CastleRangeDialogLayer> CastleRangeDialogLayer::create(int currentRange)
{
	return make<CastleRangeDialogLayer>(currentRange);
}

bool CastleRangeDialogLayer::init(int currentRange)
{
	static constexpr int popupZ = 10000, popupTag = 1234;

	const Choices* const choices = getChoices(currentRange);
	kamostudioBasePopup::Names removed{"btn_type1", "btn_type2"}, shown;
	if (choices) {
		// For guild the row names btn_type3, so btn_type4, btn_type5 and btn_type6 join the
		// removed. The string_view makes this compare characters and not pointers.
		for (const char* const panel : {"btn_type3", "btn_type4", "btn_type5", "btn_type6"})
			if (panel != std::string_view(choices->panel))
				removed.push_back(panel);
		shown.push_back(choices->panel);
	}
	const Ref<PopupViewSpec> spec = PopupViewSpec::create();
	kamostudioBasePopup::setView(removed, shown, spec);

	const Ref<kamostudioBasePopup> popup = kamostudioBasePopup::create();
	popup->setDialogWithViewName(getLayoutFile("10_3_1_dialog"), spec);
	LayoutGroup* const group = popup->getLayoutGroup();
	if (choices) {
		for (const Choices::Choice& choice : choices->buttons)
			UIWidgetUtil::setButtonSelector(group, choice.button, {this, &CastleRangeDialogLayer::choose},
			                                choice.range);
		const Ref<Dictionary> record = DataController::getDialogMessageFromID(choices->message);
		UIWidgetUtil::setLabel(group, "txt_title", Records::getText(record, "title"));
		UIWidgetUtil::setLabel(group, "txt_dialog",
		                       comController::replaceKaiGyouString(Records::getText(record, "message")));
		UIWidgetUtil::setVisible(group, "txt_attention", false);
	}
	addChild(popup, popupZ, popupTag);
	return true;
}

void CastleRangeDialogLayer::show()
{
	ui::addToScene(this);
}

void CastleRangeDialogLayer::choose(Widget* button)
{
	if (button->getTag() != Choices::closes) {
		const Ref<Dictionary> choice = Dictionary::create();
		choice->set("range", button->getTag());
		notices::post("EVENT_CASTLE_DISCLOSURE_RANGE", choice);
	}
	removeFromParent();
}
