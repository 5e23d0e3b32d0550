/*
 * Turns what the battle reports into the state of one screen layout. OnBind fetches the layout and
 * builds three helpers on it, for task boards, boss bars and keeper signs; OnShow puts the widgets
 * into their resting state, subscribes the handlers and starts the helpers. From then on the
 * events drive the view: the handlers set text, visibility and controller pages and play
 * transitions. Pausing and forced hiding share the controller m_c1, whose page 1 keeps the top bar
 * away, so both paths have to agree before it goes back to 0. OnHide stops what may still be
 * running.
 */
#include "client/ui/battle/GameMainView.h"

#include "base/Logger.h"
#include "battle/rundata/CountedAffixeProto.h"
#include "battle/rundata/NPCProto.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/util/ObjectValue.h"
#include "client/presentation/EffectEvents.h"
#include "client/presentation/PlayerEvents.h"
#include "client/presentation/RoomEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/presentation/ScoreEvents.h"
#include "client/presentation/drops/DropEvents.h"
#include "client/presentation/effects/ScreenEffectType.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RunOptions.h"
#include "client/run/ScopedPause.h"
#include "client/run/quests/RunQuestEvents.h"
#include "client/services/AudioManager.h"
#include "client/session/SplitPackageManager.h"
#include "client/ui/battle/BossBars.h"
#include "client/ui/battle/HudEvents.h"
#include "client/ui/battle/KeeperSigns.h"
#include "client/ui/battle/TaskBoards.h"
#include "client/ui/battle/hud/BossState.h"
#include "client/ui/battle/hud/ComQuestBroadcast.h"
#include "client/ui/battle/hud/ContinuedState.h"
#include "client/ui/battle/hud/ExpressionRoulette.h"
#include "client/ui/battle/hud/PingInfo.h"
#include "client/ui/battle/pause/EquipmentPropertyWndView.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "client/ui/battle/pause/PauseView.h"
#include "client/ui/battle/rooms/RoomTopBar.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/kit/BtnDownload.h"
#include "config/Global.h"
#include "config/enums/QuestState.h"
#include "config/records/EffectDefine.h"
#include "config/records/GlobalDefine.h"
#include "engine/core/Table.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Waits.h"

