// What the region map shows before the player may act: the stars of the last run, the star rewards, the newly unlocked
// levels and the new relic cards.
#include "base/EngineLog.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/RegionData.h"
#include "client/features/adventure/map/views/CardRelicUnlockShowView.h"
#include "client/features/adventure/map/views/LevelItems.h"
#include "client/features/adventure/map/views/RegionMainView.h"
#include "client/features/adventure/map/views/RewardView.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/social/rating/FavorableController.h"
#include "client/features/social/rating/views/FavorableViews.h"
#include "client/ui/common/ShowSteps.h"
#include "client/ui/common/UiComponentExtension.h"
#include "platform/time/Waits.h"
#include "platform/ui/Package.h"

namespace client {

namespace {

constexpr float StarFlightSeconds = 0.5f;
constexpr float StarIntervalSeconds = 0.2f;

} // namespace

Task<> RegionMainView::PlayReturnSequence() {
    Subscription mask = ShowSteps::MaskWhile(main_->m_CtrlShowMask);
    co_await ShowSteps::UntilStopped(main_->m_in);
    if (const int32_t triggerID = FavorableController::Instance().WillTriggerID()) {
        FavorableCommentView::Show(triggerID);
        co_await ShowSteps::UntilClosed<FavorableCommentView>();
    }
    co_await FlyStars();
    co_await ShowDifficultyRewards();
    co_await PlayUnlocks();
    mask.Cancel();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

Task<> RegionMainView::FlyStars() {
    AdventureController& adventure = AdventureController::Instance();
    const int32_t levelID = adventure.RecordChallengeLevelID;
    const int first = adventure.LastChallengeLevelDpNum;
    const int end = adventure.CurrentChallengeLevelDpNum;
    const Ref<LevelItem> target = FoughtLevelItem();
    adventure.ClearLevelDpNum();
    if (end <= first) co_return;
    if (!target) co_return EngineLog::Error(Format("找不到当前挑战的关卡: {0}", levelID));

    ui::List& list = *main_->m_ListLevelItems;
    const bool wasInView = list.ScrollPane()->IsChildInView(target);
    if (!wasInView) {
        list.ScrollPane()->ScrollToView(target.Get(), true);
        co_await Seconds(StarIntervalSeconds, TimeKind::Unscaled);
    }
    std::vector<Task<>> flights;
    for (int i = first; i < std::min(end, target->m_ListStar->NumChildren()); i++) {
        flights.push_back(FlyStar(target->m_ListStar->GetChildAt(i)->LocalTo(main_, {})));
        co_await Seconds(StarIntervalSeconds, TimeKind::Unscaled);
    }
    if (!wasInView) list.ScrollToView(originTargetIdx_, true);
    for (Task<>& flight : flights) co_await flight;
}

Task<> RegionMainView::FlyStar(Vector2 from) {
    const Ref<ui::Component> star = ui::Package::CreateFromUrl(ui::Level::UI_ComStar::URL);
    const Subscription disposal([star] { star->Dispose(); });
    star->As<ui::Level::UI_ComStar>()->m_CtrlFinish->SetSelectedIndex(1);
    main_->AddChild(star);
    UiObjectExtension::Fly(*star, from, main_->m_ImgStar->LocalTo(main_, {}), StarFlightSeconds);
    co_await Seconds(StarFlightSeconds, TimeKind::Unscaled);
    curDpNum_++;
    ShowDpNum();
    RefreshRegionDifficultyRewardState();
}

Task<> RegionMainView::ShowDifficultyRewards() {
    AdventureController& adventure = AdventureController::Instance();
    if (!adventure.HasRewardViewData()) co_return;
    RefreshRegionDifficultyRewardState();
    BoxesStartPos.clear();
    for (const auto& box : main_->m_ListRegionDiffReward->Children()) BoxesStartPos.push_back(box->GetMiddlePos());
    RewardView::Show(regionData_->Name());
    co_await ShowSteps::UntilClosed<RewardView>();
    adventure.ResetRewardViewData();
    RefreshLevels();
    RefreshRegionDifficultyRewardState();
}

// New levels of another difficulty keep their animation until the player switches to it.
Task<> RegionMainView::PlayUnlocks() {
    const std::vector<Ref<LevelItem>> opening = NewLevelItems();
    for (const auto& item : opening) {
        item->PlayUnlock();
        std::erase(newUnlockLevelsID_, item->LevelID);
    }
    for (const auto& item : opening) co_await ShowSteps::UntilStopped(item->m_unlock);
    for (const auto& item : LevelItems()) {
        if (item->IsVisible()) continue;
        item->SetVisible(true);
        item->m_appear->Play();
    }
    co_await CardRelicUnlockShowView::ShowUnlocked();
}

Task<> RegionMainView::PlayUnlocksMasked() {
    Subscription mask = ShowSteps::MaskWhile(main_->m_CtrlShowMask);
    co_await PlayUnlocks();
    mask.Cancel();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

} // namespace client
