/*
 * Admits, creates, counts and ends the buffs on creatures, and answers questions about them from
 * the list kept for each creature ID. CreateBuff is the way in for single, listed, restored,
 * global and debt buffs: CanUseBuff decides and notes which buffs give way, then the new buff
 * joins the list and OnEntityAdded files it in the damping groups and the cached count. Ending has
 * two stages: DestroySelf marks a buff that may still sit in the list, which is why many loops
 * test `destroyed`, and OnEntityRemoved clears up when it leaves. Triggers raised on the way can
 * create or end further buffs, so the order of steps matters.
 */
#include "battle/buffs/BuffSubSystem.h"

#include "base/Logger.h"
#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffResistanceTable.h"
#include "battle/combat/AffixeTable.h"
#include "battle/combat/AlterContext.h"
#include "battle/combat/DebuffSet.h"
#include "battle/config/ConfigManager.h"
#include "battle/config/DisplayConfig.h"
#include "battle/config/SkillData.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/Room.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/CommonDef.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/ISparkDoll.h"
#include "battle/shell/ISparkShows.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/shell/Shows.h"
#include "battle/skills/Skill.h"
#include "battle/sparks/SparkManagerImpl.h"
#include "config/enums/TriggerOccasion.h"

#include <algorithm>

namespace battle {

// The counterpart of the extern template in the header: the base class is instantiated here once,
// and files that include the header link to it.
template class SparkManager<Buff>;

namespace {

// The duration of buffs that are meant to be taken back by a call. Removal of global and debt
// buffs passes onlyMaxDuration, so timed buffs of the same kind are left alone.
constexpr FP Permanent = CommonDef::BUFF_MAX_DURATION;

// Calls `call` for each buff that hasn't ended.
template <class Call>
void ForEachLiving(const SparkList<Buff>& buffs, Call call) {
    // The flag is read just before each call, so a buff ended by an earlier call of the same loop
    // is skipped.
    for (Buff* buff : buffs)
        if (!buff->destroyed) call(*buff);
}

// Raises a buff-related trigger occasion.
void Tell(BattleCreature* creature, TriggerOccasion occasion, Buff* buff, BattleCreature* target = nullptr) {
    // Leaves before the input is built if the creature has no trigger for this occasion.
    if (!creature->HasTrigger(occasion)) return;
    const TriggerInput input;
    input->SetValue(TriggerInputParam::Buff, buff);
    input->SetValue(TriggerInputParam::BuffID, buff->DataID());
    if (target) input->SetValue(TriggerInputParam::TargetCreature, target);
    creature->Trigger(occasion, input);
}

// Alters a number of a buff that may not exist yet by the affixes of the creature that applies it.
FP Corrected(FP number, const BattleCreature& user, SkillSlot slot, int32_t buffDataID, FieldType fieldType) {
    return BuffDataWrapper::GetBaseAddition(user, slot, buffDataID, fieldType, user.RelicCount(), {}).Apply(number);
}

} // namespace

// How a new buff affects existing ones.
struct BuffSubSystem::Admission {
    // Buffs of other kinds that give way, plus at most one of the same kind when the stack is
    // full.
    std::vector<Ref<Buff>> overridden;
    std::vector<Ref<Buff>> fellows; // of the same kind; their time restarts
};

BuffSubSystem::BuffSubSystem() = default;
BuffSubSystem::~BuffSubSystem() = default;

void BuffSubSystem::Initialize() {
    SparkManager::Initialize();
    Register<&BuffSubSystem::OnCreateBuff>(GameEventDef::CreateBuff);
    Register<&BuffSubSystem::CreateAListOfBuff>(GameEventDef::CreateAListOfBuff);
    Register<&BuffSubSystem::RemoveBuffWithBuffDataID>(GameEventDef::RemoveBuff);
    Register<&BuffSubSystem::OnRoomLoading>(GameEventDef::RoomLoading);
    Register<&BuffSubSystem::OnRoomLoaded>(GameEventDef::RoomLoaded);
    Register<&BuffSubSystem::OnRoomCleaned>(GameEventDef::RoomCleaned);
    Register<&BuffSubSystem::OnPerformanceFinished>(GameEventDef::OnPerformanceFinished);
    // The cached count is lowered by this event, not in OnEntityRemoved, so it can drop while the
    // buff is still in the list.
    Register<&BuffSubSystem::OnBuffDestroyed>(GameEventDef::OnBuffDestroyed);
    Register<&BuffSubSystem::OnMonsterSpawned>(GameEventDef::MonsterSpawnedEvent);
    Register<&BuffSubSystem::OnPlayerRoleSwitch>(GameEventDef::PlayerRoleSwitch);
}

void BuffSubSystem::OnTick(FP deltaTime) {
    SparkManager::OnTick(deltaTime);
    // The buffs' own time stands still during a trade, too.
    if (GameEnvironment::Status() == GameStatus::Performance || GameEnvironment::InteractingWithKeeper()) return;
    damageTimer_ += deltaTime;
    // Runs at most one damage tick per call and keeps the remainder: 0.45 + 0.1 gives 0.55, which
    // ticks and leaves 0.05. Exactly 0.5 waits for the next call.
    if (damageTimer_ > DMG_INTERNAL) {
        damageTimer_ -= DMG_INTERNAL;
        ApplyDamageOverTime();
    }
    UpdateDamping(deltaTime);
}

// ------------------------------------------------------------------------------------------------ creation

void BuffSubSystem::OnCreateBuff(BattleCreature* chr, BattleCreature* user, Skill* sourceSkill, int32_t buffID,
                                 FP duration) {
    // The event carries no direction, so the buff gets the default one, and the result is dropped.
    CreateBuff(chr, user, sourceSkill, buffID, duration);
}

// Every refusal comes before the first change, so a null result means that no existing buff was
// ended or restarted to make room. From there on the order is fixed: make room, tell the user,
// initialise, add to the list, then show.
Maybe<Buff> BuffSubSystem::CreateBuff(BattleCreature* chr, BattleCreature* user, Skill* sourceSkill, int32_t buffID,
                                      FP duration, const FPVector3& dir) {
    // The user must exist because its affixes correct the limits and its triggers are raised
    // below.
    if (!user || chr->destroyed) return nullptr;
    const Maybe<const BuffData> data = ConfigManager::Instance().GetBuffConfig(buffID);
    if (!data) {
        GAME_ERROR("buff doesn't exist. id:{0}", buffID);
        return nullptr;
    }
    Admission admission;
    if (!CanUseBuff(chr, user, sourceSkill, *data, admission)) return nullptr;

    const Maybe<const DisplayConfig> display = ConfigManager::Instance().GetDisplayConfig(data->displayID);
    // A buff without a display config still gets a doll, an empty one, so code such as SetVisible
    // can use `doll` without a test.
    const Ref<ISparkDoll> doll = display
                                     ? Spark::MakeDoll(Format("buff-{0}-{1}", data->id, data->name), SparkType::Buff)
                                     : Shows::GameShows()->SparkShows()->CreateEmptyDoll();
    // Room is made before the new buff is added, so the replaced ones no longer count beside it.
    // The flag is tested again here because ending one buff may already have ended the next.
    for (const Ref<Buff>& overridden : admission.overridden)
        if (!overridden->destroyed) overridden->DestroySelf(false);
    for (const Ref<Buff>& fellow : admission.fellows) fellow->ResetDuration();

    const Ref<BuffArgument> argument = Make<BuffArgument>();
    argument->source = user;
    argument->sourceSkill = sourceSkill;
    argument->duration = duration;
    argument->direction = dir;
    // The local Ref holds the buff until this method returns, even if a trigger ends it halfway.
    const Ref<Buff> buff = Make<Actor>()->AddComponent<Buff>().Get();
    buff->data.rawData = data; // triggers read it before Init
    Tell(user, TriggerOccasion::SelfGenBuffToSomeone, buff, chr);
    buff->Init(doll, data, display ? display.Get() : &DisplayConfig::emptyEffect, chr, argument);
    // Each of these steps can raise triggers that end the buff.
    if (!buff->destroyed) AddEntity(chr->ID, buff);
    if (!buff->destroyed) buff->LateInit();
    if (!buff->destroyed) chr->doll->CreateBuff(buff);
    if (buff->ChangesProperties()) chr->TriggerPropertyChanged(true);
    Tell(user, TriggerOccasion::AfterSelfGenBuffToSomeone, buff, chr);

    // Counts the creation whoever gave or received the buff, and even if triggers have ended it by
    // now.
    if (const Maybe<RGPlayer> me = RGDataManager::Instance().MyOwnPlayer()) me->KeyData.BuffCount++;
    return buff.Get();
}

// Only decides and takes notes; CreateBuff carries the notes out. After a false result the
// admission may be partly filled and must be ignored.
bool BuffSubSystem::CanUseBuff(BattleCreature* chr, BattleCreature* user, Skill* sourceSkill, const BuffData& data,
                               Admission& admission) const {
    const List& buffs = GetEntities(chr->ID);
    // With no buffs there is nothing that could refuse the new one or give way to it.
    if (buffs.empty()) return true;
    // The slot comes from the root skill, so a skill started by another one is corrected by the
    // affixes of the slot where the chain began.
    const SkillSlot slot = sourceSkill ? sourceSkill->RootSkill()->data->bindSlot : SkillSlot::None;
    // The enum is treated as a number so that affixes can alter it. Below, only zero and nonzero
    // are told apart: nonzero restarts the time of the living buffs of this kind.
    const int32_t handle =
        Corrected(static_cast<int32_t>(data.buffAddHandle), *user, slot, data.id, FieldType::B_N_AdditionHandle)
            .ToInt();

    int32_t count = 0;
    Buff* oldest = nullptr;
    Buff* nearestToEnd = nullptr;
    for (Buff* buff : buffs) {
        if (buff->destroyed) continue;
        if (buff->DataID() == data.id) {
            count++;
            // Takes the first living match as the oldest, which relies on the list being in order
            // of addition.
            if (!oldest) oldest = buff;
            // The strict comparison keeps the earlier buff when two have the same time left.
            if (!nearestToEnd || buff->RemainingTime() < nearestToEnd->RemainingTime()) nearestToEnd = buff;
            if (handle != 0) admission.fellows.emplace_back(buff);
        }
        // A single immune buff refuses the new one, whatever has been noted so far.
        if (buff->ImmuneToBuff(data)) return false;
        if (buff->DataID() != data.id && buff->CanBeOverridedByOtherIDBuff(data))
            admission.overridden.emplace_back(buff);
    }
    // The limit concerns living buffs of the same kind. With a corrected limit of 3, two buffs let
    // the new one in beside them. With three that have 4, 1 and 6 seconds left, DontOverride
    // refuses it, Largest replaces the one with 1 second, and other rules replace the first, with
    // 4.
    if (count < Corrected(data.maxAdditionCount, *user, slot, data.id, FieldType::B_N_MaxAdditionCount)) return true;
    if (data.buffOverrideRule == BuffOverrideRule::DontOverride) return false;
    // The count can be 0 here if the corrected limit is 0 or less. Both pointers are null then,
    // and nothing of this kind is replaced.
    if (count > 0)
        admission.overridden.emplace_back(data.buffOverrideRule == BuffOverrideRule::Largest ? nearestToEnd : oldest);
    return true;
}

// Each entry is rolled on its own, after the source skill, if there is one, has altered its odds
// and count for this target.
void BuffSubSystem::CreateAListOfBuff(BattleCreature* chr, BattleCreature* user, Skill* sourceSkill,
                                      const std::vector<UsingBuff>& buffs, const std::vector<FPVector3>& dirs) {
    for (size_t i = 0; i < buffs.size(); i++) {
        const UsingBuff& buff = buffs[i];
        FP odds = buff.odds;
        int32_t count = buff.count;
        if (sourceSkill) {
            const AlterContext context{.targetCreature = chr, .self = user, .id = buff.buffID};
            odds = sourceSkill->ComputeAdditiveValue(odds, FieldType::S_N_TargetBuffOdds, context);
            count = sourceSkill->ComputeAdditiveValue(count, FieldType::S_N_TargetBuffCount, context).ToInt();
        }
        const RandomSource source{chr->PlayerIndex(), RandomSourceType::CreateAListOfBuff,
                                  sourceSkill ? sourceSkill->DataCombineID() : 0};
        // One roll decides for the whole entry: either all of its copies are attempted or none.
        if (!RandomExtensions::NormalizedRandom(odds, source)) continue;
        // Entries beyond the end of `dirs` get the default direction, which also covers an empty
        // list.
        const FPVector3 dir = i < dirs.size() ? dirs[i] : FPVector3();
        // Each copy passes admission anew, so copies above the limit replace earlier ones or are
        // refused. A corrected count of 0 or less creates nothing.
        for (int32_t n = 0; n < count; n++) CreateBuff(chr, user, sourceSkill, buff.buffID, buff.duration, dir);
    }
}

// Clears the creature first, so that its present buffs neither refuse the restored ones nor use up
// their limits. The creature itself becomes the user and there is no source skill, so only its own
// affixes correct the limits.
void BuffSubSystem::RecoverBuffStates(BattleCreature* chr, const std::vector<BattleBuffState>& buffStates) {
    RemoveEntities(chr->ID);
    for (const BattleBuffState& state : buffStates) CreateBuff(chr, chr, nullptr, state.BuffID, Permanent);
}

// The trigger comes first and may end the buff at once, which is why the flag is tested before
// counting.
void BuffSubSystem::OnEntityAdded(Buff* buff) {
    Tell(buff->owner, TriggerOccasion::SelfBuffCountChanged, buff);
    const int32_t chrID = buff->GetOwnerID();
    const int32_t buffDataID = buff->DataID();
    if (const FP interval = buff->BuffConfig().dampingInterval; interval > 0) {
        DampingBuffGroup& group = dampingGroups_[chrID][buffDataID];
        // The first buff of the group sets the interval; later ones join without changing it.
        if (group.dampingInternal == 0) group.dampingInternal = interval;
        group.buffs.emplace_back(buff);
    }
    if (!buff->destroyed) {
        cachedBuffCount_[chrID][buffDataID]++;
        // Marks that this buff has raised the count, so that OnBuffDestroyed lowers it exactly for
        // those that did.
        buff->isCounted = true;
    }
    // Comes last so that the doll is given a count that includes this buff. Only the one kind
    // named by the owner's buffProgParam is shown.
    if (buff->owner->buffProgParam == buffDataID) UpdateProg(buff);
}

// Sends the doll the cached count and the limit as corrected by the affixes of whoever applied the
// buff. The count must be up to date before this is called.
void BuffSubSystem::UpdateProg(Buff* buff) {
    const int32_t buffDataID = buff->DataID();
    const FP most = Corrected(buff->BuffConfig().maxAdditionCount, *buff->source, SkillSlot::None, buffDataID,
                              FieldType::B_N_MaxAdditionCount);
    buff->owner->doll->UpdateBuffProg(buffDataID, GetSameBuffCount(buff->GetOwnerID(), buffDataID), most.ToInt());
}

// ------------------------------------------------------------------------------------------------ removal

void BuffSubSystem::OnBuffDestroyed(Buff* buff) {
    // Clearing the mark in the same step means a repeated event can't lower the count twice, and a
    // buff that ended before it was counted changes nothing.
    if (std::exchange(buff->isCounted, false)) cachedBuffCount_[buff->GetOwnerID()][buff->DataID()]--;
}

void BuffSubSystem::OnEntityRemoved(Buff* buff) {
    Tell(buff->owner, TriggerOccasion::SelfBuffCountChanged, buff);
    // The groups of the creature may be gone already, since RemoveEntities drops them before it
    // ends the buffs.
    if (auto* groups = dampingGroups_.Find(buff->GetOwnerID()))
        if (DampingBuffGroup* group = groups->Find(buff->DataID())) std::erase(group->buffs, buff);
    GameSystemManager::SendMessage(GameEventDef::DestroyBuff, buff);
    if (buff->owner->buffProgParam == buff->DataID()) UpdateProg(buff);
}

// Ends all buffs a creature has at this moment. The groups and the list are taken away before the
// first DestroySelf, so buffs that triggers add meanwhile are filed afresh and survive.
void BuffSubSystem::RemoveEntities(int32_t chrID) {
    dampingGroups_.Remove(chrID);
    for (Buff* buff : TakeList(chrID))
        if (!buff->destroyed) buff->DestroySelf(false);
    // If triggers have added buffs during the loop, the counts must stay, because they cover those
    // buffs too.
    if (GetEntities(chrID).empty()) cachedBuffCount_.Remove(chrID);
}

void BuffSubSystem::RemoveBuffWithBuffDataID(BattleCreature* chr, int32_t buffDataID, int32_t count,
                                             bool onlyMaxDuration) {
    const List& buffs = GetEntities(chr->ID);
    // Starting at -1 and counting down never reaches 0, so the loop then runs through all buffs.
    int32_t left = count > 0 ? count : -1;
    // The end is fixed in advance, so buffs that triggers append during the loop are not removed.
    // Indexes stay usable if the list grows, but the loop needs ended buffs to keep their places.
    // With a count of 2 and three matches, the two earliest go.
    for (size_t i = 0, end = buffs.size(); i < end && left != 0; i++) {
        Buff* const buff = buffs[i];
        if (buff->destroyed || buff->DataID() != buffDataID || (onlyMaxDuration && !buff->IsPermanent())) continue;
        buff->DestroySelf(false);
        left--;
    }
}

void BuffSubSystem::ModifyBuffDuration(BattleCreature* chr, int32_t buffDataID, FP addition) {
    ForEachLiving(GetEntities(chr->ID), [&](Buff& buff) {
        if (buff.DataID() == buffDataID) buff.AddDuration(addition);
    });
}
void BuffSubSystem::SetVisible(int32_t chrID, bool visible) {
    for (Buff* buff : GetEntities(chrID)) buff->doll->SetVisible(visible);
}
void BuffSubSystem::ReApplyIgnoringCollision(BattleCreature* owner) {
    ForEachLiving(GetEntities(owner->ID), [](Buff& buff) { buff.ReApplyIgnoringCollision(); });
}

// ------------------------------------------------------------------------------------------------ global buffs

template <class Call>
void BuffSubSystem::ForEachOfSide(GlobalBuffSide side, Call call) {
    // Callers create and remove buffs in `call`, which can raise triggers.
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    if (side == GlobalBuffSide::Enemy) {
        for (BattleCreature* monster : creatures->MonsterCreatures()) call(monster);
        return;
    }
    // Goes over a copy, so a call that changes the manager's player list doesn't disturb the loop.
    // The list can hold null entries.
    const std::vector<Ref<PlayerCreature>> players = creatures->playerManager->players;
    for (const Ref<PlayerCreature>& player : players)
        if (player) call(player);
}

void BuffSubSystem::AddGlobalBuff(int32_t buffCfgID, GlobalBuffSide side) {
    // Recorded even if a creature refuses the buff below. Adding the same one twice gives a count
    // of 2, and a monster spawned later is then given two copies by GiveGlobalBuffs.
    GlobalBuffs(side)[buffCfgID]++;
    ForEachOfSide(side, [&](BattleCreature* chr) { CreateBuff(chr, chr, nullptr, buffCfgID, Permanent); });
}

void BuffSubSystem::RemoveGlobalBuff(int32_t buffCfgID, GlobalBuffSide side) {
    std::map<int32_t, int32_t>& buffs = GlobalBuffs(side);
    const auto found = buffs.find(buffCfgID);
    // Without a record there is nothing to take back, so permanent buffs of this kind from another
    // source stay.
    if (found == buffs.end()) return;
    // Entries are erased at 0, so the map holds positive counts only.
    if (--found->second == 0) buffs.erase(found);
    // Takes one permanent copy from each creature, matching the one that AddGlobalBuff tried to
    // give.
    ForEachOfSide(side, [&](BattleCreature* chr) { RemoveBuffWithBuffDataID(chr, buffCfgID, 1, true); });
}

void BuffSubSystem::GiveGlobalBuffs(BattleCreature* chr, GlobalBuffSide side) {
    // A copy, because triggers raised by CreateBuff could add or remove global buffs while this
    // loop runs.
    const std::map<int32_t, int32_t> buffs = GlobalBuffs(side);
    for (const auto& [buffCfgID, count] : buffs)
        for (int32_t n = 0; n < count; n++) CreateBuff(chr, chr, nullptr, buffCfgID, Permanent);
}
void BuffSubSystem::OnMonsterSpawned(MonsterCreature* monster) {
    GiveGlobalBuffs(monster, GlobalBuffSide::Enemy);
}
void BuffSubSystem::OnPlayerRoleSwitch(PlayerCreature* player) {
    GiveGlobalBuffs(player, GlobalBuffSide::Player);
}

void BuffSubSystem::CreateDebtDebuff(PlayerCreature* player, const std::vector<int32_t>& debuffList) {
    // The new list replaces the old one instead of piling up on it.
    RemoveAllDebtDebuff(player);
    // Only buffs that were really created are recorded, so that removal doesn't take copies that
    // this method never gave.
    for (const int32_t buffID : debuffList)
        if (CreateBuff(player, player, nullptr, buffID, Permanent))
            debtDebuff_[player->client->PlayerIndex].push_back(buffID);
}
void BuffSubSystem::RemoveAllDebtDebuff(PlayerCreature* player) {
    // The record is emptied before the first removal, so a nested call finds nothing left to
    // remove. An ID recorded twice is visited twice and loses one copy each time.
    for (const int32_t buffID : std::exchange(debtDebuff_[player->client->PlayerIndex], {}))
        RemoveBuffWithBuffDataID(player, buffID, 1, true);
}

// ------------------------------------------------------------------------------------------------ rooms

void BuffSubSystem::OnRoomLoading(Room*, bool, bool) {
    for (const List* buffs : Lists())
        ForEachLiving(*buffs, [](Buff& buff) {
            if (buff.BuffConfig().destroyWhenRoomChange) buff.DestroySelf(false);
        });
}
void BuffSubSystem::OnRoomLoaded(Room*, bool, bool) {
    // Buffs that outlived the room change set up their ignored collisions again now that the new
    // room is there.
    for (const List* buffs : Lists()) ForEachLiving(*buffs, [](Buff& buff) { buff.ReApplyIgnoringCollision(); });
}
void BuffSubSystem::OnRoomCleaned(Room* room, bool, RoomClearEvent, int32_t) {
    // Only battle rooms use up a buff's room count.
    if (!room->IsCurrentRoomBattle()) return;
    for (const List* buffs : Lists())
        ForEachLiving(*buffs, [](Buff& buff) {
            // A count of 0 means no limit by rooms, so it must not be lowered. A buff with 2 drops
            // to 1 after the first cleared battle room and ends after the second; the count stands
            // still while its owner is dead.
            if (buff.lastRoomCount > 0 && !buff.owner->IsDead() && --buff.lastRoomCount == 0) buff.DestroySelf(false);
        });
}
void BuffSubSystem::OnPerformanceFinished() {
    const Maybe<PlayerCreature> me = GameSystemManager::Get<CreatureSubSystem>()->MyOwnPlayer();
    if (!me) return;
    // Plays the effect of the first living buff that has one and stops there, so effects don't
    // overlap. CreateBuff supplies emptyEffect when there is no display config, so `display` is
    // used without a test.
    for (Buff* buff : GetEntities(me->ID)) {
        if (buff->destroyed || buff->display->darkID == 0) continue;
        Shows::GameShows()->ComplexShows()->PlayDarkEffect(buff->display->darkID);
        return;
    }
}

// ------------------------------------------------------------------------------------------------ queries

bool BuffSubSystem::HasBuff(const BattleCreature* chr, int32_t buffID) const {
    for (const Buff* buff : GetEntities(chr->ID))
        if (!buff->destroyed && buff->DataID() == buffID) return true;
    return false;
}
bool BuffSubSystem::HasAny(int32_t chrID, const std::vector<int32_t>& buffList) const {
    for (const Buff* buff : GetEntities(chrID))
        if (std::ranges::find(buffList, buff->DataID()) != buffList.end()) return true;
    return false;
}
// Reads the cache instead of scanning the list. The lookups add no entries, and an unknown
// creature gives 0.
int32_t BuffSubSystem::GetSameBuffCount(int32_t chrID, int32_t buffDataID) const {
    const auto* counts = cachedBuffCount_.Find(chrID);
    return counts ? counts->GetOr(buffDataID) : 0;
}

// A single buff is enough to forbid. The flags combine: 3 requires both moving and the skill to be
// allowed, and 0 always gives true. The skill type matters only with flag 2.
bool BuffSubSystem::CanControl(const BattleCreature* chr, int32_t controlFlag, SkillType skillType) const {
    for (const Buff* buff : GetEntities(chr->ID)) {
        if ((controlFlag & 1) != 0 && !buff->CanTransferToMove()) return false;
        if ((controlFlag & 2) != 0 && !buff->CanUseSkill(skillType)) return false;
    }
    return true;
}
bool BuffSubSystem::CanMove(const BattleCreature* chr) const {
    return CanControl(chr, 1, SkillType::None);
}
bool BuffSubSystem::CanUseSkill(const BattleCreature* chr, SkillType skillType) const {
    return CanControl(chr, 2, skillType);
}
bool BuffSubSystem::IsImmuneDamage(const BattleCreature* chr) const {
    for (const Buff* buff : GetEntities(chr->ID))
        if (!buff->destroyed && buff->BuffConfig().HasImmuneFlag(BuffImmuneFlag::Damage)) return true;
    return false;
}
bool BuffSubSystem::HasCollisionIgnore(const BattleCreature* chr) const {
    for (const Buff* buff : GetEntities(chr->ID))
        if (buff->BuffConfig().HasIgnoreCollisionFlag() && buff->IsRunning()) return true;
    return false;
}

// Each buff works on the same base damage, so the rates add up and don't compound: with a base of
// 100 and rates of 0.2 and 0.1 left after resistance, the result is 30.
FP BuffSubSystem::ComputeElectrificationDamage(const BattleCreature* targetCreature, DamageSouceType type,
                                               FP baseDamage) const {
    FP damage;
    ForEachLiving(GetEntities(targetCreature->ID), [&](const Buff& buff) {
        const FP rate = buff.data.DamageElectrificationRate();
        if (rate != 0 && buff.data.HasElectrificationSourceFlag(type))
            damage += baseDamage * targetCreature->GetResistanceFactor(buff.DataID(), rate);
    });
    return damage;
}

bool BuffSubSystem::TryGetAllPropertyChanges(const BattleCreature* chr, std::vector<PropertyEffect>& changes) const {
    const List& buffs = GetEntities(chr->ID);
    ForEachLiving(buffs, [&](const Buff& buff) {
        // Also true when the summed reduction has gone back to 0, so the value still takes the
        // second rounding below.
        const bool isResisted = chr->resistanceTable->HasResistance(buff.DataID());
        for (const Config::PropertyEffect& effect : buff.BuffConfig().propertyEffects) {
            // Rounding to single precision at each step is part of the deterministic result.
            FP value = buff.ComputeAdditiveValue(effect.FormulaParam, FieldType::B_N_PropertiesParam,
                                                 {.attribute = effect.Type})
                           .ToFloat();
            if (isResisted) value = chr->GetResistanceFactor(buff.DataID(), value).ToFloat();
            // Adds one entry per effect and buff without merging, so the caller has to combine
            // entries of the same type.
            changes.push_back({effect.Type, effect.Pos, value});
        }
    });
    // True means only that the list isn't empty. If it holds just ended buffs or buffs without
    // effects, `changes` is left as it was.
    return !buffs.empty();
}

bool BuffSubSystem::TryGetAllDebuffs(const BattleCreature* chr, DebuffSet& debuffTypes) const {
    const List& buffs = GetEntities(chr->ID);
    ForEachLiving(buffs, [&](const Buff& buff) {
        if (buff.BuffConfig().debuffType != DebuffType::None) debuffTypes.Add(buff.BuffConfig().debuffType);
    });
    // As with property changes, true doesn't promise that a debuff type was added.
    return !buffs.empty();
}

} // namespace battle
