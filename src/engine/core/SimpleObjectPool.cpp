/*
 * Lists the pools with the type each one serves, so that an object can be returned when only its
 * run-time type is known. A pool enters the list when its singleton is initialized and leaves it
 * on release; the list doesn't own it.
 */
#include "engine/core/SimpleObjectPool.h"

#include "base/Context.h"
#include "base/Exceptions.h"
#include "base/Logger.h"
#include "base/TypeName.h"

namespace engine {

using base::Logger;
using base::TypeName;

namespace {

struct Pools {
    struct Entry {
        const std::type_info* type;
        ISimplePool* pool;
    };
    std::vector<Entry> list; // in the order of their creation
};

std::vector<Pools::Entry>& AllPools() {
    return base::Context::Local<Pools>().list;
}

} // namespace

void SimpleObjectPoolManager::AddPool(const std::type_info& type, ISimplePool* pool) {
    for (const auto& entry : AllPools())
        if (*entry.type == type) throw base::ArgumentException("The pool of " + TypeName(type) + " is there already.");
    AllPools().push_back({&type, pool});
}

void SimpleObjectPoolManager::RemovePool(const ISimplePool* pool) {
    std::erase_if(AllPools(), [pool](const auto& entry) { return entry.pool == pool; });
}

void SimpleObjectPoolManager::RestoreObj(IRecycleableObject* obj) {
    if (!obj) return;
    for (const auto& entry : AllPools()) {
        // The type must match exactly: an object of a class derived from a pooled type isn't taken
        // by the pool of its base.
        if (*entry.type != typeid(*obj)) continue;
        entry.pool->Restore(obj);
        return;
    }
    GAME_ERROR("RestoreObj " + TypeName(typeid(*obj)) + " failed.");
}

void SimpleObjectPoolManager::ReleaseAll() {
    for (const auto& entry : AllPools()) entry.pool->ReleasePool();
}

void SimpleObjectPoolManager::Print(std::string& types, std::string& counts) {
    for (const auto& entry : AllPools()) {
        types += TypeName(*entry.type) + "\n";
        // ReleasePool doesn't lower the total, so a pool that has created 5 objects prints 0/5
        // after ReleaseAll.
        counts += base::Format("{0}/{1}\n", entry.pool->GetCount(), entry.pool->GetTotalCount());
    }
}

void detail::LogWrongPool(const IRecycleableObject& obj, const std::type_info& wanted) {
    GAME_ERROR("cast " + TypeName(typeid(obj)) + " to " + TypeName(wanted) + " failed.");
}

} // namespace engine
