#include "client/ui/battle/story/StoryScreenView.h"

#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/loop/Loop.h"

namespace client {

class MessageBoxView;

VIEW(StoryBlackView)
VIEW(StoryTitleView)
VIEW(StoryOpen_0View)
VIEW(StoryClose_0View)
VIEW(StoryOpen_1View)
VIEW(StoryClose_1View)

void StoryScreenView::ShowBlack() {
    UIManager::Instance().Show<StoryBlackView>();
}

void StoryBlackView::OnShow() {
    StoryScreenView::OnShow();
    // The black screen lies above all other windows, and must not hide a question that the run waits for.
    Shown().Add(Loop::On(Phase::Late,
                         Bind(this, [this] { Win()->SetVisible(!UIManager::Instance().IsOpen<MessageBoxView>()); })));
}

} // namespace client
