// A player who improves things at random, while the server refuses some of the requests.
#include "BattleAttributes.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/equipment/EquipmentStrengthenController.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/talents/TalentController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroAwakenDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/TalentSetDefine.h"

#include <random>

namespace client {
namespace {

// Takes random steps as a player would, each one a gift or a request that the client's own checks
// currently allow. IfOffered and Send share the work around a request: they log it, have about one
// in five refused, and let the game settle before the next step. All choices come from one seeded
// generator, so the order of the Below calls is part of what a seed means; adding or removing a
// draw changes every later step of that seed.
class CultivationTest : public AdvancedTest, public testing::WithParamInterface<int> {
protected:
    // Picks one of the eight kinds with equal chance. A kind may end up sending nothing when its
    // random choice isn't on offer.
    void TakeRandomStep() {
        static constexpr void (CultivationTest::*kinds[])() = {
            &CultivationTest::Obtain,         &CultivationTest::ImproveWeapon,      &CultivationTest::ImproveStone,
            &CultivationTest::ImproveRetinue, &CultivationTest::ImproveHero,        &CultivationTest::ChangeEquipment,
            &CultivationTest::ChangeTalents,  &CultivationTest::StrengthenEquipment};
        (this->*kinds[Below(std::size(kinds))])();
    }

    // Printed by the failing checks, so that the path to a failure can be followed.
    std::string steps; // since the last comparison

private:
    // What an ascension consumes: the items given up by UID, and the fodder that fills the gap.
    // When `suffice` is false the fodder is left empty, and the request must not be sent.
    struct Materials {
        std::vector<int64_t> uids;
        std::vector<Ref<Fodder>> fodder;
        bool suffice = false;
    };

    // Gives 0 to count - 1. The count must not be zero, since the remainder would be undefined, so
    // callers have to pass non-empty lists to AnyOf.
    int32_t Below(size_t count) { return static_cast<int32_t>(random_() % count); }
    template <class T>
    T AnyOf(const std::vector<T>& list) {
        // Returned by value, so a chosen Ref keeps its object even if the controller's list is
        // rebuilt by a later answer.
        return list.at(Below(list.size()));
    }
    HeroData& AnyHero() {
        // Draws from the heroes 1 to 3 and starts over when the hero isn't activated. This ends
        // only because at least one of them is.
        const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(1 + Below(3));
        return hero->IsActivated() ? *hero : AnyHero();
    }

    // What the client offers must be accepted by the server, unless the test has it refused. `request` returns nothing
    // and gets the callback for its success.
    void IfOffered(bool isOffered, std::string_view message, const std::function<void(Action)>& request) {
        if (!isOffered) return;
        const bool isRefused = Below(5) == 0;
        steps += Format("{0}{1}, ", message, isRefused ? " (refused)" : "");
        // The refusal has to be set up before the request goes out, or it would hit the next
        // message of that name.
        if (isRefused) game.RefuseNext(message);
        // The counter is shared because the callback may outlive this call. Counting rather than
        // setting a flag also catches a callback that runs twice.
        const auto successes = std::make_shared<int>();
        request([successes] { ++*successes; });
        game.Settle();
        // An accepted request must report success exactly once and a refused one not at all. A
        // request that the server rejects on its own fails here too, which exposes an offer the
        // client should not have made.
        EXPECT_EQ(*successes, isRefused ? 0 : 1) << steps;
    }
    // For requests without a callback.
    void Send(bool isOffered, std::string_view message, const std::function<void()>& request) {
        // With no callback to count, the outcome is judged only by the comparison of holdings at
        // the end of the round.
        if (!isOffered) return;
        steps += Format("{0}, ", message);
        if (Below(5) == 0) game.RefuseNext(message);
        request();
        game.Settle();
    }

    // Spare items first, then the general fodder.
    template <class Item, class IsFree>
    static Materials MaterialsFor(const Item& item, const std::vector<Ref<Item>>& owned, IsFree isFree) {
        // Takes accepted and free items in the order of the list until the needed number is
        // reached.
        const AscensionNeeds needs = item.Needs();
        Materials materials;
        for (const Ref<Item>& one : owned)
            if (std::ssize(materials.uids) < needs.Num && needs.Accepts(item.Key(), one->Key()) && isFree(*one))
                materials.uids.push_back(one->UID);
        // If three are needed and two spare items were found, one is missing, and the cost becomes
        // two UIDs and a single fodder. With nothing missing, no fodder is looked up or added.
        const int32_t missing = needs.Num - static_cast<int32_t>(materials.uids.size());
        materials.suffice = missing == 0 || FodderController::Instance().IsEnough(needs.FodderID, missing);
        if (missing > 0 && materials.suffice) materials.fodder = {Make<Fodder>(needs.FodderID, missing)};
        return materials;
    }

