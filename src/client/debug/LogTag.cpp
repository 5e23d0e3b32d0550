/*
 * Holds the table of log tags with their default state and heading, and hands it out as a
 * read-only span. The build fails if two rows carry the same tag text. Current switches aren't
 * kept here: changing a default means editing a row.
 */
#include "client/debug/LogTag.h"

#include <algorithm>

namespace client::LogTag {

namespace {

// The panel pairs its switches with these rows by index and prints a heading whenever the group
// changes. Rows of one group must therefore stay together, or their heading would appear twice.
// Those without a group come first.
constexpr Setting Settings[] = {
    {Device, true, ""},
    {Knapsack, false, ""},
    {HallFlow, false, ""},
    {Shop, true, ""},
    {Test, false, ""},
    {FlyEffect, true, ""},
    {TimeEventController, false, ""},
    {RaceRoyal, true, ""},
    {Racing, true, ""},
    {BossRush, true, ""},
    {IAB, true, ""},
    {ShopDraw, true, ""},
    {DPTaskEvent, true, ""},
    {NotchConfig, false, ""},
    {Switch, true, ""},
    {TopBar, true, ""},
    {UIManager, true, ""},
    {UISound, true, ""},
    {EntryList, false, ""},
    {Quest, true, ""},
    {TriggerGift, true, ""},
    {AutoEject, true, ""},
    {PiggyBank, true, ""},
    {MsgBox, true, ""},
    {MsgWatcher, true, ""},
    {Privilege, true, ""},
    {Activity, true, ""},
    {Weapon, true, ""},
    {ActivitySchedule, true, ""},
    {ElementRegion, true, ""},
    {FeatureUnlock, true, ""},
    {SkillStoneCultivation, true, ""},
    {TimeRecorder, true, ""},
    {GrowthReward, true, ""},
    {GiftPack, true, ""},
    {TokenChangedBattleInside, true, ""},
    {ReqInitData, true, ""},
    {Ads, true, ""},
    {CommodityUnlocker, true, ""},
    {GiftBagAscend, true, ""},
    {Mail, true, ""},
    {Retinue, true, ""},
    {SyncGuide, false, ""},
    {RedPoint, false, ""},
    {BattleInside, false, ""},
    {InfiniteMode, true, ""},
    {BattleBreakPoint, false, ""},
    {Guide, false, ""},
    {BuildInfo, false, ""},
    {Network, true, ""},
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

consteval bool AreTagsUnique() {
    for (const Setting& one : Settings)
        if (std::ranges::count(Settings, one.tag, &Setting::tag) != 1) return false;
    return true;
}
// Only rows of the table are checked, so a constant without a row goes unnoticed.
static_assert(AreTagsUnique());

} // namespace

std::span<const Setting> All() {
    // The span points to a constant array with static lifetime, so callers may keep it.
    return Settings;
}

} // namespace client::LogTag
