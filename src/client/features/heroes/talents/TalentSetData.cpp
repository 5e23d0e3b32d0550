/*
 * Builds a talent grid from table rows and keeps the activation state of its cells. The factories
 * first fill the grid row by row, adding empty cells in the gaps, then link talents to their
 * prerequisites and mark the activated ones. Other cells stay at CannotActivate until
 * RefreshAllState or a reset decides on them. parts_ holds the nodes, while nodes_ lists the same
 * nodes in the same order for searching.
 */
#include "client/features/heroes/talents/TalentSetData.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/features/heroes/talents/TalentController.h"
#include "client/features/progress/character/CharacterController.h"
#include "config/DataTableManager.h"
#include "config/records/AffixesDefine.h"
#include "config/records/TalentDefine.h"
#include "config/records/TalentSetDefine.h"

#include <algorithm>
#include <cstdlib>

namespace client {

namespace {

constexpr int32_t MostTalentRows = 10000; // a larger Y is a fault of the table, and would fill the memory with cells

// Returns pointers into the config table, sorted by Y and then X, because AddTalentsOfGroup only
// ever fills gaps forwards. Rows outside the grid are logged and left out.
std::vector<const config::TalentSetDefine*> RowsInGridOrder(int32_t groupID) {
    std::vector<const config::TalentSetDefine*> rows;
    for (const config::TalentSetDefine& row : config::DataTableManager::Instance().ConfigData()->TalentSet) {
        if (row.TalentGroupID != groupID) continue;
        if (row.X >= 1 && row.X <= TalentNodeData::Columns && row.Y >= 1 && row.Y <= MostTalentRows)
            rows.push_back(&row);
        else
            EngineLog::Error(Format("Talent node {0} lies outside the grid: ({1}, {2})", row.ID, row.X, row.Y));
    }
    std::ranges::stable_sort(rows, {}, [](const auto* row) { return std::pair(row->Y, row->X); });
    return rows;
}

// The two values must differ: equal ones would give a step away from the target.
int32_t StepTowards(int32_t from, int32_t to) {
    return from < to ? from + 1 : from - 1;
}

} // namespace

// Empty cells of a hero's grid keep level 0, so the account level doesn't close them.
Ref<TalentSetData> TalentSetData::ForHero(int32_t groupID, std::span<const int32_t> activatedIDs) {
    const auto set = Make<TalentSetData>(groupID, false);
    set->AddTalentsOfGroup(false);
    set->LinkAndActivate(activatedIDs);
    return set;
}

// Rows run upward here, and empty cells get a level of their own, so that lines through them
// respect the account level.
Ref<TalentSetData> TalentSetData::ForAccount(int32_t groupID, std::span<const int32_t> activatedIDs) {
    const auto set = Make<TalentSetData>(groupID, true);
    set->AddTalentsOfGroup(true);
    set->LinkAndActivate(activatedIDs);
    return set;
}

void TalentSetData::AddTalentsOfGroup(bool emptyCellsNeedLevel) {
    for (const config::TalentSetDefine* row : RowsInGridOrder(ID)) {
        auto node = Make<TalentNodeData>(row->ID, row->TalentGroupID, row->X, row->Y);
        // With talents at (2,1) and (1,3), the indices are 1 and 6. One empty cell goes before the
        // first; then (3,1) and the whole second row go before the second.
        while (Count() < node->GetIndexInList()) {
            const TalentNodeData* last = nodes_.empty() ? nullptr : nodes_.back();
            TalentNodeData& cell = AddEmptyCell();
            // A gap takes the level of the cell to its left. At the start of a row there is none,
            // so it takes the level of the talent that comes next.
            if (emptyCellsNeedLevel) cell.SetNeedLv(last && last->Y == cell.Y ? last->NeedLv() : node->NeedLv());
        }
        Add(std::move(node));
    }
    // Lines also run through the last row.
    while (Count() % TalentNodeData::Columns != 0) {
        // A count that isn't a multiple of three is above zero, so back() exists. The level is
        // read before the new cell becomes the last one.
        const int32_t level = nodes_.back()->NeedLv();
        TalentNodeData& cell = AddEmptyCell();
        if (emptyCellsNeedLevel) cell.SetNeedLv(level);
    }
}

TalentNodeData& TalentSetData::AddEmptyCell() {
    // The position follows from the count: with 4 cells present, the next one is at X 2, Y 2.
    Add(Make<TalentNodeData>(0, 0, Count() % TalentNodeData::Columns + 1, Count() / TalentNodeData::Columns + 1));
    return *nodes_.back();
}

// The raw pointer is stored before the Ref is moved into parts_. ReversY is copied so that the
// node's GetDir agrees with the grid.
void TalentSetData::Add(Ref<TalentNodeData> node) {
    node->ReversY = ReversY;
    nodes_.push_back(node.Get());
    parts_.emplace_back(this, std::move(node));
}

void TalentSetData::LinkAndActivate(std::span<const int32_t> activatedIDs) {
    SetupAllTalentNodeDataRelation();
    for (TalentNodeData* node : nodes_)
        if (!node->IsEmpty() && std::ranges::count(activatedIDs, node->ID) > 0)
            node->SetActivateState(ActivateState::Activated);
}

// A front node at distance 1 is linked directly. A diagonal one has distance 2 and needs a path of
// cells between them, since lines run only along rows and columns.
void TalentSetData::SetupAllTalentNodeDataRelation() {
    for (TalentNodeData* node : nodes_) {
        if (!node->HasPreNode()) continue;
        for (const int32_t frontID : node->TalentSetDefine()->FrontNodeID) {
            const Maybe<TalentNodeData> front = GetTalentNodeData(frontID);
            if (!front)
                EngineLog::Error(
                    Format("节点【TalentSetID: {0},XY:({1},{2})】的前置节点配置错误，找不到前置节点："
                           "TalentSetID:{3} frontNodeID: {4}",
                           node->ID, node->X, node->Y, node->ID, frontID));
            else if (std::abs(node->X - front->X) + std::abs(node->Y - front->Y) <= 1)
                node->SetPreTalentNodeData(*front);
            else if (!LinkThroughEmptyCells(*node, *front))
                EngineLog::Error(
                    Format("设置前置失败, 当前：【{0}】，前置：【 {1}】", node->ToString(), front->ToString()));
        }
    }
}

// The line runs along the node's row first, and turns early where a talent is in the way.
bool TalentSetData::LinkThroughEmptyCells(TalentNodeData& node, TalentNodeData& front) {
    // Only empty cells and the target itself may carry the line; another talent blocks it.
    const auto passable = [&](int32_t x, int32_t y) -> TalentNodeData* {
        TalentNodeData* cell = GetTalentNodeData(x, y);
        return cell && (cell->IsEmpty() || cell->Equals(&front)) ? cell : nullptr;
    };
    // Each step brings the cell one closer to the front node, so the loop ends. From (3,4) to
    // (1,3) it goes through (2,4) and (1,4); if (2,4) holds a talent, it goes up to (3,3) first
    // and on through (2,3). Every step becomes the predecessor of the cell before it.
    for (TalentNodeData* cell = &node; !cell->Equals(&front);) {
        TalentNodeData* step = cell->X != front.X ? passable(StepTowards(cell->X, front.X), cell->Y) : nullptr;
        if (!step && cell->Y != front.Y) step = passable(cell->X, StepTowards(cell->Y, front.Y));
        if (!step) return false;
        cell->SetPreTalentNodeData(*step);
        cell = step;
    }
    return true;
}

int32_t TalentSetData::GetTalentNodeCount() const {
    return Count() - static_cast<int32_t>(std::ranges::count_if(nodes_, &TalentNodeData::IsEmpty));
}

int32_t TalentSetData::ActivatedCount() const {
    return static_cast<int32_t>(std::ranges::count_if(nodes_, &TalentNodeData::IsActivatedTalent));
}

Maybe<TalentNodeData> TalentSetData::GetTalentNodeData(int32_t id) const {
    const auto found = std::ranges::find(nodes_, id, &TalentNodeData::ID);
    return found == nodes_.end() ? nullptr : *found;
}

Maybe<TalentNodeData> TalentSetData::GetTalentNodeData(int32_t x, int32_t y) const {
    for (TalentNodeData* node : nodes_)
        if (node->X == x && node->Y == y) return node;
    EngineLog::Error(Format("找不到天赋节点, ({0}, {1})", x, y));
    return nullptr;
}

std::vector<int32_t> TalentSetData::ActiveAffixes(bool allHeroEffectOnly) const {
    std::vector<int32_t> affixes;
    for (const TalentNodeData* node : nodes_) {
        if (!node->IsActivatedTalent() || !node->AffixesDefine()) continue;
        // An affix that several activated talents share is listed once for each of them.
        if (!allHeroEffectOnly || node->TalentDefine()->AllHeroEffect) affixes.push_back(node->AffixesDefine()->ID);
    }
    return affixes;
}

void TalentSetData::RefreshAllState() {
    const int32_t level = CharacterController::Instance().CharacterLv();
    for (TalentNodeData* node : nodes_) {
        // Activated talents keep their state here; only Reset and ResetNodes take it back.
        if (node->ActivateState() == ActivateState::Activated) continue;
        // Empty cells have no row and so no prerequisites of their own: here the level alone
        // decides for them.
        const bool isOpen = level >= node->NeedLv() &&
                            (!node->HasPreNode() || TalentController::FindActivatedPreNode(node->PreNodeDataList));
        node->SetActivateState(isOpen ? ActivateState::CanActivate : ActivateState::CannotActivate);
    }
}

// Afterwards no talent is activated, so a talent with prerequisites can't be open, whatever the
// level.
void TalentSetData::Reset() {
    const int32_t level = CharacterController::Instance().CharacterLv();
    for (TalentNodeData* node : nodes_) {
        const bool isOpen = !node->HasPreNode() && level >= node->NeedLv();
        node->SetActivateState(isOpen ? ActivateState::CanActivate : ActivateState::CannotActivate);
    }
}

void TalentSetData::ResetNodes(std::span<const int32_t> ids) {
    for (const int32_t id : ids) {
        // CanActivate is only a step in between: it lifts Activated, which RefreshAllState would
        // skip. The final state is decided below, once all ids are done, so the order of the ids
        // doesn't matter.
        if (const Maybe<TalentNodeData> node = GetTalentNodeData(id))
            node->SetActivateState(ActivateState::CanActivate);
        else
            EngineLog::Error(Format("Talent group {0} has no node {1} to reset", ID, id));
    }
    RefreshAllState();
}

} // namespace client