    void Obtain() {
        static constexpr const char* gifts[] = {
            "Weapon 1 3",    "Weapon 3 2",   "Weapon 11 1",  "SkillStone 1 3", "SkillStone 5 2", "SkillStone 11 2",
            "Retinue 1 3",   "Equip 1 2",    "Hero 2 1",     "Hero 3 1",       "HeroSkin 11 1",  "HeroExp 1 777",
            "Token 2 90000", "Token 12 900", "Fodder 1 900", "Fodder 2 300",   "Money 0 5"};
        // Gifts keep materials and currency coming, so that the improvements remain affordable
        // over many steps.
        const char* gift = gifts[Below(std::size(gifts))];
        steps += Format("{0}, ", gift);
        game.Command(Format("give $player {0}", gift));
        game.Settle();
    }

    void ImproveWeapon() {
        WeaponController& weapons = WeaponController::Instance();
        HeroData& hero = AnyHero();
        // Half of the draws take the weapon the hero wears, so that worn weapons are improved
        // often enough to matter for the attributes in battle.
        const Ref<Weapon> weapon = Below(2) ? hero.CurEquippedWeapon() : AnyOf(weapons.GetWeapons());
        const int64_t uid = weapon->UID;
        switch (Below(7)) {
        case 0:
        case 1:
            // Capturing by reference works because IfOffered calls the lambda before it returns.
            // Only `done` is kept for later, and it is passed on by value.
            return IfOffered(weapon->CanStrengthen(), "WeaponStrengthen",
                             [&](Action done) { weapons.RequestStrengthenWeapon(uid, Below(4) == 0, done); });
        case 2: {
            // A weapon that some hero wears is never offered as material.
            const Materials cost =
                MaterialsFor(*weapon, weapons.GetWeapons(), [](const Weapon& one) { return !one.EquippedHero(); });
            return IfOffered(weapon->CanAscend() && cost.suffice, "WeaponAscend",
                             [&](Action done) { weapons.RequestAscendWeapon(uid, cost.uids, cost.fodder, done); });
        }
        case 3:
            // Only a weapon that nobody wears is put on here, so this step never takes one from
            // another hero.
            return IfOffered(!weapon->EquippedHero() && HeroDataHelper::CanEquipWeapon(&hero, weapon), "WeaponTakeOn",
                             [&](Action done) { weapons.RequestTakeOnWeapon(hero.ID, uid, done); });
        case 4: return Send(weapon->CanResetLevel(), "WeaponRecycle", [&] { weapons.RequestResetLevel(*weapon); });
        case 5: return Send(weapon->CanResetQuality(), "WeaponRecycle", [&] { weapons.RequestResetQuality(*weapon); });
        default:
            return Send(weapons.HasAnyWeaponCanQuickAscend(), "WeaponQuickAscend",
                        [&] { (void)weapons.RequestQuickAscendWeapon(); });
        }
    }

