/*
 * Shows a bag of weapons, or of one type of skill stone, beside a card for the chosen item, and
 * lets the hero equip that item or swap it with another hero. InitializeView sets heroID_, part_
 * and selectedUID_; the worn and the chosen item are looked up from these at each use, and the
 * grid, card, top bar and red dots are drawn from the result. A tap changes selectedUID_ and
 * refreshes the parts that depend on it. A replacement is sent as a request, and its success
 * callback closes this view and the comparison.
 */
#include "client/features/heroes/roster/views/AbilityFocusView.h"

#include "base/Logger.h"
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/heroes/ascension/AscensionEvents.h"
#include "client/features/heroes/ascension/views/AscendMainView.h"
#include "client/features/heroes/cards/CardEvents.h"
#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/cards/GeneralCompareView.h"
#include "client/features/heroes/cards/SkillStonePopup.h"
#include "client/features/heroes/morph/MorphEvents.h"
#include "client/features/heroes/morph/views/MorphView.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneEvents.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/heroes/weapons/WeaponEvents.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/items/popups/PopupEvents.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/FodderEvents.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"
#include "config/records/WeaponDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "ui/Hero.h"

#include <algorithm>

namespace client {

VIEW(AbilityFocusView, UICMD::SkillFodderChanged, UICMD::OnWeaponBagChange, UICMD::SkillStoneEnhance,
     UICMD::GotQuickAscendResult, UICMD::RefreshBag, UICMD::RefreshSkillStonePopupOnMorphSuccess)

using config::MessageType;
using ui::General::UI_CultivateCom;

namespace {

// By AscendPart.
constexpr std::string_view AscendPaths[] = {RPath::HasWeaponCanAscend, RPath::HasSmashSkillStoneCanAscend,
                                            RPath::HasSpecialSkillStoneCanAscend, RPath::HasAmuletSkillStoneCanAscend};
constexpr std::string_view MorphPaths[] = {RPath::HasWeaponCanMorph, RPath::HasSmashSkillStoneCanMorph,
                                           RPath::HasSpecialSkillStoneCanMorph, RPath::HasAmuletSkillStoneCanMorph};
// Pages of m_CtrlShowBag by AscendPart: the weapon, part 0, has page 4, and the stones have pages
// 1 to 3. Page 0 is the one OnHide selects.
constexpr int32_t BagPages[] = {4, 1, 2, 3};

// The range constructor converts each Ref to the common item type, so one grid can show weapons
// and stones.
template <class Item>
StuffData::Stuffs AsStuffs(const std::vector<Ref<Item>>& items) {
    return {items.begin(), items.end()};
}

} // namespace

std::vector<Ref<Weapon>> AbilityFocusView::SortWeapon(int32_t heroID, const std::vector<Ref<Weapon>>& weapons,
                                                      SortType sortType) {
    const HeroData* hero = HeroController::Instance().GetHeroData(heroID);
    return SortedBy(weapons, [=](const Weapon& weapon) {
        const bool byLevel = sortType == SortType::Level;
        const int32_t level = weapon.StrengthenLevel;
        const int32_t rank = weapon.AscendID;
        // Under an ascending sort false comes before true, so weapons the hero can equip lead, and
        // the minus signs put high values first. By level, a weapon of level 20 and rank 1
        // precedes one of level 10 and rank 3; by rank it is the other way round. ID and UID
        // settle ties, so equal weapons keep a fixed order.
        return std::tuple(!HeroDataHelper::CanEquipWeapon(hero, &weapon), -(byLevel ? level : rank),
                          -(byLevel ? rank : level), weapon.ID, weapon.UID);
    });
}

void AbilityFocusView::Show(int32_t heroID, AscendPart part) {
    UIManager& views = UIManager::Instance();
    if (!views.IsShowing<AbilityFocusView>()) return (void)views.Show<AbilityFocusView>(heroID, part);
    // A view that is already showing is set up again in place, so the subscriptions made in OnShow
    // are not added twice.
    views.GetUI<AbilityFocusView>()->InitializeView(heroID, part);
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

void AbilityFocusView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Hero::UI_AbilityFocusView>();
    info_ = main_->m_StuffInfo->As<ui::General::UI_SkillStonePopup>();
    main_->m_BtnCloseBag->OnClick().Set(Bind<&AbilityFocusView::CloseSelf>(this));
    grid_.Bind(main_->m_ListBagStuff, Bind<&AbilityFocusView::DrawCell>(this));
    grid_.OnTap = Bind<&AbilityFocusView::OnBagStuffItemClicked>(this);
    main_->m_CtrlGuideWeaponList->OnChanged().Set(Bind<&AbilityFocusView::OnGuideWeaponListChanged>(this));
    main_->m_BtnAscendEntry->OnClick().Set(Bind(this, [this] { AscendMainView::Show(part_); }));
    main_->m_BtnMorphEntry->OnClick().Set(Bind(this, [this] {
        // The cast relies on each FilterPart value lying one above its AscendPart value: Smash,
        // part 1, becomes 2. A change to either enum must keep that step.
        MorphView::Show(MorphView::ViewType::Morph, static_cast<FilterPart>(static_cast<int>(part_) + 1));
    }));
}

void AbilityFocusView::OnShow() {
    HeroController::Instance().SendCmd(UICMD::OnAbilityBagFocused, true);
    // Reads the hero and the part in the order in which Show passes them.
    InitializeView(Param<int32_t>(0), Param<AscendPart>(1));
    SelectPage(main_->m_CtrlShowMorph, MorphController::Instance().IsUnlock());
    // One handler serves all the paths, because the dots depend on the current part_ as well as on
    // the path that changed.
    const auto refreshDots = [this](IRedPoint*) { RefreshRedPoints(); };
    Shown().Add(RedPointController::Instance().Subscribe(RPath::HasAnyCanQuickAscend, refreshDots));
    for (const std::string_view path : AscendPaths)
        Shown().Add(RedPointController::Instance().Subscribe(path, refreshDots));
    for (const std::string_view path : MorphPaths)
        Shown().Add(RedPointController::Instance().Subscribe(path, refreshDots));
    Shown().Add(EventDispatcher::Listen(EventDef::RefreshSkillStoneStrongRedDot, [this] { grid_.Redraw(); }));
    Shown().Add(EventDispatcher::Listen(EventDef::OnFodderChanged, [this](auto&&...) { RefreshEnhanceButtons(); }));
    Shown().Add(SwitchManager::Instance().Add(main_->m_BtnSort, [this](bool isOn) { OnSortBtnClick(isOn); }));
}

void AbilityFocusView::OnHide() {
    selectedUID_ = 0;
    // The selection lives in WeaponController and would outlast this view, so its index goes back
    // to -1 here.
    WeaponController::Instance().Selection.SelectWeaponItemIndex = -1;
    SelectPage(main_->m_CtrlShowBag, 0);
    HeroController::Instance().SendCmd(UICMD::OnAbilityBagFocused, false);
    HeroController::Instance().SendCmd(UICMD::AbilityFocusViewHide);
    // Takes back the two values that InitializeView sets, so guide conditions do not go on seeing
    // an open bag.
    ConditionTypeParamHelper::RemoveValue(config::GuideConditionType::IsSpecialBag);
    ConditionTypeParamHelper::RemoveValue(config::GuideConditionType::IsSmashBag);
}

void AbilityFocusView::InitializeView(int32_t heroID, AscendPart part) {
    heroID_ = heroID;
    part_ = part;
    // The worn item is the first choice, and 0 means an empty slot with nothing chosen. This must
    // follow the two assignments above, because EquippedUID() reads heroID_ and part_.
    selectedUID_ = EquippedUID();
    WeaponSelection& selection = WeaponController::Instance().Selection;
    selection.SelectWeaponItemIndex = -1;
    // For a stone part the shared selection keeps its earlier hero and weapon; only the index is
    // cleared.
    if (IsWeapon() && Hero()) {
        selection.SetWeaponChangeViewHero(heroID);
        selection.SetWeaponChangeViewSelectWeapon(Hero()->CurEquippedWeapon().Get());
    }
    SelectPage(main_->m_CtrlShowBag, BagPages[static_cast<size_t>(part)]);
    // Both values are set on each call, so going from the Special bag to the Smash bag also turns
    // the first one false.
    ConditionTypeParamHelper::SetValue(config::GuideConditionType::IsSpecialBag, part == AscendPart::Special);
    ConditionTypeParamHelper::SetValue(config::GuideConditionType::IsSmashBag, part == AscendPart::Smash);
    // selectedUID_ must be set by now, since DrawCell compares each cell with it and the card and
    // top bar find their item through it.
    RefreshBag();
    grid_.ScrollToTop();
    RefreshCurrentInfo();
    RefreshTopBar();
    RefreshRedPoints();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

void AbilityFocusView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RefreshSkillStonePopupOnMorphSuccess)
        return info_->OnMorphSuccessCall(cmd.Arg(UICMD::RefreshSkillStonePopupOnMorphSuccess).Get());
    // These two commands redraw the cells with the list and its order as they are. The remaining
    // ones fetch and sort the items again and refresh the card, so a level gained by enhancing
    // does not move an item until the next full refresh.
    if (cmd.Cmd == UICMD::SkillStoneEnhance || cmd.Cmd == UICMD::RefreshBag) return grid_.Redraw();
    RefreshBag();
    RefreshCurrentInfo();
}

