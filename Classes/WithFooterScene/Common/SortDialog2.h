// The sort popup for buttons that stand for a number of their own: "index" of a choice is that tag, not the button's
// place. It plays no sound at a choice.
//
//     items = Array::create({SortDialog2::createItem("レベルの高い順", 6), …});
#pragma once

#include "Classes/WithFooterScene/Common/SortDialog.h"

class SortDialog2 : public SortDialog {
public:
	static Ref<SortDialog2> create(const Array* items, Pressed pressed);
	static Ref<Dictionary> createItem(std::string_view name, int tag);

	/// "" when no item has the tag.
	static std::string getButtonNameByTag(const Array* items, int tag);
	static bool isExistTag(const Array* items, int tag);
	/// The same of the dialog's own buttons.
	std::string getButtonNameByTag(int tag) const { return getButtonNameByTag(items_, tag); }
	bool isExistTag(int tag) const { return isExistTag(items_, tag); }

protected:
	void setButtonNames(const Array* items) override;
	void onSelect(Widget* button) override;

private:
	const Ref<Array> items_ = Array::create();
};
