/*
 * Creates and removes the displays of creatures in response to game events. Each display is filed
 * under its owner's ID, which is how later removals find it.
 */
#include "battle/sparks/DisplaySubSystem.h"

#include "base/Logger.h"
#include "battle/config/ConfigManager.h"
#include "battle/config/DisplayConfig.h"
#include "battle/shell/ISparkDoll.h"
#include "battle/sparks/Display.h"
#include "battle/sparks/SparkManagerImpl.h"

namespace battle {

// The member definitions come from SparkManagerImpl.h, so this instantiates them for displays
// here.
template class SparkManager<Display>;

DisplaySubSystem::DisplaySubSystem() = default;
DisplaySubSystem::~DisplaySubSystem() = default;

void DisplaySubSystem::Initialize() {
    SparkManager::Initialize();
    Register<&DisplaySubSystem::CreateDisplay>(GameEventDef::CreateDisplay);
    Register<&DisplaySubSystem::RemoveDisplay>(GameEventDef::RemoveDisplay);
}

void DisplaySubSystem::CreateDisplay(BattleCreature* owner, int32_t displayID, FP duration) {
    const Maybe<const DisplayConfig> config = ConfigManager::Instance().GetDisplayConfig(displayID);
    if (!config) {
        // An unknown ID is logged and creates nothing.
        GAME_ERROR("no display[{0}].", displayID);
        return;
    }
    const Ref<DisplayArgument> argument = Make<DisplayArgument>();
    argument->duration = duration;
    const Ref<Display> display = Make<Actor>()->AddComponent<Display>().Get();
    display->Init(Spark::MakeDoll(Format("display-{0}-{1}", config->id, config->name), SparkType::Skill), config, owner,
                  argument);
    // Filed only after Init, so the list gets a display that is ready.
    AddEntity(owner->ID, display);
}

void DisplaySubSystem::RemoveDisplay(BattleCreature* owner, int32_t displayID) {
    // Removes a single display per event: if the same one was created twice, the second continues.
    // Destroyed ones can still be in the list and are skipped, so they don't use up the removal.
    for (Display* display : GetEntities(owner->ID)) {
        if (display->destroyed || display->DataID() != displayID) continue;
        display->DestroySelf(false);
        return;
    }
}

void DisplaySubSystem::RemoveEntities(int32_t chrID) {
    for (Display* display : TakeList(chrID))
        if (!display->destroyed) display->DestroySelf(false);
}

void DisplaySubSystem::GetDebugStr(std::string& text) const {
    ForEachList([&](int32_t chrID, const List& displays) {
        text += Format("角色: {0} 表现个数: {1}\n", chrID, displays.size());
    });
}

} // namespace battle
