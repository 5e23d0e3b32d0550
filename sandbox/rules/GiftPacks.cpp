// Gift packs with fixed, chosen or random contents.
#include "sandbox/Answers.h"
#include "sandbox/rules/Draws.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Unlocks.h"

#include "config/records/GiftPackBasicsDefine.h"

#include <algorithm>

namespace sandbox {

// Opens a number of packs of one kind in a single request: it takes the packs, then gives the
// player's picks, the fixed goods and the random draws, in that order. Picks are checked against
// the pack's choices, and everything given is collected in the reply.
ANSWER(UseGiftPack) {
    constexpr int32_t MostAtOnce = 100000;
    const auto pack = Tables().GetGiftPackBasicsByID(request.GiftId);
    if (!pack) return Code::NotFoundGiftPackCfg;
    if (request.GiftNum <= 0 || request.GiftNum > MostAtOnce) return Code::GiftNumZero;
    if (!IsUnlocked(account, pack->OpenInBagUseUnlockCondition, pack->OpenInBagUseUnlockConditionOperation))
        return Code::GiftPackOpenTypeErr;
    if (!Take(account, GoodsType::GiftPack, request.GiftId, request.GiftNum)) return Code::GiftNumNotEnough;

    const GoodsList choices = GoodsOf(pack->ChooseGoodsType, pack->ChooseGoodsId, pack->ChooseGoodsNum);
    int64_t picked = 0;
    for (const GiftPackPick& pick : request.Pick) {
        if (pick.Index < 0 || pick.Index >= static_cast<int64_t>(choices.size())) return Code::GiftPackPickIndexErr;
        if (pick.Num < 0 || pick.Num > request.GiftNum) return Code::GiftPickNumError;
        // A 64-bit sum, since a request may hold many picks that are each within the limit.
        picked += pick.Num;
        Goods chosen = choices[static_cast<size_t>(pick.Index)];
        chosen.Num *= pick.Num;
        Give(account, {chosen}, reply.StuffList);
    }
    // Each pack allows one pick: 3 packs may be split 2 and 1, but not 2 and 2. A pack without
    // choices needs a total of 0.
    if (picked != (choices.empty() ? 0 : request.GiftNum)) return Code::GiftPickNumNoMatch;

    for (Goods one : GoodsOf(pack->GoodsType, pack->GoodsId, pack->GoodsNum)) {
        one.Num *= request.GiftNum;
        Give(account, {one}, reply.StuffList);
    }
    // With 2 draws per pack and 3 packs, this jackpot is drawn 6 times.
    for (int32_t i = 0; i < pack->JackpotID.Count(); i++)
        for (int32_t n = 0; n < pack->JackpotDrawNum.Get(i) * request.GiftNum; n++)
            Give(account, Draw(account, pack->JackpotID[i]), reply.JackpotStuffList);
    // Random goods appear in both lists of the reply.
    reply.StuffList.insert(reply.StuffList.end(), reply.JackpotStuffList.begin(), reply.JackpotStuffList.end());
    return Code::Success;
}

} // namespace sandbox
