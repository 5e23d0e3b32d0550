// The parameters of frame triggers: a record for each trigger type, parsed from JSON.
//
//   const auto& param = TriggerParam::Unpack<TriggerParam::ShakeCls>(trigger.param);
//
// Each text is parsed once, and all callers share the record. Types that aren't listed here have no parameters.
#pragma once

#include "base/Context.h"
#include "base/TypeInfo.h"
#include "battle/config/Points.h"
#include "battle/config/SkillTypes.h"
#include "battle/shell/ShowTypes.h"
#include "engine/shell/LayerDef.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace battle {

enum class TriggerType : int32_t;

// The space in which an effect is positioned.
enum class Space : int32_t { GlobalSpace, OwnerSpace, TargetSpace };
BASE_ENUM(Space, GlobalSpace, OwnerSpace, TargetSpace)
enum class FollowManner : int32_t { None, Position, PositionAndRotationY, PositionAndRotation };
BASE_ENUM(FollowManner, None, Position, PositionAndRotationY, PositionAndRotation)

enum class ColliderShape : int32_t { Cube, Fan, Cube_Cutable, Point };
BASE_ENUM(ColliderShape, Cube, Fan, Cube_Cutable, Point)

enum class SubEffectType : int32_t { Skill, Effect, Summon };
BASE_ENUM(SubEffectType, Skill, Effect, Summon)

// Temporary effects that a spark can enable.
enum class AccumulationType : int32_t {
    Sparkle,
    Line,
    Outline,
    Avoid,
    Invisibility,
    TimeGhostShadow,
    DistanceGhostShadow,
    Frozen
};
BASE_ENUM(AccumulationType, Sparkle, Line, Outline, Avoid, Invisibility, TimeGhostShadow, DistanceGhostShadow, Frozen)

enum class NodePlay : int32_t { Show, Hide, PlayAnim };
BASE_ENUM(NodePlay, Show, Hide, PlayAnim)

struct PlayEffectCls {
    battle::Space space = Space::OwnerSpace;
    CharacterLocalPos local{}; // attachment point on the creature
    std::string name;
    Point3DF position;
    float rotation = 0; // degrees
    float scale = 0;
    float duration = 4; // seconds
    FollowManner followManner{};
    bool destroyWhenEntityLeaving = false;
    bool applyCreatureScale = false;
    bool addOwnerPositionToGlobalSpace = false;

    BASE_RECORD(PlayEffectCls, space, local, name, position, rotation, scale, duration, followManner,
                destroyWhenEntityLeaving, applyCreatureScale, addOwnerPositionToGlobalSpace)
};

namespace TriggerParam {

using battle::PlayEffectCls;

struct PlaySoundCls {
    std::string name;
    BASE_RECORD(PlaySoundCls, name)
};

struct ColliderPoseCls {
    ColliderShape shape{};
    float size_x = 0;
    float size_y = 0;
    float size_z = 0;
    float offset_x = 0;
    float offset_y = 0;
    float offset_z = 0;

    Point3DF Size() const { return {size_x, size_y, size_z}; }
    Point3DF Position() const { return {offset_x, offset_y, offset_z}; }
    // For a fan.
    float Radius() const { return size_x; }
    float InRadius() const { return size_y; }
    float Angle() const { return size_z; }

    BASE_RECORD(ColliderPoseCls, shape, size_x, size_y, size_z, offset_x, offset_y, offset_z)
};

struct BeginDamageDetectionCls : ColliderPoseCls {
    float angleOffset = 0; // degrees
    BASE_RECORD_OF(BeginDamageDetectionCls, ColliderPoseCls, angleOffset)
};

struct EndDamageDetectionCls {
    int32_t index = 0; // index among the active ones
    BASE_RECORD(EndDamageDetectionCls, index)
};

// A skill, an effect or a creature that a skill creates.
struct SkillCls {
    int32_t id = 0;
    Point3DF startOffset;
    Point3DF endOffset;
    float startOffsetAddition = 0;
    float startOffsetAdditionInner = 0;
    float endOffsetAddition = 0;
    float endOffsetAdditionInner = 0;
    float odds = 1;
    bool bornAtTargetPos = false;
    bool absoluteAngleOffset = false;
    bool insideBorder = false;
    bool destroyWhenParentGone = false;
    bool notExtendProp = false;
    SubEffectType groupType = SubEffectType::Effect;
    CrossType standType{};
    std::vector<float> angleOffsets; // degrees, one for each time of the frame; the last one is reused

