// A drop-down button that lists items of all kinds or of one. The generated fold buttons of a package have the same
// members, so one class serves them all.
//
//   filter_.Start({0, 1, 2});                                              starts with all kinds
//   filter_.Draw<UI_BtnFilterItem, UI_FilterIcon>(*m_BtnFilter, onChanged);
//   if (filter_.Passes(kind)) ...
#pragma once

#include "client/features/cells/CellParts.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/SwitchManager.h"

#include <algorithm>
#include <optional>

namespace client {

class FoldFilter {
public:
    void Start(std::vector<int32_t> kinds) {
        kinds_ = std::move(kinds);
        only_.reset();
    }
    bool IsAll() const { return !only_; }
    std::vector<int32_t> Chosen() const { return only_ ? std::vector{*only_} : kinds_; }
    bool Passes(int32_t kind) const { return only_ ? kind == *only_ : std::ranges::count(kinds_, kind) > 0; }

    // Until the subscription is dropped, a tap opens the panel and a tap elsewhere closes it.
    template <class Fold>
    [[nodiscard]] static Subscription Register(Fold& fold) {
        return SwitchManager::Instance().Add(
            &fold, [panel = fold.m_CtrlShowFilterPanel](bool isOn) { SelectPage(panel, isOn); });
    }

    template <class Item, class Icon, class Fold>
    void Draw(Fold& fold, Action onChanged) {
        std::vector<int32_t> entries{All};
        entries.insert(entries.end(), kinds_.begin(), kinds_.end());
        const auto fill = [&](Item& item, int32_t kind) {
            SelectPage(item.m_CtrlAllType, kind == All);
            if (kind != All) SelectPage(item.m_CtrlType, kind);
            item.SetChangeStateOnClick(false);
            item.SetSelected(kind == All ? IsAll() : only_ == kind);
            item.OnClick().Set([this, kind, onChanged] {
                only_ = kind == All ? std::nullopt : std::optional(kind);
                onChanged();
            });
        };
        FillList<Item>(fold.m_ListFilterPanel, entries, fill, {.url = Item::URL, .resize = true});
        SelectPage(fold.m_CtrlIsAllFilter, IsAll());
        SelectPage(fold.m_BtnFold->m_CtrlIsAllFilter, IsAll());
        FillList<Icon>(
            fold.m_BtnFold->m_ListSelectedFilter, Chosen(),
            [](Icon& icon, int32_t kind) { SelectPage(icon.m_CtrlType, kind); }, {.url = Icon::URL});
    }

private:
    static constexpr int32_t All = -1; // the panel's first entry

    std::vector<int32_t> kinds_;
    std::optional<int32_t> only_;
};

} // namespace client
