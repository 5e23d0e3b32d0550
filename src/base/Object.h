// Reference-counted objects, with strong and weak references to them.
//
//   Ref<Creature> target = Make<Creature>(...);   keeps the object alive
//   WeakRef<Creature> last = target;              becomes null when the object is destroyed
//   Part<Body> body(this, Make<Body>());          shares its owner's lifetime: a reference to either keeps both alive
//
// Members hold Ref or WeakRef; parameters are plain pointers. Reading through a null Ref throws
// NullReferenceException instead of ending the process. Counts are not atomic: an object belongs to one thread at a
// time.
#pragma once

#include "base/Exceptions.h"
#include "base/TypeName.h"

#include <compare>
#include <concepts>
#include <cstdint>
#include <functional>
#include <type_traits>
#include <utility>

namespace base {

class Object;

namespace detail {
// The control block of weak references and delegates. It outlives its object while any of them exists.
struct Life {
    Object* object;
    uint32_t watchers = 0;
};
inline void Unwatch(Life* life) {
    if (life && --life->watchers == 0 && !life->object) delete life;
}
// Throws a NullReferenceException. Takes PrettyType, so that only the exception costs the work for a readable name.
[[noreturn]] void ThrowNullOf(std::string_view prettyType);
} // namespace detail

class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    void AddReference() const {
        references_++;
        if (whole_) whole_->references_++;
    }
    void RemoveReference() const {
        const Object* const whole = whole_;
        if (--references_ == 0) Expire();
        if (whole) whole->RemoveReference();
    }
    uint32_t ReferenceCount() const { return references_; }
    detail::Life* Watch() const;

    // The text for logs: the class name, unless overridden.
    virtual std::string ToString() const;

protected:
    Object() = default;
    // Clears weak references and bound delegates now; strong references keep the object alive.
    void EndWeakReferences() const;

private:
    friend class ContextObject;
    template <class T>
    friend class Part;
    void Expire() const;
    void EndLife() const;
    void BecomePartOf(const Object* owner);

    mutable uint32_t references_ = 1; // starts with the reference that Make returns
    mutable detail::Life* life_ = nullptr;
    const Object* whole_ = nullptr; // the owner of a Part; it also counts the references to its parts
};

// A copyable object, for records. The copy has its own reference count.
class CopyableObject : public Object {
protected:
    CopyableObject() = default;
    CopyableObject(const CopyableObject&) : Object() {}
    CopyableObject& operator=(const CopyableObject&) { return *this; }
};

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(object) { Add(); }
    Ref(const Ref& other) : object_(other.object_) { Add(); }
    Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <std::derived_from<T> U>
    Ref(const Ref<U>& other) : object_(other.Get()) {
        Add();
    }
    template <std::derived_from<T> U>
    Ref(Ref<U>&& other) noexcept : object_(other.Release()) {}
    ~Ref() { Remove(object_); }

    Ref& operator=(const Ref& other) { return *this = Ref(other); }
    Ref& operator=(Ref&& other) noexcept {
        Remove(std::exchange(object_, std::exchange(other.object_, nullptr)));
        return *this;
    }

    T* Get() const { return object_; }
    T* operator->() const { return Checked(); }
    T& operator*() const { return *Checked(); }
    explicit operator bool() const& { return object_ != nullptr; }
    explicit operator bool() && { return object_ != nullptr; }
    // Not for temporaries: the pointer would dangle.
    operator T*() const& { return object_; }
    operator T*() && = delete;

    // Takes over a reference without changing the count.
    static Ref Adopt(T* object) {
        Ref ref;
        ref.object_ = object;
        return ref;
    }
    [[nodiscard]] T* Release() { return std::exchange(object_, nullptr); }

    friend bool operator==(const Ref& a, const Ref& b) { return a.object_ == b.object_; }
    template <std::convertible_to<const T*> Pointer>
    requires std::is_pointer_v<Pointer>
    friend bool operator==(const Ref& a, Pointer b) { return a.object_ == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a.object_; }

