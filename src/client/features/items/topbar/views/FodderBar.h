// One resource of the top bar: icon, amount, maximum and add button. It counts up when its item's fly effect lands.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/items/topbar/BarHelpers.h"
#include "ui/General.h"

namespace platform {
class Tween;
}

namespace platform::ui::General {

class UI_FodderBar : public UI_FodderBarBase {
public:
    UI_FodderBar();
    ~UI_FodderBar() override;

    // Binds the bar without drawing it; call RefreshView afterwards.
    void Init(Ref<client::GeneralBarHelper> helper);
    // Stops listening to clicks and events, and keeps the helper.
    void UnInit();
    void Reset();
    void Dispose() override;
    bool IsBound() const { return isBound_; }

    void RefreshView();
    // Null without a helper.
    Maybe<client::StuffData> Stuff() const;

    // The amount shown, or the one at which a running count-up ends.
    int32_t Num() const { return num_; }
    void SetNum(int32_t num, bool playEffect = false);
    void AddNum(int32_t addition, bool playEffect);
    bool IsPlaying() const { return static_cast<bool>(countUp_); }

    // Whether a gain of this item is in the air, or waits to fly.
    static bool IsTokenFlying(config::GoodsType type, int32_t id);

private:
    void SetEventCallback();
    void RegisterEvents();
    void RfsAdd();
    void RefreshNumText(int32_t num);
    void ShowAmount(int32_t num);
    void PlayNumChangeEffect(int32_t from);
    void StopCountUp();
    void OnFlyEffectOver(client::StuffData* stuff);
    void OnBarClicked();
    void OnTipSwitched(bool isOn);

    Ref<client::GeneralBarHelper> helper_;
    Ref<Tween> countUp_;
    int32_t num_ = 0;
    int32_t shownNum_ = 0;
    bool isBound_ = false;
    base::Subscription tipTick_;
    base::OwnerScope bound_;
};

} // namespace platform::ui::General
