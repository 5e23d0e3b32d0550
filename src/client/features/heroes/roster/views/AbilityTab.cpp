/*
 * Draws the hero's weapon slot and stone slots and opens AbilityFocusView for a tapped one.
 * Refresh stores the hero's ID and redraws the whole tab. Later taps and red dot updates look the
 * hero up again by that ID, so no HeroData is kept between calls. Changes to tokens, fodder and
 * red dot paths go through redDots_, whose callback runs RefreshRedDot. curShowType_ holds the
 * selected slot; casts shift its number to get from a SkillStoneType or to an AscendPart, so the
 * three enums must keep the same order.
 */
#include "client/features/heroes/roster/views/AbilityTab.h"

#include "base/EngineLog.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/views/AbilityFocusView.h"
#include "client/features/heroes/roster/views/HeroParts.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneEvents.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/heroes/weapons/WeaponEvents.h"
#include "client/features/items/stuff/FodderEvents.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/SwitchManager.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::Hero {

using namespace client;
using config::SkillStoneType;

COMPONENT(UI_AbilityTab)

namespace {

// The values double as page numbers of the slots' m_CtrlRedDot, so their order must match the
// pages.
enum SlotDot { NoDot, NewItemDot, ImprovementDot };

// CurShowType has None and Weapon before the stones, hence the shift by 2: a stone type numbered 0
// gives 2, which is Smash. A new slot placed before Smash would need another shift here and in
// OnSlotClicked.
constexpr UI_AbilityTab::CurShowType SlotOf(SkillStoneType type) {
    return static_cast<UI_AbilityTab::CurShowType>(static_cast<int32_t>(type) + 2);
}

// A type other than Smash and Special falls through to the Amulet path, so a new stone type needs
// its own line here.
std::string_view QuickAscendPath(SkillStoneType type) {
    if (type == SkillStoneType::Smash) return RPath::HasAnyCanQuickAscend_SkillStone_Smash;
    if (type == SkillStoneType::Special) return RPath::HasAnyCanQuickAscend_SkillStone_Special;
    return RPath::HasAnyCanQuickAscend_SkillStone_Amulet;
}

} // namespace

// The subscriptions capture this and are kept in events_, a member of the tab. Their handlers ask
// for a red dot update and don't redraw the slots; a changed item shows only after the next
// Refresh.
void UI_AbilityTab::Init() {
    const auto refreshDots = Bind(this, [this] { redDots_.Request(); });
    const auto onDot = Bind(this, [this](IRedPoint*) { redDots_.Request(); });
    events_.Add(EventDispatcher::Listen(EventDef::OnTokenChanged, refreshDots));
    events_.Add(EventDispatcher::Listen(EventDef::RefreshSkillStoneStrongRedDot, refreshDots));
    events_.Add(EventDispatcher::Listen(EventDef::RefreshWeaponStrongRedDot, refreshDots));
    events_.Add(
        EventDispatcher::Listen(EventDef::OnFodderChanged, Bind(this, [this](Fodder*) { redDots_.Request(); })));
    for (const std::string_view path : {RPath::HasAnyCanQuickAscend_Weapon, RPath::HallHeroBtn_TabAbility_New})
        events_.Add(RedPointController::Instance().Subscribe(path, onDot));
    // One path for each stone slot, the same that StoneRedDot reads, so a change there brings the
    // dot up to date.
    for (const SkillStoneType type : HeroData::StoneSlots)
        events_.Add(RedPointController::Instance().Subscribe(QuickAscendPath(type), onDot));

    events_.Add(SwitchManager::Instance().Add(
        m_ComHeroWeaponType, [this](bool isOn) { ToggleTip(*m_ComHeroWeaponType->m_CtrlShowTip, isOn); }));
    events_.Add(SwitchManager::Instance().Add(
        m_ComHeroSkillStoneType, [this](bool isOn) { ToggleTip(*m_ComHeroSkillStoneType->m_CtrlShowTip, isOn); }));

    m_AttackCom->OnClick().Set(Bind(this, [this] { OnSlotClicked(CurShowType::Weapon); }));
    // The type is captured by value, because the loop variable is gone by the time of the tap.
    for (const SkillStoneType type : HeroData::StoneSlots)
        StoneSlot(type).OnClick().Set(Bind(this, [this, type] { OnSlotClicked(SlotOf(type)); }));
}

