// Asks the player to rate the game when the server says so, and reports the answer.
#pragma once

#include "client/Names.h"
#include "framework/mvc/BaseController.h"
#include "protocol/Push.h"

namespace client {

class FavorableModel final : public BaseModel {
public:
    int32_t WillTriggerID = 0; // a row of FavorableCommentTrigger; 0: the player isn't to be asked
    void Reset() override { WillTriggerID = 0; }
};

class FavorableController final : public BaseController<FavorableController> {
public:
    // 0 if the player isn't to be asked.
    int32_t WillTriggerID() const { return model_ ? model_->WillTriggerID : 0; }
    // Ignored without a feedback page to send the player to.
    void OnReceivedFavorable(const protocol::FavorableCommentedTriggerS2C& push);
    void ReqSendFavorableComment(bool isFavorable, const std::string& content = {});

    void ResetTrackData();
    void TrackFavorableCommentClose(int32_t triggerID) const;
    bool IsOpenedSuggestionView = false;

private:
    void OnModuleInitialize() override;

    Maybe<FavorableModel> model_;
    bool isFavorable_ = false; // the last answer
};

} // namespace client
