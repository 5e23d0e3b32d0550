/*
 * Draws one item slot. Except for fixed equipment, the entry points store the item with Keep,
 * choose the cell of its kind through m_CtrlType and m_LoaderType, and then set marks and click
 * handlers. Handlers read stuff_ at the moment of the tap, and the cell helpers read it while
 * drawing, so Keep has to come before them. A slot can be refreshed for a different item, which is
 * why several entry points begin with Reset. The strengthening bag reuses the same fields and cell
 * helpers and adds hold gestures.
 */
#include "client/features/heroes/cards/CultivateCom.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/cards/GearCells.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/equipment/FixedEquipData.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStoneBase.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/ItemCells.h"
#include "client/features/items/cells/StuffLooks.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/ui/common/AcceleratingHold.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/EquipSuitDefine.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::General {

using client::SelectPage;
using client::StuffData;
using client::StuffLooks;

COMPONENT(UI_BtnCultivateInfo)
COMPONENT(UI_CultivateCom)

namespace {

// The selected hero has a free slot for the piece and already wears some of its suit.
bool IsRecommended(const client::EquipData& piece) {
    const auto hero = client::HeroController::Instance().CurSelectedHeroData();
    const auto& equipment = client::EquipmentController::Instance();
    // An occupied part ends the search: a piece is recommended to fill a gap, not to replace what
    // is worn.
    if (!hero || equipment.GetWearEquip(hero->ID, piece.PartType)) return false;
    const auto suit = battle::ConfigData().GetEquipSuitByID(piece.SuitID);
    // A suit that is not configured or has no affixes gives no reason to collect its pieces.
    if (!suit || suit->AffixesID.empty()) return false;
    // One worn piece of the same suit is enough, and only the region of that suit is searched.
    return std::ranges::any_of(equipment.GetEquipsByRegion(hero->ID, suit->SuitRegion),
                               [&](const auto& worn) { return worn->SuitID == piece.SuitID; });
}

void ExpectFodder(const StuffData& stuff) {
    if (stuff.Type != config::GoodsType::Fodder) GAME_ERROR("只支持材料");
}

} // namespace

void UI_BtnCultivateInfo::RefreshByStuff(const StuffData& stuff) {
    const auto* weapon = dynamic_cast<const client::WeaponData*>(&stuff);
    const auto* stone = dynamic_cast<const client::SkillStoneBase*>(&stuff);
    // Page 0 shows a level and page 1 a count, and the text written below has to match. Both casts
    // fail for ordinary materials, which therefore show a number such as "x12".
    SelectPage(m_CtrlState, !weapon && !stone);
    if (weapon || stone)
        client::UiToolkitExtension::RefreshValue(m_TxtLevel, "lv", weapon ? weapon->StrengthenLevel : stone->EnhanceLv);
    else
        m_TxtNum->SetText("x" + std::to_string(stuff.Num));
}

// Defined here, where AcceleratingHold is a complete type; the header only declares it forward.
UI_CultivateCom::UI_CultivateCom() = default;
UI_CultivateCom::~UI_CultivateCom() = default;

// The holds are built on the slot's own buttons, so they are released before the base disposes of
// the component.
void UI_CultivateCom::Dispose() {
    gesture_ = nullptr;
    deleteGesture_ = nullptr;
    UI_CultivateComBase::Dispose();
}

// Null both for an empty slot and for an item that is not equipment.
Maybe<client::EquipData> UI_CultivateCom::Equip() const {
    return dynamic_cast<client::EquipData*>(stuff_.Get());
}

// Clears the marks and two button handlers that an earlier item may have left. The stored item,
// the cell type, the empty page and the handlers of the slot itself and of m_BtnClick are not
// touched.
void UI_CultivateCom::Reset() {
    for (const auto& mark : {m_CtrlNew, m_CtrlLock, m_CtrlHasHero, m_CtrlSelected, m_CtrlTake, m_CtrlMask, m_CtrlAdvice,
                             m_BtnInfo->m_CtrlOnlyInfo})
        SelectPage(mark, 0);
    m_LongPress->OnClick().Clear();
    m_BtnCancel->OnClick().Clear();
}

