#include "Classes/WithFooterScene/Ranking/RankingLayerBase.h"

#include "Classes/WithFooterScene/Ranking/RankingSelectDialog.h"
#include "Classes/WithFooterScene/Ranking/RankingSelectDialogRegionLite.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

using Base = RankingLayerBase;

/// Where the pool keeps a kind's last request.
static const char* getPoolKey(Base::RANKING_LAYER_TYPE kind)
{
	static constexpr const char* keys[] = {"ranking_layer_type_sokko_key",      "ranking_layer_type_castle_key",
	                                       "ranking_layer_type_exp_key",        "ranking_layer_type_zukan_key",
	                                       "ranking_layer_type_endless_key",    "ranking_layer_type_tenka_key",
	                                       "ranking_layer_type_totalpower_key", "ranking_layer_type_evquest_key"};
	return keys[int(kind)];
}

static bool isOfGuilds(Base::RANKING_TYPE type)
{
	return type == Base::RANKING_TYPE::guild || type == Base::RANKING_TYPE::previousGuild;
}

// --- the request -----------------------------------------------------------------------------------------------------

bool Base::callRanking(Callback<> onSuccess, Callback<> onError, int tag)
{
	if (!varidateOutputRange() || !varidateRankingType() || !varidateFilterClass())
		return false;
	if (onSuccess)
		send(onSuccess, onError, tag);
	else
		send({this, &Base::callRankingSuccess}, {this, &Base::restoreShownSettings}, -1);
	return true;
}

bool Base::callRanking(int, Callback<>, Callback<>, int)
{
	return varidateOutputRange() && varidateRankingType() && varidateFilterClass();
}

void Base::callRankingSuccess()
{
	keepLastRequestParam();
	updateLayer();
}

void Base::restoreShownSettings()
{
	settings_ = shownSettings_;
	partsType_ = shownParts_;
}

bool Base::varidateOutputRange() const
{
	return settings_.range == OUTPUT_RANGE::top || settings_.range == OUTPUT_RANGE::aroundPlayer;
}

bool Base::varidateRankingType() const
{
	return settings_.type >= RANKING_TYPE::guild && settings_.type <= RANKING_TYPE::previousBest;
}

bool Base::varidateFilterClass() const
{
	return settings_.filterClass >= FILTER_CLASS::B && settings_.filterClass <= FILTER_CLASS::all;
}

int Base::getRankingRequestParamClass() const
{
	const FILTER_CLASS chosen = settings_.filterClass;
	return chosen == FILTER_CLASS::own ? -1 : chosen == FILTER_CLASS::all ? -2 : int(chosen) + 1;
}

const char* Base::getRankingRequestParamType() const
{
	const bool isBest = settings_.type == RANKING_TYPE::best || settings_.type == RANKING_TYPE::previousBest;
	return isBest ? "max_score" : "total_score";
}

const char* Base::getParamPeriod() const
{
	return settings_.type >= RANKING_TYPE::previousGuild ? "prev" : "current";
}

const char* Base::getParamOutputRange() const
{
	return settings_.range == OUTPUT_RANGE::top ? "top" : "self";
}

// --- the settings ----------------------------------------------------------------------------------------------------

void Base::setRankingType(RANKING_TYPE type)
{
	settings_.type = type;
	if (layerType_ != RANKING_LAYER_TYPE::castle)
		partsType_ = isOfGuilds(type) ? PARTS_TYPE::guild : PARTS_TYPE::personal;
}

void Base::setRankingTypeEventQuest(RANKING_TYPE type)
{
	settings_.type = type;
	partsType_ = isOfGuilds(type) ? PARTS_TYPE::eventGuild : PARTS_TYPE::eventPersonal;
}

