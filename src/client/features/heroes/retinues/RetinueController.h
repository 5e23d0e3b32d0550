// The player's retinues: their line-up, ascension and reset, and their "new" marks. Callbacks run on success only.
#pragma once

#include "base/Delegate.h"
#include "client/features/heroes/retinues/RetinueModel.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"

#include <functional>
#include <optional>
#include <set>
#include <span>

namespace client {

class Fodder;

class RetinueController final : public BaseController<RetinueController> {
public:
    using Retinues = std::vector<Ref<RetinueData>>;

    void InitByServerData(const protocol::RetinueData& data);
    const RetinueModel& Model() const { return *model_; }

    // --- owned retinues

    Maybe<RetinueData> GetRetinueDataByUID(int64_t uid) const { return model_->Find(uid); }
    // By ascending unique id.
    Retinues GetAllRetinueData(const std::function<bool(const RetinueData&)>& match = {}) const;
    bool IsPlayerOwnedRetinue(const RetinueBase& retinue) const;
    bool IsBagFull() const;
    bool AddRetinue(RetinueData* retinue, config::ItemChangeReason reason);
    // Also takes it out of the line-up.
    bool RemoveRetinue(int64_t uid, config::ItemChangeReason reason);
    bool RemoveRetinue(const RetinueData& retinue, config::ItemChangeReason reason);

    // --- the line-up: slot 0 fights, the others support; an empty slot is null

    const Retinues& ActiveRetinue() const { return model_->ActiveRetinue; }
    Maybe<RetinueData> FightRetinue() const { return ActiveRetinue().empty() ? nullptr : ActiveRetinue()[0].Get(); }
    std::span<const Ref<RetinueData>> SupportRetinues() const {
        return std::span(ActiveRetinue()).subspan(ActiveRetinue().empty() ? 0 : 1);
    }
    // Neither it nor another of its kind is in the line-up.
    bool FitsLineUp(const RetinueBase& retinue) const;
    bool HasCandidateForLineUp() const;
    void RequestRetinueFight(int32_t index, const RetinueBase& target, Action callback = {});
    void RetinueLeave(const RetinueBase& retinue, Action callback = {});

    // --- ascension

    bool HasCanAscend() const;
    bool HasCanQuickAscend() const;
    static bool CheckIsAscendMat(const RetinueData& main, const StuffData* mat);
    // Without `force`, asks the player first if a support retinue would be used up.
    void RequestAscendRetinueData(int64_t retinueUID, std::vector<int64_t> costUID, std::vector<Ref<Fodder>> fodderList,
                                  Action callback = {}, bool force = false);
    void RequestResetQuality(const RetinueData& retinue);
    // What a reset would refund, or nullopt if the server refuses.
    Task<std::optional<StuffData::Stuffs>> RequestResetRetinuePreviewStuff(int64_t uid);

    // RetinueQuickAscend.cpp. True if a quick ascension would use up a support retinue.
    bool SimulateQuickAscend() const;
    void RequestRetinueQuickAscend(Action callback = {});

    // --- attribute rates from the tables; 0 where there is none

    static const std::vector<config::Attribute>& FightRetinueAttributes();
    static const std::vector<config::Attribute>& SupportRetinueAttribute();
    static float GetAscendAttributeValue(int32_t ascendID, config::Attribute attribute);
    static float GetRoleAttributeValue(int32_t roleID, config::Attribute attribute);
    static float GetRetinueAttributeValue(int32_t retinueID, config::Attribute attribute, bool isFight);
    // Leaves out an attribute that the retinue lacks in either role.
    static std::vector<RetinueAttr> GetAttributeByIDAndAscendID(
        int32_t retinueID, int32_t ascendID,
        const std::vector<config::Attribute>& attributes = FightRetinueAttributes());

    // --- "new" marks, which the server keeps

    bool IsNew(const RetinueBase& retinue) const { return newRetinueUIDs_.contains(retinue.UID); }
    // New, and of a kind that the player hasn't seen in the bag yet.
    bool IsOutsideNewTag(const RetinueBase& retinue) const;
    bool HasStrongRedDot(const RetinueBase& retinue) const {
        return IsNew(retinue) && IsFirstHighestAscendRetinue(retinue);
    }
    bool IsFirstHighestAscendRetinue(const RetinueBase& retinue) const { return model_->IsFirstHighest(retinue); }
    bool HasAnyStrongRedDot() const;
    bool HasAnyOutsideNewTag() const;
    void AddShownNewRetinue(const Retinues& retinues);
    // These two don't tell the server.
    void AddNew(const RetinueBase& retinue) { newRetinueUIDs_.insert(retinue.UID); }
    void RemoveAllNewState() { newRetinueUIDs_.clear(); }
    void RemoveNewState(const RetinueBase& retinue);
    void RequestRetinueStuffNewState();
    void RequestUnsetRetinueStuffNewState(const std::vector<int64_t>& uids);

private:
    void OnModuleInitialize() override { model_ = GetModel<RetinueModel>(); }
    void OnModuleUninitialize() override;
    bool AnyNew(bool (RetinueController::*test)(const RetinueBase&) const) const;
    void VacateSlotsOf(int64_t uid);
    void AnnounceLineUp(const Action& callback);
    void ReceiveResetQuality(RetinueData& retinue, const protocol::RetinueRecycleS2C* reply);
    void ReceiveQuickAscend(const protocol::RetinueData& collection, const Action& callback);

    Ref<RetinueModel> model_ = Make<RetinueModel>();
    std::set<int64_t> newRetinueUIDs_;
    Requests requests_;
};

} // namespace client
