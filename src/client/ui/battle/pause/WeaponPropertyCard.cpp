/*
 * Fills the card from a skill of the run and its config record. The core affix and the secondary
 * ones share FillAffixLine, while the style given by the caller picks the strengthen page and
 * decides whether the last affix is marked. Each call sets all these parts again, so a card can be
 * reused for another skill.
 */
#include "client/ui/battle/pause/WeaponPropertyCard.h"

#include "battle/config/ConfigData.h"
#include "battle/rundata/SkillProto.h"
#include "client/ui/battle/SkillLook.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/AffixesDefine.h"
#include "config/records/SkillCollectionDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::BattleInside {

COMPONENT(UI_EquipmentProperty_weapon)

namespace {

// A line has the children "icon" and "desc". Without an affix both are emptied.
void FillAffixLine(Component& line, const config::AffixesDefine* affix) {
    line.GetChild("icon")->SetIcon(affix ? client::UiFormatExtension::IconUrl(affix->Icon) : "");
    line.GetChild("desc")->SetText(affix ? framework::LocalizedStr(affix->DecText) : "");
}

} // namespace

void UI_EquipmentProperty_weapon::RefreshUI(const battle::SkillProto& skillProto,
                                            client::EquipmentPropertyAffixeStyle affixeStyle) {
    using Style = client::EquipmentPropertyAffixeStyle;
    const config::SkillCollectionDefine& skill = *base::Maybe(skillProto.Cfg);
    m_ctrlType->SetSelectedIndex(skillProto.Slot == config::SkillSlot::Attack ? 1 : 0);
    m_name->SetText(client::SkillLook::Of(skillProto).name);
    m_type->SetText("");
    for (TextField* field : {m_damage, m_damageMain})
        client::UiToolkitExtension::Refresh(field, framework::LocalizedStr(skill.DPS));

    // Only the first core affix is shown. Without one, the null clears the line before it is
    // hidden.
    FillAffixLine(*m_PrimeProperty,
                  skill.CoreAffix.empty() ? nullptr : battle::ConfigData().GetAffixesByID(skill.CoreAffix[0]).Get());
    m_PrimeProperty->SetVisible(!skill.CoreAffix.empty());
    // Cast before the subtraction, so an empty list gives -1, which matches no index, and not a
    // huge unsigned number.
    const int last = static_cast<int>(skillProto.Affixs.size()) - 1;
    const auto fill = [&](UI_SecondaryPropertyItem& line, int32_t affixID, int index) {
        FillAffixLine(line, battle::ConfigData().GetAffixesByID(affixID));
        // Of three affixes, only the one at index 2 is marked, and only in this style.
        line.m_ctrlNew->SetSelectedIndex(affixeStyle == Style::HighlightTheLast && index == last ? 1 : 0);
    };
    client::FillList<UI_SecondaryPropertyItem>(m_SecondaryPropertyList, skillProto.Affixs, fill);
    // None and HighlightTheLast share page 0.
    m_ctrlStrengthen->SetSelectedIndex(affixeStyle == Style::Enchant ? 1 : affixeStyle == Style::Reset ? 2 : 0);
}

} // namespace platform::ui::BattleInside