    void ImproveStone() {
        SkillStoneController& stones = SkillStoneController::Instance();
        HeroData& hero = AnyHero();
        const std::vector<Ref<SkillStone>> worn = hero.GetSkillStones();
        // A hero without stones falls back to the full list, because AnyOf can't draw from an
        // empty one.
        const Ref<SkillStone> stone = AnyOf(Below(2) && !worn.empty() ? worn : stones.GetAllSkillStones());
        const int64_t uid = stone->UID;
        // Adapts the plain callback to requests that pass results to theirs; the arguments are
        // ignored.
        const auto then = [](Action done) { return [done](auto&&...) { done(); }; };
        switch (Below(9)) {
        case 0:
            return IfOffered(SkillStoneHelper::CanEnhance(stone), "SkillStoneStrengthen",
                             [&](Action done) { stones.RequestEnhanceSkillStone(uid, Below(4) == 0, done); });
        case 1:
        case 2: {
            // Locked stones and stones that a hero wears are kept out of the materials.
            const Materials cost = MaterialsFor(*stone, stones.GetAllSkillStones(), [](const SkillStone& one) {
                return !one.IsLock && !SkillStoneHelper::Owner(&one);
            });
            return IfOffered(stone->CanAscend(true) && cost.suffice, "AscendSkillStone", [&](Action done) {
                stones.RequestAscendSkillStone(uid, cost.uids, cost.fodder, then(done));
            });
        }
        case 3: {
            // The hero who wears it would get the other one for it.
            const Maybe<HeroData> wearer = SkillStoneHelper::Owner(stone);
            // Allowed if nobody wears the stone, if this hero wears it already, or if its wearer
            // could take what this hero has of the same type. For example, if hero 2 wears the
            // stone and hero 1 is to get it, hero 2 must be able to equip hero 1's stone.
            const bool canSwap =
                !wearer || wearer.Get() == &hero ||
                HeroDataHelper::CanEquipSkillStone(wearer, hero.GetEquippedSkillStoneByType(stone->SkillStoneType()));
            return IfOffered(
                canSwap && HeroDataHelper::CanEquipSkillStone(&hero, stone), "SetSkillStone",
                [&](Action done) { HeroController::Instance().RequestAttachSkillStone(hero.ID, uid, done); });
        }
        case 4:
            return IfOffered(SkillStoneHelper::CanResetEnhanceLv(stone), "SkillStoneRecycle",
                             [&](Action done) { stones.RequestResetSkillStoneEnhanceLv(uid, then(done)); });
        case 5:
            return IfOffered(SkillStoneHelper::CanResetAscendID(stone), "SkillStoneRecycle",
                             [&](Action done) { stones.RequestResetSkillStoneAscend(uid, then(done)); });
        case 6:
            // Toggles the lock, so stones keep moving in and out of the set that may serve as
            // material.
            return IfOffered(true, "LockSkillStone",
                             [&](Action done) { stones.RequestLockSkillStone(uid, !stone->IsLock, done); });
        case 7:
            return Send(stones.HasStoneTypeCanQuickAscend(stone->SkillStoneType()), "SkillStoneQuickAscend",
                        [&] { (void)stones.RequestQuickAscend(stone->SkillStoneType()); });
        default: return Reroll(*stone);
        }
    }

    // A stone with an undecided result from an earlier reroll gets only the choice between keeping
    // and replacing; a further reroll has to wait for a later step.
    void Reroll(const SkillStone& stone) {
        SkillStoneController& stones = SkillStoneController::Instance();
        if (stone.HasReplaceTemporaryInitialID())
            return IfOffered(true, "ChoiceResetSkillStoneAffix",
                             [&](Action done) { stones.RequestChooseResetSkillStoneAffix(stone.UID, Below(2), done); });
        // A copy, so the type and the price sent are those that the checks below were made with.
        const SkillStoneAffix affix = *stone.GetAffixByType(AffixTypes[Below(AffixTypes.size())]);
        // More than one candidate is required, since with a single one a reroll would have nothing
        // to choose from.
        const bool isOffered = SkillStoneHelper::CanEnterAffixesResetView(&stone) && affix.CanReset() &&
                               stone.GetAffixActiveStateByType(affix.AffixType) &&
                               SkillStoneHelper::GetRandomAffixesCountByAffixesType(&stone, affix.AffixType) > 1;
        IfOffered(isOffered, "ResetSkillStone", [&](Action done) {
            stones.RequestResetSkillStoneAffix(stone.UID, affix.AffixType, {},
                                               {Make<Fodder>(affix.ResetNeedFodderID(), affix.ResetNeedNum())},
                                               [done](int64_t, const StuffData::Stuffs&) { done(); });
        });
    }

    void ImproveRetinue() {
        RetinueController& retinues = RetinueController::Instance();
        const Ref<RetinueData> retinue = AnyOf(retinues.GetAllRetinueData());
        switch (Below(6)) {
        case 0:
        case 1:
            // The position is drawn from the active slots, whether or not one is occupied or the
            // retinue is already placed elsewhere.
            return IfOffered(true, "SetRetinue", [&](Action done) {
                retinues.RequestRetinueFight(Below(retinues.ActiveRetinue().size()), *retinue, done);
            });
        case 2:
            return IfOffered(retinue->IsFightRetinue() || retinue->IsSupportRetinue(), "SetRetinue",
                             [&](Action done) { retinues.RetinueLeave(*retinue, done); });
        case 3: {
            // Only fighting retinues are held back. Supporting ones may be used up.
            const Materials cost = MaterialsFor(*retinue, retinues.GetAllRetinueData(),
                                                [](const RetinueData& one) { return !one.IsFightRetinue(); });
            return IfOffered(retinue->CanAscend() && cost.suffice, "RetinueAscend", [&](Action done) {
                retinues.RequestAscendRetinueData(retinue->UID, cost.uids, cost.fodder, done, true);
            });
        }
        case 4:
            return Send(retinue->CanResetAscendID(), "RetinueRecycle", [&] { retinues.RequestResetQuality(*retinue); });
        default: return QuickAscendRetinues();
        }
    }

