/*
 * Run adds up the TargetExp of the stored levels, so 30 and 20 fly as a single 50, and plays that
 * flight at once; without show data it plays nothing. Stop ends the show before it asks the views
 * to refresh the experience value.
 */
#include "client/features/items/fly/CharacterFlyExpShow.h"

#include "client/features/items/fly/FlyEvents.h"
#include "framework/mvc/BaseController.h"

namespace client {

void CharacterFlyExpShow::Run() {
    BaseShowSys::Run();
    if (!showData_) return;
    const auto flight = Make<FlyExpEffectShowData>();
    for (const LvGrow& grow : showData_->Data) flight->Num += grow.TargetExp;
    ShowSystemRefactor::Instance().PlayImmediately(Ref<BaseShowData>(flight));
}

void CharacterFlyExpShow::Stop() {
    const Ref<CharacterFlyExpShow> keep(this); // stopping removes it from the registry
    BaseShowSys::Stop();
    ApplyData();
}

void CharacterFlyExpShow::ApplyData() {
    SendViewCmd(UICMD::RefreshExpValue);
}

} // namespace client
