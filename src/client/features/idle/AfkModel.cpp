/*
 * Keeps the idle feature's state: projects that yield goods over time, and slots to which heroes
 * are dispatched. AfkModel::Init builds both from config rows joined with the server's data, and
 * Reset takes them down. Building them has effects elsewhere: a project may send an unlock
 * request, and a slot marks its hero as dispatched. The heroes must therefore be loaded before
 * Init, which looks them up by ID.
 */
#include "client/features/idle/AfkModel.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/archive/DailyMark.h"
#include "client/debug/LogTag.h"
#include "client/features/attributes/AttributeDisplay.h"
#include "client/features/cells/GeneralStuffShow.h"
#include "client/features/guide/GuideController.h"
#include "client/features/heroes/HeroController.h"
#include "client/features/idle/AfkController.h"
#include "client/features/items/SettlementController.h"
#include "client/features/items/StuffFactory.h"
#include "client/features/items/StuffTranslator.h"
#include "client/features/quests/QuestController.h"
#include "client/features/unlocks/UnlockManager.h"
#include "client/features/weapons/WeaponController.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/AfkProjectDefine.h"
#include "config/records/AfkProjectLevelDefine.h"
#include "config/records/AfkTeamDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

MODEL(AfkModel)

// --- products and projects

std::vector<AfkProduct> AfkProduct::ListOf(const config::AfkProjectLevelDefine& row) {
    constexpr double SecondsOfDay = 86400;
    std::vector<AfkProduct> products;
    for (int32_t i = 0; i < row.RewardGoodsType.Count(); i++) {
        const Ref<StuffData> stuff =
            StuffFactory::Generate(row.RewardGoodsType[i], row.RewardGoodsID.Get(i), row.RewardGoodsNum.Get(i));
        // The goods columns run in parallel, so index i picks one product's type, ID, count, texts
        // and cycle.
        const int32_t cycle = row.CD.Get(i);
        // Skipping cycles of 0 or less also protects the division below. A skipped entry leaves no
        // gap, so later products move up by one.
        if (!stuff || !stuff->IsConfigured() || cycle <= 0) continue;
        // CD is the seconds that one batch of Num takes: 5 items with a CD of 3600 make 5 * 86400
        // / 3600 = 120 a day.
        products.push_back({.RewardText = LocalizedStr(row.RewardText.Get(i)),
                            .IconURL = UiFormatExtension::IconUrl(row.Icon.Get(i)),
                            .Decimal = row.Decimal.Get(i),
                            .CD = cycle,
                            .RewardStuff = stuff,
                            .DailyReward = stuff->Num * SecondsOfDay / cycle});
    }
    return products;
}

AfkProject::AfkProject(const config::AfkProjectDefine& define, const protocol::AfkProject& project)
    : Define(define), ID(define.ID), Level(project.Lv) {
    // Level 0 is a project that hasn't been unlocked yet. If its gate is already open, the unlock
    // is requested here.
    if (Level == 0 && IsUnlock()) {
        GAME_LOG_T(LogTag::AFK, "宝物{0}({1})已解锁但等级为0，请求解锁", Name(), ID);
        AfkController::Instance().ReqAfkUnlockProject(ID);
    }
    // Has to come before the loop, which writes progress into Products by index.
    UpdateProducts();
    for (const auto& [index, progress] : project.Process) {
        // The index counts in the filtered and sorted list, not in the columns of the config row.
        // Progress outside the list is dropped, and only a positive one is worth a warning.
        if (index >= 0 && index < std::ssize(Products))
            Products[static_cast<size_t>(index)].Progress = progress;
        else if (progress > 0)
            GAME_WARNING("产出越界, 宝物: {0}, 下标: {1}, 进度: {2}, 当前宝物产出条数: {3}", ID, index, progress,
                         Products.size());
    }
}

