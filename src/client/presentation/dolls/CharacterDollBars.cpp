// What a character doll shows through its state bar, the boss bar and floating numbers.
#include "client/presentation/dolls/CharacterDoll.h"

#include "base/Logger.h"
#include "battle/buffs/IBuffInfo.h"
#include "battle/combat/ICreatureProperty.h"
#include "battle/config/BuffData.h"
#include "battle/config/CharacterConfig.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/IHumanBodyInfo.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/util/GameUtils.h"
#include "client/presentation/BossEvents.h"
#include "client/presentation/ComplexShows.h"
#include "client/presentation/GameShowsUtils.h"
#include "client/presentation/NumericEvents.h"
#include "client/presentation/PlayerEvents.h"
#include "client/presentation/dolls/ShieldNum.h"
#include "client/presentation/effects/BattleEffects.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/Prefs.h"
#include "client/ui/battle/hud/BattleHUDView.h"
#include "client/ui/battle/hud/HUDNpcStateBase.h"
#include "client/ui/battle/hud/HUDOtherPlayerState.h"
#include "client/ui/battle/hud/HUDPlayerState.h"
#include "config/Global.h"
#include "config/enums/AnimatorType.h"
#include "config/enums/MonsterRank.h"
#include "config/records/EffectDefine.h"
#include "config/records/RoleDefine.h"
#include "framework/event/EventDispatcher.h"

#include <cmath>

