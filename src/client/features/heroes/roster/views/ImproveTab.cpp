/*
 * Runs the hero page's tab for levels, attributes, talents and awakenings. Refresh redraws in
 * steps: fixed parts when the hero changes, attributes when the hero or level changes, and costs
 * and entry buttons each time. The attributes come from two property sets, one for the current
 * level and one for the next, which ComputeProperties must renew before any slot or row is
 * refreshed. A level-up goes from Upgrade through the server request to OnUpgraded, which computes
 * the new sets and lets the animations bring in the new numbers. The isUpgrading_ flag keeps a
 * second request or the long-press window from starting meanwhile.
 */
#include "client/features/heroes/roster/views/ImproveTab.h"

#include "battle/combat/CalculationUtility.h"
#include "battle/combat/GeneralProperty.h"
#include "client/features/heroes/attributes/AttributeDisplay.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/roster/HeroUnlockShows.h"
#include "client/features/heroes/roster/views/AwakenMainView.h"
#include "client/features/heroes/roster/views/HeroExpFodderReturnView.h"
#include "client/features/heroes/roster/views/HeroExpWindows.h"
#include "client/features/heroes/roster/views/HeroParts.h"
#include "client/features/heroes/talents/TalentSetData.h"
#include "client/features/heroes/talents/views/TalentView.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/AttributeColumns.h"
#include "config/DataTableManager.h"
#include "config/records/AttributeDefaultValueDefine.h"
#include "config/records/HeroAwakenDefine.h"
#include "config/records/HeroDefine.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::Hero {

using namespace client;
using config::Attribute;
using config::MessageType;

COMPONENT(UI_AttributeSlot)
COMPONENT(UI_HeroImproveTab)

namespace {

float ValueOf(const Ref<battle::GeneralProperty>& property, Attribute attribute) {
    return property->Get(attribute).ToFloat();
}

// Gives the unlock show only for the starter hero, and null for the others, so their talent and
// awakening entries follow the unlock state alone.
Ref<HeroTalentAndAwakenUnlockShow> PendingUnlock(int32_t heroID) {
    constexpr int32_t StarterHeroID = 1;
    return heroID == StarterHeroID ? ShowSysManager::Instance().TryGetSys<HeroTalentAndAwakenUnlockShow>() : nullptr;
}

} // namespace

// --- attributes

void UI_AttributeSlot::Init(Attribute attribute, config::ElementType element) {
    // Has to be set before the first Refresh, which rounds and formats by this type.
    Type = attribute;
    m_LoaderIcon->SetUrl(ItemUtility::GetAttributeIconURL(attribute, IconType::MiniIcon));
    m_TxtName->SetText(DisplayTextOf(attribute));
    SelectPage(m_CtrlElementType, element);
}

// The gain is that of the shown numbers: 21.4 and 22.3 are shown as 21 and 22.
void UI_AttributeSlot::Refresh(float value, float nextValue) {
    const AttributeDisplay display(Type);
    const auto shown = [&display](float number) { return display.Round(number, AttributeDisplay::Cut::DecimalTenths); };
    // Rounding comes before the subtraction, so the example gives 22 - 21 = 1 and not 0.9. If both
    // numbers are shown as 21, the gain is 0 and the addition stays hidden.
    const float gain = shown(nextValue) - shown(value);
    m_TxtValue->SetText(AttributeUtility::GetPropertyShowString(Type, value));
    SelectPage(m_CtrlShowAdd, gain > 0);
    UiToolkitExtension::RefreshValue(m_TxtAdd, "addvalue", AttributeUtility::GetPropertyShowString(Type, gain));
}

// Tells what the last Refresh found, not what the current property sets would give. PlayLevelUp
// relies on this: after a level-up the slot still holds the gain of the level just left.
bool UI_AttributeSlot::HasGain() const {
    return m_CtrlShowAdd->SelectedIndex() == 1;
}

void UI_HeroImproveTab::ComputeProperties(const HeroData& hero) {
    const auto at = [&hero](int32_t level) {
        return battle::CalculationUtility::CreatePlayerProperty(hero.ID, 0, hero.HeroCfg()->RoleID, level);
    };
    // Remembers which level the sets belong to, so that Refresh can tell when they are out of
    // date.
    shownLevel_ = hero.Level;
    property_ = at(hero.Level);
    // The next level stops at the cap. With a cap of 60, level 10 compares with 11, while level 60
    // compares with itself and shows no gain. The inner max covers a hero above the cap: level 62
    // stays at 62 instead of being compared with the lower 60.
    nextLvProperty_ = at(std::min(hero.Level + 1, std::max(hero.Level, HeroData::HeroMaxLevel())));
}