void Base::initLastRequestParam(RANKING_LAYER_TYPE kind)
{
	using enum RANKING_LAYER_TYPE;
	layerType_ = kind;
	const Dictionary* const last = QVDataPool::getInstance().getDictionary(getPoolKey(kind));
	if (!last)
		return;
	settings_.range = OUTPUT_RANGE(comController::getDictParamInt(last, "range"));
	settings_.filterClass = FILTER_CLASS(comController::getDictParamInt(last, "class"));
	settings_.area = comController::getDictParamInt(last, "area");
	ownClass_ = comController::getDictParamInt(last, "ownclass");
	if (kind == sokko || kind == castle || kind == tenka)
		setRankingType(RANKING_TYPE(comController::getDictParamInt(last, "rankingtype")));
}

void Base::keepLastRequestParam() const
{
	const Ref<Dictionary> last = Dictionary::create();
	last->set("range", int(settings_.range));
	last->set("class", int(settings_.filterClass));
	last->set("area", settings_.area);
	last->set("rankingtype", int(settings_.type));
	last->set("ownclass", readOwnClass()); // another ranking will bring another row
	QVDataPool::getInstance().getPoolDictionary()->set(getPoolKey(layerType_), last);
}

int Base::readOwnClass() const
{
	static constexpr int inGuildRow = 6, inPlayerRow = 10;
	return comController::getArrayParamInt(QVDataPool::getInstance().getArray("my_ranking"),
	                                       partsType_ == PARTS_TYPE::guild ? inGuildRow : inPlayerRow);
}

void Base::checkRangeButtonState()
{
	const bool isOffered = settings_.area != ownArea &&
	                       (settings_.filterClass >= FILTER_CLASS::own || ownClass_ == getRankingRequestParamClass());
	rangeButton_ = isOffered ? DISP_TYPE::enabled : DISP_TYPE::disabled;
	if (!isOffered)
		settings_.range = OUTPUT_RANGE::top;
}

bool Base::choose(int tag)
{
	using enum RANKING_TYPE;
	using Picker = RankingSelectDialog;
	static constexpr RANKING_TYPE eventTypes[] = {guild, personal, previousGuild, previousPersonal};
	if (tag < Picker::firstRange || tag >= Picker::endOfTags)
		return true;

	const Settings before = settings_;
	if (tag >= Picker::firstEventType)
		setRankingTypeEventQuest(eventTypes[tag - Picker::firstEventType]);
	else if (tag >= Picker::firstClass)
		settings_.filterClass = FILTER_CLASS(tag - Picker::firstClass);
	else if (tag >= Picker::firstType)
		setRankingType(RANKING_TYPE(tag - Picker::firstType));
	else
		settings_.range = OUTPUT_RANGE(tag - Picker::firstRange);
	if (settings_.filterClass != before.filterClass)
		settings_.area = allAreas;
	return settings_ != before;
}

bool Base::chooseArea(int tag)
{
	using Picker = RankingSelectDialogRegionLite;
	const int area = tag == Picker::all ? allAreas : tag == Picker::own ? ownArea : settings_.area;
	if (area == std::exchange(settings_.area, area))
		return false;
	if (area == allAreas)
		settings_.filterClass = FILTER_CLASS::all;
	else
		settings_.range = OUTPUT_RANGE::top;
	return true;
}

// --- their names -----------------------------------------------------------------------------------------------------

const char* Base::getTextRankingType(RANKING_TYPE type, RANKING_LAYER_TYPE kind)
{
	const bool isWar = kind == RANKING_LAYER_TYPE::sokko || kind == RANKING_LAYER_TYPE::tenka;
	const char* const texts[] = {"ギルドランキング",
	                             "個人ランキング",
	                             isWar ? "1戦個人貢献Pランキング" : "1戦個人獲得Pランキング",
	                             "前回ギルドランキング",
	                             "前回個人ランキング",
	                             isWar ? "前回1戦個人貢献Pランキング" : "前回1戦個人獲得Pランキング"};
	return std::size_t(type) < std::size(texts) ? texts[std::size_t(type)] : "";
}

const char* Base::getNameFilterClass(FILTER_CLASS filter)
{
	static constexpr const char* names[] = {"B", "A", "S", "SS", "自ギルド", "全体"};
	return std::size_t(filter) < std::size(names) ? names[std::size_t(filter)] : "";
}