    void QuickAscendRetinues() {
        RetinueController& retinues = RetinueController::Instance();
        // Get serves as the predicate: an empty slot yields a null pointer and isn't counted.
        const auto supporters = [&] {
            return std::ranges::count_if(retinues.SupportRetinues(), &Ref<RetinueData>::Get);
        };
        const auto before = supporters();
        // The simulation has to run before the request, because it predicts from the retinues that
        // are still there.
        const bool warns = retinues.SimulateQuickAscend();
        IfOffered(retinues.HasCanQuickAscend(), "RetinueQuickAscend",
                  [&](Action done) { retinues.RequestRetinueQuickAscend(done); });
        // Without a warning the number of supporters must be unchanged; with one, any number
        // passes. A refused request passes as well, since it uses up nothing.
        EXPECT_TRUE(warns || supporters() == before) << "a supporter was used up without a warning: " << steps;
    }

    void ImproveHero() {
        HeroController& heroes = HeroController::Instance();
        HeroData& hero = AnyHero();
        // The steps already taken give the index of the next one: with two awakenings in the list,
        // step 2 is asked for.
        const auto step = static_cast<int32_t>(hero.AwakenedList.size());
        switch (Below(5)) {
        case 0:
        case 1:
            return IfOffered(heroes.CanUpgrade(hero.ID), "UpgradeHero", [&](Action done) {
                (void)heroes.RequestUpgradeHero(hero.ID, HeroDataHelper::GetHeroExpCostFodderID(&hero),
                                                HeroDataHelper::GetNextLvNeedFodderNum(&hero),
                                                [done](bool) { done(); });
            });
        case 2:
            return IfOffered(heroes.CanAwaken(hero, step), "AwakenHero",
                             [&](Action done) { heroes.RequestAwakenHero(hero.ID, done); });
        case 3:
            // There is something to return only if experience fodder has been spent on this hero.
            return IfOffered(hero.AccConsumeHeroExpCostFodderNum > 0, "RecycleHeroExp", [&](Action done) {
                heroes.RequestReturnAllHeroExpCostFodder(hero.ID, [done](const StuffData::Stuffs&) { done(); });
            });
        default:
            // This also decides whose attributes are compared at the end of the test, since that
            // reads the fighting hero's ID.
            return IfOffered(true, "SetFightHero",
                             [&](Action done) { heroes.RequestSwitchFightingHero(hero.ID, done); });
        }
    }

    void ChangeEquipment() {
        EquipmentController& worn = EquipmentController::Instance();
        const Ref<EquipData> piece = AnyOf(EquipmentBagController::Instance().GetOwnAllEquip());
        const std::optional<int32_t> wearer = EquipmentBagController::Instance().GetWearerID(*piece);
        const int32_t hero = AnyHero().ID;
        const Maybe<EquipData> own = worn.GetWearEquip(hero, piece->PartType);
        // An empty wearer never equals a hero's ID, so a piece that nobody wears counts as an
        // attachment.
        IfOffered(true, wearer == hero ? "DetachEquip" : "AttachEquip", [&](Action done) {
            // The order of these cases matters: the wearer is dereferenced only after the empty
            // case has returned. If hero 1 is drawn and hero 2 wears the piece, hero 1 simply
            // takes it when that part is free; otherwise the two swap pieces. A piece without a
            // wearer uses the first kind of attachment even if the hero already wears another one.
            if (wearer == hero) return worn.RequestDetachEquip(piece, hero, false, done);
            if (!wearer) return worn.RequestAttachEquipNoReplaceCall(piece, hero, done);
            if (!own) return worn.RequestAttachEquipHasReplaceCall(piece, hero, *wearer, done);
            worn.RequestReplaceEachEquipCall(own, hero, piece, *wearer, done);
        });
    }

