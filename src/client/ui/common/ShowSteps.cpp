#include "client/features/adventure/map/views/ShowSteps.h"

#include "client/features/adventure/map/views/CardRelicUnlockShowView.h"
#include "client/features/heroes/collection/CardRelicController.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Waits.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Transition.h"

namespace client::ShowSteps {

Subscription MaskWhile(ui::Controller* mask) {
    mask->SetSelectedIndex(1);
    return Subscription([mask = WeakRef<ui::Controller>(mask)] {
        if (mask) mask->SetSelectedIndex(0);
    });
}

Task<> UntilStopped(ui::Transition* transition) {
    return Until(
        [transition = WeakRef<ui::Transition>(transition)] { return !transition || !transition->IsPlaying(); });
}

Task<> UntilClosed(int32_t viewID) {
    return Until([viewID] { return !UIManager::Instance().UIIsShowingByID(viewID); });
}

Task<bool> ShowUnlockedCards() {
    std::vector<Ref<CardRelicData>> cards;
    for (const int32_t id : CardRelicController::Instance().UnlockShowCards())
        if (const auto card = CardRelicController::Instance().GetRelicCardByID(id)) cards.push_back(card);
    if (cards.empty()) co_return false;
    CardRelicUnlockShowView::Show(std::move(cards), [] { CardRelicController::Instance().ClearUnlockShowCards(); });
    co_await UntilClosed<CardRelicUnlockShowView>();
    co_return true;
}

} // namespace client::ShowSteps
