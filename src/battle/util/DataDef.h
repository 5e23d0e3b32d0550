// An entry of a weighted random draw.
#pragma once

#include "base/Text.h"
#include "battle/Names.h"

#include <cstdint>
#include <string>

namespace battle {

template <class T>
struct DataDef {
    T DataContent{};
    int32_t Weight = 0;
    int32_t Section = 0; // cumulative weight including this entry
};

template <class T>
std::string ToText(const DataDef<T>& one) {
    return Format("weight:{0} object:{1}", one.Weight, one.DataContent);
}

} // namespace battle
