/*
 * Three windows carry the exchange of a weapon or skill stone: one picks an item, one confirms the
 * pair, and one lists what came of it. Each static Show hands its arguments to UIManager, and the
 * window reads them back by position with Param, so the order in Show and the Param indexes must
 * agree. The picker and the dialog send no request themselves: they close and then run the
 * callback they were given.
 */
#include "client/features/daily/weekendsign/views/WeaponChangeViews.h"

#include "client/features/daily/weekendsign/WeekendSignController.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/popups/GoodsPopupView.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"
#include "client/utility/TimeFormulateHelper.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"
#include "ui/WeekendSign.h"

#include <tuple>

namespace platform::ui::WeekendSign {

class UI_BtnFilterItem : public UI_BtnFilterItemBase {
public:
    // A filter of value 0 turns on the page for all types and leaves m_CtrlType alone. The others
    // shift down by one, so value 3 selects page 2 of m_CtrlType.
    void Init(client::FilterPart filter) {
        const int index = static_cast<int>(filter);
        m_CtrlAllType->SetSelectedIndex(index == 0);
        if (index > 0) m_CtrlType->SetSelectedIndex(index - 1);
    }
};
COMPONENT(UI_BtnFilterItem)

} // namespace platform::ui::WeekendSign

namespace client {

using config::MessageType;
using config::SkillStoneType;
using ui::WeekendSign::UI_BtnFilterItem;

VIEW(WeaponChangeInputView)
VIEW(WeaponChangeDialogView)
VIEW(WeaponChangeResultView)

namespace {

// Each entry must stand at the index equal to its enum value, because ShowFilter compares a
// button's place in the panel with the filter's number. The same order decides how ItemsToGive
// strings the kinds together.
constexpr FilterPart Filters[] = {FilterPart::All, FilterPart::Weapon, FilterPart::Smash, FilterPart::Special,
                                  FilterPart::Amulet};

// Null gives All, so a picker without an earlier choice opens unfiltered. What isn't a skill stone
// counts as a weapon. Stone types are counted on from Smash, type 1 being the part after it, so
// both enums must keep the same order.
FilterPart FilterOf(const IMorphable* item) {
    if (!item) return FilterPart::All;
    const auto* stone = dynamic_cast<const SkillStoneBase*>(item);
    if (!stone) return FilterPart::Weapon;
    return FilterPart{static_cast<int32_t>(FilterPart::Smash) + static_cast<int32_t>(stone->SkillStoneType())};
}
// The reverse of FilterOf for stones. It makes sense only from Smash onwards, so ItemsToGive deals
// with All and Weapon before calling it.
SkillStoneType StoneTypeOf(FilterPart filter) {
    return SkillStoneType{static_cast<int32_t>(filter) - static_cast<int32_t>(FilterPart::Smash)};
}

// Worn items first among those of the same ascension.
template <class Owned>
void AddSorted(std::vector<WeaponExchange::Item>& items, const Owned& owned) {
    // The keys are compared from left to right, and negated numbers put the larger first. An item
    // of ascension 2 and level 1 therefore comes before one of ascension 1 and level 50. The `!`
    // makes worn items false, which sorts before true.
    const auto order = [](const IMorphable& item) {
        return std::tuple(-item.AscendID, !StuffDataUtility::GetEquippedHero(&item), -WeaponExchange::LevelOf(item),
                          item.ID, -item.UID);
    };
    // Each call sorts only its own kind and appends it, so the whole list is grouped by kind, not
    // sorted throughout.
    for (const auto& item : SortedBy(owned, order)) items.push_back(item);
}

} // namespace

// --- picking an item

void WeaponChangeInputView::Show(Picked onPicked, WeaponExchange::Item given, WeaponExchange::Item last) {
    UIManager::Instance().Show<WeaponChangeInputView>(std::move(onPicked), std::move(given), std::move(last));
}

void WeaponChangeInputView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::WeekendSign::UI_WeaponChangeInputWnd>();
    grid_.Bind(main_->m_list, Bind<&WeaponChangeInputView::DrawCell>(this));
    grid_.OnTap = Bind(this, [this](Cell&, IMorphable* item) { Select(item); });
    main_->m_BtnNext->OnClick().Set(Bind<&WeaponChangeInputView::OnNext>(this));
}

// The last choice becomes the selection and also picks the opening filter. ShowFilter has to come
// before Refresh, which reads filter_ to build the list of items to give.
void WeaponChangeInputView::OnShow() {
    onPicked_ = Param<Picked>(0);
    given_ = Param<WeaponExchange::Item>(1);
    selected_ = Param<WeaponExchange::Item>(2);
    const auto& fold = main_->m_BtnFilterFold;
    const auto showPanel = [fold](bool isOn) { fold->m_CtrlShowFilterPanel->SetSelectedIndex(isOn); };
    Shown().Add(SwitchManager::Instance().Add(fold->m_BtnFold, showPanel));
    FillList<UI_BtnFilterItem>(fold->m_ListFilterPanel, Filters, [this](UI_BtnFilterItem& button, FilterPart filter) {
        button.Init(filter);
        button.OnClick().Set(Bind(this, [this, filter] {
            ShowFilter(filter);
            Refresh();
        }));
    });
    ShowFilter(FilterOf(selected_.Get()));
    // Page 1 is for choosing what to get, page 0 for choosing what to give.
    main_->m_ctrlState->SetSelectedIndex(given_ != nullptr);
    Refresh();
}

