#include "client/features/adventure/map/views/LevelWndView.h"

#include "base/Logger.h"
#include "client/debug/ARPGDebugConfig.h"
#include "client/features/adventure/challenge/ChallengeEvents.h"
#include "client/features/adventure/challenge/views/InfiniteModeWndHelper.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/views/CardRelicUnlockShowView.h"
#include "client/features/adventure/map/views/CustomLevelItem.h"
#include "client/features/adventure/map/views/LevelItems.h"
#include "client/features/adventure/map/views/LevelStart.h"
#include "client/features/adventure/map/views/PopupDispatcher.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/run/MultiFightController.h"
#include "client/session/RefusalTips.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/ShowSteps.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/LevelTable.h"
#include "config/records/LevelDefine.h"
#include "config/records/RegionDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

VIEW(LevelWndView, UICMD::ChallengeChange, UICMD::StartFightSuccess, UICMD::RefreshLevelWndViewByLevelID,
     UICMD::BackToLevelViewAndClickInfiniteModeEntry, UICMD::OnInfiniteModeEntrySave,
     UICMD::BackToLevelViewAndShowInfModeUnlock)

void LevelWndView::Show(int32_t levelID) {
    UIManager::Instance().Show<LevelWndView>(levelID);
}

void LevelWndView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Level::UI_LevelWnd>();
    main_->m_BtnClose->OnClick().Set(Bind<&LevelWndView::CloseSelf>(this));
    main_->m_ListLootReward->m_ListLootReward->ScrollPane()->SetClickWhileScrolling(true);
    main_->m_ListLootRewardChallenge->m_ListLootReward->ScrollPane()->SetClickWhileScrolling(true);
    main_->m_in->SetValue("EndPos", main_->m_background1->Width(), main_->m_background->Height());
    main_->m_in->SetHook("EndPos", Bind(this, [this] { Shown().Run(PlayUnlockShows()); }));
    main_->m_BtnFight1_1->OnClick().Set(Bind<&LevelWndView::OnBtnFightClick>(this));
    main_->m_BtnFight1_2->OnClick().Set(Bind<&LevelWndView::OnBtnFightClick>(this));
    main_->m_BtnFight2_1->OnClick().Set(Bind<&LevelWndView::OnBtnFightClick>(this));
    main_->m_BtnInfModeEntry1->OnClick().Set(Bind<&LevelWndView::OpenInfiniteMode>(this));
    main_->m_BtnInfModeEntry2->OnClick().Set(Bind<&LevelWndView::OpenInfiniteMode>(this));
    main_->m_BtnSetChallenge->OnClick().Set(Bind<&LevelWndView::ShowCustomLevelChallengeView>(this));
    main_->m_BtnWarning->OnClick().Set(
        Bind(this, [this] { PopupDispatcher::ShowLevelRecommendPopupView(level_->ID()); }));

    const ARPGDebugConfig* debug = ARPGDebugConfig::Instance();
    const bool testsMultiPlayer = debug && debug->TestMultiPlayers;
    main_->m_BtnCreateMulti->SetVisible(testsMultiPlayer);
    main_->m_BtnJoinMulti->SetVisible(testsMultiPlayer);
    if (!testsMultiPlayer) return;
    main_->m_BtnCreateMulti->OnClick().Set(Bind(this, [this] {
        MultiFightController::Instance().RequestCreateMultiFight(level_->ID(), protocol::FightType::PVE).Detach();
    }));
    main_->m_BtnJoinMulti->OnClick().Set([room = static_cast<uint64_t>(debug->TestMultiGameJoinRoomID)] {
        MultiFightController::Instance().RequestJoinMultiFight(room).Detach();
    });
}

void LevelWndView::OnShow() {
    ShowLevel(Param<int32_t>(0));
    CheckProgressQuest();
}

void LevelWndView::OnHide() {
    editor_.CloseInfo();
    onCloseCallback_ = {};
    showInfModeUnlock_ = false;
    ConditionTypeParamHelper::RemoveValue(config::GuideConditionType::OpenLevelWndView);
}

void LevelWndView::OnResume() {
    RefreshTopBar();
}

