/*
 * Stores the owned retinues by unique id, with two structures derived from them: an index of keys
 * and a ranking by ascension step. Adding, removing and changing a step must update all of them
 * together, so a step is changed through SetAscendID. The line-up refers to the same objects, and
 * the ids already shown are saved in the player's archive.
 */
#include "client/features/heroes/retinues/RetinueModel.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/features/heroes/retinues/RetinueEvents.h"
#include "client/features/items/stuff/ItemChange.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/event/EventDispatcher.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

MODEL(RetinueModel)

namespace {

constexpr std::string_view ShownRetinuesLabel = "ShownNewRetinueID_v20";

} // namespace

int32_t RetinueModel::RetinueHelperNum() {
    // A negative setting counts as 0, so the fighting slot exists in any case.
    return std::max(0, config::Global::Define()->HelpsRetinueNum);
}

void RetinueModel::InitByData(const protocol::RetinueData& data) {
    ClearOwned();
    for (const auto& [key, record] : data.Own) {
        const auto retinue = Make<RetinueData>(record);
        // Retinues that fail the configuration check are left out, so one bad record doesn't stop
        // the rest. For a repeated unique id the first record stays and is indexed once.
        if (!retinue->IsConfigured())
            EngineLog::Error(
                Format("Skipped retinue {0}: id {1}, ascend id {2}", record.Uid, record.Id, record.AscendLv));
        else if (owned_.emplace(record.Uid, retinue).second)
            AddToIndexes(*retinue);
    }
    // One fighting slot plus the support slots: a setting of 4 gives 5 slots.
    ActiveRetinue.resize(static_cast<size_t>(RetinueHelperNum()) + 1);
    for (const auto& [position, uid] : data.Retinue) {
        // A unique id of 0 means an empty slot and passes without an error.
        if (position >= 0 && position < std::ssize(ActiveRetinue) && (uid == 0 || Find(uid)))
            ActiveRetinue[static_cast<size_t>(position)] = Find(uid).Get();
        else
            EngineLog::Error(Format("Skipped retinue {0} in position {1}", uid, position));
    }
}

// Unlike InitByData, this also forgets the ids already shown.
void RetinueModel::Reset() {
    ClearOwned();
    shownNewRetinueID_.clear();
}

void RetinueModel::ClearOwned() {
    ActiveRetinue.clear();
    owned_.clear();
    index_.Clear();
    ranking_.clear();
}

Maybe<RetinueData> RetinueModel::Find(int64_t uid) const {
    const auto found = owned_.find(uid);
    return found == owned_.end() ? nullptr : found->second.Get();
}

bool RetinueModel::AddRetinue(RetinueData* retinueData, config::ItemChangeReason reason) {
    if (!retinueData) {
        EngineLog::Error("添加的随从为空");
        return false;
    }
    if (Find(retinueData->UID)) return false;
    ItemChange{reason, std::to_string(retinueData->ID), retinueData->Type, retinueData->ID, 1, 0, 1}.TrackGain();
    AddToIndexes(*retinueData);
    owned_[retinueData->UID] = retinueData;
    EventDispatcher::TriggerEvent(EventDef::RetinueAdded);
    return true;
}

bool RetinueModel::RemoveRetinue(int64_t uid, config::ItemChangeReason reason) {
    const Maybe<RetinueData> retinue = Find(uid);
    if (!retinue) {
        EngineLog::Error("想要删除空的随从");
        return false;
    }
    ItemChange{reason, std::to_string(retinue->ID), retinue->Type, retinue->ID, 1, 1, 0}.TrackUse();
    // Erasing from `owned_` may destroy the retinue, so everything that reads it comes first.
    RemoveFromIndexes(*retinue);
    owned_.erase(uid);
    EventDispatcher::TriggerEvent(EventDef::RetinueRemoved);
    return true;
}

void RetinueModel::SetAscendID(int64_t uid, int32_t ascendID) {
    const Maybe<RetinueData> retinue = Find(uid);
    if (!retinue) return;
    // The ranking entry contains the step, so it must be removed while the old step is still set.
    // Going from 2 to 3, unique id 7 swaps {-2, 7} for {-3, 7}; changed first, {-2, 7} would stay
    // behind.
    RemoveFromIndexes(*retinue);
    retinue->ascendID_ = ascendID;
    AddToIndexes(*retinue);
}

void RetinueModel::AddToIndexes(const RetinueData& retinue) {
    index_.Add(retinue.Key());
    // The step is negated so that the highest comes first; equal steps are ordered by lower unique
    // id.
    ranking_.emplace(-retinue.AscendID(), retinue.UID);
}

void RetinueModel::RemoveFromIndexes(const RetinueData& retinue) {
    index_.Remove(retinue.UID);
    ranking_.erase({-retinue.AscendID(), retinue.UID});
}

bool RetinueModel::IsFirstHighest(const RetinueBase& retinue) const {
    // True for the first in the ranking, for a retinue that would come before it, and when none is
    // owned. With {-5, 9} in front, {-4, 3} fails.
    return ranking_.empty() || *ranking_.begin() >= std::pair(-retinue.AscendID(), retinue.UID);
}

void RetinueModel::AddShownNewRetinue(std::span<const int64_t> ids) {
    shownNewRetinueID_.insert(ids.begin(), ids.end());
    Archive::SaveObject(shownNewRetinueID_, ArchiveTableName::PlayerData, ShownRetinuesLabel, ArchiveType::Player,
                        true);
    EventDispatcher::TriggerEvent(EventDef::RefreshRetinueRedDot);
}

void RetinueModel::LoadShownNewRetinues() {
    shownNewRetinueID_.clear();
    Archive::LoadObject(shownNewRetinueID_, ArchiveTableName::PlayerData, ShownRetinuesLabel, ArchiveType::Player);
}

void RetinueModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Object(shownNewRetinueID_, "ShownNewRetinueID", ArchiveTableName::PlayerData, ArchiveType::Player);
}

} // namespace client
