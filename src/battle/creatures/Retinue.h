// The retinue that fights beside a player, and the effects of all the player's retinues on both.
#pragma once

#include "battle/Names.h"
#include "engine/core/Component.h"

namespace config {
enum class RoomCollection : int32_t;
enum class RoomSize : int32_t;
} // namespace config

namespace battle {

class PropertyComponent;
class RetinueCreature;

class Retinue final : public Component {
public:
    Retinue();
    ~Retinue() override;
    bool NeedTick() const override { return false; }
    void OnInit() override;

    battle::Maybe<battle::RetinueCreature> RetinueCreature() const;
    battle::Maybe<battle::PropertyComponent> PropertyComponent() const; // of the retinue
    bool IsRetinueDead() const;
    void AttachAffixes(BattleCreature* target); // to the player or to the fighting retinue
    void OnPlayerClientInitialized(bool firstCreate);
    void RecreateRetinue(); // unless it exists or has died in this run
    void TransferRetinue(Retinue& from);
    void TriggerEnterNewRoom(RoomCollection roomCollection, RoomSize roomSize);

private:
    void Keep(battle::RetinueCreature* retinue);
    void OnRetinueDied(BattleCreature* dead);

    PlayerCreature* player_ = nullptr;
    Ref<battle::RetinueCreature> retinueCreature_;
    bool hasGivenAffixes_ = false; // to the player
};

} // namespace battle
