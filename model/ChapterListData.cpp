/*
 * Looks up a chapter by number in the player's list and tells whether it is open.
 */
#include "model/ChapterListData.h"

#include "net/QVDataPool.h"

Ref<ChapterListData> ChapterListData::createWithChapterID(int chapter)
{
	const Dictionary* chapters = dataPool().getDictionary("pc.chapter_list");
	// The list's keys are texts: chapter 3 is found under "3".
	auto* record = chapters ? chapters->get<Dictionary>(std::to_string(chapter)) : nullptr;
	return record ? create(record) : nullptr;
}

bool ChapterListData::isChapterEnable(int chapter)
{
	const Ref<ChapterListData> data = createWithChapterID(chapter);
	return data && data->getOpenFg() != 0;
}
