/*
 * Runs the bag window, whose pages each pair an item grid with a description panel. OnShow loads
 * the items of all pages, and ChangePage then only has to draw the chosen one through Activate.
 * Stock events and the refresh command both ask rebuild_ for a Rebuild, which reloads the pages
 * and activates the current one again.
 */
#include "client/features/hall/bag/views/KnapsackView.h"

#include "base/Logger.h"
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/FodderEvents.h"
#include "client/features/items/stuff/KnapsackEvents.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(KnapsackView, UICMD::RefreshKnapsack)

void KnapsackView::Show() {
    UIManager::Instance().Show<KnapsackView>();
}

void KnapsackView::Close() {
    UIManager::Instance().Close<KnapsackView>();
}

void KnapsackView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Knapsack::UI_KnapsackMain>();
    const auto add = [this](std::string name, config::BagType type, auto& page) {
        bagPages_.push_back({std::move(name), type, page.m_bagProp, page.m_InfoWndProp});
    };
    add("Prop", config::BagType::Prop, *main_->m_PageProp);
    add("Token", config::BagType::Token, *main_->m_PageToken);
    add("Consumables", config::BagType::Consumables, *main_->m_PageConsumables);
    const Maybe<ui::Button> tabs[] = {main_->m_tabMaterial, main_->m_tabToken, main_->m_TabConsumables};
    // The click handlers keep references to elements of bagPages_, so they are bound only after
    // the last push_back, which could move the elements. The order of tabs must match the order of
    // the add calls.
    for (size_t i = 0; i < bagPages_.size(); i++) {
        const Page& page = bagPages_[i];
        tabs[i]->OnClick().Set(Bind(this, [this, &page] { ChangePage(page); }));
        page.bag->OnSelectStuff = [info = page.info](StuffData* stuff) {
            GAME_LOG_T("背包", "点击了:{0}", stuff->Format());
            info->Init(stuff);
        };
    }
}

void KnapsackView::OnShow() {
    for (const Page& page : bagPages_) page.bag->InitData(page.bagType);
    // The window opens on the page added last, the consumables.
    ChangePage(bagPages_.back());
    Shown().Add(EventDispatcher::Listen(EventDef::OnFodderChanged, [this](Fodder*) { rebuild_.Request(); }));
}

void KnapsackView::OnHide() {
    // Drops a rebuild that is still waiting; the null currentPage_ makes Rebuild return early as
    // well.
    rebuild_.Cancel();
    currentPage_ = nullptr;
}

void KnapsackView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RefreshKnapsack) rebuild_.Request();
}

void KnapsackView::ChangePage(const Page& page) {
    main_->m_ctrlCurrentTab->SetSelectedPage(page.name);
    if (currentPage_) GAME_LOG_T("背包", "{0}被取消激活", currentPage_->name);
    currentPage_ = &page;
    Activate(page);
}

void KnapsackView::Activate(const Page& page) {
    GAME_LOG_T("背包", "{0}被激活", page.name);
    // The new mark is removed before RefreshView, so the grid is drawn without it.
    if (StuffData* shown = page.bag->CurrentStuff.Get()) KnapsackController::Instance().RemoveNew(*shown);
    page.bag->RefreshView(CultivateType::BaseComInfo);
    page.info->Init(page.bag->CurrentStuff);
}

void KnapsackView::Rebuild() {
    if (!currentPage_) return;
    // Only the consumables page keeps its selection over a reload. The Ref holds the item while
    // InitData replaces the lists.
    const Ref<StuffData> chosen =
        currentPage_->bagType == config::BagType::Consumables ? currentPage_->bag->CurrentStuff : nullptr;
    for (const Page& page : bagPages_) page.bag->InitData(page.bagType);
    // A stack that has been used up is not chosen again; the page then keeps the selection it has
    // after InitData.
    if (chosen && chosen->Num > 0) currentPage_->bag->CurrentStuff = chosen;
    Activate(*currentPage_);
}

} // namespace client
