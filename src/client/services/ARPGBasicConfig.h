// How the game feels: joystick, camera, hits, sounds, drops, pauses between windows, and the switches of features.
// Designers change it in data/assets/Res/Configs/ARPGBasicConfig.asset.
//
//   const float seconds = ARPGBasicConfig::Instance().DeathBackHallDelay;
//
// Battles copy their part of it when they start (ApplySettings).
#pragma once

#include "base/TypeInfo.h"
#include "platform/math/Vector2.h"
#include "platform/math/Vector3.h"
#include "platform/tween/Curve.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace client {

// Four plain floats, used below for colours.
struct Vector4 {
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 0;
    // Lists the members for the record description, so a member added above has to be named here
    // too.
    BASE_RECORD(Vector4, x, y, z, w)
};

// A nested record: its own members are listed here, while the config's field list names only the
// whole.
struct VignetteData {
    Vector4 Color;
    float CenterY = 0;
    float Intensity = 0;
    float Smoothness = 0;
    bool Rounded = false;
    BASE_RECORD(VignetteData, Color, CenterY, Intensity, Smoothness, Rounded)
};

// Read and described as one value of the config, like VignetteData.
struct WrapperModelZPos {
    float DefaultModelZStartPos = 0;
    float ZLayerAdd = 0;
    BASE_RECORD(WrapperModelZPos, DefaultModelZStartPos, ZLayerAdd)
};

// Optional features, as flags.
enum class WeakFunc : int32_t { None = 0, Friend = 2, Chat = 4, All = 6 };
// The names that WeakFuncIsEnable can parse from text. Each feature has a bit of its own, and All
// is their sum, 2 + 4 = 6, so a new feature needs a free bit, a place in this list and its bit in
// All.
BASE_ENUM(WeakFunc, None, Friend, Chat, All)

class ARPGBasicConfig {
public:
    // Movement and joystick.
    float MoveSpeed = 0;
    // The values given here are what the game runs with when the file can't be read. A number that
    // starts at 0 has no other fallback.
    float JoystickRadius = 180;
    float JoystickDeadZone = 5;
    platform::Curve MoveBlendCurve;
    float SlideDistanceThreshold = 200;
    float SlideMaxSpan = 0.1f;
    float ClickMaxDistance = 10;
    bool JoystickUnfollowFinger = false;
    float ShieldPressThreshold = 0.1f;
    // A float here, but ApplySettings turns it into the engine's fixed-point number.
    float MoveCollisionInterval = 0.1f;
    int32_t SyncInputFrame = 15;
    platform::Vector3 AutoCombatSpeed;

    // Camera.
    float CameraFollowingSpeed = 0;
    platform::Vector3 CameraPosOffset;
    platform::Vector3 CameraAngleOffset;
    platform::Vector2 CameraFollowingFactor;
    float CameraFOV = 0;
    float BlurSize = 0;

    // Hits, levitation and bullet time.
    float HurtHighLightTime = 0;
    // Copied to the engine by ApplySettings, so a later change needs another call.
    float HitEffectOffset = 0;
    platform::Curve HurtHighLightCurve;
    platform::Curve AccumulateHighLightCurve;
    platform::Curve BossDeadHighLightCurve;
    float HPOffSet = 0;
    float EffectWarningLineHeight = 0;
    // Reaches the engine under another name, GlobalLevitateHeight.
    float LevitateHeight = 1;
    float LevitateADTime = 0;
    float OffSet = 0;
    platform::Curve BulletTimeCurve;
    float BulletTimeLength = 0;
    platform::Vector3 DamageRate;
    Vector4 FresnelColor;
    float FresnelIntensity = 0;
    // The type is written with its namespace because the member has the same name, which would
    // otherwise change its meaning within the class.
    client::VignetteData VignetteData;

    // Damage numbers.
    float DmNumRange = 0;
    platform::Curve DmNumMoveCurve;
    float DmNumHeightScale = 0;
    float DmNumMoveTime = 0;

    // Sound.
    float MusicVolume = 0;
    float SoundVolume = 0;
    float FootStepSoundPitchRange = 0;
    float DefaultDeathSoundPitchRange = 0;
    // Of the three pitch ranges, the one that ApplySettings hands to the engine.
    float SkillSoundPitchRange = 0.2f;
    float TDSoundMaxDistance = 0;
    platform::Curve SoundDistanceCurve;
    // AudioChecker has limits named like this and the next field. There a repeat counts against
    // the maximum only while less than the ratio times the clip's length has passed.
    int32_t MaxRepeatTimes = 0;
    float MinRepeatTimeRatio = 0;
    float MaxKeepPlayedChannelCount = 0;
    float EachTimeClearPlayedChannelDataCount = 0;

    // Death.
    platform::Curve DeathCurve;
    float DeathTime = 0;
    float DeathCameraDistance = 0;
    float DeathCameraTime = 0;
    float DeathBackHallDelay = 5;

