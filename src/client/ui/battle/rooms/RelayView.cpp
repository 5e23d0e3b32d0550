/*
 * Leads the player from the keeper's offer to a relay or a rest. Offer opens the hero pop-up if a
 * hero can relay; a pick goes through OnHeroSelected and Select and is answered in OnSelected,
 * while a refusal goes to OnForgetRelaying. Both ways end with FinishPurchasing and a closing
 * line. heroSelection_ holds the pop-up, and as long as it is set the polled methods take the
 * choice to be open.
 */
#include "client/ui/battle/rooms/RelayView.h"

#include "base/Logger.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/events/RogueEventTypes.h"
#include "battle/rundata/HeroProto.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/ICameraShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "client/run/RogueLikeGame.h"
#include "client/ui/battle/revive/RelaySelectionPopupView.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/Global.h"
#include "config/enums/MessageType.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RoomRelayDefine.h"
#include "engine/core/Table.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/input/Input.h"
#include "platform/loop/Loop.h"
#include "platform/time/Waits.h"
#include "ui/BattleRoom.h"

namespace client {

class ReviveSelectionPopupView;

using battle::RogueContextParamType;

VIEW(RelayView)

namespace {

namespace RelayRoom {
// The values are page indexes of m_ctrlState, so their order must match the controller's pages.
enum Page { HealOffer, Relay, FreeRelic };
enum Talk { OfferRelay = 2, OfferRest = 3, GiveRelic = 4, Relayed = 5, Rested = 6 };
// Select takes a hero's id or this value, so no hero may have the id -1.
constexpr int32_t Rest = -1;
constexpr float RelicDelay = 0.5f; // seconds after the hand-over's animation
} // namespace RelayRoom

} // namespace

void RelayView::OnBind(ui::Component& pane) {
    RoomView::OnBind(pane);
    main_ = pane.As<ui::BattleRoom::UI_RelayView>();
    // Without a hero to relay no pop-up opens, and this button then does what the pop-up's
    // onAbandon would do.
    main_->m_freeBtn->OnClick().Set(Bind<&RelayView::OnForgetRelaying>(this));
}

void RelayView::OnShow() {
    RoomView::OnShow();
    Offer();
    Shown().Add(Loop::On(Phase::Update, Bind<&RelayView::OfferAgainAfterDeath>(this)));
    if (Logger::Inst) Shown().Add(Loop::On(Phase::Update, Bind<&RelayView::ReadDeveloperKeys>(this)));
}

void RelayView::OnHide() {
    RoomView::OnHide();
    heroSelection_ = {};
}

void RelayView::Offer() {
    const bool canRelay = battle::RGDataManager::Instance().MyOwnPlayer()->HasHerosRelaying();
    Say(canRelay ? RelayRoom::OfferRelay : RelayRoom::OfferRest);
    main_->m_ctrlState->SetSelectedIndex(canRelay ? RelayRoom::Relay : RelayRoom::HealOffer);
    // Cleared before the early return, so that an offer without a pop-up leaves no earlier choice
    // open for the polled methods.
    heroSelection_ = {};
    if (!canRelay || RogueLikeGame::IsStartedWithOption(BootGameOption::Playback)) return;
    const auto define = ContextParam<Maybe<const config::RoomRelayDefine>>(RogueContextParamType::RelayRoomConfig);
    heroSelection_ = RelaySelectionPopupView::ShowWhile(
        {.type = RelayViewType::Free,
         .onSelect = Bind(this, [this](battle::HeroProto* hero) { OnHeroSelected(*hero); }),
         .onAbandon = Bind<&RelayView::OnForgetRelaying>(this),
         .showNpc = true,
         .tipsElement = define->Element});
}

// If the hero dies while the player chooses, the offer to come back takes the pop-up. The keeper's returns with the
// hero.
void RelayView::OfferAgainAfterDeath() {
    const UIManager& views = UIManager::Instance();
    // A selection that is still set while its pop-up is closed was interrupted and not made,
    // because a valid pick and a refusal both clear it first. While the revive pop-up is open, the
    // offer waits.
    if (!heroSelection_ || views.IsOpen<RelaySelectionPopupView>() || views.IsOpen<ReviveSelectionPopupView>()) return;
    const auto hero = battle::GameCoreFacade::Creature.GetPlayerCreatureInfo();
    // With no hero, or one without life, nothing happens and the next update asks again.
    if (hero && hero->LifeRate() > 0) Offer();
}

void RelayView::OnHeroSelected(const battle::HeroProto& hero) {
    using enum battle::HeroStatus;
    // The choice stays open after the tip, as heroSelection_ isn't cleared yet. A hero in any
    // status other than the two below is passed over without a message.
    if (hero.Status == Dead) return MessageBoxView::ShowTips(config::MessageType::DeadHeroCantRelay);
    if (hero.Status != NotAppeared && hero.Status != Substitution) return;
    // From here on the choice is made: OfferAgainAfterDeath won't reopen the pop-up, and the
    // developer keys can't pick a second hero while the camera is moving.
    heroSelection_ = {};
    main_->m_ctrlState->SetSelectedIndex(RelayRoom::Relay);
    // Select waits for the camera's callback. The callback copies the id, since the reference to
    // the hero needn't last until then.
    battle::Shows::GameShows()->CameraShows()->SetCameraState(
        battle::CameraStatus::Normal, Shown().Guard([this, heroID = hero.HeroID] { Select(heroID); }));
}

void RelayView::OnForgetRelaying() {
    heroSelection_ = {};
    Select(RelayRoom::Rest);
    FinishPurchasing();
    Say(RelayRoom::Rested);
}

void RelayView::OnSelected(const engine::Table& args) {
    // OnForgetRelaying finishes the event itself after selecting Rest. Going on here would finish
    // it a second time and say the line for a relay.
    if (args.GetInt32("index") == RelayRoom::Rest) return;
    if (!ContextParam<bool>(RogueContextParamType::HasRelicFromRelaying)) return OnFinishRelaying();
    // Lets the relay's animation end first: a RelayAnimDuration of 2 brings the relic's page after
    // 2.5 seconds.
    Shown().Add(CallLater(config::Global::Define()->RelayAnimDuration + RelayRoom::RelicDelay,
                          Bind<&RelayView::ShowFreeRelic>(this)));
}

// The core has handed the relic over with the relay; the button only ends the event.
void RelayView::ShowFreeRelic() {
    Say(RelayRoom::GiveRelic);
    main_->m_ctrlState->SetSelectedIndex(RelayRoom::FreeRelic);
    ShowFreeRelics(*main_->m_showcaseList, main_->m_relicProperty, Bind<&RelayView::OnFinishRelaying>(this));
}

void RelayView::OnFinishRelaying() {
    FinishPurchasing();
    Say(RelayRoom::Relayed);
}

// 1 and 2 choose the heroes with these ids, 3 rests.
void RelayView::ReadDeveloperKeys() {
    if (!heroSelection_) return;
    if (Input::IsKeyDown(Key::Digit3)) return OnForgetRelaying();
    // Without a key heroID is 0, and the loop finds nobody as long as no hero has that id. A match
    // goes through OnHeroSelected, so the checks of the hero's status hold for the keys too.
    const int32_t heroID = Input::IsKeyDown(Key::Digit1) ? 1 : Input::IsKeyDown(Key::Digit2) ? 2 : 0;
    for (const Ref<battle::HeroProto>& hero : battle::RGDataManager::Instance().MyOwnPlayer()->Heros)
        if (hero->HeroID == heroID) return OnHeroSelected(*hero);
}

} // namespace client
