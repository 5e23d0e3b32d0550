/*
 * Keeps the groups of drops in the current room and decides when they gather. OnCreateDrop builds
 * a group, which then gathers after its own delay or on GatherAllDroped. A group leaves the list
 * when it raises DestroyDrop, or with all others on the player's death, on RoomLoaded and at the
 * end. Two flags, reset by RoomLoaded, steer drops that come late.
 */
#include "client/presentation/drops/DropShows.h"

#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/presentation/PlayerLifeEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/presentation/drops/DropEvents.h"
#include "client/presentation/drops/DropItem.h"
#include "framework/event/EventDispatcher.h"
#include "platform/time/Waits.h"

namespace client {

using config::GoodsType;

namespace {

// Null while there is no player; callers must expect that.
engine::ITransformInfo* OwnPlayerTransform() {
    const auto player = battle::GameCoreFacade::Creature.GetPlayerCreatureInfo();
    return player ? player->TransformInfo() : nullptr;
}

} // namespace

void DropShows::OnInit() {
    scope_.Add(EventDispatcher::Listen(EventDef::CreateDrop, Bind<&DropShows::OnCreateDrop>(this)));
    scope_.Add(EventDispatcher::Listen(EventDef::DestroyDrop, Bind<&DropShows::OnDestroyDrop>(this)));
    scope_.Add(EventDispatcher::Listen(EventDef::GatherAllDroped, Bind<&DropShows::OnGatherAllDroped>(this)));
    scope_.Add(EventDispatcher::Listen(EventDef::PlayerDieEvent, [this](battle::IPlayerCreatureInfo*) {
        // Drops that still arrive after the death are refused until the next room is loaded.
        playerDied_ = true;
        DestroyAll();
    }));
    // Changes only the name tags. The flying, and the flag roomCleaned_, wait for GatherAllDroped.
    scope_.Add(EventDispatcher::Listen(EventDef::RoomCleaned,
                                       [this](battle::IRoomInfo*, bool, config::RoomClearEvent, int32_t) {
                                           for (const Group& group : groups_)
                                               if (group.object) group.object->OnRoomClean();
                                       }));
    scope_.Add(EventDispatcher::Listen(EventDef::RoomLoaded, [this](battle::IRoomInfo*, bool, bool) {
        roomCleaned_ = playerDied_ = false;
        DestroyAll();
    }));
}

void DropShows::OnCreateDrop(GoodsType type, CreateDropDesc desc) {
    if (playerDied_ || (type != GoodsType::Token && type != GoodsType::Equip && type != GoodsType::Fodder)) return;
    SceneObject& object = SceneObject::Create("CoinGroup");
    object.KeepAcrossScenes();
    DropObject& group =
        type == GoodsType::Token ? static_cast<DropObject&>(object.Add<DropCoin>()) : object.Add<DropItem>();
    group.Create(desc, OwnPlayerTransform());

    // The exact comparison is fine, because UntilGathered is a marker that is copied and not
    // computed.
    const bool waitsForRoom = desc.gatherDelay == CreateDropDesc::UntilGathered;
    groups_.push_back({&group, waitsForRoom});
    if (!waitsForRoom) scope_.Run(DelayGather(desc.gatherDelay, &group, desc.onGathered));
    // The call for all groups has already passed, so a late one gathers right away. For a delayed
    // group Gather then runs again after its delay, which only renews target and speeds.
    if (roomCleaned_) group.Gather(OwnPlayerTransform());
}

// The parameters are taken by value, since the coroutine outlives the caller's description. The
// group is held weakly, as it may be destroyed during the wait.
Task<> DropShows::DelayGather(float delay, WeakRef<DropObject> group, Action callback) {
    co_await Seconds(delay);
    // The player is looked up after the wait, not before. Without player or group the gathering is
    // skipped, but the callback still runs.
    if (engine::ITransformInfo* player = OwnPlayerTransform(); player && group) group->Gather(player);
    co_await Seconds(0.3f);
    if (callback) callback();
}

void DropShows::OnGatherAllDroped(engine::ITransformInfo* target, bool) {
    roomCleaned_ = true;
    for (const Group& group : groups_)
        if (group.object && group.waitsForRoom) group.object->Gather(target);
}

void DropShows::OnDestroyDrop(DropObject* group) {
    // Removed from the list before it is destroyed. The call comes from the group's own update.
    std::erase_if(groups_, [group](const Group& one) { return one.object == group; });
    group->DestroyGroup();
}

void DropShows::DestroyAll() {
    // The list is emptied first, so the loop runs over a copy that nothing else can change.
    for (const Group& group : std::exchange(groups_, {}))
        if (group.object) group.object->DestroyGroup();
}

} // namespace client