    // Drops, gates and reward boxes.
    platform::Vector2 DropProcessingHeightAndGravity;
    float DropGatheringSpeed = 0;
    float DropCoinGatheringSpeed = 0;
    float DropMinGatheringDelay = 0;
    float DropMaxFlyingTime = 0;
    // Ordinary and boss gates have separate delays, 1 and 3 by default, and ApplySettings copies
    // both.
    float GateDelayTime = 1;
    float BossGateDelayTime = 3;
    float DropTitleHeight = 0;
    // The scales are six separate fields and not an array, so code that picks one by number has to
    // map the number to a field. The same holds for the shop's six below.
    float PopupBoxScale_1 = 0;
    float PopupBoxScale_2 = 0;
    float PopupBoxScale_3 = 0;
    float PopupBoxScale_4 = 0;
    float PopupBoxScale_5 = 0;
    float PopupBoxScale_6 = 0;
    float ShopBoxScale_1 = 0;
    float ShopBoxScale_2 = 0;
    float ShopBoxScale_3 = 0;
    float ShopBoxScale_4 = 0;
    float ShopBoxScale_5 = 0;
    float ShopBoxScale_6 = 0;
    float RewardsBoxJumpHeight = 0;
    float RewardsBoxJumpUpDuration = 0;
    float RewardsBoxJumpDownDuration = 0;
    float FirstRewardsDelayDuration = 0;
    float CardEffectShowDelay = 0;
    float LastRewardsHideDelay = 0;
    float BoxPose02Duration = 0;
    float GeneralRewardsBoxScale = 0;
    float CommodityModelScale = 0;
    float BattleInsideBoxScale = 0;
    float GachaShowResultTime = 0;

    // UI.
    int32_t ChatMsgMaxWidth = 0;
    int32_t ChatRefreshPlayerInfoInterval = 0;
    float TypingEffectInterval = 0;
    float ShowOptionDelay = 0;
    float AnnounceRequestInterval = 0;
    int32_t GlobalForceAnnounceBeginWaitSec = 0;
    int32_t GlobalForceAnnounceEndWaitSec = 0;
    float GlobalForceAnnounceRollSpeed = 0;
    int32_t MainUIShowMaxQuestCount = 0;
    float IntoHeroUpgradeProgressBarDuration = 0;
    float AdventureLvViewExpBarDuration = 0;
    int32_t UIReleaseCD = 0;
    // Qualified for the same reason as VignetteData.
    client::WrapperModelZPos WrapperModelZPos;
    float ForceAnnouncerOffset = 0;
    float UpgradeEffectDuration = 0;
    float ForceAnnouncerAnimationTime = 0;
    platform::Curve RankingChangeAnimationCurve;
    float RankingChangeAnimationTime = 0;
    float RankingChangeAnimationTimeDecayRatio = 0;
    bool DefaultLanguageFollowSystem = false;
    float TurntableSpeedScale = 0;
    int32_t WeaponChangeViewWeaponModelOffset = 0;
    int32_t WeaponRefineDetailViewBasicAnimationTime = 0;
    float WeaponRefineDetailViewBasicAnimationTimeDecayRatio = 0;
    float BubbleTopOffset = 0;
    float BubbleFootOffset = 0;
    // Off by default, as is the contact switch below, so both need the file to turn them on.
    bool EnableExplainView = false;
    bool EnableContactWithUs = false;
    std::string WestUsMail;

    // Diagnostics and network errors.
    bool LogProfilerVerbose = false;
    bool EnableRestartTipsWhenErrorCode = false;
    // This list and the next start empty, so without the file no error code is in either.
    std::vector<int32_t> ErrorCodeCheckMsg;
    std::vector<int32_t> IgnoreErrorCheckCodes;

    // Record upload.
    int32_t MaxUploadCountPerItem = 300;
    int32_t MaxUploadCountPerRound = 5;
    int32_t UploadInterval = 3;
    int32_t FailReUploadInterval = 3600;
    int32_t CheckFailReUploadInterval = 30;

    // Feature switches.
    WeakFunc WeakFuncEnabled = WeakFunc::None;
    bool EnableMultiFight = false;

    // Read on first use. If the file is missing, logs an error and uses the defaults above.
    static ARPGBasicConfig& Instance();
    // The next use reads the file again.
    static void Release();

    // Leaves this object unchanged and writes to the engine's shared settings, so it has to run
    // again after a change that the engine should see.
    void ApplySettings() const;

    // Takes a name, several names separated by commas, or a number.
    bool WeakFuncIsEnable(std::string_view funcName) const;
    // Any of them.
    bool WeakFuncIsEnable(WeakFunc func) const;
    // Changes only the object in memory. After Release() the switches come from the file again.
    void EnableWeakFunc(WeakFunc func);

    // Goes with the field list in the .cpp, where the large class is described, while the small
    // records above list their members in place.
    static std::span<const base::FieldInfo> DescribeFields();
};

} // namespace client
