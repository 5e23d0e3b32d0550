// The base of the windows that present one or more icons, which then fly to their places in the hall.
#pragma once

#include "client/services/shows/ShowEnd.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"
#include "framework/mvc/ViewTable.h"

#include <functional>
#include <vector>

namespace platform::ui {
class Transition;
}

namespace client {

class FlightView : public FGUIBase {
public:
    bool OnEscapeButtonDown() override { return false; }

protected:
    struct Flight {
        ui::Component* icon;
        Vector2 target; // in units of the UI root
    };

    // Calls `present` with the window on the screen. `end` runs once, however the window closes, and also if it can't
    // be opened.
    template <class View>
    static void Open(const std::function<void(FlightView&)>& present, ShowEnd end) {
        Open(UIID::GetID<View>(), present, std::move(end));
    }
    static void Open(int32_t viewID, const std::function<void(FlightView&)>& present, ShowEnd end);

    // Asked when the icon takes off. In units of the UI root.
    virtual Vector2 Target() const = 0;
    // For windows with several icons.
    virtual std::vector<Flight> Flights() const { return {{&Icon(), Target()}}; }

    ui::Component& Icon() const;
    // An empty address keeps the icon of the layout.
    void ShowIcon(std::string_view url, float flashSeconds);
    // Plays the transition "out" or "play", flies the icons from its label "Fly" on, and closes the window.
    void Leave();

    void OnHide() override;

private:
    ui::Transition& Out() const;
    void StartFly();
    void OnLeft();

    ShowEnd end_;
    std::vector<std::pair<Ref<ui::Component>, Vector2>> homes_; // of the icons that are away
    HostedEffect flash_;
    HostedEffect glow_;
};

} // namespace client