namespace client {

using battle::BuffProgressBarType;
using battle::CreatureType;

namespace {

bool HasAttribute(int32_t attributes, battle::DamageAttribute attribute) {
    return (attributes & static_cast<int32_t>(attribute)) != 0;
}

std::string WholeNumber(float rounded) {
    return std::to_string(static_cast<int64_t>(rounded));
}

// How far from the middle a number starts, so that it covers neither the body nor the bar over it.
float DistanceOfNumbers(const battle::ICreatureInfo* creature) {
    const auto body = creature ? creature->HumanBodyInfo() : nullptr;
    return (body ? body->Radius().ToFloat() : 0) + 0.5f;
}

void PlayScreenBlood(FP lostHP, const battle::ICreatureProperty& prop) {
    if (prop.RealMaxHP() > 0)
        GameShowsUtils::PlayScreenBloodEffectByReducedHPRatio((lostHP / prop.RealMaxHP()).ToFloat());
}

} // namespace

bool CharacterDoll::IsBoss() const {
    return exCfg_ && exCfg_->Rank == config::MonsterRank::Boss;
}

bool CharacterDoll::IsLocalPlayer() const {
    const auto* player = dynamic_cast<const battle::IPlayerCreatureInfo*>(creature_.Get());
    return player && player->Client() && player->Client()->IsMe();
}

HUDPlayerState* CharacterDoll::PlayerBar() const {
    return dynamic_cast<HUDPlayerState*>(stateBar_.Get());
}

HUDNpcStateBase* CharacterDoll::NpcBar() const {
    return dynamic_cast<HUDNpcStateBase*>(stateBar_.Get());
}

// --- the state bar

void CharacterDoll::AssembleStateBar(FP maxHP) {
    if (battle::GameCoreFacade::Racing.IsBeatMode()) return;
    hpRoot_ = &Anchor("HP");
    hpRoot_->GetTransform().SetPosition(sync_->Position() + Vector3{0, height_, 0});
    if (!exCfg_ || IsBoss() || inCfg_->hPBarStyle != battle::HPBarStyle::Self) return;

    stateBar_ = AddStateBar();
    if (!stateBar_) return;
    if (creature_) stateBar_->SetCreature(*creature_.Get());
    SetBarHP(maxHP, maxHP);
    stateBar_->SetWidth(exCfg_->HPLength);
    if (HUDNpcStateBase* bar = NpcBar()) bar->EnableCountdown(exCfg_->TimeLimit > 0);
}

// Null for the types without a bar, and without the HUD view.
Ref<HUDCreatureStateBase> CharacterDoll::AddStateBar() {
    const Vector3 offset{0, ARPGBasicConfig::Instance().HPOffSet, 0};
    switch (type_) {
    case CreatureType::Monster: return BattleHUDView::AddHud<HUDMonsterState>(HPRoot(), offset);
    case CreatureType::MonsterToken: return BattleHUDView::AddHud<HUDMonsterTokenState>(HPRoot(), offset);
    case CreatureType::FriendToken: return BattleHUDView::AddHud<HUDFriendTokenState>(HPRoot(), offset);
    case CreatureType::Friend:
    case CreatureType::ShopKeeper: return nullptr;
    case CreatureType::Player: break;
    }
    auto* player = dynamic_cast<battle::IPlayerCreatureInfo*>(creature_.Get());
    if (!player || !BattleHUDView::Instance()) return nullptr;
    if (IsLocalPlayer()) {
        // At the hero's feet, below the ring: over the head it would hide the enemy in front.
        const auto bar = BattleHUDView::AddHud<HUDPlayerState>(HPRoot(), Vector3{0, -height_, -0.95f});
        bar->SetPlaceOverHead(HPRoot(), offset);
        bar->SetPlayer(*player);
        return bar;
    }
    const auto bar = BattleHUDView::AddHud<HUDOtherPlayerState>(HPRoot(), offset);
    bar->SetPlayer(*player);
    otherPlayerSymbol_ = BattleEffects::Load(config::Global::Effect()->OtherPlayerSymbol);
    otherPlayerSymbol_->Loop();
    return bar;
}

void CharacterDoll::RemoveStateBar() {
    BattleHUDView::Remove(stateBar_);
    stateBar_ = nullptr;
}

void CharacterDoll::SetBarHP(FP curHP, FP maxHP) {
    if (stateBar_) stateBar_->SetHP(curHP.ToFloat(), maxHP.ToFloat());
}

void CharacterDoll::EnableStateBar(bool enabled) {
    if (stateBar_) stateBar_->SetEnable(enabled, HUDBase::HideReason::Presentation);
}

void CharacterDoll::UpdateHPBar(FP curHP, FP maxHP) {
    SetBarHP(curHP, maxHP);
    if (IsBoss())
        EventDispatcher::TriggerEvent(EventDef::BossUpdateHPBar, creature_.Get(), curHP.ToFloat(), maxHP.ToFloat());
}

void CharacterDoll::UpdatePowerBar(FP power, FP maxPower, int32_t useCount, float overflowCount) {
    if (HUDPlayerState* bar = PlayerBar()) {
        bar->SetPowerCount(useCount, overflowCount);
        bar->SetCurPower(power.ToFloat(), maxPower.ToFloat());
    }
    EventDispatcher::TriggerEvent(EventDef::PowerChangeEvent, power, maxPower, useCount);
}

void CharacterDoll::UpdateShieldBar(FP shieldValue) {
    if (HUDPlayerState* bar = PlayerBar()) bar->SetShieldValue(shieldValue.ToFloat());
}

void CharacterDoll::UpdateShieldState(int32_t state) {
    if (HUDPlayerState* bar = PlayerBar()) bar->SetShieldState(state);
}

void CharacterDoll::UpdateCountdown(float percent) {
    if (HUDNpcStateBase* bar = NpcBar()) bar->SetCountdownPercent(percent);
}

void CharacterDoll::UpdateRescueProgress(float progress) {
    if (stateBar_) stateBar_->UpdateRescueProgress(progress);
}

void CharacterDoll::UpdateRageBar(FP curAnger, FP maxAnger, bool isInRage) {
    if (IsLocalPlayer()) EventDispatcher::TriggerEvent(EventDef::RageChangeEvent, curAnger, maxAnger, isInRage);
}

void CharacterDoll::UpdateProerties() {
    if (IsBoss()) EventDispatcher::TriggerEvent(EventDef::BossPropertiesChanged, creature_.Get());
}

void CharacterDoll::BossGetDamage(battle::ICreatureInfo* boss, FP curHP, FP maxHP) {
    EventDispatcher::TriggerEvent(EventDef::BossGetDamage, boss, curHP.ToFloat(), maxHP.ToFloat());
}

void CharacterDoll::SetKnockdown(bool isInKnockdownState) {
    SwitchAnimator(config::AnimatorType::Knockdown); // on getting up, the core switches to the weapon's animator next
    using Style = HUDCreatureStateBase::Style;
    if (stateBar_) stateBar_->SetStyle(isInKnockdownState ? Style::Knockdown : Style::Normal);
}

void CharacterDoll::PlayAngryEffect() {
    if (HUDPlayerState* bar = PlayerBar()) bar->PowerShake();
    if (angry_) angry_->Play(2, false);
}

// --- buffs

void CharacterDoll::CreateBuff(battle::IBuffInfo* buff) {
    OnBuffChanged(*buff, true);
}

void CharacterDoll::DestroyBuff(battle::IBuffInfo* buff) {
    OnBuffChanged(*buff, false);
}

void CharacterDoll::OnBuffChanged(battle::IBuffInfo& buff, bool isAdded) try {
    if (IsBoss())
        EventDispatcher::TriggerEvent(isAdded ? EventDef::BossGetBuff : EventDef::BossRemoveBuff, creature_.Get(),
                                      &buff);
    else if (stateBar_)
        isAdded ? stateBar_->CreateBuff(&buff) : stateBar_->DestroyBuff(&buff);

    const battle::BuffData& config = buff.BuffConfig();
    if (config.progressBarType == BuffProgressBarType::RightBar && IsLocalPlayer())
        EventDispatcher::TriggerEvent(EventDef::UpdateBuffProgress, &buff, isAdded);
    if (config.progressBarType != BuffProgressBarType::Shield || !model_) return;
    if (stateBar_) {
        stateBar_->UpdateBuffProgShield(isAdded, config.progressBarID);
        return;
    }
    if (!shieldNum_) shieldNum_ = std::make_unique<ShieldNum>();
    shieldNum_->UpdateBuffProgShield(isAdded, config.progressBarID);
} catch (const std::exception& error) {
    GAME_WARNING("{0}", error.what());
}

void CharacterDoll::CreateBuff(int32_t buffID, std::string_view) {
    if (stateBar_) GAME_WARNING("A state bar can't show the buff {0} by its id.", buffID);
}

void CharacterDoll::DestroyBuff(int32_t buffID) {
    if (stateBar_) GAME_WARNING("A state bar can't remove the buff {0} by its id.", buffID);
}

void CharacterDoll::EnableBuffProg(bool enabled, BuffProgressBarType progType) {
    HUDPlayerState* bar = PlayerBar();
    if (bar && progType == BuffProgressBarType::Bullet) bar->EnableBulletProg(enabled);
}

void CharacterDoll::UpdateBuffProg(int32_t buffDataID, int32_t curCount, int32_t maxCount) {
    HUDPlayerState* bar = PlayerBar();
    if (!bar) return;
    if (buffDataID == -1)
        bar->SwitchBulletToNormal();
    else
        bar->UpdateBulletProg(curCount, maxCount);
}

// --- numbers

bool CharacterDoll::ShowsNumbers() const {
    return !Prefs::Data().HideFigure || (creature_ && creature_->Group() == battle::CharacterGroup::OwnSide);
}

BattleFigureDesc CharacterDoll::MakeHurtNumber() const {
    return {.style = type_ == CreatureType::Player ? BattleFigureDesc::Style::PlayerHurt
                                                   : BattleFigureDesc::Style::MonsterHurt,
            .ownerID = GetObject()->Id(),
            .dir = 1,
            .followTarget = sync_->Position(),
            .relative = GetLocalPosition(battle::CharacterLocalPos::Middle),
            .fromPositioin = sync_->Position()};
}

void CharacterDoll::GetDamage(battle::ICreatureProperty* prop, FP baseDamage, FP electriDamage,
                              const FPVector3& fromPosition, int32_t damageAttributes) {
    if (!GetObject()) return;
    SetBarHP(prop->CurHP(), prop->RealMaxHP());
    if (ShowsNumbers()) {
        BattleFigureDesc number = MakeHurtNumber();
        if (HasAttribute(damageAttributes, battle::DamageAttribute::Crit)) number.style = BattleFigureDesc::Style::Crit;
        if (HasAttribute(damageAttributes, battle::DamageAttribute::BackStab))
            number.subStyle = BattleFigureDesc::SubStyle::Backstab;
        number.text = WholeNumber(std::ceil(baseDamage.ToFloat()));
        number.fromPositioin = FixedPointExtension::ToEngineVector3(fromPosition);
        number.dir = number.followTarget.x >= number.fromPositioin.x ? 1 : -1;
        number.linearTrace = HasAttribute(damageAttributes, battle::DamageAttribute::Dot);
        const float distance = DistanceOfNumbers(creature_.Get());
        number.relative.x += (number.linearTrace ? -number.dir : number.dir) * distance;
        EventDispatcher::TriggerEvent(EventDef::CreateNumeric, number);
        if (electriDamage > 0) {
            number.subStyle = BattleFigureDesc::SubStyle::Electric;
            number.text = WholeNumber(std::ceil(electriDamage.ToFloat()));
            number.dir = -number.dir;
            number.linearTrace = false;
            number.relative =
                GetLocalPosition(battle::CharacterLocalPos::Middle) + Vector3{number.dir * distance, 0, 0};
            EventDispatcher::TriggerEvent(EventDef::CreateNumeric, number);
        }
    }
    if (IsLocalPlayer()) PlayScreenBlood(baseDamage, *prop);
}

void CharacterDoll::GetHeal(battle::ICreatureProperty* prop, FP recovery, bool dot) {
    if (!GetObject()) return;
    const bool wasFull = stateBar_ && stateBar_->CurHpRatio() == 1;
    SetBarHP(prop->CurHP(), prop->RealMaxHP());
    if (ShowsNumbers() && (recovery < 0 || !wasFull)) {
        BattleFigureDesc number = MakeHurtNumber();
        if (recovery >= 0) number.style = BattleFigureDesc::Style::Heal;
        number.text = WholeNumber(std::floor(recovery.ToFloat()));
        number.linearTrace = dot;
        EventDispatcher::TriggerEvent(EventDef::CreateNumeric, number);
    }
    if (recovery < 0 && IsLocalPlayer()) PlayScreenBlood(-recovery, *prop);
    if (IsBoss())
        EventDispatcher::TriggerEvent(EventDef::BossGetHeal, creature_.Get(), prop->CurHP().ToFloat(),
                                      prop->RealMaxHP().ToFloat());
}

void CharacterDoll::ShowTips(battle::TipsType type, std::string_view text, const FPVector3& fromPosition) {
    if (const SceneObject* object = GetObject())
        ComplexShows::ShowTips(type, text, fromPosition, *object, GetLocalPosition(battle::CharacterLocalPos::Middle));
}

} // namespace client
