// Rewards above a treasure box. The window can't be closed before its entrance has ended.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

namespace platform::ui::BattleInside {
class UI_RewardWnd;
}

namespace client {

class BattleRewardView final : public FGUIBase {
public:
    static void Show(StuffData::Stuffs rewards, bool isLastFloor, Action closeCall);

    void CloseSelf() override;
    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    Maybe<ui::BattleInside::UI_RewardWnd> main_;
    HostedModel box_;
    Action closeCall_;
    bool onShowDone_ = false;
};

} // namespace client
