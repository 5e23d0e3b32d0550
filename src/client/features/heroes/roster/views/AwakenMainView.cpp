/*
 * Shows a hero's awakening stages as a row of items joined by lines, with the conditions and costs
 * of the selected one. A stage's index is the key throughout: it is the position in AwakenID, in
 * awakenItems_ and in selected_. OnShow refreshes each item and selects one through
 * OnAwakenItemClicked, which also serves taps. The awaken button sends a request and changes
 * nothing itself; the page moves on when HeroAwakenSuccess brings the index of the awakened stage
 * to OnAwakened.
 */
#include "client/features/heroes/roster/views/AwakenMainView.h"

#include "base/Logger.h"
#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/DataTableManager.h"
#include "config/records/HeroAwakenDefine.h"
#include "config/records/HeroDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Package.h"

#include <algorithm>

namespace platform::ui::HeroAwaken {

using namespace client;

COMPONENT(UI_AwakenItem)

void UI_AwakenItem::Refresh(const HeroData& hero, int32_t awakenIdx) {
    const int32_t id = hero.HeroCfg()->AwakenID.Get(awakenIdx);
    AwakenIdx = awakenIdx;
    AwakenDef = config::DataTableManager::Instance().ConfigData()->GetHeroAwakenByID(id);
    // Without a config row the item keeps its former look, and the null AwakenDef makes
    // OnAwakenItemClicked ignore it.
    if (!AwakenDef) return;
    const HeroController& heroes = HeroController::Instance();
    Name = LocalizedStr(AwakenDef->Name);
    AffixDesc = AffixText(AwakenDef->AffixesID);
    const std::string icon = Package::ItemUrl("HeroAwaken", AwakenDef->Icon);
    // The icon is looked up in the HeroAwaken package first and in General when that has none.
    m_LoaderIcon->SetUrl(icon.empty() ? Package::ItemUrl("General", AwakenDef->Icon) : icon);
    IsActivated = std::ranges::count(hero.AwakenedList, id) > 0;
    // These pages also serve as the item's state: RefreshEffect and the view read them back, so
    // they must be set before RefreshEffect runs.
    SelectPage(m_CtrlUnlocked, heroes.IsUnlockAwakenID(hero.ID, awakenIdx));
    SelectPage(m_CtrlActivated, IsActivated);
    SelectPage(m_CtrlRedDot, heroes.CanAwaken(hero, awakenIdx));
    RefreshEffect();
}

void UI_AwakenItem::RefreshEffect() {
    // The effect that invites a tap needs all three: not yet activated, unlocked, and a red dot,
    // which Refresh takes from CanAwaken.
    const bool canAwaken = !IsActivated && m_CtrlUnlocked->SelectedIndex() == 1 && m_CtrlRedDot->SelectedIndex() == 1;
    if (canAwaken)
        canActiveEffect_.Loop(m_fx_active, "UEF_Awaken_01");
    else
        canActiveEffect_.Clear();
    if (IsActivated)
        LoadAndPlayActivatedLoopEffect(0);
    else
        activatedLoopEffect_.Clear();
}

void UI_AwakenItem::LoadAndPlayActivatedLoopEffect(float delay) {
    activatedLoopEffect_.Loop(m_fx_awaken, "UEF_Awaken_03", {.delay = delay});
}

// Brings the item to its activated state by hand, without a Refresh: flag, pages and effects. The
// lasting loop starts with a delay of 0.5 so that the one-time effect begins before it.
void UI_AwakenItem::PlayActivatedSuccessEffect() {
    IsActivated = true;
    SelectPage(m_CtrlActivated, 1);
    SelectPage(m_CtrlRedDot, 0);
    canActiveEffect_.Clear();
    activateEffect_.Play(m_fx_activated, "UEF_Awaken_02", 1.5f);
    LoadAndPlayActivatedLoopEffect(0.5f);
}

void UI_AwakenItem::DestroyEffect() {
    for (HostedEffect* effect : {&activateEffect_, &canActiveEffect_, &activatedLoopEffect_}) effect->Clear();
}

} // namespace platform::ui::HeroAwaken

