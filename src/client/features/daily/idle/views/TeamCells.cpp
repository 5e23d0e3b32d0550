/*
 * Shows the idle team's slots, a pop-up for an occupied one, and the heroes and weapons to choose
 * from. UI_DispatchCom holds it together: Init copies the slots to list from AfkController,
 * computes the totals, and fills the cells. Occupied cells are registered as switches; turning one
 * on fills the pop-up and places it beneath the portrait, and scrolling moves it along. A recall
 * goes out as a request, and its callback sends the command to refresh the slots. UnInit drops the
 * handlers and switches again.
 */
#include "client/features/daily/idle/views/TeamCells.h"

#include "base/Logger.h"
#include "client/features/adventure/pointsrace/PointsRaceModel.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/daily/idle/AfkEvents.h"
#include "client/features/daily/idle/views/TeamViews.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/views/HeroInfoOverviewMainView.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/MessageType.h"
#include "config/enums/UIJumpWndType.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Root.h"
#include "platform/ui/Transition.h"

#include <algorithm>

namespace platform::ui::AfkSystem {

COMPONENT(UI_AfkSlot)
COMPONENT(UI_DispatchInfo)
COMPONENT(UI_DispatchCom)
COMPONENT(UI_DispatchItem)

using client::AfkController;
using client::HeroController;
using client::MessageBoxView;
using config::AfkTeamType;
using namespace client::UiToolkitExtension;

// --- slots

void UI_AfkSlot::Refresh(const Ref<client::AfkSlot>& slot, int index) {
    // The order matters: these values are the page indices of m_CtrlState.
    enum { Empty, Locked, CanDispatch, Occupied };
    slot_ = slot;
    const auto hero = HeroController::Instance().TryGetHeroData(slot->HeroId());
    m_CtrlIsLeader->SetSelectedIndex(HeroController::Instance().FightHeroID() == slot->HeroId());
    RefreshValue(m_TxtMate, "num", index);
    // An occupied slot sets no handler afterwards, since its cell is toggled through the switch
    // that UI_DispatchCom::RefreshList adds. Without this line a reused cell would keep the click
    // of its earlier state.
    OnClick().Clear();
    if (!slot->IsUnlocked) {
        m_CtrlState->SetSelectedIndex(Locked);
        Set(m_TxtLockDes, slot->Gate().LockedText());
        OnClick().Set([slot] {
            if (const std::string text = slot->Gate().LockedText(); !text.empty()) MessageBoxView::ShowTips(text);
        });
    } else if (!hero) {
        m_CtrlState->SetSelectedIndex(slot->ShowDispatchNotice() ? CanDispatch : Empty);
        // Reads the flag and resets it on the slot in one step, so the transition plays once and
        // not at each later refresh. The change flag below works the same way.
        if (std::exchange(slot->PlayDisappearTransition, false)) m_heroDisappear->Play();
        OnClick().Set([slot] { client::AfkDispatchView::Show(slot); });
    } else {
        if (std::exchange(slot->PlayChangeTransition, false)) m_heroAppear->Play();
        m_CtrlState->SetSelectedIndex(Occupied);
        m_Loader->SetUrl(hero->Icon(client::IconType::MiniIcon));
        Set(m_TxtName, hero->Name());
        RefreshValue(m_TxtLevel, "num", hero->Level);
        RefreshValue(m_TxtGain, "num", static_cast<float>(hero->GetAfkAddRate() * 100));
    }
}

// --- a slot's pop-up

void UI_DispatchInfo::Refresh(const Ref<client::AfkSlot>& slot) {
    const auto hero = HeroController::Instance().TryGetHeroData(slot->HeroId());
    // Returns before afkSlot_ is replaced, so the pop-up keeps the slot and handlers it had.
    if (!hero) return GAME_ERROR("槽位为空, {0}", slot->ToString());
    afkSlot_ = slot;
    m_CtrlType->SetSelectedIndex(static_cast<int>(AfkTeamType::Hero));
    RefreshValue(m_TxtMemory, "Awaken", static_cast<int32_t>(hero->AwakenedList.size()));
    m_BtnDetail->OnClick().Set(
        [id = hero->ID] { client::HeroInfoOverviewMainView::Show(client::FightSlot::None, id); });
    m_BtnRecall->OnClick().Set(base::Bind<&UI_DispatchInfo::OnBtnRecallClick>(this));
}

void UI_DispatchInfo::OnBtnRecallClick() {
    // The leader isn't recalled from here: the message's callback leads to the hero screen, and no
    // request is sent.
    if (afkSlot_->HeroId() == HeroController::Instance().FightHeroID())
        return MessageBoxView::Show(config::MessageType::ChangeAfkTeamLeaderTip,
                                    [] { client::UiJumper::Jump({.WndType = config::UIJumpWndType::HeroMain}); });
    // The type is copied now because the callback runs later, when the pop-up may already hold
    // another slot.
    AfkController::Instance().ReqAfkRecall(afkSlot_->Id, [type = afkSlot_->Type()] {
        AfkController::Instance().SendCmd(framework::UICMD::AfkRefreshSlot, type);
    });
}

// --- the team

void UI_DispatchCom::Init(AfkTeamType type) {
    m_CtrlType->SetSelectedIndex(type != AfkTeamType::Hero);
    m_CtrlShowInfo->SetSelectedIndex(0);
    // While the list scrolls, the pop-up follows its cell sideways and keeps its height. With
    // nothing selected there is nothing to move.
    m_ListSlot->OnScroll().Set(base::Bind(this, [this] {
        if (const auto cell = currentSelectedSlot_.Get()) PlaceInfo(*cell, false);
    }));
    // RefreshView counts and lists what RefreshData puts into slots_, so this order has to stay.
    RefreshData();
    RefreshView();
}

void UI_DispatchCom::UnInit() {
    m_ListSlot->OnScroll().Clear();
    switches_.clear();
    for (const auto& transition : {m_heroAppear, m_heroDisappear}) {
        // Stopped first, as a transition still playing could overwrite the restored state.
        transition->Stop();
        transition->RecoverStateFromRestoreTargetState();
    }
}

// Lists the open slots and the next locked one.
void UI_DispatchCom::RefreshData() {
    // The loop below ends at the first locked slot, so it relies on this sorting; an open slot
    // behind a locked one would be left out. Two open slots followed by two locked ones give three
    // entries.
    AfkController::Instance().SortSlots();
    slots_.clear();
    for (const Ref<client::AfkSlot>& slot : AfkController::Instance().GetAfkSlots()) {
        slots_.push_back(slot);
        if (!slot->IsUnlocked) break;
    }
}

void UI_DispatchCom::RefreshView() {
    curRate_ = 0;
    for (const Ref<client::AfkSlot>& slot : slots_) curRate_ += slot->GetRate();
    RefreshValue(m_TxtRate, "Rate", static_cast<float>(curRate_ * 100));

    const auto occupied = std::ranges::count_if(slots_, [](const auto& slot) { return !slot->IsEmpty(); });
    const auto unlocked = std::ranges::count_if(slots_, [](const auto& slot) { return slot->IsUnlocked; });
    // Compares with all listed slots, the locked one included. With 3 open slots, all occupied,
    // and a locked one, 3 is not 4: the team isn't full, and m_TxtNumNotMax gets 3 of 3. It is
    // full once no locked slot is left and none is empty.
    const bool isFull = occupied == std::ssize(slots_);
    m_CtrlMaxDispatched->SetSelectedIndex(isFull);
    RefreshValues(isFull ? m_TxtNum : m_TxtNumNotMax,
                  {{"cur", static_cast<int32_t>(occupied)}, {"max", static_cast<int32_t>(unlocked)}});
    RefreshList();
}

void UI_DispatchCom::RefreshList() {
    // The old toggles refer to cells that are about to be refilled, perhaps with other slots, so
    // they go before the list is filled.
    switches_.clear();
    client::FillList<UI_AfkSlot>(m_ListSlot, slots_, [this](UI_AfkSlot& cell, const auto& slot, int index) {
        cell.Refresh(slot, index);
        // Locked and empty slots have no hero to show in the pop-up; they keep the click that
        // Refresh gave them.
        if (!slot->IsUnlocked || slot->IsEmpty()) return;
        const auto toggle = base::Bind(this, [this, &cell](bool isOn) { ShowInfo(cell, isOn); });
        switches_.push_back(client::SwitchManager::Instance().Add(&cell, toggle));
    });
}

void UI_DispatchCom::ShowInfo(UI_AfkSlot& cell, bool isOn) {
    m_CtrlShowInfo->SetSelectedIndex(isOn);
    // Remembered for the scroll handler, and emptied when the pop-up closes so that scrolling
    // leaves it alone.
    currentSelectedSlot_ = isOn ? &cell : nullptr;
    if (!isOn) return;
    m_Info->Refresh(cell.AfkSlot());
    PlaceInfo(*cell.m_Loader, true);
}

// Below the middle of the element, and within the screen.
void UI_DispatchCom::PlaceInfo(const Element& anchor, bool isVertical) {
    const Vector2 half{m_Info->Width() / 2, m_Info->Height() / 2};
    const Root& root = Root::Inst();
    Vector2 middle = anchor.LocalToRoot({anchor.Width() / 2, anchor.Height() / 2});
    // Clamped in root coordinates, where the screen's edges are known. With a screen 1000 wide and
    // a pop-up of 300 the middle stays within 150 to 850. The std::max keeps the upper bound from
    // falling below the lower one, which std::clamp doesn't allow, when the pop-up is wider than
    // the screen.
    middle.x = std::clamp(middle.x, half.x, std::max(half.x, root.Width() - half.x));
    // The pop-up hangs below the anchor, so its full height and half the anchor's are kept free.
    // With a screen 1800 high, a pop-up of 400 and an anchor of 100 the limit is 1350: the top
    // lands at 1400 and the bottom at 1800.
    middle.y = std::clamp(middle.y, half.y, std::max(half.y, root.Height() - 2 * half.y - anchor.Height() / 2));
    const Vector2 here = RootToLocal(middle);
    m_Info->SetXY(here.x - half.x, isVertical ? here.y + anchor.Height() / 2 : m_Info->Y());
}

// --- heroes and weapons to choose from

void UI_DispatchItem::Refresh(const Ref<client::StuffData>& stuffData, AfkTeamType type, base::Action onClickCall) {
    const auto* hero = dynamic_cast<const client::HeroData*>(stuffData.Get());
    const auto* weapon = dynamic_cast<const client::Weapon*>(stuffData.Get());
    // Heroes and weapons are the two kinds handled; anything else is logged and leaves the cell as
    // it was, including its click handler.
    if (!hero && !weapon) return GAME_ERROR("未处理类型: {0}", type);
    isDispatching_ = hero ? hero->Dispatching() : weapon->Dispatching();
    m_CtrlType->SetSelectedIndex(static_cast<int>(type));
    m_ctrlIsSearching->SetSelectedIndex(isDispatching_);
    m_LoaderIcon->SetUrl(client::GeneralStuffShow::GetComponentURL(*stuffData));
    client::GeneralStuffShow::RefreshAsGeneral(m_LoaderIcon->Component(), stuffData.Get());
    OnClick().Set(std::move(onClickCall));
}

} // namespace platform::ui::AfkSystem