void LevelWndView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::ChallengeChange) {
        RefreshRewardList();
        RefreshPressureProgress();
    } else if (cmd.Cmd == UICMD::StartFightSuccess) {
        onCloseCallback_ = {}; // or the map would open over the run, once the server has answered
        CloseSelf();
    } else if (cmd.Cmd == UICMD::RefreshLevelWndViewByLevelID) {
        ShowLevel(cmd.Arg(UICMD::RefreshLevelWndViewByLevelID));
    } else if (cmd.Cmd == UICMD::BackToLevelViewAndClickInfiniteModeEntry) {
        OpenInfiniteMode();
        onCloseCallback_ = cmd.Arg(UICMD::BackToLevelViewAndClickInfiniteModeEntry);
    } else if (cmd.Cmd == UICMD::OnInfiniteModeEntrySave) {
        RegionController::Instance().Save_InfiniteModeEntryCode(InfiniteModeEntry::MainLine);
    } else if (cmd.Cmd == UICMD::BackToLevelViewAndShowInfModeUnlock) {
        showInfModeUnlock_ = true;
        main_->m_CtrlInfModeUnlock->SetSelectedIndex(0);
        RegionController::Instance().Remove_InfModeRegionIDUnlockShow(level_->RegionID());
        onCloseCallback_ = cmd.Arg(UICMD::BackToLevelViewAndShowInfModeUnlock);
    }
}

void LevelWndView::CloseSelf() {
    if (main_->m_CtrlViewType->SelectedIndex() == SettingsPage)
        return editor_.Leave(Shown(), Bind(this, [this] { ShowPage(MainPage); }));
    if (main_->m_InfModeUnlockShow->IsPlaying()) return;
    if (const Action call = std::exchange(onCloseCallback_, {})) call();
    FGUIBase::CloseSelf();
}

// --- the main page

void LevelWndView::ShowLevel(int32_t levelID) {
    level_ = AdventureController::Instance().GetLevelData(levelID);
    editor_.Open(level_);
    ConditionTypeParamHelper::SetValue(config::GuideConditionType::OpenLevelWndView, levelID);
    main_->m_CtrlLevelType->SetSelectedIndex(IsChallengeLevel());
    main_->m_CtrlInfModeUnlock->SetSelectedIndex(OffersInfiniteMode(*level_));
    main_->GetChild("endlessNews")->SetAlpha(0); // it stays after its show
    RefreshTopBar();
    RefreshHeading();
    RefreshGoals();
    RefreshFightBtn();
    ShowPage(MainPage);
    main_->m_ListLootReward->m_ListLootReward->ScrollToView(0);
}

void LevelWndView::RefreshTopBar() {
    std::vector tokens{level_->EnergyCostType()};
    if (OffersInfiniteMode(*level_)) tokens.push_back(level_->GetBelongRegionData()->InfiniteTicketsTokenID());
    TopBar()->InitAsToken(tokens);
    TopBar()->RefreshView();
}

void LevelWndView::RefreshHeading() {
    const LevelNumber number = level_->LevelNumInfo();
    UiToolkitExtension::RefreshValues(main_->m_TxtLevelNum, {{"RegionID", number.Region}, {"LevelNum", number.Level}});
    main_->m_TxtLevelName->SetText(level_->Name());
    main_->m_CtrlPassed->SetSelectedIndex(level_->IsPassed);
    UiToolkitExtension::RefreshValue(main_->m_TxtMonsterLv, "lv", level_->CurrentMonsterLv());
    UiToolkitExtension::RefreshValue(main_->m_TxtMonsterLv1, "lv", level_->CurrentMonsterLv());
    const bool hasTag = level_->LevelTable() != config::LevelTable::None;
    main_->m_CtrlShowLevelTable->SetSelectedIndex(hasTag);
    if (hasTag) main_->m_LevelTable->Refresh(level_->LevelTable(), level_->IsUnlocked());
    main_->m_CtrlWarning->SetSelectedIndex(!level_->IsPassed && AdventureController::IsLevelDangerous(level_->ID()));
    main_->m_LoaderLevelIcon->SetUrl(level_->IconUrl());
}

void LevelWndView::RefreshGoals() {
    LevelStart::FillDescs<ui::Level::UI_LevelDescItem>(main_->m_ListLevelDesc, *level_);
    const auto fillTask = [](ui::Level::UI_DpTaskItem& row, const Ref<QuestData>& quest) {
        row.m_CtrlFinish->SetSelectedIndex(quest->State() > config::QuestState::Process);
        row.m_TxtDpDesc->SetText(quest->Desc());
    };
    FillList<ui::Level::UI_DpTaskItem>(main_->m_ListDpTasks, QuestController::Instance().GetLevelQuests(level_->ID()),
                                       fillTask);
}

void LevelWndView::RefreshFightBtn() {
    LevelStart::RefreshCost(*level_, {main_->m_BtnFight1_1, main_->m_BtnFight1_2, main_->m_BtnFight2_1},
                            main_->m_CtrlIsRepeatEnter, {main_->m_ComRepeatEnterTips1, main_->m_ComRepeatEnterTips2});
}

