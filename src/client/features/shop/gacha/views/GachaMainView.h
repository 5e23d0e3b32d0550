// The page on which the player browses the capsule machines and draws from them, and its window. GachaEffectMainView
// only plays the page's animation.
#pragma once

#include "client/features/shop/gacha/GashaponPool.h"
#include "client/features/shop/gacha/views/BtnGacha.h"
#include "client/ui/common/FGUIBase.h"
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

    void Select(client::GashaponPool& pool);
    // The machine works for a moment, then `onPlayEnd` runs, also if the page is hidden meanwhile.
    void PlayGachaAnimForMainView(base::Action onPlayEnd);
    bool IsPlaying() const { return bool(onPlayEnd_); }

private:
    void Refresh();
    void RefreshTopBar();
    void RefreshPoolTipList();
    void RefreshTab();
    void RefreshAdvert();
    void RefreshGachaBtn(UI_BtnGacha& button, int32_t times);
    void ShowPreviews(UI_ComPool& page);
    void OnGuideGachaPoolCtrl(int32_t poolID, int32_t page);
    void Close();

    std::vector<base::Ref<client::GashaponPool>> pools_;
    bool existed_ = false; // left by its close button: the next visit begins with the first machine
    client::HostedModel anuModel_;
    client::HostedEffect lamp_;
    client::ListMarker guideMarker_;
    base::OwnerScope shown_;
    base::Subscription advertCD_;
    base::Action onPlayEnd_;
};

} // namespace platform::ui::Gacha

namespace client {

class GachaMainView final : public FGUIBase {
public:
    static void Show(GashaponPool& pool);

    bool OnEscapeButtonDown() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnResume() override;
    void OnCmd(const ViewCmd& cmd) override;

    Maybe<ui::Gacha::UI_GachaMainView> main_;
};

} // namespace client
