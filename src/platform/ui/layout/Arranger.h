// Fills an area with elements, line by line, as a text is set: small ones beside one another, lists with what is left.
#pragma once

#include "platform/ui/Theme.h"
#include "platform/ui/layout/Parts.h"

namespace platform::ui {

class Arranger {
public:
    bool isHud = false; // over the running battle: no surfaces, light letters

    // How large an element would like to be in a body of this width, and what it looks like there.
    void Prepare(Part& part, float width) const;
    static void Put(Part& part, const Rect& place);
    // Smaller as a whole when it is too much. Answers the height that it takes.
    float Fill(std::vector<Part*> parts, const Rect& area, bool fitsHeight) const;

private:
    void PrepareList(Part& part, float width) const;
    float Flow(std::vector<Part*>& parts, const Rect& area, float extraPerFlexible, bool isTrial) const;
    void Follow(Part& part, float by) const;

    const Theme& theme_ = Theme::Get();
};

} // namespace platform::ui
