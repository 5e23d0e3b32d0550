/*
 * Shows the player's drumming and how well it fits the beat. Update drives BeatInput each frame,
 * which reports commands back to HandleInput; that lights the pressed half and sounds the hit. The
 * judgement arrives separately through OnFeedbackEvent, which plays the result and keeps the
 * streak. Update also holds the music to the chart's timer.
 */
#include "client/ui/battle/BeatMainView.h"

#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEvents.h"
#include "client/presentation/ScoreEvents.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/AudioManager.h"
#include "config/enums/BeatCommand.h"
#include "config/enums/BeatUIEffect.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattleInside.h"

namespace client {

VIEW(BeatMainView)

void BeatMainView::Show() {
    UIManager::Instance().Show<BeatMainView>();
}

void BeatMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_BeatMain>();
    main_->SetTouchable(false); // touches on the UI aren't beats
    main_->m_score->SetVisible(false);
}

void BeatMainView::OnShow() {
    streak_ = 0;
    // ReleaseBoth passes both side checks in HandleInput, so both halves start unpressed.
    HandleInput(config::BeatCommand::ReleaseBoth);
    // Must exist before the view is registered for updates, since Update uses it unchecked.
    beatInput_.emplace(this);
    UpdateRunner::Instance().AddUpdate(this);
    Shown().Add(EventDispatcher::Listen(EventDef::OnBeatUIEvent, Bind<&BeatMainView::OnBeatUIEvent>(this)));
    Shown().Add(EventDispatcher::Listen(EventDef::OnFeedbackEvent, Bind<&BeatMainView::OnFeedbackEvent>(this)));
    Shown().Add(EventDispatcher::Listen(EventDef::OnBeatModeScoreChanged, [this](int32_t) { main_->m_sroce->Play(); }));
}

void BeatMainView::OnHide() {
    UpdateRunner::Instance().RemoveUpdate(this);
}

void BeatMainView::Update() {
    if (!RogueLikeGame::HasInstance() || RogueLikeGame::Instance().IsGamePaused()) return;
    beatInput_->Update();
    // After a long frame the chart is behind the song, which plays on after the last beat.
    const auto& rules = battle::GameCoreFacade::Racing;
    // The clip's name is compared so that other music isn't moved to the chart's time.
    if (rules.GetBeatCountdown() > 0 && AudioManager::Instance().CurBgChannel().ClipName() == rules.GetBeatBGM())
        AudioManager::Instance().AlignMusic(rules.GetBeatTimer().ToFloat());
}

void BeatMainView::HandleInput(config::BeatCommand command) {
    using enum config::BeatCommand;
    const bool isPress = command == PressLeft || command == PressRight || command == PressBoth;
    if (isPress) AudioManager::Instance().PlaySound("Beat_Hit"); // at once: the judgement comes a moment later
    // A command for one hand leaves the other half as it is; those for both change both. The bool
    // serves as the index: 1 pressed, 0 released.
    if (command != PressRight && command != ReleaseRight) main_->m_ctrlLeftPress->SetSelectedIndex(isPress);
    if (command != PressLeft && command != ReleaseLeft) main_->m_ctrlRightPress->SetSelectedIndex(isPress);
}

void BeatMainView::OnBeatUIEvent(config::BeatUIEffect effect) {
    if (effect == config::BeatUIEffect::BeatSparkcle) main_->m_normal->Play();
    if (effect == config::BeatUIEffect::BeatSparkcleColored) main_->m_colored->Play();
}

void BeatMainView::OnFeedbackEvent(battle::BeatOccasion occasion, bool wrongCmd, battle::BeatFeedbackType feedback) {
    constexpr int32_t StreakLength = 8;
    (wrongCmd ? main_->m_wrong : main_->m_correct)->Play();
    // Feedback of a kind not handled here or below plays just the right or wrong animation and
    // leaves the streak alone.
    if (feedback == battle::BeatFeedbackType::GetScore) {
        streak_++;
        // The 8th, 16th and 24th perfect beats in a row get the streak sound, the 9th the usual
        // one again.
        AudioManager::Instance().PlaySound(streak_ % StreakLength == 0 ? "Beat_Streak" : "Beat_Perfect");
        main_->m_Good->Play();
    }
    if (feedback == battle::BeatFeedbackType::ValidCmdButNoScore) {
        main_->m_Bad->Play();
        // The first hand of a beat for both isn't a miss.
        if (!wrongCmd && occasion == battle::BeatOccasion::Perfect) return;
        // Reached by a wrong command, or by a right one outside the perfect moment.
        streak_ = 0;
        AudioManager::Instance().PlaySound("Beat_Miss");
    }
}

} // namespace client
