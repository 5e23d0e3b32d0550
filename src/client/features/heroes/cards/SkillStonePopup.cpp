/*
 * Shows a weapon or skill stone through a helper made for the item, which supplies its properties,
 * lock state and costs and carries out the enhancement. Both public refreshes go through Refresh,
 * which replaces the helper, rebuilds the buttons, remembers the displayed properties and picks
 * the tab; only the refresh for the player's own item then binds lock, reset and enhancement and
 * listens for spending. Enhancing and morphing are asynchronous: an enhancement updates the card
 * after a short wait and lets an animation swap the numbers, while a morph leads through a success
 * view to a full refresh with the new item.
 */
#include "client/features/heroes/cards/SkillStonePopup.h"

#include "client/features/heroes/ascension/AscensionEvents.h"
#include "client/features/heroes/cards/CardEvents.h"
#include "client/features/heroes/cards/CultivateCard.h"
#include "client/features/heroes/cards/GeneralCompareView.h"
#include "client/features/heroes/morph/MorphController.h"
#include "client/features/heroes/morph/views/MorphSuccessView.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/cells/RewardCell.h"
#include "client/features/items/stuff/CostEvents.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/event/EventDispatcher.h"
#include "platform/time/Waits.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::General {

using client::SelectPage;
using client::StuffData;

COMPONENT(UI_SkillStonePopup)

namespace {

using CardButton = UI_SkillStonePopup::ButtonType;
// The order here is the order in which the buttons are added to the list.
const UI_SkillStonePopup::ButtonTypes AllCardButtons{CardButton::BtnReplace, CardButton::BtnEnhance,
                                                     CardButton::BtnFastForwardEnhance, CardButton::BtnCompare};

// Pooled buttons can come back with the handler of an earlier card. Clearing it matters most for
// those that this class doesn't bind itself, such as the replace button, which would otherwise act
// on the old item.
template <class T>
T* AddCardButton(List& list) {
    const Maybe<T> button = list.AddItemFromPool(T::URL)->template As<T>();
    button->OnClick().Clear();
    return button;
}

// The level that a tap on the button reaches, and what it costs.
void ShowFastForward(Button& button, const client::ICultivatePopupInfoHelper::FastForward& target) {
    using client::UiToolkitExtension::RefreshValue;
    RefreshValue(button.GetChild<TextField>("TxtAscend"), "level", target.Level);
    for (size_t i = 0; i < target.Cost.size(); i++) {
        const StuffData& cost = *target.Cost[i];
        // Cost number i goes to the children with the same number, so two costs fill LoaderCost0
        // with TxtCost0 and LoaderCost1 with TxtCost1. A cost for which the layout has no such
        // pair is skipped.
        const auto icon = button.GetChild<Loader>(base::Format("LoaderCost{0}", i));
        const auto count = button.GetChild<TextField>(base::Format("TxtCost{0}", i));
        if (!icon || !count) continue;
        icon->SetUrl(cost.Icon(client::IconType::MiniIcon));
        count->SetText(client::UiFormatExtension::ToAbbr(cost.Num));
    }
}

} // namespace

void UI_SkillStonePopup::OnConstruct() {
    UI_SkillStonePopupBase::OnConstruct();
    const auto bindTab = [this](Button& tab, ViewEffectType view) {
        // A tap must not flip the tab by itself, because SwitchView has the last word: it falls
        // back to the quality view when the item has no morph tabs.
        tab.SetChangeStateOnClick(false);
        tab.OnClick().Set(Bind(this, [this, view] {
            hasTappedMorphTab_ = view == ViewEffectType::MorphType;
            SwitchView(view);
        }));
    };
    bindTab(*m_BtnTabQuality, ViewEffectType::QualityType);
    bindTab(*m_BtnTabMorph, ViewEffectType::MorphType);
    m_BtnLocker->SetChangeStateOnClick(false);
    m_BtnMorph->OnClick().Set(Bind<&UI_SkillStonePopup::RequestMorph>(this));
    // The level-up animation calls this at its ValueChanged label, so the attribute rows change
    // during the animation and not when the enhancement is confirmed.
    m_Anim_LevelUp->SetHook("ValueChanged", Bind<&UI_SkillStonePopup::ShowChangedValues>(this));
}

