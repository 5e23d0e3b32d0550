/*
 * Brings the server's tutorial data into the model and reconciles the finished guides with those
 * kept on the device. Init passes the guide part to InitGuideData, which runs SyncFinishedGuideIDs
 * first and then copies the counters of the parts that are present. The counters aren't archived,
 * so after Reset they stay zero until Init runs again.
 */
#include "client/features/progress/guide/GuideModel.h"

#include "client/features/progress/guide/GuideController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "protocol/Request.h"

#include <algorithm>
#include <iterator>

namespace client {

MODEL(GuideModel)

void GuideModel::Init(const protocol::InitGameGuideDataS2C& data) {
    // Appends, so Reset has to come between two calls of Init, or the comics are listed twice.
    if (data.Comic)
        FinishedComics.insert(FinishedComics.end(), data.Comic->Finished.begin(), data.Comic->Finished.end());
    InitGuideData(data.Guide.Get());
}

void GuideModel::InitGuideData(const protocol::GuideData* guide) {
    // Without guide data the server counts as having finished nothing, and the device's guides are
    // sent to it.
    SyncFinishedGuideIDs(guide ? guide->Finished : std::vector<int32_t>());
    if (!guide) return;
    if (guide->Weapon) {
        for (const auto& [quality, times] : guide->Weapon->WeaponsTakeOnCounts)
            QualityToWeaponTakeOnTimes[static_cast<config::Quality>(quality)] = times;
        WeaponStrengthenTimes = guide->Weapon->WeaponStrengthenCount;
    }
    if (guide->Hero)
        for (const auto& [heroID, times] : guide->Hero->AwakenActiveCounts) HeroIdToAwakenActiveTimes[heroID] = times;
    if (guide->Afk) {
        TotalAfkRewardTimes = guide->Afk->TotalAfkRewardCount;
        TotalAfkAccelerateTimes = guide->Afk->TotalAfkAccelerateCount;
        TotalAfkUpgradeTimes = guide->Afk->TotalAfkUpgradeCount;
    }
    if (guide->SkillStone) {
        SkillStoneAscendTimes = guide->SkillStone->AscendCount;
        SkillStoneStrengthenTimes = guide->SkillStone->StrengthenCount;
    }
    if (guide->Gashapon)
        for (const auto& [poolID, times] : guide->Gashapon->TotalGashaponCount) PoolIdToGashaponTimes[poolID] = times;
}

void GuideModel::SyncFinishedGuideIDs(std::vector<int32_t> serverIDs) {
    // Both lists must be sorted for set_difference, and for the comparison to ignore order.
    std::ranges::sort(serverIDs);
    std::ranges::sort(FinishedGuideIDs);
    if (serverIDs != FinishedGuideIDs) {
        std::vector<int32_t> all = serverIDs;
        // With {1, 3} on the server and {1, 2} here, the difference is {2} and `all` becomes {1,
        // 3, 2}: requests go out for these three, and the device saves them.
        std::ranges::set_difference(FinishedGuideIDs, serverIDs, std::back_inserter(all));
        if (all != serverIDs)
            for (const int32_t id : all) GuideController::Instance().RequestSetGuideProgress(id);
        if (all != FinishedGuideIDs) {
            FinishedGuideIDs = std::move(all);
            Archive::Save(*this);
        }
    }
    // Fires even if both lists agreed.
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::GuideComplete);
}

void GuideModel::Reset() {
    FinishedGuideIDs.clear();
    FinishedComics.clear();
    QualityToWeaponTakeOnTimes.clear();
    HeroIdToAwakenActiveTimes.clear();
    PoolIdToGashaponTimes.clear();
    WeaponStrengthenTimes = 0;
    TotalAfkAccelerateTimes = 0;
    TotalAfkRewardTimes = 0;
    TotalAfkUpgradeTimes = 0;
    SkillStoneAscendTimes = 0;
    SkillStoneStrengthenTimes = 0;
}

void GuideModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Object(FinishedGuideIDs, "FinishedGuideIDs", "PlayerData", ArchiveType::Player);
}

} // namespace client
