/*
 * Shows the result of a run and holds back the rest of the settlement until its effects are over.
 * OnShow fills the result and the hero rows; effects are registered through BeginEffect, and the
 * last to finish, or a timeout, leads to OnEffectsDone. That plays an animation whose hook runs
 * EndScoreStep, which calls the endCall_ given to Show and so starts the next step. Continue can
 * also run that step, and if no new window comes of it, leaves through Skip. LeaveSettlement then
 * closes the view, syncs the quests and goes to the hall.
 */
#include "client/ui/battle/results/ScoreBalanceView.h"

#include "base/EngineLog.h"
#include "client/app/Stages.h"
#include "client/features/heroes/roster/views/HeroUpgrade.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/social/share/ShareController.h"
#include "client/features/social/share/ShareEvents.h"
#include "client/features/social/share/views/ShareMainView.h"
#include "client/presentation/GameShowsUtils.h"
#include "client/run/FightSettlement.h"
#include "client/run/PlayerRecordController.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/SettlementModel.h"
#include "client/run/tracking/RoomTrackController.h"
#include "client/services/GameFunctionController.h"
#include "client/services/SceneLoadManager.h"
#include "client/services/UIPackageManager.h"
#include "client/ui/battle/results/AdventureWnd.h"
#include "client/ui/battle/results/CatchMonsterResult.h"
#include "client/ui/battle/results/RacingScoreWnd.h"
#include "client/ui/battle/results/ResultMusic.h"
#include "client/ui/battle/results/ScoreFactory.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/TransitionView.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/enums/QuestOccasion.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/loop/Loop.h"
#include "platform/time/Waits.h"
#include "platform/ui/Package.h"

namespace client {

class GeneralRewardView;
class LevelRewardView;

VIEW(ScoreBalanceView, UICMD::RefreshShare)

namespace {

enum ResultPanelPage { AdventurePage, RacingPage, BeatResultPage, CatchMonsterPage };
// Counts from 1 while context_.Floor counts from 0, so a Floor of 17 is the first that passes.
constexpr int32_t FirstFloorToShare = 18;
// An effect that fails must not keep the player on this screen.
constexpr float LongestEffectSeconds = 10;

bool WasPlayback() {
    return RogueLikeGame::IsLastGameStartedWithOption(BootGameOption::Playback);
}

// A run for several players takes the recorded clear time, even if the time limit mode is enabled
// too. Otherwise that mode has its own duration, and the remaining runs use the room tracker's
// seconds.
int32_t RunSeconds() {
    const PlayerRecordController& record = PlayerRecordController::Instance();
    if (RogueLikeGame::IsLastGameStartedWithOption(BootGameOption::MultiPlayer))
        return static_cast<int32_t>(record.ClearLevelSeconds);
    return record.IsTimeLimitModeEnabled ? record.TimeLimitModeDuration.ToInt()
                                         : RoomTrackController::Instance().level_fighting_seconds();
}

void SyncQuestsThen(config::QuestOccasion occasion, const Action& then) {
    QuestController::Instance().RequestSyncQuest(occasion, then, then);
}

// The screen is covered by now, so a failed quest sync goes on to the hall as well.
void LeaveSettlement() {
    UIManager::Instance().Close<ScoreBalanceView>();
    SceneLoadManager::Instance().UnloadScene(SceneLoadManager::HallScene);
    if (WasPlayback()) return GoToHall();
    // The second sync is requested only once the first has ended, and the hall waits for both.
    SyncQuestsThen(config::QuestOccasion::CompleteDPQuest, [] {
        SyncQuestsThen(config::QuestOccasion::QuitBattle, [] {
            if (!IsInBattleBalanceStage()) return; // the player was logged out meanwhile
            GuideManager::Trigger(GuideOccasion::QuitBattle);
            GoToHall();
        });
    });
}

void ConfirmFight() {
    network::NetManager::Call<protocol::MessageID::EnsureFight>({.CollectFight = true}, [](const auto& reply) {
        if (!reply) EngineLog::Error("请求确认战斗失败");
    });
}

} // namespace

// OnShow reads these two back by position, so their order must match Param 0 and 1.
bool ScoreBalanceView::Show(const BalanceContext& context, Action endCall) {
    return UIManager::Instance().Show<ScoreBalanceView>(context, std::move(endCall)) != nullptr;
}

void ScoreBalanceView::Leave() {
    if (const auto view = UIManager::Instance().GetUI<ScoreBalanceView>()) view->Continue();
}

void ScoreBalanceView::Skip() {
    TransitionView::Show(false, &LeaveSettlement);
}

void ScoreBalanceView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleBalance::UI_ScoreBalanceMain>();
    main_->m_BtnContinue->OnClick().Set(Bind<&ScoreBalanceView::Continue>(this));
    main_->m_Beat->m_BtnClose->OnClick().Set(Bind<&ScoreBalanceView::Continue>(this));
}

