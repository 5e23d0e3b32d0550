// The drawing that UI_SkillStonePopup and UI_CompareInfo share.
#pragma once

#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/cards/CultivatePopupInfoHelper.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/ui/common/FillList.h"

namespace client::CultivateCard {

// Both conditions must hold: the item reports its morph as unlocked, and the Morph feature is open
// for the player. ShowForm uses the result as page 0 or 1 of the tab switch.
inline bool HasMorphTabs(const ICultivatePopupInfoHelper& helper) {
    return helper.Stuff().UnlockMorph() && LockGate::Of(Feature::Morph).IsOpen();
}

// What is the same in the item's own form and in its morph.
template <class Card>
void ShowState(Card& card, const ICultivatePopupInfoHelper& helper) {
    const IMorphable& stuff = helper.Stuff();
    card.m_ComQuality->Refresh(stuff.Quality(), helper.AscendLv());
    UiToolkitExtension::RefreshValues(card.m_TxtEnhanceLv,
                                      {{"cur", helper.EnhanceLv()}, {"max", helper.CurEnhanceMaxLv()}});
    SelectPage(card.m_CtrlShowMorphLv, stuff.MorphLv() >= 1);
    // Morph levels count from one and pages from zero, so level 1 selects page 0 and level 3
    // selects page 2. At level 0 the index would be -1, hence the guard.
    if (stuff.MorphLv() >= 1) SelectPage(card.m_ComMorph->m_CtrlMorphLv, stuff.MorphLv() - 1);
    ShowWearer(card.m_CtrlEquipped, *card.m_LoaderEquippedHero, StuffDataUtility::GetEquippedHero(&stuff));
    const auto dedicatedTo = HeroController::Instance().TryGetHeroData(helper.DedicatedHeroID());
    ShowWearer(card.m_CtrlIsDedicated, *card.m_LoaderDedicatedToHero, dedicatedTo);
    // Written only when the hero was found; otherwise the text keeps its old name.
    if (dedicatedTo) UiToolkitExtension::RefreshValue(card.m_TxtDedicateTips, "name", dedicatedTo->Name());
}

// What differs between the two forms. `block` holds the description, the tabs and the affixes.
template <class Card, class Block>
void ShowForm(Card& card, Block& block, const ICultivatePopupInfoHelper& helper, bool isMorph) {
    const MorphData& morph = helper.Stuff().MorphData();
    const std::string name = isMorph ? morph.MorphName() : helper.Stuff().Name();
    card.m_TxtName->SetText(name);
    card.m_TxtNamePreview->SetText(name);
    // A preview is the morph form of an item whose morph level is still 0. From level 1 on the
    // same tab shows a form that has been reached, and the preview page goes off.
    SelectPage(card.m_CtrlIsPreviewMorph, isMorph && morph.Lv == 0);
    card.m_TxtType->SetText(isMorph ? morph.MorphTagText() : helper.TagText());
    card.m_LoaderElement->SetUrl(
        ItemUtility::GetMiniIconByElementType(isMorph ? morph.MorphElementType() : helper.ElementType()));
    card.m_ComStuffIcon->Refresh(helper, isMorph);

    SelectPage(block.m_CtrlShowMorphSwitch, HasMorphTabs(helper));
    SelectPage(block.m_CtrlViewType, isMorph);
    block.m_BtnTabQuality->SetSelected(!isMorph);
    block.m_BtnTabMorph->SetSelected(isMorph);
    block.m_TxtDesc->SetText(isMorph ? morph.MorphDesc() : helper.DescText());
    // The two lists fill the lock state differently: the item's own affixes give 0 for active and
    // 1 for inactive, while the morph's affixes can also be NeedsMorph.
    FillList(block.m_ListAffixes, isMorph ? helper.MorphAffixesInfo() : helper.AffixesInfo(),
             [](ui::Element& row, const AffixViewData& affix) {
                 ComponentDecorator::Create<AffixDecorator>(&row)->Refresh(affix.Type, affix.AffixID, affix.LockState);
             });
}

template <class Row>
void ShowProperty(Row& row, const battle::PropertyEffect& effect) {
    ShowAttribute(row, effect.Type,
                  AttributeUtility::GetPropertyShowString(effect.Type, effect.FormulaParam.ToFloat()));
}

// Returns the attributes that got a row.
template <class Row>
std::vector<battle::PropertyEffect> ShowProperties(ui::List* list, const ICultivatePopupInfoHelper& helper) {
    std::vector<battle::PropertyEffect> effects = helper.Property();
    // Property returns a copy, so the filter does not touch the item. Values of 120, 0 and 35
    // leave two rows, and the caller gets the same two effects back, not the unfiltered set.
    std::erase_if(effects, [](const battle::PropertyEffect& effect) { return effect.FormulaParam <= FP(); });
    // The row type supplies its own URL, so the rows made for the list match the type that
    // ShowProperty writes to.
    FillList<Row>(list, effects, &ShowProperty<Row>, {.url = Row::URL});
    return effects;
}

} // namespace client::CultivateCard
