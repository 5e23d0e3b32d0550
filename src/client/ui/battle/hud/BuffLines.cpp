/*
 * Decides when buffs of a kind appear as single icons, when they merge into a stack, and when a
 * stack moves to another row. Counts come from the owner's record, which already includes the
 * change being handled. A row that can't keep a stack passes it to OnDiscardBuff, and the owner
 * offers it to the rows again. Positions are recalculated after each addition or removal.
 */
#include "client/ui/battle/hud/BuffLines.h"

#include "config/Global.h"
#include "config/records/GlobalDefine.h"

namespace client {

namespace {

constexpr int32_t StacksPerLine = 2;
constexpr float StackGap = 5;

// This many buffs of a kind become a stack.
int32_t StackFrom() {
    return config::Global::Define()->BuffTurnNum;
}

// The largest group that arrives as single icons; a stack that shrinks to it falls apart.
int32_t MostSingles() {
    return config::Global::Define()->BuffTurnIcon;
}

} // namespace

BaseBuffLine::BaseBuffLine(ui::Component& bar, const BuffInfoManager& displayedBuffs)
    : bar_(bar), displayedBuffs_(displayedBuffs), stackIcons_(bar, "UI_BuffNum") {}

void BaseBuffLine::ShowStack(const BuffIcon& kind) {
    auto* icon = stackIcons_.TryGet(kind.TypeId);
    if (!icon) icon = stackIcons_.AddAndGet(kind);
    // There is no icon when the pool is exhausted; the owner's record still holds the count.
    if (icon) icon->SetNum(displayedBuffs_.GetCount(kind.TypeId));
}

// The kind is taken by value because the caller may pass a reference into the icon list, which
// RemoveAll erases. The count is read and the icon removed before the handler runs: the handler
// resets the record, and a row that still had the icon would claim the kind again.
void BaseBuffLine::DiscardStack(BuffIcon kind) {
    const int32_t count = displayedBuffs_.GetCount(kind.TypeId);
    stackIcons_.RemoveAll(kind.TypeId);
    GAME_LOG_T("BuffBar", "抛出了一个{0},个数:{1}", kind.Icon, count);
    OnDiscardBuff(kind, count);
}

float BaseBuffLine::ArrangeStacks() const {
    const float step = stackIcons_.IconWidth() + StackGap;
    stackIcons_.Arrange(0, step);
    return step * static_cast<float>(stackIcons_.Count());
}

// --- the first row

bool FirstBaseBuffLine::IsSatisfyAddCondition(const BuffIcon&, int32_t num) const {
    return num <= MostSingles();
}

bool FirstBaseBuffLine::IsSatisfyRemoveCondition(const BuffIcon& kind, int32_t num) const {
    return num == 1 && (stackIcons_.TryGet(kind.TypeId) || singleIcons_.TryGet(kind.TypeId));
}

void FirstBaseBuffLine::AddBuffs(const BuffIcon& kind, int32_t num) {
    if (stackIcons_.TryGet(kind.TypeId))
        ShowStack(kind);
    else if (singleIcons_.TryGet(kind.TypeId))
        GrowSingles(kind);
    else
        for (int32_t i = 0; i < num && singleIcons_.AddAndGet(kind); i++) CheckStackIcons();
    Arrange();
}

void FirstBaseBuffLine::GrowSingles(const BuffIcon& kind) {
    if (displayedBuffs_.GetCount(kind.TypeId) < StackFrom()) {
        singleIcons_.AddAndGet(kind);
    } else {
        singleIcons_.RemoveAll(kind.TypeId);
        ShowStack(kind);
        // Fewer kinds here than in the whole record means that some are displayed elsewhere. With
        // two kinds here and three recorded, 2 < 3, so the new stack leaves this row.
        const bool areOtherRowsUsed =
            singleIcons_.TypeCount() + stackIcons_.TypeCount() < displayedBuffs_.Entries().size();
        if (areOtherRowsUsed) DiscardStack(kind);
    }
    CheckStackIcons();
}

// Stacks leave the row when it gets crowded.
void FirstBaseBuffLine::CheckStackIcons() {
    const bool isCrowded =
        (stackIcons_.Count() == StacksPerLine && singleIcons_.Count() > 0) || singleIcons_.Count() >= StackFrom();
    if (!isCrowded) return;
    // The handler may put icons back into this row, so the number of passes is fixed by the stacks
    // present at the start.
    for (int32_t left = stackIcons_.Count(); left > 0 && stackIcons_.Count() > 0; left--)
        DiscardStack(stackIcons_.FirstKind());
}

void FirstBaseBuffLine::RemoveBuffs(const BuffIcon& kind, int32_t num) {
    const int32_t count = displayedBuffs_.GetCount(kind.TypeId);
    if (!stackIcons_.TryGet(kind.TypeId)) {
        for (int32_t i = 0; i < num; i++) singleIcons_.Remove(kind.TypeId);
    } else if (count == 0 || count == MostSingles()) {
        stackIcons_.RemoveAll(kind.TypeId);
        for (int32_t i = 0; i < count; i++) singleIcons_.AddAndGet(kind);
    } else {
        ShowStack(kind);
    }
    Arrange();
}

void FirstBaseBuffLine::Clear() {
    BaseBuffLine::Clear();
    singleIcons_.Clear();
}

// Single icons follow the stacks edge to edge, and overlap when they don't fit.
void FirstBaseBuffLine::Arrange() const {
    const float from = ArrangeStacks();
    if (singleIcons_.Count() == 0) return;
    const float room = bar_.Width() - from;
    const float icons = static_cast<float>(singleIcons_.Count() + stackIcons_.Count());
    const float width = singleIcons_.IconWidth();
    // Ten icons of width 30 in a room of 200 have 20 each, so the excess is 10 and the step (200 -
    // 10) / 10 = 19. Five icons have 40 each and keep the step of 30.
    const float excess = width - room / icons;
    singleIcons_.Arrange(from, excess > 0 ? (room - excess) / icons : width);
}

// --- the other rows

bool OtherBuffLine::IsSatisfyAddCondition(const BuffIcon& kind, int32_t num) const {
    // A kind already stacked here may grow by any number; a new one needs a free place and a group
    // too large for single icons.
    return stackIcons_.TryGet(kind.TypeId) || (num > MostSingles() && stackIcons_.Count() < StacksPerLine);
}

bool OtherBuffLine::IsSatisfyRemoveCondition(const BuffIcon& kind, int32_t) const {
    return stackIcons_.TryGet(kind.TypeId) != nullptr;
}

void OtherBuffLine::AddBuffs(const BuffIcon& kind, int32_t) {
    ShowStack(kind);
    ArrangeStacks();
}

void OtherBuffLine::RemoveBuffs(const BuffIcon& kind, int32_t) {
    const int32_t count = displayedBuffs_.GetCount(kind.TypeId);
    if (count > MostSingles())
        ShowStack(kind);
    else if (count == 0)
        stackIcons_.RemoveAll(kind.TypeId);
    else
        DiscardStack(kind);
    ArrangeStacks();
}

} // namespace client
