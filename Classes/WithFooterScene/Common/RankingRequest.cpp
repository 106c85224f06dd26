/*
 * Turns the player's choices for a ranking into one server call. The constructor takes the
 * defaults for the kind from a table and lays the choices kept in the data pool over them.
 * callRanking then checks the settings, corrects the range where it isn't offered, and picks the
 * call for the kind. keepLastRequestParam writes the choices back under the same pool key, which
 * is how they reach the next object.
 */
#include "Classes/WithFooterScene/Common/RankingRequest.h"

#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

using Self = RankingRequest;
using enum Self::RANKING_TYPE;

static constexpr char questKey[] = "ranking_endlessquest_id";

/// By RANKING_LAYER_TYPE: where the pool keeps the last request, and what the first one asks for.
static constexpr struct {
	// The rows stand in the order of RANKING_LAYER_TYPE, whose number is the index: castle is 1
	// and takes the second row. A row that names no type or area asks for personal results in all
	// areas.
	const char* poolKey;
	Self::PARTS_TYPE rows;
	Self::RANKING_TYPE type = personal;
	int area = Self::allAreas;
} kinds[] = {{"ranking_layer_type_sokko_key", Self::PARTS_TYPE::guild, guild, Self::ownArea},
             {"ranking_layer_type_castle_key", Self::PARTS_TYPE::castle},
             {"ranking_layer_type_exp_key", Self::PARTS_TYPE::level},
             {"ranking_layer_type_zukan_key", Self::PARTS_TYPE::zukan},
             {"ranking_layer_type_endless_key", Self::PARTS_TYPE::endless},
             {"ranking_layer_type_tenka_key", Self::PARTS_TYPE::guild, guild},
             {"ranking_layer_type_totalpower_key", Self::PARTS_TYPE::totalPower},
             {"ranking_layer_type_evquest_key", Self::PARTS_TYPE::eventPersonal}};

static bool isOfGuilds(Self::RANKING_TYPE type)
{
	return type == guild || type == previousGuild;
}

Self::RankingRequest(RANKING_LAYER_TYPE kind) : layerType_(kind), partsType_(kinds[int(kind)].rows)
{
	// The defaults come first, because initLastRequestParam leaves them as they are when nothing
	// has been kept, and for some kinds never restores the type.
	settings_.type = kinds[int(kind)].type;
	settings_.area = kinds[int(kind)].area;
	initLastRequestParam();
}

// --- sending ---------------------------------------------------------------------------------------------------------

bool Self::callRanking(Callback<> onSuccess, Callback<> onError, int tag)
{
	using Api = QVAPIHelper;
	static constexpr int noPage = 0;
	// Settings from the pool are plain numbers cast to enums, so they can lie outside them. Such a
	// request is dropped before anything is sent, and neither callback is run here.
	if (!varidateOutputRange() || !varidateRankingType() || !varidateFilterClass())
		return false;
	// May set the range back to the top, so it has to run before the range is read for the call.
	if (layerType_ == sokko || layerType_ == tenka || layerType_ == eventQuest)
		checkRangeButtonState();
	const char *const range = getParamOutputRange(), *const period = getParamPeriod();
	switch (layerType_) {
	// Both kinds share their two calls; the 1 or 0 tells them apart. The rows decide between the
	// guilds' call and the players'.
	case sokko:
	case tenka:
		(partsType_ == PARTS_TYPE::guild ? Api::callUnionRankingGuild : Api::callUnionRankingPlayer)(
		    onSuccess, onError, tag, getRankingRequestParamType(), layerType_ == tenka ? 1 : 0, range, noPage, period,
		    settings_.area, getRankingRequestParamClass());
		break;
	case castle:
		Api::callPlayerRaidRanking(period, range, onSuccess, onError, tag, getRankingRequestParamType());
		break;
	case exp:
		Api::callLevelRanking(range, onSuccess, onError, tag);
		break;
	case zukan:
		Api::callZukanRanking(range, onSuccess, onError, tag);
		break;
	case endless:
		// A negative quest ID is sent as 0.
		Api::callEndlessQuestRanking(std::max(getQuestID(), 0), range, onSuccess, onError, tag);
		break;
	case totalPower:
		Api::callDeckPowerRanking(range, onSuccess, onError, tag);
		break;
	case eventQuest:
		(partsType_ == PARTS_TYPE::eventGuild ? Api::callEventRankingGuild : Api::callEventRankingPlayer)(
		    period, range, onSuccess, onError, eventID_, tag);
		break;
	}
	return true;
}

bool Self::callRanking(int questID, Callback<> onSuccess, Callback<> onError, int tag)
{
	setQuestID(questID);
	return callRanking(onSuccess, onError, tag);
}

