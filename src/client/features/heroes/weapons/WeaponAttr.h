// One displayed attribute of a weapon.
#pragma once

#include "base/Object.h"
#include "config/enums/Attribute.h"

#include <string>

namespace config {
struct AttributeDefaultValueDefine;
}

namespace client {

struct WeaponAttr {
    config::Attribute Attribute{};
    float AttributeNum = 0;

    std::string AttributeName() const { return base::EnumName(Attribute); }
    base::Maybe<const config::AttributeDefaultValueDefine> DefaultValueDefine() const;
    // Cut, not rounded, to the digits that are shown.
    float AttributeShowNum() const;
    // "123", "4.5" or "12.3%"
    std::string AttrString() const;
};

} // namespace client
