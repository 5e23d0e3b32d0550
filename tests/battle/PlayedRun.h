// A complete run of a level in the sample world. Computer players control the heroes and also answer the client's
// questions: dialogs, revivals, rift portals.
//
//   PlayedRun run(2);
//   EXPECT_TRUE(run.Play(600)) << run.Describe();       seconds of battle time; true if the run has ended
//   EXPECT_TRUE(run.PlayBy("AutoBow", 600));            a behaviour tree plays instead of the computer players
//   run.ClearRoom();                                    kills all monsters at once
#pragma once

#include "battle/ComputerPlayer.h"
#include "battle/LevelRun.h"

#include "battle/ai/CreatureBehaviorTree.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"

namespace battle {

class PlayedRun final : public LevelRun {
public:
    explicit PlayedRun(int32_t levelID) : PlayedRun(levelID, Options()) {}
    PlayedRun(int32_t levelID, const Options& options) : LevelRun(levelID, options) { SeatPlayers(); }
    PlayedRun(const Ref<BreakPoint>& snapshot, const std::string& layout) : LevelRun(snapshot, layout) {
        SeatPlayers();
    }

    void Step() override {
        {
            const Context::Scope inside(battle.context);
            for (ComputerPlayer& player : players) player.Act();
        }
        Tick();
        AnswerCalls();
    }

    bool PlayBy(const std::string& tree, int32_t seconds) {
        players.clear();
        for (int32_t i = 0; i < seconds * 30 && !IsOver(); i++) {
            const auto hero = Hero();
            if (hero && (!hero->behaviorTree || hero->behaviorTree->BehaviorName() != tree)) hero->AssembleAI(tree);
            LeaveKeepers();
            Step();
        }
        return IsOver();
    }

    // Replaces the players by new ones without any state.
    void SeatPlayers() {
        players.clear();
        for (int32_t i = 0; i < battle.run->PlayerCount(); i++) players.emplace_back(battle, i);
    }

    std::vector<ComputerPlayer> players;

private:
    // Returns the hero to revive: if the player is a ghost, its first hero.
    int32_t Fallen(int32_t player) const {
        const RGPlayer& fallen = *battle.run->Players[static_cast<size_t>(player)];
        return fallen.HeroID == Global::Define()->GhostHeroID ? fallen.Heros[0]->HeroID : fallen.HeroID;
    }
    // The client only asks the local player, but runs with different ones have to stay equal.
    void ConfirmRiftUnderfoot() {
        const Context::Scope inside(battle.context);
        if (!GameSystemManager::Initialized() || GameEnvironment::Status() != GameStatus::Cleared || !level->room)
            return;
        for (const Ref<Portal>& portal : level->room->Portals()) {
            if (portal->state != PortalState::Open) continue;
            for (int32_t i = 0; i < battle.run->PlayerCount(); i++) {
                const auto player = GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(i);
                if (player && (portal->transform->Position() - player->transform->Position()).Length() < FP(0.5))
                    return battle.Input(GameInputType::ConfirmRiftInteraction,
                                        {.playerIndex = i, .integer0 = portal->index});
            }
        }
    }
    // Reacts to the client's calls.
    void AnswerCalls() {
        const std::vector<Call> calls = battle.client->Calls();
        battle.client->Clear();
        for (const Call& call : calls) {
            if (call.operation == "OnRequestShowingGate") {
                battle.Input(GameInputType::TryShowingGate);
            } else if (call.operation == "ShowDialogSentence") {
                battle.Input(GameInputType::DialogSentenceEnd);
            } else if (call.operation == "ShowNarrationUI") {
                battle.Input(GameInputType::NarrationEnd);
            } else if (call.operation == "ShowChoice") {
                battle.Input(GameInputType::StoryChoice);
            } else if (call.operation == "OnPlayerRechallengeFinalBossDialog") {
                battle.Input(GameInputType::ConfirmRechallengeFinalBossRoom, {.integer0 = 1});
            } else if (call.operation == "OnPurchaseCatchMonsterItemDialog") {
                battle.Input(GameInputType::PurchaseCatchMonsterItem,
                             {.integer0 = static_cast<int32_t>(PurchaseCatchMonsterItemType::Gem)});
            } else if (call.operation == "OnAcceptNPCQuest") {
                battle.Input(GameInputType::UpdateQuestProgress, {.integer0 = 1});
            }
        }
        ConfirmRiftUnderfoot();
        for (const int32_t player : std::exchange(client->fallen, {}))
            battle.Input(GameInputType::Revive, {.playerIndex = player,
                                                 .integer1 = Fallen(player),
                                                 .integer2 = static_cast<int32_t>(ReviveCostType::Fodder)});
    }
};

} // namespace battle