namespace client {

VIEW(AwakenMainView, UICMD::HeroAwakenSuccess)

using config::MessageType;
using ui::HeroAwaken::UI_AwakenItem;

namespace {

StuffData::Stuffs CostsOf(const config::HeroAwakenDefine& stage) {
    return StuffFactory::GenerateList(stage.NeedGoodsType, stage.NeedGoodsID, stage.NeedGoodsNum);
}

// The members Item1, Item2 and so on, in this order.
template <class T>
std::vector<T*> MembersNamed(const ui::Component& pane, std::string_view prefix) {
    // The size gives the next number: an empty list asks for Item1, and index 0 then holds it. The
    // search ends at the first missing number, so with Item1, Item2 and Item4 only two are found.
    std::vector<T*> members;
    while (T* next = pane.GetChild<T>(Format("{0}{1}", prefix, members.size() + 1))) members.push_back(next);
    return members;
}

} // namespace

void AwakenMainView::Show(int32_t heroID) {
    UIManager::Instance().Show<AwakenMainView>(heroID);
}

void AwakenMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::HeroAwaken::UI_AwakenMain>();
    awakenItems_ = MembersNamed<UI_AwakenItem>(pane, "Item");
    lines_ = MembersNamed<ui::HeroAwaken::UI_line>(pane, "Line");
    // The item pointer is captured by value. Handlers are set once for all items on the pane,
    // including those beyond the hero's number of stages.
    for (UI_AwakenItem* item : awakenItems_)
        item->OnClick().Set(Bind(this, [this, item] { OnAwakenItemClicked(*item); }));
    main_->m_BtnClose->OnClick().Set(Bind<&AwakenMainView::CloseSelf>(this));
    main_->m_BtnAwaken->OnClick().Set(Bind<&AwakenMainView::OnAwakenClicked>(this));
}

void AwakenMainView::OnShow() {
    bgEffect_.Loop(main_->m_fx_bg, "UEF_Awaken_00");
    TopBar()->InitAsToken({config::Token::Gold});
    TopBar()->RefreshView();
    // No stage is selected yet. The reset makes the first selection count as a change even if the
    // view was last left on the same index, and keeps OnAwakenClicked from acting when no stage
    // gets selected.
    selected_ = -1;
    heroID_ = Param<int32_t>(0);
    const HeroData* hero = Hero();
    if (!hero) return GAME_LOG("没有当前英雄{0}", heroID_);
    HeroController::Instance().TrackEnterHeroAwakenUI();
    main_->m_TxtHeroName->SetText(hero->Name());
    main_->m_LoaderHeadIcon->SetUrl(hero->Icon(IconType::MiniIcon));

    // Neither the configured stages nor the items on the pane may be exceeded. Zero returns at
    // once, because the code below takes item 0.
    const int32_t count = std::min(hero->HeroCfg()->AwakenID.Count(), static_cast<int32_t>(awakenItems_.size()));
    if (count == 0) return;
    main_->m_CtrlAwakenItemNum->SetSelectedPage(std::to_string(count));
    UI_AwakenItem* reached = awakenItems_[0];
    for (int32_t i = 0; i < count; i++) {
        UI_AwakenItem& item = *awakenItems_[static_cast<size_t>(i)];
        item.Refresh(*hero, i);
        // Ends on the last stage that is activated or unlocked, or on the first if none is. With
        // stages 0 and 1 activated and 2 unlocked, the view opens on 2.
        if (item.IsActivated || item.m_CtrlUnlocked->SelectedIndex() == 1) reached = &item;
        // Line i joins stages i and i + 1, so there is one line fewer than stages. It lights up
        // once the earlier of the two is activated.
        if (i + 1 < count) SelectPage(lines_[static_cast<size_t>(i)]->m_CtrlActivated, item.IsActivated);
    }
    OnAwakenItemClicked(*reached);
}

void AwakenMainView::OnHide() {
    bgEffect_.Clear();
    // The items belong to the pane and outlast this hiding, so their effects have to be cleared
    // one by one.
    for (UI_AwakenItem* item : awakenItems_) item->DestroyEffect();
    HeroController::Instance().TrackLeaveHeroAwakenUI();
}

void AwakenMainView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::HeroAwakenSuccess) OnAwakened(cmd.Arg(UICMD::HeroAwakenSuccess));
}

HeroData* AwakenMainView::Hero() const {
    return HeroController::Instance().GetHeroData(heroID_).Get();
}

// --- the selected stage