void UI_HeroImproveTab::ShowAttributes() {
    for (UI_AttributeSlot* slot : Slots()) RefreshSlot(*slot);
    // Emptied first, because RfsAllOtherAttr skips attributes that already have a row and would
    // leave the old hero's numbers in place.
    m_ListNew->RemoveChildrenToPool();
    RfsAllOtherAttr();
}

void UI_HeroImproveTab::RefreshSlot(UI_AttributeSlot& slot) const {
    slot.Refresh(ValueOf(property_, slot.Type), ValueOf(nextLvProperty_, slot.Type));
}

// Adds the attributes of the hero's own row that the hero has by now. Rows that are there stay as they are.
void UI_HeroImproveTab::RfsAllOtherAttr() {
    const config::HeroDefine& own = *Hero()->HeroCfg();
    for (const Attribute attribute : config::AttributeColumnsOf<config::HeroDefine>().Attributes()) {
        const float value = ValueOf(property_, attribute);
        // A row is recognised by the attribute stored as its data, which is set below when the row
        // is added.
        const bool isThere = std::ranges::any_of(m_ListNew->Children(), [attribute](const Ref<Element>& row) {
            return row->Data().As<Attribute>() && *row->Data().As<Attribute>() == attribute;
        });
        // A column that is absent or 0 in the hero's own config row is left out, even if the
        // computed property has a value for it from elsewhere.
        if (isThere || config::AttributeOf(own, attribute).value_or(0) == 0) continue;
        // Something at 0 is still listed if the next level raises it: 0 now and 5 next gets a row,
        // 0 and 0 does not.
        if (value <= 0 && ValueOf(nextLvProperty_, attribute) <= value) continue;
        UI_ComAttributeAddition& row =
            *m_ListNew->AddItemFromPool(UI_ComAttributeAddition::URL)->As<UI_ComAttributeAddition>();
        // Stored before RefreshOtherAttr, which reads the attribute back from the row.
        row.SetData(attribute);
        row.m_TxtName->SetText(DisplayTextOf(attribute));
        RefreshOtherAttr(row);
    }
    m_ListNew->ResizeToFit();
}

void UI_HeroImproveTab::RefreshOtherAttr(UI_ComAttributeAddition& row) const {
    const auto attribute = row.Data().Unbox<Attribute>();
    const auto defaults = config::DataTableManager::Instance().ConfigData()->GetAttributeDefaultValueByType(attribute);
    const double value = AsDecimal(ValueOf(property_, attribute));
    const auto gain = static_cast<float>(AsDecimal(ValueOf(nextLvProperty_, attribute)) - value);
    // The default value is taken off the shown number but not off the gain, where it would cancel
    // out. With a default of 1, a value of 1.5 and a next value of 1.75, the row shows 0.5 and a
    // gain of 0.25.
    const auto shown = static_cast<float>(value - AsDecimal(defaults ? defaults->Value : 0));
    row.m_TxtValue->SetText(AttributeUtility::GetPropertyShowString(attribute, shown));
    SelectPage(row.m_CtrlUp, gain > 0);
    UiToolkitExtension::RefreshValue(row.m_TxtAdd, "addvalue",
                                     AttributeUtility::GetPropertyShowString(attribute, gain));
}

// --- the hero

void UI_HeroImproveTab::Init() {
    m_BtnUpgrade->OnClick().Set(Bind(this, [this] { tasks_.Run(Upgrade()); }));
    manyLevels_ = Make<LongPress>(m_BtnUpgrade, LongPress::Settings{.trigger = 1, .interval = 0});
    manyLevels_->OnBegin = Bind(this, [this] {
        // The same flag that guards a tap, so the window for many levels cannot open while a
        // single level-up is still under way.
        if (!isUpgrading_ && HeroController::Instance().CanUpgrade(heroID_)) HeroLvFastForwardWnd::Show(heroID_);
    });
    m_BtnReturnUpgrade->OnClick().Set(Bind<&UI_HeroImproveTab::OnBtnReturnUpgradeClicked>(this));
    m_BtnTalent->OnClick().Set(Bind<&UI_HeroImproveTab::OnTalentClicked>(this));
    m_BtnAwaken->OnClick().Set(Bind<&UI_HeroImproveTab::OnAwakenClicked>(this));
}

