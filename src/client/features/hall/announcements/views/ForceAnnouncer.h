// The banner that counts down to a planned maintenance, above every screen. It collapses to a draggable bubble.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui {
class TextField;
}
namespace platform::ui::Announcer {
class UI_ForceAnnouncer;
}

namespace client {

class ForceAnnouncer final : public FGUIBase {
public:
    using FGUIBase::Show;
    static void Show(int64_t startTime);
    static void Close();

    bool OnEscapeButtonDown() override { return true; }

    // Where a bubble of this size comes to rest when it is dropped with its centre at `position`.
    static Vector2 SnapTarget(Vector2 position, Vector2 size, Vector2 screen, float offset);

private:
    enum State { Initial, Expanded, Collapsed };

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnCmd(const ViewCmd& cmd) override;
    void TriggerGuideOnShow() override {}
    void TriggerGuideOnResume() override {}

    void Refresh();
    void SetState(State state);
    void StartCountdown(int64_t startTime);
    void OnDragEnd();

    Maybe<ui::Announcer::UI_ForceAnnouncer> main_;
    Maybe<ui::TextField> contentTxt_;
    OwnerScope countdown_;
    OwnerScope scrolling_;
    Subscription bubbleMove_;
};

} // namespace client
