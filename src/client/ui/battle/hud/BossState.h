// The bar of one boss: name, level, health, buffs and affixes. Lost health drops off it in pieces.
#pragma once

#include "base/Subscription.h"
#include "client/ui/battle/hud/BuffBar.h"
#include "client/ui/battle/hud/PooledComponent.h"
#include "ui/BattleInside.h"

namespace battle {
class ICreatureInfo;
}

namespace platform::ui::BattleInside {

class UI_BossState : public UI_BossStateBase {
public:
    void SetBoss(battle::ICreatureInfo& boss);
    // Hides the bar. Release all bars before assigning bosses again: a boss notifies only one bar.
    void ReleaseBoss();
    void SetRatio(float ratio);
    // A living boss keeps a sliver of health.
    void ShowDamage(float ratio, bool isDead);
    void CreateBuff(const battle::IBuffInfo* buff) { buffBar_.CreateBuff(buff); }
    void DestroyBuff(const battle::IBuffInfo* buff) { buffBar_.DestroyBuff(buff); }
    // Returns the buff icons and the falling pieces to their pools.
    void ClearPooled();
    void Dispose() override;

private:
    void OnConstruct() override;
    float FullWidth() const;
    void UpdateAffixe(battle::ICreatureInfo* boss);
    void ArrangeBelowBar();
    void CreateDamageAnimation(float length);

    client::BuffBar buffBar_;
    std::vector<client::PooledComponent<UI_BossBarAnimation>> pieces_;
    base::Subscription affixeListener_;
};

} // namespace platform::ui::BattleInside
