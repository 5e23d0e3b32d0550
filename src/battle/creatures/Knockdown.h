// The second chance of a player in play modes with lives: instead of dying, the player lies on the ground with a life
// that drains, until another one has stayed close for long enough, or the player goes on as a ghost.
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

    bool SetKnockdown();                         // false where the play mode has no such chance
    void EnableProgress(PlayerCreature* helper); // somebody comes to the rescue
    void ClearProgress();

private:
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