bool UI_CultivateCom::Keep(StuffData* stuff) {
    stuff_ = stuff;
    // Page 1 means that the slot holds an item and page 0 that it is empty, the reverse of what
    // the controller's name suggests.
    SelectPage(m_CtrlEmpty, stuff != nullptr);
    return stuff != nullptr;
}

// Reset comes first because the later steps set only the marks of their own kind of item. Of the
// cultivate types, EquipmentBag alone adds marks here.
void UI_CultivateCom::Refresh(StuffData* stuff, client::CultivateType type, bool defaultClick) {
    Reset();
    if (!Keep(stuff)) return;
    RefreshBase(defaultClick);
    if (type == client::CultivateType::EquipmentBag) RefreshEquipmentMarks();
}

void UI_CultivateCom::RefreshBase(bool defaultClick) {
    // A negative page stands for a kind without a cell. The method then stops before it touches
    // the loader or the click handler.
    const int32_t page = StuffLooks::Of(stuff_->Type).slotPage;
    if (page < 0) {
        GAME_LOG_T("养成组件", "{0}类型未定义！", stuff_->Type);
        return;
    }
    SelectPage(m_CtrlType, page);
    SelectPage(m_CtrlIsChoiceGiftPack, client::StuffDataUtility::IsChoiceGiftPack(stuff_));
    client::GeneralStuffShow::RefreshAsGeneral(m_LoaderType->Component(), stuff_,
                                               {.defaultClick = defaultClick, .changeableType = true});
    RefreshWeaponMarks();
    if (defaultClick) SetDefaultClick();
}

// The touch area covers the cell, so the slot opens the pop-up itself.
void UI_CultivateCom::SetDefaultClick() {
    if (!StuffLooks::Of(stuff_->Type).hasSlotPopup) {
        GAME_LOG_T("养成组件", "{0}类型未定义！", stuff_->Type);
        // Without this an unsupported item would keep the handler of the item shown before it.
        return OnClick().Clear();
    }
    // The handler captures the slot, not the item. After a later Keep the same handler opens the
    // new item, or does nothing if the slot has become empty.
    OnClick().Set(Bind(this, [this] {
        if (!stuff_ || !stuff_->IsConfigured()) return;
        if (const auto open = StuffLooks::Of(stuff_->Type).cellPopup) open(*stuff_);
    }));
}

void UI_CultivateCom::RefreshEquipmentMarks() {
    const auto piece = Equip();
    if (!piece) {
        GAME_LOG_T("养成组件", "装备背包只能是装备，不能是{0}", stuff_->Type);
        return;
    }
    // A piece that nobody wears is looked up as hero 0.
    const int32_t wearer = client::EquipmentBagController::Instance().GetWearerID(*piece).value_or(0);
    client::ShowWearer(m_CtrlHasHero, *m_LoaderHero, client::HeroController::Instance().TryGetHeroData(wearer));
    SelectPage(m_CtrlAdvice, IsRecommended(*piece));
    SelectPage(m_CtrlLock, piece->IsLocked);
    SelectPage(m_CtrlNew, piece->IsNew);
}

// Runs for every kind of item and leaves the marks alone unless the item is a Weapon.
void UI_CultivateCom::RefreshWeaponMarks() {
    const auto* weapon = dynamic_cast<const client::Weapon*>(stuff_.Get());
    if (!weapon) return;
    client::ShowWearer(m_CtrlHasHero, *m_LoaderHero, weapon->EquippedHero());
    SelectPage(m_CtrlLock, weapon->IsLocked);
}

// Needs a kept item. The page is selected first because the loader's content is then read as that
// page's cell: page 0 for fodder, 1 for equipment, 2 for a weapon.
UI_FodderCom& UI_CultivateCom::ShowAsFodder() {
    SelectPage(m_CtrlType, 0);
    UI_FodderCom& cell = *m_LoaderType->Content<UI_FodderCom>();
    cell.ShowItem(*stuff_);
    SelectPage(cell.m_CtrlEnough, 0);
    SelectPage(cell.m_CtrlTake, 0);
    return cell;
}

// Draws its argument rather than stuff_, so that RefreshByFixedEquipment can show a piece that the
// slot does not store.
UI_EquipmentCom& UI_CultivateCom::ShowAsEquipment(StuffData& piece) {
    SelectPage(m_CtrlType, 1);
    UI_EquipmentCom& cell = *m_LoaderType->Content<UI_EquipmentCom>();
    cell.RefreshAsGeneral(piece, false);
    return cell;
}

