/*
 * Offers the activated heroes for one fight slot and passes the chosen one to
 * PointsRaceController. RefreshBySlotType builds the list, and a click on an item leads to
 * SetupToFightSlot, which applies the choice at once, asks for confirmation or refuses with a tip.
 * The click itself doesn't close the window. That happens when RaceRoyalHeroFightConfigChanged
 * arrives, so after a refusal the window stays open for another choice.
 */
#include "client/features/adventure/pointsrace/views/FightSlotSelectionPopupView.h"

#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/pointsrace/PointsRaceEvents.h"
#include "client/features/adventure/pointsrace/views/RaceRoyalItems.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>

namespace client {

VIEW(FightSlotSelectionPopupView, UICMD::RaceRoyalHeroFightConfigChanged)

void FightSlotSelectionPopupView::ShowSelection(FightSlot slotType) {
    const auto open = UIManager::Instance().GetUI<FightSlotSelectionPopupView>();
    if (open && open->IsActive()) return open->RefreshBySlotType(slotType);
    UIManager::Instance().Show<FightSlotSelectionPopupView>(slotType);
}

void FightSlotSelectionPopupView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::RaceRoyal::UI_SelectHeroPopupView>();
}

void FightSlotSelectionPopupView::OnShow() {
    RefreshBySlotType(Param<FightSlot>(0));
}

void FightSlotSelectionPopupView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RaceRoyalHeroFightConfigChanged) CloseSelf();
}

void FightSlotSelectionPopupView::RefreshBySlotType(FightSlot slotType) {
    main_->m_CtrlSlotType->SetSelectedIndex(static_cast<int>(slotType));
    // The slot's present hero is left out below, as choosing him would change nothing. Heroes from
    // the other slots stay in the list, and SetupToFightSlot deals with the exchange.
    const int32_t current = PointsRaceController::Instance().Model().HeroFightConfigDic.GetOr(slotType);
    std::vector<int32_t> heroes;
    for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic())
        if (hero->IsActivated() && id != current) heroes.push_back(id);
    FillList<ui::RaceRoyal::UI_ComHeroItem>(main_->m_ListHeros, heroes,
                                            [slotType](ui::RaceRoyal::UI_ComHeroItem& item, int32_t heroID) {
                                                item.Refresh(heroID);
                                                item.OnClick().Set([=] { SetupToFightSlot(slotType, heroID); });
                                            },
                                            {.url = ui::RaceRoyal::UI_ComHeroItem::URL});
    main_->m_CtrlNoHeros->SetSelectedIndex(heroes.empty());
}

// A hero who has a slot changes places with the one in the target slot. Into an empty slot, only a reserve can move.
void FightSlotSelectionPopupView::SetupToFightSlot(FightSlot slotType, int32_t heroID) {
    using enum config::MessageType;
    // Captures values only, so a message box can run it later without needing this window.
    const Action apply = [=] { PointsRaceController::Instance().SetFightSlotHero(slotType, heroID); };
    const auto& slots = PointsRaceController::Instance().Model().HeroFightConfigDic;
    const auto held = std::ranges::find_if(slots, [=](const auto& entry) { return entry.second == heroID; });
    // A hero without a slot goes in unasked, even if he replaces someone.
    if (held == slots.end()) return apply();
    const FightSlot from = held->first;
    // Both slots hold a hero here, so an exchange leaves neither empty. The question is chosen by
    // the slot the hero leaves, not by the target.
    if (slots.GetOr(slotType) != 0)
        return MessageBoxView::Show(from == FightSlot::Boss     ? ExchangeWithBossSlotConfirm
                                    : from == FightSlot::Backup ? ExchangeWithBackupSlotConfirm
                                                                : ExchangeWithFightSlotConfirm,
                                    apply);
    // The target is empty here, so the move would leave the Default slot without a hero. The
    // player gets a tip and apply doesn't run.
    if (from == FightSlot::Default)
        return MessageBoxView::ShowTips(slotType == FightSlot::Boss ? NoBossCantExchangeForFightSlot
                                                                    : NoBackupCantExchangeForFightSlot);
    // What remains is a move between Boss and Backup into an empty slot, so the slot he leaves is
    // enough to choose the question.
    MessageBoxView::Show(from == FightSlot::Boss ? ExchangeBossForBackupConfirm : ExchangeBackupForBossConfirm, apply);
}

} // namespace client