    void StrengthenEquipment() {
        EquipmentStrengthenController& strengthening = EquipmentStrengthenController::Instance();
        const Ref<EquipData> piece = AnyOf(EquipmentBagController::Instance().GetOwnAllEquip());
        // The controller holds the selection between calls, so the piece is set first, then the
        // bag is updated and filled from.
        strengthening.CurrentStrengthenEquip = piece;
        strengthening.UpdateStrengthenBag();
        // Each material has a chance of one in four to be added, in an amount from 1 to 30. Often
        // none is chosen, and then nothing is offered.
        for (const Ref<StuffData>& material : strengthening.StrengthenBag)
            if (Below(4) == 0) strengthening.AddMaterial(*material, 1 + Below(30));
        const bool isOffered =
            !piece->IsMaxStrengthen() && !strengthening.StrengthenMats.empty() &&
            TokenController::Instance().IsTokenEnough(config::Token::Gold, strengthening.GetStrengthenCostGold());
        // The level predicted for the chosen materials, read before the request changes the piece.
        // The callback compares it with the level that the piece really gets.
        const int32_t reached = strengthening.GetEquipStrengthenCurLevel();
        IfOffered(isOffered, "StrengthenEquip", [&](Action done) {
            strengthening.RequestStrengthen(*piece, [=, this](const EquipData& after) {
                EXPECT_EQ(after.StrengthenLv, reached) << steps;
                done();
            });
        });
        // Runs after the answer has settled, and also when nothing was sent, so that no selection
        // is carried into a later step.
        strengthening.Clear();
    }

    void ChangeTalents() {
        PublicTalentController& shared = PublicTalentController::Instance();
        // Zero stands for the talent tree that all heroes share, drawn one time in three; hero IDs
        // start at 1.
        const int32_t hero = Below(3) == 0 ? 0 : AnyHero().ID;
        const Ref<TalentSetData> tree = hero == 0 ? shared.TalentSetData().Get()
                                                  : HeroController::Instance().GetHeroData(hero)->TalentSetData.Get();
        // Brings the states of the nodes up to date before one of them is judged, since other
        // steps may have changed what can be activated.
        tree->RefreshAllState();
        const TalentNodeData& node = *AnyOf(tree->NodeDataList());
        if (!node.IsActivatedTalent())
            return IfOffered(node.CanActivateNow(), "ActivateTalent", [&](Action done) {
                const auto type = hero == 0 ? protocol::TalentType::PublicTalent : protocol::TalentType::HeroTalent;
                TalentController::Instance().RequestActivateTalent(tree, node.ID, type, hero, [=] {
                    // Counts the nodes that can be activated, from their stored states and without
                    // refreshing them.
                    const auto countOpen = [&] {
                        return std::ranges::count(tree->NodeDataList(), ActivateState::CanActivate,
                                                  &TalentNodeData::ActivateState);
                    };
                    // By the time of the callback the client must have updated the stored states
                    // itself. If the refresh changes the count, the view would have shown outdated
                    // nodes.
                    const auto open = countOpen();
                    tree->RefreshAllState();
                    EXPECT_EQ(open, countOpen());
                    done();
                });
            });

        // Resetting one node can involve others, so the price is worked out from the summed costs
        // of all the nodes returned here.
        const std::vector<int32_t> ids = PublicTalentController::GetResetNodeIDs(node);
        int32_t spent = 0;
        for (const int32_t id : ids) spent += tree->GetTalentNodeData(id)->TalentSetDefine()->CostGoodsNum;
        const Ref<StuffData> price = Make<Fodder>(config::Global::Define()->PublicTalentResetFodderID,
                                                  PublicTalentController::GetResetTalentCostFodderNum(spent));
        // Only one draw in three goes through, so that the trees can grow between resets.
        Send(Below(3) == 0, hero == 0 ? "ResetPublicTalent" : "ResetTalent", [&] {
            if (hero == 0) return (void)shared.RequestResetPublicTalent({price}, ids, node.ID);
            (void)TalentController::Instance().RequestResetTalent(hero, {price}, ids, node.ID);
        });
    }

    // The same seed repeats the same draws. The standard fixes the output of mt19937, and Below
    // uses a plain remainder instead of a library distribution, whose results may differ between
    // implementations.
    std::mt19937 random_{static_cast<uint32_t>(GetParam())};
};

TEST_P(CultivationTest, ClientServerAndBattleAgreeAfterAnyOrderOfRequests) {
    for (int round = 0; round < 8; round++) {
        steps.clear();
        // Eight rounds of 50 make 400 steps per seed. Comparing after each round keeps the log of
        // a failure down to the steps since the last agreement.
        for (int i = 0; i < 50; i++) TakeRandomStep();
        ASSERT_EQ(game.HoldingsDifferences(), "") << steps;
    }
    // Read after the last comparison, with no request pending, so the run starts from the state
    // that these attributes describe.
    const auto shown = AttributeUtility::GetPropertiesFromAll(HeroController::Instance().FightHeroID());
    AdventureController::Instance().RequestStartFight(3);
    ExpectTheHallsAttributesInBattle(game, shown);
}

// The end of the range is exclusive, so the seeds are 1, 2 and 3.
INSTANTIATE_TEST_SUITE_P(Seeds, CultivationTest, testing::Range(1, 4));

} // namespace
} // namespace client
