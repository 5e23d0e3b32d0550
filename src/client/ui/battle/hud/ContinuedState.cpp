/*
 * Shows an icon from the General package and the remaining number of rooms, for either a follower
 * or an affix. Both Refresh overloads only look up the icon name in the configuration and leave
 * the display to ShowState.
 */
#include "client/ui/battle/hud/ContinuedState.h"

#include "battle/config/CharacterConfig.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "battle/rundata/CountedAffixeProto.h"
#include "battle/rundata/NPCProto.h"
#include "config/records/AffixesDefine.h"
#include "config/records/RoleDefine.h"
#include "platform/ui/Completion.h"

namespace platform::ui::BattleInside {

COMPONENT(UI_ContinuedState)

void UI_ContinuedState::Refresh(const battle::NPCProto& npc) {
    // This picture stays unless the role, its character configuration and a face name in it are
    // all found.
    std::string_view face = "Weapon_Slot3_1";
    if (const auto role = battle::ConfigData().GetRoleByID(npc.NpcID))
        if (const auto character = battle::ConfigManager::Instance().GetCharacterConfig(role->Show))
            if (!character->faceName.empty()) face = character->faceName;
    ShowState(face, npc.RemainsRoomCount);
}

void UI_ContinuedState::Refresh(const battle::CountedAffixeProto& affixe) {
    const auto define = battle::ConfigData().GetAffixesByID(affixe.AffixeID);
    // An affix without a definition still shows its room count.
    ShowState(define ? std::string_view(define->Icon) : "", affixe.RemainsRoomCount);
}

void UI_ContinuedState::ShowState(std::string_view icon, int32_t rooms) {
    m_Num->SetText(std::to_string(rooms));
    m_icon->SetUrl(Package::ItemUrl("General", icon));
}

} // namespace platform::ui::BattleInside
