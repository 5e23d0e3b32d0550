// The complete life of a creature of every kind in an empty room: it appears, walks, is hurt, healed and dies; a hero
// is also knocked down and rescued. The result must be the same when repeated, and with another battle in parallel.
#include "battle/BattleState.h"
#include "battle/TestRoom.h"
#include "exact/EveryBuild.h"

#include "battle/creatures/Attendant.h"
#include "battle/creatures/BattleTrigger.h"
#include "battle/creatures/FriendCreature.h"
#include "battle/creatures/Retinue.h"
#include "battle/creatures/RetinueCreature.h"
#include "battle/creatures/ShopKeeperCreature.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/rundata/NPCProto.h"
#include "battle/shell/GameSystems.h"
#include "config/enums/Gameplay.h"
#include "config/records/TriggerDefine.h"

#include <set>

namespace battle {
namespace {

// Triggers that only count.
enum Counter : int32_t { LifeChanges = 900, Deaths, Seconds };
// The IDs must match the values of Counter. The cooldown of 0.99 lets the last trigger fire about
// once a second, which is every 30 frames here.
constexpr const char* Counters = R"(
    {"ID": 900, "Occasion": "AfterSelfHPChange", "ConsequenceOdd": 1, "Result": [{"Function": "StartCD"}]},
    {"ID": 901, "Occasion": "SelfDead", "ConsequenceOdd": 1, "Result": [{"Function": "StartCD"}]},
    {"ID": 902, "Occasion": "ByUpdate", "ConsequenceOdd": 1, "TriggerCD": 0.99, "Result": [{"Function": "StartCD"}]})";

// Returns -1 if the creature lacks the trigger, which differs from 0 for one that has not fired
// yet.
int32_t Count(const BattleCreature& creature, Counter counter) {
    for (const BattleTrigger* trigger : creature.GetTriggers())
        if (trigger->config->ID == counter) return trigger->triggeredCount;
    return -1;
}

// Plays one room through five scenes that build on each other: Enter fills cast_, the next ones
// need it alive, and Die leaves no one to play with.
class Play {
public:
    static constexpr size_t SceneCount = 5;

    // Makes this room's context current for the scene, because the test switches between two
    // rooms. It must not be called more than SceneCount times, as scene_ would run past the table.
    void NextScene() {
        constexpr void (Play::*scenes[SceneCount])() = {&Play::Enter, &Play::Walk, &Play::HurtAndHeal, &Play::Rescue,
                                                        &Play::Die};
        const Context::Scope inside(room_.battle.context);
        (this->*scenes[scene_++])();
    }
    // Returns the action log and the state after each frame.
    std::string Record() { return room_.battle.ActionLog() + states_; }

private:
    // The NPC, the retinue and the AI control are entered in the run data before the heroes are
    // created, and the attendant and the retinue creature are then taken from the first hero.
    void Enter() {
        RGData& run = *room_.battle.run;
        run.LevelConstData.LevelID = 1;
        run.LevelConstData.FightType = FightType::Pve;
        GameSystemManager::Get<RacingSubSystem>()->AddExtraGameplay({{Gameplay::Life, 1}});
        run.Players[0]->Npcs.push_back(Make<NPCProto>(31));
        run.Players[0]->Retinues.push_back(Make<RetinueProto>());
        run.Players[0]->Retinues[0]->RetinueID = run.Players[0]->Retinues[0]->AscendLv = 1;
        run.Players[0]->Retinues[0]->IsFight = true;
        run.Players[1]->ControlByAI = true;

        CreatureSubSystem& creatures = *room_.creatures;
        const FPQuaternion ahead = FPQuaternion::Identity;
        const auto monster = [&](int32_t roleID, FP x) {
            return creatures.CreateMonster(30, roleID, {x, 0, 20}, ahead, {.bornEffect = true}).Get();
        };
        steered_ = &room_.Hero(1, {3, 3}, 0);
        computer_ = &room_.Hero(3, {10, 3}, 1);
        keeper_ = creatures.CreateShopKeeper(11, {1, 0, 1}, true).Get();
        // Created before the list because the token at its end needs it as an argument. The braces
        // evaluate the rest from left to right, so the order of creation is fixed.
        BattleCreature* const boss = monster(301, 6);
        cast_ = {
            steered_,
            computer_,
            keeper_,
            boss,
            steered_->attendant->Attendants().at(0),
            steered_->retinue->RetinueCreature().Get(),
            creatures.CreateFriend(30, 32, {6, 0, 2}, ahead, true, {}, false).Get(),
            monster(201, 2),
            monster(251, 11),
            creatures.CreateMonsterToken(boss, SpawnReason::Normal, 33, {9, 0, 22}, ahead, true, false, true).Get()};
        std::set<CreatureType> types;
        for (const Ref<BattleCreature>& one : cast_) {
            types.insert(one->GetCreatureType());
            for (const Counter counter : {LifeChanges, Deaths, Seconds})
                one->AddTrigger(TriggerSourceType::Relic, 0, counter);
            one->AddAttribute(CreatureFlag::EvadingDamage); // prevents early deaths
        }
        // Fails when CreatureType gets a value that no member of the cast covers.
        EXPECT_EQ(types.size(), ValuesOf<CreatureType>().size());
    }

