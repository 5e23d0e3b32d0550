// The part of HeroController that levels heroes up, awakens them and answers questions about their talents.
#include "client/features/heroes/roster/HeroController.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "client/analytics/LogReporterManager.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/roster/HeroLevelCalculator.h"
#include "client/features/heroes/talents/TalentSetData.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/guide/GuideController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/services/AskAndApply.h"
#include "client/services/GrowthSound.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/GoodsList.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroAwakenDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroGrowDefine.h"
#include "framework/event/EventDispatcher.h"

#include <algorithm>
#include <cmath>

namespace client {

using config::ItemChangeReason;
using protocol::MessageID;

namespace {

// For this kind of stuff the ID names a hero and the number is an amount of experience, so it goes
// into the hero's level and not into a bag. The result is true even when AddHeroExp finds no such
// hero.
bool StoreHeroExp(StuffData& stuff, ItemChangeReason reason, const ItemChangeArgs&) {
    HeroController::Instance().AddHeroExp(stuff.ID, stuff.Num, reason);
    return true;
}

// The index is a position in the hero's configured awakenings, counted from 0. A null hero or an
// index out of range gives null, so callers may pass the number of awakenings already done, even
// when that is one past the last entry.
Maybe<const config::HeroAwakenDefine> AwakeningOf(const HeroData* hero, int32_t index) {
    if (!hero || index < 0 || index >= hero->HeroCfg()->AwakenID.Count()) return nullptr;
    return config::DataTableManager::Instance().ConfigData()->GetHeroAwakenByID(hero->HeroCfg()->AwakenID[index]);
}

} // namespace

STUFF_KIND(HeroExp, .Store = &StoreHeroExp)

// --- levels

int32_t HeroController::GetMaxLevel(int32_t heroID) const {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    // A hero already above the general cap keeps their own level as the maximum: with a cap of
    // 100, level 105 gives 105. An unknown hero gives the cap itself.
    return std::max(hero ? hero->Level : 0, HeroData::TotalMaxLevel());
}

bool HeroController::IsMaxLevelByHeroID(int32_t heroID) const {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    return hero && hero->IsTotalMaxLevel();
}

bool HeroController::CanUpgrade(int32_t heroID) const {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    // IsActivated has to come first, because it answers false for a null hero and so guards the
    // access behind it. The level is held against the hero's current cap here, which is a
    // different test from the total cap in IsMaxLevelByHeroID.
    if (!HeroDataHelper::IsActivated(hero) || hero->IsCurrentMaxLevel()) return false;
    return FodderController::Instance().IsEnough(HeroDataHelper::GetHeroExpCostFodderID(hero),
                                                 HeroDataHelper::GetNextLvNeedFodderNum(hero)) &&
           TokenController::Instance().IsTokenEnough(config::Token::Gold, HeroDataHelper::GetNextLvNeedGoldNum(hero));
}

// The task's result tells whether the server accepted the request, not whether a level was gained;
// the callback gets the latter. After a failure the callback doesn't run. The request is copied
// into the handler because ReceiveUpgradeHero takes the hero, the fodder and its amount from
// there.
Task<bool> HeroController::RequestUpgradeHero(int32_t heroID, int32_t fodderID, int32_t num,
                                              std::function<void(bool)> callback) {
    SendCmd(UICMD::HeroUpgradeShow, false);
    const protocol::UpgradeHeroC2S request{.Id = heroID, .FodderId = fodderID, .Num = num};
    return AskAndApply<MessageID::UpgradeHero>(requests_, request, [=, this](const auto& reply) {
        if (reply) {
            ReceiveUpgradeHero(request, *reply, callback);
            return true;
        }
        // A duplicate request is no real failure, so it ends quietly, without the error and the
        // log report below.
        if (reply.IsDuplicate) return false;
        EngineLog::Error(Format("英雄升级失败！code: {0}, msg = NULL? {1}", reply.Code, !reply.Get()));
        LogReporterManager::Instance().ReportLog();
        return false;
    });
}

void HeroController::ReceiveUpgradeHero(const protocol::UpgradeHeroC2S& request, const protocol::UpgradeHeroS2C& reply,
                                        const std::function<void(bool)>& callback) {
    const Ref<HeroData> hero = GetHeroData(request.Id).Get();
    if (!hero) return;
    // Talent fodder is an optional extra of the reply. A missing entry reads as an empty one, and
    // without a positive amount nothing is converted or added.
    if (const Ref<StuffData> points =
            reply.TalentFodder.OrEmpty().Num > 0 ? StuffTranslator::ToGamePlay(*reply.TalentFodder) : nullptr)
        SettlementController::Instance().AddStuff(*points, ItemChangeReason::Other);
    // Adding a negative amount is how the fodder is spent.
    FodderController::Instance().Add(request.FodderId, -request.Num, ItemChangeReason::HeroUpgradeConsume,
                                     {Value(hero->ID)});
    // A request costs the gold of one level, however many it gains.
    TokenController::Instance().UseToken(config::Token::Gold, HeroDataHelper::GetNextLvNeedGoldNum(hero.Get()),
                                         ItemChangeReason::HeroUpgradeConsume);

    // Compared while the hero still has the old level. The gold above is also priced from that
    // level, so both steps have to stay ahead of UpgradeHero, which overwrites it.
    const bool isLevelChanged = hero->Level != reply.Lv;
    if (isLevelChanged) PlayGrowthSound(GrowthOf(reply.Lv - hero->Level));
    // The sum is made in 64 bits and then clamped, so a long history of upgrades can't overflow
    // the counter. ReceiveReturnedExpFodder sets it back to 0.
    hero->AccConsumeHeroExpCostFodderNum = ClampItemCount(int64_t{hero->AccConsumeHeroExpCostFodderNum} + request.Num);
    UpgradeHero(hero->ID, reply.Lv, reply.Exp);
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::HeroUpgrade);
    if (callback) callback(isLevelChanged);
    SendCmd(UICMD::HeroUpgradeShow, isLevelChanged);
    if (isLevelChanged) EventDispatcher::TriggerEvent(EventDef::AfkRateChanged);
}

