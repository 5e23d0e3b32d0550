/*
 * Creates the models, finds them by class name and resets them together.
 */
#include "framework/mvc/ModelManager.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "platform/loop/Loop.h"

namespace framework {

void ModelManager::RegisterAll() {
    // A listed name without a factory is skipped.
    for (const std::string_view name : AllModels())
        if (const auto make = Registry::FindModel(name)) Register(name, make());
}

void ModelManager::AddModel(base::Ref<BaseModel> model) {
    const BaseModel& added = *model;
    // Takes the name of the object's actual class, not of BaseModel, and does so before the
    // reference is moved into the map.
    const std::string& type = base::TypeName(typeid(added));
    // The model registered first stays in place.
    if (!models_.TryAdd(type, std::move(model))) GAME_WARNING("key error");
}

BaseModel* ModelManager::GetBaseModel(std::string_view type) const {
    const base::Ref<BaseModel>* found = models_.Find(std::string(type));
    if (found) return found->Get();
    base::EngineLog::Error(base::Format("{0}未注册", type));
    return nullptr;
}

void ModelManager::ResetAllModels() {
    // Each reset has its own fence, so a model that fails doesn't keep the later ones from being
    // reset.
    for (const auto& [type, model] : models_) platform::Loop::Fence(type, [&model = model] { model->Reset(); });
}

} // namespace framework
