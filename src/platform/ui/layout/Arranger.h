// Arranges elements in an area line by line, like words in a text: small ones side by side; lists share the remaining
// height.
#pragma once

#include "platform/ui/Theme.h"
#include "platform/ui/layout/Parts.h"

namespace platform::ui {

class Arranger {
public:
    bool isHud = false; // for overlays on the running battle: no surfaces, light text

    // Sets a part's preferred size and its look for an area of this width.
    void Prepare(Part& part, float width) const;
    static void Put(Part& part, const Rect& place);
    // Arranges the parts, scaled down if they don't fit. Returns the height used.
    float Fill(std::vector<Part*> parts, const Rect& area, bool fitsHeight) const;

private:
    void PrepareList(Part& part, float width) const;
    float Flow(std::vector<Part*>& parts, const Rect& area, float extraPerFlexible, bool isTrial) const;
    void Follow(Part& part, float by) const;

    const Theme& theme_ = Theme::Get();
};

} // namespace platform::ui
