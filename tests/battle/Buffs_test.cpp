// What buffs do to creatures, and that nothing of it stays behind.
#include "battle/TestRoom.h"

#include "battle/buffs/Buff.h"
#include "battle/combat/GeneralProperty.h"

namespace battle {
namespace {

class Buffs : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }

    TestRoom room;
    const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>();
    MonsterCreature& monster = room.Monster(201, {6, 10});
    PlayerCreature& hero = room.Hero(1, {6, 4});
};

TEST_F(Buffs, BurnUntilTheirTimeIsOver) {
    room.battle.Run(60);
    const FP life = monster.BaseProperty()->CurHP();
    buffs->CreateBuff(&monster, &hero, nullptr, 11, 2);
    EXPECT_EQ(buffs->GetSameBuffCount(monster.ID, 11), 1);
    room.battle.Run(90);
    EXPECT_EQ(buffs->GetSameBuffCount(monster.ID, 11), 0);
    EXPECT_LT(monster.BaseProperty()->CurHP(), life);
}

} // namespace
} // namespace battle
