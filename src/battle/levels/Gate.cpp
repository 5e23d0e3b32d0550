/*
 * Runs a room's exit from the moment it is shown until the players have passed it. InitGate places
 * and resets it, ShowGate or ForceEnter enables it, and SetAsForbid halts it until one of those
 * two is called. OnTick waits out the delay and then marks each player who touches the gate's box;
 * a mark stays even if the player steps out again. Once nobody is missing, the gate disables
 * itself and raises onEnterGate. Effects are created once per style, reused, and unloaded in
 * OnUninit.
 */
#include "battle/levels/Gate.h"

#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/Shows.h"
#include "config/Config.h"
#include "config/enums/PlayMode.h"
#include "config/records/EffectDefine.h"
#include "config/records/SoundDefine.h"
#include "engine/core/Actor.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "engine/navigation/GridMap2D.h"
#include "engine/physics/PhysicsUtils.h"

namespace battle {

namespace {

std::string_view PathOf(Gate::Style style) {
    const auto effect = ConfigData().Effect;
    switch (style) {
    case Gate::Style::Normal: return effect->Portal;
    case Gate::Style::Boss: return effect->PortalBoss;
    case Gate::Style::RacingFirst: return effect->PortalRacingFirst;
    case Gate::Style::Rift: return effect->RiftInsidePortal;
    }
    return {};
}

// Looks only at the bits below the player count: with bits 0 and 2 set and three players the
// result is 2.
int32_t CountReady(const BitSet32& flags, size_t players) {
    int32_t count = 0;
    for (size_t i = 0; i < players; i++) count += flags.Get(static_cast<int32_t>(i)) == Bit::One;
    return count;
}

// The gate doesn't wait for these players.
bool IsExcused(const PlayerCreature& player) {
    return player.IsGhost() || player.IsState(CharacterState::Knockdown) || player.IsPartner();
}

} // namespace

void Gate::InitGate(const GridMap2D& map, Point2DF cell) {
    FP multiple;
    const auto racing = GameSystemManager::Get<RacingSubSystem>();
    // The call needs a variable for the multiple, but only its yes or no is kept.
    isFastMode_ = racing && racing->IsFastMode(multiple);
    // The box is flat, and its y stands for the world's z. With the center at 10, GetMinZRange
    // gives 10 - 2.51 = 7.49.
    gate_ = Obb2D(map.CellToWorldSpacePos(static_cast<int32_t>(cell.x), static_cast<int32_t>(cell.y)),
                  FPVector2(1, 2.51f), FPVector2(0, 1));
    SetEnabled(false);
    forceEnter_ = false;
    isPassed_ = false;
    readyPlayerFlags_.Clear();
}

// The racing part is fixed in InitGate, while the other condition is asked for on each call.
bool Gate::IsFastMode() const {
    return isFastMode_ || GameEnvironment::Exterminating();
}

Ref<IEffectDoll> Gate::PlaceEffect(std::string_view name) const {
    Ref<IEffectDoll> effect = Shows::GameShows()->ComplexShows()->CreateEffect(name);
    if (effect) effect->SetPosition(ToVector3XZ(gate_.center), false);
    return effect;
}

// In multiplayer every client asks for the gate, some of them late. Only the first request starts the delay.
void Gate::ShowGate(bool show, Style style) {
    // A late request must not reopen a gate that the players have already passed.
    if (show && isPassed_) return;
    if (show && !Enabled()) timer_ = 0;
    forbid_ = false;
    style_ = style;
    // Has to follow the timer check above, which needs the old state to recognize the first
    // request.
    SetEnabled(show);
    // Hiding switches off the effects of all styles, showing only those of the other styles.
    for (const auto& [other, effect] : effects_)
        if (effect && (!show || other != style)) effect->SetActive(false);
    if (!show) return;

    // A failed creation is stored as null, so it isn't tried again for this style.
    if (!effects_.Contains(style)) effects_[style] = PlaceEffect(PathOf(style));
    if (const Ref<IEffectDoll> effect = effects_[style]) {
        effect->SetActive(true);
        effect->SetPosition(ToVector3XZ(gate_.center), false);
        effect->Loop();
    }
    if (forbidEffect_) forbidEffect_->SetActive(false);
}

// The delay and the game status still apply. The first tick that passes them marks the players who
// aren't excused, wherever they stand.
void Gate::ForceEnter() {
    SetEnabled(true);
    forceEnter_ = true;
    forbid_ = false;
}

// The gate stays enabled, but OnTick returns before it advances the timer, so the delay is paused
// as well.
void Gate::SetAsForbid() {
    forbid_ = true;
    if (!forbidEffect_) forbidEffect_ = PlaceEffect(ConfigData().Effect->PortalForbid);
    if (!forbidEffect_) return;
    forbidEffect_->SetPosition(ToVector3XZ(gate_.center), false);
    forbidEffect_->SetActive(true);
}

int32_t Gate::GetReadyPlayerCount() const {
    return CountReady(readyPlayerFlags_, static_cast<size_t>(RGDataManager::Instance().PlayerCount()));
}

bool Gate::IsInside(const PlayerCreature& player) const {
    const auto body = player.humanBody ? player.humanBody->MainRigidbody() : nullptr;
    // A player without a body counts as outside.
    return body && PhysicsUtils::OverlayOBBWithCircle(gate_, Circle{body->body->Position(), body->Radius()});
}

void Gate::OnTick(FP deltaTime) {
    Component::OnTick(deltaTime);
    if (!Enabled() || forbid_) return;
    timer_ += deltaTime;
    // Fast mode skips the delay, except at a boss gate.
    if (timer_ < delay_ && !(IsFastMode() && style_ != Style::Boss)) return;
    // The timer already runs before the room is cleared, but nobody is marked until then.
    if (GameEnvironment::Status() != GameStatus::Cleared && GameEnvironment::Status() != GameStatus::ClearEvent) return;

    const auto creatures = GameSystemManager::Get<CreatureSubSystem>();
    const auto players = creatures->playerManager->players;
    for (size_t i = 0; i < players.size(); i++) {
        // The position in the list is also the player's bit, so the order of the players has to
        // stay the same while the gate collects them.
        const auto index = static_cast<int32_t>(i);
        if (!players[i] || readyPlayerFlags_.Get(index) == Bit::One || IsExcused(*players[i])) continue;
        if (!forceEnter_ && !IsInside(*players[i])) continue;
        readyPlayerFlags_.Set(index, Bit::One);
        const auto racing = GameSystemManager::Get<RacingSubSystem>();
        // The count is 1 only right after the first mark, so the countdown begins once.
        if (racing && CountReady(readyPlayerFlags_, players.size()) == 1) racing->BeginReadyCountdown();
    }
    // Checked even if nobody was marked in this tick, because a missing player may have become
    // excused.
    if (!AreAllPlayersReady(players)) return;

    for (const Ref<PlayerCreature>& player : players)
        if (player) player->actor->SetActive(true);
    // Set before the callback, so a ShowGate call from inside it can't open the gate again.
    isPassed_ = true;
    SetEnabled(false);
    if (onEnterGate) onEnterGate();
    Shows::GameShows()->ComplexShows()->PlaySoundAt(transform->Position(), ConfigData().Sound->IntoGate, false, -1, 0);
}

bool Gate::AreAllPlayersReady(const std::vector<Ref<PlayerCreature>>& players) const {
    const auto level = GameSystemManager::Get<LevelSubSystem>();
    // In this mode a single ready player takes everyone along.
    if (level && level->PlayMode() == PlayMode::AfkCombat && CountReady(readyPlayerFlags_, players.size()) > 0)
        return true;
    for (size_t i = 0; i < players.size(); i++)
        if (players[i] && !IsExcused(*players[i]) && readyPlayerFlags_.Get(static_cast<int32_t>(i)) != Bit::One)
            return false;
    return true;
}

// The references are dropped after unloading, so a second call finds nothing to unload.
void Gate::OnUninit() {
    Component::OnUninit();
    for (const auto& [style, effect] : effects_)
        if (effect) effect->Unload();
    effects_.Clear();
    if (forbidEffect_) forbidEffect_->Unload();
    forbidEffect_ = nullptr;
}

} // namespace battle
