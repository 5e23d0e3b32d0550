/*
 * Checks what is kept on disk between starts: preferences, the private folders and the id of the
 * device. A restart is played by creating another Application with the same persistent folder, and
 * the static Preferences, Folders and Device then work for the newest one. An outer Application
 * usually comes first, because it supplies a temporary place that is removed with it. Many tests
 * prepare a damaged or blocked file before the inner application starts, since that is when the
 * folders are taken over.
 */
#include "platform/files/Preferences.h"

#include "base/EngineLog.h"
#include "platform/Application.h"
#include "platform/files/Folders.h"
#include "platform/system/Device.h"

#include <gtest/gtest.h>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>
#include <chrono>
#include <thread>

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
        // One frame is enough for the file to appear, so preferences don't depend on the
        // application being closed properly.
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
    // Written while no inner application runs, so none can save over it. The text stops in the
    // middle of the JSON: the start must fall back to defaults, hence 1 instead of the stored 2,
    // and keep the unreadable file under another name.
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
        // The path is copied because Folders can't be asked for it once the application has ended.
        root = Folders::Persistent().Root();
        Folders::Persistent().Write("a/b.txt", "text");
        EXPECT_TRUE(std::filesystem::exists(root / "a/b.txt"));
    }
    EXPECT_FALSE(std::filesystem::exists(root));
}

TEST(Folders, AreClosedToOtherUsersAndClearedOfInterruptedWrites) {
    const Application outer;
    const auto root = Folders::Persistent().Root() / "data";
    base::WriteFile(root / "account/player.db.7-1.tmp", "");
    base::WriteFile(root / "account/player.db.7-2.tmp", ""); // perhaps of another client that is just writing
    // Only age tells the two leftovers apart. The one from two hours ago is removed, and the fresh
    // one stays because its writer may still be busy.
    std::filesystem::last_write_time(root / "account/player.db.7-1.tmp",
                                     std::filesystem::file_time_type::clock::now() - std::chrono::hours(2));
    std::filesystem::permissions(root, std::filesystem::perms(0755)); // as older versions left it
    const Application application({.persistentFolder = root, .temporaryFolder = root / "cache"});
    EXPECT_FALSE(Folders::Persistent().Exists("account/player.db.7-1.tmp"));
    EXPECT_TRUE(Folders::Persistent().Exists("account/player.db.7-2.tmp"));
    // The persistent folder existed with wider permissions and the temporary one is new, yet both
    // must end up open to their owner alone.
    for (const auto& folder : {Folders::Persistent().Root(), Folders::Temporary().Root()})
        EXPECT_EQ(std::filesystem::status(folder).permissions(), std::filesystem::perms::owner_all) << folder;
}

TEST(Device, OpensOnlyWebAddresses) {
    Application application;
    base::EngineLog::SetQuiet(true);
    // Characters that mean something to a shell are allowed in an address, and the scheme may be
    // in capitals.
    EXPECT_TRUE(Device::OpenAddress("https://example.com/a?b=c&d=$(e)"));
    EXPECT_TRUE(Device::OpenAddress("HTTP://example.com"));
    // Refused are an address without a host, other schemes, a leading dash that a command could
    // take for an option, and white space anywhere.
    for (const char* bad : {"", "http://", "file:///etc/passwd", "javascript:alert(1)", "-https://a", " https://a",
                            "https://a b", "https://a\n--x"})
        EXPECT_FALSE(Device::OpenAddress(bad)) << bad;
    base::EngineLog::SetQuiet(false);
}

TEST(Device, KeepsItsId) {
    Application application;
    const std::string id = Device::Id();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_TRUE(Device::IsIdSaved());
    const Application again({.persistentFolder = Folders::Persistent().Root()});
    EXPECT_EQ(Device::Id(), id);
}

TEST(Device, SavesANewIdOnceItsFolderCanBeWritten) {
    base::EngineLog::SetQuiet(true);
    const Application outer;
    const auto blocked = Folders::Persistent().Root() / "disk";
    // A file where a folder is needed makes it impossible to create "data" below it, whatever
    // rights the user has.
    base::WriteFile(blocked, "a file in place of the folder");
    const ApplicationOptions options{.persistentFolder = blocked / "data"};
    std::string id;
    {
        Application application(options);
        id = Device::Id();
        EXPECT_EQ(id.size(), 32u);
        application.Step(5);
        // The id can be used although it couldn't be saved, and IsIdSaved admits that.
        EXPECT_FALSE(Device::IsIdSaved());
        std::filesystem::remove(blocked);
        // With the obstacle gone, the application must try again by itself, so that the next one
        // reads the same id.
        application.Step(5); // nobody asks for the id meanwhile
    }
    const Application again(options);
    EXPECT_EQ(Device::Id(), id);
    base::EngineLog::SetQuiet(false);
}

