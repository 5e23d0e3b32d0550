/*
 * Asks whether the player likes the game and, if not, collects a suggestion. Comment sends a
 * favourable answer and closes the question; Complain opens the suggestion window, whose Send
 * delivers the text and then closes the question through a callback. The two windows share the
 * pending trigger ID in FavorableController: if it isn't 0 when the question closes, no answer has
 * gone out yet and an unfavourable one is sent.
 */
#include "client/features/social/rating/views/FavorableViews.h"

#include "base/Logger.h"
#include "base/Utf8.h"
#include "client/analytics/EventTracker.h"
#include "client/features/social/community/CommunityController.h"
#include "client/features/social/rating/FavorableController.h"
#include "client/services/BuiltInTexts.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/DataTableManager.h"
#include "config/records/FavorableCommentTriggerDefine.h"
#include "framework/mvc/UIManager.h"
#include "ui/FavorableComment.h"

#include <numeric>

namespace client {

VIEW(FavorableCommentView)
VIEW(FavorableSuggestionView)

namespace {

// The limit itself is refused, so 499 is the longest length that can be sent.
constexpr int32_t TooLong = 500;
// More than Send accepts, so the player can paste a long text and cut it down instead of losing
// its end.
constexpr int32_t MostLetters = 2000; // that fit into the field

// As the server counts: letters beyond the basic plane are two.
int32_t Length(const std::string& text) {
    // Works on whole letters rather than UTF-8 bytes: "a" and U+1F600 make 1 + 2 = 3, as in
    // UTF-16.
    const std::u32string letters = ToLetters(text);
    return std::accumulate(letters.begin(), letters.end(), 0,
                           [](int32_t sum, char32_t letter) { return sum + (letter > 0xFFFF ? 2 : 1); });
}

} // namespace

// --- the question

void FavorableCommentView::Show(int32_t triggerID, Action onClosed) {
    UIManager::Instance().Show<FavorableCommentView>(triggerID, std::move(onClosed));
}

void FavorableCommentView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::FavorableComment::UI_FavorableCommentWnd>();
    main_->m_BtnComplain->OnClick().Set(Bind<&FavorableCommentView::Complain>(this));
    main_->m_BtnComment->OnClick().Set(Bind<&FavorableCommentView::Comment>(this));
}

void FavorableCommentView::OnShow() {
    // The indexes follow the order of the arguments in Show.
    id_ = Param<int32_t>(0);
    onClosed_ = Param<Action>(1);
    // Clears the flags of the previous question, or its answer would show up in this one's report.
    FavorableController::Instance().ResetTrackData();
    const auto row = config::DataTableManager::Instance().ConfigData()->GetFavorableCommentTriggerByID(id_);
    // A type that the layout has no page for leaves the page as it is: with 2 pages, 0 and 1 are
    // applied and 2 is not.
    if (row && row->UIType < main_->m_CtrlUIType->PageCount()) main_->m_CtrlUIType->SetSelectedIndex(row->UIType);
}

void FavorableCommentView::Comment() {
    // Has to come before CloseSelf, which would otherwise find the trigger still pending and send
    // an unfavourable answer as well.
    FavorableController::Instance().ReqSendFavorableComment(true);
    if (const auto feedback = CommunityController::Instance().TryGetCommunityEntry(CommunityType::FeedbackEntry))
        feedback->Open();
    CloseSelf();
}

void FavorableCommentView::Complain() {
    FavorableController::Instance().IsOpenedSuggestionView = true;
    // The question stays open, so leaving the suggestion without sending it leads back there. Its
    // CloseSelf runs once a suggestion has been sent.
    FavorableSuggestionView::Show(id_, Bind<&FavorableCommentView::CloseSelf>(this));
}

void FavorableCommentView::CloseSelf() {
    FGUIBase::CloseSelf();
    // Emptied before the call, so the callback runs once at most, even if it closes this window
    // again.
    if (const Action onClosed = std::exchange(onClosed_, {})) onClosed();
    FavorableController& controller = FavorableController::Instance();
    if (controller.WillTriggerID() != 0) controller.ReqSendFavorableComment(false);
    // Comes last because ReqSendFavorableComment sets the answer that is reported here.
    controller.TrackFavorableCommentClose(id_);
}

// --- the suggestion

void FavorableSuggestionView::Show(int32_t triggerID, Action onSent) {
    UIManager::Instance().Show<FavorableSuggestionView>(triggerID, std::move(onSent));
}

void FavorableSuggestionView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::FavorableComment::UI_FavorableSuggestionWnd>();
    main_->m_BtnCommitSuggestion->OnClick().Set(Bind<&FavorableSuggestionView::Send>(this));
    main_->m_InputSuggestion->SetMultiline(true);
    main_->m_InputSuggestion->SetMaxLength(MostLetters);
    main_->m_InputSuggestion->OnChanged().Set(Bind<&FavorableSuggestionView::ShowCharacterNum>(this));
}

void FavorableSuggestionView::OnShow() {
    id_ = Param<int32_t>(0);
    onSent_ = Param<Action>(1);
    // Brings the counter in line with the text that the field holds on opening, before the first
    // change.
    ShowCharacterNum();
}

std::string FavorableSuggestionView::Suggestion() const {
    return main_->m_InputSuggestion->Text();
}

void FavorableSuggestionView::ShowCharacterNum() {
    UiToolkitExtension::RefreshValue(main_->m_TxtCharacterNum, "cur", Length(Suggestion()));
}

void FavorableSuggestionView::Send() {
    if (Suggestion().empty()) return MessageBoxView::ShowTips(TextOf(BuiltInText::NoSuggestion));
    // Measured with Length, the same count that the player sees next to the field.
    if (Length(Suggestion()) >= TooLong) return MessageBoxView::ShowTips(TextOf(BuiltInText::SuggestionTooLong));
    FavorableController::Instance().ReqSendFavorableComment(false, Suggestion());
    MessageBoxView::ShowTips(TextOf(BuiltInText::ThanksForSuggestion));
    // A local copy, so that the callback doesn't depend on the view's state once it has closed.
    const Action onSent = onSent_;
    CloseSelf();
    // By now the trigger is 0, so the question closes without sending a second answer.
    if (onSent) onSent();
}

void FavorableSuggestionView::CloseSelf() {
    FGUIBase::CloseSelf();
    const bool isWritten = !Suggestion().empty();
    GAME_LOG_T("局外打点", "打点-吐槽界面关闭, 好评触发ID: {0}, 是否提交吐槽: {1}", id_, isWritten);
    EventTracker::TrackRoastViewClose(id_, isWritten);
}

} // namespace client
