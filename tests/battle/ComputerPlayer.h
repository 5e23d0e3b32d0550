// A computer player for tests: it reads the same data as the client, and only acts through inputs.
//
//   ComputerPlayer player(run, 0);
//   player.Act();                     before each logic frame
//
// It walks up to monsters and lets the hero fight, trades with every keeper, and leaves through the gate. With reflexes
// it also dodges.
#pragma once

#include "battle/Reflexes.h"
#include "battle/TestBattle.h"

#include "battle/combat/GeneralProperty.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/ShopKeeperCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Portal.h"
#include "battle/levels/RogueEventSubSystem.h"
#include "battle/levels/events/HealEvent.h"
#include "battle/levels/events/RelayEvent.h"
#include "battle/levels/events/RogueEventBase.h"
#include "battle/levels/modes/BeatLineNode.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameEnvironment.h"
#include "config/enums/BeatCommand.h"
#include "config/enums/RoomClearEvent.h"
#include "config/records/BeatDefine.h"
#include "config/records/BeatLineDefine.h"
#include "config/records/GameplayBeatDefine.h"
#include "config/records/Int32Range.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/navigation/GridMap2D.h"

#include <deque>
#include <functional>
#include <optional>

namespace battle {

// Act looks at the state of the battle once per frame and hands over to one activity: drumming,
// trading, fighting or leaving. They all act through Input, which passes the command to the given
// hands. What is remembered between frames serves to avoid repeating inputs and visits.
class ComputerPlayer {
public:
    using Hands = std::function<void(GameInputType type, const InputArguments& arguments)>;

    ComputerPlayer(Hands hands, int32_t playerIndex) : hands_(std::move(hands)), index_(playerIndex) {}
    // Keeps a reference to the battle, which therefore has to outlive the last call of Act.
    ComputerPlayer(TestBattle& battle, int32_t playerIndex)
        : ComputerPlayer(
              [&battle](GameInputType type, const InputArguments& arguments) { battle.Input(type, arguments); },
              playerIndex) {}

    void Act() {
        const auto player = GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(index_);
        // Without a living hero there is nothing to control; the counters stay as they are until
        // there is one.
        if (!player || player->IsDead()) return;
        if (GameCoreFacade::Racing.IsAutoCombat()) return; // heroes fight automatically
        // Checked before the status, so in music mode the player only drums, whatever the status
        // is.
        if (GameCoreFacade::Racing.IsBeatMode()) return Drum();
        switch (GameEnvironment::Status()) {
        case GameStatus::StartEvent:
        case GameStatus::ClearEvent: Trade(*player); break;
        case GameStatus::Battle: Fight(*player); break;
        case GameStatus::Cleared: Leave(*player); break;
        default: break;
        }
    }

    // Walks along the shortest path around obstacles.
    void WalkTo(const PlayerCreature& player, const FPVector3& target) {
        const GridMap2D& map = *GameSystemManager::Get<LevelSubSystem>()->room->map;
        const FPVector2 from = XZToVector2(player.transform->Position());
        const CellCoordinate start = map.WorldSpaceToCellPos(from);
        const CellCoordinate end = map.WorldSpaceToCellPos(XZToVector2(target));
        // Only the next cell of the path is needed, since the path is searched again on every
        // call. If that cell is already the last one, or there is no path, the player heads
        // straight for the exact target.
        const std::optional<CellCoordinate> next = NextCell(map, start, end);
        const FPVector2 to = !next || *next == end ? XZToVector2(target) : map.CellToWorldSpacePos(next->x, next->y);
        // Close enough. This also keeps a vector of length zero from being normalized.
        if ((to - from).Length() < FP(0.1)) return Stand();
        const FPVector2 direction = (to - from).Normalized();
        const FVector3 thumb{Tenths(direction.x), Tenths(direction.y), 0};
        // A direction stays in effect until another input, so it is sent again only when it
        // changes or when the hero has stopped moving in the meantime. Rounding helps here: 0.707
        // and 0.72 both become 0.7 and need no new input.
        if (isWalking_ && player.IsMoving() && thumb == thumb_) return;
        isWalking_ = true;
        thumb_ = thumb;
        Input(GameInputType::PlayerMove, {.vector0 = thumb});
    }

    // Empty by default, and then the player doesn't dodge.
    std::optional<Reflexes> reflexes;

private:
    static constexpr int32_t Patience = 15; // frames between two inputs of the same kind

    // Takes a copy of the arguments to fill in the player's index, so callers needn't set it.
    void Input(GameInputType type, InputArguments arguments = {}) {
        arguments.playerIndex = index_;
        hands_(type, arguments);
    }

    // Counts its own calls rather than the frames of the battle, so time spent walking to a keeper
    // doesn't count. Call it at most once per frame, or the pauses become shorter.
    bool IsTime() { return ++frames_ % Patience == 0; }

    // Fighting.

