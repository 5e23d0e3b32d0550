// Loading the configuration: groups, overrides, damaged data and look-ups.
#include "base/EngineLog.h"
#include "base/Exceptions.h"
#include "base/TypeInfo.h"
#include "config/DefineExtensions.h"
#include "config/Global.h"
#include "config/Manifest.h"
#include "config/Sample.h"
#include "config/enums/GoodsType.h"
#include "config/enums/MailType.h"
#include "config/records/ChapterDefine.h"
#include "config/records/FloorDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/MailTemplateDefine.h"
#include "config/records/MetaEnumExtensionDefine.h"
#include "config/records/SkeletonDefine.h"

#include <gmock/gmock.h>

#include <mutex>
#include <regex>

namespace config {
namespace {

using ::testing::Test;

// Collects warnings and errors in one text, one line each, so that a test can compare everything
// logged. Information is dropped, and a lock guards the text against logging from several threads.
class Lines : public IDataConfigLogger {
public:
    void Info(const std::string&) override {}
    void Warning(const std::string& log) override { Add(log); }
    void Error(const std::string& log) override { Add(log); }
    std::string Take() {
        const std::lock_guard lock(mutex_);
        // Taking the text also clears it, so each call returns only what was logged since the one
        // before. Tests rely on this to check one step at a time.
        return std::exchange(text_, "");
    }

private:
    void Add(const std::string& log) {
        const std::lock_guard lock(mutex_);
        text_ += log + "\n";
    }
    std::mutex mutex_;
    std::string text_;
};

class Configuration : public Test {
protected:
    // Members are initialized before the constructor's body runs, so the logger already exists
    // here.
    Configuration() { DataConfigLogger::InitLogger(lines); }
    // Runs before the members are destroyed, and keeps later tests from logging into this
    // fixture's text.
    ~Configuration() override { DataConfigLogger::InitLogger(nullptr); }

