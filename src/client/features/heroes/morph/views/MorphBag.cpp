/*
 * Runs the bag of the morph screen: a filter, a grid of items with their materials, and a preview
 * of the next level. A change of filter runs RefreshView, which gathers and sorts the stuffs. A
 * tap on an item runs SetTarget, which also picks out the material it costs and reports the change
 * through a callback. Cells read target_ and neededMaterial_ when drawn, so RefreshBag has to
 * follow a change of target. Init supplies the callbacks, and Refresh then fills the bag.
 */
#include "client/features/heroes/morph/views/MorphBag.h"

#include "base/Logger.h"
#include "client/features/heroes/ascension/AscensionEvents.h"
#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/morph/MorphEvents.h"
#include "client/features/heroes/morph/views/MorphParts.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStoneBase.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"
#include "config/GameDefEnumExtension.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Completion.h"

#include <limits>
#include <tuple>

namespace platform::ui::Morph {

using client::FilterPart;
using client::IMorphable;
using client::MorphController;
using client::SelectPage;
using client::StuffData;
using client::StuffDataUtility::GetEquippedHero;

COMPONENT(UI_BtnFilterItem)
COMPONENT(UI_BtnFilterFold)
COMPONENT(UI_MorphBag)
COMPONENT(UI_MorphAttributePreview)

namespace {

// The filter buttons appear in this order.
constexpr FilterPart Parts[] = {FilterPart::All, FilterPart::Weapon, FilterPart::Smash, FilterPart::Special,
                                FilterPart::Amulet};

// Compares type and ID, not the object, so a freshly made cost matches the owned stock of the same
// fodder. Null is similar to nothing, not even to null.
bool IsSimilar(const StuffData* a, const StuffData* b) {
    return a && b && a->Type == b->Type && a->ID == b->ID;
}

// Weapons, then each kind of stone, then materials.
int32_t KindOf(const StuffData& stuff) {
    if (stuff.Type == config::GoodsType::Weapon) return 30;
    const auto* stone = dynamic_cast<const client::SkillStoneBase*>(&stuff);
    return stone ? 40 + static_cast<int32_t>(stone->SkillStoneType()) : std::numeric_limits<int32_t>::max();
}

// The fighting hero's items rank 10, those of other heroes 20 and unequipped ones 30.
int32_t OwnerRank(const StuffData& stuff) {
    const auto hero = GetEquippedHero(&stuff);
    return !hero ? 30 : hero->ID == client::HeroController::Instance().FightHeroID() ? 10 : 20;
}

auto SortKey(const StuffData& stuff) {
    const auto* item = dynamic_cast<const IMorphable*>(&stuff);
    // Smaller keys come first, so ascension and morph level are negated: AscendID 5 gives -5 and
    // precedes 3, which gives -3. Materials get 1 and land behind the items. Kind and owner decide
    // only between items of equal ascension.
    return std::tuple(item ? -item->AscendID : 1, KindOf(stuff), OwnerRank(stuff), stuff.ID,
                      item ? -item->MorphLv() : 0);
}

} // namespace

// --- the filter

void UI_BtnFilterItem::Init(client::FilterPart part) {
    FilterPart = part;
    SelectPage(m_CtrlType, part);
}

void UI_BtnFilterFold::Init(client::FilterPart initPart, Action onFilterPartChanged) {
    onFilterPartChangedCall_ = std::move(onFilterPartChanged);
    SelectPage(m_CtrlShowFilterPanel, 0);
    switch_ = client::SwitchManager::Instance().Add(
        this, Bind(this, [this](bool isOn) { SelectPage(m_CtrlShowFilterPanel, isOn); }));
    client::FillList<UI_BtnFilterItem>(m_ListFilterPanel, Parts,
                                       [&](UI_BtnFilterItem& item, client::FilterPart part) {
                                           item.Init(part);
                                           item.SetSelected(part == initPart);
                                           if (part == initPart) currentSelected_ = &item;
                                       },
                                       {.url = UI_BtnFilterItem::URL, .resize = true});
    m_ListFilterPanel->OnClickItem().Set(Bind<&UI_BtnFilterFold::OnFilterBtnItemCall>(this));
    SelectPage(m_BtnFold->m_FilterIcon->m_CtrlType, CurrentFilter());
}

client::FilterPart UI_BtnFilterFold::CurrentFilter() const {
    // Without a selected button the filter counts as All.
    return currentSelected_ ? currentSelected_->FilterPart : client::FilterPart::All;
}

void UI_BtnFilterFold::OnFilterBtnItemCall(EventContext& context) {
    const auto tapped = context.Data<Element>()->As<UI_BtnFilterItem>();
    if (!tapped) return;
    if (currentSelected_) currentSelected_->SetSelected(false);
    // The selection has to change before the callback below, because the bag rebuilds its list
    // from the current filter there.
    currentSelected_ = tapped;
    currentSelected_->SetSelected(true);
    SelectPage(m_BtnFold->m_FilterIcon->m_CtrlType, CurrentFilter());
    onFilterPartChangedCall_();
}

void UI_BtnFilterFold::Dispose() {
    // Ends the registration made in Init before the component goes away, as its callback uses this
    // component.
    switch_.Cancel();
    UI_BtnFilterFoldBase::Dispose();
}

// --- the bag

void UI_MorphBag::Init(Action targetChangedCall, Action filterChangedCall) {
    targetChangedCall_ = std::move(targetChangedCall);
    filterChangedCall_ = std::move(filterChangedCall);
    BindList();
}

void UI_MorphBag::BindList() {
    grid_.Bind(m_ListBag, Bind<&UI_MorphBag::OnBagItemRenderer>(this));
    grid_.OnTap = Bind<&UI_MorphBag::OnClickItemInBag>(this);
}

void UI_MorphBag::Refresh(client::FilterPart initPart) {
    BindList(); // the other tab may have used the list
    // The bag isn't redrawn here, since RefreshView does that at the end.
    UnloadTargetItem(false);
    SelectPage(m_CtrlState, 0);
    m_BtnFilter->Init(initPart, Bind(this, [this] {
                          RefreshView();
                          if (filterChangedCall_) filterChangedCall_();
                      }));
    // Init on the filter only stores the callback, so the first fill needs its own call.
    RefreshView();
}

void UI_MorphBag::RefreshView() {
    GAME_LOG_T("幻化", "[RefreshBag] CurrentFilterPart: {0}", CurrentFilterPart());
    StuffData::Stuffs stuffs;
    for (const FilterPart part : Parts) {
        // All isn't a part that can be queried: it stands for the other four, which are gathered
        // one after another.
        if (part == FilterPart::All || (CurrentFilterPart() != FilterPart::All && part != CurrentFilterPart()))
            continue;
        const StuffData::Stuffs found = MorphController::Instance().GetStuffsByFilterPart(part);
        stuffs.insert(stuffs.end(), found.begin(), found.end());
    }
    grid_.Show(client::SortedBy(stuffs, &SortKey), false);
    RefreshBag();
}

void UI_MorphBag::UnloadTargetItem(bool refreshBag) {
    SetTarget(nullptr);
    if (refreshBag) RefreshBag();
}

void UI_MorphBag::SetTarget(IMorphable* target) {
    target_ = target;
    if (target) {
        const Ref<StuffData> cost = target->MorphData().MorphCostStuffData();
        // The material is taken from the grid itself, so that a cell can recognise it by pointer.
        // It keeps its old value when the target is cleared and means something only while target_
        // is set.
        neededMaterial_ =
            grid_.At(grid_.IndexOf([&](const StuffData& stuff) { return IsSimilar(&stuff, cost.Get()); }));
    }
    // Called last, so that the listener finds both the target and its material up to date.
    if (targetChangedCall_) targetChangedCall_();
}

void UI_MorphBag::RefreshBag() {
    SelectPage(m_CtrlState, target_ != nullptr);
    SelectPage(m_CtrlEmpty, IsEmpty());
    grid_.Redraw();
}

void UI_MorphBag::OnBagItemRenderer(General::UI_CultivateCom& cell, StuffData* shown) {
    StuffData& stuff = *shown;
    const bool isMaterial = !dynamic_cast<const IMorphable*>(shown);
    cell.Refresh(shown, client::CultivateType::BaseComInfo, false);
    const bool isTaken = target_ && (shown == target_.Get() || shown == neededMaterial_.Get());
    SelectPage(cell.m_CtrlTake, isTaken ? 2 : 0);
    cell.m_BtnInfo->RefreshByStuff(stuff);
    SelectPage(cell.m_BtnInfo->m_CtrlOnlyInfo, isMaterial);
    SelectPage(cell.m_CtrlDetailBtn, 1);
    // The handler holds its own reference to the item, so it doesn't depend on the renderer's
    // pointer still being valid at the tap.
    cell.m_BtnInfo->OnClick().Set([item = Ref<StuffData>(shown)](EventContext& context) {
        MorphController::Instance().SendCmd(framework::UICMD::ShowSkillStonePopupInfo, item);
        context.StopPropagation(); // the cell isn't tapped as well
    });
    // While a target is chosen, materials other than the one it costs are masked. Without a target
    // none are.
    SelectPage(cell.m_CtrlMask, isMaterial && target_ && !IsSimilar(shown, neededMaterial_.Get()));
    // The mark for morphable items is hidden on the target and on further copies with the same
    // type and ID.
    const bool isOfTargetsKind = IsSimilar(target_.Get(), shown);
    SelectPage(cell.m_CtrlNew, client::StuffDataUtility::CanMorph(shown) && !isOfTargetsKind ? 2 : 0);
}

void UI_MorphBag::OnClickItemInBag(General::UI_CultivateCom& cell, StuffData* tapped) {
    // Keeps the item alive while the target changes and the callbacks run.
    const Ref<StuffData> stuff = tapped;
    if (stuff == target_) return UnloadTargetItem(true);
    auto* item = dynamic_cast<IMorphable*>(stuff.Get());
    if (!item) return TapMaterial(*stuff);
    // On a swap the old target goes first, so the listener is told of an empty target and then of
    // the new one.
    if (target_) UnloadTargetItem(false);
    SetTarget(item);
    MorphController::Instance().SendCmd(framework::UICMD::AddItemToMorphShow, cell.LocalToRoot());
    RefreshBag();
    client::GuideManager::Trigger(client::GuideOccasion::UIChanged);
}

void UI_MorphBag::TapMaterial(const StuffData& material) {
    using client::MessageBoxView;
    // Materials can't be chosen as a target. With no target set, a tap only tells the player which
    // kind of item the material is for.
    if (target_) return;
    const auto type = MorphController::GetMorphGoodsType(material.ID);
    if (!type) return GAME_ERROR("不应该走到这里, fodder.ID: {0}", material.ID);
    if (*type == client::MorphGoodsType::Weapon) return MessageBoxView::ShowTips(config::MessageType::MorphInputTips2);
    // Reverses the shift in GetMaterials: Smash is 1 here and stone type 0.
    const auto stone = static_cast<config::SkillStoneType>(static_cast<int>(*type) - 1);
    MessageBoxView::ShowTips(config::MessageType::MorphInputTips1,
                             framework::LocalizedStr(config::GameDefEnumExtension::Text(stone)));
}

// --- the preview

void UI_MorphAttributePreview::Refresh(const IMorphable& current, const IMorphable& preview) {
    // True for a preview at level 1 and false from level 2 on, so only the first morph counts as a
    // change of name.
    SelectPage(m_CtrlNameChanged, preview.MorphLv() < 2);
    client::ShowMorphNames(*this, current, preview);
    client::ShowMorphAffix(*this, preview);
}

} // namespace platform::ui::Morph
