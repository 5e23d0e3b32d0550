// A row of dots, one for each page of something. One is marked.
#pragma once

#include "ui/GiftBagHero.h"

namespace platform::ui::GiftBagHero {

class UI_IndicatorCom : public UI_IndicatorComBase {
public:
    // Marks the first one.
    void Init(int count);
    void Switch(int index);
};

} // namespace platform::ui::GiftBagHero
