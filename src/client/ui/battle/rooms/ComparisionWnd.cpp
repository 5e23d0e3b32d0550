/*
 * Fills the window with one relic card, or with a weapon card that may have the carried weapon's
 * card beside it. Each card is loaded into a holder, filled, and then scaled to fit. PointAt moves
 * the arrow separately, so a change of offer takes both calls.
 */
#include "client/ui/battle/rooms/ComparisionWnd.h"

#include "battle/rundata/RelicProto.h"
#include "battle/rundata/SkillProto.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/ui/battle/pause/WeaponPropertyCard.h"
#include "client/ui/battle/rooms/RelicCells.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Root.h"

#include <algorithm>

namespace platform::ui::BattleRoom {

COMPONENT(UI_ComparisionWnd)

namespace {

constexpr float PointerGlideSeconds = 0.2f;

// A card is as high as its texts, so it is fitted after it is filled.
void FitCard(const Loader& holder) {
    Component& card = *holder.Component();
    // The tighter side decides, and the 1 keeps small cards from growing. A card of 300 x 800 in a
    // holder of 300 x 400 gets 0.5, is 150 wide and starts at 75.
    const float scale = std::min({1.0f, holder.Width() / card.Width(), holder.Height() / card.Height()});
    card.SetScale(scale, scale);
    card.SetTopLeft({(holder.Width() - card.Width() * scale) / 2, 0});
}

void ShowWeaponProperty(Loader& holder, const Ref<battle::SkillProto>& weapon,
                        client::EquipmentPropertyAffixeStyle style) {
    holder.SetUrl(Package::ItemUrl("BattleInside", "EquipmentProperty_weapon"));
    holder.Content<BattleInside::UI_EquipmentProperty_weapon>()->RefreshUI(*weapon, style);
    FitCard(holder);
}

} // namespace

void UI_ComparisionWnd::RefreshUI(const Ref<battle::RelicProto>& relic) {
    if (!relic) return;
    m_ctrlType->SetSelectedIndex(1);
    m_compare->SetSelectedIndex(1);
    m_new->SetUrl(Package::ItemUrl("General", "EquipmentProperty_relic"));
    ShowRelicProperty(m_new->Component(), relic);
    FitCard(*m_new);
}

void UI_ComparisionWnd::RefreshUI(const Ref<battle::SkillProto>& weapon,
                                  client::EquipmentPropertyAffixeStyle affixeStyle, bool single) {
    if (!weapon) return;
    m_ctrlType->SetSelectedIndex(0);
    const Ref<battle::SkillProto> carried = battle::GameCoreFacade::Creature.GetPlayerAttachedWeapon(weapon->Slot);
    // The carried weapon is the one in the same slot. If that slot is empty, the new weapon stands
    // alone.
    const bool compares = carried && !single;
    m_compare->SetSelectedIndex(compares ? 0 : 1);
    ShowWeaponProperty(*m_new, weapon, affixeStyle);
    if (compares) ShowWeaponProperty(*m_equiped, carried, affixeStyle);
}

void UI_ComparisionWnd::PointAt(const Element& offer, bool glides) {
    const float from = m_selectArrow->X();
    // The arrow's middle goes under the offer's: a middle at 200 and an arrow 40 wide give 180.
    const float to = RootToLocal(offer.GetMiddlePos()).x - m_selectArrow->Width() / 2;
    // Ends a glide that is still running, which would otherwise go on moving the arrow. The new
    // one starts from where the arrow stands now.
    glide_ = {};
    if (!glides) return m_selectArrow->SetX(to);
    glide_ = Root::Inst().Animate(PointerGlideSeconds,
                                  [this, from, to](float share) { m_selectArrow->SetX(from + (to - from) * share); });
}

} // namespace platform::ui::BattleRoom
