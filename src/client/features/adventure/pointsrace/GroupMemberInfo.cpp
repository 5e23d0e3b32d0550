#include "client/features/adventure/pointsrace/GroupMemberInfo.h"

#include "base/ParseNumber.h"
#include "battle/config/ConfigData.h"
#include "client/features/adventure/pointsrace/PointsRaceHelper.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/progress/character/CharacterDataHelper.h"
#include "client/session/LogicServerData.h"
#include "client/session/PlayerController.h"
#include "config/records/RandomRobotDefine.h"
#include "framework/common/PlayerCode.h"
#include "framework/localization/LocalizationManager.h"
#include "protocol/Types.h"

namespace client {

namespace {

// Robots are named by a number, which is shown in the form of a player's code.
std::string RobotName(const std::string& name) {
    std::string digits;
    for (const char c : name)
        if ((c >= '0' && c <= '9') || c == '.') digits += c;
    const auto id = base::ParseNumber<int32_t>(digits);
    if (!id) return name;
    const int64_t number = *id + int64_t{1'000'000'000};
    std::string code = framework::LongToBase32(number);
    const auto place = static_cast<size_t>(number) % code.size();
    code.insert(place, 1, "OI0"[place % 3]);
    std::string result = name;
    for (size_t at = 0; (at = result.find(digits, at)) != std::string::npos; at += code.size())
        result.replace(at, digits.size(), code);
    return result;
}

} // namespace

GroupMemberInfo GroupMemberInfo::From(const protocol::GroupMemberInfo& info) {
    return {.UID = info.Id,
            .Score = info.Score,
            .Timestamp = info.Timestamp,
            .HeadID = info.CharacterPortrait,
            .AvatarFrameID = info.CharacterAvatarFrame,
            .IsFake = info.IsFake,
            .PlayerLogicServerID = info.LogicServerId,
            .PlayerCharacterLv = info.CharacterLv,
            .PlayerName = info.PlayerName};
}

std::string GroupMemberInfo::ServerName() const {
    if (!IsFake) return LogicServerDataHelper::ServerName(PlayerLogicServerID);
    const auto& servers = PlayerController::Instance().AllLogicServerList();
    return servers.empty() ? std::string() : servers.front().Name();
}

int32_t GroupMemberInfo::CharacterLv() const {
    const auto robot = IsFake ? battle::ConfigData().GetRandomRobotByID(RobotID()) : nullptr;
    return robot ? robot->CharacterLv : PlayerCharacterLv;
}

std::string GroupMemberInfo::Name() const {
    if (!PlayerName.empty()) return PlayerName;
    const auto robot = IsFake ? battle::ConfigData().GetRandomRobotByID(RobotID()) : nullptr;
    return robot ? RobotName(LocalizedStr(robot->Name)) : CharacterDataHelper::GetNameNormalization(UID, PlayerName);
}

std::string GroupMemberInfo::HeadIcon() const {
    return IsFake ? PointsRaceHelper::GetRobotHeadIconUrl(RobotID()) : ItemUtility::GetPlayerPortraitIconURL(HeadID);
}

} // namespace client
