// The card of a plain item: what it is, and in the hall where to get more of it.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "ui/General.h"

namespace platform::ui::General {

class UI_ComGoodsMsg : public UI_ComGoodsMsgBase {
public:
    // `jumpClose` runs after the player has followed a link.
    void Rfs(client::StuffData& stuff, Action jumpClose = {});

private:
    void RefreshHero(const client::StuffData& stuff);
};

} // namespace platform::ui::General
