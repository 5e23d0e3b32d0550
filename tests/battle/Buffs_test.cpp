// Buffs: which ones can be applied, their effects, and that the effects are fully reverted.
#include "battle/TestRoom.h"

#include "battle/ai/CreatureBehaviorTree.h"
#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffResistanceTable.h"
#include "battle/combat/AffixeTable.h"
#include "battle/combat/AlterContext.h"
#include "battle/combat/BattleNumbericAddition.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/HumanBody.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/shell/CommonDef.h"
#include "config/enums/Attribute.h"
#include "config/enums/FieldType.h"
#include "config/enums/TriggerOccasion.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

// Gives buffs to a monster and follows them from being accepted or refused, through their effects,
// to their end. Most tests first define buffs with ids from 900 on, in addition to the sample
// tables, and then let the hero give them through BuffSubSystem. Time passes only in
// room.battle.Run, at 30 frames a second, so durations can be checked to the frame. Tables and
// configuration are shared by the whole process: the suite restores the sample tables at its end,
// and tests that change the triggers restore the configuration themselves.
constexpr FP Permanent = CommonDef::BUFF_MAX_DURATION;

class Buffs : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }
    static void TearDownTestSuite() { UseBattleSample(); }
    Buffs() { room.creatures->EnableAllBehaviors(false); } // so that the hero doesn't interfere

    // Adds buffs that the sample world doesn't have.
    static void Define(const std::string& json) {
        // Starts from the sample again on each call, so buffs from an earlier Define are gone
        // afterwards.
        BattleTables tables = SampleTables();
        for (BuffData& buff : FromJson<std::vector<BuffData>>(json)) tables.buffs.push_back(std::move(buff));
        ConfigManager::Instance().SetConfigs(std::move(tables));
    }
    // Returns nothing if the buff is refused, which is how the tests check immunity.
    Maybe<Buff> Give(int32_t buffID, FP duration) {
        return buffs->CreateBuff(&monster, &hero, nullptr, buffID, duration);
    }
    int32_t Count(int32_t buffID) const { return buffs->GetSameBuffCount(monster.ID, buffID); }
    // Returns the remaining times in order of creation.
    std::vector<int32_t> Remaining(int32_t buffID) const {
        std::vector<int32_t> seconds;
        // Buffs that have ended stay in the list until the next frame, so they have to be skipped.
        // Adding 0.5 rounds to the nearest second, since the time left after whole frames may be
        // slightly off.
        for (const Buff* buff : buffs->GetBuffList(monster.ID))
            if (!buff->destroyed && buff->DataID() == buffID) seconds.push_back((buff->RemainingTime() + 0.5).ToInt());
        return seconds;
    }

    // Has to be declared first: the buff system and the creatures below come from it. The
    // constructor's body runs after all of them exist.
    TestRoom room;
    const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>();
    MonsterCreature& monster = room.Monster(211, {6, 10});
    PlayerCreature& hero = room.Hero(1, {6, 4});
};

TEST_F(Buffs, StackAsTheirKindSays) {
    // Without limits, 20, 10, 30 and 40 would have 17, 8, 29 and 40 seconds left. At a limit of 3,
    // OverrideDirectly drops the oldest (17) and Largest drops the shortest (8). A limit of 0
    // still keeps one buff. In the last row the second buff resets the first to 20 seconds after
    // one second, so it ends at 18; the two refused later change nothing.
    const struct {
        int32_t most;
        const char* rule;
        const char* handle;
        std::vector<int32_t> left; // after buffs of 20, 10, 30 and 40 seconds, one second apart
    } cases[] = {
        {9, "DontOverride", "None", {17, 8, 29, 40}},
        {2, "DontOverride", "None", {17, 8}},
        {3, "OverrideDirectly", "None", {8, 29, 40}},
        {3, "Largest", "None", {17, 29, 40}},
        {0, "Largest", "None", {40}},
        {3, "Largest", "ResetFellowDuration", {20, 30, 40}},
        {2, "DontOverride", "ResetFellowDuration", {18, 8}}, // a rejected buff doesn't reset the others
    };
    std::string kinds = "[";
    for (int32_t id = 900; const auto& [most, rule, handle, left] : cases)
        kinds += Format(R"({{"id": {0}, "maxAdditionCount": {1}, "buffOverrideRule": "{2}", "buffAddHandle": "{3}"}},)",
                        id++, most, rule, handle);
    // Replaces the comma after the last entry, which would make the JSON invalid.
    kinds.back() = ']';
    Define(kinds);
    for (const FP duration : {20, 10, 30, 40}) {
        for (int32_t id = 900; id < 907; id++) Give(id, duration);
        // No time passes after the last buff, so it still has its full 40 seconds.
        if (duration != 40) room.battle.Run(30);
    }
    for (int32_t id = 900; const auto& one : cases) {
        EXPECT_EQ(Remaining(id), one.left) << id;
        EXPECT_EQ(Count(id), static_cast<int32_t>(one.left.size())) << id;
        id++;
    }
}

