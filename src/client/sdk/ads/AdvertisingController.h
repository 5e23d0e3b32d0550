// The server's switch that replaces the advert SDK's videos with the game's own.
#pragma once

#include "client/Names.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/BaseModel.h"

namespace protocol {
struct OperationCfg;
struct UpdateAdSettingS2C;
} // namespace protocol

namespace client {

class AdvertisingModel final : public BaseModel {
public:
    bool IsForceFakeAds = false;
    // After a reset the SDK's videos are used again until the server sends its setting.
    void Reset() override { IsForceFakeAds = false; }
};

class AdvertisingController final : public BaseController<AdvertisingController> {
public:
    void InitByOperationCfg(const protocol::OperationCfg& settings);
    void OnReceivedUpdateAdSetting(const protocol::UpdateAdSettingS2C& push);
    // Answers false while the model hasn't been fetched yet, so it can be asked before
    // OnModuleInitialize, unlike the two handlers above.
    bool IsForceFakeAds() const { return model_ && model_->IsForceFakeAds; }
    // Static, like the one below, because the value comes from the config and not from the model.
    static int32_t SameDeviceRestriction();
    static int32_t RepeatRequestRestriction();

private:
    void OnModuleInitialize() override;

    Ref<AdvertisingModel> model_;
};

} // namespace client
