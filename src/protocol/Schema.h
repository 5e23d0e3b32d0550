// Message descriptions for the codec. The tables are generated together with the messages.
#pragma once

#include "protocol/Message.h"

#include <cstddef>
#include <cstring>
#include <span>

namespace protocol {

enum class Kind : uint8_t { Int32, Int64, UInt32, UInt64, Bool, Float, Enum, String, Message };

struct ListAccess {
    size_t stride;
    size_t (*count)(const void* list);
    void* (*first)(const void* list);
    void* (*append)(void* list);
};

struct MapAccess {
    using Visit = void (*)(void* visitor, const void* key, const void* value);
    size_t (*count)(const void* map);
    void (*each)(const void* map, void* visitor, Visit visit);
    const void* (*find)(const void* map, const void* key);
    void* (*put)(void* map, const void* key); // returns a new value, replacing an existing one
};

struct Field {
    std::string_view name; // in the schema
    std::string_view jsonName;
    uint32_t number;
    uint32_t offset;
    Kind kind; // of the elements of a list or the values of a map
    const ListAccess* list = nullptr;
    const MapAccess* map = nullptr;
    Kind keyKind = Kind::Int32;
    const MessageType* message = nullptr;
    base::EnumValues (*names)() = nullptr;
    bool isSecret = false;

    void* In(void* message) const { return static_cast<std::byte*>(message) + offset; }
    const void* In(const void* message) const { return static_cast<const std::byte*>(message) + offset; }
};

struct MessageType {
    std::string_view name;         // "Outer.Inner" for a nested message
    std::span<const Field> fields; // sorted by number
    uint32_t unknown;              // offset of the unknown fields
    void* (*create)();
    void (*destroy)(void* message);
    const struct FileDescriptor& file;
    const MessageType* parent; // the enclosing message, or null
    uint32_t index;            // its index in the parent or the file

    std::string FullName() const;

    UnknownFields& Unknown(void* message) const {
        return *reinterpret_cast<UnknownFields*>(static_cast<std::byte*>(message) + unknown);
    }
    const UnknownFields& Unknown(const void* message) const { return Unknown(const_cast<void*>(message)); }
};

struct EnumType {
    std::string_view name;
    base::EnumValues (*values)();
};

// A file of the schema. protocol/Reflection.h lists all of them: RequestReflection::Descriptor.
struct FileDescriptor {
    static constexpr std::string_view Package = "network.protocol";

    std::string_view name;
    std::span<const FileDescriptor* const> imports;
    std::span<const MessageType* const> messages; // top-level messages, in file order
    std::span<const EnumType> enums;
};

std::span<const MessageType* const> AllMessages();

// --- for code that traverses a message

// Accesses a value as a number of the same size, whatever its declared type.
template <class T>
T Load(const void* from) {
    T value;
    std::memcpy(&value, from, sizeof value);
    return value;
}
template <class T>
void Store(void* to, T value) {
    std::memcpy(to, &value, sizeof value);
}

// The message in an Optional, or null.
inline void* PartIn(const void* optional) {
    return Load<void*>(optional);
}
inline void* MakePart(const MessageType& type, void* optional) {
    if (void* part = PartIn(optional)) return part;
    void* part = type.create();
    Store(optional, part);
    return part;
}

// Whether a non-message value is the default, which isn't encoded.
bool IsDefault(Kind kind, const void* value);

template <class F>
void EachPair(const MapAccess& access, const void* map, F&& visit) {
    access.each(map, &visit, [](void* visitor, const void* key, const void* value) {
        (*static_cast<std::remove_reference_t<F>*>(visitor))(key, value);
    });
}

// --- for the generated tables

template <class T>
inline constexpr ListAccess ListOf = {
    sizeof(T),
    [](const void* list) { return static_cast<const std::vector<T>*>(list)->size(); },
    [](const void* list) -> void* { return const_cast<T*>(static_cast<const std::vector<T>*>(list)->data()); },
    [](void* list) -> void* { return &static_cast<std::vector<T>*>(list)->emplace_back(); },
};

template <class K, class V>
inline constexpr MapAccess MapOf = {
    [](const void* map) { return static_cast<const base::OrderedMap<K, V>*>(map)->size(); },
    [](const void* map, void* visitor, MapAccess::Visit visit) {
        for (const auto& [key, value] : *static_cast<const base::OrderedMap<K, V>*>(map)) visit(visitor, &key, &value);
    },
    [](const void* map, const void* key) -> const void* {
        return static_cast<const base::OrderedMap<K, V>*>(map)->Find(*static_cast<const K*>(key));
    },
    [](void* map, const void* key) -> void* {
        return &((*static_cast<base::OrderedMap<K, V>*>(map))[*static_cast<const K*>(key)] = V());
    },
};

template <class M>
constexpr MessageType Describe(std::string_view name, std::span<const Field> fields, size_t unknown,
                               const FileDescriptor& file, const MessageType* parent, uint32_t index) {
    return {name,
            fields,
            static_cast<uint32_t>(unknown),
            [] { return static_cast<void*>(new M()); },
            [](void* message) { delete static_cast<M*>(message); },
            file,
            parent,
            index};
}

} // namespace protocol
