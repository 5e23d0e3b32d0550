// The layouts of runs: floors, rifts, rooms and the paths between them.
#include "battle/Sample.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/RoguelikeGenerator.h"
#include "battle/rundata/RGDataManager.h"
#include "config/Config.h"
#include "config/records/FloorDefine.h"
#include "config/records/InfiniteModeDefine.h"
#include "config/records/ModeDefine.h"
#include "config/records/RiftDefine.h"

#include "base/Context.h"
#include "base/Json.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

// Generates run layouts, sends them through JSON and back, and checks which ones load, which
// floors can be passed and how the way back out of a rift is found. Tests that generate a layout
// install the sample tables and enter a Context scope first; the route test builds its Mode by
// hand and needs neither.
TEST(RunLayout, IsTheSameForTheSameSeedAndFillsEveryFloorOfTheSampleWorld) {
    UseBattleSample();
    Context battle;
    const Context::Scope scope(battle);
    int layouts = 0, rifts = 0;
    for (const ModeDefine& define : ConfigData().Mode) {
        for (int64_t seed = 1; seed <= 20; seed++, layouts++) {
            const auto mode = RoguelikeGenerator::GenerateMode(define.ID, 0, seed);
            const std::string json = ToJson(*mode);
            ASSERT_EQ(json, ToJson(*RoguelikeGenerator::GenerateMode(define.ID, 0, seed)));
            ASSERT_EQ(json, ToJson(*Mode::FromJson(json))); // also checks that all floors and rooms are playable

            // From each rift, there is a way back to its start.
            for (const auto& rift : mode->RiftList) {
                rifts++;
                RoomTopologyLocation at{1, 0, rift->RiftID, 0};
                bool isFound = false;
                // The rift doesn't say which main floor it hangs from, so each one is tried in
                // turn. The index is raised once more after a hit, so only isFound is of use after
                // the loop.
                for (; at.mainPathFloorIndex < static_cast<int32_t>(mode->FloorList.size()) && !isFound;
                     at.mainPathFloorIndex++) {
                    // A wrong guess of the main floor makes FindPrevLocation throw, which here
                    // only means that the search goes on.
                    try {
                        const auto before = mode->FindPrevLocation(at);
                        const auto& entrances = mode->LocateFloor(before)->RiftList;
                        isFound = std::ranges::find(entrances, rift->RiftID) != entrances.end();
                    } catch (const InvalidOperationException&) {}
                }
                EXPECT_TRUE(isFound) << "mode " << define.ID << " rift " << rift->RiftID;
            }
        }
    }
    // A layout whose last floor was moved forward survives serialisation.
    const auto race = RoguelikeGenerator::GenerateMode(11, 0, 1);
    race->FillLastFloorAt(2, 3);
    // The checks below read the rebuilt object, so they hold only if the move of the last floor is
    // part of the JSON.
    const auto resumed = Mode::FromJson(ToJson(*race));
    EXPECT_TRUE(resumed->IsPassableFloor({1, 2, 0, 0}, nullptr));
    EXPECT_FALSE(resumed->IsPassableFloor({1, 1, 0, 0}, nullptr));
    // Without these two counts, the test would pass with no modes or no rifts at all.
    EXPECT_GT(layouts, 0);
    EXPECT_GT(rifts, 0);
}

