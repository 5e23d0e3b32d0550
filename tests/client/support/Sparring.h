// A shown room in which creatures only act on command, so that one attack at a time can be watched.
//
//   Sparring sparring(game);
//   sparring.SetUp(205, {0, 1.5f});          a bolster, and the hero that far to its right and ahead of it
//   sparring.MonsterUses(2051);
#pragma once

#include "base/Object.h"
#include "client/support/ShownRun.h"
#include "platform/math/Vector2.h"

namespace battle {
class BattleCreature;
}

namespace client {

class Sparring {
public:
    explicit Sparring(TestGame& game);

    // Waits until the last attack is over, and places both. The monster faces the camera.
    void SetUp(int32_t roleID, platform::Vector2 heroOffset);
    void MonsterUses(int32_t skillID);
    // Any skill, whether the hero owns it or not.
    void HeroUses(int32_t skillID);

    static battle::BattleCreature& Hero();
    battle::BattleCreature& Monster() const { return *monster_.Get(); }

private:
    TestGame& game_;
    ShownRun run_;
    base::WeakRef<battle::BattleCreature> monster_;
};

} // namespace client
