#include "client/features/shop/giftbags/views/FirstChargePreview.h"

#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/shop/firstcharge/GiftBagFirstChargeController.h"
#include "config/records/GiftBagFirstChargeDefine.h"

#include <algorithm>

namespace client {

void ShowFirstChargePreview(ui::Controller& isShown, ui::List* rewards) {
    const GiftBagFirstChargeData& data = GiftBagFirstChargeController::Instance().FirstChargeData();
    const bool isStillToCome =
        GiftBagFirstChargeController::Define().ShopCommodityID == 0 && std::ranges::count(data.RewardStates, true) == 0;
    StuffData::Stuffs all;
    for (int32_t day = 0; isStillToCome && day < GiftBagFirstChargeData::Days; day++)
        std::ranges::copy(GiftBagFirstChargeData::RewardOfDay(day), std::back_inserter(all));
    SelectPage(&isShown, !all.empty());
    GeneralStuffShow::FillRewards(rewards, all);
}

} // namespace client
