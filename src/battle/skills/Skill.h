// A skill or an effect at work.
#pragma once

#include <vector>
#include "base/Enum.h"
#include "battle/rundata/SkillProto.h"
#include "battle/skills/SkillDataWrapper.h"
#include "battle/sparks/Spark.h"
#include "engine/physics/Shapes.h"

#include <memory>

namespace battle {

enum class SkillAttributes : int32_t { OpenIgnoreList };
BASE_ENUM(SkillAttributes, OpenIgnoreList)

class Skill : public Spark {
public:
    std::unique_ptr<SkillDataWrapper> data;

    Skill* RootSkill() { return this; } // the one that all this began with
    const Skill* RootSkill() const { return this; }
    bool IsMoves() const { return data->rawData->IsMoves(); }
    SkillType Type() const { return data->rawData->type; }
    int32_t DataID() const override { return data->rawData->id; }
    int32_t DataCombineID() const { return data->rawData->DataCombineID(); }
    // What launched it: that of a weapon or a stone, or none.
    Ref<SkillProto> GetSkillProto() const { return NotBuilt("Skill.GetSkillProto"); }
    void EnableAttribute(SkillAttributes, bool) { NotBuilt("Skill.EnableAttribute"); }
    // Whom it doesn't hit again.
    std::vector<BattleCreature*> GetIgnoreList() const { return NotBuilt("Skill.GetIgnoreList"); }
    void ClearIgnoreList() { NotBuilt("Skill.ClearIgnoreList"); }
    bool TryGetFirstCircle(Circle&) const { return NotBuilt("Skill.TryGetFirstCircle"); }
    void AddAlter(int32_t /*alterID*/) { NotBuilt("Skill.AddAlter"); }
};

} // namespace battle
