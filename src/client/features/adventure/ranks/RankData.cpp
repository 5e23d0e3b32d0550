/*
 * Converts a leaderboard member from the protocol into a row and resolves what the row displays.
 * Name and HeadID are worked out on each call, so the player's own portrait follows
 * CharacterController even in rows that were stored earlier.
 */
#include "client/features/adventure/ranks/RankData.h"

#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/character/CharacterDataHelper.h"
#include "client/session/PlayerController.h"
#include "protocol/Types.h"

namespace client {

std::string RankData::Name() const {
    return CharacterDataHelper::GetDisplayName(UID, ChosenName);
}

int32_t RankData::HeadID() const {
    // Portrait is used only for other players.
    return UID == PlayerController::Instance().PlayerID ? CharacterController::Instance().HeadID() : Portrait;
}

base::Ref<RankData> ToRankData(const protocol::RankMember& member) {
    const auto row = base::Make<RankData>();
    row->UID = member.Player;
    row->ChosenName = member.Name;
    row->Score = member.Score;
    row->Portrait = member.CharacterPortrait;
    row->AvatarFrameID = member.CharacterAvatarFrame;
    row->LogicServerID = member.LogicServerId;
    row->CharacterLv = member.CharacterLv;
    return row;
}

} // namespace client
