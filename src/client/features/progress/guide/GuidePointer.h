// The tutorial's hand with a speech bubble. It points at another element of the component that holds it and takes no
// touches, so a step can't get in the player's way; while its target is hidden or behind a window, so is the hand. The
// bubble keeps clear of texts and buttons where it can. A layout places it:
//
//   "+pointStart": {"kind": "Component", "item": "General/GuidePointer", "data": "BtnFight1_1|BtnFight1_2",
//                   "text": ["出发！", "Off you go!"], "pages": {"CtrlGuideFightgo": [1]}}
//
// "data" names the target; the first of several that is shown counts. "list/0" is the first child of "list", and
// "list/-1" its last. A row of the table GuideTrigger selects the controller's page.
#pragma once

#include "base/Subscription.h"
#include "ui/General.h"

namespace platform::ui::General {

class UI_GuidePointer : public UI_GuidePointerBase {
public:
    // What it points at, or null while that isn't shown.
    Maybe<Element> FindTarget() const;

protected:
    void OnConstruct() override;
    void OnVisibleChanged() override;
    void OnAdded() override;
    void OnRemoved() override;

private:
    void Follow();
    void Place();
    void FitBubble() const;
    void PlaceRing(Vector2 middle, Vector2 targetSize) const;
    void PlaceFinger(float middleX, float targetHeight, bool isAbove) const;
    Vector2 BestPlace(Vector2 middle, float targetHeight) const;

    base::Subscription following_;
    int frames_ = 0;
    int coveredFrames_ = 0; // by another window
    Vector2 screen_;        // for which the bubble was placed
    Vector2 place_;         // of the bubble's upper left corner
};

} // namespace platform::ui::General
