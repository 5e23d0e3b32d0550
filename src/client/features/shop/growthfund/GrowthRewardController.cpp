/*
 * Joins the reward table with the server's record of active grades and claimed rewards, and
 * answers the views' questions from the result. InitByGrowthReward fills the model; after that, a
 * push activates a grade and a claim marks its reward, both in place. Claiming runs as a coroutine
 * that asks for one reward after another, then shows the gathered items together and sends the
 * refresh commands. The queries walk the model's list, so the order of the table decides the order
 * of grades and funds.
 */
#include "client/features/shop/growthfund/GrowthRewardController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/debug/LogTag.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/growthfund/GrowthFundEvents.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "config/enums/CustomizedFunctionsType.h"
#include "config/records/GrowthRewardDefine.h"
#include "config/records/ShopCommodityDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "network/PushMessageHandlers.h"
#include "protocol/Push.h"

#include <algorithm>

namespace client {

// InitByGrowthReward fills both members from the same table rows, so a grade is a key of IsActive
// just when the table has a reward for it. OnGrowthRewardActive relies on this to tell an unknown
// grade.
class GrowthRewardModel final : public BaseModel {
public:
    GrowthRewardController::Rewards Rewards;
    OrderedMap<int32_t, bool> IsActive; // by grade

    void Reset() override {
        Rewards.clear();
        IsActive.clear();
    }
};

MODEL(GrowthRewardModel)
CONTROLLER(GrowthRewardController)

NAMED_STEP_WITH(GrowthRewardController, InitByGrowthReward, protocol::InitGameCommercialDataS2C) {
    // A missing record is passed on as an empty one, so the rewards are still built from the
    // table.
    GrowthRewardController::Instance().InitByGrowthReward(data.GrowthReward.OrEmpty());
}
PUSH_STEP(GrowthRewardController, OnGrowthRewardActive, GrowthRewardActive)

// --- one reward

GrowthRewardData::GrowthRewardData(const config::GrowthRewardDefine& define)
    : Define(define),
      RewardStuffs(StuffFactory::GenerateList(define.GoodsType, define.GoodsId, define.GoodsNum)),
      IsRewarded(RewardStuffs.empty()) {}

bool GrowthRewardData::IsUnlocked() const {
    return UnlockManager::IsUnlocked(Define.UnlockCondition, Define.UnlockConditionOperation);
}

// Says nothing about the grade: a reward can be Claimable although its grade hasn't been bought,
// so callers check IsActive as well. IsRewarded is tested first, so a claimed reward stays Claimed
// whatever its conditions say.
GrowthRewardData::RewardState GrowthRewardData::State() const {
    if (IsRewarded) return RewardState::Claimed;
    return IsUnlocked() ? RewardState::Claimable : RewardState::Locked;
}

// Tests the conditions one by one, without the operation by which IsUnlocked combines them, so it
// suits a reward that is already known to be Locked. A condition without a text of its own gives
// an empty string: with two conditions and one text, failing the second (i = 1) yields nothing.
std::string GrowthRewardData::UnlockDesc() const {
    for (int32_t i = 0; i < Define.UnlockCondition.Count(); i++)
        if (!UnlockManager::IsUnlocked(Define.UnlockCondition[i]))
            return i < Define.UnlockDesc.Count() ? LocalizedStr(Define.UnlockDesc[i]) : std::string();
    return {};
}

// --- what the server says

GrowthRewardController::GrowthRewardController()
    : model_(Make<GrowthRewardModel>()), requests_(std::make_unique<Requests>()) {}
// Defined here, where Requests is a complete type; the header just declares it, and unique_ptr
// needs the full type to delete it.
GrowthRewardController::~GrowthRewardController() = default;

void GrowthRewardController::OnModuleInitialize() {
    // A claim under way is cancelled before the model is replaced, so it doesn't go on with a mix
    // of old and new state.
    requests_->Cancel();
    model_ = GetModel<GrowthRewardModel>();
}

void GrowthRewardController::OnModuleUninitialize() {
    requests_->Cancel();
}

// The table leads, not the record: a reward that the server mentions but the table lacks is
// dropped, and one that the server doesn't mention keeps the value from its constructor.
void GrowthRewardController::InitByGrowthReward(const protocol::GrowthReward& record) {
    // Without the reset, a second call would append each reward again.
    model_->Reset();
    for (const config::GrowthRewardDefine& row : battle::ConfigData().GrowthReward) {
        const Ref<GrowthRewardData> reward = Make<GrowthRewardData>(row);
        // Rows of the same grade write the same value again, which is harmless and saves a
        // separate pass over the grades.
        model_->IsActive[row.GradeID] = record.IsActive.GetOr(row.GradeID);
        if (const auto* grade = record.RewardData.Find(row.GradeID))
            if (const bool* isRewarded = grade->RewardState.Find(row.ID)) reward->IsRewarded = *isRewarded;
        model_->Rewards.push_back(reward);
    }
    GAME_LOG_T(LogTag::GrowthReward, "成长奖励初始化: ({0})", model_->IsActive.size());
    for (const auto& [grade, isActive] : model_->IsActive) {
        const Rewards rewards = GetGrowthRewardDataList(grade);
        GAME_LOG_T(LogTag::GrowthReward, "\t档次: {0}, 是否激活: {1}, 包含奖励: ({2})", grade, isActive,
                   rewards.size());
        for (const Ref<GrowthRewardData>& reward : rewards)
            GAME_LOG_T(LogTag::GrowthReward, "\t\t奖励ID: {0}, 是否领奖: {1}", reward->Define.ID, reward->IsRewarded);
    }
}

void GrowthRewardController::OnGrowthRewardActive(const protocol::GrowthRewardActiveS2C& push) {
    // Find, unlike the index operator used while filling, adds no entry, so an unknown grade is
    // reported and the model stays as it was.
    bool* isActive = model_->IsActive.Find(push.GradeId);
    if (!isActive) return GAME_ERROR("获取不到成长奖励档位数据, gradeId: {0}", push.GradeId);
    *isActive = true;
    SendCmd(UICMD::RefreshGrowthRewardView);
}

void GrowthRewardController::ClaimRewards(int32_t label) {
    // IsRewarded changes only after the server's reply, so a second click in the meantime would
    // ask for the same rewards again. It is dropped instead.
    if (!isClaiming_) requests_->Run(RequestRewards(label));
}

// The server gives out one reward at a time.
Task<> GrowthRewardController::RequestRewards(int32_t label) {
    isClaiming_ = true;
    // Clears the flag when this object is destroyed, so the early co_return below also makes the
    // next claim possible.
    const Subscription claiming([this] { isClaiming_ = false; });
    StuffData::Stuffs items;
    // Walks a copy, because InitByGrowthReward can refill the model's list while the coroutine
    // waits for a reply, which would invalidate the iterators. The Refs in the copy keep the
    // rewards alive.
    for (const Rewards all = model_->Rewards; const Ref<GrowthRewardData>& reward : all) {
        const config::GrowthRewardDefine& row = reward->Define;
        if (row.UILabel != label || reward->State() != GrowthRewardData::RewardState::Claimable) continue;
        // State() doesn't cover the purchase, so the grade is checked here before the server is
        // asked.
        if (!IsActive(row.GradeID)) continue;
        const auto reply = co_await requests_->Ask<protocol::MessageID::GetGrowthReward>(
            {.GradeId = row.GradeID, .RewardId = row.ID},
            {.failureLog = "请求获取成长奖励失败, code: {0}", .timeoutSeconds = 0});
        if (!reply) continue; // a refused level doesn't hold back the others
        reward->IsRewarded = true;
        RewardFlow::Grant(reply->StuffList, items);
    }
    // Nothing was brought, for example because no reward waited or the server refused each one.
    // Then there is no window to show and no command to send.
    if (items.empty()) co_return;
    RewardFlow::Show(items);
    // This overload looks at the rewards of all funds, not just the one claimed here, and includes
    // grades that were never bought.
    if (IsAllRewarded()) UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::GetAllGrowthReward);
    SendCmd(UICMD::RefreshShop);
    SendCmd(UICMD::RefreshHallViewEntryList);
}