    void Fight(PlayerCreature& player) {
        // Dodging comes first: during a roll the player neither walks nor uses skills.
        if (reflexes) {
            const std::optional<FPVector3> way = reflexes->Roll(player);
            // A roll has its direction in x and z, unlike walking, which uses x and y of the
            // joystick.
            if (way) Input(GameInputType::PlayerRoll, {.vector0 = {way->x.ToFloat(), 0, way->z.ToFloat()}});
            if (reflexes->IsRolling()) return;
        }
        // Finds the nearest enemy that can be attacked; of two at the same distance the first one
        // stays.
        const BattleCreature* nearest = nullptr;
        FP distance = FP::MaxValue;
        const auto creatures = GameSystemManager::Get<CreatureSubSystem>();
        for (BattleCreature* enemy : creatures->GetTargetCreatures(&player, Target::Oppsite)) {
            const FP to = (enemy->transform->Position() - player.transform->Position()).Length();
            if (!enemy->CanBeFoundToAttack() || to >= distance) continue;
            nearest = enemy;
            distance = to;
        }
        // Some waves only start when a player comes close.
        if (!nearest) return WalkTo(player, GameSystemManager::Get<LevelSubSystem>()->room->GetGatePosition());
        // The hero attacks automatically once a monster is in range.
        if (distance > 3)
            WalkTo(player, nearest->transform->Position());
        else
            Stand();
        if (!IsTime()) return;
        // The two skills alternate: the special one at counts 15 and 45, the smash at 30 and 60.
        // The hero needn't have enough power or rage, since this only presses the button.
        Input(frames_ % (2 * Patience) == 0 ? GameInputType::PlayerUseSmash : GameInputType::PlayerUseSpecial);
    }

    // Music mode: reads the correct commands from the tables.
    void Drum() {
        const BeatResult song = GameCoreFacade::Racing.GetBeatResult();
        // The lines of a song have consecutive IDs. With a minimum of 100 and 3 lines done, the
        // next one is 103; after the maximum there is nothing left to play.
        const int32_t line = song.Define->LineID->Min + drummed_;
        const auto next = line <= song.Define->LineID->Max ? ConfigData().GetBeatLineByID(line) : nullptr;
        if (!next) return;
        try {
            // Too early: the line stays the next one and is checked again in the next frame. If
            // the time can't be parsed, the command goes out at once, so that the song doesn't get
            // stuck.
            if (GameCoreFacade::Racing.GetBeatTimer() < BeatLineNode::ParseTime(next->BeatTime)) return;
        } catch (const FormatException&) {} // invalid table
        // Counted before the beat is looked up, so a line without a known beat is skipped instead
        // of blocking those after it.
        drummed_++;
        if (const auto beat = ConfigData().GetBeatByID(next->BeatID))
            Input(GameInputType::BeatCommand, {.integer0 = static_cast<int32_t>(beat->VldCommand)});
    }

    // Trading.

    // Finishes with one keeper before it walks to the next. In a shared run it waits there for the others.
    void Trade(PlayerCreature& player) {
        const auto events = GameSystemManager::Get<RogueEventSubSystem>();
        // A conversation in progress takes precedence. The return below keeps the player in place
        // even in frames without an input.
        for (int32_t i = 0; i < events->GetEventCount(); i++) {
            const auto event = events->GetEvent(i);
            if (!event->IsInteractingWithKeeper(index_)) continue;
            // Remembered on contact, so that the second loop doesn't lead back to this keeper
            // after the trade.
            if (!HasMet(*event)) met_.emplace_back(event.Get());
            if (IsTime()) Decide(*event);
            return;
        }
        for (int32_t i = 0; i < events->GetEventCount(); i++) {
            const auto event = events->GetEvent(i);
            if (event->isFinished || !event->shopKeeper || HasMet(*event)) continue;
            return WalkTo(player, event->shopKeeper->transform->Position());
        }
    }
    bool HasMet(const RogueEventBase& event) {
        // Events are compared by address. Expired ones are removed first, so that a new event at a
        // reused address isn't taken for one already met.
        std::erase_if(met_, [](const auto& one) { return !one; });
        return std::ranges::any_of(met_, [&](const auto& one) { return one.Get() == &event; });
    }

    // Makes one selection, then finishes.
    void Decide(RogueEventBase& event) {
        const auto purchase = [&](PurchaseAction action, int32_t argument) {
            Input(GameInputType::Purchase,
                  {.integer0 = static_cast<int32_t>(action), .integer1 = argument, .integer2 = event.eventIndex});
        };
        // The second decision about the same event finishes it. Selecting and finishing are thus
        // at least one pause apart.
        if (trading_.Get() == &event) {
            purchase(PurchaseAction::Finish, 0);
            return;
        }
        // Set before the selection, so an event where nothing can be selected is also finished
        // next time.
        trading_ = &event;
        switch (event.clearEvent) {
        case RoomClearEvent::Therapist:
            purchase(PurchaseAction::Select, HealEvent::Relic);
            purchase(PurchaseAction::Select, HealEvent::Heal);
            break;
        case RoomClearEvent::Relay: purchase(PurchaseAction::Select, RelayEvent::Rest); break;
        case RoomClearEvent::RelicChange: {
            const auto& relics = RGDataManager::Instance().RGData->Players[static_cast<size_t>(index_)]->Relics;
            // With no relic to give, nothing is selected.
            if (relics.empty()) break;
            // Offers the first relic. This parameter has to arrive before the selection that uses
            // it.
            InputArguments gives{.integer0 = static_cast<int32_t>(PurchaseAction::SetParam),
                                 .integer1 = static_cast<int32_t>(RogueEventInputParamType::SetRelicChangeList),
                                 .integer2 = event.eventIndex};
            gives.SetArrayLength(1);
            gives.Set(0, relics[0]->UniqueID());
            Input(GameInputType::Purchase, gives);
            purchase(PurchaseAction::Select, 0);
            break;
        }
        default: purchase(PurchaseAction::Select, 0);
        }
    }

