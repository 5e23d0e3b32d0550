// Puts each room of a run on screen, and hands its map to the core.
#pragma once

#include "battle/shell/ILevelShows.h"
#include "client/presentation/GameShowsBase.h"
#include "framework/resource/IRes.h"
#include "platform/scene/Animator.h"

namespace platform {
class Material;
}

namespace client {

class LevelShows final : public GameShowsBase, public battle::ILevelShows {
public:
    // Fails if the room has no map. A room without a model gets a plain one, made from its map.
    Task<battle::MapData> RequestSceneAsset(int32_t skinID, const config::RoomDefine* roomData) override;
    Task<> AwaitExternalReasonToBegin() override;
    void UnloadSceneAsset() override;
    void OpenGate() override;

    // Shared by all character models. Null until the first room is loaded.
    Material* SharedOutlineMat() const;
    Material* SharedFrozenMat() const;

    void OnInit() override;
    void OnUninit() override;

private:
    Task<> LoadRoomAssets(int32_t skinID, std::string landform);
    void PlaceRoom(const battle::MapData& map);
    void Preload();
    void ShowSceneModel(bool show);

    WeakRef<SceneObject> curAspect_; // the room's model
    WeakRef<Animator> gateAnimator_;
    Ref<IRes> aspectRes_;
    Ref<IRes> outlineRes_;
    Ref<IRes> frozenRes_;
    bool preloaded_ = false;
};

} // namespace client
