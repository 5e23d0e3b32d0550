// The retinue screen: the line-up, what it brings to a run, and the ways to the bag and to ascension.
#pragma once

#include "client/features/heroes/retinues/RetinueController.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

namespace platform::ui::Retinue {
class UI_RetinueView;
}

namespace client {

class RetinueMainView final : public FGUIBase {
public:
    static void Show();
    // Where companions come from.
    static void ShowSources();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void RefreshView();
    void RefreshSlots();
    void RefreshDetailAttributes();
    void RefreshSlotAffixes();
    void RefreshModel();

    Maybe<ui::Retinue::UI_RetinueView> main_;
    HostedModel fightRetinueModel_;
};

// Explains how a line-up works.
class RetinueInfoWnd final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
};

} // namespace client
