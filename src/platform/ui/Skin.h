// The look of a surface: a panel, a button, a bar. Themes name them, designs use them.
#pragma once

#include "platform/math/Color.h"
#include "platform/math/Rect.h"

namespace platform {
class Canvas;
}

namespace platform::ui {

struct Skin {
    Color top = Color::Clear(); // blends into `bottom`
    Color bottom = Color::Clear();
    Color border;
    float borderWidth = 0;
    float radius = 0;
    Color shadow;
    float shadowBlur = 0;
    float gloss = 0; // a light strip along the upper edge: its opacity
    float ledge = 0; // a darker edge below, as thick as this: the surface stands out

    void Draw(Canvas& canvas, const Rect& place, Color tint = Color::White()) const;
};

} // namespace platform::ui
