// A row of the character's level track: the level, its rewards, and what a new world opens there.
#pragma once

#include "client/features/progress/character/LevelNode.h"
#include "config/records/I18n.h"
#include "ui/AdventureLv.h"

namespace platform::ui::AdventureLv {

class UI_ComUnlockItem : public UI_ComUnlockItemBase {
public:
    void Refresh(std::string_view icon, const config::I18n& title);
};

class UI_LevelNode : public UI_LevelNodeBase {
public:
    void Refresh(const client::LevelNode& node);

private:
    void AddWorldUnlocks(const config::WorldGrowDefine& world);
};

} // namespace platform::ui::AdventureLv
