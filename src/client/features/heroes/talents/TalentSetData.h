// A talent tree: a grid of three columns whose cells are linked from prerequisite to dependent talent. Each hero has
// one, and one is shared by all heroes.
#pragma once

#include "base/Object.h"
#include "client/features/heroes/talents/TalentNodeData.h"

#include <span>
#include <vector>

namespace client {

class TalentSetData final : public Object {
public:
    // An empty grid. With `reversY` its rows run upward.
    TalentSetData(int32_t id, bool reversY) : ID(id), ReversY(reversY) {}
    // Linked grids of a talent group. Activated ids that the group doesn't have are ignored.
    static Ref<TalentSetData> ForHero(int32_t groupID, std::span<const int32_t> activatedIDs);
    static Ref<TalentSetData> ForAccount(int32_t groupID, std::span<const int32_t> activatedIDs);

    const int32_t ID; // the talent group
    const bool ReversY;

    // Every cell, row by row.
    const std::vector<TalentNodeData*>& NodeDataList() const { return nodes_; }
    // The node must be new: nothing else may refer to it yet.
    void Add(Ref<TalentNodeData> node);
    void SetupAllTalentNodeDataRelation();

    int32_t Count() const { return static_cast<int32_t>(nodes_.size()); }
    int32_t GetTalentNodeCount() const;
    int32_t ActivatedCount() const;
    Maybe<TalentNodeData> GetTalentNodeData(int32_t id) const;
    // Logs an error if there is no such cell.
    Maybe<TalentNodeData> GetTalentNodeData(int32_t x, int32_t y) const;
    std::vector<int32_t> GetActiveAffixList() const { return ActiveAffixes(false); }
    // Only the affixes that apply to every hero.
    std::vector<int32_t> GetAllHeroAffectAffixList() const { return ActiveAffixes(true); }

    // Decides which nodes can be activated, from the account level and the activated talents.
    void RefreshAllState();
    // Takes every activation back.
    void Reset();
    // Takes these activations back and refreshes the rest.
    void ResetNodes(std::span<const int32_t> ids);

private:
    void AddTalentsOfGroup(bool emptyCellsNeedLevel);
    TalentNodeData& AddEmptyCell();
    void LinkAndActivate(std::span<const int32_t> activatedIDs);
    bool LinkThroughEmptyCells(TalentNodeData& node, TalentNodeData& front);
    std::vector<int32_t> ActiveAffixes(bool allHeroEffectOnly) const;

    std::vector<Part<TalentNodeData>> parts_;
    std::vector<TalentNodeData*> nodes_;
};

} // namespace client
