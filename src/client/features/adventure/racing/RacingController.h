// Racing: the modes of its levels change from round to round, and its challenges grow with the world's level.
#pragma once

#include "client/features/adventure/racing/BaseRacingController.h"
#include "framework/mvc/BaseController.h"

namespace client {

class RacingController final : public BaseController<RacingController>, public BaseRacingController {
public:
    RacingController();

    // At the change of day: refreshes racing, then boss rush, then asks which levels have become open.
    void BeginDay();

    int32_t Round() const { return Model().Round; }
    int32_t ChallengeLevelCap(int32_t levelID) const override;
    bool MopUpEnable(int32_t levelID) override;

private:
    void OnModuleInitialize() override { Start(GetModel<RacingModel>()); }
    void OnModuleUninitialize() override { Stop(); }
};

} // namespace client
