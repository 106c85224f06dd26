/*
 * Builds the categories from the configuration and hands out plain pointers to them, which are
 * valid until Release. One mutex guards the table and, through getMutex, the state inside each
 * category.
 */
#include "sound/config/CategoryManager.h"

#include "sound/config/DriverConfig.h"

#include <array>
#include <memory>

namespace ZORV {

namespace {
Mutex mutex;
std::array<std::unique_ptr<CategoryImpl>, DriverConfig::mostCategories> categories;
int count = 0;
} // namespace

int CategoryManager::Initialize(const DriverConfig& config)
{
	const Lock lock(mutex);
	count = config.getCategoryCount();
	for (int i = 0; i < count; ++i) {
		const int mostSounds = config.GetCategoryParam(i);
		// A category without room for sounds keeps its number but gets no object: with limits 4, 0
		// and 8, GetCategory(2) is null and GetCategory(3) is still the one for 8.
		if (mostSounds <= 0)
			continue;
		auto& category = categories[std::size_t(i)];
		category.reset(new CategoryImpl);
		if (!category || category->Initialize(i, mostSounds) != 0)
			return -1;
	}
	return 0;
}

void CategoryManager::Release()
{
	const Lock lock(mutex);
	for (auto& category : categories)
		category.reset();
	count = 0;
}

void CategoryManager::Update(int milliseconds)
{
	for (auto& category : categories)
		if (category)
			category->Update(milliseconds);
}

CategoryImpl* CategoryManager::GetCategory(int number)
{
	const Lock lock(mutex);
	return number >= 1 && number <= count ? categories[std::size_t(number - 1)].get() : nullptr;
}

bool CategoryManager::isConfigured()
{
	const Lock lock(mutex);
	return count > 0;
}

Mutex& CategoryManager::getMutex()
{
	return mutex;
}

} // namespace ZORV
