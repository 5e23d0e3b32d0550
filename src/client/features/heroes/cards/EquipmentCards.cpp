#include "client/features/heroes/cards/EquipmentCards.h"

#include "battle/config/ConfigData.h"
#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/equipment/EquipmentEvents.h"
#include "client/features/heroes/equipment/FixedEquipData.h"
#include "client/features/heroes/equipment/views/EquipmentBagView.h"
#include "client/features/heroes/equipment/views/EquipmentStrengthenView.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroUnlockers.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/Global.h"
#include "config/records/EquipStaticBaseDefine.h"
#include "config/records/EquipSuitDefine.h"
#include "config/records/GlobalDefine.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <span>

namespace client {

bool FillSuitAffixes(ui::List* list, int32_t suitID, int32_t pieces) {
    using Row = ui::General::UI_EquipmentSuitAffixItem;
    list->RemoveChildrenToPool();
    const auto suit = battle::ConfigData().GetEquipSuitByID(suitID);
    const size_t steps = suit ? std::min(suit->SuitActivationNum.size(), suit->AffixesID.size()) : 0;
    for (size_t i = 0; i < steps; i++) {
        const int32_t needed = suit->SuitActivationNum[i];
        list->AddItemFromPool(Row::URL)->As<Row>()->Refresh(pieces >= needed, needed, AffixText(suit->AffixesID[i]));
    }
    return steps > 0;
}

} // namespace client

