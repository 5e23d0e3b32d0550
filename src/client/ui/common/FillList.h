// Fills a list with one row for each entry of a range, reusing the rows that it had.
//
//   FillList<UI_MailItem>(main_->m_list, mails, [](UI_MailItem& row, const Ref<Mail>& mail) { row.Refresh(mail); });
//   FillList(list, rewards, [](ui::Element& row, const auto& reward, int index) { ... }, {.url = url, .resize = true});
//   FillVirtualList<UI_RankRow>(list, ranks, fill);         for long lists: only the visible rows exist
//
// A reused row keeps its texts, pages and handlers, so `fill` must write all of them. A row that isn't of the class
// `Row` is logged and left unfilled.
#pragma once

#include "base/TypeName.h"
#include "client/Names.h"
#include "platform/ui/List.h"

#include <concepts>
#include <string_view>
#include <vector>

namespace client {

struct FillOptions {
    std::string_view url = {}; // of the rows' item; empty: the list's default item
    bool resize = false;       // make the list as long as its rows
};

namespace list_filling {

void ReportWrongRow(const ui::List& list, std::string_view expected);

template <class Row, class Entry, class Fill>
void FillRow(const ui::List& list, ui::Element* element, Entry& entry, int index, Fill& fill) {
    Row* row = dynamic_cast<Row*>(element);
    if (!row) return ReportWrongRow(list, TypeName<Row>());
    if constexpr (std::invocable<Fill&, Row&, Entry&, int>)
        fill(*row, entry, index);
    else
        fill(*row, entry);
}

} // namespace list_filling

// `fill` takes (Row&, entry) or (Row&, entry, int index).
template <class Row = ui::Element, class Range, class Fill>
void FillList(Maybe<ui::List> list, Range&& entries, Fill fill, FillOptions options = {}) {
    list->RemoveChildrenToPool();
    int index = 0;
    for (auto&& entry : entries)
        if (ui::Element* element = list->AddItemFromPool(options.url))
            list_filling::FillRow<Row>(*list, element, entry, index++, fill);
    if (options.resize) list->ResizeToFit();
}

// The list keeps `entries` and `fill` until it is filled again, and calls `fill` while the player scrolls.
template <class Row = ui::Element, class Entry, class Fill>
void FillVirtualList(Maybe<ui::List> list, std::vector<Entry> entries, Fill fill) {
    const int count = static_cast<int>(entries.size());
    if (!list->IsVirtual()) list->SetVirtual();
    list->SetItemRenderer([list, entries = std::move(entries), fill](int index, ui::Element* element) mutable {
        if (static_cast<size_t>(index) < entries.size())
            list_filling::FillRow<Row>(*list, element, entries[static_cast<size_t>(index)], index, fill);
    });
    list->SetNumItems(count);
}

} // namespace client
