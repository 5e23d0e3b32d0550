// The slot in the bag of the equipment-strengthening screen.
#include "client/features/heroes/cards/CultivateCom.h"

#include "base/Logger.h"
#include "client/features/heroes/cards/GearCells.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentEvents.h"
#include "client/features/heroes/equipment/EquipmentStrengthenController.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/ItemCells.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/ui/common/AcceleratingHold.h"

#include <algorithm>

namespace platform::ui::General {

using client::SelectPage;
using client::StuffData;

namespace {

client::EquipmentStrengthenController& Strengthening() {
    return client::EquipmentStrengthenController::Instance();
}

// Tells the strengthening screen to redraw itself. The tap and step handlers call it after they
// change the selected materials, because this slot draws only itself.
void RefreshStrengthenView() {
    client::EquipmentBagController::Instance().SendCmd(framework::UICMD::RefreshEquipStrengthenInfo);
}

} // namespace

void UI_CultivateCom::RefreshByEquipmentStrengthenBag(StuffData* stuff, AddMaterial onAdd) {
    const bool isFodder = stuff && stuff->Type == config::GoodsType::Fodder;
    // The holds survive a refresh from fodder to fodder, so a refresh in the middle of a press
    // does not replace the hold that is running. Any other item, or none, drops them.
    if (!isFodder) gesture_ = deleteGesture_ = nullptr;
    if (!Keep(stuff)) return Reset();
    onBagClick_ = std::move(onAdd);
    if (isFodder)
        RefreshStrengthenFodder();
    else if (Equip())
        RefreshStrengthenEquipment();
    else
        return;
    // Reached for fodder and equipment only. A tap adds or removes a single unit; holds exist for
    // fodder alone.
    m_BtnClick->OnClick().Set(Bind<&UI_CultivateCom::OnAddTapped>(this));
    m_BtnCancel->OnClick().Set(Bind<&UI_CultivateCom::OnRemoveTapped>(this));
}

void UI_CultivateCom::RefreshStrengthenEquipment() {
    const bool isSelected = Strengthening().SelectedMaterialNum(*stuff_) > 0;
    SelectPage(ShowAsEquipment(*stuff_).m_CtrlTake, isSelected);
    SelectPage(m_CtrlTake, isSelected);
    // Equip() is not null here, as the caller has just tested it.
    SelectPage(m_CtrlLock, Equip()->IsLocked);
}

void UI_CultivateCom::RefreshStrengthenFodder() {
    ShowSelectedFodder();
    SelectPage(m_CtrlLock, 0);
    // Created once and then reused. The step methods read stuff_ on each call, so the same hold
    // also serves the next fodder shown in this slot.
    if (!gesture_) gesture_ = MakeHold(m_BtnClick, &UI_CultivateCom::OnAddStep, 5);
    if (!deleteGesture_) deleteGesture_ = MakeHold(m_BtnCancel, &UI_CultivateCom::OnRemoveStep, 50);
}

// The selected amount is read from the controller each time. With none selected the cell shows the
// owned count; with 3 selected it shows the owned count paired with 3, and both take marks go on.
void UI_CultivateCom::ShowSelectedFodder() {
    const int32_t selected = Strengthening().SelectedMaterialNum(*stuff_);
    UI_FodderCom& cell = ShowAsFodder();
    if (selected > 0)
        cell.ShowPair(client::ItemUtility::GetDisplayOwnNum(*stuff_), std::to_string(selected));
    else
        cell.ShowCount(std::to_string(client::ItemUtility::GetOwnNum(*stuff_)));
    SelectPage(cell.m_CtrlTake, selected > 0);
    SelectPage(m_CtrlTake, selected > 0);
}

// Adding and removing differ only in the button, the member function called per step and the
// radius. Begin and end of either hold switch the one long-press flag in the shared controller.
Ref<client::AcceleratingHold> UI_CultivateCom::MakeHold(Element* button, void (UI_CultivateCom::*step)(int32_t),
                                                        float radius) {
    const auto hold = base::Make<client::AcceleratingHold>(
        button, Bind(this, [this, step](int32_t amount) { (this->*step)(amount); }), client::HoldPace::PerSecond,
        radius);
    hold->OnBegin = Bind<&UI_CultivateCom::OnHoldBegin>(this);
    hold->OnEnd = [] { Strengthening().IsLongPressState = false; };
    return hold;
}

void UI_CultivateCom::OnHoldBegin() {
    const auto* fodder = dynamic_cast<const client::Fodder*>(stuff_.Get());
    // Besides filtering out other items, this keeps a zero Exp away from the division below.
    if (!fodder || fodder->Exp() == 0) return;
    client::EquipmentStrengthenController& strengthening = Strengthening();
    strengthening.IsLongPressState = true;
    if (!strengthening.CurrentStrengthenEquip) return;
    const int64_t missingExp = strengthening.GetEquipMaxLevelExp() - strengthening.CalculateCurrentEquipTotalExp() -
                               static_cast<int64_t>(strengthening.GetStrengthenMatsTotalExp());
    // The division rounds up: 250 missing at 100 per unit is (250 + 99) / 100 = 3 units, cut to 2
    // if only 2 are owned. The result goes to the log and does not limit the hold.
    const int64_t units =
        std::min<int64_t>((missingExp + fodder->Exp() - 1) / fodder->Exp(), client::ItemUtility::GetOwnNum(*fodder));
    const int32_t level = strengthening.CurrentStrengthenEquip->StrengthenLv;
    GAME_LOG_T("Weapon", "该武器{0}级，长按总共需要经验{1}，共需{2}个该材料", level, missingExp, units);
}

void UI_CultivateCom::OnAddTapped() {
    // Reset does not clear the handler of m_BtnClick, so a tap can still arrive after the slot was
    // emptied.
    if (!stuff_) return;
    if (onBagClick_) onBagClick_(stuff_, 1);
    RefreshStrengthenView();
}

void UI_CultivateCom::OnRemoveTapped() {
    if (!stuff_) return;
    Strengthening().RemoveMaterial(*stuff_, 1);
    RefreshStrengthenView();
    // Set before the command that closes the pop-ups goes out, so the flag is already up when that
    // is handled.
    Strengthening().ClickDeleteButton = true;
    client::EquipmentBagController::Instance().SendCmd(framework::UICMD::EquipStrengthenCloseAllPopup);
}

void UI_CultivateCom::OnAddStep(int32_t amount) {
    if (onBagClick_) onBagClick_(stuff_, amount);
    // Reads the selection back from the controller, so the callback above must have entered the
    // amount there by now.
    ShowSelectedFodder();
    RefreshStrengthenView();
}

void UI_CultivateCom::OnRemoveStep(int32_t amount) {
    Strengthening().RemoveMaterial(*stuff_, amount);
    ShowSelectedFodder();
    // Nothing is left to remove, so the hold is stopped; otherwise it would keep stepping for as
    // long as the button is pressed.
    if (Strengthening().SelectedMaterialNum(*stuff_) < 1) {
        HideHighlight();
        deleteGesture_->Stop();
    }
    RefreshStrengthenView();
}

} // namespace platform::ui::General
