// The portraits and avatar frames that the player has collected.
#pragma once

#include "base/OrderedMap.h"
#include "client/archive/Archive.h"
#include "client/features/items/stuff/CharacterStuff.h"
#include "client/features/items/stuff/ItemChange.h"
#include "client/features/progress/character/AppChannels.h"
#include "framework/mvc/BaseModel.h"

#include <set>

namespace client {

// One of the two collections. Items of other distribution channels are ignored.
template <class Item>
class ProfileCollection {
public:
    explicit ProfileCollection(std::string_view newIDsLabel) : label_(newIDsLabel) {}

    static bool IsValidInChannel(int32_t id) {
        const auto row = Make<Item>(id)->Config;
        return row && IsShownInThisChannel(row->ShowChannels);
    }
    // Every id has an item; its count is 0 unless the player owns it.
    Item& Get(int32_t id) {
        Ref<Item>& item = items_[id];
        if (!item) item = Make<Item>(id);
        return *item;
    }
    // The items that were looked up so far, which include all that the player owns.
    const OrderedMap<int32_t, Ref<Item>>& All() const { return items_; }
    void Set(int32_t id, int32_t count) {
        if (IsValidInChannel(id)) Get(id).Num = count;
    }
    // Returns true if that made the item new.
    bool Add(int32_t id, int32_t amount) {
        if (!IsValidInChannel(id)) return false;
        Item& item = Get(id);
        const bool isFirst = item.Num == 0;
        item.Num = ClampItemCount(int64_t{item.Num} + amount);
        if (isFirst && newIDs_.insert(id).second) Save();
        return isFirst;
    }

    // Obtained, and not yet looked at.
    const std::set<int32_t>& NewIDs() const { return newIDs_; }
    // Returns false if the item wasn't new.
    bool RemoveNew(int32_t id) {
        if (newIDs_.erase(id) == 0) return false;
        Save();
        return true;
    }

    void Clear() {
        items_.clear();
        newIDs_.clear();
    }
    void ArchiveFields(ArchiveWalk& walk) {
        walk.Object(newIDs_, label_, ArchiveTableName::PlayerData, ArchiveType::Player);
    }

private:
    void Save() const { Archive::SaveObject(newIDs_, ArchiveTableName::PlayerData, label_, ArchiveType::Player); }

    std::string_view label_;
    OrderedMap<int32_t, Ref<Item>> items_;
    std::set<int32_t> newIDs_;
};

class AvatarAndPortraitModel final : public BaseModel, public IExposable {
public:
    ProfileCollection<CharacterPortrait> Portraits{"NewPortraitIDSet"};
    ProfileCollection<CharacterAvatarFrame> AvatarFrames{"NewAvatarFrameIDSet"};

    static bool CheckPortraitValidInCurAppChannel(int32_t id);
    static bool CheckAvatarFrameValidInCurAppChannel(int32_t id);

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;
};

} // namespace client
