// A button that draws: how often, and at what price.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "ui/Gacha.h"

namespace platform::ui::Gacha {

class UI_BtnGacha : public UI_BtnGachaBase {
public:
    // `original` is what the draws would cost one by one, if that is more.
    void Refresh(const client::StuffData& price, int32_t times, const client::StuffData* original = nullptr);
};

} // namespace platform::ui::Gacha