// Takes final values, not gains. Both fields are written before the event goes out, so listeners
// that read the hero see the new state.
void HeroController::UpgradeHero(int32_t heroID, int32_t level, int32_t exp) {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    if (!hero) return;
    hero->CurExp = exp;
    const int32_t oldLevel = std::exchange(hero->Level, level);
    EventDispatcher::TriggerEvent(EventDef::HeroUpgrade, heroID, level);
    // Unlock conditions are checked again only after a rise. Going from level 10 to 12 triggers
    // this, while new experience within level 10 does not.
    if (level > oldLevel) UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::ReachHeroLv);
}

// Here the client works out the new level itself, unlike ReceiveUpgradeHero, which takes level and
// experience from the reply.
void HeroController::AddHeroExp(int32_t heroID, int32_t exp, ItemChangeReason reason) {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    if (!hero) return;
    const HeroLevelUpgradeInfo info = HeroLevelCalculator::GetUpgradeInfo(heroID, hero->Level, hero->CurExp, exp);
    // Without any steps the hero stays as they are, no event is sent and no gain is recorded.
    if (info.GrowLvs.empty()) return;
    UpgradeHero(heroID, info.EndLv(), info.EndExp());
    const std::string note = Format("LV.{0};Lv.{1}", info.StartLv(), info.EndLv());
    ItemChange{reason, note, config::GoodsType::HeroExp, heroID, exp, info.StartExp(), info.EndExp()}.TrackGain();
}

