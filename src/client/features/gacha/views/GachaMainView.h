// The page on which the player browses the capsule machines and draws from them. No window has it yet: a host calls
// Init once and then OnShow and OnHide in turns, and hands on its commands. GachaEffectMainView only plays its
// animation.
#pragma once

#include "client/features/gacha/GashaponPool.h"
#include "client/features/gacha/views/BtnGacha.h"
#include "client/ui/common/HostedModel.h"
#include "client/ui/common/ListMarker.h"

#include <vector>

namespace framework {
struct ViewCmd;
}

namespace platform::ui::Gacha {

// One machine of the list.
class UI_GachaPoolTip : public UI_GachaPoolTipBase {
public:
    void Refresh(client::GashaponPool& pool);

private:
    base::Subscription closing_;
};

class UI_GachaMainView : public UI_GachaMainViewBase {
public:
    void Init();
    void OnShow();
    void OnHide();
    void Resume() { Refresh(); }
    void OnCmd(const framework::ViewCmd& cmd);

    // The machine works for a moment, then `onPlayEnd` runs.
    void PlayGachaAnimForMainView(base::Action onPlayEnd);

private:
    void Refresh();
    void RefreshPoolTipList();
    void RefreshTab();
    void RefreshAdvert();
    void RefreshGachaBtn(UI_BtnGacha& button, int32_t times);
    void ShowPreviews(UI_ComPool& page);
    void OnPoolTipClick(client::GashaponPool& pool);
    void OnGuideGachaPoolCtrl(int32_t poolID, int32_t page);
    void Close();

    std::vector<base::Ref<client::GashaponPool>> pools_;
    bool existed_ = false; // left by its close button: the next visit begins with the first machine
    client::HostedModel anuModel_;
    client::HostedEffect lamp_;
    client::ListMarker guideMarker_;
    base::OwnerScope shown_;
    base::Subscription advertCD_;
};

} // namespace platform::ui::Gacha
