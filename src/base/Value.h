// A value of any type, for argument tables, blackboards and events. It is read in one of two ways:
//
//   Value v = PlayMode::Racing;
//   v.Unbox<int32_t>() == 1     the exact type, but enumerations and their integer type are interchangeable; any other
//                               type throws InvalidCastException
//   v.As<int32_t>() == null     a plain type test: a pointer to the value, or null
//   v.TryGet(number) == false   the same test for any type; on failure `number` is set to its type's default
//
// An object is read as its own class or any base: v.Unbox<Ref<Creature>>(), v.Unbox<Creature*>(),
// v.AsObject<Creature>().
#pragma once

#include "base/Object.h"
#include "base/TypeName.h"

#include <concepts>
#include <cstddef>
#include <new>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace base {

struct FormatArg;
template <class T>
FormatArg MakeArg(const T& value);

namespace detail {

template <class T>
struct RefTarget;
template <class T>
struct RefTarget<Ref<T>> {
    using Type = T;
};
template <std::derived_from<Object> T>
struct RefTarget<T*> {
    using Type = T;
};
template <std::derived_from<Object> T>
struct RefTarget<Maybe<T>> {
    using Type = T;
};
template <class T>
concept ObjectRef = requires {
    typename RefTarget<T>::Type;
};

template <class T>
struct OptionalTarget;
template <class T>
struct OptionalTarget<std::optional<T>> {
    using Type = T;
};
template <class T>
concept Optional = requires {
    typename OptionalTarget<T>::Type;
};

// The type that Unbox compares: an enumeration counts as its integer type.
template <class T>
struct Unboxed {
    using Type = T;
};
template <class T>
requires std::is_enum_v<T>
struct Unboxed<T> {
    using Type = std::underlying_type_t<T>;
};

// Whether values can be compared. Lists and pairs have an operator== that doesn't compile if their elements have none.
template <class T>
constexpr bool HasEquality = std::equality_comparable<T>;
template <class T>
requires(requires { typename T::value_type; } &&
         !std::same_as<T, typename T::value_type>) constexpr bool HasEquality<T> =
    std::equality_comparable<T> && HasEquality<typename T::value_type>;
template <class A, class B>
constexpr bool HasEquality<std::pair<A, B>> = HasEquality<std::remove_const_t<A>>&& HasEquality<B>;

struct ValueOps {
    const std::type_info* type;
    const std::type_info* plainType;
    bool isInline;
    void (*copy)(void* to, const void* from);
    void (*move)(void* to, void* from);
    void (*destroy)(void* value);
    bool (*equals)(const void* a, const void* b); // null if the type has no operator==
    FormatArg (*arg)(const void* value);
};

} // namespace detail

class Value {
public:
    Value() = default;
    Value(std::nullptr_t) {}
    Value(const char* text) : Value(std::string(text)) {}
    Value(std::string_view text) : Value(std::string(text)) {}
    template <std::derived_from<Object> T>
    Value(const Ref<T>& object) {
        if (object) Hold(Ref<Object>(object));
    }
    template <std::derived_from<Object> T>
    Value(T* object) : Value(Ref<T>(object)) {}
    template <std::derived_from<Object> T>
    Value(const Maybe<T>& object) : Value(object.Get()) {}
    // Holds the optional's value, or null.
    template <class T>
    Value(const std::optional<T>& optional) : Value(optional ? Value(*optional) : Value()) {}
    template <class T>
    requires(!std::same_as<std::decay_t<T>, Value> && !detail::Optional<std::decay_t<T>> &&
             !std::is_pointer_v<std::decay_t<T>> && !detail::ObjectRef<std::decay_t<T>> &&
             std::copy_constructible<std::decay_t<T>>) Value(T&& value) {
        using Held = std::decay_t<T>;
        // Anything convertible to a string view is copied into a string.
        if constexpr (!std::same_as<Held, std::string> && std::convertible_to<const Held&, std::string_view>)
            Hold(std::string(static_cast<std::string_view>(value)));
        else
            Hold(Held(std::forward<T>(value)));
    }
    Value(const Value& other) : ops_(other.ops_) {
        if (ops_) ops_->copy(&storage_, &other.storage_);
    }
    Value(Value&& other) noexcept : ops_(std::exchange(other.ops_, nullptr)) {
        if (ops_) ops_->move(&storage_, &other.storage_);
    }
    Value& operator=(Value other) noexcept {
        Clear();
        ops_ = std::exchange(other.ops_, nullptr);
        if (ops_) ops_->move(&storage_, &other.storage_);
        return *this;
    }
    ~Value() { Clear(); }

