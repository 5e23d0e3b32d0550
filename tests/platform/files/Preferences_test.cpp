#include "platform/files/Preferences.h"

#include "base/EngineLog.h"
#include "platform/Application.h"
#include "platform/files/Folders.h"
#include "platform/system/Device.h"

#include <gtest/gtest.h>

using namespace platform;

namespace {

TEST(Preferences, OutliveTheProgramAndABrokenFile) {
    Application outer; // provides a temporary folder for the test
    const auto folder = Folders::Persistent().Root();
    const ApplicationOptions options{.persistentFolder = folder};
    {
        Application application(options);
        Preferences::Set("quality", 2);
        Preferences::Set("volume", 0.25);
        Preferences::Set("name", "英雄");
        Preferences::Set("muted", true);
        application.Step();
        EXPECT_TRUE(Folders::Persistent().Exists("preferences.json"));
    }
    {
        Application application(options);
        EXPECT_EQ(Preferences::Get("quality", 1), 2);
        EXPECT_EQ(Preferences::Get("volume", 1.0), 0.25);
        EXPECT_EQ(Preferences::Get("name", ""), "英雄");
        EXPECT_TRUE(Preferences::Get("muted", false));
        EXPECT_EQ(Preferences::Get("name", 7), 7); // has another type
        EXPECT_EQ(Preferences::Get("missing", 3), 3);
        Preferences::Delete("name");
        EXPECT_FALSE(Preferences::Has("name"));
    }
    base::WriteFile(folder / "preferences.json", "{\"quality\": ");
    base::EngineLog::SetQuiet(true);
    Application application(options);
    EXPECT_EQ(Preferences::Get("quality", 1), 1);
    EXPECT_TRUE(Folders::Persistent().Exists("preferences.json.broken"));
    base::EngineLog::SetQuiet(false);
}

TEST(Folders, AnApplicationWithoutAWindowLeavesNothingBehind) {
    std::filesystem::path root;
    {
        Application application;
        root = Folders::Persistent().Root();
        Folders::Persistent().Write("a/b.txt", "text");
        EXPECT_TRUE(std::filesystem::exists(root / "a/b.txt"));
    }
    EXPECT_FALSE(std::filesystem::exists(root));
}

TEST(Device, OpensOnlyWebAddresses) {
    Application application;
    base::EngineLog::SetQuiet(true);
    EXPECT_TRUE(Device::OpenAddress("https://example.com/a?b=c&d=$(e)"));
    EXPECT_TRUE(Device::OpenAddress("HTTP://example.com"));
    for (const char* bad : {"", "http://", "file:///etc/passwd", "javascript:alert(1)", "-https://a", " https://a", "https://a b", "https://a\n--x"})
        EXPECT_FALSE(Device::OpenAddress(bad)) << bad;
    base::EngineLog::SetQuiet(false);
}

TEST(Device, KeepsItsId) {
    Application application;
    const std::string id = Device::Id();
    EXPECT_EQ(id.size(), 32u);
    const Application again({.persistentFolder = Folders::Persistent().Root()});
    EXPECT_EQ(Device::Id(), id);
}

TEST(Device, HasAnIdAlsoWithoutAFolderToKeepItIn) {
    base::EngineLog::SetQuiet(true);
    const Application application({.persistentFolder = "/dev/null/nowhere"});
    const std::string id = Device::Id();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(Device::Id(), id);
    base::EngineLog::SetQuiet(false);
}

} // namespace
