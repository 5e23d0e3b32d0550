// Registers the classes that the client's tables name. Each class needs one line in its .cpp file:
//
//   VIEW(HallView)              a row of data/framework/views.tsv, opened by UIID::HallView
//   CONTROLLER(ShopController)  a row of controllers.tsv
//   MODEL(ShopModel)            a row of models.tsv
//
// A class without a row doesn't compile (views) or is reported at start-up. A row without a class stops the build.
#pragma once

#include "base/Object.h"

#include <cstdint>
#include <span>
#include <string_view>

namespace framework {

class BaseModel;
class IController;
class UIBase;

struct ControllerDeclaration {
    std::string_view Name;
    std::string_view ModelType; // empty: no model
    int32_t Priority;
};

// In initialisation order.
std::span<const ControllerDeclaration> AllControllers();
std::span<const std::string_view> AllModels();

class Registry {
public:
    using MakeView = base::Ref<UIBase> (*)();
    using MakeModel = base::Ref<BaseModel> (*)();
    using GetController = IController& (*)();

    // Replaces an earlier registration; tests use this for their own views.
    static bool Add(int32_t viewID, MakeView make);
    static bool Add(std::string_view name, MakeModel make);
    static bool Add(std::string_view name, GetController get);

    // Null in a program that doesn't contain the class, such as a test of the framework.
    static MakeView FindView(int32_t viewID);
    static MakeModel FindModel(std::string_view name);
    static GetController FindController(std::string_view name);
};

} // namespace framework

#define VIEW(type) \
    [[maybe_unused]] static const bool type##_is_registered = framework::Registry::Add( \
        framework::UIID::type, +[]() -> base::Ref<framework::UIBase> { return base::Make<type>(); });
#define MODEL(type) \
    [[maybe_unused]] static const bool type##_is_registered = framework::Registry::Add( \
        #type, +[]() -> base::Ref<framework::BaseModel> { return base::Make<type>(); });
#define CONTROLLER(type) \
    [[maybe_unused]] static const bool type##_is_registered = framework::Registry::Add( \
        #type, +[]() -> framework::IController& { return type::Instance(); });