TEST_F(Buffs, KeepOthersOffAndReplaceThem) {
    Define(R"([{"id": 901, "immuneList": [11]}, {"id": 902, "buffImmuneFlag": 1},
               {"id": 903, "overrideList": [901, 902]}])");
    // Buff 901 keeps off buff 11 by its id and 902 keeps off a whole kind by flag. Buff 14 matches
    // neither. Giving 903 removes both protectors, after which 11 is accepted.
    Give(901, 9);
    Give(902, 9);
    EXPECT_FALSE(Give(11, 3)); // by id
    EXPECT_FALSE(Give(21, 3)); // pushes
    EXPECT_TRUE(Give(14, 3));
    EXPECT_TRUE(Give(903, 9));
    EXPECT_TRUE(Give(11, 3));
    EXPECT_EQ(Count(901) + Count(902), 0);
    // An unknown id yields no buff rather than an exception.
    EXPECT_FALSE(Give(99999, 3));

    Give(51, 9); // immune to control up to level 2
    EXPECT_FALSE(Give(23, 1));
    EXPECT_TRUE(Give(3, 1)); // control level 9
}

TEST_F(Buffs, TakeBackAllThatTheyDo) {
    // A flag value of -1 has all bits set, so this one buff uses every control, ignored skill flag
    // and crossing at once.
    Define(R"([{"id": 901, "buffControlFlag": -1, "maxAdditionCount": 2, "ignoreSkillFlag": -1, "moveCross": -1,
                "resistanceFactor": 0.25, "resistanceList": [11], "roleScale": 2, "alterList": [5],
                "propertyEffects": [{"Type": "Attack", "Pos": "AdditionRate", "FormulaParam": 1}],
                "skillModifyInfos": [{"oldSkillID": 201, "newSkillID": 202}],
                "ignoreFinding": true, "ignoreMissPrompt": true}])");
    // Collects everything the buff touches in one tuple, so that a single comparison with the
    // earlier snapshot shows whether anything is left behind. An effect added to the definition
    // above needs an entry here too.
    const auto state = [&] {
        const auto crosses = [&](BlockType type) { return monster.humanBody->IsCrossBlockEnabled(type); };
        return std::tuple(
            buffs->CanMove(&monster), buffs->CanUseSkill(&monster, SkillType::Normal),
            monster.HasAttribute(CreatureFlag::ReverseDirection), monster.CanBeFoundToAttack(),
            monster.tauntCreature == &hero, monster.HasIgnoreCollectionFlags(31), crosses(BlockType::Wall),
            crosses(BlockType::Pit), monster.GetMovementEndType(), monster.humanBody->Radius().ToFloat(),
            monster.GetRealSkillID(SkillGroupType::Skill, 201),
            monster.AffectedProperty().Get(Attribute::Attack).ToFloat(), monster.GetResistanceFactor(11, 1).ToFloat(),
            monster.affixeTable->GetBuffAdditionAlter({}, 0, config::FieldType::B_N_DOTFactor, 0, {}).paramA.ToFloat());
    };
    const auto before = state();
    const float radius = monster.humanBody->Radius().ToFloat();
    const float attack = monster.AffectedProperty().Get(Attribute::Attack).ToFloat();
    Give(901, Permanent);
    // The role scale of 2 doubles the radius, an addition rate of 1 doubles the attack, and a
    // resistance of 0.25 leaves a factor of 0.75. Skill 201 is replaced by 202, and the 1.2 comes
    // from alter 5.
    EXPECT_EQ(state(), std::tuple(false, false, true, false, false, true, true, true, -1, radius * 2, 202, attack * 2,
                                  0.75f, 1.2f));
    Give(901, 30);
    // Entering a new room and replacing the body apply the buff's crossings again.
    GameSystemManager::SendMessage(GameEventDef::RoomLoaded, nullptr, true, false);
    monster.humanBody->ReAssembleRigidbody();
    // Ends one of the two buffs. The other still needs the crossing and the resistance, so taking
    // back the effects of the first must not clear them altogether.
    GameSystemManager::SendMessage(GameEventDef::RemoveBuff, &monster, 901, 1, true);
    EXPECT_TRUE(monster.humanBody->IsCrossBlockEnabled(BlockType::Wall));
    EXPECT_EQ(monster.GetResistanceFactor(11, 1), 0.75);
    // A count of -1 removes all that are left, and then the state must equal the snapshot exactly,
    // even after the room message and the new body.
    GameSystemManager::SendMessage(GameEventDef::RemoveBuff, &monster, 901, -1, false);
    EXPECT_EQ(state(), before);
    room.battle.Run(1);
    EXPECT_TRUE(buffs->GetBuffList(monster.ID).empty());
}

