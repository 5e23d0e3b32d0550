/*
 * Holds the single config object, made by the first Instance() and destroyed by Release(). A
 * failed load ends in an object with default values, so callers needn't handle the failure.
 * ApplySettings copies some of the values to the engine, and the WeakFunc methods test and set
 * bits in WeakFuncEnabled.
 */
#include "client/services/ARPGBasicConfig.h"

#include "base/EngineLog.h"
#include "client/Names.h"
#include "engine/shell/Settings.h"
#include "framework/common/PathUtils.h"
#include "framework/resource/ResLoaderManager.h"
#include "platform/math/VectorFields.h"

#include <optional>

namespace client {

namespace {

// Empty until the first use. A reference from Instance() refers to the object in here, so it must
// not be kept across Release().
std::optional<ARPGBasicConfig> loaded;

} // namespace

// Each name must match a member of the class. A field added to the header has to be added here
// too, or it isn't among the described fields.
BASE_RECORD_FIELDS(ARPGBasicConfig, MoveSpeed, JoystickRadius, JoystickDeadZone, MoveBlendCurve, SlideDistanceThreshold,
                   SlideMaxSpan, ClickMaxDistance, JoystickUnfollowFinger, ShieldPressThreshold, MoveCollisionInterval,
                   SyncInputFrame, AutoCombatSpeed, CameraFollowingSpeed, CameraPosOffset, CameraAngleOffset,
                   CameraFollowingFactor, CameraFOV, BlurSize, HurtHighLightTime, HitEffectOffset, HurtHighLightCurve,
                   AccumulateHighLightCurve, BossDeadHighLightCurve, HPOffSet, EffectWarningLineHeight, LevitateHeight,
                   LevitateADTime, OffSet, BulletTimeCurve, BulletTimeLength, DamageRate, FresnelColor,
                   FresnelIntensity, VignetteData, DmNumRange, DmNumMoveCurve, DmNumHeightScale, DmNumMoveTime,
                   MusicVolume, SoundVolume, FootStepSoundPitchRange, DefaultDeathSoundPitchRange, SkillSoundPitchRange,
                   TDSoundMaxDistance, SoundDistanceCurve, MaxRepeatTimes, MinRepeatTimeRatio,
                   MaxKeepPlayedChannelCount, EachTimeClearPlayedChannelDataCount, DeathCurve, DeathTime,
                   DeathCameraDistance, DeathCameraTime, DeathBackHallDelay, DropProcessingHeightAndGravity,
                   DropGatheringSpeed, DropCoinGatheringSpeed, DropMinGatheringDelay, DropMaxFlyingTime, GateDelayTime,
                   BossGateDelayTime, DropTitleHeight, PopupBoxScale_1, PopupBoxScale_2, PopupBoxScale_3,
                   PopupBoxScale_4, PopupBoxScale_5, PopupBoxScale_6, ShopBoxScale_1, ShopBoxScale_2, ShopBoxScale_3,
                   ShopBoxScale_4, ShopBoxScale_5, ShopBoxScale_6, RewardsBoxJumpHeight, RewardsBoxJumpUpDuration,
                   RewardsBoxJumpDownDuration, FirstRewardsDelayDuration, CardEffectShowDelay, LastRewardsHideDelay,
                   BoxPose02Duration, GeneralRewardsBoxScale, CommodityModelScale, BattleInsideBoxScale,
                   GachaShowResultTime, ChatMsgMaxWidth, ChatRefreshPlayerInfoInterval, TypingEffectInterval,
                   ShowOptionDelay, AnnounceRequestInterval, GlobalForceAnnounceBeginWaitSec,
                   GlobalForceAnnounceEndWaitSec, GlobalForceAnnounceRollSpeed, MainUIShowMaxQuestCount,
                   IntoHeroUpgradeProgressBarDuration, AdventureLvViewExpBarDuration, UIReleaseCD, WrapperModelZPos,
                   ForceAnnouncerOffset, UpgradeEffectDuration, ForceAnnouncerAnimationTime,
                   RankingChangeAnimationCurve, RankingChangeAnimationTime, RankingChangeAnimationTimeDecayRatio,
                   DefaultLanguageFollowSystem, TurntableSpeedScale, WeaponChangeViewWeaponModelOffset,
                   WeaponRefineDetailViewBasicAnimationTime, WeaponRefineDetailViewBasicAnimationTimeDecayRatio,
                   BubbleTopOffset, BubbleFootOffset, EnableExplainView, EnableContactWithUs, WestUsMail,
                   LogProfilerVerbose, EnableRestartTipsWhenErrorCode, ErrorCodeCheckMsg, IgnoreErrorCheckCodes,
                   MaxUploadCountPerItem, MaxUploadCountPerRound, UploadInterval, FailReUploadInterval,
                   CheckFailReUploadInterval, WeakFuncEnabled, EnableMultiFight)

ARPGBasicConfig& ARPGBasicConfig::Instance() {
    if (loaded) return *loaded;
    try {
        loaded = ResLoaderManager::Instance().LoadConfigSync<ARPGBasicConfig>("ARPGBasicConfig");
        // An empty result is reported here and an exception in the handler below. Both leave
        // `loaded` empty, since a throwing load never reaches the assignment.
        if (!loaded) EngineLog::Error("ARPGBasicConfig is missing: the game runs with its defaults.");
    } catch (const std::exception& error) {
        EngineLog::Error("ARPGBasicConfig can't be read: " + std::string(error.what()));
    }
    // The defaults are kept like a loaded config, so the load isn't tried and logged again on each
    // call, only after Release().
    if (!loaded) loaded.emplace();
    return *loaded;
}

void ARPGBasicConfig::Release() {
    loaded.reset();
}

// The engine gets copies. A value changed here afterwards has no effect there until this is called
// again.
void ARPGBasicConfig::ApplySettings() const {
    engine::Settings& settings = engine::Settings::Instance();
    settings.HitEffectOffset = HitEffectOffset;
    // The slash at the end stays in the string, so a file name can be appended to it directly.
    settings.InputRecordSavePath = (PathUtils::PersistentPath() / "fight_log/").string();
    settings.SkillSoundPitchRange = SkillSoundPitchRange;
    settings.GateDelayTime = GateDelayTime;
    settings.BossGateDelayTime = BossGateDelayTime;
    settings.GlobalLevitateHeight = LevitateHeight;
    // The raw value counts in steps of 1/2^32, so the factor is 2^32. The default 0.1f becomes
    // 429496736. The product is formed in double because a float has too few digits for it, and
    // the cast cuts off any fraction.
    settings.MoveCollisionInterval =
        FP::FromRaw(static_cast<int64_t>(static_cast<double>(MoveCollisionInterval) * 4294967296.0));
}

bool ARPGBasicConfig::WeakFuncIsEnable(std::string_view funcName) const {
    int32_t flags = 0;
    // Collects the bits of all names. For "Friend, Chat" the first round takes "Friend" and adds
    // 2, the second trims " Chat" and adds 4, and the query is made with 6.
    for (std::string_view rest = funcName;;) {
        // With no comma left, find returns npos, and min turns it into the length, so the last
        // name is cut like the others.
        const size_t comma = std::min(rest.find(','), rest.size());
        std::string_view name = rest.substr(0, comma);
        while (name.starts_with(' ')) name.remove_prefix(1);
        while (name.ends_with(' ')) name.remove_suffix(1);
        const auto func = ParseEnum<WeakFunc>(name);
        // One unknown name makes the whole answer false, even if a name before it is enabled.
        if (!func) {
            EngineLog::Error("未处理功能名称: " + std::string(funcName));
            return false;
        }
        flags |= static_cast<int32_t>(*func);
        // Must stand before remove_prefix, which would otherwise cut one character more than there
        // is.
        if (comma == rest.size()) break;
        rest.remove_prefix(comma + 1);
    }
    return WeakFuncIsEnable(static_cast<WeakFunc>(flags));
}

bool ARPGBasicConfig::WeakFuncIsEnable(WeakFunc func) const {
    // One common bit is enough: asking for Friend and Chat (6) with only Chat (4) enabled gives 4,
    // so true. None has no bits and gives false.
    return (static_cast<int32_t>(func) & static_cast<int32_t>(WeakFuncEnabled)) != 0;
}

void ARPGBasicConfig::EnableWeakFunc(WeakFunc func) {
    // Adds bits and keeps those already set: Chat (4) added to Friend (2) gives 6.
    WeakFuncEnabled = static_cast<WeakFunc>(static_cast<int32_t>(WeakFuncEnabled) | static_cast<int32_t>(func));
}

} // namespace client
