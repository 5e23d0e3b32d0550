// The timed actions of skills, effects and displays.
#pragma once

#include "base/Enum.h"
#include "base/Object.h"
#include "battle/Names.h"
#include "engine/shell/MovingData.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace battle {

enum class TriggerType : int32_t {
    None = 0,
    PlayEffect = 1,
    BeginDamageDetection = 2,
    EndDamageDetection = 3,
    ColliderPose = 4,
    Skill = 5,
    EndStiff = 6,
    BeginAvoid = 7,
    EndAvoid = 8,
    BeginOtherSkillInput = 9,
    EndOtherSkillInput = 10,
    RotateOwenr = 11,
    ShowWeapon = 12,
    HideWeapon = 13,
    BeginMoving = 14,
    EndMoving = 15,
    PlaySound = 16,
    BeginAccumulation = 17,
    EndAccumulation = 18,
    Shake = 19,
    BuffSelf = 20,
    Node = 21,
    RemoveBuffSelf = 22,
    BulletTime = 23,
    AllClear = 100
};
BASE_ENUM(TriggerType, None, PlayEffect, BeginDamageDetection, EndDamageDetection, ColliderPose, Skill, EndStiff,
          BeginAvoid, EndAvoid, BeginOtherSkillInput, EndOtherSkillInput, RotateOwenr, ShowWeapon, HideWeapon,
          BeginMoving, EndMoving, PlaySound, BeginAccumulation, EndAccumulation, Shake, BuffSelf, Node, RemoveBuffSelf,
          BulletTime, AllClear)

struct Trigger {
    TriggerType type = TriggerType::None;
    std::string param; // JSON, by type
    static std::span<const FieldInfo> DescribeFields();
};

// A time with a trigger, or a begin and an end with one trigger each. A begin time of -1 to -4 stands for an event: the
// end, a hit, a block, a broken shield.
struct FrameData {
    std::vector<float> times;
    std::vector<Trigger> triggers;
    // The steps of a merged movement (ConfigManager).
    std::vector<MovingData> moving;

    float BeginTime() const { return times.empty() ? 0 : times[0]; }
    float EndTime() const { return times.size() < 2 ? 0 : times[1]; }
    void SetEndTime(float time);
    Maybe<const Trigger> BeginTrigger() const { return triggers.empty() ? nullptr : &triggers[0]; }
    Maybe<const Trigger> EndTrigger() const { return triggers.size() < 2 ? nullptr : &triggers[1]; }
    bool IsPair() const { return EndTime() > 0; }

    static std::string GetFrameName(int32_t type, int32_t characterId, int32_t dataID, int32_t displayID,
                                    int32_t frameIndex, int32_t triggerIndex);

    static std::span<const FieldInfo> DescribeFields();
};
std::string ToText(const FrameData& frame);

} // namespace battle
