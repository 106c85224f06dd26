/*
 * Feeds JSON texts and rapidjson values to the parser and compares the resulting tree, mostly as
 * printed text. The cases settle what is dropped, what is refused as a whole and which limits on
 * depth and size hold.
 */
#include "net/QVJsonParser.h"

#include "net/GQNull.h"
#include "net/QVErrorMessage.h"
#include "util/AppUtil.h"
#include "util/PicoJson.h"

#include <gtest/gtest.h>
#include <rapidjson/document.h>

namespace {

std::string read(const std::string& json)
{
	// A null root means the text was refused or is no object; "none" keeps that apart from an
	// empty object.
	const Ref<Dictionary> root = QVJsonParser::parse(json);
	std::string text;
	AppUtil::getObjectText(root, text);
	return root ? text : "none";
}

TEST(QVJsonParserTest, ReadsReplies)
{
	const std::pair<std::string, const char*> cases[] = {
	    {R"({"b":1,"a":[2.5,"x"]})", "{b=1.000000,a=[2.500000,x]}"},
	    {R"({"a":true,"b":1,"c":null})", "{b=1.000000,c=null}"},
	    {R"({"a":[true,2,null,false,[]]})", "{a=[2.000000,null,[]]}"},
	    {R"({"a":1,"b":2,"a":3})", "{b=2.000000,a=3.000000}"},
	    {R"({"a":1,"b":2,"a":true})", "{a=1.000000,b=2.000000}"},
	    {R"({"a":9223372036854775807,"b":9223372036854775808})", "{a=9223372036854775808.000000}"},
	    {R"({"a":"\u4fe1\ud83d\ude00","b":"x\u0000y"})", "{a=信😀,b=x}"},
	    {"{}", "{}"},
	    {"[1]", "none"},
	    {"7", "none"},
	};
	for (const auto& [json, text] : cases)
		EXPECT_EQ(read(json), text) << json;

	const Ref<Dictionary> reply = QVJsonParser::parse(R"({"a":1,"b":null})");
	EXPECT_TRUE(is<Double>(reply->get("a")));
	EXPECT_TRUE(is<GQNull>(reply->get("b")));
}

TEST(QVJsonParserTest, RefusesBrokenTexts)
{
	// The second text is balanced and valid JSON, so only its depth of 600 can refuse it.
	const std::string deep(1'000'000, '['), closed = std::string(600, '[') + std::string(600, ']');
	std::string many = "{\"a\":[0"; // a tree takes far more room than its text
	for (int i = 0; i < 2'000'000; ++i)
		many += ",0";
	many += "]}";
	const LogCatcher log;
	int count = 0;
	for (const std::string& json :
	     {std::string(), std::string("{\"a\":1"), std::string("{\"a\":1}x"), deep, closed, many}) {
		EXPECT_EQ(read(json), "none");
		// Each refused text must log exactly one line, so the count rises by one per round.
		EXPECT_EQ(log.count("RAPID PARSE EROR"), ++count);
	}
	EXPECT_EQ(PicoJson::parseObject(many), nullptr);
}

TEST(QVJsonParserTest, ConvertsParsedDocuments)
{
	rapidjson::Document document;
	document.Parse(R"({"a":[1,true]})");
	// The true is left out, so one of two elements remains; converted alone, it gives null.
	EXPECT_EQ(QVJsonParser::parseObject(document)->get<Array>("a")->size(), 1);
	EXPECT_EQ(QVJsonParser::parseArray(document["a"])->size(), 1);
	EXPECT_EQ(QVJsonParser::parseArray(document), nullptr);
	EXPECT_EQ(QVJsonParser::parseValue(document["a"][1]), nullptr);

	const LogCatcher log;
	QVJsonParser::testis(document["a"][0]);
	EXPECT_TRUE(log.has("O=0,A=0,N=1,D=0,B=0,S=0"));
	EXPECT_EQ(QVErrorMessage::getErrorMessage(42), "エラー errorCode=42");
}

} // namespace
