/*
 * Shows one leaderboard: a podium, the remaining places in a scrolling list and the player's own
 * row. Show requests the list first and opens the window with the reply, which OnShow keeps in
 * list_ for the three Rfs methods. The list and the own row share RfsRow, while the podium has its
 * own controls. Hero models are released when the window hides, the looping effects only when it
 * is unbound.
 */
#include "client/features/adventure/ranks/views/PublicRankView.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/ranks/views/RankDecorators.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/character/CharacterDataHelper.h"
#include "client/features/social/profile/views/PlayerInfoView.h"
#include "client/presentation/models/ModelLoadController.h"
#include "client/session/LogicServerData.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/PublicRankDataDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(PublicRankView)

void PublicRankView::Show(config::PublicRankType rankType) {
    PublicRankController::Instance().RequestTryGetPublicRankList(rankType, [rankType](const auto& list) {
        // The reply is copied into a parameter object, as the window needs it after this callback
        // has ended.
        UIManager::Instance().Show<PublicRankView>(rankType, Make<PublicRankListParam>(list));
    });
}

void PublicRankView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Ranking::UI_PublicRankView>();
    main_->m_BtnClose->OnClick().Set(Bind<&PublicRankView::CloseSelf>(this));
}

void PublicRankView::OnUnbind() {
    for (HostedEffect& effect : globalEffects_) effect.Clear();
    for (HostedEffect& effect : placeEffects_) effect.Clear();
}

void PublicRankView::OnShow() {
    rankType_ = Param<config::PublicRankType>(0);
    list_ = Param<Ref<PublicRankListParam>>(1);
    const auto define = battle::ConfigData().GetPublicRankDataByType(rankType_);
    // Has to come before the refreshes below, which use both without another check.
    if (!define || !list_) return CloseSelf();
    // Must be set before RfsPodium, which reads this control to choose between models and icons.
    main_->m_CtrlShowModel->SetSelectedIndex(define->ShowUIMode);
    UiToolkitExtension::RefreshValue(main_->m_TxtRankName, "name", LocalizedStr(define->Name));
    const auto server = PlayerController::Instance().CurrentLogicServerData();
    UiToolkitExtension::RefreshValue(main_->m_TxtServerName, "name", server ? server->Name() : std::string());
    main_->m_ComPointsTitle->m_CtrlRankType->SetSelectedIndex(static_cast<int>(rankType_));
    globalEffects_[0].Loop(main_->m_Fx_PublicRank_00, "UEF_PublicRank_00");
    globalEffects_[1].Loop(main_->m_Fx_PublicRank_04, "UEF_PublicRank_03");
    RfsPodium();
    RfsRankList();
    RfsSelfRank();
}

void PublicRankView::OnHide() {
    // The models are built again by RfsPodium on the next OnShow.
    for (HostedModel& model : heroModels_) model.Clear();
}

void PublicRankView::RfsPodium() {
    struct Place {
        ui::TextField* name;
        ui::Component* points;
        ui::Graph* model;
        ui::Ranking::UI_PlayerIcon* icon;
        ui::Component* touchPanel;
        ui::Graph* effect;
        std::string_view effectName;
    };
    // One entry for each place, from the first on, so the index below serves the controls, the
    // models, the effects and the members alike.
    const Place places[PodiumPlaces] = {
        {main_->m_TxtTop1PlayerName, main_->m_ComTop1Points, main_->m_Top1Model, main_->m_Top1Icon,
         main_->m_Top1ModelTouchPanel, main_->m_Fx_PublicRank_01, "UEF_PublicRank_01"},
        {main_->m_TxtTop2PlayerName, main_->m_ComTop2Points, main_->m_Top2Model, main_->m_Top2Icon,
         main_->m_Top2ModelTouchPanel, main_->m_Fx_PublicRank_02, "UEF_PublicRank_02"},
        {main_->m_TxtTop3PlayerName, main_->m_ComTop3Points, main_->m_Top3Model, main_->m_Top3Icon,
         main_->m_Top3ModelTouchPanel, main_->m_Fx_PublicRank_03, "UEF_PublicRank_02"}};

    for (size_t i = 0; i < PodiumPlaces; i++) {
        const Place& place = places[i];
        PublicRankTypeInfoDecorator points(*place.points);
        // Cleared for each place up front, so an old model doesn't stay behind when the place is
        // now empty or shows an icon.
        heroModels_[i].Clear();
        // With two members, the third place lands here. Everything an earlier leaderboard may have
        // left is reset, including the tap handler, which would otherwise still open the former
        // player.
        if (i >= list_->List.Members.size()) {
            place.name->SetText("");
            points.RfsAsNone();
            place.touchPanel->OnClick().Clear();
            place.icon->m_CtrlNoFrame->SetSelectedIndex(0);
            place.icon->m_LoaderPlayerIcon->SetUrl("");
            place.icon->m_LoaderPlayerAvatarFrame->SetUrl("");
            placeEffects_[i].Clear();
            continue;
        }
        const protocol::RankMember& member = list_->List.Members[i];
        place.name->SetText(CharacterDataHelper::GetDisplayName(member.Player, member.Name));
        points.RfsPublicRankTypeInfo(rankType_, member.Score);
        // Page 1 shows the hero as a model; the other pages show the portrait with its frame.
        if (main_->m_CtrlShowModel->SelectedIndex() == 1)
            heroModels_[i].ShowCharacter(place.model, ModelLoadController::ShowModelID(member.HeroId, member.HeroSkin));
        else
            place.icon->Rfs(member.CharacterPortrait, member.CharacterAvatarFrame);
        placeEffects_[i].Loop(place.effect, place.effectName);
        // Holds only the player's ID, so the handler doesn't depend on the member or on list_
        // later.
        place.touchPanel->OnClick().Set([player = member.Player] { PlayerInfoView::ShowPlayerInfoView(player); });
    }
}

