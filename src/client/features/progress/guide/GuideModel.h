// The player's tutorial progress: the finished guides and comics, and how often the player did what guides wait for.
#pragma once

#include "client/archive/Archive.h"
#include "config/enums/Quality.h"
#include "framework/mvc/BaseModel.h"

#include <map>
#include <string>
#include <vector>

namespace protocol {
struct GuideData;
struct InitGameGuideDataS2C;
} // namespace protocol

namespace client {

class GuideModel final : public BaseModel, public IExposable {
public:
    std::vector<int32_t> FinishedGuideIDs; // the only field that is kept on the device
    std::vector<std::string> FinishedComics;
    int32_t WeaponStrengthenTimes = 0;
    int32_t TotalAfkAccelerateTimes = 0;
    int32_t TotalAfkRewardTimes = 0;
    int32_t TotalAfkUpgradeTimes = 0;
    int32_t SkillStoneAscendTimes = 0;
    int32_t SkillStoneStrengthenTimes = 0;
    std::map<config::Quality, int32_t> QualityToWeaponTakeOnTimes;
    std::map<int32_t, int32_t> HeroIdToAwakenActiveTimes;
    std::map<int32_t, int32_t> PoolIdToGashaponTimes;

    void Init(const protocol::InitGameGuideDataS2C& data);
    // Merges the finished guides of client and server on both sides.
    void SyncFinishedGuideIDs(std::vector<int32_t> serverIDs);

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;

private:
    void InitGuideData(const protocol::GuideData* guide);
};

} // namespace client