// Looks the hero up on each call instead of keeping a pointer. The result is null if there is no
// data for heroID_.
HeroData* UI_HeroImproveTab::Hero() const {
    return HeroController::Instance().GetHeroData(heroID_).Get();
}

void UI_HeroImproveTab::Refresh(int32_t heroID) {
    // Stores the new id and compares the old one with it in one step. Hero() below already depends
    // on the new id.
    const bool isOther = std::exchange(heroID_, heroID) != heroID;
    const Maybe<HeroData> hero = Hero();
    if (!hero) return;
    if (isOther) ShowHero(*hero);
    // After a level-up made here, OnUpgraded has already set shownLevel_, so a Refresh that
    // follows skips this block. Otherwise it would write the new numbers at once and return the
    // list rows to the pool in the middle of their animation.
    if (isOther || shownLevel_ != hero->Level) {
        ComputeProperties(*hero);
        ShowAttributes();
    }
    // These run on each Refresh, since fodder, gold, talents and awakenings can change while the
    // level stays the same.
    RefreshLevel(*hero);
    RefreshTalentEntry(*hero);
    RefreshAwakenEntry(*hero);
}

// Holds what depends on the hero but not on the level. The slots get their types here, so this
// must run before ShowAttributes.
void UI_HeroImproveTab::ShowHero(const HeroData& hero) {
    const config::ElementType element = hero.HeroCfg()->Element;
    m_AttrHP->Init(Attribute::MaxHP, element);
    m_AttrAtk->Init(Attribute::Attack, element);
    m_AttrArmor->Init(Attribute::Armor, element);
    labels_ = ShowCapabilities(*m_ListCapabilityLabels, *hero.HeroCfg());
    ShowTalentIcon(*m_BtnTalent->m_ComIcon, *hero.HeroCfg(), true);
}

void UI_HeroImproveTab::RefreshLevel(const HeroData& hero) {
    UiToolkitExtension::RefreshValues(m_TxtLevel, {{"CurLv", hero.Level}, {"Max", HeroData::HeroMaxLevel()}});
    const int32_t fodderID = HeroDataHelper::GetHeroExpCostFodderID(&hero);
    const int32_t fodder = HeroDataHelper::GetNextLvNeedFodderNum(&hero);
    const int32_t gold = HeroDataHelper::GetNextLvNeedGoldNum(&hero);
    UI_BtnUpgrade& button = *m_BtnUpgrade;
    SelectPage(button.m_CtrlRedDot, HeroController::Instance().CanUpgrade(hero.ID));
    enum LevelMaxPage { CanRise, Highest, HighestForNow };
    const bool isAtCap = hero.Level >= HeroData::HeroMaxLevel();
    // Total maximum is tested first, as such a hero may be at the current cap too. A hero at a cap
    // of 40 that is not the total maximum gets HighestForNow.
    button.m_CtrlLevelMax->SetSelectedIndex(hero.IsTotalMaxLevel() ? Highest : isAtCap ? HighestForNow : CanRise);
    button.SetGreyed(isAtCap); // a tap tells what to do first
    SelectPage(button.m_CtrlEnough, !FodderController::Instance().IsEnough(fodderID, fodder)); // page 1: too few
    SelectPage(button.m_CtrlEnoughGlod, !TokenController::Instance().IsTokenEnough(config::Token::Gold, gold));
    // Made only to read the icon from. If there is no such fodder, the button keeps its icon.
    if (const auto kind = StuffFactory::GenerateFodder(fodderID, 0))
        button.m_LoaderFodderIcon->SetUrl(kind->Icon(IconType::MediumIcon));
    UiToolkitExtension::Set(button.m_TxtFodderCost, UiFormatExtension::ToAbbr(fodder));
    UiToolkitExtension::Set(button.m_TxtGoldCost, UiFormatExtension::ToAbbr(gold));
    // Grey only in looks: the click handler tests the same number and answers with a message.
    m_BtnReturnUpgrade->SetGreyed(hero.AccConsumeHeroExpCostFodderNum == 0);
}

