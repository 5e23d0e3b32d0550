/*
 * Holds the state and links of one grid cell and looks up what its talent is called, does and
 * costs. The lookups form a chain: the TalentSet row gives the talent, the talent gives the affix,
 * and each getter returns null as soon as a link is missing. Found rows are kept in mutable
 * fields, so const getters can fill them. The texts, icon, size and cost fall back to empty or
 * default values where the chain breaks.
 */
#include "client/features/heroes/talents/TalentNodeData.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "config/DataTableManager.h"
#include "config/records/AffixesDefine.h"
#include "config/records/TalentDefine.h"
#include "config/records/TalentSetDefine.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>

namespace client {

TalentNodeData::TalentNodeData(int32_t id, int32_t setID, int32_t x, int32_t y) : ID(id), SetID(setID), X(x), Y(y) {}
TalentNodeData::~TalentNodeData() = default;

// Ignores ID, so empty cells, whose SetID is 0, are equal wherever their positions match, even
// across two grids. Compare only nodes of the same grid.
bool TalentNodeData::Equals(const TalentNodeData* other) const {
    return other && SetID == other->SetID && X == other->X && Y == other->Y;
}

// X decides before Y, and ReversY swaps only up and down. From Y 2 to Y 3 in the same column the
// result is Down, or Up when ReversY is set.
LineDirection TalentNodeData::GetDir(const TalentNodeData& other) const {
    if (other.X != X) return other.X > X ? LineDirection::Right : LineDirection::Left;
    if (other.Y != Y) return (other.Y > Y) != ReversY ? LineDirection::Down : LineDirection::Up;
    EngineLog::Error(Format("节点坐标相同({0}, {1}), ID: {2}, nodeData.ID: {3}", X, Y, ID, other.ID));
    return LineDirection::None;
}

void TalentNodeData::SetPreTalentNodeData(TalentNodeData& pre) {
    PreNodeDataList.push_back(&pre);
    pre.NextNodeDataList.push_back(this);
}

void TalentNodeData::SetActivateState(client::ActivateState state) {
    state_ = state;
    if (state != client::ActivateState::CanActivate) return;
    // Lines that cross in opposite directions link their empty cells in a ring, so each cell is visited once.
    std::vector<TalentNodeData*> reached{this};
    // Goes by index because push_back can move the vector's storage, which would break iterators.
    // Talents stop the walk; only empty cells take the state.
    for (size_t i = 0; i < reached.size(); i++) {
        for (TalentNodeData* next : reached[i]->NextNodeDataList) {
            if (!next->IsEmpty() || std::ranges::count(reached, next) > 0) continue;
            next->state_ = state;
            reached.push_back(next);
        }
    }
}

bool TalentNodeData::CanActivateNow() const {
    return !IsEmpty() && state_ == client::ActivateState::CanActivate && CostStuffEnough();
}

// A talent's row wins over needLv_, so SetNeedLv has an effect only where no row is found.
int32_t TalentNodeData::NeedLv() const {
    const auto row = TalentSetDefine();
    return row ? row->NeedCharacterLv : needLv_;
}

bool TalentNodeData::HasPreNode() const {
    const auto row = TalentSetDefine();
    return row && !row->FrontNodeID.empty();
}

Maybe<const config::TalentSetDefine> TalentNodeData::TalentSetDefine() const {
    // A failed lookup leaves the field null and is repeated at the next call. Empty cells never
    // reach the table.
    if (!talentSetDefine_ && !IsEmpty())
        talentSetDefine_ = config::DataTableManager::Instance().ConfigData()->GetTalentSetByID(ID);
    return talentSetDefine_;
}

Maybe<const config::TalentDefine> TalentNodeData::TalentDefine() const {
    if (!talentDefine_ && TalentSetDefine())
        talentDefine_ = config::DataTableManager::Instance().ConfigData()->GetTalentByID(TalentSetDefine()->TalentID);
    return talentDefine_;
}

Maybe<const config::AffixesDefine> TalentNodeData::AffixesDefine() const {
    if (!affixesDefine_ && TalentDefine())
        affixesDefine_ = config::DataTableManager::Instance().ConfigData()->GetAffixesByID(TalentDefine()->AffixesID);
    return affixesDefine_;
}

Maybe<StuffData> TalentNodeData::CostStuff() const {
    const auto row = TalentSetDefine();
    // The cost is generated once and then shared by later calls, so callers get the same object
    // each time.
    if (!costStuff_ && row)
        costStuff_ = StuffFactory::Generate(row->CostGoodsType, row->CostGoodsID, row->CostGoodsNum);
    return costStuff_;
}

std::string TalentNodeData::Name() const {
    return TalentDefine() ? LocalizedStr(TalentDefine()->TalentName) : "";
}

std::string TalentNodeData::Desc() const {
    return AffixesDefine() ? LocalizedStr(AffixesDefine()->DecText) : "";
}

std::string TalentNodeData::Icon() const {
    return AffixesDefine() ? std::string(AffixesDefine()->Icon) : "";
}

config::TalentSize TalentNodeData::Size() const {
    // An empty cell or a missing row counts as small, which the tutorial's search for bigger
    // talents relies on.
    return TalentDefine() ? TalentDefine()->Size : config::TalentSize::Small;
}

bool TalentNodeData::CostStuffEnough() const {
    return CostStuff() && ItemUtility::IsEnough(*CostStuff());
}

bool TalentNodeData::IsCostFodder() const {
    const auto row = TalentSetDefine();
    return row && row->CostGoodsType == config::GoodsType::Fodder;
}

std::string TalentNodeData::ToString() const {
    const std::string text = Format("ID: {0} Pos: ({1}, {2}), NeedLv: {3}, 状态: {4}, ", ID, X, Y, NeedLv(), state_);
    if (IsEmpty()) return text + "空节点";
    return Format("{0}TalentID: {1}, Name: {2}", text, TalentDefine() ? TalentDefine()->ID : 0, Name());
}

} // namespace client
