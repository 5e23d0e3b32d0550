/*
 * Plays an unlock animation once for each feature that opens, and keeps the marks of those already
 * seen on the server. A show moves from locked_ to waiting_ when its condition is met, to batch_
 * when Eject is called, and to playing_ while it runs; finishing it records its mark. The marks
 * must arrive before conditions are watched, so SyncStates fetches them first and
 * OnSyncStateSuccess starts the rest. The hall learns of changes through TryPlayUnlockFeatureShow
 * and asks this class which entries to keep hidden.
 */
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "client/features/adventure/map/MapUnlockShows.h"

#include "base/Logger.h"
#include "client/archive/DailyMark.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/RegionUnlockShowData.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/hall/home/HallFlowEvents.h"
#include "client/features/hall/newfeatures/UnlockFeatureShow.h"
#include "client/features/hall/newfeatures/views/NewFeatureUnlockMain.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "client/services/shows/ShowSysManager.h"
#include "config/DataTableManager.h"
#include "config/records/ChapterDefine.h"
#include "config/records/FirstTimeUnlockDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RegionDefine.h"
#include "config/records/UniversalUnlockDefine.h"
#include "framework/mvc/BaseController.h"
#include "platform/loop/Loop.h"
#include "platform/time/Waits.h"
#include "protocol/Request.h"

#include <algorithm>
#include <numeric>

