/*
 * Reads everything through the DataTableManager singleton, asking it again for the configuration
 * on each call, so nothing is kept between calls. The effect queries share AttributeOf and turn
 * its null result into false, 0 or the largest float.
 */
#include "config/Global.h"

#include "config/DataTableManager.h"
#include "config/records/EffectAttributeDefine.h"

#include <limits>

namespace config {

namespace {

base::Maybe<const Config> CurrentConfig() {
    return DataTableManager::Instance().ConfigData();
}

const EffectAttributeDefine* AttributeOf(std::string_view effectName) {
    return CurrentConfig()->GetEffectAttributeByName(effectName);
}

} // namespace

base::Maybe<const GlobalDefine> Global::Define() {
    return CurrentConfig()->Global;
}

base::Maybe<const EffectDefine> Global::Effect() {
    return CurrentConfig()->Effect;
}

base::Maybe<const SoundDefine> Global::Sound() {
    return CurrentConfig()->Sound;
}

bool Global::IsMarkedUsingSync(std::string_view effectName) {
    const auto* attribute = AttributeOf(effectName);
    // Inverted: a row with Enable switched off marks the effect, and a missing row doesn't.
    return attribute && !attribute->Enable;
}

bool Global::IsMarkedAsCountdown(std::string_view effectName) {
    const auto* attribute = AttributeOf(effectName);
    return attribute && attribute->Countdown;
}

float Global::GetLeavingStateDuration(std::string_view effectName) {
    const auto* attribute = AttributeOf(effectName);
    return attribute ? attribute->LeavingStateDuration : 0;
}

float Global::GetEffectMaxDuration(std::string_view effectName) {
    const auto* attribute = AttributeOf(effectName);
    // A MaxDuration of 0 means no limit, just like a missing row, so callers can compare with the
    // result without a special case.
    return attribute && attribute->MaxDuration != 0 ? attribute->MaxDuration : std::numeric_limits<float>::max();
}

} // namespace config
