// The joystick view's button of the special skill, and the play modes in which the player doesn't steer.
#include "client/ui/battle/VirtualJoystickView.h"

#include "battle/combat/ICreatureProperty.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/rundata/SkillProto.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/run/CurrentRun.h"
#include "client/run/InputDispacher.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/AudioManager.h"
#include "client/services/Prefs.h"
#include "client/ui/battle/hud/HUDPlayerState.h"
#include "client/ui/battle/playback/PlaybackOverlayView.h"
#include "config/Global.h"
#include "config/enums/Attribute.h"
#include "config/enums/GuideConditionType.h"
#include "config/records/GlobalDefine.h"
#include "config/records/SoundDefine.h"
#include "platform/time/Time.h"
#include "platform/ui/Root.h"
#include "ui/BattleInside.h"

namespace client {

using battle::GameCoreFacade;

namespace {

// Page indices of the button's m_rage. The page also serves as state: RepeatSpecial and
// OnRageChangeEvent read it back.
enum RagePage { ChargingPage, ReadyPage, FadingPage };

// Pressed at 10.0 seconds, the skill is sent at once, again from 10.2 on in steps of at least 0.2,
// and dropped at 11.2.
constexpr double SpecialKeptSeconds = 1.2;
constexpr double SpecialRepeatSeconds = 0.2;

// The button appears once the player has reached a certain floor of a certain level.
bool IsSpecialButtonUnlocked() {
    const config::GlobalDefine& global = *config::Global::Define();
    int32_t progress = 0;
    // Inside the deciding level the current room's floor counts, elsewhere the progress in that
    // level's data. The floor index starts at 0, so index 4 counts as floor 5. Without a room or
    // level data the progress stays 0.
    if (CurrentRun::Instance().LevelID == global.UnlockScienceBtnLevelID) {
        if (const auto room = GameCoreFacade::Level.GetCurrentRoomInfo())
            progress = room->Location().mainPathFloorIndex + 1;
    } else if (const auto level = AdventureController::Instance().GetLevelData(global.UnlockScienceBtnLevelID)) {
        progress = level->GetForemostProgress();
    }
    return progress >= global.UnlockScienceBtnFloorNum;
}

// Null without a hero.
Ref<battle::SkillProto> SpecialSkillOfHero() {
    if (!GameCoreFacade::Creature.GetPlayerCreatureInfo()) return nullptr;
    return GameCoreFacade::Creature.GetPlayerAttachedWeapon(config::SkillSlot::Special);
}

} // namespace

// The skill is used when the finger lifts, and only if it hasn't rolled off the button since it
// touched down. Whether input is forbidden is asked at the lift, not at the touch.
void VirtualJoystickView::BindSpecialButton() {
    auto& button = *main_->m_btnSpecial;
    button.m_rage->SetSelectedIndex(ChargingPage);
    button.m_imgProgress->SetFillMethod(ui::FillMethod::Vertical);
    button.OnTouchBegin().Set([this](ui::EventContext& context) {
        isPressedOnSpecialButton_ = true;
        ui::Root::Inst().CountAsSceneTap(context.touch);
    });
    button.OnRollOut().Set([this] { isPressedOnSpecialButton_ = false; });
    button.OnTouchEnd().Set([this] {
        if (isPressedOnSpecialButton_ && !forbidBattleInput_) PressSpecial();
    });
}

// A stunned hero can't use the skill. The press is kept for a moment, so that it isn't lost.
void VirtualJoystickView::PressSpecial() {
    InputDispacher::PlayerSpecial();
    const double now = Time::Now();
    pendingSpecial_ = {now + SpecialKeptSeconds, now + SpecialRepeatSeconds};
}

// Runs each frame and sends the kept press again. The press is dropped for good once the button
// leaves its ready page, the rage is at 0, the time is up or the button is hidden. A paused game
// or a repeat that isn't due yet merely skips the frame.
void VirtualJoystickView::RepeatSpecial() {
    if (!pendingSpecial_) return;
    const double now = Time::Now();
    const bool isReady = main_->m_btnSpecial->m_rage->SelectedIndex() == ReadyPage && lastRageValue_ > 0;
    if (!isReady || now >= pendingSpecial_->until || !main_->m_btnSpecial->IsShown()) return pendingSpecial_.reset();
    if (now < pendingSpecial_->next || RogueLikeGame::Instance().IsGamePaused()) return;
    pendingSpecial_->next = now + SpecialRepeatSeconds;
    InputDispacher::PlayerSpecial();
}

// OnShow calls this too, with a null player if there is no hero yet. No listener is set then, and
// the check at the end hides the button.
void VirtualJoystickView::OnPlayerSpawnedEvent(battle::IPlayerCreatureInfo* player) {
    // Another player's hero takes neither the stick nor the listener away.
    if (player && player->Client() && !player->Client()->IsMe()) return;
    if (std::exchange(holding_, false)) ResetDisplay();
    if (player)
        weaponListener_ = ListenToWeaponChanges(*player, [this](config::SkillSlot, bool) { CheckBtnSpecialVisible(); });
    CheckBtnSpecialVisible();
}

void VirtualJoystickView::CheckBtnSpecialVisible() {
    const auto player = GameCoreFacade::Creature.GetPlayerCreatureInfo();
    const Ref<battle::SkillProto> skill = SpecialSkillOfHero();
    // The skill is null without a hero, so testing it first also guards the uses of player after
    // it.
    const bool isUsable = skill && !player->IsGhost() && !player->IsState(battle::CharacterState::Knockdown) &&
                          GameCoreFacade::Creature.IsSkillUnlocked(skill->Slot);
    main_->m_btnSpecial->SetVisible(isUsable && IsSpecialButtonUnlocked() && !forbidBattleInput_);
}

// A caller can hide the button but not force it to appear: it still needs a skill, the unlocked
// floor and allowed input. Hiding the joystick also ends steering, because CanMove asks for its
// visibility.
void VirtualJoystickView::ShowVirtualJoystickSpecifically(bool showJoystick, bool showSpecialButton) {
    main_->m_joystick->SetVisible(showJoystick);
    main_->m_btnSpecial->SetVisible(showSpecialButton && SpecialSkillOfHero() && IsSpecialButtonUnlocked() &&
                                    !forbidBattleInput_);
}

// Sends the hero's present anger through the event's handler, so that the button is right before
// the first change is reported.
void VirtualJoystickView::InitAnger() {
    const auto player = GameCoreFacade::Creature.GetPlayerCreatureInfo();
    if (!player || !player->BasicProperty()) return;
    const FP current = player->BasicProperty()->GetExtra(battle::ExtraAttribute::CurAnger);
    const FP maximum = player->BasicProperty()->Get(config::Attribute::MaxAnger);
    OnRageChangeEvent(current, maximum, current >= maximum);
}

void VirtualJoystickView::OnRageChangeEvent(FP current, FP maximum, bool isInRage) {
    const auto& button = *main_->m_btnSpecial;
    // 30 of 120 fills a quarter. A maximum of 0 gives an empty bar instead of a division by zero.
    const float fill = maximum > 0 ? std::clamp((current / maximum).ToFloat(), 0.0f, 1.0f) : 0;
    const bool isReady = fill == 1 || isInRage;
    // Rage that has drained away ends a moment after its last value was reported.
    if (current == lastRageValue_ && isReady == (button.m_rage->SelectedIndex() == ReadyPage)) {
        if (isInRage) ConditionTypeParamHelper::SetValue(config::GuideConditionType::UIComponentShow, PkgAndCom());
        return;
    }
    const FP before = std::exchange(lastRageValue_, current);
    // Fading needs a falling value above 0. Outside rage and with a maximum of 100, going from 80
    // to 60 fades, while going from 60 to 80 or down to 0 shows the charging page.
    const bool isFading = !isReady && fill > 0 && current < before;
    button.m_imgProgress->SetFillAmount(fill);
    if (!isReady && !isFading) {
        button.m_getRage->Play();
        button.m_Charge->Play();
    } else if (isReady && button.m_rage->SelectedIndex() != ReadyPage) {
        AudioManager::Instance().PlaySound(config::Global::Sound()->UltimateSkillReady);
    }
    // Set last, because the sound above depends on the old page: it plays on becoming ready, not
    // at each report while ready.
    button.m_rage->SetSelectedIndex(isReady ? ReadyPage : isFading ? FadingPage : ChargingPage);
}

// Sets forbidBattleInput_, which the touch handling and the special button's visibility depend on.
// Either a playback or the racing mode's auto combat is enough to forbid input.
void VirtualJoystickView::UpdateGameMode() {
    const bool isPlayback = RogueLikeGame::IsStartedWithOption(BootGameOption::Playback);
    forbidBattleInput_ = isPlayback || GameCoreFacade::Racing.IsAutoCombat();
    main_->m_ctrlMode->SetSelectedIndex(forbidBattleInput_);
    if (isPlayback) PlaybackOverlayView::Show();
}

void VirtualJoystickView::UpdateSpecialSkillPos() {
    const float y = main_->m_btnSpecial->Y(); // it follows the screen's lower edge; the pages only choose the side
    // Left is page 0, and any other setting is page 1.
    main_->m_CtrlSpecialPos->SetSelectedIndex(Prefs::Data().SpecialSkillPos != SpecialSkillPos::Left);
    main_->m_btnSpecial->SetY(y);
}

// Shares m_ctrlMode with UpdateGameMode, so the later call decides the page. forbidBattleInput_
// stays as it is: this changes the picture, not whether input is taken.
void VirtualJoystickView::SetJoystickHide(bool hide) {
    main_->m_ctrlMode->SetSelectedIndex(hide);
}

// Works through a controller of its own and not through SetVisible, so the button's visibility
// checks don't undo it.
void VirtualJoystickView::SetBtnSpecialHide(bool hide) {
    main_->m_btnSpecial->m_CtrlHideBtnSpecial->SetSelectedIndex(hide);
}

} // namespace client
