// The tags of GAME_LOG_T, and which of them are logged by default. ARPGLogConfig.h switches them.
#pragma once

#include <span>
#include <string_view>

namespace client::LogTag {

// The text is the tag, not the constant's name. A new constant also needs a row in the Settings
// table of LogTag.cpp, or All doesn't list it. The constants up to WaitingMask have no heading
// there.
inline constexpr std::string_view Device = "设备";
inline constexpr std::string_view Knapsack = "背包";
// The text speaks of settlement, not of a hall, so look for the text when searching a log.
inline constexpr std::string_view HallFlow = "结算流程";
inline constexpr std::string_view Shop = "商城";
inline constexpr std::string_view Test = "测试";
inline constexpr std::string_view FlyEffect = "飞行特效";
inline constexpr std::string_view TimeEventController = "TimeEventController";
inline constexpr std::string_view RaceRoyal = "积分赛";
inline constexpr std::string_view Racing = "悬赏令";
inline constexpr std::string_view BossRush = "斗技场";
inline constexpr std::string_view IAB = "内购";
inline constexpr std::string_view ShopDraw = "抽奖商店";
inline constexpr std::string_view DPTaskEvent = "DP任务";
inline constexpr std::string_view NotchConfig = "适配刘海";
inline constexpr std::string_view Switch = "切换器";
inline constexpr std::string_view TopBar = "顶部栏";
// Inside this namespace the name finds the tag and not the UIManager class. Keep LogTag:: in front
// of tags elsewhere, since importing them all would make such names ambiguous.
inline constexpr std::string_view UIManager = "UIManager";
inline constexpr std::string_view UISound = "UI音效";
inline constexpr std::string_view EntryList = "EntryList";
inline constexpr std::string_view Quest = "任务";
inline constexpr std::string_view TriggerGift = "触发礼包";
inline constexpr std::string_view AutoEject = "自动弹窗";
inline constexpr std::string_view PiggyBank = "存钱罐";
inline constexpr std::string_view MsgBox = "MsgBox";
inline constexpr std::string_view MsgWatcher = "MsgWatcher";
inline constexpr std::string_view Privilege = "特权";
inline constexpr std::string_view Activity = "活动";
inline constexpr std::string_view Weapon = "武器系统";
inline constexpr std::string_view ActivitySchedule = "活动计划表";
inline constexpr std::string_view ElementRegion = "元素副本";
inline constexpr std::string_view FeatureUnlock = "功能解锁";
inline constexpr std::string_view SkillStoneCultivation = "技能石养成";
inline constexpr std::string_view TimeRecorder = "计时器";
inline constexpr std::string_view GrowthReward = "成长奖励";
// This text is also the end of the TriggerGift and GiftBagAscend tags. The uniqueness check
// compares whole texts and allows that, but a plain text search for this one finds the others too.
inline constexpr std::string_view GiftPack = "礼包";
// Separate from TokenChange below: this one is on by default, TokenChange is off.
inline constexpr std::string_view TokenChangedBattleInside = "局内代币变动";
inline constexpr std::string_view ReqInitData = "初始化请求";
inline constexpr std::string_view Ads = "广告";
inline constexpr std::string_view CommodityUnlocker = "商品解锁";
inline constexpr std::string_view GiftBagAscend = "合成礼包";
inline constexpr std::string_view Mail = "邮件";
inline constexpr std::string_view Retinue = "随从功能";
inline constexpr std::string_view SyncGuide = "同步引导";
inline constexpr std::string_view RedPoint = "红点";
inline constexpr std::string_view BattleInside = "局内相关Log";
inline constexpr std::string_view InfiniteMode = "无尽模式";
inline constexpr std::string_view BattleBreakPoint = "战斗存档";
// Also contained in the texts of SyncGuide and FavorableCommented, so a search for it matches
// their lines as well.
inline constexpr std::string_view Guide = "引导";
inline constexpr std::string_view BuildInfo = "构建信息";
inline constexpr std::string_view Network = "网络";
inline constexpr std::string_view ShowSystemRefactor = "ShowSystemRefactor";
inline constexpr std::string_view ShowSysManager = "ShowSysManager";
inline constexpr std::string_view WaitingMask = "遮罩";
// From here to Morph the table uses the heading "功能", features. A tag added among them needs that
// group in its row, next to the others.
inline constexpr std::string_view Gacha = "抽卡功能";
inline constexpr std::string_view Announce = "公告";
inline constexpr std::string_view AfkTreasureTag = "宝物升级";
inline constexpr std::string_view FirstCharge = "首充";
inline constexpr std::string_view PublicRank = "公用排行榜";
inline constexpr std::string_view AFK = "挂机";
inline constexpr std::string_view FavorableCommented = "引导好评";
inline constexpr std::string_view LanguageSettings = "语言设置";
inline constexpr std::string_view Region = "地区";
inline constexpr std::string_view Subscribe = "订阅服务";
inline constexpr std::string_view Morph = "幻化";
// From here to NTextureWatchDog the heading is "程序", programming, and the tags are off by default.
inline constexpr std::string_view Profiler = "性能分析";
inline constexpr std::string_view GameEvent = "GameEvent";
inline constexpr std::string_view TokenChange = "TokenChange";
inline constexpr std::string_view FodderChange = "FodderChange";
// The text is shorter than the name, and differs from IAB, which is a tag of its own with its own
// switch.
inline constexpr std::string_view PurchaseInside = "Purchase";
inline constexpr std::string_view RacingScore = "得分";
inline constexpr std::string_view BattleConnection = "战斗直连";
inline constexpr std::string_view CheckFGUIPackage = "检测FGUI包依赖";
inline constexpr std::string_view NTextureWatchDog = "NTexture托管池";
// From here to the end the heading is "SDK". All but the last two are on by default.
inline constexpr std::string_view Conv = "转化事件";
inline constexpr std::string_view Attribution = "Attribution";
inline constexpr std::string_view Analytics = "Analytics";
// Meant for tracking events, as the text says; it isn't a general tag for debug output.
inline constexpr std::string_view Debug = "Debug事件打点";
inline constexpr std::string_view EventTrackOutside = "局外打点";
inline constexpr std::string_view EventTrackInside = "局内打点";
inline constexpr std::string_view SDKEvent = "SDKEvent";
inline constexpr std::string_view PlatformUtil = "平台管理";

// An aggregate, so the order of the fields is the order of the values in the table. Both views
// refer to literals and own nothing.
struct Setting {
    std::string_view tag;
    bool isOn;              // by default
    std::string_view group; // the heading under which the developers' panel lists it; empty for most
};
// The order is part of the contract, because the panel uses one index for this span and for the
// switches in ARPGLogConfig. The span gives the defaults, which don't follow later switching.
std::span<const Setting> All();

} // namespace client::LogTag
