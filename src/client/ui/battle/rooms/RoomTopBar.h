// The strip along the top of a run's screen: pause button, floor, silver and dice, and what the play mode adds.
// FGUIBase binds and shows the child "topbar" of every window.
#pragma once

#include "base/OwnerScope.h"
#include "client/ui/common/CountingNumber.h"
#include "ui/BattleInside.h"

#include <optional>

namespace config {
enum class Token : int32_t;
}

namespace platform::ui::BattleInside {

class UI_RoomTopBar : public UI_RoomTopBarBase {
public:
    // customData: the class name of the view that holds the bar. Binding again replaces the earlier binding.
    void OnBind(std::string_view customData);
    void OnShow();
    void OnUnBind();

    void SetPauseBtnCallback(Action callback);
    // 1: the race's timer begins, 2: half of it has passed, 3: ten seconds remain.
    void PlayCountdownBlink(int32_t blinkID);

private:
    struct Parts {
        bool silver = false;
        bool dice = false;
        bool challenge = false;
        bool bossCountdown = false;
        bool score = false;
        bool timeLimitCountdown = false;
        bool beatCountdown = false;
    };

    void Subscribe();
    void UpdatePartsVisibility();
    void Update();
    std::optional<int32_t> CountdownSeconds() const;
    void UpdatePP();
    void UpdateBossTitle();
    void UpdateScore(int64_t score);

    void OnAdventureTokenChanged(config::Token type, int32_t total, int32_t addition);
    void OnHeroHandOff();
    void OnSumChallengeValueChanged();
    void OnSpeedChangeClick();
    void OnGameSpeedMultipleChanged(float multiple);

    std::string customData_;
    Parts parts_;
    client::CountingNumber score_{[this](int64_t score) { UpdateScore(score); }};
    base::OwnerScope bound_;
};

} // namespace platform::ui::BattleInside
