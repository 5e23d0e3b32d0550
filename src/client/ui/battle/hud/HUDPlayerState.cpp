/*
 * Drives the player's own bar: separate setters feed health, power, shield and bullets, while
 * KeepClearOf chooses between a place at the hero's feet and one overhead. A change of sides waits
 * for a short patience and a full fade-out. SetPlayer replaces the listeners held in scope_, and
 * OnUninit ends them. The power fill depends on the segments stored by SetPowerCount, so a new
 * count shows in the fill only with the next SetCurPower.
 */
#include "client/ui/battle/hud/HUDPlayerState.h"

#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/run/InputDispacher.h"
#include "client/services/AudioManager.h"
#include "config/Global.h"
#include "config/enums/SkillSlot.h"
#include "config/records/SoundDefine.h"
#include "framework/event/EventDispatcher.h"
#include "platform/time/Time.h"
#include "platform/ui/Package.h"
#include "ui/BattleInside.h"

#include <cmath>
#include <limits>

namespace client {

using config::SkillSlot;
using ui::BattleInside::UI_PlayerStateBar;

namespace {

constexpr float Patience = 0.25f;    // seconds that a creature may stand behind the bar before it changes sides
constexpr float FadingTime = 0.12f;  // seconds
constexpr float CrowdedAlpha = 0.6f; // while both sides are taken
constexpr float TopBars = 130;       // the height of the counters at the top of the screen

// Where two bodies overlap, the shared part counts twice; the result serves to compare two places,
// not to measure one.
float CoveredArea(const Rect& bar, const std::vector<Rect>& bodies) {
    float area = 0;
    for (const Rect& body : bodies) {
        const Rect common = bar.Common(body);
        area += common.width * common.height;
    }
    return area;
}

} // namespace

Subscription ListenToWeaponChanges(battle::IPlayerCreatureInfo& player, Delegate<void(SkillSlot, bool)> listener) {
    player.AddWeaponChangeListener(listener);
    // The weak reference lets the subscription outlive the hero; then there is nothing left to
    // remove.
    return Subscription([hero = WeakRef<battle::IPlayerCreatureInfo>(&player), listener] {
        if (hero) hero->RemoveWeaponChangeListener(listener);
    });
}

HUDPlayerState::HUDPlayerState() : HUDCreatureStateBase(ui::Package::Create<UI_PlayerStateBar>()) {
    UI_PlayerStateBar& bar = Bar();
    bar.SetPivot({0.5f, 0}, true); // it hangs below the hero
    bar.m_bullet->m_count->SetText("");
    bar.m_bullet->m_prog->SetFillAmount(0);
    bar.m_ShowShield->SetSelectedIndex(0);
    SetCurPower(0, 1);
    // Runs OnStyleChanged, which gives the life page and the rescue button a defined start.
    SetStyle(Style::Normal);
}

UI_PlayerStateBar& HUDPlayerState::Bar() const {
    return static_cast<UI_PlayerStateBar&>(Comp());
}

void HUDPlayerState::SetPlayer(battle::IPlayerCreatureInfo& player) {
    // Ends the listeners of a former player first, or they would go on changing this bar.
    scope_.End();
    scope_.Add(ListenToWeaponChanges(player, Bind<&HUDPlayerState::OnWeaponChanged>(this)));
    scope_.Add(
        EventDispatcher::Listen(EventDef::RoomLoaded, [this](battle::IRoomInfo*, bool, bool) { RefreshGauges(); }));
    if (const battle::RGPlayer* client = player.Client())
        Bar().m_rescueBtn->OnClick().Set([index = client->PlayerIndex] { InputDispacher::Rescue(index); });
    RefreshGauges();
}

void HUDPlayerState::OnUninit() {
    HUDCreatureStateBase::OnUninit();
    scope_.End();
}

// Reads both gauges anew without a weapon change, as after a room has loaded.
void HUDPlayerState::RefreshGauges() {
    OnWeaponChanged(SkillSlot::Smash, false);
    OnWeaponChanged(SkillSlot::Shield, false);
}

// The event only says which slot to look at; the page comes from the current game state. Without
// an own player the shield page is 0.
void HUDPlayerState::OnWeaponChanged(SkillSlot slot, bool) {
    if (slot == SkillSlot::Smash)
        Bar().m_ShowPower->SetSelectedIndex(battle::GameCoreFacade::Creature.IsSkillUnlocked(slot));
    if (slot != SkillSlot::Shield) return;
    const auto me = battle::RGDataManager::Instance().MyOwnPlayer();
    Bar().m_ShowShield->SetSelectedIndex(me && me->GetSkill(slot));
}

// --- health

void HUDPlayerState::OnHpChanged(float curHP) {
    // Rounds up, so 0.2 health reads 1 and not 0.
    Bar().m_hpnum->SetText(std::to_string(static_cast<int64_t>(std::ceil(curHP))));
    RefreshLifePage();
}

void HUDPlayerState::OnStyleChanged() {
    RefreshLifePage();
    Bar().m_rescueBtn->m_ctrlRescue->SetSelectedIndex(IsKnockedDown());
}

void HUDPlayerState::RefreshLifePage() {
    const float ratio = CurHpRatio();
    // Page 3 is for a knocked-down hero, whatever the health. Otherwise the share decides, and a
    // limit itself belongs to the lower page: exactly 0.45 gives page 1.
    Bar().m_life->SetSelectedIndex(IsKnockedDown() ? 3 : ratio > 0.45f ? 2 : ratio > 0.15f ? 1 : 0);
}

// The player's own gauge grows upwards.
void HUDPlayerState::UpdateRescueProgress(float progress) {
    ui::Image& gauge = *Bar().m_rescueBtn->m_rescueProg;
    gauge.SetFillMethod(ui::FillMethod::Vertical);
    gauge.SetFillAmount(progress);
}

// --- place

void HUDPlayerState::KeepClearOf(const std::vector<Rect>& bodies, const std::vector<Rect>& controls) {
    UI_PlayerStateBar& bar = Bar();
    // LateUpdate has just placed the bar at its anchor. This must be read before overHead_.Place,
    // which moves the bar.
    const Vector2 atFeet = bar.Position();
    // The pivot is at the top edge, so the bar is raised by its own height to stand wholly above
    // the anchor.
    if (!overHead_.Place(bar, {0, -bar.Height()})) return;
    const Vector2 overHead = bar.Position();
    const auto covered = [&](Vector2 top) {
        // The position is the middle of the top edge: at x 500 a bar 200 wide covers 400 to 600.
        const Rect box{top.x - bar.Width() / 2, top.y, bar.Width(), bar.Height()};
        const bool isHidden = top.y < TopBars ||
                              std::ranges::any_of(controls, [&](const Rect& control) { return control.Overlaps(box); });
        // A place under the counters or a control costs more than any crowd. If both places are
        // hidden they tie, and the strict comparison below then favours the feet.
        return isHidden ? std::numeric_limits<float>::max() : CoveredArea(box, bodies);
    };
    const float coveredAtFeet = covered(atFeet);
    const float coveredOverHead = covered(overHead);

    // A fallen hero's bar stays, because the rescue button hangs on it.
    const bool wantsOverHead = !IsKnockedDown() && coveredOverHead < coveredAtFeet;
    // Only unbroken time counts; one frame in which the present side is right starts it again. At
    // 0.02 seconds a frame, the 13th frame exceeds the patience.
    timeOnWorseSide_ = wantsOverHead == isOverHead_ ? 0 : timeOnWorseSide_ + Time::Delta();
    const bool isLeaving = timeOnWorseSide_ > Patience;
    const float alpha = isLeaving ? 0 : std::min(coveredAtFeet, coveredOverHead) > 0 ? CrowdedAlpha : 1;
    const float step = Time::Delta() / FadingTime;
    // A frame of 0.02 seconds moves the alpha by about 0.17, so a full fade takes about six
    // frames. The clamp keeps it from passing the target.
    bar.SetAlpha(std::clamp(alpha, bar.Alpha() - step, bar.Alpha() + step));
    // The side changes only when the bar is fully transparent, so the jump is not seen. If the
    // present side becomes right before that, the bar fades in again where it is.
    if (isLeaving && bar.Alpha() <= 0) ChangeSide();
    // Needed even without a change, because Place has left the bar overhead.
    bar.SetPosition(isOverHead_ ? overHead : atFeet);
}

// The buffs are always on the outer side of the bar.
void HUDPlayerState::ChangeSide() {
    isOverHead_ = !isOverHead_;
    timeOnWorseSide_ = 0;
    UI_PlayerStateBar& bar = Bar();
    // Mirrors each row about the middle between the shield's top and the bar's bottom. With the
    // shield at 10 and a height of 50 the middle is 30, so a row at 60 that is 20 high goes to
    // -20, and the next change brings it back to 60.
    const float middle = (bar.m_shield->Y() + bar.Height()) / 2;
    for (ui::Component* row : {bar.m_buffbar, bar.m_buffbar2, bar.m_buffbar3})
        row->SetY(middle * 2 - row->Y() - row->Height());
}

// --- power

void HUDPlayerState::SetPowerCount(int32_t useCount, float overflowCount) {
    powerSegmentCount_ = useCount;
    overflowCount_ = overflowCount;
    auto& power = *Bar().m_power;
    // An overflow of any size adds one more, shorter or longer, segment.
    const int32_t total = useCount + (overflowCount > 0);
    power.SetVisible(total > 0);
    if (total <= 0) return;
    // Three segments and an overflow of 0.5 on a bar 350 wide give a step of 100: lines at 100,
    // 200 and 300, and the fourth stays hidden.
    const float step = power.m_powerbar->Width() / (overflowCount + static_cast<float>(useCount));
    int32_t segments = 1;
    for (ui::Image* line : {power.m_splitter_0, power.m_splitter_1, power.m_splitter_2, power.m_splitter_3}) {
        line->SetVisible(segments < total);
        line->SetX(power.m_powerbar->X() + step * static_cast<float>(segments++));
    }
}

void HUDPlayerState::SetCurPower(float curPower, float maxPower) {
    const float ratio = ShareOf(curPower, maxPower);
    // The delayed layer shows all the power, the front layer only what full segments hold, so the
    // difference is the segment still filling.
    Bar().m_power->m_powerdelaybar->SetFillAmount(ratio);
    Bar().m_power->m_powerbar->SetFillAmount(UsablePower(ratio));
}

// The share of the gauge that its full segments take.
float HUDPlayerState::UsablePower(float ratio) const {
    if (powerSegmentCount_ <= 0) return 0;
    // Only a completely full gauge shows the overflow part as well.
    if (ratio == 1) return 1;
    constexpr float Rounding = 1e-4f; // a segment that is exactly full counts
    const float whole = static_cast<float>(powerSegmentCount_);
    const float units = whole + overflowCount_;
    // With 3 segments and an overflow of 0.5, a ratio of 0.6 is 2.1 units, so 2 / 3.5 or about
    // 0.57 is shown. The cap matters for an overflow of 1 or more, which could otherwise count as
    // a usable segment.
    return std::min(std::floor(ratio * units + Rounding), whole) / units;
}

void HUDPlayerState::PowerShake() {
    Bar().m_power_shake->Play();
    constexpr double Gap = 1; // seconds: who taps on and on has heard it
    const double now = Time::RealSinceStart();
    // A skipped call does not move the time stamp, so steady tapping still sounds about once a
    // second, while the shake plays on every call.
    if (now < lastPowerSound_ + Gap) return;
    lastPowerSound_ = now;
    AudioManager::Instance().PlaySound(config::Global::Sound()->PowerNotEnoughSound);
}

// --- shield and bullets

void HUDPlayerState::SetShieldValue(float value) {
    const auto& shield = *Bar().m_shield;
    for (ui::Image* layer : {shield.m_shieldbar1, shield.m_shieldbar2, shield.m_HighLight}) layer->SetFillAmount(value);
}

void HUDPlayerState::SetShieldState(int32_t state) {
    Bar().m_ShieldState->SetSelectedIndex(state);
    Bar().m_shield->m_ShieldState->SetSelectedIndex(state);
}

void HUDPlayerState::EnableBulletProg(bool enabled) {
    Bar().m_bullet->SetVisible(enabled);
}

void HUDPlayerState::UpdateBulletProg(int32_t cur, int32_t max) {
    const auto& bullet = *Bar().m_bullet;
    bullet.m_prog->SetFillAmount(ShareOf(static_cast<float>(cur), static_cast<float>(max)));
    bullet.m_count->SetText(std::to_string(cur));
    // Turns the page only on the step from some bullets to none; further updates at 0 leave it
    // alone.
    if (cur == 0 && lastBulletCount_ >= 1) bullet.m_CtrlState->SetSelectedIndex(1);
    lastBulletCount_ = cur;
}

void HUDPlayerState::SwitchBulletToNormal() {
    // An empty magazine keeps its page, so the new count has to arrive through UpdateBulletProg
    // before this call.
    if (lastBulletCount_ > 0) Bar().m_bullet->m_CtrlState->SetSelectedIndex(0);
}

} // namespace client
