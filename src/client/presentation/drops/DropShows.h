// Shows the coins and items that creatures drop.
#pragma once

#include "client/presentation/GameShowsBase.h"
#include "client/presentation/drops/DropObject.h"

namespace client {

class DropShows final : public GameShowsBase {
public:
    void OnInit() override;
    void OnUninit() override { DestroyAll(); }

private:
    struct Group {
        WeakRef<DropObject> object;
        bool waitsForRoom; // the others gather after their own delay
    };

    void OnCreateDrop(config::GoodsType type, CreateDropDesc desc);
    void OnDestroyDrop(DropObject* group);
    void OnGatherAllDroped(engine::ITransformInfo* target, bool reachGate);
    static Task<> DelayGather(float delay, WeakRef<DropObject> group, Action callback);
    void DestroyAll();

    std::vector<Group> groups_;
    bool roomCleaned_ = false;
    bool playerDied_ = false;
};

} // namespace client
