#include "client/features/heroes/weapons/WeaponAttr.h"

#include "base/Text.h"
#include "battle/config/ConfigData.h"
#include "config/records/AttributeDefaultValueDefine.h"

#include <cmath>

namespace client {

namespace {

bool IsShownAsWholeNumber(config::Attribute attribute) {
    using enum config::Attribute;
    return attribute == MaxHP || attribute == Attack || attribute == Armor;
}

} // namespace

base::Maybe<const config::AttributeDefaultValueDefine> WeaponAttr::DefaultValueDefine() const {
    return battle::ConfigData().GetAttributeDefaultValueByType(Attribute);
}

float WeaponAttr::AttributeShowNum() const {
    const auto display = DefaultValueDefine();
    const float value = display && display->ValueShowType != 0 ? -AttributeNum : AttributeNum;
    if (IsShownAsWholeNumber(Attribute)) return std::trunc(value);
    return display && display->IsPercentage ? value : std::trunc(value * 10) / 10;
}

std::string WeaponAttr::AttrString() const {
    const auto display = DefaultValueDefine();
    const float value = AttributeShowNum();
    const bool isWhole = IsShownAsWholeNumber(Attribute);
    if (!display || !display->IsPercentage) return base::Format(isWhole ? "{0:F0}" : "{0:F1}", value);
    return isWhole ? base::Format("{0:P0}", value) : base::Format("{0:0.0}%", value * 100);
}

} // namespace client