// Has the accepted form of 32 hexadecimal digits. Being fixed, it lets a test tell an id that was
// found from one that was newly made.
constexpr const char* SoundId = "e5a6b1c2d3e4f5061728394a5b6c7d8e";

TEST(Device, DoesntReplaceAnIdThatAppearsLater) {
    base::EngineLog::SetQuiet(true);
    const Application outer;
    const auto data = Folders::Persistent().Root() / "data";
    base::WriteFile(data, "not mounted yet");
    Application application({.persistentFolder = data});
    EXPECT_NE(Device::Id(), SoundId);
    std::filesystem::remove(data);
    // While the application still holds an unsaved id of its own, the folder turns up with an id
    // from before. The retry in the next step must leave that file as it is.
    base::WriteFile(data / "device_id", SoundId);
    application.Step(5);
    EXPECT_EQ(base::ReadFile(data / "device_id"), SoundId);
    base::EngineLog::SetQuiet(false);
}

TEST(Device, SetsADamagedIdAside) {
    base::EngineLog::SetQuiet(true);
    const Application outer;
    const auto file = Folders::Persistent().Root() / "device_id";
    const ApplicationOptions options{.persistentFolder = Folders::Persistent().Root()};
    // One value has a byte that isn't a digit, one has the right length but only zero bytes, and
    // the others are too short, empty or far too long. The last consists of valid digits, so its
    // length alone must rule it out.
    for (const std::string& damaged : {std::string("e5a6b1c2d3e4f5061728394a5b6c7d\xE9"), std::string(32, '\0'),
                                       std::string("e5a6b1c2d3e4f506"), std::string(), std::string(5000, 'a')}) {
        base::WriteFile(file, damaged);
        const Application application(options);
        EXPECT_EQ(Device::Id().size(), 32u);
        EXPECT_EQ(base::ReadFile(file), Device::Id());
        ASSERT_TRUE(Device::BrokenIdFile());
        // The old content is kept byte for byte, while device_id now holds the new id and nothing
        // else.
        EXPECT_EQ(base::ReadFile(*Device::BrokenIdFile()), damaged);
    }
    base::EngineLog::SetQuiet(false);
}

TEST(Device, SetsAsideWhatStandsInPlaceOfItsId) {
    namespace fs = std::filesystem;
    base::EngineLog::SetQuiet(true);
    const Application outer;
    const fs::path elsewhere = Folders::Temporary().Root();
    const ApplicationOptions options{.persistentFolder = Folders::Persistent().Root()};
    const auto file = options.persistentFolder / "device_id";
    // The empty path stands for a folder that isn't empty, which can't simply be deleted or
    // overwritten. The others make links, one to a folder and one to nothing.
    for (const fs::path& target : {fs::path(), elsewhere, elsewhere / "missing"}) {
        // Clears away the id saved in the round before, as otherwise the link couldn't be created.
        fs::remove(file);
        if (target.empty())
            fs::create_directories(file / "inside");
        else
            fs::create_symlink(target, file);
        std::string id;
        {
            const Application application(options);
            id = Device::Id();
            EXPECT_TRUE(Device::IsIdSaved()) << target;
            EXPECT_TRUE(Device::BrokenIdFile()) << target;
        }
        const Application again(options);
        EXPECT_EQ(Device::Id(), id) << target;
        // Only the start that set something aside reports it. The next one finds a sound id.
        EXPECT_FALSE(Device::BrokenIdFile()) << target;
    }
    base::EngineLog::SetQuiet(false);
}

TEST(Device, ReadsAnIdThatTheUserKeepsElsewhere) {
    const Application outer;
    // A link to a readable file is followed, and the line break that an editor leaves at the end
    // isn't part of the id.
    base::WriteFile(Folders::Temporary().Root() / "mine", SoundId + std::string("\n"));
    std::filesystem::create_symlink(Folders::Temporary().Root() / "mine", Folders::Persistent().Root() / "device_id");
    const Application application({.persistentFolder = Folders::Persistent().Root()});
    EXPECT_EQ(Device::Id(), SoundId);
    EXPECT_FALSE(Device::BrokenIdFile());
}

TEST(Device, TwoFirstStartsAtOnceMakeOneId) {
    const Application application;
    const std::filesystem::path folder = Folders::Persistent().Root();
    const int other = open(folder.c_str(), O_RDONLY | O_DIRECTORY); // a client that is just saving its id
    // Locks of flock belong to the opened file, not to the process, so this one holds up
    // Device::Id() as another program's would.
    ASSERT_EQ(flock(other, LOCK_EX), 0);
    std::thread saving([&] {
        // The pause gives the main thread time to ask for the id and wait for the lock. The id is
        // written before close releases the lock, so whoever waited finds it instead of making a
        // second one.
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        base::WriteFile(folder / "device_id", SoundId);
        close(other);
    });
    EXPECT_EQ(Device::Id(), SoundId);
    EXPECT_TRUE(Device::IsIdSaved());
    saving.join();
}

} // namespace
