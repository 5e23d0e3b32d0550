#include "client/features/giftbags/views/FirstChargePreview.h"

#include "base/NotBuilt.h"
#include "client/features/cells/CellParts.h"
#include "client/features/cells/GeneralStuffShow.h"

namespace client {

void ShowFirstChargePreview(ui::Controller& isShown, ui::List* rewards) {
    // The days' rewards in order, if the data's ShopCommodityID is 0 and no day is claimed.
    const StuffData::Stuffs all = NotBuilt("GiftBagFirstChargeController.FirstChargeData");
    SelectPage(&isShown, !all.empty());
    GeneralStuffShow::FillRewards(rewards, all);
}

} // namespace client
