// The game rules of the sandbox server: what each feature costs and gives, and what it rejects.
#include "network/SandboxTest.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "config/enums/GoodsType.h"
#include "config/enums/MailType.h"
#include "protocol/MsgRegister.h"
#include "protocol/Schema.h"

#include <algorithm>
#include <limits>
#include <map>
#include <numeric>
#include <regex>
#include <set>

namespace network {

namespace {

// A player's requests, in order. In the arguments "@weapon11" is the id of the first weapon of kind 11, "@weapon11.1"
// of the second, and "@bob" is the player with that name. ">give" is a server command, in which "$" is the player. A
// step "@bob" switches to Bob.
struct Step {
    const char* request;
    // Written in a short form that Json completes, after Resolve has put in the ids.
    const char* arguments = ""; // id: 1, name: 'Ann'
    // Checked for requests but not for server commands, which have no code. There it is given just
    // to reach the expected change behind it.
    Code code = Code::Success;
    // The expected change of the player's items: "Token2-300 Fodder1+3 Weapon+1"; "?" if it is random.
    const char* change = "";
    // Expected text in the reply.
    const char* told = "";
};

// Plays scripts of steps against the sandbox server and checks the code, the items and the text of
// each reply. Requests take the client's way through NetManager, while the items are read from the
// server's own state before and after a step, so a wrong price shows even if the reply looks
// right. `player` is whoever is logged in at the moment; `players` remembers the ids of those who
// were, so that steps can name them.
class SandboxRules : public SandboxTest {
protected:
    SandboxRules() { Become("ann"); }

    // Ends the current session first and then logs in under the name, so that the requests that
    // follow belong to that player. The id is stored after the login, when `player` already has
    // the new value.
    void Become(const std::string& name) {
        NetManager::Stop();
        Connect(LogIn(name));
        players["@" + name] = player;
        Call<MessageID::InitGameActivityData>(); // triggers the start of the day
    }

    std::string Command(std::string line) {
        // The dollar sign is escaped because it would mean the end of the text in a regular
        // expression. For the player 12 "pay $-1" becomes "pay 12-1", which is that player's first
        // order.
        return server.Command(std::regex_replace(line, std::regex(R"(\$)"), std::to_string(player)));
    }
    // Reads a part of the player's data directly from the server, as JSON. The name has to be that
    // of the message type M, since it chooses what the server prints.
    template <class M>
    M State(const std::string& name) {
        return FromJson<M>(Command("state $ " + name));
    }

    // The player's items by name, with their number; individual pieces are counted together.
    std::map<std::string, int64_t> Holdings() {
        const auto own = State<StuffCollection>("StuffCollection");
        std::map<std::string, int64_t> held;
        for (const auto& [id, num] : own.Token.OrEmpty().Own) held["Token" + std::to_string(id)] = num;
        for (const auto& [id, num] : own.Fodder.OrEmpty().Own) held["Fodder" + std::to_string(id)] = num;
        for (const auto& [id, num] : State<GiftPackData>("GiftPackData").GiftPack)
            held["GiftPack" + std::to_string(id)] = num;
        // The entries of a monster have a number, so the numbers are added up over all kinds. The
        // pieces below are counted one by one, because each has an entry of its own.
        for (const auto& [id, monster] : own.Monster.OrEmpty().Own) held["Monster"] += monster.Num;
        held["Weapon"] = static_cast<int64_t>(own.Weapon.OrEmpty().Own.size());
        held["SkillStone"] = static_cast<int64_t>(own.SkillStone.OrEmpty().Own.size());
        held["Retinue"] = static_cast<int64_t>(own.Retinue.OrEmpty().Own.size());
        held["Equip"] = static_cast<int64_t>(own.Equip.OrEmpty().Own.size());
        held["Hero"] = static_cast<int64_t>(own.Hero.OrEmpty().OwnList.size());
        held["Skin"] = static_cast<int64_t>(own.Hero.OrEmpty().OwnSkin.size());
        return held;
    }
    // Tells the difference in the form that a Step expects. The result follows the order of the
    // map, which sorts names as text: "Fodder12" comes before "Fodder2", and expected changes must
    // be written in that order. The second map is a copy because it serves as the work space.
    static std::string Compare(const std::map<std::string, int64_t>& before, std::map<std::string, int64_t> after) {
        // A name that is gone from `after` is created here with 0 and so shows its loss: 5 before
        // and nothing now gives -5. The minus sign comes with the number; the plus sign has to be
        // added.
        for (const auto& [name, num] : before) after[name] -= num;
        std::string changes;
        for (const auto& [name, num] : after)
            if (num != 0) changes += (changes.empty() ? "" : " ") + name + (num > 0 ? "+" : "") + std::to_string(num);
        return changes;
    }

    // The ids of the completed quests from `first` to `last`.
    std::string Completed(int32_t first, int32_t last) {
        const auto reply = Call<MessageID::InitGameQuestData>();
        std::string ids;
        for (const QuestInfo& quest : reply->QuestData->Quests)
            if (first <= quest.Id && quest.Id <= last && quest.Stats == QuestStatusType::Completed)
                ids += std::to_string(quest.Id) + " ";
        return ids;
    }

    // The items of all mails that aren't claimed yet.
    std::string Mails() {
        std::map<std::string, int64_t> items;
        const auto reply = Call<MessageID::PullMail>();
        for (const MailInfo& mail : reply->Mails)
            for (const Stuff& stuff : mail.StuffList)
                items[base::EnumName(config::GoodsType{stuff.Type}) + std::to_string(stuff.Id)] += stuff.Num;
        // Compared with nothing, the whole sum appears as a gain. Unlike in Holdings the names of
        // pieces contain their id too, for example "Weapon11+1".
        return Compare({}, items);
    }

    // Turns the short form into JSON: "id: 1, name: 'Ann'" becomes {"id":1, "name":"Ann"}. A word
    // counts as a key if a colon and a space follow it, which holds for the numeric keys of maps
    // as well: {23: 1} becomes {"23":1}.
    static std::string Json(const std::string& text) {
        const std::string quoted = std::regex_replace(text, std::regex("'"), "\"");
        return "{" + std::regex_replace(quoted, std::regex(R"((\w+): )"), "\"$1\":") + "}";
    }
    // Replaces the references to players and pieces by their ids. It asks the server for the
    // pieces at that moment, so "@weapon1.1" can mean another weapon in a later step, after one of
    // the same kind was used up.
    std::string Resolve(std::string text) {
        for (const auto& [name, id] : players) text = std::regex_replace(text, std::regex(name), std::to_string(id));
        static const std::regex piece(R"(@(weapon|stone|retinue|equip)(\d*)(?:\.(\d+))?)");
        std::smatch found;
        // Each round replaces the first reference by a number, which contains no reference, so the
        // loop ends. The new text is put together completely before it is assigned, because
        // `found` points into the old one.
        while (std::regex_search(text, found, piece)) {
            const auto own = State<StuffCollection>("StuffCollection");
            std::vector<int64_t> uids;
            const auto collect = [&](const auto& pieces) {
                // Without a kind, as in "@equip", each piece of the group is a candidate.
                for (const auto& [uid, one] : pieces)
                    if (found[2].length() == 0 || std::to_string(KindOf(one)) == found[2]) uids.push_back(uid);
            };
            if (found[1] == "weapon") collect(own.Weapon.OrEmpty().Own);
            if (found[1] == "stone") collect(own.SkillStone.OrEmpty().Own);
            if (found[1] == "retinue") collect(own.Retinue.OrEmpty().Own);
            if (found[1] == "equip") collect(own.Equip.OrEmpty().Own);
            // The place counts from the lowest uid, so the order of the server's map has no
            // influence.
            std::ranges::sort(uids);
            const size_t place = found[3].length() == 0 ? 0 : std::stoul(found[3]);
            // A piece that doesn't exist becomes -1. The request is still sent, and the reply's
            // code shows what is wrong.
            text = found.prefix().str() + std::to_string(place < uids.size() ? uids[place] : -1) + found.suffix().str();
        }
        return text;
    }
    template <class Piece>
    static int32_t KindOf(const Piece& piece) {
        // Decided when compiling, so a type needs just one of the two fields.
        if constexpr (requires { piece.Id; })
            return piece.Id;
        else
            return piece.Part;
    }

    // Runs the steps in order, each on the state that the one before left behind. The first
    // character decides: ">" is a command to the server, "@" a change of player, and everything
    // else the name of a message, which is filled from the arguments and sent.
    void Play(std::initializer_list<Step> steps) {
        for (const Step& step : steps) {
            const auto before = Holdings();
            if (step.request[0] == '>') {
                Command(step.request + 1);
                // An empty change means "not checked" for a command, but "nothing may change" for
                // a request. Commands that prepare a test can thus stay short.
                const std::string change = step.change[0] == 0 ? "" : Compare(before, Holdings());
                EXPECT_EQ(change, step.change) << step.request;
                continue;
            }
            if (step.request[0] == '@') {
                Become(step.request + 1);
                continue;
            }
            const auto id = base::ParseEnum<MessageID>(step.request);
            // An unknown name ends this script, since there would be nothing to send. The test
            // itself goes on after Play.
            ASSERT_TRUE(id) << step.request;
            const ExchangeInfo& exchange = *MsgRegister::Find(*id);
            const std::string arguments = Json(Resolve(step.arguments));
            // Some exchanges have no message body; they are sent with an empty one, and their
            // arguments aren't read.
            const AnyMessage request = exchange.request ? AnyMessage(*exchange.request) : AnyMessage();
            if (request) FromJson(*request.Type(), request.Data(), arguments);
            const Message reply = Wait(NetManager::CallAsync(*id, request));
            const std::string what = std::string(step.request) + " " + arguments;
            EXPECT_EQ(base::EnumName(reply.Code), base::EnumName(step.code)) << what;
            // A question mark is compared with itself and so accepts whatever happened.
            const std::string change = step.change[0] == '?' ? step.change : Compare(before, Holdings());
            EXPECT_EQ(change, step.change) << what;
            if (step.told[0] == 0) continue;
            // The text is looked for in the JSON as it is printed, without spaces after colons,
            // and 64-bit numbers stand in quotes there. A reply without a value becomes an empty
            // text, in which nothing is found.
            const std::string told = reply.Value ? ToJson(*reply.Value.Type(), reply.Value.Data()) : "";
            EXPECT_NE(told.find(step.told), std::string::npos) << what << "\n" << told;
        }
    }

