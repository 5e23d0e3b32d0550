// A smith who adds an affix to weapons, or replaces the affixes once a weapon has enough.
//
// There are two types. Type1 works on one weapon at a time: its result can be rerolled from the weapon's original
// state, and new offers are requested afterwards. The offers of Type2 can each be used once.
#pragma once

#include "battle/levels/events/RogueEventBase.h"
#include "config/enums/SkillSlot.h"

#include <array>
#include <map>
#include <set>

namespace config {
struct RoomEnhancedSkillDefine;
}

namespace battle {

// Counts how often a player's weapons were enhanced.
class SkillEnhanceData final : public Object {
public:
    void Reset() { enchantCount_ = resetCount_ = {}; }
    void AddEnchantCount(SkillSlot slot) { Add(enchantCount_, slot); }
    void AddResetCount(SkillSlot slot) { Add(resetCount_, slot); }
    int32_t GetEnchantCount(SkillSlot slot) const { return Get(enchantCount_, slot); }
    int32_t GetResetCount(SkillSlot slot) const { return Get(resetCount_, slot); }

private:
    using Counts = std::map<SkillSlot, int32_t>;
    static void Add(Counts& counts, SkillSlot slot);
    static int32_t Get(const Counts& counts, SkillSlot slot);

    Counts enchantCount_;
    Counts resetCount_;
};

class SkillEnhanceEvent final : public RogueEventBase {
public:
    static constexpr int32_t NewOffers = -1; // index for a free reroll

    using RogueEventBase::RogueEventBase;
    bool CanRegenerate(int32_t playerIndex, int32_t index) const override;
    void OnRegenerateCommodity(int32_t playerIndex, int32_t index) override;
    Value OnGetContextParam(int32_t playerIndex, RogueContextParamType paramType) const override;
    void OnGetPrice(int32_t playerIndex, int32_t index, int32_t& originalCost, int32_t& discountedCost) const override;

private:
    struct SkillEnhanceEventContext final : RogueEventContextBase {
        bool isDone = false;                             // keeps the offers until the next reroll
        std::map<SkillSlot, Ref<SkillProto>> initSkills; // the original weapons that the offers are based on
        std::set<SkillSlot> enhanced;
        Ref<SkillEnhanceData> enhanceData = Make<SkillEnhanceData>();
    };

    Ref<RogueEventContextBase> CreateContext() const override { return Make<SkillEnhanceEventContext>(); }
    Keeper OnInitEvent() override;
    void OnTriggerShop(int32_t playerIndex) override;
    void OnSelected(int32_t playerIndex, int32_t index, Table* outParams) override;
    void OnDefaultDecision(int32_t playerIndex) override;

    void GenSkillList(SkillEnhanceEventContext& context) const;
    void BuildAllWeapons(SkillEnhanceEventContext& context) const;
    void BuildEnhancedWeapon(SkillEnhanceEventContext& context, const Ref<SkillProto>& proto) const;
    void Enhance(SkillEnhanceEventContext& context, bool costDice, int32_t index) const;

    const RoomEnhancedSkillDefine* define_ = nullptr;
};

} // namespace battle
