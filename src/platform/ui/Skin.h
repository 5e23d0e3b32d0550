// The appearance of a surface: a panel, a button, a bar. Defined by name in the theme and used by layouts.
#pragma once

#include "platform/math/Color.h"
#include "platform/math/Rect.h"

namespace platform {
class Canvas;
}

namespace platform::ui {

struct Skin {
    Color top = Color::Clear(); // vertical gradient to `bottom`
    Color bottom = Color::Clear();
    Color border;
    float borderWidth = 0;
    float radius = 0;
    Color shadow; // a surface that has nothing else is a light, strongest in its middle
    float shadowBlur = 0;
    float gloss = 0; // opacity of a highlight along the upper edge
    float ledge = 0; // thickness of a darker lower edge that makes the surface look raised

    void Draw(Canvas& canvas, const Rect& place, Color tint = Color::White()) const;
};

} // namespace platform::ui
