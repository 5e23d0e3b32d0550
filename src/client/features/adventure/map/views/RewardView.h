// Shows the star rewards in AdventureController's queue, one box for each tap. They have already been granted.
#pragma once

#include "client/features/adventure/map/RewardViewData.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

namespace platform::ui::Level {
class UI_RewardWnd;
}

namespace client {

class RewardView final : public FGUIBase {
public:
    // Does nothing while the queue is empty.
    static void Show(const std::string& regionName);
    // Goes on to the next box, or closes after the last.
    void CloseSelf() override;
    // Skips the remaining boxes.
    bool OnEscapeButtonDown() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void PlayNextEntry();
    void OnBoxIn();
    void OnItemsIn();
    void Finish();

    Maybe<ui::Level::UI_RewardWnd> main_;
    RewardViewData currentViewData_;
    HostedEffect boxEffect_;
    Subscription boxFlight_;
};

} // namespace client
