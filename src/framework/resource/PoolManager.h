// The client's pools, one for each type (PoolType.h).
//
//   Ref<Recyclable> icon = PoolManager::Instance().Get(PoolType::FGUI_ICON, url, [&] { return MakeIcon(url); });
//   Show(icon->As<ui::Loader>());
//   PoolManager::Instance().Return(icon);
//
// Requests return null if there is no pool or it is full. Nothing is returned to a pool while the program quits.
#pragma once

#include "engine/core/Singleton.h"
#include "framework/resource/ObjectPool.h"
#include "framework/resource/PoolType.h"

#include <functional>
#include <map>
#include <memory>
#include <span>

namespace framework {

class PoolManager final : public engine::Singleton<PoolManager, engine::InClient> {
public:
    // A pool that the type already has is released and replaced.
    void InitPool(int32_t type, PoolSettings settings);

    base::Ref<Recyclable> Get(int32_t type, std::string_view url);
    // Creates an object if none is idle.
    base::Ref<Recyclable> Get(int32_t type, std::string_view url,
                              const std::function<base::Ref<base::Object>()>& create);
    void Add(int32_t type, std::string_view url, base::Ref<base::Object> obj);
    base::Ref<Recyclable> AddAndGet(int32_t type, std::string_view url, base::Ref<base::Object> obj,
                                    base::Ref<IRes> res = nullptr);
    void Return(Recyclable* entry);
    bool HasFreeSpace(int32_t type) const;

    using Singleton::Release;
    // Destroys the pool's objects, including those in use; the pool stays.
    void Release(int32_t type);
    void ReleaseAll();
    std::string GetDebugInfo(std::span<const int32_t> types) const;

private:
    ObjectPool* Find(int32_t type) const;

    std::map<int32_t, std::unique_ptr<ObjectPool>> pools_;
};

} // namespace framework
