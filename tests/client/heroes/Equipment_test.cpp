/*
 * Checks how heroes put on, swap, strengthen and combine equipment, and that client and sandbox
 * server agree about it. Pieces come from a server command and are looked up in the bag by their
 * unique ID, while the worn state is read back from the equipment controller. Most requests are
 * answered later, so a test has to settle before it looks at the result. The suit test instead
 * feeds records straight into the controllers, which lets it include broken ones.
 */
#include "client/features/heroes/equipment/EquipmentController.h"

#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/FixedEquipData.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/support/GameTest.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"

namespace client {
namespace {

using config::EquipType;

struct EquipmentTest : AdvancedTest {
    static EquipmentController& Worn() { return EquipmentController::Instance(); }
    static EquipmentBagController& Bag() { return EquipmentBagController::Instance(); }
    static EquipData* Piece(int64_t uid) { return Bag().GetOwnEquipByUid(uid); }
    // Gives 0 for a hero without a helmet, so that the expectations can write 0 for an empty slot.
    static int64_t HelmetOf(int32_t hero) {
        const Maybe<EquipData> helmet = Worn().GetWearEquip(hero, EquipType::Helmet);
        return helmet ? helmet->UniqueID : 0;
    }
    int64_t Obtain(int32_t id) {
        game.Command(Format("give $player Equip {0} 1", id));
        // Relies on a new piece being the last in the bag's list.
        return Bag().GetOwnAllEquip().back()->UniqueID;
    }
    // Waits for the answers, then compares both heroes as one pair, so that a piece worn twice or
    // lost on the way shows in a single failure.
    void ExpectHelmets(int64_t first, int64_t second) {
        game.Settle();
        EXPECT_EQ(std::pair(HelmetOf(1), HelmetOf(2)), std::pair(first, second));
        EXPECT_EQ(game.HoldingsDifferences(), "");
    }
};

TEST_F(EquipmentTest, MovesBetweenHeroesAndIsNeverOnTwo) {
    const int64_t a = Obtain(1000001);
    const int64_t b = Obtain(1000001);
    // The refusal is used up by the next request, so the same call succeeds when it is repeated
    // below.
    game.RefuseNext("AttachEquip");
    Worn().RequestAttachEquipNoReplaceCall(Piece(a), 1);
    ExpectHelmets(0, 0);
    Worn().RequestAttachEquipNoReplaceCall(Piece(a), 1);
    Worn().RequestAttachEquipNoReplaceCall(Piece(b), 2);
    ExpectHelmets(a, b);
    EXPECT_TRUE(HeroController::Instance().HasCanStrengthenEquip(1));
    Worn().RequestReplaceEachEquipCall(Piece(a), 1, Piece(b), 2);
    ExpectHelmets(b, a);

    // The second request of this swap is refused, because the server doesn't know the piece.
    const auto unknown = Make<EquipData>(protocol::Equip{.Uid = 987654, .Part = 3, .InitLevel = 1});
    // The first hero still gets the known piece and the second ends with nothing, hence (a, 0)
    // afterwards. The callback must not run for a swap that was done by half.
    Worn().RequestReplaceEachEquipCall(unknown.Get(), 1, Piece(a), 2, [] { ADD_FAILURE(); });
    ExpectHelmets(a, 0);
    // Hero 2 takes the piece from hero 1, who is named last and is left without a helmet.
    Worn().RequestAttachEquipHasReplaceCall(Piece(a), 2, 1);
    ExpectHelmets(0, a);
    Worn().RequestDetachEquip(Piece(a), 2, false);
    ExpectHelmets(0, 0);
}

TEST_F(EquipmentTest, AStrengthenedPieceStaysWornAndSetsTheLevelForAStandIn) {
    const int64_t plain = Obtain(1000001);
    const int64_t strong = Obtain(1000001);
    Worn().RequestAttachEquipNoReplaceCall(Piece(strong), 1);
    Worn().RequestAttachEquipNoReplaceCall(Piece(plain), 2);
    const protocol::Stuff fodder{.Type = static_cast<int32_t>(config::GoodsType::Fodder),
                                 .Id = config::Global::Define()->EquipStrengthenFodderID[0],
                                 .Num = 100};
    // This call bypasses the controller, so the test has to hand the piece from the reply to
    // UpdateEquip itself.
    network::NetManager::Call<protocol::MessageID::StrengthenEquip>(
        {.Uid = strong, .Fodders = {fodder}},
        [](const auto& reply) { Worn().UpdateEquip(*Make<EquipData>(*reply->Equip)); });
    game.Settle();
    ASSERT_GT(Worn().GetWearEquip(1, EquipType::Helmet)->StrengthenLv, 0);
    // Compares addresses: the update must keep the bag's object, and the sort puts the highest
    // level first.
    EXPECT_EQ(Bag().SortEquip(EquipSort::StrengthenLevel, Bag().GetOwnAllEquip()).at(0).Get(), Piece(strong));
    // Hero 2 wears the plain piece. Naming hero 1 as the second argument lends it the level of the
    // strengthened one, so the same effect grows.
    EXPECT_GT(Worn().GetEquipPropertyEffectsFromEquips(2, 1).at(0).FormulaParam.ToFloat(),
              Worn().GetEquipPropertyEffectsFromEquips(2).at(0).FormulaParam.ToFloat());
}

TEST_F(EquipmentTest, AFixedPieceHasTheAttributesOfItsPreview) {
    for (const int32_t id : {1000001, 1000002}) {
        const auto preview = Make<FixedEquipData>(id);
        const EquipData* piece = Piece(Obtain(id));
        EXPECT_TRUE(piece->IsNew);
        EXPECT_EQ(piece->Name(), preview->Name());
        ASSERT_EQ(piece->ValueAttributeList.size(), preview->FixedAttributes().size());
        // Compares the ratio with 1, which makes the tolerance relative: 1e-5 means 0.01 on a
        // value of 1000.
        for (size_t i = 0; i < piece->ValueAttributeList.size(); i++)
            EXPECT_NEAR(piece->ValueAttributeList[i].Value() / preview->FixedAttributes()[i].Value(), 1, 1e-5);
    }
}

TEST_F(EquipmentTest, SuitsActivateByCountAndBadRecordsAreSkipped) {
    protocol::EquipData owned;
    // The unique ID equals the part, so piece 3 is the one of part 3. Part 99 doesn't exist, which
    // leaves four of the five.
    for (const int32_t part : {2, 3, 4, 5, 99})
        owned.Own[part] = {.Uid = part, .Part = part, .InitLevel = 1, .SuitId = 1};
    Worn().InitByEquipData(owned);
    // Each pair is a part and a piece. {2, 2} fits, {1, 3} puts a piece of part 3 on part 1, and
    // {4, 404} names a piece that isn't owned, so one stays worn.
    Worn().SetByInitHeroData({.OwnList = {{.Id = 1, .AttachedEquips = {{2, 2}, {1, 3}, {4, 404}}}}});
    EXPECT_EQ(Bag().GetOwnEquipCount(), 4);
    EXPECT_EQ(Worn().GetWearAllEquip(1).size(), 1u);

    // Expected after the second, third and fourth piece of the suit: two give affix 32, a third
    // adds nothing, and four add 103. Piece 2 is worn already, so uid - 3 is the index.
    const std::vector<int32_t> affixes[] = {{32}, {32}, {32, 103}};
    for (const int64_t uid : {3, 4, 5}) {
        Worn().AttachEquip(1, *Piece(uid));
        EXPECT_EQ(Worn().GetEquipAffixIDsFromEquipSuits(1), affixes[uid - 3]);
    }
    Bag().InitEquipmentSuitEffect();
    EXPECT_TRUE(Bag().RegionOneIsCollected[1] && !Bag().RegionTwoIsCollected[1]);
    // Back to three pieces, which keep the affix for two and lose the one for four.
    Worn().DetachEquip(1, *Piece(2));
    EXPECT_EQ(Worn().GetEquipAffixIDsFromEquipSuits(1), affixes[0]);
}

} // namespace
} // namespace client
