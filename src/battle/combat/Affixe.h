// An affix on a creature: triggers, property changes, and alterations of skills and buffs.
#pragma once

#include "base/Object.h"
#include "battle/combat/IAlterable.h"
#include "battle/config/PropertyEffect.h"
#include "battle/creatures/TriggerSourceType.h"
#include "config/List.h"

#include <vector>

namespace config {
struct AffixesDefine;
}

namespace battle {

class Affixe;
class BattleTrigger;
enum class LogRecordType : int32_t;

struct BindedPropertyEffect {
    PropertyEffect propEffect;
    List<SkillSlot> binds;          // the skill slots that it applies to; empty for all
    const Affixe* affixe = nullptr; // the source
};

class Affixe final : public Object, public IAlterable {
public:
    const AffixesDefine* const config;
    BattleCreature* const owner;
    const TriggerSourceType sourceType;
    const int32_t sourceUniqueID; // id of the weapon or relic; 0 if the type is sufficient

    Affixe(TriggerSourceType sourceType, int32_t sourceUniqueID, const AffixesDefine* config, BattleCreature* owner);
    ~Affixe() override;
    void Release(); // writes its end to the action log

    void AttachTriggers();
    void DetachTriggers();
    void ApplyPropertyChanges(std::vector<BindedPropertyEffect>& list) const;
    void AnnulPropertyChanges(std::vector<BindedPropertyEffect>& list) const;
    // Returns how often its limited trigger can still fire; -1 if it has none.
    int32_t GetTriggerCount() const;

    std::span<const int32_t> AlterSkill() const override;
    std::span<const int32_t> AlterEffect() const override;
    std::span<const int32_t> NotAlterEffect() const override;
    std::span<const int32_t> Alter() const override;
    bool IsBindSkillAlterMatched(SkillSlot slot) const override;
    bool IsBuffMatched(int32_t buffID) const override;
    std::string ToString() const override; // "Affixe ID:{0}"

private:
    void Record(LogRecordType type) const;

    const uint32_t alterSkillSlotMask_; // bit (slot - 1) for each skill slot
    std::vector<WeakRef<BattleTrigger>> triggers_;
};

} // namespace battle