// Gives the experience between two states by adding the full cost of the levels in between to the
// difference of the partial amounts. From level 3 with 20 to level 5 with 10, where levels 3 and 4
// cost 100 and 150, it is 10 - 20 + 100 + 150 = 240. The row of the higher level is left out,
// because that level has only been begun.
int32_t HeroController::GetDiffExp(int32_t level1, int32_t exp1, int32_t level2, int32_t exp2) {
    int64_t exp = int64_t{exp2} - exp1;
    for (const config::HeroGrowDefine& row : config::DataTableManager::Instance().ConfigData()->HeroGrow)
        if (row.Level >= std::min(level1, level2) && row.Level < std::max(level1, level2)) exp += row.Exp;
    return ClampItemCount(exp);
}

OrderedMap<config::Attribute, float> HeroController::GetPropertyAttributeFromDef(config::AttributeRecord record) {
    OrderedMap<config::Attribute, float> values;
    // Attributes that the record doesn't set get no entry, so a caller can tell a missing value
    // from a value of 0.
    for (const config::Attribute attribute : AttributeUtility::AllAttributes())
        if (const std::optional<float> value = record.Get(attribute)) values[attribute] = *value;
    return values;
}

// --- experience fodder

void HeroController::RequestBuyHeroExpFodder(int32_t heroID, int32_t fodderID, int32_t num, Action callback) {
    if (num <= 0) return GAME_WARNING("材料ID{0}购买{1}个，这不对吧", fodderID, num);
    // The price and the goods both follow from the amount in the reply, not from the amount asked
    // for. A reply without stuff changes nothing and doesn't run the callback.
    const auto apply = [callback](const auto& reply) {
        const Ref<StuffData> bought = reply && reply->Stuff ? StuffTranslator::ToGamePlay(*reply->Stuff) : nullptr;
        if (!bought) return;
        // Rounds up to whole gold: a coefficient of 0.5 and 3 units make 1.5, which costs 2.
        const float price =
            std::ceil(config::Global::Define()->BuyHeroExp_Con_GoldCoe * static_cast<float>(bought->Num));
        // The clamp works in double because a float can't hold the largest 32-bit number exactly.
        // It would round up to 2147483648, and the cast to an integer would then be out of range.
        TokenController::Instance().UseToken(config::Token::Gold,
                                             static_cast<int32_t>(std::clamp<double>(price, 0, INT32_MAX)),
                                             ItemChangeReason::ResourceExchangeConsume);
        SettlementController::Instance().AddStuff(*bought, ItemChangeReason::ResourceExchange);
        if (callback) callback();
    };
    requests_.Ask<MessageID::PurchaseHeroUpgradeFodder>(
        {.Hero = heroID, .FodderId = fodderID, .FodderNum = num}, apply,
        {.failureLog = "PurchaseHeroUpgradeFodder消息服务器返回错误，错误码{0}"});
}

void HeroController::RequestReturnAllHeroExpCostFodder(int32_t heroID,
                                                       std::function<void(const StuffData::Stuffs&)> callback) {
    const auto global = config::Global::Define();
    // This check only avoids a pointless request. The tokens are taken when the reply arrives.
    if (!TokenController::Instance().IsTokenEnough(global->ReturnHeroExp_CostType, global->ReturnHeroExp_CostNum))
        return GAME_WARNING("退还经验材料所需的代币不足");
    const auto apply = [=, this](const auto& reply) {
        if (reply) ReceiveReturnedExpFodder(heroID, *reply, callback);
    };
    requests_.Ask<MessageID::RecycleHeroExp>({.HeroId = heroID}, apply,
                                             {.failureLog = "请求退还英雄所有升级消耗的材料失败！错误码:{0}"});
}

