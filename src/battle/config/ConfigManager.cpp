/*
 * Takes in lists of records, filters them and publishes each as an immutable shared list with an
 * index by key. Skills first have their adjoining movements merged, as this is no longer possible
 * once the list is const. Every replacement is also handed to the living RecordsInUse, which keep
 * the older lists too, so pointers obtained earlier stay valid for their holders. Look-ups go
 * through the index alone, never through the lists.
 */
#include "battle/config/ConfigManager.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "battle/sparks/SparkUtility.h"
#include "battle/sparks/TriggerParam.h"
#include "battle/util/CoreExtension.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <unordered_set>

namespace battle {

namespace {

using Movement = TriggerParam::BeginMovingCls;

// `frame` points into the skill's own frame list and is only good until that list changes.
struct MovingFrame {
    FrameData* frame;
    Movement param;
};

// Returns the mergeable movements of a skill, in order.
std::vector<MovingFrame> MergeableFrames(SkillData& skill) {
    std::vector<FrameData*> frames;
    for (FrameData& frame : skill.frames) {
        const bool isMovement = !frame.triggers.empty() && frame.triggers[0].type == TriggerType::BeginMoving;
        if (isMovement && frame.moving.empty()) frames.push_back(&frame); // already merged otherwise
    }
    // A single movement has nothing to merge with and keeps its frame as it is, without steps.
    if (frames.size() < 2) return {};
    // Only the pointers are sorted; the skill's own frame list keeps its order.
    SparkUtility::SortFrames(frames);

    std::vector<MovingFrame> mergeable;
    for (FrameData* frame : frames) {
        const std::optional<Movement> param = TriggerParam::TryUnpack<Movement>(frame->triggers[0].param);
        if (param && param->CanMerge()) mergeable.push_back({frame, *param});
    }
    return mergeable;
}

// Movements from 0 to 0.2 and from 0.2 to 0.5 become one frame from 0 to 0.5 with steps of 0.2 and
// 0.3. A mergeable movement that adjoins no other is rebuilt as well, with a single step.
void MergeMovements(SkillData& skill) {
    const std::vector<MovingFrame> mergeable = MergeableFrames(skill);
    std::vector<FrameData> merged;
    Movement first;
    for (const auto& [frame, param] : mergeable) {
        // The parameters are compared with the first movement of the run, but the time with the
        // end of the run so far, which grows with each step.
        if (!merged.empty() && param.CanMergeWith(first) && Approxi(merged.back().EndTime(), frame->BeginTime())) {
            merged.back().SetEndTime(frame->EndTime());
        } else {
            merged.push_back(*frame);
            merged.back().moving.clear();
            first = param;
        }
        merged.back().moving.push_back({FP(frame->EndTime()) - FP(frame->BeginTime()), param.distance, param.avoid});
    }
    // The originals are recognised by their address. `merged` holds copies, which must be complete
    // before this removes the frames they were made from.
    std::erase_if(skill.frames, [&](const FrameData& frame) {
        return std::ranges::find(mergeable, &frame, &MovingFrame::frame) != mergeable.end();
    });
    // The merged frames go to the end of the list, not to the places of the originals.
    std::ranges::move(merged, std::back_inserter(skill.frames));
}

// Returns the name of the first field with an invalid enumeration value or a non-finite number; empty if there is none.
std::string_view FindNonsense(const TypeInfo& type, const void* value, std::string_view name) {
    // Only integers with an enumeration attached are checked against its values; plain integers
    // pass.
    if (type.enumeration && type.kind == Kind::Int32) {
        const EnumValues values = type.enumeration();
        if (std::ranges::find(values, *static_cast<const int32_t*>(value), &EnumValue::value) == values.end())
            return name;
    } else if (type.kind == Kind::Float) {
        if (!std::isfinite(*static_cast<const float*>(value))) return name;
    } else if (type.kind == Kind::Record) {
        for (const FieldInfo& field : type.fields())
            if (const auto found = FindNonsense(field.type(), field.In(value), field.name); !found.empty())
                return found;
    } else if (type.kind == Kind::List) {
        // Elements are reported under the name of their list, unless they are records, whose own
        // field is named instead.
        for (size_t i = 0; i < type.count(value); i++)
            if (const auto found = FindNonsense(type.element(), type.at(value, i), name); !found.empty()) return found;
    }
    return {};
}

} // namespace

// Validity is tested before the key is noted, so an invalid record doesn't block a later valid one
// with the same key. Among valid duplicates the first is kept.
template <class T, class K, K T::*Key>
void ConfigManager::TableOf<T, K, Key>::Set(std::string_view kind, std::vector<T> records) {
    std::unordered_set<K> keys;
    std::erase_if(records, [&](const T& record) {
        if (const std::string_view field = FindNonsense(TypeOf<T>(), &record, {}); !field.empty())
            EngineLog::Error(Format("The {0} {1} is left out: its {2} means nothing.", kind, record.*Key, field));
        else if (!keys.insert(record.*Key).second)
            EngineLog::Error(Format("The {0} {1} is there twice: the second is left out.", kind, record.*Key));
        else
            return false;
        return true;
    });
    records_ = std::make_shared<const std::vector<T>>(std::move(records));
    index_.clear();
    // The index points into the list, and for text keys it also views the strings stored there.
    // That is why it is filled only after the list has reached its final, constant place.
    for (const T& record : *records_) index_.emplace(record.*Key, &record);
}

template <class Table, class Records>
void ConfigManager::Replace(Table& table, std::string_view kind, Records records) {
    table.Set(kind, std::move(records));
    // Expired users are dropped first, so that `lock` in the loop below yields a list to add to.
    std::erase_if(users_, [](const auto& user) { return user.expired(); });
    for (const auto& user : users_) user.lock()->push_back(table.Shared());
}

std::shared_ptr<ConfigManager::RecordsInUse> ConfigManager::Use() {
    const auto all = [](const auto&... tables) { return RecordsInUse{tables.Shared()...}; };
    auto inUse = std::make_shared<RecordsInUse>(
        all(skills_, effects_, buffs_, characters_, rooms_, displays_, animations_, monsterGroups_, shakes_));
    // The manager keeps only a weak reference, so the records are released when the caller lets go
    // of the result.
    users_.push_back(inUse);
    return inUse;
}

void ConfigManager::SetConfigs(BattleTables tables) {
    // Goes through SetSkillConfigs so that the skills get their movements merged. All four lists
    // are present here, so even an empty one replaces its table.
    SetSkillConfigs(std::move(tables.skills), std::move(tables.effects), std::move(tables.buffs),
                    std::move(tables.displays));
    Replace(characters_, "character", std::move(tables.characters));
    Replace(rooms_, "room", std::move(tables.rooms));
    Replace(animations_, "animator", std::move(tables.animations));
    Replace(monsterGroups_, "group of monsters", std::move(tables.monsterGroups));
    Replace(shakes_, "shake", std::move(tables.shakes));
}

// An absent list keeps the current table, whereas a present but empty one replaces it with
// nothing.
void ConfigManager::SetSkillConfigs(std::optional<std::vector<SkillData>> skills,
                                    std::optional<std::vector<SkillData>> effects,
                                    std::optional<std::vector<BuffData>> buffs,
                                    std::optional<std::vector<DisplayConfig>> displays) {
    if (skills) {
        std::ranges::for_each(*skills, MergeMovements);
        Replace(skills_, "skill", std::move(*skills));
    }
    if (effects) Replace(effects_, "effect", std::move(*effects));
    if (buffs) Replace(buffs_, "buff", std::move(*buffs));
    if (displays) Replace(displays_, "display", std::move(*displays));
}

// Afterwards every look-up by key returns null until the table is set again, which rebuilds its
// index.
void ConfigManager::ClearAllDic() {
    const auto clear = [](auto&... tables) { (tables.ClearIndex(), ...); };
    clear(skills_, effects_, buffs_, characters_, rooms_, displays_, animations_, monsterGroups_, shakes_);
}

// Any group type other than Effect is looked up among the skills.
Maybe<const SkillData> ConfigManager::GetSkillOrEffectConfig(int32_t dataID, SkillGroupType type) const {
    return type == SkillGroupType::Effect ? GetEffectConfig(dataID) : GetSkillConfig(dataID);
}

} // namespace battle
