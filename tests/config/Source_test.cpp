// The conversion of the source rows in data/config/ to the tables that the client loads.
#include "base/Files.h"
#include "base/Json.h"
#include "base/Value.h"
#include "config/Config.h"
#include "config/Description.h"
#include "config/MessagePackConverter.h"
#include "config/Sample.h"
#include "config/enums/Quality.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LocalizationDefine.h"
#include "config/records/MessageDefine.h"
#include "config/records/ModeDefine.h"
#include "config/records/TriggerDefine.h"
#include "config/records/WeaponDefine.h"

#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>

namespace fs = std::filesystem;

namespace config {
namespace {

using ::testing::HasSubstr;

class Source : public ::testing::Test {
protected:
    ~Source() override { fs::remove_all(folder_); }

    void Write(const std::string& file, const std::string& json) { base::WriteFile(folder_ / "rows" / file, json); }
    // Returns the errors in the rows; empty if they were joined.
    std::string Join() {
        return ErrorsOf("python3 tools/config_source.py data/schema " + (folder_ / "rows").string() + " " +
                        (folder_ / "out/json").string());
    }
    // A tool must fail exactly if it prints errors.
    std::string ErrorsOf(const std::string& command) {
        const int status = std::system((command + " 2> " + (folder_ / "errors").string()).c_str());
        const std::string errors = base::ReadFile(folder_ / "errors").value_or("");
        EXPECT_EQ(WEXITSTATUS(status) != 0, !errors.empty());
        return errors;
    }
    void Load(Config& config, int32_t group) {
        const Config::MessagePackConverter converter(folder_ / "out");
        EXPECT_EQ(converter.ConvertJsonToMessagePack(), "导出配置表成功");
        config.Init(
            [&](std::string_view name, std::string_view ext) -> std::optional<std::string> {
                if (name == "manifest") return R"({"Path": "data.zip"})";
                return base::ReadFile(folder_ / "out" / (std::string(name) + std::string(ext)));
            },
            group);
    }

