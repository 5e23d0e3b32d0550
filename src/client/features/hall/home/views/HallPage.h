// What the hall asks of its five pages. A page is a component whose class also derives from HallPage:
//
//   class UI_Main : public UI_MainBase, public client::HallPage { void OnShow() override; ... };
//   COMPONENT(UI_Main)
//
// The hall creates the page's item and finds the interface by itself. It sizes the page to the screen above the
// navigation bar.
#pragma once

#include "client/features/hall/home/HallNavItem.h"
#include "config/enums/PlayMode.h"

namespace framework {
struct ModelEventArgs;
struct ViewCmd;
} // namespace framework

namespace client {

class HallPage {
public:
    virtual ~HallPage() = default;

    // Once each, when the hall's window is created and disposed.
    virtual void Init() {}
    virtual void UnInit() {}
    // When the hall opens and closes, for all pages.
    virtual void OnShow() {}
    virtual void OnHide() {}
    // Every command and model event of the hall, for all pages. A page out of sight should only note what to redraw.
    virtual void OnCmd(const framework::ViewCmd&) {}
    virtual void OnModelChangedEvent(const framework::ModelEventArgs&) {}

    // The page comes into view, by a tap or under a finger. OnPageEntered or OnPageLeft follows.
    virtual void OnPageComing() {}
    // The page has become the current one, or was selected again (previous is then the page itself).
    virtual void OnPageEntered([[maybe_unused]] HallNavItem previous) {}
    // The hall restores its top bar afterwards.
    virtual void OnPageLeft() {}
    // For the current page only: the last window above the hall has closed; a window has opened above it.
    virtual void OnHallResume() {}
    virtual void OnHallLoseFocus() {}

    // Reopens the screen that a run of this mode was started from: the region map on the adventure page, the mode's
    // entry on the challenge page, the tested hero on the hero page.
    virtual void ReturnFromRun(config::PlayMode) {}
};

} // namespace client
