// The base of the data models: one record of server data, and typed questions about it.
//
//     class ItemData : public DataModelBase {
//     public:
//         static Ref<ItemData> create(Dictionary* record) { return createModel<ItemData>(record); }
//         int getID() const { return getInt("ID"); }
//     };
//
// A key that is missing or of another kind reads as 0, "", null or false, and so does everything in a model without a
// record. Texts are never read as numbers. Models don't write.
#pragma once

#include "util/Game.h"

class DataModelBase : public Object {
public:
	/// Null without a record.
	static Ref<DataModelBase> create(Dictionary* record);

	/// Null changes nothing.
	void set(Dictionary* record);
	/// May be null.
	Dictionary* getRecord() const { return record_; }

	/// Doubles, truncated, and Integers.
	int getInt(std::string_view key) const;
	/// Seconds since 1970, which outgrow an int in 2038.
	std::int64_t getTime(std::string_view key) const;
	std::string getString(std::string_view key) const;
	Array* getArray(std::string_view key) const;
	Dictionary* getDictionary(std::string_view key) const;
	/// A truth value, or a Double other than 0.
	bool getBool(std::string_view key) const;

	void log() const;

	// The same for any container, which may be null. Numbers are Doubles only.
	static int getDicInt(const Dictionary* dictionary, std::string_view key);
	static std::string getDicString(const Dictionary* dictionary, std::string_view key);
	static int getArrayInt(const Array* array, int index);
	static std::string getArrayString(const Array* array, int index);

protected:
	DataModelBase() = default;

	/// For the `create` of each model: makes one in any case, with or without a record.
	template <class Model>
	static Ref<Model> createModel(Dictionary* record)
	{
		Ref<Model> model(new Model);
		model->set(record);
		return model;
	}
	/// One model for each element, in the same order; an empty array for none.
	template <class Model>
	static Ref<Array> createModels(const Array* records)
	{
		Ref<Array> models = Array::create();
		if (records)
			for (const auto record : *records)
				models->append(Model::create(as<Dictionary>(record)));
		return models;
	}

private:
	Ref<Dictionary> record_;
};