// Listeners and running tasks end before the base class disposes the widgets that they would write
// to.
void UI_SkillStonePopup::Dispose() {
    costListeners_.End();
    tasks_.End();
    fastForwardFx_.Clear();
    UI_SkillStonePopupBase::Dispose();
}

void UI_SkillStonePopup::RefreshInBagType(StuffData* stuff) {
    isAnother_ = false;
    const bool hasItem = Refresh(stuff, AllCardButtons, BagOperations);
    SetVisible(hasItem);
    // Ends the listeners of the previous refresh even when there is no item, so a hidden card
    // stops reacting to spending and repeated refreshes don't stack listeners.
    costListeners_.End();
    if (!hasItem) return;

    // The handlers below capture this helper by value, so they keep acting on the item that they
    // were bound for. Enhance, in contrast, reads infoHelper_ at the time of the tap.
    const auto helper = infoHelper_;
    const bool canLock = stuff->Type == config::GoodsType::SkillStone;
    m_BtnLocker->SetVisible(canLock || helper->IsLock()); // a weapon's lock is only shown
    m_BtnLocker->SetTouchable(canLock);
    RfsLockState();
    m_BtnLocker->OnClick().Set(
        Bind(this, [this, helper] { helper->OnLockerClicked(Bind<&UI_SkillStonePopup::RfsLockState>(this)); }));
    RefreshCosts();
    // Both enhancement buttons exist at this point because Refresh was given AllCardButtons. With
    // a shorter list AddButtons would leave some of these pointers null.
    BtnEnhance->OnClick().Set(Bind(this, [this] { Enhance(false); }));
    BtnFastForwardEnhance->OnClick().Set(Bind(this, [this] { Enhance(true); }));
    SelectPage(m_CtrlShowResetAffixEntry, helper->IsShowAffixesResetEntry());
    m_BtnResetEntry->OnClick().Set([helper] { helper->OnBtnAffixesResetEntryClicked(); });
    // Refresh has turned both reset pages to 0, so they can be selected only after it.
    SelectPage(m_CtrlShowResetBtn, 1);
    m_BtnReset->OnClick().Set([helper] { helper->OnBtnResReturnEntryClicked(); });
    namespace EventDef = framework::EventDef;
    using framework::EventDispatcher;
    costListeners_.Add(
        EventDispatcher::Listen(EventDef::CostStuff, Bind(this, [this](StuffData*) { OnCostChanged(); })));
    costListeners_.Add(
        EventDispatcher::Listen(EventDef::OnTokenChanged, Bind<&UI_SkillStonePopup::OnCostChanged>(this)));
    SelectPage(m_BtnTabMorph->m_CtrlRedDot, helper->Stuff().CanMorph());
}

// Leaving out `buttons` and passing an empty list differ: the first builds all four buttons but
// selects the InformationOnly page, the second builds none and selects GivenButtons.
void UI_SkillStonePopup::RefreshNotInBagType(StuffData* stuff, const std::optional<ButtonTypes>& buttons,
                                             bool isAnother) {
    isAnother_ = isAnother;
    Refresh(stuff, buttons.value_or(AllCardButtons), buttons ? GivenButtons : InformationOnly);
}

bool UI_SkillStonePopup::Refresh(StuffData* stuff, const ButtonTypes& buttons, OperationPage page) {
    // Reads and clears the mark in one go, so a tap on the morph tab carries over to one refresh
    // only. Tap it and refresh twice: the first refresh reopens the morph view, the second shows
    // the quality view.
    const bool wasOnMorphTab = std::exchange(hasTappedMorphTab_, false);
    infoHelper_ = stuff ? client::ICultivatePopupInfoHelper::Of(*stuff) : nullptr;
    if (!infoHelper_) return false;

    AddButtons(buttons);
    operationPage_ = page;
    SelectPage(m_CtrlShowResetBtn, 0);
    SelectPage(m_CtrlShowResetAffixEntry, 0);
    client::CultivateCard::ShowState(*this, *infoHelper_);
    shownProperties_ = client::CultivateCard::ShowProperties<UI_ComWeaponAttributeItem>(m_ListAttributes, *infoHelper_);
    SwitchView(wasOnMorphTab ? ViewEffectType::MorphType : ViewEffectType::QualityType);
    return true;
}