// --- what the slot holds and what is chosen

Maybe<HeroData> AbilityFocusView::Hero() const {
    return HeroController::Instance().GetHeroData(heroID_);
}

config::SkillStoneType AbilityFocusView::StoneType() const {
    // Stone types lie one below the parts: Smash, part 1, gives 0. The weapon, part 0, would give
    // -1, so this is for stone parts only.
    return static_cast<config::SkillStoneType>(static_cast<int32_t>(part_) - 1);
}

int64_t AbilityFocusView::EquippedUID() const {
    if (!Hero()) return 0;
    // A negative weapon UID is raised to 0, so that the rest of the view has a single value to
    // test for an empty slot.
    return IsWeapon() ? std::max<int64_t>(Hero()->CurEquippedWeaponUID(), 0) : Hero()->GetStoneUID(StoneType());
}

Ref<StuffData> AbilityFocusView::Equipped() const {
    // Also covers a missing hero, for whom EquippedUID() returns 0, so the Hero() calls below have
    // a hero to work on.
    if (EquippedUID() == 0) return nullptr;
    return IsWeapon() ? Ref<StuffData>(Hero()->CurEquippedWeapon())
                      : Ref<StuffData>(Hero()->GetEquippedSkillStoneByType(StoneType()).Get());
}

Maybe<StuffData> AbilityFocusView::Selected() const {
    // Only the UID is stored and the item is looked up on each call, so callers must allow for
    // null.
    if (selectedUID_ == 0) return nullptr;
    if (IsWeapon()) return WeaponController::Instance().GetWeaponByUid(selectedUID_).Get();
    return SkillStoneController::Instance().GetSkillStone(selectedUID_).Get();
}

