/*
 * Opens the window that explains a draw, and fills it from the two parameters given to Show.
 * OnShow reads them back by position and type, so both functions must agree on activity first,
 * prizes second.
 */
#include "client/features/daily/activities/views/DrawInfoView.h"

#include "base/Text.h"
#include "client/features/items/cells/CellParts.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/ActivityCollectionDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/ActivityView.h"

namespace client {

VIEW(DrawInfoView)

using ui::ActivityView::UI_DrawInfoItem;

void DrawInfoView::Show(Activity& activity, std::vector<Prize> prizes) {
    UIManager::Instance().Show<DrawInfoView>(Ref<Activity>(&activity), std::move(prizes));
}

// The tabs change the page by themselves.
void DrawInfoView::OnShow() {
    enum Page { Chances, Overview };
    const auto main = ContentPanel()->As<ui::ActivityView::UI_DrawInfoWnd>();
    // Each tab button gets its own page number, which has to match the page order of the window's
    // m_CtrlType.
    SelectPage(main->m_BtnChance->m_CtrlType, Chances);
    SelectPage(main->m_BtnOverview->m_CtrlType, Overview);
    main->m_CtrlType->SetSelectedIndex(Overview);
    if (const auto activity = Param<Ref<Activity>>(0))
        UiToolkitExtension::Set(main->m_TxtOverview, LocalizedStr(activity->Define.DecText));
    const auto prizes = Param<std::vector<Prize>>(1);
    FillList<UI_DrawInfoItem>(main->m_ListReward, prizes, [](UI_DrawInfoItem& row, const Prize& prize, int index) {
        // Alternates between two row looks: rows 0, 2, 4 take page 0, and rows 1, 3, 5 take page
        // 1.
        SelectPage(row.m_CtrlState, index % 2);
        UiToolkitExtension::RefreshValues(row.m_TxtName, {{"name", prize.Stuff->Name()}, {"num", prize.Stuff->Num}});
        // Probability is a share of 1, so 0.25 is shown as 25%.
        UiToolkitExtension::Set(row.m_TxtProbability, Format("{0}%", prize.Probability * 100));
    });
}

} // namespace client