// Maps a stone type to its slot on the pane. A type without a slot throws, so callers pass types
// from HeroData::StoneSlots or others handled here.
UI_ComStoneAndSkill& UI_AbilityTab::StoneSlot(SkillStoneType type) const {
    switch (type) {
    case SkillStoneType::Smash: return *m_SmashCom;
    case SkillStoneType::Special: return *m_SpecialCom;
    case SkillStoneType::Amulet: return *m_AmuletCom;
    default: throw ArgumentOutOfRangeException("stoneType");
    }
}

void UI_AbilityTab::Refresh(int32_t heroID) {
    // Set before the lookup, since taps and RefreshRedDot read it. When the hero isn't found, the
    // error is logged and the slots keep what they showed.
    heroID_ = heroID;
    const Maybe<HeroData> hero = HeroController::Instance().TryGetHeroData(heroID);
    if (!hero) return EngineLog::Error(Format("英雄能力界面传入的英雄id{0}的数据不存在", heroID));
    ShowWearableKinds(*hero);
    ShowWeapon(*hero);
    for (const SkillStoneType type : HeroData::StoneSlots) ShowStone(*hero, type);
    RefreshRedDot();
}

// --- what the hero can use

void UI_AbilityTab::ShowWearableKinds(const HeroData& hero) {
    constexpr int32_t AllElements = 5;
    const config::HeroDefine& row = *hero.HeroCfg();

    // A hero who can use every kind gets the "all" page and an empty icon list. The test compares
    // counts, so it relies on WearWeaponType holding no duplicates. The tip below still names each
    // kind.
    const bool anyWeapon = row.WearWeaponType.size() == ValuesOf<config::WeaponType>().size();
    SelectPage(m_ComHeroWeaponType->m_CtrlAll, anyWeapon);
    FillList<UI_ComTypeSlot>(m_ComHeroWeaponType->m_ListIcon,
                             anyWeapon ? config::List<config::WeaponType>() : row.WearWeaponType,
                             [](UI_ComTypeSlot& slot, config::WeaponType type) {
                                 slot.m_IconLoader->SetUrl(ItemUtility::GetMiniIconByWeaponType(type));
                             },
                             {.url = UI_ComTypeSlot::URL});
    UiToolkitExtension::RefreshValue(m_ComHeroWeaponType->m_TxtTip, "Weapon", JoinNames(row.WearWeaponType));

    // Same rule as for weapons, but against a fixed count: five elements select the "all" page,
    // four give four icons. AllElements must change along with the number of elements that a hero
    // can wear.
    const bool anyElement = row.WearSkillStoneElementType.Count() == AllElements;
    SelectPage(m_ComHeroSkillStoneType->m_CtrlAll, anyElement);
    FillList<UI_ComSkillStoneTypeSlot>(
        m_ComHeroSkillStoneType->m_ListIcon,
        anyElement ? config::List<config::ElementType>() : row.WearSkillStoneElementType,
        [](UI_ComSkillStoneTypeSlot& slot, config::ElementType type) { SelectPage(slot.m_CtrlType, type); },
        {.url = UI_ComSkillStoneTypeSlot::URL});
    UiToolkitExtension::RefreshValue(m_ComHeroSkillStoneType->m_TxtTip, "SkillStone",
                                     JoinNames(row.WearSkillStoneElementType));
}

void UI_AbilityTab::ToggleTip(Controller& tip, bool isOn) {
    // Opening a tip closes the focus view; closing a tip leaves views alone. The bool then serves
    // as the page: 0 hidden, 1 shown.
    if (isOn) UIManager::Instance().Close<client::AbilityFocusView>();
    tip.SetSelectedIndex(isOn);
}

