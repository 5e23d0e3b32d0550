/*
 * Keeps the pending request for a rating and sends the player's answer. A push stores its trigger
 * ID in the model, the views read it, and sending an answer sets it back to 0. Two flags next to
 * it gather what the closing report needs, so ResetTrackData has to run before each new question.
 */
#include "client/features/social/rating/FavorableController.h"

#include "base/Logger.h"
#include "client/analytics/EventTracker.h"
#include "client/debug/LogTag.h"
#include "client/features/social/community/CommunityController.h"
#include "client/services/NamedSteps.h"
#include "network/NetManager.h"
#include "network/PushMessageHandlers.h"

namespace client {

MODEL(FavorableModel)
CONTROLLER(FavorableController)
PUSH_STEP(FavorableController, OnReceivedFavorable, FavorableCommentedTrigger)

void FavorableController::OnModuleInitialize() {
    model_ = GetModel<FavorableModel>();
    ResetTrackData();
}

void FavorableController::OnReceivedFavorable(const protocol::FavorableCommentedTriggerS2C& push) {
    GAME_LOG_T(LogTag::FavorableCommented, "收到好评触发, {0}", push.Id);
    const auto feedback = CommunityController::Instance().TryGetCommunityEntry(CommunityType::FeedbackEntry);
    // Without an entry that has a URL the push changes nothing, and an ID stored earlier stays.
    if (feedback && !feedback->URL.empty()) model_->WillTriggerID = push.Id;
}

void FavorableController::ReqSendFavorableComment(bool isFavorable, const std::string& content) {
    // Remembered for TrackFavorableCommentClose, which runs after the answer has been sent.
    isFavorable_ = isFavorable;
    network::NetManager::Call<protocol::MessageID::FavorableComment>({.Favorable = isFavorable, .Content = content}, {},
                                                                     {.useMask = false});
    // Cleared at once, without waiting for a reply. FavorableCommentView::CloseSelf relies on this
    // to see that an answer was given.
    model_->WillTriggerID = 0;
}

void FavorableController::ResetTrackData() {
    isFavorable_ = false;
    IsOpenedSuggestionView = false;
}

void FavorableController::TrackFavorableCommentClose(int32_t triggerID) const {
    GAME_LOG_T("局外打点", "打点-好评界面关闭, 好评触发ID: {0}, 是否好评: {1}, 是否前往吐槽: {2}", triggerID,
               isFavorable_, IsOpenedSuggestionView);
    EventTracker::TrackFavorableCommentClose(triggerID, isFavorable_, IsOpenedSuggestionView);
}

} // namespace client
