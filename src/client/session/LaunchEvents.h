/*
 * Defines the events of the client's start, from the launch through the login to the intro, as
 * constants with a text name. The template arguments are the types that a sender passes and a
 * listener receives, so both must follow when they change. As inline constants they are the same
 * objects in all sources that include them.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>
#include <string>

namespace framework::LaunchEventDef {
inline constexpr Event<> AppLaunch{"LaunchEventDef.AppLaunch"};
inline constexpr Event<> EntryReq{"LaunchEventDef.EntryReq"};
inline constexpr Event<bool, bool, bool> EntryRsp{"LaunchEventDef.EntryRsp"};
inline constexpr Event<> ShowExplainView{"LaunchEventDef.ShowExplainView"};
inline constexpr Event<bool> UpdateResVersionFile{"LaunchEventDef.UpdateResVersionFile"};
inline constexpr Event<bool> UpdatePatchSheet{"LaunchEventDef.UpdatePatchSheet"};
inline constexpr Event<bool> ShowCarrierWarning{"LaunchEventDef.ShowCarrierWarning"};
inline constexpr Event<bool> ResUpdate{"LaunchEventDef.ResUpdate"};
inline constexpr Event<float, bool> ResUpdateProgress{"LaunchEventDef.ResUpdateProgress"};
inline constexpr Event<bool> ResUpdateDone{"LaunchEventDef.ResUpdateDone"};
inline constexpr Event<bool> EntryReqAfterResUpdate{"LaunchEventDef.EntryReqAfterResUpdate"};
inline constexpr Event<bool, bool, bool, bool> EntryRspAfterResUpdate{"LaunchEventDef.EntryRspAfterResUpdate"};
inline constexpr Event<> LoadingStage{"LaunchEventDef.LoadingStage"};
inline constexpr Event<> DataTableInit{"LaunchEventDef.DataTableInit"};
inline constexpr Event<> SDKLoginStage{"LaunchEventDef.SDKLoginStage"};
inline constexpr Event<const std::string&> ChannelUserLogin{"LaunchEventDef.ChannelUserLogin"};
inline constexpr Event<> LoginStage{"LaunchEventDef.LoginStage"};
inline constexpr Event<> LoginUser{"LaunchEventDef.LoginUser"};
inline constexpr Event<const std::string&> LoginUserDone{"LaunchEventDef.LoginUserDone"};
inline constexpr Event<int32_t> LoginPlayer{"LaunchEventDef.LoginPlayer"};
inline constexpr Event<const std::string&> LoginPlayerDone{"LaunchEventDef.LoginPlayerDone"};
inline constexpr Event<> LoadLocalArchive{"LaunchEventDef.LoadLocalArchive"};
// Sent just before a part is first requested, with its position from 1, the total and the name of
// its message. Repeated requests aren't announced. The string is the sender's, so a listener that
// keeps it must copy it.
inline constexpr Event<int32_t, int32_t, const std::string&> InitGameDataReq{"LaunchEventDef.InitGameDataReq"};
// Sent while the replies are handed on, not when they arrive, so it starts after the last request
// is over. Parts without data are counted too.
inline constexpr Event<int32_t, int32_t, const std::string&> InitGameDataRsp{"LaunchEventDef.InitGameDataRsp"};
// Follows the last InitGameDataRsp. A failed Request doesn't send it.
inline constexpr Event<> InitGameDataDone{"LaunchEventDef.InitGameDataDone"};
inline constexpr Event<> PlayIntro{"LaunchEventDef.PlayIntro"};
inline constexpr Event<bool> FinishedIntro{"LaunchEventDef.FinishedIntro"};
} // namespace framework::LaunchEventDef
