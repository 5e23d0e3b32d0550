// The constants of tree files, and the agent members that trees can read.
#pragma once

#include "base/TypeInfo.h"
#include "base/Value.h"

#include <compare>
#include <concepts>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

namespace base::behaviour {

class Agent;

// How tree files parse and compare the values of a type.
struct ValueType {
    std::string_view (*name)();
    std::optional<Value> (*parse)(std::string_view text);
    bool isOrdered; // false: only == and != are allowed
    std::partial_ordering (*compare)(const Value& a, const Value& b);
};

// A field or method of an agent class that trees can name.
struct Member {
    std::string_view name;
    bool isMethod;
    const ValueType* type; // null for a void method
    std::vector<const ValueType*> parameters;
    Value (*read)(Agent& agent, std::span<const Value> arguments);
};

struct AgentClass {
    std::string_view name;
    const AgentClass* base;
    std::vector<Member> members;

    const Member* Find(std::string_view member) const;
    bool Is(const AgentClass& other) const;
};

// A constant, or an agent member that is read on each use.
struct Operand {
    const Member* member = nullptr;
    std::vector<Value> arguments;
    Value constant;

    Value Read(Agent& agent) const { return member ? member->read(agent, arguments) : constant; }
};

namespace detail {

bool ParseValue(std::string_view text, const TypeInfo& type, void* value);

template <class T>
constexpr bool IsDescribed = requires {
    TypeDescription<T>::Get();
};

template <class T>
std::optional<Value> Parse([[maybe_unused]] std::string_view text) {
    if constexpr (IsDescribed<T>) {
        T value{};
        if (ParseValue(text, TypeOf<T>(), &value)) return Value(std::move(value));
    }
    return std::nullopt;
}

template <class T>
std::partial_ordering Compare(const Value& a, const Value& b) {
    const T& left = *a.As<T>();
    const T& right = *b.As<T>();
    if constexpr (std::three_way_comparable<T>)
        return left <=> right;
    else if constexpr (std::equality_comparable<T>)
        return left == right ? std::partial_ordering::equivalent : std::partial_ordering::unordered;
    else
        return std::partial_ordering::unordered;
}

} // namespace detail

template <class T>
const ValueType* ValueTypeOf() {
    if constexpr (std::is_void_v<T>) {
        return nullptr;
    } else {
        constexpr bool isOrdered = std::three_way_comparable<T> && !std::is_same_v<T, bool>;
        static constexpr ValueType type = {&TypeName<T>, &detail::Parse<T>, isOrdered, &detail::Compare<T>};
        return &type;
    }
}

namespace detail {

template <class Target, class Result, class... Args>
struct MethodTraits {
    using TargetType = Target;
    static constexpr bool IsMethod = true;
    static std::vector<const ValueType*> Parameters() { return {ValueTypeOf<std::decay_t<Args>>()...}; }

    template <auto M>
    static Value Call([[maybe_unused]] Target* target, [[maybe_unused]] std::span<const Value> arguments) {
        return [&]<size_t... I>(std::index_sequence<I...>)->Value {
            const auto call = [&]() -> Result {
                if constexpr (std::is_void_v<Target>)
                    return M(*arguments[I].template As<std::decay_t<Args>>()...);
                else
                    return (target->*M)(*arguments[I].template As<std::decay_t<Args>>()...);
            };
            if constexpr (std::is_void_v<Result>) {
                call();
                return nullptr;
            } else {
                return Value(std::decay_t<Result>(call()));
            }
        }
        (std::index_sequence_for<Args...>());
    }
    using ResultType = std::decay_t<Result>;
};

template <class M>
struct MemberTraits;
template <class T, class R, class... Args>
struct MemberTraits<R (T::*)(Args...)> : MethodTraits<T, R, Args...> {};
template <class T, class R, class... Args>
struct MemberTraits<R (T::*)(Args...) const> : MethodTraits<T, R, Args...> {};
template <class R, class... Args>
struct MemberTraits<R (*)(Args...)> : MethodTraits<void, R, Args...> {};
template <class T, class F>
requires(!std::is_function_v<F>) struct MemberTraits<F T::*> {
    using TargetType = T;
    using ResultType = F;
    static constexpr bool IsMethod = false;
    static std::vector<const ValueType*> Parameters() { return {}; }
    template <auto M>
    static Value Call(T* target, std::span<const Value>) {
        return Value(F(target->*M));
    }
};

} // namespace detail

template <auto M>
Member MakeMember(std::string_view name) {
    using Traits = detail::MemberTraits<decltype(M)>;
    return {name, Traits::IsMethod, ValueTypeOf<typename Traits::ResultType>(), Traits::Parameters(),
            [](Agent& agent, std::span<const Value> arguments) {
                using Target = typename Traits::TargetType;
                if constexpr (std::is_void_v<Target>)
                    return Traits::template Call<M>(nullptr, arguments);
                else
                    return Traits::template Call<M>(static_cast<Target*>(&agent), arguments);
            }};
}

} // namespace base::behaviour
