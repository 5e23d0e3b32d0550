// The skills of the sample world: one of each kind, and complete fights against its bosses.
#include "battle/TestRoom.h"

#include "battle/combat/GeneralProperty.h"

#include <gmock/gmock.h>

namespace battle {
namespace {

using testing::ContainsRegex;

// Places heroes and monsters of the sample world in a TestRoom, lets them use skills, and judges
// the outcome by the action log, positions and life. Tests of single skills switch creature
// behaviours off and start the skill themselves, while the boss fights leave both sides to their
// behaviour trees. Count finds literal text in the log, and the first test matches regular
// expressions instead.
int32_t Count(const std::string& log, const std::string& part) {
    int32_t count = 0;
    for (size_t at = log.find(part); at != std::string::npos; at = log.find(part, at + 1)) count++;
    return count;
}

class SampleSkills : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }
};

TEST_F(SampleSkills, OfEachFamilyDoWhatItIsFor) {
    // Role 205 is the target in each case. [^\n]* keeps the match within one line of the log, and
    // the space at the end keeps EntityDataID:11 from matching EntityDataID:1101.
    const auto hurt = [](const char* by) { return Format("GetDamage [^\n]* RoleID:205 [^\n]* {0} ", by); };
    const struct {
        const char* family;
        int32_t heroID;
        int32_t skillID;
        FP distance;      // to a monster straight ahead
        std::string deed; // expected text in the action log
        FP heroMoves = 0; // minimum distance
        FP monsterMoves = 0;
    } cases[] = {
        {"melee", 1, 1101, 1.5, hurt("EntityDataID:1101")},
        {"thrust", 1, 1103, 1, hurt("EntityDataID:1103")},
        {"straight shot", 2, 1301, 6, hurt("EntityDataID:100001")},
        {"chasing shot", 1, 1703, 6, hurt("EntityDataID:100013")},
        {"curved shot", 3, 1803, 2, hurt("EntityDataID:100018")},
        {"throw", 1, 1701, 5, hurt("EntityDataID:100012")},
        {"damage over time", 1, 1701, 5, hurt("Reson:Dot EntityDataID:11")},
        {"area", 1, 1704, 5, hurt("EntityDataID:100014")},
        {"beam, near", 1, 1706, 2, hurt("EntityDataID:1706")},
        {"beam, far", 1, 1706, 8, hurt("EntityDataID:1706")},
        {"dash", 1, 1702, 3, hurt("EntityDataID:1702"), 5},
        {"summon", 1, 1705, 8, "GenCreature [^\n]* CfgID:31"},
        {"knock-back", 3, 1202, 1.5, "GenBuff CfgID:22 ", 0, 0.5},
        {"ultimate", 1, 1801, 3, hurt("EntityDataID:1801")},
    };
    for (const auto& one : cases) {
        TestRoom room;
        BattleSettings::Instance().IsCreatureBehaviorsEnabled = false;
        // A skill needs the animation of its weapon or stone.
        const Ref<HeroProto> proto = SampleHero(one.heroID);
        // Skills numbered 17xx come from smash stones, and the last two digits are the stone: 1703
        // needs stone 3. The skills must be built again after the change.
        if (one.skillID / 100 == 17) {
            proto->SmashStones = {{.StoneID = one.skillID % 100, .StrengthenLv = 1, .AscendLv = 1}};
            proto->EquipSmashStoneByID(one.skillID % 100);
            proto->BuildSkillsWithEquipment();
        }
        room.battle.run->Players[0]->InitHeros({proto});
        PlayerCreature& hero = room.Hero(one.heroID, {6, 4});
        const Ref<MonsterCreature> monster = &room.Monster(205, {6, 4 + one.distance});
        room.battle.Run(60);
        // Turns the hero towards greater z, where the monster stands.
        hero.transform->SetRotation(FPQuaternion::Identity);
        // Only text beyond this length is matched, so what was logged while the creatures appeared
        // can't pass for the deed.
        const size_t before = room.battle.ActionLog().size();
        ASSERT_TRUE(GameSystemManager::Get<SkillSubSystem>()->UseSkill(one.skillID, SkillGroupType::Skill, &hero, {}));
        room.battle.Run(60);
        EXPECT_THAT(room.battle.ActionLog().substr(before), ContainsRegex(one.deed)) << one.family;
        // The hero starts at z = 4. The dash must take it to 9 or more, past the monster at 7. The
        // default of 0 still demands that it doesn't end up behind its start.
        EXPECT_GE(hero.transform->Position().z - 4, one.heroMoves) << one.family;
        EXPECT_GE(monster->transform->Position().z - 4 - one.distance, one.monsterMoves) << one.family;
    }
}