// --- grades and rewards

std::vector<int32_t> GrowthRewardController::GetGradeIds(int32_t label) const {
    std::vector<int32_t> grades;
    // Grades come in the order of their first row: rows with grades 0, 0, 1, 2, 1 give 0, 1, 2.
    // GetUnlockedGradeLabels uses the first entry and UI_BtnBuy the position, so the table's order
    // matters. An unknown label gives an empty list.
    for (const Ref<GrowthRewardData>& reward : model_->Rewards)
        if (reward->Define.UILabel == label && std::ranges::count(grades, reward->Define.GradeID) == 0)
            grades.push_back(reward->Define.GradeID);
    return grades;
}

bool GrowthRewardController::IsActive(int32_t gradeID) const {
    return model_->IsActive.GetOr(gradeID);
}

Maybe<GrowthRewardData> GrowthRewardController::GetGrowthRewardData(int32_t gradeID, int32_t id) const {
    for (const Ref<GrowthRewardData>& reward : model_->Rewards)
        if (reward->Define.GradeID == gradeID && reward->Define.ID == id) return reward.Get();
    GAME_ERROR("获取不到成长奖励档位数据, gradeId: {0}, id: {1}", gradeID, id);
    return nullptr;
}

GrowthRewardController::Rewards GrowthRewardController::GetGrowthRewardDataList(int32_t gradeID) const {
    // The list is a copy and can be thinned out freely, but its entries are shared with the model,
    // so a later change of IsRewarded shows in both.
    Rewards rewards = model_->Rewards;
    std::erase_if(rewards, [gradeID](const auto& reward) { return reward->Define.GradeID != gradeID; });
    if (rewards.empty()) GAME_ERROR("获取不到成长奖励档位数据, {0}", gradeID);
    return rewards;
}

