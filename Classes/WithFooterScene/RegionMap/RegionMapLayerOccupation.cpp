/*
 * Leads from a tapped castle through a chain of dialogs and server calls to the script that plays
 * the occupation. `askContributions` stores the castle in `selected_` and blocks the input; the
 * later steps work on that castle and leave the block in place. The reply opens either a plain
 * information dialog or the chain of confirmation, choice of points, last question and request.
 * Replies are read from the data pool, and `offerReload` may divert the chain to fetching the map
 * again. Cancelling, closing or a failed call ends in `releaseInput`, without which the map would
 * stay dead.
 */
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/RegionMap/RegionMapLayer.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/RegionMap/MapLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/PopupNotices.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Notices.h"
#include "model/MapData.h"
#include "model/Records.h"
#include "model/RegionMapData.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

// The buttons for points share the first notice and differ by tag; the back button has the second.
static const std::string pointNotice = getButtonNotice(1), backNotice = getButtonNotice(5);

void RegionMapLayer::show(const Ref<DialogLayer>& dialog, const Callback<>& otherwise)
{
	if (dialog)
		dialog->show();
	else
		otherwise();
}

// --- who has spent what ----------------------------------------------------------------------------------------------

void RegionMapLayer::askContributions(Place place)
{
	static constexpr int notNowMessage = 46;
	// Tested before the input is blocked, so this way out needs no release. Other guilds' maps can
	// be looked at regardless.
	if (isMyGuild() && getState()->getCanOccupy() < 1) {
		show(DialogLayer::createByDataID_Large(notNowMessage), {});
		return;
	}
	enableTouch(false);
	// Has to precede the call below, which reads the used points through `selected_`.
	selected_ = place;
	// A map that glides on could carry the view into another area behind the dialogs.
	mapView_->stopVelocity();
	const Callback<> success{this, &Self::onContributions}, error{this, &Self::releaseInput};
	if (isMyGuild())
		QVAPIHelper::callMapContributionList(place.area, place.castle, mapNumber_, int(getSelectedPoints().used),
		                                     success, error, -1);
	else
		QVAPIHelper::callMapOtherContributionList(guildID_, place.area, place.castle, success, error, -1);
}

void RegionMapLayer::onContributions()
{
	// True means that a dialog has taken over and will go on by itself, so the input stays
	// blocked.
	if (offerReload())
		return;
	// Only an unfilled castle of the player's guild can take points. Otherwise the same facts
	// appear in a dialog that can only be closed.
	if (isMyGuild() && !getSelectedPoints().isFull()) {
		confirmOccupy();
		return;
	}
	const Ref<DialogLayer> dialog = DialogLayer::createClose("統治情報確認", "", {this, &Self::releaseInput});
	dialog->setScrollText("必要統治ポイント：" + getSelectedPoints().makeNeedPointText() + "\n\n" +
	                      makeContributionText());
	dialog->show();
}

std::string RegionMapLayer::makeContributionText() const
{
	const Dictionary* const list =
	    dataPool().getDictionary(isMyGuild() ? "contribution_list" : "other_contribution_list");
	const auto getPart = [&](const char* key) {
		const std::string text = Records::getText(list, key);
		return text.empty() ? text : text + "\n";
	};

	// A finished text from the server replaces the list of members. If there is neither text nor
	// list, the result is empty and the texts before and after are dropped too.
	std::string middle = getPart("dialog_text");
	if (middle.empty()) {
		if (const Array* const members = comController::getDictParamArray(list, "member_used_point"))
			for (const auto each : *members) {
				const auto* const member = as<Dictionary>(each);
				middle += Records::getText(member, "name") + "  消費統治ポイント：" +
				          comController::addComma(comController::getDictParamLongLongInt(member, "map_used_point")) +
				          "P\n";
			}
		if (const std::int64_t ofFormer = comController::getDictParamLongLongInt(list, "other_used_point");
		    ofFormer > 0)
			middle += "脱退したギルド員" + comController::addComma(ofFormer) + "P\n";
		if (middle.empty())
			return {};
		// The heading is added last, because the test above has to see whether there were any
		// entries.
		middle = "[統治プレイヤー一覧]\n" + middle;
	}
	return comController::replaceKaiGyouString(getPart("dialog_before_text") + middle + getPart("dialog_after_text"));
}

