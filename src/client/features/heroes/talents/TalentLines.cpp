/*
 * Works out, for one cell, which of its four half lines are drawn and lit, from its links in both
 * directions, the account level and the activated talents.
 */
#include "client/features/heroes/talents/TalentLines.h"

#include "client/features/heroes/talents/TalentController.h"
#include "client/features/progress/character/CharacterController.h"

#include <algorithm>

namespace client {

namespace {

bool IsLineLit(TalentNodeData& from, const TalentNodeData& to) {
    const int32_t level = CharacterController::Instance().CharacterLv();
    const auto isOpen = [level](const TalentNodeData* node) { return level >= node->NeedLv(); };
    // An empty cell leads nowhere while the talents behind it are closed.
    return isOpen(&to) && (!to.IsEmpty() || std::ranges::all_of(to.NextNodeDataList, isOpen)) &&
           TalentController::FindActivatedPreNode({&from});
}

} // namespace

std::array<TalentLine, 4> TalentLinesOf(const TalentNodeData& node) {
    std::array<TalentLine, 4> lines;
    const auto add = [&](const TalentNodeData& neighbour, bool isLit) {
        const LineDirection direction = node.GetDir(neighbour);
        if (direction == LineDirection::None) return;
        TalentLine& line = lines[static_cast<size_t>(direction)];
        line.IsShown = true;
        // Several links can share a direction, so one lit link is enough to light the line.
        line.IsLit |= isLit;
        line.CrossesLevel |= node.NeedLv() != neighbour.NeedLv();
    };
    for (TalentNodeData* pre : node.PreNodeDataList) add(*pre, IsLineLit(*pre, node));
    // For outgoing lines the node itself is the source, so its own side is searched for the
    // activated talent.
    for (TalentNodeData* next : node.NextNodeDataList) add(*next, IsLineLit(const_cast<TalentNodeData&>(node), *next));
    return lines;
}

} // namespace client
