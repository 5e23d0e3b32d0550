#include "client/features/shop/gacha/views/GachaResultSlot.h"

#include "base/Logger.h"
#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/cards/ModelPopups.h"
#include "client/features/heroes/weapons/WeaponData.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Loader.h"
#include "platform/ui/Transition.h"

namespace platform::ui::Gacha {

using namespace client;
using config::GoodsType;

COMPONENT(UI_GachaResultSlot)
COMPONENT(UI_ComGachaResult)
COMPONENT(UI_ComWeaponResult)

namespace {

constexpr int32_t Rare = static_cast<int32_t>(config::Quality::Rare);

}

// --- the card

void UI_GachaResultSlot::OnConstruct() {
    UI_GachaResultSlotBase::OnConstruct();
    m_CardFlip->TrySetHook("fx", Bind<&UI_GachaResultSlot::ActiveEffect>(this));
}

void UI_GachaResultSlot::Refresh(StuffData& stuff) {
    UnLoadEffect();
    const StuffData& shown = stuff.OriginData ? *stuff.OriginData : stuff;
    quality_ = static_cast<int32_t>(shown.Quality());
    const auto origin = static_cast<int32_t>(shown.OriginQuality());
    effectLevel_ = origin > Rare ? origin : quality_;
    const bool isWeapon = stuff.Type == GoodsType::Weapon;
    SelectPage(m_CtrlResultType, isWeapon);
    if (isWeapon)
        m_ComWeaponResult->Refresh(stuff);
    else
        m_ComOtherResult->Refresh(stuff);
    m_CardFlip->EvaluateAt(0);
}

void UI_GachaResultSlot::Flip() {
    m_CardFlip->Play();
}

void UI_GachaResultSlot::ActiveEffect() {
    if (!activateEffect_.Play(m_fx, Format("UEF_Gacha_0{0}", effectLevel_), 1)) {
        GAME_WARNING("加抽卡翻牌特效失败");
        return;
    }
    if (quality_ >= Rare && !loopEffect_.Loop(m_fx_loop, Format("UEF_Gacha_0{0}_1", effectLevel_)))
        GAME_WARNING("加抽卡翻牌特效失败");
    if (quality_ > Rare) squareEffect_.Loop(m_fx_uef_square_00, "UEF_Square_00");
}

void UI_GachaResultSlot::UnLoadEffect() {
    activateEffect_.Clear();
    loopEffect_.Clear();
    squareEffect_.Clear();
}

// --- its faces

// A hero whom the player has already turns into fodder: the card shows both.
void UI_ComGachaResult::Refresh(StuffData& stuff) {
    const bool isConverted =
        stuff.Type == GoodsType::Fodder && stuff.OriginData && stuff.OriginData->Type == GoodsType::Hero;
    SelectPage(m_CtrlTrans, isConverted);
    ShowItem(isConverted ? *stuff.OriginData : stuff);
    if (isConverted) {
        m_LoaderFodder->SetUrl(stuff.Icon(IconType::MediumIcon));
        m_TxtTransNum->SetText(stuff.DisplayNum());
    }
    OnClick().Set([shown = Ref<StuffData>(&stuff)] {
        if (shown->Type == GoodsType::SkillStone)
            GeneralSkillStonePopupView::Show(shown);
        else
            GeneralStuffShow::GeneralClickCallBack(shown);
    });
}

void UI_ComGachaResult::ShowItem(const StuffData& stuff) {
    const bool isHero = stuff.Type == GoodsType::Hero, isToken = stuff.Type == GoodsType::Token;
    SelectPage(m_CtrlQuality, isHero ? config::Quality::Epic : isToken ? config::Quality::Poor : stuff.Quality());
    SelectPage(m_CtrlOriginQuality, stuff.OriginQuality());
    SelectPage(m_CtrlShowFodderNum, !isHero && !isToken && stuff.Num > 1);
    UiToolkitExtension::RefreshValue(m_TxtNum, "num", stuff.DisplayNum());
    m_LoaderIcon->SetUrl(stuff.Icon(IconType::MediumIcon));
    m_TxtName->SetText(stuff.Name());
}

void UI_ComWeaponResult::Refresh(StuffData& stuff) {
    const auto* weapon = dynamic_cast<const WeaponData*>(&stuff);
    if (!weapon) return GAME_ERROR("This weapon has no data: {0}", stuff.ID);
    SelectPage(m_CtrlQuality, weapon->Quality());
    SelectPage(m_CtrlOriginQuality, weapon->OriginQuality());
    SelectPage(m_CtrlAscendLevel, weapon->AscendLevel() > 0);
    UiToolkitExtension::RefreshValue(m_TxtExtraLevel, "level", weapon->AscendLevel());
    m_LoaderIcon->SetUrl(weapon->Icon(IconType::MediumIcon));
    m_TxtName->SetText(weapon->Name());
    OnClick().Set(
        [shown = Ref<StuffData>(&stuff)] { GeneralWeaponPopupView::Show(WeaponPopupType::Instance, *shown); });
}

} // namespace platform::ui::Gacha
