// Ascending weapons, skill stones and retinues, and reverting it.
#include "client/features/heroes/ascension/views/AscendMainView.h"
#include "client/features/heroes/ascension/views/AscendResultViews.h"
#include "client/features/heroes/ascension/views/GeneralReturnView.h"
#include "client/features/heroes/ascension/views/QuickAscendWnds.h"
#include "client/features/heroes/ascension/views/SkillStoneResetViews.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "framework/mvc/UIManager.h"
#include "tour/Tour.h"

namespace client {
namespace {

// Takes the last item as the newest, which holds as long as new items are appended to the list.
// The list must not be empty; both callers give the player an item first.
template <class Items>
int64_t NewestOf(const Items& items) {
    return items.back()->UID;
}

// Picks the first item, fills its slots and ascends it.
void Ascend(Tour& tour, TestGame& game, AscendPart part, NamedView resultView, std::string_view name) {
    AscendMainView::Show(part);
    // Stones go through the filter first, so the bag taps below work on the filtered list.
    if (part == AscendPart::Smash) {
        game.Tap("BtnFilter");
        game.Tap("ListFilterPanel/2");
    }
    tour.Look("AscendMainView", Format("{0} bag", name));
    // The first tap chooses the item to ascend. The bag then shows what can go into its slots, so
    // the same path taps a material the second time. The short run in between lets the bag change
    // over.
    game.Tap("ListBag/0");
    game.Run(0.6);
    tour.Look("AscendMainView", Format("{0} target", name));
    game.Tap("ListBag/0");
    // A button that is still grey means one material wasn't enough, so the next one in the bag is
    // added.
    if (game.Find("AscendMainView/BtnAscend")->IsGreyed()) game.Tap("ListBag/1"); // a step that takes two
    tour.Look("AscendMainView", Format("{0} materials", name));
    game.Tap("BtnAscend");
    // The question doesn't come up for every item, so it is answered only if it is open.
    if (game.IsOpen("MessageBoxView")) game.Tap("MessageBoxView/btnYes");
    tour.Visit(resultView, name);
}

} // namespace

TOUR(Ascension, Weapons, Advanced) {
    // The bag must hold matching weapons before Ascend runs, since it taps both the target and its
    // materials there.
    game.Command("give $player Weapon 1 3");
    game.Command("give $player Weapon 4 4");
    game.Command("give $player Weapon 11 2");
    Ascend(tour, game, AscendPart::Weapon, "WeaponAscendAttrView", "weapon");
    game.Tap("BtnFilter");
    tour.Look("AscendMainView", "filter");
    game.Tap("ListFilterPanel/1");
    game.Tap("ListBag/0/BtnInfo");
    tour.Look("AscendMainView", "card");
    game.Tap("BtnAscend"); // the tap closes the card
    QuickAscendFxWnd::Show({});
    tour.Look("QuickAscendFxWnd");
    // This window was opened directly and no tap closes it, so it is closed by type before the
    // tour goes on in the main view.
    UIManager::Instance().Close<QuickAscendFxWnd>();
    game.Tap("BtnQuickAscend");
    game.Tap("MessageBoxView/btnYes"); // epic weapons are used up
    tour.Visit("QuickAscendSuccessWnd");
}

TOUR(Ascension, Stones, Advanced) {
    game.Command("give $player SkillStone 1 3");
    Ascend(tour, game, AscendPart::Smash, "SkillStoneAscendSuccessView", "stone");
}

TOUR(Ascension, Retinues, Advanced) {
    Ascend(tour, game, AscendPart::Retinue, "RetinueAscendAttrView", "retinue");
}

TOUR(Ascension, Refunds, Advanced) {
    game.Command("give $player Weapon 11 1");
    // The uid is kept because the weapon is looked up again after the request, when its data has
    // changed.
    const int64_t uid = NewestOf(WeaponController::Instance().GetWeapons());
    WeaponController::Instance().RequestStrengthenWeapon(uid, true);
    // The refund view needs a strengthened weapon, so the request has to be answered before the
    // weapon is read.
    game.Settle();
    GeneralReturnView::Show(*WeaponController::Instance().GetWeaponByUid(uid));
    tour.Look("GeneralReturnView", "level");
    game.Tap("BtnResetQuality");
    tour.Look("GeneralReturnView", "quality");
    // The look at the quality tab changes nothing; it is the level that gets reset and refunded.
    game.Tap("BtnResetLevel");
    game.Tap("BtnConfirm");
    tour.Visit("GeneralRewardView", "refund");
    // Any retinue will do, so the first in the map is taken. The player must own at least one.
    GeneralReturnView::Show(*RetinueController::Instance().Model().UIDToRetinueData().begin()->second);
    tour.Visit("GeneralReturnView", "retinue");
}

TOUR(Ascension, Affixes, Advanced) {
    game.Command("give $player SkillStone 5 1");
    // The stone given just above is the last in the list, so this is the one whose affixes are
    // reset.
    SkillStoneResetMainView::Show(NewestOf(SkillStoneController::Instance().GetAllSkillStones()));
    tour.Look("SkillStoneResetMainView");
    game.Tap("ListAffix/1/BtnHelp");
    tour.Visit("SkillStoneResetInfoView");
    game.Tap("ListAffix/1");
    tour.Look("SkillStoneResetMainView", "bag");
    game.Tap("ListBag/0");
    game.Tap("BtnReset");
    // The result view comes up only after the reset has played.
    game.Run(3);
    tour.Look("SkillStoneResetResultView");
    // Only the next choice is refused. The first confirmation thus shows how the result view takes
    // a refusal, and the second, with the same two taps, goes through.
    game.RefuseNext("ChoiceResetSkillStoneAffix");
    game.Tap("BtnChooseNew");
    game.Tap("btnYes");
    tour.Look("SkillStoneResetResultView", "refused");
    game.Tap("BtnChooseNew");
    game.Tap("btnYes");
}

} // namespace client
