// A context owns the whole state of one battle core, so several battles can run side by side and a finished one leaks
// nothing. State that would otherwise be static is local to the current context:
//
//   int& frame = Context::Local<GameTimeState>().frameCount;
//
// A thread uses the context that a Context::Scope made current, or the client's context outside any scope.
#pragma once

#include "base/Object.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

namespace base {

class ContextObject;

class Context {
public:
    Context();
    ~Context();
    Context(const Context&) = delete;
    Context& operator=(const Context&) = delete;

    static Context& Current() { return current_ ? *current_ : Client(); }
    // Lives as long as the process; owns the client's managers and controllers.
    static Context& Client();

    // Makes a context current on this thread until the scope ends.
    class Scope {
    public:
        explicit Scope(Context& context) : before_(current_) { current_ = &context; }
        ~Scope() { current_ = before_; }
        Scope(const Scope&) = delete;
        Scope& operator=(const Scope&) = delete;

    private:
        Context* before_;
    };

    // The context's T, created on first use. Locals are destroyed with the context, in reverse order of creation.
    template <class T>
    static T& Local() {
        return Current().Get<T>();
    }
    template <class T>
    T& Get() {
        const size_t slot = Slot<T>();
        if (slot < slots_.size() && slots_[slot]) [[likely]]
            return *static_cast<T*>(slots_[slot]);
        return *static_cast<T*>(Fill(slot, new T(), [](void* value) { delete static_cast<T*>(value); }));
    }

    // Returns the next id of this context, starting at 1.
    int64_t NextId() { return ++lastId_; }

    // The logic frame that log lines begin with.
    int32_t frameCount = 0;

private:
    friend class ContextObject;

    template <class T>
    static size_t Slot() {
        static const size_t slot = NewSlot();
        return slot;
    }
    static size_t NewSlot();
    void* Fill(size_t slot, void* value, void (*destroy)(void*));

    struct Made {
        size_t slot;
        void (*destroy)(void*);
    };

    static thread_local constinit Context* current_;
    std::vector<void*> slots_;
    std::vector<Made> made_;
    int64_t lastId_ = 0;
    ContextObject* objects_ = nullptr;
    bool ending_ = false;
    std::vector<void*> memory_; // memory of objects destroyed while the context ends
};

// An object of a battle. It stays readable while it is referenced, and is freed with its context at the latest, even if
// it is part of a reference cycle.
class ContextObject : public Object {
public:
    ~ContextObject() override;
    Context& OwningContext() const { return *context_; }

    static void* operator new(size_t size);
    static void operator delete(void* memory);

protected:
    ContextObject();

private:
    friend class Context;

    Context* context_;
    ContextObject* previous_ = nullptr;
    ContextObject* next_ = nullptr;
};

} // namespace base
