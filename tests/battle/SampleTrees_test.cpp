// The sample world's trees at work: who they make fight, and the story that they tell.
#include "battle/TestRoom.h"

#include "battle/ai/StorySubSystem.h"
#include "config/enums/RoomTimeline.h"
#include "config/records/RoomDefine.h"
#include "engine/core/Transform.h"

#include <algorithm>
#include <map>

namespace battle {
namespace {

class SampleTreesAtWork : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }
    TestRoom room;
};

TEST_F(SampleTreesAtWork, BringMonstersUpToAHeroAndAroundIt) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    hero.EnableBehaviorTree(false);
    room.creatures->EnableMonsterBehaviors(true);
    // How near each comes, at least and at most.
    struct Case {
        int32_t roleID;
        FP least, most;
    };
    for (const auto& [roleID, least, most] : {Case{201, 0, 3}, Case{204, 0, 2}, Case{205, 0, 3}, Case{214, 0, 3},
                                              Case{206, 9, 12}, Case{301, 0, 5}, Case{303, 0, 4}}) {
        hero.transform->SetPosition({6, 0, 4});
        MonsterCreature& monster = room.Monster(roleID, {6, 14});
        FP nearest = 99;
        bool hasStoodAside = false;
        for (int32_t frame = 0; frame < 300 && !monster.IsDead(); frame++) {
            room.battle.Run(1);
            const FPVector3 way = monster.transform->Position() - hero.transform->Position();
            nearest = Min(nearest, way.Length());
            hasStoodAside |= Abs(way.x) > 1;
        }
        EXPECT_GE(nearest, least) << roleID;
        EXPECT_LE(nearest, most) << roleID;
        EXPECT_TRUE(hasStoodAside || roleID != 201);
        room.creatures->DestroyCreature(&monster, true);
    }
}

TEST_F(SampleTreesAtWork, TellAHerosStoryAndGiveTheBattleBack) {
    room.Hero(2, {6, 4});
    GameSystemManager::Get<LevelSubSystem>()->room->extRoomDef = ConfigData().GetRoomByID(41);
    const Ref<Room> place = GameSystemManager::Get<LevelSubSystem>()->room;
    GameSystemManager::SendMessage(GameEventDef::RoomLoading, place.Get(), false, false);
    GameEnvironment::SetStatus(GameStatus::StartEvent);
    GameSystemManager::SendMessage(GameEventDef::StoryEvent, RoomTimeline::AfterEnterRoom, 0);

    // The player reads whatever is there, and chooses the second answer.
    const auto& client = room.battle.client;
    const Maybe<StorySubSystem> stories = GameSystemManager::Get<StorySubSystem>();
    std::vector<int32_t> said;
    std::map<InputType, bool> inputs;
    for (int32_t frame = 0; frame < 600 && !stories->AreAllTreesDone(); frame++) {
        room.battle.Run(1);
        for (const Call& call : client->Calls()) {
            if (call.operation == "ShowNarrationUI") {
                std::ranges::copy(call.Get<std::vector<int32_t>>(0), std::back_inserter(said));
                room.battle.Input(GameInputType::NarrationEnd);
            } else if (call.operation == "ShowDialogSentence") {
                said.push_back(call.Get<int32_t>(2));
                room.battle.Input(GameInputType::DialogSentenceEnd);
            } else if (call.operation == "ShowChoice") {
                room.battle.Input(GameInputType::StoryChoice, {.integer0 = 1});
            } else if (call.operation == "EnableInput") {
                inputs[call.Get<InputType>(0)] = call.Get<bool>(1);
            }
        }
        client->Clear();
    }
    EXPECT_EQ(said, (std::vector<int32_t>{303, 304, 307, 311}));
    EXPECT_TRUE(stories->AreAllTreesDone());
    EXPECT_NE(GameEnvironment::Status(), GameStatus::Story);
    for (const auto& [input, isEnabled] : inputs) EXPECT_TRUE(isEnabled) << EnumName(input);
    EXPECT_FALSE(inputs.empty());
}

} // namespace
} // namespace battle
