// The projects of idle production with their outputs, and the upgrade of the selected one.
#pragma once

#include "client/features/daily/idle/Production.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"
#include "platform/tween/Tween.h"

namespace platform::ui::AfkSystem {
// The header uses both names only in an alias, in return types and as template arguments, so a
// source file that reaches into either class has to include its definition itself.
class UI_AfkTreasureInfoWnd;
class UI_TreasureItem;
} // namespace platform::ui::AfkSystem

namespace client {

class AfkTreasureInfoView final : public FGUIBase {
private:
    using TreasureItem = ui::AfkSystem::UI_TreasureItem;

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void RefreshView();
    void RefreshRate();
    void RefreshProductionList(Action onAllDone = {});
    void AddProductionItem(size_t index, Action onAllDone);
    void RefreshTreasureList();
    void Select(int32_t projectID);
    void RefreshSelected();
    void RefreshInfo();
    // May come back without a project, so a caller has to check before it uses the result;
    // SelectedItem() follows the same rule for the cell.
    Maybe<AfkProject> Selected() const;
    Maybe<TreasureItem> SelectedItem() const;

    void OnUpgradeClicked();
    void CalculateProductionDiffer();
    void PlayUpgrade();
    void PlayFlyEffect();
    void OnUpgradeEndPlayCompleted();

    Maybe<ui::AfkSystem::UI_AfkTreasureInfoWnd> main_;
    // Holds an ID rather than a project or a cell; it is 0 until a project has been selected.
    int32_t selectedID_ = 0;
    std::vector<int32_t> unlockTreasureIDs_; // whose unlocking is still to be shown
    ProductionGroupData::Groups totalAfkProducts_;
    bool isUpgrading_ = false;
    HostedEffect flyEffect_;
    Ref<Tween> flight_;
};

} // namespace client
