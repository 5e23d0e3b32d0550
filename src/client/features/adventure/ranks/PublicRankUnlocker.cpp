// Announces leaderboards that open.
#include "battle/config/ConfigData.h"
#include "client/features/adventure/ranks/RankEvents.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "config/records/PublicRankDataDefine.h"
#include "framework/event/EventDispatcher.h"

namespace client {

namespace {

class PublicRankUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
};

} // namespace

UNLOCKER(PublicRankUnlocker)

void PublicRankUnlocker::InitWithDefine() {
    // Each row hands its own unlock condition to UnlockManager together with a callback. The
    // result of IsUnlocked is dropped, since only the callback matters here.
    for (const config::PublicRankDataDefine& rank : battle::ConfigData().PublicRankData) {
        // Copies the type into the lambda, so the callback doesn't depend on the loop's row when
        // it runs later.
        const auto announce = [type = rank.Type] {
            EventDispatcher::TriggerEvent(EventDef::PublicRankTypeUnlock, type);
        };
        UnlockManager::Instance().IsUnlocked(rank.UnlockCondition, rank.UnlockConditionOperation,
                                             {"PublicRankUnlocker.Announce", announce}, false);
    }
}

} // namespace client
