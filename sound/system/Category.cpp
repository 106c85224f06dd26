/*
 * Turns a category's number into calls on the category that the manager has for it. The handle
 * keeps no pointer: each call looks the number up anew, so an unknown number gives a failure or 0.
 */
#include "sound/system/Category.h"

#include "sound/config/CategoryManager.h"

using ZORV::CategoryImpl;
using ZORV::CategoryManager;

namespace {

// The one place where a missing category becomes -1, without `change` being called. 0 says only
// that the category was found.
template <class Change>
int change(int number, Change change)
{
	CategoryImpl* category = CategoryManager::GetCategory(number);
	if (!category)
		return -1;
	change(*category);
	return 0;
}

} // namespace

int Category::Stop(int fadeOut) const
{
	return change(number_, [=](CategoryImpl& category) { category.Stop(fadeOut); });
}

int Category::PauseOn(int fadeOut) const
{
	return change(number_, [=](CategoryImpl& category) { category.PauseOn(fadeOut); });
}

int Category::PauseOff(int fadeIn) const
{
	return change(number_, [=](CategoryImpl& category) { category.PauseOff(fadeIn); });
}

int Category::SetVolume(float volume, int time) const
{
	return change(number_, [=](CategoryImpl& category) { category.SetVolume(volume, time); });
}

float Category::GetVolume() const
{
	const CategoryImpl* category = CategoryManager::GetCategory(number_);
	// 0 may also be the volume of a category that exists, so it doesn't prove that there is none.
	return category ? category->GetVolume() : 0;
}

int Category::GetUsingCount() const
{
	const CategoryImpl* category = CategoryManager::GetCategory(number_);
	return category ? category->GetUsingCount() : 0;
}

int Category::GetMaxCount() const
{
	const CategoryImpl* category = CategoryManager::GetCategory(number_);
	return category ? category->getMaxCount() : 0;
}
