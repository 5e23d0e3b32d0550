// One line of text in the world, centred on its object and upright on the screen.
#pragma once

#include "base/TypeInfo.h"
#include "platform/scene/Visual.h"

#include <string>

namespace platform {

class TextRenderer final : public Visual {
public:
    struct Settings {
        std::string Text;
        float Size = 0.5f; // in world units
        uint32_t Color = 0xFFFFFF;
        BASE_RECORD(Settings, Text, Size, Color)
    } settings;

    void Draw(Sketch& sketch) const override;
    int Order() const override { return Orders::Labels; }
};

} // namespace platform
