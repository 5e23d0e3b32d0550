#include "client/features/adventure/map/views/LoadGameWnd.h"

#include "battle/levels/Mode.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/run/CurrentRun.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/DataTableManager.h"
#include "config/DefineExtensions.h"
#include "config/Global.h"
#include "config/enums/MessageType.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/General.h"

#include <algorithm>

namespace client {

VIEW(LoadGameWnd)

void LoadGameWnd::Show(int32_t resumeLevelId, int32_t resumeCount, Action onYes, Action onNo) {
    UIManager::Instance().Show<LoadGameWnd>(resumeLevelId, resumeCount, std::move(onYes), std::move(onNo));
}

void LoadGameWnd::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_LoadGameWnd>();
    const Action end = Bind(this, [this] { Answer(Param<Action>(3)); });
    main_->m_BtnContinue->OnClick().Set(Bind(this, [this] { Answer(Param<Action>(2)); }));
    main_->m_BtnGiveUp->OnClick().Set(Bind(this, [this, end] {
        MessageBoxView::Show(config::MessageType::QuitFight, Shown().Guard(end), {}, std::string());
    }));
    main_->m_BtnEnd->OnClick().Set(end);
}

void LoadGameWnd::OnShow() {
    RefreshLevelName(*AdventureController::Instance().GetLevelData(Param<int32_t>(0)));

    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    const Ref<battle::Mode>& layout = CurrentRun::Instance().Mode;
    const auto mode = layout ? layout->ModeDefine() : nullptr;
    const int32_t floor = std::max(1, breakPoints.PassedFloorIndex() + 1);
    const int32_t floors = mode ? config::ModeDefineExtension::GetTotalFloorCount(*mode) : floor;
    UiToolkitExtension::RefreshValues(main_->m_TxtAdventureProgress, {{"cur", floor}, {"max", floors}});

    const int32_t left = std::max(0, config::Global::Define()->ArchiveDataReadsMaxNum - Param<int32_t>(1));
    UiToolkitExtension::RefreshValue(main_->m_TxtLoadGameRemainTime, "count", left);
    main_->m_CtrlLoadGameTime0->SetSelectedIndex(left == 0);
}

void LoadGameWnd::RefreshLevelName(const LevelData& level) {
    enum Page { Plain, Region, Branch, Racing, BossRush, PointsRace };
    const auto show = [&](Page page, ui::TextField* line, std::vector<UiToolkitExtension::NamedValue> values = {}) {
        values.emplace_back("name", level.Name());
        main_->m_CtrlLevelType->SetSelectedIndex(page);
        UiToolkitExtension::RefreshValues(line, values);
    };
    switch (level.LevelDefine().PlayMode) {
    case config::PlayMode::Racing: return show(Racing, main_->m_TxtRacingLevelName);
    case config::PlayMode::BossRush:
        return show(BossRush, main_->m_TxtBossRushLevelName, {{"value", level.GetSumChallengeValue()}});
    case config::PlayMode::Trophy: return show(PointsRace, main_->m_TxtRaceRoyalLevelName);
    default: break;
    }
    const Maybe<RegionData> region = RegionController::Instance().GetRegionDataByLevelID(level.ID());
    if (!region) return show(Plain, main_->m_TxtLevelName);
    if (region->AdventureLevelIDList().IndexOf(level.ID()) < 0)
        return show(Branch, main_->m_TxtBranchLevelName, {{"regionid", region->RegionIndex}});
    const LevelNumber number = level.LevelNumInfo();
    show(Region, main_->m_TxtRegionLevelName, {{"regionid", number.Region}, {"levelnum", number.Level}});
}

void LoadGameWnd::Answer(const Action& action) {
    if (action) action();
    CloseSelf();
}

} // namespace client
