#include "client/debug/LogTag.h"

#include <algorithm>

namespace client::LogTag {

namespace {

struct LogSetting {
    std::string_view tag;
    bool isOn;
    std::string_view group;
};

constexpr LogSetting Settings[] = {
    {Knapsack, false, ""},
    {HallFlow, false, ""},
    {Test, false, ""},
    {TimeEventController, false, ""},
    {NotchConfig, false, ""},
    {EntryList, false, ""},
    {SyncGuide, false, ""},
    {RedPoint, false, ""},
    {BattleInside, false, ""},
    {BattleBreakPoint, false, ""},
    {Guide, false, ""},
    {BuildInfo, false, ""},
    {ShowSystemRefactor, false, ""},
    {ShowSysManager, false, ""},
    {WaitingMask, false, ""},
    {Gacha, false, "功能"},
    {Announce, false, "功能"},
    {AfkTreasureTag, true, "功能"},
    {FirstCharge, true, "功能"},
    {PublicRank, false, "功能"},
    {AFK, false, "功能"},
    {FavorableCommented, false, "功能"},
    {LanguageSettings, true, "功能"},
    {Region, true, "功能"},
    {Subscribe, true, "功能"},
    {Morph, true, "功能"},
    {Profiler, false, "程序"},
    {GameEvent, false, "程序"},
    {TokenChange, false, "程序"},
    {FodderChange, false, "程序"},
    {PurchaseInside, false, "程序"},
    {RacingScore, false, "程序"},
    {BattleConnection, false, "程序"},
    {CheckFGUIPackage, false, "程序"},
    {NTextureWatchDog, false, "程序"},
    {Conv, true, "SDK"},
    {Attribution, true, "SDK"},
    {Analytics, true, "SDK"},
    {Debug, true, "SDK"},
    {EventTrackOutside, true, "SDK"},
    {EventTrackInside, true, "SDK"},
    {SDKEvent, false, "SDK"},
    {PlatformUtil, false, "SDK"},
};

const LogSetting* Find(std::string_view tag) {
    const LogSetting* found = std::ranges::find(Settings, tag, &LogSetting::tag);
    return found == std::end(Settings) ? nullptr : found;
}

} // namespace

bool IsOnByDefault(std::string_view tag) {
    const LogSetting* setting = Find(tag);
    return !setting || setting->isOn;
}

std::string_view GroupOf(std::string_view tag) {
    const LogSetting* setting = Find(tag);
    return setting ? setting->group : "";
}

} // namespace client::LogTag
