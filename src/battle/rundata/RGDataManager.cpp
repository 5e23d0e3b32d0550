/*
 * Passes requests on to the current run and searches the heroes of its players.
 */
#include "battle/rundata/RGDataManager.h"

#include <algorithm>

namespace battle {

void RGDataManager::AddToken(Token type, FP addition, bool riseEvent) {
    if (RGData) RGData->AddToken(type, addition, riseEvent);
}

// Call this only while a run is set. A ghost counts with its own hero id, as CurrentHero is what
// is compared.
bool RGDataManager::IsCurrentUsingHeroByAnyPlayers(int32_t heroID) const {
    return std::ranges::any_of(RGData->Players, [heroID](const Ref<RGPlayer>& player) {
        return player && player->CurrentHero && player->CurrentHero->HeroID == heroID;
    });
}

std::vector<int32_t> RGDataManager::GetBattleHeroIDFromAllPlayers() const {
    std::vector<int32_t> ids;
    if (!RGData) return ids;
    for (const Ref<RGPlayer>& player : RGData->Players) {
        if (!player) continue;
        // The linear search keeps the ids in the order in which they are first met, which a set
        // would lose.
        for (const Ref<HeroProto>& hero : player->Heros)
            if (std::ranges::find(ids, hero->HeroID) == ids.end()) ids.push_back(hero->HeroID);
    }
    return ids;
}

} // namespace battle
