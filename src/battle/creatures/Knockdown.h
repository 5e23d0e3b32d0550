// The second chance of a player in play modes with lives. Instead of dying, the player is knocked down with a draining
// life, until another player has stayed close long enough, or the player continues as a ghost.
#pragma once

#include "battle/Names.h"
#include "engine/core/Component.h"

namespace config {
struct GameplayLifeDefine;
}

namespace battle {

class Knockdown final : public Component {
public:
    void OnInit() override;
    void OnTick(FP deltaTime) override;

    bool SetKnockdown();                         // returns false if the play mode doesn't support it
    void EnableProgress(PlayerCreature* helper); // a player starts to help
    void EndProgressOf(const PlayerCreature* helper);
    bool IsBeingRescued() const { return isProgressEnabled_; }

private:
    void ClearProgress();
    Maybe<const GameplayLifeDefine> LifeDefine();
    void Drain(FP deltaTime);
    void Rescue(FP deltaTime);
    void PullThrough();

    PlayerCreature* player_ = nullptr;
    WeakRef<PlayerCreature> helper_;
    const GameplayLifeDefine* lifeDefine_ = nullptr;
    FP rescueProgress_; // seconds
    bool isProgressEnabled_ = false;
};

} // namespace battle