TEST_F(Buffs, HurtAndHealInPulses) {
    Define(R"([{"id": 901, "damageFactor": 0.1, "maxAdditionCount": 2}, {"id": 902, "damageFactor": -0.01},
               {"id": 903, "buffImmuneFlag": 4}])");
    std::vector<float> damages;
    monster.onGetDamageEvent.Add([&](FP damage, int32_t) { damages.push_back(damage.ToFloat()); });
    // Fifteen frames are half a second, so each call covers exactly one pulse and returns only the
    // damage of that one.
    const auto pulse = [&] {
        damages.clear();
        room.battle.Run(15);
        return damages;
    };
    room.battle.Run(1); // damage is applied every half second
    Give(901, 9);
    const std::vector<float> one = pulse();
    // Stops the test on failure, because the first element is read below.
    ASSERT_EQ(one.size(), 1u);
    EXPECT_GT(one[0], 0);
    Give(901, 9);
    // Damage of equal buffs is added up and reported in one event, not in two.
    EXPECT_EQ(pulse(), std::vector{one[0] * 2}); // for both buffs together

    Give(902, 9);
    // Immunity to damage doesn't suppress the event: it arrives with 0, while the healing of 902,
    // which has a negative factor, still raises the life.
    Give(903, 1);
    const FP life = monster.BaseProperty()->CurHP();
    EXPECT_EQ(pulse(), std::vector{0.0f});
    EXPECT_GT(monster.BaseProperty()->CurHP(), life);
    // While the player trades, the buffs last no shorter, so they have no effect either.
    GameEnvironment::InteractingWithKeeper() = true;
    const FP lifeAtKeeper = monster.BaseProperty()->CurHP();
    EXPECT_TRUE(pulse().empty());
    EXPECT_EQ(monster.BaseProperty()->CurHP(), lifeAtKeeper);
    GameEnvironment::InteractingWithKeeper() = false;
    EXPECT_FALSE(pulse().empty());
    GameEnvironment::SetStatus(GameStatus::Performance);
    EXPECT_TRUE(pulse().empty());
}

// The sign of a duration selects its meaning: 2 is seconds, -3 is three rooms, and Permanent never
// runs out. A buff counted in rooms reports Permanent as its remaining time. The references keep
// the objects readable after the buffs have ended.
TEST_F(Buffs, LastForSecondsForRoomsOrForGood) {
    Define(R"([{"id": 901, "maxAdditionCount": 9}, {"id": 902, "destroyWhenRoomChange": true}])");
    const Ref<Buff> timed = Give(901, 2).Get();
    const Ref<Buff> rooms = Give(901, -3).Get();
    const Ref<Buff> permanent = Give(901, Permanent).Get();
    EXPECT_EQ(permanent->source, &monster);
    EXPECT_EQ(rooms->lastRoomCount, 3);
    EXPECT_EQ(rooms->RemainingTime(), Permanent);
    // Taking away more time than is left doesn't end the buff at once. That happens in the next
    // frame, and a permanent buff isn't shortened at all.
    timed->AddDuration(-100);
    permanent->AddDuration(-100);
    EXPECT_TRUE(timed->Alive());
    Give(902, Permanent);
    room.battle.Run(1);
    EXPECT_TRUE(timed->destroyed);
    EXPECT_EQ(permanent->RemainingTime(), Permanent);
    GameSystemManager::SendMessage(GameEventDef::RoomLoading, nullptr, false, false);
    EXPECT_EQ(Count(902), 0);

    // Removes the first permanent buff, although a temporary one is older.
    Give(901, 30);
    buffs->RemoveBuffWithBuffDataID(&monster, 901, 1, true);
    EXPECT_TRUE(rooms->destroyed);
    EXPECT_EQ(Count(901), 2);
    // A count of 0 removes all the rest: the permanent one and the one of 30 seconds.
    buffs->RemoveBuffWithBuffDataID(&monster, 901, 0, false);
    EXPECT_EQ(Count(901), 0);
}

