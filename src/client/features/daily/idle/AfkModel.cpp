/*
 * Builds the client's picture of idle production from the server's data and clears it again. Init
 * joins config rows with the server's entries by id, making a project or slot for each. Which hero
 * is out is kept twice, in the slot and as a mark on the hero, so the constructor, SetHeroId and
 * Reset update both sides. Init appends to the lists, so they have to be empty, as Reset leaves
 * them, before it runs.
 */
#include "client/features/daily/idle/AfkModel.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/archive/DailyMark.h"
#include "client/debug/LogTag.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/heroes/attributes/AttributeDisplay.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/progress/guide/GuideController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/session/PlayerController.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/AfkProjectDefine.h"
#include "config/records/AfkProjectLevelDefine.h"
#include "config/records/AfkTeamDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeController.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

MODEL(AfkModel)

// --- slots

AfkSlot::AfkSlot(const config::AfkTeamDefine& define, int32_t heroID)
    : Define(define), Id(define.ID), IsUnlocked(Gate().IsOpen()), heroID_(heroID) {
    // Gate() reads Define, so Define has to be initialized before IsUnlocked.
    if (const auto hero = HeroController::Instance().TryGetHeroData(heroID)) hero->Dispatch(Id);
}

config::AfkTeamType AfkSlot::Type() const {
    return Define.Type;
}
LockGate AfkSlot::Gate() const {
    return {Define.UnlockCondition, Define.UnlockConditionOperation, Define.UnlockText};
}

void AfkSlot::SetHeroId(int32_t heroID) {
    if (Type() != config::AfkTeamType::Hero) return GAME_ERROR("类型不匹配, Type: {0}", Type());
    HeroController& heroes = HeroController::Instance();
    const auto hero = heroes.TryGetHeroData(heroID);
    // The same hero again only renews the mark on the hero; no transition is played.
    if (heroID == heroID_) {
        if (hero) hero->Dispatch(Id);
        return;
    }
    GAME_LOG_T(LogTag::AFK, "槽位派遣英雄变动, {0} -> HeroID: {1}", ToString(), heroID);
    // heroID_ must still hold the former hero here. If it were assigned earlier, the former hero
    // would stay marked as out.
    if (const auto former = heroes.TryGetHeroData(heroID_)) former->Recall();
    if (hero) hero->Dispatch(Id);
    (heroID != 0 ? PlayChangeTransition : PlayDisappearTransition) = true;
    // An id of 0 empties the slot, which is why it plays the disappearing transition.
    heroID_ = heroID;
}

bool AfkSlot::ShowDispatchNotice() const {
    if (!IsUnlocked || !IsEmpty()) return false;
    if (Type() == config::AfkTeamType::Hero) return AfkController::Instance().GetHighRateHeroCanDispatch() != nullptr;
    return std::ranges::any_of(WeaponController::Instance().GetWeapons(),
                               [](const auto& weapon) { return !weapon->Dispatching(); });
}

// A locked or empty slot adds nothing.
double AfkSlot::GetRate() const {
    const auto hero = IsUnlocked ? HeroController::Instance().TryGetHeroData(heroID_) : nullptr;
    return hero ? hero->GetAfkAddRate() : 0;
}

std::string AfkSlot::ToString() const {
    if (IsEmpty()) return Format("ID: {0}, Type: {1}, 空槽位", Id, Type());
    return Format("ID: {0}, Type: {1}, HeroId: {2}", Id, Type(), heroID_);
}

// --- the model

void AfkModel::Init(const protocol::AfkData& afkData) {
    int32_t& upgrades = GuideController::Instance().TotalAfkUpgradeTimes();
    upgrades = 0;
    for (const config::AfkProjectDefine& row : battle::ConfigData().AfkProject) {
        // A project that the server doesn't send is left out, so Projects can be shorter than the
        // table.
        if (!afkData.Projects.Contains(row.ID)) {
            GAME_ERROR("服务器数据中找不到宝物: {0}", row.ID);
            continue;
        }
        Projects.push_back(Make<AfkProject>(row, afkData.Projects.GetOr(row.ID)));
        // A project starts at level 1, so levels 1, 3 and 4 make 0 + 2 + 3 = 5 upgrades. The max
        // keeps a level of 0 from lowering the total.
        upgrades += std::max(0, Projects.back()->Level - 1);
    }
    for (const config::AfkTeamDefine& row : battle::ConfigData().AfkTeam) {
        const int32_t heroID = row.Type == config::AfkTeamType::Hero ? afkData.Slots.GetOr(row.ID).HeroId : 0;
        // A hero without data on the client is treated as no hero, so the slot shows as empty.
        const bool isKnown = HeroController::Instance().TryGetHeroData(heroID) != nullptr;
        SlotLists.push_back(Make<AfkSlot>(row, isKnown ? heroID : 0));
    }
    // An empty first slot takes the fighting hero. SetHeroId also marks that hero as out and asks
    // for the change transition.
    if (!SlotLists.empty() && SlotLists[0]->IsEmpty())
        SlotLists[0]->SetHeroId(HeroController::Instance().FightHeroID());
    GainTimeDuration = afkData.GainTimeDuration;
    UsedAdTimes = afkData.UsedAdTimes;
    LastAdTimestamp = afkData.LastAdTimestamp;
    UsedTokenTimes = afkData.UsedTokenTimes;
    UpdateTimestamp = afkData.UpdateTimestamp;
    IsGuideFree = afkData.IsGuideFree;
    Rewards = StuffTranslator::ToGamePlay(afkData.Rewards);
    // Has to follow the assignments above, which would otherwise bring the old counts back.
    ForgetPastAccelerations();
    // The answer comes with the game-data refresh and ends up in AfkEventController.
    PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshAutoCombatEvent);
}

// The server may enter a day before the client does.
void AfkModel::ForgetPastAccelerations() {
    // Only a stamp from a day already past clears the counts. If the server has just entered the
    // new day and the client's clock is still a few seconds short of it, the stamp lies ahead of
    // the clock and the new day's counts are kept.
    if (UpdateTimestamp < TimeController::Instance().GetGameTime() && !LogicDay::IsTodayGameTime(UpdateTimestamp))
        UsedAdTimes = UsedTokenTimes = 0;
}

void AfkModel::Reset() {
    // Heroes who are still out are marked again by the new slots.
    for (const Ref<AfkSlot>& slot : SlotLists)
        if (const auto hero = HeroController::Instance().TryGetHeroData(slot->HeroId())) hero->Recall();
    // Cleared only after the loop above, which needs the slots to find their heroes.
    Projects.clear();
    SlotLists.clear();
    Rewards.clear();
    GainTimeDuration = LastAdTimestamp = UpdateTimestamp = 0;
    UsedAdTimes = UsedTokenTimes = 0;
    IsGuideFree = false;
}

} // namespace client
