/*
 * Routes requests to the pool registered for a type. InitPool must come first, because a type
 * without a pool yields null or does nothing. An entry carries its type, which is how Return finds
 * the pool again. While the program quits, Return and Release leave the pools alone.
 */
#include "framework/resource/PoolManager.h"

#include "base/Text.h"
#include "framework/common/ApplicationState.h"

namespace framework {

using base::Ref;

ObjectPool* PoolManager::Find(int32_t type) const {
    const auto found = pools_.find(type);
    return found == pools_.end() ? nullptr : found->second.get();
}

void PoolManager::InitPool(int32_t type, PoolSettings settings) {
    // The new pool is built before the old one is destroyed, so if its constructor throws, the old
    // pool stays.
    pools_[type] = std::make_unique<ObjectPool>(settings);
}

Ref<Recyclable> PoolManager::Get(int32_t type, std::string_view url) {
    ObjectPool* pool = Find(type);
    return pool ? pool->Get(url) : nullptr;
}

Ref<Recyclable> PoolManager::Get(int32_t type, std::string_view url, const std::function<Ref<base::Object>()>& create) {
    Ref<Recyclable> entry = Get(type, url);
    // `create` isn't called without a pool or room, so no object is made that can't be stored.
    if (entry || !HasFreeSpace(type)) return entry;
    return AddAndGet(type, url, create());
}

void PoolManager::Add(int32_t type, std::string_view url, Ref<base::Object> obj) {
    if (ObjectPool* pool = Find(type)) pool->Add(type, url, std::move(obj));
}

Ref<Recyclable> PoolManager::AddAndGet(int32_t type, std::string_view url, Ref<base::Object> obj, Ref<IRes> res) {
    ObjectPool* pool = Find(type);
    Ref<Recyclable> entry = pool ? pool->AddAndGet(type, url, std::move(obj)) : nullptr;
    // Keeps the asset loaded for as long as the pool has the entry; ObjectPool::End drops the
    // handle.
    if (entry) entry->res = std::move(res);
    return entry;
}

void PoolManager::Return(Recyclable* entry) {
    ObjectPool* pool = entry && !ApplicationState::IsQuitting() ? Find(entry->PoolType()) : nullptr;
    if (pool) pool->Return(entry);
}

bool PoolManager::HasFreeSpace(int32_t type) const {
    const ObjectPool* pool = Find(type);
    return pool && pool->HasFreeSpace();
}

void PoolManager::Release(int32_t type) {
    ObjectPool* pool = ApplicationState::IsQuitting() ? nullptr : Find(type);
    if (pool) pool->Release();
}

void PoolManager::ReleaseAll() {
    // Release empties a pool but leaves it in the map, so the iteration stays valid.
    for (const auto& [type, pool] : pools_) Release(type);
}

std::string PoolManager::GetDebugInfo(std::span<const int32_t> types) const {
    std::string text;
    for (const int32_t type : types) {
        // The last figure is the capacity less the objects in use: with capacity 10, 6 objects and
        // 2 of them idle, 10 + 2 - 6 = 6.
        if (const ObjectPool* pool = Find(type))
            text += base::Format("对象池{0} 容量:{1} 剩余:{2}\n", PoolType::GetName(type), pool->Capacity(),
                                 pool->Capacity() + pool->FreeCount() - pool->TotalCount());
    }
    return text;
}

} // namespace framework
