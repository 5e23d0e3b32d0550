// The hero page's improvement tab: the next level with its cost and gains, and the way to talents and awakening.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/heroes/roster/views/HeroTab.h"
#include "config/enums/Attribute.h"
#include "config/enums/ElementType.h"
#include "platform/ui/Gesture.h"
#include "ui/Hero.h"

#include <vector>

namespace battle {
class GeneralProperty;
}
namespace client {
class HeroData;
}

namespace platform::ui::Hero {

// An attribute with its value, and what the next level adds.
class UI_AttributeSlot : public UI_AttributeSlotBase {
public:
    void Init(config::Attribute attribute, config::ElementType element);
    void Refresh(float value, float nextValue);
    bool HasGain() const;

    config::Attribute Type{};
};

class UI_HeroImproveTab : public UI_HeroImproveTabBase, public client::HeroTab {
public:
    void Init() override;
    void Refresh(int32_t heroID) override;

    // These play once, when the player first sees the unlocked entry.
    void PlayBtnTalentUnlockTransition();
    void PlayBtnAwakenUnlockTrasition();

private:
    std::vector<UI_AttributeSlot*> Slots() const { return {m_AttrHP, m_AttrAtk, m_AttrArmor}; }
    client::HeroData* Hero() const;

    void ShowHero(const client::HeroData& hero);
    void ComputeProperties(const client::HeroData& hero);
    void ShowAttributes();
    void RfsAllOtherAttr();
    void RefreshOtherAttr(UI_ComAttributeAddition& row) const;
    void RefreshSlot(UI_AttributeSlot& slot) const;

    void RefreshLevel(const client::HeroData& hero);
    void RefreshTalentEntry(const client::HeroData& hero);
    void RefreshAwakenEntry(const client::HeroData& hero);

    base::Task<> Upgrade();
    void OnUpgraded();
    void PlayLevelUp();
    void OnBtnReturnUpgradeClicked();
    void OnTalentClicked();
    void OnAwakenClicked();

    int32_t heroID_ = 0;
    int32_t shownLevel_ = 0;
    base::Ref<battle::GeneralProperty> property_;
    base::Ref<battle::GeneralProperty> nextLvProperty_;
    bool isUpgrading_ = false;
    base::Ref<LongPress> manyLevels_; // on the button that raises the hero by one level
    std::vector<base::Subscription> labels_;
    base::OwnerScope tasks_;
};

} // namespace platform::ui::Hero
