// Players' heroes: input, equipment and death.
#include "battle/TestRoom.h"

#include "battle/ai/CreatureNavigator.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/combat/PropertyComponent.h"
#include "battle/creatures/PlayerManager.h"
#include "config/enums/Attribute.h"
#include "config/enums/SkillSlot.h"
#include "config/records/WeaponDefine.h"

#include <gmock/gmock.h>

namespace battle {
namespace {

using testing::ElementsAre;

// Places heroes by hand in a bare room, without a level around them, then sends inputs or sets
// their state directly and lets a few frames pass. Inputs take effect only when the battle runs,
// so each check of their outcome comes after some frames. The tests named Players build a room for
// two of their own instead of using the fixture.
class Heroes : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }

    // Lets the frames pass first, so two calls in a row measure whether the hero moved in between.
    FPVector3 PositionAfter(const PlayerCreature& hero, int32_t frames) {
        room.battle.Run(frames);
        return hero.transform->Position();
    }
    // Returns the steps of deaths in the action log.
    std::vector<int32_t> Steps() {
        std::vector<int32_t> steps;
        std::istringstream log(room.battle.ActionLog());
        for (std::string line; std::getline(log, line);)
            if (const size_t at = line.find(" step:"); at != std::string::npos)
                steps.push_back(std::stoi(line.substr(at + 6)));
        return steps;
    }

    // Has to be declared before room: members are destroyed in reverse order, and the callback of
    // a walk may still write here while the room is taken down.
    std::vector<ExecuteState> states; // of a hero's walk, which also reports its destruction
    TestRoom room;
};

TEST_F(Heroes, GoWhereTheJoystickPoints) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    room.battle.Run(2);
    EXPECT_FALSE(hero.IsAcceptingMovingInput());
    room.battle.Input(GameInputType::PlayerMove, {.vector0 = {0, 1, 0}});
    // The first direction of a frame wins: x stays at 6 while z grows, as the joystick's y points
    // along z.
    room.battle.Input(GameInputType::PlayerMove, {.vector0 = {1, 0, 0}}); // one direction per frame
    room.battle.Run(1);
    EXPECT_TRUE(hero.IsAcceptingMovingInput());
    const FPVector3 on = PositionAfter(hero, 10);
    // The input held for its own frame only; without a new one the hero no longer counts as
    // steered.
    EXPECT_FALSE(hero.IsAcceptingMovingInput());
    EXPECT_EQ(on.x, 6);
    EXPECT_GT(on.z, 5);

    room.battle.Input(GameInputType::PlayerMove, {.vector0 = {1, 0, 0}});
    // Comes second in its frame, like the direction that was ignored above, but is obeyed: x is
    // still 6 and the hero stands still.
    room.battle.Input(GameInputType::PlayerMove, {}); // stopping is never ignored
    const FPVector3 stopped = PositionAfter(hero, 2);
    EXPECT_EQ(PositionAfter(hero, 10), stopped);
    EXPECT_EQ(stopped.x, 6);
}

TEST_F(Heroes, TakeNoOrdersWhileTheyCant) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    const std::pair<GameStatus, bool> statuses[] = {
        {GameStatus::Battle, true},  {GameStatus::Story, false},   {GameStatus::Performance, false},
        {GameStatus::Cleared, true}, {GameStatus::Loading, false},
    };
    for (const auto& [status, isTaken] : statuses) {
        GameEnvironment::SetStatus(status);
        EXPECT_EQ(hero.AcceptInput(), isTaken) << EnumName(status);
    }
    // Back to a status that allows input, so that the refusal below can only come from the hero's
    // own state.
    GameEnvironment::SetStatus(GameStatus::Battle);
    hero.state = CharacterState::Dying;
    EXPECT_FALSE(hero.AcceptInput());
    hero.state = CharacterState::Fighting;

    // A hero that walks automatically accepts no input, and reports the result.
    hero.Navigate(SparkTarget(FPVector3(6, 0, 9)), 0.5,
                  [this](BattleCreature*, ExecuteState state) { states.push_back(state); });
    EXPECT_FALSE(hero.AcceptInput());
    room.battle.Run(60);
    EXPECT_THAT(states, ElementsAre(ExecuteState::Running, ExecuteState::Failed, ExecuteState::Success));
    // The walk may end within 0.5 of its target; the check leaves some room beyond that.
    EXPECT_LT(Distance(hero.transform->Position(), {6, 0, 9}), 1);
    EXPECT_TRUE(hero.AcceptInput());
}