void AwakenMainView::OnAwakenItemClicked(UI_AwakenItem& item) {
    const HeroData* hero = Hero();
    if (!hero || !item.AwakenDef) return;
    for (UI_AwakenItem* one : awakenItems_) SelectPage(one->m_CtrlSelected, one == &item);
    // Counts a look only when the selection changes. OnAwakened selects the awakened stage anew to
    // redraw it, and that isn't counted if it was already selected.
    if (std::exchange(selected_, item.AwakenIdx) != item.AwakenIdx) HeroController::Instance().AddViewAwakenInfoCount();
    main_->m_TxtName->SetText(item.Name);
    main_->m_TxtAwakenDesc->SetText(item.AffixDesc);

    // The values are the pages of m_CtrlState. Activated is tested first, so it wins for a stage
    // that is also unlocked.
    enum { Locked, Unlocked, Activated };
    const HeroController& heroes = HeroController::Instance();
    const int state = heroes.IsActivatedAwakenID(heroID_, selected_) ? Activated
                      : heroes.IsUnlockAwakenID(heroID_, selected_)  ? Unlocked
                                                                     : Locked;
    SelectPage(main_->m_CtrlState, state);
    // Indices start at 0, so with two stages awakened index 2 is the next one and passes, while
    // index 3 still waits for it.
    if (state == Locked) ShowLocks(*item.AwakenDef, selected_ <= std::ssize(hero->AwakenedList));
    ShowCosts(*item.AwakenDef);
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

// Shows at most two unmet conditions. Page 0 says that an earlier stage comes first.
void AwakenMainView::ShowLocks(const config::HeroAwakenDefine& stage, bool isNext) {
    const Maybe<ui::TextField> lines[] = {main_->m_TxtLockDesc1, main_->m_TxtLockDesc2};
    size_t unmet = 0;
    // The text is taken at the same index as the condition, so both config lists must run in
    // parallel. The loop stops once both lines are used.
    for (int32_t i = 0; i < stage.UnlockCondition.Count() && unmet < std::size(lines); i++)
        if (!UnlockManager::IsUnlocked(stage.UnlockCondition[i]))
            lines[unmet++]->SetText(LocalizedStr(stage.UnlockDesc.Get(i)));
    // The page equals the number of lines to show: one unmet condition selects page 1, two select
    // page 2.
    SelectPage(main_->m_CtrlLockType, isNext ? unmet : 0);
}

// A price in a currency stands on the button, materials in cells above it.
void AwakenMainView::ShowCosts(const config::HeroAwakenDefine& stage) {
    StuffData::Stuffs materials;
    ui::HeroAwaken::UI_BtnAwaken& button = *main_->m_BtnAwaken;
    // Reset first, so a stage without a currency price doesn't keep the button's price from the
    // stage shown before. The button holds one currency; of several, the last one stays.
    SelectPage(button.m_CtrlCostType, 0);
    for (const Ref<StuffData>& cost : CostsOf(stage)) {
        if (cost->Type == config::GoodsType::Fodder) materials.push_back(cost);
        if (cost->Type != config::GoodsType::Token) continue;
        button.m_LoaderIcon->SetUrl(cost->Icon(IconType::MiniIcon));
        UiToolkitExtension::RefreshValue(button.m_TxtNum, "num", cost->Num);
        SelectPage(button.m_CtrlCostType, 1);
    }
    main_->m_ListFodderCost->RemoveChildrenToPool();
    for (const Ref<StuffData>& material : materials)
        if (ui::Element* cell = main_->m_ListFodderCost->AddItemFromPool(GeneralStuffShow::GetComponentURL(*material)))
            GeneralStuffShow::RefreshAsGeneral(
                cell, material.Get(),
                {.defaultClick = true, .showOwn = true, .showEnoughState = true, .changeableType = true});
}

// --- awakening

void AwakenMainView::OnAwakenClicked() {
    const Ref<HeroData> hero = Hero();
    if (!hero || selected_ < 0) return;
    // Not null here: selected_ gets an index only in OnAwakenItemClicked, after that has checked
    // the item's AwakenDef.
    const auto stage = awakenItems_[static_cast<size_t>(selected_)]->AwakenDef;
    // The request names only the hero, not the stage; the answer tells which stage was awakened.
    if (HeroController::Instance().CanAwaken(*hero, selected_))
        return HeroController::Instance().RequestAwakenHero(heroID_);
    // From here on the tap only explains a refusal, with one message at most: first an inactive
    // hero, then the first cost that falls short. Other reasons, such as a locked stage, give no
    // message.
    if (!hero->IsActivated()) return MessageBoxView::ShowTips(MessageType::HeroInactivatedWarning);
    for (const Ref<StuffData>& cost : CostsOf(*stage))
        if (!SettlementController::Instance().IsEnough(*cost))
            return MessageBoxView::ShowTips(MessageType::AwakenCostNotEnough, cost->Name());
}

void AwakenMainView::OnAwakened(int32_t stage) {
    const HeroData* hero = Hero();
    // A negative stage turns into a huge unsigned number, so the single upper bound check rejects
    // it too.
    const auto index = static_cast<size_t>(stage);
    if (!hero || index >= awakenItems_.size()) return;
    // Redraws the state page and the costs below the stages, now that the stage counts as
    // activated.
    OnAwakenItemClicked(*awakenItems_[index]);
    // The next stage may have become available, so its item is refreshed and the line to it is
    // lit. The last stage has neither: with 5 stages, index 4 skips this.
    if (stage + 1 < std::min(hero->HeroCfg()->AwakenID.Count(), static_cast<int32_t>(awakenItems_.size()))) {
        awakenItems_[index + 1]->Refresh(*hero, stage + 1);
        SelectPage(lines_[index]->m_CtrlActivated, 1);
    }
    awakenItems_[index]->m_ActivateAni->Play();
    // The awakened item itself isn't refreshed above; this call sets its flag and pages along with
    // the effects.
    awakenItems_[index]->PlayActivatedSuccessEffect();
}

} // namespace client
