// A hero shows something off: it turns to the camera, strikes a pose, the thing and its effect are shown, and the fight
// goes on.
#pragma once

#include "base/Value.h"
#include "battle/Names.h"
#include "engine/core/Component.h"

#include <string>

namespace battle {

struct ExhibitDesc {
    std::string effectName;
};

// What to show when there is no record of it in the run.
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
    bool IsExhibiting() const { return stage_ != Stage::stopped; } // then the player takes no input
    void Fly(const Value& data, const ExhibitDesc& desc);          // the things fly to the hero, who goes on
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
