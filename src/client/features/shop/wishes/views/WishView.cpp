/*
 * Edits a wish list on a private copy. OnShow reads the wish's config row, copies the controller's
 * slots into data_ and gathers the matching weapons and stones; Refresh then draws both lists from
 * these. A tap on a candidate or a slot goes through Input or CancelWish, which change data_ and
 * draw again. The copy goes back to the controller in Send, so closing the view before that leaves
 * the controller's list as it was.
 */
#include "client/features/shop/wishes/views/WishView.h"

#include "battle/config/ConfigData.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/items/popups/GeneralNotePopup.h"
#include "client/features/shop/gacha/views/WishedItem.h"
#include "client/features/shop/wishes/WishController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/IconLookup.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/SkillStoneType.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/WeaponDefine.h"
#include "config/records/WishDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/ShopView.h"

#include <algorithm>
#include <cmath>

namespace client {

VIEW(WishView)

using config::GoodsType;
using config::MessageType;
using UiToolkitExtension::RefreshValue;

namespace {

// Rounded up. In single precision 0.3 * 100 is a little more than 30.
int32_t PercentOf(float share) {
    // A share of 0.3 gives about 30.000002, which a bare ceil would turn into 31; less 0.001 it
    // becomes 30. A real fraction still rounds up: 0.125 gives 12.499 and so 13.
    return static_cast<int32_t>(std::ceil(share * 100 - 0.001F));
}

} // namespace

void WishView::Show(int32_t wishID) {
    UIManager::Instance().Show<WishView>(wishID);
}

void WishView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ShopView::UI_WishView>();
    main_->m_BtnYes->OnClick().Set(Bind<&WishView::RequestSetWishList>(this));
}

void WishView::OnShow() {
    wishID_ = Param<int32_t>(0);
    const auto wish = battle::ConfigData().GetWishByID(wishID_);
    // Without a config row there is nothing to draw, so the view closes before it reads the slots.
    if (!wish) return CloseSelf();
    data_ = WishController::Instance().GetWishDataListByID(wishID_);
    FindCandidates();

    main_->m_TxtTitle->SetText(LocalizedStr(wish->TitleText));
    main_->m_TxtDesc->SetText(LocalizedStr(wish->Desc1Text));
    RefreshValue(main_->m_TxtDesc, "num", wish->WishSlotNum);
    RefreshValue(main_->m_TxtChance, "chance", PercentOf(wish->ShowUp));
    SelectPage(main_->m_CtrlIconShow, wish->Icontype);
    SelectPage(main_->m_BtnDesc->m_CtrlIconShow, wish->Icontype);
    main_->m_BtnDesc->OnClick().Set([wish](ui::EventContext& tap) {
        GeneralNotePopup::Show(LocalizedStr(wish->TitleText), LocalizedStr(wish->DescText), tap);
    });
    // Luck is read from the first slot; a list without slots counts as 0. If 50 points are needed,
    // 40 select page 0 of m_CtrlPull, and 50 or more select page 1.
    const int32_t luck = data_.empty() ? 0 : data_[0].LuckPoint;
    SelectPage(main_->m_CtrlPull, luck >= wish->WishAdvancePoint);
    UiToolkitExtension::RefreshValues(main_->m_TxtWishDesc, {{"cur", luck}, {"max", wish->WishAdvancePoint}});
    Refresh();
}

bool WishView::OnEscapeButtonDown() {
    CloseSelf();
    return false;
}

// Weapons, then skill stones by kind.
void WishView::FindCandidates() {
    candidates_.clear();
    for (const config::WeaponDefine& weapon : battle::ConfigData().Weapon)
        if (weapon.WishID == wishID_)
            candidates_.push_back({GoodsType::Weapon, weapon.ID, weapon.Quality, GetIconUrl(weapon.Icon)});
    std::vector<const config::SkillStoneDefine*> stones;
    for (const config::SkillStoneDefine& stone : battle::ConfigData().SkillStone)
        if (stone.WishID == wishID_) stones.push_back(&stone);
    // Orders by kind and, within a kind, by ID: kinds 2, 1, 1 with IDs 7, 9, 3 come out as 3, 9,
    // 7. Weapons keep the order of their table.
    std::ranges::sort(stones, {}, [](const auto* stone) { return std::pair(stone->Type, stone->ID); });
    for (const auto* stone : stones)
        candidates_.push_back({GoodsType::SkillStone, stone->ID, stone->Quality, GetIconUrl(stone->Icon)});
}

// Both lists are drawn anew after a change, since one choice can block or free other candidates
// too.
void WishView::Refresh() {
    FillVirtualList<ui::ShopView::UI_ComSlot>(
        main_->m_ListSlot, candidates_,
        [this](ui::ShopView::UI_ComSlot& row, const Candidate& candidate) { ShowCandidate(row, candidate); });
    FillList<ui::ShopView::UI_ComWishSlot>(main_->m_ListWishSlot, data_,
                                           [this](ui::ShopView::UI_ComWishSlot& cell, const WishData&, int index) {
                                               ShowWish(cell, static_cast<size_t>(index));
                                           });
}