void HeroController::ReceiveReturnedExpFodder(int32_t heroID, const protocol::RecycleHeroExpS2C& reply,
                                              const std::function<void(const StuffData::Stuffs&)>& callback) {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    // Level and experience are copied from the reply and not recalculated. They are taken only if
    // the reply names the hero that was asked about, so one hero's values can't land on another.
    if (hero && heroID == reply.HeroId) {
        hero->AccConsumeHeroExpCostFodderNum = 0;
        hero->CurExp = reply.HeroCurExp;
        hero->Level = reply.HeroLv;
    } else {
        GAME_WARNING("RecycleHeroExp消息返回的消息与请求消息的HeroID不一致，请求{0},返回{1}", heroID, reply.HeroId);
    }
    const auto global = config::Global::Define();
    TokenController::Instance().UseToken(global->ReturnHeroExp_CostType, global->ReturnHeroExp_CostNum,
                                         ItemChangeReason::Other);

    StuffData::Stuffs returned;
    // The reply holds a single stack, wrapped in a list for the conversion. Without it the list
    // stays empty, and the callback still runs with that empty list.
    if (reply.Recycle)
        returned = StuffTranslator::ToGamePlay(std::vector{*reply.Recycle});
    else
        GAME_WARNING("RecycleHeroExp消息回包返还的经验材料为空");
    SettlementController::Instance().AddStuffs(returned, ItemChangeReason::Other);
    // The level has been set directly and may have fallen, so the event is sent from here and not
    // through UpgradeHero.
    EventDispatcher::TriggerEvent(EventDef::HeroUpgrade, reply.HeroId, reply.HeroLv);
    if (callback) callback(returned);
    EventDispatcher::TriggerEvent(EventDef::AfkRateChanged);
}

// --- awakenings

void HeroController::RequestAwakenHero(int32_t heroID, Action callback) {
    const auto receive = [=, this](const auto& reply) {
        if (reply) return OnAwakenHeroCallback(heroID, callback);
        // The handler also runs for failed replies. A duplicate shows no tip, since the first
        // request is the one that counts.
        if (!reply.IsDuplicate) MessageBoxView::ShowTips(config::MessageType::AwakenCostNotEnough);
    };
    requests_.Ask<MessageID::AwakenHero>({.HeroId = heroID}, receive, {.failureLog = "激活命格失败, code: {0}"});
}

void HeroController::OnAwakenHeroCallback(int32_t heroID, const Action& callback) {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    if (!hero) return GAME_LOG("不存在该英雄");
    // Awakenings are done in the order of the configuration, so the number already done is the
    // index of the next. With two done the index is 2, the third entry. It is read before the list
    // grows, and HeroAwakenSuccess later sends the same index.
    const auto index = static_cast<int32_t>(hero->AwakenedList.size());
    const auto awakening = AwakeningOf(hero, index);
    // Also reached when the whole list is already done. Leaving here keeps the hero and the
    // player's goods unchanged.
    if (!awakening) return EngineLog::Error(Format("Hero {0} has no awakening {1}", heroID, index));

    PlayGrowthSound(Growth::Ascension);
    GuideController::Instance().AddAwakenActiveTimes(heroID);
    // Recorded before the callback and the commands below, so whoever they reach already finds the
    // awakening active.
    hero->AwakenedList.push_back(awakening->ID);
    SettlementController::Instance().CostStuffs(
        StuffFactory::GenerateList(awakening->NeedGoodsType, awakening->NeedGoodsID, awakening->NeedGoodsNum),
        ItemChangeReason::HeroAwakenConsume, {Value(heroID)});
    if (callback) callback();
    SendCmd(UICMD::HeroAwakenSuccess, index);
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::AwakenActive);
    EventDispatcher::TriggerEvent(EventDef::AfkRateChanged);
    GuideManager::Trigger(GuideOccasion::ActiveAwaken);
}

bool HeroController::IsUnlockAwakenID(int32_t heroID, int32_t index) const {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    const auto awakening = AwakeningOf(hero, index);
    // All earlier awakenings must be done first: with two done, indexes 0 to 2 pass and 3 fails.
    // Indexes already done pass as well, and CanAwaken rules those out itself. The null test on
    // the awakening also covers a null hero, so it has to stay in front.
    if (!awakening || std::ssize(hero->AwakenedList) < index) return false;
    return UnlockManager::IsUnlocked(awakening->UnlockCondition, awakening->UnlockConditionOperation);
}

