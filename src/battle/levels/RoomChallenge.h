// A trial that is laid on one room: effects go off, further monsters keep coming, and those bring silver, up to a limit
// for each player.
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
    // What is left for the player of the silver that one of its monsters brings.
    int32_t GetSilver(int32_t playerIndex, int32_t silver);

private:
    std::vector<RoomEffect> effects_;
    std::vector<Ref<RoomChallengeMonsterEvent>> monsterEvents_;
    std::vector<int32_t> droppedSilverNum_; // by player index
};

} // namespace battle
