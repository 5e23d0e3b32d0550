/*
 * Collects privilege sources and answers questions about their sums. Add and RemovePrivilege
 * change sources_, and the lookups build on GetPrivileges, so the way values combine is decided
 * there alone.
 */
#include "client/features/progress/privileges/PrivilegeManager.h"

#include "base/Logger.h"
#include "base/Text.h"
#include "battle/config/PropertyEffect.h"
#include "client/features/progress/privileges/PrivilegeEvents.h"
#include "client/services/NamedSteps.h"
#include "framework/event/EventDispatcher.h"

#include <algorithm>

namespace client {

NAMED_STEP(PrivilegeManager, CreateInstance) {
    PrivilegeManager::CreateInstance();
}
NAMED_STEP(PrivilegeManager, Release) {
    PrivilegeManager::Release();
}

std::string PrivilegeData::ToString() const {
    return Format("类型: {0}, 值: {1}", Type, Value);
}

void PrivilegeManager::Add(Source source) {
    // A null or already registered source returns before the event, so listeners hear of real
    // additions only.
    if (!source.object || std::ranges::find(sources_, source.privileges, &Source::privileges) != sources_.end()) return;
    sources_.push_back(std::move(source));
    EventDispatcher::TriggerEvent(EventDef::AddPrivilege);
}

void PrivilegeManager::RemovePrivilege(const IPrivileges* source) {
    GAME_LOG_T("订阅服务", "移除特权");
    // Raises no event, unlike Add. An unknown source changes nothing.
    std::erase_if(sources_, [source](const Source& one) { return one.privileges == source; });
}

std::map<config::Privilege, float> PrivilegeManager::GetPrivileges() const {
    std::map<config::Privilege, float> sums;
    // Two sources that grant 5 and 10 of one type give 15, as a new map entry starts at 0.
    for (const Source& source : sources_)
        for (const PrivilegeData& data : source.privileges->ActivePrivilegeData()) sums[data.Type] += data.Value;
    return sums;
}

float PrivilegeManager::GetPrivilegeValue(config::Privilege privilege) const {
    // For a privilege that isn't granted, operator[] inserts a 0, but only into the temporary map.
    return GetPrivileges()[privilege];
}

bool PrivilegeManager::ContainPrivilege(config::Privilege privilege) const {
    return GetPrivileges().contains(privilege);
}

std::vector<battle::PropertyEffect> PrivilegeManager::GetPropertyEffects() const {
    const std::map<config::Privilege, float> sums = GetPrivileges();
    const auto dice = sums.find(config::Privilege::DiceNumAdd);
    if (dice == sums.end()) return {};
    // A dice sum of 2 becomes one effect that adds 2 to InitialDice.
    return {{config::Attribute::InitialDice, battle::BuffPropertyFormulaPos::BaseAdd, FP(dice->second)}};
}

} // namespace client
