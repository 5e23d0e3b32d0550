// A pool of scratch objects: lists, sets, text builders. Objects keep their contents, so clear them.
//
//   auto ids = SimplePool<std::vector<int32_t>>::Get();
//   ids.clear();
//   ...
//   SimplePool<std::vector<int32_t>>::Return(std::move(ids));
//
// Main thread only.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

namespace framework {

class SimplePoolHelper {
public:
    static void ClearAllPool();

private:
    template <class T>
    friend class SimplePool;
    static void Add(void (*clear)());
};

template <class T>
class SimplePool {
public:
    static int32_t FreeItemsCount() { return static_cast<int32_t>(Free().size()); }
    // Returns the most recently returned object, or a new one.
    static T Get() {
        if (Free().empty()) return T();
        T item = std::move(Free().back());
        Free().pop_back();
        return item;
    }
    static void Return(T item) { Free().push_back(std::move(item)); }
    static void Clear() { Free().clear(); }

private:
    static std::vector<T>& Free() {
        static std::vector<T>& free = *[] {
            SimplePoolHelper::Add(&Clear);
            return new std::vector<T>();
        }();
        return free;
    }
};

} // namespace framework
