/*
 * Fills the relic card, either from a config row alone or from a relic of the current run. The
 * second way runs the first, which sets the card to its plain state, and then adds the trigger
 * count and the secondary property. That order matters, because the plain state hides both.
 */
#include "client/features/items/cards/RelicCard.h"

#include "battle/config/ConfigData.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/RelicProto.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/records/AffixesDefine.h"
#include "config/records/CardRelicDefine.h"
#include "config/records/RelicDefine.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

using client::SelectPage;
using framework::LocalizedStr;

COMPONENT(UI_EquipmentProperty_relic)

void UI_EquipmentProperty_relic::RefreshUI(const config::RelicDefine& relic) {
    RelicID = relic.ID;
    SelectPage(m_CtrlShowType, 1);
    m_ctrlTriggerCount->SetSelectedIndex(0);
    m_rarity->SetText(client::DisplayTextOf(relic.Quality));
    // The card row supplies name, type and description. Without it they are set to empty text, so
    // nothing of an earlier relic remains; the affix below is treated alike.
    const auto card = battle::ConfigData().GetCardRelicByID(relic.CardID);
    m_name->SetText(card ? LocalizedStr(card->Name) : "");
    m_type->SetText(card ? client::DisplayTextOf(card->RelicType) : "");
    m_relicDesc->SetText(card ? LocalizedStr(card->DescText) : "");
    const auto affix = battle::ConfigData().GetAffixesByID(relic.CoreAffix);
    m_PrimeProperty->m_icon->SetUrl(affix ? client::UiFormatExtension::IconUrl(affix->Icon) : "");
    m_PrimeProperty->m_desc->SetText(affix ? LocalizedStr(affix->DecText) : "");
}

void UI_EquipmentProperty_relic::RefreshUI(const battle::RelicProto& relic) {
    // Without a config row the card stays as it was.
    if (!relic.Cfg()) return;
    RefreshUI(*relic.Cfg());
    SelectPage(m_ctrlGuide, 0);
    const auto player = battle::GameCoreFacade::Creature.GetPlayerCreatureInfo();
    // -1 means that there is no count to show, and a missing player is treated the same; the page
    // then stays at 0 as set above. 3 uses select page 1, and 0 uses select page 2.
    if (const int32_t uses = player ? player->GetRelicTriggerCount(relic) : -1; uses != -1) {
        m_ctrlTriggerCount->SetSelectedIndex(uses > 0 ? 1 : 2);
        client::UiToolkitExtension::RefreshValue(m_txtTriggerCount, "count", uses);
    }
    RefreshSecondaryProperty(relic);
}

void UI_EquipmentProperty_relic::RefreshSecondaryProperty(const battle::RelicProto& relic) {
    // The list is emptied first, so repeated refreshes still leave one row.
    m_SecondaryPropertyList_relic->RemoveChildrenToPool();
    const auto row = m_SecondaryPropertyList_relic->AddItemFromPool(UI_SecondaryPropertyItem_relic::URL)
                         ->As<UI_SecondaryPropertyItem_relic>();
    row->m_icon->SetUrl(client::ItemUtility::GetAttributeIconURL(relic.Attribute, client::IconType::MiniIcon));
    row->m_text->SetText(client::DisplayTextOf(relic.Attribute));
    row->m_desc->SetText((relic.AttributeParam > base::FP() ? "+" : "") + ToText(relic.AttributeParam));
    const bool isShown =
        relic.AttributeParam.ToInt() != 0 && client::LockGate::Of(client::Feature::RelicAttribute).IsOpen();
    // Page 0 shows the property and page 1 hides it, hence the negation.
    SelectPage(m_CtrlShowType, !isShown);
}

} // namespace platform::ui::General
