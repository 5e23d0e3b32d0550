#include "client/features/adventure/map/views/RegionUnlockView.h"

#include "base/Logger.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "config/DataTableManager.h"
#include "config/records/RegionDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/VFX.h"

namespace client {

VIEW(RegionUnlockView)

void RegionUnlockView::Show(int32_t regionID, Action onEnd) {
    const bool isKnown = config::DataTableManager::Instance().ConfigData()->GetRegionByID(regionID) != nullptr;
    UIBase* view = isKnown ? UIManager::Instance().Show<RegionUnlockView>(regionID).Get() : nullptr;
    if (view) // not a parameter: a closed view keeps those, and the pop-up queue waits for this one
        static_cast<RegionUnlockView*>(view)->onEnd_ = std::move(onEnd);
    else if (onEnd)
        onEnd();
}

void RegionUnlockView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::VFX::UI_RegionUnlockMain>();
}

void RegionUnlockView::OnShow() {
    const auto region = config::DataTableManager::Instance().ConfigData()->GetRegionByID(Param<int32_t>(0));
    main_->m_TxtName->SetText(LocalizedStr(region->NameText));
    main_->m_TxtDesc->SetText(LocalizedStr(region->DecText));
    const std::string_view model = region->UnlockRegionCom;
    if (!model_.Show(main_->m_region, model, {.yaw = 0})) GAME_WARNING("地区相关上锁模型 {0}加载失败", model);
}

void RegionUnlockView::OnHide() {
    model_.Clear();
    onEnd_ = {};
}

void RegionUnlockView::CloseSelf() {
    const auto regionID = Param<int32_t>(0);
    NewFeatureUnlockController::Instance().SetRegionUnlockShowState(regionID);
    if (const Action onEnd = std::exchange(onEnd_, {})) onEnd();
    SendViewCmd(UICMD::ScrollToRegion, regionID, true);
    FGUIBase::CloseSelf();
}

} // namespace client
