/*
 * Turns the server's record of a piece into an object whose rolled values are const, and answers
 * questions about the piece from config rows. The constructor copies the record once, and the
 * getters then look rows up on each call by suit, level, slot or strengthen level. A row can be
 * missing, so the methods that use one test it first and fall back to 0, an empty text or false.
 * Who wears the piece and whether it can be strengthened are asked of EquipmentBagController and
 * EquipStrengthenRules, because the piece itself knows neither.
 */
#include "client/features/heroes/equipment/EquipData.h"

#include "base/Text.h"
#include "client/features/heroes/equipment/EquipStrengthenRules.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/ui/common/IconLookup.h"
#include "config/DataTableManager.h"
#include "config/records/EquipLvDataDefine.h"
#include "config/records/EquipSuitDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "protocol/Types.h"

namespace client {

namespace {

std::vector<EquipValueAttribute> ValueAttributesOf(const protocol::Equip& equip) {
    std::vector<EquipValueAttribute> attributes;
    attributes.reserve(equip.Attributes.size());
    for (const protocol::EquipAttribute& one : equip.Attributes)
        attributes.push_back(
            {static_cast<config::Attribute>(one.Type), FP::FromRaw(one.FpRawValue), one.IsBasic, one.StrengthenCount});
    return attributes;
}

} // namespace

EquipData::EquipData(const protocol::Equip& equip, int32_t id)
    : IconStuff(config::GoodsType::Equip, id, 1),
      UniqueID(equip.Uid),
      PartType(static_cast<config::EquipType>(equip.Part)),
      Lv(equip.InitLevel),
      StrengthenLv(equip.StrengthenLevel),
      StrengthenExp(equip.StrengthenExp),
      ValueAttributeList(ValueAttributesOf(equip)),
      InitAttributeNum(equip.InitDeputyNum),
      GotTime(equip.GotTime),
      Rating(equip.Rating),
      SuitID(equip.SuitId) {
    UID = equip.Uid;
}

// Carries the unique id, slot, level, time and attributes. Strengthen level and experience,
// rating, suit and the attributes' StrengthenCount are not filled in, so the result is no full
// copy of the piece.
protocol::Equip EquipData::ToMessage() const {
    protocol::Equip equip{.Uid = UniqueID, .Part = static_cast<int32_t>(PartType), .InitLevel = Lv, .GotTime = GotTime};
    for (const EquipValueAttribute& one : ValueAttributeList)
        equip.Attributes.push_back(
            {.Type = static_cast<int32_t>(one.Type), .IsBasic = one.IsBasic, .FpRawValue = one.FPValue.raw});
    return equip;
}

Maybe<const config::EquipSuitDefine> EquipData::EquipSuitCfg() const {
    return SuitID == 0 ? nullptr : config::DataTableManager::Instance().ConfigData()->GetEquipSuitByID(SuitID);
}

Maybe<const config::EquipLvDataDefine> EquipData::EquipLvDataCfg() const {
    return config::DataTableManager::Instance().ConfigData()->GetEquipLvDataByLv(Lv);
}

Maybe<const config::EquipAttrTypeDefine> EquipData::EquipAttrTypeCfg() const {
    return config::DataTableManager::Instance().ConfigData()->GetEquipAttrTypeByType(PartType);
}

Maybe<const config::EquipStrengthenDefine> EquipData::EquipStrengthenCfg() const {
    return config::DataTableManager::Instance().ConfigData()->GetEquipStrengthenByLv(StrengthenLv);
}

// The slot must lie between Gloves and Necklace and the level must have a row. EquipModel refuses
// pieces that fail this at login and on update, since methods here use the slot minus one as a
// list index.
bool EquipData::IsConfigured() const {
    return PartType >= config::EquipType::Gloves && PartType <= config::EquipType::Necklace && EquipLvDataCfg();
}

bool EquipData::IsSuit() const {
    const auto suit = EquipSuitCfg();
    return suit && suit->Type != config::SuitType::None;
}

// A level without a row counts as fully strengthened, so CanReachNextLevel stops before it reads
// any cost.
bool EquipData::IsMaxStrengthen() const {
    const auto level = EquipLvDataCfg();
    return !level || StrengthenLv >= level->StrengthenLvMax;
}

bool EquipData::IsEquipped() const {
    return EquipmentBagController::Instance().GetWearerID(*this).has_value();
}

// The piece's own quality is the ceiling, so better spare pieces and better fodder are not counted
// as material.
bool EquipData::CanStrengthen() const {
    return EquipStrengthenRules::CanReachNextLevel(*this, Quality());
}

// Entries of the same attribute add up, for example a basic 10 and a rolled 5 give 15. A piece
// without the attribute gives 0 and so sorts with the lowest.
float EquipData::GetAttributeSortValue(config::Attribute attribute) const {
    float sum = 0;
    for (const EquipValueAttribute& one : ValueAttributeList)
        if (one.Type == attribute) sum += one.Value();
    return sum;
}

// The suit's row lists one name per slot, indexed from 0 while slots count from 1: slot 3 reads
// entry 2. Without a suit row the result is 0, which Name turns into an empty text.
int32_t EquipData::NameID() const {
    const auto suit = EquipSuitCfg();
    return suit ? suit->EquipNameID.Get(static_cast<int64_t>(PartType) - 1).ID : 0;
}

std::string EquipData::Name() const {
    return NameID() == 0 ? "" : LocalizedStr(NameID());
}

// The icon type is ignored: the picture depends on the suit and the slot, with the same index as
// in NameID.
std::string EquipData::Icon(IconType) const {
    const auto suit = EquipSuitCfg();
    return suit ? GetIconUrl(suit->EquipIcon.Get(static_cast<int64_t>(PartType) - 1)) : "";
}

std::string EquipData::ToString() const {
    std::string text = base::Format("{0}\nLv: {1}\n", PartType, Lv);
    for (const EquipValueAttribute& one : ValueAttributeList) text += one.ToString() + '\n';
    return text;
}

} // namespace client