bool AbilityFocusView::CanEquip(const StuffData& stuff) const {
    // The item's own type decides here, not part_; whatever is not a weapon is checked as a skill
    // stone.
    if (const auto* weapon = dynamic_cast<const Weapon*>(&stuff)) return HeroDataHelper::CanEquipWeapon(Hero(), weapon);
    return HeroDataHelper::CanEquipSkillStone(Hero(), dynamic_cast<const SkillStone*>(&stuff));
}

// --- the bag

void AbilityFocusView::RefreshBag() {
    if (IsWeapon()) {
        const WeaponController& weapons = WeaponController::Instance();
        const SortType sort = weapons.Model().WeaponSortType();
        // The page index is the enum value itself, and OnSortBtnClick casts it back in the same
        // way.
        main_->m_BtnSort->m_CtrlSortType->SetSelectedIndex(static_cast<int>(sort));
        return grid_.Show(AsStuffs(SortWeapon(heroID_, weapons.GetWeapons(), sort)));
    }
    const SkillStoneController& stones = SkillStoneController::Instance();
    const bool byLevel = stones.BagSortType() == SkillStoneCustomSortType::EnhanceLv;
    main_->m_BtnSort->m_CtrlSortType->SetSelectedIndex(static_cast<int>(stones.BagSortType()));
    // The same key as in SortWeapon: stones the hero can equip first, then level and rank in the
    // chosen order, highest first, with ID and UID for ties.
    grid_.Show(AsStuffs(SortedBy(stones.GetSkillStonesByType(StoneType()), [&](const SkillStone& stone) {
        return std::tuple(!CanEquip(stone), -(byLevel ? stone.EnhanceLv : stone.AscendID),
                          -(byLevel ? stone.AscendID : stone.EnhanceLv), stone.ID, stone.UID);
    })));
}

