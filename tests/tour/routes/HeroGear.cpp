/*
 * Walks through what a hero can wear and learn: equipment, strengthening, suits, talents and
 * abilities. The tours mix taps with direct calls to controllers, which bring about states that
 * would take many taps, such as a full suit or several active talents. After a command or request
 * the client has to settle before the next step reads its data. Views opened from code take the
 * hero or the piece as an argument, so those tours need no path through the hall.
 */
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/equipment/views/EquipmentBagView.h"
#include "client/features/heroes/equipment/views/EquipmentStrengthenSuccessPopup.h"
#include "client/features/heroes/equipment/views/EquipmentStrengthenView.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/views/AbilityFocusView.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/talents/TalentController.h"
#include "client/features/heroes/talents/TalentSetData.h"
#include "client/features/heroes/talents/views/ResetPreviewBox.h"
#include "client/features/heroes/talents/views/TalentView.h"
#include "protocol/Types.h"
#include "tour/Tour.h"

#include <algorithm>

namespace client {

TOUR(HeroGear, Equipment, Advanced) {
    game.Tap("BtnHero");
    game.Run(1);
    game.Tap("BtnEquip");
    tour.Look("HallView", "equipment");
    // The same ID is given twice on purpose: once one piece is worn, another like it is left in
    // the bag for the comparison.
    for (const int32_t id : {1000001, 1000001}) game.Command("give $player Equip " + std::to_string(id) + " 1");
    game.Tap("EquipmentTab/Helmet");
    tour.Look("EquipmentBagView");
    game.Tap("ListBag/0");
    tour.Look("EquipmentBagView", "card");
    game.Tap("BtnSuit");
    tour.Visit("EquipmentSiftPopupView", "suits");
    game.Tap("BtnAttrChose");
    tour.Visit("EquipmentSiftPopupView", "orders");
    game.Tap("ListBag/0");
    game.Tap("BtnMultiple");
    game.Run(1);
    tour.Look("HallView", "worn");
    game.Tap("EquipmentTab/Helmet");
    game.Tap("ListBag/0");
    tour.Look("EquipmentBagView", "comparison");
    tour.Leave("EquipmentBagView");
}

TOUR(HeroGear, Suit, Advanced) {
    EquipmentBagController& bag = EquipmentBagController::Instance();
    const int32_t hero = HeroController::Instance().FightHeroID();
    for (const auto type :
         {config::EquipType::Helmet, config::EquipType::Chest, config::EquipType::Gloves, config::EquipType::Boots})
        for (int tries = 0; tries < 40; tries++) {
            game.Command("give $player Equip 1 1");
            // Relies on the newest piece being last in the list.
            const Ref<EquipData> piece = bag.GetOwnAllEquip().back();
            if (piece->SuitID != 1 || piece->PartType != type) continue;
            EquipmentController::Instance().RequestAttachEquipNoReplaceCall(piece, hero);
            // Lets the request to attach the piece finish before the next part is sought.
            game.Settle();
            break;
        }
    game.Tap("BtnHero");
    game.Run(1);
    game.Tap("BtnEquip");
    tour.Look("HallView", "suit");
}

TOUR(HeroGear, Strengthening, Advanced) {
    // Needs a player who already owns at least one piece.
    const auto piece = EquipmentBagController::Instance().GetOwnAllEquip().front();
    EquipmentStrengthenView::Show(*piece);
    tour.Look("EquipmentStrengthenView");
    game.Tap("BtnQuickly");
    tour.Look("EquipmentStrengthenView", "filled");
    game.Tap("BtnQuicklyRule");
    tour.Look("EquipmentStrengthenView", "rules");
    game.Tap("BtnQuicklyRule/BtnTwo");
    game.Tap("ListMat/0/BtnClick");
    tour.Look("EquipmentStrengthenView", "material");
    game.Tap("BtnStrengthen");
    tour.Visit("EquipmentStrengthenSuccessPopup");
    tour.Leave("EquipmentStrengthenView");

    // Builds a finished piece from a message, so the owned one keeps its level. The suit is set by
    // hand after the conversion, along with the level of 20.
    protocol::Equip finished = piece->ToMessage();
    finished.StrengthenLevel = 20;
    finished.SuitId = piece->SuitID;
    EquipmentStrengthenView::Show(*Make<EquipData>(finished));
    tour.Visit("EquipmentStrengthenView", "finished");
}

TOUR(HeroGear, Talents, Advanced) {
    const int32_t hero = HeroController::Instance().FightHeroID();
    TalentView::Show(hero);
    tour.Look("TalentView");
    game.Tap("BtnActivate");
    tour.Visit("TalentActiveWndView");
    tour.Look("TalentView", "activated");
    game.Tap("TalentTreeCom/list/3");
    tour.Look("TalentView", "next");
    game.Tap("BtnReset");
    tour.Visit("ResetPreviewBox");
    tour.Leave("TalentView");
}

TOUR(HeroGear, SharedTalents, Advanced) {
    game.Tap("BtnPublicTalent");
    tour.Look("HallView", "talents");
    game.Tap("PublicTalentPage/TalentSet2/icon");
    tour.Look("HallView", "talent");
    TalentSetData& talents = *PublicTalentController::Instance().TalentSetData();
    // Searches again from the start in each round, because activating one talent can change which
    // others are open. The result is used without a test for the end, so there must be a talent to
    // activate in each of the four rounds.
    for (int32_t i = 0; i < 4; i++) {
        const auto next = std::ranges::find_if(talents.NodeDataList(), &TalentNodeData::CanActivateNow);
        TalentController::Instance().RequestActivateTalent(&talents, (*next)->ID, protocol::TalentType::PublicTalent,
                                                           0);
        game.Settle();
    }
    // Leaving for the hero page and coming back makes the hall show the talents page anew, after
    // activations that bypassed its controls.
    game.Tap("BtnHero");
    game.Run(1);
    game.Tap("BtnPublicTalent");
    tour.Look("HallView", "activated talents");
}

TOUR(HeroGear, Abilities, Advanced) {
    const int32_t hero = HeroController::Instance().FightHeroID();
    AbilityFocusView::Show(hero, AscendPart::Weapon);
    tour.Look("AbilityFocusView", "weapon");
    game.Tap("ListBagStuff/1");
    tour.Look("AbilityFocusView", "another");
    // Shows the same view again for another part without leaving it first, which also covers the
    // switch from weapon to stone.
    AbilityFocusView::Show(hero, AscendPart::Smash);
    tour.Look("AbilityFocusView", "stone");
    game.Tap("BtnSort");
    tour.Visit("AbilityFocusView", "orders");
}

} // namespace client
