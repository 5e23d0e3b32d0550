// The sample world for battle tests: the configuration, the battle's own tables, rooms, behaviour trees and heroes. See
// data/config/WORLD.md for an overview.
//
//   UseBattleSample();
//   TestBattle battle({...});
//   battle.shows->loadScene = SampleScene;
//   battle.run->Players[0]->InitHeros({SampleHero(1), SampleHero(2)});      the first one fights
#pragma once

#include "base/Files.h"
#include "base/Json.h"
#include "base/behaviour/Workspace.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "battle/levels/MapData.h"
#include "battle/rundata/HeroProto.h"
#include "config/Sample.h"
#include "config/records/HeroDefine.h"
#include "config/records/RoomDefine.h"
#include "config/records/SkillStoneBaseDefine.h"
#include "config/records/WeaponBaseDefine.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

namespace battle {

// Finds the sample data relative to the test executable, parses it and installs it, and builds
// heroes from it. An executable /x/bin/test reads from /x/data/battle. UseBattleSample must run
// before SampleHero, which looks everything up in the installed configuration. SampleScene isn't
// installed by it: a test hands that function to its battle itself.
inline std::filesystem::path SampleFolder() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "data/battle";
}
inline std::optional<std::string> SampleFile(const std::string& name) {
    return ReadFile(SampleFolder() / name);
}

inline BattleTables SampleTables() {
    // A missing file ends in std::bad_optional_access from value(), not in empty tables.
    return FromJson<BattleTables>(SampleFile("tables.json").value());
}

// The scene of a room.
inline MapData SampleScene(int32_t /*skinID*/, const RoomDefine* room) {
    // The landform alone selects the map, so rooms with the same landform share one.
    return FromJson<MapData>(SampleFile("maps/" + std::string(room->Landform) + ".json").value());
}

struct SampleTrees final : base::behaviour::FileManager {
    std::optional<std::string> FileOpen(const std::string& filePath, std::string_view ext) override {
        // Unlike the tables, a missing tree is handed on as an empty optional. The path and
        // extension are joined with nothing between them.
        return SampleFile("trees/" + filePath + std::string(ext));
    }
};

inline void UseBattleSample() {
    config::UseSample();
    ConfigManager::Instance().SetConfigs(SampleTables());
    base::behaviour::FileManager::Install(std::make_shared<SampleTrees>());
}

// Returns a hero with its initial weapon and stones.
inline Ref<HeroProto> SampleHero(int32_t heroID, int32_t level = 1) {
    // The result is dereferenced unchecked, so the ID must exist in the configuration.
    const HeroDefine& define = *ConfigData().GetHeroByID(heroID);
    const Ref<HeroProto> hero = Make<HeroProto>();
    hero->HeroID = heroID;
    hero->Level = level;
    hero->BattleData = HeroBattleData::Nothing;
    hero->EquipedSkinID = define.CanUseSkin.Get(0);
    const WeaponBaseDefine& weapon = *ConfigData().GetWeaponBaseByID(define.InitialWearWeaponID);
    // The level given for the hero also becomes the strength of its weapon and both stones.
    hero->Weapons.push_back({.WeaponID = weapon.WeaponID, .StrengthenLv = level, .AscendLv = weapon.AscendID});
    hero->EquipMainWeapon(weapon.WeaponID);
    const auto stone = [&](int32_t baseID) {
        const SkillStoneBaseDefine& base = *ConfigData().GetSkillStoneBaseByID(baseID);
        return StoneProto{.StoneID = base.SkillStoneID,
                          .StrengthenLv = level,
                          .AscendLv = base.AscendID,
                          .AffixeList = {{StoneAffixeType::Addition, base.AdditionalAffixesID},
                                         {StoneAffixeType::Core, base.CoreAffixesID}}};
    };
    hero->SmashStones.push_back(stone(define.InitialType0SkillStoneBaseID));
    hero->SpecialStones.push_back(stone(define.InitialType1SkillStoneBaseID));
    // Equipping goes by ID, so the stones must be in their lists first.
    hero->EquipSmashStoneByID(hero->SmashStones[0].StoneID);
    hero->EquipSpecialStoneByID(hero->SpecialStones[0].StoneID);
    // Comes last because it builds the skills from what is equipped by now; whoever changes a
    // stone later must call it again.
    hero->BuildSkillsWithEquipment();
    return hero;
}

} // namespace battle