std::string RegionMapLayer::getCastleName() const
{
	const Ref<RegionMapData> master = RegionMapData::createByID(selected_.area, selected_.castle);
	return master ? master->getCastleName() : "";
}

// --- how many points -------------------------------------------------------------------------------------------------

void RegionMapLayer::confirmOccupy()
{
	// The state's used points are passed on first, as the text below quotes what the castle still
	// needs. This runs again when the player comes back from the choice of points.
	onActionCallbackSetCastlePoint(selected_, getState()->getCastleUsedPoint(selected_.area, selected_.castle));
	const Ref<DialogLayer> dialog = DialogLayer::createOkCancel(
	    getCastleName() + "を統治しますか", "", {this, &Self::openPointDialog}, {this, &Self::releaseInput});
	dialog->setScrollText(getCastleName() + "を統治します。\nよろしいですか？\n\n所持統治ポイント：" +
	                      comController::addComma(getOwnPoint()) + "\n必要統治ポイント：" +
	                      getSelectedPoints().makeNeedPointText() + "\n\n" + makeContributionText());
	dialog->show();
}

void RegionMapLayer::openPointDialog()
{
	static constexpr int mostChoices = 4, dialogTag = 15111001;
	if (pointDialog_)
		return;
	SoundManager::sharedInstance()->playSE(se::window);
	const Ref<PopupViewSpec> spec = PopupViewSpec::create();
	kamostudioBasePopup::setButton("button5", "btn_back", {}, spec);
	kamostudioBasePopup::setText("txt_dialog_12", comController::addComma(getOwnPoint()), spec);
	kamostudioBasePopup::setText("txt_dialog_22", getSelectedPoints().makeNeedPointText(), spec);

	const Array* const choices = dataPool().getArray("select_consume_list");
	// Without a list the count is 0, and the loop further down hides all the buttons.
	const int count = choices ? std::min(choices->size(), mostChoices) : 0;
	buttonValues_.clear();
	for (int tag = 1; tag <= count; ++tag) {
		const std::string value = Records::getText(choices->get(tag - 1), "value");
		// A value of "500" is remembered under its tag and labelled "500 P". A value that gives no
		// number from 1 up keeps its text and is not remembered, which `onPointButton` takes as
		// all of the player's points.
		const int points = parseInt(value);
		if (points >= 1)
			buttonValues_[tag] = points;
		kamostudioBasePopup::setButton("button1", format("btn_pts%d", tag), tag, spec);
		kamostudioBasePopup::setText(format("txt_pts%d", tag), points >= 1 ? value + " P" : value, spec);
	}

	const Ref<kamostudioBasePopup> dialog = kamostudioBasePopup::create();
	dialog->setDialogWithViewName(getLayoutFile("8_20_point_dialog"), spec);
	// Runs over all the places in the layout, not just the filled ones, so that unused buttons
	// disappear. With no points to spend the others are disabled.
	for (int tag = 1; tag <= mostChoices; ++tag) {
		const std::string button = format("btn_pts%d", tag);
		UIWidgetUtil::setVisible(dialog->getLayoutGroup(), button, tag <= count);
		UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(dialog->getLayoutGroup(), button), getOwnPoint() >= 1);
	}
	getWithFooterScene()->getPopupContainer()->addChild(dialog, 1, dialogTag);
	pointDialog_ = dialog;
	notices::observe(pointNotice, {this, &Self::onPointButton});
	notices::observe(backNotice, {this, &Self::onPointDialogBack});
}

bool RegionMapLayer::closePointDialog(const Object* button)
{
	// Other popups send the same notices, so the button must belong to this dialog.
	if (!pointDialog_ || !pointDialog_->isOwnButton(button))
		return false;
	notices::ignore(this, pointNotice);
	notices::ignore(this, backNotice);
	// The field is emptied before the popup closes, so `openPointDialog` can open the next one
	// without being stopped by its own guard.
	std::exchange(pointDialog_, nullptr)->closePopup(-1);
	return true;
}

void RegionMapLayer::onPointDialogBack(Object* button)
{
	if (!closePointDialog(button))
		return;
	SoundManager::sharedInstance()->playSE(se::cancel);
	confirmOccupy();
}

