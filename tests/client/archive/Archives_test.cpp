// The archive on the device: every kind of value, damaged entries, and a process that is killed while saving.
#include "client/archive/Archive.h"
#include "client/archive/ArchiveLoader.h"
#include "client/archive/ArchiveSaver.h"
#include "client/archive/PlayerArchive.h"
#include "client/session/PlayerController.h"
#include "framework/EngineLogCapture.h"
#include "framework/mvc/ModelManager.h"
#include "framework/time/TimeEventController.h"
#include "platform/Application.h"
#include "platform/files/Folders.h"
#include "platform/time/TimeScale.h"

#include <gtest/gtest.h>

#include <sys/wait.h>
#include <unistd.h>
#include <chrono>
#include <csignal>

namespace client {
namespace {

enum class Mood : int32_t { Sleepy, Awake };
BASE_ENUM(Mood, Sleepy, Awake)

struct Bag {
    std::string Name;
    std::vector<int32_t> Items;
    std::map<std::string, bool> Seen;
    BASE_RECORD(Bag, Name, Items, Seen)
    bool operator==(const Bag&) const = default;
};

struct Model {
    bool Open = true;
    int64_t Time = 5;
    Mood Now = Mood::Sleepy;
    client::Bag Bag;
    int exposed = 0;

    void ArchiveFields(ArchiveWalk& walk) {
        walk.Value(Open, "Open", "Model", ArchiveType::Client);
        walk.Value(Time, "Time", "Model", ArchiveType::Client, 7);
        walk.Value(Now, "Now", "Model", ArchiveType::Client);
        walk.Object(Bag, "Bag", "Model", ArchiveType::Client);
    }
    void ExposeData() {
        exposed++;
        throw InvalidOperationException("it goes on all the same");
    }
};

struct ArchiveTest : testing::Test {
    ArchiveTest() { Open(); }
    ~ArchiveTest() override {
        ArchiveManager::Release();
        framework::TimeEventController::Release();
    }
    void Open(Action loadAgain = {}) {
        const auto file = Folders::Persistent().Root() / "account" / "Test.db";
        saver = Make<ArchiveSaver>(file);
        loader = Make<ArchiveLoader>(file);
        ArchiveManager::Instance().Init(ArchiveType::Client, saver, loader, std::move(loadAgain));
    }
    std::string Stored(std::string_view table, std::string_view label, bool isObject = false) {
        return loader->Load(table, label, isObject).value_or("nothing");
    }

