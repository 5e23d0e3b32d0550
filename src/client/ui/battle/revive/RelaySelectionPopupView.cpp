/*
 * Presents a RelayOffer and turns the player's actions into calls of its callbacks. Show opens a
 * fresh view, OnShow copies the offer into offer_ and fills in price and heroes, and later changes
 * reach the open view through the static methods. A pick leaves the view open, while abandoning or
 * giving up closes it before the callback runs. The events sent on showing and hiding let a
 * listener tie a pause to the pop-up.
 */
#include "client/ui/battle/revive/RelaySelectionPopupView.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/rundata/RGDataManager.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/presentation/PlayerEvents.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "client/ui/battle/revive/ResurgenceController.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/ElementType.h"
#include "config/records/GameplayLifeDefine.h"
#include "config/records/HeroDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattleInside.h"

#include <algorithm>

namespace client {

VIEW(RelaySelectionPopupView)

namespace {

// Substitutes, then fresh heroes, then the dead; among equals the higher level first.
std::pair<int, int32_t> RelayOrder(const Ref<battle::HeroProto>& hero) {
    const int group = hero->Status == battle::HeroStatus::Substitution  ? 0
                      : hero->Status == battle::HeroStatus::NotAppeared ? 1
                                                                        : 2;
    // The level is negated because the sort is ascending: substitutes of levels 20 and 30 give {0,
    // -20} and {0, -30}, so level 30 comes first.
    return {group, -hero->Level};
}

} // namespace

void RelaySelectionPopupView::Show(RelayOffer offer) {
    CloseRelayView(); // or the view would keep the old one
    UIManager::Instance().Show<RelaySelectionPopupView>(std::move(offer));
}

Subscription RelaySelectionPopupView::ShowWhile(RelayOffer offer) {
    Show(std::move(offer));
    const auto view = UIManager::Instance().GetUI<RelaySelectionPopupView>();
    // The weak reference covers a view that is gone, and the count covers one that has since been
    // shown with a later offer: the numbers then differ and nothing is closed.
    return Subscription([view = WeakRef<RelaySelectionPopupView>(view.Get()), count = view ? view->offerCount_ : 0] {
        if (view && view->offerCount_ == count) view->CloseSelf();
    });
}

void RelaySelectionPopupView::CloseRelayView() {
    UIManager::Instance().Close<RelaySelectionPopupView>();
}

void RelaySelectionPopupView::LockChoice() {
    const auto view = UIManager::Instance().GetUI<RelaySelectionPopupView>();
    if (!view) return;
    // The resurgence button stays enabled, so that a refused payment can be tried again for the
    // same hero.
    view->carousel_.SetLocked(true);
    view->main_->m_BtnAbandon->SetEnabled(false);
}

void RelaySelectionPopupView::SetPrice(Ref<StuffData> needFodder) {
    const auto view = UIManager::Instance().GetUI<RelaySelectionPopupView>();
    if (!view) return;
    view->offer_.needFodder = std::move(needFodder);
    // Redraws the price alone; going through OnShow would fill the carousel again and lose the
    // player's selection.
    view->RefreshPrice();
}

void RelaySelectionPopupView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_RelaySelectionPopupView>();
    main_->m_BtnResurgence->OnClick().Set(Bind<&RelaySelectionPopupView::Pick>(this));
    main_->m_BtnResurgence->m_CtrlState->SetSelectedIndex(0);
    main_->m_BtnAbandon->OnClick().Set(Bind<&RelaySelectionPopupView::OnAbandonBtnClick>(this));
    // Reads offer_ at the click, because the offer arrives only in OnShow, after the binding.
    main_->m_BtnGiveUp->OnClick().Set(Bind(this, [this] { Leave(offer_.onGiveUp); }));
    carousel_.Attach(main_->m_ListHero->m_ListHero, Bind<&RelaySelectionPopupView::UpdateTips>(this));
}

void RelaySelectionPopupView::OnShow() {
    offer_ = Param<RelayOffer>(0);
    // Gives each showing its own number, by which ShowWhile recognizes its offer.
    offerCount_++;
    const bool isShared = !battle::RGDataManager::Instance().IsSinglePlayerMode();
    main_->m_CtrlIsMultiPlayer->SetSelectedIndex(isShared);
    main_->m_BtnAbandon->m_CtrlIsMultiPlayer->SetSelectedIndex(isShared && !offer_.showNpc); // only the fallen watch
    main_->m_CtrlNPC->SetSelectedIndex(offer_.showNpc ? 1 : 0);
    main_->m_BtnAbandon->SetEnabled(true);
    main_->m_BtnGiveUp->SetVisible(static_cast<bool>(offer_.onGiveUp));
    RefreshPrice();
    RefreshHeroes();
    // A timeout acts like a press of the abandon button, so it is also ignored while a decision is
    // being processed.
    Shown().Add(EventDispatcher::Listen(EventDef::OnPlayerResurgenceDialogTimeout,
                                        Bind<&RelaySelectionPopupView::OnAbandonBtnClick>(this)));
    EventDispatcher::TriggerEvent(EventDef::OpenReviveOrRelayUI);
}

