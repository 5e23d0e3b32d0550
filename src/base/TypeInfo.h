// Run-time reflection of records: their fields, in order, by name. JSON, dumps, archives and copying all use these
// descriptions, so records need no code of their own for them.
//
//   struct Bag {
//       int32_t Gold = 0;
//       std::vector<std::string> Names;
//       BASE_RECORD(Bag, Gold, Names)
//   };
//   TypeOf<Bag>().fields[0].name == "Gold"
//
// BASE_RECORD_OF(Derived, Base, ...) puts the base's fields first. BASE_SECRET_RECORD is for records whose fields must
// never be logged. To keep a widely included header light, declare only DescribeFields() there and put
// BASE_RECORD_FIELDS(Bag, Gold, Names) in its source file.
#pragma once

#include "base/Enum.h"
#include "base/ForEach.h"
#include "base/Object.h"
#include "base/TypeName.h"

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace base {

enum class Kind : uint8_t {
    Bool,
    Int8,
    UInt8,
    Int16,
    UInt16,
    Int32,
    UInt32,
    Int64,
    UInt64,
    Float,
    Double,
    String,
    Record,
    List,    // a sequence of elements that can grow
    Map,     // a list of (key, value) pairs in its own order
    Pointer, // an element that may be absent: optional, unique, shared or Ref
    Custom,  // read and written as text through `custom`
};

struct TypeInfo;

struct FieldInfo {
    std::string_view name;
    const TypeInfo& (*type)();
    size_t offset;
    bool isSecret = false; // dumps and logs print "***"

    void* In(void* record) const { return static_cast<std::byte*>(record) + offset; }
    const void* In(const void* record) const { return static_cast<const std::byte*>(record) + offset; }
};

struct TypeInfo {
    Kind kind;
    size_t size;
    std::string_view (*name)();
    EnumValues (*enumeration)() = nullptr; // set if the integer is an enumeration
    std::span<const FieldInfo> (*fields)() = nullptr;
    const TypeInfo& (*element)() = nullptr; // of a list, a map's value, a pointer
    const TypeInfo& (*key)() = nullptr;     // of a map

    // A list or pointer as a sequence: at most one element for a pointer. A map has only its count.
    size_t (*count)(const void* list) = nullptr;
    const void* (*at)(const void* list, size_t index) = nullptr;
    using Visit = void (*)(void* visitor, const void* key, const void* value);
    void (*each)(const void* map, void* visitor, Visit visit) = nullptr; // a map's pairs in its order
    void (*clear)(void* list) = nullptr;
    void* (*append)(void* list) = nullptr;              // a new element at the end
    void* (*put)(void* map, const void* key) = nullptr; // the value of the key, added when it is new

    struct Text {
        std::string (*write)(const void* value);
        // Returns false and leaves the value unchanged if the text is invalid
        bool (*read)(void* value, std::string_view text);
    };
    const Text* custom = nullptr;

    void* (*create)() = nullptr; // allocates a value; set if the type has a default constructor
    void (*destroy)(void* value) = nullptr;
};

template <class T>
const TypeInfo& TypeOf();

// Specialise TypeDescription<T>::Get() to describe a custom type.
template <class T>
struct TypeDescription;

template <class T>
concept DescribedRecord = requires {
    { T::DescribeFields() } -> std::convertible_to<std::span<const FieldInfo>>;
};

namespace detail {

template <class T>
constexpr Kind IntegerKind() {
    constexpr bool isSigned = std::is_signed_v<T>;
    if constexpr (std::is_same_v<T, bool>)
        return Kind::Bool;
    else if constexpr (sizeof(T) == 1)
        return isSigned ? Kind::Int8 : Kind::UInt8;
    else if constexpr (sizeof(T) == 2)
        return isSigned ? Kind::Int16 : Kind::UInt16;
    else if constexpr (sizeof(T) == 4)
        return isSigned ? Kind::Int32 : Kind::UInt32;
    else
        return isSigned ? Kind::Int64 : Kind::UInt64;
}

template <class T>
TypeInfo Plain(Kind kind) {
    TypeInfo info{kind, sizeof(T), &TypeName<T>};
    if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>) {
        info.create = [] { return static_cast<void*>(new T()); };
        info.destroy = [](void* value) { delete static_cast<T*>(value); };
    }
    return info;
}

template <class Pointer, class T>
TypeInfo Nullable(void* (*fill)(void*)) {
    TypeInfo info = Plain<Pointer>(Kind::Pointer);
    info.element = &TypeOf<T>;
    info.count = [](const void* pointer) {
        return static_cast<size_t>(static_cast<bool>(*static_cast<const Pointer*>(pointer)));
    };
    info.at = [](const void* pointer, size_t) {
        return static_cast<const void*>(&**static_cast<const Pointer*>(pointer));
    };
    info.clear = [](void* pointer) { *static_cast<Pointer*>(pointer) = Pointer(); };
    info.append = fill;
    return info;
}

} // namespace detail

template <class T>
requires std::is_arithmetic_v<T>
struct TypeDescription<T> {
    static TypeInfo Get() {
        if constexpr (std::is_same_v<T, float>)
            return detail::Plain<T>(Kind::Float);
        else if constexpr (std::is_same_v<T, double>)
            return detail::Plain<T>(Kind::Double);
        else
            return detail::Plain<T>(detail::IntegerKind<T>());
    }
};

template <class T>
requires std::is_enum_v<T>
struct TypeDescription<T> {
    static TypeInfo Get() {
        TypeInfo info = detail::Plain<T>(detail::IntegerKind<std::underlying_type_t<T>>());
        if constexpr (NamedEnum<T>) info.enumeration = &ValuesOf<T>;
        return info;
    }
};

