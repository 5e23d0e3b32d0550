// The base of the windows in which a new feature's icon flies to its place in the hall.
#pragma once

#include "client/features/shows/ShowEnd.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

namespace platform::ui {
class Transition;
}

namespace client {

struct UnlockFeatureShow;

class FeatureFlightView : public FGUIBase {
public:
    bool OnEscapeButtonDown() override { return false; }

protected:
    // `onPlayEnd` runs once, however the window closes, and also if it can't be opened.
    static void Open(int32_t viewID, const UnlockFeatureShow& show, ShowEnd onPlayEnd);

    // Called by Open, with the window on the screen.
    virtual void Present(const UnlockFeatureShow& show) = 0;
    void ShowIcon(std::string_view url, float flashSeconds);
    // Plays the transition "out", flies the icon from its label "Fly" on, and closes the window.
    void Leave();

    void OnHide() override;

private:
    ui::Component& Icon() const;
    ui::Transition& Out() const;
    void StartFly();
    void OnLeft();

    const UnlockFeatureShow* show_ = nullptr;
    ShowEnd onPlayEnd_;
    std::optional<Vector2> iconHome_; // set while the icon is away from it
    HostedEffect flash_;
    HostedEffect glow_;
};

} // namespace client