void ScoreBalanceView::OnShow() {
    context_ = Param<BalanceContext>(0);
    endCall_ = Param<Action>(1);
    // The view may be opened again for a later run, so the state of the last one is cleared first.
    runningEffects_ = 0;
    areEffectsDone_ = isLeaving_ = false;
    // Loaded before RefreshResultPanel needs it, and removed in OnHide under the same condition,
    // which keeps the two balanced.
    if (context_.PlayMode == config::PlayMode::Catch) UIPackageManager::Instance().AddPackage("CatchMonster");
    // Unscaled, so a slowed or paused game doesn't delay it. If the effects have ended earlier,
    // OnEffectsDone ignores this call.
    Shown().Add(CallLater(LongestEffectSeconds, Bind<&ScoreBalanceView::OnEffectsDone>(this), TimeKind::Unscaled));

    // An empty value equals no pair, so the call below applies its state even if it is the same as
    // at the last showing.
    shownPanels_ = {};
    RefreshPanels();
    Shown().Add(Loop::On(Phase::Update, Bind<&ScoreBalanceView::RefreshPanels>(this)));

    const Action filled = BeginEffect(); // an effect may end while the others are still being started
    main_->m_TxtAllTime->SetVisible(!context_.BeatBalance);
    main_->m_CtrlShowShare->SetSelectedIndex(0);
    RefreshHeroUpgrades();
    if (context_.BeatBalance) {
        RefreshBeatResult(*context_.BeatBalance);
    } else {
        UiToolkitExtension::RefreshValue(main_->m_TxtAllTime, "time",
                                         TimeFormulateHelper::TimeFormulate2(RunSeconds()));
        RefreshResultPanel();
        RefreshShareButton();
    }
    // Gives back the extra count. With two hero rows and the adventure panel running, the count
    // drops from 4 to 3; with nothing running it reaches 0 and OnEffectsDone follows at once.
    filled();
    // A failed catch run has no panel to look at, so it moves on by itself. Continue still makes
    // its own check: without a beat result it does nothing while hero rows are running.
    if (context_.PlayMode == config::PlayMode::Catch && !context_.IsPassed) Continue();

    // Runs that were given up have no last moment.
    if (!ResultMusic::IsPlaying()) ResultMusic::Play(context_.Floor + 1 >= context_.AllFloorNum);
}

// The panels would show through a window of rewards, below its own text. Losing the focus doesn't tell: the piggy
// bank's window takes it too, and stands beside them. The button waits until no such window will cover it any more.
void ScoreBalanceView::RefreshPanels() {
    const UIManager& views = UIManager::Instance();
    const bool areShown = !views.IsShowing<LevelRewardView>() && !views.IsShowing<GeneralRewardView>();
    const std::pair shown{areShown, areShown && !endCall_};
    if (std::exchange(shownPanels_, shown) == shown) return;
    // Alpha leaves visibility alone, which OnShow and RefreshResultPanel set for reasons of their
    // own.
    main_->m_adventureWnd->SetAlpha(areShown ? 1 : 0);
    main_->m_TxtAllTime->SetAlpha(areShown ? 1 : 0);
    main_->m_BtnContinue->SetAlpha(shown.second ? 1 : 0);
    main_->m_BtnContinue->SetTouchable(shown.second);
}

bool ScoreBalanceView::OnEscapeButtonDown() {
    Continue();
    return false;
}

void ScoreBalanceView::OnHide() {
    if (!WasPlayback()) ConfirmFight();
    if (context_.PlayMode != config::PlayMode::Catch) return;
    // The loader is emptied first, so that it doesn't go on showing content whose package is gone.
    main_->m_LoaderActivity->SetUrl("");
    UIPackageManager::Instance().RemovePackage("CatchMonster");
}

void ScoreBalanceView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RefreshShare) RefreshShareButton();
}

void ScoreBalanceView::RefreshBeatResult(const BeatModeBalance& beat) {
    const auto panel = main_->m_Beat;
    panel->m_show->Play(BeginEffect());
    main_->m_ctrlType->SetSelectedIndex(BeatResultPage);
    panel->m_BeatRating->m_CtrlScore->SetSelectedIndex(static_cast<int>(beat.Rating));
    UiToolkitExtension::Set(panel->m_BeatScore, beat.Score);
    const auto fill = [](ui::BattleBalance::UI_BeatCommentItem& row, const auto& comment) {
        const auto& [emoji, text] = comment;
        row.m_BeatComment->SetText(text);
        // Looks in BattleInside first and falls back to the general icons. A comment without an
        // emoji skips the fallback.
        const std::string own = ui::Package::ItemUrl("BattleInside", emoji);
        row.m_Emoji->SetUrl(own.empty() && !emoji.empty() ? UiFormatExtension::IconUrl(emoji) : own);
    };
    FillList<ui::BattleBalance::UI_BeatCommentItem>(panel->m_BeatComment->m_list, beat.Comment, fill);
}

void ScoreBalanceView::RefreshHeroUpgrades() {
    SettlementModel& results = FightSettlement::Instance().Model();
    main_->m_CtrlShowHero->SetSelectedIndex(results.HasHeroExp() ? 0 : 1);
    const auto fill = [this](ui::General::UI_HeroUpgrade& row, const HeroLevelUpgradeInfo& info) {
        // Set before Init, so that an effect that ends within Init is counted as well.
        row.EffectFinished = BeginEffect();
        row.Init(info);
    };
    // Takes the upgrades out of the model, so that they are shown only once.
    FillList<ui::General::UI_HeroUpgrade>(main_->m_ListHeroUpgrade, std::exchange(results.HeroLevelUpgradeInfos, {}),
                                          fill);
}

