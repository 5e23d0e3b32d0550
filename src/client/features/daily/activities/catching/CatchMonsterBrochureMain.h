// Which monsters of each hunting ground were ever caught, with a reward for a full page.
#pragma once

#include "client/ui/common/FGUIBase.h"

#include <vector>

namespace config {
struct CatchMonsterManualDefine;
struct CatchMonsterRegionDefine;
} // namespace config
namespace platform::ui::CatchMonster {
class UI_CatchMonsterBrochureMain;
class UI_MonsterHandbookCom;
} // namespace platform::ui::CatchMonster

namespace client {

class CatchMonsterBrochureMain final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnCmd(const ViewCmd& cmd) override;
    void Refresh();
    void FillMonsters();
    // `caught`: the monsters of this kind that were ever caught.
    void FillMonster(ui::CatchMonster::UI_MonsterHandbookCom& cell, const config::CatchMonsterManualDefine& monster,
                     const std::vector<int32_t>& caught);
    void ClaimReward();

    std::vector<const config::CatchMonsterRegionDefine*> regions_;
    size_t regionIdx_ = 0;
    Maybe<ui::CatchMonster::UI_CatchMonsterBrochureMain> main_;
};

} // namespace client