private:
    T* Checked() const {
        if (!object_) [[unlikely]]
            detail::ThrowNullOf(detail::PrettyType<T>());
        return object_;
    }
    void Add() const {
        if (object_) object_->AddReference();
    }
    static void Remove(T* object) {
        if (object) object->RemoveReference();
    }

    T* object_ = nullptr;
};

// The only way to create a reference-counted object.
template <class T, class... Args>
Ref<T> Make(Args&&... args) {
    return Ref<T>::Adopt(new T(std::forward<Args>(args)...));
}

template <class T, class U>
Ref<T> Cast(const Ref<U>& other) {
    return Ref<T>(dynamic_cast<T*>(other.Get()));
}

template <class T>
class WeakRef {
public:
    WeakRef() = default;
    WeakRef(std::nullptr_t) {}
    WeakRef(T* object) : life_(object ? object->Watch() : nullptr), object_(object) { Add(); }
    template <std::derived_from<T> U>
    WeakRef(const Ref<U>& object) : WeakRef(static_cast<T*>(object.Get())) {}
    WeakRef(const WeakRef& other) : life_(other.life_), object_(other.object_) { Add(); }
    WeakRef(WeakRef&& other) noexcept : life_(std::exchange(other.life_, nullptr)), object_(other.object_) {}
    ~WeakRef() { detail::Unwatch(life_); }

    WeakRef& operator=(WeakRef other) noexcept {
        std::swap(life_, other.life_);
        std::swap(object_, other.object_);
        return *this;
    }

    T* Get() const { return life_ && life_->object ? object_ : nullptr; }
    T* operator->() const {
        T* object = Get();
        if (!object) [[unlikely]]
            detail::ThrowNullOf(detail::PrettyType<T>());
        return object;
    }
    Ref<T> Lock() const { return Ref<T>(Get()); }
    explicit operator bool() const { return Get() != nullptr; }
    friend bool operator==(const WeakRef& a, const WeakRef& b) { return a.Get() == b.Get(); }
    friend bool operator==(const WeakRef& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const WeakRef& a, std::nullptr_t) { return !a.Get(); }

private:
    void Add() const {
        if (life_) life_->watchers++;
    }

    detail::Life* life_ = nullptr;
    T* object_ = nullptr;
};

// An object that belongs to an owner and shares its lifetime. A reference to the part keeps the owner alive, so the
// owner and its parts may refer to each other by plain pointers. A part that is released early stays alive while it is
// referenced.
template <class T>
class Part {
public:
    Part() = default;
    Part(const Object* owner, Ref<T> object) : object_(object.Release()) { object_->BecomePartOf(owner); }
    template <std::derived_from<T> U>
    Part(Part<U>&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    Part(Part&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    Part& operator=(Part&& other) noexcept {
        GiveUp(std::exchange(object_, std::exchange(other.object_, nullptr)));
        return *this;
    }
    ~Part() { GiveUp(object_); }

    T* Get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    operator T*() const& { return object_; }
    explicit operator bool() const { return object_ != nullptr; }

private:
    template <class U>
    friend class Part;
    static void GiveUp(T* object) {
        if (object && --object->references_ == 0) object->Expire();
    }

    T* object_ = nullptr;
};

// A nullable plain pointer, returned by look-ups. Dereferencing null throws instead of crashing.
template <class T>
class Maybe {
public:
    Maybe() = default;
    Maybe(std::nullptr_t) {}
    Maybe(T* object) : object_(object) {}
    Maybe(const Ref<T>& object) : object_(object.Get()) {}
    Maybe(Ref<T>&& object) = delete; // the pointer would dangle

    T* Get() const { return object_; }
    T* operator->() const { return Checked(); }
    T& operator*() const { return *Checked(); }
    operator T*() const { return object_; }

private:
    T* Checked() const {
        if (!object_) [[unlikely]]
            detail::ThrowNullOf(detail::PrettyType<T>());
        return object_;
    }

    T* object_ = nullptr;
};

} // namespace base

template <class T>
struct std::hash<base::Ref<T>> {
    size_t operator()(const base::Ref<T>& ref) const { return std::hash<T*>()(ref.Get()); }
};
