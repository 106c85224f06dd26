/*
 * Shows one report and turns taps on it into notices. The name asks for the player's profile and
 * the button for a blessing; sending the request is left to whoever observes them. row_ and
 * report_ are set at the start of setParam and serve the later taps.
 */
#include "Classes/WithFooterScene/Gatya/Parts/GachaReportParts.h"

#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/WithFooterScene/Gatya/GachaNotices.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/base/Notices.h"
#include "model/CardDataZukan.h"

void GachaReportParts::setParam(Widget* row, Dictionary* report)
{
	row_ = row;
	report_ = GachaReportData::create(report);
	addChild(row);

	const CardDataZukan card(report_->card_id());
	// Kept for the notice in onBless, since the card itself lives only as long as this call.
	cardName_ = card.getName();
	CardWidgets::setFace(row, "img_card_thumb", card);
	CardWidgets::setMarks(row, card);
	UIWidgetUtil::setLabel(row, "txt_name1", cardName_);
	UIWidgetUtil::setLabel(row, "txt_info1", report_->name());
	UIWidgetUtil::setLabelLinkButton(row, "txt_info1", {this, &GachaReportParts::onName}, 0);
	// A report that already has a blessing gets no handler at all, only the marker and a disabled
	// button.
	if (report_->blessing_cnt() < 1)
		UIWidgetUtil::setButtonSelector(row, "btn_splendid", {this, &GachaReportParts::onBless});
	else
		showBlessed();
}

void GachaReportParts::showBlessed()
{
	UIWidgetUtil::setVisible(row_, "img_splendid_marker1", false);
	UIWidgetUtil::setVisible(row_, "img_splendid_marker2", true);
	UIWidgetUtil::disable(UIWidgetUtil::getButtonWidget(row_, "btn_splendid"));
}

void GachaReportParts::onName()
{
	GachaNotices::post(GachaNotices::playerName, "pc_id", report_->pc_id());
}

void GachaReportParts::onBless()
{
	// Switches the button off before the notice goes out, without waiting for the server's answer,
	// so that one row asks only once.
	showBlessed();
	const Ref<Dictionary> payload = Dictionary::create();
	payload->set("report_id", report_->id());
	payload->set("report_name", report_->name());
	payload->set("card_name", cardName_);
	notices::post(GachaNotices::bless, payload);
}