// Stores the filter and updates the filter controls, but leaves the items as they are; the caller
// has to run Refresh afterwards.
void WeaponChangeInputView::ShowFilter(FilterPart filter) {
    filter_ = filter;
    const auto& fold = main_->m_BtnFilterFold;
    fold->m_CtrlIsAllFilter->SetSelectedIndex(filter == FilterPart::All);
    fold->m_BtnFold->m_CtrlIsAllFilter->SetSelectedIndex(filter == FilterPart::All);
    for (int i = 0; i < fold->m_ListFilterPanel->NumChildren(); i++)
        fold->m_ListFilterPanel->GetChildAt(i)->As<ui::Button>()->SetSelected(i == static_cast<int>(filter));
    FillList<UI_BtnFilterItem>(fold->m_BtnFold->m_ListSelectedFilter, std::vector{filter},
                               [](UI_BtnFilterItem& shown, FilterPart part) { shown.Init(part); });
}

// Rebuilds the list and looks for the selection in it. With given_ set, the list holds what that
// item can be exchanged for, and filter_ has no say.
void WeaponChangeInputView::Refresh() {
    std::vector<WeaponExchange::Item> items = given_ ? WeaponExchange::Wishable(*given_) : ItemsToGive();
    const auto found = std::ranges::find_if(items, [this](const auto& item) { return IsSelected(*item); });
    // The place and isShown are worked out before items is moved into the grid, since `found`
    // can't be compared with items.end() after that.
    const auto place = static_cast<int>(found - items.begin());
    const bool isShown = found != items.end();
    // With a weapon chosen and the filter set to Smash, the choice is kept while the button goes
    // grey; going back to Weapon enables it again. Under All, or among the wished items, a choice
    // that isn't in the list is gone for good.
    const bool isFiltered = !given_ && filter_ != FilterPart::All; // a hidden choice comes back with its kind
    if (!isShown && !isFiltered) selected_ = nullptr;
    main_->m_BtnNext->SetGreyed(!isShown);
    grid_.Show(std::move(items));
    grid_.Redraw();
    main_->m_list->ScrollToView(isShown ? place : 0);
}

std::vector<WeaponExchange::Item> WeaponChangeInputView::ItemsToGive() const {
    std::vector<WeaponExchange::Item> items;
    for (const FilterPart part : Filters) {
        // All is no kind of its own and is skipped; as the filter it lets every other kind
        // through.
        if (part == FilterPart::All || (filter_ != FilterPart::All && filter_ != part)) continue;
        if (part == FilterPart::Weapon)
            AddSorted(items, WeaponController::Instance().GetWeapons());
        else
            AddSorted(items, SkillStoneController::Instance().GetSkillStonesByType(StoneTypeOf(part)));
    }
    // Items with nothing to be exchanged for are dropped, so the second step has something to
    // offer for an item picked here.
    std::erase_if(items, [](const WeaponExchange::Item& item) { return WeaponExchange::Wishable(*item).empty(); });
    return items;
}

// Owned items are identified by their unique ids, wished ones by their kind.
bool WeaponChangeInputView::IsSelected(const IMorphable& item) const {
    return selected_ && item.Type == selected_->Type && item.ID == selected_->ID && item.UID == selected_->UID;
}

void WeaponChangeInputView::DrawCell(Cell& cell, IMorphable* item) {
    cell.Refresh(item, CultivateType::WeaponGeneral, false);
    cell.m_CtrlSelected->SetSelectedIndexSilently(item && IsSelected(*item));
    cell.m_CtrlDetailBtn->SetSelectedIndex(item != nullptr);
    // An empty cell still needs the lines above, which clear its selection mark and detail button.
    // What follows dereferences the item.
    if (!item) return;
    cell.m_BtnInfo->As<ui::General::UI_BtnCultivateInfo>()->RefreshByStuff(*item);
    // The handler holds a reference of its own instead of the raw pointer, because it can run long
    // after this call.
    cell.m_BtnInfo->OnClick().Set([held = WeaponExchange::Item(item)](ui::EventContext& context) {
        context.StopPropagation(); // it doesn't select the item
        WeaponExchange::ShowDetails(*held);
    });
}

void WeaponChangeInputView::Select(IMorphable* item) {
    if (!item) return;
    selected_ = item;
    main_->m_BtnNext->SetGreyed(false);
    grid_.Redraw();
}

