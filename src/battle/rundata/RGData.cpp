/*
 * Answers questions about a run as a whole by going over its players, and keeps the total of its
 * challenge points up to date. A slot in Players can be empty, because a run can be constructed
 * with just a player count, so the loops here skip empty slots.
 */
#include "battle/rundata/RGData.h"

#include "battle/config/ConfigData.h"
#include "battle/shell/GameRisingEvent.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/LevelDefine.h"

#include <algorithm>

namespace battle {

namespace {

// The pointer to member picks which counter is added up, so the three totals below share one loop.
int32_t Sum(const std::vector<Ref<RGPlayer>>& players, int32_t RGPlayer::*count) {
    int32_t sum = 0;
    for (const Ref<RGPlayer>& player : players)
        if (player) sum += player.Get()->*count;
    return sum;
}

} // namespace

Maybe<RGPlayer> RGData::MyOwnPlayer() const {
    if (myOwnPlayer_) return myOwnPlayer_.Get();
    // The first slot may itself be empty, so the result can be null even when there are players.
    return Players.empty() ? nullptr : Players[0].Get();
}

int32_t RGData::PartnerCount() const {
    return static_cast<int32_t>(
        std::ranges::count_if(Players, [](const Ref<RGPlayer>& player) { return player && player->IsPartner; }));
}

// If no player has this id, the player found earlier stays in place.
void RGData::LocateMyOwnPlayer(int64_t myPlayerID) {
    for (const Ref<RGPlayer>& player : Players) {
        if (!player || player->ConstData.PlayerID != myPlayerID) continue;
        myOwnPlayer_ = player;
        return;
    }
}

int32_t RGData::GetReviveCount() const {
    return Sum(Players, &RGPlayer::RevivalCount);
}
int32_t RGData::GetRelayCount() const {
    return Sum(Players, &RGPlayer::RelayCount);
}
int32_t RGData::GetRescueCount() const {
    return Sum(Players, &RGPlayer::RescueCount);
}

PlayMode RGData::GetPlayMode() const {
    const LevelDefine* level = GetLevelConfig();
    return level ? level->PlayMode : PlayMode::Adventure;
}

void RGData::AddToken(Token type, FP addition, bool riseEvent) {
    for (size_t i = 0; i < Players.size(); i++)
        if (Players[i]) Players[i]->Inventory.AddToken(type, addition, riseEvent);
}

void RGData::UpdateSumChallengeValue() {
    // Starting from zero makes it possible to call this again after any change to Challenges.
    // Challenges without a definition add nothing.
    SumChallengeValue = 0;
    // Without challenges the total stays 0 and no event is raised.
    if (Challenges.empty()) return;
    for (const ChallengeProto& challenge : Challenges)
        if (const Maybe<const LevelChallengeDefine> define =
                ConfigData().GetLevelChallenge1(challenge.Type, challenge.Level))
            SumChallengeValue += define->PP;
    GameRisingEvent::RiseLevelChallengeChanged();
}

} // namespace battle
