/*
 * Lets the player scroll through a hero's skins and shows the middle one on the hero's model.
 * OnShow loads the skins and scrolls to a starting one. From then on the selection isn't stored:
 * CurrentSelectIndex works it out from the item in the middle of the carousel. Scrolling calls
 * ShapeSlots, and the end of a scroll calls OnSelected, which clears the skin's new mark and
 * redraws through Refresh. Carousel positions run SkinSlotOffset ahead of positions in skins_, so
 * each conversion has to add or subtract it.
 */
#include "client/features/heroes/roster/views/HeroCostumeView.h"

#include "base/Logger.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/roster/HeroSkin.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroSkinDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Root.h"

#include <algorithm>
#include <cmath>

namespace client {

VIEW(HeroCostumeView, UICMD::OnHeroSkinChanged, UICMD::RefreshHeroInfo)

namespace {

// Empty slots at each end let the first and the last skin reach the middle.
constexpr int SkinSlotOffset = 2;

// Taller screens have room for a taller hero.
float HeroZoom() {
    // Up to a height of 1920 the zoom is 1. A height of 2374 is 454 more, and 454 / 4540 gives
    // 1.1; from 6460 on it stays at 2.
    constexpr float UsualHeight = 1920, GrowthPerUnit = 1 / 4540.0f;
    return 1 + std::clamp((ui::Root::Inst().Height() - UsualHeight) * GrowthPerUnit, 0.0f, 1.0f);
}

} // namespace

void HeroCostumeView::Show(int32_t heroID) {
    UIManager::Instance().Show<HeroCostumeView>(heroID);
}

void HeroCostumeView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Hero::UI_HeroCostumeView>();
    carousel_ = main_->m_ComHeroSkinList->m_ListPreview;
    // A virtual list reuses a few children for many items, so a child's index isn't its item's
    // index and has to go through ChildIndexToItemIndex.
    carousel_->SetVirtual();
    carousel_->SetItemRenderer(Bind<&HeroCostumeView::ItemRenderer>(this));
    carousel_->OnScroll().Set(Bind<&HeroCostumeView::ShapeSlots>(this));
    carousel_->OnScrollEnd().Set(Bind<&HeroCostumeView::OnSelected>(this));
    carousel_->OnClickItem().Set(
        Bind(this, [this](ui::EventContext& context) { OnClickListItem(context.Data<ui::Element>()); }));
    main_->m_BtnClose->OnClick().Set(Bind<&HeroCostumeView::CloseSelf>(this));
    main_->m_BtnWearSkin->OnClick().Set(Bind<&HeroCostumeView::OnClickWearButton>(this));
    stand_.Init(main_->m_Model, main_->m_Touch, ModelAnimatorType::Show);
}

void HeroCostumeView::OnShow() {
    heroID_ = Param<int32_t>(0);
    skins_ = HeroController::Instance().GetSkinListByHeroID(heroID_);
    const HeroData* hero = Hero();
    if (!hero) return;
    SelectPage(main_->m_CtrlElementType, hero->HeroCfg()->Element);
    SelectPage(main_->m_BackgroundFlow->m_CtrlElementType, hero->HeroCfg()->Element);
    constexpr size_t FewSkins = 4;
    SelectPage(main_->m_CtrlListSize, skins_.size() < FewSkins);
    // Five skins make nine items, with the skins at 2 to 6 and two empty slots on either side.
    carousel_->SetNumItems(static_cast<int>(skins_.size()) + 2 * SkinSlotOffset);

    // An activated hero starts at the skin being worn, another at the first one owned. If none
    // matches, the first skin is taken.
    const auto first = std::ranges::find_if(skins_, [hero](const Ref<HeroSkin>& skin) {
        return hero->IsActivated() ? skin->ID == hero->CurrentSkinID : skin->IsOwned();
    });
    const auto index = static_cast<int>(first == skins_.end() ? 0 : first - skins_.begin());
    carousel_->ScrollItemToApexIndex(index + SkinSlotOffset);
    // Called directly, so that the details are filled in without waiting for a scroll to end.
    OnSelected();
}

void HeroCostumeView::OnHide() {
    stand_.Clear();
}

void HeroCostumeView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::OnHeroSkinChanged) Refresh();
    if (cmd.Cmd == UICMD::RefreshHeroInfo) OnSelected(); // the skin may have been bought
}

HeroData* HeroCostumeView::Hero() const {
    return HeroController::Instance().GetHeroData(heroID_).Get();
}

// --- the carousel

int HeroCostumeView::CurrentSelectIndex() const {
    // The result can lie outside skins_: with an empty slot in the middle, item 0 gives -2.
    // CurSelectHeroSkin clamps it before use.
    const ui::Element* apex = carousel_->ApexChild();
    return apex ? carousel_->ChildIndexToItemIndex(carousel_->GetChildIndex(apex)) - SkinSlotOffset : 0;
}

HeroSkin* HeroCostumeView::CurSelectHeroSkin() const {
    // The upper limit is kept at 0 or more because std::clamp needs limits in order; with no skins
    // it would otherwise be -1.
    const int index = std::clamp(CurrentSelectIndex(), 0, std::max(0, static_cast<int>(skins_.size()) - 1));
    return skins_.empty() ? nullptr : skins_[static_cast<size_t>(index)].Get();
}

