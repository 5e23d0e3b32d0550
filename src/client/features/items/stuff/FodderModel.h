// How much of each upgrade material the player holds.
#pragma once

#include "base/OrderedMap.h"
#include "client/features/items/stuff/Fodder.h"
#include "framework/mvc/BaseModel.h"

namespace client {

class FodderModel final : public BaseModel {
public:
    // Every fodder looked up so far.
    std::vector<Ref<Fodder>> AllFodders() const;
    // Creates the entry with a count of 0 on first use. Null for an id without a table row.
    Maybe<Fodder> GetFodderByID(int32_t id);
    void Set(int32_t id, int32_t count);
    void Add(int32_t id, int32_t amount);
    void Reset() override { idToFodders_.clear(); }

private:
    OrderedMap<int32_t, Ref<Fodder>> idToFodders_;
};

} // namespace client
