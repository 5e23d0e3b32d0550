// Types that the battle core's events pass to the client.
#pragma once

#include "base/Enum.h"
#include "battle/Names.h"
#include "battle/config/SkillTypes.h"
#include "config/enums/ElementType.h"

namespace battle {

// Dead is raised when a fallen player's hero has been replaced by another one through the
// SwitchHero input.
enum class HeroHandOffType : int32_t { Dead, Relay, RacingTrophyRelayEnterRoom, RacingTrophyRelay };
BASE_ENUM(HeroHandOffType, Dead, Relay, RacingTrophyRelayEnterRoom, RacingTrophyRelay)

enum class RogueEventStage : int32_t {
    // The numbers follow the order, from KeeperAppear as 0 to EventFinished as 6, so a value
    // inserted in between renumbers those after it.
    KeeperAppear,
    ApproachedKeeper,
    Selected,
    Regenerated,
    SetParam,
    PurchasingFinished,
    EventFinished
};
BASE_ENUM(RogueEventStage, KeeperAppear, ApproachedKeeper, Selected, Regenerated, SetParam, PurchasingFinished,
          EventFinished)

enum class RacingEvent : int32_t { BeginTimer, CountdownHalfPassed, CountdownRemainsTen, Blink, EndTimer };
BASE_ENUM(RacingEvent, BeginTimer, CountdownHalfPassed, CountdownRemainsTen, Blink, EndTimer)

enum class RoomChallengeEvent : int32_t {
    // Some names also occur in RacingEvent but with other numbers: BeginTimer is 0 there and 2
    // here. The two must not be cast into each other.
    ChallengeStart,
    UpdateTimer,
    BeginTimer,
    CountdownHalfPassed,
    CountdownRemainsTen,
    EndTimer,
    ChallengeEnd
};
BASE_ENUM(RoomChallengeEvent, ChallengeStart, UpdateTimer, BeginTimer, CountdownHalfPassed, CountdownRemainsTen,
          EndTimer, ChallengeEnd)

enum class SettingsField : int32_t { ControlMode };
BASE_ENUM(SettingsField, ControlMode)

enum class BeatOccasion : int32_t { Early, Perfect, Delay };
BASE_ENUM(BeatOccasion, Early, Perfect, Delay)

enum class BeatFeedbackType : int32_t { None, GetScore, ValidCmdButNoScore };
BASE_ENUM(BeatFeedbackType, None, GetScore, ValidCmdButNoScore)

// Forget means that the player gives up.
enum class ReviveType : int32_t { Revive, Forget };
// The handler of inputs accepts a number as a ReviveType only if IsNamed does, so a new value has
// to be listed here as well.
BASE_ENUM(ReviveType, Revive, Forget)

// The source of damage or of an effect.
enum class SourceType : int32_t { None, Buff, Effect, Attack, Smash, Special, Dodge, Shield, Amulet };
BASE_ENUM(SourceType, None, Buff, Effect, Attack, Smash, Special, Dodge, Shield, Amulet)

struct SourceInfo {
    SourceType sourceType = SourceType::None;
    int32_t sourceCfgID = 0;
    // Starts as the enum's zero value, whichever name that has.
    ElementType elementType{};
    SkillType rootSkillType = SkillType::None;
};

struct KillInfo {
    // Both pointers are borrowed: the record neither owns the creatures nor keeps them alive, so
    // don't store it beyond their lifetime.
    ICreatureInfo* killedMonster = nullptr;
    ICreatureInfo* killer = nullptr; // may be null
    SourceInfo sourceInfo;
    bool crit = false;
    bool backstab = false;
    bool fullLifeKilled = false;
    bool hasElectricDamage = false;
};

} // namespace battle
