/*
 * Plays the experience gain of one hero as two effects side by side: a number that counts up and a
 * bar that runs through the gained levels. Init stops whatever still runs, sets the final state
 * and starts both; RefreshExpBar then walks the levels as a coroutine and calls EffectFinished at
 * its end. Both effects are given the same configured duration. Dispose stops them before the
 * widgets go.
 */
#include "client/features/heroes/roster/views/HeroUpgrade.h"

#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/roster/HeroLevelCalculator.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/loop/Loop.h"
#include "platform/time/Waits.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

COMPONENT(UI_HeroUpgrade)

void UI_HeroUpgrade::Init(const client::HeroLevelUpgradeInfo& info) {
    // Stopped before anything is set, or the old effect would go on writing to the bar and the
    // level text.
    filling_.Cancel();
    Tween::KillAllOf(this);
    RefreshView(info);
    gain_.Set(0);
    gain_.CountTo(info.TotalExp(), client::ARPGBasicConfig::Instance().UpgradeEffectDuration);
    const Ref<Element> keep(this); // EffectFinished may run at once and drop the row
    filling_ = RefreshExpBar(info);
}

void UI_HeroUpgrade::Dispose() {
    filling_.Cancel();
    gain_.Stop();
    Tween::KillAllOf(this);
    Component::Dispose();
}

void UI_HeroUpgrade::RefreshView(const client::HeroLevelUpgradeInfo& info) {
    using client::UiToolkitExtension::RefreshValue;
    const int32_t gained = info.EndLv() - info.StartLv();
    m_ctrlIsUpgrade->SetSelectedPageSilently(gained > 0 ? "Yes" : "No");
    m_ctrlIsMax->SetSelectedPageSilently("No");
    // A single level is shown without a number; a gain of 3 passes "3".
    RefreshValue(m_txtUpradeLv, "level", gained == 1 ? std::string() : std::to_string(gained));
    RefreshValue(m_txtLv, "level", info.EndLv());
    const auto hero = client::HeroController::Instance().GetHeroData(info.HeroId);
    m_loaderHero->SetUrl(hero ? hero->Icon(client::IconType::MiniIcon) : std::string());
}

void UI_HeroUpgrade::ShowGain(int64_t exp) {
    client::UiToolkitExtension::RefreshValue(m_txtAddExp, "exp", exp);
}

// The levels share the effect's duration in proportion to how much of each is filled.
base::Task<> UI_HeroUpgrade::RefreshExpBar(client::HeroLevelUpgradeInfo info) {
    // The level equal to MaxLv is left out, as its bar is simply full and takes no time.
    float totalShare = 0;
    for (const client::HeroGrowLv& step : info.GrowLvs)
        if (step.Lv != info.MaxLv) totalShare += step.AddExpRatio();

    for (const client::HeroGrowLv& step : info.GrowLvs) {
        const bool isMax = step.Lv == info.MaxLv;
        const float from = isMax ? 100 : step.StartExpRatio() * 100;
        client::UiToolkitExtension::RefreshValue(m_txtLv, "level", step.Lv);
        m_ctrlIsMax->SetSelectedPageSilently(isMax ? "Yes" : "No");
        m_expBar->SetValue(from);
        if (isMax || totalShare <= 0) continue;

        const float share = step.AddExpRatio();
        // With a duration of 2 seconds and shares of 0.5, 1 and 0.5, the levels take 0.5, 1 and
        // 0.5 seconds. The check above keeps a total of 0 out of this division.
        const float seconds = share / totalShare * client::ARPGBasicConfig::Instance().UpgradeEffectDuration;
        const auto fill = [this](float value) { m_expBar->SetValue(value); };
        // Unscaled, so a changed game speed does not stretch the effect. A level that starts at
        // 0.5 and gains 0.5 runs from 50 to 100.
        const Ref<Tween> tween = &Tween::Value(from, from + share * 100, seconds, fill).SetUnscaled().BindTo(this);
        while (tween->IsRunning()) co_await Frames();
    }
    // Calls a copy, since the handler may replace EffectFinished or drop this row while it runs.
    if (const Action finished = EffectFinished) Loop::Fence("UI_HeroUpgrade.EffectFinished", finished);
}

} // namespace platform::ui::General
