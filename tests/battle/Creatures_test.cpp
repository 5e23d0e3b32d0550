// Creatures in a room: what they take, where they go, and how they end.
#include "battle/TestRoom.h"

namespace battle {
namespace {

class Creatures : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }
    TestRoom room;
};

TEST_F(Creatures, LeaveTheRoomWhenTheyHaveDied) {
    const Ref<MonsterCreature> monster = &room.Monster(201, {6, 10});
    room.Monster(201, {4, 10});
    room.battle.Run(30);
    const auto left = [&] { return room.creatures->ActiveOppsiteCount(); };
    ASSERT_EQ(left(), 2);

    std::vector<const char*> calls;
    monster->onDieEvent.Add([&](BattleCreature*) { calls.push_back("dies"); });
    monster->onDieAnimationFinishEvent.Add([&](BattleCreature*) { calls.push_back("is gone"); });
    monster->Kill();
    EXPECT_EQ(calls, std::vector<const char*>{"dies"});
    EXPECT_FALSE(monster->CanBeFoundToAttack());
    room.battle.Run(300);
    EXPECT_EQ(calls, (std::vector{"dies", "is gone"}));
    EXPECT_EQ(left(), 1);
}

} // namespace
} // namespace battle