bool HeroController::IsActivatedAwakenID(int32_t heroID, int32_t index) const {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    const auto awakening = AwakeningOf(hero, index);
    // Compares by awakening ID, so the answer doesn't depend on the order of AwakenedList.
    return awakening && std::ranges::count(hero->AwakenedList, awakening->ID) > 0;
}

bool HeroController::CanAwaken(const HeroData& hero, int32_t index) const {
    const auto awakening = AwakeningOf(&hero, index);
    if (!awakening || !hero.IsActivated() || IsActivatedAwakenID(hero.ID, index)) return false;
    for (const config::Goods& cost :
         config::GoodsOf(awakening->NeedGoodsType, awakening->NeedGoodsID, awakening->NeedGoodsNum)) {
        // A kind of goods without such a function can't be counted here and doesn't block the
        // awakening.
        const auto isEnough = StuffKinds::Of(cost.Type).IsEnough; // tokens and fodder have one
        if (isEnough && !isEnough(cost.ID, cost.Num)) return false;
    }
    return IsUnlockAwakenID(hero.ID, index);
}

std::vector<int32_t> HeroController::GetAffixIDsFromAwaken(int32_t heroID) const {
    // The hero may be null here; the helper then gives an empty list.
    return HeroDataHelper::GetAffixesIDFromAwaken(GetHeroData(heroID));
}

std::vector<int32_t> HeroController::GetAllHeroAffectAwakenAffixExcludeHeroID(int32_t excludeHeroID) const {
    // Duplicates are kept: two heroes that bring the same affix put it in the list twice.
    std::vector<int32_t> affixes;
    for (const auto& [id, hero] : HeroIDToDataDic())
        if (id != excludeHeroID && hero->IsActivated())
            std::ranges::copy(HeroDataHelper::GetAllHeroAffectAffixIDFromAwaken(hero.Get()),
                              std::back_inserter(affixes));
    return affixes;
}

// --- talents

bool HeroController::IsTalentEntryUnlock(int32_t heroID) const {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    return hero &&
           UnlockManager::IsUnlocked(hero->HeroCfg()->TalentUnlockCondition, hero->HeroCfg()->UnlockConditionOperation);
}

int32_t HeroController::TalentRedShowIdx(int32_t heroID) const {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    // The result is a number, not a bool: 1 if at least one node can be activated now, else 0,
    // also for an unknown hero.
    return hero && std::ranges::any_of(hero->TalentSetData->NodeDataList(), &TalentNodeData::CanActivateNow) ? 1 : 0;
}

bool HeroController::CanActivateHeroTalent(int32_t heroID) const {
    const Maybe<HeroData> hero = GetHeroData(heroID);
    if (!hero) return false;
    // The first node that is not empty and is ready for activation settles the answer; later nodes
    // are not looked at.
    for (const TalentNodeData* node : hero->TalentSetData->NodeDataList())
        if (!node->IsEmpty() && node->ActivateState() == ActivateState::CanActivate)
            return node->CostStuffEnough() && GetHeroTalentRemainPoint(heroID) >= 1;
    return false;
}

int32_t HeroController::GetHeroTalentRemainPoint(int32_t heroID) const {
    if (const Maybe<HeroData> hero = GetHeroData(heroID))
        for (const int32_t fodderID : hero->TalentSetAllNeedFodderID())
            if (const int32_t count = FodderController::Instance().GetCount(fodderID)) return count;
    return 0;
}

void HeroController::RefreshTalentAllState(int32_t heroID) {
    if (const Maybe<HeroData> hero = GetHeroData(heroID)) hero->TalentSetData->RefreshAllState();
}

std::vector<int32_t> HeroController::GetActiveTalentAffixList(int32_t heroID) const {
    return HeroDataHelper::GetAffixesIDFromTalent(GetHeroData(heroID));
}

} // namespace client
