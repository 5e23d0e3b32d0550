// One cell of a talent grid: a talent, or an empty cell that carries the line between two talents.
#pragma once

#include "base/Enum.h"
#include "base/Object.h"
#include "client/Names.h"
#include "config/enums/TalentSize.h"

#include <cstdint>
#include <string>
#include <vector>

namespace config {
struct AffixesDefine;
struct TalentDefine;
struct TalentSetDefine;
} // namespace config

namespace client {

class StuffData;

enum class ActivateState : int32_t { CanActivate, Activated, CannotActivate };
BASE_ENUM(ActivateState, CanActivate, Activated, CannotActivate)
enum class LineDirection : int32_t { Up, Right, Down, Left, None };
BASE_ENUM(LineDirection, Up, Right, Down, Left, None)

// A part of its TalentSetData: a Ref to a node keeps the whole grid, so the links are plain pointers.
class TalentNodeData final : public Object {
public:
    static constexpr int32_t Columns = 3;

    TalentNodeData(int32_t id, int32_t setID, int32_t x, int32_t y);
    ~TalentNodeData() override;

    const int32_t ID; // of its TalentSet row; 0 for an empty cell
    const int32_t SetID;
    const int32_t X; // from 1
    const int32_t Y; // from 1
    bool ReversY = false;
    std::vector<TalentNodeData*> PreNodeDataList;
    std::vector<TalentNodeData*> NextNodeDataList;

    bool IsEmpty() const { return ID == 0; }
    int32_t GetIndexInList() const { return X + Columns * Y - Columns - 1; }
    bool Equals(const TalentNodeData* other) const;
    // A diagonal neighbour is to the left or right.
    LineDirection GetDir(const TalentNodeData& other) const;
    // Links both ways.
    void SetPreTalentNodeData(TalentNodeData& pre);

    client::ActivateState ActivateState() const { return state_; }
    // CanActivate also passes on along the empty cells that follow.
    void SetActivateState(client::ActivateState state);
    bool IsActivatedTalent() const { return !IsEmpty() && state_ == client::ActivateState::Activated; }
    // A talent in the state CanActivate whose cost the player holds.
    bool CanActivateNow() const;

    // The account level that it needs. Only empty cells use the value that is set.
    int32_t NeedLv() const;
    void SetNeedLv(int32_t level) { needLv_ = level; }
    bool HasPreNode() const;

    // Null for empty cells and missing rows.
    Maybe<const config::TalentSetDefine> TalentSetDefine() const;
    Maybe<const config::TalentDefine> TalentDefine() const;
    Maybe<const config::AffixesDefine> AffixesDefine() const;
    Maybe<StuffData> CostStuff() const;

    std::string Name() const;
    std::string Desc() const;
    std::string Icon() const;
    config::TalentSize Size() const;
    bool CostStuffEnough() const;
    bool IsCostFodder() const;
    std::string ToString() const override;

private:
    client::ActivateState state_ = client::ActivateState::CannotActivate;
    int32_t needLv_ = 0;
    mutable Maybe<const config::TalentSetDefine> talentSetDefine_;
    mutable Maybe<const config::TalentDefine> talentDefine_;
    mutable Maybe<const config::AffixesDefine> affixesDefine_;
    mutable Ref<StuffData> costStuff_;
};

} // namespace client
