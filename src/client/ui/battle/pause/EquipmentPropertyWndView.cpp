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

#include <algorithm>

namespace client {

VIEW(EquipmentPropertyWndView)

namespace {

constexpr float GapAboveItem = 10;

} // namespace

void EquipmentPropertyWndView::Show(battle::GProto* target, float wndPosY, const PropertyCardOptions& options) {
    Close();
    UIManager::Instance().Show<EquipmentPropertyWndView>(WeakRef<battle::GProto>(target), wndPosY, options);
}

void EquipmentPropertyWndView::Close() {
    UIManager::Instance().Close<EquipmentPropertyWndView>();
}

void EquipmentPropertyWndView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_EquipmentPropertyWnd>();
    main_->m_mask->OnClick().Set(Bind<&EquipmentPropertyWndView::CloseSelf>(this));
}

void EquipmentPropertyWndView::OnShow() {
    const auto options = Param<PropertyCardOptions>(2);
    if (options.needPause) Shown().Add(ScopedPause::Hold());
    main_->m_mask->SetVisible(options.showMask);
    main_->m_mask->SetTouchable(options.needBlock);

    battle::GProto* target = Param<WeakRef<battle::GProto>>(0).Get();
    if (const auto skill = dynamic_cast<battle::SkillProto*>(target)) {
        RefreshAsWeapon(*skill, options.copy);
    } else if (const auto relic = dynamic_cast<battle::RelicProto*>(target)) {
        RefreshAsRelic(*relic, options.copy);
    } else {
        GAME_ERROR("参数有误");
        return main_->m_property->SetUrl("");
    }
    PlaceCard(Param<float>(1));
}

void EquipmentPropertyWndView::OnHide() {
    if (const Ref<ui::Component> copy = std::exchange(copy_, nullptr)) copy->Dispose();
}

void EquipmentPropertyWndView::RefreshAsWeapon(battle::SkillProto& skill, const std::optional<ItemCopy>& copy) {
    using namespace ui::BattleInside;
    main_->m_property->SetUrl(ui::Package::ItemUrl("BattleInside", "EquipmentProperty_weapon"));
    main_->m_property->Content<UI_EquipmentProperty_weapon>()->RefreshUI(skill, EquipmentPropertyAffixeStyle::None);
    if (copy) ShowCopy("BattleInside", "PSkillItem", *copy).As<UI_PSkillItem>()->UpdateSkill(&skill);
}

void EquipmentPropertyWndView::RefreshAsRelic(battle::RelicProto& relic, const std::optional<ItemCopy>& copy) {
    main_->m_property->SetUrl(ui::Package::ItemUrl("General", "EquipmentProperty_relic"));
    main_->m_property->Content<ui::General::UI_EquipmentProperty_relic>()->RefreshUI(relic);
    if (!copy) return;
    if (copy->style == ItemStyle::Inventory)
        return ShowCopy("BattleInside", "PRelicItem", *copy).As<ui::BattleInside::UI_PRelicItem>()->UpdateRelic(&relic);
    ShowCopy("BattleRoom", "ShopRelicItem", *copy).As<ui::BattleRoom::UI_ShopRelicItem>()->UpdateRelic(relic);
}

ui::Component& EquipmentPropertyWndView::ShowCopy(std::string_view package, std::string_view item,
                                                  const ItemCopy& copy) {
    copy_ = ui::Package::Create(package, item);
    copy_->SetPosition(main_->RootToLocal(copy.position));
    copy_->SetScale(copy.scale);
    copy_->OnClick().Set(Bind<&EquipmentPropertyWndView::CloseSelf>(this));
    main_->AddChild(copy_);
    return *copy_;
}

// Cards differ in height, so this follows the filling. A card without room above the item stays on the screen.
void EquipmentPropertyWndView::PlaceCard(float wndPosY) {
    const auto loader = main_->m_property;
    loader->SetSize(loader->Component()->Size());
    loader->SetXY((main_->Width() - loader->Width()) / 2,
                  std::max(GapAboveItem, wndPosY - loader->Height() - GapAboveItem));
}

} // namespace client