namespace client {

// Both views are only named as template arguments of UIManager calls here, so a declaration is
// enough.
class BranchLevelPopupView;
class PauseCountdownView;

VIEW(GameMainView)

namespace {

constexpr float ChallengeEffectSeconds = 1.6f;
// Counted afresh when the titles have to be repeated.
constexpr float ChallengeTitleSeconds = 3;

// While this holds, OnShow keeps the window hidden and requests to pause are dropped.
bool IsBossEntrancePlaying() {
    return battle::GameEnvironment::Status() == battle::GameStatus::Performance;
}

// The countdown comes either boxed in an ObjectValue or as a plain integer. The box has to be
// tried first, and the integer is read only if there is none.
int32_t ChallengeCountdownOf(const engine::Table& args) {
    const base::Value& countdown = args["countdown"];
    if (const auto boxed = countdown.AsObject<battle::ObjectValue<int32_t>>()) return boxed->Value;
    return args.GetInt32("countdown");
}

} // namespace

GameMainView::GameMainView() = default;
GameMainView::~GameMainView() = default;

void GameMainView::Show() {
    UIManager::Instance().Show<GameMainView>();
}

// Boss bars can be asked for before the view is open, so it is opened first. The pointer is tested
// all the same, and without a view the call does nothing.
void GameMainView::ShowBossState(const OrderedMap<int32_t, battle::ICreatureInfo*>& bosses) {
    UIManager& views = UIManager::Instance();
    if (!views.IsOpen<GameMainView>()) Show();
    if (const auto view = views.GetUI<GameMainView>()) view->bossBars_->Init(bosses);
}

// Unlike ShowBossState, this and RefreshBossState don't open the view. With no view there are no
// bars to change.
void GameMainView::CloseBossState() {
    if (const auto view = UIManager::Instance().GetUI<GameMainView>()) view->bossBars_->OnEnableBattleHUD(false);
}

void GameMainView::RefreshBossState() {
    if (const auto view = UIManager::Instance().GetUI<GameMainView>()) view->bossBars_->OnEnableBattleHUD(true);
}

// Measures the inner lists of the task boards instead of the whole boards, so the space around a
// list isn't reported as taken. Without an open view the result is empty.
std::vector<Rect> GameMainView::ShownBoards() {
    std::vector<Rect> boards;
    const auto view = UIManager::Instance().GetUI<GameMainView>();
    if (!view) return boards;
    const auto& main = *view->main_;
    for (const ui::Element* board : std::initializer_list<ui::Element*>{
             main.m_topbar->m_PingInfo, main.m_DpTaskBoard->m_ListDpTaskItem,
             main.m_DpTaskBoardFolder->m_ListDpTaskItem, main.m_DpTaskBoardCurRoom->m_ListDpTaskItem,
             main.m_BossState->m_BossState1, main.m_BossState->m_BossState2, main.m_BossState->m_BossState3,
             main.m_BossState->m_BossState4})
        if (board->IsShown()) boards.push_back(Rect::Of(board->LocalToRoot(), board->Size()));
    return boards;
}

// main_ has to be set before the helpers are made, since each of them is built on the layout it
// points to.
void GameMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_GameMain>();
    main_->m_topbar->SetPauseBtnCallback(Bind(this, [this] { Cmd_PauseBtnClick(false); }));
    // The titles lie over the play field and mustn't take touches from it.
    main_->m_challengeTextList->SetTouchable(false);
    main_->m_quickKill->SetVisible(false);
    main_->m_btnGM->SetVisible(false);
    taskBoards_ = std::make_unique<TaskBoards>(*main_);
    bossBars_ = std::make_unique<BossBars>(*main_);
    keeperSigns_ = std::make_unique<KeeperSigns>(*main_);
}

// Assumes that a run is loaded: RGData is read without a test for null.
void GameMainView::OnShow() {
    main_->m_Tactics->SetVisible(false);
    main_->m_challengeTextList->SetVisible(false);
    main_->m_challengeCountdown->SetVisible(false);
    main_->m_ldFlyer->SetVisible(false);
    main_->m_debugRandomSeed->SetVisible(false);
    // Page 0 is the resting state, for example no pause in m_c1 and no wave display in
    // m_ctrlShowWaveState. The handlers move on from there.
    for (ui::Controller* state : {main_->m_c1, main_->m_ctrlFreeze, main_->m_ctrlShowWaveState, main_->m_ctrlGM})
        state->SetSelectedIndex(0);

    // A playback counts as single-player even if several players took part, so it gets no
    // expression roulette.
    const bool isMultiPlayers = battle::RGDataManager::Instance().RGData->Players.size() > 1 &&
                                !RogueLikeGame::IsStartedWithOption(BootGameOption::Playback);
    // Here and below a bool picks the page: false is 0, true is 1.
    main_->m_CtrlShowExpressionRoulette->SetSelectedIndexSilently(isMultiPlayers);
    if (isMultiPlayers) main_->m_ExpressionRoulette->OnShow();
    main_->m_CtrlAutoCombat->SetSelectedIndex(battle::GameCoreFacade::Racing.IsAutoCombat());
    // Page 1 as long as something is left to download. The DownloadState listener keeps to the
    // same rule later.
    main_->m_CtrlDownload->SetSelectedIndexSilently(!SplitPackageManager::Instance().State().IsDone);
    if (const auto download = main_->m_BtnDownload->As<ui::General::UI_BtnDownload>()) download->Init();

    ListenToEvents();
    RefreshStateList();
    taskBoards_->OnShow(Shown());
    // Only the window is hidden. The helpers after it are started regardless, so they are ready
    // when the window comes back.
    if (IsBossEntrancePlaying()) HideWindow();
    bossBars_->OnShow(Shown());
    keeperSigns_->OnShow(Shown());
}

