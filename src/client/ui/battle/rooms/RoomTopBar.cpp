#include "client/ui/battle/rooms/RoomTopBar.h"

#include "base/Logger.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/presentation/EffectEvents.h"
#include "client/presentation/GameShows.h"
#include "client/presentation/PlayerEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/presentation/ScoreEvents.h"
#include "client/presentation/TimeShows.h"
#include "client/presentation/drops/DropEvents.h"
#include "client/run/PingEvents.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/battle/hud/PingInfo.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "client/ui/battle/rooms/RunCurrencies.h"
#include "client/ui/battle/rooms/StageProgress.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/Gameplay.h"
#include "framework/event/EventDispatcher.h"
#include "network/BattleConnManager.h"
#include "network/NetworkEvents.h"
#include "platform/loop/Loop.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <array>

namespace platform::ui::BattleInside {

using battle::GameCoreFacade;
using framework::EventDispatcher;
namespace EventDef = framework::EventDef;

COMPONENT(UI_RoomTopBar)

namespace {

enum CountdownPage { NoCountdown, RaceWithScore, ScoreAlone, CountdownAlone };

std::array<float, 3> GameSpeeds() {
    const Vector3 speeds = client::ARPGBasicConfig::Instance().AutoCombatSpeed;
    return {speeds.x, speeds.y, speeds.z};
}

} // namespace

void UI_RoomTopBar::OnBind(std::string_view customData) {
    bound_.End();
    customData_ = customData;
    SetPauseBtnCallback([] { EventDispatcher::TriggerEvent(EventDef::PauseGame, false); });
    m_btnSpeedChange->OnClick().Set(Bind<&UI_RoomTopBar::OnSpeedChangeClick>(this));
    m_currencySilver->OnBind();
    m_currencyDice->OnBind();
    m_stageProgress->OnBind();
    m_PingInfo->SetVisible(client::RogueLikeGame::IsStartedWithOption(client::BootGameOption::MultiPlayer));
    m_PingInfo->Init();
    Subscribe();
}

void UI_RoomTopBar::Subscribe() {
    const auto listen = [this](const auto& event, auto handler) {
        bound_.Add(EventDispatcher::Listen(event, handler));
    };
    listen(EventDef::AdventureTokenChanged, Bind<&UI_RoomTopBar::OnAdventureTokenChanged>(this));
    listen(EventDef::RoomLoaded, Bind(this, [this](battle::IRoomInfo*, bool, bool) { UpdateBossTitle(); }));
    listen(EventDef::HeroHandOff,
           Bind(this, [this](int32_t, int32_t, battle::HeroHandOffType, engine::Table*) { OnHeroHandOff(); }));
    listen(EventDef::SumChallengeValueChanged, Bind<&UI_RoomTopBar::OnSumChallengeValueChanged>(this));
    listen(EventDef::OnGameSpeedMultipleChanged, Bind<&UI_RoomTopBar::OnGameSpeedMultipleChanged>(this));
    listen(EventDef::OnConnectPingChange, Bind<&UI_PingInfo::RefreshConnectPing>(m_PingInfo.Get()));
    listen(EventDef::OnOperationPingChange, Bind<&UI_PingInfo::RefreshOperationPing>(m_PingInfo.Get()));
    bound_.Add(Loop::On(Phase::Update, Bind<&UI_RoomTopBar::Update>(this)));
}

void UI_RoomTopBar::OnUnBind() {
    m_currencySilver->OnUnBind();
    m_currencyDice->OnUnBind();
    m_stageProgress->OnUnBind();
    m_pauseBtn->OnClick().Clear();
    parts_ = {};
    score_.Stop();
    bound_.End();
}

void UI_RoomTopBar::OnShow() {
    UpdatePartsVisibility();
    m_stageProgress->OnShow(m_riftProgress, m_infiniteProgress, m_ctrlProg);
    if (parts_.silver) m_currencySilver->OnShow();
    if (parts_.dice) m_currencyDice->OnShow();
    UpdatePP();
    UpdateBossTitle();
    Update();
    m_ctrlShowSpeedChange->SetSelectedIndex(GameCoreFacade::Racing.IsAutoCombat() && customData_ == "GameMainView");
    if (const auto time = client::GameShows::Find<client::TimeShows>())
        OnGameSpeedMultipleChanged(time->GameSpeedMultiple());
}

void UI_RoomTopBar::SetPauseBtnCallback(Action callback) {
    m_pauseBtn->OnClick().Set(std::move(callback));
}

void UI_RoomTopBar::UpdatePartsVisibility() {
    using config::Gameplay;
    using config::PlayMode;
    const battle::RacingFacade& rules = GameCoreFacade::Racing;
    const auto player = battle::RGDataManager::Instance().MyOwnPlayer();
    if (!player || rules.IsAutoCombat()) return;
    if (rules.IsBeatMode()) {
        parts_.beatCountdown = true;
        return m_CtrlShowCountdownAndScore->SetSelectedIndex(CountdownAlone);
    }

    const battle::RGData& run = *battle::RGDataManager::Instance().RGData;
    const PlayMode mode = run.GetPlayMode();
    parts_.challenge = run.SumChallengeValue > 0 && mode == PlayMode::Adventure;
    parts_.score = rules.HasModeEnabled(Gameplay::Score);
    parts_.bossCountdown = rules.HasModeEnabled(Gameplay::Racing);
    parts_.timeLimitCountdown = rules.HasModeEnabled(Gameplay::BattleTimeLimit);
    const bool hasCurrencies = mode != PlayMode::Catch && !parts_.timeLimitCountdown;
    parts_.silver = hasCurrencies && (!parts_.bossCountdown || mode == PlayMode::Trophy);
    parts_.dice = hasCurrencies && player->AdventureWithDice;

    const CountdownPage scorePage = parts_.bossCountdown ? RaceWithScore : ScoreAlone;
    m_CtrlShowCountdownAndScore->SetSelectedIndex(parts_.timeLimitCountdown ? CountdownAlone
                                                  : parts_.score            ? scorePage
                                                                            : NoCountdown);
    m_CtrlShowChallenge->SetSelectedIndex(parts_.challenge);
    m_CtrlShowSilver->SetSelectedIndex(parts_.silver);
    m_CtrlShowDice->SetSelectedIndex(parts_.dice);
    if (parts_.score) score_.Set(client::RunTokens(config::Token::Score));
}

void UI_RoomTopBar::Update() {
    const std::optional<int32_t> seconds = CountdownSeconds();
    if (!seconds) return;
    const bool showsBossScore = parts_.bossCountdown && GameCoreFacade::Racing.IsCurrentLastBossRoom();
    const int32_t left = std::max(*seconds, 0);
    const std::string text = showsBossScore ? std::to_string(GameCoreFacade::Racing.GetTotalBossScore().ToInt())
                                            : base::Format("{0:d2}:{1:d2}", left / 60, left % 60);
    if (text != m_bossCountdown->m_Timer->Text()) m_bossCountdown->m_Timer->SetText(text);
}

std::optional<int32_t> UI_RoomTopBar::CountdownSeconds() const {
    const battle::RacingFacade& rules = GameCoreFacade::Racing;
    if (parts_.bossCountdown) return rules.GetRacingCountdown().ToInt();
    if (parts_.timeLimitCountdown) return base::Ceil(rules.GetTimeLimitCountdown()).ToInt();
    if (parts_.beatCountdown) return base::Ceil(rules.GetBeatCountdown()).ToInt();
    return std::nullopt;
}

void UI_RoomTopBar::PlayCountdownBlink(int32_t blinkID) {
    if (!parts_.bossCountdown && !parts_.timeLimitCountdown) return;
    if (blinkID == 1 || blinkID == 3) m_bossCountdown->m_CountdownBlink1->Play();
    if (blinkID == 2) m_bossCountdown->m_CountdownBlink2->Play();
}

void UI_RoomTopBar::UpdatePP() {
    if (!parts_.challenge) return;
    client::UiToolkitExtension::RefreshValue(m_challenge->m_txtChallengeGrade, "ChallengeGrade",
                                             battle::RGDataManager::Instance().RGData->SumChallengeValue);
}

void UI_RoomTopBar::UpdateBossTitle() {
    if (parts_.bossCountdown)
        m_bossCountdown->m_ctrlBigBoss->SetSelectedIndex(GameCoreFacade::Racing.IsCurrentLastBossRoom());
}

void UI_RoomTopBar::UpdateScore(int64_t score) {
    m_raceScore->m_scoreNum->SetText(std::to_string(score));
}

void UI_RoomTopBar::OnAdventureTokenChanged(config::Token type, int32_t total, int32_t addition) {
    if (type == config::Token::Dice) {
        if (total == addition && addition > 0) UpdatePartsVisibility(); // the run's first dice
    } else if (type == config::Token::Score) {
        if (parts_.score) score_.CountTo(total, 1);
        GAME_LOG_T("局内代币变动", "得分变动：total->{0};addition->{1}", total, addition);
    } else if (type == config::Token::ScoreWithExtra) {
        GAME_LOG_T("局内代币变动", "加成总得分变动：total->{0};addition->{1}", total, addition);
    }
}

void UI_RoomTopBar::OnHeroHandOff() {
    UpdatePartsVisibility();
    if (parts_.dice) m_currencyDice->OnShow();
}

void UI_RoomTopBar::OnSumChallengeValueChanged() {
    UpdatePartsVisibility();
    UpdatePP();
}

void UI_RoomTopBar::OnSpeedChangeClick() {
    const auto speeds = GameSpeeds();
    const size_t page = static_cast<size_t>(m_btnSpeedChange->m_ctrlMultiple->SelectedIndex() + 1) % speeds.size();
    m_btnSpeedChange->m_ctrlMultiple->SetSelectedIndex(static_cast<int>(page));
    EventDispatcher::TriggerEvent(EventDef::ChangeGameSpeedMultiple, speeds[page]);
}

void UI_RoomTopBar::OnGameSpeedMultipleChanged(float multiple) {
    const auto speeds = GameSpeeds();
    const auto found = std::ranges::find(speeds, multiple);
    m_btnSpeedChange->m_ctrlMultiple->SetSelectedIndex(
        found == speeds.end() ? 0 : static_cast<int>(found - speeds.begin()));
}

} // namespace platform::ui::BattleInside
