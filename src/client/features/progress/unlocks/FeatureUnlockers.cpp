/*
 * Ties the unlock conditions of the config tables to what the client does once they hold: set a
 * flag, send a view command, raise an event or make a request to the server. InitWithDefine names
 * the conditions, either through Flag and Await or by adding their types to RegisteredTypes, in
 * which case OnUnlockEventTrigger does its own testing or leaves it to the server. Idle slots also
 * depend on the flag that AfkUnlocker keeps.
 */
#include "client/features/progress/unlocks/FeatureUnlockers.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/daily/activities/increase/IncreaseActivityController.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/daily/idle/AfkEvents.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/progress/shows/UnlockShows.h"
#include "client/features/progress/unlocks/UnlockEvents.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/drawshop/DrawShopEvents.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/store/StoreEvents.h"
#include "client/session/PlayerController.h"
#include "config/DefineExtensions.h"
#include "config/records/AfkProjectDefine.h"
#include "config/records/AfkTeamDefine.h"
#include "config/records/CharacterGrowDefine.h"
#include "config/records/ChatSetDefine.h"
#include "config/records/GashaponDefine.h"
#include "config/records/IncreaseActivityDefine.h"
#include "config/records/PublicRankDataDefine.h"
#include "config/records/RegionDefine.h"
#include "config/records/ShopDefine.h"
#include "framework/event/EventDispatcher.h"
#include "network/NetManager.h"

