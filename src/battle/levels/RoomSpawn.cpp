/*
 * Answers questions about a finished spawn plan without changing it: how many monsters it has,
 * where one of them stands, and whether it opens with bosses. Both position methods set their
 * output to zero before they check anything, so a caller never sees an old value after a false
 * result.
 */
#include "battle/levels/RoomSpawn.h"

#include "base/Text.h"
#include "battle/config/ConfigData.h"
#include "battle/shell/RandomExtensions.h"
#include "config/Config.h"
#include "config/enums/MonsterRank.h"
#include "config/records/RoleDefine.h"

#include <algorithm>

namespace battle {

std::string ToText(const SpawnPoint& point) {
    return Format("ID:{0}", point.roleID);
}

int32_t RoomSpawn::MonsterCount() const {
    size_t count = 0;
    for (const Wave& wave : waves) count += wave.spawns.size();
    return static_cast<int32_t>(count);
}

bool RoomSpawn::GetRandomBornPoint(FPVector2& position) const {
    position = {};
    if (MonsterCount() == 0) return false;
    constexpr RandomSource source{-1, RandomSourceType::RoomSpawnGetRandomBornPoint};
    const auto draw = [&](size_t count) {
        return static_cast<size_t>(RandomExtensions::Range(source, 0, static_cast<int32_t>(count)));
    };
    const Wave* wave = nullptr;
    // Redraws until a wave has monsters; the check of MonsterCount guarantees that there is one.
    // Waves are equally likely, so a monster in a small wave is picked more often than one in a
    // large wave.
    do {
        wave = &waves[draw(waves.size())];
    } while (wave->spawns.empty());
    position = wave->spawns[draw(wave->spawns.size())].worldPos;
    return true;
}

bool RoomSpawn::GetRandomBornPointInWave(int32_t waveIndex, FPVector2& position) const {
    position = {};
    // A negative index becomes a huge unsigned number and is rejected here too.
    if (static_cast<size_t>(waveIndex) >= waves.size()) return false;
    const auto& spawns = waves[static_cast<size_t>(waveIndex)].spawns;
    if (spawns.empty()) return false;
    const int32_t index = RandomExtensions::Range({-1, RandomSourceType::RoomSpawnGetRandomBornPointInWave}, 0,
                                                  static_cast<int32_t>(spawns.size()));
    position = spawns[static_cast<size_t>(index)].worldPos;
    return true;
}

bool RoomSpawn::IsBossRoom() const {
    return !waves.empty() && std::ranges::all_of(waves.front().spawns, [](const SpawnPoint& point) {
        // A role missing from the config doesn't count as a boss.
        const auto role = ConfigData().GetRoleByID(point.roleID);
        return role && role->Rank == MonsterRank::Boss;
    });
}

} // namespace battle
