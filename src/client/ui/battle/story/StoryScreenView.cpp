#include "client/ui/battle/story/StoryScreenView.h"

#include "framework/mvc/Registry.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"
#include "platform/loop/Loop.h"

namespace client {

namespace {

[[maybe_unused]] const bool areStoryScreensRegistered = [] {
    for (const int32_t id : {UIID::StoryBlackView, UIID::StoryTitleView, UIID::StoryOpen_0View, UIID::StoryClose_0View,
                             UIID::StoryOpen_1View, UIID::StoryClose_1View})
        Registry::Add(
            id, +[]() -> Ref<UIBase> { return Make<StoryScreenView>(); });
    return true;
}();

} // namespace

void StoryScreenView::ShowBlack() {
    UIManager::Instance().Show(UIID::StoryBlackView);
}

void StoryScreenView::OnShow() {
    FGUIBase::OnShow();
    if (ID != UIID::StoryBlackView) return;
    // The black screen lies above all other windows, and must not hide a question that the run waits for.
    Shown().Add(Loop::On(
        Phase::Late, Bind(this, [this] { Win()->SetVisible(!UIManager::Instance().GetUI(UIID::MessageBoxView)); })));
}

} // namespace client
