// The sections of the archives. Keep a player's entries in these: only they are emptied when the player of an account
// was registered anew.
#pragma once

#include <string_view>

namespace client::ArchiveTableName {

inline constexpr std::string_view PlayerData = "PlayerData";
// The text is the table's name in the file; the constant's own spelling never reaches it. Changing
// the text would start an empty table and leave the stored entries in the old one.
inline constexpr std::string_view AdventrueModel = "AdventureModel";
inline constexpr std::string_view WeaponModel = "WeaponModel";
inline constexpr std::string_view RegionModel = "RegionModel";
inline constexpr std::string_view AnnounceModel = "AnnounceModel";
inline constexpr std::string_view GameSetting = "GameSetting";
// EventTrackData uses a section of this name in the client archive; emptying the sections below
// affects only the player's.
inline constexpr std::string_view SDK_Event_Tracker = "sdk_event_tracker";
inline constexpr std::string_view Knapsack = "Knapsack";
inline constexpr std::string_view PointsRaceModel = "PointsRaceModel";
inline constexpr std::string_view SignActivity = "SignActivityModel";
inline constexpr std::string_view ChallengeActivity = "ChallengeActivity";
inline constexpr std::string_view DrawActivity = "DrawActivity";
inline constexpr std::string_view ScheduleDrawActivity = "ScheduleDrawActivity";
inline constexpr std::string_view FestivalActivity = "FestivalActivity";
inline constexpr std::string_view FestivalShop = "FestivalShop";
inline constexpr std::string_view SkillStoneModel = "SkillStoneModel";
inline constexpr std::string_view AfkModel = "AfkModel";
inline constexpr std::string_view TokenModel = "TokenModel";
inline constexpr std::string_view FriendsModel = "FriendsModel";
inline constexpr std::string_view BreakPointModel = "BreakPointModel";
inline constexpr std::string_view PublicRank = "PublicRank";
inline constexpr std::string_view CatchMonster = "CatchMonster";

// PlayerLoader::ClearDataBase walks this list and skips sections whose table doesn't exist yet. A
// section that is declared above but not added here would keep the earlier player's entries. The
// order has no effect. Each name may hold only letters, digits and underscores, or SqlManagerBase
// refuses it.
inline constexpr std::string_view All[] = {
    PlayerData,           AdventrueModel,   WeaponModel,     RegionModel,     AnnounceModel,     GameSetting,
    SDK_Event_Tracker,    Knapsack,         PointsRaceModel, SignActivity,    ChallengeActivity, DrawActivity,
    ScheduleDrawActivity, FestivalActivity, FestivalShop,    SkillStoneModel, AfkModel,          TokenModel,
    FriendsModel,         BreakPointModel,  PublicRank,      CatchMonster};

} // namespace client::ArchiveTableName
