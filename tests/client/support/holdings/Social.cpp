/*
 * Lists claimed mails, achievement points with the rewards taken for them, and owned portraits and
 * frames. Each block reads its controller's shared instance and adds pairs of a label and a value
 * to the holdings.
 */
#include "client/features/progress/achievements/AchievementController.h"
#include "client/features/progress/character/AvatarAndPortraitController.h"
#include "client/features/progress/character/AvatarAndPortraitModel.h"
#include "client/features/social/mail/MailController.h"
#include "client/support/Holdings.h"

#include "battle/config/ConfigData.h"
#include "config/records/CumulativeAchievementPointsDefine.h"

namespace client {

// The others come and go with time.
HOLDINGS(ClaimedMails) {
    // The list is fetched once per producer flag, so both kinds of mail are covered.
    for (const bool isProducer : {false, true})
        for (const Ref<MailData>& mail : MailController::Instance().GetActiveMailList(isProducer))
            if (mail->IsReceived()) holdings.Add(Format("mail {0}", mail->ID), "claimed");
}

HOLDINGS(Achievements) {
    const AchievementController& achievements = AchievementController::Instance();
    holdings.Add("achievement points", achievements.AchievementPoint());
    // The state is looked up by row ID but the label shows the points needed, so rows sharing a
    // threshold would share a label.
    for (const config::CumulativeAchievementPointsDefine& row : battle::ConfigData().CumulativeAchievementPoints)
        if (achievements.GetRewardStateByID(row.ID) == AchievementRewardState::Claimed)
            holdings.Add(Format("reward for {0} achievement points", row.NeedAchievementPoints), "claimed");
}

HOLDINGS(Portraits) {
    const AvatarAndPortraitController& owned = AvatarAndPortraitController::Instance();
    // An item can be listed with a count of zero, so being in the map does not mean being owned.
    for (const auto& [id, item] : owned.GetAllPortraits())
        if (item->Num > 0) holdings.Add(Format("portrait {0}", id), "owned");
    for (const auto& [id, item] : owned.GetAllAvatarFrames())
        if (item->Num > 0) holdings.Add(Format("frame {0}", id), "owned");
}

} // namespace client
