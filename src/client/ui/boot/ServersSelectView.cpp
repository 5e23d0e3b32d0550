/*
 * Sorts the servers known to PlayerController into three lists, draws them on two pages, and hands
 * the tapped one to the callback given to Show. OnBind builds the tabs and handlers, and OnShow
 * gathers pointers to the servers and fills the rows. A row keeps only the ID of its server, which
 * OnClickServer turns back into a server. The pointers are not kept once OnShow returns.
 */
#include "client/ui/boot/ServersSelectView.h"

#include "client/session/LogicServerData.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/List.h"
#include "ui/Login.h"

#include <algorithm>

namespace client {

VIEW(ServersSelectView)

void ServersSelectView::Show(SelectCall onSelected) {
    UIManager::Instance().Show<ServersSelectView>(std::move(onSelected));
}

void ServersSelectView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Login::UI_ServersSelectView>();
    main_->m_ButtonClose->OnClick().Set(Bind<&ServersSelectView::CloseSelf>(this));
    // Clears whatever the list already holds, so that exactly two tabs remain, with types 0 and 1.
    main_->m_ListTabs->RemoveChildrenToPool();
    for (const int type : {0, 1})
        main_->m_ListTabs->AddItemFromPool()->As<ui::Login::UI_BtnServerSelectTab>()->m_CtrlType->SetSelectedIndex(
            type);
    main_->m_ListTabs->OnClickItem().Set(
        Bind(this, [this] { main_->m_CtrlTab->SetSelectedIndex(main_->m_ListTabs->SelectedIndex()); }));
    main_->m_ListMyServers->OnClickItem().Set(Bind<&ServersSelectView::OnClickServer>(this));
}

void ServersSelectView::OnShow() {
    // Only the click handler links the tabs to the pages, so both are reset here.
    main_->m_ListTabs->SetSelectedIndex(0);
    main_->m_CtrlTab->SetSelectedIndex(0);
    Servers recommended;
    Servers all;
    Servers mine;
    for (const LogicServerData& server : PlayerController::Instance().AllLogicServerList()) {
        // The lists overlap: a recommended server on which the player has a PlayerID goes into all
        // three.
        all.push_back(&server);
        if (server.IsRecommend()) recommended.push_back(&server);
        if (server.PlayerID != 0) mine.push_back(&server);
    }
    // Recommended servers come with the highest ID first, the other two lists with the lowest: 3,
    // 7, 5 becomes 7, 5, 3 here and 3, 5, 7 below.
    std::ranges::stable_sort(recommended, std::greater(), &LogicServerData::ID);
    std::ranges::stable_sort(all, std::less(), &LogicServerData::ID);
    std::ranges::stable_sort(mine, std::less(), &LogicServerData::ID);
    ShowAllServers(recommended, all);
    Fill(*main_->m_ListMyServers, mine);
}

void ServersSelectView::ShowAllServers(const Servers& recommended, const Servers& all) {
    main_->m_ListAllServers->RemoveChildrenToPool();
    AddCategory(0, recommended);
    AddCategory(1, all);
}

void ServersSelectView::AddCategory(int type, const Servers& servers) {
    // An empty category is left out altogether, so no heading stands without servers.
    if (servers.empty()) return;
    const auto category = main_->m_ListAllServers->AddItemFromPool()->As<ui::Login::UI_ComServerCategory>();
    category->m_CtrlType->SetSelectedIndex(type);
    category->m_ListServers->OnClickItem().Set(Bind<&ServersSelectView::OnClickServer>(this));
    Fill(*category->m_ListServers, servers);
}

void ServersSelectView::Fill(ui::List& list, const Servers& servers) {
    // A category from the pool may still hold the rows of an earlier showing.
    list.RemoveChildrenToPool();
    for (const LogicServerData* server : servers) {
        const auto row = list.AddItemFromPool()->As<ui::Login::UI_ComServerItem>();
        row->SetData(server->ID);
        row->m_ComState->m_CtrlState->SetSelectedIndex(static_cast<int>(server->State));
        // Written for both cases, because a reused row may still show the page of its previous
        // server.
        row->m_CtrlShowPlayerInfo->SetSelectedIndex(server->PlayerID != 0);
        UiToolkitExtension::Set(row->m_TxtServerName, server->Name());
        if (server->PlayerID != 0)
            UiToolkitExtension::RefreshValues(row->m_TxtPlayerInfo,
                                              {{"lv", server->CharacterLv}, {"name", server->NickName}});
    }
    list.ResizeToFit();
}

// Looks the server up by id, because the list may have been replaced since it was drawn.
void ServersSelectView::OnClickServer(ui::EventContext& context) {
    const auto row = context.Data<ui::Element>();
    // A click without a row or without an ID is ignored, and the window stays open.
    if (!row) return;
    int32_t id = 0;
    if (!row->Data().TryGet(id)) return;
    for (const LogicServerData& server : PlayerController::Instance().AllLogicServerList()) {
        if (server.ID != id) continue;
        // A copy, so that the callback's argument stays valid even if the callback replaces the
        // server list.
        const LogicServerData chosen = server;
        if (const auto onSelected = Param<SelectCall>(0)) onSelected(chosen);
        // The loop must end here, since the callback may have changed the list that it walks.
        break;
    }
    // Also reached when the ID is no longer in the list; the window then closes without calling
    // back.
    CloseSelf();
}

} // namespace client
