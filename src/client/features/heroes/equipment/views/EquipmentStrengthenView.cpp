#include "client/features/heroes/equipment/views/EquipmentStrengthenView.h"

#include "base/EngineLog.h"
#include "client/features/heroes/ascension/AscendWrapper.h"
#include "client/features/heroes/cards/EquipmentCards.h"
#include "client/features/heroes/equipment/EquipStrengthenRules.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentEvents.h"
#include "client/features/heroes/equipment/views/AttributeItem.h"
#include "client/features/heroes/equipment/views/EquipStrengthenSlots.h"
#include "client/features/heroes/equipment/views/EquipmentStrengthenSuccessPopup.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/ShowSteps.h"
#include "client/ui/common/SwitchManager.h"
#include "config/DataTableManager.h"
#include "config/enums/StrengthenEquipTips.h"
#include "config/records/EquipLvDataDefine.h"
#include "config/records/EquipStrengthenDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Waits.h"
#include "platform/ui/Root.h"

#include <algorithm>

namespace client {

VIEW(EquipmentStrengthenView, UICMD::RefreshEquipStrengthenInfo, UICMD::OnEquipmentLock,
     UICMD::EquipStrengthenShowInfoPopup, UICMD::EquipStrengthenCloseAllPopup)

using config::MessageType;
using ui::Forge::AddState;
using ui::Forge::AttributeDisplayData;
using ui::Forge::UI_AttributeItem;
using UiToolkitExtension::RefreshValue;
using UiToolkitExtension::RefreshValues;

namespace {

EquipmentStrengthenController& Strengthening() {
    return EquipmentStrengthenController::Instance();
}

// What strengthening the piece to its cap opens.
size_t MostAdditionalAttributes(const EquipData& piece) {
    int32_t most = 0;
    const auto level = piece.EquipLvDataCfg();
    for (const config::EquipStrengthenDefine& row : config::DataTableManager::Instance().ConfigData()->EquipStrengthen)
        if (level && row.Lv <= level->StrengthenLvMax) most = std::max(most, row.AttrsNum);
    return static_cast<size_t>(most);
}

// 0 for a piece without a row.
int32_t NeededExp(const EquipData& piece) {
    const auto row = piece.EquipStrengthenCfg();
    return row ? row->LevelUpExp.Get(piece.Lv - 1) : 0;
}

} // namespace

void EquipmentStrengthenView::Show(EquipData& piece) {
    UIManager::Instance().Show<EquipmentStrengthenView>(Ref<EquipData>(&piece));
}

void EquipmentStrengthenView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Forge::UI_EquipStrengthenMain>();
    const auto slots = main_->m_StrengthenSlots;
    slots->Init(Bind<&EquipmentStrengthenView::OnClickBagItemCallback>(this));
    slots->m_BtnStrengthen->OnClick().Set(Bind<&EquipmentStrengthenView::RequestStrengthen>(this));
    slots->m_BtnClose->OnClick().Set(Bind<&EquipmentStrengthenView::CloseSelf>(this));
    slots->m_BtnQuickly->OnClick().Set(Bind<&EquipmentStrengthenView::QuickPut>(this));
    main_->m_EquipmentPopup->OnClick().Set([] {});
}

void EquipmentStrengthenView::OnShow() {
    equip_ = Param<Ref<EquipData>>(0);
    Strengthening().Clear();
    if (!equip_) return EngineLog::Error("装备强化入口传入的装备为空！");
    Strengthening().CurrentStrengthenEquip = equip_;
    quickRule_ = equip_->Quality();
    lastPreviewExp_ = 0;
    main_->m_TxtEquipName->SetText(equip_->Name());
    CloseAllGoodsPopup();

    const auto rule = main_->m_StrengthenSlots->m_BtnQuicklyRule;
    rule->m_CtrlRule->SetSelectedIndex(std::clamp(static_cast<int>(quickRule_), 0, rule->m_CtrlRule->PageCount() - 1));
    Shown().Add(SwitchManager::Instance().Add(rule, [this, rule](bool isOn) {
        SelectPage(rule->m_CtrlShow, isOn);
        if (isOn) return;
        quickRule_ = static_cast<config::Quality>(rule->m_CtrlRule->SelectedIndex());
        RefreshButton();
    }));
    Refresh();
    TopBar()->InitAsToken({config::Token::Gold});
    TopBar()->RefreshView();
    main_->m_StrengthenSlots->ScrollToTop();

    const auto onTap = Bind<&EquipmentStrengthenView::CloseGoodsPopup>(this);
    ui::Root::Inst().OnClick().Add(onTap);
    Shown().Add(Subscription([onTap] { ui::Root::Inst().OnClick().Remove(onTap); }));
    Strengthening().TrackEnterEquipStrengthenUI();
}