// keeperSigns_ needs no call here, because everything it starts goes into the scope that its
// OnShow receives.
void GameMainView::OnHide() {
    // Also runs in single-player runs, where OnShow didn't start the roulette.
    main_->m_ExpressionRoulette->OnHide();
    if (const auto download = main_->m_BtnDownload->As<ui::General::UI_BtnDownload>()) download->UnInit();
    bossBars_->OnHide();
    taskBoards_->OnHide();
    roomChallengeWarning_.Clear();
    // The title sequence may still be waiting for a timer or a window. It has to end here so that
    // it doesn't resume on a hidden view.
    challengeTitles_.End();
}

// Every subscription goes into the Shown() scope. Call this once per OnShow: a second call would
// make the handlers run twice for each event.
void GameMainView::ListenToEvents() {
    const auto listen = [this](const auto& event, auto handler) {
        Shown().Add(EventDispatcher::Listen(event, handler));
    };
    listen(EventDef::PauseGame, Bind<&GameMainView::Cmd_PauseBtnClick>(this));
    listen(EventDef::PauseUIOpened, Bind<&GameMainView::OnPauseUIOpened>(this));
    listen(EventDef::SetGameMainViewEnable, Bind<&GameMainView::SetGameMainViewEnable>(this));
    // The state list is drawn from both attendants and counted affixes, so a change in either
    // rebuilds all of it.
    listen(EventDef::AttendantChanged, Bind<&GameMainView::RefreshStateList>(this));
    listen(EventDef::CountedAffixeChanged, Bind<&GameMainView::RefreshStateList>(this));
    listen(EventDef::RacingEvent, Bind<&GameMainView::OnRacingEvent>(this));
    listen(EventDef::RoomChallengeEvent, Bind<&GameMainView::OnRoomChallengeEvent>(this));
    listen(EventDef::RoomLoading, Bind<&GameMainView::OnRoomLoading>(this));
    listen(EventDef::OnUpdateQuickKillTimer, Bind<&GameMainView::OnUpdateQuickKillTimer>(this));
    listen(EventDef::OnUpdateQuickKillFigure, Bind<&GameMainView::OnUpdateQuickKillFigure>(this));
    listen(EventDef::NpcQuestStateBroadcast, Bind<&GameMainView::OnNpcQuestStateBroadcast>(this));
    listen(EventDef::ShowTrophyUI, Bind<&GameMainView::ShowTrophyUI>(this));
    listen(EventDef::OnWaveGapTimeEnable, Bind<&GameMainView::OnWaveGapTimeEnable>(this));
    listen(EventDef::OnWaveCountdownUpdate, Bind<&GameMainView::OnWaveCountdownUpdate>(this));
    Shown().Add(EventDispatcher::Listen<SplitPackageManager::DownloadState>(
        [this](const SplitPackageManager::DownloadState& state) {
            main_->m_CtrlDownload->SetSelectedIndexSilently(!state.IsDone);
        }));
}

// --- pausing and hiding

bool GameMainView::OnEscapeButtonDown() {
    Cmd_PauseBtnClick(false);
    return false;
}

// The pause button, the escape button and the PauseGame event all end up here. Only the event can
// pass true for losingFocus.
void GameMainView::Cmd_PauseBtnClick(bool losingFocus) {
    if (IsBossEntrancePlaying()) return;
    UIManager& views = UIManager::Instance();
    // Released when the function returns, including the early return below, so a pause view that
    // didn't open leaves no hold behind.
    const Subscription pause = ScopedPause::Hold(); // until the pause view holds its own
    EquipmentPropertyWndView::Close();
    views.Close<PauseCountdownView>();
    PauseView::Show(losingFocus);
    // Without an open pause view nothing would set m_c1 back, so the top bar stays as it is.
    if (!views.IsOpen<PauseView>()) return;
    main_->m_c1->SetSelectedIndex(1);
    // This view listens to the event too, but its handler reacts only to false.
    EventDispatcher::TriggerEvent(EventDef::PauseUIOpened, true);
}

// When a pause ends, the top bar returns only if nobody has hidden the view by force. Otherwise
// SetGameMainViewEnable brings it back later.
void GameMainView::OnPauseUIOpened(bool opened) {
    if (!opened && !hasForceHide_) main_->m_c1->SetSelectedIndex(0);
}

