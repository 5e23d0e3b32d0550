// The bar of the player's own hero: health with its number, and the gauges of power, shield and bullets. It hangs at
// the hero's feet, and changes to the other side of the hero while it would cover another creature or lie below the
// special button there.
#pragma once

#include "base/OwnerScope.h"
#include "client/ui/battle/hud/HUDCreatureStateBase.h"

namespace battle {
class IPlayerCreatureInfo;
}
namespace config {
enum class SkillSlot : int32_t;
}
namespace platform::ui::BattleInside {
class UI_PlayerStateBar;
}

namespace client {

// Calls `listener` when one of the hero's skills is replaced, until the subscription ends.
[[nodiscard]] Subscription ListenToWeaponChanges(battle::IPlayerCreatureInfo& player,
                                                 Delegate<void(config::SkillSlot, bool)> listener);

class HUDPlayerState final : public HUDCreatureStateBase {
public:
    HUDPlayerState();
    void SetPlayer(battle::IPlayerCreatureInfo& player);
    // The place for the lower edge of the bar while the feet are taken.
    void SetPlaceOverHead(SceneObject* target, Vector3 offset) { overHead_ = WorldAnchor(target, offset); }

    // The gauge has `useCount` whole segments and the fraction `overflowCount` of a further one.
    void SetPowerCount(int32_t useCount, float overflowCount);
    void SetCurPower(float curPower, float maxPower);
    void PowerShake();
    void SetShieldValue(float value); // 0 to 1
    void SetShieldState(int32_t state);
    void EnableBulletProg(bool enabled);
    void UpdateBulletProg(int32_t cur, int32_t max);
    void SwitchBulletToNormal();
    void UpdateRescueProgress(float progress) override;

private:
    ui::BattleInside::UI_PlayerStateBar& Bar() const;
    void ApplyWidth(float) override {} // it keeps its designed width
    void OnHpChanged(float curHP) override;
    void OnStyleChanged() override;
    void OnUninit() override;
    void KeepClearOf(const std::vector<Rect>& bodies, const std::vector<Rect>& controls) override;
    void ChangeSide();
    void RefreshLifePage();
    void RefreshGauges();
    void OnWeaponChanged(config::SkillSlot slot, bool updateIcon);
    float UsablePower(float ratio) const;

    int32_t powerSegmentCount_ = 0;
    float overflowCount_ = 0;
    int32_t lastBulletCount_ = 0;
    double lastPowerSound_ = -1e9;
    WorldAnchor overHead_;
    bool isOverHead_ = false;
    float timeOnWorseSide_ = 0;
    OwnerScope scope_;
};

} // namespace client
