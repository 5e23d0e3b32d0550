// The marks that draw the player to weapons or skill stones. The server keeps which items are new and which item was
// the first of its id; the device keeps the ids that the player has been shown.
#pragma once

#include "base/Delegate.h"
#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "framework/event/Event.h"

#include <functional>
#include <map>
#include <set>
#include <string_view>

namespace protocol {
struct GetPointNewS2C;
}

namespace client {

class NewMarks {
public:
    struct Setup {
        config::GoodsType type;
        Event<> changed; // raised whenever a red dot may have changed
        std::string_view archiveTable;
        std::string_view archiveLabel;
        std::string_view firstUIDsLog;
    };
    explicit NewMarks(const Setup& setup) : setup_(setup) {}

    void Load();
    void Clear();
    void RaiseChanged() const;

    bool IsNew(int64_t uid) const { return newUIDs_.contains(uid); }
    // On the client only.
    void SetNew(int64_t uid, bool isNew);
    void ClearNew() { newUIDs_.clear(); }
    // Clears the marks here and on the server.
    void Unset(const std::vector<int64_t>& uids);

    // The first item of its id, still new, and of an id that the player hasn't been shown.
    bool IsNewType(const StuffData& item) const;
    // Asks the server if the first item of a gained id is unknown, and returns whether it did. One request serves all
    // the gains of a frame.
    bool RequestFirstOfGained(int32_t id);
    void AddShownID(int32_t id);
    // The callback runs only on success.
    void RequestFirstUIDs(Action callback);
    void UnsetFirstUIDs(const std::vector<int32_t>& ids) const;
    // Tells the server to forget first items that are gone or no longer new.
    void ClearUselessFirstUIDs(const std::function<bool(int64_t uid)>& isOwned) const;

private:
    bool ReceiveFirstUIDs(const protocol::GetPointNewS2C& reply);

    Setup setup_;
    std::set<int64_t> newUIDs_;
    std::vector<int32_t> shownIDs_;
    std::map<int32_t, int64_t> firstUIDs_;
    int64_t lastGainRequestFrame_ = -1;
    OwnerScope scope_;
};

} // namespace client
