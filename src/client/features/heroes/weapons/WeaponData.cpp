/*
 * Answers questions about a weapon by combining its config rows with its morph. The weapon row is
 * looked up once at construction and kept, while the ascension and growth rows are fetched on each
 * call from the current AscendID and StrengthenLevel, so a change of either shows at once.
 * Attributes are computed in WeaponHelper and wrapped here as property effects. Many getters
 * dereference these rows directly, so they need a weapon for which IsConfigured() holds.
 */
#include "client/features/heroes/weapons/WeaponData.h"

#include "battle/config/ConfigData.h"
#include "client/features/heroes/weapons/WeaponHelper.h"
#include "config/Global.h"
#include "config/records/AffixesDefine.h"
#include "config/records/CharacterGrowDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/MorphDefine.h"
#include "config/records/WeaponAscendDefine.h"
#include "config/records/WeaponBaseDefine.h"
#include "config/records/WeaponDefine.h"
#include "config/records/WeaponGrowDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

// A weaponID of 0 means that there is no weapon: the lookup is skipped, weaponDefine_ stays empty
// and IsConfigured() returns false.
WeaponData::WeaponData(int32_t id, int32_t weaponID)
    : IMorphable(config::GoodsType::Weapon, id, 1), weaponID_(weaponID) {
    if (weaponID != 0) weaponDefine_ = battle::ConfigData().GetWeaponByID(weaponID);
    if (weaponDefine_) morphData_ = client::MorphData(weaponDefine_->MorphID);
}

// Fetches the row once and hands it on, because the private constructor needs it both for the base
// class and for AscendID.
WeaponBaseData::WeaponBaseData(int32_t baseID)
    : WeaponBaseData(baseID, battle::ConfigData().GetWeaponBaseByID(baseID)) {}

WeaponBaseData::WeaponBaseData(int32_t baseID, Maybe<const config::WeaponBaseDefine> row)
    : WeaponData(baseID, row ? row->WeaponID : 0) {
    if (row) AscendID = row->AscendID;
}

Maybe<const config::WeaponAscendDefine> WeaponData::AscendDefine() const {
    return battle::ConfigData().GetWeaponAscendByID(AscendID);
}
Maybe<const config::WeaponGrowDefine> WeaponData::WeaponGrowDefine() const {
    return battle::ConfigData().GetWeaponGrowByLevel(StrengthenLevel);
}
bool WeaponData::IsConfigured() const {
    return weaponDefine_ && AscendDefine() && WeaponGrowDefine();
}

std::string WeaponData::Name() const {
    return IsMorphed() ? morphData_.MorphName() : LocalizedStr(weaponDefine_->Name);
}
std::string WeaponData::Describe() const {
    const auto affix = AffixesIDs().empty() ? nullptr : battle::ConfigData().GetAffixesByID(AffixesIDs()[0]);
    return affix ? LocalizedStr(affix->DecText) : "";
}
std::string WeaponData::TagText() const {
    return IsMorphed() ? morphData_.MorphTagText() : LocalizedStr(weaponDefine_->TagText);
}
std::string WeaponData::GetBasicAffixesText() const {
    return IsMorphed() ? morphData_.MorphDesc() : LocalizedStr(weaponDefine_->BasicsAffixesText);
}
// The qualified call reaches the base implementation; a plain Icon(iconType) would dispatch back
// to this override and never end. A morphed weapon ignores iconType.
std::string WeaponData::Icon(IconType iconType) const {
    return IsMorphed() ? morphData_.MorphIcon() : IconStuff::Icon(iconType);
}
std::string WeaponData::PreviewSourceName() const {
    return std::string(weaponDefine_->Icon);
}
config::ElementType WeaponData::ElementType() const {
    return IsMorphed() ? morphData_.MorphElementType() : weaponDefine_->WeaponElementType;
}
config::WeaponType WeaponData::WeaponType() const {
    return weaponDefine_->WeaponType;
}
// Comes from the ascension row and so follows AscendID, whereas OriginQuality() comes from the
// weapon's own row and stays fixed.
config::Quality WeaponData::Quality() const {
    return AscendDefine()->Quality;
}
config::Quality WeaponData::OriginQuality() const {
    return weaponDefine_->Quality;
}

