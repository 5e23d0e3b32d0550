// One attribute of a hero, before and after the effects that are being shown.
#pragma once

#include "base/Object.h"
#include "config/enums/Attribute.h"
#include "config/enums/AttributeSort.h"

#include <string>
#include <vector>

namespace config {
struct AttributeDefaultValueDefine;
}

namespace client {

struct PlayerPropertyData {
    config::Attribute Type{};
    float Value = 0;        // with the effects
    float DefaultValue = 0; // without them

    base::Maybe<const config::AttributeDefaultValueDefine> DefaultValueDefine() const;
    config::AttributeSort GetAttributeSort() const;

    // Value and DefaultValue as they are shown: inverted where the attribute's row says so, and cut to a few digits.
    float AttributeShowNum() const;
    float ExAttributeShowNum() const;
    std::string AttrString() const;
    std::string ExAttrString() const;
    std::string ToString() const { return AttrString(); }
    friend bool operator==(const PlayerPropertyData&, const PlayerPropertyData&) = default;
};

// The attributes of one display group.
struct PropertyGroupInfoData {
    config::AttributeSort SortType{};
    std::vector<PlayerPropertyData> PlayerProperties;
};

} // namespace client
