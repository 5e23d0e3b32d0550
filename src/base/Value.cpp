#include "base/Value.h"

#include "base/Text.h"

namespace base {

std::string Value::Text() const {
    return TextOf(*this);
}

FormatArg Value::Arg() const {
    return ops_ ? ops_->arg(Data()) : FormatArg();
}

std::string Value::TypeText() const {
    if (!ops_) return "null";
    if (const Object* object = AsObject<Object>()) return TypeName(typeid(*object));
    return TypeName(*ops_->type);
}

void Value::ThrowCast(std::string_view to) const {
    throw InvalidCastException("a value of type " + TypeText() + " was read as " + std::string(to));
}

} // namespace base
