/*
 * Accumulates damage into a burst kept in one context-local record, which all methods share.
 * Recording and reading both first clear a burst whose last hit lies further back than
 * DamageStatisticsSection, so no timer is needed. Reading doesn't move lastRecordTime and
 * therefore can't prolong a burst.
 */
#include "battle/creatures/DamageStatistics.h"

#include "base/Context.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/Settings.h"

namespace battle {

namespace {

struct Burst {
    FP totalDamage;
    FP lastRecordTime;
    FP firstDamageTime; // 0: not started
};
Burst& Current() {
    return Context::Local<Burst>();
}

void EndAfterPause(Burst& burst) {
    if (GameTime::Time() - burst.lastRecordTime <= Settings::Instance().DamageStatisticsSection) return;
    burst.totalDamage = 0;
    burst.firstDamageTime = 0;
}

void BeginNow(Burst& burst) {
    if (burst.firstDamageTime == 0) burst.firstDamageTime = GameTime::Time();
}

} // namespace

void DamageStatistics::Reset() {
    Current() = {};
}

void DamageStatistics::RecordDamage(FP damage) {
    Burst& burst = Current();
    EndAfterPause(burst);
    burst.totalDamage += damage;
    burst.lastRecordTime = GameTime::Time();
    BeginNow(burst);
}

DamageStatistics::Damage DamageStatistics::GetDamage() {
    Burst& burst = Current();
    EndAfterPause(burst);
    const FP elapsed = GameTime::Time() - burst.firstDamageTime;
    // A total of 300 after 4 seconds gives 75. At the moment of the first hit no time has passed,
    // so the total itself is returned instead of dividing by zero.
    const FP dps = elapsed == 0 ? burst.totalDamage : burst.totalDamage / elapsed;
    BeginNow(burst);
    return {burst.totalDamage, dps};
}

} // namespace battle
