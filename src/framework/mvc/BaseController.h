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

namespace framework {

// What BaseController::SendCmd does, for those who are none.
void SendViewCmd(std::string_view cmd, base::Ref<engine::Table> args = nullptr);

template <class T>
class BaseController : public base::Object, public engine::Singleton<T, engine::InClient>, public IController {
public:
    void InitWithModel(BaseModel* model) final {
        model_ = model;
        OnModuleInitialize();
    }
    void OnModuleInitialize() override {}
    void OnModuleUninitialize() override {}
    // The player's data is there.
    void OnPrepareData() override {}

    void SendCmd(std::string_view cmd, base::Ref<engine::Table> args = nullptr) { SendViewCmd(cmd, std::move(args)); }
    template <class... Args>
    requires(sizeof...(Args) > 1 || !(std::convertible_to<Args, base::Ref<engine::Table>> &&
                                      ...)) void SendCmd(std::string_view cmd, Args&&... args) {
        auto table = base::Make<engine::Table>();
        for (const base::Value& value : std::initializer_list<base::Value>{base::Value(std::forward<Args>(args))...})
            table->Set(std::to_string(table->Count()), value);
        SendViewCmd(cmd, std::move(table));
    }

protected:
    // The model that the controller's row names, or null. Another class throws.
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
