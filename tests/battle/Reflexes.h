// How a good player of flesh and blood takes attacks: it rolls out of a warning just before the blow, out of the way of
// a shot, and out of what stays on the floor. It acts on what a player sees, and misses some attacks.
//
//   Reflexes reflexes(0.8f);
//   if (const auto direction = reflexes.Roll(hero)) ...       once a frame
#pragma once

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/sparks/TriggerParam.h"
#include "engine/core/Transform.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

namespace battle {

class Reflexes {
public:
    // The share of attacks that the player notices in time.
    explicit Reflexes(float attention) : attention_(attention) {}

    bool IsRolling() const { return frame_ < rollsUntil_; }

    std::optional<FPVector3> Roll(PlayerCreature& hero) {
        frame_++;
        if (frame_ < restsUntil_) return std::nullopt;
        const auto skills = GameSystemManager::Get<SkillSubSystem>();
        for (BattleCreature* enemy :
             GameSystemManager::Get<CreatureSubSystem>()->GetTargetCreatures(&hero, Target::Oppsite))
            for (const auto& skill : skills->GetEntities(enemy->ID)) {
                const std::optional<FPVector3> place = Danger(*skill, hero);
                if (!place || !Notices(*skill)) continue;
                rollsUntil_ = frame_ + 9;
                restsUntil_ = frame_ + 16;
                return WayOut(hero.transform->Position() - *place, *skill);
            }
        return std::nullopt;
    }

private:
    static constexpr float Early = 0.13f; // seconds before the blow
    static constexpr float Margin = 0.5f; // a body's width

    // Returns the middle of an attack that is about to hurt the hero.
    static std::optional<FPVector3> Danger(const Skill& skill, const PlayerCreature& hero) {
        const SkillData& data = *skill.GetSkillData();
        const FPVector3& place = hero.transform->Position();
        const float age = skill.liveTime.ToFloat();
        if (data.motionType == MotionType::Cast) { // shown where it will land
            FPVector3 end;
            FPQuaternion rotation;
            const bool isLanding = age > data.velocity.x - 0.25f;
            if (!isLanding || !skill.GetEffectTransformInTargetSpace({}, 0, end, rotation)) return std::nullopt;
            return Distance(end, place) < 1.5f + Margin ? std::optional(end) : std::nullopt;
        }
        Transform& source = skill.IsMoves() ? *skill.owner->transform : *skill.MainBody();
        const bool isShot = !skill.IsMoves() && data.motionType != MotionType::None;
        for (const FrameData& frame : data.frames) {
            if (frame.triggers.empty() || frame.triggers[0].type != battle::TriggerType::BeginDamageDetection) continue;
            const auto& shape = TriggerParam::Unpack<TriggerParam::BeginDamageDetectionCls>(frame.triggers[0].param);
            if (age > frame.EndTime()) continue;
            if (isShot ? Distance(source.Position(), place) < 1.4f
                       : age >= frame.BeginTime() - Early && Touches(shape, skill, source, place))
                return source.Position();
        }
        return std::nullopt;
    }

    static bool Touches(const TriggerParam::BeginDamageDetectionCls& shape, const Skill& skill, Transform& source,
                        const FPVector3& place) {
        const FPVector3 way = place - source.Position();
        const FPVector3 forward = FPQuaternion::Euler(0, shape.angleOffset, 0) * source.Forward();
        const float ahead = (way.x * forward.x + way.z * forward.z).ToFloat();
        const float aside = std::abs((way.x * forward.z - way.z * forward.x).ToFloat());
        const float distance = std::hypot(ahead, aside);
        if (shape.shape != ColliderShape::Fan)
            return ahead > -Margin && ahead < shape.size_z + Margin && aside < shape.size_x / 2 + Margin;
        if (skill.IsMoves() && IsRunning(skill)) // it also hurts what it runs over
            return ahead > -Margin && ahead < 4 && aside < shape.size_x + Margin;
        if (distance > shape.size_x + Margin || distance < shape.size_y - Margin) return false;
        if (shape.size_z == 0 || distance < Margin) return true;
        const float bearing = std::atan2(aside, ahead) - std::asin(Margin / distance);
        return bearing <= shape.size_z / 360 * std::numbers::pi_v<float>;
    }
    static bool IsRunning(const Skill& skill) {
        const float age = skill.liveTime.ToFloat();
        return std::ranges::any_of(skill.GetSkillData()->frames, [&](const FrameData& frame) {
            return !frame.triggers.empty() && frame.triggers[0].type == battle::TriggerType::BeginMoving &&
                   age >= frame.BeginTime() - Early && age <= frame.EndTime();
        });
    }
    static float Distance(const FPVector3& one, const FPVector3& other) { return (one - other).Length().ToFloat(); }

    // Each attack is either noticed or not.
    bool Notices(const Skill& skill) {
        if (skill.ID != missed_) {
            luck_ += attention_;
            if (luck_ >= 1) {
                luck_ -= 1;
                return true;
            }
            missed_ = skill.ID;
        }
        return false;
    }

    // To either side of a blow or a shot, and away from what stays.
    FPVector3 WayOut(FPVector3 away, const Skill& skill) {
        if (away.Length() < FP(0.1)) away = {0, 0, 1};
        away = away.Normalized();
        const bool isStaying = !skill.IsMoves() && skill.GetSkillData()->motionType == MotionType::None;
        if (isStaying) return away;
        return ++rolls_ % 2 == 0 ? FPVector3{away.z, 0, -away.x} : FPVector3{-away.z, 0, away.x};
    }

    float attention_;
    float luck_ = 0;
    int32_t frame_ = 0;
    int32_t rollsUntil_ = 0;
    int32_t restsUntil_ = 0;
    int32_t rolls_ = 0;
    int32_t missed_ = 0; // the last attack that it didn't notice
};

} // namespace battle
