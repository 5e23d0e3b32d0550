/*
 * Creates, keeps and hands over the retinue that fights beside a player, and distributes the
 * affixes of all the player's retinues. OnPlayerClientInitialized drives it: the player gets
 * affixes first, then an existing retinue is recalculated or, on first creation, a new one is made
 * from the record marked as fighting. The retinue is held from Keep until its death event or a
 * transfer to another player's component. The player's client must be set before affixes are
 * attached or a retinue is created.
 */
#include "battle/creatures/Retinue.h"

#include "battle/combat/AffixeTable.h"
#include "battle/combat/CreatureProperties.h"
#include "battle/combat/PropertyComponent.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/Company.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/RetinueCreature.h"
#include "battle/rundata/RGPlayer.h"
#include "config/enums/AffixesEffectType.h"
#include "config/records/RetinueAscendDefine.h"
#include "config/records/RetinueDefine.h"
#include "engine/core/Actor.h"
#include "engine/core/Transform.h"

#include <algorithm>

namespace battle {

Retinue::Retinue() = default;
Retinue::~Retinue() = default;

void Retinue::OnInit() {
    Component::OnInit();
    player_ = actor->GetComponent<PlayerCreature>();
}

// Inside the class this method and the next hide the types of the same names, so the types need
// the battle:: prefix.
Maybe<battle::RetinueCreature> Retinue::RetinueCreature() const {
    return retinueCreature_;
}
Maybe<battle::PropertyComponent> Retinue::PropertyComponent() const {
    return retinueCreature_ ? retinueCreature_->property : nullptr;
}
// A missing retinue counts as dead, so false guarantees that retinueCreature_ isn't null.
bool Retinue::IsRetinueDead() const {
    return !retinueCreature_ || retinueCreature_->IsDead();
}

void Retinue::OnPlayerClientInitialized(bool firstCreate) {
    // This method can run repeatedly, but the player must get the affixes once or they would pile
    // up. They come first because the retinue's properties are built from the player's affected
    // ones.
    if (!std::exchange(hasGivenAffixes_, true)) AttachAffixes(player_);
    if (retinueCreature_) {
        // Recalculate the retinue's properties from the player's current ones, keeping its life.
        const Ref<RetinueProperty> property = Cast<RetinueProperty>(retinueCreature_->property->baseProperty);
        if (!property) return;
        const FP curHP = property->CurHP();
        property->RebuildProperty(retinueCreature_->GetProto(), player_->client->Retinues,
                                  retinueCreature_->externalCfg, player_->AffectedProperty());
        retinueCreature_->TriggerPropertyChanged(true);
        // Life is restored last, after the steps that could change it.
        retinueCreature_->SetCurHP(curHP, false);
    } else if (firstCreate) {
        RecreateRetinue();
    }
}

void Retinue::RecreateRetinue() {
    if (retinueCreature_) return;
    const std::vector<Ref<RetinueProto>>& retinues = player_->client->Retinues;
    const auto fighting = std::ranges::find_if(retinues, &RetinueProto::IsFight, &Ref<RetinueProto>::operator*);
    // A stored life of 0 marks a retinue that died in this run, as RetinueCreature records it. It
    // doesn't come back.
    if (fighting == retinues.end() || (*fighting)->Fixed_CurHP == 0) return;
    const Ref<RetinueProto> proto = *fighting;
    const Maybe<const RetinueDefine> retinue = ConfigData().GetRetinueByID(proto->RetinueID);
    if (!retinue || !ConfigData().GetRoleByID(retinue->RoleID)) return;

    const std::vector<FPVector3> points = FindSummonPoints(*player_, {RadiusOfRole(retinue->RoleID)});
    const Maybe<battle::RetinueCreature> creature = GameSystemManager::Get<CreatureSubSystem>()->CreateRetinue(
        retinue->RoleID, player_, proto, points[0], transform->Rotation());
    if (!creature) return;
    // The retinue is kept and has its affixes before the summoning is announced, so listeners find
    // it complete.
    Keep(creature);
    AttachAffixes(creature);
    player_->RaiseSummoned(creature, SpawnReason::Normal);
}

// The retinue is released when it dies.
void Retinue::Keep(battle::RetinueCreature* retinue) {
    retinueCreature_ = retinue;
    retinue->onDieEvent.Add(Bind<&Retinue::OnRetinueDied>(this));
}
void Retinue::OnRetinueDied(BattleCreature* dead) {
    // The death of a creature that is no longer the current retinue changes nothing.
    if (retinueCreature_ == dead) retinueCreature_ = nullptr;
}

// Moves the living creature instead of making a new one, so it keeps its life and affixes. The
// local reference keeps it alive between the two owners, and the old owner stops listening for its
// death.
void Retinue::TransferRetinue(Retinue& from) {
    const Ref<battle::RetinueCreature> retinue = std::exchange(from.retinueCreature_, nullptr);
    if (!retinue) return;
    retinue->onDieEvent.Remove(Bind<&Retinue::OnRetinueDied>(&from));
    retinue->summoner = player_;
    Keep(retinue);
}

// Each retinue's level gives affixes: some only to itself, some to the fighting retinue, some to the player.
void Retinue::AttachAffixes(BattleCreature* target) {
    // Null if the target is the player. Nothing checks for affixes attached earlier, so call this
    // once per target.
    const auto* fighting = dynamic_cast<battle::RetinueCreature*>(target);
    bool hasAttached = false;
    for (const Ref<RetinueProto>& proto : player_->client->Retinues) {
        const Maybe<const RetinueDefine> retinue = ConfigData().GetRetinueByID(proto->RetinueID);
        Maybe<const RetinueAscendDefine> ascend = ConfigData().GetRetinueAscendByID(proto->AscendLv);
        // A level without a definition is treated as level 1.
        if (!ascend) ascend = ConfigData().GetRetinueAscendByID(1);
        if (!retinue || !ascend) continue;
        // The level limits how many affixes are unlocked, and the two lists are read in parallel,
        // so the shortest decides: 3 unlocked, 4 IDs and 2 types give 2. A negative number counts
        // as 0.
        const size_t count = std::min({static_cast<size_t>(std::max(0, ascend->AffixesNum)), retinue->AffixesID.size(),
                                       retinue->AffixesEffectType.size()});
        for (size_t i = 0; i < count; i++) {
            const AffixesEffectType type = retinue->AffixesEffectType[static_cast<int64_t>(i)];
            const bool applies = type == AffixesEffectType::Self ? fighting && fighting->GetProto() == proto.Get()
                                 : type == AffixesEffectType::Team
                                     ? fighting != nullptr
                                     : type == AffixesEffectType::Global && target == player_;
            if (!applies) continue;
            // No notification per affix; one at the end covers them all.
            target->affixeTable->AttachAffixe(TriggerSourceType::Retinue, 0,
                                              retinue->AffixesID[static_cast<int64_t>(i)], false);
            hasAttached = true;
        }
    }
    if (hasAttached) target->TriggerPropertyChanged(true);
}

void Retinue::TriggerEnterNewRoom(RoomCollection roomCollection, RoomSize roomSize) {
    if (!IsRetinueDead()) RaiseEnterNewRoom(*retinueCreature_, roomCollection, roomSize);
}

} // namespace battle
