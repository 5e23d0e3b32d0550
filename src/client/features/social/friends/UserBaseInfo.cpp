/*
 * Turns a player record from the server into the client's UserBaseInfo, and works out the shown
 * name from the id and the chosen name each time it is asked for.
 */
#include "client/features/social/friends/UserBaseInfo.h"

#include "client/features/progress/character/CharacterDataHelper.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

std::string UserBaseInfo::Name() const {
    return CharacterDataHelper::GetNameNormalization(UID, ChosenName);
}

base::Ref<UserBaseInfo> ToUserBaseInfo(const protocol::PlayerInfo& player) {
    const auto info = base::Make<UserBaseInfo>();
    info->UID = player.Id;
    info->LogicServerID = player.LogicServerId;
    info->CharacterLv = player.CharacterLv;
    info->HeadID = player.CharacterPortrait;
    info->AvatarFrameID = player.CharacterAvatarFrame;
    info->ChosenName = player.Name;
    info->IsOnline = player.IsOnline;
    info->LastLoginTimestamp = player.LatestLoginTime;
    info->IsUnlockPrivateChat = player.UnlockPrivateChat;
    // Both values start at 1, as in a fresh UserBaseInfo, so a 0 from the server becomes 1.
    info->HighestLevelID = std::max(player.HighestLevelId, 1);
    info->HighestLevelFloor = std::max(player.HighestLevelFloor, 1);
    return info;
}

} // namespace client
