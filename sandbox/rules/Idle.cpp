// Idle production: who works where. What it yields comes with the feature.
#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/rules/Inventory.h"

#include "config/enums/AfkTeamType.h"
#include "config/records/AfkProjectDefine.h"
#include "config/records/AfkProjectLevelDefine.h"
#include "config/records/AfkTeamDefine.h"

#include <algorithm>

namespace sandbox {

ANSWER(AfkRefresh) {
    AfkData& idle = account.Change<AfkData>();
    for (const config::AfkProjectDefine& project : Tables().AfkProject) idle.Projects[project.ID];
    for (const config::AfkTeamDefine& team : Tables().AfkTeam) idle.Slots[team.ID].Id = team.ID;
    idle.LastSettleTimestamp = Clock::Seconds();
    reply.Afk = idle;
    return Code::Success;
}

ANSWER(AfkUnlock) {
    AfkProject* project = account.Change<AfkData>().Projects.Find(request.ProjectId);
    if (!project) return Code::AfkProjectUnlockedFail;
    if (project->Lv > 0) return Code::AfkProjectAlreadyUnlocked;
    project->Lv = 1;
    return Code::Success;
}

ANSWER(AfkUpgrade) {
    AfkProject* project = account.Change<AfkData>().Projects.Find(request.ProjectId);
    if (!project || project->Lv == 0) return Code::AfkProjectLocked;
    const auto level = Tables().GetAfkProjectLevel1(request.ProjectId, project->Lv);
    if (!level || !Tables().GetAfkProjectLevel1(request.ProjectId, project->Lv + 1)) return Code::AfkProjectLvMax;
    for (int32_t i = 0; i < level->UpgradeGoodsType.Count(); i++)
        if (!Take(account, level->UpgradeGoodsType[i], level->UpgradeGoodsId[i], level->UpgradeGoodsNum[i]))
            return Code::AfkProjectUpgradeFailed;
    project->Lv++;
    return Code::Success;
}

ANSWER(AfkDispatch) {
    AfkSlot* slot = account.Change<AfkData>().Slots.Find(request.SlotId);
    const auto team = Tables().GetAfkTeamByID(request.SlotId);
    if (!slot || !team) return Code::AfkSlotCfgNotFound;
    if (team->Type == config::AfkTeamType::Hero) {
        if (!FindHero(account, static_cast<int32_t>(request.Id))) return Code::AfkDispatchHeroNotExists;
        slot->HeroId = static_cast<int32_t>(request.Id);
    } else {
        if (!account.Get<StuffCollection>().Weapon.OrEmpty().Own.Contains(request.Id))
            return Code::AfkDispatchWeaponNotExists;
        slot->WeaponUid = request.Id;
    }
    return Code::Success;
}

ANSWER(AfkRecall) {
    AfkSlot* slot = account.Change<AfkData>().Slots.Find(request.SlotId);
    if (!slot) return Code::AfkSlotCfgNotFound;
    *slot = {.Id = slot->Id};
    return Code::Success;
}

} // namespace sandbox
