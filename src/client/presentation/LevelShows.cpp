/*
 * Loads a room's skin and model, puts the model in the scene and returns the room's map.
 * RequestSceneAsset leads: it waits for LoadRoomAssets, reads the map, then calls PlaceRoom and
 * Preload. aspectRes_ holds the loaded template, while curAspect_ and gateAnimator_ refer to the
 * object made from it. UnloadSceneAsset destroys that object but keeps the template, which the
 * next LoadRoomAssets lets go.
 */
#include "client/presentation/LevelShows.h"

#include "base/EngineLog.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "battle/levels/MapData.h"
#include "battle/rundata/RGDataManager.h"
#include "client/presentation/ComplexShows.h"
#include "client/presentation/EffectEvents.h"
#include "client/presentation/GameShows.h"
#include "client/presentation/quality/GQSceneObject.h"
#include "client/presentation/scene/SceneSkinManager.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/AudioManager.h"
#include "config/records/HeroDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/RoomDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/resource/GameResConst.h"
#include "framework/resource/GameResource.h"
#include "framework/resource/ResLoaderManager.h"
#include "platform/render/Material.h"
#include "platform/scene/Shape.h"
#include "platform/scene/Template.h"
#include "platform/time/Waits.h"

namespace client {

namespace {

constexpr std::string_view OutlineMaterial = "Assets/Res/Models/Materials/Runtime/M_Boss_OutLine_00";
constexpr std::string_view FrozenMaterial = "Assets/Res/Models/Materials/Runtime/EF_Frozen_00";

// An asset of another type gives null just as a missing one does, so callers need only one check.
template <class T>
T* AssetOf(const Ref<IRes>& handle) {
    return handle ? dynamic_cast<T*>(handle->Asset()) : nullptr;
}

// Builds the JSON of one template node with a single "Shape" behaviour; PlainRoom collects such
// nodes as its children.
Json PlainShape(ShapeKind kind, uint32_t color, Vector3 position, Vector3 scale) {
    const auto vector = [](Vector3 v) { return Json::Array{Json(v.x), Json(v.y), Json(v.z)}; };
    const Json::Object shape{{"Type", "Shape"}, {"Kind", EnumName(kind)}, {"Color", color}};
    return Json::Object{
        {"Position", vector(position)}, {"Scale", vector(scale)}, {"Behaviours", Json::Array{Json(shape)}}};
}

// Shows where one can walk in a room whose model is missing.
Ref<Template> PlainRoom(const battle::MapData& map) {
    constexpr uint32_t Ground = 0x7C86A8;
    constexpr uint32_t Pit = 0x2A2F4A;
    constexpr uint32_t Block = 0xB9A6D0;
    constexpr uint32_t Gate = 0xFFD27A;
    const auto width = static_cast<float>(map.ColCount);
    const auto length = static_cast<float>(map.RowCount);
    // One cell is one unit and the room starts at the origin, so the floor's centre is half its
    // size: 10 columns and 20 rows give the centre (5, 0, 10) and the scale (10, 1, 20).
    Json::Array parts{PlainShape(ShapeKind::Floor, Ground, {width / 2, 0, length / 2}, {width, 1, length})};
    for (const battle::MapObstacle& obstacle : map.Obstacles) {
        const bool isPit = obstacle.Type == engine::MapObstacleType::Pit;
        // The half moves from a cell's corner to its middle, and the map's y becomes the scene's
        // z: cell (3, 4) is drawn at x 3.5, z 4.5.
        const float x = static_cast<float>(obstacle.Coord.x) + 0.5f;
        const float z = static_cast<float>(obstacle.Coord.y) + 0.5f;
        // Pits are flat discs at floor level. Every other obstacle type becomes a box, raised by
        // half its height.
        parts.push_back(isPit ? PlainShape(ShapeKind::Disc, Pit, {x, 0, z}, {1, 1, 1})
                              : PlainShape(ShapeKind::Box, Block, {x, 0.5f, z}, {1, 1, 1}));
    }
    const Vector3 gate{map.GateCell.x + 0.5f, 0, map.GateCell.y + 0.5f};
    parts.push_back(PlainShape(ShapeKind::Disc, Gate, gate, {2, 1, 2}));
    return Template::Parse(Json(Json::Object{{"Children", std::move(parts)}}).Write(), "PlainRoom");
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
    // Links the two coroutines: the load runs in the show's scope, and the core's task waits on
    // this source.
    const TaskSource<> loaded;
    // The lambda captures nothing. Skin, name and source are passed by value, so they live in the
    // load's own coroutine frame and don't depend on that of RequestSceneAsset.
    const auto load = [](LevelShows& show, int32_t skin, std::string name, TaskSource<> done) -> Task<> {
        try {
            co_await show.LoadRoomAssets(skin, std::move(name));
        } catch (...) {
            EngineLog::CurrentException("A room's assets can't be loaded");
        }
        // Reached after a failure too; otherwise RequestSceneAsset would wait forever. A load that
        // failed before the model arrived leaves aspectRes_ null, and PlaceRoom then builds the
        // plain room.
        done.Complete();
    };
    scope_.Run(load(*this, skinID, landform, loaded));
    co_await loaded.GetTask();

    const auto map = ResLoaderManager::Instance().LoadMapSync(landform);
    // Unlike a missing model, a missing map ends the request, before anything is placed.
    if (!map) throw FormatException("The room " + landform + " has no map.");
    self->PlaceRoom(*map);
    self->Preload();
    co_return *map;
}

Task<> LevelShows::LoadRoomAssets(int32_t skinID, std::string landform) {
    const ResLoaderManager& resources = ResLoaderManager::Instance();
    // The old template is held in a local until the new one has loaded. aspectRes_ is null
    // meanwhile, so an exception on the way can't leave the previous room's model to be placed
    // again.
    Ref<IRes> previous = std::exchange(aspectRes_, nullptr);
    co_await SceneSkinManager::LoadScene(skinID);
    const std::string path = std::string(GameResConst::RoomsPath) + landform;
    aspectRes_ = co_await resources.LoadAsync(path, std::string(GameResConst::TemplateExt));
    if (!AssetOf<Template>(aspectRes_))
        EngineLog::Warning("The resource " + path + " is missing; a plain room is shown.");
    // Skipped for the first room, which has nothing to release. The handle must be cleared before
    // ReleaseUnusedAssets, or the old template would still count as used. Two frames then pass
    // before the new skin is set.
    if (previous) {
        previous = nullptr;
        resources.ReleaseUnusedAssets();
        co_await EndOfFrame();
        co_await EndOfFrame();
    }
    SceneSkinManager::SetSceneSkin(skinID);
    // Loaded with the first room and kept until OnUninit. A handle that is still null is tried
    // again with the next room.
    if (!outlineRes_) outlineRes_ = resources.LoadSync(OutlineMaterial, "mat");
    if (!frozenRes_) frozenRes_ = resources.LoadSync(FrozenMaterial, "mat");
}

void LevelShows::PlaceRoom(const battle::MapData& map) {
    const Template* model = AssetOf<Template>(aspectRes_);
    // A null model covers a failed load, a missing file and an asset that isn't a template.
    SceneObject& room = model ? model->Instantiate() : PlainRoom(map)->Instantiate();
    room.KeepAcrossScenes();
    room.GetOrAdd<GQSceneObject>();
    curAspect_ = &room;

    // The parts of a plain room have no names, so no gate is found there. gateAnimator_ then stays
    // null, as UnloadSceneAsset left it, and OpenGate does nothing.
    if (const auto gate = room.FindChild("Terrain/" + map.GateName)) {
        gateAnimator_ = gate->GetBelow<Animator>().Get();
        // A duel has no way on, and the gate would stand between its second player's camera and hero.
        gate->SetActive(!battle::RGDataManager::Instance().ReverseCamera());
    }
    if (gateAnimator_) gateAnimator_->Play("Idle");
    SceneSkinManager::SetGroundObject(room.FindChild("Floor"));
}

void LevelShows::Preload() {
    // The flag is set before the work, so the heroes are looked up once per show and not again for
    // later rooms.
    if (std::exchange(preloaded_, true)) return;
    for (const int32_t heroID : battle::RGDataManager::Instance().GetBattleHeroIDFromAllPlayers()) {
        const auto hero = battle::ConfigData().GetHeroByID(heroID);
        if (!hero) continue;
        const auto role = battle::ConfigData().GetRoleByID(hero->RoleID);
        if (!role) continue;
        // A hero without a record, a role or a character config is skipped, and the others are
        // still cached.
        if (const auto character = battle::ConfigManager::Instance().GetCharacterConfig(role->Show))
            GameResource::Cache(PoolType::BATTLE_PLAYER_ROLE, character->modelName,
                                {GameResConst::ModelPath, GameResConst::TemplateExt});
    }
}

Task<> LevelShows::AwaitExternalReasonToBegin() {
    return RogueLikeGame::Instance().AwaitingStartGame();
}

// Can be called with no room placed. OnUninit also calls it, after dropping the resource handles.
void LevelShows::UnloadSceneAsset() {
    if (curAspect_) curAspect_->Destroy();
    gateAnimator_ = nullptr;
    if (const auto complex = GameShows::Find<ComplexShows>()) complex->CloseAllUI();
}

void LevelShows::OpenGate() {
    // Without an animated gate the sound is left out as well.
    if (!gateAnimator_) return;
    gateAnimator_->Play("Pose");
    AudioManager::Instance().PlaySound("GateOpen");
}

// Only switches the model on or off; the object and its gate stay in place for later use.
void LevelShows::ShowSceneModel(bool show) {
    if (curAspect_) curAspect_->SetActive(show);
}

} // namespace client
