/*
 * Runs a narration through three states. Init fills the lines and starts the background, then
 * NextItem calls itself through a label in each line's fade-in until the lines run out and the
 * view waits for a tap. FadeOutAndClose can come from that tap, from a playback or from Close, and
 * tells the run to go on while the screen is still fading. The next narration can therefore arrive
 * during the fade, and Init takes over the same view.
 */
#include "client/ui/battle/story/StoryNarrateView.h"

#include "client/run/InputDispacher.h"
#include "client/run/RogueLikeGame.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattleInside.h"

namespace client {

VIEW(StoryNarrateView)

namespace {

Maybe<StoryNarrateView> OpenNarration() {
    return UIManager::Instance().GetUI<StoryNarrateView>();
}

void StopInPlace(ui::Transition& transition) {
    if (transition.IsPlaying()) transition.Stop(false);
}

// Calls `next` at the label, or at the end of a transition that lacks it.
void PlayUntilLabel(ui::Transition& transition, std::string_view label, const Action& next) {
    // Only one of the two gets `next`; with both, a line would start the following one twice.
    transition.Play(transition.TrySetHook(label, next) ? Action() : next);
}

} // namespace

void StoryNarrateView::Show(const std::vector<int32_t>& textIDs) {
    if (const auto view = OpenNarration()) return view->Init(textIDs, false);
    UIManager::Instance().Show<StoryNarrateView>(Value(textIDs));
}

void StoryNarrateView::Close() {
    if (const auto view = OpenNarration()) view->FadeOutAndClose();
}

void StoryNarrateView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_StoryNarrate>();
    items_ = {main_->m_item1, main_->m_item2, main_->m_item3, main_->m_item4};
    main_->m_bg->OnClick().Set(Bind(this, [this] {
        if (state_ == State::WaitClick) FadeOutAndClose();
    }));
}

void StoryNarrateView::OnShow() {
    Init(Param<std::vector<int32_t>>(0), true);
}

void StoryNarrateView::Init(const std::vector<int32_t>& textIDs, bool fadesIn) {
    state_ = State::Revealing;
    curIndex_ = 0;
    // Six texts give 4, and the last two are dropped; two texts give 2, and the other two items
    // stay hidden.
    count_ = std::min(textIDs.size(), items_.size());
    StopInPlace(*main_->m_bg_fadein);
    // If the fade-out of the narration before went on, its end would close the view under the new
    // text.
    StopInPlace(*main_->m_bg_fadeout);
    for (size_t i = 0; i < items_.size(); i++) {
        // A label reached in an old fade-in would call NextItem and start a new line too early.
        StopInPlace(*items_[i]->m_fadein);
        StopInPlace(*items_[i]->m_fadeout);
        items_[i]->SetVisible(false);
        if (i < count_) items_[i]->m_text->SetText(LocalizedStr(textIDs[i]));
    }
    if (fadesIn) return PlayUntilLabel(*main_->m_bg_fadein, "TxtIn", Bind<&StoryNarrateView::NextItem>(this));
    // The fade-in may have been stopped halfway, so the background is put into its final state.
    main_->m_bg_fadein->EvaluateAt(main_->m_bg_fadein->TotalDuration());
    NextItem();
}

void StoryNarrateView::NextItem() {
    // Close can start the fade-out while lines still appear; a label that comes after that must
    // not show another one.
    if (state_ != State::Revealing) return;
    // With two lines, the first call shows item 0, the second item 1, and the third finds 2 == 2
    // and waits. Without any lines the first call already gets here.
    if (curIndex_ == count_) {
        state_ = State::WaitClick;
        // In a playback the recorded input continues the story, and nobody taps.
        if (RogueLikeGame::IsStartedWithOption(BootGameOption::Playback)) FadeOutAndClose();
        return;
    }
    ui::BattleInside::UI_NarrateItem& item = *items_[curIndex_++];
    item.SetVisible(true);
    PlayUntilLabel(*item.m_fadein, "NextIn", Bind<&StoryNarrateView::NextItem>(this));
}

void StoryNarrateView::FadeOutAndClose() {
    // A second call while fading does nothing, so the run gets one NarrationEnd for a narration.
    if (std::exchange(state_, State::WaitFadeout) == State::WaitFadeout) return;
    main_->m_bg_fadeout->Play(Bind<&StoryNarrateView::CloseSelf>(this));
    for (const auto& item : items_) {
        // Stopped first, so that fade-in and fade-out don't work on the same line together.
        StopInPlace(*item->m_fadein);
        if (item->IsVisible()) item->m_fadeout->Play();
    }
    InputDispacher::NarrationEnd();
}

} // namespace client
