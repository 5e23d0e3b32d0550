// The cells of the pause view: a relic, a skill, the weapon and a skill stone.
#pragma once

#include "ui/BattleInside.h"

namespace battle {
struct RelicProto;
struct SkillProto;
} // namespace battle
namespace client {
class SkillStone;
class Weapon;
} // namespace client

namespace platform::ui::BattleInside {

class UI_PRelicItem : public UI_PRelicItemBase {
public:
    // Null shows an empty slot.
    void UpdateRelic(const battle::RelicProto* proto);
};

class UI_PSkillItem : public UI_PSkillItemBase {
public:
    void UpdateSkill(const battle::SkillProto* proto);
};

class UI_WeaponCom : public UI_WeaponComBase {
public:
    void Refresh(const client::Weapon& weapon);
};

class UI_SkillStoneCom : public UI_SkillStoneComBase {
public:
    void Refresh(const client::SkillStone& stone);
};

} // namespace platform::ui::BattleInside