// Also reached through the event of the same name. The top bar is bound and unbound along with the
// visibility.
void GameMainView::SetGameMainViewEnable(bool visible) {
    hasForceHide_ = !visible;
    // The comparison has to come before SetVisible below. It lets repeated calls with the same
    // value pass without binding or unbinding the top bar twice.
    if (visible != Win()->IsVisible()) {
        if (visible) {
            main_->m_topbar->OnBind("GameMainView");
            main_->m_topbar->OnShow();
        } else {
            main_->m_topbar->OnUnBind();
        }
    }
    Win()->SetVisible(visible);
    if (!visible) return taskBoards_->HideMainBoard();
    // A pause that ended while the view was hidden would otherwise keep the top bar away.
    if (!UIManager::Instance().IsOpen<PauseView>()) main_->m_c1->SetSelectedIndex(0);
}

// This switch and the next two turn hide into page 1 and its opposite into page 0. OnShow doesn't
// reset these pages.
void GameMainView::SetDPQuestController(bool hide) {
    main_->m_CtrlShowDPTask->SetSelectedIndexSilently(hide);
}

void GameMainView::SetStageProgressController(bool hide) {
    main_->m_topbar->m_CtrlHideStageProgress->SetSelectedIndexSilently(hide);
}

void GameMainView::SetBtnSettingController(bool hide) {
    main_->m_topbar->m_pauseBtn->m_CtrlHideBtnSetting->SetSelectedIndexSilently(hide);
}

// --- rooms

void GameMainView::RefreshStateList() {
    ui::List& list = *main_->m_Statelist;
    // Emptied before the player is looked up, so that without a player the list ends up empty
    // instead of outdated.
    list.RemoveChildrenToPool();
    const auto me = battle::RGDataManager::Instance().MyOwnPlayer();
    if (!me) return;
    const auto addItem = [&] { return list.AddItemFromPool()->As<ui::BattleInside::UI_ContinuedState>(); };
    // NPCs whose count equals MAX_ROOM_COUNT get no entry; any other count is shown.
    for (const Ref<battle::NPCProto>& npc : me->Npcs)
        if (npc->RemainsRoomCount != battle::NPCProto::MAX_ROOM_COUNT) addItem()->Refresh(*npc);
    for (const Ref<battle::CountedAffixeProto>& affixe : me->CountedAffixes) addItem()->Refresh(*affixe);
}

// Takes away what belonged to the room before. StartChallenge shows the countdown again if the new
// room has one.
void GameMainView::OnRoomLoading(battle::IRoomInfo*) {
    main_->m_challengeCountdown->SetVisible(false);
    main_->m_ctrlFreeze->SetSelectedIndex(0);
    main_->m_debugRandomSeed->SetVisible(false);
}

// Only ChallengeStart and UpdateTimer read args, and they need it to be non-null. The other events
// don't touch it.
void GameMainView::OnRoomChallengeEvent(battle::RoomChallengeEvent event, engine::Table* args) {
    using enum battle::RoomChallengeEvent;
    switch (event) {
    case ChallengeStart: return StartChallenge(*args);
    case UpdateTimer: return SetChallengeCountdown(ChallengeCountdownOf(*args));
    case BeginTimer: return main_->m_ChallengeCountdownBlink04->Play();
    case CountdownHalfPassed: return main_->m_ChallengeCountdownBlink05->Play();
    case CountdownRemainsTen: return main_->m_ChallengeCountdownBlink06->Play();
    case EndTimer:
        // A challenge without a time limit never showed its countdown, so there is nothing to fade
        // out.
        if (main_->m_challengeCountdown->IsVisible()) main_->m_ChallengeCountdownDisappearEffect->Play();
        return;
    case ChallengeEnd:
        // The flag was stored by StartChallenge, so a challenge that began without an effect also
        // ends without one.
        if (showEnterEffect_)
            EventDispatcher::TriggerEvent(EventDef::PlayScreenEffect, ScreenEffectType::RoomChallengeEnd, 0);
        return;
    }
}