void LevelWndView::RefreshRewardList() {
    std::vector<LevelStart::Reward> rewards;
    std::vector<LevelStart::Reward> challengeRewards;
    const bool hasOpenQuest = HasOpenChallengeQuest();
    const bool isOnMainPage = IsChallengeLevel() && main_->m_CtrlViewType->SelectedIndex() == MainPage;
    LevelStart::AddRewards(rewards, level_->ProgressQuestID());
    LevelStart::AddRewards(hasOpenQuest && !isOnMainPage ? challengeRewards : rewards, level_->ChallengeProQuestID());
    LevelStart::SortRewards(rewards);
    main_->m_CtrlShowRewardChallenge->SetSelectedIndex(hasOpenQuest);
    LevelStart::FillRewards<ui::Level::UI_RewardCom>(main_->m_ListLootRewardChallenge->m_ListLootReward,
                                                     challengeRewards);
    LevelStart::FillRewards<ui::Level::UI_RewardCom>(main_->m_ListLootReward->m_ListLootReward, rewards);
}

void LevelWndView::CheckProgressQuest() {
    QuestController::IDs ids(level_->ProgressQuestID().begin(), level_->ProgressQuestID().end());
    for (const int32_t id : level_->ChallengeProQuestID()) ids.push_back(id);
    const Action refresh = Shown().Guard([this] { RefreshRewardList(); });
    QuestController::Instance().RequestSyncQuest(ids, [ids, refresh] {
        QuestController& quests = QuestController::Instance();
        QuestController::IDs complete(ids.rbegin(), ids.rend());
        std::erase_if(complete, [&](int32_t id) { return quests.GetQuestState(id) != config::QuestState::Complete; });
        if (complete.empty()) return;
        quests.RequestRewardQuest(
            complete, [refresh](int32_t, const StuffData::Stuffs&) { refresh(); }, &RefusalTips::LeaveOut);
    });
}

// --- the settings page

bool LevelWndView::IsChallengeLevel() const {
    return !level_->LevelDefine().LevelChallengeID.empty();
}

bool LevelWndView::HasOpenChallengeQuest() const {
    return std::ranges::any_of(level_->ChallengeProQuestID(), [](int32_t id) {
        return QuestController::Instance().GetQuestState(id) < config::QuestState::Complete;
    });
}

void LevelWndView::ShowPage(Page page) {
    editor_.CloseInfo();
    main_->m_CtrlViewType->SetSelectedIndex(page);
    RefreshRewardList();
}

void LevelWndView::ShowCustomLevelChallengeView() {
    ShowPage(SettingsPage);
    editor_.Fill<ui::Level::UI_CustomLevelItem>(main_->m_ListCustomChallenge, main_->m_ChallengeInfo.Get());
    RefreshPressureProgress();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

void LevelWndView::RefreshPressureProgress() {
    const int32_t value = level_->GetSumChallengeValue();
    const int32_t max = level_->LevelDefine().PPmax;
    UiToolkitExtension::RefreshValues(main_->m_TxtChallengeGrade, {{"cur", value}, {"ppmax", max}});
    main_->m_PressureProgress->SetMax(max);
    main_->m_PressureProgress->SetValue(value);
    main_->m_CtrlFirstReward->SetSelectedIndex(value == max && HasOpenChallengeQuest());
    main_->m_BtnFight2_1->SetGreyed(!editor_.HasMaxPoints());
}

// --- starting

void LevelWndView::OnBtnFightClick() {
    if (showInfModeUnlock_) return; // a tap for the results of the last run, before the news is shown
    if (!editor_.TryPass()) return;
    LevelStart::Fight(level_, Shown(), [this, level = level_] {
        editor_.Open(level);
        if (level->RegionID() != 0) RegionController::Instance().SetSelectedRegionID(level->RegionID());
        AdventureController::Instance().RequestStartFight(level->ID());
    });
}

void LevelWndView::OpenInfiniteMode() {
    InfiniteModeWndHelper::ShowView(level_->RegionID(), true);
}

Task<> LevelWndView::PlayUnlockShows() {
    const Subscription mask = ShowSteps::MaskWhile(main_->m_CtrlShowMask);
    co_await CardRelicUnlockShowView::ShowUnlocked();
    if (!std::exchange(showInfModeUnlock_, false)) co_return;
    GAME_LOG_T("无尽模式", "开始无尽模式解锁表现，RegionID:{0}", level_->RegionID());
    main_->m_CtrlInfModeUnlock->SetSelectedIndex(1);
    main_->m_InfModeUnlockShow->Play();
    co_await ShowSteps::UntilStopped(main_->m_InfModeUnlockShow); // its button leads on whenever the player likes
}

} // namespace client
