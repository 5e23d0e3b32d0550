#include "client/ui/battle/results/BattleResultView.h"

#include "base/Logger.h"
#include "battle/rundata/RGDataManager.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/presentation/DeathShows.h"
#include "client/run/PlayerRecordController.h"
#include "client/run/RogueLikeGame.h"
#include "client/ui/battle/results/DefeatAdvice.h"
#include "client/ui/battle/results/ResultMusic.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/OrEmpty.h"
#include "config/records/LevelDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Waits.h"
#include "ui/BattleInside.h"

#include <algorithm>

namespace client {

class BattleOnlineOverlayView;
class ReadyCountdownView;

VIEW(BattleResultView)

namespace {

constexpr int32_t EndedByText = 46178; // {0}: a player

enum ResultPage { ClearedPage, LostPage, LostWithAdvicePage, TimeOutPage };

void FillAdviceRow(ui::BattleInside::UI_BattleFailComItem2& row, const DefeatAdvice& advice) {
    const std::pair<ui::TextField*, std::string_view> texts[] = {{row.m_TxtHero, "HeroLv"},
                                                                 {row.m_TxtWeapon, "weaponLv"},
                                                                 {row.m_TxtEquipment, "equipLv"},
                                                                 {row.m_TxtTalent, "talent"}};
    const auto page = static_cast<int>(advice.Type);
    row.m_CtrlComType->SetSelectedIndex(page);
    UiToolkitExtension::RefreshValue(texts[page].first, texts[page].second, advice.Max);
    row.m_Bar->SetMax(advice.Max);
    row.m_Bar->SetValue(advice.Value);
}

} // namespace

bool BattleResultView::Show(std::vector<int32_t> heroIDs) {
    return UIManager::Instance().Show<BattleResultView>(std::move(heroIDs)) != nullptr;
}

void BattleResultView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_BattleResultWnd>();
    main_->OnClick().Set(Bind<&BattleResultView::OnScreenClicked>(this));
}

void BattleResultView::OnShow() {
    screenClicked_ = false;
    UIManager::Instance().Close<BattleOnlineOverlayView>(); // opens when an offer to come back closes
    UIManager::Instance().Close<ReadyCountdownView>();
    main_->GetChild("shade")->SetVisible(!DeathShows::IsOnlyHeroShown());
    // An interrupted run may be of a level that has left the tables.
    const config::LevelDefine& level = config::OrEmpty(battle::RGDataManager::Instance().RGData->GetLevelConfig());
    const bool isVictory = AdventureController::Instance().IsPassed;
    ResultMusic::Play(isVictory);
    if (isVictory) return ShowVictory(level);
    ShowDefeat(level, Param<std::vector<int32_t>>(0));
}

void BattleResultView::OnHide() {
    passedEffect_.Clear();
}

void BattleResultView::ShowVictory(const config::LevelDefine& level) {
    main_->m_t1->SetHook("EffectTime",
                         Shown().Guard([this] { passedEffect_.Play(main_->m_UIEffect, "UEF_DuckSpray_00", 1); }));
    main_->m_result->SetSelectedIndex(ClearedPage);
    main_->m_txtLevel->SetText(LocalizedStr(level.NameText));
    main_->m_t1->Play();
}

void BattleResultView::ShowDefeat(const config::LevelDefine& level, const std::vector<int32_t>& heroIDs) {
    main_->m_result->SetSelectedIndex(LostPage);
    main_->m_t0->Play();
    main_->GetChild("reason")->SetText("");
    Shown().Run(NameWhoGaveUp());
    if (heroIDs.empty()) {
        GAME_LOG("战斗失败啦，但你只使用了试用英雄");
        return;
    }
    if (DeathShows::HasTimeLimitEndedRun()) return main_->m_result->SetSelectedIndex(TimeOutPage);

    const std::vector<DefeatAdvice> missed = FindMissedRecommendations(level, heroIDs);
    const auto heroCount = static_cast<int32_t>(heroIDs.size());
    const int32_t recommendedCount =
        std::min(level.RecommendHeroNum, static_cast<int32_t>(AdventureController::BestHeroes().size()));
    if (missed.empty() && heroCount >= recommendedCount) return;

    main_->m_result->SetSelectedIndex(LostWithAdvicePage);
    const auto panel = main_->m_FailCom;
    panel->m_CtrlShowCom1->SetSelectedIndex(recommendedCount != 0 ? 0 : 1);
    UiToolkitExtension::RefreshValue(panel->m_Com1->m_TxtRecommendHeroNum, "HeroNum", recommendedCount);
    UiToolkitExtension::RefreshValue(panel->m_Com1->m_TxtFightHeroNum, "BattleHeroNum", heroCount);
    FillList<ui::BattleInside::UI_BattleFailComItem2>(panel->m_List, missed, FillAdviceRow);
}

Task<> BattleResultView::NameWhoGaveUp() {
    co_await Frames(); // the battle is still ending
    const std::string quitter = NameOfQuitter();
    if (quitter.empty()) co_return;
    main_->GetChild("reason")->SetText(LocalizedFormatStr(EndedByText, quitter));
    main_->m_result->SetSelectedIndex(LostPage); // no advice would have helped
}

bool BattleResultView::OnEscapeButtonDown() {
    OnScreenClicked();
    return false;
}

void BattleResultView::OnScreenClicked() {
    if (std::exchange(screenClicked_, true)) return;
    RogueLikeGame& game = RogueLikeGame::Instance();
    game.RequestQuit(game.GetQuitReason(), false);
}

} // namespace client
