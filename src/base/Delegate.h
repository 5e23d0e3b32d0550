// Callbacks that compare equal and know their name.
//
//   Delegate<void(int)> onHit = Bind<&Hud::OnHit>(this);          equal to every other Bind<&Hud::OnHit>(this)
//   Delegate<void(int)> once = [](int damage) { ... };            equal only to its own copies
//   Delegate<void(int)> late = Bind(this, [this](int damage) { ... });   does nothing once `this` is gone
//
// Once its Object is destroyed, a delegate does nothing and returns a default value.
#pragma once

#include "base/Object.h"

#include <concepts>
#include <cstddef>
#include <type_traits>
#include <utility>

namespace base {

namespace detail {

std::string_view MethodName(std::string_view prettyFunction);

struct Closure {
    virtual ~Closure() = default;
    uint32_t references = 1;
};

template <class F>
struct ClosureOf final : Closure {
    template <class G>
    ClosureOf(Object* owner, G&& f) : owner(owner), call(std::forward<G>(f)) {}
    WeakRef<Object> owner;
    F call;
};

template <auto Method, class Target>
struct Bound {
    Target* target;
};

// The class that declares a method; void for a free function.
template <class Member, class Class>
Class* DeclaringClass(Member Class::*);
void* DeclaringClass(...);
template <auto Method>
using ClassOf = std::remove_pointer_t<decltype(DeclaringClass(Method))>;

template <class F>
struct Owned {
    Object* owner;
    F call;
};

// Lets a caller choose between callbacks with and without arguments.
template <auto Method, class Target, class... Args>
concept TakesArgs = (std::is_void_v<Target> && std::is_invocable_v<decltype(Method), Args...>) ||
                    std::is_invocable_v<decltype(Method), Target*, Args...>;

template <auto Method>
constexpr std::string_view PrettyMethod() {
    return __PRETTY_FUNCTION__;
}

} // namespace detail

template <auto Method, class Target>
detail::Bound<Method, Target> Bind(Target* target) {
    return {target};
}
template <auto Function>
detail::Bound<Function, void> Bind() {
    return {nullptr};
}
template <class F>
requires(!std::is_member_pointer_v<F>) detail::Owned<std::decay_t<F>> Bind(Object* owner, F&& call) {
    return {owner, std::forward<F>(call)};
}

template <class Signature>
class Delegate;

template <class R, class... Args>
class Delegate<R(Args...)> {
    // A method is bound to the class that declares it, so base and derived pointers give equal delegates.
    template <auto Method, class Target>
    using Receiver = std::conditional_t<std::is_void_v<Target>, void, detail::ClassOf<Method>>;

public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    template <auto Method, class Target>
    requires detail::TakesArgs<Method, Target, Args...> Delegate(detail::Bound<Method, Target> bound)
        : ops_(&MethodOps<Method, Receiver<Method, Target>>),
          target_(static_cast<Receiver<Method, Target>*>(const_cast<std::remove_const_t<Target>*>(bound.target))) {
        if constexpr (std::derived_from<Target, Object>) {
            if (!bound.target) ThrowNullReference(TypeName<Target>());
            life_ = bound.target->Watch();
            life_->watchers++;
        }
    }

    template <class F>
    requires std::is_invocable_v<F&, Args...> Delegate(detail::Owned<F> owned)
        : ops_(&ClosureOps<F, true>), target_(new detail::ClosureOf<F>(owned.owner, std::move(owned.call))) {}

    template <class F>
    requires(std::is_invocable_v<std::decay_t<F>&, Args...> && !std::same_as<std::decay_t<F>, Delegate>)
        Delegate(F&& call)
        : ops_(&ClosureOps<std::decay_t<F>, false>),
          target_(new detail::ClosureOf<std::decay_t<F>>(nullptr, std::forward<F>(call))) {}

