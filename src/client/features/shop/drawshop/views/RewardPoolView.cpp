/*
 * Lists the preview rewards of the current shop, one row for each level that has some. OnShow
 * filters and reverses the levels, fills the rows, and takes title and description from the shop's
 * definition.
 */
#include "client/features/shop/drawshop/views/RewardPoolView.h"

#include "client/features/shop/drawshop/views/ShopDrawParts.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/ShopDrawDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>

namespace client {

VIEW(RewardPoolView)

void RewardPoolView::Show() {
    UIManager::Instance().Show<RewardPoolView>();
}

void RewardPoolView::OnShow() {
    const auto current = ShopDrawController::Instance().CurrentShop();
    if (!current || !current->ShopDrawData) return CloseSelf();
    const ShopDrawData& shop = *current->ShopDrawData;
    // A copy, because the next two steps remove and reorder entries, and the shop's own list must
    // stay as it is for the next opening.
    std::vector<ShopDrawData::PreviewData> levels = shop.PreviewRewardsData;
    std::erase_if(levels, [](const auto& level) { return level.Rewards.empty(); });
    // The stored order is ascending: levels 1, 3 and 6 become the rows 6, 3, 1.
    std::ranges::reverse(levels);

    const auto main = ContentPanel()->As<ui::ShopDraw::UI_RewardPoolWnd>();
    using Row = ui::ShopDraw::UI_ListGoodsType;
    FillList<Row>(main->m_ListGoodsTypeLine, levels, [](Row& row, const ShopDrawData::PreviewData& level) {
        row.RefreshView(level.Rewards, level.RewardLevel, 0);
    });
    UiToolkitExtension::RefreshValue(main->m_TextDescription, "text", LocalizedStr(shop.Define.ShowDesc));
    UiToolkitExtension::RefreshValue(main->m_TextTitle, "text", LocalizedStr(shop.Define.ShowName));
}

} // namespace client
