// The player's skill stones: queries, locking, enhancing, ascending, re-rolls, resets and new marks. Callbacks run only
// on success. An ascension or a re-roll replaces the stone's object, so keep unique ids rather than stones.
#pragma once

#include "base/Task.h"
#include "client/features/heroes/stones/SkillStoneModel.h"
#include "client/features/items/stuff/NewMarks.h"
#include "client/features/items/stuff/QuickAscendResult.h"
#include "framework/mvc/BaseController.h"

#include <memory>

namespace protocol {
struct SkillStone;
struct SkillStoneData;
struct SkillStoneQuickAscendS2C;
struct Stuff;
} // namespace protocol

namespace client {

class Fodder;
class Requests;

enum class SkillStoneCustomSortType : int32_t { AscendID, EnhanceLv };
BASE_ENUM(SkillStoneCustomSortType, AscendID, EnhanceLv)

class SkillStoneController final : public BaseController<SkillStoneController> {
public:
    using StoneList = std::vector<Ref<SkillStone>>;
    using Stuffs = StuffData::Stuffs;

    SkillStoneController();
    ~SkillStoneController() override;

    void InitBySkillStoneData(const protocol::SkillStoneData& data);
    SkillStoneCustomSortType BagSortType() const { return bagSortType_; }
    void SetBagSortType(SkillStoneCustomSortType type);
    // The cap at the local player's character level.
    static int32_t SkillStoneMaxEnhanceLv();

    // --- owned stones, worn ones included, in the order of their unique ids

    const OwnedItems<SkillStone>& Owned() const { return model_->SkillStones; }
    Maybe<SkillStone> GetSkillStone(int64_t uid) const { return Owned().Find(uid); }
    bool HasSkillStone(int64_t uid) const { return GetSkillStone(uid) != nullptr; }
    const StoneList& GetAllSkillStones() const { return Owned().All(); }
    StoneList GetSkillStonesByType(config::SkillStoneType type,
                                   const std::function<bool(const SkillStone&)>& predicate = {}) const;
    // Those that the hero may wear.
    StoneList GetHeroSkillStones(int32_t heroID, config::SkillStoneType type) const;
    std::vector<int64_t> WornUIDs() const;
    bool IsBagFull() const;

    // Marks it as new. Returns false if the model refuses it.
    bool AddSkillStone(SkillStone& stone);
    void RemoveSkillStone(int64_t stoneUID) { model_->Remove(stoneUID); }

    // --- what can be improved

    bool HasAnyStoneCanQuickAscend() const { return CanQuickAscendAny(std::nullopt); }
    bool HasStoneTypeCanQuickAscend(config::SkillStoneType type) const { return CanQuickAscendAny(type); }
    bool HasAnySkillStoneCanMorph(config::SkillStoneType type) const;
    // The stone of the hero that fights.
    bool EquippedSkillStoneCanMorph(config::SkillStoneType type) const;

    // --- requests: SkillStoneRequests.cpp

    // The stone shows the new state at once, and goes back if the server refuses.
    void RequestLockSkillStone(int64_t stoneUID, bool isLock, Action callback = {});
    void RequestEnhanceSkillStone(int64_t stoneUID, bool fastForward, Action callback = {});
    // The callback gets the ascended stone and the returned items.
    void RequestAscendSkillStone(int64_t stoneUID, const std::vector<int64_t>& costStonesUID,
                                 const std::vector<Ref<Fodder>>& fodderList,
                                 Delegate<void(SkillStone*, const Stuffs&)> callback = {});
    Task<QuickAscendResult> RequestQuickAscend(config::SkillStoneType type);

    // Draws a new affix, which then awaits the choice. The callback gets the unique id and the returned items.
    void RequestResetSkillStoneAffix(int64_t stoneUID, config::AffixesType affixType, const StoneList& costSkillStones,
                                     const std::vector<Ref<Fodder>>& costFodders,
                                     Delegate<void(int64_t, const Stuffs&)> callback = {});
    // `callback` also runs if the server has no drawn affix for the stone, which then keeps the old one. `onFailed`:
    // the choice is still open.
    void RequestChooseResetSkillStoneAffix(int64_t stoneUID, bool reset, Action callback = {}, Action onFailed = {});

    // The callbacks get the reset stone, followed by the refund.
    void RequestResetSkillStoneAscend(int64_t stoneUID, Delegate<void(const Stuffs&)> callback = {});
    void RequestResetSkillStoneEnhanceLv(int64_t stoneUID, Delegate<void(const Stuffs&)> callback = {});
    // What an ascension reset would refund; nullopt if the server refuses.
    Task<std::optional<Stuffs>> RequestResetSkillStonePreviewStuff(int64_t uid);
    Task<bool> RequestResetMorphLv(int64_t uid);

    // --- new marks and strong red dots

    bool IsNewSkillStone(int64_t stoneUID) const { return marks_.IsNew(stoneUID); }
    void ViewSkillStoneID(int64_t uid);
    void RequestSkillStoneStuffNewState();
    void RequestUnsetSkillStoneStuffNewState(const std::vector<int64_t>& uidList) { marks_.Unset(uidList); }
    void RequestStoneIDFirstUID(Action callback = {}) { marks_.RequestFirstUIDs(std::move(callback)); }
    // Among the stones of its type.
    bool IsFirstHighestAscendStone(const SkillStone& stone) const {
        return Owned().Index().IsFirstHighest(stone.Key());
    }
    bool HasStrongRedDot(const SkillStone& stone) const;
    bool IsNewStoneType(const SkillStone& stone) const { return marks_.IsNewType(stone); }
    void AddShownNewStoneID(int32_t stoneID) { marks_.AddShownID(stoneID); }
    void ClearUselessStrongRedDotData();
    void RequestUnsetStoneIDStrongRedDot(const std::vector<int32_t>& stoneIDSet) { marks_.UnsetFirstUIDs(stoneIDSet); }

private:
    // The lock requests of one stone that await their replies.
    struct PendingLock {
        bool confirmed; // the state on the server
        int32_t requests = 0;
    };

    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;

    bool CanQuickAscendAny(std::optional<config::SkillStoneType> type) const;
    int32_t PayLevels(SkillStone& stone, bool fastForward);
    Ref<SkillStone> Replace(const protocol::SkillStone& record);
    QuickAscendResult ApplyQuickAscension(const protocol::SkillStoneQuickAscendS2C& reply, config::SkillStoneType type);

    Maybe<SkillStoneModel> model_;
    SkillStoneCustomSortType bagSortType_{};
    NewMarks marks_;
    std::map<int64_t, PendingLock> pendingLocks_;
    std::unique_ptr<Requests> requests_;
};

} // namespace client
