/*
 * Provides the buttons of timed gift offers and the group button that gathers them. A GiftButton
 * ties one offer to its click and countdown. The group's Fill takes buttons from the entry
 * managers, keeps those whose offer has a trigger duration, and derives its own countdown and red
 * dot from the ones kept. When a countdown ends, the hall is told to refresh its entries. The same
 * group class works in the hall through Init and in the expanded view through
 * InitByHallEntryExpandView.
 */
#include "client/features/offers/views/GiftEntries.h"

#include "client/features/hall/EntryManager.h"
#include "client/features/hall/views/HallEntryExpandView.h"
#include "client/features/offers/TriggerGiftController.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/SwitchManager.h"
#include "config/records/GiftBagTriggerDefine.h"
#include "framework/mvc/UICMD.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::Hall {

using namespace client;
using config::AutoEjectType;
using config::HallSideEntryType;

namespace {

void RefreshHallEntries() {
    SendViewCmd(UICMD::RefreshHallViewEntryList);
}

// The button of one timed offer. Kinds with a button for each offer get it from the list; the others look it up.
template <class Base, AutoEjectType Kind>
class GiftButton : public Base, public IEntry, public ITriggerGiftEntry {
    void Init() override {
        // For kinds with a button for each offer, Gift must be set before Init. If no offer is
        // found, Init stops here and sets neither click nor countdown.
        if (!HasOneForEachGift) Gift = TriggerGiftController::Instance().GetTriggerGift(Kind).Get();
        if (!Gift) return;
        if (Controller* type = this->GetController("CtrlType")) type->TrySetSelectedIndex(Gift->Define.AutoEjectValue);
        // The handler holds its own copy of Gift, so it opens the offer the button was set up
        // with.
        this->OnClick().Set([gift = Gift] { gift->OpenUI(); });
        const OfferTime time = Gift->GetCD();
        // An offer that isn't running or never ends shows no countdown, and the empty subscription
        // below replaces an earlier one.
        const bool counts = time.IsRunning && !time.IsForever;
        this->m_CtrlShowCD->SetSelectedIndex(counts);
        countdown_ =
            counts ? Countdown::Run(this->m_TxtCD, time.EndTime, {.onEnd = &RefreshHallEntries}) : base::Subscription();
    }

    static constexpr bool HasOneForEachGift = Kind == AutoEjectType::HeroCultivation ||
                                              Kind == AutoEjectType::CharacterLvGift ||
                                              Kind == AutoEjectType::GiftBagAscend;

    base::Subscription countdown_;
};

// The kinds whose entries the group gathers.
constexpr HallSideEntryType Gathered[] = {
    HallSideEntryType::FirstCharge2,         HallSideEntryType::GiftBagBigMonthCard,
    HallSideEntryType::GiftBagGrowthReward,  HallSideEntryType::GeneralGiftBagHeroCultivation,
    HallSideEntryType::PiggyBankEntry,       HallSideEntryType::GeneralGiftBagCharacterLv,
    HallSideEntryType::GeneralGiftBagAscend, HallSideEntryType::GiftBagSkillStone,
};

} // namespace

// These classes differ in their base and offer kind alone. The first three kinds have a button for
// each offer; the last two look theirs up.
class UI_GeneralGiftBagAscendBtn : public GiftButton<UI_GeneralGiftBagAscendBtnBase, AutoEjectType::GiftBagAscend> {};
COMPONENT(UI_GeneralGiftBagAscendBtn)
class UI_GeneralGiftBagCharacterLvBtn
    : public GiftButton<UI_GeneralGiftBagCharacterLvBtnBase, AutoEjectType::CharacterLvGift> {};
COMPONENT(UI_GeneralGiftBagCharacterLvBtn)
class UI_GeneralGiftBagHeroCultivationBtn
    : public GiftButton<UI_GeneralGiftBagHeroCultivationBtnBase, AutoEjectType::HeroCultivation> {};
COMPONENT(UI_GeneralGiftBagHeroCultivationBtn)
class UI_GiftBagSkillStone : public GiftButton<UI_GiftBagSkillStoneBase, AutoEjectType::SkillStonGift> {};
COMPONENT(UI_GiftBagSkillStone)
class UI_Btn_FirstCharge2 : public GiftButton<UI_Btn_FirstCharge2Base, AutoEjectType::FirstCharge2> {};
COMPONENT(UI_Btn_FirstCharge2)

// --- the group

COMPONENT(UI_BtnGiftBagEntry)

