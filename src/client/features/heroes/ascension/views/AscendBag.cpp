/*
 * Drives the bag of the ascension screen, where the player picks a target and then fills its
 * material slots from the same list. SetTarget restarts the choice of materials, informs the guide
 * and the listener, and has SetUpBagStuffList rebuild the candidates. Later clicks go through
 * OnWrapperClicked or OnFodderClicked into materials_, and OnMaterialsChanged redraws from there.
 * The list holds fodder units first and items after them, so renderer and click handler must both
 * subtract FodderUnits. What is registered in shown_ lasts from Show until Hide, Dispose or the
 * next Show.
 */
#include "client/features/heroes/ascension/views/AscendBag.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/ascension/AscensionEvents.h"
#include "client/features/heroes/ascension/QuickAscension.h"
#include "client/features/heroes/ascension/views/MaterialSlots.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/ui/common/BagGrid.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RetinueAscendDefine.h"
#include "config/records/SkillStoneAscendDefine.h"
#include "framework/reddot/RPath.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <tuple>

namespace platform::ui::SkillStoneCultivation {

COMPONENT(UI_AscendBag)

using namespace client;
using config::GuideConditionType;
using config::MessageType;

// The order matters: SetTarget reads entry_ and the filters and fills the lists at once, so the
// filters must be started and the renderers set before it is called.
void UI_AscendBag::Show(AscendPart entry) {
    shown_.End(); // the screen may be shown again while it is open
    entry_ = entry;
    std::vector parts{AscendPart::Weapon, AscendPart::Smash, AscendPart::Special, AscendPart::Amulet};
    if (!HeroController::IsUnlockSpecial()) std::erase(parts, AscendPart::Special);
    parts_.Start(parts);
    retinueTypes_.Start({config::RetinueType::Tank, config::RetinueType::DPS, config::RetinueType::Supporter});
    shown_.Add(parts_.Register(*m_BtnFilter));
    shown_.Add(retinueTypes_.Register(*m_BtnRetinueFilter));

    // A repeated Show finds the list virtual already.
    if (!m_ListBag->IsVirtual()) m_ListBag->SetVirtual();
    m_ListBag->SetSelectionMode(ListSelection::None);
    m_ListBag->SetItemRenderer(Bind<&UI_AscendBag::OnBagItemRenderer>(this));
    m_ListBag->OnClickItem().Set(Bind<&UI_AscendBag::OnClickItemInBag>(this));
    GListMaterial->SetItemProvider(Bind(this, [this](int index) { return MaterialSlotProvider(index); }));
    GListMaterial->SetItemRenderer(Bind<&UI_AscendBag::OnMaterialItemRenderer>(this));
    GListMaterial->OnClickItem().Set(Bind<&UI_AscendBag::OnClickItemInMaterial>(this));

    SetTarget(nullptr);
    RefreshFilter();
    SubscribeQuickAscend();
}

// Leaves target_ as it is; the next Show clears it through SetTarget.
void UI_AscendBag::Hide() {
    shown_.End();
    materials_.Clear();
    // SetTarget sets the two bag flags. Left in place, they would go on describing a bag that is
    // closed.
    for (const auto type :
         {GuideConditionType::IsSpecialBag, GuideConditionType::IsSmashBag, GuideConditionType::PutAscendSkillStone})
        ConditionTypeParamHelper::RemoveValue(type);
}

// Covers a disposal without a Hide before it. The callbacks in shown_ are bound to this object, so
// they end before the base is disposed.
void UI_AscendBag::Dispose() {
    shown_.End();
    UI_AscendBagBase::Dispose();
}

// --- the target and its candidates

void UI_AscendBag::SetTarget(Ref<AscendWrapper> target) {
    target_ = std::move(target);
    GListMaterial->RemoveChildrenToPool(); // each kind has its own slots
    // A target at its last step has no next price, so default needs stand in here, as they do
    // without a target.
    const AscensionNeeds needs = target_ && !target_->IsMaxAscend() ? target_->Needs() : AscensionNeeds();
    // Has to come before SetUpBagStuffList, which draws the fodder cells and the marks of taken
    // items from materials_.
    materials_.Start(needs.FodderID, needs.Num);
    ConditionTypeParamHelper::SetValue(GuideConditionType::PutAscendFodderNum, 0);
    const AscendPart part = target_ ? target_->Part : entry_;
    ConditionTypeParamHelper::SetValue(GuideConditionType::IsSpecialBag, part == AscendPart::Special);
    ConditionTypeParamHelper::SetValue(GuideConditionType::IsSmashBag, part == AscendPart::Smash);
    if (OnSelectTargetCall) OnSelectTargetCall(target_);
    SetUpBagStuffList();
}

void UI_AscendBag::UnloadTargetAscendItem() {
    SetTarget(nullptr);
}

void UI_AscendBag::SetUpBagStuffList() {
    candidates_.clear();
    const auto add = [this](StuffData& stuff) {
        if (const Ref<AscendWrapper> wrapper = AscendWrapper::Of(stuff)) candidates_.push_back(wrapper);
    };
    // A target narrows the list to its own part whatever the filter says; without one the filter
    // decides.
    const auto isListed = [this](AscendPart part) { return target_ ? target_->Part == part : parts_.Passes(part); };
    if (IsForRetinues()) {
        // All retinues share one part, so here a target narrows the list by RetinueType instead.
        const auto* target = target_ ? dynamic_cast<const RetinueData*>(target_->Stuff.Get()) : nullptr;
        for (const auto& [uid, retinue] : RetinueController::Instance().Model().UIDToRetinueData())
            if (target ? retinue->RetinueType() == target->RetinueType() : retinueTypes_.Passes(retinue->RetinueType()))
                add(*retinue);
    } else {
        if (isListed(AscendPart::Weapon))
            for (const Ref<Weapon>& weapon : WeaponController::Instance().GetWeapons()) add(*weapon);
        for (const Ref<SkillStone>& stone : SkillStoneController::Instance().GetAllSkillStones())
            if (isListed(AscendWrapper::PartOf(stone->SkillStoneType()))) add(*stone);
    }

    const int32_t fightHero = HeroController::Instance().FightHeroID();
    // Smaller keys come first, and false is less than true. Items that can ascend lead, higher
    // steps before lower, then the part the screen was opened for, then worn items, with those of
    // the fighting hero ahead. Two that can ascend at steps 3 and 5 and one that can't at step 9
    // are listed as 5, 3, 9. UID settles the remaining ties, so equal items don't swap places
    // between refreshes.
    const auto keyOf = [&](const AscendWrapper& one) {
        const AscensionKey key = one.Key();
        const Maybe<HeroData> owner = one.Owner();
        return std::tuple(!one.CanAscend(), -key.AscendID, one.CustomSortRule(), one.Part != entry_, one.Part,
                          owner == nullptr, !owner || owner->ID != fightHero, one.Stuff->ID, -one.EnhanceLv(),
                          one.Stuff->UID);
    };
    candidates_ = SortedBy(candidates_, keyOf);

    // Filled just while there is a target, as a reordered copy; candidates_ keeps its own order.
    offered_.clear();
    if (target_) {
        offered_ = candidates_;
        // The usual materials come before the better ones.
        std::ranges::stable_sort(offered_, {}, [this](const Ref<AscendWrapper>& one) {
            // Unfit items get the largest key and sink to the end in their former order. Fitting
            // ones at steps 6 and 4 and an unfit one at step 5 become 4, 6, 5.
            return target_->MeetAscendRequest(one->Stuff) ? one->AscendID() : INT32_MAX;
        });
    }
    RefreshView();
}

void UI_AscendBag::RefreshView() {
    RefreshBagList();
    RefreshMaterialList();
}

void UI_AscendBag::RefreshBagList() {
    SelectPage(m_CtrlState, target_ != nullptr);
    // With 3 fodder units and 10 items the list has 13 cells: 0 to 2 are fodder, and cell 3 shows
    // the first item.
    const int count = FodderUnits() + static_cast<int>(ListedItems().size());
    SelectPage(m_CtrlEmpty, count == 0);
    m_ListBag->SetNumItems(count);
}

// --- the bag's cells

void UI_AscendBag::OnBagItemRenderer(int index, Element* element) {
    auto* cell = dynamic_cast<General::UI_CultivateCom*>(element);
    if (!cell) return;
    const auto& listed = ListedItems();
    const bool isFodder = index < FodderUnits();
    // For a fodder cell the difference is negative and wraps to a huge number, so place may index
    // listed just for the other cells.
    const auto place = static_cast<size_t>(index - FodderUnits());
    if (!isFodder && place >= listed.size()) return GAME_ERROR("材料类型未处理");

    StuffData& stuff = isFodder ? static_cast<StuffData&>(materials_.FodderUnit()) : *listed[place]->Stuff;
    cell->Refresh(&stuff, CultivateType::BaseComInfo, false);
    SelectPage(cell->m_CtrlDetailBtn, !isFodder);
    SelectPage(cell->m_CtrlComposite, !target_ && listed[place]->CanAscend());
    const bool isMax = target_ && target_->IsMaxAscend();
    if (isFodder) {
        SelectPage(cell->m_CtrlHasHero, 0);
        // Fodder units have no UID of their own to look up, so a unit counts as taken by its
        // position in the list.
        SelectPage(cell->m_CtrlTake, materials_.HasUnit(index) ? 2 : 0);
        SelectPage(cell->m_CtrlMask, isMax);
        return;
    }
    const Ref<AscendWrapper> wrapper = listed[place];
    ShowWearer(cell->m_CtrlHasHero, *cell->m_LoaderHero, wrapper->Owner());
    // Compared by UID, so the answer doesn't depend on both wrappers being the same object.
    const bool isTarget = target_ && target_->Stuff->UID == stuff.UID;
    SelectPage(cell->m_CtrlTake, isTarget || materials_.Has(stuff) ? 2 : 0);
    // At the last step every cell is masked, the target's too. Otherwise the mask covers what the
    // target can't use. It doesn't block clicks: OnWrapperClicked answers them with a tip.
    SelectPage(cell->m_CtrlMask, isMax || (target_ && !isTarget && !target_->MeetAscendRequest(&stuff)));
    SelectPage(cell->m_BtnInfo->m_CtrlState, 0);
    SelectPage(cell->m_BtnInfo->m_CtrlOnlyInfo, IsForRetinues());
    UiToolkitExtension::RefreshValue(cell->m_BtnInfo->m_TxtLevel, "lv", wrapper->EnhanceLv());
    // The cell is reused for other items, so the handler is set on each rendering. It holds the
    // wrapper by value, which keeps it alive after the lists are rebuilt.
    cell->m_BtnInfo->OnClick().Set([wrapper](EventContext& context) {
        // Otherwise the click would also reach the list and choose the item as target or material.
        context.StopPropagation();
        SkillStoneController::Instance().SendCmd(UICMD::ShowSkillStonePopupInfo, wrapper->Stuff);
        const int64_t uid = wrapper->Stuff->UID;
        // Opening the details of a weapon or a stone also reports it to its controller; a retinue
        // is just shown.
        if (wrapper->Part == AscendPart::Weapon)
            WeaponController::Instance().RequestUnsetWeaponStuffNewState({uid});
        else if (wrapper->Part != AscendPart::Retinue)
            SkillStoneController::Instance().ViewSkillStoneID(uid);
    });
}

void UI_AscendBag::OnClickItemInBag(EventContext& context) {
    const auto* cell = context.data.AsObject<Element>();
    // A virtual list has elements just for the cells near the view, so the child index must be
    // converted: the first child may well be item 20.
    const int index = m_ListBag->ChildIndexToItemIndex(m_ListBag->GetChildIndex(cell));
    // With 3 fodder units, index 1 gives -2 and means fodder unit 1, while index 5 gives 2 and
    // means the third item.
    const int place = index - FodderUnits();
    if (index < 0 || place >= std::ssize(ListedItems())) return;
    if (place < 0) return OnFodderClicked(index);
    // The temporary Ref keeps the wrapper alive for the whole call. SetTarget rebuilds the lists,
    // which could otherwise release it while OnWrapperClicked still uses it.
    OnWrapperClicked(*Ref<AscendWrapper>(ListedItems()[static_cast<size_t>(place)]), *cell);
}

void UI_AscendBag::OnWrapperClicked(AscendWrapper& wrapper, const Element& cell) {
    if (!target_) {
        // Read before SetTarget, which redraws the list and may give the cell to another item.
        const Vector2 from = cell.LocalToRoot();
        SetTarget(&wrapper);
        SkillStoneController::Instance().SendCmd(UICMD::AddItemToAscendShow, Ref<AscendWrapper>(&wrapper), from);
        if (!wrapper.IsMaxAscend() && !MaterialsIsFull()) m_ListBag->ScrollToView(0);
        GuideManager::Trigger(GuideOccasion::UIChanged);
        return;
    }
    // Comes before the other checks, so a target can be taken out again even at its last step.
    if (wrapper.Stuff->UID == target_->Stuff->UID) return UnloadTargetAscendItem();
    if (target_->IsMaxAscend()) return MessageBoxView::ShowTips(MessageType::IsMaxAscendForAscend);
    if (!target_->MeetAscendRequest(wrapper.Stuff)) return TellWhyNot();
    if (wrapper.Owner() || wrapper.IsUsed())
        return wrapper.Part == AscendPart::Retinue
                   ? MessageBoxView::ShowTips(MessageType::IsFightRetinueCantInput)
                   : MessageBoxView::ShowTips(MessageType::EquippedCantPut, wrapper.ThisTypeName());
    if (wrapper.IsLocked()) return MessageBoxView::ShowTips(MessageType::UpgradeEquipmentLocked);
    // Remembered before the toggle, because afterwards Has would give the opposite answer. The
    // list scrolls to the next materials just after one was put in.
    const bool isTaken = materials_.Has(*wrapper.Stuff);
    if (isTaken)
        materials_.Take(*wrapper.Stuff);
    else if (MaterialsIsFull())
        return MessageBoxView::ShowTips(MessageType::AscendFailedTips3);
    else
        materials_.Put(*wrapper.Stuff);
    OnMaterialsChanged();
    if (!isTaken) ShowNextMaterials();
}

void UI_AscendBag::TellWhyNot() const {
    const AscensionNeeds needs = target_->Needs();
    // The rank is that of the step the material must have, which needn't be the target's own.
    const AscendRank rank = target_->RankOf(needs.AscendID);
    const std::string rankText = rank.QualityText() + rank.LevelText();
    if (needs.SameID)
        MessageBoxView::ShowTips(MessageType::CantPutForAscendWithSameID, rankText, target_->Stuff->Name());
    else if (!target_->IsUsed())
        MessageBoxView::ShowTips(MessageType::CantPutForAscendWithoutSameID, rankText, target_->NeedCostTypeName());
}

// Toggles one unit, like the end of OnWrapperClicked but without its checks for owner and lock.
void UI_AscendBag::OnFodderClicked(int32_t unit) {
    const bool isTaken = materials_.HasUnit(unit);
    if (isTaken)
        materials_.TakeUnit(unit);
    else if (MaterialsIsFull())
        return MessageBoxView::ShowTips(MessageType::AscendFailedTips3);
    else
        materials_.PutUnit(unit);
    OnMaterialsChanged();
    if (!isTaken) ShowNextMaterials();
}

// They are at the top.
void UI_AscendBag::ShowNextMaterials() {
    if (!MaterialsIsFull()) m_ListBag->ScrollToView(0, true);
}

// --- the materials

bool UI_AscendBag::MaterialsIsFull() const {
    // Equality is enough, as both click handlers refuse to put in more once it holds. Without a
    // target the answer is false.
    return target_ && materials_.Count() == target_->Needs().Num;
}

// The guide is triggered last, so that its conditions meet the new count and the redrawn lists.
void UI_AscendBag::OnMaterialsChanged() {
    ConditionTypeParamHelper::SetValue(GuideConditionType::PutAscendFodderNum, materials_.Count());
    RefreshView();
    if (OnInputMaterialChanged) OnInputMaterialChanged();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

void UI_AscendBag::RefreshMaterialList() {
    // Without a target there is nothing to do, since SetTarget has already removed the slots.
    if (target_) GListMaterial->SetNumItems(target_->Needs().Num);
}

// The slots of one target are all alike, so the index is ignored. The default case serves the
// three stone parts.
std::string UI_AscendBag::MaterialSlotProvider(int) const {
    if (!target_) return "";
    switch (target_->Part) {
    case AscendPart::Weapon: return std::string(UI_WeaponAscendSlot::URL);
    case AscendPart::Retinue: return std::string(UI_RetinueAscendSlot::URL);
    default: return std::string(UI_SkillStoneMaterialSlot::URL);
    }
}

void UI_AscendBag::OnMaterialItemRenderer(int index, Element* element) {
    const auto place = static_cast<size_t>(index);
    // Slots beyond the chosen materials get null: with 3 needed and 1 chosen, slot 0 shows it and
    // slots 1 and 2 are drawn without one.
    StuffData* material = index < materials_.Count() ? materials_.Items()[place].Get() : nullptr;
    if (target_) MaterialSlots::Show(*element, *target_, material);
}

void UI_AscendBag::OnClickItemInMaterial(EventContext& context) {
    const int child = GListMaterial->GetChildIndex(context.data.AsObject<Element>());
    const int slot = GListMaterial->ChildIndexToItemIndex(child);
    // A click on a slot that isn't filled yet does nothing.
    if (slot < 0 || slot >= materials_.Count()) return;
    materials_.Take(slot);
    OnMaterialsChanged();
}

// --- the filters

void UI_AscendBag::RefreshFilter() {
    SelectPage(m_CtrlType, IsForRetinues());
    const Action changed = Bind<&UI_AscendBag::AfterFilterChanged>(this);
    if (IsForRetinues())
        retinueTypes_.Draw<UI_BtnRetinueFilterItem, UI_RetinueFilterIcon>(*m_BtnRetinueFilter, changed);
    else
        parts_.Draw<UI_BtnFilterItem, UI_FilterIcon>(*m_BtnFilter, changed);
}

void UI_AscendBag::AfterFilterChanged() {
    const auto* retinue = target_ ? dynamic_cast<const RetinueData*>(target_->Stuff.Get()) : nullptr;
    // A target that still passes the filter stays, and so do its materials, because
    // SetUpBagStuffList doesn't touch them. Otherwise SetTarget drops both. Either way the list is
    // rebuilt once.
    const bool isTargetListed =
        !target_ || (retinue ? retinueTypes_.Passes(retinue->RetinueType()) : parts_.Passes(target_->Part));
    RefreshFilter();
    if (isTargetListed)
        SetUpBagStuffList();
    else
        UnloadTargetAscendItem();
    m_ListBag->ScrollToView(0);
    if (OnFilterChanged) OnFilterChanged();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

// --- quick ascension

void UI_AscendBag::SubscribeQuickAscend() {
    // A null dot counts as inactive.
    const auto refresh = Bind(this, [this](IRedPoint* dot) {
        const bool isActive = dot && dot->Active();
        // The button is greyed but keeps a click handler, so that a click can tell why nothing
        // happens.
        m_BtnQuickAscend->SetGreyed(!isActive);
        SelectPage(m_BtnQuickAscend->m_CtrlRedDot, isActive);
        // Set again at each change of the dot, because the lambda holds a copy of isActive.
        m_BtnQuickAscend->OnClick().Set(Bind(this, [this, isActive] {
            if (!isActive)
                OnBtnQuickAscendUnableClicked();
            else if (IsForRetinues())
                QuickAscension::AscendRetinues();
            else
                QuickAscension::AscendItems();
        }));
    });
    shown_.Add(RedPointController::Instance().SubscribeAndCheck(
        IsForRetinues() ? RPath::HasRetinueCanAscend_HasRetinueCanQuickAscend : RPath::HasAnyCanQuickAscend, refresh));
}

// Names the lowest step that quick ascension leaves alone.
void UI_AscendBag::OnBtnQuickAscendUnableClicked() const {
    const auto global = config::Global::Define();
    const int32_t highest = IsForRetinues() ? global->RetinueAutoAscendMaxID : global->AutoAscendMaxID;
    const auto tell = [highest](const auto& table) { // whose steps count from 1
        // Without this check the index below would be -1 for an empty table.
        if (table.empty()) return GAME_ERROR("没有ID:{0}的配置", highest + 1);
        // Row 0 is step 1, so row highest is the step after the last automatic one: with 4 of 10
        // steps automatic, row 4 is step 5. If all 10 are, the index is held at 9 and names the
        // last step.
        const auto& step = table[std::min(highest, table.Count() - 1)];
        const AscendRank rank{step.Quality, step.Level};
        MessageBoxView::ShowTips(MessageType::NoStuffCanQuickAscend, rank.QualityText(), rank.LevelText());
    };
    if (IsForRetinues())
        tell(battle::ConfigData().RetinueAscend);
    else
        tell(battle::ConfigData().SkillStoneAscend);
}

} // namespace platform::ui::SkillStoneCultivation
