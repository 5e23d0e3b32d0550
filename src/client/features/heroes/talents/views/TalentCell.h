// What the cells of the heroes' talent trees and of the shared tree have in common.
#pragma once

#include "client/features/heroes/talents/TalentLines.h"
#include "client/features/items/cells/CellParts.h"
#include "platform/ui/Loader.h"

namespace client {

// The two trees have separate cell classes that share only the names of their parts, hence a
// template. The four arrays must keep the order of `lines`, which is up, right, down, left, or a
// line would light on the wrong side.
template <class Cell>
void DrawTalentLines(Cell& cell, const std::array<TalentLine, 4>& lines) {
    const Maybe<ui::Controller> pages[] = {cell.m_ctrlUp, cell.m_ctrlRight, cell.m_ctrlDown, cell.m_ctrlLeft};
    const Maybe<ui::Controller> crossPages[] = {cell.m_cross->m_CtrlUp, cell.m_cross->m_CtrlRight,
                                                cell.m_cross->m_CtrlDown, cell.m_cross->m_CtrlLeft};
    const auto parts = std::array{cell.m_line1, cell.m_line2, cell.m_line3, cell.m_line4};
    const auto crossParts =
        std::array{cell.m_cross->m_Up, cell.m_cross->m_Right, cell.m_cross->m_Down, cell.m_cross->m_Left};
    for (size_t i = 0; i < lines.size(); i++) {
        SelectPage(pages[i], lines[i].IsShown);
        SelectPage(crossPages[i], lines[i].IsShown);
        SelectPage(parts[i]->m_ctrlThrough, lines[i].IsLit);
        SelectPage(crossParts[i]->m_ctrlThrough, lines[i].IsLit);
    }
}

// Null clears the cell. The caller sets the page of ctrlActivated.
template <class Cell>
void DrawTalent(Cell& cell, const TalentNodeData* node) {
    SelectPage(cell.m_ctrlEmptyNode, !node || node->IsEmpty());
    // Drawn before the early return: an empty node can still carry lines, and a cleared cell gets
    // default ones in place of those of its last node.
    DrawTalentLines(cell, node ? TalentLinesOf(*node) : std::array<TalentLine, 4>());
    if (!node || node->IsEmpty()) return;
    // Controller pages count from 0 and sizes from 1, so size 1 selects page 0.
    SelectPage(cell.m_ctrlSize, static_cast<int32_t>(node->Size()) - 1);
    cell.m_icon->SetUrl("art/" + node->Icon());
}

} // namespace client