void ScoreBalanceView::RefreshResultPanel() {
    using config::PlayMode;
    // The levels for several players have no play mode of their own.
    const bool isShared = RogueLikeGame::IsLastGameStartedWithOption(BootGameOption::MultiPlayer);
    switch (isShared ? PlayMode::Adventure : context_.PlayMode) {
    case PlayMode::Adventure:
    case PlayMode::ElementRegion:
    case PlayMode::Infinite:
    case PlayMode::AfkCombat:
        main_->m_ctrlType->SetSelectedIndex(AdventurePage);
        // Undoes the hiding at the end of this function, which an earlier showing may have left
        // behind.
        main_->m_adventureWnd->SetVisible(true);
        main_->m_adventureWnd->EffectFinished = BeginEffect();
        return main_->m_adventureWnd->Init(context_);
    case PlayMode::Racing:
    case PlayMode::BossRush:
    case PlayMode::Trophy:
        main_->m_ctrlType->SetSelectedIndex(RacingPage);
        main_->m_racingWnd->OnEffectFinished = BeginEffect();
        return main_->m_racingWnd->Init(context_, ScoreFactory::Get(context_.PlayMode).value());
    // A failed run, or a result that can't be shown, goes on to the bare page below. The result
    // gets Continue as its action and registers no effect here.
    case PlayMode::Catch:
        if (context_.IsPassed &&
            ShowCatchMonsterResult(*main_->m_LoaderActivity, Bind<&ScoreBalanceView::Continue>(this)))
            return main_->m_ctrlType->SetSelectedIndex(CatchMonsterPage);
        break;
    default: EngineLog::Error(Format("未处理类型{0}的退出闯关视图", context_.PlayMode));
    }
    // No panel: only the time and the Continue button remain.
    main_->m_ctrlType->SetSelectedIndex(AdventurePage);
    main_->m_adventureWnd->SetVisible(false);
}

void ScoreBalanceView::RefreshShareButton() {
    // Hidden until every condition below holds, because RefreshShare runs this again when the
    // answer may have changed.
    main_->m_CtrlShowShare->SetSelectedIndex(0);
    if (GameFunctionController::Instance().IsFunctionDisable(DisableType::ShareEntry) ||
        context_.PlayMode != config::PlayMode::Racing || context_.Floor + 1 < FirstFloorToShare)
        return;

    const Ref<ShareContext> share =
        ShareController::Instance().GetShare(config::ShareType::RacingPassFloor18, context_.LevelId);
    const Ref<StuffData> reward = share ? share->Reward() : nullptr;
    if (!reward) return;
    const auto button = main_->m_BtnShare;
    main_->m_CtrlShowShare->SetSelectedIndex(1);
    // Page 1 while the reward is still to be had, page 0 once it has been taken.
    button->m_CtrlShareReward->SetSelectedIndex(!share->IsRewarded);
    button->m_LodarIcon->SetUrl(reward->Icon(IconType::MiniIcon));
    UiToolkitExtension::Set(button->m_num, reward->Num);
    button->OnClick().Set([share] { ShareMainView::Show(share); });
}

// Each returned action must be called only once: a second call would count down for an effect that
// is still running.
Action ScoreBalanceView::BeginEffect() {
    runningEffects_++;
    return Shown().Guard([this] {
        if (--runningEffects_ == 0) OnEffectsDone();
    });
}

// Reached through the count and through the timeout; the exchange lets only the first pass. The
// hook has to be in place before Play, as it runs EndScoreStep from within the animation.
void ScoreBalanceView::OnEffectsDone() {
    if (std::exchange(areEffectsDone_, true)) return;
    main_->m_moveWithGuide->SetHook("ShowReward", Shown().Guard([this] { EndScoreStep(); }));
    main_->m_moveWithGuide->Play();
}

// The action is taken out before it is called, so the hook and Continue can both come here and it
// still runs once. An empty endCall_ is also what lets RefreshPanels show the Continue button.
void ScoreBalanceView::EndScoreStep() {
    if (const Action endCall = std::exchange(endCall_, {})) endCall();
}

void ScoreBalanceView::Continue() {
    // A beat result may be left while its effects are still running; other results may not.
    if (isLeaving_ || !(areEffectsDone_ || context_.BeatBalance)) return;
    // A quick tap must not skip the later steps: they show rewards, and return energy.
    const UIBase* topView = UIManager::Instance().PeekUI();
    EndScoreStep();
    // If endCall_ has opened a reward window, the top view has changed and this tap ends here. The
    // next tap finds endCall_ empty, changes nothing on top, and goes on to the hall.
    if (UIManager::Instance().PeekUI().Get() != topView) return;
    // The view stays open until the transition has covered it; the flag keeps further taps from
    // starting a second one.
    isLeaving_ = true;
    Skip();
}

} // namespace client
