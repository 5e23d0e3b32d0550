/*
 * Gives a visual effect its duration and keeps it on its owner, while Spark does the rest.
 */
#include "battle/sparks/Display.h"

#include "battle/config/DisplayConfig.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/shell/ISparkDoll.h"
#include "battle/sparks/DisplaySubSystem.h"

namespace battle {

void Display::Init(Ref<ISparkDoll> doll, const DisplayConfig* display, BattleCreature* owner,
                   const Ref<DisplayArgument>& param) {
    // Set before Spark::Init, so that TotalTime() is already valid during it.
    totalTime_ = param->duration;
    Spark::Init(std::move(doll), display, owner, param);
}

void Display::OnUninit() {
    Spark::OnUninit();
    // The subsystem may already be gone.
    if (const Maybe<DisplaySubSystem> displays = GameSystemManager::Get<DisplaySubSystem>())
        displays->AddDestroyChar(GetOwnerID());
}

int32_t Display::DataID() const {
    return display->id;
}
std::string Display::DataString() const {
    return display->name;
}

void Display::SetMovement(bool, bool, bool) {
    // The options don't matter, since a display only follows its owner.
    FollowOwner();
}

} // namespace battle
