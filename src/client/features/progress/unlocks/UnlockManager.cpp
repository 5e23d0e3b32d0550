/*
 * Passes reports of changed facts to the unlockers and to callbacks that wait for a condition
 * list. UNLOCKER fills a table of names during static initialisation; OnInitialize creates the
 * listed classes from it, and Init later starts them, so that they listen.
 * TriggerUnlockConditionChanged then reaches both the unlockers and the entries of autoUnlockers_
 * through one event. An entry tests its gate again at a report of one of its types, and Fire
 * removes it before it runs the callbacks.
 */
#include "client/features/progress/unlocks/UnlockManager.h"

#include "base/Logger.h"
#include "client/services/NamedSteps.h"
#include "config/Logic.h"
#include "config/records/UnlockCondition.h"
#include "framework/event/EventDispatcher.h"
#include "platform/loop/Loop.h"

#include <algorithm>
#include <cctype>
#include <map>

namespace client {

NAMED_STEP(UnlockManager, Init) {
    UnlockManager::Instance().Init();
}
NAMED_STEP(UnlockManager, Release) {
    UnlockManager::Release();
}
// Reports MeetDay without data, so gates that wait for a condition of this type are tested again.
NAMED_STEP(UnlockManager, TriggerUnlockConditionChanged) {
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::MeetDay);
}

namespace {

// Private to this source file: other code raises and hears it through the two static methods
// below.
constexpr Event<const UnlockConditionData&> UnlockConditionChanged{"UnlockConditionChanged"};

// The order in which the unlockers hear reports.
constexpr std::string_view UnlockerOrder[] = {
    "LevelUnlocker",
    "ChatUnlocker",
    "GachaPoolUnlocker",
    "FirstTimeUnlockChallenge",
    "FirstTimeUnlockHallEntryList",
    "FirstTimeUnlockHallNavItem",
    "FirstTimeUnlockRegion",
    "FirstTimeUnlockAFKEvent",
    "TerritoryUnlocker",
    "HeroViewUnlocker",
    "AfkProjectUnlocker",
    "AfkUnlocker",
    "AfkSlotUnlocker", // reads the state of AfkUnlocker
    "AfkTeamSettingEntryUnlocker",
    "HallViewItemUnlocker",
    "DailyQuestUnlocker",
    "ShopDrawUnlocker",
    "CommodityUnlocker",
    "ShopUnlocker",
    "InfiniteModeUnlocker",
    "HeroTestEntryUnlocker",
    "PublicRankUnlocker",
    "IncreaseActivityUnlocker",
};

// Filled during static initialisation.
std::map<std::string_view, void (*)(UnlockManager&)>& UnlockerClasses() {
    // Created at the first call, so an UNLOCKER in another source file can register whatever the
    // order of static initialisation. The keys are views, so the names must outlive the map;
    // UNLOCKER passes literals.
    static std::map<std::string_view, void (*)(UnlockManager&)> classes;
    return classes;
}

// A text shorter than the prefix gives ranges of unequal length and so false; an empty prefix
// matches any text. The letters are taken as unsigned char because std::tolower is undefined for
// negative values.
bool BeginsWithIgnoringCase(std::string_view text, std::string_view prefix) {
    const auto lower = [](unsigned char letter) { return std::tolower(letter); };
    return std::ranges::equal(text.substr(0, prefix.size()), prefix, {}, lower, lower);
}

} // namespace

struct UnlockManager::AutoUnlocker final : Object {
    LockGate gate;
    bool isUI = false;
    // Callbacks for equal conditions share this one entry and its listener.
    std::vector<UnlockCallback> callbacks;
    Subscription listening;
};

UnlockManager::UnlockManager() = default;
UnlockManager::~UnlockManager() = default;

// --- evaluation

bool UnlockManager::IsUnlocked(const config::UnlockCondition& condition, bool defaultValue) {
    return EvaluateCondition(condition, defaultValue);
}

bool UnlockManager::IsUnlocked(UnlockConditions conditions, Relation relation, bool defaultValue) {
    return config::Combine(conditions, relation, [&](const auto& one) { return IsUnlocked(one, defaultValue); });
}

bool UnlockManager::IsUnlockedWithIndex(UnlockConditions conditions, Relation relation, int32_t& index) {
    index = -1;
    return config::Combine(conditions, relation, [&](const config::UnlockCondition& one) {
        const bool holds = IsUnlocked(one);
        // The subtraction relies on Combine passing references to the list's own elements. Only
        // the first failure is kept: if the conditions at 1 and 2 fail, index stays 1.
        if (!holds && index < 0) index = static_cast<int32_t>(&one - conditions.data());
        return holds;
    });
}

