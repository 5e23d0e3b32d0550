// What can be read off a weapon's table rows, and the weapon as a reward or preview. For owned weapons see Weapon.h.
#pragma once

#include "battle/config/PropertyEffect.h"
#include "client/features/heroes/morph/IMorphable.h"
#include "client/features/heroes/weapons/WeaponAttr.h"
#include "client/features/items/stuff/Ascension.h"

namespace config {
struct WeaponAscendDefine;
struct WeaponBaseDefine;
struct WeaponDefine;
struct WeaponGrowDefine;
enum class WeaponType : int32_t;
} // namespace config

namespace client {

// "Rank" in arguments is a row of the ascension table.
class WeaponData : public IMorphable {
public:
    int32_t StrengthenLevel = 1;

    int32_t WeaponID() const { return weaponID_; }
    Maybe<const config::WeaponDefine> WeaponDefine() const { return weaponDefine_; }
    Maybe<const config::WeaponAscendDefine> AscendDefine() const;
    Maybe<const config::WeaponGrowDefine> WeaponGrowDefine() const;

    // Name, texts, icon and element are the morph's while it is morphed.
    std::string Name() const override;
    std::string Describe() const override;
    std::string TagText() const;
    std::string GetBasicAffixesText() const;
    std::string Icon(IconType iconType) const override;
    std::string PreviewSourceName() const override;
    config::ElementType ElementType() const;
    config::WeaponType WeaponType() const;
    config::Quality Quality() const override;
    config::Quality OriginQuality() const override;
    bool IsConfigured() const override;

    int32_t AscendLevel() const;
    static int32_t MaxAscendID();
    bool IsMaxAscendID() const { return AscendID == MaxAscendID(); }
    AscensionKey Key() const { return {UID, weaponID_, 0, AscendID}; }
    AscensionNeeds Needs() const;
    int32_t NeedWeaponAscendID() const { return Needs().AscendID; }
    bool NeedSameWeaponID() const { return Needs().SameID; }
    int32_t AscendNeedNum() const { return Needs().Num; }

    // The price of the next level.
    int32_t StrengthenCostGold() const;
    int32_t StrengthenCostFodderNum() const;
    // The cap at its owner's character level.
    int32_t MaxStrengthenLevel() const;
    // The cap at the highest character level.
    static int32_t LogicMaxStrengthenLevel();

    std::vector<client::WeaponAttr> WeaponAttr() const { return GetWeaponAttrs(StrengthenLevel, AscendID); }
    std::vector<client::WeaponAttr> GetWeaponAttrs(int32_t level, int32_t rank) const;
    std::vector<battle::PropertyEffect> WeaponPropertyEffect() const;
    std::vector<battle::PropertyEffect> GetWeaponPropertyEffectsByLevelAndRank(int32_t level, int32_t rank) const;

    std::vector<int32_t> BasicAffixesID() const;
    // All that ascending can open.
    config::List<int32_t> AffixesIDs() const;
    int32_t ActiveAffixesCount() const;
    // The open affixes of the weapon, then those of its morph.
    std::vector<int32_t> ActiveAffixesIDs() const { return ActiveAffixesIDsAt(AscendID); }
    std::vector<int32_t> ActiveAffixesIDsAt(int32_t rank) const;

protected:
    WeaponData(int32_t id, int32_t weaponID);

private:
    int32_t OpenMorphLevels() const override { return ActiveAffixesCount(); }

    int32_t weaponID_;
    Maybe<const config::WeaponDefine> weaponDefine_;
};

// Its ID is a row of the weapon-base table, which names the weapon and its ascension.
class WeaponBaseData final : public WeaponData {
public:
    explicit WeaponBaseData(int32_t baseID);
    WeaponBaseData(int32_t baseID, int32_t ascendID) : WeaponBaseData(baseID) { AscendID = ascendID; }

private:
    WeaponBaseData(int32_t baseID, Maybe<const config::WeaponBaseDefine> row);
};

} // namespace client