    bool IsNull() const { return !ops_; }
    explicit operator bool() const { return ops_ != nullptr; }

    template <class T>
    T Unbox() const {
        if constexpr (detail::ObjectRef<T>) {
            if (!ops_) return nullptr;
            if (auto* object = AsObject<typename detail::RefTarget<T>::Type>()) return T(object);
            ThrowCast(TypeName<T>());
        } else if constexpr (detail::Optional<T>) {
            return ops_ ? T(Unbox<typename T::value_type>()) : T();
        } else {
            using PlainType = typename detail::Unboxed<T>::Type;
            if (!ops_ || *ops_->plainType != typeid(PlainType)) ThrowCast(TypeName<T>());
            return static_cast<T>(*static_cast<const PlainType*>(Data()));
        }
    }

    template <class T>
    const T* As() const {
        return ops_ && *ops_->type == typeid(T) ? static_cast<const T*>(Data()) : nullptr;
    }
    template <class T>
    T* AsObject() const {
        const auto* object = As<Ref<Object>>();
        return object ? dynamic_cast<T*>(object->Get()) : nullptr;
    }
    // An optional is set if the value has its element type.
    template <class T>
    bool TryGet(T& value) const {
        if constexpr (detail::ObjectRef<T>) {
            value = AsObject<typename detail::RefTarget<T>::Type>();
            return value != nullptr;
        } else {
            const auto* found = [&] {
                if constexpr (detail::Optional<T>)
                    return As<typename detail::OptionalTarget<T>::Type>();
                else
                    return As<T>();
            }();
            if (found)
                value = *found;
            else
                value = T();
            return found != nullptr;
        }
    }

    // The text for logs.
    std::string Text() const;
    FormatArg Arg() const;
    std::string TypeText() const;

    // Equal type and equal value; types without equality are never equal.
    friend bool operator==(const Value& a, const Value& b) {
        if (!a.ops_ || !b.ops_) return a.ops_ == b.ops_;
        return *a.ops_->type == *b.ops_->type && a.ops_->equals && a.ops_->equals(a.Data(), b.Data());
    }

private:
    static constexpr size_t Room = 24;

    template <class T>
    static constexpr bool FitsInline = sizeof(T) <= Room && alignof(T) <= 8 && std::is_nothrow_move_constructible_v<T>;

    template <class T>
    static T* Open(void* storage) {
        if constexpr (FitsInline<T>)
            return std::launder(static_cast<T*>(storage));
        else
            return *static_cast<T**>(storage);
    }

    template <class T>
    static constexpr bool (*EqualsOf())(const void*, const void*) {
        if constexpr (detail::HasEquality<T>)
            return [](const void* a, const void* b) -> bool {
                return *static_cast<const T*>(a) == *static_cast<const T*>(b);
            };
        else
            return nullptr;
    }

    template <class T>
    static const detail::ValueOps* OpsOf();

    template <class T>
    void Hold(T value) {
        if constexpr (FitsInline<T>)
            new (&storage_) T(std::move(value));
        else
            *reinterpret_cast<T**>(&storage_) = new T(std::move(value));
        ops_ = OpsOf<T>();
    }
    const void* Data() const { return ops_->isInline ? &storage_ : *reinterpret_cast<void* const*>(&storage_); }
    void Clear() {
        if (const auto* ops = std::exchange(ops_, nullptr)) ops->destroy(&storage_);
    }
    [[noreturn]] void ThrowCast(std::string_view to) const;

    const detail::ValueOps* ops_ = nullptr;
    alignas(8) std::byte storage_[Room];
};

} // namespace base

#include "base/Text.h"

namespace base {

template <class T>
const detail::ValueOps* Value::OpsOf() {
    static const detail::ValueOps ops = {
        &typeid(T),
        &typeid(typename detail::Unboxed<T>::Type),
        FitsInline<T>,
        [](void* to, const void* from) {
            const T& value = *Open<T>(const_cast<void*>(from));
            if constexpr (FitsInline<T>)
                new (to) T(value);
            else
                *static_cast<T**>(to) = new T(value);
        },
        [](void* to, void* from) {
            if constexpr (FitsInline<T>) {
                T* value = Open<T>(from);
                new (to) T(std::move(*value));
                value->~T();
            } else {
                *static_cast<T**>(to) = *static_cast<T**>(from);
            }
        },
        [](void* value) {
            if constexpr (FitsInline<T>)
                Open<T>(value)->~T();
            else
                delete Open<T>(value);
        },
        EqualsOf<T>(),
        [](const void* value) { return MakeArg(*static_cast<const T*>(value)); },
    };
    return &ops;
}

} // namespace base
