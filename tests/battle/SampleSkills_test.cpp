// The sample world's skills at work: one of each family, and whole fights against its bosses.
#include "battle/TestRoom.h"

#include "battle/combat/GeneralProperty.h"

#include <gmock/gmock.h>

namespace battle {
namespace {

using testing::ContainsRegex;
using testing::HasSubstr;

class SampleSkills : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }
};

TEST_F(SampleSkills, OfEachFamilyDoWhatItIsFor) {
    const struct {
        const char* family;
        int32_t skillID;
        FP distance;       // of a monster, straight ahead
        const char* deed;  // in the action log
        FP heroMoves = 0;  // at least
        FP monsterMoves = 0;
    } cases[] = {
        {"melee", 1101, 1.5, "GetDamage .* RoleID:205 .* Reson:Skill EntityDataID:1101 "},
        {"straight shot", 1301, 6, "GetDamage .* RoleID:205 .* Reson:Skill EntityDataID:1(00001)? "},
        {"chasing shot", 1703, 6, "GetDamage .* RoleID:205 .* Reson:Skill EntityDataID:(1000)?13 "},
        {"throw", 1701, 5, "GetDamage .* RoleID:205 .* Reson:Skill EntityDataID:(1000)?12 "},
        {"damage over time", 1701, 5, "GetDamage .* RoleID:205 .* Reson:Dot EntityDataID:11 "},
        {"area", 1704, 5, "GetDamage .* RoleID:205 .* Reson:Skill EntityDataID:(1000)?14 "},
        {"beam, near", 1706, 2, "GetDamage .* RoleID:205 .* Reson:Skill EntityDataID:1706 "},
        {"beam, far", 1706, 8, "GetDamage .* RoleID:205 .* Reson:Skill EntityDataID:1706 "},
        {"dash", 1702, 3, "GetDamage .* RoleID:205 .* Reson:Skill EntityDataID:1702 ", 5},
        {"summon", 1705, 8, "GenCreature playerIndex:-1 CfgID:31"},
        {"knock-back", 1202, 1.5, "GenBuff CfgID:22 ", 0, 1},
        {"ultimate", 1801, 3, "GetDamage .* RoleID:205 .* Reson:Skill EntityDataID:1801 "},
    };
    for (const auto& one : cases) {
        TestRoom room;
        BattleSettings::Instance().IsCreatureBehaviorsEnabled = false;
        PlayerCreature& hero = room.Hero(1, {6, 4});
        MonsterCreature& monster = room.Monster(205, {6, 4 + one.distance});
        room.battle.Run(60);
        hero.transform->SetRotation(FPQuaternion::Identity);
        const size_t before = room.battle.ActionLog().size();
        const Ref<SkillArgument> argument = Make<SkillArgument>();
        ASSERT_TRUE(GameSystemManager::Get<SkillSubSystem>()->UseSkill(one.skillID, SkillGroupType::Skill, &hero, argument));
        room.battle.Run(60);
        EXPECT_THAT(room.battle.ActionLog().substr(before), ContainsRegex(one.deed)) << one.family;
        EXPECT_GE(hero.transform->Position().z - 4, one.heroMoves) << one.family;
        EXPECT_GE(monster.transform->Position().z - 4 - one.distance, one.monsterMoves) << one.family;
    }
}

TEST_F(SampleSkills, LetEachHeroBeatEachBossInAMinuteOrSo) {
    for (const auto& [heroID, tree] : {std::pair(1, "AutoDagger"), std::pair(2, "AutoBow"), std::pair(3, "AutoHeavy")})
        for (const int32_t bossID : {301, 302}) {
            TestRoom room;
            const Ref<PlayerCreature> hero = &room.Hero(heroID, {6, 4});
            hero->AssembleAI(tree);
            room.Monster(bossID, {6, 14});
            room.creatures->EnableMonsterBehaviors(true);
            int32_t seconds = 0;
            do {
                room.battle.Run(30);
                room.battle.client->Clear();
            } while (++seconds < 180 && room.creatures->ActiveOppsiteCount() > 0 && !hero->IsDead());
            std::printf("%s %d %d %f\n", tree, bossID, seconds, hero->LifeRate().ToFloat());
            EXPECT_FALSE(hero->IsDead()) << tree << " " << bossID;
        }
}

} // namespace
} // namespace battle
