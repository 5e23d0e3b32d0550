/*
 * Measures the time in battle rooms with two clocks that share one interval. The first runs only
 * while the room's time does; it prepares an event if none is waiting and spawns a random monster
 * from the remaining candidates. The second uses skills as an effect, once the room's protection
 * has passed. State and Continue carry both clocks, the candidates and the presence of the event
 * through a snapshot.
 */
#include "battle/levels/modes/CycleMode.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/levels/ExtraMonster.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/modes/ModeUtility.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/skills/SkillSubSystem.h"
#include "config/enums/MonsterRank.h"
#include "config/enums/RoomClearEvent.h"
#include "config/records/GameplayCycleDefine.h"
#include "config/records/RoleDefine.h"
#include "engine/core/MathExtensions.h"

#include <algorithm>

namespace battle {

CycleMode::CycleMode(const GameplayCycleDefine& define) : RacingModeBase(Gameplay), define_(define) {
    for (const int32_t monster : define.MonsterID) {
        const auto role = ConfigData().GetRoleByID(monster);
        // Unknown roles and locked bosses don't become candidates, and Continue can't bring them
        // back, because it only removes.
        if (!role || (role->Rank == MonsterRank::Boss && !ModeUtility::Level().IsBossUnlocked(monster))) continue;
        monsters_.push_back(monster);
    }
    GAME_LOG("CycleMode init:{0}", define.ID);
}

void CycleMode::OnRoomLoaded(Room* room, bool) {
    room_ = Ref<Room>(room);
    protectTimer_ = -FP(define_.RoomProtectTime);
}

CycleState CycleMode::State() const {
    return {.Fixed_Timer = timer_.raw,
            .Fixed_EffectTimer = effectTimer_.raw,
            .MonsterID = monsters_,
            .HasEvent = extraEvent.has_value()};
}

void CycleMode::Continue(const CycleState& state) {
    constexpr int32_t Longest = 86400; // a damaged snapshot may say anything
    const auto time = [](int64_t raw) { return std::clamp(FP::FromRaw(raw), FP(0), FP(Longest)); };
    timer_ = time(state.Fixed_Timer);
    effectTimer_ = time(state.Fixed_EffectTimer);
    std::vector<int32_t> toCome = state.MonsterID;
    // Keeps the candidates that are also in the snapshot, using up each entry once: {5, 5, 7} with
    // a snapshot of {5, 7} leaves one 5 and the 7.
    std::erase_if(monsters_, [&](int32_t monster) {
        const auto found = std::ranges::find(toCome, monster);
        if (found == toCome.end()) return true;
        toCome.erase(found);
        return false;
    });
    // The snapshot only says that an event was waiting; its content comes from the record again.
    if (state.HasEvent && define_.EventID != 0) CheckExtraEvent();
}

void CycleMode::OnTick(FP deltaTime) {
    const GameStatus status = GameEnvironment::Status();
    if (!room_ || status < GameStatus::StartEvent || status > GameStatus::Cleared || !room_->IsCurrentRoomBattle() ||
        !ModeUtility::IsAnyPlayerFighting())
        return;
    if (ModeUtility::DoesTimeRun(*room_)) {
        timer_ += deltaTime;
        if (timer_ >= define_.EventOccurGap) {
            if (!extraEvent && define_.EventID != 0) CheckExtraEvent();
            CheckExtraSpawn();
            // Starts over even if nothing could be spawned, so the next try comes after a full
            // interval.
            timer_ = 0;
        }
    }
    if (define_.EffectID.empty()) return;
    effectTimer_ += deltaTime;
    protectTimer_ += deltaTime;
    // effectTimer_ goes on during the protection, so an effect that became due follows as soon as
    // that ends, not after another interval.
    if (effectTimer_ <= define_.EventOccurGap || protectTimer_ <= 0 || status > GameStatus::Battle) return;
    effectTimer_ = 0;
    CreateEffect();
}

void CycleMode::CheckExtraEvent() {
    extraEvent = ExtraEvent{define_.EventID, define_.EventType};
    GAME_LOG("[Race] extra eventID:{0} clearEvent:{1} prepared.", define_.EventID, define_.EventType);
}

void CycleMode::CheckExtraSpawn() {
    FPVector2 born;
    // These checks come before the draw, so a try without a born point uses up no candidate.
    if (monsters_.empty() || GameEnvironment::Status() != GameStatus::Battle || !room_->spawn ||
        !room_->spawn->GetRandomBornPoint(born))
        return;
    const int32_t index =
        RandomExtensions::Range({-1, RandomSourceType::CycleMode}, 0, static_cast<int32_t>(monsters_.size()));
    const int32_t monster = monsters_[static_cast<size_t>(index)];
    monsters_.erase(monsters_.begin() + index);
    GAME_LOG("[Race] extra monster:{0} created.", monster);
    CreateExtraMonster(monster, ToVector3XZ(born), true);
}

void CycleMode::CreateEffect() {
    GAME_LOG("CycleMode CreateEffect:{0}", define_.ID);
    GameSystemManager::Get<SkillSubSystem>()->UseSkillsByRoleID(
        define_.RoleIDofEffect, std::vector<int32_t>(define_.EffectID.begin(), define_.EffectID.end()));
}

} // namespace battle
