// Drawing steps that the morph screen and its result window share.
#pragma once

#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/morph/IMorphable.h"
#include "client/features/heroes/stones/SkillStoneBase.h"
#include "client/features/heroes/weapons/WeaponData.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/stuff/ItemUtility.h"

#include <string>

namespace client {

inline std::string ElementIconOf(const IMorphable& stuff) {
    if (const auto* weapon = dynamic_cast<const WeaponData*>(&stuff))
        return ItemUtility::GetMiniIconByElementType(weapon->ElementType());
    if (const auto* stone = dynamic_cast<const SkillStoneBase*>(&stuff))
        return ItemUtility::GetMiniIconByElementType(stone->ElementType());
    return {};
}

// Name and element of the item on the left, and of its morph on the right.
template <class Row>
void ShowMorphNames(Row& row, const IMorphable& before, const IMorphable& after) {
    row.m_LoaderCurrentElement->SetUrl(ElementIconOf(before));
    row.m_TxtCurrentName->SetText(before.Name());
    row.m_LoaderNextElement->SetUrl(ElementIconOf(after));
    row.m_TxtNextName->SetText(after.Name());
}

// The affix that the item's morph level has opened.
template <class Row>
void ShowMorphAffix(Row& row, const IMorphable& stuff) {
    SelectPage(row.m_ComMorph->template As<ui::General::UI_ComMorph>()->m_CtrlMorphLv, stuff.MorphLv() - 1);
    row.m_TxtAffixesDec->SetText(AffixText(stuff.MorphData().AffixesID().Get(stuff.MorphLv() - 1)));
}

} // namespace client
