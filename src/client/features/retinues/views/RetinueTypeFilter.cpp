/*
 * Runs a drop-down that accepts either all retinue types or exactly one. Start accepts all types
 * and connects the button; a click goes to Choose, which replaces types_, redraws through Draw and
 * reports a real change. Stop disconnects the button and empties types_, so Accepts then refuses
 * every type until the next Start.
 */
#include "client/features/retinues/views/RetinueTypeFilter.h"

#include "base/Enum.h"
#include "client/features/cells/CellParts.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/SwitchManager.h"
#include "ui/Retinue.h"
#include "ui/SkillStoneCultivation.h"

#include <optional>

namespace client {

using config::RetinueType;

namespace {

using Entry = std::optional<RetinueType>; // none: all types

const std::vector<RetinueType>& AllTypes() {
    static const std::vector<RetinueType> types{RetinueType::Tank, RetinueType::DPS, RetinueType::Supporter};
    return types;
}

} // namespace

// Comparing sizes is enough, because types_ is a set and takes its members from AllTypes.
bool RetinueTypeFilter::IsAll() const {
    return types_.size() == AllTypes().size();
}

void RetinueTypeFilter::Start(ui::Retinue::UI_BtnRetinueFilterFold& button, Action onChanged) {
    button_ = &button;
    onChanged_ = std::move(onChanged);
    types_ = {AllTypes().begin(), AllTypes().end()};
    SelectPage(button.m_CtrlShowFilterPanel, 0);
    const Maybe<ui::Controller> panel = button.m_CtrlShowFilterPanel;
    switch_ = SwitchManager::Instance().Add(&button, [panel](bool isOn) { SelectPage(panel, isOn); });
    button.m_ListFilterPanel->OnClickItem().Set([this](ui::EventContext& context) { Choose(context); });
    Draw();
}

void RetinueTypeFilter::Stop() {
    switch_.Cancel();
    // Emptying button_ makes a second Stop skip the button.
    if (const auto button = std::exchange(button_, nullptr)) button->m_ListFilterPanel->OnClickItem().Clear();
    types_.clear();
}

void RetinueTypeFilter::Draw() {
    SelectPage(button_->m_CtrlIsAllFilter, IsAll());
    // The first entry has no type and stands for all of them.
    std::vector<Entry> entries{std::nullopt};
    entries.insert(entries.end(), AllTypes().begin(), AllTypes().end());
    using Item = ui::SkillStoneCultivation::UI_BtnRetinueFilterItem;
    const auto fill = [this](Item& item, Entry type) {
        SelectPage(item.m_CtrlAllType, !type);
        SelectPage(item.m_CtrlType, type.value_or(RetinueType{}));
        // With all types accepted, only the first entry is marked, although Accepts is true for
        // each type. With just Tank accepted, only the Tank entry is marked.
        item.SetSelected(type ? !IsAll() && Accepts(*type) : IsAll());
        // Choose reads this number back; -1 marks the entry for all types.
        item.SetData(type ? static_cast<int32_t>(*type) : -1);
    };
    FillList<Item>(button_->m_ListFilterPanel, entries, fill, {.url = Item::URL, .resize = true});

    ui::Retinue::UI_BtnRetinueFilter& chosen = *button_->m_BtnFold;
    SelectPage(chosen.m_CtrlIsAllFilter, IsAll());
    using Icon = ui::Retinue::UI_RetinueFilterIcon;
    FillList<Icon>(
        chosen.m_ListSelectedFilter, types_, [](Icon& icon, RetinueType type) { SelectPage(icon.m_CtrlType, type); },
        {.url = Icon::URL});
}

void RetinueTypeFilter::Choose(ui::EventContext& context) {
    const int32_t type = context.Data<ui::Element>()->Data().Unbox<int32_t>();
    const std::set<RetinueType> before = types_;
    types_ = type < 0 ? std::set(AllTypes().begin(), AllTypes().end()) : std::set{static_cast<RetinueType>(type)};
    // Drawn even if the same entry was clicked, so the marks follow types_ again.
    Draw();
    if (types_ != before) onChanged_();
}

} // namespace client
