// The function definitions of SparkManager. Instantiate the template in the source file of the subsystem:
//
//   template class SparkManager<Buff>;
#pragma once

#include "base/Logger.h"
#include "battle/config/SkillData.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/sparks/SparkManager.h"

#include <algorithm>
#include <utility>

namespace battle {

template <class T>
void SparkManager<T>::Initialize() {
    GameSystemBase::Initialize();
    Register<&SparkManager::OnEnemyDestroyed>(GameEventDef::EnemyDestroyed);
    Register<&SparkManager::OnOwnSideCreatureDestroyed>(GameEventDef::OwnSideCreatureDestroyed);
    Register<&SparkManager::OnRoomLoaded>(GameEventDef::RoomLoaded);
}

// Lists taken since the last tick are freed first, so references to them end here. Deferred sparks
// are added before the marked lists are pruned.
template <class T>
void SparkManager<T>::OnTick(FP deltaTime) {
    GameSystemBase::OnTick(deltaTime);
    gone_.clear();
    AddDeferred();
    // The swap leaves an empty vector for new marks. If OnEntityRemoved marks a creature during
    // the loop below, it is pruned in the next tick and the loop's vector doesn't change. Marks
    // {7, 3, 7} become {3, 7}.
    pruned_.swap(deferredDestroyChrs_);
    std::ranges::sort(pruned_);
    pruned_.erase(std::unique(pruned_.begin(), pruned_.end()), pruned_.end());
    for (const int32_t chrID : pruned_) Prune(chrID);
    pruned_.clear();
}

template <class T>
void SparkManager<T>::AddDeferred() {
    if (deferredAdd_.empty()) return;
    // Sparks that ended while waiting are dropped without OnEntityAdded. Sparks deferred by that
    // callback are still reached by this loop, because the walk checks the size at each step.
    for (T* entity : deferredAdd_)
        if (!entity->destroyed) AddEntityDirectly(entity->GetOwnerID(), entity);
    deferredAdd_.Clear();
}

template <class T>
void SparkManager<T>::Prune(int32_t chrID) {
    const auto found = entities_.find(chrID);
    if (found == entities_.end()) return;
    List& list = *found->second;
    // Goes backwards, so that a removal only shifts entries that were already visited.
    for (size_t i = list.size(); i-- > 0;) {
        // Holds a reference, because the list may have the last one and OnEntityRemoved still
        // needs the spark.
        const Ref<T> entity = list[i];
        if (!entity->destroyed) continue;
        list.RemoveAt(i);
        OnEntityRemoved(entity);
    }
}

// A deferred spark is later filed under its GetOwnerID(), not under `chrID`, so the two should
// agree.
template <class T>
void SparkManager<T>::AddEntity(int32_t chrID, T* entity) {
    if (iterating_)
        AddEntityToDeferredList(entity);
    else
        AddEntityDirectly(chrID, entity);
}

template <class T>
void SparkManager<T>::AddEntityDirectly(int32_t chrID, T* entity) {
    std::unique_ptr<List>& list = entities_[chrID];
    if (!list) list = std::make_unique<List>();
    // The spark is in the list before the callback runs, so OnEntityAdded can already find it
    // there.
    list->Add(entity);
    OnEntityAdded(entity);
}

template <class T>
const SparkList<T>& SparkManager<T>::GetEntities(int32_t chrID) const {
    static const List none;
    const auto found = entities_.find(chrID);
    return found == entities_.end() ? none : *found->second;
}

template <class T>
const SparkList<T>& SparkManager<T>::GetEntities(int32_t chrID, bool includeAddList) {
    // With nothing deferred, this is the live list, which grows with new sparks; otherwise it is a
    // copy that doesn't.
    if (!includeAddList || deferredAdd_.empty()) return GetEntities(chrID);
    tmpList_.Clear();
    for (T* entity : GetEntities(chrID)) tmpList_.Add(entity);
    for (T* entity : deferredAdd_)
        if (entity->GetOwnerID() == chrID) tmpList_.Add(entity);
    return tmpList_;
}

template <class T>
Maybe<const SparkList<T>> SparkManager<T>::GetDefferedEntities(int32_t chrID) {
    if (deferredAdd_.empty()) return nullptr;
    tmp_.Clear();
    for (T* entity : deferredAdd_)
        if (entity->GetOwnerID() == chrID) tmp_.Add(entity);
    // May be an empty list: null only means that nothing is deferred for any creature.
    return &tmp_;
}

template <class T>
const SparkList<T>& SparkManager<T>::TakeList(int32_t chrID) {
    auto taken = entities_.extract(chrID);
    // Only the pointer moves, so the list keeps its address and running iterations can go on until
    // the next tick.
    gone_.push_back(taken ? std::move(taken.mapped()) : std::make_unique<List>());
    return *gone_.back();
}

template <class T>
std::vector<const SparkList<T>*> SparkManager<T>::Lists() const {
    std::vector<const List*> lists;
    lists.reserve(entities_.size());
    for (const auto& [chrID, list] : entities_) lists.push_back(list.get());
    return lists;
}

template <class T>
void SparkManager<T>::ClearAll(bool roomUnloading) {
    // Sparks still waiting must be in the lists, or the loop below would miss them.
    AddDeferred();
    for (const List* list : Lists()) {
        for (size_t i = list->size(); i-- > 0;) {
            const Ref<T> entity = (*list)[i];
            const Maybe<const SkillData> skill = entity->GetSkillData();
            if (roomUnloading && skill && skill->dontDestroyWhenLeavingRoom) {
                savedEntitiesWhenRoomLoading_.push_back(entity);
                continue;
            }
            // A spark that throws is logged, so that the remaining ones are still ended.
            try {
                entity->DestroySelf(roomUnloading);
            } catch (const std::exception& error) {
                GAME_ERROR("{0}", error.what());
            }
        }
    }
    // Callers further up may still be iterating these lists, so they are kept until the next tick.
    // OnEntityRemoved isn't called for their sparks.
    for (auto& [chrID, list] : entities_) gone_.push_back(std::move(list));
    entities_.clear();
}

template <class T>
void SparkManager<T>::OnEnemyDestroyed(BattleCreature* killedChr, int32_t) {
    RemoveEntities(killedChr->ID);
}

template <class T>
void SparkManager<T>::OnOwnSideCreatureDestroyed(BattleCreature* creature) {
    RemoveEntities(creature->ID);
}

template <class T>
void SparkManager<T>::OnRoomLoaded(Room*, bool, bool) {
    // The saved sparks are moved out before the loop, so callbacks find the member empty. Each
    // spark still alive passes through AddEntity again, and so gets another OnEntityAdded.
    for (const Ref<T>& entity : std::exchange(savedEntitiesWhenRoomLoading_, {}))
        if (!entity->destroyed) AddEntity(entity->GetOwnerID(), entity);
}

} // namespace battle
