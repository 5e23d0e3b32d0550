// The skill stones that the player owns.
#pragma once

#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/items/stuff/OwnedItems.h"
#include "framework/mvc/BaseModel.h"

namespace client {

class SkillStoneModel final : public BaseModel {
public:
    OwnedItems<SkillStone> SkillStones;

    // Replaces a stone with the same unique id. Returns false for null, and for a stone without unique id or table
    // rows.
    bool Add(SkillStone* stone);
    void Remove(int64_t uid);
    // Raises one event for the whole list.
    void ReplaceAll(const std::vector<Ref<SkillStone>>& stones);
    void Reset() override { SkillStones.Clear(); }

private:
    bool Put(SkillStone* stone);
};

} // namespace client
