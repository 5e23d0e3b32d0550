// Tells the player that the client is reconnecting, and shows the attempt's number.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::General {
class UI_ConnectTips;
}

namespace client {

class ConnectTipsView : public FGUIBase {
public:
    static void Show(int32_t tryCount);
    static void Close();
    // For what the player can leave instead of waiting. The panel stays open until the subscription ends, and soon
    // offers a button for it.
    [[nodiscard]] static Subscription ShowWhile(Action leave, std::string noteOnLeaving);

    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    Task<> OfferToLeave();

    Maybe<ui::General::UI_ConnectTips> main_;
};

} // namespace client