    float GetAngleOffset(int32_t triggerIndex) const;

    BASE_RECORD(SkillCls, id, startOffset, endOffset, startOffsetAddition, startOffsetAdditionInner, endOffsetAddition,
                endOffsetAdditionInner, odds, bornAtTargetPos, absoluteAngleOffset, insideBorder, destroyWhenParentGone,
                notExtendProp, groupType, standType, angleOffsets)
};

struct BeginOtherSkillInputCls {
    static std::span<const FieldInfo> DescribeFields() { return {}; }
};

struct RotateOwenrCls {
    float angle = 0; // degrees
    BASE_RECORD(RotateOwenrCls, angle)
};

struct ShowWeaponCls {
    std::string weapon; // a model node
    BASE_RECORD(ShowWeaponCls, weapon)
};

struct HideWeaponCls {
    std::string weapon;
    BASE_RECORD(HideWeaponCls, weapon)
};

struct BeginMovingCls {
    float angle = 0; // degrees
    float distance = 0;
    bool avoid = false;
    bool penetrate = false;
    bool lockTarget = false;
    bool bounce = false;

    // Returns true if consecutive movements can be merged.
    bool CanMerge() const { return !lockTarget && !bounce; }
    bool CanMergeWith(const BeginMovingCls& other) const {
        return CanMerge() && other.CanMerge() && angle == other.angle;
    }

    BASE_RECORD(BeginMovingCls, angle, distance, avoid, penetrate, lockTarget, bounce)
};

struct EndMovingCls {
    static std::span<const FieldInfo> DescribeFields() { return {}; }
};

struct ShakeCls {
    int32_t shakeID = 0;
    BASE_RECORD(ShakeCls, shakeID)
};

struct BeginAccumulationCls {
    AccumulationType type{};
    float param = 0;
    BASE_RECORD(BeginAccumulationCls, type, param)
};

struct EndAccumulationCls {
    AccumulationType type{};
    BASE_RECORD(EndAccumulationCls, type)
};

struct BuffSelfCls {
    int32_t id = 0;
    float duration = 0; // seconds
    int32_t count = 1;
    bool removeWithSkill = false;
    BASE_RECORD(BuffSelfCls, id, duration, count, removeWithSkill)
};

struct RemoveBuffSelfCls {
    int32_t id = 0;
    int32_t count = 99;
    BASE_RECORD(RemoveBuffSelfCls, id, count)
};

struct NodeCls {
    std::string nodeName;
    std::string animName;
    NodePlay playType{};
    BASE_RECORD(NodeCls, nodeName, animName, playType)
};

struct BulletTimeCls {
    int32_t id = 0; // id of the curve
    BASE_RECORD(BulletTimeCls, id)
};

// Parses a record: names are case-insensitive, and missing members keep their defaults. Throws if the text is invalid.
void Parse(void* record, const TypeInfo& type, const std::string& json);
// The same, but returns false if the text is empty or invalid; the latter is logged.
bool Read(void* record, const TypeInfo& type, const std::string& json);

template <class T>
std::optional<T> TryUnpack(const std::string& json) {
    T record;
    return Read(&record, TypeOf<T>(), json) ? std::optional(std::move(record)) : std::nullopt;
}

// Returns the parsed record, or the default one. It is valid until the end of the battle.
template <class T>
const T& Unpack(const std::string& json) {
    struct Records {
        std::unordered_map<std::string, std::unique_ptr<const T>> byText;
    };
    static const T defaults;
    if (json.empty()) return defaults;
    auto& byText = Context::Local<Records>().byText;
    if (const auto found = byText.find(json); found != byText.end()) return *found->second;
    std::optional<T> record = TryUnpack<T>(json);
    if (!record) return defaults;
    return *byText.emplace(json, std::make_unique<const T>(std::move(*record))).first->second;
}

} // namespace TriggerParam

} // namespace battle
