/*
 * Combines three records to decide which items carry a mark: the new unique ids, the ids already
 * shown, and the first unique id of each id. The shown ids are loaded from and saved to the
 * player's archive, while the first ones arrive through RequestFirstUIDs and ReceiveFirstUIDs.
 * Unset, AddShownID and an accepted reply raise the change event themselves; after Load or SetNew
 * that is left to the caller.
 */
#include "client/features/items/stuff/NewMarks.h"

#include "base/Logger.h"
#include "client/archive/Archive.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "framework/event/EventDispatcher.h"
#include "network/NetManager.h"
#include "platform/time/Time.h"

#include <algorithm>

namespace client {

void NewMarks::Load() {
    shownIDs_.clear();
    Archive::LoadObject(shownIDs_, setup_.archiveTable, setup_.archiveLabel, ArchiveType::Player);
}

void NewMarks::Clear() {
    // This scope guards the receiver in RequestFirstUIDs, which writes to firstUIDs_ through
    // `this`.
    scope_.End();
    newUIDs_.clear();
    shownIDs_.clear();
    firstUIDs_.clear();
}

void NewMarks::RaiseChanged() const {
    EventDispatcher::TriggerEvent(setup_.changed);
}

// Raises no event, so a caller can mark many items and then call RaiseChanged once.
void NewMarks::SetNew(int64_t uid, bool isNew) {
    if (isNew)
        newUIDs_.insert(uid);
    else
        newUIDs_.erase(uid);
}

void NewMarks::Unset(const std::vector<int64_t>& uids) {
    if (uids.empty()) return;
    protocol::UnsetStuffNewC2S request{.GoodsType = static_cast<int32_t>(setup_.type)};
    // The local marks go at once, without waiting for an answer from the server.
    for (const int64_t uid : uids) {
        request.Vals[uid] = false;
        newUIDs_.erase(uid);
    }
    network::NetManager::Send<protocol::MessageID::UnsetStuffNew>(request);
    RaiseChanged();
}

// If items 71 and 72 share id 5 and the server named 71 as the first, only 71 can pass, and only
// until it stops being new or id 5 is added to the shown ids.
bool NewMarks::IsNewType(const StuffData& item) const {
    const auto first = firstUIDs_.find(item.ID);
    return IsNew(item.UID) && first != firstUIDs_.end() && first->second == item.UID &&
           std::ranges::find(shownIDs_, item.ID) == shownIDs_.end();
}

void NewMarks::AddShownID(int32_t id) {
    // A repeated id neither saves the archive nor raises the event.
    if (std::ranges::find(shownIDs_, id) != shownIDs_.end()) return;
    shownIDs_.push_back(id);
    Archive::SaveObject(shownIDs_, setup_.archiveTable, setup_.archiveLabel, ArchiveType::Player, true);
    RaiseChanged();
}

bool NewMarks::RequestFirstOfGained(int32_t id) {
    // The request names only the goods type, not the id, so one is enough for several unknown ids
    // gained in the same frame: the first call sends it and the others return false.
    if (firstUIDs_.contains(id) || lastGainRequestFrame_ == Time::FrameCount()) return false;
    lastGainRequestFrame_ = Time::FrameCount();
    RequestFirstUIDs({});
    return true;
}

void NewMarks::RequestFirstUIDs(Action callback) {
    const auto receive = [this, callback](const protocol::GetPointNewS2C& reply) {
        if (ReceiveFirstUIDs(reply) && callback) callback();
    };
    RedPointController::Instance().RequestGetPointNew(setup_.type, scope_.Guard(receive));
}

bool NewMarks::ReceiveFirstUIDs(const protocol::GetPointNewS2C& reply) {
    // A reply for another goods type leaves the map as it was, and the callback doesn't run.
    if (reply.GoodsType != static_cast<int32_t>(setup_.type)) {
        GAME_ERROR("Type:{0}", reply.GoodsType);
        return false;
    }
    GAME_LOG_T("红点", setup_.firstUIDsLog);
    // The reply replaces the whole map, so an id that it leaves out no longer has a known first
    // item.
    firstUIDs_.clear();
    for (const auto& [id, uid] : reply.Vals) {
        firstUIDs_[id] = uid;
        GAME_LOG_T("红点", "ID:{0} UID:{1}", id, uid);
    }
    RaiseChanged();
    return true;
}

void NewMarks::UnsetFirstUIDs(const std::vector<int32_t>& ids) const {
    if (!ids.empty()) RedPointController::RequestUnsetPointNew(setup_.type, ids);
}

// Only sends the request. The entries stay in firstUIDs_ until a later reply replaces them or
// Clear runs.
void NewMarks::ClearUselessFirstUIDs(const std::function<bool(int64_t)>& isOwned) const {
    std::vector<int32_t> useless;
    for (const auto& [id, uid] : firstUIDs_)
        if (!IsNew(uid) || !isOwned(uid)) useless.push_back(id);
    UnsetFirstUIDs(useless);
}

} // namespace client
