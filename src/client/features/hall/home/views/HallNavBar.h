// The five buttons at the bottom of the hall, with their locks and red dots.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/features/hall/home/HallNavItem.h"
#include "platform/math/Vector2.h"

#include <functional>

namespace platform::ui {
class Button;
class Component;
} // namespace platform::ui

namespace client {

class HallNavBar {
public:
    HallNavBar(ui::Component& hall, const std::function<void(HallNavItem)>& onClick);

    // Shows the first unmet condition as a tip if the page is locked.
    static bool TryPass(HallNavItem page);

    // A page looks locked until its unlock show has played, or the player has opened the page without it.
    void RefreshLocks();
    static void OnOpenedByPlayer(HallNavItem page);
    void Select(HallNavItem page);
    void PlayUnlock(HallNavItem page);
    Vector2 PositionOf(HallNavItem page) const;

private:
    ui::Button& ButtonOf(HallNavItem page) const;

    ui::Component& hall_;
    OwnerScope scope_;
};

} // namespace client
