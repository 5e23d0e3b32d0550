/*
 * Shows the line-up with its slots, the fighter's attributes and model, and the unlocked affixes.
 * OnBind sets the button handlers once, OnShow subscribes to the red dots, and from then on the
 * dots update their buttons by themselves. Everything else is drawn by RefreshView, on opening and
 * after each of the two commands in OnCmd. Its steps read the line-up from RetinueController each
 * time, so the view keeps no copy that could go stale.
 */
#include "client/features/heroes/retinues/views/RetinueMainView.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/ascension/views/AscendMainView.h"
#include "client/features/heroes/retinues/RetinueEvents.h"
#include "client/features/heroes/retinues/views/RetinueCells.h"
#include "client/features/heroes/retinues/views/RetinueListViews.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/popups/GoodsPopupView.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/ui/common/FGUIUtility.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "client/utility/StringUtility.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RetinueDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"

#include <algorithm>

namespace client {

VIEW(RetinueMainView, UICMD::RefreshRetinueMainView, UICMD::OnRetinueBagChange)
VIEW(RetinueInfoWnd)

void RetinueMainView::Show() {
    UIManager::Instance().Show<RetinueMainView>();
}

void RetinueMainView::ShowSources() {
    // Without a matching fodder nothing opens.
    if (const auto fodder = FodderController::Instance().GetFodderBy(config::Global::Define()->GetRetinueFodderID))
        GoodsPopupView::Show(*fodder);
}

void RetinueMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Retinue::UI_RetinueView>();
    main_->m_BtnClose->OnClick().Set(Bind<&RetinueMainView::CloseSelf>(this));
    main_->m_BtnGetRetinue->OnClick().Set(&RetinueMainView::ShowSources);
    main_->m_BtnRetinueBag->OnClick().Set([] { RetinueBagView::Show(); });
    main_->m_BtnRetinuieAscend->OnClick().Set([] { AscendMainView::Show(AscendPart::Retinue); });
    main_->m_ComRetinueDetail->m_BtnAttributeDetail->OnClick().Set([] { RetinueInfoWnd::Show(); });
    fightRetinueModel_.TurnByDragging(main_->m_Touch);
}

void RetinueMainView::OnShow() {
    RedPointController& dots = RedPointController::Instance();
    // The bag button has two marks, each with a controller of its own: this one for new retinues,
    // and the red point for stronger ones.
    Shown().Add(dots.SubscribeAndCheck(RPath::Retinue_New, [this](IRedPoint* dot) {
        SelectPage(main_->m_BtnRetinueBag->m_CtrlHasNew, dot->Active());
    }));
    Shown().Add(dots.SubscribeAndCheck(RPath::Retinue_Strong, [this](IRedPoint* dot) {
        SelectPage(main_->m_BtnRetinueBag->m_CtrlRedPoint, dot->Active());
    }));
    Shown().Add(dots.SubscribeAndCheck(RPath::HasRetinueCanAscend, [this](IRedPoint* dot) {
        SelectPage(main_->m_BtnRetinuieAscend->m_CtrlRedPoint, dot->Active());
    }));
    RefreshView();
}

void RetinueMainView::OnHide() {
    // The model is shown again by RefreshView in the next OnShow.
    fightRetinueModel_.Clear();
}

void RetinueMainView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RefreshRetinueMainView || cmd.Cmd == UICMD::OnRetinueBagChange) RefreshView();
}

void RetinueMainView::RefreshView() {
    const auto owned = RetinueController::Instance().GetAllRetinueData();
    // Compares table ids, not unique ids, so several copies of one retinue count as one kind
    // found.
    const auto isFound = [&](const config::RetinueDefine& row) {
        return std::ranges::any_of(owned, [&](const auto& one) { return one->RetinueID() == row.ID; });
    };
    // The button is there as long as at least one kind in the table is missing, and disappears
    // when the last one is owned.
    main_->m_BtnGetRetinue->SetVisible(!std::ranges::all_of(battle::ConfigData().Retinue, isFound));
    RefreshSlots();
    RefreshDetailAttributes();
    RefreshSlotAffixes();
    RefreshModel();
}

void RetinueMainView::RefreshSlots() {
    using Slot = ui::Retinue::UI_ComRetinueSlot;
    const RetinueController& retinues = RetinueController::Instance();
    // Asked once for all slots, since the answer is the same for each of them.
    const bool hasCandidate = retinues.HasCandidateForLineUp();
    const auto refresh = [hasCandidate](Slot& slot, RetinueData* retinue, int32_t index) {
        slot.Refresh(retinue, index, true);
        // Must come after Refresh, which selects page 1 or 2 for a retinue in the line-up. On this
        // screen each slot stays on page 0.
        SelectPage(slot.m_CtrlState, 0);
        // Only an empty slot gets the dot, and only if some retinue could fill it.
        SelectPage(slot.m_CtrlRedPoint, !retinue && hasCandidate);
    };
    refresh(*main_->m_ComMainSlot, retinues.FightRetinue().Get(), 0);
    // The list counts supports from 0, but position 0 of the line-up is the fighter, so the second
    // support cell stands for position 2.
    FillList<Slot>(main_->m_ListHelperSlots, retinues.SupportRetinues(),
                   [&](Slot& slot, const Ref<RetinueData>& one, int index) { refresh(slot, one.Get(), index + 1); });
}