namespace platform::ui::General {

using client::EquipData;
using client::EquipmentBagController;
using client::EquipmentController;
using client::SelectPage;
using client::UiToolkitExtension::RefreshValue;
using client::UiToolkitExtension::RefreshValues;

COMPONENT(UI_EquipmentPropertyItem)
COMPONENT(UI_EquipmentSuitAffixItem)
COMPONENT(UI_EquipmentPreviewPopup)
COMPONENT(UI_EquipmentPopupItem)

namespace {

enum WearButton : int32_t { TakeOff = 1, PutOn, Replace };

std::string SuitName(int32_t suitID) {
    const auto suit = battle::ConfigData().GetEquipSuitByID(suitID);
    return suit ? framework::LocalizedStr(suit->SuitNameID) : "";
}

template <class Card>
void ShowEquipment(Card& card, const client::StuffData& piece, config::EquipType part,
                   std::span<const client::EquipValueAttribute> attributes, int32_t suitID) {
    card.m_TxtName->SetText(piece.Name());
    card.m_TxtPart->SetText(client::DisplayTextOf(part));
    const auto fill = [](UI_EquipmentPropertyItem& row, const client::EquipValueAttribute& value, bool isMain) {
        row.Refresh(isMain, value.Type, value.DisplayValue(), value.StrengthenCount);
    };
    card.m_MainProperty->SetVisible(!attributes.empty());
    if (!attributes.empty()) fill(*card.m_MainProperty, attributes[0], true);
    card.m_ListProperty->SetVisible(attributes.size() > 1);
    client::FillList<UI_EquipmentPropertyItem>(
        card.m_ListProperty, attributes.subspan(attributes.empty() ? 0 : 1),
        [&](UI_EquipmentPropertyItem& row, const client::EquipValueAttribute& value) { fill(row, value, false); },
        {.url = UI_EquipmentPropertyItem::URL});
    RefreshValue(card.m_TxtSuitName, "Name", SuitName(suitID));
    SelectPage(card.m_CtrlSuitState, 0);
    SelectPage(card.m_CtrlHasSuitEffect, client::FillSuitAffixes(card.m_ListSuiAffix, suitID, 0));
}

template <class Card>
void ShowEquipment(Card& card, EquipData& piece) {
    card.m_BtnStuff->Refresh(&piece, client::CultivateType::BaseComInfo, false);
    SelectPage(card.m_CtrlOwn, !EquipmentBagController::Instance().ContainsEquip(piece));
    ShowEquipment(card, piece, piece.PartType, piece.ValueAttributeList, piece.SuitID);
}

template <class Card>
void ShowEquipment(Card& card, client::FixedEquipData& piece) {
    card.m_BtnStuff->RefreshByFixedEquipment(&piece);
    SelectPage(card.m_CtrlOwn, 1);
    ShowEquipment(card, piece, piece.FixedEquipDefine()->EquipType, piece.FixedAttributes(), piece.SuitDefine()->ID);
}

void CloseEquipmentBag() {
    EquipmentBagController::Instance().SendCmd(framework::UICMD::CloseEquipmentBagView);
}

} // namespace

void UI_EquipmentPropertyItem::Refresh(bool isBaseAttr, config::Attribute attribute, std::string displayValue,
                                       int32_t strengthenCount) {
    SelectPage(m_CtrlPropertyType, !isBaseAttr);
    m_TxtName->SetText(client::DisplayTextOf(attribute));
    RefreshValue(m_TxtNum, "num", std::move(displayValue));
    const auto marks = m_ComStrengthenedMarker->m_CtrlState;
    SelectPage(marks, std::clamp(strengthenCount, 0, marks->PageCount() - 1));
    client::UiToolkitExtension::Set(m_ComStrengthenedMarker->m_TxtLevel, strengthenCount);
}

void UI_EquipmentSuitAffixItem::Refresh(bool isBright, int32_t pieceCount, std::string affixText) {
    SelectPage(m_CtrlSuitState, isBright);
    RefreshValues(m_TxtSuit, {{"Num", pieceCount}, {"Affix", std::move(affixText)}});
}

void UI_EquipmentPreviewPopup::Refresh(EquipData& piece) {
    ShowEquipment(*this, piece);
}

void UI_EquipmentPreviewPopup::Refresh(client::FixedEquipData& piece) {
    ShowEquipment(*this, piece);
}

void UI_EquipmentPopupItem::OnConstruct() {
    UI_EquipmentPopupItemBase::OnConstruct();
    m_TxtUId->SetVisible(false);
    m_BtnLock->SetChangeStateOnClick(false);
    m_BtnStrengthen->OnClick().Set(Bind<&UI_EquipmentPopupItem::OnClickStrengthenCallback>(this));
}

void UI_EquipmentPopupItem::Refresh(EquipData& piece, bool isInEquipment, bool shaking) {
    const auto hero = client::HeroController::Instance().CurSelectedHeroData();
    const EquipmentBagController& bag = EquipmentBagController::Instance();
    piece_ = &piece;
    isInEquipment_ = isInEquipment && hero;
    if (isInEquipment_) heroID_ = hero->ID;
    ShowEquipment(*this, piece);

    m_BtnLock->SetSelected(piece.IsLocked);
    m_BtnLock->OnClick().Clear();
    if (bag.ContainsEquip(piece)) m_BtnLock->OnClick().Set(Bind<&UI_EquipmentPopupItem::OnLockChangeClick>(this));
    if (shaking) m_BtnLock->m_Warning->Play();

    SelectPage(m_CtrlPopupScene, !isInEquipment_);
    SelectPage(m_CtrlShowWear, !(isInEquipment_ && bag.EquipIsWear(piece, heroID_)));
    const auto unlocker = client::UnlockManager::Instance().GetUnlocker<client::HeroViewUnlocker>();
    SelectPage(m_CtrlStrengthenUnlock, !unlocker || unlocker->EquipStrUnlockState);
    if (!isInEquipment_) return;
    RefreshForSuit();
    RefreshForBtnMuMultiple();
}

void UI_EquipmentPopupItem::Refresh(client::FixedEquipData& piece) {
    ShowEquipment(*this, piece);
    SelectPage(m_CtrlPopupScene, 1);
    SelectPage(m_CtrlShowWear, 1);
    m_BtnLock->OnClick().Clear();
    m_BtnLock->SetSelected(piece.Quality() >= config::Global::Define()->DefaultLockWeaponQuality);
}

// Counts the pieces that the hero would wear with this one on.
void UI_EquipmentPopupItem::RefreshForSuit() {
    const auto suit = battle::ConfigData().GetEquipSuitByID(piece_->SuitID);
    if (!suit || suit->SuitActivationNum.empty()) return;
    const auto others = std::ranges::count_if(EquipmentController::Instance().GetWearAllEquip(heroID_), [&](auto worn) {
        return worn->SuitID == piece_->SuitID && worn->PartType != piece_->PartType;
    });
    const int32_t most = suit->SuitActivationNum[suit->SuitActivationNum.size() - 1];
    const int32_t pieces = std::min(static_cast<int32_t>(others) + 1, most);
    SelectPage(m_CtrlSuitState, pieces >= suit->SuitActivationNum[0]);
    RefreshValues(m_TxtSuitNameAndNum, {{"Name", SuitName(suit->ID)}, {"Cur", pieces}, {"Max", most}});
    client::FillSuitAffixes(m_ListSuiAffix, suit->ID, pieces);
}

void UI_EquipmentPopupItem::RefreshForBtnMuMultiple() {
    const EquipmentBagController& bag = EquipmentBagController::Instance();
    const std::optional<int32_t> wearer = bag.GetWearerID(*piece_);
    const auto offer = [this](WearButton caption, Action onTap) {
        SelectPage(m_BtnMultiple->m_CtrlBtnType, caption);
        m_BtnMultiple->OnClick().Set(std::move(onTap));
    };
    if (wearer == heroID_ && EquipmentBagController::EquipmentBagViewShowing())
        return offer(TakeOff, Bind<&UI_EquipmentPopupItem::OnClickDetachCallback>(this));
    if (wearer == heroID_) return offer(Replace, Bind<&UI_EquipmentPopupItem::OpenBag>(this));
    offer(bag.EquipIsWearByType(piece_->PartType, heroID_) ? Replace : PutOn, Bind(this, [this, wearer] {
              if (wearer) return TakeFrom(*wearer);
              EquipmentController::Instance().RequestAttachEquipNoReplaceCall(piece_, heroID_, CloseEquipmentBag);
          }));
}

// After a question. A piece that the hero has in that slot goes to the other hero.
void UI_EquipmentPopupItem::TakeFrom(int32_t wearerID) {
    const auto take = [piece = piece_, heroID = heroID_, wearerID] {
        EquipmentController& equipment = EquipmentController::Instance();
        if (const auto own = equipment.GetWearEquip(heroID, piece->PartType))
            equipment.RequestReplaceEachEquipCall(own, heroID, piece, wearerID, CloseEquipmentBag);
        else
            equipment.RequestAttachEquipHasReplaceCall(piece, heroID, wearerID, CloseEquipmentBag);
    };
    client::MessageBoxView::Show(config::MessageType::AttachEquipmentWarning, take, {}, piece_->Name(),
                                 client::HeroController::Instance().GetHeroData(wearerID)->Name());
}

void UI_EquipmentPopupItem::OnClickDetachCallback() {
    EquipmentController::Instance().RequestDetachEquip(piece_, heroID_, false, [] {
        const auto bag = client::EquipmentBagView::Showing();
        if (bag && bag->EquipmentCompareShowing())
            EquipmentBagController::Instance().SendCmd(framework::UICMD::RefreshEquipmentPopupInEquipmentBag,
                                                       Ref<EquipData>(bag->EquipmentPopupCompareEquip()), true);
    });
}

void UI_EquipmentPopupItem::OpenBag() {
    client::EquipmentBagView::Show(heroID_, piece_->PartType);
    Refresh(*piece_, isInEquipment_, false);
}

void UI_EquipmentPopupItem::OnLockChangeClick() {
    EquipmentController::Instance().RequestLockEquip(*piece_, !piece_->IsLocked,
                                                     Bind(this, [this] { m_BtnLock->SetSelected(piece_->IsLocked); }));
}

void UI_EquipmentPopupItem::OnClickStrengthenCallback() {
    client::EquipmentStrengthenView::Show(*piece_);
    EquipmentBagController::Instance().TrackLeaveEquipBag();
}

} // namespace platform::ui::General
