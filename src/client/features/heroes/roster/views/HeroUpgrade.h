// One hero's experience gain after a fight: the gain counts up while the bar fills level by level.
#pragma once

#include "base/Task.h"
#include "client/ui/common/CountingNumber.h"
#include "ui/General.h"

namespace client {
struct HeroLevelUpgradeInfo;
}

namespace platform::ui::General {

class UI_HeroUpgrade : public UI_HeroUpgradeBase {
public:
    // Called once when the bar has finished. Set it before Init, since a result with nothing to fill finishes at once.
    Action EffectFinished;

    // Starts the effect, in place of one that still runs.
    void Init(const client::HeroLevelUpgradeInfo& info);
    void Dispose() override;

private:
    void ShowGain(int64_t exp);
    void RefreshView(const client::HeroLevelUpgradeInfo& info);
    base::Task<> RefreshExpBar(client::HeroLevelUpgradeInfo info);

    client::CountingNumber gain_{[this](int64_t exp) { ShowGain(exp); }};
    base::Task<> filling_;
};

} // namespace platform::ui::General
