// Which received items the player hasn't looked at in the bag. Gift packs are marked by id in the player's archive,
// weapons by the server's marks. Fodder ids are archived too, but never shown as new.
#pragma once

#include "client/features/items/stuff/StuffData.h"

namespace client {

class NewStuffManager {
public:
    // Loads the archived marks.
    void Init();
    void Clear();

    void AddNew(StuffData& stuff);
    bool IsNew(const StuffData& stuff) const;
    void RemoveNew(StuffData& stuff);

private:
    // Each id once. Null for a goods type that isn't marked by id.
    std::vector<int32_t>* IdsOf(config::GoodsType type);
    bool AddID(config::GoodsType type, int32_t id);
    void SaveArchive(config::GoodsType changed) const;

    std::vector<int32_t> fodderIds_;
    std::vector<int32_t> giftPackIds_;
};

} // namespace client
