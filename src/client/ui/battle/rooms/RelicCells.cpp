/*
 * Draws relics into the cells that the rooms' windows share. UI_ShopRelicItem shows the relic
 * itself, and the two larger cells load it into their m_goodsHold through ShowIn and add their own
 * state, such as the selection. The free functions hand a relic on to a property panel or to the
 * property window.
 */
#include "client/ui/battle/rooms/RelicCells.h"

#include "battle/rundata/GoodsProto.h"
#include "battle/rundata/RelicProto.h"
#include "client/features/items/cards/RelicCard.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/run/RunRecords.h"
#include "client/ui/battle/pause/EquipmentPropertyWndView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/GameDefEnumExtension.h"
#include "config/records/CardRelicDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::BattleRoom {

COMPONENT(UI_ShopRelicItem)
COMPONENT(UI_ComRelic)
COMPONENT(UI_ComRelicEmpty)

void UI_ShopRelicItem::ShowIn(Loader& holder, const battle::RelicProto& proto) {
    // The URL is set only if the holder has no such cell, so a repeated refresh reuses it. SetUrl
    // must have created the cell when it returns, as the next line uses it unchecked.
    if (!holder.Content<UI_ShopRelicItem>()) holder.SetUrl(URL);
    holder.Content<UI_ShopRelicItem>()->UpdateRelic(proto);
}

void UI_ShopRelicItem::UpdateRelic(const battle::RelicProto& proto) {
    const config::CardRelicDefine* card = proto.CardCfg();
    // Without a card config the cell keeps the look it had.
    if (!card) return;
    m_ctrlQuality->SetSelectedIndex(static_cast<int>(proto.Quality()));
    m_ldIcon->SetUrl(client::ItemUtility::GetRelicImgUrl(card->Icon));
    client::UiToolkitExtension::Refresh(m_txtLevel, proto.Level);
    m_relicType->SetUrl(Package::ItemUrl("General", config::GameDefEnumExtension::MiniIcon(card->BelongersType)));
}

void UI_ComRelic::Refresh(int32_t position, const client::RelicSlotData& slotData) {
    index = position;
    // The output wins over the input: once a slot has a result, the relic that was put in no
    // longer shows. With neither, the slot turns to its empty page.
    const Ref<battle::RelicProto> relic = slotData.output ? slotData.output->RelicProto : slotData.input;
    if (relic)
        Refresh(position, *relic);
    else
        m_ctrlEmpty->SetSelectedIndex(0);
}

void UI_ComRelic::Refresh(int32_t position, const battle::RelicProto& proto) {
    index = position;
    m_ctrlEmpty->SetSelectedIndex(1);
    UI_ShopRelicItem::ShowIn(*m_goodsHold, proto);
    // A relic without a card config gets an empty name, so that a reused slot doesn't keep the
    // previous one.
    m_name->SetText(proto.CardCfg() ? framework::LocalizedStr(proto.CardCfg()->Name) : "");
}

void UI_ComRelic::ResetLook() {
    for (const Maybe<Transition> animation : {m_dropAni, m_riseAni}) {
        if (animation->IsPlaying()) animation->Stop();
    }
    // Puts the slot where a finished drop leaves it, even if the drop was stopped halfway. The
    // alpha is set after this, so that it is 1 whatever the animations have made of it.
    m_dropAni->EvaluateAt(m_dropAni->TotalDuration());
    m_ctrlSelected->SetSelectedIndex(0);
    SetAlpha(1);
}

bool UI_ComRelic::IsAnimating() const {
    return m_riseAni->IsPlaying() || m_dropAni->IsPlaying();
}

UI_ComRelicEmpty::UI_ComRelicEmpty() = default;
UI_ComRelicEmpty::~UI_ComRelicEmpty() = default;

void UI_ComRelicEmpty::Refresh(Ref<battle::RelicProto> relic) {
    // Kept because the picker reads the chosen relic back from the cell. It must not be null, as
    // it is dereferenced below.
    proto = std::move(relic);
    m_ctrlSelected->SetSelectedIndex(0);
    UI_ShopRelicItem::ShowIn(*m_goodsHold, *proto);
}

void ShowRelicProperty(Component* panel, const Ref<battle::RelicProto>& relic) {
    panel->As<General::UI_EquipmentProperty_relic>()->RefreshUI(*relic);
}

void OpenRelicProperties(const Ref<battle::RelicProto>& relic, const Element& cell) {
    client::EquipmentPropertyWndView::Show(relic, cell, {.gap = cell.Height() / 2});
}

} // namespace platform::ui::BattleRoom
