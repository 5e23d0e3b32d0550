// The base of every feature's controller: its logic and its calls to the server.
//
//   class ShopController : public BaseController<ShopController> {
//       void OnModuleInitialize() override { ... }                     at start-up, with GetModel<ShopModel>()
//       void Buy(int32_t id) { ... SendCmd(UICMD::RefreshShop, id); }  reaches OnCmd of the open views that list it
//   };
//   CONTROLLER(ShopController)                                         in its .cpp
//   ShopController::Instance().Buy(7);
#pragma once

#include "engine/core/Singleton.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/BaseModel.h"
#include "framework/mvc/IController.h"
#include "framework/mvc/ViewCmd.h"

#include <tuple>
#include <utility>
#include <vector>

namespace framework {

namespace detail {
void SendViewCmd(const ViewCmdEvent& cmd, std::vector<base::Value> args);
} // namespace detail

// SendCmd for callers that aren't controllers. The last arguments may be left out; views then get their defaults. One
// of another type doesn't compile.
template <class... Types, class... Given>
void SendViewCmd(const Command<Types...>& cmd, Given&&... args) {
    static_assert(sizeof...(Given) <= sizeof...(Types), "the command has fewer arguments");
    [&]<size_t... Index>(std::index_sequence<Index...>) {
        static_assert((detail::Fits<Given, std::tuple_element_t<Index, std::tuple<Types...>>> && ...),
                      "an argument has another type than the command's");
        detail::SendViewCmd(cmd, {base::Value(static_cast<std::tuple_element_t<Index, std::tuple<Types...>>>(
                                     std::forward<Given>(args)))...});
    }
    (std::index_sequence_for<Given...>());
}

template <class T>
class BaseController : public base::Object, public engine::Singleton<T, engine::InClient>, public IController {
public:
    void InitWithModel(BaseModel* model) final {
        model_ = model;
        OnModuleInitialize();
    }
    void OnModuleInitialize() override {}
    void OnModuleUninitialize() override {}
    // Called once the player's data is loaded.
    void OnPrepareData() override {}

    template <class... Types, class... Given>
    void SendCmd(const Command<Types...>& cmd, Given&&... args) {
        SendViewCmd(cmd, std::forward<Given>(args)...);
    }

protected:
    // Returns the model named in the controller's table row, or null. Throws if it is of another class.
    template <class U>
    U* GetModel() const {
        BaseModel* const own = model_;
        U* model = dynamic_cast<U*>(own);
        if (own && !model)
            throw base::InvalidCastException(base::TypeName(typeid(*own)) + " is no " +
                                             std::string(base::TypeName<U>()));
        return model;
    }

private:
    base::Ref<BaseModel> model_;
};

} // namespace framework