namespace client {

namespace {

// Captures a copy of the command, so the action doesn't depend on the caller's reference when it
// runs later.
Action Sends(const Command<>& command) {
    return [command] { SendViewCmd(command); };
}

// The member pointer picks which mark of HeroTabUnlockShow is set. The mark is set before the
// command goes out, so a screen that reacts at once already finds it.
Action AnnouncesHeroTab(bool HeroTabUnlockShow::*tab, const Command<>& command) {
    return [tab, command] {
        ShowSysManager::Instance().TryAddSys<HeroTabUnlockShow>().*tab = true;
        SendViewCmd(command);
    };
}

// Reads the flag of AfkUnlocker instead of testing the conditions again, so the answer is only as
// fresh as that flag.
bool IsIdleProductionOpen() {
    return UnlockManager::Instance().GetUnlocker<AfkUnlocker>()->AfkUnlockState;
}

} // namespace

// --- heroes

void HeroViewUnlocker::InitWithDefine() {
    using Show = HeroTabUnlockShow;
    Flag(AbilityUnlockState, LockGate::Of(Feature::HeroAbilityTab),
         AnnouncesHeroTab(&Show::AbilityTabFirstTimeUnlocked, UICMD::HeroAbilityUnlockStateChanged));
    Flag(ImproveUnlockState, LockGate::Of(Feature::HeroImproveTab),
         AnnouncesHeroTab(&Show::ImproveTabFirstTimeUnlocked, UICMD::ImproveUnlockStateChanged));
    Flag(EquipUnlockState, LockGate::Of(Feature::HeroEquipTab),
         AnnouncesHeroTab(&Show::EquipTabFirstTimeUnlocked, UICMD::EquipUnlockStateChanged));
    // Equipment strengthening leaves no mark in HeroTabUnlockShow, so it sends its command only.
    Flag(EquipStrUnlockState, LockGate::Of(Feature::EquipStrengthen), Sends(UICMD::EquipStrUnlockStateChanged));
}

bool HeroTestEntryUnlocker::IsUnlocked() {
    return LockGate::Of(Feature::HeroTest).IsOpen();
}

void HeroTestEntryUnlocker::InitWithDefine() {
    // Types are registered only while the gate is shut; an open one has nothing left to wait for.
    if (!IsUnlocked()) RegisteredTypes.Add(LockGate::Of(Feature::HeroTest).Conditions);
}

void HeroTestEntryUnlocker::OnUnlockEventTrigger(const UnlockConditionData&) {
    // A trigger tells only that some condition may have changed, so the whole gate is tested again
    // here.
    if (IsUnlocked()) SendViewCmd(UICMD::OnHeroTestEntryUnlocked);
}

// --- idle production

void AfkUnlocker::InitWithDefine() {
    Flag(AfkUnlockState, LockGate::Of(Feature::Afk), [] {
        // The command waits for the refresh's callback and is sent whatever result that reports.
        AfkController::Instance().ReqAfkRefresh([](bool) { SendViewCmd(UICMD::AfkUnlockStateChanged); }, true);
    });
}

void AfkProjectUnlocker::InitWithDefine() {
    const auto& projects = battle::ConfigData().AfkProject;
    // Goes from the last row to the first; an empty table starts at -1 and skips the loop. The
    // action keeps a copy of the ID for when it runs.
    for (int32_t i = projects.Count() - 1; i >= 0; i--)
        Await(LockGate::Of(projects[i]), [id = projects[i].ID] { AfkController::Instance().ReqAfkUnlockProject(id); });
}

void AfkSlotUnlocker::InitWithDefine() {
    const bool isOpen = IsIdleProductionOpen();
    lockedTeamIDs_.clear();
    for (const config::AfkTeamDefine& team : battle::ConfigData().AfkTeam) {
        // A slot is settled only if idle production and its own conditions are both open. While
        // idle production is shut, even a slot whose conditions hold is kept as locked.
        if (isOpen && LockGate::Of(team).IsOpen()) continue;
        lockedTeamIDs_.insert(team.ID);
        RegisteredTypes.Add(team.UnlockCondition);
    }
    // A slot whose own conditions already hold waits only for idle production itself.
    if (!isOpen) RegisteredTypes.Add(LockGate::Of(Feature::Afk).Conditions);
}

void AfkSlotUnlocker::OnUnlockEventTrigger(const UnlockConditionData&) {
    if (!IsIdleProductionOpen()) return;
    bool hasRequested = false;
    for (const config::AfkTeamDefine& team : battle::ConfigData().AfkTeam) {
        if (!lockedTeamIDs_.contains(team.ID) || !LockGate::Of(team).IsOpen()) continue;
        const auto slot = AfkController::Instance().GetAfkSlot(team.ID);
        // IDs stay in lockedTeamIDs_ after a request, so this flag is what prevents a second
        // request for the same slot.
        if (!slot || slot->IsUnlocked) continue;
        network::NetManager::Call<protocol::MessageID::AfkUnlockSlot>({.SlotId = team.ID}, {});
        // Marked without waiting for the reply, so that the next trigger skips the slot.
        slot->IsUnlocked = hasRequested = true;
    }
    // One refresh covers however many slots were requested in this pass.
    if (hasRequested) SendViewCmd(UICMD::AfkRefreshSlot);
}

void AfkTeamSettingEntryUnlocker::InitWithDefine() {
    const auto& teams = battle::ConfigData().AfkTeam;
    // The search ends at the first team for which Await answers true, as one open team is enough;
    // the teams after it aren't awaited.
    IsUnlocked = std::ranges::any_of(teams, [this](const auto& team) { return Await(LockGate::Of(team)); });
}

void AfkTeamSettingEntryUnlocker::OnAnyOpened() {
    // The exchange returns the old value: the first opening gets past this line, while later ones,
    // or one after a start already unlocked, stop here.
    if (std::exchange(IsUnlocked, true)) return;
    ShowSysManager::Instance().TryAddSys<AfkTeamSettingEntryUnlockShow>().Data = true;
}

// --- the hall

void HallViewItemUnlocker::InitWithDefine() {
    // The gate is put together by hand because this row calls its list ShowUnlockCondition, a name
    // LockGate::Of doesn't read. Without row 1 nothing is flagged.
    if (const auto first = battle::ConfigData().GetCharacterGrowByID(1))
        Flag(BtnLvUnlockState, {first->ShowUnlockCondition, first->UnlockConditionOperation},
             Sends(UICMD::BtnLvUnlockStateChanged));
}

void TerritoryUnlocker::InitWithDefine() {
    Flag(ManualUnlockState, LockGate::Of(Feature::Manual), Sends(UICMD::RefreshTerritoryMain));
    Flag(CanteenUnlockState, LockGate::Of(Feature::Canteen), Sends(UICMD::RefreshTerritoryMain));
    // Has no action, so the ranking's opening sends no command from here.
    Flag(RankUnlockState, LockGate::Of(Feature::PublicRank));
}

void DailyQuestUnlocker::InitWithDefine() {
    Flag(DailyQuestUnlockState, LockGate::Of(Feature::DailyQuest), [] {
        SendViewCmd(UICMD::DailyQuestUnlockStateChange);
        PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshDailyQuest);
    });
}

