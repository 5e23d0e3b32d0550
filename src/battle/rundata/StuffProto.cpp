/*
 * Joins goods in list order, separated by commas. An empty list gives an empty text; UID and
 * Quality are left out.
 */
#include "battle/rundata/StuffProto.h"

#include "base/Text.h"

namespace battle {

std::string GoodsListToString(const std::vector<StuffProto>& goodsList) {
    std::string text;
    for (const StuffProto& goods : goodsList) {
        if (!text.empty()) text += ",";
        text += "{" + Format("Type:{0} ID:{1} Num:{2}", goods.Type, goods.ID, goods.Num) + "}";
    }
    return text;
}

} // namespace battle
