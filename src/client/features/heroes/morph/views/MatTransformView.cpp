/*
 * Shows the materials to be given up, lists the ones they can become, and sends the chosen
 * exchange. OnShow reads the parameters that Show passed and fills the list; taps then go through
 * Select, which keeps the list, the target slot and the confirm button in step. Confirming runs
 * Convert, which closes the view on success.
 */
#include "client/features/heroes/morph/views/MatTransformView.h"

#include "client/features/items/cells/CellParts.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/Morph.h"

#include <algorithm>

namespace client {

VIEW(MatTransformView)

void MatTransformView::Show(const std::vector<Ref<Fodder>>& inputMat, MorphGoodsType targetType) {
    UIManager::Instance().Show<MatTransformView>(inputMat, targetType);
}

void MatTransformView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Morph::UI_MatTransformView>()->m_ComMatTransformSelector;
    targets_.Bind(main_->m_ListTarget, [this](Cell& cell, Fodder* candidate) {
        cell.RefreshAsTransformMat(candidate, 0, candidate == selectFodder_.Get() ? 2 : 0, true);
    });
    // A second tap on the chosen material clears the choice, as does a tap on the target slot.
    targets_.OnTap = [this](Cell&, Fodder* candidate) {
        Select(candidate == selectFodder_.Get() ? nullptr : candidate);
    };
    main_->m_ComTargetMat->OnClick().Set([this] { Select(nullptr); });
    main_->m_BtnConfirm->OnClick().Set(Bind<&MatTransformView::OnConfirm>(this));
}

void MatTransformView::OnShow() {
    // The indexes follow the order of the arguments in Show: materials first, then the target
    // kind.
    inputMat_ = Param<std::vector<Ref<Fodder>>>(0);
    const auto show = [this](ui::Component* slot, size_t index) {
        slot->As<Cell>()->RefreshAsTransformMat(index < inputMat_.size() ? inputMat_[index].Get() : nullptr, 0, 0,
                                                true);
    };
    show(main_->m_ComLeft, 0);
    show(main_->m_ComRight, 1);

    std::vector<Ref<Fodder>> candidates;
    for (const int32_t id : MorphController::GetMaterials(Param<MorphGoodsType>(1)))
        if (std::ranges::none_of(inputMat_, [&](const auto& input) { return input && input->ID == id; }))
            candidates.push_back(StuffFactory::GenerateFodder(id, 1));
    targets_.Show(std::move(candidates), false);
    // Resets the target slot and the confirm button, which may still show the choice of an earlier
    // opening.
    Select(nullptr);
}

void MatTransformView::OnHide() {
    selectFodder_ = nullptr;
    inputMat_.clear();
    targets_.Show({}, false);
}

void MatTransformView::Select(Fodder* fodder) {
    selectFodder_ = fodder;
    targets_.Redraw();
    main_->m_ComTargetMat->As<Cell>()->RefreshAsTransformMat(fodder, 0, 0, true);
    SelectPage(main_->m_BtnConfirm->m_CtrlActive, fodder == nullptr);
    main_->m_BtnConfirm->SetGreyed(!fodder);
}

void MatTransformView::OnConfirm() {
    // Without a target the tap ends in a tip, and Convert can rely on selectFodder_.
    if (!selectFodder_) return MessageBoxView::ShowTips(config::MessageType::MatTransformNoTarget);
    Shown().Run(Convert());
}

Task<> MatTransformView::Convert() {
    const int32_t toID = selectFodder_->ID;
    const bool isConverted = co_await MorphController::Instance().RequestFodderConversion(toID, inputMat_);
    // After a refusal the view stays open with the choice intact, so the player can try again.
    if (isConverted) CloseSelf();
}

} // namespace client