// --- the slots

void UI_AbilityTab::ShowWeapon(const HeroData& hero) {
    const Ref<Weapon> weapon = hero.CurEquippedWeapon();
    if (!weapon) return;
    UI_IconWeaponCom& icon = *m_AttackCom->m_WeaponCom->m_BaseCom;
    icon.m_LoaderIcon->SetUrl(weapon->Icon(IconType::MediumIcon));
    UiToolkitExtension::RefreshValue(icon.m_TxtAscendLv, "level", weapon->AscendLevel());
    UiToolkitExtension::RefreshValue(icon.m_TxtEnhanceLv, "lv", weapon->StrengthenLevel);
    SelectPage(icon.m_CtrlShowS, weapon->ShowMorphS());
    SelectPage(icon.m_CtrlQuality, weapon->Quality());
    SelectPage(icon.m_CtrlShowAscendLevel, weapon->AscendLevel() > 0);
    m_AttackCom->m_TxtName->SetText(weapon->Name());
}

void UI_AbilityTab::ShowStone(const HeroData& hero, SkillStoneType type) {
    UI_ComStoneAndSkill& slot = StoneSlot(type);
    const bool isOpen = HeroController::IsStoneSlotOpen(hero, type);
    SelectPage(slot.m_CtrlLock, !isOpen);
    // A locked slot gets its unlock text and nothing else; the stone cell and the name aren't
    // touched. Smash has its own text, the other types share one.
    if (!isOpen) {
        const auto global = config::Global::Define();
        slot.m_TxtUnlockDesc->SetText(
            LocalizedStr(type == SkillStoneType::Smash ? global->UnlockSmashText : global->UnlockScienceBtnText));
        return;
    }
    slot.m_StoneCom->Refresh(hero.GetStoneUID(type));
    const auto stone = SkillStoneController::Instance().GetSkillStone(hero.GetStoneUID(type));
    // An empty slot clears the name, which would otherwise remain from the stone or hero shown
    // before.
    slot.m_TxtName->SetText(stone ? stone->Name() : "");
}

void UI_AbilityTab::PlayAttachSkillStoneTransition(SkillStoneType stoneType) {
    StoneSlot(stoneType).m_Anim_Switch->Play();
}

void UI_AbilityTab::SetCurrentShowType(CurShowType type) {
    // exchange stores the new type and returns the old one, so selecting the same slot again
    // changes no pages. None equals no slot's number and thus deselects them all.
    if (std::exchange(curShowType_, type) == type) return;
    SelectPage(m_AttackCom->m_WeaponCom->m_CtrlSelected, type == CurShowType::Weapon);
    for (const SkillStoneType stone : HeroData::StoneSlots)
        SelectPage(StoneSlot(stone).m_StoneCom->m_CtrlSelected, type == SlotOf(stone));
}

void UI_AbilityTab::OnSlotClicked(CurShowType slot) {
    const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(heroID_);
    // A tap on the selected slot does nothing until the selection is reset, for instance by
    // ResetAllSelectState.
    if (!hero || slot == curShowType_) return;
    // A locked stone slot can't be selected. The weapon slot matches no stone type and passes this
    // loop.
    for (const SkillStoneType type : HeroData::StoneSlots)
        if (slot == SlotOf(type) && !HeroController::IsStoneSlotOpen(*hero, type)) return;
    SetCurrentShowType(slot);
    // AscendPart has no None, so its numbers are one lower: Weapon 1 becomes 0, Smash 2 becomes 1,
    // Amulet 4 becomes 3.
    AbilityFocusView::Show(heroID_, static_cast<AscendPart>(static_cast<int32_t>(slot) - 1));
    MarkAsSeen(slot);
}

