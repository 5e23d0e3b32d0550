// The skill buttons of a player and their limits: the attack combo, power, rage and the shield.
#include "battle/TestRoom.h"

#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerSkill.h"
#include "engine/movement/Rigidbody.h"

#include <gmock/gmock.h>

namespace battle {
namespace {

using testing::ElementsAre;

// Google Test builds a new fixture, and with it a new room, for each test, while the sample is put
// in place once for the whole suite.
class Buttons : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }

    PlayerCreature& Hero(int32_t heroID) {
        PlayerCreature& hero = room.Hero(heroID, {6, 10});
        hero.EnableBehaviorTree(false); // controlled by the test
        return hero;
    }
    // Sends the input once and then runs the frames, so the frames count how long the battle goes
    // on afterwards, not how long a button is held.
    void Press(GameInputType button, int32_t frames = 1) {
        room.battle.Input(button);
        room.battle.Run(frames);
    }
    int32_t Count(std::string_view operation) { return room.battle.client->Count(operation); }

    TestRoom room;
};

TEST_F(Buttons, ChainTheAttacksOfAWeapon) {
    // The lists run past the end of each combo to show what follows it: hero 1 starts over with
    // 1101 after 1103, hero 2 stays on 1302.
    const std::pair<int32_t, std::vector<int32_t>> cases[] = {
        {1, {1101, 1102, 1103, 1101, 1102}}, {2, {1301, 1302, 1302}}, // then repeats the last attack
    };
    for (const auto& [heroID, expected] : cases) {
        // Each hero fights in a separate room, so the second one finds an undamaged chair.
        TestRoom other;
        PlayerCreature& hero = other.Hero(heroID, {6, 10});
        hero.EnableBehaviorTree(false);
        MonsterCreature& chair = other.Monster(301, {6, 12});
        const Maybe<Rigidbody> body = chair.humanBody->GetPartWithIndex(-1);
        std::vector<int32_t> attacks;
        // Declared after the vector, so it is destroyed before the vector that its callback writes
        // to.
        const Subscription listening = GameSystemManager::Subscribe(GameEventDef::SkillCreated, [&](Skill* skill) {
            if (skill->IsMoves()) attacks.push_back(skill->DataID());
        });
        // The limit of 300 frames ends the test if the attacks stop coming; the comparison below
        // then shows the short list.
        for (int i = 0; i < 300 && attacks.size() < expected.size(); i++) {
            // The same call as in the hero's behaviour tree.
            hero.skillDevice->BeginAutoAttack(SparkTarget(&chair, body, chair.transform->Position()));
            other.battle.Run(1);
        }
        EXPECT_EQ(attacks, expected);
        // Creating a skill doesn't prove that it hits, so the chair must also have lost life.
        EXPECT_LT(chair.LifeRate(), 1);
    }
}

TEST_F(Buttons, SmashWhileThereIsPower) {
    PlayerCreature& hero = Hero(1);
    room.Monster(301, {6, 13});
    const FP cost = 8;
    // Fills the bar, as the check after the first smash requires: 16 - 8 = 8.
    hero.playerSkill->AddPower(1, false);
    const FP full = hero.playerSkill->MaxPower();
    EXPECT_EQ(full, 2 * cost);
    Press(GameInputType::PlayerUseSmash);
    EXPECT_EQ(hero.playerSkill->Power(), full - cost); // doesn't regenerate while the smash is running
    room.battle.Run(60);
    EXPECT_GT(hero.playerSkill->Power(), full - cost);
    // One short of the price, 7 of 8, so this press must not take any power. It may regenerate
    // during the frame, hence the comparison with at least 7.
    hero.playerSkill->SetPower(cost - 1);
    Press(GameInputType::PlayerUseSmash);
    EXPECT_EQ(Count("PlayAngryEffect"), 1);
    EXPECT_GE(hero.playerSkill->Power(), cost - 1);
}

