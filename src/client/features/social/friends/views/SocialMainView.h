// The friends' window: the friends with their gifts of energy, and the ways to requests and blocked players.
#pragma once

#include "client/services/FrameBatch.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Social {
class UI_SocialMainView;
}

namespace client {

class SocialMainView final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;
    void OnModelChangedEvent(const ModelEventArgs& args) override;

    void Refresh();

    Maybe<ui::Social::UI_SocialMainView> main_;
    FrameBatch refresh_{Bind<&SocialMainView::Refresh>(this)}; // each friend of a loaded list raises an event
};

} // namespace client