// Marks every owned item of the slot's kind as shown, whether or not this hero can equip it.
// Weapons and stones have separate records, and the other slots' items stay unmarked.
void UI_AbilityTab::MarkAsSeen(CurShowType slot) const {
    WeaponController& weapons = WeaponController::Instance();
    if (slot == CurShowType::Weapon)
        for (const Ref<Weapon>& weapon : weapons.GetWeapons()) weapons.AddShownNewWeaponID(weapon->ID);
    SkillStoneController& stones = SkillStoneController::Instance();
    for (const SkillStoneType type : HeroData::StoneSlots)
        if (slot == SlotOf(type))
            for (const Ref<SkillStone>& stone : stones.GetSkillStonesByType(type)) stones.AddShownNewStoneID(stone->ID);
}

// --- red dots

void UI_AbilityTab::RefreshRedDot() {
    // This update covers a request that is still waiting, so it is dropped first. That matters
    // when Refresh calls directly.
    redDots_.Cancel();
    const Maybe<HeroData> hero = HeroController::Instance().TryGetHeroData(heroID_);
    // A hidden tab skips the work, so its dots may be stale until the next update while it is
    // shown.
    if (!hero || !IsShown()) return;
    SelectPage(m_AttackCom->m_WeaponCom->m_CtrlRedDot, WeaponRedDot(*hero));
    for (const SkillStoneType type : HeroData::StoneSlots)
        SelectPage(StoneSlot(type).m_StoneCom->m_CtrlRedDot, StoneRedDot(*hero, type));
}

int UI_AbilityTab::WeaponRedDot(const HeroData& hero) const {
    const WeaponController& weapons = WeaponController::Instance();
    // Takes a member function of WeaponController, so the same search serves both the strong dot
    // and the new type test.
    const auto anyOwned = [&](bool (WeaponController::*test)(const Weapon&) const) {
        return std::ranges::any_of(weapons.GetWeapons(), [&](const auto& weapon) { return (weapons.*test)(*weapon); });
    };
    const Ref<Weapon> worn = hero.CurEquippedWeapon();
    // Quick ascend, strengthening and morphing count only for a weapon worn by a hero in the Fight
    // state. The strong dot below needs a worn weapon but not that state.
    const bool canImprove = worn && hero.ActiveState == HeroActiveState::Fight &&
                            (RedPointController::Instance().IsActive(RPath::HasAnyCanQuickAscend_Weapon) ||
                             worn->CanStrengthen() || worn->CanMorph());
    // Improvement wins over new: a hero with both gets page 2. New weapon types are reported even
    // when no weapon is worn.
    if (canImprove || (worn && anyOwned(&WeaponController::HasStrongRedDot))) return ImprovementDot;
    return anyOwned(&WeaponController::IsNewWeaponType) ? NewItemDot : NoDot;
}

int UI_AbilityTab::StoneRedDot(const HeroData& hero, SkillStoneType type) const {
    const SkillStoneController& stones = SkillStoneController::Instance();
    const auto owned = stones.GetSkillStonesByType(type);
    const auto anyOwned = [&](bool (SkillStoneController::*test)(const SkillStone&) const) {
        return std::ranges::any_of(owned, [&](const auto& stone) { return (stones.*test)(*stone); });
    };
    const auto worn = hero.GetEquippedSkillStoneByType(type);
    // Unlike for weapons, the quick ascend path counts even when the slot is empty; only enhancing
    // and morphing need a worn stone. The hero must be the one whose ID is FightHeroID.
    const bool canImprove = hero.ID == HeroController::Instance().FightHeroID() &&
                            (RedPointController::Instance().IsActive(QuickAscendPath(type)) ||
                             (worn && (SkillStoneHelper::CanEnhance(worn.Get()) || worn->CanMorph())));
    // The strong dot of an owned stone of this type counts for any hero, with or without a worn
    // stone, and again hides the new dot.
    if (canImprove || anyOwned(&SkillStoneController::HasStrongRedDot)) return ImprovementDot;
    return anyOwned(&SkillStoneController::IsNewStoneType) ? NewItemDot : NoDot;
}

} // namespace platform::ui::Hero