void UI_BtnGiftBagEntry::Init() {
    // Init can run repeatedly, but the switch is registered once. UnInit cancels it, so the Init
    // after that adds it anew.
    if (!switch_)
        switch_ = SwitchManager::Instance().Add(m_BtnGiftBag, [this](bool isOn) {
            if (isOn)
                HallEntryExpandView::Show(*this, HallEntryExpandView::EntryType::GiftBag);
            else
                UIManager::Instance().Close(UIID::HallEntryExpandView);
        });
    m_CtrlExpand->SetSelectedIndex(0);
    Fill();
}

void UI_BtnGiftBagEntry::InitByHallEntryExpandView() {
    // No switch is registered here, since this instance already sits in the view that the switch
    // opens.
    m_CtrlExpand->SetSelectedIndex(1);
    Fill();
}

void UI_BtnGiftBagEntry::Fill() {
    constexpr int MostColumns = 3;
    // The old buttons go back first, so that the pool can hand them out again below.
    m_ListEntry->RemoveChildrenToPool();
    const auto create = [this](const std::string& url) { return Cast<Component>(m_ListEntry->GetFromPool(url)); };
    for (const auto side : {config::LeftOrRightType::Left, config::LeftOrRightType::Right})
        for (const EntryManager* manager : EntryManager::OfSide(side)) {
            if (std::ranges::count(Gathered, manager->Type) == 0 || !manager->IsUnlock()) continue;
            for (const Ref<Component>& entry : manager->GetEntries(create)) {
                // Some gathered kinds may yield a button that is no ITriggerGiftEntry; the cast is
                // then null and the button is turned down. Every button came from the list's pool,
                // so one that isn't added has to be returned. The children kept all have a Gift,
                // which RefreshCountdown relies on.
                const auto* button = dynamic_cast<const ITriggerGiftEntry*>(entry.Get());
                if (button && button->Gift && button->Gift->HasTriggerDuration())
                    m_ListEntry->AddChild(entry);
                else
                    m_ListEntry->ReturnToPool(entry);
            }
        }
    const int columns = std::min(m_ListEntry->NumChildren(), MostColumns);
    // Five buttons make 3 columns; at 100 wide with a gap of 10 the list becomes 330 wide, one gap
    // more than the columns need. An empty list has no first child to measure and keeps its size.
    if (columns > 0) {
        m_ListEntry->SetWidth(static_cast<float>(columns) *
                              (m_ListEntry->GetChildAt(0)->Width() + m_ListEntry->ColumnGap()));
        m_ListEntry->ResizeToFit();
    }
    RefreshCountdown();
    RefreshRedPoint();
}

// Of the offer that ends first.
void UI_BtnGiftBagEntry::RefreshCountdown() {
    // Zero stands for no end found yet. Offers ending at 900 and 600 and one that lasts forever
    // give 600; with none that ends, it stays 0 and the countdown is dropped.
    int64_t first = 0;
    for (const Ref<Element>& child : m_ListEntry->Children()) {
        const OfferTime time = dynamic_cast<const ITriggerGiftEntry&>(*child).Gift->GetCD();
        if (time.IsRunning && !time.IsForever && (first == 0 || time.EndTime < first)) first = time.EndTime;
    }
    m_CtrlTime->SetSelectedIndex(first != 0);
    countdown_ = first == 0 ? base::Subscription() : Countdown::Run(m_TxtTime, first, {.onEnd = &RefreshHallEntries});
}

void UI_BtnGiftBagEntry::RefreshRedPoint() {
    const auto calls = [](const Ref<Element>& child) {
        const HallSideEntryType type = dynamic_cast<const IEntry&>(*child).EntryType;
        // These two kinds light the dot just by being in the list.
        if (type == HallSideEntryType::GeneralGiftBagHeroCultivation || type == HallSideEntryType::GiftBagSkillStone)
            return true;
        // The first of these controllers that the button has decides alone: with "CtrlComplete" on
        // page 0, a "ctrlNew" on page 1 is not looked at.
        for (const std::string_view name : {"CtrlComplete", "CtrlNotice", "ctrlNew"})
            if (const Controller* mark = child->AsComponent()->GetController(name)) return mark->SelectedIndex() == 1;
        return false;
    };
    m_BtnGiftBag->m_CtrlRedPoint->SetSelectedIndex(std::ranges::any_of(m_ListEntry->Children(), calls));
}

void UI_BtnGiftBagEntry::UnInit() {
    m_ListEntry->RemoveChildrenToPool();
    countdown_.Cancel();
    switch_.Cancel();
}

void UI_BtnGiftBagEntry::Dispose() {
    UnInit();
    UI_BtnGiftBagEntryBase::Dispose();
}

} // namespace platform::ui::Hall