    const fs::path folder_ = fs::temp_directory_path() / ("config_source_" + std::to_string(getpid()));
};

TEST_F(Source, RowsAreJoinedAndFilledUp) {
    Write("Weapon/20-bows.json", R"([{"ID": 20, "Name": ["弓", "Bow"]}])");
    Write(
        "Weapon/3.json",
        R"([{"ID": 7, "//": "first", "Name": ["剑", "Sword"], "Quality": "Rare", "AffixesID": null}, {"ID": 3, "Name": ["弓", "Bow"]}])");
    Write("Trigger/1.json", R"([{"ID": 1, "Condition": [{"RightParam1": 2.5, "RightParam2": "Token.Gold"}]}])");
    Write("Mode/1.json", R"([{"ID": 1, "RiftFloor2": {"Min": 1, "Max": 3}}])");
    Write("Global/1.json", R"({"EnergyMax": 7})");
    Write("Global/2.json", R"({"PauseCountdown": 3})");
    Write("group-2/Weapon/1.json", R"([{"ID": 1}])");
    ASSERT_EQ(Join(), "");

    Config config;
    Load(config, 0);
    ASSERT_EQ(config.Weapon.Count(), 3);
    const WeaponDefine& sword = config.Weapon[0];
    EXPECT_EQ(sword.ID, 7) << "files by their numbers, rows in their order";
    EXPECT_EQ(sword.Quality, Quality::Rare);
    EXPECT_TRUE(sword.AffixesID.IsNull() && !sword.BasicsAffixesID.IsNull() && sword.Icon.empty() &&
                !sword.Icon.IsNull());
    EXPECT_EQ(config.GetLocalizationByID(sword.Name.ID)->ChineseSimplified, "剑");
    EXPECT_EQ(config.Weapon[1].Name.ID, config.Weapon[2].Name.ID) << "equal texts are one";
    EXPECT_EQ(config.Trigger[0].Condition[0].RightParam1.Value, 2.5);
    EXPECT_EQ(config.Trigger[0].Condition[0].RightParam2.EnumType, "Token");
    EXPECT_EQ(config.Trigger[0].Condition[0].RightParam2.GetIntValue(), 2);
    EXPECT_EQ(config.Mode[0].RiftFloor2->Max, 3);
    EXPECT_EQ(config.Mode[0].RiftFloor1->Max, 0) << "a range is there, if empty";
    EXPECT_EQ(config.Global->EnergyMax + config.Global->PauseCountdown, 10);
    EXPECT_GT(config.Message.Count(), 300) << "one for each member";

    Config second;
    Load(second, 2);
    EXPECT_EQ(second.Weapon.Count(), 1);
    EXPECT_GT(second.Message.Count(), 300);
}

TEST_F(Source, FaultsAreNamedByFileAndRow) {
    Write("Weapon/1.json",
          R"([{"ID": 1, "Nmae": ["剑", "Sword"]}, {"ID": 1}, {"ID": 10}, {"ID": 2, "Quality": "Rar"},
              {"ID": "3..5", "Attack": "=IDs * 2"}])");
    Write("Weapon/10.json", R"([{"ID": 11, "AffixesID": [1, "2"], "Attack": "much"}])");
    Write("Weapon/notes.json", "[]");
    Write("Armor/1.json", "[]");
    Write("Hero/1.json", "[");
    const std::string errors = Join();
    for (const char* error : {"Weapon/1.json: row 1: WeaponDefine has no field Nmae; is it Name?",
                              "Weapon/1.json: row 2: ID 1 is already in 1.json, row 1",
                              "Weapon/1.json: row 3: ID 10 isn't of this file, whose ids are 1 to 9",
                              "row 4.Quality: Quality has no member 'Rar'; is it Rare?",
                              "row 5: \"=IDs * 2\": the row has no field IDs; is it ID?",
                              "Weapon/10.json: row 1.AffixesID[1]: '2' isn't a whole number",
                              "Weapon/10.json: row 1.Attack: 'much' isn't a number",
                              "Weapon/notes.json: a file is called after the first id", "there is no table Armor",
                              "Hero/1.json: isn't valid JSON"})
        EXPECT_THAT(errors, HasSubstr(error));
}

TEST_F(Source, OneRowStandsForMany) {
    Write("Weapon/1.json", R"([{"ID": "3..5", "Attack": "=ID * 2", "Quality": {"each": ["Common", "Rare", "Epic"]}},
                               {"ID": {"each": [9, 7]}, "AffixesID": "=[one + ID for one in [1, 2]]"},
                               {"ID": 12, "Name": "=[f'{Attack}', f'{Attack} hits']", "Attack": "=ID * 2"}])");
    ASSERT_EQ(Join(), "");
    Config config;
    Load(config, 0);
    ASSERT_EQ(config.Weapon.Count(), 6);
    EXPECT_EQ(config.Weapon[1].ID, 4);
    EXPECT_EQ(config.Weapon[1].Attack, 8);
    EXPECT_EQ(config.Weapon[1].Quality, Quality::Rare);
    EXPECT_EQ(config.Weapon[4].AffixesID[1], 9);
    EXPECT_EQ(config.GetLocalizationByID(config.Weapon[5].Name.ID)->English, "24 hits");
}

TEST_F(Source, RowsThatWouldLeavePlayersStuckAreTold) {
    Write("Mode/1.json", R"([{"ID": 1, "FirstFloor": 1, "LastFloor": 3, "RoomType": [1, 2, 3]}])");
    Write("Floor/1.json", R"([{"ID": "1..3", "RoomNum": 1, "Difficulty": [2]}])");
    Write("RoomType/1.json", R"([{"ID": 1, "FillFewStages": [4], "Room": [1], "Weight": [1]},
                                 {"ID": 2, "FillAllStagesStart": 1, "FillAllStagesEnd": 3, "Room": [1, 2], "Weight": [1, 1]},
                                 {"ID": 3, "RandomStagesStart": 1, "RandomStagesEnd": 3, "Room": [1], "Weight": [1]}])");
    Write("Room/1.json", R"([{"ID": 1}, {"ID": 2, "RoomEvent": [{"RoomEventType": ["Therapist"], "EventID": [1]}]}])");
    Write("RoomHeal/1.json", R"([{"ID": 1, "StageDifficulty": [1]}])");
    Write("Level/1.json",
          R"([{"ID": 1, "Modes": [1], "LevelChallengeID": [1], "LevelChallengeIDMaxLv": [2], "PPmax": 2}])");
    Write("LevelChallenge/1.json", R"([{"ID": 1, "Level": "1..2", "PP": "=2 * Level - 1"}])");
    Write("Quest/1.json", R"([{"ID": 1, "CompleteQuestCondition": 1, "DecText": ["%d 颗星", "Stars: %d"],
                               "Condition": [{"InputValue1": "LevelID", "Operator": "Equal", "InputConst1": 1}]}])");
    const std::string errors = Join();
    for (const char* error : {"Mode 1: RoomType 1 is for floor 4 of 3", "Mode 1: floor 3 may stay without a room",
                              "RoomHeal 1: StageDifficulty lacks [2]", "Level 1: its challenges never make PPmax 2",
                              "Quest 1: condition 0 compares with InputConstSet, which is empty",
                              "\"Stars: %d\" contains a formula, a format or an escape"})
        EXPECT_THAT(errors, HasSubstr(error));
}

