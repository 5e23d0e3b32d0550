// Skills at work: what they touch, whom they hurt, and what ends them.
#include "battle/TestRoom.h"

#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/HumanBody.h"

namespace battle {
namespace {

class Skills : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }

    Skills() { BattleSettings::Instance().IsCreatureBehaviorsEnabled = false; } // nobody does anything by itself

    static FP Life(const BattleCreature& creature) { return creature.AffectedProperty().CurHP(); }

    TestRoom room;
    const Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>();
};

TEST_F(Skills, AnAttackHurtsWhoStandsBeforeItsUserAndEnds) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    MonsterCreature& near = room.Monster(201, {6, 5.2});
    MonsterCreature& far = room.Monster(201, {6, 12});
    room.battle.Run(60);
    const FP before = Life(near);
    ASSERT_TRUE(hero.skillDevice->UseSkill(hero.normalAttacks[0], Make<SkillArgument>()));
    const Ref<Skill> attack = skills->lastUsedSkill;
    EXPECT_EQ(skills->GetUsingSkill(&hero), attack.Get());
    room.battle.Run(60);
    EXPECT_LT(Life(near), before);
    EXPECT_EQ(Life(far), far.AffectedProperty().RealMaxHP());
    EXPECT_TRUE(attack->destroyed);
    EXPECT_FALSE(skills->GetUsingSkill(&hero));
}

} // namespace
} // namespace battle
