// The item grid of the bag's pages, and the panel that describes the chosen item.
#pragma once

#include "client/features/heroes/cards/CultivateCom.h"
#include "client/ui/common/BagGrid.h"
#include "config/enums/BagType.h"
#include "ui/Knapsack.h"

#include <array>

namespace client {
class Fodder;
class GiftPack;
} // namespace client

namespace platform::ui::Knapsack {

class UI_BagGeneral : public UI_BagGeneralBase {
public:
    using SelectStuff = base::Delegate<void(client::StuffData*)>;
    // Compared from left to right, the smallest first.
    using SortKey = std::array<int64_t, 4>;

    Ref<client::StuffData> CurrentStuff; // the highlighted item; null in an empty bag
    SelectStuff OnSelectStuff;           // the player has tapped an item

    // Loads the items. They are drawn by the next RefreshView.
    void InitData(config::BagType bagType);
    void Sort(SortKey (*keyOf)(const client::StuffData&));
    void RefreshView(client::CultivateType cultivateType);
    bool IsEmpty() const { return stuffs_.empty(); }

private:
    using Cell = General::UI_CultivateCom;

    void OnConstruct() override;
    void RenderStuff(Cell& cell, client::StuffData* stuff);
    void ChangeSelectedSlot(Cell& cell, client::StuffData* stuff);
    void SetSelectedSlot(Cell* cell);

    client::StuffData::Stuffs stuffs_;
    client::BagGrid<Cell, client::StuffData> grid_;
    Maybe<Cell> selectedSlot_;
    client::CultivateType cultivateType_ = client::CultivateType::BaseComInfo;
};

class UI_ComGift : public UI_ComGiftBase {
public:
    void Set(const client::GiftPack& giftPack);
};

class UI_InfoGeneral : public UI_InfoGeneralBase {
public:
    // Null shows the empty state.
    void Init(client::StuffData* stuff);

private:
    void RefreshAsJump(const client::StuffData& stuff);
    void RefreshAsGiftPack(client::GiftPack& giftPack);
};

} // namespace platform::ui::Knapsack
