// After a run: the bank fills with what the run brought, then shrinks to a button beside the results.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

namespace platform::ui::PiggyBank {
class UI_BattleBalancePiggyBankWnd;
}

namespace client {

class PiggyBankData;

class BattleBalancePiggyBankView final : public FGUIBase {
public:
    static void Show(PiggyBankData& piggyBankData);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;
    bool OnEscapeButtonDown() override;

    void FlyOut();
    void StartFly();

    Maybe<ui::PiggyBank::UI_BattleBalancePiggyBankWnd> main_;
    Ref<PiggyBankData> bank_;
    bool canFlyOut_ = false;
    HostedEffect effect_;
};

} // namespace client
