// The pop-ups over the battle pass. They close when the pass ends.
#pragma once

#include "client/features/daily/battlepass/ActivityModuleBattlePass.h"
#include "client/ui/common/AcceleratingHold.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::BattlePass {
class UI_BattlePassPurchaseLevelView;
class UI_BattlePassPurchaseView;
} // namespace platform::ui::BattlePass

namespace client {

class BattlePassPopup : public FGUIBase {
protected:
    void OnShow() override;
    void OnCmd(const ViewCmd& cmd) override;
    // The pass as the server last sent it.
    ActivityModuleBattlePass& Pass() const { return *pass_; }

private:
    Ref<ActivityModuleBattlePass> pass_;
};

// Sells a paid tier, and shows what it gives at once and later.
class BattlePassPurchaseView final : public BattlePassPopup {
public:
    static void Show(PassTier tier);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    StuffData::Stuffs RewardsBetween(int32_t first, int32_t end) const;
    void Purchase();

    Maybe<ui::BattlePass::UI_BattlePassPurchaseView> main_;
    PassTier tier_{};
};

// Sells levels for gems.
class BattlePassPurchaseLevelView final : public BattlePassPopup {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void Refresh();
    bool ChangeBy(int32_t step);
    void Purchase();

    Maybe<ui::BattlePass::UI_BattlePassPurchaseLevelView> main_;
    int32_t addLevel_ = 1;
    StepButtons buttons_;
};

// Tells what experience beyond the last level brings.
class BattlePassExtraRewardInfoView final : public BattlePassPopup {
public:
    static void Show();

private:
    void OnShow() override;
};

} // namespace client
