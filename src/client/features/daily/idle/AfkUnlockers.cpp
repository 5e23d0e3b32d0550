/*
 * Connects the unlock gates of idle production with what follows when they open: a refresh, a
 * request to the server or an animation. Each InitWithDefine sets up the waiting for its gates. A
 * slot needs two things at once, its own gate and the flag kept by AfkUnlocker, so the slot
 * unlocker reads that flag when it starts and again on its events.
 */
#include "client/features/daily/idle/AfkUnlockers.h"

#include "battle/config/ConfigData.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/daily/idle/AfkEvents.h"
#include "client/features/daily/idle/AfkUnlockShows.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/session/PlayerController.h"
#include "config/records/AfkProjectDefine.h"
#include "config/records/AfkTeamDefine.h"
#include "framework/mvc/BaseController.h"
#include "network/NetManager.h"

#include <set>

namespace client {

namespace {

bool IsIdleProductionOpen() {
    return UnlockManager::Instance().GetUnlocker<AfkUnlocker>()->AfkUnlockState;
}

class AfkProjectUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
};

class AfkSlotUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
    void OnUnlockEventTrigger(const UnlockConditionData& data) override;

    // The slots that weren't open at the last InitWithDefine. An ID stays here after its request;
    // the slot's IsUnlocked then prevents a second one.
    std::set<int32_t> lockedTeamIDs_;
};

} // namespace

UNLOCKER(AfkUnlocker)
UNLOCKER(AfkProjectUnlocker)
UNLOCKER(AfkSlotUnlocker)
UNLOCKER(AfkTeamSettingEntryUnlocker)
UNLOCKER(FirstTimeUnlockAFKEvent)

void AfkUnlocker::InitWithDefine() {
    Flag(AfkUnlockState, LockGate::Of(Feature::Afk), [] {
        // The callback ignores its argument, so the views hear of the change whichever value the
        // refresh passes.
        AfkController::Instance().ReqAfkRefresh([](bool) { SendViewCmd(UICMD::AfkUnlockStateChanged); }, true);
    });
}

void AfkProjectUnlocker::InitWithDefine() {
    const auto& projects = battle::ConfigData().AfkProject;
    // The ID is copied into the action, which can run after this loop has ended.
    for (int32_t i = projects.Count() - 1; i >= 0; i--)
        Await(LockGate::Of(projects[i]), [id = projects[i].ID] { AfkController::Instance().ReqAfkUnlockProject(id); });
}

void AfkSlotUnlocker::InitWithDefine() {
    const bool isOpen = IsIdleProductionOpen();
    lockedTeamIDs_.clear();
    for (const config::AfkTeamDefine& team : battle::ConfigData().AfkTeam) {
        // While idle production is closed, each slot counts as locked, even one whose own gate is
        // open.
        if (isOpen && LockGate::Of(team).IsOpen()) continue;
        lockedTeamIDs_.insert(team.ID);
        RegisteredTypes.Add(team.UnlockCondition);
    }
    // A slot whose own conditions already hold waits only for idle production itself.
    if (!isOpen) RegisteredTypes.Add(LockGate::Of(Feature::Afk).Conditions);
}

void AfkSlotUnlocker::OnUnlockEventTrigger(const UnlockConditionData&) {
    // A slot's own condition can trigger too early. Nothing is lost by leaving here, since the IDs
    // stay in the set for a later event.
    if (!IsIdleProductionOpen()) return;
    bool hasRequested = false;
    for (const config::AfkTeamDefine& team : battle::ConfigData().AfkTeam) {
        if (!lockedTeamIDs_.contains(team.ID) || !LockGate::Of(team).IsOpen()) continue;
        const auto slot = AfkController::Instance().GetAfkSlot(team.ID);
        if (!slot || slot->IsUnlocked) continue;
        network::NetManager::Call<protocol::MessageID::AfkUnlockSlot>({.SlotId = team.ID}, {});
        // Marked right after the call, without waiting for an answer, so that the next event
        // doesn't request the slot again.
        slot->IsUnlocked = hasRequested = true;
    }
    if (hasRequested) SendViewCmd(UICMD::AfkRefreshSlot);
}

void AfkTeamSettingEntryUnlocker::InitWithDefine() {
    const auto& teams = battle::ConfigData().AfkTeam;
    // Stops at the first slot for which Await returns true, since one is enough for the entry.
    IsUnlocked = std::ranges::any_of(teams, [this](const auto& team) { return Await(LockGate::Of(team)); });
}

void AfkTeamSettingEntryUnlocker::OnAnyOpened() {
    // Slots can open one after another; the exchange lets only the first of them add the
    // animation.
    if (std::exchange(IsUnlocked, true)) return;
    ShowSysManager::Instance().TryAddSys<AfkTeamSettingEntryUnlockShow>().Data = true;
}

void FirstTimeUnlockAFKEvent::InitWithDefine() {
    Flag(AFKEventUnlockState, LockGate::Of(Feature::AutoCombatEvent), [] {
        PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshAutoCombatEvent);
    });
}

} // namespace client
