/*
 * Pairs controllers with their models and runs them through initialisation, data preparation and
 * shutdown. Models must be registered before controllers, which look them up on registration.
 */
#include "framework/mvc/ControllerManager.h"

#include "framework/mvc/ModelManager.h"
#include "platform/loop/Loop.h"

namespace framework {

void ControllerManager::RegisterController(IController& ct, int32_t priority, std::string_view modelType) {
    // A named model that isn't registered is logged by GetBaseModel, and the controller gets null.
    BaseModel* model = modelType.empty() ? nullptr : ModelManager::Instance().GetBaseModel(modelType);
    controllers_.Add({priority, &ct, model});
}

void ControllerManager::RegisterAll() {
    // A declaration whose name has no registered controller is skipped.
    for (const ControllerDeclaration& one : AllControllers())
        if (const auto get = Registry::FindController(one.Name)) RegisterController(get(), one.Priority, one.ModelType);
}

template <class Step>
void ControllerManager::Each(Step step) {
    // Iterates over a copy, so a step may register controllers without disturbing the loop; those
    // are not visited in this round.
    const auto controllers = controllers_;
    for (const ControllerNode& node : controllers)
        platform::Loop::Fence(base::TypeName(typeid(*node.Controller)), [&] { step(node); });
}

void ControllerManager::InitAllControllers() {
    Each([](const ControllerNode& node) { node.Controller->InitWithModel(node.Model); });
}
void ControllerManager::PrepareAllControllersData() {
    Each([](const ControllerNode& node) { node.Controller->OnPrepareData(); });
}
void ControllerManager::UninitAllControllers() {
    // Runs in the same ascending order as initialisation, not in reverse.
    Each([](const ControllerNode& node) { node.Controller->OnModuleUninitialize(); });
    controllers_.Clear();
}

} // namespace framework
