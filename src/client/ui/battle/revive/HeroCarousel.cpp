/*
 * Maps a virtual list onto a row of heroes: list item i shows hero i - 2, so the scroll position
 * divided by the slot pitch is directly the index of the hero in the middle. Scroll ends, taps and
 * Show all go through Select, which clamps the index, redraws the slots and then calls the
 * listener. Attach has to run first, since it supplies the list the other methods work on.
 */
#include "client/ui/battle/revive/HeroCarousel.h"

#include "battle/rundata/HeroProto.h"
#include "client/ui/battle/revive/HeroImageSlot.h"

#include <algorithm>
#include <cmath>

namespace client {

namespace {

constexpr int EmptySlotsAtEachEnd = 2;

} // namespace

HeroCarousel::HeroCarousel() = default;
HeroCarousel::~HeroCarousel() = default;

void HeroCarousel::Attach(ui::List* list, Action onSelected) {
    list_ = list;
    onSelected_ = std::move(onSelected);
    list_->SetVirtual();
    list_->SetItemRenderer([this](int item, ui::Element* slot) { DrawSlot(item, slot); });
    // With a pitch of 120, position 250 rounds to 2, which selects hero 2, drawn by item 4.
    list_->OnScrollEnd().Set(
        [this] { Select(static_cast<int>(std::lround(list_->ScrollPane()->PosX() / SlotPitch()))); });
    list_->OnClickItem().Set([this](ui::EventContext& context) {
        const int item = list_->ChildIndexToItemIndex(list_->GetChildIndex(context.Data<ui::Element>()));
        const int index = item - EmptySlotsAtEachEnd;
        // A tap on one of the empty end slots selects nothing.
        if (!HeroAt(index)) return;
        list_->ScrollPane()->SetPosX(static_cast<float>(index) * SlotPitch());
        Select(index);
    });
}

void HeroCarousel::Show(const std::vector<Ref<battle::HeroProto>>& heroes) {
    heroes_.clear();
    for (const Ref<battle::HeroProto>& hero : heroes) heroes_.emplace_back(hero.Get());
    // Reset before the list is filled, because DrawSlot compares against it.
    selected_ = 0;
    SetLocked(false);
    list_->SetNumItems(static_cast<int>(heroes_.size()) + 2 * EmptySlotsAtEachEnd);
    list_->ScrollPane()->SetPosX(0);
    Select(0);
}

Maybe<battle::HeroProto> HeroCarousel::Selected() const {
    return HeroAt(selected_);
}

void HeroCarousel::SetLocked(bool isLocked) {
    list_->SetTouchable(!isLocked);
}

Maybe<battle::HeroProto> HeroCarousel::HeroAt(int index) const {
    // A negative index becomes a huge size_t and fails the same check, so the empty slots at both
    // ends yield null.
    return static_cast<size_t>(index) < heroes_.size() ? heroes_[static_cast<size_t>(index)].Get() : nullptr;
}

void HeroCarousel::DrawSlot(int item, ui::Element* slot) const {
    const int index = item - EmptySlotsAtEachEnd;
    const auto hero = HeroAt(index);
    const auto cell = slot->As<ui::BattleInside::UI_HeroImageSlot>();
    cell->m_CtrlSelected->SetSelectedIndex(hero && index == selected_ ? 0 : 1);
    cell->Refresh(hero);
}

void HeroCarousel::Select(int index) {
    // The inner max keeps the upper bound at 0 for an empty row; clamp requires a bound that is
    // not below the lower one.
    selected_ = std::clamp(index, 0, std::max(0, static_cast<int>(heroes_.size()) - 1));
    list_->RefreshVirtualList();
    if (onSelected_) onSelected_();
}

float HeroCarousel::SlotPitch() const {
    return list_->GetChildAt(0)->Width() + list_->ColumnGap();
}

} // namespace client