TEST_F(Source, TradesAndUpgradesThatCheatAreTold) {
    Write("ShopCommodity/1.json",
          R"([{"ID": 1, "GoodsType": "Fodder", "GoodsId": 1, "GoodsNum": 20,
               "PriceCostGoodsType": ["Token"], "PriceCostGoodsID": [1], "Price": [10]},
              {"ID": 2, "GoodsType": "Token", "GoodsId": 1, "GoodsNum": 50,
               "PriceCostGoodsType": ["Money"], "PriceCostGoodsID": [0], "Price": [6]}])");
    const auto exchange = [&](const std::string& gems) {
        Write("ExchangeActivity/1.json", R"([{"ID": 1, "ExchangeID": 1, "CostGoodsType": ["Fodder"], "CostGoodsID": [1],
              "CostGoodsNum": [10], "RewardGoodsType": ["Token"], "RewardGoodsID": [1], "RewardGoodsNum": [)" +
                                             gems + "]}]");
    };
    Write("Weapon/1.json", R"([{"ID": 1, "Attack": 1}])");
    Write("WeaponBase/1.json", R"([{"ID": 1, "WeaponID": 1, "AscendID": 1}])");
    Write("WeaponAscend/1.json", R"([{"ID": 1, "Mul_Attack": 1}])");
    Write("WeaponGrow/1.json", R"([{"Level": "1..3", "Attack": "=10 + Level / 2"}])");
    constexpr const char* Loop =
        "ShopCommodity 1: what it gives returns more than it takes, by way of ExchangeActivity";
    exchange("6"); // 10 gems become 12
    const std::string errors = Join();
    for (const char* error : {Loop, "ShopCommodity 2: costs 60 moon drops, and what it holds is sold for 50 elsewhere",
                              "its numbers stay the same after level 2"})
        EXPECT_THAT(errors, HasSubstr(error));
    exchange("5");
    EXPECT_THAT(Join(), ::testing::Not(HasSubstr(Loop)));
}

TEST_F(Source, ArchivesAreCheckedWithoutTheirSources) {
    const Config::Loader sample = SampleLoader();
    base::WriteFile(folder_ / "manifest.json", sample("manifest", "json").value());
    base::WriteFile(folder_ / "data0.zip", sample("data0", "zip").value());
    // Relative, since a shell reads it: the project's own path may contain spaces.
    const fs::path tool = fs::relative(fs::read_symlink("/proc/self/exe").parent_path() / "config_tool");
    const auto check = [&] { return ErrorsOf(tool.string() + " " + folder_.string()); };
    EXPECT_EQ(check(), "");

    // No row refers to this table, so the error is only found when reading it.
    base::WriteFile(folder_ / "data12.zip", WriteArchive({{"ShieldedFont", "\x91"}}));
    EXPECT_THAT(check(), HasSubstr("ShieldedFont: FormatException"));
}

TEST_F(Source, ATableThatCanNotBeReadStopsTheExport) {
    fs::create_directories(folder_ / "json/0/Hero.json");
    EXPECT_THROW(Config::MessagePackConverter(folder_).ConvertJsonToMessagePack(), base::IOException);
    EXPECT_FALSE(fs::exists(folder_ / "data0.zip"));
}

TEST(Converter, RefusesWhatIsNotOfAFieldsKind) {
    const auto convert = [](const char* json) { return Config::MessagePackConverter::ConvertTable("Weapon", json); };
    EXPECT_EQ(convert("null"), "\xc0");
    EXPECT_THROW(convert(R"([{"ID": "one"}])"), base::FormatException);
    EXPECT_THROW(convert(R"([{"ID": 3000000000}])"), base::FormatException);
    EXPECT_THROW(convert(R"([{"Quality": "Rar"}])"), base::FormatException);
    EXPECT_THROW(convert(R"([{"AffixesID": 1}])"), base::FormatException);
    EXPECT_THROW(convert(R"([{"Icon": 5}])"), base::FormatException);
    EXPECT_THROW(convert("[null]"), base::FormatException);
    EXPECT_THROW(convert("[{]"), base::FormatException);

    Config config;
    config.InitWithKVs({{"Weapon", convert(R"([{"Name": {"ID": 1, "Params": ["x", 7, 0.5, true]}}])")}});
    EXPECT_EQ(base::ToJson(config.Weapon[0].Name.Params), R"(["x","7","0.5","True"])") << "these may be of any kind";
}

TEST(Records, CanBeReadFromJsonAndTravelAsValues) {
    const auto weapon = base::FromJson<WeaponDefine>(
        R"({"ID": 3, "Icon": "Sword", "Quality": "Rare", "AffixesID": [4, 5, 6], "Name": {"ID": 7}})");
    EXPECT_EQ(weapon.AffixesID[2], 6);
    const base::Json json = base::Json::Parse(base::ToJson(weapon));
    EXPECT_EQ(json["Icon"].AsString(), "Sword");
    EXPECT_EQ(json["AffixesID"].Size(), 3u);
    EXPECT_EQ(base::Value(weapon.Icon).Unbox<std::string>(), "Sword");
}

} // namespace
} // namespace config
