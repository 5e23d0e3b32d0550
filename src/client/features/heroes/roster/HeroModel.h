// A record of every hero and of every skin of this channel, owned or not, in table order.
#pragma once

#include "base/OrderedMap.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/roster/HeroSkin.h"
#include "framework/mvc/BaseModel.h"
#include "protocol/Types.h"

namespace protocol {
struct HeroData;
}

namespace client {

class HeroModel final : public BaseModel {
public:
    OrderedMap<int32_t, Ref<HeroData>> HeroDataList;
    OrderedMap<int32_t, Ref<HeroSkin>> HeroSkinDic;
    int32_t FirstHeroId = 0;

    // After the weapons, which the records look up.
    void InitByHeroData(const protocol::HeroData& data);
    void SyncHero(const protocol::Hero& hero);
    // Replaces the hero's record. The hero stays the fighting one, and stays in idle production.
    void Put(HeroData& hero);
    void Reset() override;

    static bool CheckHeroSkinValidInCurAppChannel(int32_t skinID);

private:
    void InitHeroSkin(const protocol::HeroData& data);
};

} // namespace client
