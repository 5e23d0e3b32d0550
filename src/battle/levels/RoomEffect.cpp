/*
 * Casts its skills whenever the timer reaches the cooldown: with a cooldown of 10 and a delay of
 * 3, it starts at 7 and first fires after 3 seconds.
 */
#include "battle/levels/RoomEffect.h"

#include "base/Logger.h"
#include "battle/skills/SkillSubSystem.h"
#include "config/records/RoomEffectDefine.h"

namespace battle {

// The effect starts for the first time after the delay.
RoomEffect::RoomEffect(const RoomEffectDefine& define)
    : define_(define), timer_(FP(define.EffectCD) - FP(define.EffectDelayTime)) {
    GAME_LOG("[RoomChallengeEvent] RoomEffect:{0} Init.", define.ID);
}

void RoomEffect::Run(FP deltaTime) {
    timer_ += deltaTime;
    if (timer_ < FP(define_.EffectCD)) return;
    // The excess time is dropped, so a long frame causes one cast and not several.
    timer_ = 0;
    GAME_LOG("[RoomChallengeEvent] CreateEffect:{0}", define_.ID);
    GameSystemManager::Get<SkillSubSystem>()->UseSkillsByRoleID(
        define_.RoleIDofEffect, std::vector<int32_t>(define_.EffectID.begin(), define_.EffectID.end()));
}

} // namespace battle
