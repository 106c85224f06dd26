// Chooses how a list of players or of borrowed cards is filtered or sorted. The pressed button is handed on; its tag is
// the code of the choice.
//
//     SortSelectPopupLayer::create(SortSelectPopupLayer::attributes, {this, &List::onSort}, {})->show();
#pragma once

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"

class SortSelectPopupLayer : public Layer {
public:
	enum Type { attributes = 0, parameters = 1 };

	static Ref<SortSelectPopupLayer> create(int type, Callback<Widget*> onSelect, Callback<Widget*> onCancel);
	bool init(int type, Callback<Widget*> onSelect, Callback<Widget*> onCancel);
	/// Puts it into the running scene.
	void show();

	/// 100 to 104, in the order of the buttons.
	static bool isHeikaSort(int code) { return code >= firstAttribute && code < firstAttribute + attributeCount; }
	/// 200 to 205.
	static bool isParameterSort(int code) { return code >= firstParameter && code < firstParameter + parameterCount; }

	~SortSelectPopupLayer() override;
	void onEnter() override;
	bool touchBegan(Touch&) override { return true; }

private:
	static constexpr int firstAttribute = 100, attributeCount = 5;
	static constexpr int firstParameter = 200, parameterCount = 6;

	void select(Widget* button);
	void cancel(Widget* button);

	Callback<Widget*> onSelect_, onCancel_;
};
