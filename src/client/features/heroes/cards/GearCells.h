// The cells of heroes and what they wear; see items/cells/ItemCells.h.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "ui/General.h"

namespace client {
class SkillStoneBase;
class WeaponData;
} // namespace client

namespace platform::ui::General {

class UI_EquipmentCom : public UI_EquipmentComBase {
public:
    void RefreshAsGeneral(client::StuffData& stuff, bool defaultClick);
};

class UI_HeroCom : public UI_HeroComBase {
public:
    void RefreshAsGeneral(client::StuffData& stuff, bool defaultClick);
};

class UI_WeaponCom : public UI_WeaponComBase {
public:
    void RefreshAsGeneral(client::StuffData& stuff, bool defaultClick);
    void Refresh(const client::WeaponData* weapon);
};

class UI_SkillStoneCom : public UI_SkillStoneComBase {
public:
    void RefreshAsGeneral(client::StuffData& stuff, bool defaultClick);
    void Refresh(const client::SkillStoneBase* stone);
};

class UI_RetinueCom : public UI_RetinueComBase {
public:
    void RefreshAsGeneral(client::StuffData& stuff, bool defaultClick);
};

} // namespace platform::ui::General
