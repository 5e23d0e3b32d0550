/*
 * Shows the local player's run tokens as numbers that follow the AdventureTokenChanged event. A
 * change without an addition is set at once, and one with an addition counts up. If
 * TokenController holds an announced flight and the icon is shown, the counter first steps back by
 * the flying amount, then counts when the first token lands or a timeout passes. The owner must
 * call Bind before InitTokens, and Unbind ends the listener, the timeout and the counting.
 */
#include "client/ui/battle/rooms/RunCurrencies.h"

#include "battle/rundata/RGDataManager.h"
#include "client/features/items/fly/FlyShowData.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/presentation/drops/DropEvents.h"
#include "client/services/shows/ShowSystemRefactor.h"
#include "framework/event/EventDispatcher.h"
#include "platform/time/Waits.h"
#include "platform/ui/Completion.h"

namespace client {

namespace {

constexpr float LongestTokenFlight = 2.5f; // seconds; a flight that was dropped never lands

} // namespace

int32_t RunTokens(config::Token token) {
    const auto player = battle::RGDataManager::Instance().MyOwnPlayer();
    return player ? player->Inventory.GetToken(token) : 0;
}

void RunCurrencyCounter::Bind(ui::Element* icon) {
    // Binding again must drop the earlier listener first, or each change would be handled twice.
    Unbind();
    icon_ = icon;
    bound_.Add(EventDispatcher::Listen(EventDef::AdventureTokenChanged,
                                       bound_.Guard([this](config::Token type, int32_t total, int32_t addition) {
                                           OnAdventureTokenChanged(type, total, addition);
                                       })));
}

void RunCurrencyCounter::Unbind() {
    bound_.End();
    flightTimeout_ = {};
    number_.Stop();
}

void RunCurrencyCounter::InitTokens() {
    // An addition of 0 takes the branch that sets the number without counting or flying.
    OnAdventureTokenChanged(token_, RunTokens(token_), 0);
}

void RunCurrencyCounter::OnAdventureTokenChanged(config::Token type, int32_t total, int32_t addition) {
    if (type != token_) return;
    // Stored before any branch, because Fly and its delayed callback read the total from here.
    target_ = total;
    if (addition == 0) return number_.Set(total);
    // The bars of hidden windows listen too, and must leave the flight to the one that the player sees.
    FlyData flight;
    if (icon_->IsShown() && TokenController::Instance().TryGetFlyData(static_cast<int32_t>(token_), flight))
        return Fly(flight);
    number_.CountTo(total, seconds_);
}

void RunCurrencyCounter::Fly(const FlyData& flight) {
    const auto id = static_cast<int32_t>(token_);
    // Takes back what is still in the air. With a new total of 120 and 20 tokens flying, the bar
    // shows 100 and reaches 120 after the landing.
    number_.Set(target_ - flight.AddNum);
    const auto effect = Make<FlyEffectShowData>(config::GoodsType::Token, id);
    effect->Num = flight.AddNum;
    effect->StartPos = {flight.StartPos.x, flight.StartPos.y};
    effect->EndPos = icon_->GetMiddlePos();
    // Reads target_ when it runs, not now, so a change that arrives during the flight is counted
    // in too.
    const Action countUp = bound_.Guard([this] { number_.CountTo(target_, seconds_); });
    effect->OnFirstReach = countUp;
    // Runs in unscaled time, so a slowed or paused game doesn't hold it up. If the tokens have
    // landed already, it only counts to the same target again.
    flightTimeout_ = CallLater(LongestTokenFlight, countUp, TimeKind::Unscaled);
    ShowSystemRefactor::Instance().PlayImmediately(Ref<BaseShowData>(effect));
    // The announcement is used up here. Left in place, it would make the next change of this token
    // fly again.
    TokenController::Instance().RemoveFlyData(id);
}

} // namespace client

namespace platform::ui::BattleInside {

COMPONENT(UI_CurrencySilver)
COMPONENT(UI_CurrencyDice)

void UI_CurrencySilver::SetSilverValue(int64_t value) {
    // Silver can be owed, so the total may be negative and then switches to the debt page.
    m_ctlDebt->SetSelectedIndex(value < 0 ? 1 : 0);
    m_txtSilver->SetText(std::to_string(value));
}

void UI_CurrencyDice::OnBind() {
    // Gives the text a value until OnShow reads the real total.
    SetDiceValue(0);
    counter_.Bind(m_iconDice);
}

void UI_CurrencyDice::SetDiceValue(int64_t value) {
    m_txtDice->SetText(std::to_string(value));
}

} // namespace platform::ui::BattleInside
