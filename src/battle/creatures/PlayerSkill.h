// The skill buttons of a player and their limits: the power of the smash skill, which regenerates; the rage of the
// special skill; and the strength of the shield.
#pragma once

#include "battle/Names.h"
#include "engine/core/Component.h"

#include <memory>
#include <optional>
#include <vector>

namespace base {
struct FPVector3;
}

namespace battle {

class SkillDataWrapper;
enum class SpawnReason : int32_t;

class PlayerSkill final : public Component {
public:
    PlayerSkill();
    ~PlayerSkill() override;
    void OnInit() override;
    void OnTick(FP deltaTime) override;

    void InitSmash();
    void SetSmashSkill(int32_t smashID); // 0 for none
    void SetShieldSkill(int32_t shieldID);

    FP Power() const { return power_; }
    void SetPower(FP power) { power_ = power; }
    FP MaxPower() const;
    int32_t UseCount() const;    // whole charges of the full bar
    float OverflowCount() const; // the fraction beyond that
    // `rate` is a fraction of the whole bar or, with `separate`, of one charge.
    void AddPower(FP rate, bool separate);
    void FillPower();
    void UpdatePowerBar();
    void Refresh() { UpdatePowerBar(); }

    // Input from the buttons.
    void OnSmashInput();
    void OnSpecialInput();
    void OnShieldInput();
    bool CanUseSmash() const;
    bool CanUseSpecial() const;
    // Use the skills; return false if that isn't possible.
    bool UseSmashSkill(const Ref<SkillArgument>& argument);
    bool UseSpecialSkill(const Ref<SkillArgument>& argument);

    // Called when a skill hits the player, who may be shielding.
    void OnGetCollected(FP takeShield, const std::optional<FPVector3>& hitPoint);

    // Called by the player manager.
    void OnSkillCreated(Skill* skill);
    void OnSkillDestroyed(Skill* skill);
    void OnTokenBeginToSpawnEvent(int32_t tokenID, BattleCreature* summoner, SpawnReason reason);
    void OnTokenSpawnedEvent(BattleCreature* token, SpawnReason reason);

private:
    // The states of the shield that the doll shows.
    enum class ShieldState : int32_t { Ready, Shielding, Exhausted };

    bool IsUsable() const;
    void AbortMoves();
    void AbortShield();
    void TellPower();
    bool IsSmashOf(const Skill* skill) const;
    void RegeneratePower(FP deltaTime);
    void UpdateShield(FP deltaTime);
    void SetShieldValue(FP value);
    void ShowShieldState(ShieldState state);

    PlayerCreature* player_ = nullptr;
    std::vector<int32_t> spawningTokenIDs_;   // roles being summoned by the smash skill
    std::vector<Ref<BattleCreature>> tokens_; // its living summoned creatures
    std::unique_ptr<SkillDataWrapper> smashSkillData_;
    std::unique_ptr<SkillDataWrapper> shieldSkillData_;
    FP power_;
    bool shielding_ = false;
    int32_t smashSkillCounter_ = 0; // number of running smash skills
    FP shieldValue_;                // 0 to 1
    FP shieldCD_;                   // seconds
};

} // namespace battle
