// Boss rush: the modes of its levels change with the weekday, and its challenges open with the rows of the table
// BossRushScoreChallenge.
#pragma once

#include "client/features/adventure/racing/BaseRacingController.h"
#include "framework/mvc/BaseController.h"

namespace client {

class BossRushController final : public BaseController<BossRushController>, public BaseRacingController {
public:
    BossRushController();

    // The most pressure that the player's conditions allow in the level.
    int32_t GetUnlockChallengePPMax(int32_t levelID) const;
    // The highest challenge level within that pressure.
    int32_t GetUnlockChallengeLevelMax(int32_t levelID) const;
    // The highest challenge level that will ever be open.
    int32_t GetBossRushChallengeLevelMax(int32_t levelID) const;

    int32_t ChallengeLevelCap(int32_t levelID) const override { return GetUnlockChallengeLevelMax(levelID); }
    bool MopUpEnable(int32_t levelID) override;

private:
    void OnModuleInitialize() override { Start(GetModel<BossRushModel>()); }
    void OnModuleUninitialize() override { Stop(); }
};

} // namespace client
