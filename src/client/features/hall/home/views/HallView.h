// The hall: five pages (HallPage.h) with a navigation bar, the top bar, the side entries and the quest box. It lies at
// the bottom of the view stack for the whole hall stage.
//
// HallView.cpp has its life cycle and pages, HallViewCommands.cpp its commands and entries, and HallViewLanding.cpp
// decides where the player arrives after a login or a run.
#pragma once

#include "client/features/hall/home/HallNavItem.h"
#include "client/services/FrameBatch.h"
#include "client/ui/common/FGUIBase.h"

#include <memory>
#include <optional>
#include <set>

namespace config {
enum class GoodsType : int32_t;
}
namespace platform::ui::General {
class UI_FodderBar;
class UI_TopBar;
} // namespace platform::ui::General
namespace platform::ui::Hall {
class UI_Main;
}

namespace client {

class EntryList;
class HallNavBar;
class HallPages;
class HallQuestBox;

class HallView final : public FGUIBase {
public:
    HallView();
    ~HallView() override;

    // With `tryShowLevelView` the player returns to the screen that the last run was started from.
    static Maybe<HallView> Show(bool tryShowLevelView, HallNavItem jumpTo);
    // Null while the hall isn't open.
    static Maybe<HallView> Current();

    HallNavItem CurItem() const { return curItem_; }
    // The page that the player has asked for, while it slides in.
    HallNavItem NextItem() const { return nextItem_; }
    // A locked page only shows its tip.
    void SwitchToPage(HallNavItem item, bool animated);

    // No window of its own layer group covers it.
    bool IsOnTop() const;
    // Whether the current page has the side entries.
    bool IsHallEntryListShow() const;

    Maybe<ui::Hall::UI_Main> GetMain() const { return main_; }
    // Pages may put their own currencies into it; the hall restores it when they are left.
    Maybe<ui::General::UI_TopBar> GetTopBar() const;
    Maybe<ui::General::UI_FodderBar> GetFodderBar(config::GoodsType type, int32_t id) const;

    // --- targets of flights: middles, in units of the UI root
    Vector2 GetNavButtonPosition(HallNavItem page) const;
    Vector2 GetBtnTerritoryPosition() const;
    Vector2 GetBtnLvPosition() const;
    Vector2 GetChapterSelectorBtnPosition() const { return PositionOnAdventurePage("BtnChapterSelelctor"); }
    Vector2 GetBtnAfkEntryPos() const { return PositionOnAdventurePage("BtnAfk"); }
    Vector2 GetBtnWishInShop(int32_t shopID) const;

    void RefreshBtnLv();
    void RefreshHallEntryList();
    // Asks for the reward if the player has bound an account and hasn't had it.
    static void CheckBindAccountReward();

    void Resume() override;
    bool OnEscapeButtonDown() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnUnbind() override;
    void OnShow() override;
    void OnHide() override;
    void OnResume() override;
    void OnGetFocus() override;
    void OnLoseFocus() override;
    void SetGuideConditionValue() override;

    void OnNavItemClickedCheck(HallNavItem item);
    void SetNextItem(HallNavItem item);
    void OnPageScrolling();
    void OnScrollEnd();
    void OnPageChanged();
    void RecoverTopBar();
    void TriggerNewHeroController(int32_t heroID, int32_t ctrlIdx);
    void TriggerGuideAndUnlockFeature();
    static void QueueUnlockShows();
    static void AddAutoEject();
    static bool HasResumeBreakPoint();
    bool TryShowLevelQuest();
    Vector2 PositionOnAdventurePage(std::string_view child) const;

    // --- HallViewCommands.cpp
    void OnCmd(const ViewCmd& cmd) override;
    void OnModelChangedEvent(const ModelEventArgs& args) override;
    void RefreshUnlockables();
    void RefreshBtnFestivalShop();
    void RefreshBtnTerritory();
    void RefreshBtnBattlePass();

    // --- HallViewLanding.cpp
    void OnShowDone() override;
    void LandAfterLogin();
    // These return the page to land on, if it matters.
    std::optional<HallNavItem> LandAfterRun();
    HallNavItem LandAfterAdventure(int32_t levelID);
    void LandAfterChallenge(int32_t levelID);
    std::optional<HallNavItem> BackToInfiniteMode(int32_t levelID);
    void OpenLevelWindow(int32_t levelID, const Command<Action>& command);

    Maybe<ui::Hall::UI_Main> main_;
    std::unique_ptr<HallPages> pages_;
    std::unique_ptr<HallNavBar> navBar_;
    std::unique_ptr<HallQuestBox> questBox_;
    std::unique_ptr<EntryList> leftEntries_;
    std::unique_ptr<EntryList> rightEntries_;
    Subscription mailDot_;
    Subscription territoryDot_;
    Subscription festivalShopDot_;
    Subscription resumeCheck_;
    FrameBatch refreshUnlockables_{[this] { RefreshUnlockables(); }};

    HallNavItem curItem_ = HallNavItem::Adventure;
    HallNavItem nextItem_ = HallNavItem::Adventure;
    std::set<HallNavItem> comingPages_; // in view, but not entered
    bool showLevelView_ = false;        // until the landing is done
    bool justFlashResume_ = false;      // the next resume only passes through on the way to the region map
    // Whose reward has opened its window in this visit. A refused one would open it again and again.
    int32_t rewardedLevel_ = 0;
};

} // namespace client
