/*
 * Finds the nodes of a model by configured names and hangs accessory models on them. A row of the
 * skeleton table gives either a plain node or, if it names a resource, an accessory with its node
 * and offset. Nodes and accessories are cached by name, and GetAccessory loads on first use, so it
 * may return a model that isn't ready yet. The frozen and rendering switches are remembered here
 * and applied to accessories as they finish loading through GetAccessory.
 */
#include "client/presentation/models/CharacterSkeleton.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/presentation/models/ModelCompsHolder.h"
#include "client/presentation/quality/GQModel.h"
#include "config/records/SkeletonDefine.h"
#include "framework/common/CommonTools.h"
#include "framework/resource/GameResConst.h"
#include "framework/resource/ResLoaderManager.h"

#include <algorithm>

namespace client {

namespace {

// Fills up a short list: a scale of just {2} becomes (2, 1, 1) when the missing value is 1.
Vector3 VectorOfList(config::List<float> list, float missing) {
    return {list.Get(0, missing), list.Get(1, missing), list.Get(2, missing)};
}

} // namespace

CharacterSkeleton::CharacterSkeleton(SceneObject& root, std::string skeletonName)
    : root_(&root), skeletonName_(std::move(skeletonName)) {}

CharacterSkeleton::~CharacterSkeleton() = default;

SceneObject* CharacterSkeleton::GetNodeTransform(std::string_view nodeName) {
    if (const auto known = bones_.find(nodeName); known != bones_.end()) return known->second.Get();
    if (!root_) return nullptr;
    const auto row = battle::ConfigData().GetSkeleton1(skeletonName_, nodeName);
    SceneObject* bone = row ? root_->FindChild(row->Hierarchy).Get() : nullptr;
    if (!row) {
        GAME_WARNING("{0}不存在节点配置:{1}", root_->Name(), nodeName);
    } else if (!bone) {
        GAME_WARNING("{0}获取骨骼失败 node:{1} hierarchy", root_->Name(), nodeName, std::string_view(row->Hierarchy));
    }
    // A miss is stored as null as well. The warning then appears once for a name, but a node that
    // is added later under that name won't be found.
    bones_.emplace(nodeName, bone);
    return bone;
}

// Null for a plain node too.
const config::SkeletonDefine* CharacterSkeleton::FindAccessoryRow(std::string_view accesName) const {
    if (!root_) return nullptr;
    const auto row = battle::ConfigData().GetSkeleton1(skeletonName_, accesName);
    if (!row) GAME_WARNING("{0}不存在挂件配置:{1}", root_->Name(), accesName);
    return row && !row->Res.empty() ? row.Get() : nullptr;
}

ModelResource* CharacterSkeleton::GetAccessory(std::string_view accesName) {
    if (const auto made = accessories_.find(accesName); made != accessories_.end()) return made->second;
    const config::SkeletonDefine* row = FindAccessoryRow(accesName);
    if (!row) return nullptr;
    const Ref<ModelResource> accessory = Make<ModelResource>();
    // Stored before loading starts, so a second request during the load gets the same accessory
    // and doesn't start another.
    accessories_.emplace(accesName, accessory);
    accessory->Load(PoolType::BATTLE_ARTICLE, row->Res, false, Bind(this, [this, row](GameResource& loaded) {
                        auto& model = static_cast<ModelResource&>(loaded);
                        if (model.State() == ResourceState::Error)
                            GAME_WARNING("挂件{0}加载失败.", std::string_view(row->Node));
                        // After an error there may be no object to mount; the accessory still
                        // stays in the map.
                        if (!model.Object()) return;
                        Mount(model, *row);
                        if (model.Object()) model.Object()->GetOrAdd<GQModel>();
                        // ApplyLook skips accessories without an object, so switches that were
                        // flipped during the load take effect here.
                        ApplyLook(model, frozenEnabled_, renderingEnabled_);
                    }));
    return accessory;
}

void CharacterSkeleton::Mount(ModelResource& accessory, const config::SkeletonDefine& row) {
    if (!root_) return;
    SceneObject* node = GetNodeTransform(row.Node);
    accessory.SetPosition(VectorOfList(row.Position, 0));
    accessory.SetRotation(Quaternion::Euler(VectorOfList(row.Angle, 0)));
    accessory.SetLocalScale(VectorOfList(row.Scale, 1));
    // If the configured node isn't found, the accessory hangs on the root instead of being lost.
    accessory.SetParent(node ? node : root_.Get());
    accessory.SetLayer(root_->Layer());
}

// The name is taken by value because the coroutine still uses it after it has been suspended, when
// the caller's string may be gone.
Task<> CharacterSkeleton::LoadAccessory(int32_t weaponID, std::string accesName) {
    constexpr int MostAttempts = 3;
    // Keeps the skeleton alive across the waits below.
    const Ref<CharacterSkeleton> self = this;
    if (const auto made = accessories_.find(accesName); made != accessories_.end()) {
        // Disable may erase the map entry during the wait, so a reference of its own keeps the
        // accessory alive.
        const Ref<ModelResource> accessory = made->second;
        co_await accessory->Loaded();
        co_return;
    }
    const config::SkeletonDefine* row = FindAccessoryRow(accesName);
    if (!row) co_return;
    const std::string name = std::string(row->Res) + "_UI";
    for (int attempt = 1; attempt <= MostAttempts; attempt++) {
        if (attempt > 1) GAME_LOG_T("ModelLoad", "重新加载一次");
        const Ref<ModelResource> accessory = Make<UIModelResource>();
        // Entered anew on each attempt, since a failed one is erased below.
        accessories_[accesName] = accessory;
        accessory->Load(PoolType::BATTLE_ARTICLE, name, false);
        co_await accessory->Loaded();
        if (accessory->Object()) Mount(*accessory, *row);
        if (accessory->State() != ResourceState::Error) co_return; // loaded, or disabled meanwhile

        // A failed accessory must not stay cached, or later calls would take it for a loaded one.
        accessories_.erase(accesName);
        GAME_WARNING("ModelLoad 加载武器挂件失败，state={0},weaponID={1}", accessory->State(), weaponID);
        // Another attempt makes sense only if the template exists; if it doesn't, the remaining
        // ones are given up.
        if (!ResLoaderManager::Instance().Exist(std::string(GameResConst::UIModelPath) + name,
                                                GameResConst::TemplateExt)) {
            GAME_ERROR("角色附加的武器模型不存在,名称为:{0}", name);
            co_return;
        }
    }
}

void CharacterSkeleton::EnableAccessory(std::string_view name, bool enabled) {
    // Asking for the accessory loads it if needed, so even a call with false starts a load, with
    // the model hidden.
    if (ModelResource* accessory = GetAccessory(name)) return accessory->SetVisible(enabled);
    SceneObject* node = GetNodeTransform(name);
    if (!node) return;
    // emplace keeps the first value. A node that was active and is switched off and on again is
    // still recorded as active, the state that RestoreNodes returns to.
    switchedNodes_.emplace(name, node->IsActiveSelf());
    node->SetActive(enabled);
}

void CharacterSkeleton::PlayAccessoryAnim(std::string_view name, std::string_view animName) {
    if (ModelResource* accessory = GetAccessory(name)) accessory->AnimPlayAction(animName, 1, 0);
}

// True for an empty list.
bool CharacterSkeleton::HasAcces(std::span<const std::string> names) const {
    return std::ranges::all_of(names, [this](const std::string& name) { return HasAcces(name); });
}

void CharacterSkeleton::Disable(std::string_view accesName) {
    const auto found = accessories_.find(accesName);
    if (found == accessories_.end()) return;
    const Ref<ModelResource> accessory = found->second;
    // The entry goes first, while the local reference keeps the accessory alive until it is
    // unloaded.
    accessories_.erase(found);
    // Resets the look before unloading, so that a pooled object doesn't carry the frozen or hidden
    // state to its next user.
    ApplyLook(*accessory, false, true);
    accessory->Unload();
}

// Passes a copy of the name, because Disable erases the entry that the key belongs to.
void CharacterSkeleton::DisableAll() {
    while (!accessories_.empty()) Disable(std::string(accessories_.begin()->first));
}

void CharacterSkeleton::RestoreNodes() {
    // Taking the map leaves it empty, so a second call does nothing and the next switch records a
    // fresh state.
    for (const auto& [name, wasActive] : std::exchange(switchedNodes_, {}))
        if (SceneObject* node = GetNodeTransform(name)) node->SetActive(wasActive);
}

void CharacterSkeleton::EnableFrozen(bool enabled) {
    // Returns if the state is unchanged, which spares a pass over all the renderers.
    if (std::exchange(frozenEnabled_, enabled) == enabled) return;
    for (const auto& [name, accessory] : accessories_) ApplyLook(*accessory, frozenEnabled_, renderingEnabled_);
}

void CharacterSkeleton::EnableRendering(bool enabled) {
    if (std::exchange(renderingEnabled_, enabled) == enabled) return;
    for (const auto& [name, accessory] : accessories_) ApplyLook(*accessory, frozenEnabled_, renderingEnabled_);
}

void CharacterSkeleton::ApplyLook(const ModelResource& accessory, bool isFrozen, bool isRendered) const {
    if (!accessory.Object()) return;
    ModelCompsHolder& holder = accessory.Object()->GetOrAdd<ModelCompsHolder>();
    for (RendererAttribute& renderer : holder.Renderers()) renderer.SetFrozen(isFrozen);
    holder.EnableRendering(isRendered);
}

} // namespace client
