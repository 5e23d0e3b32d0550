// A localised text: a row of the table Localization and its format arguments.
#pragma once

#include "config/List.h"
#include "config/Text.h"

namespace base {
struct FieldInfo;
}

namespace config {

struct I18n {
    int32_t ID = 0; // 0: no text
    List<Text> Params;

    static std::span<const base::FieldInfo> DescribeFields();
};

} // namespace config
