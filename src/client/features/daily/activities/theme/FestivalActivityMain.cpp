#include "client/features/daily/activities/theme/FestivalActivityMain.h"

#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/theme/ThemeActivityController.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Root.h"
#include "ui/ActivityView.h"

#include <algorithm>

namespace client {

VIEW(FestivalActivityMain, UICMD::RefreshActivity, UICMD::RefreshActivityMainViewRedPointState)

using ui::ActivityView::UI_ActivityLabel;

void FestivalActivityMain::Show(int32_t festivalID, Action onClose) {
    UIManager::Instance().Show<FestivalActivityMain>(festivalID, std::move(onClose));
}

void FestivalActivityMain::OnBind(ui::Component& pane) {
    ActivityHostView::OnBind(pane);
    main_ = pane.As<ui::ActivityView::UI_FestivalActivityMain>();
    main_->m_BtnClose->OnClick().Set(Bind<&FestivalActivityMain::CloseSelf>(this));
}

void FestivalActivityMain::OnShow() {
    ActivityHostView::OnShow();
    festivalID_ = Param<int32_t>(0);
    TryGetParam(1, onClose_);
    selected_ = nullptr;
    Refresh();
}

void FestivalActivityMain::OnHide() {
    host_.Close();
    nextEnd_.Cancel();
    if (const Action onClose = std::exchange(onClose_, {})) onClose();
}

void FestivalActivityMain::OnCmd(const ViewCmd& cmd) {
    ActivityHostView::OnCmd(cmd);
    if (cmd.Cmd == UICMD::RefreshActivityMainViewRedPointState) RefreshTabs();
}

// The server may have sent the festival again, with new modules.
void FestivalActivityMain::Refresh() {
    const Maybe<ThemeActivityData> festival = ThemeActivityController::Instance().GetThemeDataByID(festivalID_);
    modules_ = festival ? festival->GetModules() : std::vector<Ref<ActivityModuleBase>>();
    if (!festival || !festival->IsShown()) {
        // Not inside OnShow, which runs before the window is complete.
        Shown().Add(ui::Root::Inst().CallLater(0, Bind<&FestivalActivityMain::CloseSelf>(this)));
        return;
    }
    const auto isSelected = [this](const Ref<ActivityModuleBase>& module) {
        return selected_ && module->ModuleType == selected_->ModuleType && module->ModuleID == selected_->ModuleID;
    };
    auto current = std::ranges::find_if(modules_, isSelected);
    if (current == modules_.end()) current = std::ranges::find_if(modules_, &ActivityModuleBase::IsOpened);
    selected_ = current == modules_.end() ? nullptr : *current;
    RefreshTabs();
    WaitForNextEnd();
    if (selected_)
        host_.Show(*main_->m_LoaderWnd, selected_->GetActivityWndUrl(), *selected_,
                   &ActivityWndHelperBase::CreateHelpersByModule);
    else
        main_->m_LoaderWnd->SetUrl(""); // what another festival left there
    // Without tabs, the room that the pages leave for them goes below the screen.
    constexpr float TabsHeight = 150;
    if (const auto page = main_->m_LoaderWnd->Component(); page && modules_.size() == 1)
        page->SetSize({page->Width(), page->Height() + TabsHeight});
}

void FestivalActivityMain::RefreshTabs() {
    SelectPage(main_->m_CtrlShowListLabel, modules_.size() > 1);
    FillList<UI_ActivityLabel>(main_->m_ListLabel, modules_, [this](UI_ActivityLabel& tab, const auto& module) {
        tab.m_TxtName->SetText(module->ModuleName());
        SelectPage(tab.m_CtrlSelect, module == selected_);
        SelectPage(tab.m_CtrlRedPoint, module->GetRedDotState());
        SelectPage(tab.m_CtrlUnlock, module->IsOpened());
        tab.OnClick().Set(Bind(this, [this, module] { Select(module); }));
    });
}

void FestivalActivityMain::Select(const Ref<ActivityModuleBase>& module) {
    if (!module->IsOpened())
        return MessageBoxView::ShowTips(config::MessageType::ActivityModuleUnopened, module->ModuleName());
    selected_ = module;
    Refresh();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

void FestivalActivityMain::WaitForNextEnd() {
    int64_t next = INT64_MAX;
    for (const auto& module : modules_)
        if (module->EndTimestamp() >= TimeUtility::GetGameTime()) next = std::min(next, module->EndTimestamp() + 1);
    nextEnd_.Cancel();
    if (next != INT64_MAX) nextEnd_ = TimeEventController::At(next, Bind<&FestivalActivityMain::Refresh>(this));
}

} // namespace client
