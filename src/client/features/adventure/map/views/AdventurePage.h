// The hall's adventure page: the regions of the selected chapter, one to a page, and the way into a region's map.
#pragma once

#include "client/features/adventure/map/RegionData.h"
#include "client/features/hall/home/views/HallPage.h"
#include "ui/Adventure.h"

#include <vector>

namespace platform::ui::Adventure {

// The button that opens the chapter selector.
class UI_ComChapter : public UI_ComChapterBase {
public:
    void Refresh();
};

class UI_Main : public UI_MainBase, public client::HallPage {
public:
    void Init() override;
    void UnInit() override;
    void OnShow() override;
    void OnCmd(const framework::ViewCmd& cmd) override;
    void OnModelChangedEvent(const framework::ModelEventArgs& args) override;
    void OnHallResume() override { RefreshButton(); }
    void ReturnFromRun(config::PlayMode) override { ShowRegionMainView(); }

    // Null only if the chapter has no regions.
    Maybe<client::RegionData> CurRegionData() const;

private:
    Maybe<UI_RegionInfo> CardAt(int index) const;
    int IndexOf(int32_t regionID) const; // -1: not in the list

    void RefreshRegionList();
    void ScrollRegion(int32_t regionID, bool isAnimated);
    void TurnPage(int step);
    void OnRegionPageChanged();
    void OnRegionPageScrolling();
    void SelectShownRegion();

    void RefreshButton();
    void RefreshPageBtn();
    void RefreshAfkBtn();
    void RefreshChapterSelectorBtn();
    void ResetGuideControllerState();

    void OnUnlockedNewAdventureLevel();
    void OnExploreClicked();
    void ShowRegionMainView();

    Maybe<List> regionList_;
    std::vector<base::Ref<client::RegionData>> regionDataList_;
    std::vector<int32_t> newUnlockLevelID_; // not yet handed to a region's map
    int currentPageIdx_ = 0;
    bool isUpdating_ = false; // the page itself is changing the list or the selection
};

} // namespace platform::ui::Adventure
