// Registers the classes that the client's tables name. Each class needs one line in its .cpp file:
//
//   VIEW(HelpView)              a row of data/framework/views.tsv
//   VIEW(ShopView, UICMD::RefreshShop, UICMD::ScrollToShopID)      with the commands that OnCmd gets while it is open
//   CONTROLLER(ShopController)  a row of controllers.tsv
//   MODEL(ShopModel)            a row of models.tsv
//
// A class without a row, or a row without a class, stops the build.
#pragma once

#include "base/Object.h"

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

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

// A view's class, and the commands that it listens to while it is open.
struct ViewClass {
    base::Ref<UIBase> (*Make)();
    std::vector<std::string_view> Commands;
};

class Registry {
public:
    using MakeModel = base::Ref<BaseModel> (*)();
    using GetController = IController& (*)();

    // Replaces an earlier registration; tests use this for their own views.
    static bool Add(std::string_view name, ViewClass view);
    static bool Add(std::string_view name, MakeModel make);
    static bool Add(std::string_view name, GetController get);

    // Null in a program that doesn't contain the class, such as a test of the framework.
    static const ViewClass* FindView(std::string_view name);
    static MakeModel FindModel(std::string_view name);
    static GetController FindController(std::string_view name);
};

} // namespace framework

#define VIEW(type, ...) \
    [[maybe_unused]] static const bool type##_is_registered = framework::Registry::Add( \
        #type, \
        framework::ViewClass{+[]() -> base::Ref<framework::UIBase> { return base::Make<type>(); }, {__VA_ARGS__}});
#define MODEL(type) \
    [[maybe_unused]] static const bool type##_is_registered = framework::Registry::Add( \
        #type, +[]() -> base::Ref<framework::BaseModel> { return base::Make<type>(); });
#define CONTROLLER(type) \
    [[maybe_unused]] static const bool type##_is_registered = framework::Registry::Add( \
        #type, +[]() -> framework::IController& { return type::Instance(); });
