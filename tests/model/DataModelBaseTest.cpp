/*
 * Pins down how the model base classes turn loosely typed record values into ints, texts, bools
 * and arrays, and how GQJson turns JSON into texts. DataModelBase and ModelDataBase have readers
 * of their own that disagree on some kinds, so one table of values is run through all of them.
 * Further tests cover missing values and indexes, the sharing of a record between its model and
 * its owner, and lists of models.
 */
#include "model/DataModelBase.h"

#include "model/GQJson.h"
#include "model/ModelDataBase.h"
#include "util/AppUtil.h"

#include <gtest/gtest.h>

namespace {

// A minimal derived model, needed because createModel and createModels build objects of the class
// they are given.
class Sample : public DataModelBase {
public:
	static Ref<Sample> create(Dictionary* record) { return createModel<Sample>(record); }
	static Ref<Array> getList(const Array* records) { return createModels<Sample>(records); }
	int getID() const { return getInt("ID"); }
};

/// One value of each kind that records have.
struct Kind {
	// The three ints are the answers of DataModelBase::getInt, of its getDicInt and getArrayInt,
	// and of ModelDataBase::getInt. They differ for an Integer: 7, 0 and 7.
	Ref<Object> value;
	int modelInt, dicInt, baseInt;
	const char* text;
	bool truth;
};
const Kind* findKinds(std::size_t& count)
{
	// Static, so the returned pointer and the values behind it stay valid after the call. The size
	// goes out through count, since a pointer doesn't carry it.
	static const Kind kinds[] = {
	    {Double::create(3.9), 3, 3, 3, "", true},
	    {Double::create(-3.9), -3, -3, -3, "", true},
	    {Double::create(0), 0, 0, 0, "", false},
	    {Double::create(1e300), 2147483647, 2147483647, 2147483647, "", true},
	    {Integer::create(7), 7, 0, 7, "", false},
	    {Boolean::create(true), 0, 0, 0, "", true},
	    {Text::create("12"), 0, 0, 0, "12", false},
	    {Null::create(), 0, 0, 0, "null", false},
	    {Array::create(), 0, 0, 0, "", false},
	};
	count = std::size(kinds);
	return kinds;
}

TEST(DataModelBaseTest, ReadsEachKindByItsRules)
{
	std::size_t count = 0;
	const Kind* kinds = findKinds(count);
	for (std::size_t i = 0; i < count; ++i) {
		SCOPED_TRACE(i);
		const Kind& kind = kinds[i];
		const Ref<Dictionary> record = Dictionary::create();
		record->set("x", kind.value);
		const Ref<Array> array = Array::create({kind.value});
		const Ref<DataModelBase> model = DataModelBase::create(record);
		EXPECT_EQ(model->getInt("x"), kind.modelInt);
		EXPECT_EQ(model->getString("x"), kind.text);
		EXPECT_EQ(model->getBool("x"), kind.truth);
		// The cast supplies the expected array, so the table needs no column for it.
		EXPECT_EQ(model->getArray("x"), as<Array>(kind.value));
		EXPECT_EQ(DataModelBase::getDicInt(record, "x"), kind.dicInt);
		EXPECT_EQ(DataModelBase::getArrayInt(array, 0), kind.dicInt);
		EXPECT_EQ(DataModelBase::getArrayString(array, 0), kind.text);
		EXPECT_EQ(ModelDataBase::getInt(record, "x"), kind.baseInt);
		EXPECT_EQ(ModelDataBase::getInt(array, 0), kind.baseInt);
		EXPECT_EQ(ModelDataBase::_getString(record, "x"), kind.text);
	}
}

TEST(DataModelBaseTest, AnswersDefaultsForWhatIsMissing)
{
	const Ref<Array> array = Array::create({Double::create(5)});
	// The nearest indexes outside an array of one element, one on each side.
	for (const int index : {-1, 1}) {
		EXPECT_EQ(DataModelBase::getArrayInt(array, index), 0);
		EXPECT_EQ(ModelDataBase::getInt(array, index), 0);
		EXPECT_EQ(ModelDataBase::getString(array, index), "");
	}
	EXPECT_EQ(DataModelBase::getDicString(nullptr, "x"), "");
	EXPECT_EQ(ModelDataBase::_getInt(nullptr, "x"), 0);

	EXPECT_EQ(DataModelBase::create(nullptr), nullptr);
	// Unlike DataModelBase::create, which answers null just above, createModel makes a model
	// without a record whose getters give defaults.
	const Ref<Sample> empty = Sample::create(nullptr);
	EXPECT_EQ(empty->getID(), 0);
	EXPECT_EQ(empty->getString("x"), "");
	EXPECT_EQ(empty->getDictionary("x"), nullptr);
	EXPECT_FALSE(empty->getBool("x"));
}

TEST(DataModelBaseTest, KeepsItsRecordAndMakesLists)
{
	const Ref<Dictionary> record = Dictionary::create();
	record->set("ID", 3.0);
	const Ref<Sample> model = Sample::create(record);
	// Setting null leaves the model with the record it has. The record is shared, not copied, so
	// the change to 4 below shows through the model.
	model->set(nullptr);
	record->set("ID", 4.0);
	EXPECT_EQ(model->getID(), 4);

	const Ref<Array> models = Sample::getList(Array::create({record, Integer::create(1)}));
	ASSERT_EQ(models->size(), 2);
	EXPECT_EQ(models->get<Sample>(0)->getID(), 4);
	// An element that is no record still becomes an empty model, which keeps the indexes of list
	// and records in step.
	EXPECT_EQ(models->get<Sample>(1)->getID(), 0);
	EXPECT_TRUE(Sample::getList(nullptr)->isEmpty());
}

TEST(GQJsonTest, MakesEveryLeafAText)
{
	const std::pair<const char*, const char*> cases[] = {
	    {R"({"a":[1,null,true],"b":null,"c":0.5,"d":-0.5,"e":3.7,"f":0,"g":false,"h":""})",
	     "{a=[1,1],c=0.500000,d=-0.500000,e=3,f=0.000000,g=0,h=}"},
	    {"[16777217]", "[16777216]"},
	    {R"({"a":1,"a":{"b":[]}})", "{a={b=[]}}"},
	    {"\"x\"", "x"},
	    {"{", ""},
	};
	const LogCatcher log;
	for (const auto& [json, expected] : cases) {
		std::string text;
		AppUtil::getObjectText(GQJson::JSONObjectWithString(json), text);
		EXPECT_EQ(text, expected) << json;
	}
	EXPECT_EQ(GQJson::JSONObjectWithString(""), nullptr);

	const auto tree = JsonTree::parse(R"({"a":1})");
	// The tree owns the node that is passed as a plain pointer, so it has to live through the
	// call.
	EXPECT_TRUE(as<Dictionary>(GQJson::dictionaryWithJson(tree->firstChild.get()))->has("a"));
}

} // namespace