TEST_F(Buffs, OfOneKindGoOneByOne) {
    Define(R"([{"id": 901, "maxAdditionCount": 9, "dampingInterval": 1}])");
    for (int32_t i = 0; i < 3; i++) Give(901, Permanent);
    // Moves the counting below one frame past the full second, so that the result doesn't depend
    // on what happens first in a frame.
    room.battle.Run(1);
    std::vector<int32_t> counts;
    // One buff goes each second. After the first second 3 become 2, and the new one makes it 3
    // again; then 2 and 1 follow, because the timer kept running.
    for (int32_t i = 0; i < 4; i++) {
        counts.push_back(Count(901));
        room.battle.Run(30);
        if (i == 0) Give(901, Permanent); // doesn't restart the timer
    }
    EXPECT_EQ(counts, (std::vector{3, 3, 2, 1}));
}

TEST_F(Buffs, GoOneByOneAlsoAfterTheyWereRecovered) {
    Define(R"([{"id": 901, "maxAdditionCount": 9, "dampingInterval": 1}])");
    buffs->CreateBuff(&hero, &hero, nullptr, 901, Permanent);
    buffs->RecoverBuffStates(&hero, {{.BuffID = 901}, {.BuffID = 901}});
    // The two recovered buffs take the place of the one given before, otherwise there would be 3.
    EXPECT_EQ(buffs->GetBuffCount(hero.ID, 901), 2);
    // One and a half seconds contain one interval, and a further second contains the next.
    room.battle.Run(45);
    EXPECT_EQ(buffs->GetBuffCount(hero.ID, 901), 1);
    room.battle.Run(30);
    EXPECT_EQ(buffs->GetBuffCount(hero.ID, 901), 0);
}

TEST_F(Buffs, OfASideGoToAllAndToWhoeverComes) {
    Define(R"([{"id": 901, "maxAdditionCount": 9}])");
    const auto enemy = BuffSubSystem::GlobalBuffSide::Enemy;
    buffs->AddGlobalBuff(901, enemy);
    buffs->AddGlobalBuff(901, enemy);
    // Arrives after the global buffs were added and must get both as well.
    MonsterCreature& late = room.Monster(201, {3, 10});
    room.battle.Run(60);
    EXPECT_EQ(Count(901), 2);
    EXPECT_EQ(buffs->GetSameBuffCount(late.ID, 901), 2);
    EXPECT_EQ(buffs->GetSameBuffCount(hero.ID, 901), 0);
    // One call more than buffs were added, which must have no effect.
    for (int32_t i = 0; i < 3; i++) buffs->RemoveGlobalBuff(901, enemy);
    EXPECT_EQ(Count(901), 0);

    buffs->CreateDebtDebuff(&hero, {901, 901});
    buffs->CreateDebtDebuff(&hero, {901});
    EXPECT_EQ(buffs->GetSameBuffCount(hero.ID, 901), 1);
    // An ordinary buff with the same id as the debts. Removing the debts has to tell them apart
    // and leave this one.
    const Maybe<Buff> other = buffs->CreateBuff(&hero, &hero, nullptr, 901, 30);
    buffs->CreateDebtDebuff(&hero, {901});
    buffs->RemoveAllDebtDebuff(&hero);
    EXPECT_EQ(buffs->GetSameBuffCount(hero.ID, 901), 1);
    EXPECT_FALSE(other->destroyed);
}

TEST_F(Buffs, ThatATriggerEndsAtOnceWereGivenAllTheSame) {
    // The common end of both trigger definitions, including the bracket and brace that close them.
    const std::string shows =
        R"("ConsequenceOdd": 1, "Result": [{"Function": "PlayDisplay", "DependsParam1": "Owner"}]})";
    config::UseSampleWith({{"Trigger", R"({"ID": 911, "Occasion": "SelfBuffCountChanged", )" + shows +
                                           R"(, {"ID": 912, "Occasion": "AfterSelfGenBuffToSomeone", )" + shows}});
    monster.AddTrigger(TriggerSourceType::Relic, 0, 911);
    hero.AddTrigger(TriggerSourceType::Relic, 0, 912);
    std::vector<BattleCreature*> told;
    const Subscription listening =
        GameSystemManager::Subscribe(GameEventDef::CreateDisplay, [&](BattleCreature* one, int32_t, FP) {
            told.push_back(one);
            // Ends the buff from within the giving, as soon as the monster's trigger shows its
            // display. The hero's trigger fires afterwards and must still be told, hence both
            // names in that order.
            buffs->RemoveBuffWithBuffDataID(one, 11, -1, false);
        });
    // Drops what was sent while the room was set up, so that the count below covers only this
    // buff.
    room.battle.client->Clear();
    Give(11, 3);
    EXPECT_EQ(told, (std::vector<BattleCreature*>{&monster, &hero}));
    EXPECT_EQ(Count(11), 0);
    EXPECT_EQ(room.battle.client->Count("CreateBuff"), 0); // nothing would remove it
    config::UseSample();
}

