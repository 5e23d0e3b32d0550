// The groups of attributes that the battle inspector offers, read from Configs/AttributeDebugConfig.asset.
#pragma once

#include "base/TypeInfo.h"
#include "client/utility/ScriptableSingleton.h"
#include "config/enums/Attribute.h"

#include <string>
#include <vector>

namespace client {

struct AttributeSortDebugData {
    std::string SortName;
    std::vector<config::Attribute> Attributes;
    BASE_RECORD(AttributeSortDebugData, SortName, Attributes)
};

struct AttributeDebugConfig : ScriptableSingleton<AttributeDebugConfig> {
    static constexpr ScriptableAttribute Scriptable{"AttributeDebugConfig", true};

    std::vector<AttributeSortDebugData> SortDebugData;
    BASE_RECORD(AttributeDebugConfig, SortDebugData)
};

} // namespace client
