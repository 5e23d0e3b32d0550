// The top bar's counters of the run's silver and dice. They count to each new total; where flying tokens were
// announced, they wait for the first one to land.
#pragma once

#include "base/OwnerScope.h"
#include "client/ui/common/CountingNumber.h"
#include "config/enums/Token.h"
#include "ui/BattleInside.h"

namespace client {

struct FlyData;

// What the local player holds in the run; 0 outside a run.
int32_t RunTokens(config::Token token);

class RunCurrencyCounter {
public:
    RunCurrencyCounter(config::Token token, float seconds, std::function<void(int64_t)> show)
        : token_(token), seconds_(seconds), number_(std::move(show)) {}

    void Bind(ui::Element* icon);
    void Unbind();
    void InitTokens();

private:
    void OnAdventureTokenChanged(config::Token type, int32_t total, int32_t addition);
    void Fly(const FlyData& flight);

    const config::Token token_;
    const float seconds_;
    CountingNumber number_;
    int32_t target_ = 0;
    Maybe<ui::Element> icon_;
    Subscription flightTimeout_;
    OwnerScope bound_;
};

} // namespace client

namespace platform::ui::BattleInside {

class UI_CurrencySilver : public UI_CurrencySilverBase {
public:
    void OnBind() { counter_.Bind(m_iconSilver); }
    void OnUnBind() { counter_.Unbind(); }
    void OnShow() { counter_.InitTokens(); }

private:
    void SetSilverValue(int64_t value);

    client::RunCurrencyCounter counter_{config::Token::Silver, 1, [this](int64_t value) { SetSilverValue(value); }};
};

class UI_CurrencyDice : public UI_CurrencyDiceBase {
public:
    void OnBind();
    void OnUnBind() { counter_.Unbind(); }
    void OnShow() { counter_.InitTokens(); }

private:
    void SetDiceValue(int64_t value);

    client::RunCurrencyCounter counter_{config::Token::Dice, 0.3f, [this](int64_t value) { SetDiceValue(value); }};
};

} // namespace platform::ui::BattleInside