std::string AfkProject::Name() const {
    return LocalizedStr(Define.NameText);
}
std::string AfkProject::Icon() const {
    return UiFormatExtension::IconUrl(Define.Icon);
}
LockGate AfkProject::Gate() const {
    return {Define.UnlockCondition, Define.UnlockConditionOperation, Define.UnlockText};
}
Maybe<const config::AfkProjectLevelDefine> AfkProject::RowOf(int32_t level) const {
    return battle::ConfigData().GetAfkProjectLevel1(ID, level);
}
bool AfkProject::IsMax() const {
    // The top level is the last one that has a row: with rows up to 10, level 10 finds none for
    // 11.
    return !RowOf(Level + 1);
}

void AfkProject::UpdateProducts() {
    const auto row = RowOf(Level);
    Products = row ? AfkProduct::ListOf(*row) : std::vector<AfkProduct>();
    // Progress is matched by position, so the order has to be repeatable; the stable sort keeps
    // products that compare equal in row order.
    std::ranges::stable_sort(Products, [](const AfkProduct& a, const AfkProduct& b) {
        return GeneralStuffShow::ComparisonByStuff(*a.RewardStuff, *b.RewardStuff) < 0;
    });
}

// Raises the level locally and charges nothing. The unlock conditions that depend on the level are
// triggered from the callback of the quest sync, not right away.
void AfkProject::Upgrade() {
    Level++;
    UpdateProducts();
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::AfkTreasureUpgrade, [] {
        UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::AfkTreasureLvNeed);
    });
}

StuffData::Stuffs AfkProject::GetUpgradeCosts() const {
    // The price of the next level stands in the row of the current one. Level 0 and the top level
    // give an empty list.
    const auto row = Level == 0 || IsMax() ? nullptr : RowOf(Level);
    if (!row) return {};
    return StuffFactory::GenerateList(row->UpgradeGoodsType, row->UpgradeGoodsId, row->UpgradeGoodsNum);
}

bool AfkProject::CanUpgrade() const {
    // The level checks are needed because an empty price list doesn't tell a free upgrade from an
    // impossible one.
    return Level > 0 && !IsMax() && SettlementController::Instance().IsEnough(GetUpgradeCosts());
}

std::vector<AfkProduct> AfkProject::GetNextLvProducts() const {
    const auto next = RowOf(Level + 1);
    return next ? AfkProduct::ListOf(*next) : std::vector<AfkProduct>();
}

// --- slots

AfkSlot::AfkSlot(const config::AfkTeamDefine& define, int32_t heroID)
    : Define(define), Id(define.ID), IsUnlocked(Gate().IsOpen()), heroID_(heroID) {
    // An ID without hero data marks nobody.
    if (const auto hero = HeroController::Instance().TryGetHeroData(heroID)) hero->Dispatch(Id);
}

config::AfkTeamType AfkSlot::Type() const {
    return Define.Type;
}
LockGate AfkSlot::Gate() const {
    return {Define.UnlockCondition, Define.UnlockConditionOperation, Define.UnlockText};
}

// Moves the dispatch mark from the former hero to the new one; 0 empties the slot. Going from 12
// to 15 recalls 12, dispatches 15 and asks for the change transition, while going from 12 to 0
// recalls 12 and asks for the disappear transition.
void AfkSlot::SetHeroId(int32_t heroID) {
    if (Type() != config::AfkTeamType::Hero) return GAME_ERROR("类型不匹配, Type: {0}", Type());
    HeroController& heroes = HeroController::Instance();
    const auto hero = heroes.TryGetHeroData(heroID);
    // The same hero only has the mark renewed, without a transition.
    if (heroID == heroID_) {
        if (hero) hero->Dispatch(Id);
        return;
    }
    GAME_LOG_T(LogTag::AFK, "槽位派遣英雄变动, {0} -> HeroID: {1}", ToString(), heroID);
    if (const auto former = heroes.TryGetHeroData(heroID_)) former->Recall();
    if (hero) hero->Dispatch(Id);
    (heroID != 0 ? PlayChangeTransition : PlayDisappearTransition) = true;
    // Assigned last, because the log and the recall above still need the former ID.
    heroID_ = heroID;
}

