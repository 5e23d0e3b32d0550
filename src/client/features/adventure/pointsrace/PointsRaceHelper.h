// Names and icons of the points race, and the server's group ranks in the terms of the tables.
#pragma once

#include "client/Names.h"
#include "config/enums/GroupClass.h"
#include "config/enums/GroupType.h"

namespace protocol {
enum class GroupRankType : int32_t;
enum class GroupRankClass : int32_t;
} // namespace protocol

namespace client::PointsRaceHelper {

inline constexpr std::string_view UIPackageName = "RaceRoyal";
inline constexpr std::string_view LogTag = "积分赛";

// A rank that the tables don't know becomes the nearest one.
config::GroupType CastToGroupType(protocol::GroupRankType type);
config::GroupClass CastToGroupClass(protocol::GroupRankClass groupClass);
protocol::GroupRankType CastToGroupRankType(config::GroupType type);
protocol::GroupRankClass CastToGroupRankClass(config::GroupClass groupClass);

std::string TypeText(config::GroupType type);
std::string ClassText(config::GroupClass groupClass);

// Addresses of icons, which are in this package or in General. Empty for an unknown id.
std::string GetRankIconUrl(config::GroupType rankType);
// The full-length drawing of the skin that the hero wears.
std::string GetHeroVerticalDrawingIcon(int32_t heroID);
std::string GetHeroVerticalDrawingIconBySkinID(int32_t skinID);
std::string GetRobotHeadIconUrl(int32_t id);

} // namespace client::PointsRaceHelper
