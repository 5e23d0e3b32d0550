// The choice room's window: up to four options, each with its cost; then the keeper's answer and what was gained.
#pragma once

#include "client/ui/battle/rooms/RelicSlots.h"
#include "client/ui/battle/rooms/RoomView.h"

#include <array>
#include <optional>

namespace config {
struct RoomChoiceDefine;
}
namespace platform::ui::BattleInside {
class UI_ChoiceItem;
}
namespace platform::ui::BattleRoom {
class UI_ChoiceMain;
}

namespace client {

class SelectiveRoomView final : public RoomView {
private:
    struct Outcome {
        int32_t optionIndex = 0;
        int32_t resultSilver = 0;
        int32_t costedSilver = 0;
        bool allSuccess = false;
        bool isRepeated = false; // the player may choose again
        std::vector<Ref<battle::RelicProto>> resultRelics = {};
    };

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void TakeOffer(int32_t index) override;
    void OnSelected(const engine::Table& args) override;
    void OnRegenerated(int32_t index) override;
    void OnPurchasingFinished(const GoodsList& purchased) override;
    void Update();

    void InitView();
    void RefreshConditions();
    std::string OptionText(int32_t index) const;
    void ShowAllOption();
    void CloseAllOption(Action then = {});
    void SetOptionsTouchable(bool isTouchable);

    void SelectOption(int32_t index);
    void SendOption();
    void OpenRelicSlots(int32_t count);
    void OnInvestRelicClick();
    void OnBackRelicClick();

    void ShowOutcome();
    void OnFinishBtnClick();

    Maybe<ui::BattleRoom::UI_ChoiceMain> main_;
    std::array<Maybe<ui::BattleInside::UI_ChoiceItem>, 4> items_;
    Maybe<ui::BattleInside::UI_ChoiceItem> finishButton_;
    Ref<RelicSlots> slots_;
    Maybe<const config::RoomChoiceDefine> roomChoiceDefine_;
    int32_t curOptionIndex_ = -1;
    std::optional<double> lastOptionClick_; // real time
    std::optional<Outcome> outcome_;        // of the last selection
    bool isAwaitingLine_ = false;           // the outcome is shown when the keeper has finished speaking
};

} // namespace client
