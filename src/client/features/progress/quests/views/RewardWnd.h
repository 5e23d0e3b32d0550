// The quest guide's window for the rewards of a character level-up.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

namespace platform::ui::QuestGuideView {
class UI_RewardWnd;
}

namespace client {

class RewardWnd final : public FGUIBase {
public:
    // `onClose` runs when the player dismisses the window, before it fades out.
    static void Show(StuffData::Stuffs rewards, Action onClose);

    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void ShowItems();

    Maybe<ui::QuestGuideView::UI_RewardWnd> main_;
    StuffData::Stuffs rewards_;
    Action onClose_;
    HostedEffect effect_;
};

} // namespace client