void ChatUnlocker::InitWithDefine() {
    constexpr int32_t PrivateChatRow = 1;
    const auto& settings = battle::ConfigData().ChatSet;
    // The index counts from 0, so this is the second row, and the table needs at least two. The
    // row's relation isn't read, since the client never tests the conditions itself.
    if (settings.Count() > PrivateChatRow) RegisteredTypes.Add(settings[PrivateChatRow].UnlockCondition);
}

// The server decides.
void ChatUnlocker::OnUnlockEventTrigger(const UnlockConditionData&) {
    network::NetManager::Send<protocol::MessageID::UnlockPrivateChat>();
}

void PublicRankUnlocker::InitWithDefine() {
    for (const config::PublicRankDataDefine& rank : battle::ConfigData().PublicRankData) {
        const auto announce = [type = rank.Type] {
            EventDispatcher::TriggerEvent(EventDef::PublicRankTypeUnlock, type);
        };
        // The returned answer is dropped; the call is made for the action handed over with it.
        // That action holds a copy of the rank type and not of the row.
        UnlockManager::Instance().IsUnlocked(rank.UnlockCondition, rank.UnlockConditionOperation,
                                             {"PublicRankUnlocker.Announce", announce}, false);
    }
}

void InfiniteModeUnlocker::InitWithDefine() {
    infModeLevelIDs_.clear();
    for (const config::RegionDefine& region : battle::ConfigData().Region)
        if (config::RegionDefineExtension::HasInfiniteMode(region))
            infModeLevelIDs_.insert(region.LevelID.Get(region.InfiniteLevelNumber - 1));
    // Waits for a level's first pass instead of an unlock condition, so RegisteredTypes isn't used
    // here.
    Scope.Add(
        EventDispatcher::Listen(EventDef::LevelFirstPass, Bind<&InfiniteModeUnlocker::LevelFirstPassListener>(this)));
}

void InfiniteModeUnlocker::LevelFirstPassListener(int32_t levelID) {
    // Most first passes concern other levels and end here. For a match, the region's data is
    // unlocked before its show is queued.
    if (!infModeLevelIDs_.contains(levelID)) return;
    const Maybe<RegionData> region = RegionController::Instance().GetRegionDataByLevelID(levelID);
    if (!region) return;
    RegionController::Instance().UnlockRegionInfiniteModeData(region->ID);
    RegionController::Instance().Add_InfModeRegionIDUnlockShow(region->ID);
}

// --- shops and activities

void ShopUnlocker::InitWithDefine() {
    // Each shop is awaited on its own, but the event names no shop, so listeners have to look at
    // all of them.
    for (const config::ShopDefine& shop : battle::ConfigData().Shop)
        Await({shop.ShopUnlockCondition, shop.UnlockConditionOperation},
              [] { EventDispatcher::TriggerEvent(EventDef::OnPackShopStateChanged); });
}

void ShopDrawUnlocker::InitWithDefine() {
    Flag(ShopDrawUnlockState, LockGate::Of(Feature::ShopDraw), Sends(UICMD::ShopDrawUnlockStateChanged));
}

void GachaPoolUnlocker::InitWithDefine() {
    for (const config::GashaponDefine& pool : battle::ConfigData().Gashapon) RegisteredTypes.Add(pool.UnlockCondition);
}

void GachaPoolUnlocker::OnUnlockEventTrigger(const UnlockConditionData&) {
    for (const config::GashaponDefine& pool : battle::ConfigData().Gashapon) {
        const auto known = GashaponController::Instance().GetGashaponPoolByID(pool.ID);
        // Looks for a pool that should be open but is unknown or not shown. The return ends the
        // loop at the first one: two pools opening together cause one refresh.
        if (!(known && known->IsShow()) && LockGate::Of(pool).IsOpen())
            return PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshAny);
    }
}

void IncreaseActivityUnlocker::InitWithDefine() {
    for (const config::IncreaseActivityDefine& activity : battle::ConfigData().IncreaseActivity)
        Await(LockGate::Of(activity));
}

// The request names no activity, so one reaction serves whichever of the awaited gates opened.
void IncreaseActivityUnlocker::OnAnyOpened() {
    network::NetManager::Call<protocol::MessageID::UnlockIncreaseActivity>({}, {});
    IncreaseActivityController::Instance().RefreshData();
}

} // namespace client
