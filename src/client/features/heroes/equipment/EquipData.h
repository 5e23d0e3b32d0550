// An owned piece of equipment. A piece that the server changes is replaced by a new object.
#pragma once

#include "client/features/heroes/equipment/EquipValueAttribute.h"
#include "client/features/items/stuff/IconStuff.h"
#include "config/enums/EquipType.h"

#include <vector>

namespace config {
struct EquipAttrTypeDefine;
struct EquipLvDataDefine;
struct EquipStrengthenDefine;
struct EquipSuitDefine;
} // namespace config
namespace protocol {
struct Equip;
}

namespace client {

class EquipData final : public IconStuff {
public:
    // `id` is the table row that the piece was made from; 0 unless it was just granted.
    explicit EquipData(const protocol::Equip& equip, int32_t id = 0);
    // What a request needs to name the piece.
    protocol::Equip ToMessage() const;

    const int64_t UniqueID; // also in UID, except while the piece is a drop in a run
    const config::EquipType PartType;
    const int32_t Lv; // from 1; the quality is one less
    const int32_t StrengthenLv;
    const int32_t StrengthenExp; // towards the next level
    const std::vector<EquipValueAttribute> ValueAttributeList;
    const int32_t InitAttributeNum;
    const int64_t GotTime;
    const int32_t Rating;
    const int32_t SuitID; // 0 for none
    bool IsNew = false;
    bool IsLocked = false;
    bool IsSelectedForBreakdown = false;

    Maybe<const config::EquipSuitDefine> EquipSuitCfg() const;
    Maybe<const config::EquipLvDataDefine> EquipLvDataCfg() const;
    Maybe<const config::EquipAttrTypeDefine> EquipAttrTypeCfg() const;
    Maybe<const config::EquipStrengthenDefine> EquipStrengthenCfg() const;

    bool IsSuit() const;
    bool IsMaxStrengthen() const;
    bool IsEquipped() const;
    // The spare pieces, fodder and gold of the player suffice for the next strengthen level.
    bool CanStrengthen() const;
    // The sum of its values of that attribute.
    float GetAttributeSortValue(config::Attribute attribute) const;

    int32_t NameID() const;
    std::string Name() const override;
    std::string Describe() const override { return {}; }
    config::Quality Quality() const override { return static_cast<config::Quality>(Lv - 1); }
    int32_t RarityColor() const override { return static_cast<int32_t>(ValueAttributeList.size()) - 1; }
    std::string Icon(IconType iconType) const override;
    std::string PreviewSourceName() const override { return {}; }
    bool IsConfigured() const override;
    std::string ToString() const override;
};

} // namespace client
