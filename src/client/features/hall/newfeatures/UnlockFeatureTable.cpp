// The rows of UnlockFeatureShow.
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/RegionData.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/dailysign/DailySignController.h"
#include "client/features/daily/dailysign/views/DailySignView.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/hall/home/HallEntryListController.h"
#include "client/features/hall/home/HallEvents.h"
#include "client/features/hall/home/HallUnlockers.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/hall/newfeatures/UnlockFeatureShow.h"
#include "client/features/hall/newfeatures/views/NewFeatureUnlockMain.h"
#include "client/features/hall/newfeatures/views/OnlyFlyMain.h"
#include "client/features/hall/territory/TerritoryUnlockShow.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/roster/HeroUnlockShows.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/firstcharge/GiftBagFirstChargeController.h"
#include "client/features/shop/firstcharge/views/GiftBagFirstChargeView.h"
#include "client/features/shop/store/StoreEvents.h"
#include "client/services/shows/ShowSysManager.h"
#include "config/DataTableManager.h"
#include "config/records/ActivityCollectionDefine.h"
#include "config/records/ChapterDefine.h"
#include "config/records/CharacterGrowDefine.h"
#include "config/records/DailySignDefine.h"
#include "config/records/GiftBagFirstChargeDefine.h"
#include "config/records/ShopDefine.h"
#include "config/records/WishDefine.h"
#include "framework/mvc/BaseController.h"
#include "platform/ui/Transition.h"

#include <algorithm>

