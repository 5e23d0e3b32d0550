// The list of commands that the console offers, read from Configs/GMBattle.asset.
#pragma once

#include "base/TypeInfo.h"

#include <string>
#include <vector>

namespace client {

struct GMDescription {
    std::string instruction; // its name
    std::string desc;
    std::string template_; // what a tap puts into the input

    static std::span<const base::FieldInfo> DescribeFields() {
        using Self = GMDescription;
        static const base::FieldInfo fields[] = {BASE_FIELD(instruction) BASE_FIELD(desc){
            "template", &base::TypeOf<std::string>, __builtin_offsetof(Self, template_)}};
        return fields;
    }
};

struct GMInstructionConfig {
    std::vector<GMDescription> Descriptions;
    BASE_RECORD(GMInstructionConfig, Descriptions)
};

} // namespace client
