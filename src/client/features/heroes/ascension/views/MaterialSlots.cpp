/*
 * Draws a material slot, either filled with the material or showing what the target's next step
 * takes. Show finds the kind of slot by trying the component types in turn. Stones go through
 * their own component, which remembers its material; weapons and retinues share a template. For an
 * empty slot AscendWrapper::Needs decides the rank shown and whether the same item is required.
 */
#include "client/features/heroes/ascension/views/MaterialSlots.h"

#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/retinues/RetinueBase.h"
#include "client/features/heroes/stones/SkillStoneBase.h"
#include "client/features/items/cells/CellParts.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

namespace platform::ui::SkillStoneCultivation {

using client::SelectPage;

COMPONENT(UI_SkillStoneMaterialSlot)

void UI_SkillStoneMaterialSlot::RefreshWhenEmpty(config::SkillStoneType type, client::AscendRank needed) {
    stuff_ = nullptr;
    SelectPage(m_CtrlState, 0);
    // Undoes the page that ShowStoneSlot sets for a step that needs the same item, as the slot may
    // have shown one before.
    SelectPage(m_CtrlShowStoneQuality, 0);
    SelectPage(m_CtrlQuality, needed.Quality);
    SelectPage(m_CtrlSkillType, type);
    SelectPage(m_CtrlShowTag, needed.Level > 0);
    client::UiToolkitExtension::Set(m_TxtLevel, needed.Level);
}

void UI_SkillStoneMaterialSlot::Refresh(client::StuffData& material) {
    stuff_ = &material;
    SelectPage(m_CtrlState, 2);
    m_StuffCom->As<General::UI_CultivateCom>()->Refresh(&material, client::CultivateType::BaseComInfo, false);
}

// The effect plays on m_FX_Bling, a part of this component, so it is cleared before the base
// disposes of the component.
void UI_SkillStoneMaterialSlot::Dispose() {
    UnloadEffect();
    UI_SkillStoneMaterialSlotBase::Dispose();
}

} // namespace platform::ui::SkillStoneCultivation

namespace client {

using namespace ui::SkillStoneCultivation;

namespace {

// The values are the page numbers of m_CtrlState. The literal 0 and 2 in UI_SkillStoneMaterialSlot
// are AnyItem and Filled.
enum SlotState : int32_t { AnyItem, SameItem, Filled };

void ShowStoneSlot(UI_SkillStoneMaterialSlot& slot, const AscendWrapper& target, StuffData* material) {
    if (material) return slot.Refresh(*material);
    const AscensionNeeds needs = target.Needs();
    slot.RefreshWhenEmpty(dynamic_cast<const SkillStoneBase&>(*target.Stuff).SkillStoneType(),
                          target.RankOf(needs.AscendID));
    if (!needs.SameID) return;
    // This has to follow RefreshWhenEmpty, which selects page 0 and hides the stone's quality.
    SelectPage(slot.m_CtrlState, SameItem);
    slot.m_LoaderSkillType->SetUrl(target.OriginIcon());
    SelectPage(slot.m_CtrlShowStoneQuality, 1);
    SelectPage(slot.m_CtrlStoneQuality, target.Stuff->OriginQuality());
}

// The slots of weapons and of retinues.
template <class Slot>
void ShowSlot(Slot& slot, const AscendWrapper& target, StuffData* material) {
    // In contrast to stones, the needed rank is set for a filled slot too. A needed level of 0
    // selects page 0 of m_CtrlAscendLevel, and a level of 2 selects page 1.
    const AscensionNeeds needs = target.Needs();
    const AscendRank needed = target.RankOf(needs.AscendID);
    SelectPage(slot.m_CtrlQuality, needed.Quality);
    SelectPage(slot.m_CtrlAscendLevel, needed.Level > 0);
    UiToolkitExtension::Set(slot.m_TxtAscendLevel, needed.Level);
    const auto cell = slot.m_slot->template As<ui::General::UI_CultivateCom>();
    cell->Refresh(material, material ? CultivateType::BaseComInfo : CultivateType::WeaponBag, false);
    // A material wins over the need: the slot is Filled even where the same item is required.
    SelectPage(slot.m_CtrlState, material ? Filled : needs.SameID ? SameItem : AnyItem);
    if (material || !needs.SameID) return;
    slot.m_LoaderIcon->SetUrl(target.OriginIcon());
    SelectPage(slot.m_CtrlOriginQuality, target.Stuff->OriginQuality());
}

} // namespace

// A slot of none of the three kinds is left as it is. The target must match the slot, because the
// reference casts to SkillStoneBase and RetinueBase throw otherwise.
void MaterialSlots::Show(ui::Element& slot, const AscendWrapper& target, StuffData* material) {
    if (const auto ofStones = slot.As<UI_SkillStoneMaterialSlot>()) {
        ShowStoneSlot(*ofStones, target, material);
    } else if (const auto ofWeapons = slot.As<UI_WeaponAscendSlot>()) {
        ShowSlot(*ofWeapons, target, material);
    } else if (const auto ofRetinues = slot.As<UI_RetinueAscendSlot>()) {
        SelectPage(ofRetinues->m_CtrlType, dynamic_cast<const RetinueBase&>(*target.Stuff).RetinueType());
        ShowSlot(*ofRetinues, target, material);
    }
}

} // namespace client
