// Stores the battle's own configuration: skills, buffs, characters, rooms.
//
//   ConfigManager::Instance().SetConfigs(std::move(tables));               while the client loads
//   Maybe<const SkillData> skill = ConfigManager::Instance().GetSkillConfig(id);
//
// All battles share the same records. Replaced ones are freed once no battle refers to them.
#pragma once

#include "base/Delegate.h"
#include "battle/config/BattleTables.h"
#include "engine/core/Singleton.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace battle {

class ConfigManager final : public Singleton<ConfigManager, InClient> {
public:
    // Merges consecutive movements of a skill into one, with the steps in FrameData::moving. Records with invalid
    // values or duplicate keys are skipped and logged.
    void SetConfigs(BattleTables tables);
    // Replaces the given tables and keeps the others.
    void SetSkillConfigs(std::optional<std::vector<SkillData>> skills, std::optional<std::vector<SkillData>> effects,
                         std::optional<std::vector<BuffData>> buffs,
                         std::optional<std::vector<DisplayConfig>> displays);
    // The current records. Those that replace them are added for as long as the result lives; a copy only keeps what it
    // has. Each battle holds one.
    using RecordsInUse = std::vector<std::shared_ptr<const void>>;
    std::shared_ptr<RecordsInUse> Use();
    // Clears the look-ups by key; the lists stay.
    void ClearAllDic();

    // Return null if there is no such record.
    Maybe<const SkillData> GetSkillConfig(int32_t skillID) const { return skills_.Find(skillID); }
    Maybe<const SkillData> GetEffectConfig(int32_t effectID) const { return effects_.Find(effectID); }
    Maybe<const SkillData> GetSkillOrEffectConfig(int32_t dataID, SkillGroupType type) const;
    Maybe<const BuffData> GetBuffConfig(int32_t buffDataID) const { return buffs_.Find(buffDataID); }
    Maybe<const CharacterConfig> GetCharacterConfig(int32_t characterID) const { return characters_.Find(characterID); }
    Maybe<const RoomData> GetRoomConfig(int32_t roomID) const { return rooms_.Find(roomID); }
    Maybe<const DisplayConfig> GetDisplayConfig(int32_t displayID) const { return displays_.Find(displayID); }
    Maybe<const AnimationConfig> GetAnimationConfig(std::string_view animatorName) const {
        return animations_.Find(animatorName);
    }
    Maybe<const MonsterGroup> GetMonsterGroup(int32_t monsterGroupID) const {
        return monsterGroups_.Find(monsterGroupID);
    }
    Maybe<const ShakeConfig> GetShakeConfig(int32_t shakeID) const { return shakes_.Find(shakeID); }

    // Returns the steps of a merged movement; null for other frames.
    Maybe<const std::vector<MovingData>> GetMovingData(const FrameData& frame) const {
        return frame.moving.empty() ? nullptr : &frame.moving;
    }

    const std::vector<SkillData>& Skills() const { return skills_.Records(); }
    const std::vector<SkillData>& Effects() const { return effects_.Records(); }
    const std::vector<BuffData>& Buffs() const { return buffs_.Records(); }
    const std::vector<CharacterConfig>& Characters() const { return characters_.Records(); }
    const std::vector<RoomData>& Rooms() const { return rooms_.Records(); }
    const std::vector<DisplayConfig>& Displays() const { return displays_.Records(); }
    const std::vector<MonsterGroup>& MonsterGroups() const { return monsterGroups_.Records(); }
    const std::vector<ShakeConfig>& Shakes() const { return shakes_.Records(); }

    // Sets the source of the client's texts.
    void SetLocalizerDelegate(Delegate<std::string(int32_t localizerID)> localizer) {
        localizer_ = std::move(localizer);
    }
    std::string GetLocalizedStr(int32_t localizerID) const {
        return localizer_ ? localizer_(localizerID) : std::string();
    }

private:
    template <class T, class K, K T::*Key>
    class TableOf {
        using Word = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, K>;

    public:
        void Set(std::string_view kind, std::vector<T> records);
        void ClearIndex() { index_.clear(); }
        const T* Find(Word key) const {
            const auto found = index_.find(key);
            return found == index_.end() ? nullptr : found->second;
        }
        const std::vector<T>& Records() const { return *records_; }
        std::shared_ptr<const void> Shared() const { return records_; }

    private:
        std::shared_ptr<const std::vector<T>> records_ = std::make_shared<std::vector<T>>();
        std::unordered_map<Word, const T*> index_;
    };

    template <class Table, class Records>
    void Replace(Table& table, std::string_view kind, Records records);

    TableOf<SkillData, int32_t, &SkillData::id> skills_;
    TableOf<SkillData, int32_t, &SkillData::id> effects_;
    TableOf<BuffData, int32_t, &BuffData::id> buffs_;
    TableOf<CharacterConfig, int32_t, &CharacterConfig::id> characters_;
    TableOf<RoomData, int32_t, &RoomData::ID> rooms_;
    TableOf<DisplayConfig, int32_t, &DisplayConfig::id> displays_;
    TableOf<AnimationConfig, std::string, &AnimationConfig::name> animations_;
    TableOf<MonsterGroup, int32_t, &MonsterGroup::id> monsterGroups_;
    TableOf<ShakeConfig, int32_t, &ShakeConfig::id> shakes_;
    Delegate<std::string(int32_t)> localizer_;
    std::vector<std::weak_ptr<RecordsInUse>> users_;
};

} // namespace battle
