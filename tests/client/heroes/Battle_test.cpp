#include "battle/combat/ICreatureProperty.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/features/adventure/AdventureController.h"
#include "client/features/attributes/AttributeUtility.h"
#include "client/features/equipment/EquipmentBagController.h"
#include "client/features/equipment/EquipmentController.h"
#include "client/features/heroes/HeroController.h"
#include "client/features/retinues/RetinueController.h"
#include "client/features/talents/PublicTalentController.h"
#include "client/features/talents/TalentController.h"
#include "client/support/GameTest.h"

namespace client {
namespace {

using HeroInBattleTest = AdvancedTest;

TEST_F(HeroInBattleTest, HasTheAttributesThatTheHallShows) {
    HeroController& heroes = HeroController::Instance();
    game.Command("give $player HeroSkin 11 1");
    for (const Ref<EquipData>& piece : EquipmentBagController::Instance().GetOwnAllEquip())
        EquipmentController::Instance().RequestAttachEquipNoReplaceCall(piece.Get(), 1);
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
    const AttributeUtility::Properties shown = AttributeUtility::GetPropertiesFromAll(1);
    ASSERT_FALSE(shown.empty());

    AdventureController::Instance().RequestStartFight(2);
    const auto player = [] { return battle::GameCoreFacade::Creature.GetPlayerCreatureInfo(); };
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle() && player(); }));
    const Ref<battle::ICreaturePropertyInfo> inBattle = player()->VarietyProperty();
    for (const PlayerPropertyData& entry : shown)
        EXPECT_NEAR(inBattle->Get(entry.Type).ToFloat(), entry.Value, 1e-3 + 1e-5 * std::abs(entry.Value))
            << EnumName(entry.Type);
}

} // namespace
} // namespace client