bool AfkSlot::ShowDispatchNotice() const {
    // The notice needs a free, unlocked slot and something to put in it: a hero the controller
    // proposes, or for other slot types a weapon that isn't dispatched.
    if (!IsUnlocked || !IsEmpty()) return false;
    if (Type() == config::AfkTeamType::Hero) return AfkController::Instance().GetHighRateHeroCanDispatch() != nullptr;
    return std::ranges::any_of(WeaponController::Instance().GetWeapons(),
                               [](const auto& weapon) { return !weapon->Dispatching(); });
}

double AfkSlot::GetRate() const {
    // A locked slot adds no rate, even if it has a hero ID.
    const auto hero = IsUnlocked ? HeroController::Instance().TryGetHeroData(heroID_) : nullptr;
    return hero ? hero->GetAfkAddRate() : 0;
}

std::string AfkSlot::ToString() const {
    if (IsEmpty()) return Format("ID: {0}, Type: {1}, 空槽位", Id, Type());
    return Format("ID: {0}, Type: {1}, HeroId: {2}", Id, Type(), heroID_);
}

// --- the model

void AfkModel::Init(const protocol::AfkData& afkData) {
    // A reference into GuideController, so the sum below is written straight to its total and has
    // to start from 0.
    int32_t& upgrades = GuideController::Instance().TotalAfkUpgradeTimes();
    upgrades = 0;
    for (const config::AfkProjectDefine& row : battle::ConfigData().AfkProject) {
        // A project that the server didn't send is logged and left out, so Projects can be shorter
        // than the config table.
        if (!afkData.Projects.Contains(row.ID)) {
            GAME_ERROR("服务器数据中找不到宝物: {0}", row.ID);
            continue;
        }
        Projects.push_back(Make<AfkProject>(row, afkData.Projects.GetOr(row.ID)));
        // Level 1 comes from unlocking, not from an upgrade: level 4 counts 3, and max keeps level
        // 0 from counting -1.
        upgrades += std::max(0, Projects.back()->Level - 1);
    }
    for (const config::AfkTeamDefine& row : battle::ConfigData().AfkTeam) {
        const int32_t heroID = row.Type == config::AfkTeamType::Hero ? afkData.Slots.GetOr(row.ID).HeroId : 0;
        // A hero ID that the roster doesn't know becomes 0, so the slot starts without a hero.
        const bool isKnown = HeroController::Instance().TryGetHeroData(heroID) != nullptr;
        SlotLists.push_back(Make<AfkSlot>(row, isKnown ? heroID : 0));
    }
    // An empty first slot gets the fighting hero. Going through SetHeroId also marks that hero as
    // dispatched.
    if (!SlotLists.empty() && SlotLists[0]->IsEmpty())
        SlotLists[0]->SetHeroId(HeroController::Instance().FightHeroID());
    GainTimeDuration = afkData.GainTimeDuration;
    UsedAdTimes = afkData.UsedAdTimes;
    LastAdTimestamp = afkData.LastAdTimestamp;
    UsedTokenTimes = afkData.UsedTokenTimes;
    UpdateTimestamp = afkData.UpdateTimestamp;
    IsGuideFree = afkData.IsGuideFree;
    Rewards = StuffTranslator::ToGamePlay(afkData.Rewards);
    // The counters hold for the game day of UpdateTimestamp. This has to follow the assignments
    // above, which would otherwise bring back an earlier day's counts.
    if (!LogicDay::IsTodayGameTime(UpdateTimestamp)) UsedAdTimes = UsedTokenTimes = 0;
    PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshAutoCombatEvent);
}

// Belongs before a repeated Init, which appends to the lists. Recalling after it would also wipe
// the marks that the new slots have set.
void AfkModel::Reset() {
    // Those who are still out are marked again by the new slots.
    for (const Ref<AfkSlot>& slot : SlotLists)
        if (const auto hero = HeroController::Instance().TryGetHeroData(slot->HeroId())) hero->Recall();
    Projects.clear();
    SlotLists.clear();
    Rewards.clear();
    GainTimeDuration = LastAdTimestamp = UpdateTimestamp = 0;
    UsedAdTimes = UsedTokenTimes = 0;
    IsGuideFree = false;
}

} // namespace client
