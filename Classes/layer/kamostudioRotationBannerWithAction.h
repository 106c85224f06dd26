// The same carousel for banners that lead somewhere. Its list holds records: "banner_file", the path of the picture;
// "banner_action", a text; "banner_param", a number. A button of the owner's over the area asks what was touched.
#pragma once

#include "Classes/layer/kamostudioRotationBanner.h"

using BannerRecord = Dictionary;

class kamostudioRotationBannerWithAction : public kamostudioRotationBanner {
public:
	static Ref<kamostudioRotationBannerWithAction> create() { return make<kamostudioRotationBannerWithAction>(); }

	/// Of the banner that stands still under the finger: its place in the wrapped list, less one; -1 for none.
	int getViewPagePathIndex() const { return isSettled() ? getPage() - 1 : -1; }
	/// None when the record has no action; "" when no banner stands still.
	std::optional<std::string> getBannerAction() const;
	int getBannerParam() const;

protected:
	Ref<Object> takeBanner(Object* entry) const override;
	std::string getFile(const Object* banner) const override;

private:
	const BannerRecord* getShownRecord() const;
};