void WishView::ShowCandidate(ui::ShopView::UI_ComSlot& row, const Candidate& candidate) {
    enum { Free, Chosen, Blocked };
    const WishState state = GetItemInputState(candidate);
    SelectPage(row.m_CtrlSSR, candidate.quality > config::Quality::Rare);
    // HasSameType and Full look alike here, both on page 2. Input tells them apart by its
    // messages.
    SelectPage(row.m_CtrlState, state == WishState::CanInput ? Free : state == WishState::HasSameID ? Chosen : Blocked);
    row.m_LoaderIcon->SetUrl(candidate.icon);
    // The handler keeps its own copy of the candidate, because it runs after this call has
    // returned.
    row.m_LoaderIcon->OnClick().Set(Bind(this, [this, candidate] { Input(candidate); }));
    row.m_BtnInfo->OnClick().Set([candidate] { ShowWishedItem(candidate.type, candidate.id); });
}

void WishView::ShowWish(ui::ShopView::UI_ComWishSlot& cell, size_t index) {
    const WishData& wish = data_[index];
    // Page 0 is the empty slot, page 1 a filled one.
    SelectPage(cell.m_CtrlEmpty, !wish.IsNull());
    SelectPage(cell.m_CtrlSSR, wish.IsSSR());
    cell.m_LoaderIcon->SetUrl(wish.IconUrl());
    // An index is enough: SetNull empties a slot in place, so the others keep their positions.
    cell.OnClick().Set(Bind(this, [this, index] { CancelWish(index); }));
}

// --- choosing

WishView::WishState WishView::GetItemInputState(const Candidate& candidate) const {
    const auto stone =
        candidate.type == GoodsType::SkillStone ? battle::ConfigData().GetSkillStoneByID(candidate.id) : nullptr;
    // Looks for a slot that conflicts with the candidate. With weapon 5 and a stone of kind A
    // chosen, weapon 5 gives HasSameID, weapon 6 and another stone of kind A give HasSameType, and
    // a stone of kind B goes on to the space check.
    for (const WishData& wish : data_) {
        if (wish.IsNull() || wish.Type != candidate.type) continue;
        const auto other = wish.SkillStoneDefine();
        // Stones of different kinds may stand side by side. If the row of either stone is missing,
        // the kinds can't be compared and the two count as the same kind.
        if (stone && other && stone->Type != other->Type) continue;
        return wish.ID == candidate.id ? WishState::HasSameID : WishState::HasSameType;
    }
    // Space is checked last, so that a chosen candidate can still be taken out of a full list.
    return GetSpaceNum() > 0 ? WishState::CanInput : WishState::Full;
}

int32_t WishView::GetSpaceNum() const {
    return static_cast<int32_t>(std::ranges::count_if(data_, &WishData::IsNull));
}

void WishView::Input(const Candidate& candidate) {
    switch (GetItemInputState(candidate)) {
    case WishState::HasSameID:
        // CancelWish refreshes by itself, hence the return.
        for (size_t i = 0; i < data_.size(); i++)
            if (data_[i].Type == candidate.type && data_[i].ID == candidate.id) return CancelWish(i);
        return;
    case WishState::HasSameType: {
        const auto stone =
            candidate.type == GoodsType::SkillStone ? battle::ConfigData().GetSkillStoneByID(candidate.id) : nullptr;
        return MessageBoxView::ShowTips(MessageType::WishSameTypeItem,
                                        stone ? DisplayTextOf(stone->Type) : DisplayTextOf(candidate.type));
    }
    case WishState::Full: return MessageBoxView::ShowTips(MessageType::WishListCountMax);
    // CanInput means that at least one slot is null, so find_if can't return the end here.
    case WishState::CanInput: std::ranges::find_if(data_, &WishData::IsNull)->Set(candidate.type, candidate.id);
    }
    Refresh();
}

void WishView::CancelWish(size_t index) {
    data_[index].SetNull();
    Refresh();
}

// --- confirming

void WishView::RequestSetWishList() {
    // Empty slots need a confirmation that gets their number: 1 if two of three are filled. A full
    // list is sent at once.
    if (const int32_t space = GetSpaceNum(); space > 0)
        MessageBoxView::Show(MessageType::WishHasSpace, Bind<&WishView::Send>(this), {}, space);
    else
        Send();
}

void WishView::Send() {
    // The request gets just the ID, so the edited slots must be in the controller's list before it
    // is made.
    WishController::Instance().GetWishDataListByID(wishID_) = data_;
    WishController::Instance().RequestSetWishSlots(wishID_, Bind(this, [this] {
                                                       MessageBoxView::ShowTips(MessageType::WishListActive);
                                                       CloseSelf();
                                                   }));
}

} // namespace client