TEST_F(Heroes, GiveUpOnAWalkThatLeadsNowhere) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    // Closes row 12 from 0 to 12, between the hero and the first place. The second place lies far
    // outside the room. Either way the hero must obey its player again within 150 frames instead
    // of waiting for an arrival.
    for (int32_t x = 0; x < 13; x++) NavigationGraph::Instance().AddFlag(x, 12, MapObstacleType::Wall);
    for (const FPVector3 place : {FPVector3(6, 0, 20), FPVector3(600, 0, 600)}) {
        hero.Navigate(SparkTarget(place), 0.5, {});
        EXPECT_FALSE(hero.AcceptInput());
        room.battle.Run(150);
        EXPECT_TRUE(hero.AcceptInput());
    }
}

TEST_F(Heroes, KeepTheirShareOfLifeWithAnotherWeapon) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    const FP most = hero.BaseProperty()->RealMaxHP();
    hero.SetCurHP(most / 2, false);
    hero.SetCurRage(3);
    // Changes what the hero's properties are made of, and the weapon change then works them out
    // anew. Full life may differ afterwards, so life is compared as a share, while rage keeps its
    // number.
    hero.SetExtraPropertyEffects({});
    hero.TriggerWeaponChanged(SkillSlot::Attack, false);
    EXPECT_NEAR(hero.LifeRate().ToDouble(), 0.5, 0.001);
    EXPECT_EQ(hero.BaseProperty()->CurAnger(), 3);

    // A morphed weapon has the appearance of its new form.
    const WeaponProto weapon = hero.client->CurrentHero->Weapons[0];
    const WeaponDefine& define = *ConfigData().GetWeaponByID(weapon.WeaponID);
    EXPECT_EQ(hero.MainWeaponElementType(), define.WeaponElementType);
    EXPECT_EQ(hero.GetWeaponName(SkillSlot::Attack), std::string(define.WeaponModel));
    hero.client->CurrentHero->Weapons.clear();
    EXPECT_EQ(hero.GetWeaponName(SkillSlot::Attack), std::string(define.WeaponModel)) << "without the hero's record";
}

TEST_F(Heroes, ChangeOnlyTheSkillsThatTheyAreGiven) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    const auto skills = [&] {
        std::vector<int32_t> all;
        hero.FillUpSkillList(all);
        return all;
    };
    const std::vector<int32_t> before = skills();
    EXPECT_EQ(std::ranges::count(before, 0), 0);
    EXPECT_TRUE(hero.ContainsSkill(hero.SmashID()));
    // -1 leaves a skill as it is, and 0 takes it away. That is why the second call shortens the
    // list by one, and why the list itself must not contain zeros.
    hero.ChangeSkills(nullptr, -1, -1, -1, -1, -1);
    EXPECT_EQ(skills(), before);
    hero.ChangeSkills(nullptr, -1, 0, -1, -1, -1);
    EXPECT_EQ(skills().size(), before.size() - 1);
}

TEST_F(Heroes, GetAngryOnce) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    const int32_t rageBuff = hero.AffectedProperty().Get(Attribute::AngerBuff).ToInt();
    const auto count = [&] { return GameSystemManager::Get<BuffSubSystem>()->GetSameBuffCount(hero.ID, rageBuff); };
    // One below the maximum isn't enough for the buff. Reaching the maximum brings it, and being
    // set to the maximum again must not add a second one.
    hero.SetCurRage(hero.AffectedProperty().MaxAnger() - 1);
    room.battle.Run(2);
    EXPECT_EQ(count(), 0);
    hero.SetCurRage(hero.AffectedProperty().MaxAnger());
    room.battle.Run(2);
    hero.SetCurRage(hero.AffectedProperty().MaxAnger());
    room.battle.Run(2);
    EXPECT_EQ(count(), 1);
}

TEST_F(Heroes, AreSafeOutOfBattle) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    const FP life = hero.BaseProperty()->CurHP();
    room.creatures->playerManager->SetOutOfBattle(true);
    // The result tells whether the damage was dealt. Out of battle it is false and life stays the
    // same; back in battle the same blow takes exactly 10.
    EXPECT_FALSE(hero.GetDamage(10, 0, {}, 0, true, {}));
    EXPECT_EQ(hero.BaseProperty()->CurHP(), life);
    room.creatures->playerManager->SetOutOfBattle(false);
    EXPECT_TRUE(hero.GetDamage(10, 0, {}, 0, true, {}));
    EXPECT_EQ(hero.BaseProperty()->CurHP(), life - 10);
}

