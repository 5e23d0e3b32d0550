/*
 * Opens a floating property card for a weapon or relic beside the cell it belongs to. Show hands
 * the target, cell and options over as window parameters; OnShow applies the options, fills the
 * card by the target's type and then places it. Target and cell are held weakly, so either may
 * vanish while the window exists. OnHide drops what belongs to one showing: the pending placement
 * and the copied cell.
 */
#include "client/ui/battle/pause/EquipmentPropertyWndView.h"

#include "base/Logger.h"
#include "battle/rundata/RelicProto.h"
#include "battle/rundata/SkillProto.h"
#include "client/features/items/cards/RelicCard.h"
#include "client/run/ScopedPause.h"
#include "client/ui/battle/pause/PauseItems.h"
#include "client/ui/battle/pause/WeaponPropertyCard.h"
#include "client/ui/battle/rooms/RelicCells.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"

#include <algorithm>

namespace client {

VIEW(EquipmentPropertyWndView)

namespace {

constexpr float GapAboveItem = 10;

} // namespace

void EquipmentPropertyWndView::Show(battle::GProto* target, const ui::Element& cell,
                                    const PropertyCardOptions& options) {
    Close();
    // The parameters are read back by position: 0 is the target, 1 the cell and 2 the options.
    // Order and types must match the Param calls in OnShow and Place.
    UIManager::Instance().Show<EquipmentPropertyWndView>(WeakRef<battle::GProto>(target),
                                                         WeakRef<const ui::Element>(&cell), options);
}

void EquipmentPropertyWndView::Close() {
    UIManager::Instance().Close<EquipmentPropertyWndView>();
}

void EquipmentPropertyWndView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_EquipmentPropertyWnd>();
    main_->m_mask->OnClick().Set(Bind<&EquipmentPropertyWndView::CloseSelf>(this));
    // A frame later, the window below has moved the cell to its new place.
    Win()->OnSizeChanged().Add(
        Bind(this, [this] { placing_ = ui::Root::Inst().CallLater(0, Bind<&EquipmentPropertyWndView::Place>(this)); }));
}

void EquipmentPropertyWndView::OnShow() {
    const auto options = Param<PropertyCardOptions>(2);
    // The hold is tied to this showing, so closing the card releases the pause without further
    // code.
    if (options.needPause) Shown().Add(ScopedPause::Hold());
    main_->m_mask->SetVisible(options.showMask);
    // Visibility and touch are separate: a mask may be invisible and still catch the tap that
    // closes the card.
    main_->m_mask->SetTouchable(options.needBlock);

    cell_ = Param<WeakRef<const ui::Element>>(1);
    // A target that is already gone is null here; both casts then fail and the error branch runs.
    battle::GProto* target = Param<WeakRef<battle::GProto>>(0).Get();
    if (const auto skill = dynamic_cast<battle::SkillProto*>(target)) {
        RefreshAsWeapon(*skill, options.copy);
    } else if (const auto relic = dynamic_cast<battle::RelicProto*>(target)) {
        RefreshAsRelic(*relic, options.copy);
    } else {
        GAME_ERROR("参数有误");
        // Empties the loader, so no card from an earlier showing remains.
        return main_->m_property->SetUrl("");
    }
    Place();
}

void EquipmentPropertyWndView::OnHide() {
    // A placement still waiting for the next frame must not run on a hidden window.
    placing_.Cancel();
    if (const Ref<ui::Component> copy = std::exchange(copy_, nullptr)) copy->Dispose();
}

void EquipmentPropertyWndView::RefreshAsWeapon(battle::SkillProto& skill, std::optional<ItemStyle> copy) {
    using namespace ui::BattleInside;
    main_->m_property->SetUrl(ui::Package::ItemUrl("BattleInside", "EquipmentProperty_weapon"));
    // The content is created from the URL, so the URL has to be set before the card can be filled.
    main_->m_property->Content<UI_EquipmentProperty_weapon>()->RefreshUI(skill, EquipmentPropertyAffixeStyle::None);
    if (copy) ShowCopy("BattleInside", "PSkillItem").As<UI_PSkillItem>()->UpdateSkill(&skill);
}

void EquipmentPropertyWndView::RefreshAsRelic(battle::RelicProto& relic, std::optional<ItemStyle> copy) {
    main_->m_property->SetUrl(ui::Package::ItemUrl("General", "EquipmentProperty_relic"));
    main_->m_property->Content<ui::General::UI_EquipmentProperty_relic>()->RefreshUI(relic);
    if (!copy) return;
    if (*copy == ItemStyle::Inventory)
        return ShowCopy("BattleInside", "PRelicItem").As<ui::BattleInside::UI_PRelicItem>()->UpdateRelic(&relic);
    ShowCopy("BattleRoom", "ShopRelicItem").As<ui::BattleRoom::UI_ShopRelicItem>()->UpdateRelic(relic);
}

ui::Component& EquipmentPropertyWndView::ShowCopy(std::string_view package, std::string_view item) {
    copy_ = ui::Package::Create(package, item);
    copy_->OnClick().Set(Bind<&EquipmentPropertyWndView::CloseSelf>(this));
    // Added last, the copy lies above the mask and takes its own taps.
    main_->AddChild(copy_);
    return *copy_;
}

// Cards differ in height, so this follows the filling. A card without room above the item stays on the screen.
void EquipmentPropertyWndView::Place() {
    if (!cell_) return;
    // Cell and window have different parents, so the corner goes through root coordinates.
    const Vector2 corner = main_->RootToLocal(cell_->LocalToRoot());
    if (copy_) {
        copy_->SetPosition(corner);
        copy_->SetScale(cell_->Scale());
    }
    const auto loader = main_->m_property;
    // The loader takes the size of the card it holds; the height below depends on it.
    loader->SetSize(loader->Component()->Size());
    const float bottom = corner.y - Param<PropertyCardOptions>(2).gap - GapAboveItem;
    // With the cell at y 500, no gap and a card 300 high, the bottom is 490 and the top 190. With
    // the cell at 200 the top would be -110, so it becomes 10.
    loader->SetXY((main_->Width() - loader->Width()) / 2, std::max(GapAboveItem, bottom - loader->Height()));
}

} // namespace client
