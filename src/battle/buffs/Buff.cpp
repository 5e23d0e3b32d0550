#include "battle/buffs/Buff.h"

#include "base/Logger.h"
#include "battle/buffs/BuffResistanceTable.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/AffixeTable.h"
#include "battle/combat/AlterContext.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/HumanBody.h"
#include "battle/shell/CommonDef.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/ISparkDoll.h"
#include "battle/skills/Skill.h"
#include "config/records/RoleDefine.h"
#include "engine/shell/Settings.h"

#include <algorithm>

namespace battle {

namespace {

int32_t RoleID(const BattleCreature& creature) {
    return creature.externalCfg ? creature.externalCfg->ID : 0;
}

bool Lists(const std::vector<int32_t>& ids, int32_t id) {
    return std::ranges::find(ids, id) != ids.end();
}

} // namespace

Buff::Buff() = default;
Buff::~Buff() = default;

// ------------------------------------------------------------------------------------------------ life cycle

void Buff::Init(Ref<ISparkDoll> doll, const BuffData* data, const DisplayConfig* display, BattleCreature* owner,
                const Ref<BuffArgument>& param) {
    const FP duration = param->duration;
    const bool isPermanent = duration == CommonDef::BUFF_MAX_DURATION;
    source = isPermanent ? owner : param->source.Get();
    sourceSkill = isPermanent ? nullptr : param->sourceSkill.Get();
    this->data.Init(owner, source, this, data);
    Spark::Init(std::move(doll), display, owner, param);

    owner->RecordBuffAdded(*this);
    owner->resistanceTable->Register(this);
    if (duration < 0) {
        duration_ = CommonDef::BUFF_MAX_DURATION;
        lastRoomCount = (-duration).ToInt();
    } else {
        duration_ = isPermanent ? duration : ComputeAdditiveValue(duration, FieldType::B_N_Duration, {});
    }
    if (const FP scale = this->data.RoleScale(); scale != 1 && scale != 0) owner->humanBody->AddScale(scale);

    if (Settings::Instance().DebugBuff)
        GAME_LOG("Buff DataID:{0} ID:{1} Name:{2} Duration:{3} RoomCount:{4} OwnerID:{5} created.", DataID(), ID,
                 data->name, duration_, lastRoomCount, RoleID(*owner));
    Record(LogRecordType::GenBuff, 0);
    ApplySpeed(param->direction);
    if (!destroyed) ApplyEffects();
}

void Buff::LateInit() {
    for (const int32_t triggerCfgID : data.GetTriggerList())
        if (!destroyed) AddTrigger(triggerCfgID);
    for (const int32_t triggerCfgID : earlyTriggerIDs_)
        if (!destroyed) AddTrigger(triggerCfgID);
    if (HasAlter() && !destroyed) owner->affixeTable->AddAlterable(this);
}

void Buff::OnTick(FP deltaTime) {
    if (!GameEnvironment::InteractingWithKeeper()) IBuffInfo::OnTick(deltaTime);
}

void Buff::OnUninit() {
    const Profiler::Sample sample("BuffUninit");
    IBuffInfo::OnUninit();
    Record(LogRecordType::DesBuff, liveTime);
    AnnulEffects();

    if (const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>()) buffs->AddDestroyChar(owner->ID);
    GameSystemManager::SendMessage(GameEventDef::OnBuffDestroyed, this);
    const BuffData& config = BuffConfig();
    if (ChangesProperties()) owner->TriggerPropertyChanged(config.EffectTolife());
    if (const FP scale = data.RoleScale(); scale != 1 && scale != 0) owner->humanBody->AddScale(1 / scale);
    owner->doll->DestroyBuff(this);
    if (Settings::Instance().DebugBuff)
        GAME_LOG("Buff DataID:{0} ID:{1} Name:{2} LiveTime:{3} RoomCount:{4} OwnerID:{5} destroy", DataID(), ID,
                 config.name, liveTime, lastRoomCount, owner->ID);
}

void Buff::Record(LogRecordType type, FP lived) const {
    if (GameEnvironment::Mode() != GameMode::Game) return;
    GameCoreProcessRecorder::RecordAction(
        type, owner->PlayerIndex(), {DataID(), duration_, lived},
        {sourceSkill ? sourceSkill->DataCombineID() : 0, RoleID(*source), RoleID(*owner)});
}

// ------------------------------------------------------------------------------------------------ duration

bool Buff::IsPermanent() const {
    return duration_ == CommonDef::BUFF_MAX_DURATION;
}
FP Buff::RemainingTime() const {
    return IsPermanent() ? duration_ : duration_ - liveTime;
}
void Buff::AddDuration(FP additionTime) {
    if (!IsPermanent()) duration_ = Max(0.001, duration_ + additionTime);
}
void Buff::ResetDuration() {
    if (!destroyed) liveTime = 0;
}

// ------------------------------------------------------------------------------------------------ permissions

bool Buff::CanTransferToMove() const {
    return destroyed || !BuffConfig().HasControlFlag(BuffControlFlag::ForbidMoveInput);
}

bool Buff::CanUseSkill(SkillType type) const {
    if (destroyed) return true;
    const BuffData& config = BuffConfig();
    if (config.HasControlFlag(BuffControlFlag::BreakMoveAndSkill)) return false;
    switch (type) {
    case SkillType::Normal: return !config.HasControlFlag(BuffControlFlag::ForbidAttack);
    case SkillType::Powerful: return !config.HasControlFlag(BuffControlFlag::ForbidSmash);
    case SkillType::Ultimate: return !config.HasControlFlag(BuffControlFlag::ForbidSpecial);
    case SkillType::Roll: return !config.HasControlFlag(BuffControlFlag::ForbidDodge);
    default: return true;
    }
}

bool Buff::ImmuneToBuff(const BuffData& other) const {
    if (destroyed) return false;
    const BuffData& config = BuffConfig();
    return Lists(config.immuneList, other.id) || config.ImmuneControlTo(other.buffControlFlag, other.controlLevel) ||
           (!other.propertyEffects.empty() && config.HasImmuneFlag(BuffImmuneFlag::ChangingProperties)) ||
           (other.speed != 0 && config.HasImmuneFlag(BuffImmuneFlag::BeatBack));
}

bool Buff::CanBeOverridedByOtherIDBuff(const BuffData& other) const {
    return Lists(other.overrideList, DataID());
}

bool Buff::ChangesProperties() const {
    return !BuffConfig().propertyEffects.empty() || BuffConfig().resistanceFactor != 0;
}

bool Buff::IsBindSkillAlterMatched(SkillSlot slot) const {
    const Profiler::Sample sample("Buff.IsBindSkillAlterMatched");
    return BuffConfig().IsBindSkillAlterMatched(slot);
}
bool Buff::IsBuffMatched(int32_t buffID) const {
    const Profiler::Sample sample("Buff.IsBuffMatched");
    return BuffConfig().IsBuffMatched(buffID);
}

std::string Buff::DataString() const {
    return ToText(BuffConfig());
}
SkillSlot Buff::GetSkillSlot() const {
    return sourceSkill ? sourceSkill->data->bindSlot : SkillSlot::None;
}
SkillSlot Buff::GetRootSkillSlot() const {
    return sourceSkill ? sourceSkill->RootSkill()->data->bindSlot : SkillSlot::None;
}

} // namespace battle