// Resets whatever an earlier challenge left, then plays the optional entrance and sets up the
// countdown. The titles belong to the entrance: without showEnterEffect none are shown.
void GameMainView::StartChallenge(const engine::Table& args) {
    showEnterEffect_ = args.GetBool("showEnterEffect");
    // Has to come before the list is hidden, or an earlier sequence could show it again after its
    // wait.
    challengeTitles_.End();
    main_->m_challengeTextList->SetVisible(false);
    if (showEnterEffect_) {
        GAME_LOG("[RoomChallengeEvent] Start Effect Played.");
        main_->m_ChallengeRoomEnterEffect->Play();
        roomChallengeWarning_.Play(main_->m_Model, config::Global::Effect()->ChallengeRoomEnterEffect,
                                   ChallengeEffectSeconds, {}, {.pool = PoolType::BATTLE_EFFECT});
        EventDispatcher::TriggerEvent(EventDef::PlayScreenEffect, ScreenEffectType::RoomChallengeBegin, 0);
        std::vector<int32_t> titles;
        args.TryGet("titles", titles);
        // The sequence runs on after this function has returned, so it takes the vector by value.
        challengeTitles_.Run(ShowChallengeTitles(std::move(titles)));
    }

    const int32_t countdown = ChallengeCountdownOf(args);
    // The effect of an earlier EndTimer may still be playing or have left the panel faded. It is
    // stopped first so that it can't overwrite the alpha set next.
    main_->m_ChallengeCountdownDisappearEffect->Stop();
    main_->m_challengeCountdown->SetAlpha(1);
    // Anything below 1 means no time limit: the panel stays hidden and its text isn't touched.
    main_->m_challengeCountdown->SetVisible(countdown >= 1);
    if (countdown < 1) return;
    GAME_LOG("[RoomChallengeEvent] Countdown:{0}", countdown);
    SetChallengeCountdown(countdown);
}

// The window that explains a level opens when its first fight begins, in front of the titles. They are repeated then.
Task<> GameMainView::ShowChallengeTitles(std::vector<int32_t> titles) {
    const auto isCovered = [] { return UIManager::Instance().IsOpen<BranchLevelPopupView>(); };
    bool isOver = false;
    // The callback writes to isOver by reference. The subscription is declared after the flag and
    // so destroyed before it, which keeps a late call from reaching a dead variable if the
    // sequence is ended early.
    const Subscription end = CallLater(ChallengeTitleSeconds, [&isOver] { isOver = true; });
    PlayChallengeTitles(titles);
    co_await Until([&] { return isOver || isCovered(); });
    // Covered before the time was up. If the window opens after 1 second and closes at second 11,
    // the titles are broken off at 1 and then shown in full from 11 to 14.
    if (!isOver) {
        main_->m_ChallengeRoomTitile->Stop();
        main_->m_challengeTextList->SetVisible(false);
        // There is no time limit here; the repeat waits as long as the window stays open.
        co_await Until([&] { return !isCovered(); });
        PlayChallengeTitles(titles);
        co_await Seconds(ChallengeTitleSeconds);
    }
    main_->m_challengeTextList->SetVisible(false);
}

// Can run twice in one sequence, so it sets everything anew. The room title plays even if there
// are no lines, and only the list stays hidden.
void GameMainView::PlayChallengeTitles(const std::vector<int32_t>& titles) {
    using ui::BattleInside::UI_ChallengeTextItem;
    main_->m_ChallengeRoomTitile->Play();
    main_->m_challengeTextList->SetVisible(!titles.empty());
    if (titles.empty()) return;
    FillList<UI_ChallengeTextItem>(main_->m_challengeTextList, titles, [](UI_ChallengeTextItem& item, int32_t id) {
        // The titles are ids of localized strings.
        item.m_text->SetText(LocalizedStr(id));
    });
}

// 125 seconds give "02:05". Minutes aren't carried into hours, so 3600 gives "60:00".
void GameMainView::SetChallengeCountdown(int32_t seconds) {
    main_->m_txtChallengeCountdown->SetText(Format("{0:d2}:{1:d2}", seconds / 60, seconds % 60));
}

