/*
 * Leads the room's challenges from the start event to the clearing or unloading of the room. The
 * start event builds them and sets the state to Beginning; the first suitable tick calls Begin,
 * and later ticks run the countdown and the challenges. Spawn and death events keep the total cost
 * of the monsters, which limits further spawns, and spawns also hand out affixes. A countdown that
 * reaches zero stops the challenges, but the affixes stay attached until Reset.
 */
#include "battle/levels/RoomChallengeSubSystem.h"

#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RoomChallenge.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameRisingEvent.h"
#include "config/records/RoleDefine.h"
#include "config/records/RoomChallengeDefine.h"
#include "engine/core/Table.h"

namespace battle {

RoomChallengeSubSystem::RoomChallengeSubSystem() : eventArgs_(Make<Table>()) {}
RoomChallengeSubSystem::~RoomChallengeSubSystem() = default;

void RoomChallengeSubSystem::Initialize() {
    Register<&RoomChallengeSubSystem::OnRoomChallengeEventStart>(GameEventDef::RoomChallengeEventStart);
    Register<&RoomChallengeSubSystem::OnRoomCleaned>(GameEventDef::RoomCleaned);
    Register<&RoomChallengeSubSystem::OnUnloadRoom>(GameEventDef::UnloadRoom);
    Register<&RoomChallengeSubSystem::OnPlayerReady>(GameEventDef::PlayerSpawnedEvent);
    Register<&RoomChallengeSubSystem::OnMonsterSpawnedEvent>(GameEventDef::MonsterSpawnedEvent);
    Register<&RoomChallengeSubSystem::OnEnemyDying>(GameEventDef::EnemyDying);
    Register<&RoomChallengeSubSystem::OnPlayerRoleSwitch>(GameEventDef::PlayerRoleSwitch);
}

void RoomChallengeSubSystem::OnRoomChallengeEventStart(const Defines& defines) {
    if (defines.empty()) return;
    currentCost_ = 0;
    state_ = State::Beginning;
    challengeDefines_ = defines;
    for (const RoomChallengeDefine* define : challengeDefines_) challenges_.push_back(Make<RoomChallenge>(*define));
    affixeCollection_.Init(challengeDefines_);
}

// A new challenge can begin in any status but End, provided that a player is known. Once running,
// it advances only in battle and while the player lives, so the countdown pauses otherwise.
void RoomChallengeSubSystem::OnTick(FP deltaTime) {
    const GameStatus status = GameEnvironment::Status();
    if (!player_ || status == GameStatus::End) return;
    if (state_ == State::Running && status != GameStatus::StartEvent) {
        if (status != GameStatus::Battle || player_->IsDead()) return;
        if (countdown_ != 0) UpdateCountdown(deltaTime);
        // Running a challenge may raise events that lead to Reset. The index is compared with the
        // current size each time, and the copied Ref keeps the challenge alive until its Run
        // returns.
        for (size_t i = 0; i < challenges_.size(); i++) Ref<RoomChallenge>(challenges_[i])->Run(deltaTime);
    } else if (state_ == State::Beginning) {
        Begin();
    }
}

// Several challenges share one countdown, the longest: 60 and 90 seconds give 90, with the half at
// 45. One challenge that wants the enter effect is enough to show it.
void RoomChallengeSubSystem::Begin() {
    state_ = State::Running;
    flags_.Clear();
    int32_t countdown = 0;
    bool showEnter = false;
    std::vector<int32_t> titles;
    for (const Ref<RoomChallenge>& challenge : challenges_) {
        countdown = std::max(countdown, challenge->define.CountDownDuration);
        showEnter = showEnter || challenge->define.IsEnterPerformanceShow;
        for (const I18n& text : challenge->define.DecText) titles.push_back(text.ID);
    }
    if (showEnter) flags_.Set(static_cast<int32_t>(Flags::ShowEnterEffect), Bit::One);
    countdownObj_->Value = countdown;
    countdown_ = countdown;
    halfCountdown_ = countdown_ * 0.5;
    eventArgs_->Clear();
    eventArgs_->Set("showEnterEffect", showEnter).Set("titles", titles).Set("countdown", countdownObj_);
    GameRisingEvent::RiseRoomChallengeEvent(RoomChallengeEvent::ChallengeStart, eventArgs_.Get());
    // From here on the table holds just the countdown object. Timer updates change the value
    // inside that object, so the table needn't be filled again.
    eventArgs_->Clear();
    eventArgs_->Set("countdown", countdownObj_);
    affixeCollection_.Serve(player_.Get());
}

void RoomChallengeSubSystem::UpdateCountdown(FP deltaTime) {
    countdown_ = GameEnvironment::Exterminating() ? FP(0) : std::max(FP(0), countdown_ - deltaTime);
    // Rounding up shows 10 for 9.3 seconds and keeps 0 for the moment when the time is really
    // over.
    countdownObj_->Value = Ceil(countdown_).ToInt();
    RiseTimerEvent();
    // OnTick calls this method only while the countdown isn't 0, so the end message is sent once.
    if (countdown_ == 0) {
        state_ = State::Stopped;
        GameSystemManager::SendMessage(GameEventDef::RoomChallengeEventEnd);
    }
    GameRisingEvent::RiseRoomChallengeEvent(RoomChallengeEvent::UpdateTimer, eventArgs_.Get());
}

// Raises each event once, and at most one per frame.
void RoomChallengeSubSystem::RiseTimerEvent() {
    struct Cue {
        Flags flag;
        RoomChallengeEvent event;
        bool isDue;
    };
    // If several cues are due, the first in this list wins and the others wait. For a countdown of
    // 90, BeginTimer comes in the first frame, the half at 45 and the last ten seconds at 10.
    for (const Cue& cue :
         {Cue{Flags::BeginTimer, RoomChallengeEvent::BeginTimer, true},
          Cue{Flags::CountdownHalfPassed, RoomChallengeEvent::CountdownHalfPassed, countdown_ <= halfCountdown_},
          Cue{Flags::CountdownRemainsTen, RoomChallengeEvent::CountdownRemainsTen, countdown_ <= 10},
          Cue{Flags::EndTimer, RoomChallengeEvent::EndTimer, countdown_ == 0}}) {
        if (!cue.isDue || flags_.Get(static_cast<int32_t>(cue.flag)) == Bit::One) continue;
        flags_.Set(static_cast<int32_t>(cue.flag), Bit::One);
        GameRisingEvent::RiseRoomChallengeEvent(cue.event, nullptr);
        return;
    }
}

// The definitions and flags are left alone: the definitions can still be queried until the room is
// unloaded, and OnRoomCleaned needs the flags after this call.
void RoomChallengeSubSystem::Reset() {
    if (challenges_.empty()) return;
    challenges_.clear();
    state_ = State::Stopped;
    affixeCollection_.RemoveServedAffixes();
}

void RoomChallengeSubSystem::OnRoomCleaned(Room*, bool, RoomClearEvent, int32_t) {
    Reset();
    if (flags_.Get(static_cast<int32_t>(Flags::ShowEnterEffect)) == Bit::One)
        GameRisingEvent::RiseRoomChallengeEvent(RoomChallengeEvent::ChallengeEnd, nullptr);
    // Clearing the flags keeps ChallengeEnd from being raised again if the room is reported as
    // cleaned twice.
    flags_.Clear();
}

void RoomChallengeSubSystem::OnUnloadRoom() {
    Reset();
    flags_.Clear();
    // This must follow Reset, which needs the records of the collection to detach the affixes.
    affixeCollection_.Clear();
    challengeDefines_.clear();
}

// A half countdown of 0 tells a challenge that has no countdown from one whose time has run out.
// It isn't trusted while Beginning, since it still holds the previous challenge's value until
// Begin.
bool RoomChallengeSubSystem::HasChallengeDone() const {
    return state_ == State::Stopped || (halfCountdown_ == 0 && state_ != State::Beginning);
}

// Reaching the limit exactly is allowed: with a sum of 20 and 15 in use, a cost of 5 passes and 6
// doesn't.
bool RoomChallengeSubSystem::IsOverCostLimit(FP cost) const {
    return currentCost_ + cost > GameSystemManager::Get<LevelSubSystem>()->room->GetCostSum();
}

void RoomChallengeSubSystem::OnPlayerReady(PlayerCreature* player) {
    player_ = Ref<PlayerCreature>(player);
}

void RoomChallengeSubSystem::OnMonsterSpawnedEvent(MonsterCreature* monster) {
    currentCost_ += monster->externalCfg->CostValue;
    affixeCollection_.Serve(monster);
}

void RoomChallengeSubSystem::OnEnemyDying(BattleCreature* creature, int32_t) {
    currentCost_ -= creature->externalCfg->CostValue;
}

// A new role gets its affixes while a challenge is pending or running, but none after the
// countdown has ended.
void RoomChallengeSubSystem::OnPlayerRoleSwitch(PlayerCreature* player) {
    if (state_ != State::Stopped) affixeCollection_.Serve(player);
}

} // namespace battle
