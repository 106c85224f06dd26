/*
 * Fits the carousel to records in place of plain paths: one override decides what the list keeps,
 * the other where a picture's path lies in it. The getters store nothing and look the record up
 * anew at each call, so their answers change as the strip moves.
 */
#include "Classes/layer/kamostudioRotationBannerWithAction.h"

#include "model/Records.h"
#include "util/AppUtil.h"
#include "util/comController.h"

Ref<Object> kamostudioRotationBannerWithAction::takeBanner(Object* entry) const
{
	return AppUtil::deepCopy(as<const Dictionary>(entry));
}

std::string kamostudioRotationBannerWithAction::getFile(const Object* banner) const
{
	return Records::getText(as<const Dictionary>(banner), "banner_file");
}

const BannerRecord* kamostudioRotationBannerWithAction::getShownRecord() const
{
	const int index = getViewPagePathIndex();
	return getList() && index >= 0 ? getList()->get<Dictionary>(index) : nullptr;
}

std::optional<std::string> kamostudioRotationBannerWithAction::getBannerAction() const
{
	const BannerRecord* const record = getShownRecord();
	return record ? comController::getDictParamString(record, "banner_action") : "";
}

int kamostudioRotationBannerWithAction::getBannerParam() const
{
	const BannerRecord* const record = getShownRecord();
	// Nothing here keeps a record from holding -1 itself; getViewPagePathIndex tells the two cases
	// apart.
	return record ? comController::getDictParamInt(record, "banner_param") : -1;
}