    // Movement.

    // Enters every rift first, then the gate. If there is no gate or a failed quest blocks it, uses an exit.
    void Leave(PlayerCreature& player) {
        const Ref<Room> room = GameSystemManager::Get<LevelSubSystem>()->room;
        const Portal* exit = nullptr;
        for (const Ref<Portal>& portal : room->Portals()) {
            if (portal->state != PortalState::Open) continue;
            // A rift is entered as soon as one is found, even if an exit came earlier in the list.
            if (portal->riftID != 0) return WalkTo(player, portal->transform->Position());
            exit = portal;
        }
        // A failed quest only rules out the gate if there is an open exit; otherwise the gate is
        // still the way to go.
        if (room->IsGateShowing() && !(exit && room->QuestFailed()))
            WalkTo(player, room->GetGatePosition());
        else if (exit)
            WalkTo(player, exit->transform->Position());
    }

    void Stand() {
        // Sends the empty direction once, when walking ends, and nothing while the player already
        // stands.
        if (std::exchange(isWalking_, false)) Input(GameInputType::PlayerMove);
    }

    // Rounded, because real joystick input isn't exact either.
    static float Tenths(FP value) { return (base::Floor(value * 10 + 0.5) / 10).ToFloat(); }

    // A breadth-first search that starts at the target, so the first cell found next to the start
    // lies on a shortest path. On a free row from x = 0 to x = 3 it visits 3, 2 and 1, and returns
    // 1.
    std::optional<CellCoordinate> NextCell(const GridMap2D& map, CellCoordinate from, CellCoordinate to) const {
        // Searches backwards, so that the cell from which `from` is reached is the next one.
        std::vector<bool> seen(static_cast<size_t>(map.RowCount * map.ColCount));
        const auto avoid = [&](const BattleCreature& one) {
            const CellCoordinate cell = map.WorldSpaceToCellPos(XZToVector2(one.transform->Position()));
            // A creature outside the map has no entry here, so it is left out.
            if (map.Inside(cell.x, cell.y)) seen[static_cast<size_t>(cell.x + cell.y * map.ColCount)] = true;
        };
        const auto events = GameSystemManager::Get<RogueEventSubSystem>();
        for (int32_t i = 0; events && i < events->GetEventCount(); i++) {
            const auto keeper = events->GetEvent(i)->shopKeeper;
            if (keeper && !keeper->IsDead()) avoid(*keeper);
        }
        // Another player who trades may stand there for a long time.
        for (int32_t i = 0; events && i < RGDataManager::Instance().PlayerCount(); i++) {
            const auto hero = GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(i);
            if (hero && i != index_ && events->IsInteractingWithKeeper(i)) avoid(*hero);
        }
        // The target itself isn't checked for obstacles. That is why a keeper can be reached
        // although the keeper's own cell is avoided.
        std::deque<CellCoordinate> open{to};
        while (!open.empty()) {
            const CellCoordinate at = open.front();
            open.pop_front();
            // No diagonal steps, so the path doesn't cut across the corners of obstacles.
            for (const auto& [x, y] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
                const CellCoordinate cell{static_cast<int16_t>(at.x + x), static_cast<int16_t>(at.y + y)};
                // Comes before the checks for obstacles, so a path is found even if the player
                // stands on a blocked cell.
                if (cell == from) return at;
                if (!map.Inside(cell.x, cell.y) || map.GetFlag(cell.x, cell.y) != 0) continue;
                const auto index = static_cast<size_t>(cell.x + cell.y * map.ColCount);
                if (seen[index]) continue;
                seen[index] = true;
                open.push_back(cell);
            }
        }
        // The target is cut off from the start; the caller then walks straight towards it.
        return std::nullopt;
    }

    Hands hands_;
    const int32_t index_;
    // Calls of IsTime so far; also decides which skill is next.
    int32_t frames_ = 0;
    // Lines of the song already dealt with, including those without a known beat.
    int32_t drummed_ = 0;
    // Whether the last movement input had a direction, so that stopping is sent only once.
    bool isWalking_ = false;
    FVector3 thumb_; // current joystick direction
    // Weak, because the player may outlive the battle.
    WeakRef<RogueEventBase> trading_;          // event with a selection
    std::vector<WeakRef<RogueEventBase>> met_; // events whose keeper has been reached
};

} // namespace battle
