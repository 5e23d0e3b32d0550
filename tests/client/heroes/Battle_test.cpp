/*
 * Checks that a hero enters battle with the same attributes that the hall computed. One test first
 * gathers equipment, awakenings, talents and a retinue, then takes a snapshot and starts a run;
 * the other uses a player whose opening run is starting by itself. Both pass their snapshot to
 * ExpectTheHallsAttributesInBattle, which waits for the battle.
 */
#include "BattleAttributes.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/talents/TalentController.h"
#include "client/support/GameTest.h"

namespace client {
namespace {

using HeroInBattleTest = AdvancedTest;

TEST_F(HeroInBattleTest, HasTheAttributesThatTheHallShows) {
    HeroController& heroes = HeroController::Instance();
    game.Command("give $player HeroSkin 11 1");
    for (const Ref<EquipData>& piece : EquipmentBagController::Instance().GetOwnAllEquip())
        EquipmentController::Instance().RequestAttachEquipNoReplaceCall(piece.Get(), 1);
    // Hero 1 awakens once and hero 2 twice. Settling after each request lets the second awakening
    // of hero 2 build on the first.
    for (const int32_t heroID : {1, 2, 2}) {
        heroes.RequestAwakenHero(heroID);
        game.Settle();
    }
    TalentController& talents = TalentController::Instance();
    talents.RequestActivateTalent(heroes.GetHeroData(1)->TalentSetData.Get(), 101, protocol::TalentType::HeroTalent, 1);
    talents.RequestActivateTalent(PublicTalentController::Instance().TalentSetData(), 1001,
                                  protocol::TalentType::PublicTalent, 0);
    RetinueController::Instance().RequestRetinueFight(1, *RetinueController::Instance().GetAllRetinueData().at(0));
    game.Settle();
    // Taken after the last answers have arrived and before the run starts, so it holds everything
    // that battle should take over.
    const AttributeUtility::Properties shown = AttributeUtility::GetPropertiesFromAll(1);

    AdventureController::Instance().RequestStartFight(2);
    ExpectTheHallsAttributesInBattle(game, shown);
}

using OpeningFightTest = FreshTest;

TEST_F(OpeningFightTest, TheHeroWearsNoStoneBeforeItsSlotIsOpen) {
    ASSERT_FALSE(HeroController::IsUnlockSpecial());
    ExpectTheHallsAttributesInBattle(game, AttributeUtility::GetPropertiesFromAll(1));
}

} // namespace
} // namespace client