int32_t WeaponData::AscendLevel() const {
    return AscendDefine()->Level;
}
// Takes the last row, so the ascension table must be sorted with its highest step at the end. An
// empty table gives 0.
int32_t WeaponData::MaxAscendID() {
    const auto& rows = battle::ConfigData().WeaponAscend;
    return rows.empty() ? 0 : rows[rows.Count() - 1].ID;
}
// The braces fill AscensionNeeds by position, so this order must match its declaration. The needs
// are those of the current step: read them before AscendID is raised.
AscensionNeeds WeaponData::Needs() const {
    const config::WeaponAscendDefine& row = *AscendDefine();
    return {row.NeedWeaponAscendID, row.NeedNum, row.NeedSameWeaponID, row.GeneralNeedFodderID};
}

int32_t WeaponData::StrengthenCostGold() const {
    return WeaponGrowDefine()->CostGoldNum;
}
int32_t WeaponData::StrengthenCostFodderNum() const {
    return WeaponGrowDefine()->CostFodderNum;
}
// An ownerCharacterLv_ of 0 makes the helper use the local player's character level.
int32_t WeaponData::MaxStrengthenLevel() const {
    return WeaponHelper::MaxStrengthenLevel(ownerCharacterLv_);
}
// Relies on the last CharacterGrow row having the highest level as its ID. Unlike
// MaxStrengthenLevel(), the result isn't limited by the number of growth rows.
int32_t WeaponData::LogicMaxStrengthenLevel() {
    const auto& levels = battle::ConfigData().CharacterGrow;
    const int32_t highest = levels.empty() ? 0 : levels[levels.Count() - 1].ID;
    return config::Global::Define()->WeaponLvParamB + highest * config::Global::Define()->WeaponLvParamA;
}

std::vector<WeaponAttr> WeaponData::GetWeaponAttrs(int32_t level, int32_t rank) const {
    return WeaponHelper::GetWeaponAttrs(weaponID_, level, rank);
}
std::vector<battle::PropertyEffect> WeaponData::WeaponPropertyEffect() const {
    return GetWeaponPropertyEffectsByLevelAndRank(StrengthenLevel, AscendID);
}
std::vector<battle::PropertyEffect> WeaponData::GetWeaponPropertyEffectsByLevelAndRank(int32_t level,
                                                                                       int32_t rank) const {
    std::vector<battle::PropertyEffect> effects;
    for (const client::WeaponAttr& attr : GetWeaponAttrs(level, rank))
        effects.push_back({attr.Attribute, battle::BuffPropertyFormulaPos::BaseAdd, attr.AttributeNum});
    return effects;
}

// The morph's basic affixes replace the weapon's own while it is morphed; they aren't added to
// them.
std::vector<int32_t> WeaponData::BasicAffixesID() const {
    const auto ids = IsMorphed() ? morphData_.MorphDefine()->BasicsAffixesID : weaponDefine_->BasicsAffixesID;
    return {ids.begin(), ids.end()};
}
config::List<int32_t> WeaponData::AffixesIDs() const {
    return weaponDefine_->AffixesID;
}
int32_t WeaponData::ActiveAffixesCount() const {
    return std::min(AffixesIDs().Count(), AscendDefine()->AffixesNum);
}
// With own affixes {11, 12, 13} and 2 slots, this gives 11 and 12, then what the morph opens for 2
// slots. With 5 slots the clamp keeps the range within the 3 own affixes, but the morph is still
// asked with 5. An unknown rank counts as 0 slots.
std::vector<int32_t> WeaponData::ActiveAffixesIDsAt(int32_t rank) const {
    const auto row = battle::ConfigData().GetWeaponAscendByID(rank);
    const int32_t slots = row ? row->AffixesNum : 0;
    const config::List<int32_t> own = AffixesIDs();
    std::vector<int32_t> ids(own.begin(), own.begin() + std::clamp(slots, 0, own.Count()));
    for (const int32_t id : morphData_.ActiveAffixes(slots)) ids.push_back(id);
    return ids;
}

} // namespace client