// Deaths.

TEST_F(Heroes, EndTheGameWhenNoChanceIsLeft) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    int32_t deaths = 0;
    hero.onDieEvent.Add([&](BattleCreature*) { deaths++; });
    hero.GetDamage(100000, 0, {}, 0, true, {});
    EXPECT_THAT(Steps(), ElementsAre(0, 1, 2, 8, 10, 11, 12));
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::End);
    EXPECT_EQ(deaths, 1);
    // The hero is dead already, so neither call may add to the seven steps.
    hero.DieAndEndGame();
    hero.Kill();
    EXPECT_EQ(Steps().size(), 7) << "nobody dies twice";
}

TEST_F(Heroes, ThatQuitKeepTheLifeTheyHad) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    hero.SetCurHP(33, false);
    // Sent twice, as by an impatient player; the second one must not overwrite what the first one
    // saved.
    room.battle.Input(GameInputType::Quit);
    room.battle.Input(GameInputType::Quit);
    room.battle.Run(1);
    EXPECT_EQ(hero.SavedCurHP(), 33);
    EXPECT_EQ(hero.DeadReason(), PlayerDeadReason::Quit);
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::End);
}

TEST_F(Heroes, ComeBackWithTheLifeThatWasPaidFor) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    // Sets up a dying hero by hand, so that only Resurgence is tested and not the way there. Its
    // argument is a share of full life: 0.5 gives half.
    hero.BaseProperty()->SetCurHP(0);
    hero.state = CharacterState::Dying;
    hero.Resurgence(0.5f);
    EXPECT_EQ(hero.state, CharacterState::Fighting);
    EXPECT_EQ(hero.BaseProperty()->CurHP(), hero.BaseProperty()->RealMaxHP() / 2);
}

TEST(Players, MeetARivalWithTheNumbersDrawnForIt) {
    UseBattleSample();
    TestRoom room(2);
    const PlayerCreature& person = room.Hero(3, {4, 4}, 0);
    const Ref<RGPlayer> computer = room.battle.run->Players[1];
    // Must be set before the hero is spawned, as it makes this a rival whose numbers are drawn.
    computer->ControlByAI = true;
    computer->InitHeros({SampleHero(2)});
    computer->SwitchHero(2, true);
    room.creatures->SpawnPlayerAt(computer, {8, 0, 4}, FPQuaternion::Identity, HeroStatus::NotAppeared);
    const PlayerCreature& rival = *room.creatures->GetPlayerCreature(1);
    EXPECT_EQ(rival.AffectedProperty().Attributes(), rival.property->GetNewProperty()->Attributes());
    const auto life = [](const PlayerCreature& hero) { return hero.BaseProperty()->Get(Attribute::MaxHP); };
    // The two are different heroes, so without the drawn numbers their lives needn't be alike.
    // Here the ratio has to lie between 0.95 and 1.05.
    EXPECT_NEAR((life(rival) / life(person)).ToDouble(), 1, 0.05);
}

TEST(Players, GoOnAsGhostsWhileOthersFight) {
    UseBattleSample();
    TestRoom room(2);
    // Keeps the creature, because the checks below go through the manager's list and the hero
    // changes into a ghost.
    const Ref<PlayerCreature> fallen = &room.Hero(1, {4, 4}, 0);
    room.Hero(2, {8, 4}, 1);
    const PlayerManager& players = *room.creatures->playerManager;

    FP radius;
    FPVector3 middle, forward;
    ASSERT_TRUE(players.GetAverageGeometryInfo(radius, middle, forward));
    // Halfway between 4 and 8 on x, with both at 4 on z.
    EXPECT_EQ(middle, FPVector3(6, 0, 4));
    EXPECT_EQ(forward, FPVector3::Forward);

    fallen->GetDamage(100000, 0, {}, 0, true, {});
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::Battle);
    EXPECT_TRUE(players.players[0]->IsGhost());
    // With true, only a player who is on his feet counts, so the ghost is passed over and the
    // second hero decides. Once that one is knocked down, only the question with false, which
    // accepts a hero on the ground, is still answered with yes.
    EXPECT_TRUE(players.IsPlayerNotDead(true));
    players.players[1]->state = CharacterState::Knockdown;
    EXPECT_FALSE(players.IsPlayerNotDead(true));
    EXPECT_TRUE(players.IsPlayerNotDead(false));
}

} // namespace
} // namespace battle
