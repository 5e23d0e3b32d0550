#include "base/Context.h"

#include <atomic>
#include <new>

namespace base {

thread_local constinit Context* Context::current_ = nullptr;

namespace {
// The context whose objects are being destroyed on this thread.
thread_local constinit std::vector<void*>* endingMemory = nullptr;
} // namespace

Context::Context() = default;

Context::~Context() {
    const Scope scope(*this);
    ending_ = true;
    while (!made_.empty()) {
        const Made last = made_.back();
        made_.pop_back();
        // The object stays accessible while its destructor runs, like a singleton during its uninitialise hook.
        last.destroy(slots_[last.slot]);
        slots_[last.slot] = nullptr;
    }

    // The remaining objects are in reference cycles. Their destructors may release references to objects that have
    // already been destroyed, so all memory is freed at the end, and an extra reference prevents double deletion.
    std::vector<void*>* const before = endingMemory;
    endingMemory = &memory_;
    for (ContextObject* object = objects_; object; object = object->next_) {
        object->AddReference();
        // Otherwise destructors could access half-destroyed objects through weak references and delegates.
        object->EndWeakReferences();
    }
    while (objects_) delete objects_;
    endingMemory = before;
    for (void* memory : memory_) ::operator delete(memory);
}

Context& Context::Client() {
    static Context* const client = new Context(); // never destroyed: threads may outlive main
    return *client;
}

size_t Context::NewSlot() {
    static std::atomic<size_t> count = 0;
    return count++;
}

void* Context::Fill(size_t slot, void* value, void (*destroy)(void*)) {
    if (slot >= slots_.size()) slots_.resize(slot + 1);
    slots_[slot] = value;
    made_.push_back({slot, destroy});
    return value;
}

ContextObject::ContextObject() : context_(&Context::Current()) {
    next_ = context_->objects_;
    if (next_) next_->previous_ = this;
    context_->objects_ = this;
}

ContextObject::~ContextObject() {
    (previous_ ? previous_->next_ : context_->objects_) = next_;
    if (next_) next_->previous_ = previous_;
}

void* ContextObject::operator new(size_t size) {
    return ::operator new(size);
}

void ContextObject::operator delete(void* memory) {
    if (endingMemory) {
        endingMemory->push_back(memory);
        return;
    }
    ::operator delete(memory);
}

} // namespace base