    Delegate(const Delegate& other) : ops_(other.ops_), target_(other.target_), life_(other.life_) {
        if (life_) life_->watchers++;
        if (ops_ && ops_->isClosure) static_cast<detail::Closure*>(target_)->references++;
    }
    Delegate(Delegate&& other) noexcept
        : ops_(std::exchange(other.ops_, nullptr)),
          target_(std::exchange(other.target_, nullptr)),
          life_(std::exchange(other.life_, nullptr)) {}
    ~Delegate() {
        detail::Unwatch(life_);
        if (ops_ && ops_->isClosure) {
            auto* closure = static_cast<detail::Closure*>(target_);
            if (--closure->references == 0) delete closure;
        }
    }
    Delegate& operator=(Delegate other) noexcept {
        std::swap(ops_, other.ops_);
        std::swap(target_, other.target_);
        std::swap(life_, other.life_);
        return *this;
    }

    R operator()(Args... args) const {
        if (!ops_) [[unlikely]]
            ThrowNullReference("Delegate");
        if (life_ && !life_->object) return R();
        return ops_->call(target_, std::forward<Args>(args)...);
    }

    explicit operator bool() const { return ops_ != nullptr; }
    // Returns false once the bound object or the owner was destroyed.
    bool IsAlive() const { return ops_ && (!life_ || life_->object) && (!ops_->isAlive || ops_->isAlive(target_)); }
    // "OnHit" for a method, "lambda" otherwise.
    std::string_view Name() const { return ops_ ? ops_->name() : std::string_view("none"); }
    // Returns the object of a bound method, or null.
    void* Target() const { return ops_ && !ops_->isClosure ? target_ : nullptr; }

    // The life record distinguishes a destroyed object from a new one at the same address. A delegate bound through a
    // base class that isn't an Object has no life record.
    friend bool operator==(const Delegate& a, const Delegate& b) {
        return a.ops_ == b.ops_ && a.target_ == b.target_ && (a.life_ == b.life_ || !a.life_ || !b.life_);
    }
    friend bool operator==(const Delegate& a, std::nullptr_t) { return !a.ops_; }

private:
    struct Ops {
        R (*call)(void*, Args&&...);
        std::string_view (*name)();
        bool (*isAlive)(void*);
        bool isClosure;
    };

    template <auto Method, class Target>
    static R CallMethod([[maybe_unused]] void* target, Args&&... args) {
        if constexpr (std::is_void_v<Target>)
            return static_cast<R>(Method(std::forward<Args>(args)...));
        else
            return static_cast<R>((static_cast<Target*>(target)->*Method)(std::forward<Args>(args)...));
    }
    template <auto Method>
    static std::string_view NameOfMethod() {
        return detail::MethodName(detail::PrettyMethod<Method>());
    }
    template <auto Method, class Target>
    static constexpr Ops MethodOps = {&CallMethod<Method, Target>, &NameOfMethod<Method>, nullptr, false};

    template <class F>
    static detail::ClosureOf<F>* Open(void* target) {
        return static_cast<detail::ClosureOf<F>*>(static_cast<detail::Closure*>(target));
    }
    template <class F, bool HasOwner>
    static R CallClosure(void* target, Args&&... args) {
        auto* closure = Open<F>(target);
        if (HasOwner && !closure->owner) return R();
        // The callback may drop the last delegate that holds it.
        const Hold hold(closure);
        return static_cast<R>(closure->call(std::forward<Args>(args)...));
    }
    struct Hold {
        explicit Hold(detail::Closure* closure) : closure(closure) { closure->references++; }
        ~Hold() {
            if (--closure->references == 0) delete closure;
        }
        detail::Closure* closure;
    };
    template <class F>
    static bool OwnerIsAlive(void* target) {
        return static_cast<bool>(Open<F>(target)->owner);
    }
    static std::string_view NameOfClosure() { return "lambda"; }
    template <class F, bool HasOwner>
    static constexpr Ops ClosureOps = {&CallClosure<F, HasOwner>, &NameOfClosure, HasOwner ? &OwnerIsAlive<F> : nullptr,
                                       true};

    const Ops* ops_ = nullptr;
    void* target_ = nullptr; // the object, or a Closure
    detail::Life* life_ = nullptr;
};

using Action = Delegate<void()>;

} // namespace base
