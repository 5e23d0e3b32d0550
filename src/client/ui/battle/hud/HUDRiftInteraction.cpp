/*
 * Drives the tappable prompt over a portal. A tap is passed on to `onClick`, which may stay empty;
 * SetRift picks the named or the plain look, and Out ends the prompt by having the battle HUD view
 * remove it when the fade is over.
 */
#include "client/ui/battle/hud/HUDRiftInteraction.h"

#include "battle/config/ConfigData.h"
#include "client/ui/battle/hud/BattleHUDView.h"
#include "config/records/RiftDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Package.h"
#include "ui/BattleInside.h"

namespace client {

using ui::BattleInside::UI_RiftInteraction;

HUDRiftInteraction::HUDRiftInteraction() : HUDBase(ui::Package::Create<UI_RiftInteraction>(), {0.5f, 0.5f}) {
    Comp().OnClick().Set([this] {
        if (onClick) onClick();
    });
}

UI_RiftInteraction& HUDRiftInteraction::Prompt() const {
    return static_cast<UI_RiftInteraction&>(Comp());
}

void HUDRiftInteraction::SetRift(int32_t riftID) {
    const config::RiftDefine* rift = riftID == 0 ? nullptr : battle::ConfigData().GetRiftByID(riftID).Get();
    // Page 0 shows a rift's name and icon, page 1 the plain portal. An id without a record also
    // ends on page 1.
    Prompt().m_CtrlType->SetSelectedIndex(rift ? 0 : 1);
    if (!rift) return;
    Prompt().m_text->SetText(LocalizedStr(rift->NameText));
    Prompt().m_icon->SetUrl(ui::Package::ItemUrl("BattleInside", rift->EntranceIcon));
}

void HUDRiftInteraction::In() {
    Prompt().m_in->Play();
}

void HUDRiftInteraction::Out() {
    // Touch goes off before the fade, so a late tap can't call `onClick`.
    Comp().SetTouchable(false);
    Prompt().m_in->Stop();
    Prompt().m_out->Play(Bind(this, [this] { BattleHUDView::Remove(this); }));
}

} // namespace client