void EquipmentStrengthenView::OnHide() {
    Strengthening().Clear();
    SelectPage(main_->m_CtrlMask, 0);
    CloseAllGoodsPopup();
    Strengthening().SendCmd(UICMD::RefreshHeroInfo);
}

void EquipmentStrengthenView::OnResume() {
    if (equip_) Refresh();
}

void EquipmentStrengthenView::TriggerGuideOnResume() {
    if (equip_ && !equip_->IsMaxStrengthen()) FGUIBase::TriggerGuideOnResume();
}

bool EquipmentStrengthenView::OnEscapeButtonDown() {
    CloseSelf();
    return false;
}

void EquipmentStrengthenView::CloseSelf() {
    if (main_->m_CtrlMask->SelectedIndex() == 0) FGUIBase::CloseSelf();
}

void EquipmentStrengthenView::OnCmd(const ViewCmd& cmd) {
    if (!equip_) return;
    if (cmd.Cmd == UICMD::RefreshEquipStrengthenInfo) Refresh();
    if (cmd.Cmd == UICMD::EquipStrengthenCloseAllPopup) CloseAllGoodsPopup();
    if (cmd.Cmd == UICMD::EquipStrengthenShowInfoPopup) ShowInfoPopup(*cmd.Arg(UICMD::EquipStrengthenShowInfoPopup));
    if (cmd.Cmd == UICMD::OnEquipmentLock) OnEquipmentLockCallback(*cmd.Arg(UICMD::OnEquipmentLock));
}

void EquipmentStrengthenView::OnModelChangedEvent(const ModelEventArgs& args) {
    if (args.EventID != ModelEvent::OnBagChanged || !equip_) return;
    const auto card = main_->m_EquipmentPopup->As<ui::General::UI_EquipmentPopupItem>();
    if (main_->m_CtrlEquipmentPopup->SelectedIndex() == 1 && card->Equip())
        if (const auto owned = EquipmentBagController::Instance().GetOwnEquipByUid(card->Equip()->UniqueID))
            card->Refresh(*owned, false, owned->IsLocked);
    RefreshStrengthenBag();
}

// --- showing