namespace client {
namespace unlock_rows {
namespace {

using Entry = config::HallSideEntryType;
using NavStates = FirstTimeUnlockHallNavItem;
using Page = HallNavItem;
using Row = UnlockFeatureShow;
using Type = config::UniversalUnlockType;

// The rows call this from their callbacks, when they are asked something. Building the table
// therefore reads no configuration itself.
const config::Config& Tables() {
    return *config::DataTableManager::Instance().ConfigData();
}

// --- when a feature is open; a missing table row keeps it locked

auto NavState(bool NavStates::*state) {
    // The member pointer selects one flag of the shared unlocker, and the flag is read again on
    // each call, so a page that opens later is noticed. While there is no unlocker, the page
    // counts as locked.
    return [state] {
        const NavStates* states = UnlockManager::Instance().GetUnlocker<NavStates>();
        return states && states->*state;
    };
}

// The first project of idle production that can be upgraded, or 0.
int32_t FirstRepairable() {
    // Both tests must hold for the same project: if project 1 is upgradable but locked and project
    // 2 is unlocked and upgradable, the result is 2. The ArtifactRepair row uses the result twice,
    // as its unlock state (not 0) and as its icon suffix, here "_2".
    const auto& projects = AfkController::Instance().GetAfkProjects();
    const auto found =
        std::ranges::find_if(projects, [](const auto& one) { return one->IsUnlock() && one->CanUpgrade(); });
    return found == projects.end() ? 0 : (*found)->ID;
}

// Only the feature's key is captured. The gate is looked up and asked anew at each call, so the
// answer follows the player's progress.
auto Gate(Feature feature) {
    return [feature] { return LockGate::Of(feature).IsOpen(); };
}

template <class Define>
bool IsOpen(Maybe<Define> row) {
    // Works for any record that names its fields UnlockCondition and UnlockConditionOperation. The
    // null test comes first, so callers can pass a look-up result directly and may use the row
    // once this has returned true.
    return row && UnlockManager::IsUnlocked(row->UnlockCondition, row->UnlockConditionOperation);
}

// IsOpen doesn't fit here, because the condition to test is the shop's ShopUnlockCondition and not
// a field called UnlockCondition.
bool IsEquipGachaOpen() {
    constexpr int32_t EquipGachaShopID = 99;
    const auto shop = Tables().GetShopByID(EquipGachaShopID);
    return shop && UnlockManager::IsUnlocked(shop->ShopUnlockCondition, shop->UnlockConditionOperation);
}

// Tests the ShowUnlockCondition of growth row 1, so the button's opening depends on that one row,
// whatever the other rows say.
bool IsLevelButtonOpen() {
    const auto first = Tables().GetCharacterGrowByID(1);
    return first && UnlockManager::IsUnlocked(first->ShowUnlockCondition, first->UnlockConditionOperation);
}

// The first shop that offers the first wish; 0 if there is none.
int32_t WishShopID() {
    // Guards the access to Wish[0] below.
    if (Tables().Wish.empty()) return 0;
    // Compares each shop's WishID with the first wish's ID and stops at the first match, so the
    // order of the shop table decides when several shops offer the same wish.
    const auto shop = std::ranges::find(Tables().Shop, Tables().Wish[0].ID, &config::ShopDefine::WishID);
    // 0 stands for "no shop". The BtnWish row tests for it before it reads Wish[0] itself, which
    // also covers an empty wish table.
    return shop == Tables().Shop.end() ? 0 : shop->ID;
}

// Combines being unlocked with being visible, so it can be false for a feature that is already
// open. Rows use it to decide where a show may play, not whether the feature is unlocked.
bool IsEntryVisible(Entry type) {
    return HallEntryListController::Instance().IsUnlockAndVisible(EntryManager::Of(type));
}

// --- where a show may play, and where its icon flies

template <class... Pages>
auto OnPages(Pages... pages) {
    // The fold is true as soon as one page matches: OnPages(Page::Adventure, Page::Shop) accepts
    // either page and refuses Challenge. The pages are captured by value because the lambda
    // outlives this call.
    return [=](const HallView& hall) { return ((hall.CurItem() == pages) || ...); };
}

// The entry itself must be available and the entry lists must be on display; otherwise the icon
// would have no visible place to fly to.
auto BesideEntry(Entry type) {
    return [type](const HallView& hall) { return IsEntryVisible(type) && hall.IsHallEntryListShow(); };
}

// The position is asked of the hall at flight time and not stored, so the row holds no coordinates
// that could go stale.
auto ToNavButton(Page page) {
    return [page](const HallView& hall) { return hall.GetNavButtonPosition(page); };
}

auto ToEntry(Entry type) {
    // The hall parameter is there only to match the signature of Target; the position comes from
    // the entry list controller.
    return [type](const HallView&) {
        Vector2 position;
        HallEntryListController::Instance().TryGetHallEntryComponentPosition(type, position);
        return position;
    };
}

// --- steps around the window

auto Send(const Command<>& command) {
    // Copies the command into the lambda, since the row keeps it long after the reference passed
    // in here has gone out of scope.
    return [command] { SendViewCmd(command); };
}

// Serves as Before and as After with opposite effects. Before the window, the show is still
// pending and the refresh hides its entry; afterwards the show counts as played and the same
// refresh can bring the entry back.
void RefreshEntries() {
    SendViewCmd(UICMD::RefreshHallViewEntryList);
}

// The button is refreshed on both sides of its show, and nothing happens if the hall has closed
// meanwhile.
void RefreshLevelButton() {
    if (HallView* hall = HallView::Current()) hall->RefreshBtnLv();
}

// Runs before the window so that the wish button is in view when the icon flies to it, and again
// afterwards. The shop is looked up each time, by the same rule that the row's unlock state and
// target use.
void ScrollToWishShop() {
    SendViewCmd(UICMD::ScrollToShopID, WishShopID());
}

// Entries that have no component at the moment, or no "Normal" transition, are passed over, so a
// list may name offers that the player doesn't have.
void RestartIdleLoops(const std::vector<Entry>& types) {
    for (const Entry type : types)
        if (const ui::Component* entry = HallEntryListController::Instance().TryGetHallEntryComponent(type))
            if (ui::Transition* idle = entry->GetTransition("Normal")) idle->PlayLoop();
}

// The offers' idle animations restart together afterwards, so that they run in step.
auto RevealOffer(Entry type, std::vector<Entry> looping) {
    // Captures the entry's type and not its component, which is looked up only when the show has
    // ended. If there is none by then, the reveal is skipped.
    return [=] {
        ui::Component* entry = HallEntryListController::Instance().TryGetHallEntryComponent(type);
        if (!entry) return;
        entry->SetVisible(true);
        // The idle loops restart from the callback at the end of "Unlock", not alongside it. The
        // list is copied into that callback because it runs after this lambda has returned.
        entry->GetTransition("Unlock")->Play([looping] { RestartIdleLoops(looping); });
    };
}

// --- rows of one pattern

Row PageShow(UnlockFeature feature, Type type, int32_t index, bool NavStates::*state, Page page,
             const Command<>& unlockCommand) {
    // Present stays unset, so these pages use the common window and can share it with other new
    // features. They may play on Adventure or Shop, while the icon flies to the button of the page
    // that has opened.
    return {.Feature = feature,
            .UniversalType = type,
            .FirstTimeIndex = index,
            .GetUnlockState = NavState(state),
            .CanPlayIn = OnPages(Page::Adventure, Page::Shop),
            .Target = ToNavButton(page),
            .After = Send(unlockCommand)};
}

// `row` is the chapter's position in its table.
Row ChapterShow(UnlockFeature feature, int32_t chapterID, int32_t hardLevel, int32_t row) {
    // The row number is used as the mark's key. Chapters have their own set of marks, so key 1 to
    // 5 here cannot clash with a first-time index such as the 6 of FirstCharge.
    Row show{.Feature = feature,
             .UniversalType = Type::ChapterSelectorEntry,
             .FirstTimeIndex = row,
             .GetUnlockState =
                 [=] {
                     const auto chapter = Tables().GetChapter1(chapterID, hardLevel);
                     // The empty test has to come before RegionID[0] is read. A chapter without
                     // regions simply stays locked.
                     if (!chapter || chapter->RegionID.empty()) return false;
                     // A chapter counts as open as soon as its first region is unlocked; its other
                     // regions don't matter.
                     const auto region = RegionController::Instance().GetRegionData(chapter->RegionID[0]);
                     return region && region->IsUnlocked();
                 },
             .CanPlayIn = OnPages(Page::Adventure),
             .Target = &HallView::GetChapterSelectorBtnPosition,
             .IconSuffix = [=] { return Format("_{0}_{1}", chapterID, hardLevel); },
             .After = // the first one that opens reveals the selector
             [=] {
                 SendViewCmd(UICMD::RefreshChapterSelectorBtn);
                 // Only hard level 1 switches the selection: the shows of 2_1 and 3_1 move the
                 // player to the new chapter, while 2_2 and 3_2 just refresh the button.
                 if (hardLevel == 1) RegionController::Instance().SetSelectChapter(chapterID, hardLevel);
             }};
    // The other chapters are finished here and keep an empty Before.
    if (feature != UnlockFeature::Chapter_1_2) return show;
    // This one also animates the chapter selector.
    show.Before = Send(UICMD::RefreshChapterSelectorBtn);
    // Replaces the After set above. No chapter switch is lost, because that step needs hard level
    // 1 and this row has 2. The refresh precedes the transition so that the animation runs on an
    // up-to-date button.
    show.After = [] {
        SendViewCmd(UICMD::RefreshChapterSelectorBtn);
        SendViewCmd(UICMD::PlayChapterSelectorBtnTransition);
    };
    return show;
}

// An activity opens its own window first, and the icon flies when that closes.
Row ActivityShow(UnlockFeature feature, Type type, int32_t index, std::string_view entryName, int32_t activityID) {
    // The icon flies to the common ActivityEntry, not to the entry named by entryName; that name
    // only controls which entry stays hidden until the show has played.
    return {.Feature = feature,
            .UniversalType = type,
            .FirstTimeIndex = index,
            .EntryName = entryName,
            .GetUnlockState =
                [=] {
                    const auto activity = Tables().GetActivityCollectionByID(activityID);
                    // Also rules out a missing row, so the activity can be dereferenced below.
                    if (!IsOpen(activity)) return false;
                    // For features other than TurntableLottery the first operand is already true
                    // and the second condition is not evaluated. The lottery must meet both its
                    // UnlockCondition and its ShowUnlockCondition.
                    return feature != UnlockFeature::TurntableLottery ||
                           UnlockManager::IsUnlocked(activity->ShowUnlockCondition,
                                                     activity->ShowUnlockConditionOperation);
                },
            .CanPlayIn = &HallView::IsHallEntryListShow,
            .Target = ToEntry(Entry::ActivityEntry),
            .Before = &RefreshEntries,
            .Present =
                [activityID](const Row& show, ShowEnd end) {
                    const Ref<Activity> activity = LocalActivityController::Instance().GetActivity(activityID);
                    // With no activity to display, the show falls back to the common window, so
                    // the player still sees an announcement and the end callback is still handed
                    // on.
                    if (!activity || !activity->IsShow()) return NewFeatureUnlockMain::Show({&show}, std::move(end));
                    // The row is captured by reference and used after the pop-up closes, which
                    // relies on the rows of All() staying in place. The end callback is copied and
                    // passed to the flight, so the show ends with the flight and not with the
                    // pop-up.
                    activity->ShowPopup([&show, end] { OnlyFlyMain::Show(show, end); });
                },
            .After = &RefreshEntries};
}

// --- the table

std::vector<Row> PageAndButtonShows() {
    // Shop has Priority 9 and the rest keep 10, so it comes first; among equals, the order written
    // here counts. FirstTimeIndex is the key of a mark stored on the server: changing a number
    // would detach the feature from what players have already seen.
    return {
        {.Feature = UnlockFeature::Shop,
         .UniversalType = Type::ShopEntry,
         .FirstTimeIndex = 15,
         .EntryName = "ShopEntry",
         .Priority = 9,
         .GetUnlockState = NavState(&NavStates::ShopNavItemUnlockState),
         .CanPlayIn = OnPages(Page::Adventure),
         .Target = ToNavButton(Page::Shop),
         .Before = &RefreshEntries,
         .After = Send(UICMD::PlayHallViewShopUnlockTransition)},
        PageShow(UnlockFeature::HeroPage, Type::HeroViewPage, 18, &NavStates::HeroNavItemUnlockState, Page::Hero,
                 UICMD::PlayHallViewHeroUnlockTransition),
        PageShow(UnlockFeature::ChallengePage, Type::ChallengePage, 17, &NavStates::ChallengeNavItemUnlockState,
                 Page::Challenge, UICMD::PlayHallViewChallengeUnlockTransition),
        PageShow(UnlockFeature::PublicTalent, Type::PublicTalent, 34, &NavStates::PublicTalentUnlockState,
                 Page::PublicTalent, UICMD::PlayHallViewPublicTalentUnlockTransition),
        {.Feature = UnlockFeature::Territory,
         .UniversalType = Type::TerritoryPage,
         .FirstTimeIndex = 16,
         .GetUnlockState = Gate(Feature::Territory),
         .CanPlayIn = OnPages(Page::Adventure),
         .Target = &HallView::GetBtnTerritoryPosition,
         .After = Send(UICMD::PlayHallViewTerritoryUnlockTransition)},
        {.Feature = UnlockFeature::Achievement,
         .UniversalType = Type::Achievement,
         .FirstTimeIndex = 29,
         .GetUnlockState = Gate(Feature::Achievement),
         .CanPlayIn = OnPages(Page::Adventure, Page::Challenge),
         .Target = &HallView::GetBtnTerritoryPosition,
         .Before =
             [] {
                 // The flag is set before the refresh is sent, so that a view redrawn by the
                 // command can already find it.
                 ShowSysManager::Instance().TryAddSys<TerritoryUnlockShow>().AchievementUnlocked = true;
                 SendViewCmd(UICMD::RefreshTerritoryMain);
             }},
        {.Feature = UnlockFeature::AfkEntry,
         .UniversalType = Type::AfkEntry,
         .FirstTimeIndex = 20,
         .GetUnlockState = [] { return AfkController::Instance().IsUnlocked(); },
         .CanPlayIn = OnPages(Page::Adventure),
         .Target = &HallView::GetBtnAfkEntryPos},
        {.Feature = UnlockFeature::ArtifactRepair,
         .UniversalType = Type::ArtifactRepair,
         .FirstTimeIndex = 23,
         .GetUnlockState = [] { return FirstRepairable() != 0; },
         .CanPlayIn = OnPages(Page::Adventure),
         .Target = &HallView::GetBtnAfkEntryPos,
         .IconSuffix = [] { return Format("_{0}", FirstRepairable()); }},
        {.Feature = UnlockFeature::HeroAwaken,
         .UniversalType = Type::HeroAwaken,
         .FirstTimeIndex = 22,
         .GetUnlockState = [] { return HeroController::Instance().IsUnlockAwakenID(1, 0); },
         .CanPlayIn = OnPages(Page::Adventure),
         .Target = ToNavButton(Page::Hero),
         .Before =
             [] {
                 // Same order as for Achievement: first the flag, then the refresh that lets the
                 // hero view pick it up.
                 ShowSysManager::Instance().TryAddSys<HeroTalentAndAwakenUnlockShow>().HeroAwakenUnlocked = true;
                 SendViewCmd(UICMD::RefreshHeroInfo);
             }},
        {.Feature = UnlockFeature::GachaEquip,
         .UniversalType = Type::Gashapon_Equip,
         .FirstTimeIndex = 30,
         .GetUnlockState = &IsEquipGachaOpen,
         .CanPlayIn = OnPages(Page::Adventure),
         .Target = ToNavButton(Page::Shop)},
        {.Feature = UnlockFeature::AdventureLvEntry,
         .UniversalType = Type::BtnCharacterLv,
         .FirstTimeIndex = 33,
         .EntryName = "AdventureLvEntry",
         .GetUnlockState = &IsLevelButtonOpen,
         .CanPlayIn = OnPages(Page::Adventure, Page::Shop, Page::Challenge),
         .Target = &HallView::GetBtnLvPosition,
         .Before = &RefreshLevelButton,
         .After = &RefreshLevelButton},
        {.Feature = UnlockFeature::BtnWish,
         .UniversalType = Type::BtnWish,
         .FirstTimeIndex = 37,
         .GetUnlockState = [] { return WishShopID() != 0 && LockGate::Of(Tables().Wish[0]).IsOpen(); },
         .CanPlayIn = OnPages(Page::Shop),
         .Target = [](const HallView& hall) { return hall.GetBtnWishInShop(WishShopID()); },
         .Before = &ScrollToWishShop,
         .After = &ScrollToWishShop},
        ChapterShow(UnlockFeature::Chapter_1_2, 1, 2, 1),
        ChapterShow(UnlockFeature::Chapter_2_1, 2, 1, 2),
        ChapterShow(UnlockFeature::Chapter_2_2, 2, 2, 3),
        ChapterShow(UnlockFeature::Chapter_3_1, 3, 1, 4),
        ChapterShow(UnlockFeature::Chapter_3_2, 3, 2, 5),
    };
}

// Refreshing the entry lists hides the entry of a show that waits or plays.
std::vector<Row> EntryShows() {
    // These rows follow the pages and buttons in the finished table. FirstCharge is marked IsAlone
    // because it opens a window of its own and so can't be grouped with other features.
    return {
        {.Feature = UnlockFeature::FirstCharge,
         .UniversalType = Type::FirstCharge,
         .FirstTimeIndex = 6,
         .EntryName = "Btn_FirstCharge",
         .IsAlone = true,
         .GetUnlockState =
             [] { return IsOpen(Tables().GetGiftBagFirstCharge()) && EntryManager::Of(Entry::FirstCharge).IsUnlock(); },
         .CanPlayIn =
             [](const HallView& hall) {
                 // Stricter than BesideEntry about the page: the entry must be visible and the
                 // hall must be on Adventure.
                 return IsEntryVisible(Entry::FirstCharge) && hall.CurItem() == Page::Adventure;
             },
         .Target = ToEntry(Entry::FirstCharge),
         .Before = [] { GiftBagFirstChargeController::Instance().RecordAutoEjectTime(); },
         .Present =
             [](const Row& show, ShowEnd end) {
                 // Runs in two stages: the gift view opens first, and the flight starts from its
                 // closing callback.
                 GiftBagFirstChargeView::Show([&show, end] {
                     const auto hall = HallView::Current();
                     // The hall is checked again because it may have closed or changed page while
                     // the gift view was open. The flight is then dropped, but end() is still
                     // called; without it the show would never finish.
                     if (!hall || hall->CurItem() != Page::Adventure) return end();
                     // Brings the entry back before the flight, since it has been hidden while the
                     // show was pending and the icon needs it as its target.
                     HallEntryListController::Instance().TryShowHallEntryComponent(Entry::FirstCharge);
                     OnlyFlyMain::Show(show, end);
                 });
             },
         .After =
             RevealOffer(Entry::FirstCharge, {Entry::FirstCharge, Entry::PackageShopEntry, Entry::PiggyBankEntry})},
        {.Feature = UnlockFeature::Friend,
         .UniversalType = Type::Friend,
         .FirstTimeIndex = 36,
         .EntryName = "BtnSocial",
         .GetUnlockState = Gate(Feature::Friend),
         .CanPlayIn = BesideEntry(Entry::Social),
         .Target = ToEntry(Entry::Social),
         .Before = [] { HallEntryListController::Instance().TryShowHallEntryComponent(Entry::Social); },
         .After = [] { HallEntryListController::Instance().TriggerEntryUnlocked(Entry::Social); }},
        {.Feature = UnlockFeature::Knapsack,
         .UniversalType = Type::Knapsack,
         .FirstTimeIndex = 19,
         .EntryName = "EntryKnapsack",
         // Whether its list is visible is left to CanPlayIn: there may be no hall yet when the bag opens.
         .GetUnlockState = [] { return KnapsackController::Instance().IsKnapsackUnlocked(); },
         .CanPlayIn = BesideEntry(Entry::EntryKnapsack),
         .Target = ToEntry(Entry::EntryKnapsack),
         .Before = &RefreshEntries,
         .After =
             [] {
                 // The refresh comes first, so that the entry is back in its list when its
                 // unlocking is triggered.
                 RefreshEntries();
                 HallEntryListController::Instance().TriggerEntryUnlocked(Entry::EntryKnapsack);
             }},
        {.Feature = UnlockFeature::PackageShop,
         .UniversalType = Type::PackageShop,
         .FirstTimeIndex = 26,
         .EntryName = "PackageShopEntry",
         .GetUnlockState = Gate(Feature::GiftBagShop),
         .CanPlayIn = BesideEntry(Entry::PackageShopEntry),
         .Target = ToEntry(Entry::PackageShopEntry),
         .Before = &RefreshEntries,
         .After = RevealOffer(Entry::PackageShopEntry, {Entry::PackageShopEntry, Entry::PiggyBankEntry})},
        ActivityShow(UnlockFeature::ChallengeActivity, Type::ChallengeActivity, 31, "ChallengeActivity_101", 101),
        // These two share one mark.
        ActivityShow(UnlockFeature::ChallengeActivity2, Type::ChallengeActivity2, 38, "ChallengeActivity_102", 102),
        ActivityShow(UnlockFeature::TurntableLottery, Type::TurntableLottery, 38, "TurntableLottery", 201),
        ActivityShow(UnlockFeature::WeekSignActivity, Type::SignActivity, 32, "SignActivity_2", 2),
        {.Feature = UnlockFeature::LoopDailySign,
         .UniversalType = Type::LoopDailySign,
         .FirstTimeIndex = 35,
         .GetUnlockState = [] { return IsOpen(Tables().GetDailySign()); },
         .CanPlayIn = &HallView::IsHallEntryListShow,
         .Target = ToEntry(Entry::ActivityEntry),
         .Present =
             [](const Row& show, ShowEnd end) {
                 // If the daily sign may not pop up now, the common window announces the feature
                 // instead, and the pop-up time below is left untouched.
                 if (!DailySignController::Instance().CanPopupDailySign())
                     return NewFeatureUnlockMain::Show({&show}, std::move(end));
                 // Recorded just before the view opens, so this show counts as a pop-up of the
                 // daily sign.
                 DailySignController::UpdatePopupTime();
                 DailySignView::Show([&show, end] { OnlyFlyMain::Show(show, end); });
             }},
    };
}

} // namespace
} // namespace unlock_rows

// The table is built once, on the first call, and is constant from then on. Pointers and
// references to its rows, such as those in the controller's lists and in the window callbacks,
// stay valid for that reason.
const std::vector<UnlockFeatureShow>& UnlockFeatureShow::All() {
    static const std::vector<UnlockFeatureShow> all = [] {
        std::vector<UnlockFeatureShow> rows = unlock_rows::PageAndButtonShows();
        // Appends the entry rows after the page rows by moving them, which spares a copy of their
        // callbacks.
        std::ranges::move(unlock_rows::EntryShows(), std::back_inserter(rows));
        // Must be a stable sort, because nearly all rows share Priority 10 and their written order
        // breaks the tie: Shop leads with 9, HeroPage follows, and FirstCharge comes after
        // Chapter_3_2.
        std::ranges::stable_sort(rows, {}, &UnlockFeatureShow::Priority);
        return rows;
    }();
    return all;
}

} // namespace client