    void Walk() {
        std::vector<std::pair<FPVector3, FPVector3>> poses;
        // Taken before the behaviors are switched on, to compare with later.
        for (const Ref<BattleCreature>& one : cast_)
            poses.emplace_back(one->transform->Position(), one->transform->Forward());
        room_.creatures->EnableMonsterBehaviors(true);
        room_.battle.Input(GameInputType::PlayerMove, {.vector0 = {0.5, 0.5, 0}});
        Run(20);
        // An empty input ends the hero's movement after 20 frames.
        room_.battle.Input(GameInputType::PlayerMove, {});
        Run(160);
        for (size_t i = 0; i < cast_.size(); i++) {
            const BattleCreature& one = *cast_[i];
            EXPECT_EQ(one.state, CharacterState::Fighting) << one.ActorName();
            // The 180 frames are six seconds at 30 frames each.
            EXPECT_GE(Count(one, Seconds), 6) << one.ActorName();
            // The shopkeeper is not expected to move or turn.
            if (&one == keeper_) continue;
            EXPECT_GT(Distance(one.transform->Position(), poses[i].first), 1) << one.ActorName();
            EXPECT_NE(one.transform->Forward(), poses[i].second) << one.ActorName();
        }
        // Stops the creatures, so that nothing else changes their life while the next scene counts
        // exact points.
        room_.creatures->EnableAllBehaviors(false);
        Run(60);
    }

    void HurtAndHeal() {
        for (const Ref<BattleCreature>& one : cast_) {
            const FP life = one->BaseProperty()->CurHP();
            const int32_t changes = Count(*one, LifeChanges);
            EXPECT_TRUE(one->GetDamage(8, 2, {}, 0, true, {})) << one->ActorName();
            one->GetHeal(4, false);
            // Damage of 8 and 2 takes 10, and the heal returns 4, so 6 are missing. The heal is
            // smaller than the loss and can't meet the maximum.
            EXPECT_EQ(one->BaseProperty()->CurHP(), life - 6) << one->ActorName();
            // One change for the damage, with both its parts together, and one for the heal.
            EXPECT_EQ(Count(*one, LifeChanges), changes + 2) << one->ActorName();
        }
        Run(10);
    }

    // Here a deadly hit only knocks the hero down, and the rescue must bring it back to fighting
    // with its triggers still running.
    void Rescue() {
        Strike(*computer_);
        Run(30);
        EXPECT_EQ(computer_->state, CharacterState::Knockdown);
        // Puts the rescuer one unit away before player 0 sends the input.
        steered_->transform->SetPosition(computer_->transform->Position() + FPVector3(1, 0, 0));
        room_.battle.Input(GameInputType::Rescue, {.playerIndex = 0, .integer0 = 1});
        Run(100);
        EXPECT_EQ(computer_->state, CharacterState::Fighting);
        const int32_t seconds = Count(*computer_, Seconds);
        Run(60);
        // 60 frames are two seconds, so the trigger fires twice more.
        EXPECT_EQ(Count(*computer_, Seconds), seconds + 2) << "its triggers go on";
    }

    // Kills everybody but the heroes first, then the computer's hero, then the steered one. The
    // order matters, because the game ends with the last hero.
    void Die() {
        for (const Ref<BattleCreature>& one : cast_) {
            if (one->AsPlayer()) continue;
            Strike(*one);
            EXPECT_TRUE(one->IsDead()) << one->ActorName();
            EXPECT_EQ(Count(*one, Deaths), 1) << one->ActorName();
        }
        Run(200);
        std::vector<BattleCreature*> left;
        room_.creatures->GetAllCreatures(left);
        // After 200 frames the dead are gone from the room and only the two heroes remain.
        EXPECT_EQ(left.size(), 2u);

        RGPlayer& player = *steered_->client;
        // Set so high that the steered hero dies from the next Strike and is not just knocked
        // down.
        player.RescueCount = player.RevivalCount = player.RelayCount = 99;
        Strike(*computer_);
        EXPECT_TRUE(room_.creatures->GetPlayerCreature(1)->IsGhost());
        Run(10);
        Strike(*steered_);
        EXPECT_EQ(Count(*steered_, Deaths), 1);
        // Checked before another frame runs, so the end must come with the hit itself.
        EXPECT_EQ(GameEnvironment::Status(), GameStatus::End);
        Run(10);
    }

    static void Strike(BattleCreature& creature) { creature.GetDamage(1000000, 0, {}, 0, true, {}); }
    // Steps one frame at a time to add a hash of the state after each, which also reveals
    // differences that never reach the action log.
    void Run(int32_t frames) {
        for (; frames > 0; frames--) {
            room_.battle.Run(1);
            states_ += std::to_string(BattleState(room_.battle).Hash()) + "\n";
        }
    }

    TestRoom room_{{GameSystems().begin(), GameSystems().end()}, 2};
    size_t scene_ = 0;
    // Holds a Ref to each creature, so the later scenes can still ask those that the room has
    // removed. It is declared after room_ and therefore released before it.
    std::vector<Ref<BattleCreature>> cast_;
    PlayerCreature* steered_ = nullptr;
    PlayerCreature* computer_ = nullptr;
    BattleCreature* keeper_ = nullptr;
    std::string states_;
};

// The counters must be in the sample config before a Play exists, since Enter adds them by ID. The
// first play ends before the other two run in turns, scene by scene, and all three records must
// match.
TEST(EveryKind, LivesAndDiesTheSameWayAgain) {
    UseBattleSample();
    config::UseSampleWith({{"Trigger", Counters}});
    std::string first;
    {
        Play play;
        for (size_t i = 0; i < Play::SceneCount; i++) play.NextScene();
        first = play.Record();
    }
    Play again;
    Play beside;
    for (size_t i = 0; i < Play::SceneCount; i++) {
        again.NextScene();
        beside.NextScene();
    }
    EXPECT_TRUE(again.Record() == first);
    EXPECT_TRUE(beside.Record() == first);
    exact::ExpectSameInEveryBuild("every-kind", first);
}

} // namespace
} // namespace battle
