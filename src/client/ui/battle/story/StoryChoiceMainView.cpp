/*
 * Turns a list of text IDs into tappable answers and sends the index of the chosen one to the run.
 * A tap and the per-frame fast-forward check both end in Answer, which reports the choice and then
 * closes the view.
 */
#include "client/ui/battle/story/StoryChoiceMainView.h"

#include "client/run/InputDispacher.h"
#include "client/ui/battle/rooms/ChoiceItem.h"
#include "client/ui/battle/story/StoryControl.h"
#include "client/ui/common/FillList.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/loop/Loop.h"

namespace client {

VIEW(StoryChoiceMainView)

void StoryChoiceMainView::Show(const std::vector<int32_t>& optionTextIDs) {
    UIManager::Instance().Show<StoryChoiceMainView>(Value(optionTextIDs));
}

void StoryChoiceMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_StoryChoiceMain>();
}

void StoryChoiceMainView::OnShow() {
    using ui::BattleInside::UI_ChoiceItem;
    // The position in the list is also the answer's index, so the order of optionTextIDs decides
    // what the run receives.
    FillList<UI_ChoiceItem>(main_->m_list, Param<std::vector<int32_t>>(0),
                            [this](UI_ChoiceItem& item, int32_t textID, int index) {
                                item.Refresh(index, LocalizedStr(textID),
                                             Bind(this, [this](UI_ChoiceItem& chosen) { Answer(chosen.index); }));
                            });
    Shown().Add(Loop::On(Phase::Update, Bind(this, [this] {
                             if (StoryControl::isSpeedUp()) Answer(0);
                         })));
}

void StoryChoiceMainView::Answer(int32_t index) {
    // A tap and the fast-forward check can both fire before the view is gone; only the first may
    // answer.
    if (!IsActive()) return;
    InputDispacher::StoryChoice(index);
    CloseSelf();
}

} // namespace client
