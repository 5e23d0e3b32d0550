// What the cards of plain items share: the item's texts, and the places where the player gets more of it.
#pragma once

#include "client/app/Stages.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/progress/jump/JumpDecorator.h"
#include "client/features/progress/jump/UiJumper.h"
#include "ui/General.h"

namespace client {

template <class Card>
void ShowGoodsTexts(Card& card, StuffData& stuff, bool clickable) {
    card.m_loader->SetUrl(GeneralStuffShow::GetRewardComponentURL());
    GeneralStuffShow::RefreshAsReward(card.m_loader->Component(), &stuff, {.clickable = clickable});
    card.m_name->SetText(stuff.Name());
    card.m_Desc->SetText(stuff.Describe());
    const std::string detail = stuff.DetailDescribe();
    card.m_ctrlShowDetail->SetSelectedPageSilently("Hide");
    card.m_txtDeatailDesc->SetText(" ");
    card.m_btnDetailDesc->SetVisible(!detail.empty());
    card.m_btnDetailDesc->OnClick().Set(base::Bind(&card, [&card, detail] {
        card.m_ctrlShowDetail->SetSelectedPageSilently("Show");
        card.m_txtDeatailDesc->SetText(detail);
    }));
}

// Hidden in runs, and for items that no link leads to. `onJump` runs after the player has followed a link.
template <class Card>
void ShowGoodsSources(Card& card, const StuffData& stuff, const Action& onJump = {}) {
    using Type = config::GoodsType;
    const bool hasSources = stuff.Type == Type::Fodder || stuff.Type == Type::CharacterPortrait ||
                            stuff.Type == Type::CharacterAvatarframe || stuff.Type == Type::HeroSkin;
    const auto links = hasSources && IsInHallStage() ? stuff.UIJumpWnds() : std::vector<config::UIJumpWnd>();
    card.m_ctrlJumper->SetSelectedPageSilently(links.empty() ? "Hide" : "Show");
    card.m_listJump->RemoveChildrenToPool();
    for (const config::UIJumpWnd& link : links) {
        const auto entry = JumpDecoratorFactory::Generate(*card.m_listJump, ui::General::UI_GoodsMsgWndJumper::URL);
        entry->Init(link);
        entry->OnJump = [link, onJump] {
            if (onJump && UiJumper::IsJumpable(link)) onJump();
        };
    }
}

} // namespace client
