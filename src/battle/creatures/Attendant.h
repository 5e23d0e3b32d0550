// The followers of a player. They are stored in the run, so they follow into the next rooms until their time is over.
// The same applies to affixes that are limited by rooms.
#pragma once

#include "battle/Names.h"
#include "engine/core/Component.h"

#include <vector>

namespace base {
struct FPQuaternion;
}
namespace config {
enum class RoomCollection : int32_t;
enum class RoomSize : int32_t;
} // namespace config

namespace battle {

class FriendCreature;
enum class SpawnReason : int32_t;
struct NPCProto;

class Attendant final : public Component {
public:
    Attendant();
    ~Attendant() override;
    bool NeedTick() const override { return false; }
    void OnInit() override;

    Maybe<FriendCreature> CreateFriendToken(const Ref<NPCProto>& npcProto, SpawnReason reason,
                                            const FPVector3& position, const FPQuaternion& rotation, bool bornEffect);
    void OnRoomCleaned(const Room& room);
    void OnPlayerClientInitialized(bool firstCreate);
    void TransferAttendants(Attendant& from);
    void KillAllAttendants();
    void KillAttendant(int32_t roleID, int32_t count); // the newest first
    void AddDuration(FP seconds);
    void TriggerEnterNewRoom(RoomCollection roomCollection, RoomSize roomSize);

    const std::vector<Ref<FriendCreature>>& Attendants() const { return attendants_; }

private:
    void SummonAll();
    void AttachCountedAffixes();
    void Keep(FriendCreature* attendant);
    template <class Call>
    void ForEachFromLast(Call call);
    void OnAttendantDied(BattleCreature* attendant);

    PlayerCreature* player_ = nullptr;
    std::vector<Ref<FriendCreature>> attendants_; // in order of summoning
    bool hasCountedAffixes_ = false;
};

} // namespace battle
