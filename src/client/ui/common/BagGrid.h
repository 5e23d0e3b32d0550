// The grid of a bag: one cell for each item, then empty cells that fill the view and the last row. Only the visible
// cells exist.
//
//   BagGrid<UI_CultivateCom, EquipData> grid_;                      a member of the view
//   grid_.Bind(main_->m_ListBag, Bind<&BagView::DrawCell>(this));   DrawCell(UI_CultivateCom& cell, EquipData* piece)
//   grid_.OnTap = Bind<&BagView::Pick>(this);                       Pick has the same parameters
//   grid_.Show(SortedBy(pieces, [](const EquipData& piece) {        smallest key first; each key is computed once
//       return std::tuple(-piece.StrengthenLv, piece.SuitID, piece.UniqueID);
//   }));
//
// The item of an empty cell is null. Cells are reused, so DrawCell must write everything that it ever changes.
#pragma once

#include "base/Delegate.h"
#include "client/Names.h"
#include "platform/ui/List.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace client {

// At least as many cells as fit into the view, and always whole rows.
int32_t PaddedCellCount(ui::List& list, int32_t items);

// A stable sort of a list of references by one key, usually a tuple.
template <class Item, class KeyOf>
[[nodiscard]] std::vector<Ref<Item>> SortedBy(const std::vector<Ref<Item>>& items, KeyOf keyOf) {
    using Key = std::decay_t<decltype(keyOf(*items[0]))>;
    std::vector<std::pair<Key, size_t>> keys;
    keys.reserve(items.size());
    for (const Ref<Item>& item : items) keys.emplace_back(keyOf(*item), keys.size());
    std::ranges::sort(keys);
    std::vector<Ref<Item>> sorted;
    sorted.reserve(items.size());
    for (const auto& [key, index] : keys) sorted.push_back(items[index]);
    return sorted;
}

template <class Cell, class Item>
class BagGrid {
public:
    using Items = std::vector<Ref<Item>>;
    using Handler = Delegate<void(Cell& cell, Item* item)>;

    Handler OnTap;

    void Bind(Maybe<ui::List> list, Handler draw) {
        list_ = list.Get();
        draw_ = std::move(draw);
        list_->SetVirtual();
        list_->SetItemRenderer(base::Bind(list_.Get(), [this](int index, ui::Element* element) {
            if (Cell* cell = dynamic_cast<Cell*>(element)) draw_(*cell, At(index));
        }));
        list_->OnClickItem().Set(base::Bind(list_.Get(), [this](ui::EventContext& context) {
            Cell* cell = dynamic_cast<Cell*>(context.Data<ui::Element>().Get());
            if (cell && OnTap) OnTap(*cell, At(list_->ChildIndexToItemIndex(list_->GetChildIndex(cell))));
        }));
    }

    // Without padding there are no empty cells.
    void Show(Items items, bool isPadded = true) {
        items_ = std::move(items);
        const auto count = static_cast<int32_t>(items_.size());
        list_->SetNumItems(isPadded ? PaddedCellCount(*list_, count) : count);
    }
    void Redraw() { list_->RefreshVirtualList(); }
    void ScrollToTop() { list_->ScrollToView(0); }

    const Items& Shown() const { return items_; }
    // Null for an empty cell.
    Item* At(int index) const {
        return index >= 0 && static_cast<size_t>(index) < items_.size() ? items_[static_cast<size_t>(index)].Get()
                                                                        : nullptr;
    }
    // -1 if no shown item matches.
    template <class Match>
    int32_t IndexOf(Match match) const {
        const auto found = std::ranges::find_if(items_, [&](const Ref<Item>& item) { return match(*item); });
        return found == items_.end() ? -1 : static_cast<int32_t>(found - items_.begin());
    }

private:
    Maybe<ui::List> list_;
    Handler draw_;
    Items items_;
};

} // namespace client
