// Enumerations that the battle core passes to the presentation.
#pragma once

#include "base/Enum.h"
#include "battle/Names.h"

namespace battle {

enum class SparkType : int32_t { Skill, Buff };
BASE_ENUM(SparkType, Skill, Buff)

enum class TipsType : int32_t { Shield, Miss, TakeShield, BrokenShield };
BASE_ENUM(TipsType, Shield, Miss, TakeShield, BrokenShield)

enum class GeometryShape : int32_t { Cube, Circle };
BASE_ENUM(GeometryShape, Cube, Circle)

enum class BossComeStyle : int32_t { None, BossWarning_00, BossWarning_01, BossWarning_02, BossWarning_03 };
BASE_ENUM(BossComeStyle, None, BossWarning_00, BossWarning_01, BossWarning_02, BossWarning_03)

enum class InputType : int32_t { Drag, Click, Slide };
BASE_ENUM(InputType, Drag, Click, Slide)

enum class CameraStatus : int32_t { Normal, ZoomIn, Pause };
BASE_ENUM(CameraStatus, Normal, ZoomIn, Pause)

enum class PortalState : int32_t { NotOpened, Open, Close, Inactive };
BASE_ENUM(PortalState, NotOpened, Open, Close, Inactive)

// The point of a character to which an effect is attached.
enum class CharacterLocalPos : int32_t { Bottom, Middle, Top, LeftHand, RightHand, Head, Chest, Special, Shoulder };
BASE_ENUM(CharacterLocalPos, Bottom, Middle, Top, LeftHand, RightHand, Head, Chest, Special, Shoulder)

enum class HighLightType : int32_t { Hurt, Accumulate, Avoid, BossDead };
BASE_ENUM(HighLightType, Hurt, Accumulate, Avoid, BossDead)

// How the after-images of a character are spaced.
enum class GhostShadowType : int32_t { None, Time, Distance };
BASE_ENUM(GhostShadowType, None, Time, Distance)

enum class CoverOutlineColor : int32_t { None, Red, Yellow };
BASE_ENUM(CoverOutlineColor, None, Red, Yellow)

enum class BuffProgressBarType : int32_t { None, Bullet, UserRescue, RightBar, Shield };
BASE_ENUM(BuffProgressBarType, None, Bullet, UserRescue, RightBar, Shield)

enum class UIType : int32_t {
    GuidePopup_0,
    GuidePopup_1,
    GuidePopup_2,
    Black,
    StoryTitle,
    StoryOpen_0,
    StoryClose_0,
    StoryOpen_1,
    StoryClose_1,
    GuideTips_Top,
    GuideTips_Mid
};
BASE_ENUM(UIType, GuidePopup_0, GuidePopup_1, GuidePopup_2, Black, StoryTitle, StoryOpen_0, StoryClose_0, StoryOpen_1,
          StoryClose_1, GuideTips_Top, GuideTips_Mid)

enum class ActorDialogUI : int32_t { Talk_Normal, Talk_Sharp, Face, Symbol };
BASE_ENUM(ActorDialogUI, Talk_Normal, Talk_Sharp, Face, Symbol)

// A hero comes to the rescue, is forced back into the fight, enters for the finale, leaves it, or saves it.
enum class TrophySwitchType : int32_t { 救场, 被迫回场, 压轴上场, 压轴下场, 压轴补救 };
BASE_ENUM(TrophySwitchType, 救场, 被迫回场, 压轴上场, 压轴下场, 压轴补救)

} // namespace battle
