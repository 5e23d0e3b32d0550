#include "client/ui/battle/rooms/RelicSlots.h"

#include "battle/rundata/GoodsProto.h"
#include "battle/rundata/RelicProto.h"
#include "client/ui/battle/rooms/RelicCells.h"
#include "client/ui/battle/rooms/RelicChooseView.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/MessageType.h"
#include "framework/mvc/UIManager.h"
#include "platform/input/Input.h"

#include <algorithm>

namespace client {

class EquipmentPropertyWndView;

RelicSlots::RelicSlots(ui::BattleRoom::UI_WndChangeRoom& window, Action onChanged)
    : window_(window), onChanged_(std::move(onChanged)) {
    window_.m_showcaseList->OnClickItem().Set(
        [this](ui::EventContext& context) { OnItemClick(*context.Data<Item>()); });
}

RelicSlots::~RelicSlots() = default;

void RelicSlots::Open(int32_t count, std::vector<Ref<battle::RelicProto>> package) {
    state_ = State::Choosing;
    relicPackage_ = std::move(package);
    slots_.assign(static_cast<size_t>(std::clamp(count, 0, MaxSlots)), {});
    Fill();
}

void RelicSlots::ShowResults(const std::vector<Ref<battle::RelicProto>>& relics, bool drops) {
    state_ = State::Results;
    slots_.clear();
    for (const Ref<battle::RelicProto>& relic : relics) {
        slots_.push_back({nullptr, Make<battle::GoodsProto>()});
        slots_.back().output->RelicProto = relic;
    }
    Fill();
    if (drops)
        for (Item* item : items_) item->m_dropAni->Play();
}

void RelicSlots::Fill() {
    items_.clear();
    selectedSlot_ = nullptr;
    FillList<Item>(window_.m_showcaseList, slots_, [this](Item& item, const RelicSlotData& slot, int index) {
        item.ResetLook();
        item.Refresh(index, slot);
        items_.push_back(&item);
    });
}

// The animations are alike, so the last one to start is the last to end.
void RelicSlots::PlayRise(Action then) {
    state_ = State::Given;
    if (items_.empty()) return then();
    for (Item* item : items_) item->m_riseAni->Play(item == items_.back() ? then : Action());
}

void RelicSlots::Update() {
    if (state_ != State::Results || !Input::IsPointerDown()) return;
    UIManager::Instance().Close<EquipmentPropertyWndView>();
    Highlight(nullptr);
}

int32_t RelicSlots::GetInputCount() const {
    return static_cast<int32_t>(UniqueIDs().size());
}

std::vector<int32_t> RelicSlots::UniqueIDs() const {
    std::vector<int32_t> ids;
    for (const RelicSlotData& slot : slots_)
        if (slot.input) ids.push_back(slot.input->UniqueID());
    return ids;
}

void RelicSlots::OnItemClick(Item& item) {
    if (state_ == State::Given || item.IsAnimating()) return;
    const RelicSlotData& slot = slots_.at(static_cast<size_t>(item.index));
    if (state_ == State::Choosing && !slot.input && relicPackage_.empty())
        return MessageBoxView::ShowTips(config::MessageType::NoRelic);
    Highlight(&item);
    if (state_ == State::Results) return ui::BattleRoom::OpenRelicProperties(slot.output->RelicProto, item);

    window_.m_ctrlSelect->SetSelectedIndex(1);
    const auto onResult = [this, index = item.index](RelicChooseView::Result result,
                                                     const Ref<battle::RelicProto>& relic) {
        Change(index, result == RelicChooseView::Result::PutOn ? relic : nullptr);
    };
    const auto onClose = [this] {
        window_.m_ctrlSelect->SetSelectedIndex(0);
        Highlight(nullptr);
    };
    RelicChooseView::Show(relicPackage_, slot.input, item.GetMiddlePos(), Bind(this, onResult), Bind(this, onClose));
}

void RelicSlots::Change(int32_t index, Ref<battle::RelicProto> relic) {
    if (state_ != State::Choosing) return;
    RelicSlotData& slot = slots_.at(static_cast<size_t>(index));
    if (slot.input) relicPackage_.push_back(slot.input);
    std::erase(relicPackage_, relic);
    slot.input = std::move(relic);
    items_[static_cast<size_t>(index)]->Refresh(index, slot);
    if (onChanged_) onChanged_();
}

void RelicSlots::Highlight(Item* item) {
    if (selectedSlot_) selectedSlot_->m_ctrlSelected->SetSelectedIndex(0);
    selectedSlot_ = item;
    if (item) item->m_ctrlSelected->SetSelectedIndex(1);
}

} // namespace client
