// A relic of the endless mode, with its rolled attribute.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace protocol {
struct RelicData;
}

namespace client {

struct RelicData {
    int32_t RelicID = 0;
    int32_t AttrType = 0; // a config::Attribute
    int32_t AttrValue = 0;
    int32_t Level = 0;

    static RelicData From(const protocol::RelicData& relic);
    static std::vector<RelicData> From(const std::vector<protocol::RelicData>& relics);
    std::string ToString() const;
};

} // namespace client