void EquipmentStrengthenView::Refresh() {
    RefreshLevel();
    RefreshEquipIcon();
    RefreshStrengthenBag();
    RefreshAttributeList();
    RefreshButton();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

void EquipmentStrengthenView::RefreshLevel() {
    const auto bar = main_->m_ProgressBarExp;
    const bool isMax = equip_->IsMaxStrengthen();
    SelectPage(main_->m_CtrlMax, isMax);
    RefreshValue(main_->m_TxtCurLv, "Lv", equip_->StrengthenLv);
    bar->m_TxtExp->SetVisible(!isMax);
    addLv_ = isMax ? 0 : Strengthening().GetEquipStrengthenCurLevel() - equip_->StrengthenLv;
    SelectPage(main_->m_CtrlLvChange, addLv_ > 0);
    if (isMax) {
        for (const auto& part : {bar->m_CurExp, bar->m_NextExp}) {
            part->SetMax(1);
            part->SetValue(1);
        }
        return;
    }
    const int32_t needed = NeededExp(*equip_);
    const auto exp = static_cast<double>(equip_->StrengthenExp) + Strengthening().GetStrengthenMatsTotalExp();
    const int32_t reached = equip_->StrengthenLv + addLv_;
    const auto level = equip_->EquipLvDataCfg();
    RefreshValue(main_->m_TxtAfterLv, "Lv", reached);
    main_->m_TxtAfterLvMax->SetVisible(addLv_ > 0 && level && reached >= level->StrengthenLvMax);
    RefreshValues(bar->m_TxtExp, {{"CurExp", static_cast<int64_t>(exp)}, {"MaxExp", needed}});

    for (const auto& part : {bar->m_CurExp, bar->m_NextExp}) part->SetMax(needed);
    bar->m_CurExp->SetValue(equip_->StrengthenExp);
    bar->m_NextExp->SetValue(lastPreviewExp_);
    lastPreviewExp_ = std::min<double>(needed, exp);
    bar->m_NextExp->TweenValue(lastPreviewExp_, ARPGBasicConfig::Instance().IntoHeroUpgradeProgressBarDuration);
}

void EquipmentStrengthenView::RefreshEquipIcon() {
    const auto icon = main_->m_LoaderIcon->Content<ui::Forge::UI_Catalogue>();
    icon->SetTouchable(false);
    SelectPage(icon->m_ctrlQuality, std::clamp(equip_->RarityColor(), 0, icon->m_ctrlQuality->PageCount() - 1));
    SelectPage(icon->m_ctrlLv, equip_->Quality());
    icon->m_LoaderIcon->SetUrl(equip_->Icon(IconType::MediumIcon));
}

void EquipmentStrengthenView::RefreshStrengthenBag() {
    Strengthening().UpdateStrengthenBag();
    main_->m_StrengthenSlots->RefreshAsEquipmentStrengthen(*equip_);
}

void EquipmentStrengthenView::RefreshAttributeList() {
    const std::vector<EquipValueAttribute>& attributes = equip_->ValueAttributeList;
    main_->m_BaseAttr->SetVisible(!attributes.empty());
    if (!attributes.empty()) {
        AttributeDisplayData basic = AttributeDisplayData::Of(attributes[0]);
        basic.IsBasic = true;
        if (addLv_ > 0) {
            basic.State = AddState::All;
            basic.AddValue = EquipStrengthenRules::BasicAttributeAtLevel(*equip_, equip_->StrengthenLv + addLv_);
        }
        main_->m_BaseAttr->RefreshBasicAttr(basic);
    }
    std::vector<AttributeDisplayData> rows;
    for (size_t i = 1; i < attributes.size(); i++) rows.push_back(AttributeDisplayData::Of(attributes[i]));
    const size_t firstNew =
        rows.size() -
        std::min(rows.size(), Strengthening().HasNewAttr ? static_cast<size_t>(Strengthening().NewAttrCount) : 0);
    const size_t real = rows.size();
    rows.resize(std::max(rows.size(), MostAdditionalAttributes(*equip_)), {.State = AddState::Lock});
    FillList<UI_AttributeItem>(main_->m_ListAddAttr, rows, [&](UI_AttributeItem& row, const auto& data, int index) {
        const auto at = static_cast<size_t>(index);
        row.RefreshAdditionAttr(data, at >= firstNew && at < real);
    });
    Strengthening().HasNewAttr = false;
    RefreshStrengthenTips();
}

// How many additional attributes the preview raises and gains.
void EquipmentStrengthenView::RefreshStrengthenTips() {
    int32_t count = std::max(0, static_cast<int32_t>(equip_->ValueAttributeList.size()) - 1);
    int32_t raised = 0;
    int32_t gained = 0;
    for (int32_t level = equip_->StrengthenLv + 1; level <= equip_->StrengthenLv + addLv_; level++) {
        const auto row = config::DataTableManager::Instance().ConfigData()->GetEquipStrengthenByLv(level);
        if (!row || row->AttrsNum == 0) continue;
        if (count >= row->AttrsNum) {
            raised++;
        } else {
            gained++;
            count++;
        }
    }
    SelectPage(main_->m_CtrlStrengthenTips, (raised > 0 ? 1 : 0) + (gained > 0 ? 2 : 0));
    RefreshValue(main_->m_TxtStrengthenAttr, "Num", raised);
    RefreshValue(main_->m_TxtAdditionAttr, "Num", gained);
    RefreshValues(main_->m_TxttrengthenAdditionAttr, {{"Num", raised}, {"Num1", gained}});
}

void EquipmentStrengthenView::RefreshButton() {
    const int32_t fightHeroID = HeroController::Instance().FightHeroID();
    const bool isOffered = EquipmentBagController::Instance().GetWearerID(*equip_) == fightHeroID &&
                           EquipStrengthenRules::CanReachNextLevel(*equip_, quickRule_);
    const bool isEnough =
        Strengthening().GetStrengthenMatsTotalExp() >= static_cast<float>(NeededExp(*equip_) - equip_->StrengthenExp);
    SelectPage(main_->m_StrengthenSlots->m_BtnQuickly->m_CtrlRedPoint, isOffered && !isEnough);
    SelectPage(main_->m_StrengthenSlots->m_BtnStrengthen->m_CtrlRedPoint, isOffered && isEnough);
}

// --- materials

void EquipmentStrengthenView::OnClickBagItemCallback(StuffData* item, int32_t count) {
    EquipmentStrengthenController& strengthening = Strengthening();
    const auto* piece = dynamic_cast<const EquipData*>(item);
    const int32_t selected = strengthening.SelectedMaterialNum(*item);
    if (piece ? selected > 0 : selected >= ItemUtility::GetOwnNum(*item)) return;
    if (strengthening.StrengthenExpIsOverflow()) return MessageBoxView::ShowTips(MessageType::StrengthenEquipIsMaxExp);
    if (strengthening.IsLongPressState) {
        if (piece) return;
        for (int32_t i = 0; i < (selected == 0 ? 1 : count); i++)
            if (!strengthening.AddMaterial(*item, 1) || strengthening.StrengthenExpIsOverflow()) return;
        return;
    }
    if (piece && piece->IsLocked)
        MessageBoxView::ShowTips(MessageType::UpgradeEquipmentLocked);
    else
        strengthening.AddMaterial(*item, count);
    ShowInfoPopup(*item);
}

void EquipmentStrengthenView::QuickPut() {
    if (Strengthening().StrengthenExpIsOverflow())
        return MessageBoxView::ShowTips(MessageType::StrengthenEquipIsMaxExp);
    Strengthening().QuickPut(quickRule_);
    Refresh();
}

// --- pop-ups over the bag

void EquipmentStrengthenView::ShowInfoPopup(StuffData& item) {
    auto* piece = dynamic_cast<EquipData*>(&item);
    SelectPage(main_->m_CtrlEquipmentPopup, piece != nullptr);
    SelectPage(main_->m_CtrlGoodsMessagePopup, piece == nullptr);
    if (piece)
        main_->m_EquipmentPopup->As<ui::General::UI_EquipmentPopupItem>()->Refresh(*piece, false, piece->IsLocked);
    else
        main_->m_ComGoodsPopup->Refresh(item);
}

void EquipmentStrengthenView::CloseAllGoodsPopup() {
    SelectPage(main_->m_CtrlEquipmentPopup, 0);
    SelectPage(main_->m_CtrlGoodsMessagePopup, 0);
}

// A tap on a filled slot shows its item, and one on a pop-up keeps it.
void EquipmentStrengthenView::CloseGoodsPopup(ui::EventContext& context) {
    if (std::exchange(Strengthening().ClickDeleteButton, false)) return;
    for (const Ref<ui::Element>& element : context.Path()) {
        const auto* slot = dynamic_cast<const ui::General::UI_CultivateCom*>(element.Get());
        if (slot && slot->Stuff() && slot->IsInside(main_)) return ShowInfoPopup(*slot->Stuff());
        if (element == main_->m_EquipmentPopup.Get() || element == main_->m_ComGoodsPopup.Get()) return;
    }
    CloseAllGoodsPopup();
}

void EquipmentStrengthenView::OnEquipmentLockCallback(const EquipData& piece) {
    if (piece.IsLocked) Strengthening().RemoveMaterial(piece, 1);
    Refresh();
}

// --- strengthening

void EquipmentStrengthenView::RequestStrengthen() {
    const EquipmentStrengthenController& strengthening = Strengthening();
    const bool isMax = equip_->IsMaxStrengthen();
    if (!isMax && equip_->StrengthenExp >= NeededExp(*equip_)) return ReallyRequestStrengthen();
    if (isMax) return MessageBoxView::ShowTips(MessageType::StrengthenMax);
    if (strengthening.StrengthenMats.empty()) return MessageBoxView::ShowTips(MessageType::StrengthenEquipPutStuff);
    if (!TokenController::Instance().IsTokenEnough(config::Token::Gold, strengthening.GetStrengthenCostGold()))
        return MessageBoxView::ShowTips(MessageType::StrengthenEquipGoldNotEnough, DisplayTextOf(config::Token::Gold));

    bool hasGood = false;
    bool hasStrengthened = false;
    StuffData::Stuffs precious;
    for (const auto& [key, material] : strengthening.StrengthenMats)
        if (const auto* piece = dynamic_cast<const EquipData*>(material.Get())) {
            const bool isGood = EquipmentStrengthenController::IsOfHighLevel(*piece);
            const bool isStrengthened = piece->StrengthenLv > 0;
            hasGood |= isGood;
            hasStrengthened |= isStrengthened;
            if (isGood || isStrengthened) precious.push_back(material);
        }
    float excess = 0;
    strengthening.StrengthenExpIsOverflow(&excess); // also true if the materials fill the piece exactly
    const auto lost = static_cast<int64_t>(excess);
    const bool isOverflow = lost > 0;
    const std::string good = DisplayTextOf(config::StrengthenEquipTips::HighQuality);
    const std::string strengthened = DisplayTextOf(config::StrengthenEquipTips::Strengthened);
    const std::string& which = hasGood ? good : strengthened;
    const std::string names = NamesOf(precious);
    const auto ask = [this](MessageType question, const auto&... values) {
        MessageBoxView::Show(question, Bind<&EquipmentStrengthenView::ReallyRequestStrengthen>(this), {}, values...);
    };
    if (hasGood && hasStrengthened && isOverflow)
        ask(MessageType::StrengthenEquipFoddersContainsHightQualityOrStrengthenLevel3, good, strengthened, lost, names);
    else if (hasGood && hasStrengthened)
        ask(MessageType::StrengthenEquipFoddersContainsHightQualityOrStrengthenLevel2, good, strengthened, names);
    else if ((hasGood || hasStrengthened) && isOverflow)
        ask(MessageType::StrengthenEquipFoddersContainsHightQualityOrStrengthenLevelAndOverflowExp2, which, lost,
            names);
    else if (hasGood || hasStrengthened)
        ask(MessageType::StrengthenEquipFoddersContainsHightQualityOrStrengthenLevel1, which, names);
    else if (isOverflow)
        ask(MessageType::StrengthenEquipExpOverflow, lost);
    else
        ReallyRequestStrengthen();
}

void EquipmentStrengthenView::ReallyRequestStrengthen() {
    Strengthening().RequestStrengthen(*equip_, Bind<&EquipmentStrengthenView::ReceiveStrengthen>(this));
}

void EquipmentStrengthenView::ReceiveStrengthen(EquipData& after) {
    if (!IsActive()) return;
    Shown().Run(PlayEquipStrengthenAnim(std::exchange(equip_, &after), &after));
    addLv_ = 0;
    RefreshStrengthenBag();
    EventDispatcher::TriggerEvent(EventDef::OnHeroEquipChanged);
}

Task<> EquipmentStrengthenView::PlayEquipStrengthenAnim(Ref<EquipData> before, Ref<EquipData> after) {
    const Subscription mask = ShowSteps::MaskWhile(main_->m_CtrlMask);
    const float seconds = ARPGBasicConfig::Instance().IntoHeroUpgradeProgressBarDuration;
    const auto bar = main_->m_ProgressBarExp->m_CurExp;
    const bool hasRisen = after->StrengthenLv > before->StrengthenLv;
    bar->TweenValue(hasRisen ? bar->Max() : after->StrengthenExp, seconds);
    if (!hasRisen) MessageBoxView::ShowTips(MessageType::StrengthenSuccess);
    co_await Seconds(seconds);
    lastPreviewExp_ = after->StrengthenExp;
    Refresh();
    if (hasRisen) EquipmentStrengthenSuccessPopup::Show(*before, *after); // new attributes are marked once it is closed
}

} // namespace client
