// The controls of a rhythm run, in place of the joystick: the player drums on the two halves of the screen.
#pragma once

#include "client/run/BeatInput.h"
#include "client/ui/common/FGUIBase.h"
#include "framework/common/UpdateRunner.h"

#include <optional>

namespace battle {
enum class BeatFeedbackType : int32_t;
enum class BeatOccasion : int32_t;
} // namespace battle
namespace config {
enum class BeatUIEffect : int32_t;
}
namespace platform::ui::BattleInside {
class UI_BeatMain;
}

namespace client {

class BeatMainView final : public FGUIBase, public IUpdatable, public BeatInputHandler {
public:
    static void Show();

    void Update() override;
    void HandleInput(config::BeatCommand command) override;
    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnBeatUIEvent(config::BeatUIEffect effect);
    void OnFeedbackEvent(battle::BeatOccasion occasion, bool wrongCmd, battle::BeatFeedbackType feedback);

    Maybe<ui::BattleInside::UI_BeatMain> main_;
    int32_t streak_ = 0; // perfect beats in a row
    std::optional<BeatInput> beatInput_;
};

} // namespace client
