// How much of each currency the player holds, and the state of the energy bonus for watching an advert.
#pragma once

#include "base/OrderedMap.h"
#include "client/Names.h"
#include "client/archive/Archive.h"
#include "config/enums/Token.h"
#include "framework/mvc/BaseModel.h"

namespace client {

class TokenModel final : public BaseModel, public IExposable {
public:
    int32_t GetToken(config::Token type) const { return tokens_.GetOr(type); }
    const OrderedMap<config::Token, int32_t>& GetTokens() const { return tokens_; }
    void SetToken(config::Token type, int32_t value);
    // Raises no event.
    void AddToken(config::Token type, int32_t addition);

    int32_t AdvertisingGainEnergyTimesToday = 0;
    int64_t LatestAdsGainEnergyTimestamp = 0; // game time; 0: never
    int64_t EnergyAdBonusNoticeTimestamp = 0; // game time at which the daily notice was last seen

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;

private:
    OrderedMap<config::Token, int32_t> tokens_;
};

} // namespace client
