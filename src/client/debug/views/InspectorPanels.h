// The panels of the battle inspector (BattleInspectorWnd). Each rewrites its lines in Update.
#pragma once

#include "ui/BattleInside.h"

#include <cstdint>
#include <vector>

namespace platform::ui::BattleInside {

class UI_BuffPanel : public UI_BuffPanelBase {
public:
    void Init();
    void Update();

private:
    std::vector<int32_t> cidFilterSet_; // empty: all creatures
};

class UI_AttriPanel : public UI_AttriPanelBase {
public:
    void Init();
    void Update();

private:
    void OnDropdownShowBefore();
};

class UI_AffixePanel : public UI_AffixePanelBase {
public:
    void Init();
    void Update();
};

class UI_SkillPanel : public UI_SkillPanelBase {
public:
    void Update();
};

class UI_CIDPanel : public UI_CIDPanelBase {
public:
    void Init();
    void Update();

private:
    void OnDropdownShowBefore();
};

class UI_DMGPanel : public UI_DMGPanelBase {
public:
    void Update();

private:
    double lastUpdateTime_ = 0;
};

} // namespace platform::ui::BattleInside
