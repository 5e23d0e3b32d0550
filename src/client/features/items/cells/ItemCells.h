// The cells that show one kind of item each. GeneralStuffShow::RefreshAsGeneral picks the right one. The token cell is
// in items/tokens/views/TokenCom.h; those of heroes and what they wear are in heroes/cards/GearCells.h.
//
// With `defaultClick` a tap opens the item's pop-up. Without it a cell keeps the tap handlers that it has.
#pragma once

#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/ui/common/HostedModel.h"
#include "ui/General.h"

namespace platform::ui::General {

// Also for portraits and avatar frames.
class UI_FodderCom : public UI_FodderComBase {
public:
    void RefreshAsGeneral(client::StuffData& stuff, client::ItemCellOptions options);
    void RefreshAsGeneral(client::StuffData& stuff, bool defaultClick, int32_t left, int32_t right,
                          bool showEnoughState);

    // For slots that choose the numbers themselves.
    void ShowItem(const client::StuffData& stuff);
    void ShowCount(std::string_view count);
    void ShowPair(std::string left, std::string right);
};

class UI_ExpCom : public UI_ExpComBase {
public:
    void RefreshAsGeneral(client::StuffData& stuff, bool defaultClick);
};

// Without `defaultClick` this cell does lose its tap handlers.
class UI_MonsterCom : public UI_MonsterComBase {
public:
    void RefreshAsGeneral(client::StuffData& stuff, bool defaultClick);
};

class UI_GiftPackCom : public UI_GiftPackComBase {
public:
    void RefreshAsGeneral(client::StuffData& stuff, bool defaultClick);
};

class UI_LootBoxCom : public UI_LootBoxComBase {
public:
    void RefreshAsGeneral(client::StuffData& stuff, bool defaultClick);
    void Dispose() override;

private:
    client::HostedModel box3DModel_;
};

} // namespace platform::ui::General
