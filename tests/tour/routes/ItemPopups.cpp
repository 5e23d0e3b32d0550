// The pop-up of every kind of item, the cards with their buttons, and the purchase windows.
#include "battle/config/ConfigData.h"
#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/cards/EquipmentCards.h"
#include "client/features/heroes/cards/GeneralCompareView.h"
#include "client/features/heroes/cards/ModelPopups.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/popups/GeneralNotePopup.h"
#include "client/features/items/popups/GoodsPopupView.h"
#include "client/features/items/popups/ItemListPopups.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/shop/purchase/views/GeneralExchangePopup.h"
#include "client/features/shop/purchase/views/GeneralPurchasePopupView.h"
#include "client/features/shop/purchase/views/GrowthRewardDecorators.h"
#include "client/features/shop/store/ShopController.h"
#include "client/services/UIPackageManager.h"
#include "client/support/SampleItems.h"
#include "config/records/SkillStoneBaseDefine.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "tour/Tour.h"

#include <algorithm>

namespace client {
namespace {

// Searches from the back, so the last sample of a type wins when there are several. The type must
// occur among the samples, since the result is dereferenced without a test. The list is held in a
// local because both iterators must come from the same one; the returned reference keeps the item
// alive after the list is gone.
Ref<StuffData> LastSampleOf(config::GoodsType type) {
    const StuffData::Stuffs all = SampleItems::OfEveryKind();
    return *std::find_if(all.rbegin(), all.rend(), [&](const auto& stuff) { return stuff->Type == type; });
}

} // namespace

TOUR(ItemPopups, EveryKind, Advanced) {
    for (int index = 0; const Ref<StuffData>& stuff : SampleItems::OfEveryKind()) {
        // Runs the callback of the item's cell, so the item itself decides which pop-up opens,
        // just as on a tap.
        GeneralStuffShow::GenerateRewardComHelper(stuff)->ClickCallback();
        // Asks the UI manager which view is now on top, because it differs by kind of item. The
        // running index keeps the names of captures apart when several items share a type.
        tour.Visit(UIManager::Instance().PeekUI()->ID, Format("{0} {1}", index++, stuff->Type));
    }
}

TOUR(ItemNames, Longest, Advanced) {
    for (int index = 0; const Ref<StuffData>& stuff : SampleItems::WithLongestNames()) {
        // Built once and used for up to three views, so the captures of one item carry the same
        // label.
        const std::string state = Format("longest {0} {1}", index++, stuff->Type);
        GeneralStuffShow::GenerateRewardComHelper(stuff)->ClickCallback();
        tour.Visit(UIManager::Instance().PeekUI()->ID, state);
        // Weapons and skill stones go on to the comparison and the purchase window; other kinds
        // are done after their pop-up.
        if (stuff->Type != config::GoodsType::Weapon && stuff->Type != config::GoodsType::SkillStone) continue;
        // The item is compared with itself, which puts the long name on both sides at once.
        GeneralCompareView::Show(*stuff, *stuff);
        tour.Visit("GeneralCompareView", state);
        GeneralPurchasePopupView::Show(PurchasePopupType::TalentReset, stuff,
                                       StuffFactory::GenerateToken(config::Token::Gem, 999999), {});
        tour.Visit("GeneralPurchasePopupView", state);
    }
}

TOUR(ItemCards, Windows, Advanced) {
    const Ref<StuffData> weapon = LastSampleOf(config::GoodsType::Weapon);
    GeneralWeaponPopupView::Show(WeaponPopupType::Default, *weapon);
    tour.Visit("GeneralWeaponPopupView");
    // Only one item is passed; the other side of the comparison comes from the hero who fights.
    GeneralCompareView::ShowFightHeroStuffCompareTo(*StuffFactory::Generate(config::GoodsType::Weapon, 2, 1));
    tour.Visit("GeneralCompareView");
    GoodsPopupView::Show(*StuffFactory::GenerateFodder(11, 1));
    game.Tap("btnDetailDesc");
    tour.Visit("GoodsPopupView", "sources");
    GeneralSkillStonePopupView::Show(SampleItems::MorphableWeapon().Get(), GeneralSkillStonePopupView::ButtonTypes());
    game.Tap("BtnTabMorph");
    tour.Visit("GeneralSkillStonePopupView", "morph");
    RelicPopupInfoView::ShowRelicInfo(11);
    tour.Visit("RelicPopupInfoView");
    GeneralPreviewRewardWnd::Show(SampleItems::OfEveryKind(), "");
    tour.Visit("GeneralPreviewRewardWnd");
    // The note takes its place from a tap. None happened, so the event is made by hand with a
    // position.
    ui::EventContext tap;
    tap.position = {900, 700};
    GeneralNotePopup::ShowNote("Burn", tap);
    tour.Visit("GeneralNotePopup");
}

TOUR(ItemCards, Stones, Advanced) {
    // Takes the stones from the configuration, so a new row is covered without a change here. The
    // row's ID in the label tells which stone a capture shows.
    for (const config::SkillStoneBaseDefine& row : battle::ConfigData().SkillStoneBase) {
        const auto stone = StuffFactory::Generate(config::GoodsType::SkillStone, row.ID, 1);
        GeneralSkillStonePopupView::Show(stone);
        tour.Visit("GeneralSkillStonePopupView", Format("stone {0}", row.ID));
    }
}

TOUR(ItemCards, Operations, Advanced) {
    // The cards are created from their package and put straight on the root, with no window around
    // them. At heights of 20 and 1130 they stand one above the other and fit into a single scene.
    const auto stoneCard = ui::Package::Create<ui::General::UI_SkillStonePopup>();
    const auto pieceCard = ui::Package::Create<ui::General::UI_EquipmentPopupItem>();
    ui::Root::Inst().AddChild(stoneCard)->SetXY(60, 20);
    ui::Root::Inst().AddChild(pieceCard)->SetXY(60, 1130);
    stoneCard->RefreshInBagType(LastSampleOf(config::GoodsType::SkillStone).Get());
    // Set before the equipment card is refreshed, so that the card finds hero 1 selected.
    HeroController::Instance().SetCurSelectedHero(1);
    // The cast is to a reference, so a sample of another class would throw instead of yielding
    // null.
    pieceCard->Refresh(dynamic_cast<EquipData&>(*LastSampleOf(config::GoodsType::Equip)), true, false);
    tour.Scene("cards with buttons");
}

TOUR(ItemCards, Purchases, Advanced) {
    // Here the window gets just an ID and looks up goods and price itself; below, they are passed
    // in.
    for (const int32_t commodityID : {1, 2, 3, 21, 71}) {
        GeneralPurchasePopupView::Show(commodityID);
        tour.Visit("GeneralPurchasePopupView", std::to_string(commodityID));
    }
    const Ref<StuffData> fodder = StuffFactory::GenerateFodder(11, 2);
    const Ref<StuffData> gems = StuffFactory::GenerateToken(config::Token::Gem, 30);
    GeneralPurchasePopupView::Show(PurchasePopupType::Revive, fodder, gems, {});
    tour.Visit("GeneralPurchasePopupView", "quick");
    // Reuses the two items from the purchase above: fodder on one side, gems and fodder on the
    // other, so one list has a single entry and the other has two.
    GeneralExchangePopup::Show("BeatExchangePopup", {{fodder}, {gems, fodder}, 5, 200});
    // Raises the amount once, so that the capture shows more than the initial choice.
    game.Tap("BtnAdd");
    tour.Visit("GeneralExchangePopup");
}

// The components that the offer windows load.
TOUR(ItemCards, Offers, Advanced) {
    // Loads the package with its dependencies before creating the item, which could not be built
    // otherwise. The element is returned so that the caller can decorate it and later dispose of
    // it.
    const auto place = [](const char* package, const char* item) {
        UIPackageManager::Instance().AddPackageWithDependency(package);
        const Ref<ui::Element> content = ui::Package::Create(package, item);
        ui::Root::Inst().AddChild(content)->SetXY(60, 300);
        return content;
    };
    const auto page = place("GrowthReward", "GrowthRewardCom");
    ComponentDecorator::Create<GrowthRewardComDecorator>(page)->Refresh(1, true);
    // The inner component has a decorator of its own. Its three steps at 10, 30 and 50 carry empty
    // rewards, enough to lay out the rows.
    ComponentDecorator::Create<GrowthRewardDecorator>(page->AsComponent()->GetChild("GrowthReward"))
        ->Refresh(1, {{10, {{}, {}}}, {30, {{}, {}}}, {50, {{}, {}}}});
    game.Run(0.2);
    tour.Scene("growth fund");
    // No view owns this page, so it has to be removed by hand; otherwise it would stay on the
    // root.
    page->Dispose();
}

} // namespace client
