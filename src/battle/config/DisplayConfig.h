// How a skill, an effect or a buff is displayed.
#pragma once

#include "battle/config/FrameData.h"
#include "battle/shell/ShowTypes.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace battle {

enum class BodyType : int32_t { CharacterSelf, Effect };
BASE_ENUM(BodyType, CharacterSelf, Effect)

struct DisplayConfig {
    int32_t id = 0;
    std::string name;
    std::string chrAnimName;      // animation of the character
    float animTransitionTime = 0; // seconds of cross-fade
    float animSpeed = 1;
    std::string uiController; // switched while this is displayed
    std::string hitEffect;
    std::string hitSound;
    std::string attachmentEffect; // on the main body
    std::string icon;
    float effectScale = 1;
    std::string previewCharacterModel;
    std::string previewWeapon;
    BodyType bodyType = BodyType::CharacterSelf;
    CharacterLocalPos hitEffectLocalPos = CharacterLocalPos::Middle;
    float timeBarLength = 0;     // duration of the effect in seconds
    float blockFrameCount = 0;   // frames for which a hit freezes the animation
    float hitLevitateTime = 0;   // seconds
    int32_t hitBulletTimeID = 0; // slow motion on hit
    int32_t darkID = 0;          // darkens the screen
    int32_t hitShakeID = 0;      // ShakeConfig
    int32_t barrageID = 0;       // bullet comment
    bool chrAnimIsBool = false;  // the animation is held instead of played once
    bool crossToIdleWhenCompleted = true;
    bool hitScreenEffect = false;
    CoverOutlineColor coverOutline = CoverOutlineColor::None; // while obstacles hide the body
    std::vector<FrameData> frames;

    // Returns true if the frames follow the effect's own clock instead of animation events.
    bool FrameBasedOnTime() const { return bodyType == battle::BodyType::Effect || chrAnimIsBool; }
    float EffectScale() const { return effectScale == 0 ? 1 : effectScale; }

    // Defaults for skills and effects without a display.
    static const DisplayConfig emptyCharacter;
    static const DisplayConfig emptyEffect;

    static std::span<const FieldInfo> DescribeFields();
};
std::string ToText(const DisplayConfig& display);

} // namespace battle
