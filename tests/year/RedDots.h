// Follows the red dots of the hall by touch, as a player who wants them gone does.
#pragma once

#include "client/support/TestGame.h"

#include <map>
#include <string>
#include <vector>

namespace client {

class FGUIBase;

class RedDots {
public:
    explicit RedDots(TestGame& game, bool paysMoney = true) : game_(game), paysMoney_(paysMoney) {}

    // The paths of the lit dots that have no lit dot below them.
    static std::vector<std::string> Lit();
    // Taps what carries a dot, and then the buttons of the window that it led to. Ends in the hall. Returns whether
    // nothing new was left to tap.
    bool Follow(int mostTaps);

private:
    struct Control {
        ui::Element* element;
        std::string key; // its place in the window, without changing ids
    };

    static std::vector<Control> ControlsOf(const FGUIBase& window, bool withDot);
    bool TapOneOf(const std::vector<Control>& controls, bool onlyClaims);
    bool Tap(ui::Element& element);

    TestGame& game_;
    const bool paysMoney_;
    std::map<std::string, int> tapped_;
};

} // namespace client
