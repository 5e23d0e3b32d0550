// Plays the "new feature" shows (UnlockFeatureShow.h) when the hall's pop-up queue gives it a turn, as many as possible
// in one window, and records on the server which of them the player has seen. It also keeps the marks of the unlock
// animations that the map and the challenge page play.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/adventure/map/ChallengeType.h"
#include "client/features/hall/autopopups/IAutoEject.h"
#include "client/features/hall/newfeatures/UnlockFeature.h"
#include "engine/core/Singleton.h"

#include <memory>
#include <optional>
#include <set>
#include <vector>

namespace protocol {
enum class ClientDataType : int32_t;
}

namespace client {

class Requests;
struct UnlockFeatureShow;

class NewFeatureUnlockController final : public Object,
                                         public IAutoEject,
                                         public engine::Singleton<NewFeatureUnlockController, engine::InClient> {
public:
    NewFeatureUnlockController();
    ~NewFeatureUnlockController() override;

    // Fetches the marks, retrying until the server answers, and then watches the unlock conditions.
    void Init();

    // --- the marks of what the player has seen
    const std::set<int32_t>& UnlockState() const { return unlockState_; }               // first-time indices
    const std::set<int32_t>& ChapterUnlockState() const { return chapterUnlockState_; } // rows of the chapter table
    const std::set<int32_t>& RegionUnlockState() const { return regionUnlockState_; }   // region ids
    void SetFirstUnlockShowState(int32_t index);
    void SetRegionUnlockShowState(int32_t regionID);

    static int32_t GetFirstTimeCharacterLevelUpIndex() { return 25; }
    static int32_t GetChallengeFirstTimeUnlockIndex(ChallengeType type);
    static int32_t GetRegionFirstTimeUnlockIndex(int32_t regionID);
    static int32_t GetAfkFirstTimeUnlockIndex(int32_t regionID);

    // --- shows
    // False while the feature is locked or its show is still to come. True for a feature without a show.
    bool HasPlayed(UnlockFeature feature) const;
    // The feature is open, and its show waits or plays. Null otherwise.
    Maybe<const UnlockFeatureShow> GetWaitingPlayingUnlockFeature(UnlockFeature feature) const;
    // The same by the name of a hall entry, which stays hidden meanwhile.
    bool IsShow(std::string_view entryName) const;
    // Whether the show's mark is set, or no show is to come.
    bool GetFirstTimeUnlockState(UnlockFeature feature) const;
    // The show on the screen, or the first of several.
    std::optional<UnlockFeature> PlayingFeatureUnlockShow() const;
    bool HasPlayingUnlockFeature() const { return isPlayingBatch_; }
    // Whether a show is due on this page of the hall, or one has played today. Activities then don't open by themselves
    // too.
    bool HasNewsToday() const;

    AutoEjectGroup Group() const override { return AutoEjectGroup::NewFeature; }
    std::string AutoEjectName() const override { return "NewFeatureUnlockController"; }
    void Eject(ShowEnd end) override;
    // Ends a show that still waits, because the player has found the feature alone.
    void SkipWaitingShow(UnlockFeature feature);

private:
    using Shows = std::vector<const UnlockFeatureShow*>;

    void OnInitialize() override;
    void OnUninitialize() override;

    Task<> SyncStates();
    Task<> SyncState(protocol::ClientDataType type, std::vector<int32_t> ids);
    std::set<int32_t>& MarksOf(protocol::ClientDataType type);
    void Record(protocol::ClientDataType type, int32_t id);
    bool GetFeaturePlaydState(const UnlockFeatureShow& show) const;

    void OnSyncStateSuccess();
    void QueueChallengeShows() const;
    void QueueRegionShows();
    void TriggerUnlockFeatureShow();

    Task<> PlayUnlockTask();
    Shows TakeNext();
    void Start(const Shows& shows);
    void Finish(const UnlockFeatureShow& show);

    std::set<int32_t> unlockState_;
    std::set<int32_t> chapterUnlockState_;
    std::set<int32_t> regionUnlockState_;

    // A show moves from one list to the next, and leaves the last at its turn.
    Shows locked_;
    Shows waiting_;
    Shows batch_;
    Shows playing_;
    bool isPlayingBatch_ = false;
    int64_t lastNews_ = 0; // logic time
    ShowEnd autoEjectEndCall_;

    std::unique_ptr<Requests> requests_;
    Subscription conditionChanges_;
    OwnerScope scope_;
};

} // namespace client
