#include "client/services/GameFunctionController.h"

#include "client/services/NamedSteps.h"
#include "client/services/ServiceEvents.h"
#include "network/PushMessageHandlers.h"
#include "protocol/Push.h"
#include "protocol/Request.h"

namespace client {

MODEL(GameFunctionModel)
CONTROLLER(GameFunctionController)

NAMED_STEP_WITH(GameFunctionController, InitByOperationCfg, protocol::InitGameGlobalDataS2C) {
    GameFunctionController::Instance().InitByOperationCfg(data.OpCfg.OrEmpty());
}
PUSH_STEP(GameFunctionController, RefreshByGlobalSetting, UpdateGlobalSetting)

template <class Settings>
void GameFunctionController::ApplySwitches(const Settings& settings) {
    UpdateDisableFunction(DisableType::LanguageSwitch, settings.DisableLanguageSwitch);
    UpdateDisableFunction(DisableType::OpinionEntry, settings.DisableOpinionEntry);
    UpdateDisableFunction(DisableType::SecretOrder, settings.DisableSecretOrder);
    UpdateDisableFunction(DisableType::ShareEntry, settings.DisableShareEntry);
}

void GameFunctionController::InitByOperationCfg(const protocol::OperationCfg& cfg) {
    ApplySwitches(cfg);
}

void GameFunctionController::RefreshByGlobalSetting(const protocol::UpdateGlobalSettingS2C& msg) {
    ApplySwitches(msg);
    RunSteps({"CharacterController.SetRechargePlatformData",
              "ExposurePositionActivityController.RefreshExposurePositionActivityData"},
             msg);
    SendCmd(UICMD::OnGameFunctionStateChange);
}

void GameFunctionController::UpdateDisableFunction(DisableType type, bool disabled) {
    if (disabled)
        model_->DisableSet.insert(type);
    else
        model_->DisableSet.erase(type);
}

} // namespace client
