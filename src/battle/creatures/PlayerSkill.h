// The skill buttons of a player, and what limits them: the power of the smash, which comes back with time; the rage of
// the special skill; and how much the shield still holds.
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
    int32_t UseCount() const;    // whole charges that the bar has room for
    float OverflowCount() const; // and the part of one
    // A share of the whole bar, or of one charge.
    void AddPower(FP rate, bool separate);
    void FillPower();
    void UpdatePowerBar();
    void Refresh() { UpdatePowerBar(); }

    // The buttons.
    void OnSmashInput();
    void OnSpecialInput();
    void OnShieldInput();
    bool CanUseSmash() const;
    bool CanUseSpecial() const;
    // The skills themselves; false where they are refused.
    bool UseSmashSkill(const Ref<SkillArgument>& argument);
    bool UseSpecialSkill(const Ref<SkillArgument>& argument);

    // A skill hit the player, who may shield.
    void OnGetCollected(FP takeShield, const std::optional<FPVector3>& hitPoint);

    // The player manager tells these.
    void OnSkillCreated(Skill* skill);
    void OnSkillDestroyed(Skill* skill);
    void OnTokenBeginToSpawnEvent(int32_t tokenID, BattleCreature* summoner, SpawnReason reason);
    void OnTokenSpawnedEvent(BattleCreature* token, SpawnReason reason);

private:
    // As the doll shows it.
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
    std::vector<int32_t> spawningTokenIDs_;   // roles that the smash is summoning
    std::vector<Ref<BattleCreature>> tokens_; // that it summoned, while they live
    std::unique_ptr<SkillDataWrapper> smashSkillData_;
    std::unique_ptr<SkillDataWrapper> shieldSkillData_;
    FP power_;
    bool shielding_ = false;
    int32_t smashSkillCounter_ = 0; // smashes that run
    FP shieldValue_;                // 0 to 1
    FP shieldCD_;                   // seconds
};

} // namespace battle
