/*
 * Builds lists of items for views to show, partly from rows of the config tables and partly from
 * what the player owns. Table items are previews that StuffFactory makes from a goods type, an ID
 * and a count. Owned ones are read from the feature controllers, so OfEveryKind needs a login
 * first, while WithLongestNames depends on the tables and the current language.
 */
#include "client/support/SampleItems.h"

#include "battle/config/ConfigData.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "config/records/CatchMonsterItemDefine.h"
#include "config/records/CharacterAvatarframeDefine.h"
#include "config/records/CharacterPortraitDefine.h"
#include "config/records/EquipBaseDefine.h"
#include "config/records/EquipStaticBaseDefine.h"
#include "config/records/FodderDefine.h"
#include "config/records/GiftPackBasicsDefine.h"
#include "config/records/HeroSkinDefine.h"
#include "config/records/RetinueBaseDefine.h"
#include "config/records/SkillStoneBaseDefine.h"
#include "config/records/WeaponBaseDefine.h"

#include <algorithm>

namespace client {

StuffData::Stuffs SampleItems::OfEveryKind() {
    using config::GoodsType;
    const auto& tables = battle::ConfigData();
    StuffData::Stuffs items;
    const auto add = [&](GoodsType type, int32_t id, int32_t num = 1) {
        items.push_back(StuffFactory::Generate(type, id, num));
    };
    add(GoodsType::Token, 2, 123456);
    add(GoodsType::Fodder, 1, 12);
    add(GoodsType::Hero, 2);
    add(GoodsType::HeroExp, 1, 300);
    // Rows are picked by position and their ID is read from them, so no ID is fixed here. The
    // tables must be long enough: index 1 needs two rows, and the gift packs need four.
    add(GoodsType::Weapon, tables.WeaponBase[0].ID);
    add(GoodsType::SkillStone, tables.SkillStoneBase[0].ID);
    add(GoodsType::Equip, tables.EquipBase[0].ID);
    add(GoodsType::Equip, tables.EquipStaticBase[0].ID);
    add(GoodsType::Retinue, tables.RetinueBase[0].ID);
    add(GoodsType::Monster, tables.CatchMonsterItem[0].ID);
    add(GoodsType::CharacterPortrait, tables.CharacterPortrait[0].ID);
    add(GoodsType::CharacterAvatarframe, tables.CharacterAvatarframe[1].ID);
    add(GoodsType::HeroSkin, tables.HeroSkin[1].ID);
    for (size_t i = 0; i < 4; i++) add(GoodsType::GiftPack, tables.GiftPackBasics[i].ID, 2);
    // The last four are owned items. back() needs a list that isn't empty, so the account must
    // have a skill stone, a piece of equipment and a retinue.
    items.push_back(HeroController::Instance().GetFightHeroData()->CurEquippedWeapon());
    items.push_back(SkillStoneController::Instance().GetAllSkillStones().back());
    items.push_back(EquipmentBagController::Instance().GetOwnAllEquip().back());
    items.push_back(RetinueController::Instance().GetAllRetinueData().back());
    return items;
}

StuffData::Stuffs SampleItems::WithLongestNames() {
    using config::GoodsType;
    const auto& tables = battle::ConfigData();
    StuffData::Stuffs items;
    // Generates an item for each row and keeps the one with the longest name. Length is the
    // string's size(), not its drawn width. Of equally long names the first wins, and an empty
    // table isn't allowed, since ranges::max needs an element.
    const auto addLongest = [&](GoodsType type, const auto& rows) {
        StuffData::Stuffs all;
        for (const auto& row : rows) all.push_back(StuffFactory::Generate(type, row.ID, 1));
        items.push_back(std::ranges::max(all, {}, [](const Ref<StuffData>& stuff) { return stuff->Name().size(); }));
    };
    addLongest(GoodsType::Fodder, tables.Fodder);
    addLongest(GoodsType::Weapon, tables.WeaponBase);
    addLongest(GoodsType::SkillStone, tables.SkillStoneBase);
    addLongest(GoodsType::Equip, tables.EquipBase);
    addLongest(GoodsType::Equip, tables.EquipStaticBase);
    addLongest(GoodsType::Retinue, tables.RetinueBase);
    addLongest(GoodsType::HeroSkin, tables.HeroSkin);
    addLongest(GoodsType::GiftPack, tables.GiftPackBasics);
    return items;
}

// Constructed directly, because the calls of StuffFactory above take no ascension.
Ref<StuffData> SampleItems::MorphableWeapon() {
    return Make<Weapon>(11, 0, 1, WeaponData::MaxAscendID(), 0, false, false);
}

} // namespace client