const GrowthRewardController::Rewards& GrowthRewardController::AllRewards() const {
    return model_->Rewards;
}

// Groups a fund's rewards by the level in their first condition; further conditions are ignored.
// Rows for level 10 in grades 0 and 1 end up together under key 10, and the map keeps the levels
// ascending. A row whose first condition is missing or of another type is logged and left out.
std::map<int32_t, GrowthRewardController::Rewards> GrowthRewardController::GetCharacterLvToRewards(
    int32_t label) const {
    std::map<int32_t, Rewards> levels;
    for (const Ref<GrowthRewardData>& reward : model_->Rewards) {
        const config::GrowthRewardDefine& row = reward->Define;
        if (row.UILabel != label) continue;
        if (row.UnlockCondition.empty())
            GAME_ERROR("成长奖励解锁条件不能为空, {0}", row.ID);
        else if (row.UnlockCondition[0].ConditionType != config::UnlockConditionType::ReachCharacterLv)
            GAME_ERROR("成长奖励解锁条件需要是达到冒险等阶, 当前id: {0}: {1}", row.ID,
                       row.UnlockCondition[0].ConditionType);
        else
            levels[row.UnlockCondition[0].CharacterLv].push_back(reward);
    }
    return levels;
}

// Also true for an empty list, thus before InitByGrowthReward has filled the model.
bool GrowthRewardController::IsAllRewarded() const {
    return std::ranges::all_of(model_->Rewards, &GrowthRewardData::IsRewarded);
}

bool GrowthRewardController::IsAllRewardedByGradeID(int32_t gradeID) const {
    const Rewards rewards = GetGrowthRewardDataList(gradeID);
    // all_of would be true for an empty list, so an unknown grade is ruled out first.
    return !rewards.empty() && std::ranges::all_of(rewards, &GrowthRewardData::IsRewarded);
}

