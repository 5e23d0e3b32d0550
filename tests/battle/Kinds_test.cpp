// Creatures other than heroes: how they enter the battle, and their lifetime.
#include "battle/TestRoom.h"

#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/FriendCreature.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/ShopKeeperCreature.h"
#include "battle/rundata/NPCProto.h"
#include "config/enums/Attribute.h"
#include "config/enums/SkillSlot.h"
#include "config/records/RoleDefine.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

// The sample is loaded once for the suite, but each test gets its own room and hero, so creatures
// from one test don't appear in another.
class Kinds : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }
    TestRoom room;
    // Must be declared after room, which creates it.
    PlayerCreature& hero = room.Hero(1, {6, 4});
};

TEST_F(Kinds, StandThereBeforeTheyFight) {
    const Maybe<MonsterCreature> bunny =
        room.creatures->CreateMonster(1, 201, {6, 0, 10}, FPQuaternion::Identity, {.bornEffect = true});
    const auto frames = static_cast<int32_t>(bunny->externalCfg->SpawnTime * 30);
    room.battle.Run(frames / 2);
    EXPECT_EQ(bunny->state, CharacterState::Appearing);
    EXPECT_FALSE(bunny->CanBeHurted());
    bunny->Kill(); // it dies as soon as it starts to fight
    EXPECT_FALSE(bunny->IsDead());
    // Halving an odd number loses a frame: 45 gives 22 + 22. The 4 extra frames make up for it and
    // leave time to die.
    room.battle.Run(frames / 2 + 4);
    EXPECT_TRUE(bunny->IsDead());

    const Maybe<MonsterCreature> boss = room.creatures->CreateMonster(
        1, 301, {6, 0, 10}, FPQuaternion::Identity, {.bornEffect = true, .spawnWithPerformance = true});
    room.battle.Run(3);
    EXPECT_EQ(room.battle.client->Count("CloseLoadingUI"), 0) << "its performance holds its breath";
    // With the 3 frames above, this runs 15 frames past the spawn time.
    room.battle.Run(static_cast<int32_t>(boss->externalCfg->SpawnTime * 30) + 12);
    EXPECT_EQ(room.battle.client->Count("CloseLoadingUI"), 1);
    EXPECT_EQ(boss->state, CharacterState::Fighting);
}

TEST_F(Kinds, ThatAreSummonedTakeAfterTheirSummoner) {
    const Ref<NPCProto> proto = Make<NPCProto>(31);
    const auto summon = [&] {
        return room.creatures->CreateFriendToken(&hero, proto, SpawnReason::Smash, 31, {6, 0, 6},
                                                 FPQuaternion::Identity, false, false);
    };
    const Ref<FriendCreature> guard = summon().Get();
    EXPECT_EQ(guard->GetCreatureType(), CreatureType::FriendToken);
    const FP share = guard->externalCfg->MaxHP;
    // A summoned creature's configured MaxHP is a factor, applied to what its summoner has for the
    // slot of the summoning skill.
    EXPECT_EQ(guard->BaseProperty()->Get(Attribute::MaxHP),
              share * hero.AffectedProperty(SkillSlot::Smash).Get(Attribute::MaxHP));

    // Its record in the run has the state from the end of the room.
    const FP left = guard->BaseProperty()->CurHP() - 10;
    guard->SetCurHP(left, false);
    guard->SetCountdown(2.5);
    room.battle.Run(15);
    ASSERT_EQ(FP::FromRaw(proto->Fixed_CurHP), left);
    const FP countdown = FP::FromRaw(proto->Fixed_Countdown);
    // 15 frames are half a second, so 2.5 has become about 2.
    EXPECT_NEAR(countdown.ToDouble(), 2, 0.05);
    guard->Release();
    // The record outlives the released creature, so the second one starts with its life and the
    // remaining 2 seconds. These last about 60 frames: it is alive after 55 and dead after 65.
    const Ref<FriendCreature> again = summon().Get();
    EXPECT_EQ(again->BaseProperty()->CurHP(), left);
    room.battle.Run(55);
    EXPECT_FALSE(again->IsDead());
    room.battle.Run(10);
    EXPECT_TRUE(again->IsDead());
}

TEST_F(Kinds, KeepShopsThatOneWalksUpTo) {
    const Maybe<ShopKeeperCreature> keeper = room.creatures->CreateShopKeeper(11, {6, 0, 12}, false);
    const Circle circle = keeper->TriggerCircle();
    // The plane of the circle has x and z of the position; the height is dropped.
    EXPECT_EQ(circle.center, FPVector2(6, 12));
    // The float is converted as written here, since FP values are compared exactly.
    EXPECT_EQ(circle.radius, keeper->humanBody->Radius() + FP(0.2f));
}

} // namespace
} // namespace battle
