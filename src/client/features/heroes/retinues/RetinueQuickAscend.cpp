// Quick ascension: the server merges all spare copies of the retinues at once.
#include "client/features/heroes/retinues/RetinueController.h"

#include "client/features/heroes/ascension/AscensionEvents.h"
#include "client/features/heroes/retinues/RetinueEvents.h"
#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RetinueAscendDefine.h"

#include <algorithm>
#include <map>

namespace client {

namespace {

// The copies of one retinue at one ascend id.
struct QuickAscendData {
    int32_t NormalNum = 0; // in no slot
    int32_t FightRetinueNum = 0;
    int32_t SupportRetinueNum = 0;
};
using QuickAscendGroups = std::map<int32_t, QuickAscendData>; // by ascend id

// Replays one step of the merge on counts. `material` may be `group` itself. Returns true as soon as the step needs a
// support retinue as material.
bool MergeNeedsSupport(const QuickAscendData& group, QuickAscendData& material, QuickAscendData& next, int32_t need) {
    if (group.FightRetinueNum > 0) {
        // The fighting copy comes first and takes unused copies as material. With `need` 2 and 3
        // unused copies, 1 stays unused and the fighter is counted at the next ascend id.
        if (material.NormalNum >= need) {
            material.NormalNum -= need;
            material.FightRetinueNum = 0;
            next.FightRetinueNum = 1;
        } else if (material.NormalNum + material.SupportRetinueNum >= need) {
            // Unused copies alone fall short, but support copies would fill the gap: `need` 2 with
            // 1 unused and 1 support copy ends the replay here. If even both together are too few,
            // the fighter stays where it is.
            return true;
        }
    }
    if (group.SupportRetinueNum > 0) {
        // Each support copy that ascends costs `need` unused ones, so the smaller of the two
        // numbers decides. With 4 support and 2 unused copies and `need` 2, min(4, 1) = 1 ascends,
        // which leaves 3 support and 0 unused.
        const int32_t ascended = std::min(group.SupportRetinueNum, material.NormalNum / need);
        material.SupportRetinueNum -= ascended;
        material.NormalNum -= ascended * need;
        next.SupportRetinueNum += ascended;
        // One of the remaining support copies would ascend and the others be its material, so more
        // than `need` copies must be left. In the example above 3 > 2, and the answer is true;
        // with 2 left it would not be.
        if (material.SupportRetinueNum > 0 && material.SupportRetinueNum + material.NormalNum > need) return true;
    }
    // When material and group are the same, a merge of unused copies takes `need` + 1 of them: the
    // one that ascends and its material. With 7 copies and `need` 2, 7 / 3 = 2 move up and 7 % 3 =
    // 1 stays.
    if (group.NormalNum > need) {
        next.NormalNum += material.NormalNum / (need + 1);
        material.NormalNum %= need + 1;
    }
    return false;
}

// Walks the ascend ids upwards, because the results of step `id` are added to group `id + 1` and
// may be merged again in the next round. The counts in `groups` are used up on the way.
bool CopiesNeedSupport(QuickAscendGroups& groups) {
    const auto tables = config::DataTableManager::Instance().ConfigData();
    const int32_t lastStep = std::min(tables->RetinueAscend.Count(), config::Global::Define()->RetinueAutoAscendMaxID);
    for (int32_t id = 1; id <= lastStep; id++) {
        const auto step = groups.contains(id) ? tables->GetRetinueAscendByID(id) : nullptr;
        // `NeedNum` is a divisor in MergeNeedsSupport, so it must be at least 1. Ids without
        // copies or without material are skipped.
        if (!step || step->NeedNum < 1 || !groups.contains(step->NeedRetinueAscendID)) continue;
        // `groups[id + 1]` may insert a new group. The other two references survive that, because
        // inserting into a std::map invalidates none.
        if (MergeNeedsSupport(groups[id], groups[step->NeedRetinueAscendID], groups[id + 1], step->NeedNum))
            return true;
    }
    return false;
}

} // namespace

// Tells whether quick ascension would use up a support retinue, by replaying it on counts. The
// owned retinues themselves are not changed.
bool RetinueController::SimulateQuickAscend() const {
    std::map<int32_t, QuickAscendGroups> byRetinueID;
    // Enters the kinds in the line-up with no copies yet, so that the loop below can drop the
    // copies of other kinds.
    for (const Ref<RetinueData>& retinue : ActiveRetinue())
        if (retinue) byRetinueID.try_emplace(retinue->ID);
    const int32_t maxAscendID = config::Global::Define()->RetinueAutoAscendMaxID;
    for (const auto& [uid, retinue] : model_->UIDToRetinueData()) {
        if (retinue->AscendID() > maxAscendID || !byRetinueID.contains(retinue->ID)) continue;
        QuickAscendData& group = byRetinueID[retinue->ID][retinue->AscendID()];
        if (retinue->IsFightRetinue())
            group.FightRetinueNum++;
        else if (retinue->IsSupportRetinue())
            group.SupportRetinueNum++;
        else
            group.NormalNum++;
    }
    return std::ranges::any_of(byRetinueID, [](auto& entry) { return CopiesNeedSupport(entry.second); });
}

void RetinueController::RequestRetinueQuickAscend(Action callback) {
    SendCmd(UICMD::PlaySkillStoneQuickAscendAnim);
    const auto apply = [this, callback](const auto& reply) {
        if (reply && reply->Retinue) return ReceiveQuickAscend(*reply->Retinue, callback);
        // The ascension screen stays busy until it gets a result.
        if (!reply.IsDuplicate)
            SendCmd(UICMD::GotQuickAscendResult, StuffData::Stuffs(), StuffData::Stuffs(), StuffData::Stuffs());
    };
    requests_.Ask<protocol::MessageID::RetinueQuickAscend>({}, apply, {.failureLog = "请求随从一键合成失败,Code={0}"});
}

// Compares the owned retinues with the server's new collection to learn what the merge did. If 11,
// 12 and 13 are owned and the reply has only 11, at a higher ascend level, then 11 has ascended
// and 12 and 13 were used.
void RetinueController::ReceiveQuickAscend(const protocol::RetinueData& collection, const Action& callback) {
    std::vector<int64_t> ascendedUIDs;
    std::vector<int64_t> deletedUIDs;
    StuffData::Stuffs used;
    for (const auto& [uid, retinue] : model_->UIDToRetinueData()) {
        const protocol::Retinue* now = collection.Own.Find(uid);
        if (!now) {
            deletedUIDs.push_back(uid);
            used.emplace_back(retinue);
        } else if (now->AscendLv > retinue->AscendID()) {
            ascendedUIDs.push_back(uid);
        }
    }
    // Waits until the loop above is done with the map, and comes before InitByData, which replaces
    // all retinues and would leave nothing to remove with a reason.
    for (const int64_t uid : deletedUIDs) RemoveRetinue(uid, config::ItemChangeReason::WeaponAscendConsume);
    model_->InitByData(collection);
    RequestUnsetRetinueStuffNewState(ascendedUIDs);
    RequestUnsetRetinueStuffNewState(deletedUIDs);

    // Looks the retinues up again by unique id, because InitByData has replaced the collection and
    // the result must show the new ascend ids.
    StuffData::Stuffs ascended;
    for (const int64_t uid : ascendedUIDs)
        if (const Maybe<RetinueData> retinue = model_->Find(uid)) ascended.emplace_back(retinue.Get());
    if (callback) callback();
    SendCmd(UICMD::RefreshRetinueMainView);
    SendCmd(UICMD::GotQuickAscendResult, ascended, StuffData::Stuffs(), used);
}

} // namespace client
