// Manages the sparks of one kind by owner. The base class of the subsystems for buffs, skills and displays.
//
//   class BuffSubSystem final : public SparkManager<Buff> { ... };
//   for (Buff* buff : buffs->GetEntities(creature->ID)) ...
//
// Sparks are ticked by their own actors; the manager only stores lists of them. The list of a removed creature stays
// readable until the manager's next tick. The functions are defined in SparkManagerImpl.h, for the source file that
// instantiates them.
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
    void AddEntityToDeferredList(T* entity) { deferredAdd_.Add(entity); } // added in the next tick

    const List& GetEntities(int32_t chrID) const;
    // Also includes sparks that haven't been added yet. The result is valid until the next call.
    const List& GetEntities(int32_t chrID, bool includeAddList);
    // Returns only those that haven't been added yet, or null if there are none.
    Maybe<const List> GetDefferedEntities(int32_t chrID);

    // Marks a creature's list, because one of its sparks has ended and must be removed.
    void AddDestroyChar(int32_t chrID) { deferredDestroyChrs_.push_back(chrID); }
    // Ends all sparks of a creature.
    virtual void RemoveEntities(int32_t chrID) = 0;
    // Ends all sparks, except skills that outlast the room.
    virtual void ClearAll(bool roomUnloading);

protected:
    virtual void OnEntityAdded(T*) {}
    virtual void OnEntityRemoved(T*) {}

    // Removes and returns the list of a creature; empty if there is none.
    const List& TakeList(int32_t chrID);
    template <class F>
    void ForEachList(F call) const { // by owner id
        for (const auto& [chrID, list] : entities_) call(chrID, *list);
    }
    // Returns the current lists, which stay valid while creatures are added and removed.
    std::vector<const List*> Lists() const;

    List deferredAdd_;       // in order of creation
    bool iterating_ = false; // the lists are being iterated, so new sparks are deferred

private:
    void OnEnemyDestroyed(BattleCreature* killedChr, int32_t remainingCount);
    void OnOwnSideCreatureDestroyed(BattleCreature* creature);
    void OnRoomLoaded(Room* room, bool hasDoneWaves, bool continueWithBP);
    void AddDeferred();
    void Prune(int32_t chrID);

    std::map<int32_t, std::unique_ptr<List>> entities_;
    std::vector<std::unique_ptr<List>> gone_;  // may still be iterated
    std::vector<int32_t> deferredDestroyChrs_; // may contain duplicates
    std::vector<int32_t> pruned_;              // a member to reuse its memory
    std::vector<Ref<T>> savedEntitiesWhenRoomLoading_;
    List tmpList_;
    List tmp_;
};

} // namespace battle