// --- levelling up

Task<> UI_HeroImproveTab::Upgrade() {
    // A Ref, so the hero data stays alive while the coroutine waits for the request.
    const Ref<HeroData> hero = Hero();
    if (isUpgrading_ || !hero) co_return;
    // The conditions are tested in the order cap, fodder, gold, and the first that fails ends the
    // attempt with its own message, so a player who lacks both fodder and gold hears about the
    // fodder.
    if (hero->Level >= HeroData::HeroMaxLevel()) {
        // At the cap the hint is to raise the character's level. If that is at its maximum too,
        // the tap has no effect.
        if (!CharacterController::Instance().IsMaxLv())
            MessageBoxView::ShowTips(MessageType::UpgradeCharacterLvForUpHeroLv);
        co_return;
    }
    const int32_t fodderID = HeroDataHelper::GetHeroExpCostFodderID(hero.Get());
    const int32_t need = HeroDataHelper::GetNextLvNeedFodderNum(hero.Get());
    if (!FodderController::Instance().IsEnough(fodderID, need)) {
        MessageBoxView::ShowTips(MessageType::RequireStuffNotEnough, StuffFactory::GenerateFodder(fodderID, 0)->Name());
        co_return;
    }
    if (!TokenController::Instance().IsTokenEnough(config::Token::Gold,
                                                   HeroDataHelper::GetNextLvNeedGoldNum(hero.Get()))) {
        MessageBoxView::ShowTips(MessageType::RequireStuffNotEnough, DisplayTextOf(config::Token::Gold));
        co_return;
    }
    isUpgrading_ = true;
    // Clears the flag when the coroutine's frame goes, whether the request completes or the task
    // is dropped early. A plain assignment after the co_await would miss the second case and leave
    // the button dead.
    const Subscription upgrading([this] { isUpgrading_ = false; });
    const Delegate<void(bool)> onUpgraded = Bind(this, [this](bool) { OnUpgraded(); });
    co_await HeroController::Instance().RequestUpgradeHero(hero->ID, fodderID, need, onUpgraded);
}