TEST_F(SampleSkills, LetAShieldSendALetterBack) {
    TestRoom room;
    BattleSettings::Instance().IsCreatureBehaviorsEnabled = false;
    PlayerCreature& hero = room.Hero(1, {6, 4});
    MonsterCreature& monster = room.Monster(205, {6, 9});
    room.battle.Run(60);
    room.LetSkillsMeet();
    hero.transform->SetRotation(FPQuaternion::Identity);
    // The shield goes up five frames before the shot is fired.
    room.battle.Input(GameInputType::PlayerUseShield);
    room.battle.Run(5);
    const Ref<SkillArgument> argument = Make<SkillArgument>();
    argument->startOffset = monster.transform->Position();
    // Half a turn sends the shot towards smaller z, from the monster at 9 to the hero at 4.
    argument->angleOffset = 180;
    ASSERT_TRUE(GameSystemManager::Get<SkillSubSystem>()->UseSkill(1, SkillGroupType::Effect, &monster, argument));
    room.battle.Run(30);
    // Both checks are needed: a shot that misses or is merely blocked would spare the hero too,
    // but wouldn't hurt the monster.
    EXPECT_EQ(hero.LifeRate(), 1);
    EXPECT_LT(monster.LifeRate(), 1);
}

// The heroes have about the levels with which players meet the boss.
TEST_F(SampleSkills, LetEachHeroBeatEachBossInAboutAMinute) {
    for (const auto& [heroID, tree] : {std::pair(1, "AutoDagger"), std::pair(2, "AutoBow"), std::pair(3, "AutoHeavy")})
        for (const auto& [bossID, level] : {std::pair(301, 3), std::pair(302, 13)}) {
            SCOPED_TRACE(Format("{0} against {1}", tree, bossID));
            TestRoom room;
            room.battle.run->Players[0]->InitHeros({SampleHero(heroID, level)});
            const Ref<PlayerCreature> hero = &room.Hero(heroID, {6, 4});
            hero->AssembleAI(tree);
            MonsterCreature& boss = room.Monster(bossID, {6, 14});
            int32_t blows = 0;
            // Counted apart from the log, to compare with its lines below.
            boss.onGetDamageEvent.Add([&](FP, int32_t) { blows++; });
            room.creatures->EnableMonsterBehaviors(true);
            int32_t seconds = 0;
            do {
                room.battle.Run(30);
                // Drops the calls recorded in this second, so that they don't pile up during a
                // long fight.
                room.battle.client->Clear();
            } while (++seconds < 180 && room.creatures->ActiveOppsiteCount() > 0 && !hero->IsDead());
            EXPECT_FALSE(hero->IsDead());
            // Guards the balance in both directions. A fight that runs into the limit of 180 fails
            // the upper bound.
            EXPECT_GT(seconds, 20);
            EXPECT_LT(seconds, 120);

            const std::string log = room.battle.ActionLog();
            EXPECT_EQ(Count(log, Format("GetDamage playerIndex:-1 RoleID:{0} ", bossID)), blows);
            EXPECT_GT(Count(log, "GetDamage playerIndex:0 "), 0);
            // Boss 302 ends its fight as 303, so the one line about its death bears that number.
            EXPECT_EQ(Count(log, Format("CreatureDie playerIndex:-1 CfgID:{0} ", bossID == 302 ? 303 : bossID)), 1);
        }
}

} // namespace
} // namespace battle
