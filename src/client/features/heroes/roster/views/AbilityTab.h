// The hero page's ability tab: the weapon and the skill stones that the hero carries, and what kinds of them the hero
// can use.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/heroes/roster/views/HeroTab.h"
#include "client/services/FrameBatch.h"
#include "config/enums/SkillStoneType.h"
#include "ui/Hero.h"

namespace client {
class HeroData;
}

namespace platform::ui::Hero {

class UI_AbilityTab : public UI_AbilityTabBase, public client::HeroTab {
public:
    // The selected slot.
    enum class CurShowType : int32_t { None, Weapon, Smash, Special, Amulet };

    void Init() override;
    void Refresh(int32_t heroID) override;
    void RefreshRedDot();

    CurShowType CurrentShowType() const { return curShowType_; }
    void SetCurrentShowType(CurShowType type);
    void ResetAllSelectState() { SetCurrentShowType(CurShowType::None); }

    // After the slot got another item.
    void PlayAttachWeaponTransition() { m_AttackCom->m_Anim_Switch->Play(); }
    void PlayAttachSkillStoneTransition(config::SkillStoneType stoneType);

private:
    UI_ComStoneAndSkill& StoneSlot(config::SkillStoneType type) const;
    void ShowWearableKinds(const client::HeroData& hero);
    void ShowWeapon(const client::HeroData& hero);
    void ShowStone(const client::HeroData& hero, config::SkillStoneType type);
    void ToggleTip(Controller& tip, bool isOn);
    void OnSlotClicked(CurShowType slot);
    void MarkAsSeen(CurShowType slot) const;
    int WeaponRedDot(const client::HeroData& hero) const;
    int StoneRedDot(const client::HeroData& hero, config::SkillStoneType type) const;

    int32_t heroID_ = 0;
    CurShowType curShowType_ = CurShowType::None;
    client::FrameBatch redDots_{[this] { RefreshRedDot(); }};
    base::OwnerScope events_;
};

} // namespace platform::ui::Hero