void UI_SkillStonePopup::AddButtons(const ButtonTypes& buttons) {
    m_ListBtn->RemoveChildrenToPool();
    // The old buttons have just gone back to the pool and may be handed out for other uses. A type
    // that isn't in `buttons` must therefore end up null and not point to one of them.
    BtnReplace = nullptr;
    BtnEnhance = nullptr;
    BtnFastForwardEnhance = BtnCompare = nullptr;
    for (const ButtonType type : buttons) {
        switch (type) {
        case ButtonType::BtnReplace: BtnReplace = AddCardButton<UI_BtnReplace>(*m_ListBtn); break;
        case ButtonType::BtnEnhance: BtnEnhance = AddCardButton<UI_BtnWeaponPopupUpgrade>(*m_ListBtn); break;
        case ButtonType::BtnFastForwardEnhance:
            BtnFastForwardEnhance = AddCardButton<UI_BtnLvFastForward>(*m_ListBtn);
            break;
        case ButtonType::BtnCompare: BtnCompare = AddCardButton<UI_BtnCompare>(*m_ListBtn); break;
        }
    }
    if (BtnCompare)
        BtnCompare->OnClick().Set(
            [helper = infoHelper_] { client::GeneralCompareView::ShowFightHeroStuffCompareTo(helper->Stuff()); });
}

void UI_SkillStonePopup::SwitchView(ViewEffectType view) {
    if (!infoHelper_) return;
    const bool isMorph = view == ViewEffectType::MorphType && client::CultivateCard::HasMorphTabs(*infoHelper_);
    viewType_ = isMorph ? ViewEffectType::MorphType : ViewEffectType::QualityType;
    // Morphing is offered only on the morph view of an item that isn't another player's, isn't
    // shown for information only and is below its highest morph level. In the other cases the
    // morph form still appears, but with the operation page of the quality view.
    const bool offersMorph =
        isMorph && !isAnother_ && operationPage_ != InformationOnly && !infoHelper_->Stuff().MorphData().IsMorphLvMax();
    SelectPage(m_CtrlShowOperation, offersMorph ? MorphOperation : operationPage_);
    client::CultivateCard::ShowForm(*this, *this, *infoHelper_, isMorph);
    if (offersMorph) RefreshMorphOperation();
}

void UI_SkillStonePopup::RefreshMorphOperation() {
    const Ref<StuffData> cost = infoHelper_->Stuff().MorphData().MorphCostStuffData();
    if (!cost) return;
    m_MorphCostCom->m_loader->SetUrl(client::GeneralStuffShow::GetRewardComponentURL());
    const auto cell = m_MorphCostCom->m_loader->Content<UI_GeneralRewardCom>();
    client::GeneralStuffShow::RefreshAsReward(cell, cost, {.clickable = false});
    cell->SetNumVisible(false);
    m_MorphCostCom->OnClick().Set([cost] { client::GeneralStuffShow::GeneralClickCallBack(cost); });
    const int32_t owned = client::ItemUtility::GetOwnNum(*cost);
    client::UiToolkitExtension::RefreshValues(m_MorphCostCom->m_TxtNumWithOwn, {{"Own", owned}, {"Need", cost->Num}});
    // Page 1 marks a shortage: with 3 owned and 5 needed, 3 < 5 selects it, while owning exactly 5
    // selects page 0.
    SelectPage(m_MorphCostCom->m_CtrlIsEnough, owned < cost->Num);
    const bool canMorph = infoHelper_->Stuff().CanMorph();
    SelectPage(m_BtnMorph->m_CtrlRedDot, canMorph);
    m_BtnMorph->SetGreyed(!canMorph);
}

