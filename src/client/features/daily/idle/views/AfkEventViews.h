// The window of an idle event, and the animation that announces one.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

namespace platform::ui::AfkSystem {
class UI_AfkEventAnimWnd;
class UI_AfkEventWnd;
} // namespace platform::ui::AfkSystem

namespace client {

class AfkEventData;
class Requests;

// Keeps no copy of the event. The Refresh methods with a parameter get it from Refresh, which has
// checked that there is one.
class AfkEventView final : public FGUIBase {
public:
    AfkEventView();
    // Defined in the source file, where Requests is complete; unique_ptr can't delete a type that
    // is only declared.
    ~AfkEventView() override;
    static void Show();
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void Refresh();
    void RefreshRewardList(const AfkEventData& event);
    void RefreshButton(const AfkEventData& event);
    void RefreshCountdowns(const AfkEventData& event);
    void RefreshController(const AfkEventData& event);
    void StartAFKLevel();
    void ContinueHardLevel();
    void AbandonEvent();
    void RequestAbandonEvent();

    Maybe<ui::AfkSystem::UI_AfkEventWnd> main_;
    HostedEffect effect_;
    // Runs until the hard level may start, nextEvent_ until the next event is due. Their ends both
    // lead to Refresh.
    Subscription waiting_;
    Subscription nextEvent_;
    Subscription dots_;
    std::unique_ptr<Requests> requests_;
};

// Closes by itself.
class AfkEventAnimWnd final : public FGUIBase {
public:
    // onShowEnd is called after the animation, but not if AfkMainView isn't open.
    static void Show(Action onShowEnd);
    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    Maybe<ui::AfkSystem::UI_AfkEventAnimWnd> main_;
};

} // namespace client
