// The slot in the bag of the equipment-strengthening screen.
#include "client/features/cells/CultivateCom.h"

#include "base/Logger.h"
#include "base/NotBuilt.h"
#include "client/features/cells/CellParts.h"
#include "client/features/cells/ItemCells.h"
#include "client/features/equipment/EquipmentBagController.h"
#include "client/features/items/Fodder.h"
#include "client/features/items/ItemUtility.h"
#include "client/ui/common/AcceleratingHold.h"
#include "framework/mvc/UICMD.h"

#include <algorithm>

namespace platform::ui::General {

using base::NotBuilt;
using client::SelectPage;
using client::StuffData;

namespace {

// Equipment is keyed by its unique id, fodder by its id.
int32_t SelectedMaterialNum([[maybe_unused]] const StuffData& material) {
    return NotBuilt("EquipmentStrengthenController.StrengthenMats"); // the entry's count, or 0
}

void DeselectMaterial([[maybe_unused]] const StuffData& material, [[maybe_unused]] int32_t amount) {
    NotBuilt("EquipmentStrengthenController.StrengthenMats"); // lowers the entry's count; removes it below 1
}

// Asks for a redraw by command; the tap and hold handlers below call it after they have dealt with
// the selection.
void RefreshStrengthenView() {
    client::EquipmentBagController::Instance().SendCmd(framework::UICMD::RefreshEquipStrengthenInfo);
}

} // namespace

// Fills the slot with a piece of equipment or a fodder. Both react to taps, but only fodder also
// gets holds that add or remove many units, since it comes in stacks.
void UI_CultivateCom::RefreshByEquipmentStrengthenBag(StuffData* stuff, int32_t index, AddMaterial onAdd) {
    const bool isFodder = stuff && stuff->Type == config::GoodsType::Fodder;
    // A reused slot drops its holds when it no longer shows fodder. This stands before the early
    // return so that an emptied slot loses them too, while a slot that goes from one fodder to
    // another keeps its own.
    if (!isFodder) gesture_ = deleteGesture_ = nullptr;
    if (!Keep(stuff)) return SelectPage(m_CtrlHasHero, 0);
    index_ = index;
    onBagClick_ = std::move(onAdd);
    if (isFodder)
        RefreshStrengthenFodder();
    else if (Equip())
        RefreshStrengthenEquipment();
    else
        return;
    // Reached only for the two supported kinds; anything else has returned above without new tap
    // handlers.
    m_BtnClick->OnClick().Set(Bind<&UI_CultivateCom::OnAddTapped>(this));
    m_BtnCancel->OnClick().Set(Bind<&UI_CultivateCom::OnRemoveTapped>(this));
}

void UI_CultivateCom::RefreshStrengthenEquipment() {
    const bool isSelected = SelectedMaterialNum(*stuff_) > 0;
    SelectPage(ShowAsEquipment(*stuff_).m_CtrlTake, isSelected);
    // The inner equipment cell and the slot around it each have their own mark for a selected
    // item, so both are set.
    SelectPage(m_CtrlTake, isSelected);
    SelectPage(m_CtrlLock, Equip()->IsLocked);
}

void UI_CultivateCom::RefreshStrengthenFodder() {
    ShowSelectedFodder();
    // Fodder can't be locked, so this clears the mark that equipment may have left in a reused
    // slot.
    SelectPage(m_CtrlLock, 0);
    // Created once and kept over refreshes: OnAddStep and OnRemoveStep run from inside a hold, and
    // the redraws they cause must not replace it. The remove button gets ten times the radius of
    // the add button.
    if (!gesture_) gesture_ = MakeHold(m_BtnClick, &UI_CultivateCom::OnAddStep, 5);
    if (!deleteGesture_) deleteGesture_ = MakeHold(m_BtnCancel, &UI_CultivateCom::OnRemoveStep, 50);
}

// With 4 units selected the cell shows a pair, the owned number and 4; with none selected it shows
// the owned count alone. The hold steps call this directly to update the numbers at every step.
void UI_CultivateCom::ShowSelectedFodder() {
    const int32_t selected = SelectedMaterialNum(*stuff_);
    UI_FodderCom& cell = ShowAsFodder();
    if (selected > 0)
        cell.ShowPair(client::ItemUtility::GetDisplayOwnNum(*stuff_), std::to_string(selected));
    else
        cell.ShowCount(std::to_string(client::ItemUtility::GetOwnNum(*stuff_)));
    SelectPage(cell.m_CtrlTake, selected > 0);
    SelectPage(m_CtrlTake, selected > 0);
}

// Both buttons share this: the member pointer says which step runs, and the hold supplies the
// amount. OnHoldBegin is attached to either button.
Ref<client::AcceleratingHold> UI_CultivateCom::MakeHold(Element* button, void (UI_CultivateCom::*step)(int32_t),
                                                        float radius) {
    const auto hold = base::Make<client::AcceleratingHold>(
        button, Bind(this, [this, step](int32_t amount) { (this->*step)(amount); }), client::HoldPace::PerSecond,
        radius);
    hold->OnBegin = Bind<&UI_CultivateCom::OnHoldBegin>(this);
    hold->OnEnd = [] { NotBuilt("EquipmentStrengthenController.IsLongPressState"); }; // false
    return hold;
}

void UI_CultivateCom::OnHoldBegin() {
    const auto* fodder = dynamic_cast<const client::Fodder*>(stuff_.Get());
    // Exp is the divisor below, so a fodder worth 0 has to leave here.
    if (!fodder || fodder->Exp() == 0) return;
    const int32_t level = NotBuilt("EquipmentStrengthenController.CurrentStrengthenEquip"); // its StrengthenLv
    // Less CalculateCurrentEquipTotalExp and GetStrengthenMatsTotalExp.
    const int64_t missingExp = NotBuilt("EquipmentStrengthenController.GetEquipMaxLevelExp");
    // Rounds up, then caps at the owned number. With 250 missing and 100 per unit, (250 + 99) /
    // 100 gives 3 units, or 2 if the player owns only 2.
    const int64_t units =
        std::min<int64_t>((missingExp + fodder->Exp() - 1) / fodder->Exp(), client::ItemUtility::GetOwnNum(*fodder));
    NotBuilt("EquipmentStrengthenController.IsLongPressState"); // true
    GAME_LOG_T("Weapon", "该武器{0}级，长按总共需要经验{1}，共需{2}个该材料", level, missingExp, units);
}

void UI_CultivateCom::OnAddTapped() {
    if (!stuff_) return;
    // A tap adds a single unit through the callback that the bag handed in, which may be empty.
    if (onBagClick_) onBagClick_(stuff_, 1);
    NotBuilt("EquipmentStrengthenController.LastTimeSelectedBagItemIndex"); // index_
    RefreshStrengthenView();
}

void UI_CultivateCom::OnRemoveTapped() {
    if (!stuff_) return;
    DeselectMaterial(*stuff_, 1);
    RefreshStrengthenView();
    NotBuilt("EquipmentStrengthenController.ClickDeleteButton"); // true
    client::EquipmentBagController::Instance().SendCmd(framework::UICMD::EquipStrengthenCloseAllPopup);
    NotBuilt("EquipmentStrengthenController.LastTimeSelectedBagItemIndex"); // index_
}

// Unlike a tap, a step passes on the amount given by the hold and redraws the cell itself before
// asking for the wider refresh.
void UI_CultivateCom::OnAddStep(int32_t amount) {
    if (onBagClick_) onBagClick_(stuff_, amount);
    ShowSelectedFodder();
    RefreshStrengthenView();
}

void UI_CultivateCom::OnRemoveStep(int32_t amount) {
    DeselectMaterial(*stuff_, amount);
    ShowSelectedFodder();
    // Once the last unit is gone, the hold is stopped, or a finger still on the button would go on
    // removing. The hold exists here because this method is called by it.
    if (SelectedMaterialNum(*stuff_) < 1) {
        HideHighlight();
        deleteGesture_->Stop();
    }
    RefreshStrengthenView();
}

} // namespace platform::ui::General
