/*
 * Sends the requests of SkillStoneController to the sandbox server and checks the stones, the
 * materials and the red dots that result. Most requests go through RefuseThenAccept, so a refusal
 * must leave the stone and its materials fit for a second try. Stones are looked up by UID again
 * after each reply, and a new login shows what the server has kept.
 */
#include "ItemTest.h"

#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "config/Sample.h"
#include "network/NetManager.h"

namespace client {
namespace {

using config::AffixesType;
using config::SkillStoneType;

struct StoneTest : GearTest {
    static SkillStoneController& Stones() { return SkillStoneController::Instance(); }
    // The uid must be owned, as the result is dereferenced. Each call looks the stone up anew, so
    // it is also right after a login.
    static SkillStone& Owned(int64_t uid) { return *Stones().GetSkillStone(uid); }

    int64_t Give(int32_t baseID) {
        game.Command(Format("give $player SkillStone {0} 1", baseID));
        // Relies on a new stone being added at the end of the list.
        return Stones().GetAllSkillStones().back()->UID;
    }
    void AscendWithFodder(int64_t uid, int32_t toStep) {
        for (int32_t step = Owned(uid).AscendID; step < toStep; step++) {
            // The amount needed depends on the current step, so each reply must have settled
            // before the next request is built.
            Stones().RequestAscendSkillStone(uid, {}, {StuffFactory::GenerateFodder(23, Owned(uid).Needs().Num)});
            game.Settle();
        }
        // A failure here ends only this helper; the calling test goes on.
        ASSERT_EQ(Owned(uid).AscendID, toStep);
    }
};

TEST_F(StoneTest, TheLockEndsAsTheServerHasItWhicheverTogglesAreRefused) {
    const int64_t uid = Give(1);
    for (const auto& [toggles, refusals] : {std::pair{1, 1}, {1, 0}, {1, 1}, {2, 1}, {2, 2}, {3, 2}, {3, 3}}) {
        // The refusals hit the first toggles. With 2 toggles and 1 refusal, the second toggle is
        // accepted and its value stands.
        for (int i = 0; i < refusals; i++) game.RefuseNext("LockSkillStone");
        bool wanted = Owned(uid).IsLock;
        const bool before = wanted;
        for (int i = 0; i < toggles; i++) {
            Stones().RequestLockSkillStone(uid, wanted = !wanted);
            // The lock changes at once, before the server has answered.
            EXPECT_EQ(Owned(uid).IsLock, wanted);
        }
        game.Settle();
        // If all are refused, the lock returns to its state before the first toggle. With 3
        // toggles from unlocked that is unlocked, although the last one asked for locked.
        EXPECT_EQ(Owned(uid).IsLock, refusals == toggles ? before : wanted) << toggles << ' ' << refusals;
    }
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(StoneTest, EnhancingCostsWhatALevelResetGivesBack) {
    const int64_t uid = Give(1);
    int successes = 0;
    for (const bool fastForward : {false, true})
        RefuseThenAccept("SkillStoneStrengthen",
                         [&] { Stones().RequestEnhanceSkillStone(uid, fastForward, [&] { successes++; }); });
    // One success for each mode: a refused request must not call back.
    EXPECT_EQ(successes, 2);
    EXPECT_GT(Owned(uid).EnhanceLv, 3);
    EXPECT_FALSE(SkillStoneHelper::CanEnhance(&Owned(uid)));

    // Taken before the reset, since the refund depends on the level that the reset removes.
    const std::string refund = Listed(SkillStoneHelper::GetResetEnhanceLvRecycleStuff(&Owned(uid)));
    std::string shown;
    RefuseThenAccept("SkillStoneRecycle", [&] {
        Stones().RequestResetSkillStoneEnhanceLv(uid, [&](const StuffData::Stuffs& list) { shown += Listed(list); });
    });
    // The text is appended to on each callback, so one after the refusal would show the list
    // twice. The stone itself leads the refund.
    EXPECT_EQ(shown, "SkillStone 1 x1, " + refund);
    EXPECT_EQ(Owned(uid).EnhanceLv, 1);
}

TEST_F(StoneTest, AscendingOpensAffixesAndAResetReturnsTheMaterials) {
    const int64_t uid = Give(1);
    const int64_t material = Give(1);
    // A stone of the same ID serves as material, one of ID 2 doesn't.
    EXPECT_TRUE(SkillStoneHelper::MeetAscendRequest(&Owned(uid), &Owned(material)));
    EXPECT_FALSE(SkillStoneHelper::MeetAscendRequest(&Owned(uid), &Owned(Give(2))));
    EXPECT_TRUE(Owned(uid).CanAscend(false));
    int32_t reported = 0;
    const auto report = [&](SkillStone* stone, const StuffData::Stuffs&) { reported += stone->AscendID; };
    RefuseThenAccept("AscendSkillStone", [&] { Stones().RequestAscendSkillStone(uid, {material}, {}, report); });
    // The sum is 2 only if the callback came once, with the stone already at its new step.
    EXPECT_EQ(reported, 2);
    EXPECT_FALSE(Stones().HasSkillStone(material));
    // The material stone is used up. Passing true also counts fodder, which the next steps use.
    EXPECT_FALSE(Owned(uid).CanAscend(false));
    EXPECT_TRUE(Owned(uid).CanAscend(true));

    AscendWithFodder(uid, 5);
    EXPECT_EQ(Owned(uid).GetAllActiveAffixes().size(), 4u);
    EXPECT_EQ(SkillStoneHelper::GetNewActiveAffixesTypes(1, 4),
              (std::vector{std::pair{AffixesType::Core, config::Quality::Rare},
                           std::pair{AffixesType::Advanced, config::Quality::Epic}}));
    auto preview = Stones().RequestResetSkillStonePreviewStuff(uid);
    game.Settle();
    EXPECT_EQ(Listed(preview.Result().value()), "Fodder 23 x3");

    RefuseThenAccept("SkillStoneRecycle", [&] { Stones().RequestResetSkillStoneAscend(uid); });
    // The reset takes back the last step, from 5 to 4, and not the whole ascension. At step 4
    // there is nothing more to return.
    EXPECT_EQ(Owned(uid).AscendID, 4);
    EXPECT_FALSE(SkillStoneHelper::CanReturnResource(&Owned(uid)));
}

TEST_F(StoneTest, AQuickAscensionReplacesTheStonesOfOneType) {
    game.Command("give $player SkillStone 2 4");
    game.Command("give $player SkillStone 11 2");
    RefuseThenAccept("SkillStoneQuickAscend", [&] { (void)Stones().RequestQuickAscend(SkillStoneType::Smash); });
    // The Smash stones are used up, while the Special ones given alongside must be untouched.
    EXPECT_FALSE(Stones().HasStoneTypeCanQuickAscend(SkillStoneType::Smash));
    EXPECT_TRUE(Stones().HasStoneTypeCanQuickAscend(SkillStoneType::Special));

    auto task = Stones().RequestQuickAscend(SkillStoneType::Special);
    game.Settle();
    const QuickAscendResult result = task.Result();
    ASSERT_FALSE(result.Ascended.empty());
    // The result must refer to the stones now owned, not to copies or to objects that the
    // ascension replaced.
    EXPECT_EQ(result.Ascended[0].Get(), &Owned(result.Ascended[0]->UID));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(StoneTest, ARerolledAffixAwaitsTheChoiceAcrossLogins) {
    const int64_t uid = Give(5);
    const auto affix = [&] { return Owned(uid).GetAffixInitialIDByType(AffixesType::Core); };
    const int32_t first = affix();
    const auto reroll = [&] {
        Stones().RequestResetSkillStoneAffix(uid, AffixesType::Core, {}, {StuffFactory::GenerateFodder(23, 1)});
    };
    RefuseThenAccept("ResetSkillStone", reroll);
    EXPECT_EQ(Owned(uid).HasReplaceTemporaryInitialID(), AffixesType::Core);
    // While a rerolled affix awaits its choice, another reroll must not reach the server, so the
    // count of requests stays the same.
    const int sent = game.RequestCount("ResetSkillStone");
    reroll();
    game.Settle();
    EXPECT_EQ(game.RequestCount("ResetSkillStone"), sent);
    // Passing false discards the new affix, so the first one stays and a further reroll is
    // possible.
    RefuseThenAccept("ChoiceResetSkillStoneAffix", [&] { Stones().RequestChooseResetSkillStoneAffix(uid, false); });
    EXPECT_EQ(affix(), first);

    Stones().RequestResetSkillStoneAffix(uid, AffixesType::Core, {&Owned(Give(6))}, {});
    game.Settle();
    // A copy keeps the pending ID for the comparison, as the choice changes the live stone.
    const Ref<SkillStone> pending = Owned(uid).Copy();
    Stones().RequestChooseResetSkillStoneAffix(uid, true);
    game.Settle();
    EXPECT_NE(affix(), first);
    EXPECT_EQ(affix(), pending->GetReplaceTemporaryInitialID(AffixesType::Core));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(StoneTest, AMorphResetRefundsTheFodder) {
    const int64_t uid = Give(1);
    EXPECT_FALSE(Owned(uid).CanMorph());
    AscendWithFodder(uid, 6);
    EXPECT_TRUE(Stones().HasAnySkillStoneCanMorph(SkillStoneType::Smash));
    // Counted after the ascension, so only the morphs' own cost has to come back.
    const int32_t fodder = HeldFodder(23);
    for (int i = 0; i < 2; i++) {
        // Calls the server directly, past the controller. The login below makes the client take
        // the stone as the server has it.
        network::NetManager::Call<protocol::MessageID::SkillStoneMorph>({.Uid = uid}, {});
        game.Settle();
    }
    game.LogInAgain();
    EXPECT_EQ(Owned(uid).GetAllActiveAffixes().size(), 7u);
    RefuseThenAccept("SkillStoneMorphReset", [&] { (void)Stones().RequestResetMorphLv(uid); });
    EXPECT_EQ(HeldFodder(23), fodder);
}

TEST_F(StoneTest, TheBestNewStoneOfEachTypeHasTheStrongRedDot) {
    const int64_t seen = Give(1);
    const int64_t lesser = Give(11);
    const int64_t best = Give(11);
    AscendWithFodder(best, 2);
    EXPECT_FALSE(Owned(best).IsNew()) << "ascending it counts as seeing it";
    EXPECT_TRUE(Owned(lesser).IsNew());
    // The best stone of a type suppresses the dot of a lesser one even when it is no longer new
    // itself.
    EXPECT_FALSE(Stones().HasStrongRedDot(Owned(lesser)));

    // Added on the client alone, with an ID whose type differs from the stones above. A UID of 0
    // is refused and never counts as new.
    const auto stone = Make<SkillStone>(999999, 12, 3, 1, false, std::vector<SkillStoneAffix>(), 0);
    Stones().AddSkillStone(*stone);
    EXPECT_TRUE(Stones().HasStrongRedDot(*stone)) << "stones of other types don't compete";
    EXPECT_FALSE(Stones().AddSkillStone(*Make<SkillStone>(0, 12, 3, 1, false, std::vector<SkillStoneAffix>(), 0)));
    EXPECT_FALSE(Stones().IsNewSkillStone(0));

    // Viewing is sent to the server, so the mark outlasts the login, while the unviewed stone
    // stays new.
    Stones().ViewSkillStoneID(seen);
    game.Settle();
    game.LogInAgain();
    EXPECT_FALSE(Owned(seen).IsNew());
    EXPECT_TRUE(Owned(lesser).IsNew());
}

TEST_F(StoneTest, AttributesFollowTheTables) {
    config::UseSampleBut({{"SkillStone", R"([{"ID": 1, "Attack": 2}])"},
                          {"SkillStoneGrow", R"([{"Level": 1, "Attack": 100}])"},
                          {"SkillStoneAscend", R"([{"ID": 1, "Mul_Attack": 1.5, "Add_Attack": 10}])"}});
    const auto effects = SkillStoneHelper::GetPropertyEffects(1, 1, 1);
    ASSERT_EQ(effects.size(), 6u);
    // The ascension applies to the level's value first and the stone's factor last: (100 * 1.5 +
    // 10) * 2 = 320. Multiplying by the factor before adding would give 310.
    EXPECT_EQ(effects[0], (battle::PropertyEffect{config::Attribute::Attack, {}, 320}));
    // Without a matching row the list is empty, rather than six effects of zero.
    EXPECT_TRUE(SkillStoneHelper::GetPropertyEffects(1, 1, 2).empty());
}

} // namespace
} // namespace client
