/*
 * Registers the client's pools with the PoolManager and defines how pooled UI elements are
 * handled. Each pool gets one of two shared behaviours, for scene objects or for UI elements. A UI
 * element is detached and hidden when it returns, made visible when it is reused, and disposed of
 * when the pool releases it.
 */
#include "client/utility/ObjectPoolInitializer.h"

#include "base/EngineLog.h"
#include "framework/resource/PoolManager.h"
#include "platform/ui/Component.h"
#include "platform/ui/Package.h"

namespace client {

using namespace framework;
using ui::Element;

void ObjectPoolInitializer::Init() {
    // The pools keep plain pointers to the behaviours; the UI one is a function-local static, so
    // it stays valid until the program ends.
    IRecyclableBehavior* const scene = &SceneObjectRecyclableBehavior::Instance();
    IRecyclableBehavior* const fgui = &FGUIObjectRecyclableBehavior::Instance();
    const struct {
        int32_t type;
        PoolSettings settings;
    } pools[] = {
        {PoolType::BATTLE_ROLE, {40, scene, false}},
        {PoolType::BATTLE_PLAYER_ROLE, {10, scene, false}},
        {PoolType::BATTLE_SHOPKEEPER_ROLE, {10, scene, false}},
        {PoolType::BATTLE_EFFECT, {300, scene, false}},
        {PoolType::BATTLE_ARTICLE, {80, scene, true}},
        {PoolType::BATTLE_SKILL_SPARK, {300, scene, false}},
        {PoolType::BATTLE_BUFF_SPARK, {50, scene, false}},
        {PoolType::BATTLE_GHOST_SHADOW, {20, scene, true}},
        {PoolType::SMOOTH_POINT, {20, scene, false}},
        {PoolType::HALL_MODEL, {40, scene, false}},
        {PoolType::HALL_EFFECT, {32, scene, true}},
        {PoolType::HALL_WEAPON, {10, scene, true}},
        {PoolType::FGUI_FIGURE, {80, fgui, true}},
        {PoolType::FGUI_FIGURE_S, {30, fgui, true}},
        {PoolType::FGUI_ICON, {100, fgui, true}},
        {PoolType::FGUI_FLY_EFFECT, {80, fgui, true}},
        {PoolType::FGUI_BOSSBAR_ANIMATION, {100, fgui, true}},
    };
    for (const auto& [type, settings] : pools) PoolManager::Instance().InitPool(type, settings);
}

FGUIObjectRecyclableBehavior& FGUIObjectRecyclableBehavior::Instance() {
    static FGUIObjectRecyclableBehavior instance;
    return instance;
}

base::Ref<base::Object> FGUIObjectRecyclableBehavior::OnClone(Recyclable& entry) {
    const Element* element = entry.As<Element>();
    if (!element) {
        base::EngineLog::Error("Clone对象为空");
        return nullptr;
    }
    // Builds a fresh element from the same resource instead of copying the entry, so changes made
    // to the entry at run time are not carried over.
    return ui::Package::CreateFromUrl(element->ResourceUrl());
}

void FGUIObjectRecyclableBehavior::OnReusing(Recyclable& entry) {
    // Only the visibility is restored. OnReturning also took the element from its parent, so
    // whoever reuses it has to add it to one again.
    if (Element* element = entry.As<Element>()) element->SetVisible(true);
}

void FGUIObjectRecyclableBehavior::OnReturning(Recyclable& entry) {
    Element* element = entry.As<Element>();
    if (!element) return;
    element->RemoveFromParent();
    element->SetVisible(false);
}

void FGUIObjectRecyclableBehavior::OnReleasing(Recyclable& entry) {
    if (Element* element = entry.As<Element>()) element->Dispose();
}

bool FGUIObjectRecyclableBehavior::IsWhole(const Recyclable& entry) const {
    const Element* element = entry.As<Element>();
    // An element that was disposed of elsewhere does not count as whole, nor does an entry that is
    // no UI element.
    return element && !element->IsDisposed();
}

} // namespace client
