// Operations on the messages that client and server exchange. The messages are plain structs, generated from
// data/protocol/*.proto into one header per file: protocol/Types.h, Request.h, Push.h, Fight.h, Entry.h.
//
//   UpgradeHeroC2S request{.Id = 3, .Num = 10};
//   std::string bytes = Encode(request);
//   UpgradeHeroS2C reply = Decode<UpgradeHeroS2C>(bytes);   throws FormatException if the bytes are invalid
//   reply.TalentFodder->Num                                 throws if the part is absent; test it, or use OrEmpty()
//   ToJson(reply), FromJson<UpgradeHeroS2C>(text)           converts to and from JSON
//   EngineLog::Log(ToText(reply));                          for logs: secrets are hidden
//   std::unordered_set<HeartbeatC2S> sent;                  messages are compared by value and can be hashed
//
// Maps keep the insertion order of their keys, also when encoded. Unknown fields of newer versions are kept and encoded
// again.
#pragma once

#include "base/Enum.h"
#include "base/Exceptions.h"
#include "base/OrderedMap.h"

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace protocol {

struct MessageType;

// The same operations for messages whose type is only known at run time.
void* Create(const MessageType& type);
void Destroy(const MessageType& type, void* message);
void* Clone(const MessageType& type, const void* message);
std::string Encode(const MessageType& type, const void* message);
size_t Size(const MessageType& type, const void* message); // of the encoded message
void Decode(const MessageType& type, void* into, std::string_view bytes);
void Merge(const MessageType& type, void* into, const void* from);
bool AreEqual(const MessageType& type, const void* a, const void* b);
size_t Hash(const MessageType& type, const void* message);
enum class Secrets { Shown, Hidden };
std::string ToJson(const MessageType& type, const void* message, Secrets secrets = Secrets::Shown);
void FromJson(const MessageType& type, void* into, std::string_view text);
std::string_view NameOf(const MessageType& type);
// Whether the message has a value for the part with this schema name.
bool HasPart(const MessageType& type, const void* message, std::string_view name);

// An optional part of a message. Copies are deep.
template <class T>
class Optional {
public:
    Optional() = default;
    Optional(std::nullptr_t) {}
    Optional(T value) : value_(new T(std::move(value))) {}
    Optional(const Optional& other)
        : value_(other.value_ ? static_cast<T*>(Clone(T::Schema, other.value_)) : nullptr) {}
    Optional(Optional&& other) noexcept : value_(std::exchange(other.value_, nullptr)) {}
    Optional& operator=(Optional other) noexcept {
        std::swap(value_, other.value_);
        return *this;
    }
    ~Optional() {
        if (value_) Destroy(T::Schema, value_);
    }

    explicit operator bool() const { return value_ != nullptr; }
    T* Get() { return value_; }
    const T* Get() const { return value_; }
    T* operator->() { return Checked(); }
    const T* operator->() const { return Checked(); }
    T& operator*() { return *Checked(); }
    const T& operator*() const { return *Checked(); }
    // OrEmpty returns an empty message if the part is absent; Make creates it.
    const T& OrEmpty() const {
        static const T empty{};
        return value_ ? *value_ : empty;
    }
    T& Make() {
        if (!value_) value_ = static_cast<T*>(Create(T::Schema));
        return *value_;
    }

private:
    T* Checked() const {
        if (!value_) [[unlikely]]
            base::ThrowNullReference(NameOf(T::Schema));
        return value_;
    }

    T* value_ = nullptr;
};

// Encoded fields that this version doesn't know.
class UnknownFields {
public:
    UnknownFields() = default;
    UnknownFields(const UnknownFields& other) { Add(other.Bytes()); }
    UnknownFields(UnknownFields&& other) noexcept : bytes_(std::exchange(other.bytes_, nullptr)) {}
    UnknownFields& operator=(UnknownFields other) noexcept {
        std::swap(bytes_, other.bytes_);
        return *this;
    }
    ~UnknownFields() {
        if (bytes_) Free();
    }

    std::string_view Bytes() const { return bytes_ ? std::string_view(*bytes_) : std::string_view(); }
    // The fields sorted by number, for comparison: the order of different fields has no meaning.
    std::string Sorted() const;
    void Add(std::string_view bytes);

private:
    void Free();

    std::string* bytes_ = nullptr;
};

template <class M>
concept IsMessage = requires {
    { M::Schema } -> std::same_as<const MessageType&>;
};

template <IsMessage M>
std::string Encode(const M& message) {
    return Encode(M::Schema, &message);
}
template <IsMessage M>
size_t Size(const M& message) {
    return Size(M::Schema, &message);
}
template <IsMessage M>
M Decode(std::string_view bytes) {
    M message{};
    Decode(M::Schema, &message, bytes);
    return message;
}
// Merges `from` into `into`: values are replaced, parts are merged, lists are appended.
template <IsMessage M>
void Merge(M& into, const M& from) {
    Merge(M::Schema, &into, &from);
}
// The order of map entries is ignored.
template <IsMessage M>
bool operator==(const M& a, const M& b) {
    return AreEqual(M::Schema, &a, &b);
}
template <IsMessage M>
std::string ToJson(const M& message) {
    return ToJson(M::Schema, &message);
}
template <IsMessage M>
M FromJson(std::string_view text) {
    M message{};
    FromJson(M::Schema, &message, text);
    return message;
}
template <IsMessage M>
std::string ToText(const M& message) {
    return ToJson(M::Schema, &message, Secrets::Hidden);
}

} // namespace protocol

template <protocol::IsMessage M>
struct std::hash<M> {
    size_t operator()(const M& message) const { return protocol::Hash(M::Schema, &message); }
};