void PublicRankView::RfsRankList() {
    const auto& members = list_->List.Members;
    std::vector<protocol::RankMember> others;
    // Without this test, begin() + PodiumPlaces would run past the end of a short list. With fewer
    // members the list below stays empty.
    if (members.size() > PodiumPlaces) others.assign(members.begin() + PodiumPlaces, members.end());
    const auto fill = [this](ui::Ranking::UI_ComRankItem& row, const protocol::RankMember& member, int index) {
        // The index counts from 0 behind the podium: with three podium places, index 0 becomes
        // rank 4. The share is passed as 0 for these rows.
        RfsRow(row, member, index + static_cast<int32_t>(PodiumPlaces) + 1, 0);
        row.OnClick().Set([player = member.Player] { PlayerInfoView::ShowPlayerInfoView(player); });
    };
    // The members are moved in, because rows are filled again while scrolling, when this local
    // copy is gone.
    FillVirtualList<ui::Ranking::UI_ComRankItem>(main_->m_ListRanks, std::move(others), fill);
}

void PublicRankView::RfsSelfRank() {
    const CharacterController& character = CharacterController::Instance();
    // Portrait, frame and level come from the local character, the score from the reply. The name
    // stays unset; RfsRow resolves it with the player's ID. Designated initializers must follow
    // the order in which RankMember declares its fields.
    const protocol::RankMember own{.Player = PlayerController::Instance().PlayerID,
                                   .CharacterPortrait = character.HeadID(),
                                   .Score = list_->List.SelfScore,
                                   .CharacterAvatarFrame = character.AvatarFrameID(),
                                   .CharacterLv = character.CharacterLv()};
    // Rank and share come from the reply too, so the row works for a player who isn't among the
    // listed members.
    RfsRow(*main_->m_ComPlayerRank, own, list_->List.SelfRankNumber, list_->List.SelfRankPercent);
}

void PublicRankView::RfsRow(ui::Ranking::UI_ComRankItem& row, const protocol::RankMember& member, int32_t rank,
                            int32_t rankPercent) const {
    PublicRankTypeInfoDecorator(row).RfsPublicRankTypeInfo(rankType_, member.Score);
    ComponentDecorator::Create<PublicRankPositionDecorator>(&row)->RfsRankPos(rank, rankPercent);
    row.m_TxtPlayerName->SetText(CharacterDataHelper::GetDisplayName(member.Player, member.Name));
    UiToolkitExtension::RefreshValue(row.m_TxtLevel, "lv", member.CharacterLv);
    row.m_ComProfile->Rfs(member.CharacterPortrait, member.CharacterAvatarFrame);
    // The comparison gives page 1 for the player and page 0 for others, so the player's row is
    // also marked inside the scrolling list.
    row.m_CtrlPlayerType->SetSelectedIndex(member.Player == PlayerController::Instance().PlayerID);
}

} // namespace client
