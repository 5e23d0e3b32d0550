/*
 * Carries out the cheat panel's requests on the current run. Property changes are kept as signed
 * percentages and turned into stacks of global buffs, of which only the difference is added or
 * removed. Tokens and relics are passed on as text commands to ConsoleController, and interface
 * parts are hidden through the view that owns them. Reset clears what was recorded here once the
 * run is over.
 */
#include "client/debug/HackController.h"

#include "base/Logger.h"
#include "battle/shell/GameCoreDebug.h"
#include "client/debug/ConsoleController.h"
#include "client/ui/battle/GameMainView.h"
#include "client/ui/battle/VirtualJoystickView.h"
#include "config/DataTableManager.h"
#include "config/records/RelicDefine.h"
#include "engine/shell/Settings.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Random.h"

#include <algorithm>

namespace client {

CONTROLLER(HackController)

namespace {

using battle::GameCoreDebug;

// A property can't be lowered by more than 100 points in total; there is no upper limit.
constexpr int32_t LeastChange = -100;

// By property. Each stack is worth one percent point.
constexpr int32_t IncreaseBuffs[] = {920, 921, 922};
constexpr int32_t DecreaseBuffs[] = {930, 931, 932};

// At most one of the loops runs: from 10 to 4 removes six stacks, and equal numbers do nothing.
void SetStacks(int32_t buffID, GameCoreDebug::GlobalBuffSide side, int32_t from, int32_t to) {
    for (; from < to; from++) GameCoreDebug::AddGlobalBuff(buffID, side);
    for (; from > to; from--) GameCoreDebug::RemoveGlobalBuff(buffID, side);
}

template <class Changes>
void Change(Changes& changes, GameCoreDebug::GlobalBuffSide side, HackController::PropertyType property, int32_t by) {
    const auto index = static_cast<size_t>(property);
    const int32_t before = changes[index];
    const int32_t after = std::max(before + by, LeastChange);
    const auto setIncrease = [&] { SetStacks(IncreaseBuffs[index], side, std::max(before, 0), std::max(after, 0)); };
    if (after < before) setIncrease(); // stacks are removed before others are added
    SetStacks(DecreaseBuffs[index], side, std::max(-before, 0), std::max(-after, 0));
    if (after >= before) setIncrease();
    changes[index] = after;
}

template <class View>
void ApplyTo(void (View::*setHidden)(bool), bool isHidden) {
    if (const auto view = UIManager::Instance().GetUI<View>()) (view.Get()->*setHidden)(isHidden);
}

} // namespace

void HackController::IncreasePlayerProperty(PropertyType property, int32_t percent) {
    if (!ConsoleController::CanChangeRun()) return;
    Change(playerChanges_, GameCoreDebug::GlobalBuffSide::Player, property, percent);
    GAME_LOG("{0} = {1}", property, PlayerStateChange(property));
}

void HackController::IncreaseEnemyProperty(PropertyType property, int32_t percent) {
    if (ConsoleController::CanChangeRun())
        Change(enemyChanges_, GameCoreDebug::GlobalBuffSide::Enemy, property, percent);
}

void HackController::SetPlayerInvincible() {
    if (!ConsoleController::CanChangeRun()) return;
    bool& playerNoHurt = engine::Settings::Instance().PlayerNoHurt;
    // Toggles the shared setting and remembers whether this panel switched it on. If it was
    // already on, the call switches it off and Reset has nothing to undo.
    isInvincible_ = playerNoHurt = !playerNoHurt;
}

void HackController::AddItem(int32_t id, int32_t num) {
    ConsoleController::Instance().HandleAll(Format("addAdventureToken({0},{1})", id, num));
}

void HackController::IncreaseRelicCard(int32_t cardID) {
    std::vector<int32_t> relicIDs;
    for (const config::RelicDefine& relic : config::DataTableManager::Instance().ConfigData()->Relic)
        if (relic.CardID == cardID) relicIDs.push_back(relic.ID);
    // Without a relic for the card there is nothing to draw from, so no command is sent.
    if (relicIDs.empty()) return;
    const int32_t index = Random::Range(0, static_cast<int32_t>(relicIDs.size()));
    ConsoleController::Instance().HandleAll(
        Format("attachRelic({0},{1})", relicIDs[static_cast<size_t>(index)], index));
}

void HackController::DecreaseRelicCard(int32_t cardID) {
    ConsoleController::Instance().HandleAll(Format("detachRelic({0})", cardID));
}

void HackController::SetUIControllerState(UIController part, bool isHidden) {
    // Recorded before the view is looked up, so the state is kept even if there is no view to
    // change.
    isHidden_[static_cast<size_t>(part)] = isHidden;
    switch (part) {
    case UIController::DPQuest: return ApplyTo(&GameMainView::SetDPQuestController, isHidden);
    case UIController::StageProgressInfo: return ApplyTo(&GameMainView::SetStageProgressController, isHidden);
    case UIController::BtnSetting: return ApplyTo(&GameMainView::SetBtnSettingController, isHidden);
    case UIController::Joystick: return ApplyTo(&VirtualJoystickView::SetJoystickHide, isHidden);
    case UIController::BtnSpecial: return ApplyTo(&VirtualJoystickView::SetBtnSpecialHide, isHidden);
    case UIController::DamageText:
    case UIController::PickText: return;
    }
}

bool HackController::AreAllHidden() const {
    // Counts the two parts that are only recorded as well, so they must be set too.
    return std::ranges::all_of(isHidden_, std::identity());
}

void HackController::Reset() {
    for (int32_t part = 0; part < UIControllers; part++)
        if (isHidden_[static_cast<size_t>(part)]) SetUIControllerState(UIController{part}, false);
    // Only the records are zeroed and no stacks are removed. Called during a run, it would leave
    // buffs behind that later changes don't take into account.
    playerChanges_ = enemyChanges_ = {};
    if (std::exchange(isInvincible_, false)) engine::Settings::Instance().PlayerNoHurt = false;
}

} // namespace client
