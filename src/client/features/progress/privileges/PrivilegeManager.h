// The bonuses that subscriptions and promotions currently grant. Sources register themselves; values are summed afresh
// for every question, so a source stops counting as soon as it expires.
//
//   const float extra = PrivilegeManager::Instance().GetPrivilegeValue(config::Privilege::EnergyMaxNumAdd);
#pragma once

#include "base/Object.h"
#include "client/Names.h"
#include "config/enums/Privilege.h"
#include "engine/core/Singleton.h"

#include <concepts>
#include <map>
#include <string>
#include <vector>

namespace battle {
struct PropertyEffect;
}

namespace client {

struct PrivilegeData {
    config::Privilege Type{};
    float Value = 0;

    std::string ToString() const;
};

// A source of privileges. It also derives from Object.
class IPrivileges {
public:
    // Empty while the source grants nothing.
    virtual std::vector<PrivilegeData> ActivePrivilegeData() const = 0;

protected:
    ~IPrivileges() = default;
};

class PrivilegeManager final : public engine::Singleton<PrivilegeManager, engine::InClient> {
public:
    // Keeps the source alive until it is removed or the client restarts. A registered source is ignored.
    template <std::derived_from<IPrivileges> T>
    void AddPrivilege(T* source) {
        Add({source, source});
    }
    void RemovePrivilege(const IPrivileges* source);

    std::map<config::Privilege, float> GetPrivileges() const;
    // 0 if nothing grants it.
    float GetPrivilegeValue(config::Privilege privilege) const;
    // Also true for a privilege with the value 0.
    bool ContainPrivilege(config::Privilege privilege) const;
    // What the privileges add to a hero in a run.
    std::vector<battle::PropertyEffect> GetPropertyEffects() const;

private:
    struct Source {
        Ref<Object> object;
        const IPrivileges* privileges;
    };
    void Add(Source source);

    std::vector<Source> sources_; // in registration order, which fixes the order of the float sums
};

} // namespace client
