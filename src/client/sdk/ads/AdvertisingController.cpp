/*
 * Keeps the server's choice between SDK adverts and the game's own videos, and reads two advert
 * limits from the global config. The initial game data and a later push both write the same flag
 * in the model, so the latest message wins. RewardedAdFlow reads the flag at the start of a
 * request, so a change doesn't affect one already loading.
 */
#include "client/sdk/ads/AdvertisingController.h"

#include "client/services/NamedSteps.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/Registry.h"
#include "network/PushMessageHandlers.h"
#include "protocol/Push.h"
#include "protocol/Request.h"

namespace client {

MODEL(AdvertisingModel)
CONTROLLER(AdvertisingController)

NAMED_STEP_WITH(AdvertisingController, InitByOperationCfg, protocol::InitGameGlobalDataS2C) {
    // The settings are optional; without them the flag keeps its value.
    if (data.OpCfg) AdvertisingController::Instance().InitByOperationCfg(*data.OpCfg);
}
PUSH_STEP(AdvertisingController, OnReceivedUpdateAdSetting, UpdateAdSetting)

void AdvertisingController::OnModuleInitialize() {
    // Both handlers use model_ unchecked, so this has to run before the first message arrives.
    model_ = GetModel<AdvertisingModel>();
}

void AdvertisingController::InitByOperationCfg(const protocol::OperationCfg& settings) {
    model_->IsForceFakeAds = settings.IsAdFake;
}

void AdvertisingController::OnReceivedUpdateAdSetting(const protocol::UpdateAdSettingS2C& push) {
    model_->IsForceFakeAds = push.IsFakeAd;
}

int32_t AdvertisingController::SameDeviceRestriction() {
    return config::Global::Define()->Ad_SameDeviceRestriction;
}

int32_t AdvertisingController::RepeatRequestRestriction() {
    return config::Global::Define()->Ad_RepeatRequestRestriction;
}

} // namespace client
