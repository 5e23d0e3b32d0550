/*
 * Builds the shared tree from the activated IDs and arranges its nodes into rows for the view.
 * InitViewData reads the finished tree, so Init creates and refreshes that first. The layout walks
 * the node list from its end and relies on its order: Y and the required level may only fall along
 * the way, and nodes of one row must be adjacent.
 */
#include "client/features/heroes/talents/PublicTalentModel.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"

#include <algorithm>
#include <optional>

namespace client {

MODEL(PublicTalentModel)

namespace {

constexpr size_t SpacerRows = 3;
constexpr int32_t MiddleColumn = 2;

// A level row's line ends at the top of the middle column, and is hidden where that column goes on to another level.
void FitLevelLine(PublicTalentLineData& levelRow, int32_t startY, const TalentNodeData& node) {
    if (node.X != MiddleColumn) return;
    // If the level starts at Y 10 and this talent is at Y 7, the line is 3 + 1.3 = 4.3 rows long.
    if (node.NextNodeDataList.empty() && !node.IsEmpty())
        levelRow.LineScale = static_cast<float>(startY - node.Y) + 1.3f;
    const auto leavesLevel = [&](const TalentNodeData* next) {
        return next->X == MiddleColumn && next->NeedLv() != node.NeedLv();
    };
    if (std::ranges::any_of(node.NextNodeDataList, leavesLevel)) levelRow.LineScale = 0;
}

} // namespace

void PublicTalentLineData::AddNodeData(TalentNodeData* node) {
    if (Nodes.empty()) return EngineLog::Error("还未初始化就在增加Node节点");
    // The list is walked backwards, so the nodes of a row arrive from right to left and each goes
    // in front.
    Nodes.emplace(Nodes.begin(), node);
}

int32_t PublicTalentModel::TalentSetID() {
    return config::Global::Define()->PublicTalentSetID;
}

void PublicTalentModel::Init(std::span<const int32_t> activatedIDs) {
    TalentSetData = client::TalentSetData::ForAccount(TalentSetID(), activatedIDs);
    TalentSetData->RefreshAllState();
    InitViewData();
}

void PublicTalentModel::InitViewData() {
    std::vector<PublicTalentLineData> rows(SpacerRows, {.IsEmpty = true});
    // With both limits at the maximum, the first node opens a row without announcing a level.
    int32_t needLv = INT32_MAX;
    int32_t y = INT32_MAX;
    std::optional<size_t> levelRow;
    int32_t levelStartY = 0;

    const std::vector<TalentNodeData*>& nodes = TalentSetData->NodeDataList();
    for (auto at = nodes.rbegin(); at != nodes.rend(); ++at) {
        TalentNodeData* node = *at;
        if (node->Y >= y) {
            if (node->NeedLv() != needLv)
                EngineLog::Error(
                    Format("还在同一行不允许配置不同的限制等级, curMinY: {0} curNeedLv: {1}, nodeData: {2}", y, needLv,
                           node->ToString()));
            rows.back().AddNodeData(node);
        } else {
            if (node->NeedLv() < needLv) {
                // The row tells which level the talents above it need.
                if (needLv != INT32_MAX) {
                    // Kept as an index because later push_back calls may move the rows. If the
                    // level drops from 30 to 20, a row for 30 goes in below its talents, and the
                    // line fitted from here on belongs to the level 20 nodes beneath it.
                    levelRow = rows.size();
                    rows.push_back({.CharacterLv = needLv});
                }
                needLv = node->NeedLv();
                levelStartY = node->Y;
            } else if (node->NeedLv() > needLv) {
                // Only logged: the node still gets its row, and needLv stays at the lower value.
                EngineLog::Error(
                    Format("换行时限制等级只能往小变化, curNeedLv: {0} nodeData: {1}", needLv, node->ToString()));
            }
            rows.push_back({.Nodes = {node}});
            y = node->Y;
        }
        if (levelRow) FitLevelLine(rows[*levelRow], levelStartY, *node);
    }
    LineDataList = std::move(rows);
}

void PublicTalentModel::Reset() {
    LineDataList.clear();
    TalentSetData = nullptr;
}

} // namespace client
