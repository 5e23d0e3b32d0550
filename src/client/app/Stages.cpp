#include "client/app/Stages.h"

#include "client/app/BattleBalanceStage.h"
#include "client/app/BattleStage.h"
#include "client/app/EntryStage.h"
#include "client/app/HallStage.h"
#include "client/app/LoginStage.h"

namespace client {

bool IsInLoginStage() {
    return StageManager::Instance().IsCurrentStage<LoginStage>();
}

bool IsInHallStage() {
    return StageManager::Instance().IsCurrentStage<HallStage>();
}

bool IsInBattleStage() {
    return StageManager::Instance().IsCurrentStage<BattleStage>();
}

bool IsInBattleBalanceStage() {
    return StageManager::Instance().IsCurrentStage<BattleBalanceStage>();
}

void BeginCheckHallViewFlow() {
    if (const auto hall = StageManager::Instance().CurrentStage<HallStage>()) hall->BeginCheckHallViewFlow();
}

bool IsRunningHallFlow() {
    const auto hall = StageManager::Instance().CurrentStage<HallStage>();
    return hall && hall->IsRunningFlow();
}

bool HasJustLoggedIn() {
    return StageManager::Instance().IsPreviousStage<EntryStage>();
}

void GoToHall() {
    StageManager::Instance().ChangeStage<HallStage>();
}

void GoToBattle() {
    StageManager::Instance().ChangeStage<BattleStage>();
}

void GoToBattleBalance() {
    StageManager::Instance().ChangeStage<BattleBalanceStage>();
}

void GoToEmptyStage() {
    StageManager::Instance().ChangeStage<EmptyStage>();
}

} // namespace client
