// The one retinue that fights beside a player, and what all the player's retinues give to the two.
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
    battle::Maybe<battle::PropertyComponent> PropertyComponent() const; // of that creature
    bool IsRetinueDead() const;
    void AttachAffixes(BattleCreature* target); // the player, or the retinue that fights
    void OnPlayerClientInitialized(bool firstCreate);
    void RecreateRetinue(); // unless there is one, or it died in this run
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
