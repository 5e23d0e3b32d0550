/*
 * Keeps a player's followers in two places that must agree: attendants_ holds the living
 * creatures, and the run's client holds their NPCProto. CreateFriendToken fills both, and a
 * follower's death clears both through onDieEvent. When the client is initialized, the followers
 * are summoned from the run or recalculated for the current player. Cleared battle rooms count
 * down the room limits of followers and affixes. Deaths can change attendants_ in the middle of a
 * loop, so loops that may kill work on a copy.
 */
#include "battle/creatures/Attendant.h"

#include "battle/combat/AffixeTable.h"
#include "battle/combat/CreatureProperties.h"
#include "battle/combat/PropertyComponent.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/Company.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/FriendCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/Room.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameRisingEvent.h"
#include "config/enums/RoomCollection.h"
#include "config/enums/RoomSize.h"
#include "config/enums/TriggerOccasion.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Actor.h"
#include "engine/core/Transform.h"

#include <algorithm>

namespace battle {

// Defined here, where FriendCreature.h is included, because the header only declares the type that
// attendants_ refers to.
Attendant::Attendant() = default;
Attendant::~Attendant() = default;

void Attendant::OnInit() {
    Component::OnInit();
    player_ = actor->GetComponent<PlayerCreature>();
}

Maybe<FriendCreature> Attendant::CreateFriendToken(const Ref<NPCProto>& npcProto, SpawnReason reason,
                                                   const FPVector3& position, const FPQuaternion& rotation,
                                                   bool bornEffect) {
    RGPlayer& client = *player_->client;
    // SummonAll passes protos that the run already contains. Only a proto added by this call is
    // taken out again on failure, so a failed summon doesn't delete a stored follower.
    const bool isNew = !client.ContainsNpc(npcProto);
    if (isNew) client.AddNpc(npcProto, true);
    const Maybe<FriendCreature> attendant = GameSystemManager::Get<CreatureSubSystem>()->CreateFriendToken(
        player_, npcProto, reason, npcProto->NpcID, position, rotation, bornEffect, npcProto->NotExtendProp);
    if (!attendant) {
        if (isNew) client.RemoveNpc(npcProto); // creation failed
        return nullptr;
    }
    Keep(attendant);
    player_->RaiseSummoned(attendant, reason);
    return attendant;
}

// The attendant is removed from the list when it dies.
void Attendant::Keep(FriendCreature* attendant) {
    attendants_.emplace_back(attendant);
    attendant->onDieEvent.Add(Bind<&Attendant::OnAttendantDied>(this));
}
void Attendant::OnAttendantDied(BattleCreature* attendant) {
    std::erase(attendants_, attendant);
    // The cast holds because Keep registers this handler on FriendCreature objects only.
    player_->client->RemoveNpc(static_cast<FriendCreature*>(attendant)->GetProto());
}

void Attendant::OnRoomCleaned(const Room& room) {
    if (!room.IsCurrentRoomBattle()) return;
    RGPlayer& client = *player_->client;
    // Read before the loop, so the change is also announced when the last attendant dies in it.
    const bool hadAttendants = !attendants_.empty();
    ForEachFromLast([](FriendCreature& attendant) {
        int32_t& rooms = attendant.GetProto()->RemainsRoomCount;
        // A follower with 2 rooms left stays after the first cleared room (1) and is killed after
        // the second (0). MAX_ROOM_COUNT marks one without a room limit, which is never counted
        // down.
        if (rooms != NPCProto::MAX_ROOM_COUNT && --rooms < 1) attendant.Kill();
    });
    if (hadAttendants) GameRisingEvent::RiseAttendantChanged();

    // This copy keeps the indexes and the protos valid while expired affixes are erased from the
    // client's list.
    const std::vector<Ref<CountedAffixeProto>> affixes = client.CountedAffixes;
    for (size_t i = affixes.size(); i-- > 0;) {
        if (--affixes[i]->RemainsRoomCount >= 1) continue;
        player_->affixeTable->DetachAffixe(affixes[i]->SourceType, affixes[i]->SourceUniqueID, affixes[i]->AffixeID);
        std::erase(client.CountedAffixes, affixes[i]);
    }
    if (!affixes.empty()) GameRisingEvent::RiseCountedAffixeChanged();
}

void Attendant::OnPlayerClientInitialized(bool firstCreate) {
    if (firstCreate) SummonAll();
    // The flag lets the affixes be attached once per component, however often the client is
    // initialized. This happens before the recalculation below, which reads the player's affected
    // properties.
    if (!std::exchange(hasCountedAffixes_, true)) AttachCountedAffixes();
    if (firstCreate) return;
    // Recalculate the attendants' properties from the player's current ones, keeping their life.
    for (const Ref<FriendCreature>& attendant : attendants_) {
        const Ref<TokenProperty> property = Cast<TokenProperty>(attendant->property->baseProperty);
        if (!property) continue;
        const FP curHP = property->CurHP();
        property->RebuildProperty(attendant->externalCfg, player_->AffectedProperty());
        attendant->TriggerPropertyChanged(true);
        // Must come last: TriggerPropertyChanged(true) applies the new maximum by life rate, while
        // the follower should keep its amount of life.
        attendant->SetCurHP(curHP, false);
    }
}

// They belong to the player, independent of the hero.
void Attendant::AttachCountedAffixes() {
    for (const Ref<CountedAffixeProto>& affixe : player_->client->CountedAffixes)
        if (affixe->RemainsRoomCount > 0)
            player_->affixeTable->AttachAffixe(affixe->SourceType, affixe->SourceUniqueID, affixe->AffixeID, false);
    // One notification after the loop covers all attached affixes.
    if (!player_->client->CountedAffixes.empty()) player_->TriggerPropertyChanged(true);
}

// Summons the run's attendants around the player.
void Attendant::SummonAll() {
    // A copy, so that npcs[i] still belongs to points[i] if a summon changes the run's list.
    const std::vector<Ref<NPCProto>> npcs = player_->client->Npcs;
    if (npcs.empty()) return;
    std::vector<FP> radiusList;
    for (const Ref<NPCProto>& npc : npcs) radiusList.push_back(RadiusOfRole(npc->NpcID));
    const std::vector<FPVector3> points = FindSummonPoints(*player_, radiusList);
    for (size_t i = 0; i < npcs.size(); i++)
        CreateFriendToken(npcs[i], npcs[i]->SpawnReason, points[i], transform->Rotation(), true);
}

void Attendant::TransferAttendants(Attendant& from) {
    for (const Ref<FriendCreature>& attendant : std::exchange(from.attendants_, {})) {
        // Without this, a later death would also be reported to the previous owner. Keep then
        // registers the new one and appends the follower after those already here.
        attendant->onDieEvent.Remove(Bind<&Attendant::OnAttendantDied>(&from));
        attendant->summoner = player_;
        Keep(attendant);
    }
}

void Attendant::KillAllAttendants() {
    // The list is emptied first, so the death handler can't disturb this loop. The handler still
    // removes each proto from the run.
    for (const Ref<FriendCreature>& attendant : std::exchange(attendants_, {})) attendant->Kill();
}
void Attendant::KillAttendant(int32_t roleID, int32_t count) {
    ForEachFromLast([&](FriendCreature& attendant) {
        // With three matches and a count of 2, the two newest die. A count of 0 or less kills
        // none.
        if (count > 0 && attendant.externalCfg && attendant.externalCfg->ID == roleID) {
            count--;
            attendant.Kill();
        }
    });
}
void Attendant::AddDuration(FP seconds) {
    for (const Ref<FriendCreature>& attendant : attendants_)
        if (attendant->GetProto()->RemainsRoomCount == NPCProto::MAX_ROOM_COUNT) attendant->AddCountdown(seconds);
}
void Attendant::TriggerEnterNewRoom(RoomCollection roomCollection, RoomSize roomSize) {
    // Tested for each follower in turn, because the trigger of an earlier one may have killed it.
    for (const Ref<FriendCreature>& attendant : std::vector(attendants_))
        if (!attendant->IsDead()) RaiseEnterNewRoom(*attendant, roomCollection, roomSize);
}

// Iterates over a copy, because deaths change the list.
template <class Call>
void Attendant::ForEachFromLast(Call call) {
    const std::vector<Ref<FriendCreature>> attendants = attendants_;
    // The index is compared before it is decremented, so three entries give 2, 1, 0 and an empty
    // list gives no call.
    for (size_t i = attendants.size(); i-- > 0;) call(*attendants[i]);
}

} // namespace battle
