/*
 * Lets the player pick a kind of morph material in a carousel, put single units of it into slots
 * and open the choice of what to exchange them for. Nearly every change goes through
 * RefreshByTransform, which rebuilds the kinds, the middle position, the material list and the
 * slots from inputFodder_ and the stocks. Taps therefore only alter the inputs and then refresh.
 * Bind must come first, since the other drawing methods use the main component that it stores.
 * ClearInputs alone draws nothing.
 */
#include "client/features/heroes/morph/views/TransformTab.h"

#include "client/features/heroes/morph/views/MatTransformView.h"
#include "client/features/heroes/morph/views/MorphBag.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"

#include <algorithm>

namespace client {

using config::MessageType;
using ui::Morph::UI_ComFilterType;

namespace {

constexpr int32_t IndexOffset = 1; // the blank item before the carousel's first kind

} // namespace

void TransformTab::Bind(ui::Morph::UI_MorphMain& main) {
    main_ = &main;
    main.m_BtnTransform->OnClick().Set([this] { OpenSelection(); });
    const auto bindSlot = [this](ui::Component* slot, size_t index) {
        slot->OnClick().Set([this, index] {
            // The slots are bound once, but the number of inputs is set later from the table, so a
            // slot may have no input behind it. Tapping such a slot or an empty one does nothing.
            if (index >= inputFodder_.size() || !inputFodder_[index]) return;
            inputFodder_[index] = nullptr;
            RefreshByTransform();
        });
    };
    bindSlot(main.m_ComTransformPanel->m_ComLeftSlot, 0);
    bindSlot(main.m_ComTransformPanel->m_ComRightSlot, 1);
    BindCarousel();
}

void TransformTab::BindCarousel() {
    ui::List& carousel = *main_->m_ComTransformPanel->m_ListTransformFilter;
    carousel.SetVirtual();
    carousel.SetItemRenderer([this](int index, ui::Element* element) {
        // Item 0 is blank, item 1 is kinds_[0], and the item after the last kind is blank again.
        const int32_t position = index - IndexOffset;
        const bool isBlank = position < 0 || position >= std::ssize(kinds_);
        const auto item = element->As<UI_ComFilterType>();
        SelectPage(item->m_CtrlEmpty, isBlank);
        if (!isBlank) SelectPage(item->m_CtrlType, kinds_[static_cast<size_t>(position)]);
        SelectPage(item->m_CtrlSelect, !isBlank && position == position_);
    });
    carousel.OnClickItem().Set([this](ui::EventContext& context) { OnCarouselTapped(context); });
    // Once the carousel rests, another kind may be in the middle, so the inputs of the previous
    // one are dropped before redrawing.
    carousel.On(ui::EventType::ScrollEnd).Set([this] {
        ClearInputs();
        RefreshByTransform();
    });
}

void TransformTab::ScrollToStart() {
    ui::List& carousel = *main_->m_ComTransformPanel->m_ListTransformFilter;
    if (carousel.NumItems() > 0) carousel.ScrollToView(0);
}

// -1 without a kind in the middle.
int32_t TransformTab::CurrentPosition() const {
    const ui::List& carousel = *main_->m_ComTransformPanel->m_ListTransformFilter;
    const auto middle = carousel.ApexChild();
    if (!middle) return -1;
    // The list is virtual and reuses its children, so a child's index says nothing about its kind
    // until it is converted to an item index.
    const int32_t position = carousel.ChildIndexToItemIndex(carousel.GetChildIndex(middle)) - IndexOffset;
    return position >= 0 && position < std::ssize(kinds_) ? position : -1;
}

void TransformTab::OnCarouselTapped(ui::EventContext& context) {
    ui::List& carousel = *main_->m_ComTransformPanel->m_ListTransformFilter;
    const int32_t index = carousel.ChildIndexToItemIndex(carousel.GetChildIndex(context.Data<ui::Element>()));
    const int32_t position = index - IndexOffset;
    // Only the kinds directly beside the middle react: with position_ at 2, taps on 1 and 3
    // scroll. With position_ at -1, kind 0 counts as a neighbour.
    const bool isNeighbour = std::abs(position - position_) == 1;
    if (isNeighbour && position >= 0 && position < std::ssize(kinds_)) carousel.ScrollToMiddleView(index, true);
}

void TransformTab::RefreshByTransform() {
    // Resizing keeps the inputs already chosen and adds empty slots when the table asks for more;
    // a negative number counts as none.
    inputFodder_.resize(static_cast<size_t>(std::max(0, config::Global::Define()->FodderConversionNeedNum)));
    kinds_.clear();
    // Kinds without materials get no place in the carousel, so positions index kinds_ and not the
    // enum.
    for (const MorphGoodsType kind : AllMorphGoodsTypes)
        if (!MorphController::GetMaterials(kind).empty()) kinds_.push_back(kind);
    SelectPage(main_->m_CtrlType, 1);
    // Both ends get a blank item, which lets the first and last kind reach the middle: 3 kinds
    // make 5 items.
    main_->m_ComTransformPanel->m_ListTransformFilter->SetNumItems(static_cast<int>(kinds_.size()) + 2 * IndexOffset);
    // Has to follow the rebuilt kinds_ and item count, which CurrentPosition relies on, and
    // precede the list refresh, because the renderer marks the item whose position equals
    // position_.
    position_ = CurrentPosition();
    main_->m_ComTransformPanel->m_ListTransformFilter->RefreshVirtualList();
    ShowMaterials();
    RefreshSlots();
}

void TransformTab::ShowMaterials() {
    std::vector<Ref<Fodder>> stocks;
    if (position_ >= 0)
        for (const int32_t id : MorphController::GetMaterials(kinds_[static_cast<size_t>(position_)]))
            if (const Ref<Fodder> stock = FodderController::Instance().GetFodderBy(id).Get(); stock && stock->Num > 0)
                stocks.push_back(stock);
    ui::Morph::UI_MorphBag& bag = *main_->m_ComBag;
    SelectPage(bag.m_CtrlState, 1);
    SelectPage(bag.m_CtrlEmpty, stocks.empty());
    // Bound on each refresh, as the list belongs to the morph bag and is merely borrowed here.
    materials_.Bind(bag.m_ListBag, [this](Cell& cell, Fodder* stock) { DrawMaterial(cell, stock); });
    materials_.OnTap = [this](Cell& cell, Fodder* stock) { OnMaterialTapped(cell, stock); };
    materials_.Show(std::move(stocks), false);
    materials_.Redraw();
}

void TransformTab::RefreshSlots() {
    ui::Morph::UI_ComTransformPanel& panel = *main_->m_ComTransformPanel;
    const auto show = [this](Maybe<ui::Controller> isFilled, ui::Component* slot, size_t index) {
        Fodder* input = index < inputFodder_.size() ? inputFodder_[index].Get() : nullptr;
        SelectPage(isFilled, input != nullptr);
        slot->As<Cell>()->RefreshAsTransformMat(input, 0, 0, true);
    };
    show(panel.m_CtrlShowLeftSlot, panel.m_ComLeftSlot, 0);
    show(panel.m_CtrlShowRightSlot, panel.m_ComRightSlot, 1);
    SelectPage(main_->m_BtnTransform->m_CtrlActive, IsFull());
    main_->m_BtnTransform->SetGreyed(!IsFull());
}

void TransformTab::ClearInputs() {
    std::ranges::fill(inputFodder_, nullptr);
}

int32_t TransformTab::UseCount(int32_t fodderID) const {
    return static_cast<int32_t>(
        std::ranges::count_if(inputFodder_, [&](const auto& input) { return input && input->ID == fodderID; }));
}

// Without any slots the inputs do not count as full, so a required number of 0 cannot open the
// selection.
bool TransformTab::IsFull() const {
    return !inputFodder_.empty() && std::ranges::find(inputFodder_, nullptr) == inputFodder_.end();
}

void TransformTab::DrawMaterial(Cell& cell, Fodder* stock) {
    const int32_t useCount = UseCount(stock->ID);
    cell.RefreshAsTransformMat(stock, useCount, useCount > 0, true);
    cell.m_BtnCancel->OnClick().Set([this, id = stock->ID](ui::EventContext& context) {
        // Keeps the tap from also reaching the cell, where it would put a unit of the same
        // material back in.
        context.StopPropagation();
        TakeOut(id);
    });
}

void TransformTab::TakeOut(int32_t fodderID) {
    // Searches from the back, so the last slot with this material is emptied first: inputs 7, 7, 9
    // become 7, empty, 9 when 7 is taken out.
    const auto input = std::find_if(inputFodder_.rbegin(), inputFodder_.rend(),
                                    [&](const auto& one) { return one && one->ID == fodderID; });
    if (input != inputFodder_.rend()) *input = nullptr;
    RefreshByTransform();
}

void TransformTab::OnMaterialTapped(Cell&, Fodder* stock) {
    // Units in the slots are not deducted from the stock, so they are counted against it here:
    // with 2 owned and 2 in slots, a third tap does nothing.
    if (UseCount(stock->ID) >= stock->Num) return;
    // Takes the first empty slot, which also refills a gap left by an earlier removal. The unit is
    // a separate Fodder with a count of 1, not the stock itself.
    const auto slot = std::ranges::find(inputFodder_, nullptr);
    if (slot == inputFodder_.end()) return MessageBoxView::ShowTips(MessageType::GeneralEnoughStuffTip);
    *slot = StuffFactory::GenerateFodder(stock->ID, 1);
    RefreshByTransform();
}

void TransformTab::OpenSelection() {
    if (!IsFull()) return MessageBoxView::ShowTips(MessageType::MatTransformStuffNotEnough);
    // With a blank or no item in the middle there is no kind to exchange within, and nothing
    // opens.
    if (position_ >= 0) MatTransformView::Show(inputFodder_, kinds_[static_cast<size_t>(position_)]);
}

} // namespace client