bool UnlockManager::IsUnlocked(UnlockConditions conditions, Relation relation, UnlockCallback onUnlock, bool isUI) {
    if (IsUnlocked(conditions, relation)) return true;
    for (const Ref<AutoUnlocker>& waiting : autoUnlockers_) {
        if (waiting->isUI != isUI || !AreSameConditions(waiting->gate.Conditions, conditions)) continue;
        // A kept "BagView.Refresh" is replaced by a new "bagview.refresh" or "BagView", but not by
        // "BagView.RefreshAll", which is longer than the kept name.
        const auto same = std::ranges::find_if(
            waiting->callbacks, [&](const auto& kept) { return BeginsWithIgnoringCase(kept.Name, onUnlock.Name); });
        if (same == waiting->callbacks.end())
            waiting->callbacks.push_back(std::move(onUnlock));
        else
            *same = std::move(onUnlock);
        return false;
    }

    // The vector holds references, so this pointer stays valid when the vector grows or other
    // entries are erased.
    AutoUnlocker* added = autoUnlockers_.emplace_back(Make<AutoUnlocker>());
    added->gate = {conditions, relation};
    added->isUI = isUI;
    added->callbacks.push_back(std::move(onUnlock));
    const auto onReport = [this, added, types = ConditionTypeSet(conditions)](const UnlockConditionData& data) {
        // The type is tested first, so unrelated reports don't evaluate the gate.
        if (types.Contains(data.Type) && added->gate.IsOpen()) Fire(*added);
    };
    added->listening = RegisterUnlockConditionEvent(Bind(added, onReport));
    return false;
}

void UnlockManager::Fire(AutoUnlocker& unlocker) {
    // Moved out because the next line may destroy the unlocker; the parameter must not be used
    // after it. With the entry gone, a callback may itself wait again or clear the list.
    const std::vector<UnlockCallback> callbacks = std::move(unlocker.callbacks);
    std::erase_if(autoUnlockers_, [&](const Ref<AutoUnlocker>& one) { return one.Get() == &unlocker; });
    for (const UnlockCallback& callback : callbacks) Loop::Fence(callback.Name, callback.Call);
}

void UnlockManager::ClearUIAutoUnlocker() {
    std::erase_if(autoUnlockers_, [](const Ref<AutoUnlocker>& one) { return one->isUI; });
}

void UnlockManager::ClearAllAutoUnlocker() {
    autoUnlockers_.clear();
}

// --- reports

void UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType type, std::vector<Value> args) {
    EventDispatcher::TriggerEvent(UnlockConditionChanged, UnlockConditionData{type, std::move(args)});
}

Subscription UnlockManager::RegisterUnlockConditionEvent(Delegate<void(const UnlockConditionData&)> listener) {
    return EventDispatcher::Listen(UnlockConditionChanged, std::move(listener));
}

// --- unlockers

bool UnlockManager::AddUnlocker(std::string_view name, void (*registerIt)(UnlockManager& manager)) {
    // The first class under a name stays; a second one is ignored and gives false.
    return UnlockerClasses().emplace(name, registerIt).second;
}

void UnlockManager::OnInitialize() {
    // Throws std::out_of_range if a listed name was not registered. A registered class that is
    // missing from UnlockerOrder is not created here.
    for (const std::string_view name : UnlockerOrder) UnlockerClasses().at(name)(*this);
}

void UnlockManager::OnUninitialize() {
    // The member is emptied first, so an UnInit that looks up another unlocker finds none, and
    // changes to unlockers_ don't disturb the loop.
    for (const auto& [type, unlocker] : std::exchange(unlockers_, {})) unlocker->UnInit();
    ClearAllAutoUnlocker();
}

void UnlockManager::Init() {
    // Walks a copy, so an unlocker may register or remove others while it starts.
    for (const auto& entry : Unlockers(unlockers_)) Loop::Fence("UnlockManager.Init", [&] { entry.second->Init(); });
}

UnlockerBase* UnlockManager::FindUnlocker(const std::type_info& type) const {
    const auto found = std::ranges::find(unlockers_, std::type_index(type), &Unlockers::value_type::first);
    return found == unlockers_.end() ? nullptr : found->second.Get();
}

UnlockerBase* UnlockManager::GetUnlocker(const std::type_info& type) const {
    UnlockerBase* unlocker = FindUnlocker(type);
    if (!unlocker) GAME_ERROR("解锁器不存在: {0}", TypeName(type));
    return unlocker;
}

void UnlockManager::RegisterUnlocker(const std::type_info& type, Ref<UnlockerBase> unlocker) {
    if (FindUnlocker(type)) return GAME_ERROR("重复添加解锁器: {0}", TypeName(type));
    unlockers_.emplace_back(type, std::move(unlocker));
}

void UnlockManager::UnRegisterUnlocker(const std::type_info& type) {
    UnlockerBase* unlocker = FindUnlocker(type);
    if (!unlocker) return GAME_WARNING("解锁器已经被删除: {0}", TypeName(type));
    // Runs while the entry still holds its reference, so the unlocker exists until its cleanup is
    // done.
    unlocker->UnInit();
    std::erase_if(unlockers_, [&](const auto& entry) { return entry.first == type; });
}

} // namespace client
