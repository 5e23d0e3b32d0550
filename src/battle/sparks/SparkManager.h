// Finds the sparks of one kind by their owners: the base of the subsystems of buffs, skills and displays.
//
//   class BuffSubSystem final : public SparkManager<Buff> { ... };
//   for (Buff* buff : buffs->GetEntities(creature->ID)) ...
//
// The sparks live on actors of their own, which tick them; the manager only lists them. Lists of creatures that left
// stay readable until the manager's next tick. The operations are defined in SparkManagerImpl.h, for the one source
// that instantiates them.
#pragma once

#include "battle/shell/GameSystemBase.h"
#include "battle/sparks/SparkList.h"

#include <map>
#include <memory>
#include <vector>

namespace battle {

template <class T>
class SparkManager : public GameSystemBase {
public:
    using List = SparkList<T>;

    void Initialize() override;
    void OnTick(FP deltaTime) override;

    void AddEntity(int32_t chrID, T* entity);
    void AddEntityDirectly(int32_t chrID, T* entity);
    void AddEntityToDeferredList(T* entity) { deferredAdd_.Add(entity); } // it joins with the next tick

    const List& GetEntities(int32_t chrID) const;
    // Also those that are still to join the list. It lasts until the next call.
    const List& GetEntities(int32_t chrID, bool includeAddList);
    // Only those; none when nobody's are.
    Maybe<const List> GetDefferedEntities(int32_t chrID);

    // One of its sparks has ended, and is to leave the list.
    void AddDestroyChar(int32_t chrID) { deferredDestroyChrs_.push_back(chrID); }
    // Ends all sparks of a creature.
    virtual void RemoveEntities(int32_t chrID) = 0;
    // Ends all, but for skills that outlast a room.
    virtual void ClearAll(bool roomUnloading);

protected:
    virtual void OnEntityAdded(T*) {}
    virtual void OnEntityRemoved(T*) {}

    // Takes the list of a creature out of the index; an empty one when it has none.
    const List& TakeList(int32_t chrID);
    template <class F>
    void ForEachList(F call) const { // by the ids of the owners
        for (const auto& [chrID, list] : entities_) call(chrID, *list);
    }
    // The lists that are there now, to be walked while creatures come and go.
    std::vector<const List*> Lists() const;

    List deferredAdd_;       // in the order in which they came
    bool iterating_ = false; // the lists are being walked: who comes has to wait

private:
    void OnEnemyDestroyed(BattleCreature* killedChr, int32_t remainingCount);
    void OnOwnSideCreatureDestroyed(BattleCreature* creature);
    void OnRoomLoaded(Room* room, bool hasDoneWaves, bool continueWithBP);
    void Prune(int32_t chrID);

    std::map<int32_t, std::unique_ptr<List>> entities_;
    std::vector<std::unique_ptr<List>> gone_;  // somebody may still be walking them
    std::vector<int32_t> deferredDestroyChrs_; // some more than once
    std::vector<int32_t> pruned_;              // keeps their memory
    std::vector<Ref<T>> savedEntitiesWhenRoomLoading_;
    List tmpList_;
    List tmp_;
};

} // namespace battle
