// The item pop-ups that show a model, which the player can turn with a finger.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"
#include "framework/common/UpdateRunner.h"

#include <string>

namespace config {
struct HeroDefine;
}

namespace platform::ui::General {
class UI_GeneralHeroMsgWnd;
class UI_GeneralWeaponPopup;
} // namespace platform::ui::General

namespace client {

class StuffData;
class WeaponData;

enum class WeaponPopupType : int32_t { Default, Instance };

class GeneralWeaponPopupView final : public FGUIBase, public IFixedUpdatable {
public:
    // Instance opens the weapon's cultivation card instead.
    static void Show(WeaponPopupType viewType, StuffData& stuff);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void FixedUpdate() override;
    void ShowModel(const WeaponData& weapon);

    Maybe<ui::General::UI_GeneralWeaponPopup> main_;
    HostedModel model_;
};

class GeneralHeroMsgWnd final : public FGUIBase {
public:
    static void Show(const StuffData& hero);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void ShowCapabilities(const config::HeroDefine& hero);
    void ShowJob(const config::HeroDefine& hero);

    Maybe<ui::General::UI_GeneralHeroMsgWnd> main_;
    std::string howToWake_; // the layout's text, for heroes that haven't joined
    HostedModel model_;
};

} // namespace client
