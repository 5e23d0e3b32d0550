/*
 * Records the heroes and what belongs to them, in four groups that each read their own
 * controllers. A worn piece of equipment appears from two sides: the hero's entry gives its unique
 * ID, and the Equipment group gives the state of the piece with that ID. Talents of single heroes
 * and the shared ones go through the same helper.
 */
#include "client/features/heroes/collection/CardRelicController.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/progress/character/AvatarAndPortraitController.h"
#include "client/support/Holdings.h"

namespace client {

namespace {

// Takes a hero's own tree as well as the shared one. The name carries no hero, so a node is told
// apart by its ID alone, and nodes that aren't activated are left out.
void AddActivatedTalents(Holdings& holdings, const TalentSetData& tree) {
    for (const TalentNodeData* node : tree.NodeDataList())
        if (node->IsActivatedTalent()) holdings.Add(Format("talent {0}", node->ID), true);
}

} // namespace

HOLDINGS(Heroes) {
    const HeroController& heroes = HeroController::Instance();
    for (const auto& [id, hero] : heroes.HeroIDToDataDic()) {
        // Weapon and stones are given by UID, not by kind, so swapping one for another of the same
        // kind is noticed.
        holdings.Add(
            Format("hero {0}", id),
            Format("{0}, level {1}, exp {2}, fed {3}, awakenings {4}, skin {5}, weapon {6}, stones {7} {8} {9}",
                   hero->ActiveState, hero->Level, hero->CurExp, hero->AccConsumeHeroExpCostFodderNum,
                   hero->AwakenedList.size(), hero->CurrentSkinID, hero->CurEquippedWeaponUID(), hero->SmashStoneUID(),
                   hero->SpecialStoneUID(), hero->AmuletStoneUID()));
        // The body part is in the name, so changing a piece alters the value for that part.
        for (const Ref<EquipData>& equip : hero->Equipments())
            holdings.Add(Format("hero {0} wears {1}", id, equip->PartType), equip->UniqueID);
        AddActivatedTalents(holdings, *hero->TalentSetData);
    }
    // Skins the player doesn't own are recorded as well, with their ownership as the value.
    for (const auto& [id, skin] : heroes.HeroSkins()) holdings.Add(Format("skin {0}", id), skin->IsOwned());
    // Without a shared tree nothing is added.
    if (const auto shared = PublicTalentController::Instance().TalentSetData()) AddActivatedTalents(holdings, *shared);
}

HOLDINGS(Equipment) {
    // Named by the unique ID, because two pieces of the same kind can differ in level, experience
    // and lock.
    for (const Ref<EquipData>& equip : EquipmentBagController::Instance().GetOwnAllEquip())
        holdings.Add(Format("equipment {0}", equip->UniqueID),
                     Format("+{0}, exp {1}, locked {2}", equip->StrengthenLv, equip->StrengthenExp, equip->IsLocked));
}

HOLDINGS(Retinues) {
    const RetinueController& retinues = RetinueController::Instance();
    for (const Ref<RetinueData>& retinue : retinues.GetAllRetinueData())
        holdings.Add(Format("retinue {0}", retinue->UID), Format("{0} at step {1}", retinue->ID, retinue->AscendID()));
    // The position, counted from 0, is part of the name, so two retinues that trade places are a
    // difference. Empty slots add nothing.
    for (size_t slot = 0; slot < retinues.ActiveRetinue().size(); slot++)
        if (const Ref<RetinueData>& retinue = retinues.ActiveRetinue()[slot])
            holdings.Add(Format("retinue slot {0}", slot), retinue->UID);
}

HOLDINGS(Collection) {
    for (const int32_t id : CardRelicController::Instance().GenBattleCards())
        holdings.Add(Format("card {0}", id), true);
    const AvatarAndPortraitController& avatars = AvatarAndPortraitController::Instance();
    // The value is true for any count above 0, so a second copy of a portrait or frame makes no
    // difference.
    for (const auto& [id, portrait] : avatars.GetAllPortraits())
        if (portrait->Num > 0) holdings.Add(Format("portrait {0}", id), true);
    for (const auto& [id, frame] : avatars.GetAllAvatarFrames())
        if (frame->Num > 0) holdings.Add(Format("frame {0}", id), true);
}

} // namespace client