template <>
struct TypeDescription<std::string> {
    static TypeInfo Get() { return detail::Plain<std::string>(Kind::String); }
};

template <DescribedRecord T>
struct TypeDescription<T> {
    static TypeInfo Get() {
        TypeInfo info = detail::Plain<T>(Kind::Record);
        info.fields = &T::DescribeFields;
        return info;
    }
};

template <class T>
struct TypeDescription<std::vector<T>> {
    static_assert(!std::is_same_v<T, bool>, "use a list of bytes: a packed list of bits has no elements to point at");
    using List = std::vector<T>;
    static TypeInfo Get() {
        TypeInfo info = detail::Plain<List>(Kind::List);
        info.element = &TypeOf<T>;
        info.count = [](const void* list) { return static_cast<const List*>(list)->size(); };
        info.at = [](const void* list, size_t i) {
            return static_cast<const void*>(&(*static_cast<const List*>(list))[i]);
        };
        info.clear = [](void* list) { static_cast<List*>(list)->clear(); };
        info.append = [](void* list) { return static_cast<void*>(&static_cast<List*>(list)->emplace_back()); };
        return info;
    }
};

template <class T>
struct TypeDescription<std::optional<T>> {
    static TypeInfo Get() {
        return detail::Nullable<std::optional<T>, T>(
            [](void* value) { return static_cast<void*>(&static_cast<std::optional<T>*>(value)->emplace(T())); });
    }
};
template <class T>
struct TypeDescription<std::unique_ptr<T>> {
    static TypeInfo Get() {
        return detail::Nullable<std::unique_ptr<T>, T>([](void* value) {
            auto& pointer = *static_cast<std::unique_ptr<T>*>(value);
            pointer = std::make_unique<T>();
            return static_cast<void*>(pointer.get());
        });
    }
};
template <class T>
struct TypeDescription<std::shared_ptr<T>> {
    static TypeInfo Get() {
        return detail::Nullable<std::shared_ptr<T>, T>([](void* value) {
            auto& pointer = *static_cast<std::shared_ptr<T>*>(value);
            pointer = std::make_shared<T>();
            return static_cast<void*>(pointer.get());
        });
    }
};

template <class T>
struct TypeDescription<Ref<T>> {
    static TypeInfo Get() {
        return detail::Nullable<Ref<T>, T>([](void* value) {
            auto& reference = *static_cast<Ref<T>*>(value);
            reference = Make<T>();
            return static_cast<void*>(reference.Get());
        });
    }
};

// Maps of the standard library, and base::OrderedMap: anything with pairs and an index by key.
template <class Map>
TypeInfo DescribeMap() {
    using Key = typename Map::key_type;
    TypeInfo info = detail::Plain<Map>(Kind::Map);
    info.key = &TypeOf<Key>;
    info.element = &TypeOf<typename Map::mapped_type>;
    info.count = [](const void* map) { return static_cast<size_t>(static_cast<const Map*>(map)->size()); };
    info.each = [](const void* map, void* visitor, TypeInfo::Visit visit) {
        for (const auto& [key, value] : *static_cast<const Map*>(map)) visit(visitor, &key, &value);
    };
    info.clear = [](void* map) { static_cast<Map*>(map)->clear(); };
    info.put = [](void* map, const void* key) {
        return static_cast<void*>(&(*static_cast<Map*>(map))[*static_cast<const Key*>(key)]);
    };
    return info;
}

template <class K, class V>
struct TypeDescription<std::map<K, V>> {
    static TypeInfo Get() { return DescribeMap<std::map<K, V>>(); }
};

template <class T>
const TypeInfo& TypeOf() {
    static const TypeInfo info = TypeDescription<T>::Get();
    return info;
}

std::vector<FieldInfo> JoinFields(std::span<const FieldInfo> first, std::span<const FieldInfo> then);

} // namespace base

#define BASE_FIELD(member) {#member, &base::TypeOf<decltype(Self::member)>, __builtin_offsetof(Self, member)},
#define BASE_SECRET_FIELD(member) \
    {#member, &base::TypeOf<decltype(Self::member)>, __builtin_offsetof(Self, member), true},
#define BASE_FIELD_LIST(type, describe, ...) \
    { \
        using Self = type; \
        static const std::vector<base::FieldInfo> fields = {BASE_FOR_EACH(describe, __VA_ARGS__)}; \
        return fields; \
    }
#define BASE_RECORD(type, ...) \
    static std::span<const base::FieldInfo> DescribeFields() BASE_FIELD_LIST(type, BASE_FIELD, __VA_ARGS__)
#define BASE_RECORD_FIELDS(type, ...) \
    std::span<const base::FieldInfo> type::DescribeFields() BASE_FIELD_LIST(type, BASE_FIELD, __VA_ARGS__)
#define BASE_SECRET_RECORD(type, ...) \
    static std::span<const base::FieldInfo> DescribeFields() BASE_FIELD_LIST(type, BASE_SECRET_FIELD, __VA_ARGS__)
#define BASE_RECORD_OF(type, parent, ...) \
    static std::span<const base::FieldInfo> DescribeFields() { \
        using Self = type; \
        static const std::vector<base::FieldInfo> fields = base::JoinFields( \
            parent::DescribeFields(), std::vector<base::FieldInfo>{BASE_FOR_EACH(BASE_FIELD, __VA_ARGS__)}); \
        return fields; \
    }
