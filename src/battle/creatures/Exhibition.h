// Lets a hero present an item: the hero turns to the camera and poses, the item and its effect are shown, and the fight
// continues.
#pragma once

#include "base/Value.h"
#include "battle/Names.h"
#include "engine/core/Component.h"

#include <string>

namespace battle {

struct ExhibitDesc {
    std::string effectName;
};

// An item to show that isn't in the run's data.
enum class ExhibitionCustomDataType : int32_t { Weapon, SkillStone };
struct ExhibitionCustomData {
    ExhibitionCustomDataType type{};
    int32_t id = 0;
};

class Exhibition final : public Component {
public:
    void OnInit() override;
    void OnTick(FP deltaTime) override;

    // `data`: a Ref<SkillProto>, an ExhibitionCustomData, or a list of goods or relics.
    void Exhibit(Value data, ExhibitDesc desc = {});
    bool IsExhibiting() const { return stage_ != Stage::stopped; } // if true, the player accepts no input
    void Fly(const Value& data, const ExhibitDesc& desc);          // items fly to the hero, who continues to fight
    void OnUnloadRoom();

private:
    enum class Stage : int32_t { stopped, stageN1, stage0, stage1, stage2, stage3, stage4 };

    void Step(FP deltaTime);
    void Begin(Stage stage, FP duration);
    void Close();

    PlayerCreature* player_ = nullptr;
    Value data_;
    ExhibitDesc desc_;
    Stage stage_ = Stage::stopped;
    FP timer_;
    FP duration_;
};

} // namespace battle
