/*
 * Lists the element regions and shows the details of the selected one. Opening the window, a time
 * event and a model change lead to RefreshRegions, which refills the list and ends in
 * SelectRegion; a tap on a region or the command to return to one goes to SelectRegion directly.
 * SelectRegion alone moves the list selection, the page, the title and the info panel, which keeps
 * them in step.
 */
#include "client/features/adventure/challenge/views/ElementRegionMainView.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/challenge/ChallengeEvents.h"
#include "client/features/adventure/challenge/views/ElementRegionItems.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/ElementRegionController.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/records/ElementRegionDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(ElementRegionMainView, UICMD::StartFightSuccess, UICMD::ElementRegionTimeEvent, UICMD::Back2ElementRegion)

void ElementRegionMainView::Show() {
    UIManager::Instance().Show<ElementRegionMainView>();
}

void ElementRegionMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ZoneElementRegion::UI_ElementRegionMain>();
    main_->m_BtnClose->OnClick().Set(Bind<&ElementRegionMainView::CloseSelf>(this));
}

void ElementRegionMainView::OnShow() {
    RefreshTopBar();
    RefreshRegions();
}

void ElementRegionMainView::OnResume() {
    RefreshTopBar();
}

void ElementRegionMainView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::StartFightSuccess) {
        CloseSelf();
    } else if (cmd.Cmd == UICMD::ElementRegionTimeEvent) {
        // The time event may mean that the entrance has closed; the window then goes away instead
        // of redrawing.
        if (!ElementRegionController::IsElementRegionEntranceActive()) return CloseSelf();
        RefreshTopBar();
        RefreshRegions();
    } else if (cmd.Cmd == UICMD::Back2ElementRegion) {
        // The command names a level, so its region is looked up first. A level that belongs to no
        // region leaves the selection alone.
        if (const auto region = ElementRegionController::FindRegionOfLevel(cmd.Arg(UICMD::Back2ElementRegion)))
            SelectRegion(region->ID);
    }
}

void ElementRegionMainView::OnModelChangedEvent(const ModelEventArgs& args) {
    if (args.EventID == ModelEvent::OnElementRegionModelChanged) RefreshRegions();
}

void ElementRegionMainView::RefreshTopBar() {
    TopBar()->InitAsToken({config::Token::Energy});
    TopBar()->RefreshView();
}

void ElementRegionMainView::RefreshRegions() {
    using ui::ZoneElementRegion::UI_BtnElementRegionItem;
    const auto fill = [this](UI_BtnElementRegionItem& button, const config::ElementRegionDefine& region) {
        const std::string icon = UiFormatExtension::IconUrl(region.RegionIcon);
        button.m_LoaderIcon_s->SetUrl(icon);
        button.m_LoaderIcon_l->SetUrl(icon);
        button.m_TxtName1->SetText(LocalizedStr(region.RegionText));
        // Pages count from 0 and are taken as the ID less one: region 3 gets page 2.
        button.m_CtrlType->TrySetSelectedIndex(region.ID - 1);
        // The tap comes after this fill has returned, so the handler copies the ID instead of
        // holding the reference.
        button.OnClick().Set(Bind(this, [this, id = region.ID] { SelectRegion(id); }));
    };
    const auto regions = ElementRegionController::Configs();
    FillList<UI_BtnElementRegionItem>(main_->m_ListElementRegionItem, regions, fill);
    // 0 means that no region has been chosen yet. If there are no regions it stays 0, and
    // SelectRegion then matches nothing.
    if (curElementRegionID_ == 0 && !regions.empty()) curElementRegionID_ = regions[0].ID;
    SelectRegion(curElementRegionID_);
}

void ElementRegionMainView::SelectRegion(int32_t elementRegionID) {
    const auto regions = ElementRegionController::Configs();
    // An ID without a config changes nothing, not even the remembered one. The row is the position
    // in the configs while the page follows the ID: region 3 at the front of the configs selects
    // row 0 and page 2.
    for (int i = 0; i < std::ssize(regions); i++) {
        if (regions[static_cast<size_t>(i)].ID != elementRegionID) continue;
        curElementRegionID_ = elementRegionID;
        main_->m_CtrlType->TrySetSelectedIndex(elementRegionID - 1);
        main_->m_ListElementRegionItem->SetSelectedIndex(i);
        main_->m_ElementRegionInfo->Refresh(elementRegionID);
        main_->m_TxtTitle->SetText(LocalizedStr(regions[static_cast<size_t>(i)].NameText));
    }
}

} // namespace client