TEST_F(Buttons, SummonHelpersWhoHoldThePowerBack) {
    constexpr int32_t Guard = 5;
    const Ref<HeroProto> proto = SampleHero(1);
    // The stone is added, equipped and built into the skills before the hero enters the room
    // below.
    proto->SmashStones.push_back({.StoneID = Guard, .StrengthenLv = 1, .AscendLv = 1});
    proto->EquipSmashStoneByID(Guard);
    proto->BuildSkillsWithEquipment();
    room.battle.run->Players[0]->InitHeros({proto});
    PlayerCreature& hero = Hero(1);
    room.Monster(301, {6, 16});
    hero.playerSkill->AddPower(1, false);
    Press(GameInputType::PlayerUseSmash, 45);
    // Collects the living creatures on the hero's side without the hero. Dead ones are filtered
    // out, so a killed helper doesn't count even if it is still listed.
    const auto helpers = [&] {
        std::vector<Ref<BattleCreature>> found;
        for (BattleCreature* one : room.creatures->OwnSideCreatures0())
            if (one != &hero && !one->IsDead()) found.emplace_back(one);
        return found;
    };
    // An assertion that ends the test, because the next line reads the first element.
    ASSERT_EQ(helpers().size(), 1u);
    const Ref<BattleCreature> guard = helpers()[0];
    EXPECT_EQ(guard->GetCreatureType(), CreatureType::FriendToken);
    EXPECT_EQ(guard->state, CharacterState::Fighting);
    const FP power = hero.playerSkill->Power();
    // A full bar couldn't grow anyway. Only below the maximum does the unchanged power after the
    // next 30 frames show that the living helper holds it back.
    EXPECT_LT(power, hero.playerSkill->MaxPower());
    room.battle.Run(30);
    EXPECT_EQ(hero.playerSkill->Power(), power);
    guard->Kill();
    room.battle.Run(30);
    EXPECT_GT(hero.playerSkill->Power(), power);

    // At most two at a time: a third one replaces the first.
    for (int i = 0; i < 3; i++) {
        // Refilled for each press, because the helpers keep the power from coming back by itself.
        hero.playerSkill->SetPower(hero.playerSkill->MaxPower());
        Press(GameInputType::PlayerUseSmash, 45);
    }
    EXPECT_EQ(helpers().size(), 2u);
}

TEST_F(Buttons, GiveTheSpecialSkillForRage) {
    PlayerCreature& hero = Hero(1);
    room.Monster(301, {6, 13});
    // One portion of 0.9 isn't enough for the special skill. The second one would overshoot the
    // bar, and the check of the maximum shows that the surplus is dropped.
    hero.anger->AddAnger(0.9, true);
    EXPECT_FALSE(hero.playerSkill->CanUseSpecial());
    hero.anger->AddAnger(0.9, true);
    EXPECT_TRUE(hero.playerSkill->CanUseSpecial());
    EXPECT_EQ(hero.BaseProperty()->CurAnger(), hero.BaseProperty()->MaxAnger());
    Press(GameInputType::PlayerUseSpecial);
    EXPECT_FALSE(hero.playerSkill->CanUseSpecial());
    EXPECT_EQ(hero.BaseProperty()->CurAnger(), 0);
}

TEST_F(Buttons, WearTheShieldOut) {
    Hero(1);
    // Lists the states in the order in which the client received them, so the last element is the
    // one currently shown.
    const auto states = [&] {
        std::vector<int32_t> shown;
        for (const Call& call : room.battle.client->Calls())
            if (call.operation == "UpdateShieldState") shown.push_back(call.Get<int32_t>(0));
        return shown;
    };
    // After 9 seconds 0.9 of the shield is gone, so it still holds and 1 is the only state sent.
    Press(GameInputType::PlayerUseShield, 9 * 30); // loses a tenth per second
    EXPECT_THAT(states(), ElementsAre(1));
    // In total 11 seconds, past the 10 that the shield lasts.
    room.battle.Run(2 * 30);
    EXPECT_EQ(states().back(), 2);
    Press(GameInputType::PlayerUseShield); // unavailable for four seconds
    EXPECT_EQ(states().back(), 2);
    // The shield gave out after about 10 seconds and returns after about 14; by now 15 have
    // passed.
    room.battle.Run(4 * 30);
    EXPECT_EQ(states().back(), 0);
}

TEST_F(Buttons, RaiseAShieldThatTakesHitsWhileItIsThere) {
    PlayerCreature& hero = Hero(1);
    Press(GameInputType::PlayerUseShield);
    // The first hit meets the raised shield and shows a tip. The second comes without a shield
    // skill, so the count must stay at 1.
    hero.playerSkill->OnGetCollected(0.25, {});
    EXPECT_EQ(Count("ShowTips"), 1);
    hero.SetShieldSkillID(0); // as after switching to a weapon without a shield
    hero.playerSkill->OnGetCollected(0.25, {});
    EXPECT_EQ(Count("ShowTips"), 1);
}

} // namespace
} // namespace battle
