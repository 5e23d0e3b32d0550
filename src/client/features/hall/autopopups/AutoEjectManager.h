// The queue of the windows that open by themselves in the hall: one at a time, and each at most once a day.
//
//   AutoEjectManager::Instance().AddAutoEject(Make<RegionUnlockShowData>(regionID), false);
#pragma once

#include "base/OwnerScope.h"
#include "client/features/hall/autopopups/IAutoEject.h"
#include "client/services/FrameBatch.h"
#include "engine/core/Singleton.h"

#include <map>
#include <vector>

namespace client {

class ArchiveWalk;

class AutoEjectManager final : public engine::Singleton<AutoEjectManager, engine::InClient> {
public:
    static inline bool IsQuiet = false; // no window opens by itself

    // The request is an Object that implements IAutoEject; the queue keeps it alive. With `ejectImmediately` the queue
    // starts at the end of this frame if the hall is on top, and otherwise when the hall is next entered.
    template <std::derived_from<IAutoEject> T>
    void AddAutoEject(T* request, bool ejectImmediately) {
        Add({Ref<Object>(dynamic_cast<Object*>(request)), request}, ejectImmediately);
    }
    template <std::derived_from<IAutoEject> T>
    void AddAutoEject(const Ref<T>& request, bool ejectImmediately) {
        AddAutoEject(request.Get(), ejectImmediately);
    }
    // Does nothing to a window that is open already.
    void RemoveAutoEject(const IAutoEject* request);

    // Pop-ups record themselves; the queue never does.
    void RecordAutoEjectTime(const std::string& name);
    // Isn't saved before the next record.
    void RemoveAutoEjectTimeRecord(const std::string& name) { autoEjectTimestamps_.erase(name); }
    bool AutoEjectedToday(const std::string& name) const;

    void ArchiveFields(ArchiveWalk& walk);

private:
    struct Queued {
        Ref<Object> owner;
        IAutoEject* request;
    };

    void OnInitialize() override;
    void OnUninitialize() override;
    void Add(Queued added, bool ejectImmediately);
    void TryStart();
    void EjectNext();
    bool CanEject(const IAutoEject& request, HallNavItem page) const;

    std::vector<Queued> queue_;
    std::map<std::string, int64_t> autoEjectTimestamps_; // logic times
    bool isEjecting_ = false;
    FrameBatch start_{[this] { TryStart(); }};
    FrameBatch continue_{[this] { EjectNext(); }};
    OwnerScope scope_;
};

} // namespace client
