/*
 * Runs a player's hero in battle: it attaches the hero's components, plays its delayed spawn, and
 * turns joystick and roll input into movement. Control passes between the player, the navigator
 * and the behavior tree, so methods that start or stop a movement also switch or reset the tree.
 * SetBorn and SetBattle change the state together with the tree, and AcceptInput checks that state
 * before input has an effect. Init has to run first, because damage, input and room unloading use
 * its components without a null check. The client may be null, in which case IsPartner and IsGhost
 * are false and RelicCount is 0.
 */
#include "battle/creatures/PlayerCreature.h"

#include "battle/ai/CreatureNavigator.h"
#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/CharacterConfig.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/Attendant.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/EquipmentBar.h"
#include "battle/creatures/Exhibition.h"
#include "battle/creatures/HeroSkill.h"
#include "battle/creatures/Knockdown.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/creatures/Retinue.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/CommonDef.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "battle/skills/SkillArgument.h"
#include "battle/skills/SkillSubSystem.h"
#include "config/Global.h"
#include "config/enums/Attribute.h"
#include "config/enums/SkillSlot.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/SkillCollectionDefine.h"
#include "engine/core/Actor.h"
#include "engine/core/Table.h"
#include "engine/core/Transform.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/Settings.h"

namespace battle {

namespace {

// In this mode the tree takes over again when the player stops moving or a navigation ends.
bool IsCasual() {
    return Settings::Instance().ControlMode() == ControllMode::Casual;
}

} // namespace

// Defined here because the header merely forward-declares the component classes, while this file
// includes their full definitions.
PlayerCreature::PlayerCreature() = default;
PlayerCreature::~PlayerCreature() = default;

Maybe<RGPlayer> PlayerCreature::Client() const {
    return client;
}
bool PlayerCreature::IsPartner() const {
    return client && client->IsPartner;
}
IDPTaskEventHandler* PlayerCreature::TaskEvent() const {
    return IsPartner() ? nullptr : GameRisingEvent::TaskEvent();
}

// Depends on the current hero id and not on a stored flag, so the answer changes with the client's
// HeroID.
bool PlayerCreature::IsGhost() const {
    return client && client->HeroID == Global::Define()->GhostHeroID;
}
void PlayerCreature::AddWeaponChangeListener(WeaponChangeListener listener) {
    onWeaponChanged.Add(std::move(listener));
}
void PlayerCreature::RemoveWeaponChangeListener(const WeaponChangeListener& listener) {
    onWeaponChanged.Remove(listener);
}

// Creation.

void PlayerCreature::Init(const Ref<ICharacterDoll>& doll, const CharacterConfig* internal, const RoleDefine* external,
                          const Ref<GeneralProperty>& baseProperty, CharacterGroup group) {
    // The base class comes first; the lines below build on what it sets up, such as the role
    // config that GhostAI reads.
    BattleCreature::Init(doll, internal, external, baseProperty, group);
    if (InPreviewMode()) RebindAnimEvent(true);
    equipmentBar = actor->AddComponent<EquipmentBar>();
    anger = actor->AddComponent<Anger>();
    playerSkill = actor->AddComponent<PlayerSkill>();
    attendant = actor->AddComponent<Attendant>();
    const bool isInRun = GameEnvironment::Mode() == GameMode::Game;
    // Run data is read in game mode alone. In other modes the level stays null and no retinue is
    // attached, so users of retinue have to check it.
    const LevelDefine* level = isInRun ? RGDataManager::Instance().RGData->GetLevelConfig() : nullptr;
    if (level && level->AllowRetinue) retinue = actor->AddComponent<Retinue>();
    exhibition = actor->AddComponent<Exhibition>();
    knockdown = actor->AddComponent<Knockdown>();
    GhostAI();
}

// Needs the client to decide whether this is a ghost, which is why CreateMyOwnCharacter calls
// SetClient before Init.
void PlayerCreature::GhostAI() {
    if (GameEnvironment::Mode() == GameMode::Game && Settings::Instance().PlayerBehavior && IsGhost())
        AssembleAI(externalCfg->AI);
}
void PlayerCreature::ReloadAI() {
    equipmentBar->ChangeAI();
}

// Merely arms the sequence; hiding, effects and waiting happen in the following calls of
// UpdateAppearing.
void PlayerCreature::StartAppearing(bool playPerformance) {
    BattleCreature::StartAppearing(playPerformance);
    appearingStage_ = AppearingStage::Step1;
}

// Advances the spawn by one step per call. Returns true once, in the call that finishes it, and
// false before, after and when no spawn is running.
bool PlayerCreature::UpdateAppearing(FP deltaTime) {
    switch (appearingStage_) {
    case AppearingStage::Step1: {
        actor->SetActive(false);
        SetEnabled(false);
        IComplexShows* shows = Shows::GameShows()->ComplexShows();
        // The effect is optional, while the sound below is requested in either case.
        if (!externalCfg->SpawnEffect.empty())
            shows->PlayEffect(externalCfg->SpawnEffect, externalCfg->SpawnEffectDelay, transform->Position(),
                              FPQuaternion::Identity, FPVector3::One);
        // Puts the hero into the Appearing state, in which AcceptInput refuses input.
        SetBorn(0);
        shows->PlaySound(externalCfg->SpawnSound, false, -1, 0);
        appearingStage_ = AppearingStage::Step2;
        // Reset for each spawn, and this call's deltaTime is not counted.
        appearingTimer_ = 0;
        return false;
    }
    case AppearingStage::Step2:
        appearingTimer_ += deltaTime;
        // The time has to be exceeded, not just reached: with a SpawnTime of 1 and steps of 0.5,
        // the sums 0.5 and 1 still wait and 1.5 finishes.
        if (appearingTimer_ <= externalCfg->SpawnTime) return false;
        // Catches up on what EnterPlay does at once without the animation, in the same order:
        // buffs first, then battle.
        InitOwnBuffs();
        SetBattle(0);
        SetEnabled(true);
        actor->SetActive(true);
        appearingStage_ = AppearingStage::Stopped;
        return true;
    case AppearingStage::Stopped: return false;
    }
    return false;
}

void PlayerCreature::SetBorn(FP fadeTime) {
    BattleCreature::SetBorn(fadeTime);
    state = CharacterState::Appearing;
    EnableBehaviorTree(false);
}
// Counterpart of SetBorn: fighting and a running tree belong together, as do appearing and a
// stopped one.
void PlayerCreature::SetBattle(FP fadeTime) {
    BattleCreature::SetBattle(fadeTime);
    state = CharacterState::Fighting;
    EnableBehaviorTree(true);
}

void PlayerCreature::ResetNickName() {
    actorNickName = "Player";
}
int32_t PlayerCreature::RelicCount() const {
    return client ? static_cast<int32_t>(client->Relics.size()) : 0;
}
void PlayerCreature::RecordBuffAdded(const Buff& buff) {
    BattleCreature::RecordBuffAdded(buff);
    if (client) client->RecordBuff(buff.DataID());
}
void PlayerCreature::OnUnloadRoom() {
    exhibition->OnUnloadRoom();
}

// Properties and events.

void PlayerCreature::GetPropertyEffects(std::vector<PropertyEffect>& effects, SkillSlot bind) const {
    BattleCreature::GetPropertyEffects(effects, bind);
    // The bar is null until Init attaches it; a call before that yields the base effects alone.
    if (equipmentBar)
        effects.insert(effects.end(), equipmentBar->propertyEffects.begin(), equipmentBar->propertyEffects.end());
}

bool PlayerCreature::GetDamage(FP baseDamage, FP electriDamage, const FPVector3& fromPosition, int32_t damageAttributes,
                               bool playDeathEffect, const HurtingReason& reason) {
    // Runs before the outOfBattle_ test, so even a hit that is then refused reaches the anger
    // timer.
    anger->CheckIfStartTimer();
    return !outOfBattle_ && BattleCreature::GetDamage(baseDamage, electriDamage, fromPosition, damageAttributes,
                                                      playDeathEffect, reason);
}

void PlayerCreature::SetCurRage(FP curRage) {
    BattleCreature::SetCurRage(curRage);
    const GeneralProperty& property = AffectedProperty();
    const int32_t rageBuff = property.Get(Attribute::AngerBuff).ToInt();
    const bool isInRage = GameSystemManager::Get<BuffSubSystem>()->HasBuff(this, rageBuff);
    // Tests the value passed in. With a maximum of 100, setting 99 sends nothing and 100 requests
    // the buff; setting 100 again while the buff is active sends no second one.
    if (!isInRage && curRage >= property.MaxAnger())
        GameSystemManager::SendMessage(GameEventDef::CreateBuff, this, this, nullptr, rageBuff,
                                       CommonDef::BUFF_MAX_DURATION);
}

// Input.

bool PlayerCreature::AcceptInput() const {
    // A knocked-down hero still takes input, but one that is appearing does not. A running
    // navigation or an exhibition blocks it too.
    if (state != CharacterState::Fighting && state != CharacterState::Knockdown) return false;
    const Maybe<CreatureNavigator> walk = CNavigator();
    if (walk && walk->GetExecuteState() == ExecuteState::Running) return false;
    if (exhibition->IsExhibiting()) return false;
    const GameStatus status = GameEnvironment::Status();
    // Relies on the order of the GameStatus values: a new one placed between these two would
    // accept input as well.
    return status >= GameStatus::StartEvent && status <= GameStatus::Cleared;
}

bool PlayerCreature::IsAcceptingMovingInput() const {
    // Input in frame 100 counts in frames 100 and 101, but no longer in 102.
    return GameTime::FrameCount() - moveingInputFrame_ < 2;
}

void PlayerCreature::JoystickInput(FPVector2 vector) {
    if (!AcceptInput()) return;
    const bool isStop = vector == FPVector2();
    // One direction per frame is enough, but a stop passes even after a direction in the same
    // frame, so releasing the stick is not lost.
    if (!isStop && moveingInputFrame_ == GameTime::FrameCount()) return;
    moveingInputFrame_ = GameTime::FrameCount();
    const GeneralProperty& property = AffectedProperty();
    // The stick's y becomes the world's z: (0, 1) with a run speed of 5 and a scale of 2 gives (0,
    // 0, 10).
    Move(FPVector3(vector.x, 0, vector.y) * property.Get(Attribute::RunSpeed) * property.Get(Attribute::RunSpeedScale));
    if (!isStop) GameSystemManager::Get<SkillSubSystem>()->OnJoystickInput(this, vector);
}

void PlayerCreature::RollInput(const FPVector3& direction) {
    if (!AcceptInput()) return;
    // The flag mirrors the roll: (1, 0, 0) becomes (-1, 0, 0).
    skillDevice->Roll(HasAttribute(CreatureFlag::ReverseDirection) ? -direction : direction, Make<SkillArgument>());
}

void PlayerCreature::OnMoving(TryMoveResult moveResult) {
    BattleCreature::OnMoving(moveResult);
    // If the weapon can't be used on the move, the tree is switched off, so it does not act while
    // the hero walks.
    if (moveResult != TryMoveResult::AcceptMoveInput && !DoesWeaponAcceptMove()) EnableBehaviorTree(false);
}

void PlayerCreature::OnStopMoving(bool enableBehaviour) {
    BattleCreature::OnStopMoving(enableBehaviour);
    ClearBehaviorTargetIfOutOfRange();
    // The target check above runs in any case; the attack cycle is reset only if behavior may
    // resume and the hero is not knocked down.
    if (!enableBehaviour || state == CharacterState::Knockdown) return;
    skillDevice->ResetCycle();
    skillDevice->EndAutoAttack();
    if (IsCasual()) ResetBehaviorTree();
}

void PlayerCreature::Navigate(const SparkTarget& target, FP arrivedDistance,
                              Delegate<void(BattleCreature*, ExecuteState)> onStateChanged) {
    // Switched off first, so that the tree does not steer against the walk.
    EnableBehaviorTree(false);
    const Maybe<CreatureNavigator> walk = CNavigator();
    if (!walk) return;
    // Ends the current movement before the new callback and distance are set; both have to be in
    // place when Navigate starts.
    StopMove();
    walk->onStateChanged = std::move(onStateChanged);
    walk->arrivedDistance = arrivedDistance;
    walk->Navigate(target);
}

void PlayerCreature::StopNavigate() {
    if (const Maybe<CreatureNavigator> walk = CNavigator()) walk->StopNavigate();
    // During auto combat the tree is left alone.
    if (IsCasual() && !GameCoreFacade::Racing.IsAutoCombat()) ResetBehaviorTree();
}

// Switches between the heroes of a trophy run.

bool PlayerCreature::FreeSwitch(TrophyHeroType type, TrophySwitchType switchType, HeroHandOffType handOffType) {
    // The hero may be replaced during the switch, so the client and the old hero id are copied
    // first, and no member is used after SwitchHero.
    const Ref<RGPlayer> player = client;
    const Maybe<HeroProto> hero = player->GetHeroWithType(type);
    if (!hero || hero->Status == HeroStatus::Dead) return false;
    const int32_t oldHeroID = player->HeroID;
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    // The event below is raised only after a successful switch, so its listeners are not told of
    // one that was refused.
    if (!creatures->SwitchHero(player->PlayerIndex, hero->HeroID)) return false;
    const Ref<Table> arguments = Make<Table>();
    arguments->Set("TrophySwitchType", switchType);
    GameRisingEvent::RiseHeroHandOff(oldHeroID, hero->HeroID, handOffType, arguments);
    return true;
}

} // namespace battle
