/*
 * Checks how loosely written server addresses become URLs and how parts of a path are joined.
 * ServerEntry keeps its state between static calls, so the order in a test matters: the entry
 * address stands in for a login server that isn't named, and the login server's host for a gateway
 * or payment address without one.
 */
#include "network/ServerEntry.h"
#include "network/URLUtility.h"

#include "base/EngineLog.h"

#include <gtest/gtest.h>

namespace network {

namespace {

TEST(ServerEntry, EntryAddressesMayBeLoose) {
    // A missing port becomes 50060 and a missing path a single slash, but an address that already
    // has a scheme stays as it is, even without a final slash.
    const std::pair<const char*, const char*> cases[] = {
        {"  10.0.0.1 ", "http://10.0.0.1:50060/"},
        {"game.example:8080", "http://game.example:8080/"},
        {"10.0.0.1:8080/entry", "http://10.0.0.1:8080/entry"},
        {"https://game.example", "https://game.example"},
        {"http://game.example/entry", "http://game.example/entry"},
        {"http://10.0.0.1:50060/entry", "http://10.0.0.1:50060/entry"},
    };
    for (const auto& [raw, url] : cases) {
        EXPECT_TRUE(ServerEntry::Initialize(raw)) << raw;
        EXPECT_EQ(ServerEntry::EntryUrl(), url);
    }
    // Blank input is reported by the return value, whereas a port that is empty, not a number or
    // out of range throws.
    EXPECT_FALSE(ServerEntry::Initialize("  "));
    for (const char* bad : {"host:", "host:80a", "host:-1", "host:70000"})
        EXPECT_THROW(ServerEntry::Initialize(bad), base::FormatException) << bad;
}

TEST(ServerEntry, KnowsAddressesFromNames) {
    // Leading zeros are fine up to three digits, so "000" passes and "0004" doesn't.
    for (const char* address : {"0.0.0.0", "255.249.199.99", "127.000.00.1"})
        EXPECT_TRUE(ServerEntry::IsIpv4(address)) << address;
    for (const char* other : {"", "1.2.3", "1.2.3.4.5", "1.2.3.", "1..2.3", "1.2.3.256", "1.2.3.0004", "1.2.3.4\n",
                              " 1.2.3.4", "1.2.3.a", "game.example"})
        EXPECT_FALSE(ServerEntry::IsIpv4(other)) << other;

    testing::internal::CaptureStdout();
    ServerEntry::TestParser();
    const std::string printed = testing::internal::GetCapturedStdout();
    EXPECT_NE(
        printed.find("3 ====> 10.0.0.1:50060/entry -->  | 10.0.0.1 | 50060 | /entry | http://10.0.0.1:50060/entry\n"),
        std::string::npos)
        << printed;
}

TEST(ServerEntry, EachServerTellsOfTheNext) {
    ServerEntry::Initialize("entry.example");
    ServerEntry::SetLogin({}, protocol::EnvType::EnvReview);
    EXPECT_EQ(ServerEntry::LoginUrl(), "http://entry.example/");
    ServerEntry::SetLogin({.Host = "login.example", .Port = 81}, protocol::EnvType::EnvDefault);
    EXPECT_EQ(ServerEntry::LoginUrl(), "http://login.example:81/");
    ServerEntry::SetLogin({.Url = "https://login.example/login"}, protocol::EnvType::EnvDefault);
    EXPECT_EQ(ServerEntry::LoginUrl(), "https://login.example/login");

    ServerEntry::SetGateway({.Port = 5000}, 0);
    EXPECT_EQ(ServerEntry::Gateway(), (ServerAddress{"login.example", 5000}));
    EXPECT_EQ(ServerEntry::GameSessionValidTime(), 1800); // the default
    ServerEntry::SetPayNotify({});
    EXPECT_EQ(ServerEntry::PaymentNotifyUrl(), "http://login.example/payment-notify");
    ServerEntry::SetPayNotify({.Url = "https://pay.example:444/notify"});
    // The role address keeps the scheme, host and port of the payment address and replaces its
    // path.
    EXPECT_EQ(ServerEntry::DevGetRoleJsonUrl(7), "https://pay.example:444/role/7");

    base::EngineLog::SetQuiet(true);
    ServerEntry::SetBattleServer("1.2.3.4", 0);
    EXPECT_FALSE(ServerEntry::BattleServer());
    base::EngineLog::SetQuiet(false);
}

TEST(URLUtility, JoinsWithOneSlash) {
    EXPECT_EQ(URLUtility::CombineUri({}), "");
    // A lone part loses its closing slashes of both kinds, but the last of several parts keeps
    // one, as "x/y/" below shows.
    EXPECT_EQ(URLUtility::CombineUri({"x/\\/"}), "x");
    EXPECT_EQ(URLUtility::CombineUri({"x/", "/y"}), "x/y");
    EXPECT_EQ(URLUtility::CombineUri({"x\\", "y"}), "x/y");
    EXPECT_EQ(URLUtility::CombineUri({"x/", "y/"}), "x/y/");
    EXPECT_EQ(URLUtility::CombineUri({"x", "", "y"}), "x/y");
    EXPECT_EQ(URLUtility::CombineUri({"x", "///"}), "x/");
}

} // namespace

} // namespace network
