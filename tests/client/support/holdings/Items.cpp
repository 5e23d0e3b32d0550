/*
 * Records what lies in the player's bags, one group for each kind, and the state of the wishes.
 * Things that are merely counted go by their ID with the number as value. Weapons and stones go by
 * UID, with a text that describes the single piece.
 */
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/GiftPackController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/shop/wishes/WishController.h"
#include "client/support/Holdings.h"

#include "battle/config/ConfigData.h"
#include "config/records/WishDefine.h"

namespace client {

HOLDINGS(Tokens) {
    const TokenController& tokens = TokenController::Instance();
    // A count of 0 is left out, so a token that was spent to the last one equals a token the
    // player never had.
    for (const auto& [token, count] : tokens.GetAllTokens())
        if (count != 0) holdings.Add(Format("token {0}", token), count);
    // These two are recorded even at 0, unlike the tokens above.
    holdings.Add("energy purchases", tokens.EnergyPurchaseCountToday());
    holdings.Add("energy adverts left", tokens.AdsBonusEnergyRemainCount());
}

HOLDINGS(Fodder) {
    for (const Ref<Fodder>& fodder : FodderController::Instance().GetFodders())
        if (fodder->Num != 0) holdings.Add(Format("fodder {0}", fodder->ID), fodder->Num);
}

HOLDINGS(GiftPacks) {
    // Packs are recorded with whatever count they have, so one that stays listed at 0 keeps its
    // entry.
    for (const Ref<GiftPack>& pack : GiftPackController::Instance().GetAllGiftPacks())
        holdings.Add(Format("gift pack {0}", pack->ID), pack->Num);
}

HOLDINGS(Weapons) {
    // The ID in the text says which weapon it is; the UID in the name keeps two weapons of the
    // same ID apart.
    for (const Ref<Weapon>& weapon : WeaponController::Instance().GetWeapons())
        holdings.Add(Format("weapon {0}", weapon->UID),
                     Format("id {0} level {1} step {2} morph {3} locked {4}", weapon->ID, weapon->StrengthenLevel,
                            weapon->AscendID, weapon->MorphLv(), weapon->IsLocked));
}

HOLDINGS(SkillStones) {
    for (const Ref<SkillStone>& stone : SkillStoneController::Instance().GetAllSkillStones()) {
        std::string state = Format("id {0} level {1} step {2} morph {3} locked {4} affixes", stone->ID,
                                   stone->EnhanceLv, stone->AscendID, stone->MorphLv(), stone->IsLock);
        // Each type adds the ID in use and the temporary one that may replace it: 12 and 0 append
        // " 12/0". The fixed order of AffixTypes makes the texts comparable, and a replacement
        // that still awaits a decision is compared too.
        for (const config::AffixesType type : AffixTypes)
            state +=
                Format(" {0}/{1}", stone->GetAffixInitialIDByType(type), stone->GetReplaceTemporaryInitialID(type));
        holdings.Add(Format("stone {0}", stone->UID), state);
    }
}

HOLDINGS(Wishes) {
    // Goes through the configured wishes, so a wish without slots is still recorded, with an empty
    // text.
    for (const config::WishDefine& wish : battle::ConfigData().Wish) {
        std::string state;
        // A slot with nothing chosen counts as ID 0 and keeps its luck: with 5 points it adds "0
        // (5) ".
        for (const WishData& slot : WishController::Instance().GetWishDataListByID(wish.ID))
            state += Format("{0} ({1}) ", slot.ID.value_or(0), slot.LuckPoint);
        holdings.Add(Format("wish {0}", wish.ID), state);
    }
}

} // namespace client