    std::shared_ptr<Lines> lines = std::make_shared<Lines>();
};

// Gives the tests access to the look-up index of any table.
class OpenConfig : public Config {
public:
    // The table is given by its position in AllTables(), and the keys must come in the order in
    // which that table's info names them.
    const void* Find(size_t table, std::span<const Key> keys) const { return data_[table]->Find(keys); }
};

// Builds the key of each table's first row through the type descriptions and expects the index to
// lead back to that very row. A table added to AllTables() is covered without a change here.
TEST_F(Configuration, EveryLookUpAnswersInTheSample) {
    for (const int32_t group : {0, 1}) {
        OpenConfig config;
        config.Init(SampleLoader(), group);
        EXPECT_EQ(lines->Take(), "");
        for (size_t table = 0; table < AllTables().size(); table++) {
            const TableInfo& info = AllTables()[table];
            const base::FieldInfo& member = Tables::DescribeFields()[table];
            // A field is found by its place within Tables, so the pointer must be converted from
            // Config before its type is lost.
            const void* rows = member.In(static_cast<const Tables*>(&config));
            // Stops the test if the table has no rows, since the code below reads row 0.
            ASSERT_GT(member.type().count(rows), 0u) << info.name;
            if (info.keys.empty()) continue;
            const void* row = member.type().at(rows, 0);
            std::vector<Key> keys;
            // The outer loop runs over the key names, not the fields, so the keys end up in the
            // order the index expects even if the record declares them differently.
            for (const std::string_view name : info.keys) {
                for (const base::FieldInfo& field : info.record().fields()) {
                    if (field.name != name) continue;
                    // Text keys are stored as Text. Any other key field is read as four bytes,
                    // enums included, so a key of another width would be misread here.
                    if (field.type().kind == base::Kind::Custom)
                        keys.emplace_back(std::string_view(*static_cast<const Text*>(field.In(row))));
                    else
                        keys.emplace_back(*static_cast<const int32_t*>(field.In(row)));
                }
            }
            // Compares addresses, so an equal copy or a later row with the same key would fail.
            EXPECT_EQ(config.Find(table, keys), row) << info.name;
        }
        EXPECT_EQ(config.GetHeroByID(config.Hero[0].ID), &config.Hero[0]);
        EXPECT_EQ(config.GetChapter1(config.Chapter[0].ID, config.Chapter[0].HardLevel), &config.Chapter[0]);
        EXPECT_EQ(config.GetMailTemplateByType(MailType::GM)->Type, MailType::GM);
        EXPECT_EQ(config.GetMetaEnumExtension("GoodsType", 0)->Type, "GoodsType");
        EXPECT_EQ(config.GetGlobal(), config.Global);
    }
}

// Group 3 brings its own Floor, so the base's floor 2 is gone rather than merged in. Level is
// missing from group 3 and comes from the base, while Hero is ignored because the base lacks it.
// Group -4 has no tables at all and gets those of the base.
TEST_F(Configuration, AGroupReplacesWholeTablesOfTheBase) {
    const Config::Loader loader = LoaderOf({
        {0, {{"Floor", R"([{"ID": 1, "TokenNum": 1}, {"ID": 2}])"}, {"Level", R"([{"ID": 1}])"}}},
        {3, {{"Floor", R"([{"ID": 1, "TokenNum": 3}])"}, {"Hero", R"([{"ID": 1}])"}}},
    });
    Config base, third, unknown;
    base.Init(loader, 0);
    third.Init(loader, 3);
    unknown.Init(loader, -4);
    EXPECT_EQ(base.GetFloorByID(1)->TokenNum, 1);
    EXPECT_EQ(unknown.GetFloorByID(1)->TokenNum, 1);
    EXPECT_EQ(third.GetFloorByID(1)->TokenNum, 3);
    EXPECT_FALSE(third.GetFloorByID(2)) << "only the base has it";
    EXPECT_TRUE(third.GetLevelByID(1));
    EXPECT_TRUE(third.Hero.empty()) << "the base has no such table";
}

TEST_F(Configuration, ADamagedTableStaysEmptyAndIsNamed) {
    const std::string floors = Config::MessagePackConverter::ConvertTable("Floor", R"([{"ID": 1}, {"ID": 2}])");
    std::string nested = Config::MessagePackConverter::ConvertTable("Floor", "[{}]");
    // Byte 0 holds the number of rows and byte 1 the number of fields in the only row. Adding one
    // works while that count fits into the low four bits, that is, up to 14 fields before the
    // change.
    nested[1]++; // a valid row with an additional element, which is skipped
    // The additional element is a million arrays, each inside the one before, with a null at the
    // core. Skipping it must end in an error and not exhaust the stack.
    nested += std::string(1'000'000, '\x91') + "\xc0";
    // Among these, \x07 is the number 7 instead of an array, \x91\xc0 is one row that is null, and
    // \xdd\x7f\xff\xff\xff announces 2147483647 rows although a single byte follows.
    const std::pair<const char*, std::string> cases[] = {
        {"cut", floors.substr(0, floors.size() - 3)},
        {"of another kind", "\x07"},
        {"with a row that is none", "\x91\xc0"},
        {"empty", ""},
        {"longer than its bytes", "\xdd\x7f\xff\xff\xff\x90"},
        {"nested without end", nested},
    };
    for (const auto& [what, bytes] : cases) {
        Config config;
        // Level is intact in every case, to show that damage to one table does not cost the
        // others.
        config.InitWithKVs({{"Floor", bytes},
                            {"floor", "no table"},
                            {"Level", Config::MessagePackConverter::ConvertTable("Level", R"([{"ID": 1}])")}});
        // A table that failed to load is an empty list and not a null one, so code that loops over
        // it needs no special case.
        EXPECT_TRUE(config.Floor.empty() && !config.Floor.IsNull()) << what;
        EXPECT_TRUE(config.GetLevelByID(1)) << what;
        // The message is compared only up to the position, which differs from case to case.
        EXPECT_TRUE(
            lines->Take().starts_with("加载Messagepack表报错了,错误为Floor: FormatException: not readable at byte "))
            << what;
    }
}

TEST_F(Configuration, AKeyThatOccursTwiceFailsTheLoad) {
    const auto load = [](const JsonTables& tables) {
        Config config;
        config.Init(LoaderOf({{0, tables}}), 0);
    };
    const JsonTables twice = {{"Floor", R"([{"ID": 1}, {"ID": 1}])"}};
    // Rows are counted from one in the message, so the second of the two is row 2.
    EXPECT_THAT([&] { load(twice); },
                testing::ThrowsMessage<base::ArgumentException>(
                    testing::StrEq("the table Floor has no sound index: the ID 1 occurs twice, again in row 2")));
    // A null text can not serve as a key, even when it occurs once.
    EXPECT_THROW(load({{"Note", R"([{"NoteID": null}])"}}), base::ArgumentException);
    // Text keys are case-sensitive, so "a" and "A" are two keys. Chapter is looked up by ID and
    // HardLevel and tolerates rows that agree in both.
    EXPECT_NO_THROW(
        load({{"Note", R"([{"NoteID": "a"}, {"NoteID": "A"}])"}, {"Chapter", R"([{"ID": 1}, {"ID": 1}])"}}));
}

TEST_F(Configuration, ArchivesAreReadByTheNamesOfTheirEntries) {
    const std::string one = Config::MessagePackConverter::ConvertTable("Floor", R"([{"ID": 1}])");
    // The folder is dropped from an entry's name, and so is the .bytes that the writer appends,
    // but the .old before it belongs to the table's name and stays.
    const Config::TableMap read = ReadArchive(WriteArchive({{"tables/Floor", one}, {"Floor.old", one}}));
    EXPECT_EQ(read, (Config::TableMap{{"Floor", one}, {"Floor.old", one}}));

    std::string damaged = WriteArchive({{"Floor", std::string(5000, 'x') + one}});
    // Byte 60 lies behind the 30 fixed bytes of the entry's header and the 11 of the name
    // Floor.bytes, so neither of them is touched.
    damaged[60] = static_cast<char>(damaged[60] ^ 0x55);
    EXPECT_THROW(ReadArchive(damaged), base::IOException);
    EXPECT_THROW(ReadArchive("no archive"), base::IOException);

    std::string asked;
    const auto remember = [&](std::string_view name, std::string_view ext) -> std::optional<std::string> {
        if (name == "manifest") return R"({"Path": "some/folder/data.x.zip"})";
        // Appends instead of assigning, so a second request for an archive would show up in the
        // comparison.
        asked += std::string(name) + "|" + std::string(ext);
        return std::nullopt;
    };
    // The manifest's path loses its folder, is split at the last dot only, and gets the group
    // number after the name. An archive that can not be found is no error here.
    Config::Manifest(remember).ReadCustom(-3);
    EXPECT_EQ(asked, "data.x-3|.zip");
}

TEST_F(Configuration, OnlyEntriesThatEndInBytesAreTables) {
    // The writer only supports one extension, so replace it in the output.
    const auto withEnding = [](const char* ending) {
        // The name stands both in front of the data and in the directory at the end, and the
        // pattern replaces both. Each ending must be six characters long like .bytes, or the
        // offsets stored in the archive would no longer match.
        return ReadArchive(std::regex_replace(WriteArchive({{"Floor", "x"}}), std::regex(R"(\.bytes)"), ending));
    };
    // The ending is compared without regard to case.
    EXPECT_EQ(withEnding(".BYTES"), (Config::TableMap{{"Floor", "x"}}));
    EXPECT_TRUE(withEnding(".bytez").empty());
    // Both names become Floor once their folders are dropped, and the later entry wins.
    EXPECT_EQ(ReadArchive(WriteArchive({{"a/Floor", "earlier"}, {"b/Floor", "later"}})).at("Floor"), "later");
    // An archive without entries is valid, unlike the empty text below, which is no archive.
    EXPECT_TRUE(ReadArchive(WriteArchive({})).empty());
    EXPECT_THROW(ReadArchive(""), base::IOException) << "a download that brought nothing";
}

TEST_F(Configuration, AnEntryCanNotClaimMoreThanItsBytesCouldHold) {
    // Four mebibytes of zeros come close to the best ratio the compression can reach, so the size
    // check must let them through.
    const std::string zeros(1 << 22, '\0');
    std::string archive = WriteArchive({{"Floor", zeros}});
    EXPECT_TRUE(ReadArchive(archive).at("Floor") == zeros) << "nothing packs better";

    // In a directory record of a zip archive the unpacked size takes bytes 24 to 27, lowest byte
    // first.
    constexpr size_t highestByteOfSize = 27;
    // The size was 0x00400000 and now reads 0x20400000, so about 516 MiB are claimed for the same
    // few packed bytes. Searching from the end finds the directory record and not a chance match
    // in the data.
    archive[archive.rfind("PK\x01\x02") + highestByteOfSize] = 0x20;
    EXPECT_THAT([&] { ReadArchive(archive); },
                testing::ThrowsMessage<base::IOException>(testing::HasSubstr("Floor.bytes is far too large")));
}

TEST_F(Configuration, AMissIsReportedWithItsKeys) {
    Config config;
    // No tables are given, so each look-up below must miss.
    config.InitWithKVs({});
    EXPECT_FALSE(config.GetLevelByID(-7));
    EXPECT_FALSE(config.GetMailTemplateByType(MailType::GM));
    // A number without a member is logged as the number, while GM above is logged by name.
    EXPECT_FALSE(config.GetMailTemplateByType(static_cast<MailType>(12345)));
    // The key looks like a placeholder and must reach the log as it is, not be filled in as one.
    EXPECT_FALSE(config.GetNoteByNoteID("{0}"));
    // Look-ups by several keys list the bare values without the names of the keys.
    EXPECT_FALSE(config.GetActivityRankReward1(1, 2, 3));
    EXPECT_FALSE(config.GetSkeleton1("bone", "Head"));
    EXPECT_EQ(lines->Take(),
              "查询Level表失败: id: -7\n查询MailTemplate表失败: type: GM\n查询MailTemplate表失败: type: 12345\n"
              "查询Note表失败: noteID: {0}\n查询ActivityRankReward表失败:1, 2, 3\n查询Skeleton表失败:bone, Head\n");
    // These three miss without logging anything.
    EXPECT_FALSE(config.GetFodderByID(1));
    EXPECT_FALSE(config.GetMetaEnumExtension("Token", 1));
    EXPECT_FALSE(config.GetGlobal());
    EXPECT_EQ(lines->Take(), "");
}

TEST_F(Configuration, TheFirstOfSeveralRowsAnswers) {
    Config config;
    config.Init(
        LoaderOf(
            {{0,
              {{"Chapter",
                R"([{"ID": 1, "HardLevel": 2}, {"ID": 1, "HardLevel": 1, "LockIcon": "first"}, {"ID": 1, "HardLevel": 1}])"}}}}),
        0);
    // The first row has another HardLevel. The second and third both match, and the second
    // answers.
    EXPECT_EQ(config.GetChapter1(1, 1)->LockIcon, "first");
}

TEST_F(Configuration, TheManagerKeepsWhatItHandedOut) {
    DataTableManager manager;
    EXPECT_FALSE(manager.ConfigData());
    // Global has to be there even if it is empty, because a load without it is refused, as shown
    // further down.
    manager.Init(LoaderOf({{0, {{"Global", "{}"}, {"Floor", R"([{"ID": 1, "TokenNum": 1}])"}}}}), 0);
    const auto old = manager.ConfigData();
    const auto floor = old->GetFloorByID(1);

    manager.Init(LoaderOf({{0, {{"Global", "{}"}, {"Floor", R"([{"ID": 1, "TokenNum": 2}])"}}}}), 0);
    EXPECT_EQ(manager.ConfigData()->GetFloorByID(1)->TokenNum, 2);
    EXPECT_EQ(floor->TokenNum, 1) << "a replaced record stays readable";

    // The same tables again, as after a logout, take no further memory.
    const auto changed = manager.ConfigData();
    // Loading unchanged tables gives the same object again, so pointers taken before the switch
    // still compare equal.
    manager.SwitchGroup(0);
    EXPECT_EQ(manager.ConfigData(), changed);

    // If the constants are missing or no archive can be read, the group keeps its previous data.
    const auto current = manager.ConfigData();
    // Both failures must come before the current data is replaced.
    EXPECT_THROW(manager.Init(LoaderOf({{0, {{"Floor", "[]"}}}}), 0), base::FormatException);
    EXPECT_THROW(manager.Init([](auto, auto) { return std::nullopt; }, 0), base::IOException);
    EXPECT_EQ(manager.ConfigData(), current);
    // SwitchGroup takes no loader and depends on one given to Init before. The group changes
    // although the load fails, so afterwards there is no configuration, not even that of group 0.
    EXPECT_THROW(manager.SwitchGroup(7), base::IOException);
    EXPECT_FALSE(manager.ConfigData()) << "nothing was ever loaded for it";
}

TEST_F(Configuration, GoodsThatFlyAsTheirTypeAreReportedByItsText) {
    UseTables({{"FlyEffect", R"([{"GoodsType": "Token", "ID": 0}])"},
               {"MetaEnumExtension", R"([{"Type": "GoodsType", "Value": 0, "Text": {"ID": 5}}])"},
               {"Localization", R"([{"ID": 5, "ChineseSimplified": "货币"}])"}});
    // Discards what setting up the tables may have logged, so that only the look-up is compared.
    lines->Take();
    // There is no row for ID 3, so the miss is logged first and then the fallback to ID 0. The
    // second line names the type by its display text: Token has the value 0, its row points to
    // text 5, and that is 货币.
    DefineHelper::GetFlyEffectDefineByTypeAndID(GoodsType::Token, 3);
    EXPECT_EQ(lines->Take(),
              "查询FlyEffect表失败:Token, 3\n飞行特效的GoodsType和ID没有对应的配置,使用货币默认的ID为0的配置\n");
}

TEST_F(Configuration, EffectsWithoutARowHaveNothingSpecial) {
    UseTables(
        {{"EffectAttribute",
          R"([{"Name": "Slow", "Enable": false, "Countdown": true, "LeavingStateDuration": 1.5, "MaxDuration": 2.5},
                                       {"Name": "Plain", "Enable": true}])"}});
    // Slow counts as synchronized with Enable set to false, and Plain does not with Enable set to
    // true.
    EXPECT_TRUE(Global::IsMarkedUsingSync("Slow") && Global::IsMarkedAsCountdown("Slow"));
    EXPECT_FALSE(Global::IsMarkedUsingSync("Plain") || Global::IsMarkedUsingSync("None") ||
                 Global::IsMarkedAsCountdown("None"));
    // An effect without a row adds 0 to the 1.5 of Slow.
    EXPECT_EQ(Global::GetLeavingStateDuration("Slow") + Global::GetLeavingStateDuration("None"), 1.5f);
    EXPECT_EQ(Global::GetEffectMaxDuration("Slow"), 2.5f);
    // The largest float stands for no limit. Plain has a row but no MaxDuration and gets the same
    // answer as an effect without a row.
    EXPECT_EQ(Global::GetEffectMaxDuration("Plain"), 3.4028235E+38f);
    EXPECT_EQ(Global::GetEffectMaxDuration("None"), 3.4028235E+38f);
}

} // namespace
} // namespace config
