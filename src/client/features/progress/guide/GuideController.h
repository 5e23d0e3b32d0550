// Records the tutorial's progress on the device and on the server, and counts the actions that guides wait for:
//
//   GuideController::Instance().AddWeaponTakeOnTimes(weapon->Quality());     after the server's successful reply
//
// GuideManager decides when a guide starts and ends.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/progress/guide/GuideModel.h"
#include "client/services/FrameBatch.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"

namespace client {

class GuideController final : public BaseController<GuideController> {
public:
    GuideController();
    ~GuideController() override;

    void InitByGuideData(const protocol::InitGameGuideDataS2C& data) { model_->Init(data); }

    // --- guides and comics

    bool IsGuideFinished(int32_t guideID) const;
    // The guides of a frame share one request. If it fails, the lists are compared when the player next enters the
    // adventure page.
    void RequestSetGuideProgress(int32_t guideID);
    void RequestUnsetGuideProgress(int32_t guideID);
    // Fetches the server's list, unless nothing has been sent since the last time.
    void RequestGetGuideFinished();
    bool HasPlayedComic(std::string_view comicName) const;
    void RequestPlayedComic(const std::string& comicName);

    // --- counters. They are filled at the login and never sent back

    int32_t& WeaponStrengthenTimes() { return model_->WeaponStrengthenTimes; }
    int32_t& TotalAfkAccelerateTimes() { return model_->TotalAfkAccelerateTimes; }
    int32_t& TotalAfkRewardTimes() { return model_->TotalAfkRewardTimes; }
    int32_t& TotalAfkUpgradeTimes() { return model_->TotalAfkUpgradeTimes; }
    int32_t& SkillStoneAscendTimes() { return model_->SkillStoneAscendTimes; }
    int32_t& SkillStoneStrengthenTimes() { return model_->SkillStoneStrengthenTimes; }

    int32_t GetWeaponTakeOnTimes(config::Quality quality) const;
    int32_t GetAllQualityWeaponTakOnTimes() const;
    void AddWeaponTakeOnTimes(config::Quality quality) { ++model_->QualityToWeaponTakeOnTimes[quality]; }
    int32_t GetAwakenActiveTimes(int32_t heroID) const;
    void AddAwakenActiveTimes(int32_t heroID) { ++model_->HeroIdToAwakenActiveTimes[heroID]; }
    int32_t GetGashaponTimes(int32_t poolID) const;
    int32_t GetTotalGashaponTimes() const;
    void AddGashaponTimes(int32_t poolID, int32_t times) { model_->PoolIdToGashaponTimes[poolID] += times; }

    bool NeedSync = false; // progress has been sent since the last comparison with the server's list

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void SendProgress();
    void SendFinished();
    void SendUnfinished();

    Ref<GuideModel> model_;
    std::vector<int32_t> setGuideProgressList_;
    std::vector<int32_t> unsetGuideProgressList_;
    FrameBatch progressBatch_;
    Requests requests_;
    OwnerScope session_;
};

} // namespace client
