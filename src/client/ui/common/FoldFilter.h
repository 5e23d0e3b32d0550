// A drop-down button that lists items of all kinds or of one. The generated fold buttons of a package have the same
// members, so one class serves them all.
//
//   FoldFilter<RetinueType> filter_;
//   filter_.Start({RetinueType::Tank, RetinueType::DPS});                  starts with all of them
//   Shown().Add(filter_.Register(*m_BtnFilter));
//   filter_.Draw<UI_BtnFilterItem, UI_FilterIcon>(*m_BtnFilter, onChanged);      and again after each change
//   if (filter_.Passes(kind)) ...
#pragma once

#include "client/features/items/cells/CellParts.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/SwitchManager.h"

#include <algorithm>
#include <optional>

namespace client {

template <class Kind>
class FoldFilter {
public:
    void Start(std::vector<Kind> kinds) {
        kinds_ = std::move(kinds);
        only_.reset();
    }
    bool IsAll() const { return !only_; }
    std::vector<Kind> Chosen() const { return only_ ? std::vector{*only_} : kinds_; }
    bool Passes(Kind kind) const { return only_ ? kind == *only_ : std::ranges::count(kinds_, kind) > 0; }

    // Until the subscription is dropped, a tap opens the panel and a tap elsewhere closes it.
    template <class Fold>
    [[nodiscard]] static Subscription Register(Fold& fold) {
        return SwitchManager::Instance().Add(
            &fold, [panel = fold.m_CtrlShowFilterPanel](bool isOn) { SelectPage(panel, isOn); });
    }

    template <class Item, class Icon, class Fold>
    void Draw(Fold& fold, Action onChanged) {
        std::vector<std::optional<Kind>> entries{std::nullopt}; // all kinds
        entries.insert(entries.end(), kinds_.begin(), kinds_.end());
        const auto fill = [&](Item& item, std::optional<Kind> kind) {
            SelectPage(item.m_CtrlAllType, !kind);
            if (kind) SelectPage(item.m_CtrlType, *kind);
            item.SetChangeStateOnClick(false);
            item.SetSelected(kind == only_);
            item.OnClick().Set([this, kind, onChanged] {
                only_ = kind;
                onChanged();
            });
        };
        FillList<Item>(fold.m_ListFilterPanel, entries, fill, {.url = Item::URL, .resize = true});
        SelectPage(fold.m_CtrlIsAllFilter, IsAll());
        SelectPage(fold.m_BtnFold->m_CtrlIsAllFilter, IsAll());
        FillList<Icon>(fold.m_BtnFold->m_ListSelectedFilter, Chosen(),
                       [](Icon& icon, Kind kind) { SelectPage(icon.m_CtrlType, kind); }, {.url = Icon::URL});
    }

private:
    std::vector<Kind> kinds_;
    std::optional<Kind> only_;
};

} // namespace client
