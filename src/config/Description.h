// Type descriptions of the configuration's own field types, for JSON, dumps and the table format. Only include this in
// files that describe records.
#pragma once

#include "base/Object.h"
#include "base/TypeInfo.h"
#include "config/List.h"
#include "config/Text.h"

namespace config::detail {

size_t CountElements(const void* list);
void ClearList(void* list);
// Replaces the list with a longer copy, which is never freed. Returns the new element.
void* AppendElement(void* list, size_t size, size_t alignment);
void* KeepRecord(size_t size);

} // namespace config::detail

template <>
struct base::TypeDescription<config::Text> {
    static TypeInfo Get();
};

template <class T>
struct base::TypeDescription<config::List<T>> {
    static TypeInfo Get() {
        TypeInfo info{Kind::List, sizeof(config::List<T>), &TypeName<config::List<T>>};
        info.element = &TypeOf<T>;
        info.count = &config::detail::CountElements;
        info.at = [](const void* list, size_t i) -> const void* {
            return static_cast<const config::List<T>*>(list)->data() + i;
        };
        info.clear = &config::detail::ClearList;
        info.append = [](void* list) { return config::detail::AppendElement(list, sizeof(T), alignof(T)); };
        return info;
    }
};

// A nullable pointer to a nested record.
template <class T>
struct base::TypeDescription<base::Maybe<const T>> {
    static TypeInfo Get() {
        TypeInfo info{Kind::Pointer, sizeof(base::Maybe<const T>), &TypeName<T>};
        info.element = &TypeOf<T>;
        info.count = [](const void* record) -> size_t { return *static_cast<const T* const*>(record) != nullptr; };
        info.at = [](const void* record, size_t) -> const void* { return *static_cast<const T* const*>(record); };
        info.clear = [](void* record) { *static_cast<const T**>(record) = nullptr; };
        info.append = [](void* record) {
            void* made = config::detail::KeepRecord(sizeof(T));
            *static_cast<const T**>(record) = static_cast<const T*>(made);
            return made;
        };
        return info;
    }
};
