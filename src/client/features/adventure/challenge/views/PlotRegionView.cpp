/*
 * Shows the story heroes and the regions of the selected one. The selection is kept in
 * PlotRegionController, not in the window: OnShow supplies a default, a tap on a hero changes it,
 * and both end in Refresh, which redraws the hero list and the regions from it.
 */
#include "client/features/adventure/challenge/views/PlotRegionView.h"

#include "client/features/adventure/challenge/views/PlotRegionItems.h"
#include "client/ui/common/FillList.h"
#include "config/records/RegionPlotDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Package.h"

namespace client {

VIEW(PlotRegionView)

void PlotRegionView::Show() {
    UIManager::Instance().Show<PlotRegionView>();
}

void PlotRegionView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ZonePlotLevel::UI_PlotRegionWnd>();
    main_->m_BtnClose->OnClick().Set(Bind<&PlotRegionView::CloseSelf>(this));
    main_->m_ListPlot->OnClickItem().Set(Bind<&PlotRegionView::OnHeroClicked>(this));
}

void PlotRegionView::OnShow() {
    PlotRegionController& plots = PlotRegionController::Instance();
    const std::vector<int32_t> heroIDs = plots.GetAllHeroIDs();
    // An ID of 0 means that no hero is selected yet. An earlier choice is kept, and with no heroes
    // at all the ID stays 0.
    if (plots.SelectedHeroID() == 0 && !heroIDs.empty()) plots.SetSelectedHeroID(heroIDs[0]);
    Refresh();
}

void PlotRegionView::Refresh() {
    const PlotRegionController& plots = PlotRegionController::Instance();
    const int32_t selected = plots.SelectedHeroID();
    // A virtual list can fill cells later, while it scrolls, so the lambda holds its own copy of
    // the selected ID.
    FillVirtualList<ui::ZonePlotLevel::UI_PlotItem>(
        main_->m_ListPlot, plots.GetAllHeroIDs(),
        [selected](ui::ZonePlotLevel::UI_PlotItem& item, int32_t heroID) { item.Refresh(heroID, heroID == selected); });
    FillRegions(selected);
}

void PlotRegionView::FillRegions(int32_t heroID) {
    using namespace ui::ZonePlotLevel;
    ui::List& list = *main_->m_ListRegion;
    // Without this the new regions would be added below those of the hero shown before.
    list.RemoveChildrenToPool();
    for (const config::RegionPlotDefine* region : PlotRegionController::Instance().GetRegionPlotsByHeroID(heroID)) {
        // Open and locked regions use different cell resources, so the state has to be known
        // before the cell is taken from the pool.
        const bool isOpen = GateOfSideRegion(*region).IsOpen();
        const auto item = list.AddItemFromPool(
            ui::Package::ItemUrl("ZonePlotLevel", isOpen ? "RegionItemUnLocked" : "RegionItemLocked"));
        // The cell's class follows from the resource chosen above, so one of the two casts gives
        // null and only the matching Refresh runs.
        if (const auto unlocked = item->As<UI_RegionItemUnLocked>()) unlocked->Refresh(*region);
        if (const auto locked = item->As<UI_RegionItemLocked>()) locked->Refresh(*region);
    }
}

void PlotRegionView::OnHeroClicked(ui::EventContext& context) {
    const auto item = context.Data<ui::ZonePlotLevel::UI_PlotItem>();
    // If the hero's gate doesn't let the tap pass, the selection and the regions stay as they
    // were.
    if (!item || !item->Gate().TryPass()) return;
    PlotRegionController::Instance().SetSelectedHeroID(item->HeroID);
    Refresh();
}

} // namespace client