void UI_HeroImproveTab::OnUpgraded() {
    // Comes before the animations, whose hooks read the new sets. The widgets still show the old
    // level at this point.
    ComputeProperties(*Hero());
    PlayLevelUp();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

// The values change when the animation reaches its label.
void UI_HeroImproveTab::PlayLevelUp() {
    for (UI_AttributeSlot* slot : Slots()) {
        // No animation without a gain, so the slot is brought up to date right away. Its next gain
        // may differ from zero even if this one did not.
        if (!slot->HasGain()) {
            RefreshSlot(*slot);
            continue;
        }
        // With 100 shown and 110 reached, the slot keeps 100 until the label, then shows 110
        // together with the gain to the level after.
        slot->m_Anim_LevelUp->SetHook("change", Bind(this, [this, slot] { RefreshSlot(*slot); }));
        slot->m_Anim_LevelUp->Play();
    }
    for (const Ref<Element>& child : m_ListNew->Children()) {
        UI_ComAttributeAddition* row = child->As<UI_ComAttributeAddition>();
        // Page 0 means no gain, as set by RefreshOtherAttr. The list rows follow the same rule as
        // the slots.
        if (row->m_CtrlUp->SelectedIndex() == 0) {
            RefreshOtherAttr(*row);
            continue;
        }
        row->m_Up->SetHook("change", Bind(this, [this, row] { RefreshOtherAttr(*row); }));
        row->m_Up->Play();
    }
    // Adds rows for attributes that only now qualify. Rows already there are skipped, so their
    // running animations are not disturbed.
    RfsAllOtherAttr();
}

void UI_HeroImproveTab::OnBtnReturnUpgradeClicked() {
    const Maybe<HeroData> hero = Hero();
    if (!hero || hero->AccConsumeHeroExpCostFodderNum == 0)
        return MessageBoxView::ShowTips(MessageType::HeroHaveNoRecycleExp);
    HeroExpFodderReturnView::Show(heroID_);
}

// --- talents and awakenings

void UI_HeroImproveTab::RefreshTalentEntry(const HeroData& hero) {
    HeroController& heroes = HeroController::Instance();
    const bool isUnlocked = heroes.IsTalentEntryUnlock(hero.ID);
    const auto show = PendingUnlock(hero.ID);
    // Page 1 is the locked look. It is also kept for an unlocked entry whose unlock show is
    // pending, so that PlayBtnTalentUnlockTransition can start from it and end on page 0.
    SelectPage(m_CtrlTalentUnlock, !isUnlocked || (show && show->HeroTalentUnlocked));
    // Runs the other way round from the controller above: here page 1 means unlocked.
    SelectPage(m_BtnTalent->m_CtrlLock, isUnlocked);
    UiToolkitExtension::RefreshValues(m_BtnTalent->m_TxtPorces, {{"unlock", hero.ActiveTalentNum()},
                                                                 {"lock", hero.TalentSetData->GetTalentNodeCount()}});
    const bool canActivate = hero.IsActivated() && hero.HasActivableTalent() && heroes.TalentRedShowIdx(hero.ID) == 1;
    SelectPage(m_BtnTalent->m_CtrlRedDot, canActivate);
    // The loop is started only if it is not playing, since Refresh comes often and would otherwise
    // restart it each time.
    if (!canActivate)
        m_BtnTalent->m_CanActive->Stop();
    else if (!m_BtnTalent->m_CanActive->IsPlaying())
        m_BtnTalent->m_CanActive->PlayLoop();
}

void UI_HeroImproveTab::RefreshAwakenEntry(const HeroData& hero) {
    const HeroController& heroes = HeroController::Instance();
    // The first awakening, at position 0, decides whether the whole entry is open.
    const bool isUnlocked = heroes.IsUnlockAwakenID(hero.ID, 0);
    const auto show = PendingUnlock(hero.ID);
    const auto done = static_cast<int32_t>(hero.AwakenedList.size());
    SelectPage(m_CtrlAwakeUnlock, !isUnlocked || (show && show->HeroAwakenUnlocked));
    SelectPage(m_BtnAwaken->m_CtrlLock, isUnlocked);
    UiToolkitExtension::RefreshValues(m_BtnAwaken->m_TxtPorces,
                                      {{"unlock", done}, {"lock", hero.HeroCfg()->AwakenID.Count()}});
    // The number of finished awakenings doubles as the position of the next: with 2 done,
    // positions 0 and 1 are behind and 2 is asked about.
    SelectPage(m_BtnAwaken->m_CtrlRedDot, heroes.CanAwaken(hero, done));
}

void UI_HeroImproveTab::OnTalentClicked() {
    const Maybe<HeroData> hero = Hero();
    // A locked entry answers with the hero's own unlock text from the config.
    if (hero && !HeroController::Instance().IsTalentEntryUnlock(heroID_))
        return MessageBoxView::ShowTips(LocalizedStr(hero->HeroCfg()->TalentUnlockDesc));
    TalentView::Show(heroID_);
}

void UI_HeroImproveTab::OnAwakenClicked() {
    const Maybe<HeroData> hero = Hero();
    if (!hero) return;
    if (HeroController::Instance().IsUnlockAwakenID(heroID_, 0)) return AwakenMainView::Show(heroID_);
    const auto first =
        config::DataTableManager::Instance().ConfigData()->GetHeroAwakenByID(hero->HeroCfg()->AwakenID.Get(0));
    // The entry is still locked here, so the gate is built from the first awakening's conditions
    // and tried only for its effect; the result is not used.
    if (first) LockGate{first->UnlockCondition, first->UnlockConditionOperation, first->UnlockDesc}.TryPass();
}

void UI_HeroImproveTab::PlayBtnTalentUnlockTransition() {
    // Shows the locked look for the length of the animation and opens the entry when it ends. The
    // page is set by hand, so it does not depend on an earlier Refresh.
    m_CtrlTalentUnlock->SetSelectedIndex(1);
    m_UnlockTalent->Play(Bind(this, [this] { m_CtrlTalentUnlock->SetSelectedIndex(0); }));
}

void UI_HeroImproveTab::PlayBtnAwakenUnlockTrasition() {
    m_CtrlAwakeUnlock->SetSelectedIndex(1);
    m_UnlockAwaken->Play(Bind(this, [this] { m_CtrlAwakeUnlock->SetSelectedIndex(0); }));
}

} // namespace platform::ui::Hero
