// The map of one region: its levels, the stars collected and their rewards. Each time it opens, it first shows what
// the last run has brought (RegionMainViewReturn.cpp).
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"
#include "config/enums/DifficultyType.h"

#include <vector>

namespace platform::ui::Level {
class UI_BtnLevelItem;
class UI_RegionMain;
} // namespace platform::ui::Level

namespace client {

class LevelData;
class RegionData;

class RegionMainView final : public FGUIBase {
public:
    using LevelIDs = std::vector<int32_t>;

    RegionMainView();
    ~RegionMainView() override;

    // Claims the region's completed star rewards, then opens, whatever the server answers.
    static void Show(int32_t regionID, LevelIDs newUnlockLevelID = {});
    // While a map waits for the server, the hall lies on top but shows nothing of its own.
    static bool IsOpening();
    // 0 while no map is open.
    static int32_t ShownRegionID();
    void CloseSelf() override;

    // The centres of the star boxes in the root's units, from where the reward view flies them in.
    static inline std::vector<Vector2> BoxesStartPos;

private:
    using LevelItem = ui::Level::UI_BtnLevelItem;

    static void ShowImp(int32_t regionID, const LevelIDs& newUnlockLevelID);
    void OnBind(ui::Component& pane) override;
    void OnUnbind() override;
    void OnShow() override;
    void OnHide() override;

    void LoadModel();
    void RefreshPassLevelReward();
    void RfsRankEntry();
    void RefreshRegionDes();

    void RefreshDifficulty();
    void RefreshModeSelectBtn();
    void OnDropdownToggled(bool isOn);
    void ChooseDifficulty(config::DifficultyType type);
    Ref<LevelData> FirstLevelOf(config::DifficultyType type) const;
    bool IsNewDifficulty(config::DifficultyType type) const;

    void RefreshDpCollectionInType();
    void ShowDpNum();
    void RefreshRegionDifficultyReward();
    void RefreshRegionDifficultyRewardState();
    void OnStarBoxClicked(ui::EventContext& context);
    void ClaimStarReward(int32_t questID);

    void RefreshLevels();
    void RefreshNextRegion();
    void GoOnTo(const LevelData& next);
    std::vector<Ref<LevelItem>> LevelItems() const;
    std::vector<Ref<LevelItem>> NewLevelItems() const;
    Ref<LevelItem> FoughtLevelItem() const;
    void OnLevelItemClicked(ui::EventContext& context);
    Task<> OpenLevel(Ref<LevelItem> item);
    void OnGuideNewLevelChanged();
    void PlaceGuidePointer();

    // RegionMainViewReturn.cpp
    Task<> PlayReturnSequence();
    Task<> FlyStars();
    Task<> FlyStar(Vector2 from);
    Task<> ShowDifficultyRewards();
    Task<> PlayUnlocks();
    Task<> PlayUnlocksMasked();

    Maybe<ui::Level::UI_RegionMain> main_;
    Ref<RegionData> regionData_;
    LevelIDs newUnlockLevelsID_; // whose unlock animation is still to come
    config::DifficultyType curDifficultType_ = config::DifficultyType::Simple;
    int32_t curDpNum_ = 0; // without the stars that have yet to fly in
    int32_t maxDpNum_ = 0;
    float levelsTop_ = 0; // of the list, below the stars
    int originTargetIdx_ = 0;
    HostedModel model_;
    Subscription modeSwitch_;
};

} // namespace client
