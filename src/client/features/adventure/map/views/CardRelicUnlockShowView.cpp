/*
 * Shows unlocked relic cards in a window and runs a callback when it closes. ShowUnlocked turns
 * the controller's pending ids into cards, opens the window through Show and waits for it to
 * close. The callback it passes clears the pending list, so the ids stay pending until then. Cards
 * and callback travel as window parameters, which OnShow reads back by position.
 */
#include "client/features/adventure/map/views/CardRelicUnlockShowView.h"

#include "client/features/heroes/collection/CardRelicController.h"
#include "client/features/heroes/collection/views/BrochureViews.h"
#include "client/services/AudioManager.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/ShowSteps.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"
#include "ui/Level.h"

namespace platform::ui::Level {

class UI_RelicCard : public UI_RelicCardBase {
public:
    void Refresh(const client::CardRelicData& card) {
        m_LoaderIcon->SetUrl(card.Icon(client::IconType::MediumIcon));
        GetChild("name")->SetText(card.Name());
        // The handler holds its own copy of the id, so it doesn't depend on the card reference
        // once Refresh has returned.
        OnClick().Set([id = card.ID] { client::CardRelicPopupView::Show(id); });
    }
};
COMPONENT(UI_RelicCard)

} // namespace platform::ui::Level

namespace client {

VIEW(CardRelicUnlockShowView)

void CardRelicUnlockShowView::Show(Cards rewards, Action closeCall) {
    UIManager::Instance().Show<CardRelicUnlockShowView>(std::move(rewards), std::move(closeCall));
}

Task<> CardRelicUnlockShowView::ShowUnlocked() {
    CardRelicController& relics = CardRelicController::Instance();
    Cards cards;
    // Ids without a card are skipped. If none is left, no window opens and the pending list isn't
    // cleared.
    for (const int32_t id : relics.UnlockShowCards())
        if (const auto card = relics.GetRelicCardByID(id)) cards.push_back(card);
    if (cards.empty()) co_return;
    Show(std::move(cards), [] { CardRelicController::Instance().ClearUnlockShowCards(); });
    co_await ShowSteps::UntilClosed<CardRelicUnlockShowView>();
}

void CardRelicUnlockShowView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Level::UI_CardRelicUnlockShowWnd>();
    main_->m_show->SetHook("fx", Bind<&CardRelicUnlockShowView::LoadFxEffect>(this));
}

void CardRelicUnlockShowView::OnShow() {
    AudioManager::Instance().PlaySound("Reward");
    closeCall_ = Param<Action>(1);
    FillList<ui::Level::UI_RelicCard>(main_->m_CardRelicList, Param<Cards>(0),
                                      [](auto& cell, const Ref<CardRelicData>& card) { cell.Refresh(*card); });
    ui::ScrollPane& pane = *main_->m_CardRelicList->ScrollPane();
    pane.SetTouchEffect(pane.CanScroll()); // a tap beside the cards closes the window
}

void CardRelicUnlockShowView::OnHide() {
    effect_.Clear();
}

void CardRelicUnlockShowView::LoadFxEffect() {
    effect_.Play(main_->m_fx, "UEF_Bling_01", 0.9f);
}

void CardRelicUnlockShowView::CloseSelf() {
    // The exchange empties the member before the call, so the callback runs once per opening even
    // if it leads back into CloseSelf.
    if (const Action call = std::exchange(closeCall_, {})) call();
    FGUIBase::CloseSelf();
}

} // namespace client
