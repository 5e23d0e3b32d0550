/*
 * Shows what one reward for many draws may contain, taken from the current points race group and
 * not from the draw shop. Show hands over the reward's index as parameter 0, and OnShow uses it to
 * find the jackpot whose possible drops are listed.
 */
#include "client/features/shop/drawshop/views/DrawTimesRewardView.h"

#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/items/stuff/JackpotController.h"
#include "client/features/shop/drawshop/views/ShopDrawParts.h"
#include "client/ui/common/IconLookup.h"
#include "config/GameDefEnumExtension.h"
#include "config/records/RacingTrophyGroupsDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(DrawTimesRewardView)

void DrawTimesRewardView::Show(int32_t idx) {
    UIManager::Instance().Show<DrawTimesRewardView>(idx);
}

void DrawTimesRewardView::OnShow() {
    const auto group = PointsRaceController::Instance().GetCurGroupDefine();
    if (!group) return CloseSelf();
    const auto main = ContentPanel()->As<ui::ShopDraw::UI_DrawTimesReward>();
    main->m_LoaderRankIcon->SetUrl(GetIconUrl(config::GameDefEnumExtension::MiniIcon(group->GroupType)));
    main->m_TxtGroupName->SetText(DisplayTextOf(group->GroupType));
    main->m_TxtClassName->SetText(DisplayTextOf(group->GroupClass));
    // The index counts from 0, like the buttons of the reward bar that open this window.
    const int32_t jackpotID = group->DrawTimesJackpotID.Get(Param<int32_t>(0));
    // These drops have no reward level, so 0 is passed, which RefreshView turns into the first
    // page.
    main->m_listGoodsType->RefreshView(JackpotController::Instance().GetShowDropStuffProtoList(jackpotID), 0, 1);
}

} // namespace client