namespace client {

using protocol::ClientDataType;
using protocol::MessageID;

namespace {

// The field is a pointer to a member, used as the projection of the search. The result points to
// the show itself and not into the list, so it stays usable after the list changes. It's null if
// nothing matches.
template <class Key, class Field>
const UnlockFeatureShow* FindShow(const std::vector<const UnlockFeatureShow*>& shows, Key key, Field field) {
    const auto found = std::ranges::find(shows, key, field);
    return found == shows.end() ? nullptr : *found;
}

// Moves the shows that pass the test to the end of `to`, in their order.
template <class Test>
void MoveShows(std::vector<const UnlockFeatureShow*>& from, std::vector<const UnlockFeatureShow*>& to, Test test) {
    // Loops over a copy, because erasing from `from` would break a loop over it. With A, B and C
    // in `from`, X in `to`, and A and C passing, `from` keeps B and `to` becomes X, A, C.
    for (const UnlockFeatureShow* show : std::vector(from)) {
        if (!test(*show)) continue;
        std::erase(from, show);
        to.push_back(show);
    }
}

// Counts up from 0, so 3 gives 0, 1, 2, and 0 gives an empty list. First-time and chapter marks
// are kept by row position, while region marks use the region's ID.
std::vector<int32_t> RowPositions(int32_t count) {
    std::vector<int32_t> positions(static_cast<size_t>(count));
    std::iota(positions.begin(), positions.end(), 0);
    return positions;
}

// Something that is open from the start gets no unlock animation.
bool HasBeenOpened(const LockGate& gate) {
    return !gate.Conditions.empty() && gate.IsOpen();
}

} // namespace

NAMED_STEP(NewFeatureUnlockController, Init) {
    NewFeatureUnlockController::Instance().Init();
}
NAMED_STEP(NewFeatureUnlockController, Release) {
    NewFeatureUnlockController::Release();
}

NewFeatureUnlockController::NewFeatureUnlockController() : requests_(std::make_unique<Requests>()) {}
// Defined here, where Requests is a complete type, as the unique_ptr needs to destroy it.
NewFeatureUnlockController::~NewFeatureUnlockController() = default;

void NewFeatureUnlockController::OnInitialize() {
    // The lists hold pointers into UnlockFeatureShow::All(), so that table has to stay in place. A
    // show without a define, or with ISShow off, enters no list, and HasPlayed therefore counts it
    // as played.
    for (const UnlockFeatureShow& show : UnlockFeatureShow::All())
        if (const auto define = show.Define(); !define)
            GAME_ERROR("获取不到通用解锁: {0}", show.UniversalType);
        else if (define->ISShow)
            locked_.push_back(&show);
}

// The pop-up queue may keep this object a little longer.
void NewFeatureUnlockController::OnUninitialize() {
    // The scope ends first, so that no running task works on the state cleared below.
    // PlayUnlockTask then can't reset isPlayingBatch_ itself, so it's done here. The end callback
    // is dropped without a call.
    scope_.End();
    requests_->Cancel();
    conditionChanges_.Cancel();
    waiting_.clear();
    isPlayingBatch_ = false;
    autoEjectEndCall_ = {};
}

// --- marks

void NewFeatureUnlockController::Init() {
    scope_.Run(SyncStates());
}

// Asks for the three kinds of marks one after the other. Each step returns only once its reply has
// come, so OnSyncStateSuccess can rely on complete sets.
Task<> NewFeatureUnlockController::SyncStates() {
    const config::Config& tables = *config::DataTableManager::Instance().ConfigData();
    const std::vector<int32_t> firstTimes = RowPositions(tables.FirstTimeUnlock.Count());
    const std::vector<int32_t> chapters = RowPositions(tables.Chapter.Count());
    std::vector<int32_t> regions;
    for (const config::RegionDefine& region : tables.Region) regions.push_back(region.ID);

    co_await SyncState(ClientDataType::FirstTimeUnlock, firstTimes);
    co_await SyncState(ClientDataType::ChapterUnlock, chapters);
    co_await SyncState(ClientDataType::RegionUnlock, regions);
    OnSyncStateSuccess();
}

// Asks until a reply comes, with no limit on the attempts. The pauses double up to the longest: 2,
// 4, 8, 16, 32, then 60 seconds each time. The ids are taken by value, so that they live in the
// coroutine across its waits.
Task<> NewFeatureUnlockController::SyncState(ClientDataType type, std::vector<int32_t> ids) {
    constexpr float LongestPause = 60; // seconds
    protocol::SyncClientDataC2S request;
    request.Type = type;
    request.Ids.assign(ids.begin(), ids.end());
    for (float pause = 2;; pause = std::min(pause * 2, LongestPause)) {
        const auto reply = co_await requests_->Ask<MessageID::SyncClientData>(request, {.useMask = false});
        if (reply) {
            // Only seen ids are stored; a missing id means unseen. The marks are added to the set
            // and don't replace it, so one recorded during the wait isn't lost.
            for (const auto& [id, isSeen] : reply->Ids)
                if (isSeen) MarksOf(type).insert(id);
            co_return;
        }
        // Unscaled time lets the retry go on while the game's time is stopped or slowed.
        co_await Seconds(pause, TimeKind::Unscaled);
    }
}

// Each type other than ChapterUnlock and RegionUnlock falls to unlockState_, so a new type with
// its own marks needs a branch here.
std::set<int32_t>& NewFeatureUnlockController::MarksOf(ClientDataType type) {
    if (type == ClientDataType::ChapterUnlock) return chapterUnlockState_;
    return type == ClientDataType::RegionUnlock ? regionUnlockState_ : unlockState_;
}

// If the request fails, the show comes again after the next login.
void NewFeatureUnlockController::Record(ClientDataType type, int32_t id) {
    // The local mark is set at once, without waiting for the reply, so that questions asked in
    // this session already see the show as played.
    MarksOf(type).insert(id);
    requests_->Ask<MessageID::SetClientData>({.Type = type, .Id = id}, [](const auto&) {});
}

void NewFeatureUnlockController::SetFirstUnlockShowState(int32_t index) {
    Record(ClientDataType::FirstTimeUnlock, index);
}

void NewFeatureUnlockController::SetRegionUnlockShowState(int32_t regionID) {
    Record(ClientDataType::RegionUnlock, regionID);
}

// Chapters and features count their indexes separately. Index 3 in one set says nothing about
// index 3 in the other, so the kind of show must choose the set.
bool NewFeatureUnlockController::GetFeaturePlaydState(const UnlockFeatureShow& show) const {
    return (show.IsChapter() ? chapterUnlockState_ : unlockState_).contains(show.FirstTimeIndex);
}

// The numbers are row positions in the FirstTimeUnlock table, as unlockState_ holds them, so they
// have to follow the order of its rows.
int32_t NewFeatureUnlockController::GetChallengeFirstTimeUnlockIndex(ChallengeType type) {
    switch (type) {
    case ChallengeType::Racing: return 28;
    case ChallengeType::BossRush: return 1;
    case ChallengeType::BranchLevel: return 27;
    default: return 0;
    }
}

// Regions 2, 3 and 4 give 3, 4 and 5. Any other region gives 2.
int32_t NewFeatureUnlockController::GetRegionFirstTimeUnlockIndex(int32_t regionID) {
    return regionID >= 2 && regionID <= 4 ? regionID + 1 : 2;
}

// Regions 2, 3 and 4 give 8, 9 and 10. Any other region gives 7.
int32_t NewFeatureUnlockController::GetAfkFirstTimeUnlockIndex(int32_t regionID) {
    return regionID >= 2 && regionID <= 4 ? regionID + 6 : 7;
}

// --- what is due

void NewFeatureUnlockController::OnSyncStateSuccess() {
    // Shows already seen leave the list before the first check; otherwise TriggerUnlockFeatureShow
    // below would make them wait and play again.
    std::erase_if(locked_, [this](const UnlockFeatureShow* show) { return GetFeaturePlaydState(*show); });
    // Any changed condition leads to a check of all locked shows, so the data of the event isn't
    // needed.
    conditionChanges_ =
        UnlockManager::RegisterUnlockConditionEvent([this](const UnlockConditionData&) { TriggerUnlockFeatureShow(); });
    QueueChallengeShows();
    QueueRegionShows();
    SendViewCmd(UICMD::RefreshChapterSelectorBtn); // it depends on the marks
    // Conditions that were met before the registration above send no event any more, so they're
    // checked once by hand.
    TriggerUnlockFeatureShow();
}

void NewFeatureUnlockController::QueueChallengeShows() const {
    constexpr std::pair<ChallengeType, Feature> Modes[] = {
        {ChallengeType::RaceRoyal, Feature::Trophy},     {ChallengeType::Racing, Feature::Racing},
        {ChallengeType::BossRush, Feature::BossRush},    {ChallengeType::BranchLevel, Feature::BranchRegion},
        {ChallengeType::PlotLevel, Feature::PlotRegion},
    };
    // A mode is added only if it has no mark yet and its gate has conditions that are now met.
    for (const auto& [mode, feature] : Modes)
        if (!unlockState_.contains(GetChallengeFirstTimeUnlockIndex(mode)) && HasBeenOpened(LockGate::Of(feature)))
            ShowSysManager::Instance().TryAddSys<ChallengeUnlockShow>().Data.insert(mode);
}

void NewFeatureUnlockController::QueueRegionShows() {
    // A region is passed over if it's marked, still closed or open from the start. If its first
    // level has been passed, the mark is set without a show. Otherwise a show is queued, and this
    // method sets no mark for it.
    for (const auto& [region, firstLevel] : RegionUnlockShowData::AllAnnounced()) {
        if (regionUnlockState_.contains(region) || !HasBeenOpened(LockGate::Of(firstLevel))) continue;
        if (AdventureController::Instance().IsLevelPassed(firstLevel.ID))
            SetRegionUnlockShowState(region); // it isn't news any more
        else
            AutoEjectManager::Instance().AddAutoEject(Make<RegionUnlockShowData>(region), false);
    }
}

void NewFeatureUnlockController::TriggerUnlockFeatureShow() {
    // Shows move in this direction only, so a condition that fails again later doesn't lock them
    // anew. The command is sent even if nothing moved, because it also makes the hall refresh its
    // entries.
    MoveShows(locked_, waiting_, [](const UnlockFeatureShow& show) { return show.GetUnlockState(); });
    SendViewCmd(UICMD::TryPlayUnlockFeatureShow);
}

// --- playing

void NewFeatureUnlockController::Eject(ShowEnd end) {
    // The callback is stored before the check, so a call during a running batch only exchanges it,
    // and PlayUnlockTask calls the newer one at its end.
    autoEjectEndCall_ = std::move(end);
    if (isPlayingBatch_) return;
    // Shows that can't play at the moment stay in waiting_ for the next call.
    MoveShows(waiting_, batch_, [](const UnlockFeatureShow& show) { return show.CanPlayShow(); });
    // With nothing to play, the end is still reported, so that the caller can go on. The member is
    // emptied before the call, so a callback that leads back to Eject can store a new one.
    if (batch_.empty()) return std::exchange(autoEjectEndCall_, {})();
    isPlayingBatch_ = true;
    SendViewCmd(UICMD::RefreshHallViewEntryList);
    scope_.Run(PlayUnlockTask());
}

// Plays the batch group by group. CanPlayShow is asked again for each group, since earlier shows
// may have changed the situation since Eject. If none of the group can play, playing_ is empty
// already and the wait ends at once.
Task<> NewFeatureUnlockController::PlayUnlockTask() {
    bool hasSkipped = false;
    while (!batch_.empty()) {
        const Shows next = TakeNext();
        // A show that can't play at its turn, or fails to start, comes again after the next login.
        Shows playable;
        std::ranges::copy_if(next, std::back_inserter(playable), &UnlockFeatureShow::CanPlayShow);
        if (!playable.empty()) Start(playable);
        co_await Until([this] { return playing_.empty(); });
        // A show without a mark after its turn was skipped or failed. It's in none of the lists
        // now, so HasPlayed counts it as played until the next login, and the hall has to refresh
        // to reveal its entry.
        hasSkipped |= !std::ranges::all_of(next, [this](const auto* show) { return GetFeaturePlaydState(*show); });
    }
    if (hasSkipped) SendViewCmd(UICMD::TryPlayUnlockFeatureShow); // the hall stops hiding their targets
    // The flag falls before the callback runs; otherwise an Eject made from that callback would
    // return at once and play nothing.
    isPlayingBatch_ = false;
    std::exchange(autoEjectEndCall_, {})();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

// The first show of the batch, with those that can share its window.
NewFeatureUnlockController::Shows NewFeatureUnlockController::TakeNext() {
    // Eight ordinary shows play as six and then two. With A, B and C where B has IsAlone, A and C
    // go together and B follows by itself. If the first show has IsAlone, it goes without company.
    constexpr size_t MostTogether = 6;
    Shows next;
    for (const UnlockFeatureShow* show : batch_)
        if (next.empty() || (next.size() < MostTogether && !next.front()->IsAlone && !show->IsAlone))
            next.push_back(show);
    std::erase_if(batch_, [&](const auto* show) { return std::ranges::count(next, show) > 0; });
    return next;
}

void NewFeatureUnlockController::Start(const Shows& shows) {
    // Entered before the show starts, so that the task has something to wait for and the feature
    // still counts as playing. The news time is set here too, so even a failed start counts for
    // HasNewsToday.
    playing_ = shows;
    lastNews_ = LogicDay::Now();
    // This copy outlives a failed start, whose shows must not be recorded.
    const ShowEnd end(scope_.Guard([this, shows] {
        // The end counts once. A second call, or one that comes after a failed start, finds
        // playing_ changed and does nothing.
        if (playing_ != shows) return;
        playing_.clear();
        for (const UnlockFeatureShow* show : shows) Finish(*show);
    }));
    try {
        if (shows.size() == 1) return shows.front()->PlayShow(end);
        for (const UnlockFeatureShow* show : shows)
            if (show->Before) show->Before();
        NewFeatureUnlockMain::Show(shows, end);
    } catch (const std::exception& error) {
        // Emptying playing_ lets PlayUnlockTask go on with the next group, and keeps a late call
        // of `end` from recording these shows.
        playing_.clear();
        GAME_ERROR("播放解锁动画时遇到了问题:{0}出错了,报错堆栈为:{1}", shows.front()->Feature, error.what());
    }
}

void NewFeatureUnlockController::SkipWaitingShow(UnlockFeature feature) {
    // Only a show in waiting_ can be skipped, and none while a batch is playing. The skipped show
    // is marked as seen and its After step still runs, as if it had played.
    const UnlockFeatureShow* show =
        isPlayingBatch_ ? nullptr : FindShow(waiting_, feature, &UnlockFeatureShow::Feature);
    if (!show) return;
    std::erase(waiting_, show);
    Finish(*show);
}

void NewFeatureUnlockController::Finish(const UnlockFeatureShow& show) {
    // The mark comes before After, so that a step which asks about this feature already finds it
    // recorded.
    Record(show.IsChapter() ? ClientDataType::ChapterUnlock : ClientDataType::FirstTimeUnlock, show.FirstTimeIndex);
    if (show.After) Loop::Fence("An unlock show", show.After);
}

// --- questions

Maybe<const UnlockFeatureShow> NewFeatureUnlockController::GetWaitingPlayingUnlockFeature(UnlockFeature feature) const {
    // locked_ is left out on purpose: a show whose condition isn't met gives null here, just like
    // one that is over. HasPlayed tells these two apart.
    for (const Shows* shows : {&playing_, &waiting_, &batch_})
        if (const UnlockFeatureShow* show = FindShow(*shows, feature, &UnlockFeatureShow::Feature)) return show;
    return nullptr;
}

bool NewFeatureUnlockController::HasPlayed(UnlockFeature feature) const {
    return !FindShow(locked_, feature, &UnlockFeatureShow::Feature) && !GetWaitingPlayingUnlockFeature(feature);
}

bool NewFeatureUnlockController::IsShow(std::string_view entryName) const {
    // An empty name gives false even if a show without an entry name is in the table, which the
    // search would otherwise match.
    const auto& all = UnlockFeatureShow::All();
    const auto show = std::ranges::find(all, entryName, &UnlockFeatureShow::EntryName);
    return !entryName.empty() && show != all.end() && GetWaitingPlayingUnlockFeature(show->Feature);
}

bool NewFeatureUnlockController::GetFirstTimeUnlockState(UnlockFeature feature) const {
    const auto show = std::ranges::find(UnlockFeatureShow::All(), feature, &UnlockFeatureShow::Feature);
    // The mark is asked as well, because SetFirstUnlockShowState can set it while the show is
    // still in one of the lists.
    return HasPlayed(feature) || unlockState_.contains(show->FirstTimeIndex);
}

bool NewFeatureUnlockController::HasNewsToday() const {
    // True for the rest of the logic day once a show has started, and before that while a waiting
    // show could play now. One that waits but can't play isn't news.
    return LogicDay::IsToday(lastNews_) || std::ranges::any_of(waiting_, &UnlockFeatureShow::CanPlayShow);
}

std::optional<UnlockFeature> NewFeatureUnlockController::PlayingFeatureUnlockShow() const {
    // A group can hold up to six shows; its first one stands for all of them.
    return playing_.empty() ? std::nullopt : std::optional(playing_.front()->Feature);
}

} // namespace client
