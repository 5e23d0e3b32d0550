/*
 * Turns a protocol rank member into a new RankData row by copying its fields; CharacterLv is not
 * filled and stays 0.
 */
#include "client/features/ranks/RankData.h"

#include "protocol/Types.h"

namespace client {

base::Ref<RankData> ToRankData(const protocol::RankMember& member) {
    const auto row = base::Make<RankData>();
    row->UID = member.Player;
    row->Name = member.Name;
    row->Score = member.Score;
    row->HeadID = member.CharacterPortrait;
    row->AvatarFrameID = member.CharacterAvatarFrame;
    row->LogicServerID = member.LogicServerId;
    return row;
}

} // namespace client
