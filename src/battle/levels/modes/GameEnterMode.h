// Adds extras to every few rooms: monsters in its waves, effects, room challenges, relics. The rules change along the
// main path: each set applies to some floors and names its possible successors.
#pragma once

#include "base/OrderedMap.h"
#include "battle/levels/RoomEffect.h"
#include "battle/levels/modes/RacingModeBase.h"

#include <vector>

namespace base {
struct FPVector2;
}
namespace config {
struct GameplayEnterDefine;
struct RoomChallengeDefine;
} // namespace config

namespace battle {

class GameEnterMode final : public RacingModeBase {
public:
    static constexpr config::Gameplay Gameplay = config::Gameplay::ExtraSpawn;
    int32_t counter = 0; // rooms counted since the last attempt

    explicit GameEnterMode(const GameplayEnterDefine& define)
        : RacingModeBase(Gameplay), initDefine_(&define), define_(&define) {}
    void OnTick(FP deltaTime) override;
    void OnRoomLoaded(Room* room, bool hasDoneWaves) override;
    void OnRoomCleaned(Room* room, bool passed) override;
    void OnRoomWaveCreated(Room* room, int32_t waveIndex) override;
    void ExtractRoomChallenges(std::vector<const RoomChallengeDefine*>& list);

private:
    void RefreshMode(const Room& room);
    void AddMonsters(const Room& room, int32_t count);
    void GiveRelics();
    void CreateMonster(int32_t monsterID, FPVector2 position);
    void UpdateNoneWavedMonsterSpawning(FP deltaTime);

    const GameplayEnterDefine* initDefine_;
    const GameplayEnterDefine* define_;                       // the current rules; null after the last set
    OrderedMap<int32_t, std::vector<int32_t>> extraMonsters_; // by the wave that they wait for
    std::vector<RoomEffect> effects_;
    std::vector<const RoomChallengeDefine*> roomChallenges_; // waiting for ExtractRoomChallenges
    FP updateNoneWavedMonsterSpawningTimer_;
};

} // namespace battle
