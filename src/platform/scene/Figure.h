// Placeholder for a character model, designed so that its kind, direction and action are recognisable from above. The
// Animator on the same object selects its movement, by words in the state's name ("Move", "Attack", "Dead").
#pragma once

#include "base/Enum.h"
#include "base/TypeInfo.h"
#include "platform/scene/Visual.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace platform {

enum class FigureKind : int32_t { Hero, Monster, Boss, Keeper, Pet };
BASE_ENUM(FigureKind, Hero, Monster, Boss, Keeper, Pet)

class Figure final : public Visual {
public:
    struct Settings {
        FigureKind Kind = FigureKind::Hero;
        uint32_t Color = 0x4F8FE8;
        uint32_t Weapon = 0xD8DEE8; // its colour; 0: none
        bool HasMark = false;       // a ring on the ground, for the player's own character and for targets
        std::string Label;          // above the head
        BASE_RECORD(Settings, Kind, Color, Weapon, HasMark, Label)
    } settings;

    // Returns the same look for the same name on every machine.
    static Settings Named(std::string_view name, FigureKind kind);

    void Draw(Sketch& sketch) const override;
    float Hit(Vector3 origin, Vector3 direction) const override;

private:
    struct Pose;
    Pose Posed() const;
};

} // namespace platform
