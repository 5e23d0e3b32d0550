#include "client/presentation/LevelShows.h"

#include "base/EngineLog.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "battle/levels/MapData.h"
#include "battle/rundata/RGDataManager.h"
#include "client/presentation/ComplexShows.h"
#include "client/presentation/GameShows.h"
#include "client/presentation/quality/GQSceneObject.h"
#include "client/presentation/scene/SceneSkinManager.h"
#include "client/run/RogueLikeGame.h"
#include "config/records/HeroDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/RoomDefine.h"
#include "framework/event/EventDef.h"
#include "framework/event/EventDispatcher.h"
#include "framework/resource/GameResConst.h"
#include "framework/resource/GameResource.h"
#include "framework/resource/ResLoaderManager.h"
#include "platform/render/Material.h"
#include "platform/scene/Template.h"
#include "platform/time/Waits.h"

namespace client {

namespace {

constexpr std::string_view OutlineMaterial = "Assets/Res/Models/Materials/Runtime/M_Boss_OutLine_00";
constexpr std::string_view FrozenMaterial = "Assets/Res/Models/Materials/Runtime/EF_Frozen_00";

template <class T>
T* AssetOf(const Ref<IRes>& handle) {
    return handle ? dynamic_cast<T*>(handle->Asset()) : nullptr;
}

} // namespace

void LevelShows::OnInit() {
    scope_.Add(EventDispatcher::Listen(EventDef::ShowSceneModel, Bind<&LevelShows::ShowSceneModel>(this)));
}

void LevelShows::OnUninit() {
    outlineRes_ = frozenRes_ = aspectRes_ = nullptr;
    UnloadSceneAsset();
    SceneSkinManager::UnloadLoadedScene(); // also when the run ends without a settlement
}

Material* LevelShows::SharedOutlineMat() const {
    return AssetOf<Material>(outlineRes_);
}

Material* LevelShows::SharedFrozenMat() const {
    return AssetOf<Material>(frozenRes_);
}

Task<battle::MapData> LevelShows::RequestSceneAsset(int32_t skinID, const config::RoomDefine* roomData) {
    const std::string landform(roomData->Landform);
    // The core's task may outlive the run, so the loading belongs to this show's scope.
    const WeakRef<LevelShows> self = this;
    const TaskSource<> loaded;
    const auto load = [](LevelShows& show, int32_t skin, std::string name, TaskSource<> done) -> Task<> {
        try {
            co_await show.LoadRoomAssets(skin, std::move(name));
        } catch (...) {
            EngineLog::CurrentException("A room's assets can't be loaded");
        }
        done.Complete();
    };
    scope_.Run(load(*this, skinID, landform, loaded));
    co_await loaded.GetTask();

    const auto map = ResLoaderManager::Instance().LoadMapSync(landform);
    if (!map) throw FormatException("The room " + landform + " has no map.");
    self->PlaceRoom(*map);
    self->Preload();
    co_return *map;
}

Task<> LevelShows::LoadRoomAssets(int32_t skinID, std::string landform) {
    const ResLoaderManager& resources = ResLoaderManager::Instance();
    Ref<IRes> previous = std::exchange(aspectRes_, nullptr);
    co_await SceneSkinManager::LoadScene(skinID);
    const std::string path = std::string(GameResConst::RoomsPath) + landform;
    aspectRes_ = co_await resources.LoadAsync(path, std::string(GameResConst::TemplateExt));
    if (!AssetOf<Template>(aspectRes_)) EngineLog::Warning("The resource " + path + " is missing.");
    if (previous) {
        previous = nullptr;
        resources.ReleaseUnusedAssets();
        co_await EndOfFrame();
        co_await EndOfFrame();
    }
    SceneSkinManager::SetSceneSkin(skinID);
    if (!outlineRes_) outlineRes_ = resources.LoadSync(OutlineMaterial, "mat");
    if (!frozenRes_) frozenRes_ = resources.LoadSync(FrozenMaterial, "mat");
}

void LevelShows::PlaceRoom(const battle::MapData& map) {
    const Template* model = AssetOf<Template>(aspectRes_);
    if (!model) return;
    SceneObject& room = model->Instantiate();
    room.KeepAcrossScenes();
    room.GetOrAdd<GQSceneObject>();
    curAspect_ = &room;

    if (const auto gate = room.FindChild("Terrain/" + map.GateName)) gateAnimator_ = gate->GetBelow<Animator>().Get();
    if (gateAnimator_) gateAnimator_->Play("Idle");
    SceneSkinManager::SetGroundObject(room.FindChild("Floor"));
}

void LevelShows::Preload() {
    if (std::exchange(preloaded_, true)) return;
    for (const int32_t heroID : battle::RGDataManager::Instance().GetBattleHeroIDFromAllPlayers()) {
        const auto hero = battle::ConfigData().GetHeroByID(heroID);
        if (!hero) continue;
        const auto role = battle::ConfigData().GetRoleByID(hero->RoleID);
        if (!role) continue;
        if (const auto character = battle::ConfigManager::Instance().GetCharacterConfig(role->Show))
            GameResource::Cache(PoolType::BATTLE_PLAYER_ROLE, character->modelName,
                                {GameResConst::ModelPath, GameResConst::TemplateExt});
    }
}

Task<> LevelShows::AwaitExternalReasonToBegin() {
    return RogueLikeGame::Instance().AwaitingStartGame();
}

void LevelShows::UnloadSceneAsset() {
    if (curAspect_) curAspect_->Destroy();
    gateAnimator_ = nullptr;
    if (const auto complex = GameShows::Find<ComplexShows>()) complex->CloseAllUI();
}

void LevelShows::OpenGate() {
    if (gateAnimator_) gateAnimator_->Play("Pose");
}

void LevelShows::ShowSceneModel(bool show) {
    if (curAspect_) curAspect_->SetActive(show);
}

} // namespace client
