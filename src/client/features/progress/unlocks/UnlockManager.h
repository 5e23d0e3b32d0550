// Evaluates unlock conditions against the player's current state, and notifies the unlockers when a fact changes. It
// stores no unlock state. For a feature's conditions together with their texts, use LockGate.h.
//
//   UnlockManager::IsUnlocked(row.UnlockCondition, row.UnlockConditionOperation)
//   UnlockManager::TriggerUnlockConditionChanged(UnlockConditionType::OwnHero);      after the fact can be read
//   UnlockManager::Instance().GetUnlocker<AfkUnlocker>()->AfkUnlockState
#pragma once

#include "base/Delegate.h"
#include "base/OrderedMap.h"
#include "client/features/progress/unlocks/UnlockerBase.h"
#include "engine/core/Singleton.h"

#include <typeindex>

namespace client {

// Waits for a condition list. A later callback for equal conditions replaces the first one whose name begins with its
// own, ignoring case, so a view that is opened again is called back once. Name it "Class.Method".
struct UnlockCallback {
    std::string Name;
    Action Call;
};

class UnlockManager final : public engine::Singleton<UnlockManager, engine::InClient> {
public:
    using Relation = config::ConditionRelation;

    UnlockManager();
    ~UnlockManager() override;

    // --- evaluation; an empty list is unlocked

    static bool IsUnlocked(const config::UnlockCondition& condition, bool defaultValue = false);
    static bool IsUnlocked(UnlockConditions conditions, Relation relation, bool defaultValue = false);
    // `index` is the first condition that failed before the result was known, or -1.
    static bool IsUnlockedWithIndex(UnlockConditions conditions, Relation relation, int32_t& index);
    // If the list is locked, calls back once when a report unlocks it. A battle drops the callbacks of views (isUI).
    bool IsUnlocked(UnlockConditions conditions, Relation relation, UnlockCallback onUnlock, bool isUI);
    void ClearUIAutoUnlocker();
    void ClearAllAutoUnlocker();

    // --- reports

    static void TriggerUnlockConditionChanged(config::UnlockConditionType type, std::vector<Value> args = {});
    [[nodiscard]] static Subscription RegisterUnlockConditionEvent(Delegate<void(const UnlockConditionData&)> listener);

    // --- unlockers

    // Starts the unlockers once the player's data has arrived.
    void Init();
    template <class T>
    Maybe<T> GetUnlocker() const {
        return static_cast<T*>(GetUnlocker(typeid(T)));
    }
    template <class T>
    void RegisterUnlocker() {
        RegisterUnlocker(typeid(T), Make<T>());
    }
    // For UNLOCKER.
    static bool AddUnlocker(std::string_view name, void (*registerIt)(UnlockManager& manager));
    template <class T>
    void UnRegisterUnlocker() {
        UnRegisterUnlocker(typeid(T));
    }

private:
    struct AutoUnlocker;
    using Unlockers = std::vector<std::pair<std::type_index, Ref<UnlockerBase>>>;

    void OnInitialize() override;
    void OnUninitialize() override;
    void Fire(AutoUnlocker& unlocker);
    UnlockerBase* FindUnlocker(const std::type_info& type) const;
    UnlockerBase* GetUnlocker(const std::type_info& type) const;
    void RegisterUnlocker(const std::type_info& type, Ref<UnlockerBase> unlocker);
    void UnRegisterUnlocker(const std::type_info& type);

    Unlockers unlockers_; // in the order in which they hear reports
    std::vector<Ref<AutoUnlocker>> autoUnlockers_;
};

} // namespace client

#define UNLOCKER(type) \
    [[maybe_unused]] static const bool type##_is_registered = ::client::UnlockManager::AddUnlocker( \
        #type, [](::client::UnlockManager& manager) { manager.RegisterUnlocker<type>(); });
