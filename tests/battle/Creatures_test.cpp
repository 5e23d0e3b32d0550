// Creatures in a room: damage, target search, equipment and death.
#include "battle/TestRoom.h"

#include "battle/combat/AffixeTable.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/Attendant.h"
#include "battle/creatures/EquipmentBar.h"
#include "battle/creatures/Exhibition.h"
#include "battle/creatures/FriendCreature.h"
#include "battle/creatures/GetTargetCreatureParams.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/Retinue.h"
#include "battle/creatures/RetinueCreature.h"
#include "battle/rundata/NPCProto.h"
#include "battle/rundata/RelicProto.h"
#include "battle/shell/Doubles.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/util/GameUtils.h"
#include "config/enums/RoomCollection.h"
#include "config/records/AffixesDefine.h"
#include "config/records/RoomTypeDefine.h"
#include "engine/movement/Rigidbody.h"

#include <gmock/gmock.h>

namespace battle {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// Plays out short scenes in a simulated room and checks what the creatures in it do: taking
// damage, moving, searching targets, summoning, changing heroes, following and wearing relics. A
// test places creatures at given x and z, calls them directly and lets time pass with
// room.battle.Run, where 30 frames make a second; effects that need time show only after it. The
// fixture loads the sample once and gives each test a fresh room. The tests outside the fixture
// exchange some tables first and build their room afterwards, since its creatures are made from
// them.
class Creatures : public testing::Test {
protected:
    // Runs before the first fixture object is built, so the sample is there when room is
    // constructed.
    static void SetUpTestSuite() { UseBattleSample(); }
    TestRoom room;
};

TEST_F(Creatures, DieWithTheirLastLife) {
    MonsterCreature& monster = room.Monster(201, {6, 10});
    const FP life = monster.BaseProperty()->CurHP();
    // Both amounts are taken off: life - 1 and 0.5 leave 0.5.
    EXPECT_TRUE(monster.GetDamage(life - 1, 0.5, {}, 0, true, {}));
    EXPECT_EQ(monster.BaseProperty()->CurHP(), 0.5);
    // Healing stops at the maximum: ten times the life brings the rate just to 1.
    monster.GetHeal(10 * life, false);
    EXPECT_EQ(monster.LifeRate(), 1);
    EXPECT_TRUE(monster.GetDamage(life, 0, {}, 0, true, {}));
    EXPECT_TRUE(monster.IsDead());
    // A dead creature refuses damage, and healing doesn't bring it back.
    EXPECT_FALSE(monster.GetDamage(1, 0, {}, 0, true, {}));
    monster.GetHeal(life, false);
    EXPECT_EQ(monster.BaseProperty()->CurHP(), 0);
}

TEST_F(Creatures, ShowWhatTheyDrop) {
    struct Handler final : GameEventHandlerDouble {
        using GameEventHandlerDouble::GameEventHandlerDouble;
        void OnAwardDropped(const std::vector<StuffProto>& goods, ICreatureInfo*) override { dropped += goods.size(); }
        size_t dropped = 0;
    };
    const auto handler = Make<Handler>(Make<CallLog>());
    GameRisingEvent::AddHandler(handler);
    MonsterCreature& monster = room.Monster(201, {6, 10});
    monster.dropList.resize(2);
    monster.Kill();
    room.battle.Run(300);
    EXPECT_EQ(handler->dropped, 2u);
}

TEST_F(Creatures, LeaveTheRoomWhenTheyHaveDied) {
    const Ref<MonsterCreature> monster = &room.Monster(201, {6, 10});
    // This one stays alive and is what the counts below find besides the corpse.
    room.Monster(201, {4, 10});
    std::vector<const char*> calls;
    monster->onDieEvent.Add([&](BattleCreature*) { calls.push_back("dies"); });
    monster->onDieAnimationFinishEvent.Add([&](BattleCreature*) { calls.push_back("is gone"); });
    monster->Kill();
    // The death is reported inside Kill, the end of its animation only once frames run.
    EXPECT_THAT(calls, ElementsAre("dies"));
    EXPECT_FALSE(monster->CanBeFoundToAttack());
    room.battle.Run(300);
    EXPECT_THAT(calls, ElementsAre("dies", "is gone"));
    EXPECT_EQ(room.creatures->ActiveOppsiteCount(), 1);

    // Stories find corpses too, until they remove them.
    const Ref<MonsterCreature> corpse = &room.Monster(201, {6, 10});
    // The living monster from above counts as well. Destroying without removal, even twice, leaves
    // both to be found; with removal only the living one remains.
    for (const bool isRemoved : {false, false, true}) {
        room.creatures->DestroyCreature(corpse, isRemoved);
        EXPECT_EQ(room.creatures->GetActors("Monster").size(), isRemoved ? 1u : 2u);
    }
}

TEST_F(Creatures, OfAStoryGoWithTheirRoom) {
    room.creatures->CreateActor("Bunny", 201, 0, 1, {6, 0, 10}, FPQuaternion::Identity, ActorGroup::Oppsites);
    ASSERT_TRUE(room.creatures->GetActorFirstlyMatched("Bunny"));
    GameSystemManager::SendMessage(GameEventDef::UnloadRoom);
    EXPECT_FALSE(room.creatures->GetActorFirstlyMatched("Bunny"));
}

TEST_F(Creatures, TurnToWhereTheyGo) {
    MonsterCreature& monster = room.Monster(201, {6, 10});
    const auto angle = [&] { return Angle(monster.transform->Forward(), {0, 0, -1}).ToFloat(); };
    // The vector is a speed per second: 30 frames take the monster from z 10 to 7. It turns while
    // it walks, with 60 degrees left after 6 frames.
    monster.Move({0, 0, -3});
    room.battle.Run(6);
    EXPECT_NEAR(angle(), 60, 0.1);
    room.battle.Run(24);
    EXPECT_NEAR(angle(), 0, 0.1);
    EXPECT_NEAR(monster.transform->Position().z.ToFloat(), 7, 0.01);

    monster.AddAttribute(CreatureFlag::ReverseDirection);
    monster.Move({0, 0, -3});
    room.battle.Run(30);
    EXPECT_NEAR(monster.transform->Position().z.ToFloat(), 10, 0.01);
    monster.StopMove();
    // The attribute reverses this as well: x goes from 6 to 3, not to 9.
    monster.Translate({3, 0, 0}); // external movement, which doesn't turn it
    room.battle.Run(30);
    EXPECT_NEAR(monster.transform->Position().x.ToFloat(), 3, 0.01);
    EXPECT_NEAR(angle(), 180, 0.1);
}

TEST_F(Creatures, FindWhomTheyLookFor) {
    // The distances from here are 2 to near, 2 to asNear and 10 to far. Of two equally distant
    // ones the one created first wins, also when the farthest within 5 is sought. Self has the
    // role 201 too but is not found.
    MonsterCreature& self = room.Monster(201, {6, 10});
    MonsterCreature* const near = &room.Monster(205, {6, 12});
    MonsterCreature* const asNear = &room.Monster(201, {6, 8});
    MonsterCreature* const far = &room.Monster(201, {6, 20});
    BattleCreature* const ignored[] = {near};
    const struct {
        std::string_view why;
        GetTargetCreatureParams param;
        BattleCreature* found;
    } cases[] = {
        {"the first of those equally near", {}, near},
        {"the farthest", {.posType = SkillTargetPosType::Farest}, far},
        {"within a distance", {.posType = SkillTargetPosType::Farest, .maxDistance = 5}, near},
        {"nobody so near", {.maxDistance = 1}, nullptr},
        {"of a role", {.targetRoleID = 201}, asNear},
        {"but one", {.ignoreList = ignored}, asNear},
        {"of the same mind", {.filter = [&](BattleCreature* one) { return one == far; }}, far},
    };
    // Each case is copied, as the table is const and the parts common to all are filled in here.
    for (auto [why, param, found] : cases) {
        param.creature = &self;
        param.selfPos = self.transform->Position();
        param.targetType = Target::Monster;
        int32_t bodyIndex = -1;
        EXPECT_EQ(room.creatures->GetTargetCreature(param, bodyIndex).Get(), found) << why;
    }
}

// The limit for this role is four.
TEST_F(Creatures, MakeRoomForThoseTheySummon) {
    MonsterCreature& boss = room.Monster(301, {6, 16});
    std::vector<Maybe<MonsterCreature>> cushions;
    // The fifth cushion exceeds the limit and costs the damaged one, index 2. The sixth finds the
    // rest with equal life and costs the oldest, index 0.
    for (int i = 0; i < 6; i++) {
        cushions.push_back(room.creatures->CreateMonsterToken(&boss, SpawnReason::Normal, 32, {FP(2 + i), 0, 8},
                                                              FPQuaternion::Identity, false, false, false));
        // The creature with the least life is removed first.
        if (i == 2) cushions[2]->GetDamage(1, 0, {}, 0, true, {});
    }
    std::vector<size_t> dead;
    for (size_t i = 0; i < cushions.size(); i++)
        if (cushions[i]->IsDead()) dead.push_back(i);
    EXPECT_THAT(dead, ElementsAre(0, 2));
}

TEST_F(Creatures, OfAPlayerTakeOverFromEachOther) {
    const Ref<RGPlayer>& player = room.battle.run->Players[0];
    player->InitHeros({SampleHero(1), SampleHero(2)});
    player->CountedAffixes.push_back(Make<CountedAffixeProto>());
    player->CountedAffixes.back()->AffixeID = 31;
    player->CountedAffixes.back()->RemainsRoomCount = 2;
    PlayerCreature& first = room.Hero(1, {6, 10});
    first.SetCurHP(first.BaseProperty()->RealMaxHP() / 2, false);
    // Hero 1 is already playing and hero 3 isn't among the player's heroes, so both are refused.
    EXPECT_FALSE(room.creatures->SwitchHero(0, 1));
    EXPECT_FALSE(room.creatures->SwitchHero(0, 3));
    ASSERT_TRUE(room.creatures->SwitchHero(0, 2));

    // Asked anew each time, because a switch puts another creature in the player's place.
    const auto current = [&] { return room.creatures->GetPlayerCreature(0); };
    const Ref<PlayerCreature> second = current().Get();
    EXPECT_EQ(second->heroID, 2);
    // Life belongs to the hero: the half life of the first isn't passed on, and it is back when
    // the first returns.
    EXPECT_EQ(second->LifeRate(), 1);
    std::vector<int32_t> affixes;
    second->GetAffixeList(affixes);
    EXPECT_THAT(affixes, Contains(31)); // belongs to the player, not to the hero
    EXPECT_EQ(room.creatures->OwnSideCreatures0().Count(), 1);
    EXPECT_FALSE(second->IsRunning()); // during the relay animation
    room.battle.Run(60);
    EXPECT_TRUE(second->IsRunning());

    ASSERT_TRUE(room.creatures->SwitchHero(0, 1));
    EXPECT_NEAR(current()->LifeRate().ToFloat(), 0.5, 0.001);
}

TEST_F(Creatures, FollowAPlayerForSomeRooms) {
    std::vector<Ref<NPCProto>>& company = room.battle.run->Players[0]->Npcs;
    // Fights count down, the heal room doesn't. The one with 1 leaves after the first fight, the
    // one with 2 after the second, and the one with MAX_ROOM_COUNT is still there after the third.
    for (const int32_t rooms : {2, NPCProto::MAX_ROOM_COUNT, 1}) {
        company.push_back(Make<NPCProto>(32));
        company.back()->RemainsRoomCount = rooms;
    }
    // Static, because the room keeps a pointer to the type and outlives this function's locals.
    static const RoomTypeDefine fight{.RoomCollection = RoomCollection::NormalMonsterRoom};
    static const RoomTypeDefine shop{.RoomCollection = RoomCollection::HealRoom};
    Room& place = *GameSystemManager::Get<LevelSubSystem>()->room;
    PlayerCreature& hero = room.Hero(1, {6, 10});
    room.battle.Run(30);
    std::vector<size_t> followers;
    for (const RoomTypeDefine* type : {&fight, &shop, &fight, &fight}) {
        place.roomTypeDef = type;
        hero.attendant->OnRoomCleaned(place);
        followers.push_back(company.size());
    }
    EXPECT_THAT(followers, ElementsAre(2, 2, 1, 1));
    EXPECT_EQ(hero.attendant->Attendants().size(), 1u);
}

TEST_F(Creatures, FollowWhomThePlayerGoesOnWith) {
    const Ref<RGPlayer>& player = room.battle.run->Players[0];
    player->InitHeros({SampleHero(1), SampleHero(2)});
    player->Npcs.push_back(Make<NPCProto>(32));
    room.Hero(1, {6, 10});
    room.battle.Run(30);
    // An ASSERT leaves only this lambda, so the following steps run even if one fails.
    const auto expectFollower = [&](std::string_view ofWhom) {
        const Maybe<PlayerCreature> hero = room.creatures->GetPlayerCreature(0);
        ASSERT_EQ(hero->attendant->Attendants().size(), 1u) << ofWhom;
        // Moving the hero first makes sure that the follower is placed anew: it was elsewhere and
        // must now be at a distance of exactly 1.
        hero->transform->SetPosition(hero->transform->Position() + FPVector3(0, 0, 3));
        room.creatures->SpawnFriends();
        EXPECT_EQ(Distance(hero->transform->Position(), hero->attendant->Attendants()[0]->transform->Position()), 1)
            << ofWhom;
    };
    expectFollower("the first hero");
    ASSERT_TRUE(room.creatures->SwitchHero(0, 2));
    expectFollower("the next one");
    room.creatures->SwitchToGhost(0);
    expectFollower("a ghost");
    // Hero 1 left the field alive, so it is marked as dead here; coming back from the ghost must
    // work all the same.
    player->Heros[0]->Status = HeroStatus::Dead;
    ASSERT_TRUE(room.creatures->SwitchHero(0, 1));
    expectFollower("one who is back");

    // A follower's own followers outlive it.
    const Maybe<PlayerCreature> hero = room.creatures->GetPlayerCreature(0);
    const Ref<FriendCreature> first = hero->attendant->Attendants()[0];
    // Summoned by the first follower, so it stays alive when the hero's attendants are killed.
    // Once the first is destroyed, SpawnFriends brings this one to the hero instead.
    const Maybe<FriendCreature> second = room.creatures->CreateFriendToken(
        first, nullptr, SpawnReason::Normal, 31, {6, 0, 10}, FPQuaternion::Identity, false, false);
    hero->attendant->KillAllAttendants();
    EXPECT_TRUE(player->Npcs.empty());
    room.battle.Run(300);
    ASSERT_TRUE(first->destroyed);
    hero->transform->SetPosition({9, 0, 15});
    room.creatures->SpawnFriends();
    EXPECT_EQ(Distance(hero->transform->Position(), second->transform->Position()), 1);

    // The hero stands at the border of the map.
    hero->transform->SetPosition({12.5, 0, 15.5});
    // One more step to the right would be x 13.5, beyond the border at 13, so another place has to
    // be chosen.
    room.creatures->SpawnFriends();
    EXPECT_LT(second->transform->Position().x, 13);
}

TEST_F(Creatures, ShowHowMuchOfTheirStayIsLeft) {
    FriendCreature& guard = *room.creatures->CreateFriend(1, 31, {6, 0, 7}, FPQuaternion::Identity, false, {}, false);
    // The client is told a fraction of the stay, not seconds.
    const auto shown = [&] { return room.battle.client->Last("UpdateCountdown")->Get<float>(0); };
    room.battle.Run(30 * 10); // of 20 seconds
    EXPECT_NEAR(shown(), 0.5, 0.01);
    // Added time counts for both the rest and the whole: (10 + 20) / (20 + 20) is 0.75.
    guard.AddCountdown(20);
    room.battle.Run(1);
    EXPECT_NEAR(shown(), 0.75, 0.01) << "30 of now 40 seconds";
    // Of the 30 seconds left, 29 and one frame have passed after this, so the guard must still
    // live; two more go past the end.
    room.battle.Run(30 * 29);
    EXPECT_FALSE(guard.IsDead());
    room.battle.Run(60);
    EXPECT_TRUE(guard.IsDead());
}

TEST_F(Creatures, BringTheirRetinue) {
    room.battle.run->LevelConstData.LevelID = 1;
    const Ref<RGPlayer>& player = room.battle.run->Players[0];
    player->InitHeros({SampleHero(1), SampleHero(2)});
    for (const int32_t id : {1, 2}) { // the first one fights
        player->Retinues.push_back(Make<RetinueProto>());
        player->Retinues.back()->RetinueID = id;
        player->Retinues.back()->AscendLv = 4;
        player->Retinues.back()->IsFight = id == 1;
    }
    // Affixes from other sources are left out, so the lists show just what the retinues give.
    const auto given = [](const BattleCreature& creature) {
        std::vector<int32_t> ids;
        for (const Ref<Affixe>& affixe : creature.affixeTable->affixes)
            if (affixe->sourceType == TriggerSourceType::Retinue) ids.push_back(affixe->config->ID);
        return ids;
    };
    EXPECT_THAT(given(room.Hero(1, {6, 10})), ElementsAre(31, 32));
    const auto retinue = [&] { return room.creatures->GetPlayerCreature(0)->retinue; };
    const Ref<RetinueCreature> cat = retinue()->RetinueCreature().Get();
    ASSERT_TRUE(cat);
    EXPECT_THAT(given(*cat), ElementsAre(21, 22, 32));
    ASSERT_TRUE(room.creatures->SwitchHero(0, 2));
    room.battle.Run(60);
    // The same object is handed on to the next hero, not a new one.
    EXPECT_EQ(retinue()->RetinueCreature().Get(), cat.Get());
    EXPECT_THAT(given(*room.creatures->GetPlayerCreature(0)), ElementsAre(31, 32));

    // A dead retinue stays dead until it is revived.
    EXPECT_TRUE(cat->GetDamage(cat->BaseProperty()->CurHP(), 0, {}, 0, true, {}));
    EXPECT_TRUE(retinue()->IsRetinueDead());
    // Recreating does nothing for a dead retinue; the same call works once ReviveRetinue has been
    // called on the player.
    retinue()->RecreateRetinue();
    EXPECT_TRUE(retinue()->IsRetinueDead());
    player->ReviveRetinue();
    retinue()->RecreateRetinue();
    EXPECT_FALSE(retinue()->IsRetinueDead());
}

TEST_F(Creatures, WearWhatRelicsGive) {
    PlayerCreature& hero = room.Hero(1, {6, 10});
    const auto numbers = [&] { return std::pair(hero.BaseProperty()->RealMaxHP(), hero.GetRealTimeRunSpeed()); };
    const auto [life, speed] = numbers();
    const Ref<RelicProto> sock = Make<RelicProto>();
    sock->SetCfg(ConfigData().GetRelicByID(11)); // increases the running speed
    sock->Attribute = Attribute::MaxHP;
    sock->Correction = Correction::ParamO;
    sock->AttributeParam = 50;
    hero.equipmentBar->AttachRelic(sock, true);
    EXPECT_GE(numbers().first, life + 50);
    EXPECT_GT(numbers().second, speed);
    // The current life rises with the maximum, so a full hero stays full.
    EXPECT_EQ(hero.LifeRate(), 1);
    // Equal in content but another object: detaching goes by identity, so the bonus stays.
    const Ref<RelicProto> otherSock = Make<RelicProto>(*sock);
    hero.equipmentBar->DetachRelic(otherSock);
    EXPECT_GT(numbers().second, speed);
    hero.equipmentBar->DetachRelic(sock);
    EXPECT_EQ(numbers(), std::pair(life, speed));
}

TEST_F(Creatures, ShowOffWeaponsFasterThanOtherThings) {
    PlayerCreature& hero = room.Hero(1, {6, 10});
    const auto framesOf = [&](const Value& thing) {
        hero.exhibition->Exhibit(thing);
        int32_t frames = 0;
        for (; hero.exhibition->IsExhibiting(); frames++) room.battle.Run(1);
        return frames;
    };
    // 77 frames for the attack skill, 87 for an empty Value, which doesn't count as a weapon.
    EXPECT_EQ(framesOf(hero.client->GetSkill(SkillSlot::Attack)), 2 + 16 + 58 + 1);
    EXPECT_EQ(framesOf({}), 2 + 16 + 58 + 10 + 1);
    EXPECT_TRUE(hero.IsRunning());
}

TEST(Bodies, HaveTheirPartsWhereRolesSay) {
    UseBattleSample();
    // Comes after the sample, whose roles it replaces, and before the room. The new roles name no
    // life of their own; the default values give them 100.
    config::UseTables(
        {{"AttributeDefaultValue", R"([{"Type": "MaxHP", "Value": 100}, {"Type": "MaxHPScale", "Value": 1}])"},
         {"Role", R"([{"ID": 1, "Show": 201, "Scale": 1, "Collider": [{"R": 0.4}]},
                      {"ID": 2, "Show": 201, "Scale": 1, "Collider": [{"X": 1, "R": 0.5}, {"X": -1, "R": 0.5}]},
                      {"ID": 3, "Show": 201, "Scale": 1, "Collider": [{"R": 0.4}],
                       "SkillCollider": [{"X": 1, "R": 0.5}, {"Z": 2, "R": 1}]},
                      {"ID": 4, "Show": 201, "Scale": 1},
                      {"ID": 5, "Show": 201, "Scale": 1, "IsStaticBody": true, "ObstacleType": "Wall",
                       "Collider": [{"X": 1, "R": 0.4}, {"X": -1, "R": 0.4}]}])"}});
    TestRoom room;
    // Role 2 has two circles at x 1 and -1, so its radius is 1 + 0.5 = 1.5. Role 3 has three
    // parts, yet only Collider counts for its radius of 0.4. Role 4 has no collider and still gets
    // one part, of radius 0.5.
    const struct {
        int32_t roleID, parts;
        float radius;
        FPVector3 first, last; // position relative to the creature
    } cases[] = {
        {1, 1, 0.4f, {}, {}},
        {2, 2, 1.5f, {1, 0, 0}, {-1, 0, 0}},
        {3, 3, 0.4f, {}, {0, 0, 2}},
        {4, 1, 0.5f, {}, {}},
    };
    for (const auto& [roleID, parts, radius, first, last] : cases) {
        MonsterCreature& monster = room.Monster(roleID, {6, 10});
        // The counts below would show parts left over from the first assembly.
        monster.humanBody->ReAssembleRigidbody(); // as in the next room
        room.battle.Run(1);
        const HumanBody& body = *monster.humanBody;
        const auto place = [&](int32_t part) {
            return body.GetPartWithIndex(part)->transform->Position() - monster.transform->Position();
        };
        EXPECT_EQ(body.GetBodyCount(), parts) << roleID;
        std::vector<Rigidbody*> all;
        body.GetRigidbodies(all, true);
        EXPECT_EQ(std::ranges::count(all, body.MainRigidbody().Get()), 1) << roleID;
        EXPECT_EQ(body.Radius(), radius) << roleID;
        EXPECT_EQ(place(0), first) << roleID;
        EXPECT_EQ(place(parts - 1), last) << roleID;
        // The index is one past the last part; it yields the creature's own position.
        EXPECT_EQ(place(parts), FPVector3()) << roleID;
        monster.Release();
    }

    // A static creature that acts as a wall also blocks path finding.
    const auto walls = [] {
        std::vector<int32_t> cells;
        for (int32_t x = 0; x < 13; x++)
            if (!NavigationGraph::Instance().IsMoveable({x + 0.5, 10.5}, -1)) cells.push_back(x);
        return cells;
    };
    MonsterCreature& wall = room.Monster(5, {6.5, 10.5});
    // The circles lie at 5.5 and 7.5 with radius 0.4, each within one cell, so cell 6 between them
    // stays open.
    EXPECT_THAT(walls(), ElementsAre(5, 7));
    wall.humanBody->EnableCollision(false);
    EXPECT_THAT(walls(), IsEmpty());
}

TEST(DyingVoice, IsHeardToItsEnd) {
    UseBattleSample();
    config::UseTables(
        {{"AttributeDefaultValue", R"([{"Type": "MaxHP", "Value": 100}, {"Type": "MaxHPScale", "Value": 1},
                                       {"Type": "AttackSpeedScale", "Value": 1}])"},
         {"Role", R"([{"ID": 1, "Show": 201, "DyingVoice": 2011}, {"ID": 2, "Show": 201, "DyingVoice": 7}])"}});
    TestRoom room;
    const auto framesToDeath = [&](int32_t roleID) {
        MonsterCreature& monster = room.Monster(roleID, {6, 10});
        bool isGone = false;
        // Added before Kill, since for role 2 the event comes during Kill itself.
        monster.onDieEvent.Add([&](BattleCreature*) { isGone = true; });
        monster.Kill();
        EXPECT_TRUE(monster.IsDead());
        int32_t frames = 0;
        for (; !isGone && frames < 100; frames++) room.battle.Run(1);
        return frames;
    };
    // 0.95 seconds are 28.5 frames, so the event comes with the 29th, although IsDead already
    // holds right after Kill.
    EXPECT_EQ(framesToDeath(1), 29); // just over 0.95 seconds
    EXPECT_EQ(framesToDeath(2), 0);  // the skill doesn't exist
}

} // namespace
} // namespace battle
