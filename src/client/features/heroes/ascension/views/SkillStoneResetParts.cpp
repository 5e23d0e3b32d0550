/*
 * Fills the widgets used to reset an affix of a skill stone: the rows that list its affixes, the
 * two lists that compare the old and the new one, and the bag from which materials are picked. The
 * bag's Show stores the stone and the affix type, looks up the cost, and then builds and draws its
 * lists. Taps on the bag or on the slots change materials_, after which OnMaterialsChanged redraws
 * both lists from it. Bag indices cover the fodder units first and the stones after them, so the
 * renderer and the click handler subtract FodderUnits to find a stone.
 */
#include "client/features/heroes/ascension/views/SkillStoneResetParts.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/ascension/AscensionEvents.h"
#include "client/features/heroes/ascension/views/MaterialSlots.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/records/SkillStoneAffixesResetDefine.h"
#include "config/records/SkillStoneAscendDefine.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <tuple>

namespace platform::ui::SkillStoneCultivation {

COMPONENT(UI_ComSkillAffixReset)
COMPONENT(UI_SkillStoneResetCom)
COMPONENT(UI_SkillStoneResetBag)

using client::SelectPage;
using client::SkillStone;
using client::SkillStoneController;
using client::StuffData;
using config::MessageType;

void UI_ComSkillAffixReset::Refresh(const client::ResetAffixViewData& data, Action helpCall, Action selectCall) {
    client::ShowAffixRow(*m_Affix, data.Type, data.AffixInitialID, data.AffixState);
    // Page 0 is for a row that can be reset, hence the negation.
    SelectPage(m_CtrlCanReset, !data.CanReset);
    SelectPage(m_CtrlSelect, data.IsSelected);
    m_BtnHelp->OnClick().Set([helpCall](EventContext& context) {
        context.StopPropagation(); // it doesn't select the row
        helpCall();
    });
    // The empty action replaces the handler of an earlier refresh; without it a row that can no
    // longer be reset would still react to taps.
    OnClick().Set(data.CanReset ? selectCall : Action());
    m_Ani_Reset->Play();
    // The effect is tied to a label in the light transition, so it starts from PlayLightTransition
    // and not from this refresh.
    m_Ani_Light->TrySetHook("Fx_Reset0", Bind(this, [this] { resetEffect_.Play(m_Fx_Reset0, "UEF_ReSet_00", 0.75f); }));
}

// The effect plays on a child of this row, so it is cleared before the base class takes the row
// down.
void UI_ComSkillAffixReset::Dispose() {
    UnloadEffect();
    UI_ComSkillAffixResetBase::Dispose();
}

// Both lists show every affix type and differ only in the row of the pending type, where the new
// list takes the drawn ID and the old one the current ID.
void UI_SkillStoneResetCom::Refresh(const SkillStone& stone, bool isNew) {
    using Row = UI_ComSkillAffix_ResetResult;
    const auto pending = stone.HasReplaceTemporaryInitialID();
    if (!pending)
        GAME_ERROR("没有待选的词缀ID，但是在按待选方式刷新, stone.UID: {0} stone.ID: {1}", stone.UID, stone.ID);
    // Without a pending affix the error is logged but the list is still drawn, with Addition
    // treated as the pending type.
    const config::AffixesType pendingType = pending.value_or(config::AffixesType::Addition);
    const auto fill = [&](Row& row, config::AffixesType type) {
        const bool isPending = type == pendingType;
        const int32_t id =
            isNew && isPending ? stone.GetReplaceTemporaryInitialID(type) : stone.GetAffixInitialIDByType(type);
        client::ShowAffixRow(row, type, id, stone.GetAffixActiveStateByType(type));
        // With Core pending, the Core row gets page 1 in the old list and page 2 in the new one,
        // while the other rows get page 0.
        SelectPage(row.m_CtrlReset, !isPending ? 0 : isNew ? 2 : 1);
    };
    client::FillList<Row>(m_ListAffixes, client::AffixTypes, fill, {.url = Row::URL});
}

// --- the bag

int32_t UI_SkillStoneResetBag::NeedNum() const {
    // Without a cost entry this is 0, so no slots are made and MaterialsIsFull holds for an empty
    // pick.
    return targetAffixesResetDefine_ ? targetAffixesResetDefine_->NeedNum : 0;
}

// The fields come first because everything below reads them, and the renderers are set before
// RefreshLists gives the lists their item counts.
void UI_SkillStoneResetBag::Show(int64_t skillStoneUID, config::AffixesType affixesType) {
    skillStoneUID_ = skillStoneUID;
    targetAffixesType_ = affixesType;
    targetAffixesResetDefine_ = battle::ConfigData().GetSkillStoneAffixesResetByType(affixesType);
    // Show runs again for each affix the player selects, but the list has to be made virtual just
    // once.
    if (!m_ListBag->IsVirtual()) m_ListBag->SetVirtual();
    // Picked cells are marked through m_CtrlTake, so the list's own selection is turned off.
    m_ListBag->SetSelectionMode(ListSelection::None);
    m_ListBag->SetItemRenderer(Bind<&UI_SkillStoneResetBag::OnBagItemRenderer>(this));
    m_ListBag->OnClickItem().Set(Bind<&UI_SkillStoneResetBag::OnClickItemInBag>(this));
    ListMaterial()->SetItemRenderer(Bind<&UI_SkillStoneResetBag::OnMaterialItemRenderer>(this));
    ListMaterial()->OnClickItem().Set(Bind<&UI_SkillStoneResetBag::OnClickItemInMaterial>(this));
    RefreshSimple();
    SetUpData();
    RefreshLists();
}

void UI_SkillStoneResetBag::RefreshSimple() {
    if (!targetAffixesResetDefine_) return GAME_ERROR("Affixes of the type {0} can't be reset", targetAffixesType_);
    const int32_t ascendID = targetAffixesResetDefine_->NeedSkillStoneAscendID;
    const auto step = battle::ConfigData().GetSkillStoneAscendByID(ascendID);
    if (!step) return GAME_ERROR("找不到养成进度表, ID: {0}", ascendID);
    const client::AscendRank rank{step->Quality, step->Level};
    const int32_t fodderID = targetAffixesResetDefine_->NeedFodderID;
    SelectPage(m_CtrlNeedFodder, fodderID == 0);
    SelectPage(m_CtrlQuality, rank.Quality);
    const Ref<client::Fodder> fodder = fodderID == 0 ? nullptr : client::StuffFactory::GenerateFodder(fodderID, 1);
    // A cost with fodder and one without have separate text fields; the Fodder value is empty
    // exactly when the second is filled.
    client::UiToolkitExtension::RefreshValues(fodder ? m_TxtDes : m_TxtDesNoFodder,
                                              {{"Quality", rank.QualityText()},
                                               {"Level", rank.LevelText()},
                                               {"Fodder", fodder ? fodder->Name() : std::string()}});
}

void UI_SkillStoneResetBag::SetUpData() {
    stones_.clear();
    // This comes before the early return, so that a missing cost starts the pick with fodder 0 and
    // count 0, in line with NeedNum.
    materials_.Start(targetAffixesResetDefine_ ? targetAffixesResetDefine_->NeedFodderID : 0, NeedNum());
    const auto target = SkillStoneController::Instance().GetSkillStone(skillStoneUID_);
    if (!target || !targetAffixesResetDefine_) return;
    stones_ = SkillStoneController::Instance().GetSkillStonesByType(
        target->SkillStoneType(), [this](const SkillStone& stone) {
            // The stone being reset can't be its own material, and the step has to match exactly:
            // a stone on a higher step isn't listed either.
            return stone.UID != skillStoneUID_ && stone.AscendID == targetAffixesResetDefine_->NeedSkillStoneAscendID;
        });
    // Sorts by ID, then by enhancement from high to low, then by UID. Of two stones with the same
    // ID on levels 3 and 5, the keys -3 and -5 put level 5 first; the UID keeps the order of
    // equals fixed.
    std::ranges::sort(
        stones_, {}, [](const Ref<SkillStone>& stone) { return std::tuple(stone->ID, -stone->EnhanceLv, stone->UID); });
}

void UI_SkillStoneResetBag::RefreshLists() {
    const int count = materials_.FodderUnits() + static_cast<int>(stones_.size());
    SelectPage(m_CtrlEmpty, count == 0);
    SelectPage(m_CtrlNeedMaterial, NeedNum() < 1);
    m_ListBag->SetNumItems(count);
    // There is a slot for each required material, filled or not.
    ListMaterial()->SetNumItems(NeedNum());
}

void UI_SkillStoneResetBag::OnBagItemRenderer(int index, Element* element) {
    auto* cell = dynamic_cast<General::UI_CultivateCom*>(element);
    if (!cell) return;
    // Negative for a fodder unit. With 2 units, index 1 gives -1 and is fodder, while index 2
    // gives 0, the first stone.
    const int place = index - materials_.FodderUnits();
    SelectPage(cell->m_CtrlDetailBtn, place >= 0);
    if (place < 0) {
        // The units share one fodder object, so only the index tells whether this one has been
        // picked.
        cell->Refresh(&materials_.FodderUnit(), client::CultivateType::BaseComInfo, false);
        return SelectPage(cell->m_CtrlTake, materials_.HasUnit(index) ? 2 : 0);
    }
    const Ref<SkillStone> stone = stones_.at(static_cast<size_t>(place));
    cell->Refresh(stone, client::CultivateType::BaseComInfo, false);
    SelectPage(cell->m_CtrlTake, materials_.Has(*stone) ? 2 : 0);
    client::ShowWearer(cell->m_CtrlHasHero, *cell->m_LoaderHero, client::SkillStoneHelper::Owner(stone));
    cell->m_BtnInfo->RefreshByStuff(*stone);
    // The button must not toggle itself: its state follows popupInfoSkillStoneUID_, the stone
    // whose card is open.
    cell->m_BtnInfo->SetChangeStateOnClick(false);
    cell->m_BtnInfo->SetSelected(stone->UID == popupInfoSkillStoneUID_);
    cell->m_BtnInfo->OnClick().Set(Bind(this, [this, stone](EventContext& context) {
        context.StopPropagation(); // it doesn't pick the stone
        OnCultivateComDetailInfoClicked(*stone);
    }));
}

void UI_SkillStoneResetBag::OnCultivateComDetailInfoClicked(SkillStone& stone) {
    // A second tap on the same button closes the card. The view that handles the command then sets
    // the marked UID back to 0 through SetPopupInfoSkillStoneUID.
    if (stone.UID == popupInfoSkillStoneUID_)
        return SkillStoneController::Instance().SendCmd(framework::UICMD::CloseSkillStonePopupInfo);
    SkillStoneController::Instance().SendCmd(framework::UICMD::ShowSkillStonePopupInfo, Ref<StuffData>(&stone));
    SetPopupInfoSkillStoneUID(stone.UID);
}

void UI_SkillStoneResetBag::SetPopupInfoSkillStoneUID(int64_t uid) {
    // Redraws just when the UID has changed, which moves the mark from the old cell to the new
    // one.
    if (std::exchange(popupInfoSkillStoneUID_, uid) != uid) m_ListBag->RefreshVirtualList();
}

void UI_SkillStoneResetBag::OnClickItemInBag(EventContext& context) {
    // A virtual list has elements only for the items around the visible part, so the child's
    // position must be converted into an item index.
    const int index = m_ListBag->ChildIndexToItemIndex(m_ListBag->GetChildIndex(context.data.AsObject<Element>()));
    const int place = index - materials_.FodderUnits();
    if (index < 0 || place >= std::ssize(stones_)) return;
    // The temporary Ref keeps the stone alive until the handler returns, even if stones_ is
    // refilled meanwhile.
    if (place >= 0) return OnStoneClicked(*Ref<SkillStone>(stones_[static_cast<size_t>(place)]));
    // Checked before the full pick, so that a picked unit can still be taken out when no slot is
    // free.
    if (materials_.HasUnit(index))
        materials_.TakeUnit(index);
    else if (MaterialsIsFull())
        return client::MessageBoxView::ShowTips(MessageType::SkillStoneResetFailedTips4);
    else
        materials_.PutUnit(index);
    OnMaterialsChanged();
}

// The bag may serve another stone by the time a question or a request is answered.
bool UI_SkillStoneResetBag::CanAdd(const SkillStone& stone) const {
    // Compares objects and not UIDs: a stone that is no longer in the current list doesn't count.
    const auto isListed = [&](const Ref<SkillStone>& one) { return one.Get() == &stone; };
    return std::ranges::any_of(stones_, isListed) && !materials_.Has(stone) && !MaterialsIsFull() && !stone.IsLock;
}

// A picked stone is taken out at once. Any other has to pass the checks in turn: a free slot, no
// hero wearing it, and no lock, which the player may lift.
void UI_SkillStoneResetBag::OnStoneClicked(SkillStone& stone) {
    if (materials_.Has(stone)) {
        materials_.Take(stone);
        return OnMaterialsChanged();
    }
    if (MaterialsIsFull()) return client::MessageBoxView::ShowTips(MessageType::SkillStoneResetFailedTips4);
    if (client::SkillStoneHelper::Owner(&stone))
        return client::MessageBoxView::ShowTips(MessageType::EquippedCantPut,
                                                client::DisplayTextOf(stone.SkillStoneType()));
    const Action add =
        Bind(this, [this, target = skillStoneUID_, type = targetAffixesType_, stone = Ref<SkillStone>(&stone)] {
            // For a locked stone this runs only after the question and the unlock request, so the
            // target, the type and the stone are checked again.
            if (target != skillStoneUID_ || type != targetAffixesType_ || !CanAdd(*stone)) return;
            materials_.Put(*stone);
            OnMaterialsChanged();
        });
    if (!stone.IsLock) return add();
    client::MessageBoxView::Show(MessageType::SkillStoneResetFailedTips5, [uid = stone.UID, add] {
        SkillStoneController::Instance().RequestLockSkillStone(uid, false, add);
    });
}

void UI_SkillStoneResetBag::OnMaterialsChanged() {
    RefreshLists();
    client::GuideManager::Trigger(client::GuideOccasion::UIChanged);
}

void UI_SkillStoneResetBag::OnMaterialItemRenderer(int index, Element* element) {
    auto* slot = dynamic_cast<UI_SkillStoneMaterialSlot*>(element);
    const auto target = SkillStoneController::Instance().GetSkillStone(skillStoneUID_);
    if (!slot || !target) return;
    // The picked materials fill the slots from the front. With 3 needed and 1 picked, slot 0 shows
    // the material and slots 1 and 2 show what is required.
    if (index < materials_.Count()) return slot->Refresh(*materials_.Items()[static_cast<size_t>(index)]);
    // The cost entry can be dereferenced here, because without one NeedNum is 0 and no slot is
    // rendered.
    const auto step = battle::ConfigData().GetSkillStoneAscendByID(targetAffixesResetDefine_->NeedSkillStoneAscendID);
    slot->RefreshWhenEmpty(target->SkillStoneType(),
                           step ? client::AscendRank{step->Quality, step->Level} : client::AscendRank());
}

void UI_SkillStoneResetBag::OnClickItemInMaterial(EventContext& context) {
    const int child = ListMaterial()->GetChildIndex(context.data.AsObject<Element>());
    const int slot = ListMaterial()->ChildIndexToItemIndex(child);
    // Empty slots ignore taps. IsLocked is optional; when unset, it blocks nothing.
    if (slot < 0 || slot >= materials_.Count() || (IsLocked && IsLocked())) return;
    materials_.Take(slot);
    OnMaterialsChanged();
}

void UI_SkillStoneResetBag::PlayAllSlotBlingEffect() {
    // Children that aren't material slots are skipped.
    for (const Ref<Element>& child : ListMaterial()->Children())
        if (const auto slot = child->As<UI_SkillStoneMaterialSlot>()) slot->PlayEffect();
}

void UI_SkillStoneResetBag::UnloadAllEffect() {
    for (const Ref<Element>& child : ListMaterial()->Children())
        if (const auto slot = child->As<UI_SkillStoneMaterialSlot>()) slot->UnloadEffect();
}

} // namespace platform::ui::SkillStoneCultivation