void AbilityFocusView::DrawCell(UI_CultivateCom& cell, StuffData* stuff) {
    cell.Refresh(stuff, CultivateType::BaseComInfo, false);
    // An empty cell still goes through Refresh above, but everything below needs an item.
    if (!stuff) return;
    const auto* weapon = dynamic_cast<const Weapon*>(stuff);
    const auto* stone = dynamic_cast<const SkillStone*>(stuff);
    // RefreshBag fills the grid with weapons or skill stones only, so an item that is not a weapon
    // must be a stone.
    const bool isNew = weapon ? weapon->IsNew() : stone->IsNew();
    const bool hasDot =
        weapon ? WeaponController::Instance().HasStrongRedDot(*weapon) : SkillStoneHelper::HasStrongRedDot(stone);
    // Page 2, the red dot, wins over the new mark. Without a dot, isNew converts to page 1 or 0.
    SelectPage(cell.m_CtrlNew, hasDot ? 2 : isNew);
    SelectPage(cell.m_CtrlMask, !CanEquip(*stuff));
    SelectPage(cell.m_CtrlSelected, stuff->UID == selectedUID_);
    if (!stone) return;
    SelectPage(cell.m_CtrlLock, stone->IsLock);
    ShowWearer(cell.m_CtrlHasHero, *cell.m_LoaderHero, SkillStoneHelper::Owner(stone));
}

