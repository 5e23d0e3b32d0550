// The bar over a creature: health with a delayed layer, buff icons and the number of shield buffs.
#pragma once

#include "client/ui/battle/hud/BuffBar.h"
#include "client/ui/battle/hud/HUDBase.h"

namespace battle {
class ICreatureInfo;
}
namespace platform::ui {
class Image;
}
namespace platform::ui::BattleInside {
class UI_ShieldNum;
}

namespace client {

// 0 where the maximum is 0.
inline float ShareOf(float value, float maximum) {
    return maximum > 0 ? std::clamp(value / maximum, 0.0f, 1.0f) : 0;
}

class HUDCreatureStateBase : public HUDBase {
public:
    enum class Style { Normal, Knockdown };

    void SetCreature(const battle::ICreatureInfo& creature);
    // Hides a hostile creature's bar if the player's settings ask for it.
    void ApplyHidePreference();
    // A bar of width 0 is never shown.
    void SetWidth(float width);
    void SetHP(float curHP, float maxHP);
    float CurHpRatio() const;
    void CreateBuff(const battle::IBuffInfo* buff);
    void DestroyBuff(const battle::IBuffInfo* buff);
    // One shield buff more or less; `style` is the buff's progress bar id.
    void UpdateBuffProgShield(bool add, int32_t style);
    void SetStyle(Style style);
    virtual void UpdateRescueProgress([[maybe_unused]] float progress) {}

protected:
    template <class Bar>
    explicit HUDCreatureStateBase(const Ref<Bar>& bar)
        : HUDBase(bar, {0.5f, 1}),
          hpImg_(bar->m_hpbar),
          hpHighLightImg_(bar->m_hpbarHighLight),
          hpDelayImg_(bar->m_hpdelaybar),
          hpShake_(bar->m_hp_highlight) {
        buffBar_.Init({bar->m_buffbar, bar->m_buffbar2, bar->m_buffbar3});
        if constexpr (requires { bar->m_shieldNum; }) {
            shieldNum_ = bar->m_shieldNum;
            bar->m_shieldNum->SetVisible(false);
        }
    }

    bool IsKnockedDown() const { return style_ == Style::Knockdown; }
    virtual void ApplyWidth(float width) { Comp().SetWidth(width); }
    virtual void OnHpChanged([[maybe_unused]] float curHP) {}
    virtual void OnStyleChanged() {}
    void OnUninit() override;

private:
    void OnLateUpdate() override;
    void OnVisiabilityChanged(bool visible) override;

    Maybe<ui::Image> hpImg_;
    Maybe<ui::Image> hpHighLightImg_;
    Maybe<ui::Image> hpDelayImg_;
    Maybe<ui::Transition> hpShake_;
    Maybe<ui::BattleInside::UI_ShieldNum> shieldNum_; // null on other players' bars
    BuffBar buffBar_;
    Style style_ = Style::Normal;
    float curHp_ = 0;
    int32_t shieldBuffCount_ = 0;
    bool isOwnByMonster_ = false;
    bool hasWidth_ = true;
    bool enabled_ = true;
};

} // namespace client
