// The player chooses the best cards of a box of his own, so many in each category. The choice lives in the cells until
// he has confirmed it.
#pragma once

#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaBase.h"

#include <vector>

class BoxGachaCustomFrame;
class kamostudioBasePopup;

class BoxGachaCustom : public BoxGachaBase {
public:
	void onExit() override;

private:
	struct Category {
		std::string key;     // of its list, and the beginning of its other keys
		std::string picture; // its faces in the confirmation, numbered from 1 on
		Weak<BoxGachaCustomFrame> frame;
	};

	void initLayer() override;
	void setCellOrder() override;

	void onOK();
	static void noChoiceErrorDialog();
	void comfirmDialog();
	void updateComfirmDialog(kamostudioBasePopup& popup) const;
	void comfirmDialogYes(Object* sender);
	/// The ids of the chosen cards by category, as the server takes them.
	Ref<Dictionary> getCheckCardsData() const;
	void comfirmDialogYesSend();
	void comfirmDialogYesSuccess();
	void comfirmDialogNo(Object* sender);
	void comfirmDialogClose();

	std::vector<Category> categories_; // those that the server offers
	Weak<kamostudioBasePopup> popup_;
};