void RetinueMainView::RefreshDetailAttributes() {
    using config::Attribute;
    using Row = ui::Retinue::UI_ComAttr;
    ui::Retinue::UI_ComRetinueDetail& detail = *main_->m_ComRetinueDetail;
    const Maybe<RetinueData> fighting = RetinueController::Instance().FightRetinue();
    SelectPage(detail.m_CtrlHasFight, fighting != nullptr);
    // The rest describes the fighter, and the page selected above already tells that there is
    // none.
    if (!fighting) return;
    UiToolkitExtension::RefreshValue(detail.m_TxtFightRetinueName, "name", fighting->Name());

    // Fixes which attributes are shown and in what order. One that the fighter lacks stays at 0
    // instead of vanishing.
    std::vector<std::pair<Attribute, float>> shown{{Attribute::MaxHP, 0.f}, {Attribute::Attack, 0.f}};
    // Takes only the rates for the fight. Attributes other than the two above are passed over.
    for (const RetinueAttr& attr : fighting->TotalRetinueAttr())
        for (auto& [type, value] : shown)
            if (type == attr.AttributeType) value = attr.FightValue;
    FillList<Row>(detail.m_ListAttribute, shown, [](Row& row, const auto& attr) {
        row.m_miniIcon->SetUrl(ItemUtility::GetAttributeIconURL(attr.first, IconType::MiniIcon));
        row.m_TxtValue->SetText(FloatUtility::ToAttributePercentStr(attr.second));
    });
}

// Collects one line per affix to be shown, in the order of the line-up, and then fills the list in
// one go.
void RetinueMainView::RefreshSlotAffixes() {
    struct Line {
        int32_t affixID;
        std::string icon;
        bool isFight;
    };
    std::vector<Line> lines;
    for (const Ref<RetinueData>& retinue : RetinueController::Instance().ActiveRetinue()) {
        if (!retinue) continue;
        const config::List<int32_t> affixes = retinue->AffixesID();
        // Capped by the length of the list, so that an index below `unlocked` is always valid:
        // with 4 unlocked but 3 affixes in the table it is 3.
        const int32_t unlocked = std::min(retinue->UnlockAffixesNum(), affixes.Count());
        const auto add = [&](int32_t position, bool isFight) {
            // The positions of a support come from the config table and may point at a locked
            // affix or at none. Those are left out.
            if (position >= 0 && position < unlocked)
                lines.push_back({affixes[position], retinue->Icon(IconType::MediumIcon), isFight});
        };
        // The fighter shows all its unlocked affixes. A support shows at most the three that its
        // table row picks: with positions 0, 2 and 4 and 3 unlocked affixes, those at 0 and 2
        // appear.
        if (retinue->IsFightRetinue()) {
            for (int32_t i = 0; i < unlocked; i++) add(i, true);
        } else {
            const auto row = retinue->Define();
            for (const int32_t position :
                 {row->ShowAffixesIDSubscript1, row->ShowAffixesIDSubscript2, row->ShowAffixesIDSubscript3})
                add(position, false);
        }
    }
    using Row = ui::Retinue::UI_ComRetinueSlotDetail;
    FillList<Row>(main_->m_ComRetinueDetail->m_ListRetinueSlotDetail, lines,
                  [](Row& row, const Line& line) { row.Refresh(line.affixID, line.icon, line.isFight); });
}

void RetinueMainView::RefreshModel() {
    const Maybe<RetinueData> fighting = RetinueController::Instance().FightRetinue();
    if (!fighting) return fightRetinueModel_.Clear();
    // The size set in the layout, 1 if there is none, times the factor of this retinue: 100 and
    // 1.2 give 120.
    const float scale = FGUIUtility::GetFloatParam(*main_->m_model, "scale", 1) * fighting->Define()->ScalingFactor;
    // A failed load is only logged; the rest of the screen has been drawn by then.
    if (!fightRetinueModel_.Show(main_->m_model, fighting->ModelName() + "_UI",
                                 {.scale = scale, .pool = PoolType::HALL_MODEL}))
        GAME_ERROR("加载随从失败");
}

void RetinueInfoWnd::Show() {
    UIManager::Instance().Show<RetinueInfoWnd>();
}

void RetinueInfoWnd::OnBind(ui::Component& pane) {
    pane.As<ui::Retinue::UI_RetinueInfoWnd>()->m_ButtonClose->OnClick().Set(Bind<&RetinueInfoWnd::CloseSelf>(this));
}

} // namespace client