void AbilityFocusView::OnBagStuffItemClicked(UI_CultivateCom&, StuffData* stuff) {
    // A second tap on the chosen item changes nothing, so the refreshes and the guide trigger are
    // skipped.
    if (!stuff || stuff->UID == selectedUID_) return;
    // Must be set before the refreshes, which find the item through this UID.
    selectedUID_ = stuff->UID;
    RefreshCurrentInfo();
    RefreshTopBar();
    if (auto* weapon = dynamic_cast<Weapon*>(stuff)) {
        if (weapon->IsNew()) KnapsackController::Instance().RemoveNew(*weapon);
        // A weapon the hero cannot equip still appears on the card, but the shared selection stays
        // on the earlier one.
        if (CanEquip(*weapon)) {
            WeaponSelection& selection = WeaponController::Instance().Selection;
            selection.SelectWeaponItemIndex =
                grid_.IndexOf([&](const StuffData& other) { return other.UID == weapon->UID; });
            selection.SetWeaponChangeViewSelectWeapon(weapon);
        }
    } else {
        SkillStoneController::Instance().ViewSkillStoneID(stuff->UID);
    }
    // Comes after the choice and the weapon's new mark have changed, because DrawCell reads both.
    grid_.Redraw();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

// The chosen order applies when the options close.
void AbilityFocusView::OnSortBtnClick(bool isOn) {
    SelectPage(main_->m_BtnSort->m_CtrlShow, isOn);
    if (isOn) return;
    // The order is stored in the weapon model or the stone controller, and RefreshBag() reads it
    // back from there, so storing it has to come first.
    const int32_t page = main_->m_BtnSort->m_CtrlSortType->SelectedIndex();
    if (IsWeapon()) {
        WeaponController::Instance().Model().SetWeaponSortType(static_cast<SortType>(page));
    } else {
        GAME_LOG("选择排序优先级:{0}", static_cast<SkillStoneCustomSortType>(page));
        SkillStoneController::Instance().SetBagSortType(static_cast<SkillStoneCustomSortType>(page));
    }
    RefreshBag();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

// --- the card

void AbilityFocusView::RefreshCurrentInfo() {
    const auto stuff = Selected();
    // Called with null as well, so the card also learns that nothing is chosen before the early
    // return.
    info_->RefreshInBagType(stuff);
    if (!stuff) return;
    info_->OnUpdateAction = Bind(this, [this] {
        RefreshEnhanceButtons();
        grid_.Redraw();
    });
    RefreshEnhanceButtons();
    const int64_t equipped = EquippedUID();
    // A chosen item has a UID other than 0, so with an empty slot this is true for whatever is
    // chosen.
    const bool isOther = equipped != stuff->UID;
    SelectPage(main_->m_CtrlGuideStuffInfoState, isOther);
    if (!IsWeapon())
        SelectPage(info_->m_CtrlShowResetAffixEntry,
                   SkillStoneHelper::CanEnterAffixesResetView(dynamic_cast<const SkillStone*>(stuff.Get())));
    if (info_->BtnReplace) {
        info_->BtnReplace->SetVisible(isOther);
        // For an item the hero cannot take, the button stays visible but is disabled. Its type
        // page is 1 for an empty slot and 0 when a worn item would be replaced.
        info_->BtnReplace->SetEnabled(CanEquip(*stuff));
        SelectPage(info_->BtnReplace->m_CtrlType, equipped == 0);
        info_->BtnReplace->OnClick().Set(Bind<&AbilityFocusView::OnReplaceClicked>(this));
    }
    if (info_->BtnCompare) {
        // A comparison needs two different items. With 7 worn and 7 chosen isOther is false, and
        // with an empty slot equipped is 0; either one hides the button.
        info_->BtnCompare->SetVisible(equipped != 0 && isOther);
        info_->BtnCompare->OnClick().Set(Bind(this, [this] {
            // Both items are looked up at the click, as the worn or chosen one may have changed
            // since the card was drawn.
            const Ref<StuffData> worn = Equipped();
            const auto chosen = Selected();
            if (!worn || !chosen) return;
            GeneralCompareView::Show(*worn, *chosen);
            // Sent after Show, so that the comparison is there to receive it. Its replace button
            // then runs the same steps as the one on this card.
            HeroController::Instance().SendCmd(UICMD::TurnOnReplaceBtnInGeneralCompareView,
                                               Action(Bind<&AbilityFocusView::OnReplaceClicked>(this)));
        }));
    }
}

// Only what the hero wears is improved here.
void AbilityFocusView::RefreshEnhanceButtons() {
    const auto stuff = Selected();
    if (!stuff) return;
    const bool isWorn = stuff->UID == EquippedUID();
    const auto* weapon = dynamic_cast<const Weapon*>(stuff.Get());
    const bool isFighting = heroID_ == HeroController::Instance().FightHeroID();
    const auto canEnhance = [&] {
        return weapon ? weapon->CanStrengthen()
                      : SkillStoneHelper::CanEnhance(dynamic_cast<const SkillStone*>(stuff.Get()));
    };
    // The dot needs a worn item, the fight hero and an item that can grow, so a worn weapon that
    // could be strengthened shows none on another hero. canEnhance is a lambda, so it runs only
    // when the first two hold.
    if (info_->BtnEnhance) SelectPage(info_->BtnEnhance->m_CtrlRedDot, isWorn && isFighting && canEnhance());
    // This button asks the card's helper instead and does not require the fight hero, so it can be
    // visible while the dot is off.
    if (info_->BtnFastForwardEnhance)
        info_->BtnFastForwardEnhance->SetVisible(isWorn && info_->InfoHelper() && info_->InfoHelper()->CanEnhance());
}

// Gold, and what the chosen item grows with.
void AbilityFocusView::RefreshTopBar() {
    const auto stuff = Selected();
    StuffData::Stuffs shown{StuffFactory::GenerateToken(config::Token::Gold, 0)};
    // A dynamic_cast of null gives null, so with nothing chosen both casts fail and Gold stands
    // alone.
    if (const auto* weapon = dynamic_cast<const Weapon*>(stuff.Get()))
        shown.emplace_back(StuffFactory::GenerateFodder(weapon->WeaponDefine()->GrowCostFodderID, 0));
    if (const auto* stone = dynamic_cast<const SkillStone*>(stuff.Get()))
        shown.emplace_back(StuffFactory::GenerateFodder(stone->GrowCostFodderID(), 0));
    TopBar()->RefreshView(std::move(shown));
}

void AbilityFocusView::RefreshRedPoints() {
    const RedPointController& dots = RedPointController::Instance();
    // Indexes the path arrays, whose order must therefore follow AscendPart. The ascend entry also
    // lights up for the general quick ascend path, while the morph entry looks at this part alone.
    const auto part = static_cast<size_t>(part_);
    SelectPage(main_->m_BtnAscendEntry->m_CtrlRedDot,
               dots.IsActive(RPath::HasAnyCanQuickAscend) || dots.IsActive(AscendPaths[part]));
    SelectPage(main_->m_BtnMorphEntry->m_CtrlRedDot, dots.IsActive(MorphPaths[part]));
}

// --- equipping. An item that another hero wears is swapped, if that hero can take the other one.

void AbilityFocusView::OnReplaceClicked() {
    // With nothing chosen both casts give null and no request is made.
    const auto stuff = Selected();
    if (const auto* weapon = dynamic_cast<const Weapon*>(stuff.Get())) ReplaceWeapon(*weapon);
    if (const auto* stone = dynamic_cast<const SkillStone*>(stuff.Get())) ReplaceStone(*stone);
}

void AbilityFocusView::ReplaceWeapon(const Weapon& weapon) {
    if (!CanEquip(weapon)) // the comparison offers it all the same
        return MessageBoxView::ShowTips(MessageType::ExchangeWeaponFailForOppositeHeroCantEquip, Hero()->Name(),
                                        weapon.Name());
    // Captures the hero and the UID by value instead of this view, because the message box may run
    // it later, when the view shows something else or is closed.
    const auto request = [heroID = heroID_, uid = weapon.UID] {
        WeaponController::Instance().RequestTakeOnWeapon(heroID, uid, &AbilityFocusView::OnReplaceSuccess);
    };
    const auto wearer = weapon.EquippedHero();
    if (!wearer) return request();
    // In a swap the wearer receives this weapon, so it has to suit them before the player is asked
    // to confirm. If it does not, a tip names the wearer and the weapon, with an empty name for an
    // empty slot.
    const Ref<Weapon> own = Hero()->CurEquippedWeapon();
    if (HeroDataHelper::CanEquipWeapon(wearer, own))
        MessageBoxView::Show(MessageType::SwitchWeapon, request, {}, weapon.Name(), wearer->Name());
    else
        MessageBoxView::ShowTips(MessageType::ExchangeWeaponFailForOppositeHeroCantEquip, wearer->Name(),
                                 own ? own->Name() : "");
}

void AbilityFocusView::ReplaceStone(const SkillStone& stone) {
    const auto request = [heroID = heroID_, uid = stone.UID] {
        HeroController::Instance().RequestAttachSkillStone(heroID, uid, &AbilityFocusView::OnReplaceSuccess);
    };
    // Tested before the wearer, so no swap is offered for a stone this hero cannot use.
    if (!CanEquip(stone))
        return MessageBoxView::ShowTips(MessageType::ExchangeSkillStoneFailForOppositeHeroCantEquip, Hero()->Name(),
                                        stone.Name());
    const auto wearer = SkillStoneHelper::Owner(&stone);
    if (!wearer) return request();
    const auto own = Hero()->GetEquippedSkillStoneByType(StoneType());
    // Without a stone of its own the hero has nothing to give in return, so the wearer keeps
    // theirs and a tip is shown in place of a request. This test also lets the last branch read
    // the name of own.
    if (!own)
        MessageBoxView::ShowTips(MessageType::HeroCantTakeOffEquipped, wearer->Name(), DisplayTextOf(StoneType()));
    else if (HeroDataHelper::CanEquipSkillStone(wearer, own))
        MessageBoxView::Show(MessageType::SwitchSkillStone, request, {}, stone.Name(), wearer->Name());
    else
        MessageBoxView::ShowTips(MessageType::ExchangeSkillStoneFailForOppositeHeroCantEquip, wearer->Name(),
                                 own->Name());
}

// Handed to the requests without an object, so it works through UIManager. The comparison is
// closed too, as the replacement may have been started there.
void AbilityFocusView::OnReplaceSuccess() {
    UIManager::Instance().Close<AbilityFocusView>();
    UIManager::Instance().Close<GeneralCompareView>();
}

// --- the tutorial points at a weapon that nobody wears

void AbilityFocusView::OnGuideWeaponListChanged() {
    if (main_->m_CtrlGuideWeaponList->SelectedIndex() != 1) return;
    // Stones fail the cast and worn weapons fail the second test, so in a stone bag no cell
    // matches.
    const int32_t index = grid_.IndexOf([](const StuffData& stuff) {
        const auto* weapon = dynamic_cast<const Weapon*>(&stuff);
        return weapon && !weapon->EquippedHero();
    });
    guideMarker_.PointAt(main_->m_ListBagStuff, main_->m_GuideWeaponList, index);
}

} // namespace client
