// Lets the player choose how many times to sweep a cleared racing or boss-rush level. The caller sends the request.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/ui/common/FGUIBase.h"
#include "config/enums/PlayMode.h"
#include "platform/ui/Gesture.h"

namespace platform::ui::Challenge {
class UI_MopUpView;
}

namespace client {

class MopUpView final : public FGUIBase {
public:
    using SendRequest = Delegate<void(int32_t count)>;

    static void Show(config::PlayMode playMode, Ref<StuffData> energyCostPer, SendRequest sendReqMethod);

private:
    void OnBind(ui::Component& pane) override;
    void OnUnbind() override;
    void OnShow() override;
    void OnResume() override;

    void InitCostStuff();
    int32_t FreeMopUpRemaining() const;
    bool RedNotice() const;
    void RfsMaxMopUpCount();
    // Clamps the count and redraws.
    void SetMopUpCount(int64_t count);
    StuffData::Stuffs TotalCost() const;
    void RfsMopUpCount();
    void RfsBtn();
    void OnMopUpClicked();

    Maybe<ui::Challenge::UI_MopUpView> main_;
    config::PlayMode playMode_{};
    StuffData::Stuffs costPerSweep_;
    int32_t mopUpCount_ = 1;
    int32_t mopUpMaxCount_ = 1;
    Ref<ui::LongPress> addLongPress_;
    Ref<ui::LongPress> minusLongPress_;
};

} // namespace client
