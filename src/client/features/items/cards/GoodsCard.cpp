/*
 * Fills the card of a plain item in steps: shared texts, stone type, hero part, then the links to
 * its sources. The stone and hero parts depend on the item's dynamic type. Their pages are set on
 * every refresh, so a reused card doesn't keep showing parts of the previous item.
 */
#include "client/features/items/cards/GoodsCard.h"

#include "client/features/heroes/roster/HeroPreviewData.h"
#include "client/features/heroes/stones/SkillStoneBase.h"
#include "client/features/items/cards/GoodsCardParts.h"
#include "client/features/progress/jump/UiJumper.h"
#include "config/records/HeroDefine.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

using client::SelectPage;
using client::StuffData;

COMPONENT(UI_ComGoodsMsg)

void UI_ComGoodsMsg::Rfs(StuffData& stuff, Action jumpClose) {
    client::ShowGoodsTexts(*this, stuff, false);
    const auto* stone = dynamic_cast<const client::SkillStonePreview*>(&stuff);
    SelectPage(m_CtrlShowSpecial, stone != nullptr);
    if (stone) m_TxtStoneType->SetText(stone->TagText());
    RefreshHero(stuff);
    client::ShowGoodsSources(*this, stuff, jumpClose);
}

void UI_ComGoodsMsg::RefreshHero(const StuffData& stuff) {
    const auto* hero = dynamic_cast<const client::HeroPreviewData*>(&stuff);
    SelectPage(m_CtrlHero, hero != nullptr);
    if (!hero) return;
    client::UiToolkitExtension::RefreshValue(m_HeroName, "name", hero->Name());
    client::UiToolkitExtension::RefreshValues(
        m_HeroDesc, {{"name", hero->Name()}, {"num", hero->HeroDefine()->ActivationFodderNum}});
    // The handler keeps the hero's ID rather than the item, so a later click doesn't depend on the
    // item still existing.
    m_BtnJumpToHero->OnClick().Set([heroID = hero->ID] {
        client::UiJumper::Jump({.WndType = config::UIJumpWndType::HeroMain, .HeroID = heroID});
    });
}

} // namespace platform::ui::General
