/*
 * Two windows work on the same slots: one shows the idle team, the other lists the heroes or
 * weapons that can be sent to a slot. A pick in the list goes to AfkController as a request; its
 * callback closes the list and sends AfkRefreshSlot. The team window answers that command by
 * refreshing itself and playing an animation that depends on how the bonus moved.
 */
#include "client/features/daily/idle/views/TeamViews.h"

#include "client/features/daily/idle/AfkController.h"
#include "client/features/daily/idle/AfkEvents.h"
#include "client/features/daily/idle/views/TeamCells.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/MessageType.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Transition.h"

#include <algorithm>

namespace client {

VIEW(AfkTeamView, UICMD::AfkRefreshSlot)
VIEW(AfkDispatchView)

using config::AfkTeamType;

// --- the team

void AfkTeamView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::AfkSystem::UI_AfkTeamWnd>();
}

void AfkTeamView::OnShow() {
    Shown().Add(SwitchManager::Instance().Add(
        main_->m_BtnInfo, Bind(this, [this](bool isOn) { main_->m_CtrlShowTips->SetSelectedIndex(isOn); })));
    main_->m_ComHeroDispatch->Init(AfkTeamType::Hero);
}

void AfkTeamView::OnHide() {
    main_->m_ComHeroDispatch->UnInit();
}

void AfkTeamView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd != UICMD::AfkRefreshSlot) return;
    auto& team = *main_->m_ComHeroDispatch;
    // The rate has to be read before the refresh: a change from 0.10 to 0.08 gives -2 and plays
    // the loss with "-2%", an equal rate plays nothing.
    const double before = team.CurRate();
    team.RefreshData();
    team.RefreshView();
    const auto change = static_cast<float>((team.CurRate() - before) * 100);
    if (change > 0) {
        team.m_heroAppear->Play();
    } else if (change < 0) {
        UiToolkitExtension::Set(team.m_TxtRedueNum, Format("{0:0.##}%", change));
        team.m_heroDisappear->Play();
    }
}

// --- who goes

void AfkDispatchView::Show(const Ref<AfkSlot>& slot) {
    UIManager::Instance().Show<AfkDispatchView>(slot);
}

void AfkDispatchView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::AfkSystem::UI_AfkDispatchWnd>();
}

void AfkDispatchView::OnShow() {
    // Kept in a field because the click callbacks read it long after OnShow has returned.
    slot_ = Param<Ref<AfkSlot>>(0);
    if (!slot_) return;
    const bool isForHero = slot_->Type() == AfkTeamType::Hero;
    struct Candidate {
        Ref<StuffData> stuff;
        double rate;
    };
    std::vector<Candidate> candidates;
    if (isForHero) {
        for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic())
            if (hero->IsActivated()) candidates.push_back({hero, hero->GetAfkAddRate()});
    } else {
        for (const Ref<Weapon>& weapon : WeaponController::Instance().GetWeapons())
            candidates.push_back({weapon, weapon->GetAfkAddRate()});
    }
    // The sort is ascending, so the negated rate puts the best first. Ties go to the lower ID for
    // heroes and the lower UID for weapons: rates 0.05 (ID 7), 0.08 (ID 9) and 0.05 (ID 3) end up
    // as 9, 3, 7.
    std::ranges::sort(candidates, {}, [isForHero](const Candidate& one) {
        return std::pair(-one.rate, isForHero ? int64_t{one.stuff->ID} : one.stuff->UID);
    });
    main_->m_CtrlType->SetSelectedIndex(!isForHero);
    using Item = ui::AfkSystem::UI_DispatchItem;
    FillList<Item>(main_->m_ListHeroItems, candidates, [this](Item& item, const Candidate& one) {
        // The callback takes its own reference to the stuff, since the candidates are gone by the
        // time of a click. IsDispatching is read at the click, not when the list is filled.
        item.Refresh(one.stuff, slot_->Type(),
                     Bind(this, [this, &item, stuff = one.stuff] { Dispatch(*stuff, item.IsDispatching()); }));
    });
}

void AfkDispatchView::Dispatch(const StuffData& stuff, bool isDispatching) {
    const AfkTeamType type = slot_->Type();
    const bool isHero = type == AfkTeamType::Hero;
    if (isDispatching)
        return MessageBoxView::ShowTips(isHero ? config::MessageType::AlreadyDispatchHero
                                               : config::MessageType::AlreadyDispatchWeapon);
    const Action close = Shown().Guard([this] { CloseSelf(); });
    // A hero is named by ID, a weapon by UID, as the player can own several copies of one.
    AfkController::Instance().ReqAfkDispatch(isHero ? stuff.ID : stuff.UID, slot_->Id, [type, close] {
        close();
        AfkController::Instance().SendCmd(UICMD::AfkRefreshSlot, type);
    });
}

} // namespace client
