// The player's settings, client tuning values and developer switches, shared by all battles.
//
//   Settings::Instance().InitPrefs(prefs);       once, during client start
//   if (Settings::Instance().NoHurt) return;
//
// Switches that belong to a battle are in BattleSettings and are reset for each battle.
#pragma once

#include "base/Enum.h"
#include "base/math/FP.h"
#include "engine/core/Singleton.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// Stores the player's settings.
class IPlayerPrefs {
public:
    virtual ~IPlayerPrefs() = default;
    virtual void SetInt(const std::string& key, int32_t value) = 0;
    virtual int32_t GetInt(const std::string& key, int32_t defaultValue) = 0;
    virtual void SetBool(const std::string& key, bool value) = 0;
    virtual bool GetBool(const std::string& key, bool defaultValue) = 0;
};

enum class ControllMode : int32_t {
    Casual, // the hero fights by itself
    Expert,
};
BASE_ENUM(ControllMode, Casual, Expert)

enum class ScreenResolution : int32_t { Low, High, LowApproximately, HighApproximately };
BASE_ENUM(ScreenResolution, Low, High, LowApproximately, HighApproximately)

enum class GraphicsQuality : int32_t { Low, Middle, High };
BASE_ENUM(GraphicsQuality, Low, Middle, High)

// Which threads search paths. The results are the same.
enum class PathFindingMode : int32_t { MainThread, MultiThreads, SingleWorkThread };
BASE_ENUM(PathFindingMode, MainThread, MultiThreads, SingleWorkThread)

class Settings final : public Singleton<Settings, InClient> {
public:
    std::string InputRecordSavePath; // folder of the action logs; none are written if it is empty
    bool DebugSkill = false;
    bool IsBehaviourTreeProcessLogEnabled = false;
    bool DebugNavigation = false;
    bool NoHurt = false;
    bool PlayerNoHurt = false;
    bool PlayerBehavior = true;
    bool MonsterBehavior = true;
    std::vector<int32_t> AssignedRoomID; // by floor; overrides the run's own rooms
    int32_t AssignedLayoutID = 0;        // layout of the next room that loads
    bool DebugBuff = false;
    bool SkipBossAnim = false;
    bool SkipStory = false;
    base::FP DamageStatisticsSection = 5; // seconds
    float HitEffectOffset = 0;
    float SkillSoundPitchRange = 0;
    float DropGatheringRadius = 0;
    float GateDelayTime = 0;
    float BossGateDelayTime = 3;
    float GlobalLevitateHeight = 0;
    base::FP MoveCollisionInterval = 0.1;
    base::FP SpawnFirstMonstersDelay = 0.5;
    engine::PathFindingMode PathFindingMode = engine::PathFindingMode::SingleWorkThread;

    void InitPrefs(std::shared_ptr<IPlayerPrefs> prefs);
    engine::ControllMode ControlMode() const { return controlMode_; }
    engine::ScreenResolution ScreenResolution() const { return screenResolution_; }
    void SetScreenResolution(engine::ScreenResolution value);
    engine::GraphicsQuality GraphicsQuality() const { return graphicsQuality_; }
    void SetGraphicsQuality(engine::GraphicsQuality value);

private:
    std::shared_ptr<IPlayerPrefs> prefs_;
    engine::ControllMode controlMode_ = engine::ControllMode::Casual;
    engine::ScreenResolution screenResolution_ = engine::ScreenResolution::Low;
    engine::GraphicsQuality graphicsQuality_ = engine::GraphicsQuality::Middle;
};

class BattleSettings final : public Singleton<BattleSettings> {
public:
    bool AutoDoorOpenning = true; // off while a story keeps the gates closed
    bool IsCreatureBehaviorsEnabled = true;
    bool IsMonsterBehaviorsEnabled = true;

    void Reset() { AutoDoorOpenning = IsCreatureBehaviorsEnabled = IsMonsterBehaviorsEnabled = true; }
};

} // namespace engine
