#include "client/presentation/models/GhostShadow.h"

#include "engine/shell/GameEnvironment.h"
#include "framework/resource/PoolManager.h"
#include "platform/render/MeshRenderer.h"
#include "platform/time/Time.h"

#include <algorithm>

namespace client {

void GhostShadow::OnEnable() {
    accumulated_ = 0;
    lastPosition_ = GetTransform().Position();
}

void GhostShadow::OnUpdate() {
    const Vector3 position = GetTransform().Position();
    const bool isByTime = settings.accuType == AccuType::Time;
    accumulated_ += isByTime ? Time::Delta() : Vector3::Distance(position, lastPosition_);
    lastPosition_ = position;
    if (accumulated_ < (isByTime ? settings.interval : settings.disInterval)) return;
    accumulated_ = isByTime ? 0 : accumulated_ - settings.disInterval;
    for (const MeshRenderer* source : Owner().GetAll<MeshRenderer>())
        if (source->Owner().Tag() == "CreatureMesh" && source->IsEnabled()) MakeAfterimage(*source);
}

void GhostShadow::MakeAfterimage(const MeshRenderer& source) const {
    PoolManager& pools = PoolManager::Instance();
    const std::string& key = source.SharedMaterial().name;
    const bool isPooled = engine::GameEnvironment::Mode() == engine::GameMode::Game;
    Ref<Recyclable> entry = isPooled ? pools.Get(PoolType::BATTLE_GHOST_SHADOW, key) : nullptr;
    SceneObject& image = entry ? *entry->As<SceneObject>() : SceneObject::Create("GhostShadow");
    image.KeepAcrossScenes();
    if (isPooled && !entry) entry = pools.AddAndGet(PoolType::BATTLE_GHOST_SHADOW, key, &image);

    MeshRenderer& renderer = image.GetOrAdd<MeshRenderer>();
    renderer.SetMesh(source.BakePose());
    renderer.GetMaterial().shader = Shader::AfterImage;
    renderer.GetMaterial().SetFloat("_transp", 1);
    image.SetLayer(Owner().Layer());
    image.GetTransform().SetPosition(source.GetTransform().Position());
    image.GetTransform().SetRotation(source.GetTransform().Rotation());

    DestoryObjectWaitSecond& life = image.GetOrAdd<DestoryObjectWaitSecond>();
    life.settings.duration = settings.lastTime;
    life.recycleable = entry;
}

void DestoryObjectWaitSecond::OnUpdate() {
    constexpr float SolidShare = 0.15f;
    timer_ += Time::Delta();
    if (timer_ >= settings.duration) {
        if (recycleable) return PoolManager::Instance().Return(recycleable.Get());
        return Owner().Destroy();
    }
    const float faded = (timer_ / settings.duration - SolidShare) / (1 - SolidShare);
    const auto renderer = Owner().Get<Renderer>();
    if (renderer && faded > 0) renderer->GetMaterial().SetFloat("_transp", 1 - faded * faded * (3 - 2 * faded));
}

} // namespace client
