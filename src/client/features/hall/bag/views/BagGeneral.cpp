/*
 * Draws a bag page: a grid of items, and a panel that describes one of them. InitData or Sort sets
 * the list and makes its first item current, RefreshView draws it, and a tap moves the selection
 * and reports the item through OnSelectStuff. The highlight belongs to a cell but the selection to
 * an item, so RenderStuff matches the two again whenever a cell is drawn. The panel chooses
 * between a plain description, one with jump links and one for gift packs.
 */
#include "client/features/hall/bag/views/BagGeneral.h"

#include "base/Logger.h"
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/hall/bag/views/ChoicePackRewardView.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/GiftPackController.h"
#include "client/features/progress/jump/JumpDecorator.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

namespace platform::ui::Knapsack {

using client::GeneralStuffShow;
using client::GiftPack;
using client::KnapsackController;
using client::SelectPage;
using client::StuffData;

COMPONENT(UI_BagGeneral)
COMPONENT(UI_ComGift)
COMPONENT(UI_InfoGeneral)

namespace {

// Compares values and not addresses, because fodder and token items are made anew each time a page
// is gathered. Null matches nothing, not even null.
bool IsSameItem(const StuffData* a, const StuffData* b) {
    return a && b && a->Type == b->Type && a->ID == b->ID && a->UID == b->UID;
}

// A description, and a button that shows the detailed one if there is one.
template <class Panel>
void ShowDescription(Panel& panel, const StuffData& stuff) {
    const std::string detail = stuff.DetailDescribe();
    panel.m_Desc->SetText(stuff.Describe());
    panel.m_btnDetailDesc->SetVisible(!detail.empty());
    panel.m_txtDeatailDesc->SetText(detail);
    // Folds the detail away if this item has none. Otherwise the page stays as the last item left
    // it.
    if (detail.empty()) SelectPage(panel.m_ctrlShowDetail, 0);
    // The handler outlives this call, so it takes its own handle to the controller and not the
    // reference to the panel.
    const Maybe<Controller> shown = panel.m_ctrlShowDetail;
    // Toggles: from page 0 the comparison gives true, which selects page 1, and from page 1 it
    // gives false, which selects page 0.
    panel.m_btnDetailDesc->OnClick().Set([shown] { SelectPage(shown, shown->SelectedIndex() == 0); });
}

} // namespace

// --- the grid

void UI_BagGeneral::OnConstruct() {
    UI_BagGeneralBase::OnConstruct();
    grid_.Bind(m_listStuffs, Bind<&UI_BagGeneral::RenderStuff>(this));
    grid_.OnTap = Bind<&UI_BagGeneral::ChangeSelectedSlot>(this);
}

void UI_BagGeneral::InitData(config::BagType bagType) {
    // Only loads the data. The grid shows it after the next RefreshView.
    selectedSlot_ = nullptr;
    stuffs_ = KnapsackController::Instance().GetStuffByBagType(bagType);
    // Selected without a call to OnSelectStuff, so the owner has to read CurrentStuff itself. It
    // is null on an empty page.
    CurrentStuff = IsEmpty() ? nullptr : stuffs_.front();
    GAME_LOG_T("背包", "当前有{0}个数据", stuffs_.size());
}

void UI_BagGeneral::Sort(SortKey (*keyOf)(const StuffData&)) {
    selectedSlot_ = nullptr;
    // The selection doesn't follow the item through the sort but returns to the first one of the
    // new order.
    stuffs_ = client::SortedBy(stuffs_, keyOf);
    CurrentStuff = IsEmpty() ? nullptr : stuffs_.front();
    RefreshView(cultivateType_);
}

void UI_BagGeneral::RefreshView(client::CultivateType cultivateType) {
    m_ctrlIsEmpty->SetSelectedPageSilently(IsEmpty() ? "Yes" : "No");
    // Set before the grid is drawn, since RenderStuff passes it to each cell.
    cultivateType_ = cultivateType;
    grid_.Show(stuffs_, false);
    grid_.Redraw();
}

void UI_BagGeneral::RenderStuff(Cell& cell, StuffData* stuff) {
    cell.Refresh(stuff, cultivateType_, false);
    SelectPage(cell.m_CtrlNew, KnapsackController::Instance().IsNew(*stuff));
    // Cells are reused for other items, so the one that now draws the current item takes over the
    // highlight.
    if (IsSameItem(stuff, CurrentStuff.Get()))
        SetSelectedSlot(&cell);
    else if (selectedSlot_ == &cell)
        selectedSlot_ = nullptr; // the cell shows another item now
}

void UI_BagGeneral::SetSelectedSlot(Cell* cell) {
    // The old highlight goes first. If the same cell is tapped again it is switched off and on,
    // and ends up highlighted.
    if (selectedSlot_) selectedSlot_->HideHighlight();
    selectedSlot_ = cell;
    cell->Highlight();
}

void UI_BagGeneral::ChangeSelectedSlot(Cell& cell, StuffData* stuff) {
    // Triggers OnBagMarksChanged while CurrentStuff is still the previous item.
    KnapsackController::Instance().RemoveNew(*stuff);
    // Hides the mark directly, as the grid isn't redrawn here and a weapon's own mark waits for
    // the server.
    SelectPage(cell.m_CtrlNew, 0);
    SetSelectedSlot(&cell);
    // Assigned before the callback, so a listener that reads CurrentStuff gets the tapped item.
    CurrentStuff = stuff;
    if (OnSelectStuff) OnSelectStuff(stuff);
}

// --- the description

void UI_InfoGeneral::Init(StuffData* stuff) {
    m_ctrlIsEmpty->SetSelectedPageSilently(stuff ? "No" : "Yes");
    // The fields keep the texts of the last item, behind the empty page.
    if (!stuff) return;
    m_name->SetText(stuff->Name());
    client::UiToolkitExtension::Set(m_txtNum, stuff->DisplayNum());
    m_loader->SetUrl(GeneralStuffShow::GetRewardComponentURL());
    GeneralStuffShow::RefreshAsReward(m_loader->Component(), stuff, {.clickable = false});
    // The links decide for fodder: without them it falls through to the plain description. Each
    // branch fills its panel before switching to it.
    if (stuff->Type == config::GoodsType::Fodder && !stuff->UIJumpWnds().empty()) {
        RefreshAsJump(*stuff);
        SelectPage(m_ctrlType, 1);
    } else if (auto* pack = dynamic_cast<GiftPack*>(stuff)) {
        RefreshAsGiftPack(*pack);
        SelectPage(m_ctrlType, 2);
    } else {
        ShowDescription(*m_comTxt, *stuff);
        SelectPage(m_ctrlType, 0);
    }
}

void UI_InfoGeneral::RefreshAsJump(const StuffData& stuff) {
    ShowDescription(*m_comJumper, stuff);
    // The list is reused between items, so the links of the last one have to go before new ones
    // are added.
    m_comJumper->m_listJump->RemoveChildrenToPool();
    for (const config::UIJumpWnd& link : stuff.UIJumpWnds())
        client::JumpDecoratorFactory::Generate(*m_comJumper->m_listJump, UI_GoodsMsgWndJumper::URL)->Init(link);
    // Comes last because the height depends on how many links were added.
    m_comJumper->m_listJump->ResizeToFit();
}

void UI_InfoGeneral::RefreshAsGiftPack(GiftPack& giftPack) {
    m_comGift->Set(giftPack);
    SelectPage(m_BtnOpen->m_CtrlType, !giftPack.ChoiceStuff().empty());
    // The captured reference keeps the pack alive for as long as the button holds this handler.
    m_BtnOpen->OnClick().Set([pack = Ref<GiftPack>(&giftPack)] {
        // Asked at the click and not when the panel is filled, since the answer may have changed
        // by then.
        if (!pack->CanOpenInBag(true)) return;
        // A pack without a choice is used at once, one per click. Otherwise the player picks in
        // another window first.
        if (pack->ChoiceStuff().empty())
            client::GiftPackController::Instance().RequestUseGiftPack(pack->ID, 1);
        else
            client::ChoicePackRewardView::Show(*pack);
    });
}

void UI_ComGift::Set(const GiftPack& giftPack) {
    const std::string detail = giftPack.DetailDescribe();
    SelectPage(m_CtrlHasDesc, !giftPack.Describe().empty());
    m_Desc->SetText(giftPack.Describe());
    SelectPage(m_CtrlHasDetail, !detail.empty());
    // Each pack starts with its detail folded, whatever was open for the last one.
    SelectPage(m_CtrlShowDetail, 0);
    m_txtDeatailDesc->SetText(detail);
    m_btnDetailDesc->OnClick().Set(Bind(this, [this] { SelectPage(m_CtrlShowDetail, 1); }));
    // Here page 1 stands for an empty list, the reverse of the two description controllers above.
    // A pack with two fixed items and no choice gets 0 for the fixed part and 1 for the choice
    // part.
    SelectPage(m_CtrlFixedShow, giftPack.NoRandomFixedStuff().empty());
    SelectPage(m_CtrlChoiceShow, giftPack.ChoiceStuff().empty());
    GeneralStuffShow::FillRewards(m_listReward, giftPack.NoRandomFixedStuff());
    GeneralStuffShow::FillRewards(m_listChoseReward, giftPack.ChoiceStuff());
}

} // namespace platform::ui::Knapsack
