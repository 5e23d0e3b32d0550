#include "base/Object.h"

namespace base {

namespace {
// Prevents a second deletion when references are taken and released during destruction.
constexpr uint32_t Expiring = 1u << 30;
} // namespace

void detail::ThrowNullOf(std::string_view prettyType) {
    ThrowNullReference(ShortName(CutTypeName(prettyType)));
}

Object::~Object() {
    EndLife();
}

detail::Life* Object::Watch() const {
    if (!life_) life_ = new detail::Life{const_cast<Object*>(this)};
    return life_;
}

void Object::Expire() const {
    references_ = Expiring;
    // The life record is kept during the destructors, which may still unsubscribe delegates bound to this object.
    if (life_) EndWeakReferences();
    delete this;
}

void Object::EndWeakReferences() const {
    detail::Life* life = Watch();
    if (!life->object) return;
    life->object = nullptr;
    life->watchers++; // keeps the record, so that later weak references to this object are null too
}

// The owner's own reference to the part isn't counted on the owner.
void Object::BecomePartOf(const Object* owner) {
    whole_ = owner->whole_ ? owner->whole_ : owner;
    whole_->references_ += references_ - 1;
}

std::string Object::ToString() const {
    return TypeName(typeid(*this));
}

void Object::EndLife() const {
    if (!life_) return;
    if (!life_->object) {
        detail::Unwatch(life_);
        life_ = nullptr;
        return;
    }
    life_->object = nullptr;
    if (life_->watchers == 0) delete life_;
    life_ = nullptr;
}

} // namespace base
