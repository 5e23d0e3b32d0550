/*
 * Fills in the name and the rescue click when the player is set, and turns the knock-down pages
 * whenever the style changes. Rescue progress arrives separately and only fills the gauge on the
 * button.
 */
#include "client/ui/battle/hud/HUDOtherPlayerState.h"

#include "battle/config/ConfigData.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/RGPlayer.h"
#include "client/run/InputDispacher.h"
#include "config/records/HeroDefine.h"
#include "config/records/RoleDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Package.h"
#include "ui/BattleInside.h"

namespace client {

using ui::BattleInside::UI_OtherPlayerStateBar;

namespace {

// Someone outside the team appears under the player name. A team member appears under the
// localized role name, found through the hero; if either record is missing, the name is empty.
std::string BarNameOf(const battle::RGPlayer& player) {
    if (!player.IsTeamMember) return player.ConstData.PlayerName;
    const auto hero = battle::ConfigData().GetHeroByID(player.HeroID);
    if (!hero) return {};
    const auto role = battle::ConfigData().GetRoleByID(hero->RoleID);
    return role ? LocalizedStr(role->NameText) : std::string();
}

} // namespace

HUDOtherPlayerState::HUDOtherPlayerState() : HUDCreatureStateBase(ui::Package::Create<UI_OtherPlayerStateBar>()) {}

UI_OtherPlayerStateBar& HUDOtherPlayerState::Bar() const {
    return static_cast<UI_OtherPlayerStateBar&>(Comp());
}

void HUDOtherPlayerState::SetPlayer(const battle::IPlayerCreatureInfo& player) {
    const battle::RGPlayer* client = player.Client();
    // Without client data the name and the click handler stay as they were.
    if (!client) return;
    Bar().m_name->SetText(BarNameOf(*client));
    // The index is copied into the handler, so a later click does not need the player object.
    Bar().m_rescueBtn->OnClick().Set([index = client->PlayerIndex] { InputDispacher::Rescue(index); });
}

void HUDOtherPlayerState::OnStyleChanged() {
    // The bool serves as the page index: 0 while standing, 1 while knocked down.
    Bar().m_ctrlKnockdown->SetSelectedIndex(IsKnockedDown());
    Bar().m_rescueBtn->m_ctrlRescue->SetSelectedIndex(IsKnockedDown());
}

void HUDOtherPlayerState::UpdateRescueProgress(float progress) {
    Bar().m_rescueBtn->m_rescueProg->SetFillAmount(progress);
}

} // namespace client