// Rewards of other funds pass the test unseen, so a label without rewards counts as fully claimed.
bool GrowthRewardController::IsAllRewarded(int32_t label) const {
    return std::ranges::all_of(
        model_->Rewards, [label](const auto& reward) { return reward->Define.UILabel != label || reward->IsRewarded; });
}

// Looks at the unlock conditions alone: the reward may be claimed already, and the grade need not
// be active.
bool GrowthRewardController::HasUnlockedReward(int32_t gradeID, int32_t label) const {
    return std::ranges::any_of(model_->Rewards, [=](const auto& reward) {
        return reward->Define.GradeID == gradeID && reward->Define.UILabel == label && reward->IsUnlocked();
    });
}

bool GrowthRewardController::HasPaidGrade(int32_t label) const {
    // Grade 0 is free, so its being active is no sign of a purchase.
    return std::ranges::any_of(GetGradeIds(label), [this](int32_t grade) { return grade != 0 && IsActive(grade); });
}

// Walks the funds in table order and decides which are shown. Say fund 1 is fully claimed and
// funds 2 and 3 aren't: once a free reward of fund 2 is unlocked, fund 1 drops out and fund 2 is
// offered. Fund 3 joins it when a paid grade of fund 2 is active and a reward in fund 3's first
// grade is unlocked.
std::vector<int32_t> GrowthRewardController::GetUnlockedGradeLabels() const {
    std::vector<int32_t> labels;
    for (const Ref<GrowthRewardData>& reward : model_->Rewards)
        if (std::ranges::count(labels, reward->Define.UILabel) == 0) labels.push_back(reward->Define.UILabel);

    std::vector<int32_t> offered;
    for (size_t i = 0; i < labels.size(); i++) {
        const int32_t label = labels[i];
        const bool isLast = i + 1 == labels.size();
        // A finished fund stays in the list until the next one has a free reward unlocked, so that
        // the window isn't left without a fund in between. The last fund has no successor to wait
        // for.
        if (IsAllRewarded(label) && (isLast || HasUnlockedReward(0, labels[i + 1]))) continue;
        // An unbought fund holds back not just the next one but all that follow, hence break and
        // not continue.
        if (!offered.empty() && !HasPaidGrade(offered.back())) break;
        // The first fund to get here is offered even with nothing unlocked. front() is valid, as
        // each label was taken from a reward and so has at least one grade.
        if (offered.empty() || HasUnlockedReward(GetGradeIds(label).front(), label)) offered.push_back(label);
    }
    return offered;
}

// --- the offer

bool GrowthRewardController::IsEntryUnlocked() {
    return LockGate::Of(Feature::GrowthReward).IsOpen();
}

bool GrowthRewardController::IsShowRedPoint(int32_t label) const {
    // Uses the same three tests as RequestRewards, so the dot appears just when ClaimRewards would
    // have something to ask for.
    return std::ranges::any_of(model_->Rewards, [=, this](const auto& reward) {
        return reward->Define.UILabel == label && IsActive(reward->Define.GradeID) &&
               reward->State() == GrowthRewardData::RewardState::Claimable;
    });
}

bool GrowthRewardController::IsShowRedPoint() const {
    // A reward that waits in a fund which isn't offered raises no dot, because the player couldn't
    // reach it in the window.
    return std::ranges::any_of(GetUnlockedGradeLabels(), [this](int32_t label) { return IsShowRedPoint(label); });
}

Maybe<Commodity> GrowthRewardController::GetCommodity(int32_t gradeID) const {
    if (gradeID == 0) return nullptr;
    // The link between grade and commodity lies in the shop table: the first row of this type that
    // names the grade wins. A grade without such a row gives null and logs nothing.
    for (const config::ShopCommodityDefine& row : battle::ConfigData().ShopCommodity)
        if (row.CustomizedFunctionsType == config::CustomizedFunctionsType::GrowthReward &&
            row.CustomizedFunctionsID == gradeID)
            return ShopController::Instance().GetCommodity(row.ID);
    return nullptr;
}

} // namespace client