void GameMainView::OnWaveGapTimeEnable(bool enabled, int32_t wave, int32_t totalWave) {
    main_->m_ctrlShowWaveState->SetSelectedIndex(enabled);
    // The variables reach the text only with FlushVars. When the display is switched off the old
    // numbers stay in place unseen.
    if (enabled) main_->m_waveState->m_wave->SetVar("curWave", wave).SetVar("totalWave", totalWave).FlushVars();
}

void GameMainView::OnWaveCountdownUpdate(int32_t countdown) {
    main_->m_waveState->m_countdown->SetVar("countdown", countdown).FlushVars();
    // Flickers on the step to 0 and not on repeats: 2, 1, 0, 0 plays it once. As lastCountdown_
    // begins at -1, a very first report of 0 plays it too.
    if (countdown == 0 && lastCountdown_ != 0) main_->m_waveState->m_flicker->Play();
    lastCountdown_ = countdown;
}

// --- play modes

void GameMainView::OnRacingEvent(battle::RacingEvent event, engine::Table*) {
    using enum battle::RacingEvent;
    // The top bar blinks in step with the countdown texts: 1 at the start, 2 at half time and for
    // each Blink, 3 for the last ten.
    const auto blink = [this](int32_t id) { main_->m_topbar->PlayCountdownBlink(id); };
    switch (event) {
    case BeginTimer: main_->m_CountdownText1->Play(); return blink(1);
    case CountdownHalfPassed:
    case Blink: return blink(2);
    case CountdownRemainsTen: main_->m_CountdownText2->Play(); return blink(3);
    case EndTimer: return main_->m_CountdownText3->Play();
    default: return;
    }
}

// At 0 or below the meter disappears, and its fill and page are left as they were.
void GameMainView::OnUpdateQuickKillTimer(FP ratio) {
    auto& meter = *main_->m_quickKill;
    meter.SetVisible(ratio > 0);
    if (ratio <= 0) return;
    meter.m_prog->SetFillAmount(ratio.ToFloat());
    // Exactly half already counts as low: 0.5 selects page 1, 0.6 page 0.
    meter.m_ctrlProgStatus->SetSelectedIndex(ratio.ToFloat() > 0.5f ? 0 : 1);
}

void GameMainView::OnUpdateQuickKillFigure(int32_t killCount, int32_t nextBonusCount) {
    auto& meter = *main_->m_quickKill;
    // Uses alpha because visibility belongs to OnUpdateQuickKillTimer. The two handlers can then
    // run in any order without undoing each other.
    meter.SetAlpha(killCount > 0 ? 1.0f : 0.0f); // the first kill only begins a streak
    meter.m_txtNum->SetText(Format("×{0}", killCount));
    // The count serves directly as a page index, so the layout needs a page for each value the
    // battle sends.
    meter.m_ctrlFigure->SetSelectedIndex(nextBonusCount);
    meter.m_animKill->Play();
}

// The banner hides itself when its transition ends. The enum's value is the page index, so its
// order has to match the pages in the layout.
void GameMainView::ShowTrophyUI(battle::TrophySwitchType type) {
    auto& banner = *main_->m_Tactics;
    banner.SetVisible(true);
    banner.m_show->Play([&banner] { banner.SetVisible(false); });
    banner.m_ctrlTactics->SetSelectedIndex(static_cast<int>(type));
}

// Null is ignored. Any other quest is broadcast, but one that is still in Process makes no sound.
void GameMainView::OnNpcQuestStateBroadcast(QuestData* quest) {
    if (!quest) return;
    // Failure is tested first, so a failed quest never gets the sound of success, whatever its
    // state says.
    if (quest->IsFail)
        AudioManager::Instance().PlaySound(config::Global::Define()->QuestFailSound);
    else if (quest->State() > config::QuestState::Process)
        AudioManager::Instance().PlaySound(config::Global::Define()->QuestCompleteSound);
    main_->m_QuestBroadcaster->PlayBroadcast(*quest);
}

} // namespace client