void Self::setQuestID(int questID)
{
	dataPool().getPoolDictionary()->set(questKey, questID);
}

int Self::getQuestID()
{
	return dataPool().getInt(questKey);
}

bool Self::varidateOutputRange() const
{
	return settings_.range == OUTPUT_RANGE::top || settings_.range == OUTPUT_RANGE::aroundPlayer;
}

bool Self::varidateRankingType() const
{
	// Relies on guild being the first of the enum and previousBest the last; the class check below
	// relies on B and all in the same way.
	return settings_.type >= RANKING_TYPE::guild && settings_.type <= RANKING_TYPE::previousBest;
}

bool Self::varidateFilterClass() const
{
	return settings_.filterClass >= FILTER_CLASS::B && settings_.filterClass <= FILTER_CLASS::all;
}

int Self::getRankingRequestParamClass() const
{
	const FILTER_CLASS chosen = settings_.filterClass;
	// The enum counts from 0 and the server from 1: B becomes 1 and SS becomes 4.
	return chosen == FILTER_CLASS::own ? -1 : chosen == FILTER_CLASS::all ? -2 : int(chosen) + 1;
}

const char* Self::getRankingRequestParamType() const
{
	const bool isBest = settings_.type == RANKING_TYPE::best || settings_.type == RANKING_TYPE::previousBest;
	return isBest ? "max_score" : "total_score";
}

const char* Self::getParamPeriod() const
{
	// The three previous types stand last in the enum, so one comparison finds them.
	return settings_.type >= RANKING_TYPE::previousGuild ? "prev" : "current";
}

const char* Self::getParamOutputRange() const
{
	return settings_.range == OUTPUT_RANGE::top ? "top" : "self";
}

// --- the settings ----------------------------------------------------------------------------------------------------

void Self::setRankingType(RANKING_TYPE type)
{
	settings_.type = type;
	// The castle ranking keeps its own rows whatever the type. Elsewhere "best" and "previousBest"
	// show personal rows.
	if (layerType_ != castle)
		partsType_ = isOfGuilds(type) ? PARTS_TYPE::guild : PARTS_TYPE::personal;
}

void Self::setRankingTypeEventQuest(RANKING_TYPE type)
{
	settings_.type = type;
	partsType_ = isOfGuilds(type) ? PARTS_TYPE::eventGuild : PARTS_TYPE::eventPersonal;
}

void Self::initLastRequestParam()
{
	const Dictionary* const last = dataPool().getDictionary(kinds[int(layerType_)].poolKey);
	if (!last)
		return;
	settings_.range = OUTPUT_RANGE(comController::getDictParamInt(last, "range"));
	settings_.filterClass = FILTER_CLASS(comController::getDictParamInt(last, "class"));
	settings_.area = comController::getDictParamInt(last, "area");
	ownClass_ = comController::getDictParamInt(last, "ownclass");
	// Only these kinds take the type back. For the others setRankingType would replace the rows
	// from the table, such as level or zukan, with personal ones.
	if (layerType_ == sokko || layerType_ == castle || layerType_ == tenka)
		setRankingType(RANKING_TYPE(comController::getDictParamInt(last, "rankingtype")));
}

void Self::keepLastRequestParam() const
{
	const Ref<Dictionary> last = Dictionary::create();
	last->set("range", int(settings_.range));
	last->set("class", int(settings_.filterClass));
	last->set("area", settings_.area);
	last->set("rankingtype", int(settings_.type));
	last->set("ownclass", readOwnClass()); // another ranking will bring another row
	dataPool().getPoolDictionary()->set(kinds[int(layerType_)].poolKey, last);
}

int Self::readOwnClass() const
{
	static constexpr int inGuildRow = 6, inPlayerRow = 10;
	// The class stands in a different column of the guild's row and the player's, so partsType_
	// has to match the reply that is in the pool.
	return comController::getArrayParamInt(dataPool().getArray("my_ranking"),
	                                       partsType_ == PARTS_TYPE::guild ? inGuildRow : inPlayerRow);
}

bool Self::checkRangeButtonState()
{
	// With a class chosen, the player must belong to it: an own class of 2 fits A, which is sent
	// as 2, but not S, which is sent as 3. The filters own and all need no such match. Asking for
	// the own area rules the range out in any case.
	const bool isOffered = settings_.area != ownArea &&
	                       (settings_.filterClass >= FILTER_CLASS::own || ownClass_ == getRankingRequestParamClass());
	if (!isOffered)
		settings_.range = OUTPUT_RANGE::top;
	return isOffered;
}
