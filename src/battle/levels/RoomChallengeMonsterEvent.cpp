/*
 * Spawns waves of monsters around the average position of the players while the challenge's time
 * is within the event's range. Run keeps two clocks: one for the range and one for the gap between
 * waves. When a wave is due, it has the room plan the next group, SetPositions replaces the
 * planned positions, and CreateWave makes the monsters. The count of living monsters links the
 * steps: it rises in CreateWave, falls through each monster's death event and holds back new waves
 * at the limit.
 */
#include "battle/levels/RoomChallengeMonsterEvent.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/ExtraMonster.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RoomChallengeSubSystem.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/util/GameUtils.h"
#include "config/records/RoleDefine.h"
#include "config/records/RoomMonsterEventDefine.h"
#include "engine/core/MathExtensions.h"

namespace battle {

namespace {
// The higher the room's start cost, the faster the monsters appear. Without a cost, the table's interval is used.
FP RefreshGapOf(const RoomMonsterEventDefine& define) {
    // A table gap of 12 with a start cost of 3 gives a wave every 4 seconds. The test for 0 also
    // avoids a division by zero. The constructor reads the cost once, so later changes don't
    // affect the gap.
    const FP startCost = GameSystemManager::Get<LevelSubSystem>()->room->GetStartCost();
    return startCost == 0 ? FP(define.RefreshGap) : FP(define.RefreshGap) / startCost;
}
} // namespace

// The timer starts with a full gap, so the first wave is due in the first active frame. This
// relies on refreshGap_ being declared before timer_, since members are initialized in that order.
RoomChallengeMonsterEvent::RoomChallengeMonsterEvent(RoomChallenge& challenge, const RoomMonsterEventDefine& define,
                                                     int32_t begin, int32_t end)
    : challenge_(challenge),
      define_(define),
      begin_(begin),
      end_(end),
      refreshGap_(RefreshGapOf(define)),
      timer_(refreshGap_) {
    GAME_LOG("[RoomChallengeEvent] RoomChallengeMonsterEvent:{0} Init.", define.ID);
    for (int32_t i = 0; i < define.MonsterGroupID.Count(); i++) {
        WaveData wave;
        wave.SpawnList = {{.GroupID = define.MonsterGroupID[i],
                           .MinRadius = define.MinRadius,
                           .MaxRadius = define.MaxRadius,
                           .DistributionAngle = 0,
                           .Cost = define.CostValue.Get(i)}};
        waveList_.push_back(wave);
    }
}

void RoomChallengeMonsterEvent::Run(FP deltaTime) {
    timeline_ += deltaTime;
    if (timeline_ < begin_ || (end_ != 0 && timeline_ > end_)) return;
    // The timer goes on while the monster limit blocks a wave. With a gap of 5 and a timer of 12
    // when a place becomes free, one wave comes at once and leaves 7, and the next is due in the
    // following frame.
    timer_ += deltaTime;
    if (monsterCount_ >= define_.MonsterNumLimit || timer_ < refreshGap_) return;
    timer_ -= refreshGap_;

    FP bodyRadius;
    FPVector3 position, forward;
    GameSystemManager::Get<CreatureSubSystem>()->playerManager->GetAverageGeometryInfo(bodyRadius, position, forward);
    // The index moves on before the plan is made, so a group that yields no plan is skipped and
    // not tried again next time. Three groups come in the order 0, 1, 2, 0.
    const int32_t group = groupIndex_;
    groupIndex_ = (groupIndex_ + 1) % static_cast<int32_t>(waveList_.size());
    const Ref<Room> room = GameSystemManager::Get<LevelSubSystem>()->room;
    const std::unique_ptr<RoomSpawn> plan = room->CreateSapawn({waveList_[static_cast<size_t>(group)]}, false, true);
    if (!plan || plan->waves.empty()) return;
    SetPositions(*plan, bodyRadius, position, forward);
    GAME_LOG("[RoomChallengeEvent] eventID:{0} range:[{1}-{2}] refresh monsterGroupID:{3}", define_.ID, begin_, end_,
             define_.MonsterGroupID[group]);
    CreateWave(group, plan->waves[0]);
}

// The plan must hold at least one wave, which Run checks. Every spawn point gets a search of its
// own, so the monsters of a wave needn't share a position.
void RoomChallengeMonsterEvent::SetPositions(RoomSpawn& plan, FP bodyRadius, const FPVector3& position,
                                             const FPVector3& forward) const {
    for (SpawnPoint& point : plan.waves[0].spawns) {
        FPVector3 found;
        GameUtils::GetTargetPosition({-1, RandomSourceType::RoomChallengeSetPositions},
                                     {.bodyRadius = bodyRadius,
                                      .targetPosition = position,
                                      .targetForward = forward,
                                      .m_Axis = define_.Axis,
                                      .m_Angle = define_.Angle,
                                      .m_InnerRadius = define_.MinRadius,
                                      .m_OutterRadius = define_.MaxRadius,
                                      .m_LimitRange = true,
                                      .m_AbsolutionAngle = define_.IsAbsoluteAngle},
                                     found);
        point.worldPos = XZToVector2(found);
    }
}

void RoomChallengeMonsterEvent::CreateWave(int32_t group, const Wave& wave) {
    const auto challenges = GameSystemManager::Get<RoomChallengeSubSystem>();
    for (const SpawnPoint& point : wave.spawns) {
        // The limit is tested again for each monster, so a wave can appear in part: with a limit
        // of 5 and 4 alive, a wave of three adds one.
        if (monsterCount_ >= define_.MonsterNumLimit) return;
        const auto role = ConfigData().GetRoleByID(point.roleID);
        // A monster that is too costly is passed over without ending the wave, because a cheaper
        // one after it may still fit.
        if (!role || challenges->IsOverCostLimit(role->CostValue)) continue;
        const auto monster =
            CreateExtraMonster(point.roleID, ToVector3XZ(point.worldPos), define_.IsKeyMonster.Get(group));
        if (!monster) continue;
        // Only a monster that was really created counts, and each counted one gets the handler
        // that takes it off again.
        monsterCount_++;
        monster->onDieEvent.Add(Bind<&RoomChallengeMonsterEvent::OnMonsterDied>(this));
        monster->SetChallengeExtraDrop(&challenge_, define_.MonsterSilver.Get(group));
    }
}

} // namespace battle
