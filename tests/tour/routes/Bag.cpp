// The bag with its pages, and the packs whose contents the player picks.
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/hall/bag/views/WeaponPage.h"
#include "client/services/UIPackageManager.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "tour/Tour.h"

namespace client {

TOUR(Bag, Pages, Advanced) {
    game.Tap("EntryKnapsack");
    tour.Look("KnapsackView", "packs");
    // The pack is opened from its page, and one reward has to be added before the choice is looked
    // at.
    game.Tap("BtnOpen");
    game.Tap("listReward/0/btnAdd");
    tour.Visit("ChoicePackRewardView");
    game.Tap("tabMaterial");
    tour.Look("KnapsackView", "materials");
    game.Tap("tabToken");
    tour.Visit("KnapsackView", "tokens");
}

// Shows the page by itself, without the bag around it, so the tour does the work of its owner: it
// loads the package, places the page and ends it again.
TOUR(Bag, Weapons, Advanced) {
    // The package has to be loaded before a page can be created from it.
    UIPackageManager::Instance().AddPackageWithDependency("Knapsack");
    const auto page = ui::Package::Create<ui::Knapsack::UI_PageWeapon>();
    ui::Root::Inst().AddChild(page)->SetXY(36, 200);
    // Init comes before the refresh, and UnInit before Dispose, so the page is still whole when it
    // lets go of things.
    page->Init();
    page->RefreshView();
    game.Run(0.2);
    tour.Scene("weapon page");
    page->UnInit();
    page->Dispose();
}

// A run can't start with a full bag. The dialog leads to the window that makes room.
void StartWithFullBag(Tour& tour, TestGame& game, std::string_view kind, NamedView room) {
    // The kind goes into the command as it stands, so it has to be a name that the give command
    // knows. It also names the looks below.
    game.Command(Format("give $player {0} 1 250", kind));
    // The request is made directly, without the level view, and is expected to end in the dialog
    // instead of a run.
    AdventureController::Instance().RequestStartFight(1);
    tour.Look("MessageBoxView", kind);
    game.Tap("MessageBoxView/btnYes");
    tour.Visit(room, kind);
}
TOUR(Bag, FullOfWeapons, Advanced) {
    StartWithFullBag(tour, game, "Weapon", "AscendMainView");
}
TOUR(Bag, FullOfStones, Advanced) {
    StartWithFullBag(tour, game, "SkillStone", "AscendMainView");
}
TOUR(Bag, FullOfRetinues, Advanced) {
    StartWithFullBag(tour, game, "Retinue", "AscendMainView");
}
// Gear is the one kind that leads to the strengthening window instead of the ascension one.
TOUR(Bag, FullOfGear, Advanced) {
    StartWithFullBag(tour, game, "Equip", "EquipmentStrengthenView");
}

} // namespace client
