/*
 * Lists the open leaderboards with their first places and opens one on a tap. Show asks
 * PublicRankController for the first places and creates the window only in the callback, passing
 * the reply along as a parameter. OnShow fills the list from that parameter, and OnResume requests
 * the data again, so both end in RfsRankEntranceList.
 */
#include "client/features/adventure/ranks/views/PublicRankCollectionView.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/adventure/ranks/views/PublicRankView.h"
#include "client/features/adventure/ranks/views/RankDecorators.h"
#include "client/features/progress/character/CharacterDataHelper.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/session/LogicServerData.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/PublicRankDataDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(PublicRankCollectionView)

namespace {

// Wraps a copy of the reply in an Object, so that it can travel as a Ref among the window's
// parameters and outlive the callback.
struct TopInfoParam final : Object {
    explicit TopInfoParam(const PublicRankController::TopInfo& top) : Top(top) {}
    const PublicRankController::TopInfo Top;
};

} // namespace

void PublicRankCollectionView::Show() {
    PublicRankController::Instance().RequestRankingTop([](const PublicRankController::TopInfo& top) {
        UIManager::Instance().Show<PublicRankCollectionView>(Make<TopInfoParam>(top));
    });
}

void PublicRankCollectionView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Ranking::UI_PublicRankCollectionView>();
    main_->m_BtnClose->OnClick().Set(Bind<&PublicRankCollectionView::CloseSelf>(this));
}

void PublicRankCollectionView::OnShow() {
    const auto server = PlayerController::Instance().CurrentLogicServerData();
    main_->m_TxtServerName->SetText(server ? server->Name() : std::string());
    if (const auto param = Param<Ref<TopInfoParam>>(0)) RfsRankEntranceList(param->Top);
}

void PublicRankCollectionView::OnResume() {
    // The guard ties the callback to the time the window is shown, because it uses this and the
    // reply may come late.
    PublicRankController::Instance().RequestRankingTop(
        Shown().Guard([this](const PublicRankController::TopInfo& top) { RfsRankEntranceList(top); }));
}

void PublicRankCollectionView::RfsRankEntranceList(const PublicRankController::TopInfo& top) {
    std::vector<const config::PublicRankDataDefine*> ranks;
    for (const config::PublicRankDataDefine& rank : battle::ConfigData().PublicRankData) {
        // Hidden and locked leaderboards are skipped silently; only a visible, open one that the
        // reply lacks is logged.
        if (!rank.ShowRank || !LockGate::Of(rank).IsOpen()) continue;
        if (top.TopInfo.Contains(static_cast<int32_t>(rank.Type)))
            ranks.push_back(&rank);
        else
            GAME_LOG_T("公用排行榜", "服务器的返回没有{0}排行榜数据", rank.Type);
    }
    using Row = ui::Ranking::UI_ComRankOverview;
    // The reply is captured by reference, so the rows must be filled before this method returns.
    FillList<Row>(main_->m_ListRanks, ranks, [&top](Row& row, const config::PublicRankDataDefine* rank) {
        // Can be dereferenced because the loop above kept only types that the reply contains.
        const protocol::RankMember& first = *top.TopInfo.Find(static_cast<int32_t>(rank->Type));
        row.m_CtrlRankType->SetSelectedIndex(static_cast<int>(rank->Type));
        UiToolkitExtension::RefreshValue(row.m_TxtTitle, "name", LocalizedStr(rank->Name));
        row.m_CurPlayerIcon->Rfs(first.CharacterPortrait, first.CharacterAvatarFrame);
        row.m_TxtPlayerName->SetText(CharacterDataHelper::GetDisplayName(first.Player, first.Name));
        PublicRankTypeInfoDecorator(*row.m_ComPoints).RfsPublicRankTypeInfo(rank->Type, first.Score);
        // The tap comes later, so the handler holds a copy of the type and not the reply.
        row.m_BtnRankEntry->OnClick().Set([type = rank->Type] { PublicRankView::Show(type); });
    });
}

} // namespace client
