// The class of the story's six views that only show their layout: the black screen, the title, and the two opening and
// two closing curtains. Story trees open and close them through ComplexShows.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client {

class StoryScreenView final : public FGUIBase {
public:
    // Hides a room that starts with a story until the story lifts it.
    static void ShowBlack();

    bool OnEscapeButtonDown() override { return true; }

private:
    void OnShow() override;
};

} // namespace client