    Application application;
    framework::EngineLogCapture log;
    Ref<ArchiveSaver> saver;
    Ref<ArchiveLoader> loader;
};

TEST_F(ArchiveTest, KeepsEveryKindOfValueAsATextThatOtherVersionsRead) {
    Archive::SaveValue(true, "T", "Bool", ArchiveType::Client);
    Archive::SaveValue(int64_t(-9007199254740993), "T", "Long", ArchiveType::Client);
    Archive::SaveValue(Mood::Awake, "T", "Enum", ArchiveType::Client);
    Archive::SaveValue(std::string("It's 晚安"), "T", "Text", ArchiveType::Client);
    const Bag bag{"It's", {1, 2}, {{"a", true}}};
    Archive::SaveObject(bag, "T", "Bag", ArchiveType::Client);
    EXPECT_EQ(Stored("T", "Bool"), "nothing"); // within the same second
    TimeScale::SetPaused("test", true);        // a paused game is written too
    for (int i = 0; i < 11; i++) application.Step(0.1);
    EXPECT_EQ(Stored("T", "Bool"), "True");
    EXPECT_EQ(Stored("T", "Long"), "-9007199254740993");
    EXPECT_EQ(Stored("T", "Enum"), "Awake");
    EXPECT_EQ(Stored("T", "Text"), "It's 晚安");
    EXPECT_EQ(Stored("T", "Bag", true), R"({"Name":"It's","Items":[1,2],"Seen":{"a":true}})");
    Bag read;
    Archive::LoadObject(read, "T", "Bag", ArchiveType::Client);
    EXPECT_EQ(read, bag);
    EXPECT_EQ(Archive::LoadValue<int64_t>("T", "Long", ArchiveType::Client), -9007199254740993);

    Archive::SaveValue(1, "T", "Same", ArchiveType::Client);
    Archive::SaveValue(2, "T", "Same", ArchiveType::Client, true);
    saver->Update(); // the older one was still waiting
    EXPECT_EQ(Stored("T", "Same"), "2");
}

TEST_F(ArchiveTest, WalksAnObjectAndSurvivesWhatItCantRead) {
    Model model{.Open = false, .Time = 9, .Now = Mood::Awake, .Bag = {"b", {}, {}}};
    Archive::Save(model);
    saver->Update();
    Model read;
    Archive::Load(read);
    EXPECT_TRUE(!read.Open && read.Time == 9 && read.Now == Mood::Awake && read.Bag.Name == "b" && read.exposed == 1);

    saver->InsertValues("Model", {{"Value_Time", "soon"}, {"Value_Now", "Dozing"}, {"References_Bag", "{"}});
    saver->UpdateValues("Model", {"Key"}, {"Value_Gone"}, {"Key"}, {"="}, {"Value_Open"});
    Archive::Load(read);
    EXPECT_TRUE(!read.Open && read.Time == 7 && read.Now == Mood::Sleepy && read.Bag.Name == "b");
    EXPECT_EQ(log.Count(LogKind::Warning), 3u);
    Archive::LoadObject(read.Bag, "Model", "Bag", ArchiveType::Client); // without a default it is reset
    EXPECT_EQ(read.Bag, Bag());
    Archive::LoadObject(read.Bag, "Model", "None", ArchiveType::Client, model.Bag);
    EXPECT_EQ(read.Bag, model.Bag);
    EXPECT_EQ(Archive::LoadValue("None", "X", ArchiveType::Player, 3), 3);
    EXPECT_TRUE(log.lines[log.lines.size() - 2] == "获取不到Loader, ArchiveType: Player" &&
                log.lines.back().starts_with("存档读取值类型数据出现问题 "));

    // Only the section whose name is invalid for a table is rejected.
    Archive::SaveValue(1, "T; --", "X", ArchiveType::Client);
    Archive::SaveValue(4, "T", "X", ArchiveType::Client);
    saver->Update();
    EXPECT_EQ(Stored("T", "X"), "4");
}

struct Regions {
    std::set<int64_t> Shown;
    std::map<Mood, std::set<Mood>> Open;
    BASE_RECORD(Regions, Shown, Open)
    bool operator==(const Regions&) const = default;
};

TEST_F(ArchiveTest, StoresSetsAsArraysAndEnumerationKeysByName) {
    const Regions regions{{9007199254740993, 2}, {{Mood::Awake, {Mood::Sleepy, Mood::Awake}}, {Mood{7}, {}}}};
    Archive::SaveObject(regions, "T", "Regions", ArchiveType::Client, true);
    EXPECT_EQ(Stored("T", "Regions", true), R"({"Shown":[2,9007199254740993],"Open":{"Awake":[0,1],"7":[]}})");
    Regions read{{5}, {}};
    Archive::LoadObject(read, "T", "Regions", ArchiveType::Client);
    EXPECT_EQ(read, regions);
}

TEST_F(ArchiveTest, ANumberThatDoesNotFitLoadsAsTheDefault) {
    const std::pair<std::string, int32_t> cases[] = {{"2147483647", INT32_MAX},
                                                     {"-2147483648", INT32_MIN},
                                                     {"0", 0},
                                                     {"2147483648", 42},
                                                     {"3000000000", 42},
                                                     {"-2147483649", 42},
                                                     {"1.5", 42},
                                                     {"", 42},
                                                     {"1e30", 42},
                                                     {"99999999999999999999", 42}};
    for (const auto& [text, expected] : cases) {
        SCOPED_TRACE(text);
        Archive::SaveValue(text, "T", "X", ArchiveType::Client, true);
        const size_t warnings = log.Count(LogKind::Warning);
        EXPECT_EQ(Archive::LoadValue<int32_t>("T", "X", ArchiveType::Client, 42), expected);
        EXPECT_EQ(log.Count(LogKind::Warning) - warnings, expected == 42 ? 1u : 0u);
    }
    Archive::SaveValue(std::string("4294967297"), "T", "X", ArchiveType::Client, true);
    EXPECT_EQ(Archive::LoadValue("T", "X", ArchiveType::Client, Mood::Sleepy), Mood::Sleepy);
}

TEST_F(ArchiveTest, AClosedOrMissingArchiveLeavesFieldsAlone) {
    Model model{.Time = 9};
    loader->CloseConnection();
    Archive::Load(model);
    EXPECT_EQ(model.Time, 9);
    ArchiveManager::Instance().CloseAllArchiveDBConnect();
    Archive::Load(model);
    EXPECT_EQ(model.Time, 9);
}

TEST_F(ArchiveTest, ASectionThatCannotBeWrittenDoesNotHoldUpTheOthers) {
    Archive::SaveValue(0, "PlayerData", "X", ArchiveType::Client, true);
    for (int32_t i = 1; i <= 3; i++) {
        Archive::SaveValue(i, "playerdata", "X", ArchiveType::Client, i == 2);
        Archive::SaveValue(i, "PlayerData", "X", ArchiveType::Client);
        Archive::SaveValue(i, "zone", "X", ArchiveType::Client);
        saver->Update();
        EXPECT_EQ(Stored("PlayerData", "X"), std::to_string(i));
        EXPECT_EQ(Stored("zone", "X"), std::to_string(i));
    }
}

TEST_F(ArchiveTest, KeepsSavesWhileTheFileIsLockedAndWritesThemAfterwards) {
    Archive::SaveValue(1, "T", "Old", ArchiveType::Client, true);
    Database other(Folders::Persistent().Root() / "account" / "Test.db");
    other.Run("begin immediate");
    Archive::SaveValue(2, "T", "Cached", ArchiveType::Client);
    Archive::SaveValue(3, "T", "AtOnce", ArchiveType::Client, true);
    for (int i = 0; i < 3000; i++) application.Step(0.1); // waiting for the lock at each flush would take minutes
    EXPECT_EQ(Stored("T", "Old"), "1");
    EXPECT_EQ(Stored("Other", "X"), "nothing");
    EXPECT_EQ(log.Count(LogKind::Warning), 2u);
    other.Run("rollback");
    for (int i = 0; i < 180; i++) application.Step(0.1);
    EXPECT_EQ(Stored("T", "Cached"), "2");
    EXPECT_EQ(Stored("T", "AtOnce"), "3");
}

TEST_F(ArchiveTest, AFileThatIsHeldAtTheStartIsOpenedOnceItIsFree) {
    Archive::SaveValue(1, "T", "Old", ArchiveType::Client, true);
    ArchiveManager::Instance().CloseAllArchiveDBConnect();
    Database other(Folders::Persistent().Root() / "account" / "Test.db");
    other.Run("begin exclusive");
    EXPECT_THROW(Open(), IOException);
    Archive::SaveValue(2, "T", "New", ArchiveType::Client, true);
    for (int i = 0; i < 250; i++) application.Step(0.1);
    EXPECT_FALSE(saver->Initialized());
    other.Run("rollback");
    for (int i = 0; i < 250; i++) application.Step(0.1);
    EXPECT_EQ(Stored("T", "Old"), "1");
    EXPECT_EQ(Stored("T", "New"), "2");
}

TEST_F(ArchiveTest, AFileThatIsHeldAtTheStartIsLoadedBeforeItIsWritten) {
    Model model{.Time = 99, .Bag = {"full", {1, 2}, {}}};
    Archive::Save(model);
    ArchiveManager::Instance().UpdateSaver();
    ArchiveManager::Instance().CloseAllArchiveDBConnect();
    Database other(Folders::Persistent().Root() / "account" / "Test.db");
    other.Run("begin exclusive");
    model = Model();
    EXPECT_THROW(Open([] { FAIL() << "it was loaded already"; }), IOException);
    Archive::Load(model); // from a copy
    EXPECT_EQ(model.Time, 99);
    EXPECT_EQ(model.Bag.Name, "full");
    EXPECT_TRUE(std::filesystem::is_empty(Folders::Temporary().Root()));
    for (const int64_t next : {100, 101}) {
        model.Time = next;
        Archive::Save(model);
        EXPECT_EQ(Archive::LoadValue<int64_t>("Model", "Time", ArchiveType::Client), next);
    }
    other.Run("rollback");
    for (int i = 0; i < 250; i++) application.Step(0.1);
    EXPECT_EQ(Stored("Model", "Time"), "101");
    EXPECT_EQ(Stored("Model", "Open"), "True");
}

TEST_F(ArchiveTest, AFileThatIsMissingAtTheStartIsLoadedBeforeItIsWritten) {
    Model model{.Time = 99, .Bag = {"full", {1, 2}, {}}};
    Archive::Save(model);
    Archive::SaveValue(1, "T", "Choice", ArchiveType::Client);
    ArchiveManager::Instance().UpdateSaver();
    ArchiveManager::Instance().CloseAllArchiveDBConnect();
    const auto folder = Folders::Persistent().Root() / "account";
    std::filesystem::rename(folder, folder.string() + ".later"); // its disk isn't mounted yet
    WriteFile(folder, "a file in its place");
    model = Model();
    EXPECT_ANY_THROW(Open([&] { Archive::Load(model); }));
    Archive::Load(model);
    EXPECT_EQ(model.Time, 5);
    Archive::Save(model);                                                    // the defaults
    EXPECT_EQ(Archive::LoadValue("T", "Choice", ArchiveType::Client, 0), 0); // this one isn't loaded again
    Archive::SaveValue(0, "T", "Choice", ArchiveType::Client);
    Archive::SaveValue(2, "T", "New", ArchiveType::Client);
    std::filesystem::remove(folder);
    std::filesystem::rename(folder.string() + ".later", folder);
    for (int i = 0; i < 250; i++) application.Step(0.1);
    EXPECT_EQ(model.Time, 99);
    EXPECT_EQ(model.Bag.Name, "full");
    EXPECT_EQ(Stored("Model", "Time"), "99");
    EXPECT_EQ(Stored("T", "New"), "2");
    EXPECT_EQ(Stored("T", "Choice"), "1");
    Archive::SaveValue(3, "T", "Choice", ArchiveType::Client, true);
    EXPECT_EQ(Stored("T", "Choice"), "3");
    for (const int64_t next : {100, 101}) {
        model.Time = next;
        Archive::Save(model);
        saver->Update();
        EXPECT_EQ(Stored("Model", "Time"), std::to_string(next));
    }
}

TEST_F(ArchiveTest, AFolderThatCannotBeWrittenAtTheStartIsUsedOnceItCan) {
    ArchiveManager::Instance().CloseAllArchiveDBConnect();
    const auto folder = Folders::Persistent().Root() / "account";
    std::filesystem::remove_all(folder);
    WriteFile(folder, "a file in its place");
    EXPECT_ANY_THROW(Open());
    Archive::SaveValue(2, "T", "New", ArchiveType::Client, true);
    for (int i = 0; i < 250; i++) application.Step(0.1);
    EXPECT_FALSE(saver->Initialized());
    std::filesystem::remove(folder);
    for (int i = 0; i < 250; i++) application.Step(0.1);
    EXPECT_EQ(Stored("T", "New"), "2");
}

struct DrawModel : framework::BaseModel, IExposable {
    int32_t draws = 0;
    void Reset() override { draws = 0; }
    void ArchiveFields(ArchiveWalk& walk) override { walk.Value(draws, "draws", "DrawModel", ArchiveType::Client); }
};
struct MailModel : framework::BaseModel {
    void Reset() override {}
};

TEST_F(ArchiveTest, LoadsAndSavesAllModelsAtOnce) {
    framework::ModelManager models;
    models.AddModel(Make<MailModel>());
    models.AddModel(Make<DrawModel>());
    models.GetModel<DrawModel>()->draws = 9;
    Archive::Save(models);
    saver->Update();
    models.ResetAllModels();
    Archive::Load(models);
    EXPECT_EQ(models.GetModel<DrawModel>()->draws, 9);
}

// What the client's models store for a player, by section and key. `begin` changes the file before it is loaded.
using Entries = std::map<std::string, std::string>;
Entries LoadAndSave(framework::ModelManager& models, const char* name, const char* begin = nullptr) {
    const auto file = Folders::Persistent().Root() / name;
    ArchiveManager::Instance().Restart();
    if (begin) {
        Database before(file);
        for (const auto& table : before.Query("select name from sqlite_master where type = 'table'"))
            before.Run("update \"" + table.Text(0) + "\" set Value = ? where Key like 'References%'", begin);
    }
    const Ref<ArchiveSaver> saver = Make<ArchiveSaver>(file);
    ArchiveManager::Instance().Init(ArchiveType::Player, saver, Make<ArchiveLoader>(file));
    Archive::Load(models);
    Archive::Save(models);
    saver->Update();
    Entries entries;
    for (const std::string_view table : ArchiveTableName::All)
        if (saver->ExistTable(table))
            for (const auto& row : saver->ReadFullTable(table))
                entries[std::string(table) + "/" + row.Text(0)] = row.Text(1);
    return entries;
}

TEST_F(ArchiveTest, AResetForgetsWhatTheLastPlayerHadStored) {
    framework::ModelManager models;
    models.RegisterAll();
    const Entries none = LoadAndSave(models, "first.db");
    ASSERT_GT(none.size(), 20u);
    // Each entry takes the contents that have its form. The next player's file is new each time.
    size_t changed = 0;
    for (const auto& [content, next] : {std::pair("[7]", "lists.db"),
                                        {R"({"7":7})", "maps.db"},
                                        {R"({"7":[7]})", "lists-by-id.db"},
                                        {R"({"ID":7})", "records.db"}}) {
        for (const auto& [key, text] : LoadAndSave(models, "first.db", content)) changed += none.at(key) != text;
        models.ResetAllModels();
        EXPECT_EQ(LoadAndSave(models, next), none) << content;
    }
    EXPECT_GT(changed, 10u);
}

TEST_F(ArchiveTest, RefusesWhatWouldChangeAStatement) {
    saver->CreateTable("chat", {"Key", "Value"}, {"TEXT", "TEXT"}, "Key");
    saver->InsertValues("chat", {{"1", "a'); drop table chat; --"}, {"2", "b"}, {"3", "c"}});
    saver->UpdateValues("chat", {"Value"}, {"it's"}, {"Key"}, {">="}, {"2"});
    const auto rows = saver->GetSortedValue("chat", "Value", "it's", "=", "Key", "DESC", 1);
    ASSERT_EQ(rows.size(), 1u);
    EXPECT_EQ(rows[0].Text(0), "3");
    EXPECT_EQ(saver->GetSortedValue("chat", "Key", "asc", 0).size(), 3u);
    EXPECT_EQ(saver->GetSortedValue("chat", "Value", "it%", "LIKE", "Key", "asc", 0).size(), 2u);
    EXPECT_THROW(saver->InsertValues("chat", {{"4", "d"}, {"5"}}), IOException);
    EXPECT_EQ(saver->ReadFullTable("chat").size(), 3u); // all of them, or none
    EXPECT_THROW(saver->ReadFullTable("chat; drop table chat"), ArgumentException);
    EXPECT_THROW(saver->UpdateValues("chat", {"Value"}, {"x"}, {"Key"}, {"or 1 ="}, {"1"}), ArgumentException);
    saver->DeleteTable("chat");
    EXPECT_TRUE(saver->ExistTable("chat"));
    EXPECT_FALSE(saver->ExistTable("Chat"));
}

// File permissions don't stop root. A file with a later format version is read-only too.
TEST_F(ArchiveTest, AFileThatCanOnlyBeReadIsRefusedWhenItIsOpened) {
    ArchiveManager::Instance().CloseAllArchiveDBConnect();
    constexpr size_t WriteVersion = 18;
    std::string bytes = *Folders::Persistent().Read("account/Test.db");
    bytes.at(WriteVersion) = 9;
    Folders::Persistent().Write("account/Test.db", bytes);
    EXPECT_THROW(Open(), IOException);
}

TEST_F(ArchiveTest, ADamagedFileIsKeptBesideANewOne) {
    const std::pair<const char*, std::function<void(std::string&)>> damages[] = {
        {"no database", [](std::string& bytes) { bytes.replace(0, 6, "Hello!"); }},
        {"an unknown format", [](std::string& bytes) { bytes.at(47) = 99; }},
        {"cut short", [](std::string& bytes) { bytes.resize(bytes.size() / 2); }},
        {"a page that only a read would meet", [](std::string& bytes) { bytes.replace(4096, 64, 64, 'x'); }},
    };
    Archive::SaveValue(1, "T", "X", ArchiveType::Client, true);
    for (const auto& [name, damage] : damages) {
        SCOPED_TRACE(name);
        ArchiveManager::Instance().CloseAllArchiveDBConnect();
        std::string bytes = *Folders::Persistent().Read("account/Test.db");
        damage(bytes);
        Folders::Persistent().Write("account/Test.db", bytes);
        log.lines.clear();
        Open();
        EXPECT_TRUE(Folders::Persistent().Read("account/Test.db.damaged") == bytes);
        EXPECT_EQ(Stored("T", "X"), "nothing");
        Archive::SaveValue(2, "T", "X", ArchiveType::Client, true);
        ArchiveManager::Instance().CloseAllArchiveDBConnect();
        Open();
        EXPECT_EQ(Stored("T", "X"), "2");
        ASSERT_EQ(log.lines.size(), 1u);
        EXPECT_NE(log.lines[0].find("Test.db is damaged"), std::string::npos);
    }
}

// Older versions named the folder after the account's id, which may be all that a login needs.
TEST_F(ArchiveTest, TakesOverTheFolderOfAnOlderVersion) {
    const auto accounts = Folders::Persistent().Root() / "account";
    const auto old = accounts / "account_my%20id";
    PlayerController::Instance().AccountId = "my id";
    PlayerController::Instance().PlayerID = 7;
    const auto store = [](const std::filesystem::path& file, const std::map<std::string, std::string>& values) {
        std::filesystem::create_directories(file.parent_path());
        const Ref<ArchiveSaver> writing = Make<ArchiveSaver>(file);
        writing->InitDatabase();
        for (const auto& [key, value] : values) writing->Save("T", key, false, value, true);
    };
    const auto stored = [](const std::string& key) {
        ArchiveLoader reading(PlayerArchiveFile());
        reading.InitDatabase();
        return reading.Load("T", key, false).value_or("nothing");
    };
    store(old / "player_7.db", {{"Seen", "1"}, {"Bought", "1"}});
    store(old / "player_8.db", {{"Seen", "8"}});
    EXPECT_EQ(stored("Seen"), "1");
    EXPECT_EQ(PlayerArchiveFile().string().find("my"), std::string::npos);
    EXPECT_FALSE(std::filesystem::exists(old));

    // The older version was used again. Its folder is complete again after an interrupted move, too.
    store(old / "player_7.db", {{"Seen", "2"}, {"New", "2"}});
    std::filesystem::last_write_time(old / "player_7.db",
                                     std::filesystem::file_time_type::clock::now() + std::chrono::hours(1));
    std::filesystem::copy(old, accounts / "kept", std::filesystem::copy_options::recursive);
    for (int i = 0; i < 2; i++) {
        EXPECT_EQ(stored("Seen"), "2");
        EXPECT_EQ(stored("New"), "2");
        EXPECT_EQ(stored("Bought"), "1");
        EXPECT_FALSE(std::filesystem::exists(old));
        if (i == 0) std::filesystem::rename(accounts / "kept", old);
    }
    PlayerController::Instance().PlayerID = 8;
    EXPECT_EQ(stored("Seen"), "8");
    PlayerController::Instance().PlayerID = 0;
    PlayerController::Instance().AccountId.clear();
}

// A child process saves pairs of equal numbers continuously, and is killed at a random moment.
TEST_F(ArchiveTest, IsWholeWheneverTheProgramIsKilled) {
    const auto file = Folders::Persistent().Root() / "killed.db";
    int64_t last = 0;
    for (int round = 0; round < 12; round++) {
        int hasSaved[2];
        ASSERT_EQ(pipe(hasSaved), 0);
        const pid_t child = fork();
        if (child == 0) {
            const Ref<ArchiveSaver> writing = Make<ArchiveSaver>(file);
            writing->InitDatabase();
            for (int64_t i = last + 1;; i++) {
                writing->Save("A", "Number", false, std::to_string(i), false);
                writing->Save("B", "Number", false, std::to_string(i), false);
                writing->Update();
                if (i == last + 1 && write(hasSaved[1], "", 1) != 1) _exit(1);
            }
        }
        char byte;
        EXPECT_EQ(read(hasSaved[0], &byte, 1), 1);
        usleep(static_cast<useconds_t>(round * 3'777));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        for (const int end : hasSaved) close(end);
        ArchiveLoader reading(file);
        reading.InitDatabase();
        const std::string a = reading.Load("A", "Number", false).value_or("0");
        ASSERT_EQ(a, reading.Load("B", "Number", false).value_or("0"));
        ASSERT_GT(std::stoll(a), last);
        last = std::stoll(a);
    }
}

} // namespace
} // namespace client
