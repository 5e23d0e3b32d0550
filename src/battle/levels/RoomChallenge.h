// A challenge for one room: it triggers effects and keeps spawning monsters, which drop silver up to a limit per
// player.
#pragma once

#include "base/Object.h"
#include "battle/levels/RoomEffect.h"

#include <memory>
#include <vector>

namespace config {
struct RoomChallengeDefine;
}

namespace battle {

class RoomChallengeMonsterEvent;

class RoomChallenge : public Object {
public:
    const RoomChallengeDefine& define;

    explicit RoomChallenge(const RoomChallengeDefine& define);
    ~RoomChallenge() override;

    void Run(FP deltaTime);
    // Returns how much of a monster's silver the player still receives.
    int32_t GetSilver(int32_t playerIndex, int32_t silver);

private:
    std::vector<RoomEffect> effects_;
    std::vector<Ref<RoomChallengeMonsterEvent>> monsterEvents_;
    std::vector<int32_t> droppedSilverNum_; // by player index
};

} // namespace battle