void RelaySelectionPopupView::OnHide() {
    EventDispatcher::TriggerEvent(EventDef::CloseReviveOrRelayUI);
}

void RelaySelectionPopupView::RefreshPrice() {
    const bool isAfterDeath = offer_.type == RelayViewType::NeedFodder;
    main_->m_CtrlRelayViewType->SetSelectedIndex(isAfterDeath && offer_.needFodder ? 1 : 0);
    main_->m_TxtTitleSingle->SetVisible(isAfterDeath);
    main_->m_TxtTitleMulti->SetVisible(isAfterDeath);
    // CanRevive dereferences the controller's Define, so it must not be called for a free offer,
    // which can be open without a death.
    const bool canRevive = isAfterDeath && ResurgenceController::Instance().CanRevive();
    main_->m_BtnAbandon->m_CtrlType->SetSelectedIndex(canRevive);
    main_->m_BtnAbandon->SetVisible(canRevive || !offer_.onGiveUp); // both buttons would end the run
    if (!isAfterDeath) return;

    // Emptied first, since SetPrice brings the view here again and a second price would be added
    // beside the old one.
    main_->m_ListFodder->RemoveChildrenToPool();
    if (offer_.needFodder)
        GeneralStuffShow::RefreshAsGeneral(main_->m_ListFodder->AddItemFromPool(), offer_.needFodder,
                                           {.defaultClick = true, .showOwn = true, .showEnoughState = true});
    // With a limit of 3 and one relay used, the title shows 2.
    const int32_t relaysLeft =
        ResurgenceController::Instance().Define->RelayLimit - battle::RGDataManager::Instance().GetRelayCount();
    for (ui::TextField* title : {main_->m_TxtTitleSingle, main_->m_TxtTitleMulti})
        UiToolkitExtension::RefreshValue(title, "RelayRemainTime", relaysLeft);
}

void RelaySelectionPopupView::RefreshHeroes() {
    const std::vector<Ref<battle::HeroProto>>& team = battle::RGDataManager::Instance().MyOwnPlayer()->Heros;
    // A copy, so that filtering and sorting leave the order of the team itself alone.
    std::vector<Ref<battle::HeroProto>> candidates = team;
    std::erase_if(candidates, [](const auto& hero) { return hero->Status == battle::HeroStatus::Battle; });
    // Heroes equal in group and level keep their team order.
    std::ranges::stable_sort(candidates, std::less(), RelayOrder);
    GAME_LOG_T("Relay", "当前有{0}个英雄", team.size());
    if (candidates.empty())
        GAME_LOG_T("RelayUI", "当前没有可以接力的英雄!heroNum={0} canRelayHero={1}", team.size(), 0);
    carousel_.Show(candidates);
}

void RelaySelectionPopupView::UpdateTips() {
    const auto hero = carousel_.Selected();
    // Stays null without a hero or without an element to hint at, which hides the hint and leaves
    // the element icon untouched.
    const auto define = hero && offer_.tipsElement ? battle::ConfigData().GetHeroByID(hero->HeroID) : nullptr;
    main_->m_CtrlShowElement->SetSelectedIndex(define && define->Element == *offer_.tipsElement ? 1 : 0);
    if (define) main_->m_CtrlElement->SetSelectedIndex(static_cast<int>(define->Element));
}

void RelaySelectionPopupView::Pick() {
    // Copied before the call, because the callback may close this view or bring in another offer
    // while it runs.
    const auto onSelect = offer_.onSelect;
    if (const auto hero = carousel_.Selected(); hero && onSelect) onSelect(hero.Get());
}

void RelaySelectionPopupView::OnAbandonBtnClick() {
    Leave(offer_.onAbandon);
}

void RelaySelectionPopupView::Leave(const Action& then) {
    // The press is dropped rather than queued: the pop-up stays open and the player can press
    // again once the decision is over.
    if (ResurgenceController::Instance().RelayOrResurgenceProcessing()) return;
    const Action leave = then; // the next offer replaces this one's
    // Closed before the callback, because that may open the next pop-up, as abandoning a relay
    // does with the revival offer.
    CloseSelf();
    if (leave) leave();
}

} // namespace client
