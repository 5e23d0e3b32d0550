// The story's six views that only show their layout: the black screen, the title, and the two opening and two closing
// curtains. Story trees open and close them through ComplexShows.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client {

class StoryScreenView : public FGUIBase {
public:
    // Hides a room that starts with a story until the story lifts it.
    static void ShowBlack();

    bool OnEscapeButtonDown() override { return true; }
};

class StoryBlackView final : public StoryScreenView {
    void OnShow() override;
};
class StoryTitleView final : public StoryScreenView {};
class StoryOpen_0View final : public StoryScreenView {};
class StoryClose_0View final : public StoryScreenView {};
class StoryOpen_1View final : public StoryScreenView {};
class StoryClose_1View final : public StoryScreenView {};

} // namespace client
