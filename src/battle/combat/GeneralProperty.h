// All numbers of a creature: its attributes, and values that change during combat, such as life.
//
//   const FP attack = creature->property->GetAffectedProperty().Get(Attribute::Attack);
//
// A creature has base properties, created from the tables (CreatureProperties.h), which also store its life and rage.
// Its PropertyComponent computes the properties including buffs, affixes and equipment.
#pragma once

#include "battle/combat/ICreatureProperty.h"
#include "battle/creatures/CreatureTypes.h"

#include <array>

namespace config {
enum class MonsterRank : int32_t;
}

namespace battle {

class GeneralProperty : public ICreatureProperty {
public:
    static constexpr size_t AttributeCount = 100; // more than there are; the last ones have no name
    static constexpr size_t ExtraCount = 10;

    bool IsNPC = false;
    config::MonsterRank MonsterRank{}; // of an NPC

    // Tables may contain any attribute number: invalid ones read as 0 and can't be set.
    static bool HasPlaceFor(Attribute attr) { return static_cast<uint32_t>(attr) < AttributeCount; }
    FP Get(Attribute attr) const final { return HasPlaceFor(attr) ? attributes_[static_cast<size_t>(attr)] : FP(0); }
    void Set(Attribute attr, FP value) final {
        if (HasPlaceFor(attr)) attributes_[static_cast<size_t>(attr)] = value;
    }
    void Set(int32_t index, FP value) { Set(static_cast<Attribute>(index), value); }
    FP GetExtra(ExtraAttribute exAttr) const final { return extras_[static_cast<size_t>(exAttr)]; }
    void SetExtra(ExtraAttribute exAttr, FP value) { extras_[static_cast<size_t>(exAttr)] = value; }
    void SetExtra(int32_t index, FP value) { extras_[static_cast<size_t>(index)] = value; }

    int32_t Level() const final { return GetExtra(ExtraAttribute::Level).ToInt(); }
    void SetLevel(int32_t level) final { SetExtra(ExtraAttribute::Level, level); }
    int32_t CoinNum() const { return GetExtra(ExtraAttribute::CoinNum).ToInt(); }
    void SetCoinNum(int32_t coinNum) { SetExtra(ExtraAttribute::CoinNum, coinNum); }
    FP CurHP() const final { return GetExtra(ExtraAttribute::CurHP); }
    void SetCurHP(FP curHP) final { SetExtra(ExtraAttribute::CurHP, curHP); }
    FP RealMaxHP() const final { return GetExtra(ExtraAttribute::RealMaxHP); }
    void SetRealMaxHP(FP realMaxHP) final { SetExtra(ExtraAttribute::RealMaxHP, realMaxHP); }
    FP CurAnger() const { return GetExtra(ExtraAttribute::CurAnger); }
    void SetCurAnger(FP curAnger) { SetExtra(ExtraAttribute::CurAnger, curAnger); }
    FP MaxAnger() const;

    FP LifeRate() const final { return CurHP() / RealMaxHP(); }
    bool IsLifeFullCharged() const final;

    const std::array<FP, AttributeCount>& Attributes() const { return attributes_; }
    // Copies only the attributes.
    void CopyTo(GeneralProperty& target) const { target.attributes_ = attributes_; }
    // Copies another creature's properties with random variation, at full life.
    void RandomFrom(const GeneralProperty& source);

private:
    std::array<FP, AttributeCount> attributes_{}; // by Attribute
    std::array<FP, ExtraCount> extras_{};         // by ExtraAttribute
};

} // namespace battle
