// Keys of the stage manager's data, which one stage passes to the next.
#pragma once

#include <string_view>

namespace framework::StageDataKeyDef {

inline constexpr std::string_view LevelID = "StageDataKeyDef.LevelID";
inline constexpr std::string_view PlayMode = "StageDataKeyDef.PlayMode";
inline constexpr std::string_view Mode = "StageDataKeyDef.Mode";
inline constexpr std::string_view FloorIndex = "StageDataKeyDef.FloorIndex";
inline constexpr std::string_view AllFloorNum = "SatgeDataKeyDef.AllFloorNum"; // the misspelling is part of the key
inline constexpr std::string_view IsPassed = "StageDataKeyDef.IsPassed";
inline constexpr std::string_view BeatBalance = "StageDataKeyDef.BeatResult";

} // namespace framework::StageDataKeyDef
