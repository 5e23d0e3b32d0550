// A hunt, which lasts as long as a buff of the player. The time can be extended a few times by paying.
#pragma once

#include "base/Object.h"
#include "battle/Names.h"

namespace config {
struct CatchMonsterRegionDefine;
}

namespace battle {

enum class PurchaseCatchMonsterItemType : int32_t;

class CatchMonster {
public:
    explicit CatchMonster(const CatchMonsterRegionDefine& define) : define_(define) {}

    void OnPlayerInit(PlayerCreature* player);
    void OnDestroyBuff(Buff* buff);
    void OnPurchaseCatchMonsterItem(PurchaseCatchMonsterItemType type);

private:
    void AddBuff(int32_t count);
    void EndGame();

    const CatchMonsterRegionDefine& define_;
    int32_t purchasedByAdvertiseCount_ = 0;
    int32_t purchasedByFodderCount_ = 0;
    int32_t purchasedByGemCount_ = 0;
    Ref<PlayerCreature> player_;
};

} // namespace battle