void RegionMapLayer::onPointButton(Object* button)
{
	static constexpr int question = 44;
	if (!is<Node>(button) || !closePointDialog(button))
		return;
	ui::playTap();
	const int own = getOwnPoint();
	const auto chosen = buttonValues_.find(as<Node>(button)->getTag());
	// The choice is capped by what the player owns and then by what the castle needs: a choice of
	// 500 with 300 owned and 120 needed uses 120. Without a remembered value the starting point is
	// all 300.
	const int wish = chosen != buttonValues_.end() ? std::min(chosen->second, own) : own;
	pointsToUse_ = int(std::min<std::int64_t>(wish, getSelectedPoints().getCastleNeedPoint()));

	const Ref<Dictionary> replacements = Dictionary::create();
	replacements->set("<USEPOINT>", comController::addComma(pointsToUse_));
	replacements->set("<CASTLENAME>", getCastleName());
	// With the same numbers this reads 300→180.
	replacements->set("<OWNPOINT>",
	                  comController::addComma(own) + "→" + comController::addComma(std::int64_t(own) - pointsToUse_));
	replacements->set("<NEEDPOINT>", getSelectedPoints().makeNeedPointText());
	// Declining returns to the choice of points. If the dialog can't be made, no button would ever
	// lift the block, so that is done at once.
	show(DialogLayer::createByDataID_Large(question, {this, &Self::onInvadeDialogYes}, {this, &Self::openPointDialog},
	                                       replacements),
	     {this, &Self::releaseInput});
}

// --- the occupation --------------------------------------------------------------------------------------------------

void RegionMapLayer::onInvadeDialogYes()
{
	QVAPIHelper::callMapOccupy(selected_.area, selected_.castle, mapNumber_, 0, pointsToUse_,
	                           int(getSelectedPoints().used), {this, &Self::onInvadeDialogYesSuccess},
	                           {this, &Self::releaseInput}, -1);
}

void RegionMapLayer::onInvadeDialogYesSuccess()
{
	if (offerReload())
		return;
	// A text here means that the castle was filled in the meantime. No points are then entered in
	// the table, and the guild's last occupation is played instead of the player's own.
	if (const std::string text = dataPool().getString("already_occupy_dialog_text").value_or(""); !text.empty()) {
		DialogLayer::createCloseMiddle(dataPool().getString("already_occupy_dialog_title").value_or(""), text,
		                               {this, &Self::onAlreadyOccupied})
		    ->show();
		return;
	}
	const int after = dataPool().getInt("view_map_point");
	usedPointNow_ = dataPool().getInt("used_point");
	isOccupied_ = dataPool().getInt("is_occupied") != 0;
	LOG_INFO("RegionMapLayer::onInvadeDialogYesSuccess view_map_point:%d m_nowUsePoint:%d isOccupied:%d", after,
	         usedPointNow_, isOccupied_);
	// The server tells the points after the occupation, but the script has to start from those
	// before: 500 after and 120 used set the castle to 380. This must come before the script is
	// built, since building it works on the table.
	table_.setUsed(selected_.area, selected_.castle, std::int64_t(after) - usedPointNow_);
	createActionOccupy();
}

void RegionMapLayer::onAlreadyOccupied()
{
	createActionLast();
	// Drops the block held since `askContributions`, however often it was nested.
	releaseInput();
}

// --- a map that has changed meanwhile --------------------------------------------------------------------------------

bool RegionMapLayer::offerReload()
{
	const auto title = dataPool().getString("reload_dialog_title"), text = dataPool().getString("reload_dialog_text");
	// The flag alone isn't enough: when title or text is absent there is nothing to show, and the
	// caller goes on as usual.
	if (dataPool().getInt("is_map_reload") == 0 || !title || !text)
		return false;
	DialogLayer::createOKMiddle(*title, *text, {this, &Self::reload})->show();
	return true;
}

void RegionMapLayer::reload()
{
	// The input is still blocked while the map is fetched. After a failure the player gets the old
	// map back.
	QVAPIHelper::callMapIndex({this, &Self::onReloaded}, {this, &Self::releaseInput}, -1);
}

void RegionMapLayer::onReloaded()
{
	SceneController& scenes = SceneController::sharedController();
	// The page is opened afresh from the fetched state, rather than this layer being patched.
	scenes.openHubAt(FooterPageID::conquestMap);
	releaseInput();
}
