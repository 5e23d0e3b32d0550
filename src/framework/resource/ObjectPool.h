// A pool of reusable objects, idle or in use, keyed by the url they were created from. When it is full, an idle object
// of the least recently used url is evicted.
#pragma once

#include "base/OrderedMap.h"
#include "framework/resource/Recyclable.h"

#include <string>
#include <string_view>
#include <vector>

namespace framework {

struct PoolSettings {
    int32_t capacity; // maximum number of objects, idle and in use
    IRecyclableBehavior* behaviorImplementation;
    bool enableClone; // allows copying an object in use if none is idle
};

class ObjectPool {
public:
    explicit ObjectPool(PoolSettings settings);
    ~ObjectPool() { Release(); }
    ObjectPool(const ObjectPool&) = delete;
    ObjectPool& operator=(const ObjectPool&) = delete;

    // Adds an idle object. Returns false if the pool is full.
    bool Add(int32_t type, std::string_view url, base::Ref<base::Object> obj);
    // Adds an object as in use. Returns null if the pool is full.
    base::Ref<Recyclable> AddAndGet(int32_t type, std::string_view url, base::Ref<base::Object> obj);
    // Returns the most recently returned idle object, or a copy of one in use, or null.
    base::Ref<Recyclable> Get(std::string_view url);
    // Ignores an entry that isn't in use in this pool.
    void Return(Recyclable* entry);
    void Release();

    bool HasFreeSpace() const { return totalCount_ < Capacity() || FreeCount() > 0; }
    int32_t Capacity() const { return settings_.capacity; }
    int32_t TotalCount() const { return totalCount_; }
    int32_t FreeCount() const;

private:
    using Entries = std::vector<base::Ref<Recyclable>>;
    struct Url {
        Entries assigned;
        Entries free;
        uint64_t lastUse = 0;
    };

    bool MakeRoom();
    base::Ref<Recyclable> Assign(std::string_view url, base::Ref<Recyclable> entry);
    void Free(Recyclable& entry);
    void End(const base::Ref<Recyclable>& entry);
    Url& Use(std::string_view url);

    PoolSettings settings_;
    base::OrderedMap<std::string, Url> urls_;
    int32_t totalCount_ = 0;
    uint64_t uses_ = 0;
};

} // namespace framework
