/*
 * Turns experience into battle pass levels, and levels and surplus experience into rewards for
 * three grades. Progress is stored per season under the season's name, so the functions look up
 * the season first and hand it on to the helpers. PassOf reads a copy of the progress, while
 * ChangePass opens the stored record for writing. Claiming marks rewards as taken and gathers them
 * in a list, which the request handlers then give to the player in one go.
 */
#include "sandbox/rules/BattlePass.h"

#include "sandbox/Answers.h"
#include "sandbox/Commands.h"
#include "sandbox/Players.h"
#include "sandbox/rules/Activities.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Shops.h"

#include "config/enums/ActivityModule.h"
#include "config/records/BattlePassDefine.h"
#include "config/records/BattlePassRewardDefine.h"

#include <algorithm>
#include <array>

namespace sandbox {

namespace {

constexpr auto Grades = {BattlePassGrade::Free, BattlePassGrade::Junior, BattlePassGrade::Senior};

// Without an active season, `pass` is empty and the helpers that take a season must not be called.
// The name is the key of the player's progress, which keeps the seasons apart.
struct Season {
    base::Maybe<const config::BattlePassDefine> pass;
    std::string name;
};
// Returns the active battle pass.
Season CurrentSeason() {
    // The first open module with a battle pass definition wins; open modules without one are
    // skipped.
    for (const OpenModule& open : OpenModules(config::ActivityModule::BattlePass))
        if (const auto pass = Tables().GetBattlePassByID(open.module))
            return {pass, ProgressName(config::ActivityModule::BattlePass, open.module)};
    return {};
}

// Returns null for a level that isn't in the table. Callers rely on this to recognise the last
// level, by asking for the one after it.
base::Maybe<const config::BattlePassRewardDefine> LevelOf(const Season& season, int32_t level) {
    for (const config::BattlePassRewardDefine& row : Tables().BattlePassReward)
        if (row.ID == season.pass->RewardID && row.Level == level) return &row;
    return nullptr;
}

// A new record starts at level 1 with the free grade active, so its rewards can be claimed without
// a purchase. Write through this function, or that setup is missing.
BattlePassActivityData& ChangePass(Account& account, const Season& season) {
    auto& pass = account.Change<BattlePassActivityData>(season.name);
    pass.Lv = std::max(1, pass.Lv);
    pass.GradeData[static_cast<int32_t>(BattlePassGrade::Free)].IsActive = true;
    return pass;
}

// The columns without a digit belong to the free grade, those with 1 to Junior and those with 2 to
// Senior.
GoodsList RewardOf(const config::BattlePassRewardDefine& row, BattlePassGrade grade) {
    switch (grade) {
    case BattlePassGrade::Free: return GoodsOf(row.RewardGoodsType, row.RewardGoodsID, row.RewardGoodsNum);
    case BattlePassGrade::Junior: return GoodsOf(row.Reward1GoodsType, row.Reward1GoodsID, row.Reward1GoodsNum);
    case BattlePassGrade::Senior: return GoodsOf(row.Reward2GoodsType, row.Reward2GoodsID, row.Reward2GoodsNum);
    }
    return {};
}
GoodsList MoreRewardOf(const config::BattlePassDefine& row, BattlePassGrade grade) {
    switch (grade) {
    case BattlePassGrade::Free: return GoodsOf(row.MoreRewardGoodsType, row.MoreRewardGoodsID, row.MoreRewardGoodsNum);
    case BattlePassGrade::Junior:
        return GoodsOf(row.MoreReward1GoodsType, row.MoreReward1GoodsID, row.MoreReward1GoodsNum);
    case BattlePassGrade::Senior:
        return GoodsOf(row.MoreReward2GoodsType, row.MoreReward2GoodsID, row.MoreReward2GoodsNum);
    }
    return {};
}

// Adds the reward to `claimed`. Returns false if it was already claimed.
bool ClaimLevel(Account& account, const Season& season, BattlePassGrade grade, int32_t level, GoodsList& claimed) {
    GradeData& state = ChangePass(account, season).GradeData[static_cast<int32_t>(grade)];
    const auto row = LevelOf(season, level);
    // Whether the player has reached the level isn't checked here; callers must do that.
    if (!row || !state.IsActive || state.LvReward.GetOr(level)) return false;
    state.LvReward[level] = true;
    std::ranges::copy(RewardOf(*row, grade), std::back_inserter(claimed));
    return true;
}

// At the last level, further experience gives a limited number of extra rewards.
void ClaimMore(Account& account, const Season& season, GoodsList& claimed) {
    BattlePassActivityData& pass = ChangePass(account, season);
    const int32_t needed = season.pass->MoreRewardNeedExp;
    // While there is a next level, experience is still needed to reach it. The second check also
    // prevents a division by zero.
    if (LevelOf(season, pass.Lv + 1) || needed <= 0) return;
    // With 350 experience, 100 needed, a maximum of 5 and 3 extra levels so far, min(3, 2) gives 2
    // more. 150 experience is left over.
    const int32_t more = std::min(pass.Exp / needed, season.pass->MoreRewardMaxNum - pass.MoreLv);
    pass.MoreLv += more;
    pass.Exp -= more * needed;
    for (const BattlePassGrade grade : Grades) {
        GradeData& state = pass.GradeData[static_cast<int32_t>(grade)];
        if (!state.IsActive) continue;
        // Each grade has its own count of rewards taken, so one that is activated late catches up:
        // with MoreLv at 4 and none taken, it gets four.
        for (; state.MoreRewardTimes < pass.MoreLv; state.MoreRewardTimes++)
            std::ranges::copy(MoreRewardOf(*season.pass, grade), std::back_inserter(claimed));
    }
}

void ClaimAll(Account& account, const Season& season, GoodsList& claimed) {
    const int32_t reached = ChangePass(account, season).Lv;
    // The result of ClaimLevel is ignored, so inactive grades and levels that were already claimed
    // are just passed over.
    for (const BattlePassGrade grade : Grades)
        for (int32_t level = 1; level <= reached; level++) ClaimLevel(account, season, grade, level, claimed);
    ClaimMore(account, season, claimed);
}

} // namespace

// Changes nothing in the account. Without a season, the result is an empty pass at level 1.
BattlePassActivityData PassOf(Account& account) {
    const Season season = CurrentSeason();
    BattlePassActivityData pass;
    if (season.pass) pass = account.Get<BattlePassActivityData>(season.name);
    pass.Lv = std::max(1, pass.Lv);
    return pass;
}

void AddPassExp(Account& account, int32_t exp) {
    const Season season = CurrentSeason();
    if (!season.pass) return;
    BattlePassActivityData& pass = ChangePass(account, season);
    pass.Exp += exp;
    // A row's Exp is the price of leaving that level. If levels 1 and 2 cost 100 and 200, a player
    // at level 1 with 350 reaches level 3 and keeps 50. At the last level the loop stops and
    // experience piles up for ClaimMore.
    for (auto row = LevelOf(season, pass.Lv); row && LevelOf(season, pass.Lv + 1) && pass.Exp >= row->Exp;
         row = LevelOf(season, pass.Lv)) {
        pass.Exp -= row->Exp;
        pass.Lv++;
    }
}

void ActivatePass(Account& account, int32_t commodity) {
    const Season season = CurrentSeason();
    if (!season.pass) return;
    // Whatever isn't the Senior commodity counts as Junior, so call this only for commodities of
    // the pass. Rewards of levels already reached become claimable, but aren't given here.
    const auto grade = commodity == season.pass->ShopCommodityID2 ? BattlePassGrade::Senior : BattlePassGrade::Junior;
    ChangePass(account, season).GradeData[static_cast<int32_t>(grade)].IsActive = true;
}

void RestockPass(Account& account) {
    const Season season = CurrentSeason();
    if (!season.pass) return;
    const BattlePassActivityData pass = PassOf(account);
    const auto restock = [&](BattlePassGrade grade, int32_t commodity) {
        if (!pass.GradeData.GetOr(static_cast<int32_t>(grade)).IsActive) Restock(account, std::array{commodity});
    };
    restock(BattlePassGrade::Junior, season.pass->ShopCommodityID1);
    restock(BattlePassGrade::Senior, season.pass->ShopCommodityID2);
}

float PassPrivilege(Account& account, config::Privilege privilege) {
    const Season season = CurrentSeason();
    if (!season.pass) return 0;
    float sum = 0;
    const auto add = [&](BattlePassGrade grade, const auto& kinds, const auto& values) {
        if (!PassOf(account).GradeData.GetOr(static_cast<int32_t>(grade)).IsActive) return;
        // Kinds and values are parallel lists. A privilege listed in both grades adds up, so 0.1
        // from Junior and 0.2 from Senior give 0.3.
        for (int32_t i = 0; i < kinds.Count(); i++)
            if (kinds[i] == privilege) sum += values.Get(i);
    };
    add(BattlePassGrade::Junior, season.pass->Privilege1, season.pass->PrivilegeValue1);
    add(BattlePassGrade::Senior, season.pass->Privilege2, season.pass->PrivilegeValue2);
    return sum;
}

ANSWER(ReqBattlePassData) {
    reply.Data = PassOf(account);
    return Code::Success;
}

ANSWER(ReqBuyBattlePassLevel) {
    const Season season = CurrentSeason();
    if (!season.pass || request.Num < 1) return Code::BattlePassBuyLvError;
    BattlePassActivityData& pass = ChangePass(account, season);
    int32_t price = 0;
    for (int32_t i = 0; i < request.Num; i++) {
        // Each row holds the price of the step to the next level: two levels from level 3 cost the
        // prices of rows 3 and 4, and row 5 must exist. A request that goes past the last level is
        // refused as a whole, before payment.
        const auto row = LevelOf(season, pass.Lv + i);
        if (!row || !LevelOf(season, pass.Lv + i + 1)) return Code::BattlePassBuyLvError;
        price += row->LevelUpNeedGemNum;
    }
    if (!Pay(account, {Of(Token::Gem, price)})) return Code::BattlePassBuyLvResNotEnough;
    // Only the level moves; experience already gathered stays and counts towards the next one.
    reply.Level = pass.Lv += request.Num;
    return Code::Success;
}

ANSWER(ReqBattlePassLevelReward) {
    const Season season = CurrentSeason();
    GoodsList claimed;
    // ClaimLevel comes last in the condition because it marks the reward as taken.
    if (!season.pass || !base::IsNamed(request.Grade) || request.Level > PassOf(account).Lv ||
        !ClaimLevel(account, season, request.Grade, request.Level, claimed))
        return Code::BattlePassCantGetLvReward;
    reply.Reward = Give(account, claimed);
    return Code::Success;
}

ANSWER(ReqBattlePassMoreReward) {
    const Season season = CurrentSeason();
    GoodsList claimed;
    if (season.pass) ClaimMore(account, season, claimed);
    reply.Reward = Give(account, claimed);
    // An empty reward stands for every reason to refuse: no season, a level below the last, or too
    // little experience.
    return reply.Reward.empty() ? Code::BattlePassCantGetLvReward : Code::Success;
}

ANSWER(ReqBattlePassAllReward) {
    const Season season = CurrentSeason();
    if (!season.pass) return Code::BattlePassCantGetLvReward;
    GoodsList claimed;
    ClaimAll(account, season, claimed);
    reply.Reward = Give(account, claimed);
    return Code::Success;
}

LEFT_IN_MODULE(BattlePass) {
    // The season is built from the module that was left, because CurrentSeason only finds open
    // ones. The rewards go into `left` and aren't given here.
    const Season season{Tables().GetBattlePassByID(held.module), progress};
    if (season.pass) ClaimAll(account, season, left);
}

COMMAND(errands, "PLAYER NUM   adds experience to the battle pass, as so many daily errands do") {
    Account& account = PlayerIn(arguments);
    AddPassExp(account, static_cast<int32_t>(arguments.Number()));
    return "";
}

} // namespace sandbox