void HeroCostumeView::ItemRenderer(int index, ui::Element* item) {
    auto& slot = *item->As<ui::Hero::UI_ComHeroCostumePreviewSlot>();
    // For the leading empty slots the difference is negative and turns into a huge unsigned
    // number, so the one comparison below covers both ends.
    const auto place = static_cast<size_t>(index - SkinSlotOffset);
    const HeroSkin* skin = place < skins_.size() ? skins_[place].Get() : nullptr;
    SelectPage(slot.m_CtrlEmpty, !skin);
    SelectPage(slot.m_CtrlNew, skin && skin->IsNew());
    slot.m_LoaderVerticalHeroImage->SetUrl(skin ? UiFormatExtension::IconUrl(skin->Define()->VerticalDrawingIcon) : "");
}

// The middle one stands out, and the dots follow.
void HeroCostumeView::ShapeSlots() {
    const ui::Element* apex = carousel_->ApexChild();
    const int apexIndex = apex ? carousel_->GetChildIndex(apex) : 0;
    // In the coordinates of the list's content, like the slots' own X, hence the scroll position
    // is added.
    const float middle = carousel_->ScrollPane()->PosX() + carousel_->ScrollPane()->ViewWidth() / 2;
    for (int i = 0; i < carousel_->NumChildren(); i++) {
        auto& slot = *carousel_->GetChildAt(i)->As<ui::Hero::UI_ComHeroCostumePreviewSlot>();
        // Measured in slot widths; the lower limit of 1 prevents a division by zero.
        const float distance = std::abs(middle - slot.X() - slot.Width() / 2) / std::max(1.0f, slot.Width());
        // Page 0 is the middle slot, 1 its direct neighbours and 2 those further out.
        SelectPage(slot.m_CtrlMask, std::min(2, std::abs(i - apexIndex)));
        // Only the height shrinks: a slot one width from the middle is drawn at 0.8, two widths
        // away at 0.6.
        slot.SetScale(1, std::clamp(1 - distance * 0.2f, 0.0f, 1.0f));
    }
    using Dot = ui::Hero::UI_ComHeroCostumeIndexDot;
    const int selected = CurrentSelectIndex();
    FillList<Dot>(main_->m_ListIndexDot, skins_, [selected](Dot& dot, const Ref<HeroSkin>&, int index) {
        SelectPage(dot.m_CtrlSelect, index == selected);
    });
}

void HeroCostumeView::OnClickListItem(ui::Element* item) {
    const int index = carousel_->ChildIndexToItemIndex(carousel_->GetChildIndex(item));
    const int step = index - SkinSlotOffset - CurrentSelectIndex();
    const bool isSkin = index >= SkinSlotOffset && index < static_cast<int>(skins_.size()) + SkinSlotOffset;
    // Only a direct neighbour of the selected skin reacts, and the empty slots don't. The
    // selection itself follows when the scroll ends.
    if (std::abs(step) == 1 && isSkin) carousel_->ScrollItemToApexIndex(index, true);
}

// --- the selected skin

void HeroCostumeView::OnSelected() {
    GAME_LOG("当前选中的索引为{0}", CurrentSelectIndex());
    HeroSkin* skin = CurSelectHeroSkin();
    if (skin && skin->IsNew()) {
        skin->SetNew(false);
        // The mark is drawn by ItemRenderer, so the list has to render again before it disappears.
        carousel_->RefreshVirtualList();
    }
    ShapeSlots();
    Refresh();
}

void HeroCostumeView::Refresh() {
    const HeroSkin* skin = CurSelectHeroSkin();
    const HeroData* hero = Hero();
    if (!skin || !hero) return;
    // The order matters, as the values are the page numbers of m_CtrlState.
    enum { Inactive, Worn, NotWorn };
    SelectPage(main_->m_CtrlState, !hero->IsActivated() ? Inactive : hero->CurrentSkinID == skin->ID ? Worn : NotWorn);
    RefreshButton(*skin);
    main_->m_ComHeroCostumeDes->m_TxtName->SetText(skin->Name());
    main_->m_ComHeroCostumeDes->m_TxtDes->SetText(skin->Describe());
    const std::string_view ground = skin->Define()->BaseBg;
    main_->m_LoaderBackground->SetUrl(ground.empty() ? "" : UiFormatExtension::IconUrl(ground));
    stand_.SetZoom(HeroZoom());
    stand_.Show(*hero, skin->ID, Bind(this, [this] { stand_.TakeStance(true); }));
}

void HeroCostumeView::RefreshButton(const HeroSkin& skin) {
    ui::Hero::UI_BtnWearSkin& button = *main_->m_BtnWearSkin;
    const auto links = skin.UIJumpWnds();
    SelectPage(button.m_CtrlType, !skin.IsOwned());
    // none_of is true for an empty list, so a skin that isn't owned and has no links counts as
    // unreachable too.
    SelectPage(button.m_CtrlCantJump, !skin.IsOwned() && std::ranges::none_of(links, &UiJumper::IsJumpable));
    const std::string source = links.empty() ? "" : LocalizedStr(links[0].UIJumpTitle);
    button.m_TxtJump1->SetText(source);
    button.m_TxtJump2->SetText(source);
}

void HeroCostumeView::OnClickWearButton() {
    const HeroSkin* skin = CurSelectHeroSkin();
    if (!skin) return;
    // Nothing is redrawn here; the page changes when OnHeroSkinChanged reaches OnCmd.
    if (skin->IsOwned()) return HeroController::Instance().RequestSetHeroSkin(heroID_, skin->ID);
    const auto links = skin->UIJumpWnds();
    // Takes the first link that can be followed now. If there is none, the tap does nothing, which
    // matches the m_CtrlCantJump page.
    const auto open = std::ranges::find_if(links, &UiJumper::IsJumpable);
    if (open != links.end()) UiJumper::Jump(*open);
}

} // namespace client
