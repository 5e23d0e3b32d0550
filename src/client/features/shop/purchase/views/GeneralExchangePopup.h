// Asks how many times to make an exchange. The activity names the window's body, an item of "ActivityView".
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/ui/common/ComponentDecorator.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui {
class Slider;
}

namespace client {

struct ExchangeOffer {
    StuffData::Stuffs TargetStuffs; // of one exchange
    StuffData::Stuffs CostStuffs;
    int32_t LessCount = 1;  // the most that the player may choose
    int32_t SuperValue = 0; // in percent; 0 hides the badge
    // Also called if the player lacks the price.
    Delegate<void(int32_t count)> OnClickExchange = {};
};

class GeneralExchangePopupDecorator : public ComponentDecorator {
public:
    void Decorate(ExchangeOffer offer);

private:
    void OnInitializeComponent() override;
    void Choose(int32_t count);
    void OnSliderChanged();
    void Refresh();

    Maybe<ui::Slider> slider_;
    Maybe<ui::Component> add_;
    Maybe<ui::Component> reduce_;
    Maybe<ui::Component> max_;
    Maybe<ui::Component> exchange_;
    ExchangeOffer offer_;
    int32_t curCount_ = 1;
};

class GeneralExchangePopup final : public FGUIBase {
public:
    static void Show(std::string wndName, ExchangeOffer offer);
    // For ExchangeOffer::LessCount: how many of the remaining exchanges the player can pay, but at least 1.
    static int32_t AffordableCount(const StuffData::Stuffs& costs, int32_t remaining);

private:
    void OnShow() override;
};

} // namespace client
