// A hero's attributes outside battle: the hero's own values, changed by everything that the player has cultivated.
// Nothing is cached, so compute a list once and read several entries from it.
//
//   const auto properties = AttributeUtility::GetPropertiesFromAll(heroID);
//   label->SetText(AttributeUtility::GetValueByAttribute(Attribute::Attack, properties)->AttrString());
#pragma once

#include "base/Object.h"
#include "battle/config/PropertyEffect.h"
#include "client/Names.h"
#include "client/features/heroes/attributes/PlayerPropertyData.h"
#include "config/AttributeColumns.h"

#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace client {

class EquipData;
class HeroData;
class RetinueBase;

class AttributeUtility {
public:
    using Effects = std::vector<battle::PropertyEffect>;
    using Properties = std::vector<PlayerPropertyData>;
    using Pieces = std::span<const Ref<EquipData>>;

    // --- effects

    // Leaves out the affixes that belong to one skill.
    static Effects GetPropertyEffectsByAffixIDList(std::span<const int32_t> affixIDs);
    // What the line-up lends to the fighting retinue.
    static Effects GetRetinuePropertyEffectsByAffixIDList();
    // The pieces' attributes, then their suits' affixes.
    static Effects GetEquipPropertyEffectsFromEquipment(Pieces equipment);
    // The same, with each basic attribute at no lower a strengthen level than the fighting hero has in that slot.
    static Effects GetEquipPropertyEffectsFromEquipment(Pieces equipment, Pieces fightHeroEquipment);
    static Effects GetAllPropertyEffectsFromOutsideCultivate(int32_t heroID);
    // Adds up the effects of the same attribute and formula position, in the order of their first appearance.
    static void AssemblePropertyEffects(Effects& effects);

    // --- attributes: one entry for each row of AttributeDefaultValue, or none without a hero

    static Properties GetAllPropertyDataEffectFromExternal(const HeroData* hero,
                                                           const Effects& externalPropertyAdditions);
    // What the retinue inherits from the fighting hero.
    static Properties GetAllPropertyDataEffectFromExternal(const RetinueBase* retinueData,
                                                           const Effects& affixesPropertyAdditions);
    static Properties GetPropertiesFromAll(int32_t heroID);
    static std::optional<PlayerPropertyData> GetPropertyByAttribute(int32_t heroID, config::Attribute attribute);
    // Attack, armour and life come multiplied by their scale attributes. The list is not changed.
    static std::optional<PlayerPropertyData> GetValueByAttribute(config::Attribute attribute,
                                                                 const Properties& properties);

    // Value is multiplied by the scale attribute, DefaultValue is not.
    static PlayerPropertyData GetHeroAtk(int32_t heroID);
    static PlayerPropertyData GetHeroMaxHP(int32_t heroID);
    static PlayerPropertyData GetHeroArmor(int32_t heroID);
    static float GetHeroRoomGetTreat(int32_t heroID);
    // The hero's rating: a weighted sum over all attributes.
    static float GetHeroFightCapacity(int32_t heroID);

    // --- names and texts

    static const std::vector<config::Attribute>& AllAttributes();
    static const std::map<std::string, config::Attribute, std::less<>>& AllAttributeStrs();
    // The record's field that is named like the attribute.
    static float GetAttrValue(config::AttributeRecord record, config::Attribute attribute, float defaultValue) {
        return record.Get(attribute).value_or(defaultValue);
    }

    // `num` is a change of the attribute.
    static std::string GetPropertyShowString(config::Attribute attribute, float num);
    // `num` is a value of the attribute, which was `defaultNum` before.
    static std::string GetPropertyShowString(config::Attribute attribute, float num, float defaultNum);
    static std::string GetEquipPropertyShowString(config::Attribute attribute, float num);
};

} // namespace client
