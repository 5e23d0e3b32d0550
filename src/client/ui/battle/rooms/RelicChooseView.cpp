/*
 * Shows a list of relics and reports which one the player puts on or takes off. Show packs its
 * arguments into a Request, which reaches OnShow as the view's parameter and serves as the state
 * of that one showing. Taps on the list go to SelectItem; the buttons go to Decide, which reports
 * the result and closes. OnHide then runs onClose, also when the pop-up closes without a decision.
 */
#include "client/ui/battle/rooms/RelicChooseView.h"

#include "battle/rundata/RelicProto.h"
#include "client/ui/battle/rooms/RelicCells.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/MessageType.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/input/Input.h"
#include "platform/loop/Loop.h"

namespace client {

class EquipmentPropertyWndView;

using ui::BattleRoom::UI_ComRelicEmpty;

VIEW(RelicChooseView)

struct RelicChooseView::Request {
    std::vector<Ref<battle::RelicProto>> relics; // the slot's own first
    // Null if the slot is empty; then nothing is selected at the start and there is nothing to
    // take off.
    Ref<battle::RelicProto> current;
    Vector2 point;
    ChooseResultDelegate onResult;
    Action onClose;
};

void RelicChooseView::Show(std::vector<Ref<battle::RelicProto>> relics, Ref<battle::RelicProto> current, Vector2 point,
                           ChooseResultDelegate onResult, Action onClose) {
    // Copied to the front before the move below empties it. OnShow relies on finding the slot's
    // own relic at index 0.
    if (current) relics.insert(relics.begin(), current);
    UIManager::Instance().Show<RelicChooseView>(std::make_shared<Request>(
        Request{std::move(relics), std::move(current), point, std::move(onResult), std::move(onClose)}));
}

void RelicChooseView::Close() {
    UIManager::Instance().Close<RelicChooseView>();
}

void RelicChooseView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleRoom::UI_RelicChoosePop>();
    main_->m_list->OnClickItem().Set(
        Bind(this, [this](ui::EventContext& context) { SelectItem(*context.Data<UI_ComRelicEmpty>(), true); }));
    main_->m_BtnCancel->OnClick().Set(Bind(this, [this] { Decide(Result::TakeOff); }));
    main_->m_BtnChoose->OnClick().Set(Bind(this, [this] { Decide(Result::PutOn); }));
}

void RelicChooseView::OnShow() {
    // An opening without a parameter gets an empty request, so the code below can use request_
    // without a check.
    request_ = Param(0, std::make_shared<Request>());
    // Points to a cell of the last showing, which the list may now fill with another relic.
    lastSelectedItem_ = nullptr;
    main_->m_ctrlButton->SetSelectedIndex(0);
    FillList<UI_ComRelicEmpty>(
        main_->m_list, request_->relics,
        [](UI_ComRelicEmpty& item, const Ref<battle::RelicProto>& relic) { item.Refresh(relic); });
    // Needs the filled list. The property window stays closed here, because the player hasn't
    // tapped on anything yet.
    if (request_->current) SelectItem(*main_->m_list->GetChildAt(0)->As<UI_ComRelicEmpty>(), false);
    main_->m_selectArrow->SetX(main_->RootToLocal(request_->point).x - main_->m_selectArrow->Width() / 2);
    Shown().Add(Loop::On(Phase::Update, [] {
        // A press anywhere closes the property window; a tap on a relic opens it again through
        // SelectItem.
        if (Input::IsPointerDown()) UIManager::Instance().Close<EquipmentPropertyWndView>();
    }));
}

void RelicChooseView::OnHide() {
    UIManager::Instance().Close<EquipmentPropertyWndView>();
    // The request is taken out of the member before the call, so onClose can't run a second time
    // for it, even if it leads back here.
    if (const auto request = std::exchange(request_, nullptr); request && request->onClose) request->onClose();
}

void RelicChooseView::SelectItem(UI_ComRelicEmpty& item, bool showsProperties) {
    if (lastSelectedItem_) lastSelectedItem_->m_ctrlSelected->SetSelectedIndex(0);
    lastSelectedItem_ = &item;
    item.m_ctrlSelected->SetSelectedIndex(1);
    // The comparison serves as the page index: 1 for the slot's own relic, 0 for another.
    main_->m_ctrlButton->SetSelectedIndex(item.proto == request_->current);
    if (showsProperties) ui::BattleRoom::OpenRelicProperties(item.proto, *item.m_goodsHold);
}

void RelicChooseView::Decide(Result result) {
    if (!lastSelectedItem_) return MessageBoxView::ShowTips(config::MessageType::PleaseChooseRelic);
    // This copy keeps the request alive if onResult closes the pop-up, since OnHide lets go of
    // request_.
    const std::shared_ptr<Request> request = request_;
    // Taking off means the slot's own relic, whichever one is selected. If the slot is empty, the
    // relic is null and the pop-up closes without a result.
    const Ref<battle::RelicProto> relic = result == Result::PutOn ? lastSelectedItem_->proto : request->current;
    if (relic && request->onResult) request->onResult(result, relic);
    Close();
}

} // namespace client
