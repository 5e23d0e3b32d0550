// The client's controllers, in initialisation order: ascending priority, then registration order. A failing controller
// is logged, and the others still run.
#pragma once

#include "engine/containers/PriorityQueue.h"
#include "engine/core/Singleton.h"
#include "framework/mvc/IController.h"
#include "framework/mvc/Registry.h"

#include <cstdint>
#include <string_view>

namespace framework {

class ControllerManager final : public engine::Singleton<ControllerManager, engine::InClient> {
public:
    // `modelType` names the class of its model; empty for none.
    void RegisterController(IController& ct, int32_t priority, std::string_view modelType = {});
    // Registers every controller of data/framework/controllers.tsv.
    void RegisterAll();

    void InitAllControllers();
    void PrepareAllControllersData();
    // Also unregisters them.
    void UninitAllControllers();

private:
    struct ControllerNode {
        int32_t Priority = 0;
        IController* Controller = nullptr;
        base::Ref<BaseModel> Model;

        int CompareTo(const ControllerNode& other) const {
            return Priority < other.Priority ? 1 : Priority > other.Priority ? -1 : 0;
        }
    };
    template <class Step>
    void Each(Step step);

    engine::PriorityQueue<ControllerNode> controllers_;
};

} // namespace framework
