/*
 * Converts protocol relics to the client's struct, singly or in bulk, and formats one as text.
 */
#include "client/features/heroes/collection/RelicData.h"

#include "base/Text.h"
#include "config/enums/Attribute.h"
#include "protocol/Types.h"

namespace client {

RelicData RelicData::From(const protocol::RelicData& relic) {
    // Filled by position, so this order must follow the struct's fields; all four are int32_t, and
    // a swap would still compile.
    return {relic.Id, relic.AttributeType, relic.AttributeValue, relic.Level};
}

std::vector<RelicData> RelicData::From(const std::vector<protocol::RelicData>& relics) {
    std::vector<RelicData> converted;
    for (const protocol::RelicData& relic : relics) converted.push_back(From(relic));
    return converted;
}

std::string RelicData::ToString() const {
    return base::Format("无尽模式风物卡:ID.{0},AttributeType:{1}({2}),AttributeValue:{3},Level:{4}", RelicID,
                        static_cast<config::Attribute>(AttrType), AttrType, AttrValue, Level);
}

} // namespace client