// The button's grey state decides, not selected_, which may still hold an item that the filter
// hides.
void WeaponChangeInputView::OnNext() {
    const bool isChosen = !main_->m_BtnNext->IsGreyed();
    if (!isChosen && given_)
        return MessageBoxView::ShowTips(MessageType::PleaseSelectWeaponWant, WeaponExchange::KindName(given_.Get()));
    if (!isChosen) return MessageBoxView::ShowTips(MessageType::PleaseSelectWeaponCost);
    const WeaponExchange::Item picked = selected_;
    CloseSelf();
    if (onPicked_) onPicked_(picked);
}

// --- confirming

void WeaponChangeDialogView::Show(WeaponExchange::Item left, WeaponExchange::Item right, bool isUndo,
                                  Action onConfirmed) {
    UIManager::Instance().Show<WeaponChangeDialogView>(std::move(left), std::move(right), isUndo,
                                                       std::move(onConfirmed));
}

void WeaponChangeDialogView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::WeekendSign::UI_WeaponChangeDialogWnd>();
    main_->m_BtnMoreThingk->OnClick().Set(Bind<&WeaponChangeDialogView::CloseSelf>(this));
    main_->m_BtnExit->OnClick().Set(Bind<&WeaponChangeDialogView::CloseSelf>(this));
    main_->m_BtnConfirm->OnClick().Set(Bind(this, [this] {
        // The callback is fetched while the window is still open and runs after it has closed. The
        // other two buttons only close, so they never run it.
        const auto onConfirmed = Param<Action>(3);
        CloseSelf();
        if (onConfirmed) onConfirmed();
    }));
}

void WeaponChangeDialogView::OnShow() {
    const bool isUndo = Param<bool>(2);
    const auto fill = [](ui::Loader& input, const WeaponExchange::Item& item, bool isMasked) {
        const auto cell = input.Content<ui::General::UI_CultivateCom>();
        cell->Refresh(item.Get(), CultivateType::WeaponGeneral, false);
        cell->m_CtrlMask->SetSelectedIndex(isMasked);
        input.OnClick().Set([item] { WeaponExchange::ShowDetails(*item); });
    };
    // An exchange masks only the right item, which is yet to be had. An undo masks the left one,
    // and the right one too if the player no longer owns it.
    const bool isRightOwned = isUndo && WeaponExchange::FindOwned(Param<WeaponExchange::Item>(1).Get());
    fill(*main_->m_input1, Param<WeaponExchange::Item>(0), isUndo);
    fill(*main_->m_input2, Param<WeaponExchange::Item>(1), !isRightOwned);

    // An undo isn't held up by the cooldown, so it gets no countdown. When the time is up, Refresh
    // asks for the cooldown again and can enable the confirm button in the open window.
    if (const int64_t end = WeekendSignController::Instance().WeaponChangeCDEnd(); end != 0 && !isUndo)
        Shown().Add(Countdown::Run(main_->m_countdown, end,
                                   {.variable = "time",
                                    .format = &TimeFormulateHelper::TimeFormulate,
                                    .onEnd = Bind<&WeaponChangeDialogView::Refresh>(this)}));
    Refresh();
}

void WeaponChangeDialogView::Refresh() {
    enum StatePage { CanChange, CoolingDown, CanUndo, CannotUndo };
    const WeekendSignController& controller = WeekendSignController::Instance();
    // An exchange depends only on the cooldown, where 0 means none. An undo depends only on
    // whether the item received is still owned. The values of StatePage are the page numbers of
    // m_ctrlState.
    const StatePage state = !Param<bool>(2) ? (controller.WeaponChangeCDEnd() != 0 ? CoolingDown : CanChange)
                            : WeaponExchange::FindOwned(controller.Model().WeaponChangeTo.Get()) ? CanUndo
                                                                                                 : CannotUndo;
    main_->m_ctrlState->SetSelectedIndex(state);
    main_->m_BtnConfirm->SetEnabled(state == CanChange || state == CanUndo);
}

// --- the result

void WeaponChangeResultView::Show(const StuffData::Stuffs& items, bool isUndo) {
    UIManager::Instance().Show<WeaponChangeResultView>(items, isUndo);
}

void WeaponChangeResultView::OnShow() {
    const auto main = ContentPanel()->As<ui::WeekendSign::UI_WeaponChangeResultWnd>();
    const auto items = Param<StuffData::Stuffs>(0);
    main->m_ctrlState->SetSelectedIndex(Param<bool>(1));
    // Page 1 appears only when more than one item came, so a single item shows page 0.
    main->m_CtrlOtherReward->SetSelectedIndex(items.size() > 1);
    FillList<ui::General::UI_CultivateCom>(main->m_list, items, [](auto& cell, const Ref<StuffData>& item) {
        cell.Refresh(item, CultivateType::WeaponGeneral, false);
        cell.OnClick().Set([item] {
            // The list can mix weapons or stones with ordinary goods, and the type at run time
            // decides which details open.
            if (auto* piece = dynamic_cast<IMorphable*>(item.Get()))
                WeaponExchange::ShowDetails(*piece);
            else
                GoodsPopupView::Show(*item);
        });
    });
}

} // namespace client
