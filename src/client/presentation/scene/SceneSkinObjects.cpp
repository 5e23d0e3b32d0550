/*
 * Ties objects of a room to the skin id that SceneSkinManager holds: the base class subscribes and
 * passes each id on, and the two subclasses look it up in their settings to change a material or
 * to switch their object on and off.
 */
#include "client/presentation/scene/SceneSkinObjects.h"

#include "client/presentation/PresentationTables.h"
#include "client/presentation/scene/SceneSkinManager.h"
#include "platform/render/Renderer.h"

namespace client {

void SceneSkinListener::OnCreate() {
    listening_ = SceneSkinManager::AddSkinChangedListener([this](int32_t skinID) { OnSkinChanged(skinID); });
}

// The subscription reports changes alone, so the skin that is already set is fetched here.
void SceneSkinListener::OnStart() {
    OnSkinChanged(SceneSkinManager::SkinID());
}

void SceneSkinAdjustable::OnSkinChanged(int32_t skinID) {
    const SceneSkinInfo* info = FindRecord(settings.sceneSkinInfos, &SceneSkinInfo::ID, skinID);
    const auto renderer = Owner().Get<Renderer>();
    if (!info || !renderer) return;
    if (Ref<Material> material = SceneSkinManager::LoadMaterial(info->material))
        renderer->SetMaterial(std::move(material));
}

void SceneSkinFilter::OnSkinChanged(int32_t skinID) {
    Owner().SetActive(FindRecord(settings.filterInfo, &SceneSkinFilterInfo::ID, skinID) != nullptr);
}

} // namespace client