void UI_CultivateCom::RefreshAsWeapon(StuffData& stuff, bool defaultClick) {
    const auto* weapon = dynamic_cast<const client::Weapon*>(&stuff);
    // Weapon data that is not a Weapon object has no wearer to show, so it is refused before the
    // slot changes. Items of other types go on and are drawn as materials.
    if (!weapon && stuff.Type == config::GoodsType::Weapon) {
        GAME_ERROR("刷新ComCultivate的时候不是武器,有问题");
        return;
    }
    // Has to precede ShowAsFodder and SetDefaultClick, which both read stuff_.
    Keep(&stuff);
    SelectPage(m_CtrlTake, 0);
    SelectPage(m_CtrlDetailBtn, 0);
    if (weapon) {
        SelectPage(m_CtrlType, 2);
        client::ShowWearer(m_CtrlHasHero, *m_LoaderHero, weapon->EquippedHero());
        m_LoaderType->Content<UI_WeaponCom>()->RefreshAsGeneral(stuff, defaultClick);
    } else {
        for (const auto& mark : {m_CtrlLock, m_CtrlMask, m_CtrlHasHero}) SelectPage(mark, 0);
        ShowAsFodder().ShowCount(std::to_string(client::ItemUtility::GetOwnNum(stuff)));
    }
    if (defaultClick) SetDefaultClick();
}

void UI_CultivateCom::RefreshAsMorphMat(StuffData* cost, int32_t owned) {
    if (!Keep(cost)) return;
    ExpectFodder(*cost);
    UI_FodderCom& cell = ShowAsFodder();
    // The Num of the cost is the amount needed. With 3 owned of 5 needed, page 1 is selected and
    // both numbers are shown; with 7 owned, page 0 is selected and only the 7 appears.
    SelectPage(cell.m_CtrlEnough, owned < cost->Num);
    if (owned < cost->Num)
        cell.ShowPair(std::to_string(owned), std::to_string(cost->Num));
    else
        cell.ShowCount(std::to_string(owned));
    m_BtnClick->OnClick().Set(Bind(this, [this] { client::GeneralStuffShow::GeneralClickCallBack(stuff_); }));
}

void UI_CultivateCom::RefreshAsTransformMat(StuffData* stuff, int32_t useCount, int32_t takePage, bool showInfo) {
    Reset();
    if (!Keep(stuff)) return;
    ExpectFodder(*stuff);
    UI_FodderCom& cell = ShowAsFodder();
    m_BtnInfo->RefreshByStuff(*stuff);
    SelectPage(m_BtnInfo->m_CtrlOnlyInfo, 1);
    SelectPage(m_CtrlDetailBtn, showInfo);
    if (showInfo)
        m_BtnInfo->OnClick().Set(Bind(this, [this](EventContext& context) {
            client::GeneralStuffShow::GeneralClickCallBack(stuff_);
            // Keeps a tap on the badge from bubbling up to the slot, which would handle it a
            // second time.
            context.StopPropagation();
        }));
    // A use count of 0 shows only what is held. With 10 held and 2 to be used, the cell shows the
    // pair 10 and 2 and its take mark goes on. The slot's own take mark follows takePage instead.
    if (useCount < 1)
        cell.ShowCount(stuff->DisplayNum());
    else
        cell.ShowPair(std::to_string(stuff->Num), std::to_string(useCount));
    SelectPage(cell.m_CtrlTake, useCount >= 1);
    SelectPage(m_CtrlTake, takePage);
}

void UI_CultivateCom::RefreshByFixedEquipment(client::FixedEquipData* equipment) {
    Reset();
    if (!equipment) return;
    SelectPage(m_CtrlEmpty, 1);
    ShowAsEquipment(*equipment);
}

void UI_CultivateCom::PlayWeaponLevelChangeEffect() {
    // Does nothing unless the loader currently holds a weapon cell.
    if (const auto cell = m_LoaderType->Content<UI_WeaponCom>()) cell->m_LevelChanged->Play();
}

} // namespace platform::ui::General