TEST_F(Buffs, LendTriggersForAsLongAsTheyLast) {
    const std::string adds = R"("ConsequenceOdd": 1,
        "Result": [{"Function": "AddTriggerToBuff", "DependsParam2": "Buff", "ResultParam1": 911}]})";
    config::UseSampleWith({{"Trigger", R"({"ID": 911, "Occasion": "OpenGate"},
                                          {"ID": 912, "Occasion": "AfterSelfGenBuffToSomeone", )" +
                                           adds + R"(, {"ID": 913, "Occasion": "SelfGenBuffToSomeone", )" + adds}});
    // The unknown trigger 99999 comes first, so it must be skipped without losing 911 behind it.
    Define(R"([{"id": 901, "triggerList": [99999, 911]}, {"id": 902}])");
    // The buff's own trigger, and triggers that its source adds before or after it starts.
    for (const auto& [buffID, giversTriggerID] : {std::pair(901, 0), {902, 912}, {902, 913}}) {
        // The id 0 in the first case gives no trigger, which is why there may be nothing to remove
        // at the end of the loop.
        const Maybe<BattleTrigger> givers = hero.AddTrigger(TriggerSourceType::Relic, 0, giversTriggerID);
        Give(buffID, 1);
        EXPECT_TRUE(monster.HasTrigger(TriggerOccasion::OpenGate)) << giversTriggerID;
        // Five frames longer than the buff lasts, after which the lent trigger must be gone.
        room.battle.Run(35);
        EXPECT_FALSE(monster.HasTrigger(TriggerOccasion::OpenGate)) << giversTriggerID;
        if (givers) hero.RemoveTrigger(givers);
    }
    config::UseSample();
}

TEST_F(Buffs, HoldACreatureUntilTheLastOneEnds) {
    MonsterCreature& walker = room.Monster(203, {6, 8});
    // The fixture switched behaviors off, and here the behavior tree is what is observed. The
    // frames that follow let it start.
    BattleSettings::Instance().IsCreatureBehaviorsEnabled = true;
    room.creatures->EnableMonsterBehaviors(true);
    room.battle.Run(90);
    // The longer buff lasts 60 frames and the push only 6. After 30 frames the push has ended, but
    // the tree must stay off because of the first; after 65 both are over and it has to run again.
    const auto hold = [&](BattleCreature& one) {
        const auto thinks = [&] { return one.behaviorTree->Enabled(); };
        buffs->CreateBuff(&one, &monster, nullptr, 23, 2); // dizzy
        EXPECT_FALSE(thinks());
        buffs->CreateBuff(&one, &monster, nullptr, 22, 0.2); // pushed
        room.battle.Run(30);
        EXPECT_FALSE(thinks());
        room.battle.Run(35);
        EXPECT_TRUE(thinks());
    };
    hold(walker);
    hero.AssembleAI("HeroDagger");
    // The skill is still going on when the hero is made dizzy, so its end falls into that time and
    // must not wake the tree early.
    ASSERT_TRUE(hero.skillDevice->UseSkill(hero.SmashID(), Make<SkillArgument>())); // its end restarts the tree
    hold(hero);
}

TEST_F(Buffs, EndWithTheirCreature) {
    // Holding a reference keeps the buff readable after the system has dropped it from the list.
    const Ref<Buff> burn = Give(11, 30).Get();
    monster.Kill();
    // Death ends the buff immediately, without waiting for a frame or for its 30 seconds.
    EXPECT_TRUE(burn->destroyed);
    room.battle.Run(300);
    EXPECT_TRUE(buffs->GetBuffList(monster.ID).empty());
    EXPECT_EQ(burn->owner->ID, monster.ID); // still readable
}

} // namespace
} // namespace battle
