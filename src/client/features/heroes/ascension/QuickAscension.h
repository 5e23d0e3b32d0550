#pragma once

namespace client::QuickAscension {

// Both ascend all that have enough spare copies, and ask first if that uses up precious ones. The screens follow
// through view commands: PlaySkillStoneQuickAscendAnim at the start, and GotQuickAscendResult with what succeeded,
// which may be nothing.
void AscendItems(); // weapons and skill stones
void AscendRetinues();

} // namespace client::QuickAscension
