/*
 * Draws the pieces a hero wears, animates a change of piece and lists the suit bonuses that the
 * worn pieces reach. Init has to run first, since it builds slots_ and regions_, the tables that
 * the later steps loop over. Refresh stores the hero and redraws the slots; PlayEffect then counts
 * the pieces by suit and hands the counts to ShowRegion for the glows and to RefreshEquipmentSuit
 * for the text. The flashes come from a change list kept in the bag controller, which PlayEffect
 * empties after reading. A tap selects a slot, then opens the bag or updates the one already open.
 */
#include "client/features/heroes/roster/views/EquipmentTab.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/equipment/EquipmentEvents.h"
#include "client/features/heroes/equipment/views/EquipmentBagView.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/records/EquipSuitDefine.h"
#include "framework/event/EventDispatcher.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <set>

namespace platform::ui::Hero {

using client::EquipData;
using client::EquipmentBagController;
using client::EquipmentBagView;
using client::EquipmentController;
using client::SelectPage;
using config::EquipType;
namespace UICMD = framework::UICMD;

COMPONENT(UI_EquipmentTab)

namespace {

constexpr float CompleteSetSeconds = 0.6f;

// Types other than the three tested get the slippers; of the four in slots_, that is just Boots.
std::string GetEquipTypeIcon(EquipType type) {
    return type == EquipType::Gloves   ? "art/Slot_Mittens"
           : type == EquipType::Helmet ? "art/Slot_Nightcap"
           : type == EquipType::Chest  ? "art/Slot_Nightshirt"
                                       : "art/Slot_Slippers";
}

// Null unless the piece's suit gives bonuses.
Maybe<const config::EquipSuitDefine> SuitOf(const EquipData& piece) {
    const auto suit = piece.EquipSuitCfg();
    return suit && !suit->AffixesID.empty() && !suit->SuitActivationNum.empty() ? suit : nullptr;
}

// A transition that already loops is left alone, so repeated refreshes don't throw it back to its
// first frame.
void SetLooping(Maybe<Transition> transition, bool isOn) {
    if (!isOn)
        transition->Stop();
    else if (!transition->IsPlaying())
        transition->PlayLoop();
}

EquipmentBagController& Bag() {
    return EquipmentBagController::Instance();
}

} // namespace

void UI_EquipmentTab::Init() {
    // The number at the end of a transition's name is not the slot's position in this table:
    // Helmet goes with 3 and Gloves with 1. Each glow lists its flash first and its loop second,
    // in the order of Glow's fields.
    slots_ = {
        {EquipType::Helmet, m_Helmet, {m_RegionOneSingleCollect3, m_RegionOneLongCollect3}, m_AreaEffectSingle_3},
        {EquipType::Chest, m_Chest, {m_RegionOneSingleCollect4, m_RegionOneLongCollect4}, m_AreaEffectSingle_4},
        {EquipType::Boots, m_Shoes, {m_RegionOneSingleCollect2, m_RegionOneLongCollect2}, m_AreaEffectSingle_2},
        {EquipType::Gloves, m_Gloves, {m_RegionOneSingleCollect1, m_RegionOneLongCollect1}, m_AreaEffectSingle_1},
    };
    // Region 1 takes the RegionFour transitions and region 2 the RegionTwo ones. The last field
    // points at a member of this tab, so these entries are valid only as long as the tab itself.
    regions_ = {
        {1,
         {m_RegionFourSingleCollect, m_RegionFourLongCollect},
         m_AreaEffectOne,
         m_EffectOne,
         "UEF_CompleteSet_01",
         &regionOneEffect_},
        {2,
         {m_RegionTwoSingleCollect, m_RegionTwoLongCollect},
         m_AreaEffectTwo,
         m_EffectTwo,
         "UEF_CompleteSet_00",
         &regionTwoEffect_},
    };
    // The glows lie behind the pieces.
    for (const Region& region : regions_) SetChildIndex(region.area, 0);
    // Index 0 is the very back, so these later calls also put the slot areas behind the region
    // areas.
    for (const Slot& slot : slots_) {
        SetChildIndex(slot.area, 0);
        // The handler keeps a reference to the element, and SlotOf hands out pointers to elements
        // too, so slots_ must not grow, shrink or be rebuilt once this is bound.
        slot.com->OnClick().Set(Bind(this, [this, &slot] { OnClickEquipmentCallback(slot); }));
    }
    // Undoes the SetValue in OnClickEquipmentCallback: the guide condition holds a slot type from
    // the tap until the bag closes.
    onBagClosed_ = framework::EventDispatcher::Listen(
        EquipmentBagView::Closed, Bind(this, [] {
            client::ConditionTypeParamHelper::RemoveValue(config::GuideConditionType::OpennedPartEquipBag);
        }));
}

void UI_EquipmentTab::Refresh(int32_t heroID) {
    // The new id is stored before the comparison, so it is kept even if the hero turns out to have
    // no data. Flashes are cut off only when the hero changes; a refresh of the same hero lets
    // them finish.
    if (std::exchange(heroID_, heroID) != heroID) StopAllCollectEffect();
    if (!client::HeroController::Instance().GetHeroData(heroID))
        return base::EngineLog::Error(base::Format("英雄能力界面传入的英雄id{0}的数据不存在", heroID));
    RefreshEquipment();
    PlayEffect();
}

// --- slots

Maybe<const UI_EquipmentTab::Slot> UI_EquipmentTab::SlotOf(EquipType type) const {
    const auto slot = std::ranges::find(slots_, type, &Slot::type);
    if (slot != slots_.end()) return &*slot;
    base::EngineLog::Error(base::Format("在英雄界面的装备标签页中不存在{0}类型的槽位", type));
    return nullptr;
}

void UI_EquipmentTab::RefreshEquipment() {
    for (const Slot& slot : slots_)
        RefreshEquipmentSlot(slot, EquipmentController::Instance().GetWearEquip(heroID_, slot.type));
}

void UI_EquipmentTab::ClearAllSelected() {
    for (const Slot& slot : slots_) SelectPage(slot.com->m_CtrlSelected, 0);
}

void UI_EquipmentTab::RefreshEquipmentSlot(const Slot& slot, EquipData* piece) {
    slot.com->m_LoaderPlace->SetUrl(GetEquipTypeIcon(slot.type));
    slot.com->m_txtPlace->SetText(client::DisplayTextOf(slot.type));
    ShowPiece(slot, piece);
    // The mark on a filled slot depends on the selection, so callers change the selection first
    // and redraw afterwards.
    const bool isFighting = heroID_ == client::HeroController::Instance().FightHeroID();
    const bool isSelected = slot.com->m_CtrlSelected->SelectedIndex() == 1;
    // A filled slot is marked if the hero is the fighting one, the slot isn't selected and the
    // piece can be strengthened. An empty slot is marked whenever the bag has a free piece of its
    // type, whichever hero is shown.
    SelectPage(slot.com->m_CtrlNew,
               piece ? isFighting && !isSelected && piece->CanStrengthen() : Bag().HasFreeEquipByType(slot.type));
}

void UI_EquipmentTab::ShowPiece(const Slot& slot, EquipData* piece) {
    // Page 1 means that there is a piece and page 0 that the slot is empty, the reverse of what
    // the controller's name suggests.
    SelectPage(slot.com->m_CtrlEmpty, piece != nullptr);
    slot.com->m_CultivateCom->As<General::UI_CultivateCom>()->Refresh(piece, client::CultivateType::EquipmentRegion,
                                                                      false);
    // The tap is meant for the slot, whose OnClick opens the bag, so the widget on top must not
    // take it.
    slot.com->m_CultivateCom->SetTouchable(false);
}

// The slot's other animations end first, so that none starts on top of a half-played one.
void UI_EquipmentTab::OnEquipmentChangedPlayEffect(int32_t heroID, EquipData* newOne, EquipData* oldOne) {
    // Changes to a hero who isn't on display need no animation, and with both pieces null there is
    // no slot to find.
    if (heroID != heroID_ || (!newOne && !oldOne)) return;
    const auto slot = SlotOf((newOne ? newOne : oldOne)->PartType);
    if (!slot) return;
    const auto com = slot->com;
    const auto animation = !oldOne ? com->m_Anim_PutOn : !newOne ? com->m_Anim_TakeOff : com->m_Anim_Change;
    GAME_WARNING("开始播放{0}动效", !oldOne ? "PutOn" : !newOne ? "TakeOff" : "Change");
    for (const auto& other : {com->m_Anim_Change, com->m_Anim_PutOn, com->m_Anim_TakeOff}) {
        if (other == animation) continue;
        other->Stop();
        other->RecoverStateFromRestoreTargetState();
    }
    // The hook runs later, in the middle of the animation, so it holds the piece by Ref and not by
    // the raw argument.
    const auto showNew = Bind(this, [this, slot, piece = Ref<EquipData>(newOne)] { ShowPiece(*slot, piece); });
    // In a swap the old piece stays visible until the animation reaches "change". A piece put into
    // an empty slot is drawn at once, and one taken off stays until RefreshEquipment runs at the
    // end.
    if (newOne && oldOne) animation->SetHook("change", showNew);
    if (newOne && !oldOne) ShowPiece(*slot, newOne);
    animation->SetHook("suit", Bind<&UI_EquipmentTab::PlayEffect>(this));
    // The final redraw reads the worn pieces from the controller again and covers all the slots,
    // since the change can also alter the marks on the others.
    animation->Play(Bind<&UI_EquipmentTab::RefreshEquipment>(this));
}

// --- suits

void UI_EquipmentTab::PlayEffect() {
    // Both regions are counted before either is shown, because ShowRegion and RefreshEquipmentSuit
    // need the totals for the whole hero.
    SuitCounts counts;
    std::vector<bool> isFull;
    for (const Region& region : regions_) {
        isFull.push_back(false);
        // Pieces without suit bonuses are skipped, and the last counted piece decides. Two pieces
        // of suit 7 give counts 1 and 2, so the region is full; one of suit 7 and one of suit 8
        // give 1 and 1, so it isn't.
        for (const auto& piece : EquipmentController::Instance().GetEquipsByRegion(heroID_, region.id))
            if (SuitOf(*piece)) isFull.back() = ++counts[piece->SuitID] > 1;
    }
    for (size_t i = 0; i < regions_.size(); i++) ShowRegion(regions_[i], counts, isFull[i]);
    // Cleared only after both regions have read the list. Earlier, the second region would miss
    // its changes; not at all, and the same change would flash again at the next refresh.
    Bag().ChangeActions.clear();
    RefreshEquipmentSuit(counts);
}

void UI_EquipmentTab::ShowRegion(const Region& region, const SuitCounts& counts, bool isFull) {
    region.area->SetVisible(isFull);
    SetLooping(region.area->m_VFX, isFull);
    // Loops are just stopped here. They start in Flash, once the flash before them has ended.
    if (!isFull) region.glow.loop->Stop();
    for (const Slot& slot : slots_) {
        if (EquipmentBagController::GetEquipmentRegion(slot.type) != region.id) continue;
        const auto piece = EquipmentController::Instance().GetWearEquip(heroID_, slot.type);
        const auto suit = piece ? SuitOf(*piece) : nullptr;
        // SuitOf returns only suits with at least one activation number, so reading the first is
        // valid. A first number of 1 means that a single piece already earns a bonus.
        const bool glows = suit && suit->SuitActivationNum[0] == 1;
        slot.area->SetVisible(glows);
        if (!glows) slot.glow.loop->Stop();
    }
    // What the player has put on since the last time.
    for (const client::EquipmentChangeAction& change : Bag().ChangeActions) {
        const auto suit = SuitOf(*change.EquipData);
        if (change.Detach || change.HeroID != heroID_ || !suit) continue;
        if (EquipmentBagController::GetEquipmentRegion(change.EquipData->PartType) != region.id) continue;
        // With activation numbers 2 and 4, the first piece gives count 1 and is passed over, while
        // the second gives 2 and flashes the region. With a first number of 1, the first piece
        // flashes its own slot instead.
        const int32_t count = counts.GetOr(suit->ID);
        if (count < suit->SuitActivationNum[0]) continue;
        if (count > 1) {
            Flash(region.glow);
            region.effect->Play(region.graph, region.effectName, CompleteSetSeconds);
        } else if (suit->SuitActivationNum.Contains(1)) {
            const auto slot = std::ranges::find(slots_, change.EquipData->PartType, &Slot::type);
            if (slot != slots_.end()) Flash(slot->glow);
        }
    }
}

// All glows then start anew together, so that they stay in step.
void UI_EquipmentTab::Flash(const Glow& glow) {
    // The loop's handle is copied into the callback, which runs when the flash ends and so doesn't
    // rely on the glow reference.
    glow.flash->Play(Bind(this, [this, loop = glow.loop] {
        // Only loops already playing are restarted; otherwise a flash in one slot would light up
        // glows that haven't been earned.
        const auto restart = [](Maybe<Transition> other) {
            if (other->IsPlaying()) other->PlayLoop();
        };
        for (const Region& region : regions_) restart(region.glow.loop);
        for (const Slot& slot : slots_) restart(slot.glow.loop);
        // Played without that check, since this glow's loop may be starting for the first time.
        loop->PlayLoop();
    }));
}

// Puts the flashes back to their initial look. The loops are left to ShowRegion, which stops those
// that the new hero's pieces don't earn.
void UI_EquipmentTab::StopAllCollectEffect() {
    const auto stop = [](const Glow& glow) {
        glow.flash->Stop();
        glow.flash->RecoverStateFromRestoreTargetState();
    };
    for (const Region& region : regions_) stop(region.glow);
    for (const Slot& slot : slots_) stop(slot.glow);
}

void UI_EquipmentTab::UnloadEquipRegionEffect() {
    regionOneEffect_.Clear();
    regionTwoEffect_.Clear();
}

// The bonuses of four pieces first, then those of two and of one.
void UI_EquipmentTab::RefreshEquipmentSuit(const SuitCounts& counts) {
    struct Bonus {
        int32_t pieces;
        int32_t affixID;
    };
    // Any number other than 4 or 2 gets the one-piece row, so the filter below must let through
    // only 1, 2 and 4.
    const auto urlOf = [](int32_t pieces) -> std::string_view {
        return pieces == 4 ? UI_TxtFourSuit::URL : pieces == 2 ? UI_TxtTwoSuit::URL : UI_TxtOneSuit::URL;
    };
    std::vector<Bonus> bonuses;
    for (const auto& [suitID, count] : counts) {
        // Not checked for null: the counts must come from PlayEffect, which counts only pieces
        // that have a suit.
        const auto suit = battle::ConfigData().GetEquipSuitByID(suitID);
        // The two lists are matched by position, and the shorter one sets the limit in case their
        // lengths differ.
        for (int32_t i = 0; i < std::min(suit->SuitActivationNum.Count(), suit->AffixesID.Count()); i++) {
            const int32_t needed = suit->SuitActivationNum[i];
            // Lower bonuses stay when a higher one is reached: four pieces of a suit with numbers
            // 2 and 4 add two rows.
            if (count >= needed && (needed == 1 || needed == 2 || needed == 4))
                bonuses.push_back({needed, suit->AffixesID[i]});
        }
    }
    // The stable sort keeps bonuses with the same number of pieces in the order of the suits.
    std::ranges::stable_sort(bonuses, std::greater(), &Bonus::pieces);
    m_TxtSuitlist->RemoveChildrenToPool();
    for (const Bonus& bonus : bonuses) {
        const auto row = m_TxtSuitlist->AddItemFromPool(urlOf(bonus.pieces))->As<Component>();
        row->GetChild("TxtSuitContent")->SetText(client::AffixText(bonus.affixID));
    }
    SelectPage(m_CtrlSuitEffect, !bonuses.empty());
}

// --- taps

void UI_EquipmentTab::OnClickEquipmentCallback(const Slot& slot) {
    const auto piece = EquipmentController::Instance().GetWearEquip(heroID_, slot.type);
    const auto bag = EquipmentBagView::Showing();
    // The popup already shows this very piece, so the tap changes nothing. An empty slot never
    // stops here.
    if (bag && piece && bag->EquipmentPopupShowing() && bag->EquipmentPopupCurEquip().Get() == piece.Get()) return;
    // The old selection goes, the new one is set and only then are the slots redrawn, because the
    // marks depend on it.
    ClearAllSelected();
    SelectPage(slot.com->m_CtrlSelected, 1);
    RefreshEquipment();
    client::ConditionTypeParamHelper::SetValue(config::GuideConditionType::OpennedPartEquipBag, slot.type);
    if (bag) return OnClickEquipmentInBagView(*bag, piece, slot.type);
    // The bag has to be shown before it is sent the command that opens the popup in it. An empty
    // slot has no piece to show and stops in between.
    EquipmentBagView::Show(heroID_, slot.type);
    if (!piece) return;
    Bag().SendCmd(UICMD::ShowEquipmentPopupInEquipmentBag, Ref<EquipData>(piece));
    EquipmentController::Instance().AddViewEquipmentCount();
    client::GuideManager::Trigger(client::GuideOccasion::UIChanged);
}

void UI_EquipmentTab::OnClickEquipmentInBagView(EquipmentBagView& bag, EquipData* piece, EquipType type) {
    if (piece) {
        if (bag.EquipmentPopupShowing())
            Bag().SendCmd(UICMD::RefreshEquipmentPopupInEquipmentBag, piece);
        else
            Bag().SendCmd(UICMD::ShowEquipmentPopupInEquipmentBag, piece);
        EquipmentController::Instance().AddViewEquipmentCount();
    } else {
        Bag().SendCmd(UICMD::CloseEquipmentPopupInEquipmentBag);
    }
    // A suit of the other region has no pieces for this slot.
    const auto& sift = Bag().CurrentSuitSift;
    // Null unless the bag is filtered by one particular suit.
    const auto suit = sift && sift->SiftType != client::EquipmentSift::Kind::All
                          ? battle::ConfigData().GetEquipSuitByID(sift->SuitID)
                          : nullptr;
    if (suit && suit->SuitRegion != EquipmentBagController::GetEquipmentRegion(type)) {
        client::MessageBoxView::ShowTips(config::MessageType::CurrentPartNoSuitWarning,
                                         framework::LocalizedStr(suit->SuitNameID));
        // The filter is restored before the bag is refreshed for the new slot. If the chosen suit
        // belongs to region 1 and the tapped slot to region 2, the player gets a tip and the list
        // is not built with that suit's filter.
        Bag().SendCmd(UICMD::RestoreSiftSelections, false);
    }
    Bag().SendCmd(UICMD::RefreshEquipmentBag, type);
    client::GuideManager::Trigger(client::GuideOccasion::UIChanged);
}

} // namespace platform::ui::Hero
