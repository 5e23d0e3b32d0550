// The base of every feature's controller: its logic and its calls to the server.
//
//   class ShopController : public BaseController<ShopController> {
//       void OnModuleInitialize() override { ... }                     at start-up, with GetModel<ShopModel>()
//       void Buy(int32_t id) { ... SendCmd(UICMD::RefreshShop, id); }  reaches OnCmd of the open views that declared it
//   };
//   CONTROLLER(ShopController)                                         in its .cpp
//   ShopController::Instance().Buy(7);
#pragma once

#include "engine/core/Singleton.h"
#include "engine/core/Table.h"
#include "framework/mvc/BaseModel.h"
#include "framework/mvc/IController.h"

#include <concepts>
#include <string_view>
#include <vector>

namespace framework {

// SendCmd for callers that aren't controllers.
void SendViewCmd(std::string_view cmd, base::Ref<engine::Table> args = nullptr);
void SendViewCmd(std::string_view cmd, const std::vector<base::Value>& args);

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

    void SendCmd(std::string_view cmd, base::Ref<engine::Table> args = nullptr) { SendViewCmd(cmd, std::move(args)); }
    // The arguments get the keys "0", "1", ...; a vector of values stands for its elements.
    template <class... Args>
    void SendCmd(std::string_view cmd, Args&&... args) {
        if constexpr (requires { SendViewCmd(cmd, args...); } && (IsArgumentList<Args> && ...))
            SendViewCmd(cmd, args...);
        else
            SendViewCmd(cmd, std::vector<base::Value>{base::Value(std::forward<Args>(args))...});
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
    template <class Arg>
    static constexpr bool IsArgumentList =
        std::convertible_to<Arg, base::Ref<engine::Table>> || std::same_as<std::decay_t<Arg>, std::vector<base::Value>>;

    base::Ref<BaseModel> model_;
};

} // namespace framework
