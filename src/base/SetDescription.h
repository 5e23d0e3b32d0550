// Lets JSON read and write std::set as an array. Sets have no `append`; elements are inserted through `put`.
#pragma once

#include "base/TypeInfo.h"

#include <iterator>
#include <set>

namespace base {

template <class T>
struct TypeDescription<std::set<T>> {
    using Set = std::set<T>;
    static TypeInfo Get() {
        TypeInfo info = detail::Plain<Set>(Kind::List);
        info.element = &TypeOf<T>;
        info.count = [](const void* set) { return static_cast<const Set*>(set)->size(); };
        // Steps from the first element, so the cost grows with the index: in {3, 5, 9}, index 2
        // takes two steps to 9. The index must be below the count, since the end iterator is
        // dereferenced.
        info.at = [](const void* set, size_t index) -> const void* {
            return &*std::next(static_cast<const Set*>(set)->begin(), static_cast<ptrdiff_t>(index));
        };
        info.each = [](const void* set, void* visitor, TypeInfo::Visit visit) {
            for (const T& member : *static_cast<const Set*>(set)) visit(visitor, &member, nullptr);
        };
        info.clear = [](void* set) { static_cast<Set*>(set)->clear(); };
        // Inserts a copy and ignores duplicates, so putting 5, 3, 5 leaves {3, 5}. Returns null
        // instead of a pointer to the element, which is const inside the set.
        info.put = [](void* set, const void* member) -> void* {
            static_cast<Set*>(set)->insert(*static_cast<const T*>(member));
            return nullptr;
        };
        return info;
    }
};

} // namespace base
