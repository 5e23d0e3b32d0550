// Pools of small, short-lived battle objects that would otherwise be allocated in every frame.
//
//   class TriggerInput : public base::Object, public IRecycleableObject { ... };
//
//   auto& pool = SimpleObjectPool<TriggerInput>::Instance();
//   Ref<TriggerInput> input = pool.Get();
//   pool.Restore(input);                        or SimpleObjectPoolManager::RestoreObj(input) by its run-time type
//
// Returning an object twice isn't detected. All pools are emptied when a battle starts.
#pragma once

#include "base/Object.h"
#include "engine/core/Singleton.h"

#include <cstdint>
#include <string>
#include <typeinfo>
#include <vector>

namespace engine {

class IRecycleableObject {
public:
    virtual ~IRecycleableObject() = default;
    virtual void OnUse() = 0;
    virtual void OnRestore() = 0;
};

class ISimplePool {
public:
    virtual ~ISimplePool() = default;
    virtual int32_t GetCount() const = 0;      // idle objects
    virtual int32_t GetTotalCount() const = 0; // objects created so far
    virtual void ReleasePool() = 0;
    virtual void Restore(IRecycleableObject* obj) = 0;
};

class SimpleObjectPoolManager {
public:
    // Throws ArgumentException if the type already has a pool.
    static void AddPool(const std::type_info& type, ISimplePool* pool);
    static void RemovePool(const ISimplePool* pool);
    static void RestoreObj(IRecycleableObject* obj);
    static void ReleaseAll();
    // Prints a line for each pool: the type's name, and "idle/created".
    static void Print(std::string& types, std::string& counts);
};

namespace detail {
void LogWrongPool(const IRecycleableObject& obj, const std::type_info& wanted);
}

template <class T>
class SimpleObjectPool final : public Singleton<SimpleObjectPool<T>>, public ISimplePool {
public:
    base::Ref<T> Get() {
        base::Ref<T> obj;
        if (list_.empty()) {
            obj = base::Make<T>();
            total_++;
        } else {
            obj = std::move(list_.back());
            list_.pop_back();
        }
        obj->OnUse();
        return obj;
    }

    void Restore(T* obj) {
        if (!obj) return;
        obj->OnRestore();
        list_.emplace_back(obj);
    }
    void Restore(IRecycleableObject* obj) override {
        if (!obj) return;
        if (T* own = dynamic_cast<T*>(obj))
            Restore(own);
        else
            detail::LogWrongPool(*obj, typeid(T));
    }

    int32_t GetCount() const override { return static_cast<int32_t>(list_.size()); }
    int32_t GetTotalCount() const override { return total_; }
    void ReleasePool() override { list_.clear(); }

protected:
    void OnInitialize() override { SimpleObjectPoolManager::AddPool(typeid(T), this); }
    void OnUninitialize() override { SimpleObjectPoolManager::RemovePool(this); }

private:
    std::vector<base::Ref<T>> list_;
    int32_t total_ = 0;
};

} // namespace engine