TEST(RunLayout, LeavesOutWhatCannotBePlaced) {
    UseBattleSample();
    config::UseSampleWith(
        {{"Mode", R"({"ID": 901, "FirstFloor": 101, "LastFloor": 102, "RoomType": [901, 902]})"},
         {"RoomType", R"({"ID": 901, "Room": [2], "Weight": [1], "RandomStagesStart": 1, "RandomStagesEnd": 2,
                          "RandomNumStart": 5, "RandomNumEnd": 1},
                         {"ID": 902, "Room": [9999, 1], "Weight": [1000, 1], "FillFewStages": [1]})"}});
    Context battle;
    const Context::Scope scope(battle);
    const auto mode = RoguelikeGenerator::GenerateMode(901, 102, 1);
    // Room 9999 outweighs room 1 by 1000 to 1, so a draw by weight alone would almost surely not
    // give room 1. The second floor stays in the list, but empty.
    EXPECT_EQ(mode->GetRooms(), (std::vector<std::vector<int32_t>>{{1}, {}}));
}

TEST(RunLayout, RefusesLayoutsFromOutsideThatCannotBePlayed) {
    UseBattleSample();
    for (const char* json : {R"({})", R"({"ModeID":1})", R"({"ModeID":1,"FloorList":[null]})",
                             R"({"ModeID":1,"FloorList":[{"FloorID":-5,"RoomList":[{"RoomID":1}]}]})", "[", "7"})
        EXPECT_THROW(Mode::FromJson(json), FormatException) << json;

    Context battle;
    const Context::Scope scope(battle);
    const std::function<void(Floor&)> faults[] = {
        [](Floor& floor) { floor.RiftList = {4}; }, // this run doesn't have it
        [](Floor& floor) { floor.RoomList[0]->RoomTypeID = -1; },
        [](Floor& floor) { floor.RoomList[0]->Goods = {{.Num = -1}}; },
        [](Floor& floor) { floor.RoomList[0]->Goods.resize(20000); }};
    for (const auto& fault : faults) {
        // A new layout for each fault, so that faults don't add up and the one just made is the
        // only cause of the exception.
        const auto mode = RoguelikeGenerator::GenerateMode(1, 0, 1);
        fault(*mode->FloorList[1]);
        EXPECT_THROW(Mode::FromJson(ToJson(*mode)), FormatException) << &fault - faults;
    }
}

TEST(RunLayout, KnowsTheWayThroughRiftsThatLeadIntoRifts) {
    auto mode = Make<Mode>();
    for (int i = 0; i < 5; i++) mode->FloorList.push_back(Make<Floor>(i + 1));
    // Returns a copy of the Ref, because the reference into RiftList may not outlive the next
    // addition to the list.
    const auto addRift = [&](int32_t id, int floors) {
        const auto& rift = mode->RiftList.emplace_back(Make<Rift>(id));
        for (int i = 0; i < floors; i++) rift->FloorList.push_back(Make<Floor>(4, id));
        return rift;
    };
    const auto rift = addRift(10, 3), dead = addRift(11, 2), side = addRift(12, 2);
    // Main floor index 3 leads into rift 10, whose first floor leads into 11 and whose second
    // leads into 12.
    mode->FloorList[3]->RiftList = {10};
    rift->FloorList[0]->RiftList = {11};
    rift->FloorList[1]->RiftList = {12};
    dead->FloorList[1]->RiftList = {10}; // a cycle
    EXPECT_EQ(mode->FindPrevLocation({1, 3, 10, 0}), (RoomTopologyLocation{1, 3, 0, 0}));
    // Rift 12 starts from the second floor of rift 10, hence index 1. The search must not follow
    // 10, 11, 10 and so on for ever.
    EXPECT_EQ(mode->FindPrevLocation({1, 3, 12, 0}), (RoomTopologyLocation{1, 3, 10, 1}));
    EXPECT_EQ(mode->FindPrevLocation({1, 3, 12, 1}), (RoomTopologyLocation{1, 3, 12, 0}));
    // Main floor index 2 has no rifts, so nothing leads from it to rift 12.
    EXPECT_THROW(mode->FindPrevLocation({1, 2, 12, 0}), InvalidOperationException);

    mode->FillLastFloorAt(2, 5);
    EXPECT_EQ(mode->FloorList[4]->OverrideDifficulty, 5);
    // The way now goes from index 2 straight to the last floor, index 4, which leaves index 3 out.
    EXPECT_TRUE(mode->IsPassableFloor({1, 2, 0, 0}, nullptr));
    EXPECT_TRUE(mode->IsPassableFloor({1, 4, 0, 0}, nullptr));
    EXPECT_FALSE(mode->IsPassableFloor({1, 3, 0, 0}, nullptr));
}

TEST(RunLayout, RollsDiceSeedsDownwards) {
    RoomInfo room;
    room.DiceRandomInitSeed = 10;
    room.DiceRandomDecrease = 3;
    // Each call returns the present seed and then lowers it by 3, so the number of calls matters:
    // 10, 7, 4.
    EXPECT_EQ(room.GetDiceRandomSeed(), 10);
    EXPECT_EQ(room.GetDiceRandomSeed(), 7);
    EXPECT_EQ(room.GetDiceRandomSeed(), 4);
}

} // namespace
} // namespace battle
