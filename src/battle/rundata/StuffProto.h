// An amount of one item.
#pragma once

#include "base/TypeInfo.h"
#include "base/math/FP.h"
#include "battle/Names.h"
#include "config/enums/GoodsType.h"
#include "config/enums/Quality.h"

#include <string>
#include <vector>

namespace battle {

struct StuffProto {
    int64_t UID = 0;
    GoodsType Type = GoodsType::Token;
    int32_t ID = 0; // for tokens: the Token
    FP Num;
    config::Quality Quality{};
    bool operator==(const StuffProto&) const = default;
    BASE_RECORD(StuffProto, UID, Type, ID, Num, Quality)
};
// For logs: "{Type:Token ID:100 Num:3},{...}"
std::string GoodsListToString(const std::vector<StuffProto>& goodsList);

} // namespace battle
