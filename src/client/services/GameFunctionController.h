// The client functions that the server can switch off at run time. All are on until the login says otherwise.
#pragma once

#include "client/Names.h"
#include "framework/mvc/BaseController.h"

#include <cstdint>
#include <set>

namespace protocol {
struct OperationCfg;
struct UpdateGlobalSettingS2C;
} // namespace protocol

namespace client {

enum class DisableType : uint8_t {
    LanguageSwitch,
    OpinionEntry, // text written by the player: renaming and chat
    SecretOrder,  // redeem codes
    ShareEntry,
};

class GameFunctionModel final : public BaseModel {
public:
    std::set<DisableType> DisableSet;

    void Reset() override { DisableSet.clear(); }
};

class GameFunctionController final : public BaseController<GameFunctionController> {
public:
    bool IsFunctionDisable(DisableType type) const { return model_->DisableSet.contains(type); }
    const std::set<DisableType>& DisabledFunctions() const { return model_->DisableSet; }

    void InitByOperationCfg(const protocol::OperationCfg& cfg);
    void RefreshByGlobalSetting(const protocol::UpdateGlobalSettingS2C& msg);
    void UpdateDisableFunction(DisableType type, bool disabled);

private:
    void OnModuleInitialize() override { model_ = GetModel<GameFunctionModel>(); }
    template <class Settings>
    void ApplySwitches(const Settings& settings);

    Ref<GameFunctionModel> model_ = Make<GameFunctionModel>();
};

} // namespace client
