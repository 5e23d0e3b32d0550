// A card with one result of a draw. It turns over with a flash in the colour of its quality, and good ones go on
// glowing. A tap opens the item's pop-up.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/ui/common/HostedModel.h"
#include "ui/Gacha.h"

namespace platform::ui::Gacha {

class UI_ComGachaResult : public UI_ComGachaResultBase {
public:
    void Refresh(client::StuffData& stuff);

private:
    void ShowItem(const client::StuffData& stuff);
};

class UI_ComWeaponResult : public UI_ComWeaponResultBase {
public:
    void Refresh(client::StuffData& stuff);
};

class UI_GachaResultSlot : public UI_GachaResultSlotBase {
public:
    // Face down, until Flip.
    void Refresh(client::StuffData& stuff);
    void Flip();
    void UnLoadEffect();

private:
    void OnConstruct() override;
    void ActiveEffect();

    int32_t quality_ = 0;
    int32_t effectLevel_ = 0;
    client::HostedEffect activateEffect_;
    client::HostedEffect loopEffect_;
    client::HostedEffect squareEffect_;
};

} // namespace platform::ui::Gacha
