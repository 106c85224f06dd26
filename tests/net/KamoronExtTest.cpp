/*
 * Checks the calls between the game and the phone's side, in both directions. The tests replace
 * single device methods with functions of their own, or clear the whole bridge, and look at the
 * answers and the log. Calls from the phone are noted first and reach the game's listeners when
 * the main thread runs.
 */
#include "Road.h"

#include "net/DeviceAccess.h"
#include "net/InterfaceJNI.h"

namespace {

using KamoronExtTest = RoadTest;

} // namespace

TEST_F(KamoronExtTest, AnswersNothingWithoutAPhonesSide)
{
	EXPECT_FALSE(readUUID().has_value());
	writeUUID("key");
	EXPECT_EQ(readUUID(), "key");
	startIndicatorJni();
	EXPECT_TRUE(isIndicatorJni());

	// A method that is there but answers nothing gives an empty text. With the bridge cleared,
	// below, there is no value at all.
	device::manager::getIPAddress.set([] { return std::nullopt; });
	EXPECT_EQ(getIPAddress(), "");

	LogCatcher log;
	device::bridge::clear();
	EXPECT_FALSE(readUUID().has_value());
	EXPECT_FALSE(getIPAddress().has_value());
	EXPECT_EQ(encryptor("body", "12345678"), "");
	EXPECT_EQ(copyAllFile("copy", folder), 0);
	EXPECT_FALSE(KamoronExt::DeviceAccess::isGooglePlaySignIn());
	EXPECT_EQ(InterfaceJNI::getUnixEpoch(), 0);
	EXPECT_FALSE(isIndicatorJni());
	EXPECT_TRUE(log.has("sharedInstanceJni NULL"));
	// An int is an instance without the wanted method, so the first lookup succeeds and the second
	// fails with a message of its own.
	device::manager::sharedInstance.set([] { return std::make_shared<int>(); });
	EXPECT_FALSE(isIndicatorJni());
	EXPECT_TRUE(log.has("Failed to get method id of isIndicator"));
}

TEST_F(KamoronExtTest, BreadCrumbsWaitForTheCrashReporter)
{
	using KamoronExt::DeviceAccess;
	std::string crumbs;
	device::activity::addBreadCrumb.set([&](const std::string& text) { crumbs += text; });
	DeviceAccess::addBreadCrumb("a");
	DeviceAccess::startSmartBeat("");
	DeviceAccess::addBreadCrumb("b");
	// The crumb from before the start is dropped, not kept for later.
	EXPECT_EQ(crumbs, "b");
}

TEST_F(KamoronExtTest, HearsThePhonesSide)
{
	LogCatcher log;
	std::string heard;
	KamoronExt::listen([&](int result) { heard += "film " + std::to_string(result) + ";"; },
	                   [&] { heard += "sign-in;"; });
	device::client::ndkFinishMovie(1);
	device::client::ndkOnSignInSucceeded();
	device::client::ndkOnSignInFailed();
	device::client::ndkTwitterLoginSuccess("TOKEN", "SECRET");
	// Nothing is heard until the main thread runs. The failed sign-in adds nothing even then.
	EXPECT_EQ(heard, "");
	mainThread::run();
	EXPECT_EQ(heard, "film 1;sign-in;");
	// The listeners refer to a local text, so they have to go before it does.
	KamoronExt::listen(nullptr, nullptr);

	std::string posted;
	device::activity::onTweetButton2.set([&](const std::string& token, const std::string& secret,
	                                         const std::string& text,
	                                         const std::string& picture) { posted = token + secret + text + picture; });
	KamoronExt::DeviceAccess::onTweetButton2("text", "picture");
	// Token and secret come from the login above; the caller gives just text and picture.
	EXPECT_EQ(posted, "TOKENSECRETtextpicture");
	EXPECT_FALSE(log.has("TOKEN") || log.has("SECRET"));
}
