/*
 * Fills a goods card from one item: its reward cell, name and description, then the sections that
 * only some items have. Rfs runs through the sections in turn, and each sets its page or
 * visibility whether or not it applies, so a card reused for another item doesn't keep the last
 * one's sections.
 */
#include "client/features/cards/GoodsCard.h"

#include "client/app/Stages.h"
#include "client/features/cards/CardParts.h"
#include "client/features/cells/GeneralStuffShow.h"
#include "client/features/heroes/HeroPreviewData.h"
#include "client/features/jump/JumpDecorator.h"
#include "client/features/jump/UiJumper.h"
#include "client/features/stones/SkillStoneBase.h"
#include "config/records/HeroDefine.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

using client::SelectPage;
using client::StuffData;

COMPONENT(UI_ComGoodsMsg)

void UI_ComGoodsMsg::Rfs(StuffData& stuff, Action jumpClose) {
    m_loader->SetUrl(client::GeneralStuffShow::GetRewardComponentURL());
    client::GeneralStuffShow::RefreshAsReward(m_loader->Component(), &stuff, {.clickable = false});
    m_name->SetText(stuff.Name());
    m_Desc->SetText(stuff.Describe());
    RefreshDetail(stuff.DetailDescribe());
    // The item's class, not its Type, decides whether the stone and hero sections appear.
    const auto* stone = dynamic_cast<const client::SkillStonePreview*>(&stuff);
    SelectPage(m_CtrlShowSpecial, stone != nullptr);
    if (stone) m_TxtStoneType->SetText(stone->TagText());
    RefreshHero(stuff);
    RefreshJump(stuff, jumpClose);
}

// Starts folded, with a blank in place of the text, and offers the button only if there is detail
// to unfold. The tap handler owns the text, which is moved into it last, after the test for
// emptiness.
void UI_ComGoodsMsg::RefreshDetail(std::string detail) {
    m_ctrlShowDetail->SetSelectedPageSilently("Hide");
    m_txtDeatailDesc->SetText(" ");
    m_btnDetailDesc->SetVisible(!detail.empty());
    m_btnDetailDesc->OnClick().Set(Bind(this, [this, detail = std::move(detail)] {
        m_ctrlShowDetail->SetSelectedPageSilently("Show");
        m_txtDeatailDesc->SetText(detail);
    }));
}

void UI_ComGoodsMsg::RefreshHero(const StuffData& stuff) {
    const auto* hero = dynamic_cast<const client::HeroPreviewData*>(&stuff);
    SelectPage(m_CtrlHero, hero != nullptr);
    if (!hero) return;
    client::UiToolkitExtension::RefreshValue(m_HeroName, "name", hero->Name());
    client::UiToolkitExtension::RefreshValues(
        m_HeroDesc, {{"name", hero->Name()}, {"num", hero->HeroDefine()->ActivationFodderNum}});
    // Captures the id by value, so the handler doesn't depend on the item still existing when the
    // button is tapped.
    m_BtnJumpToHero->OnClick().Set([heroID = hero->ID] {
        client::UiJumper::Jump({.WndType = config::UIJumpWndType::HeroMain, .HeroID = heroID});
    });
}

void UI_ComGoodsMsg::RefreshJump(const StuffData& stuff, const Action& jumpClose) {
    using Type = config::GoodsType;
    // Only these four types list where they can be obtained, and only in the hall stage. Otherwise
    // the links stay empty and the section is hidden.
    const bool hasSources = stuff.Type == Type::Fodder || stuff.Type == Type::CharacterPortrait ||
                            stuff.Type == Type::CharacterAvatarframe || stuff.Type == Type::HeroSkin;
    const auto links = hasSources && client::IsInHallStage() ? stuff.UIJumpWnds() : std::vector<config::UIJumpWnd>();
    m_ctrlJumper->SetSelectedPageSilently(links.empty() ? "Hide" : "Show");
    // Clears the entries of the previous item first; without this, links would pile up with each
    // refresh.
    m_listJump->RemoveChildrenToPool();
    for (const config::UIJumpWnd& link : links) {
        const auto entry = client::JumpDecoratorFactory::Generate(*m_listJump, UI_GoodsMsgWndJumper::URL);
        entry->Init(link);
        entry->OnJump = [link, jumpClose] {
            // The card closes only for a link that can be followed, so a locked one leaves it
            // open. The callback is optional.
            if (jumpClose && client::UiJumper::IsJumpable(link)) jumpClose();
        };
    }
}

} // namespace platform::ui::General