void UI_SkillStonePopup::RefreshCosts() {
    // At the highest level there is no next price, so an empty list is passed and clears the costs
    // of the level before.
    client::FillUpgradeCosts(m_ListUpgradeConsume,
                             infoHelper_->IsMaxEnhanceLv() ? StuffData::Stuffs() : infoHelper_->GrowStuffData());
    if (!BtnEnhance) return;
    SelectPage(BtnEnhance->m_CtrlActive, !infoHelper_->CanEnhance());
    SelectPage(BtnEnhance->m_CtrlMax, infoHelper_->IsMaxEnhanceLv());
    if (BtnFastForwardEnhance) ShowFastForward(*BtnFastForwardEnhance, infoHelper_->FastForwardEnhancement());
}

void UI_SkillStonePopup::RfsLockState() {
    m_BtnLocker->SetSelected(infoHelper_ && infoHelper_->IsLock());
}

void UI_SkillStonePopup::OnCostChanged() {
    if (!infoHelper_) return;
    RefreshCosts();
    if (OnUpdateAction) OnUpdateAction();
}

// The answer can arrive after the card was disposed, hence the check before a task is started. The
// task runs in tasks_, so a later Dispose ends it too.
void UI_SkillStonePopup::Enhance(bool fastForward) {
    if (!infoHelper_ || !infoHelper_->CheckEnhance()) return;
    infoHelper_->RequestEnhance(fastForward, Bind(this, [this, fastForward] {
                                    if (!IsDisposed()) tasks_.Run(OnEnhanceSuccess(fastForward));
                                }));
}

base::Task<> UI_SkillStonePopup::OnEnhanceSuccess(bool fastForward) {
    co_await Frames(5);
    // The card may have been refreshed with null during the five frames, so the helper is checked
    // again. The attribute rows are deliberately left alone here; the animation started below
    // brings them up to date through its hook.
    if (!infoHelper_) co_return;
    client::CultivateCard::ShowState(*this, *infoHelper_);
    OnCostChanged();
    m_Anim_LevelUp->Play();
    if (fastForward) fastForwardFx_.Play(m_fx_LvFastForward, "UEF_Bling_03", 0.9f);
    client::GuideManager::Trigger(client::GuideOccasion::UIChanged);
}

// Compares the properties on display with the helper's current ones, matched by type. If the rows
// show 100 and 20 and the values are now 120 and 20, only the first row plays its effect and is
// rewritten. Storing the new value in shownProperties_ makes a second call without further change
// do nothing. The index advances before any `continue`, which keeps each property paired with its
// row.
void UI_SkillStonePopup::ShowChangedValues() {
    if (!infoHelper_) return;
    const std::vector<battle::PropertyEffect> current = infoHelper_->Property();
    for (int index = 0; battle::PropertyEffect & shown : shownProperties_) {
        const auto row = m_ListAttributes->GetChildAt(index++)->As<UI_ComWeaponAttributeItem>();
        const auto now = std::ranges::find(current, shown.Type, &battle::PropertyEffect::Type);
        if (now == current.end() || now->FormulaParam == shown.FormulaParam) continue;
        shown = *now;
        row->m_ValueChanged->Play();
        client::CultivateCard::ShowProperty(*row, shown);
    }
}

void UI_SkillStonePopup::RequestMorph() {
    if (infoHelper_ && client::MorphController::CheckMorphValid(infoHelper_->Stuff())) tasks_.Run(Morph());
}

base::Task<> UI_SkillStonePopup::Morph() {
    const Ref<client::IMorphable> morphed =
        co_await client::MorphController::Instance().RequestMorph(infoHelper_->Stuff());
    if (morphed) client::MorphSuccessView::Show(*morphed, Bind(this, [this, morphed] { OnMorphSuccessCall(morphed); }));
}

void UI_SkillStonePopup::OnMorphSuccessCall(StuffData* morphed) {
    // Comes first so that helper, buttons and listeners already belong to the morphed item when
    // the commands reach other views.
    RefreshInBagType(morphed);
    framework::SendViewCmd(framework::UICMD::RefreshBag);
    framework::SendViewCmd(framework::UICMD::GotQuickAscendResult);
    SwitchView(ViewEffectType::MorphType); // the views that have heard of it may have shown the item anew
}

} // namespace platform::ui::General