    // The keys include the "@", so that Resolve can search for them as they are.
    std::map<std::string, int64_t> players;
};

// Two fodders cost 50 gold to use, and recycling returns the fodders but not the gold, for a fee.
// Buying costs 10 gold a piece, as 20 for 200 show. The order of 2000000000 would thus cost
// 20000000000, which exceeds 32 bits, and must still be refused as too expensive instead of
// wrapping to a small price. Negative numbers are refused because they would hand out what they
// should use up.
TEST_F(SandboxRules, HeroesLearnAndWakeUp) {
    Play({{">give $ Fodder 1 100"},
          {">give $ Fodder 101 20"},
          {">give $ Token 2 1000"},
          {"UpgradeHero", "id: 1, fodderId: 1, num: 2", Code::Success, "Fodder1-2 Token2-50", R"("lv":2)"},
          {"UpgradeHero", "id: 1, fodderId: 1, num: 5", Code::StrengthenLvMax}, // the character's level is too low
          {"UpgradeHero", "id: 1, fodderId: 1, num: -5", Code::ParamError},
          {"UpgradeHero", "id: 2, fodderId: 1, num: 5", Code::ParamError},
          {"RecycleHeroExp", "heroId: 1", Code::Success, "Fodder1+2 Token1-50", R"("heroLv":1)"},
          {"RecycleHeroExp", "heroId: 1", Code::RecycleHeroFodderFail},
          {"AwakenHero", "heroId: 1", Code::Success, "Fodder101-20"},
          {"AwakenHero", "heroId: 1", Code::ParamError}, // at level 20
          {"UnlockHero", "id: 2", Code::RecycleHeroFodderNotEnough},
          {">give $ Fodder 102 10"},
          {"UnlockHero", "id: 2", Code::Success, "Fodder102-10 Hero+1 SkillStone+2 Skin+1 Weapon+1"},
          {"UnlockHero", "id: 2", Code::ParamError},
          {"SetFightHero", "id: 2"},
          {"SetFightHero", "id: 3", Code::TalentHeroNotFound},
          {"PurchaseHeroUpgradeFodder", "fodderId: 1, fodderNum: 20", Code::Success, "Fodder1+20 Token2-200"},
          {"PurchaseHeroUpgradeFodder", "fodderId: 1, fodderNum: 2000000000", Code::StrengthenCostNotEnough},
          {"PurchaseHeroUpgradeFodder", "fodderId: 22, fodderNum: 1", Code::ParamError}});
}

// The lowest uid of kind 1 is the weapon that the hero holds, which is why it can't serve as
// material while the others can. A fodder number of -1 must not be balanced by a second weapon in
// the list. Weapon 11 is paid with two fodders and then used up for weapon 1. Resetting weapon 1
// brings it back with these two still in it, so that its own reset can return them.
TEST_F(SandboxRules, WeaponsGrowAndAscend) {
    Play({{">give $ Weapon 1 4"},
          {">give $ Fodder 2 3"},
          {"WeaponStrengthen", "uid: @weapon1", Code::Success, "Fodder2-3 Token2-40"},
          {"WeaponStrengthen", "uid: @weapon1", Code::WeaponStrengthenLvMax}, // at this character level
          {"WeaponAscend", "uid: @weapon1, costWeaponUids: [@weapon1]", Code::AscendWeaponIDNotMatch},
          {"WeaponAscend", "uid: @weapon1.1, costWeaponUids: [@weapon1]", Code::AscendCostWeaponHeroBind},
          {"WeaponAscend", "uid: @weapon1, costWeaponUids: [@weapon1.1, @weapon1.2]", Code::AscendWeaponNotEnough},
          {"WeaponLock", "weaponUid: @weapon1.1, lock: true"},
          {"WeaponAscend", "uid: @weapon1, costWeaponUids: [@weapon1.1]", Code::AscendCostWeaponLocked},
          {"WeaponAscend", "uid: @weapon1, costWeaponUids: [@weapon1.2]", Code::Success, "Weapon-1"},
          {"WeaponAscend", "uid: @weapon1, costWeaponUids: [@weapon1.1]", Code::AscendWeaponAscendIDNotMatch},
          {">give $ Fodder 21 2"},
          {"WeaponAscend", "uid: @weapon1, fodderNum: 1", Code::Success, "Fodder21-1"},
          {"WeaponAscend", "uid: @weapon1, fodderNum: 1", Code::Success, "Fodder21-1"},
          {"WeaponAscend", "uid: @weapon1, fodderNum: 1", Code::AscendWeaponNotEnough},
          {"WeaponAscend", "uid: @weapon1, fodderNum: -1, costWeaponUids: [@weapon1.1, @weapon1.2]",
           Code::AscendWeaponNotEnough},
          {"WeaponRecycle", "uid: @weapon1, type: 'Strengthen'", Code::Success, "Fodder2+3 Token2+40"},
          {"WeaponRecycle", "uid: @weapon1, type: 'Ascend'", Code::Success, "Fodder21+1"}, // within its quality
          {"WeaponRecycle", "uid: @weapon1, type: 'Ascend'"},
          {"WeaponQuickAscend", "", Code::Success, "Weapon-1"},

          {">give $ Weapon 11 2"}, // each step comes back as it was paid, also from a weapon that was paid itself
          {">give $ Fodder 22 2"},
          {"WeaponAscend", "uid: @weapon11, fodderNum: 2", Code::Success, "Fodder22-2"},
          {"WeaponAscend", "uid: @weapon1, costWeaponUids: [@weapon11]", Code::Success, "Weapon-1"},
          {"WeaponRecycle", "uid: @weapon1, type: 'Ascend'", Code::Success, "Weapon+1", R"("ascendLv":7)"},
          {"WeaponRecycle", "uid: @weapon11, type: 'Ascend'", Code::Success, "Fodder22+2"}});
}

// A reset of affixes stays open until the player has chosen, so a second one is refused in
// between. Two morphs cost 2 and 4 fodders, and their reset returns all 6. A conversion takes 2
// fodders for 1 better one; 3 and -1 also add up to 2 but are refused, because the negative part
// would be a gift.
TEST_F(SandboxRules, StonesRetinuesAndMorphs) {
    Play({{">give $ SkillStone 5 1"}, // rare: two affixes
          {">give $ Fodder 23 9"},
          {"ResetSkillStone", "uid: @stone5, affixType: 1, fodders: {23: 1}", Code::Success, "Fodder23-1",
           "resetAffixes"},
          {"ResetSkillStone", "uid: @stone5, affixType: 1, fodders: {23: 1}", Code::ParamError}, // must choose first
          {"ChoiceResetSkillStoneAffix", "uid: @stone5, useReset: true"},
          {"ChoiceResetSkillStoneAffix", "uid: @stone5, useReset: true", Code::ParamError},
          {"ResetSkillStone", "uid: @stone5, affixType: 2, fodders: {23: 1}", Code::ParamError}, // quality too low
          {"ResetSkillStone", "uid: @stone5, affixType: 1, fodders: {23: -1}", Code::AscendStoneNotEnough},
          {"SetSkillStone", "hero: 1, stone: @stone5"},
          {">give $ SkillStone 5 1"},
          {"AscendSkillStone", "uid: @stone5.1, costUid: [@stone5]", Code::AscendCostStoneHeroBind},
          {"AscendSkillStone", "uid: @stone5, costUid: [@stone5.1]", Code::Success, "SkillStone-1", R"("ascendId":4)"},

          {">give $ Weapon 11 1"},
          {">give $ Fodder 22 9"},
          {"WeaponMorph", "uid: @weapon11", Code::ParamError}, // not at this character level
          {">give $ Token 12 100000"},
          {"UpgradeCharacterLv", "", Code::Success, "?"},
          {"WeaponMorph", "uid: @weapon1", Code::ParamError}, // requires epic quality
          {"WeaponMorph", "uid: @weapon11", Code::Success, "Fodder22-2"},
          {"WeaponMorph", "uid: @weapon11", Code::Success, "Fodder22-4"},
          {"WeaponMorphReset", "uid: @weapon11", Code::Success, "Fodder22+6"},
          {"FodderConversion", "toId: 23, cost: {22: 2}", Code::Success, "Fodder22-2 Fodder23+1"},
          {"FodderConversion", "toId: 23, cost: {22: 3, 21: -1}", Code::ParamError},

          {">give $ Retinue 1 2"},
          {"SetRetinue", "retinueIndex: 0, retinueUid: @retinue1"},
          {"SetRetinue", "retinueIndex: 1, retinueUid: @retinue1.1"},
          {"RetinueAscend", "uid: @retinue1.1, costUids: [@retinue1]", Code::AscendCostRetinueHeroBind},
          {"RetinueAscend", "uid: @retinue1, costUids: [@retinue1.1]", Code::Success, "Retinue-1"},
          {"RetinueRecycle", "uid: @retinue1"}});                                         // nothing to reset
    // The retinue that served as material had been set at index 1. That entry must vanish with it,
    // or it would refer to a piece that no longer exists.
    EXPECT_FALSE(State<StuffCollection>("StuffCollection").Retinue->Retinue.Contains(1)); // it was used up
}

// Hero 3 isn't owned and can't wear anything. Node 102 needs node 101 first and then a higher
// character level. Resetting 101 returns 3 fodders, the 1 for itself and the 2 for node 102, which
// can't stay without it. The second reset finds nothing to return and is refused.
TEST_F(SandboxRules, EquipmentAndTalents) {
    Play({{">give $ Equip 1 3"},
          {">give $ Fodder 4 50"},
          {"AttachEquip", "uid: @equip, heroId: 1"},
          {"AttachEquip", "uid: @equip.1, heroId: 3", Code::EquipmentIdErr},
          {"StrengthenEquip", "uid: @equip, fodders: [{type: 4, id: 4, num: 10}]", Code::Success,
           "Fodder4-10 Token2-200"},
          {"StrengthenEquip", "uid: @equip, fodders: [{type: 4, id: 4, num: -10}]", Code::EquipmentStrengthenFodderErr},

          {">give $ Fodder 31 9"},
          {">give $ Token 12 100000"},
          {"ActivateTalent", "type: 'HeroTalent', id: 1, nodeId: 102", Code::TalentPreConditionNotMatch},
          {"ActivateTalent", "type: 'HeroTalent', id: 1, nodeId: 101", Code::Success, "Fodder31-1"},
          {"ActivateTalent", "type: 'HeroTalent', id: 1, nodeId: 102", Code::TalentCharacterLvNotEnough},
          {"UpgradeCharacterLv", "", Code::Success, "?"},
          {"ActivateTalent", "type: 'HeroTalent', id: 1, nodeId: 102", Code::Success, "Fodder31-2"},
          {"StartFight", "levelId: 1, modeId: 1", Code::Success, "", R"("talentId":[1,2])"}, // talents, not nodes
          {"ActivateTalent", "type: 'HeroTalent', id: 1, nodeId: 201", Code::TalentNodeIdNotMatchGroup},
          {"ResetTalent", "heroId: 1, nodeId: 101", Code::Success, "Fodder31+3 Token1-20"}, // including dependent nodes
          {"ResetTalent", "heroId: 1, nodeId: 101", Code::ResetTalentHeroErr}});
}

// Limits by the day end with the jump of 86400 seconds. The refused order takes no number, so the
// order that follows is $-1. A key that is named twice in one request pays once, and a key from an
// earlier request is answered with success but brings nothing, which the reply says in its text.
TEST_F(SandboxRules, ShopsAndOrders) {
    Play({{"Purchase", "shopId: 1, commodityId: 1", Code::Success, "Token2+1000"}, // free, once a day
          {"Purchase", "shopId: 1, commodityId: 1", Code::ShopCommodityLocked},
          {"Purchase", "shopId: 1, commodityId: 2", Code::Success, "Fodder1+100"}, // paid by watching an advert
          {"Purchase", "shopId: 1, commodityId: 2", Code::TooManyRequest},
          {"Purchase", "shopId: 1, commodityId: 2, costIndex: 1", Code::Success, "Fodder1+100 Token1-10"},
          {"Purchase", "shopId: 1, commodityId: 2, costIndex: 7", Code::ParamError},
          {"Purchase", "shopId: 2, commodityId: 2", Code::NotFound},
          {"Purchase", "shopId: 2, commodityId: 21", Code::ParamError}, // costs real money
          {"RefreshShopByHand", "shopId: 1", Code::Success, "Token1-10"},
          {">time 86400"},
          {"Purchase", "shopId: 1, commodityId: 1", Code::Success, "Token2+1000"},

          {"CreateIabOrder", "commodityId: 1", Code::ShopCommodityCfgError},
          {"CreateIabOrder", "commodityId: 32", Code::Success, "", "payment-notify"},
          {">pay $-1", "", Code::Success,
           "Fodder1+100 Fodder2+50 Token1+60 Token2+3000"},                 // the pack opens automatically
          {"CreateIabOrder", "commodityId: 32", Code::ShopCommodityLocked}, // once a day
          {"GetCumulativeShoppingReward", "activityId: 1, rewardDay: 1", Code::Success, "Fodder12+1"},
          {"GetCumulativeShoppingReward", "activityId: 1, rewardDay: 1", Code::AlreadyGetDaysReward},
          {"GetCumulativeShoppingReward", "activityId: 1, rewardDay: 3", Code::ShoppingDaysNotEnough},
          {">give $ GiftPack 2 1"},
          {"UseGiftPack", "giftId: 2, giftNum: 1, pick: [{index: 0, num: 1}]", Code::Success, "?"},
          {"UseGiftPack", "giftId: 2, giftNum: 1, pick: [{index: 0, num: 1}]", Code::GiftNumNotEnough},
          {"RewardSecretOrder", "keys: ['LULLABY', 'LULLABY', 'NIGHTMARE']", Code::Success, "Token1+100"},
          {"RewardSecretOrder", "keys: ['LULLABY']", Code::Success, "", "SecretOrderRewardRepeat"}});
}

// The fodder would pay for the outfit twice, so the refusal a week later is due to the outfit
// being owned, not to the price. The other offer is repeated weekly until the command `top` has
// left the player without a use for it. Both refusals say NotFound, since the commodity is no
// longer in the shop.
TEST_F(SandboxRules, NothingIsSoldThatWouldDoNothing) {
    Play({{">give $ Fodder 201 400"},
          {">give $ Token 7 100"},
          {"Purchase", "shopId: 22, commodityId: 103", Code::Success, "Fodder201-200 Skin+1"}, // an outfit
          {"Purchase", "shopId: 6, commodityId: 79", Code::Success, "Fodder101+5 Token7-50"},  // to wake a hero
          {">time 604800"},
          {"Purchase", "shopId: 22, commodityId: 103", Code::NotFound},
          {"Purchase", "shopId: 6, commodityId: 79", Code::Success, "Fodder101+5 Token7-50"},
          {">top $"},
          {">time 604800"},
          {"Purchase", "shopId: 6, commodityId: 79", Code::NotFound}});
}

// The occasion is accepted from both players, but it creates the offer for the first one alone.
// That shows when the timer is started: for Bob there is no gift 23 whose timer could run.
TEST_F(SandboxRules, AnAscendingBagIsOfferedOnlyToThoseWhoCanUseIt) {
    Play({{"TriggerGiftOccasion", "occasionType: 13"},
          {"TriggerGiftBeginTimer", "id: 23"},
          {"@bob"},
          {">top $"},
          {"TriggerGiftOccasion", "occasionType: 13"},
          {"TriggerGiftBeginTimer", "id: 23", Code::GiftTriggerIdError}});
}

TEST_F(SandboxRules, ARenewedCardPaysAsMuchWhetherOrNotWaitingDaysWereClaimedBefore) {
    // Plays the same story for a new player each time: buy, wait nine days, claim or don't, renew,
    // and then claim daily. It returns what the player owns at the end, so the two stories can be
    // compared by one number.
    const auto dropsOf = [&](const std::string& name, bool claimsFirst) {
        Become(name);
        Command("offer $ 13");
        Play({{"CreateIabOrder", "commodityId: 115"}, {">pay $-1", "", Code::Success, "Token1+20"}});
        Command("time 777600"); // nine days, of which two wait
        if (claimsFirst) Call<MessageID::GetSubscriptionDayReward>({.Id = 4});
        Play({{"CreateIabOrder", "commodityId: 115"}, {">pay $-2", "", Code::Success, "Token1+20"}});
        // Twelve claims, each on another day. Their replies aren't checked, because the sum tells
        // whether a day was lost or paid twice.
        for (int day = 0; day < 12; day++) {
            Call<MessageID::GetSubscriptionDayReward>({.Id = 4});
            Command("time 86400");
        }
        return Holdings()["Token1"];
    };
    // Two names are used so that neither story starts with the orders and claims of the other.
    const int64_t drops = dropsOf("bob", true);
    EXPECT_EQ(dropsOf("eve", false), drops);
}

// Covers what real money opens. A day of the subscription is worth 20 gems, so after two more days
// 40 are waiting. It also raises the maximum of energy, and the refresh fills up the 20 that are
// new, to 120. Growth rewards need a character level, and those of grade 1 a purchase as well. The
// last offer has expired after 90000 seconds, which are 25 hours, and can't be ordered any more.
TEST_F(SandboxRules, OffersForMoney) {
    Play({{"RewardFirstCharge", "tabIdx: 0", Code::ParamError},
          {"CreateIabOrder", "commodityId: 87"},
          {">pay $-1"},
          {"RewardFirstCharge", "tabIdx: 0", Code::Success, "Token2+5000 Weapon+1"},
          {"RewardFirstCharge", "tabIdx: 0", Code::ParamError}, // available tomorrow
          {">time 86400"},
          {"RewardFirstCharge", "tabIdx: 0", Code::Success, "Fodder12+6"},

          {"GetSubscriptionDayReward", "id: 1", Code::NotSubscription},
          {"CreateIabOrder", "commodityId: 41"},
          {">pay $-2", "", Code::Success, "Token1+60"},
          {"GetSubscriptionDayReward", "id: 1", Code::Success, "Token1+20"},
          {"GetSubscriptionDayReward", "id: 1", Code::AlreadyGetDayReward},
          {">time 172800"},
          {"GetSubscriptionDayReward", "id: 1", Code::Success, "Token1+40"},
          {"RefreshGameData", "refreshType: 1", Code::Success, "Token11+20", R"("curEnergyNum":120)"}, // higher maximum

          {"GetGrowthReward", "gradeId: 0, rewardId: 1", Code::NotMacthGrowthRewardCondition},
          {">give $ Token 12 100000"},
          {"UpgradeCharacterLv", "", Code::Success, "?"},
          {"GetGrowthReward", "gradeId: 0, rewardId: 1", Code::Success, "Token1+20"},
          {"GetGrowthReward", "gradeId: 0, rewardId: 1", Code::AlreadyGetGrowthReward},
          {"GetGrowthReward", "gradeId: 1, rewardId: 1", Code::GrowthRewardNotActive},

          {"CreateIabOrder", "commodityId: 81"}, // offered from level 5 on
          {"TriggerGiftBeginTimer", "id: 1"},
          {">time 90000"},
          {"CreateIabOrder", "commodityId: 81", Code::ShopCommodityLocked}}); // expired
}

// Ten draws are refused while the player can't pay for them. With 4 of Fodder12 and 200 gems they
// work, the gems making up for what is missing. Seven is not an allowed number of draws, whatever
// the player owns.
TEST_F(SandboxRules, CapsulesGiveWhatTheyPromise) {
    Play({{"Gashapon", "id: 1, times: 10", Code::GashaponCalcCostError},
          {">give $ Fodder 12 4"},
          {">give $ Token 1 100"}, // the player already has 100
          {"Gashapon", "id: 1, times: 7", Code::GashaponTimesError},
          {"Gashapon", "id: 1, times: 10", Code::Success, "?", R"("luckPoint")"},
          {">give $ Fodder 12 196"},
          {"SetWishSlots", "wishId: 1, slots: [{type: 7, id: 12}]"},
          {"SetWishSlots", "wishId: 1, slots: [{type: 7, id: 1}]", Code::ParamError}});
    // Together with the ten draws above these make 200, which is the limit of the day, so the next
    // attempt is refused.
    for (int i = 0; i < 19; i++) Play({{"Gashapon", "id: 1, times: 10", Code::Success, "?"}});
    Play({{"Gashapon", "id: 1, times: 10", Code::GashaponDailyMax}});
    // The first ten draws used up the 4 that were there, and 196 more were given. The other 19
    // times took 190 of these, which leaves 6.
    EXPECT_EQ(Holdings()["Fodder12"], 6);
    EXPECT_EQ(State<GashaponData>("GashaponData").Jackpots.At(1).GradePrizeCount, 1); // after 100 draws
}

// The window says how many turns are left to each certain prize. Whatever the player wishes for and whichever machine
// is used, such a number never grows before the prize has come.
TEST_F(SandboxRules, CertainPrizesComeInTimeWhateverIsWishedFor) {
    // The reply has points that count up, from which the turns left are calculated: with no points
    // an epic prize is 51 turns away, and with 50 points it comes in the next turn.
    constexpr int32_t EpicAfter = 51, HeroAfter = 101, WishPoints = 50;
    constexpr int32_t Weapon = 7, Stone = 8;
    // The 800 turns contain 72 with ten draws, which makes 728 + 720 = 1448 draws, so 3000 fodders
    // suffice.
    Play({{">pass $ 1 2 3"}, {">give $ Fodder 12 3000"}});
    int32_t epicIn = EpicAfter, heroIn = HeroAfter, granted = 0;
    WishGoods wish{.Type = Weapon, .Id = 11};
    bool isNext = false;
    for (int32_t turn = 1; turn <= 800; turn++) {
        // Between two such jumps at most 6 of 60 turns draw ten times. That makes up to 54 + 60 =
        // 114 draws, fewer than the 200 that are allowed in a day.
        if (turn % 60 == 0) Command("time 86400"); // draws are limited by the day
        // True at the turns 1, 231, 461 and 691. The wish changes between the weapon and the stone
        // each time, so the points that were gathered for one wish meet another.
        if (turn % 230 == 1) {
            wish = turn / 230 % 2 == 0 ? WishGoods{.Type = Weapon, .Id = 11} : WishGoods{.Type = Stone, .Id = 5};
            Call<MessageID::SetWishSlots>({.WishId = 1, .Slots = {wish}});
        }
        const bool isOther =
            turn % 7 == 0; // a machine without heroes and wishes, which shares the epic weapons' counter
        const int32_t times = turn % 11 == 0 ? 10 : 1;
        const auto reply = Call<MessageID::Gashapon>({.Id = isOther ? 3 : 1, .Times = times});
        ASSERT_TRUE(reply) << turn;
        bool isEpic = false, isHero = false, isWished = false;
        for (const Stuff& one : reply->Rewards) {
            // Weapons with a number from 11 on count as epic here; the wished weapon is one of
            // them.
            isEpic |= one.Type == Weapon && one.Id >= 11;
            isHero |= one.Type != Weapon && one.Type != Stone; // or the dreams of a hero that the player has
            isWished |= one.Type == wish.Type && one.Id == wish.Id;
        }
        const int32_t epic = EpicAfter - reply->JackpotInfo->LuckPoint;
        // Either the prize came, and the counter may start anew, or the number went down by
        // exactly the draws of this turn. A change of wish or machine that set it back would fail
        // here.
        EXPECT_TRUE(isEpic || epic == epicIn - times) << turn << ": " << epicIn << " to " << epic;
        epicIn = epic;
        // The other machine has neither heroes nor wishes, so its reply says nothing about them.
        // `heroIn` and `isNext` keep their values until the first machine is used again.
        if (isOther) continue;
        const int32_t hero = HeroAfter - reply->JackpotInfo->LuckPoint2;
        EXPECT_TRUE(isHero || hero == heroIn - times) << turn << ": " << heroIn << " to " << hero;
        heroIn = hero;
        // `isNext` is from the last turn at this machine: the wish had gathered its 50 points
        // then, so it must be among the prizes now.
        EXPECT_TRUE(!isNext || isWished) << turn;
        granted += isNext;
        isNext = reply->Wish.At(1).Slots[0].LuckPoint >= WishPoints;
    }
    // Makes sure that the rule for wishes was put to the test, since the check above passes by
    // itself while `isNext` is false.
    EXPECT_GT(granted, 10);
}

// The festival's machine has two counters, for a prize of one piece within 50 turns and for a
// prize of two within 100. They run side by side: a prize sets back its own counter, while the
// other one has to go down by one as usual.
TEST_F(SandboxRules, AFestivalsCertainPrizesComeInTime) {
    Play({{">give $ Fodder 201 10000"}, {">festival 6 864000"}});
    int32_t oneIn = 50, twoIn = 100;
    for (int32_t turn = 1; turn <= 420; turn++) {
        const auto reply = Call<MessageID::ReqDrawJackpot>({.DrawId = 2});
        ASSERT_TRUE(reply);
        // A prize is recognized by the type of its first reward, and the number of rewards tells
        // which of the two it is. Everything else counts as 0.
        const size_t prizes = reply->Reward[0].Type == 7 ? reply->Reward.size() : 0;
        const int32_t one = 50 - reply->LuckPoint, two = 100 - reply->LuckPoint2;
        EXPECT_TRUE(prizes == 1 || one == oneIn - 1) << turn << ": " << oneIn << " to " << one;
        EXPECT_TRUE(prizes == 2 || two == twoIn - 1) << turn << ": " << twoIn << " to " << two;
        // Neither number may reach 0, which would mean that the turn passed in which the prize was
        // due.
        EXPECT_TRUE(one > 0 && two > 0);
        oneIn = one;
        twoIn = two;
    }
}

// The amount is close to the largest 32-bit number and leads to level 60 in one request. Beyond
// that level experience has no use, so 20 points are turned into 20 gold as soon as they are
// given.
TEST_F(SandboxRules, ExperienceBecomesGoldAtTheHighestLevel) {
    Play({{">give $ Token 12 2000000000"},
          {"UpgradeCharacterLv", "", Code::Success, "?", R"("lv":60)"},
          {">give $ Token 12 20", "", Code::Success, "Token2+20"}});
}

// Each card costs 5 of Fodder201. One card isn't enough for the first reward, but two are. Taking
// the last reward closes the board again, so card 0 can be opened once more. In the exchange 2
// pieces cost 30. A number of 2147483647 would overflow when added to the 2 that were taken, and
// must be refused like the 4 that exceed the limit. Two levels of the pass cost 100 gems and lead
// from level 1 to 3.
TEST_F(SandboxRules, FestivalsSignaturesAndPasses) {
    Play({{">give $ Fodder 201 100"},
          {">festival 7 86400"},
          {"ReqDrawBingoCard", "drawId: 3, cardIndex: 0", Code::Success, "Fodder1+50 Fodder201-5"},
          {"ReqDrawBingoCard", "drawId: 3, cardIndex: 0", Code::DrawCardIsOpened},
          {"ReqDrawBingoReward", "drawId: 3, rewardIndex: 0", Code::DrawBingoConditionNotMatch},
          {"ReqDrawBingoCard", "drawId: 3, cardIndex: 1", Code::Success, "Fodder103+2 Fodder201-5"},
          {"ReqDrawBingoReward", "drawId: 3, rewardIndex: 0", Code::Success, "Fodder2+10"},
          {"ReqDrawBingoReward", "drawId: 3, rewardIndex: 0", Code::DrawBingoAlreadyGot},
          {"ReqDrawBingoCard", "drawId: 3, cardIndex: 2", Code::Success, "Fodder201-5 Fodder4+20"},
          {"ReqDrawBingoCard", "drawId: 3, cardIndex: 3", Code::Success, "Fodder201-5 Token2+1000"},
          {"ReqDrawBingoReward", "drawId: 3, rewardIndex: 1", Code::Success, "Token2+300"},
          {"ReqDrawBingoReward", "drawId: 3, rewardIndex: 2", Code::Success, "Fodder11+1"},
          {"ReqDrawBingoReward", "drawId: 3, rewardIndex: 3", Code::Success, "Fodder3+10"},
          {"ReqDrawBingoReward", "drawId: 3, rewardIndex: 4", Code::Success, "Token2+300", "isReset"},
          {"ReqDrawBingoCard", "drawId: 3, cardIndex: 0", Code::Success, "Fodder1+50 Fodder201-5"},
          {">festival 7 0"},
          {"ReqDrawBingoCard", "drawId: 3, cardIndex: 2", Code::DrawNotOpen},

          {"ReqExchange", "activityId: 1, exchangeId: 2, count: 2", Code::Success, "Fodder201-30 Fodder23+2"},
          {"ReqExchange", "activityId: 1, exchangeId: 2, count: 4", Code::ExchangeUsedUp},
          {"ReqExchange", "activityId: 1, exchangeId: 2, count: -2", Code::ParamError},
          {"ReqExchange", "activityId: 1, exchangeId: 2, count: 2147483647", Code::ExchangeUsedUp},

          {"ReqDailySign"},
          {"ReqDailySignReward", "index: 0", Code::Success, "Fodder1+100"},
          {"ReqDailySignReward", "index: 0", Code::DailySignRewardAlreadyGot},
          {"ReqDailySignReward", "index: 1", Code::DailySignTimesNotEnough},

          {"ReqBattlePassAllReward", "", Code::Success, "Fodder2+30"},
          {"ReqBuyBattlePassLevel", "num: 2", Code::Success, "Token1-100", R"("level":3)"},
          {"ReqBuyBattlePassLevel", "num: 40", Code::BattlePassBuyLvError},
          {"ReqBattlePassLevelReward", "grade: 'Free', level: 2", Code::Success, "Fodder3+30"},
          {"ReqBattlePassLevelReward", "grade: 'Free', level: 4", Code::BattlePassCantGetLvReward},
          {"ReqBattlePassLevelReward", "grade: 'Junior', level: 1", Code::BattlePassCantGetLvReward},
          {"CreateIabOrder", "commodityId: 88"},
          {">pay $-1"},
          {"ReqBattlePassLevelReward", "grade: 'Junior', level: 1", Code::Success, "Token2+3000"}});
}

// Seven days of one calendar, and the points and errands of one challenge, complete nothing of the next.
TEST_F(SandboxRules, AnActivityOfOnesOwnBeginsWithNothingDone) {
    // Sets the character's level by writing GlobalData back to the server. The data is read first,
    // so that its other fields keep their values. The request afterwards gives the server the
    // occasion to open activities for the new level.
    const auto reach = [&](int32_t level) {
        auto global = State<GlobalData>("GlobalData");
        global.CharacterLv = level;
        Command("state $ GlobalData " + ToJson(global));
        Call<MessageID::InitGameActivityData>();
    };
    Command("pass $ 5");
    reach(10);
    Play({{">give $ Token 95 60"}, {">quest $ 838 Completed"}});
    EXPECT_EQ(Completed(811, 840), "821 831 832 838 ");
    // The player comes back on each of six further days. With the first day these are seven, which
    // complete the quests 821 to 827.
    for (int day = 1; day < 7; day++) Play({{">time 86400"}, {"InitGameActivityData"}});
    reach(28);
    // The quests 831, 832 and 838, which points and the command had completed before, are no
    // longer in the list.
    EXPECT_EQ(Completed(811, 840), "811 821 822 823 824 825 826 827 ");
}

// Passing two levels lights a lantern. The festival opens with the fourth level, and its calendar on that day.
TEST_F(SandboxRules, QuestsOfAFestivalCountWhileThePlayerSeesIt) {
    // Passes the levels one after another and returns what is completed of the festival's quests,
    // including what was completed before the call.
    const auto win = [&](std::initializer_list<int> levels) {
        for (const int level : levels) Command("win $ " + std::to_string(level));
        return Completed(851, 897);
    };
    Command("festival 1 259200");
    Play({{">time 86400"}, {"InitGameActivityData"}});
    // The festival has been running for a day, but the player has not passed level 4 and can't see
    // it. These three levels must not count later either.
    EXPECT_EQ(win({1, 2, 3}), "");
    // Level 4 opens the festival and completes the quest of the calendar, but doesn't count as a
    // level for the lantern. That takes the two levels that follow.
    EXPECT_EQ(win({4}), "891 ");
    EXPECT_EQ(win({5, 11}), "891 851 865 "); // the last is the concert's errand of the day: to pass a level
    // Removes older mails, so that what is found below was sent at the festival's end.
    Command("clearmails $");
    Command("festival 1 0");
    EXPECT_EQ(Mails(), "Fodder201+40 Token1+20 Token2+200"); // of the lantern, the calendar and the challenge
    EXPECT_EQ(win({1, 2}), "865 866 ");                      // with the nets, which opened with the last level
}

TEST_F(SandboxRules, NobodyGetsMailAboutAFestivalThatTheyCouldntSee) {
    // Lets a festival of one day begin and end, and counts the mails about it. Older mails are
    // removed first, so that the second call doesn't count those of the first.
    const auto festival = [&] {
        Command("clearmails $");
        Play({{">festival 1 86400"}, {">time 86400"}, {"InitGameActivityData"}});
        const auto mails = Call<MessageID::PullMail>();
        return std::ranges::count(mails->Mails, static_cast<int32_t>(config::MailType::GlobalActivity),
                                  &MailInfo::Type);
    };
    EXPECT_EQ(festival(), 0);
    // Level 4 is what lets a player see the festival; nothing else differs between the two calls.
    Command("pass $ 4");
    EXPECT_EQ(festival(), 1);
}

// Each festival, season or cycle ends with something unclaimed.
TEST_F(SandboxRules, WhatIsLeftAtTheEndComesByMail) {
    // Clears the mails, plays the steps and returns what came by mail meanwhile. The last step is
    // usually the one that ends something.
    const auto receive = [&](std::initializer_list<Step> steps) {
        Command("clearmails $");
        Play(steps);
        return Mails();
    };
    // The free rewards of two levels, and those of a tier that was bought for three.
    EXPECT_EQ(receive({{"ReqBuyBattlePassLevel", "num: 2", Code::Success, "Token1-100"},
                       {"ReqBattlePassLevelReward", "grade: 'Free', level: 2", Code::Success, "Fodder3+30"},
                       {"CreateIabOrder", "commodityId: 88"},
                       {">pay $-1"},
                       {">festival 5 0"}}),
              "Fodder2+30 Fodder4+30 Token2+9000");
    // Two quests give points, which complete another one.
    EXPECT_EQ(receive({{">pass $ 11"},
                       {">festival 3 86400"},
                       {">quest $ 871 Completed"},
                       {">quest $ 872 Completed"},
                       {">festival 3 0"}}),
              "Token1+20 Token97+30");
    // The points of a challenge complete another quest, but aren't worth anything any more.
    EXPECT_EQ(receive({{">festival 1 86400"}, {">pass $ 4"}, {">quest $ 847 Completed"}, {">festival 1 0"}}),
              "Fodder201+20 Token1+20 Token2+200");
    EXPECT_EQ(receive({{">pass $ 4"},
                       {">give $ Token 94 10"},
                       {"ReqTurntableLotteryDraw", "id: 1, drawNum: 10, isBatch: true", Code::Success, "?"},
                       {">time 691200"}}),
              "Fodder201+20 Token1+30 Token12+200 Token14+3"); // with yesterday's errands
    // The eighth night begins a new cycle.
    std::string nights;
    // Each night replaces the result of the one before, and `receive` clears the mails each time,
    // so what is left is the mail of the eighth night alone.
    for (int night = 0; night < 8; night++) nights = receive({{">time 86400"}, {"ReqDailySign"}});
    EXPECT_EQ(nights, "Fodder1+100 Fodder11+1 Fodder12+1 Fodder2+50 Fodder3+50 Token1+80 Token12+200 Token2+2000");
}

// A season's points and catches don't count for the next one.
TEST_F(SandboxRules, HuntersArePaidEachEveningAndStartEachSeasonAnew) {
    // The season has to be open before monsters are given, since the catches are what ranks the
    // player.
    Play({{">pass $ 11"}, {">festival 3 864000"}, {">give $ Monster 1 300", "", Code::Success, "Monster+200"}});
    Command("clearmails $");
    Play({{">time 86400"}, {"GetActivityRankList", "activityModule: 12, activityModuleId: 1"}});
    EXPECT_EQ(Mails(), "Token1+45 Token12+200"); // the first prize, and yesterday's errand
    Command("clearmails $");
    // Three days pass at once, without a login in between.
    Command("time 259200");
    const auto mails = Call<MessageID::PullMail>();
    EXPECT_EQ(std::ranges::count(mails->Mails, static_cast<int32_t>(config::MailType::RankListReward), &MailInfo::Type),
              1); // of three evenings

    // 300 points are collected in a season that then ends, and a single one in the next. If the
    // old points still counted, the quests below would be completed.
    Play({{">give $ Token 97 300"}, {">festival 3 0"}, {">festival 3 864000"}, {">give $ Token 97 1"}});
    // Claiming quests that aren't completed is no error but brings nothing, so the size of the
    // list is checked and not the code.
    EXPECT_EQ(Call<MessageID::RewardQuest>({.Ids = {883, 884, 885}})->Stuffs.size(), 0U);
}

// The best score is 400: 28 notes of 10 and 4 of 30.
TEST_F(SandboxRules, AConcertIsRatedAsTheResultSays) {
    // Plays a concert from start to finish with the given score. The score goes in as an event
    // during the run, because StopFight doesn't carry one.
    const auto play = [&](const char* score) {
        Play({{"StartFight", "levelId: 151, modeId: 20, playMode: 10"},
              {"RaiseFightEvent", score},
              {"StopFight", "levelId: 151, playMode: 10, quitType: 4", Code::Success, "?"}});
    };
    Play({{">pass $ 1 2 3 4"}});
    // 310 of 400 are 77.5%, which pays for quest 863 but not yet for 864.
    play("levelId: 151, playMode: 10, items: [{event: 'Score', score: 310}]"); // A
    Play({{"RewardQuest", "ids: [863]", Code::Success, "Token94+30"}, {"RewardQuest", "ids: [864]"}});
    // 320 of 400 are exactly 80%, so the better rating includes its limit. Ten points are the
    // value of one ordinary note, the smallest step there is.
    play("levelId: 151, playMode: 10, items: [{event: 'Score', score: 320}]"); // S
    Play({{"RewardQuest", "ids: [864]", Code::Success, "Token94+50"}});
}

// A run can wait for its end while the player sets harder challenges.
TEST_F(SandboxRules, ARunCountsWithTheChallengesThatItBeganWith) {
    // A challenge of level 3. It is set while the first run is already under way.
    const char* const harder = "levelId: 101, list: [{challengeId: 10, level: 3}]";
    const char* const won = "levelId: 101, playMode: 2, quitType: 4, location: {mainPathFloorIndex: 99}";
    // The highest challenge with which the level was passed, read from the server's data.
    const auto passed = [&] { return State<LevelData>("LevelData").Levels.GetOr(101).PassedMaxPp; };
    Play({{">pass $ 2"},
          {"StartFight", "levelId: 101, modeId: 11, playMode: 2"},
          {"SetAdventureChallenge", harder},
          {"StopFight", won, Code::Success, "?"}});
    // The first run began without a challenge and counts as 0, although level 3 was set when it
    // ended. The second run began with it and counts as 3.
    EXPECT_EQ(passed(), 0);
    Play({{"StartFight", "levelId: 101, modeId: 11, playMode: 2"}, {"StopFight", won, Code::Success, "?"}});
    EXPECT_EQ(passed(), 3);
}

// A run can wait for its end while the energy is spent on others.
TEST_F(SandboxRules, ARunThatEndsWithoutEnergyIsPaidWithWhatIsRestored) {
    // The first run passes level 1. Then the run in level 31 is started and left open. Starting
    // costs nothing; the energy is taken when a run ends, so it can be gone by then.
    Play({{"StartFight", "levelId: 1, modeId: 1"},
          {"StopFight", "levelId: 1, quitType: 4", Code::Success, "?"},
          {"StartFight", "levelId: 31, modeId: 17"}});
    // Spends the energy on short runs until less than the price of a run, which is 5, remains.
    while (Holdings()["Token11"] >= 5)
        Play({{"StartFight", "levelId: 1, modeId: 1"}, {"StopFight", "levelId: 1, quitType: 4", Code::Success, "?"}});
    const int64_t left = Holdings()["Token11"];
    Play({{"StopFight", "levelId: 31, quitType: 4", Code::Success, "?"}});
    // What was missing is owed. If 2 were left, 3 are owed, and these take 3 * 360 = 1080 seconds
    // to be restored.
    const int64_t owed = 5 - left;
    Command("time " + std::to_string(owed * 360));
    // The restored energy went into the debt, so the first refresh must show no change at all. The
    // point after that belongs to the player again.
    Play({{"RefreshGameData", "refreshType: 1"},
          {">time 360"},
          {"RefreshGameData", "refreshType: 1", Code::Success, "Token11+1"}});
}

// What begins while the machine's clock is ahead must not wait for that date once it is right again.
TEST_F(SandboxRules, AClockThatWasAheadHoldsNothingBack) {
    // The clock goes seven days ahead, where the activities, a subscription, an offer and the
    // restoring of energy begin. Then it goes back by 518400 seconds, which are six days, so one
    // day has passed in truth and all these beginnings lie in the future.
    Play({{">pass $ 1 2 3 4"},
          {"InitGameActivityData"},
          {">time 604800"},
          {"InitGameActivityData"},
          {"CreateIabOrder", "commodityId: 41"},
          {">pay $-1", "", Code::Success, "Token1+60"},
          {"GetSubscriptionDayReward", "id: 1", Code::Success, "Token1+20"},
          {">offer $ 13"},
          {"TriggerGiftBeginTimer", "id: 13"},
          {"RefreshGameData", "refreshType: 1", Code::Success, "Token11+20"},
          {"StartFight", "levelId: 1, modeId: 1"},
          {"StopFight", "levelId: 1, quitType: 4", Code::Success, "?"},
          {">time -518400"}});
    const auto activities = Call<MessageID::InitGameActivityData>()->Activitys;
    // Without an argument the command just tells the server's time, which is the corrected one
    // here.
    const int64_t now = std::stoll(Command("time"));
    // Without activities the loop below would check nothing.
    EXPECT_FALSE(activities.empty());
    for (const auto& [id, activity] : activities) {
        EXPECT_FALSE(activity.IsClose) << id;
        EXPECT_LE(activity.BeginTimestamp, now) << id;
    }
    EXPECT_LE(State<TriggerGiftDataList>("TriggerGiftDataList").Data.At(13).LastTriggerBeginTimestamp, now);
    // Energy must be restored after the usual 360 seconds, and the card must pay on the next day,
    // instead of after the six days by which the clock was wrong.
    Play({{">time 360"},
          {"RefreshGameData", "refreshType: 1", Code::Success, "Token11+1"},
          {">time 86400"},
          {"GetSubscriptionDayReward", "id: 1", Code::Success, "Token1+20"}});
}

// A quest that is named twice in a request pays once. The score of 700 comes from floor -1: the
// event is accepted, but it doesn't count. The daily reward stays out of reach until 600 are
// scored, and the leaderboard then shows 600. A score of 2147483647 is refused outright. With 9000
// points the third grade is still refused on the first day and granted on the next.
TEST_F(SandboxRules, RunsBringTrophiesAndOpenTheWay) {
    Play({{"StartFight", "levelId: 2, modeId: 2", Code::NotFound}, // locked
          {"StartFight", "levelId: 1, modeId: 2", Code::ParamError},
          {"RaiseFightEvent", "levelId: 1, items: [{event: 'Score', score: 5}]", Code::NotFound},
          {"StartFight", "levelId: 1, modeId: 1"},
          {"StopFight", "levelId: 1, quitType: 2, location: {mainPathFloorIndex: 0}", Code::Success, "?", "returnCost"},
          {"StartFight", "levelId: 1, modeId: 1", Code::Success, "", R"("passedFloorId":)"},
          {"StopFight", "levelId: 1, quitType: 4, location: {mainPathFloorIndex: 99}", Code::Success, "?",
           "isPassedLevel"},
          {"StopFight", "levelId: 1, quitType: 4", Code::NotFound},
          {"RewardQuest", "ids: [1, 1]", Code::Success, "Hero+1 SkillStone+2 Skin+1 Token1+20 Weapon+1"},
          {"RewardQuest", "ids: [1, 5, -1]"},
          {"TryUnlockLevel", "", Code::Success, "", R"("unlockedStuffList":[{"type":2,"id":7)"},      // with its relics
          {"StartFight", "levelId: 2, modeId: 2, pickHero: 2", Code::Success, "", R"("weaponId":3)"}, // the initial one
          {"StopFight", "levelId: 2, quitType: 4", Code::Success, "?"},

          {"StartFight", "levelId: 101, modeId: 11, playMode: 2"},
          {"RaiseFightEvent", "levelId: 101, playMode: 2, items: [{event: 'Score', score: 2147483647}]",
           Code::ParamError},
          {"RaiseFightEvent",
           "levelId: 101, playMode: 2, items: [{event: 'Score', score: 700, location: {mainPathFloorIndex: -1}}]"},
          {"GetRacingDailyReward", "playMode: 2, gradeId: 1, index: 0", Code::RacingDailyRewardScoreNotEnough},
          {"RaiseFightEvent", "levelId: 101, playMode: 2, items: [{event: 'Score', score: 600}]"},
          {"GetRacingDailyReward", "playMode: 2, gradeId: 1, index: 0", Code::Success, "Fodder1+20"},
          {"GetRacingDailyReward", "playMode: 2, gradeId: 1, index: 0", Code::AlreadyGetRacingDailyReward},
          {"GetRacingDailyReward", "playMode: 2, gradeId: 1, index: 1", Code::RacingDailyRewardScoreNotEnough},
          {"RacingMopUp", "playMode: 2, levelId: 101, modeId: 11, count: 1", Code::ParamError}, // not won yet
          {"GetLeaderboard", "leaderboard: 'racing_daily_max_score'", Code::Success, "", R"("score":"600")"},

          {">score $ 2 9000"}, // enough for all three grades, of which two can be passed on one day
          {"GetRacingGradeReward", "playMode: 2, gradeId: 2", Code::Success, "Fodder23+1 Token1+50"},
          {"GetRacingGradeReward", "playMode: 2, gradeId: 3", Code::RacingGradeRewardConditionNotMatch},
          {">time 86400"},
          {"GetRacingInfo", "playMode: 2", Code::Success, "?"},
          {"GetRacingGradeReward", "playMode: 2, gradeId: 3", Code::Success, "Fodder23+1 Token1+50"}});
}

// When the alarm rings, the boss of a race comes early. The client counts challenges in the same way.
TEST_F(SandboxRules, ARaceThatIsWonEarlyPaysForItsChallengeButIsNoRecord) {
    // The early end on floor 2 has to come first, because the record that the full race on floor 5
    // leaves behind would hide whether the early one counted.
    for (const int32_t floor : {2, 5}) {
        const int64_t before = Holdings()["Token7"];
        // Doubled braces stand for single ones in the format; {0} becomes the floor.
        const std::string end =
            base::Format("levelId: 101, playMode: 2, quitType: 4, location: {{mainPathFloorIndex: {0}}}", floor);
        Play({{">pass $ 1 2"},
              {"SetBossChallengeLevel", "levelId: 101, challengeLevel: 2"},
              {"StartFight", "levelId: 101, modeId: 11, playMode: 2"},
              {"StopFight", end.c_str(), Code::Success, "?"}});
        // The run itself can bring more of the same token, so the 10 are the least and not the
        // exact amount.
        EXPECT_GE(Holdings()["Token7"], before + 10);
        EXPECT_EQ(State<LevelData>("LevelData").Levels.GetOr(101).PassedMaxPp, floor == 5 ? 2 : 0);
    }
}

// Reviving costs 1 fodder the first time and 2 from then on, and each missing fodder is replaced
// by 10 gems. So the second time takes the last fodder and 10 gems, and later ones 20 gems. The
// player begins with 100 gems; two revivals by relay and these take 90, and the remaining 10 can't
// pay for another 20. A new run starts at the low price again, which takes the last 10. In the
// endless night already the first time costs 2.
TEST_F(SandboxRules, LivesCostFodderOrGems) {
    const char* relive = "levelId: 1, items: [{event: 'Relive', reliveType: 'FodderRelive'}]";
    Play({{">give $ Fodder 11 2"},
          {"StartFight", "levelId: 1, modeId: 1"},
          {"RaiseFightEvent", relive, Code::Success, "Fodder11-1"},
          {"RaiseFightEvent", "levelId: 1, items: [{event: 'Save', privilegeBp: true}]"},
          {"RaiseFightEvent", relive, Code::Success, "Fodder11-1 Token1-10"},
          {"RaiseFightEvent", "levelId: 1, items: [{event: 'Relay'}]", Code::Success, "Token1-10"},
          {"RaiseFightEvent", "levelId: 1, items: [{event: 'FinalRoomRechallenge'}]"},
          {"RaiseFightEvent", "levelId: 1, items: [{event: 'Relay'}]", Code::Success, "Token1-10"}, // initial price
          {"RaiseFightEvent", relive, Code::Success, "Token1-20"},
          {"RaiseFightEvent", relive, Code::Success, "Token1-20"},
          {"RaiseFightEvent", relive, Code::Success, "Token1-20"},
          {"RaiseFightEvent", relive, Code::DrawCostNotEnough},
          {"StartFight", "levelId: 1, modeId: 1"},
          {"RaiseFightEvent", relive, Code::Success, "Token1-10"},
          {">pass $ 1 2"},
          {">give $ Fodder 11 5"},
          {"StartFight", "levelId: 2, modeId: 2, playMode: 8", Code::Success, "?"}, // an endless night
          {"RaiseFightEvent", "levelId: 2, playMode: 8, items: [{event: 'Relive', reliveType: 'FodderRelive'}]",
           Code::Success, "Fodder11-2"}});
}

// Claiming a quest that isn't completed succeeds without a reward. Of the three counts that the
// fight reports, -5 must not count, so 601 and 602 pay 30 together and 603 pays its 50 after the
// command has completed it. The achievement needs points, which it lacks at first and has after
// these rewards.
TEST_F(SandboxRules, QuestsCountWhatHappens) {
    Play({{">give $ Fodder 1 100"},
          {">give $ Token 2 100000"},
          {"RewardQuest", "ids: [2]"}, // not completed yet
          {"UpgradeHero", "id: 1, fodderId: 1, num: 2", Code::Success, "?"},
          {"SyncQuest", "ids: [2]", Code::Success, "", R"("stats":"Completed")"},
          {"RewardQuest", "ids: [2]", Code::Success, "Fodder2+10"},
          {"RewardQuest", "ids: [2]"},
          {"GetAchievementReward", "rewardId: 1", Code::AchievementPointNotEnough},
          {"StartFight", "levelId: 1, modeId: 1"},
          {"RaiseFightEvent", "levelId: 1, items: [{event: 'FightQuest', fightQuest: {601: 100, 602: 1000, 603: -5}}]"},
          {"RewardQuest", "ids: [601, 602, 603]", Code::Success, "Token1+30"},
          {">quest $ 603 Completed"},
          {"RewardQuest", "ids: [603]", Code::Success, "Token1+50"},
          {"GetAchievementReward", "rewardId: 1", Code::Success, "Token1+20"},
          {"GetAchievementReward", "rewardId: 1", Code::AchievementRewardAlreadyGet}});
}

// The stars are earned in level 1 in its normal mode, so they complete quest 711 and not 714,
// which asks for the harder levels.
TEST_F(SandboxRules, StarsAndAlbumPagesCountWhereTheyWereEarned) {
    Play({{"StartFight", "levelId: 1, modeId: 1"},
          {"RaiseFightEvent", "levelId: 1, items: [{event: 'FightQuest', fightQuest: {2011: 15, 2012: 100}}]"},
          {"RewardQuest", "ids: [714]"}, // the harder levels of the region
          {"RewardQuest", "ids: [711]", Code::Success, "Token1+20"}});

    Play({{">festival 3 864000"}, {">pass $ 1 2 3 4 11"}, {">give $ Token 98 500"}});
    for (int hunt = 0; hunt < 12; hunt++)
        Play({{"StartFight", "levelId: 141, modeId: 16, playMode: 4"},
              {"StopFight", "levelId: 141, playMode: 4, quitType: 4, location: {mainPathFloorIndex: 1}", Code::Success,
               "?"}});
    // Twelve hunts in the same level complete 881 but not 882, which therefore brings nothing.
    Play({{"RewardQuest", "ids: [882]"}, {"RewardQuest", "ids: [881]", Code::Success, "Token1+50"}});
}

// The production begins when the project is unlocked, so the day before it isn't paid: a little
// over an hour brings 2 fodders, not 25 times as much. The second slot opens with the character's
// level and takes a hero that is owned and doesn't already stand in the fixed slot. The 8640000
// seconds are a hundred days.
TEST_F(SandboxRules, HeroesWorkWhileTheyNap) {
    Play({{"AfkRefresh"},
          {">time 86400"},
          {"AfkUnlock", "projectId: 1"},                               // earlier time doesn't count
          {"AfkUnlock", "projectId: 2", Code::AfkProjectUnlockedFail}, // requires level 1
          {"AfkReward", "", Code::AfkLocked},
          {">time 3605"},
          {"AfkReward", "", Code::Success, "Fodder1+2 Token2+189"},
          {"AfkDispatch", "slotId: 2, id: 2", Code::AfkSlotLocked},
          {">give $ Token 12 1500"},
          {"UpgradeCharacterLv", "", Code::Success, "?"},
          {"AfkDispatch", "slotId: 2, id: 1", Code::AfkDispatchParamError}, // the current hero has a fixed slot
          {"AfkDispatch", "slotId: 2, id: 2", Code::AfkDispatchHeroNotExists},
          {">give $ Hero 2 1"},
          {"AfkDispatch", "slotId: 2, id: 2"},
          {"AfkUpgrade", "projectId: 1", Code::Success, "Token2-60"},
          {"AfkUpgrade", "projectId: 3", Code::AfkProjectLocked},
          {">time 8640000"}, // production is limited to a day
          {"AfkReward", "", Code::Success, "?"}});
}

TEST_F(SandboxRules, PrivilegesRaiseSmallNumbersToo) {
    // Orders are numbered by player from 1 on, so this has to count along with each purchase for
    // the payment to meet the right one.
    int order = 0;
    const auto buy = [&](int commodity) {
        // The text is a temporary object, which lives until Play has returned; the Step holds just
        // a pointer into it.
        Play({{"CreateIabOrder", ("commodityId: " + std::to_string(commodity)).c_str(), Code::Success, "?"}});
        Command("pay $-" + std::to_string(++order));
    };
    // Repeats the steps and returns what each round gained of one item, not the sum, since one
    // caller needs the total and another the best round.
    const auto gained = [&](const std::string& name, int times, std::initializer_list<Step> steps) {
        std::vector<int64_t> gains;
        for (int i = 0; i < times; i++) {
            const int64_t before = Holdings()[name];
            Play(steps);
            gains.push_back(Holdings()[name] - before);
        }
        return gains;
    };
    // One nap brings about 2 fodders, of which a tenth would be lost if it were rounded down each
    // time. Over 20 naps there are about 40, so the card has to add 4, and the fractions must be
    // carried from nap to nap.
    const auto nap = [&] {
        const auto gains = gained("Fodder1", 20, {{">time 3605"}, {"AfkReward", "", Code::Success, "?"}});
        return std::accumulate(gains.begin(), gains.end(), int64_t{0});
    };
    Play({{"AfkRefresh"}, {"AfkUnlock", "projectId: 1"}});
    const int64_t usual = nap();
    buy(43); // the companion card: 10% more
    EXPECT_EQ(nap(), usual + usual / 10);

    Command("pass $ 1 2");
    Command("give $ Token 11 5000");
    // The yield of a race is random, so the best of a hundred is compared. That is very likely the
    // top of the range, which the pass must raise by one.
    const auto most = [&] {
        const auto gains =
            gained("Token7", 100,
                   {{"StartFight", "levelId: 101, modeId: 11, playMode: 2", Code::Success, "?"},
                    {"StopFight", "levelId: 101, playMode: 2, quitType: 4, location: {mainPathFloorIndex: 99}",
                     Code::Success, "?"}});
        return *std::ranges::max_element(gains);
    };
    const int64_t best = most();
    buy(88); // the pass: 10% more from races
    EXPECT_EQ(most(), best + 1);
}

// An application waits until the other side applies too, which makes both friends; energy can be
// given after that, once a day. The demand for a gift is filled by one fodder from Bob, who is
// paid in gold, while Ann receives five. The simulated player 101 needs no second login: the
// application is enough for energy on the next day and for an answer in the chat.
TEST_F(SandboxRules, FriendsGiveAndAsk) {
    Play({{"@bob"},
          {"FriendAction", "action: 'Social_FriendApply', targetId: @ann", Code::WaitFriendReply},
          {"FriendAction", "action: 'Social_FriendApply', targetId: @bob", Code::ParamError}, // himself
          {"FriendGiveEnergy", "playerId: @ann", Code::TargetNotFriend},
          {"@ann"},
          {"GetFriendInfo", "", Code::Success, "", "applies"},
          {"FriendAction", "action: 'Social_FriendApply', targetId: @bob"},
          {"FriendGiveEnergy", "playerId: @bob"},
          {"FriendGiveEnergy", "playerId: @bob", Code::TodayGivenFriendEnergy},
          {"GiftsDemandsPublish", "id: 1, index: 1"},
          {"GiftsDemandsReceive", "id: 1", Code::GiftsDemandsCannotReceive},
          {"@bob"},
          {"FriendCollectEnergy", "playerId: @ann", Code::Success, "Token11+2"},
          {"FriendCollectEnergy", "playerId: @ann", Code::FriendNotGivenEnergy},
          {"GiftsDemandsGift", "id: 1, playerId: @ann, index: 1", Code::GiftsDemandsGoodsNotEnough},
          {">give $ Fodder 2 1"},
          {"GiftsDemandsGift", "id: 1, playerId: @ann, index: 1", Code::Success, "Fodder2-1 Token2+100"},
          {"GiftsDemandsGift", "id: 1, playerId: @ann, index: 1", Code::GiftsDemandsHasBeenGift},
          {"ChatPrivate", "no: 1, receiver: @ann, content: 'Sleep well'"},
          {"@ann"},
          {"GiftsDemandsReceive", "id: 1", Code::Success, "Fodder2+5"},
          {"ChatSyncPrivate", "", Code::Success, "", "Sleep well"},
          {"GetPlayerInfo", "playerUid: @bob", Code::Success, "", "fightHeroWeapon"},
          {"GetPlayerInfo", "playerUid: -7", Code::NotFound},

          {"GetPlayerInfo", "playerUid: 101", Code::Success, "", "枕头大爷"}, // a simulated player
          {"FriendAction", "action: 'Social_FriendApply', targetId: 101"},
          {">time 86400"},
          {"FriendCollectEnergy", "playerId: 101", Code::Success, "Token11+2"},
          {"ChatPrivate", "no: 2, receiver: 101, content: 'Are you asleep?'"},
          {"ChatSyncPrivate", "", Code::Success, "", R"("sender":"101")"}});
}

TEST_F(SandboxRules, PillowFightsEndWithTrophies) {
    // The clock runs hour by hour. The first loop leaves a fight that is already under way, and
    // the second waits for the next one to begin, so the test has nearly the whole stage before
    // it.
    const auto stage = [&] { return GroupRacingStage{Call<MessageID::ReqCompetitionActivityInfo>()->CurStage}; };
    while (stage() == GroupRacingStage::BeginStage) Command("time 3600");
    while (stage() != GroupRacingStage::BeginStage) Command("time 3600");
    const auto times = Call<MessageID::ReqCompetitionActivityInfo>()->StageTime;
    const auto race = Call<MessageID::ReqGroupCompetitionInfo>();
    // Requests about a competition must name the round and the group that the server assigned; a
    // score for another round is refused.
    const std::string here = "round: " + std::to_string(race->Round) + ", groupId: " + std::to_string(race->GroupId);
    const std::string score = here + ", score: 4000";
    // Refused because the run raised 4000 points and no more. The true score is accepted once, and
    // refused when it is sent again, since it isn't higher.
    const std::string lie = here + ", score: 2147483647";
    Play({{"StartFight", "levelId: 121, modeId: 15, playMode: 6"},
          {"RaiseFightEvent", "levelId: 121, playMode: 6, items: [{event: 'Score', score: 4000}]"},
          {"UpdateGroupScore", lie.c_str(), Code::UpdateScoreFail},
          {"UpdateGroupScore", "round: 1, groupId: 1, score: 4000", Code::RoundNotMatch},
          {"UpdateGroupScore", score.c_str(), Code::Success, "", R"("score":4000)"},
          {"UpdateGroupScore", score.c_str(), Code::ScoreNotGreaterThan},
          {"ReqGetCompetitionReward", here.c_str(), Code::NotFoundStageReward},
          {"StopFight", "levelId: 121, playMode: 6, quitType: 4", Code::Success, "?"},
          {"InitGameCompetitionData", "", Code::Success, "", R"("useModelRecord":{"15":1})"}});
    // Jumps by the length of the stage, from its beginning to that of the next. As the start was
    // met up to an hour late, the jump ends as far into the next stage. Scores are then refused,
    // and the reward is open.
    Command("time " + std::to_string(times.at(1) - times.at(0)));
    Play({{"UpdateGroupScore", score.c_str(), Code::NotInFightDuration},
          {"ReqGetCompetitionReward", here.c_str(), Code::Success, "", "trophyChange"},
          {"ReqGetCompetitionReward", here.c_str(), Code::AlreadyGetStageReward},
          {"ReqGetCompetitionDailyReward", "", Code::Success, "?", "coinNum"},
          {"ReqGetCompetitionDailyReward", "", Code::ReqGroupRewardRecordFail}});
}

TEST_F(SandboxRules, APillowFightIsPaidToThePlayerWhoMissedItsEnd) {
    const auto stage = [&] { return GroupRacingStage{Call<MessageID::ReqCompetitionActivityInfo>()->CurStage}; };
    while (stage() != GroupRacingStage::BeginStage) Command("time 3600");
    const auto evenings = Call<MessageID::ReqCompetitionActivityInfo>()->DailyRewardTime;
    // Counts the evenings that are still to come in this round. Their rewards are what the absent
    // player must find later.
    const auto left =
        std::ranges::count_if(evenings, [&](int64_t evening) { return evening > std::stoll(server.Command("time")); });
    // A score that nobody else in the group reaches, so the rank below is known to be the first.
    Command("race $ 1000000");
    // 42 days go by without a request from the player, which takes the clock past the end of the
    // round.
    Command("time " + std::to_string(42 * 86400));
    const auto race = Call<MessageID::ReqGroupCompetitionInfo>();
    EXPECT_EQ(race->TopScore, 0);
    // The player is in a new round with no points yet, while the reward still names the old one.
    EXPECT_NE(race->Reward->Round, race->Round);
    EXPECT_EQ(race->Reward->StageRewardRank, 1);
    EXPECT_EQ(std::ssize(race->Reward->DailyRewardData), left);
    const auto group = Call<MessageID::ReqGroupData>({.Round = race->Round, .GroupId = race->GroupId});
    EXPECT_EQ(group->Data->Members.at(0).Id, player);
    EXPECT_GT(Call<MessageID::ReqGetCompetitionReward>({.Round = race->Reward->Round})->StageReward->TrophyChange, 0);
    EXPECT_TRUE(Call<MessageID::ReqGetCompetitionDailyReward>());
    const auto next = Call<MessageID::ReqGroupData>({.Round = race->Round, .GroupId = race->GroupId});
    // Before the claim the player stood first in the new group; after the trophies have been paid
    // another member does.
    EXPECT_NE(next->Data->Members.at(0).Id, player);
}

TEST_F(SandboxRules, MailIsReadOnceAndPaidOnce) {
    // The id is put in single quotes, which Json turns into double ones, as it is a text and not a
    // number.
    const std::string mail = "mailId: ['" + Call<MessageID::PullMail>()->Mails.at(0).Id + "']";
    const std::string reward = mail + ", action: 'Reward'";
    const std::string remove = mail + ", action: 'Delete'";
    // The second claim succeeds but brings nothing, which the empty change checks. After the mail
    // has been deleted its id isn't found any more.
    Play({{"ActionMail", reward.c_str(), Code::Success, "Fodder1+10 Fodder12+1"},
          {"ActionMail", reward.c_str()},
          {"ActionMail", remove.c_str()},
          {"ActionMail", reward.c_str(), Code::NotFound}});
}

TEST_F(SandboxRules, AMailWaitsForThePlayerWhoWasAwayForLong) {
    // Sends a mail that expires after the given number of days. The text is proper JSON already,
    // since a command doesn't pass through Json.
    const auto send = [&](int64_t days) {
        const int64_t end = std::stoll(server.Command("time")) + days * 86400;
        Command("mail $ {\"stuffList\": [{\"type\": 4, \"id\": 31, \"num\": 7}], \"expiredTime\": \"" +
                std::to_string(end) + "\"}");
    };
    // Moves the clock on and then looks for the mail. Looking is a request by the player too, so
    // it counts as being back.
    const auto isThereAfter = [&](int64_t days) {
        Command("time " + std::to_string(days * 86400));
        return Mails().find("Fodder31+7") != std::string::npos;
    };
    // The first mail expires on day 9. It is there on day 5, when the player sees it, and gone on
    // day 10.
    send(9);
    EXPECT_TRUE(isThereAfter(5));
    EXPECT_FALSE(isThereAfter(5)); // the player had days to open it
    send(20);
    // The mail expired on day 20, but the player first looks on day 400 and gets time from then
    // on. It is still there 6 days later and gone after 9.
    EXPECT_TRUE(isThereAfter(400));
    EXPECT_TRUE(isThereAfter(6));
    EXPECT_FALSE(isThereAfter(3));
}

// Some quests got a portrait or frame as a further reward after players had claimed them.
TEST_F(SandboxRules, APictureThatAClaimedQuestGivesIsSentOnce) {
    const std::string welcome = Mails();
    Command("quest $ 4021 Rewarded"); // a frame
    Command("quest $ 604 Rewarded");  // a portrait
    // This quest is completed but not claimed, so its picture must not be sent: it comes with the
    // claim.
    Command("quest $ 4042 Completed");
    const std::string all = "CharacterAvatarframe2+1 CharacterPortrait4+1 " + welcome;
    // The second login must not send the pictures again while the mails are still there.
    for (int login = 0; login < 2; login++) {
        Become("ann");
        EXPECT_EQ(Mails(), all);
    }
    std::vector<std::string> ids;
    const auto mails = Call<MessageID::PullMail>();
    for (const MailInfo& mail : mails->Mails) ids.push_back(mail.Id);
    const ActionMailC2S open{.MailId = ids, .Action = MailActionType::Reward};
    // The two pictures and the two items of the welcome mail.
    EXPECT_EQ(Call<MessageID::ActionMail>(open)->StuffList.size(), 4u);
    const ActionMailC2S remove{.MailId = ids, .Action = MailActionType::Delete};
    EXPECT_EQ(Call<MessageID::ActionMail>(remove).Code, Code::Success);
    // The mails are claimed and deleted now, so nothing in the mailbox shows that the pictures
    // were sent. They must still not come again.
    Become("ann");
    EXPECT_EQ(Mails(), "");
}

TEST_F(SandboxRules, WeekendsBringPresentsAndExchanges) {
    // The condition itself makes the claim. While it is refused the clock goes on by a day, and
    // within seven days a weekend must come.
    for (int day = 0; day < 7 && Call<MessageID::WeekendSignReward>().Code != Code::Success; day++)
        Command("time 86400");
    // A piece is exchanged for another of the same worth: 11 for 12 works, while a weaker one, a
    // far better one, one that the hero can't use and the piece itself are refused. The reference
    // has to change from @weapon11 to @weapon12 after the exchange, because it goes by the kind.
    // Undoing it doesn't allow the next exchange at once.
    Play({{"WeekendSignReward", "", Code::WeekendSignAlreadyGot},
          {">give $ Weapon 11 1"},
          {"WeaponTakeOn", "heroId: 1, weaponUid: @weapon11"},
          {"WeaponSkillCareReplace", "type: 7, uid: @weapon11, replaceId: 11", Code::ParamError},
          {"WeaponSkillCareReplace", "type: 7, uid: @weapon11, replaceId: 1", Code::WeaponSkillCareFail}, // not as good
          {"WeaponSkillCareReplace", "type: 7, uid: @weapon1, replaceId: 11", Code::WeaponSkillCareFail}, // far better
          {"WeaponSkillCareReplace", "type: 7, uid: @weapon11, replaceId: 13", Code::WeaponSkillCareFail}, // a bow
          {"WeaponSkillCareReplace", "type: 7, uid: @weapon11, replaceId: 12", Code::Success, "", R"("id":12)"},
          {"WeaponSkillCareRestore", "uid: @weapon1", Code::WeaponSkillCareRestoreNotFound},
          {"WeaponSkillCareRestore", "uid: @weapon12", Code::Success, "", R"("id":11)"},
          {"WeaponSkillCareReplace", "type: 7, uid: @weapon11, replaceId: 12", Code::WeaponSkillCareCooldown}});
    // The hero held the piece all the time, through the exchange and back, and must still hold it.
    EXPECT_EQ(std::to_string(State<StuffCollection>("StuffCollection").Hero->OwnList.at(0).Weapon),
              Resolve("@weapon11"));
}

TEST_F(SandboxRules, AnUndoneExchangeGivesNoHeroAWeaponThatItCantUse) {
    // Claims the weekend's present first, like the test above, since exchanges belong to the
    // weekend.
    for (int day = 0; day < 7 && Call<MessageID::WeekendSignReward>().Code != Code::Success; day++)
        Command("time 86400");
    // The sword becomes a bow, which hero 2 takes. Undoing the exchange would leave a sword in
    // that hero's hands, so it is refused until the hero has taken another weapon.
    Play({{">give $ Weapon 11 1"},
          {">give $ Hero 2 1"},
          {"WeaponSkillCareReplace", "type: 7, uid: @weapon11, replaceId: 13"}, // a bow
          {"WeaponTakeOn", "heroId: 2, weaponUid: @weapon13"},
          {"WeaponSkillCareRestore", "uid: @weapon13", Code::WeaponSkillCareFail},
          {"WeaponTakeOn", "heroId: 2, weaponUid: @weapon3"},
          {"WeaponSkillCareRestore", "uid: @weapon13", Code::Success, "", R"("id":11)"}});
}

// Rewards that come by mail count for a festival's track like claimed ones, also those of its last day.
TEST_F(SandboxRules, QuestsThatWereNotClaimedInTimeCountForTheTrack) {
    // Completes the same three quests on each day without claiming them, so their rewards go out
    // by mail when the day ends.
    const auto completeAll = [&] {
        for (const char* quest : {"851", "852", "853"}) Command(std::string("quest $ ") + quest + " Completed");
    };
    Command("pass $ 4");
    Command("festival 1 259200");
    completeAll();
    // The first day's three quests were paid by mail and already count, so the reward for 3 can be
    // claimed and the one for 7 can't.
    Play({{">time 86400"},
          {"InitGameActivityData"},
          {"ReqQuestCumulativeReward", "activityId: 1, needValue: 3", Code::Success, "Fodder201+20"},
          {"ReqQuestCumulativeReward", "activityId: 1, needValue: 7", Code::QuestCumulativeRewardConditionNotMatch}});
    // The count is 3 at the first check and 6 at the second, both below 7. The quests of the last
    // day make it 9, and as the festival ends with that day, the track's reward has to come by
    // mail.
    for (int day = 0; day < 2; day++) {
        EXPECT_EQ(Mails().find("Token1+30"), std::string::npos) << day; // the track's reward for seven
        completeAll();
        Play({{">time 86400"}, {"InitGameActivityData"}});
    }
    EXPECT_NE(Mails().find("Token1+30"), std::string::npos);
}

TEST_F(SandboxRules, ThePassCanBeBoughtInEachSeason) {
    // The part of the reply that shows the first bought tier as active.
    constexpr const char* Bought = R"("1":{"isActive":true)";
    // The jumps are 84 days long and each leads into another season, where the tier is no longer
    // active and can be ordered again. Within a season the second order is refused.
    Play({{"CreateIabOrder", "commodityId: 88"},
          {">pay $-1"},
          {"ReqBattlePassData", "", Code::Success, "", Bought},
          {"CreateIabOrder", "commodityId: 88", Code::ShopCommodityLocked},
          {">time 7257600"},
          {"CreateIabOrder", "commodityId: 88"},
          {">pay $-2"},
          {"ReqBattlePassData", "", Code::Success, "", Bought},
          {">time 7257600"},
          {"CreateIabOrder", "commodityId: 88"}});
    // Paid in the following season, before the player is back: it counts for that one.
    NetManager::Stop();
    // The third order was made in the season that ends here and is paid in the next one. That one
    // must then count as bought: the same tier is locked, while the other one can still be
    // ordered.
    Command("time 7257600");
    Command("pay $-3");
    Become("ann");
    Play({{"ReqBattlePassData", "", Code::Success, "", Bought},
          {"CreateIabOrder", "commodityId: 88", Code::ShopCommodityLocked},
          {"CreateIabOrder", "commodityId: 89"}});
}

// Nothing is gained by exchanging a piece back and forth, or by resetting it afterwards.
TEST_F(SandboxRules, ExchangesKeepWhatPiecesWerePaidWithAndTheirAffixes) {
    // Waits for a day on which the weekend's present can be claimed, as exchanges need it.
    for (int day = 0; day < 7 && Call<MessageID::WeekendSignReward>().Code != Code::Success; day++)
        Command("time 86400");
    // The two fodders were paid into weapon 11. After the exchange it is weapon 12 that returns
    // them, neither more nor fewer.
    Play({{">give $ Weapon 11 1"},
          {">give $ Fodder 22 2"},
          {"WeaponAscend", "uid: @weapon11, fodderNum: 2", Code::Success, "Fodder22-2"},
          {"WeaponSkillCareReplace", "type: 7, uid: @weapon11, replaceId: 12"},
          {"WeaponRecycle", "uid: @weapon12, type: 'Ascend'", Code::Success, "Fodder22+2"},
          {">give $ SkillStone 5 1"}});
    // Collects the different sets of affixes that the stone has had. One that was rolled anew on
    // the way back would add another entry, and twelve rounds make it very unlikely that this goes
    // unseen.
    std::set<std::string> affixes;
    for (int i = 0; i < 12; i++) {
        const auto own = State<StuffCollection>("StuffCollection");
        // A stone with nothing but the affixes is printed, so other fields that change don't count
        // as a difference.
        for (const auto& [uid, stone] : own.SkillStone->Own)
            if (stone.Id == 5) affixes.insert(ToJson(SkillStone{.InitAffixes = stone.InitAffixes}));
        Play({{"WeaponSkillCareReplace", "type: 8, uid: @stone5, replaceId: 6"},
              {"WeaponSkillCareReplace", "type: 8, uid: @stone6, replaceId: 5"}});
    }
    EXPECT_EQ(affixes.size(), 1u);
}

// Fills a request: every number has the given value and every list has one element. Messages may be nested in
// themselves.
void Fill(const MessageType& type, void* message, int64_t number, int depth = 4);

// Writes one value of the kind that the field declares, into memory that the caller has prepared.
// Nested messages reduce the depth, which ends the recursion for messages that contain themselves.
void FillValue(const Field& field, void* value, int64_t number, int depth) {
    switch (field.kind) {
    case Kind::Bool: Store(value, true); break;
    case Kind::Float: Store(value, static_cast<float>(number)); break;
    case Kind::String: *static_cast<std::string*>(value) = std::to_string(number); break;
    case Kind::Message: Fill(*field.message, value, number, depth - 1); break;
    case Kind::Int64:
    // Both kinds are 64 bits wide, so -1 arrives as the largest number where the field is
    // unsigned.
    case Kind::UInt64: Store(value, number); break;
    default:
        // The other kinds are stored in 32 bits. Clamping keeps an extreme number extreme: the
        // largest 64-bit number becomes 2147483647, whereas cutting off its upper half would make
        // it -1.
        Store(value, static_cast<int32_t>(std::clamp<int64_t>(number, std::numeric_limits<int32_t>::min(),
                                                              std::numeric_limits<int32_t>::max())));
    }
}

void Fill(const MessageType& type, void* message, int64_t number, int depth) {
    // With a depth of 4 the message itself and three levels below it are filled; what lies deeper
    // stays empty.
    if (depth == 0) return;
    for (const Field& field : type.fields) {
        void* to = field.In(message);
        if (field.map) {
            const std::string text = std::to_string(number);
            // The key is passed as a bare pointer, so it must point to a text or to a number,
            // depending on the field's kind, and both must live until the entry has been put in.
            const void* key = field.keyKind == Kind::String ? static_cast<const void*>(&text) : &number;
            FillValue(field, field.map->put(to, key), number, depth);
        } else if (field.list) {
            FillValue(field, field.list->append(to), number, depth);
        } else {
            // A nested message has to be created before it can be filled; other values have their
            // place in the message already.
            FillValue(field, field.kind == Kind::Message ? MakePart(*field.message, to) : to, number, depth);
        }
    }
}

// Sends every request with plausible arguments, with none, and with extreme ones.
TEST_F(SandboxRules, EveryRequestIsAnswered) {
    constexpr int64_t Nothing = 0;
    constexpr int64_t Most = std::numeric_limits<int64_t>::max();
    // Gives the player enough of everything that can be a price, so that requests get past the
    // check of costs and reach the rules behind it.
    for (int32_t id = 1; id <= 32; id++)
        for (const std::string type : {"Token", "Fodder"})
            Command("give $ " + type + " " + std::to_string(id) + " 100000");
    auto held = Holdings();
    // The plausible numbers come first, while there is something to act on, and 1 comes again
    // after 2 has changed the state. With Nothing the requests keep their default values.
    for (const int64_t number : {int64_t{1}, int64_t{2}, int64_t{1}, Nothing, int64_t{-1}, Most, -Most}) {
        // Zero counts as honest too; the negative numbers and the largest one don't.
        const bool isHonest = number >= 0 && number < Most;
        for (const ExchangeInfo& exchange : MsgRegister::All()) {
            const bool isForTheBattleServer =
                exchange.id >= MessageID::MultiBattleReady && exchange.id <= MessageID::ConnectBattle;
            // Leaves out what has no place in a script: the messages up to SyncPush, pushes, which
            // the server sends by itself, and requests for the battle server.
            if (exchange.id <= MessageID::SyncPush || MsgRegister::IsPushMsg(exchange.id) || isForTheBattleServer)
                continue;
            const AnyMessage request = exchange.request ? AnyMessage(*exchange.request) : AnyMessage();
            if (request && number != Nothing) Fill(*request.Type(), request.Data(), number);
            const Message reply = Wait(NetManager::CallAsync(exchange.id, request));
            const std::string what = std::string(base::EnumName(exchange.id)) + " " + std::to_string(number);
            // A refusal must carry a reply body too, if the exchange has one, and an exchange
            // without one must not bring any.
            EXPECT_EQ(static_cast<bool>(reply.Value), exchange.reply != nullptr) << what;
            EXPECT_NE(reply.Code, Code::ServerError) << what;
            auto now = Holdings();
            for (const auto& [name, num] : now) {
                // No request may lead to a negative number of items, not even an honest one.
                EXPECT_GE(num, 0) << what << " " << name;
                if (!isHonest && exchange.id != MessageID::AfkReward) { // idle production continues
                    // An extreme request may use something up but not give anything. An item that
                    // wasn't held before is created with 0 by the lookup, so its appearance fails
                    // as well.
                    EXPECT_LE(num, held[name]) << what << " " << name;
                }
            }
            // Compares with the state after the last request rather than with the beginning, so a
            // failure names the request that caused it.
            held = std::move(now);
        }
    }
    // An id that no message has must be answered too, instead of being left to time out.
    EXPECT_EQ(Wait(NetManager::CallAsync(MessageID{7000}, {})).Code, Code::NotFound);
}

} // namespace

} // namespace network
