/*
 * Shows the catalogue's entrance, the relic card lists and the popup for one card. The entrance
 * requests weapon and card data when shown and redraws its total on each BrochureUpdate. Its
 * OnShow and OnHide also bound the period in which views are counted. The card lists are read from
 * the controller once per showing; a tap there passes the card's id to the popup, which looks the
 * record up again.
 */
#include "client/features/heroes/collection/views/BrochureViews.h"

#include "client/features/heroes/collection/CardRelicController.h"
#include "client/features/heroes/collection/CollectionEvents.h"
#include "client/features/heroes/collection/views/ManualCells.h"
#include "client/features/items/cells/CellParts.h"
#include "client/ui/common/BagGrid.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/CardRelicDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

// Only the name is needed to show this view from the entrance.
class WeaponBrochureMainView;

VIEW(BrochureCatalogView, UICMD::BrochureUpdate)
VIEW(CardRelicBrochureMainView)
VIEW(CardRelicPopupView)

namespace {

// The lists with a single, designed component.
template <class Content>
Maybe<Content> OnlyChildOf(ui::List& list) {
    // The child must be created before it can be fetched. The result is empty if it isn't a
    // Content.
    list.SetNumItems(1);
    return list.GetChildAt(0)->As<Content>();
}

} // namespace

// --- the entrance

void BrochureCatalogView::Show() {
    UIManager::Instance().Show<BrochureCatalogView>();
}

void BrochureCatalogView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Manual::UI_BrochureCatalogView>();
    main_->m_BtnClose->OnClick().Set(Bind<&BrochureCatalogView::CloseSelf>(this));
    if (const auto entries = OnlyChildOf<ui::Manual::UI_ComHandbookCatalogList>(*main_->m_ListCatalog)) {
        entries->m_BtnRelicCatalogItem->OnClick().Set([] { UIManager::Instance().Show<CardRelicBrochureMainView>(); });
        entries->m_BtnWeaponCatalogItem->OnClick().Set([] { UIManager::Instance().Show<WeaponBrochureMainView>(); });
    }
}

void BrochureCatalogView::OnShow() {
    // Draws the total from what is already known, so the text doesn't wait for the server. Each of
    // the two requests below then leads to another redraw through OnCmd.
    RefreshSummary();
    BrochureController::Instance().RequestRefreshWeaponBrochureInfo();
    BrochureController::Instance().RequestRefreshCardRelicBrochureInfo();
    CardRelicController::Instance().TrackEnterManualUI();
}

void BrochureCatalogView::OnHide() {
    // The weapon view leaves its filters in the controller when it closes; they are dropped here,
    // with the entrance.
    BrochureController::Instance().ClearWeaponAllFilters();
    CardRelicController::Instance().TrackLeaveManualUI();
}

void BrochureCatalogView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::BrochureUpdate) RefreshSummary();
}

// Adds listed cards and collected weapons: 12 cards and 30 weapons show 42. Owned cards with a
// negative priority are left out, because GetCardRelicAvailableList skips them.
void BrochureCatalogView::RefreshSummary() {
    const auto cards = std::ssize(CardRelicController::Instance().GetCardRelicAvailableList());
    const auto weapons = std::ssize(BrochureController::Instance().CollectedWeaponID2NewDic);
    UiToolkitExtension::RefreshValue(main_->m_TxtUnlockSummary, "num", static_cast<int32_t>(cards + weapons));
}

// --- the relic cards

void CardRelicBrochureMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Manual::UI_CardRelicBrochureMain>();
    main_->m_BtnClose->OnClick().Set(Bind<&CardRelicBrochureMainView::CloseSelf>(this));
    lists_ = OnlyChildOf<ui::Manual::UI_ComLayoutList>(*main_->m_ListRollPanel);
    // Both lists share one handler, which needs nothing from the view and so captures nothing.
    const auto bindTaps = [](ui::List& list) {
        list.OnClickItem().Set([](ui::EventContext& context) {
            const auto cell = context.Data<ui::Element>()->As<ui::Manual::UI_RelicCard>();
            if (!cell) return;
            CardRelicPopupView::Show(cell->Card->ID);
            // Takes the mark off the tapped cell directly, as this view has no OnCmd that would
            // redraw it after the model changes.
            SelectPage(cell->m_CtrlNew, 0);
        });
    };
    bindTaps(*lists_->m_ListCollectItems);
    bindTaps(*lists_->m_ListNotCollectItems);
}

void CardRelicBrochureMainView::OnShow() {
    CardRelicController& cards = CardRelicController::Instance();
    cards.AddViewCardRelicManualCount();
    // Each list is fetched once and reused below, since every call builds a new vector and, for
    // the missing cards, new records.
    const CardRelicModel::Cards owned = cards.GetCardRelicAvailableList();
    const CardRelicModel::Cards missing = cards.GetCardRelicUnavailableList();
    FillCards(lists_->m_ListCollectItems, owned);
    FillCards(lists_->m_ListNotCollectItems, missing);
    UiToolkitExtension::RefreshValue(main_->m_TxtCollectedNum, "num", static_cast<int32_t>(owned.size()));
    // With every listed card owned there is no second group to separate.
    lists_->m_ComSplitter->SetVisible(!missing.empty());
    // Starts each showing at the top, wherever the list was scrolled before.
    main_->m_ListRollPanel->ScrollPane()->ScrollTop();
}

void CardRelicBrochureMainView::FillCards(Maybe<ui::List> list, const CardRelicModel::Cards& cards) {
    using Cell = ui::Manual::UI_RelicCard;
    // The model gives owned cards in the server's order and missing ones in table order; sorting
    // by id makes both lists follow the same rule.
    FillList<Cell>(list, SortedBy(cards, [](const CardRelicData& card) { return card.ID; }),
                   [](Cell& cell, const Ref<CardRelicData>& card) { cell.Refresh(*card); },
                   {.url = Cell::URL, .resize = true});
}

// --- one card

void CardRelicPopupView::Show(int32_t cardID) {
    UIManager::Instance().Show<CardRelicPopupView>(cardID);
}

void CardRelicPopupView::OnBind(ui::Component& pane) {
    pane.As<ui::Manual::UI_RelicPopup>()->m_BtnClose->OnClick().Set(Bind<&CardRelicPopupView::CloseSelf>(this));
}

// The id is the argument that Show passed on. An id without a row gives null, and then nothing is
// filled in, marked or counted.
void CardRelicPopupView::OnShow() {
    const auto cardID = Param<int32_t>(0);
    CardRelicController& cards = CardRelicController::Instance();
    const Ref<CardRelicData> card = cards.GetRelicCardByID(cardID);
    if (!card) return;
    const auto main = ContentPanel()->As<ui::Manual::UI_RelicPopup>();
    main->m_LoaderIcon->SetUrl(card->Icon(IconType::MediumIcon));
    // The flag serves as the page number: 0 for locked, 1 for unlocked.
    SelectPage(main->m_CtrlUnlock, card->IsUnlocked);
    main->m_TxtName->SetText(LocalizedStr(card->Config->Name));
    main->m_TxtLockDesc->SetText(LocalizedStr(card->Config->UnlockText));
    main->m_TxtCoreAffixe->SetText(LocalizedStr(card->Config->CoreAffixText));
    main->m_TxtDesc->SetText(LocalizedStr(card->Config->DescText));
    // A locked card sends nothing to the server, but looking at it still counts below.
    if (card->IsUnlocked) cards.RequestViewRelicCard({cardID});
    cards.AddViewCardRelicCount();
}

} // namespace client
