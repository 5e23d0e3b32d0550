/*
 * Forwards each query to the play-mode subsystem, which is fetched anew on every call, so no state
 * is kept here. When the subsystem is absent, the answer is neutral: false, zero, null or an empty
 * value, with -1 for the floor index. The two queries with a reference output still set it to 1 in
 * that case, so callers can multiply or divide by it without looking at the result.
 */
#include "battle/shell/RacingFacade.h"

#include "battle/levels/RacingSubSystem.h"

namespace battle {

namespace {
// The result may be null, so callers test it before use.
Maybe<RacingSubSystem> Modes() {
    return GameSystemManager::Get<RacingSubSystem>();
}
} // namespace

bool RacingFacade::IsFastMode(FP& multiple) const {
    const auto modes = Modes();
    if (modes && modes->IsFastMode(multiple)) return true;
    // Overwrites whatever the subsystem may have stored before it returned false, so a multiple
    // other than 1 comes only with true.
    multiple = 1;
    return false;
}

// The result of IsFastMode can be ignored because it leaves 1 in the multiple when the mode is
// off. A multiple of 2 gives 1 / 2 = 0.5; without fast mode the time is 1.
float RacingFacade::GetCameraFadeTime() const {
    FP multiple;
    IsFastMode(multiple);
    return 1 / multiple.ToFloat();
}

bool RacingFacade::IsFixedCameraDistance(FP& scale) const {
    // Set before the query, so the scale is defined even without a subsystem. Unlike in
    // IsFastMode, a value that the subsystem writes is kept even if it returns false.
    scale = 1;
    const auto modes = Modes();
    return modes && modes->IsFixedCameraDistance(scale);
}

bool RacingFacade::IsBulletTimeAndFramePauseDisabled() const {
    const auto modes = Modes();
    return modes && modes->IsBulletTimeAndFramePauseDisabled();
}

bool RacingFacade::IsAutoCombat() const {
    const auto modes = Modes();
    return modes && modes->IsAutoCombat();
}

bool RacingFacade::HasModeEnabled(Gameplay gameplay) const {
    const auto modes = Modes();
    return modes && modes->HasModeEnabled(gameplay);
}

bool RacingFacade::CanRechanllengeFinalBoss() const {
    // The subsystem's query requires this output; the count is discarded here.
    int32_t count = 0;
    const auto modes = Modes();
    return modes && modes->CanRechanllengeFinalBoss(count);
}

bool RacingFacade::IsCurrentLastBossRoom() const {
    const auto modes = Modes();
    return modes && modes->IsCurrentLastBossRoom();
}

int32_t RacingFacade::GetBossFloorIndex() const {
    const auto modes = Modes();
    return modes ? modes->GetBossFloorIndex() : -1;
}

FP RacingFacade::GetTotalBossScore() const {
    const auto modes = Modes();
    return modes ? modes->GetTotalBossScore() : FP(0);
}

FP RacingFacade::GetRacingCountdown() const {
    const auto modes = Modes();
    return modes ? modes->GetRacingCountdown() : FP(0);
}

FP RacingFacade::GetTimeLimitCountdown() const {
    const auto modes = Modes();
    return modes ? modes->GetTimeLimitCountdown() : FP(0);
}

FP RacingFacade::GetTimeLimitDuration() const {
    const auto modes = Modes();
    return modes ? modes->GetTimeLimitDuration() : FP(0);
}

// Null without the subsystem, so callers must check before reading the definition.
Maybe<const GameplayScoreDefine> RacingFacade::GetScoreDefine() const {
    const auto modes = Modes();
    return modes ? modes->GetScoreDefine() : nullptr;
}

ScoreStructure RacingFacade::GetScoreStructure() const {
    const auto modes = Modes();
    return modes ? modes->GetScoreStructure() : ScoreStructure();
}

bool RacingFacade::IsBeatMode() const {
    const auto modes = Modes();
    return modes && modes->IsBeatMode();
}

BeatResult RacingFacade::GetBeatResult() const {
    const auto modes = Modes();
    return modes ? modes->GetBeatResult() : BeatResult();
}

FP RacingFacade::GetBeatTimer() const {
    const auto modes = Modes();
    return modes ? modes->GetBeatTimer() : FP(0);
}

FP RacingFacade::GetBeatCountdown() const {
    const auto modes = Modes();
    return modes ? modes->GetBeatCountdown() : FP(0);
}

std::string RacingFacade::GetBeatBGM() const {
    const auto modes = Modes();
    return modes ? modes->GetBeatBGM() : "";
}

} // namespace battle
