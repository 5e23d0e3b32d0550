#pragma once

namespace client::QuickAscension {

// Ascends all weapons and skill stones that have enough spare copies. Asks first if that uses up precious ones. The screens follow through view commands:
// PlaySkillStoneQuickAscendAnim at the start, and GotQuickAscendResult with what succeeded, which may be nothing.
void AscendItems();

} // namespace client::QuickAscension
