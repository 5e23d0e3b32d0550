// What an item gained by ascending: its attributes before and after, and its new affixes. The rows appear one after
// another.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"
#include "client/ui/common/RowCascade.h"

namespace platform::ui {
class List;
class Transition;
} // namespace platform::ui

namespace client {

class SkillStone;

class AscendResultView : public FGUIBase {
protected:
    // The entrance animation starts the rows and the glow behind the item at these labels.
    struct Entrance {
        Maybe<ui::Transition> transition;
        const char* rowsLabel;
        const char* glowLabel;
        Maybe<ui::List> rows;
        Maybe<ui::Graph> glow;
    };
    void Play(const Entrance& entrance);
    // Runs the parameter at that position, an Action.
    void OnHide() override;

private:
    void Reveal(ui::List& rows);

    RowCascade cascade_;
    HostedEffect glow_;
};

class WeaponAscendAttrView final : public AscendResultView {
public:
    static void Show(int64_t weaponUID, Action onClose = {});

private:
    void OnShow() override;
};

class RetinueAscendAttrView final : public AscendResultView {
public:
    static void Show(int64_t retinueUID, Action onClose = {});

private:
    void OnShow() override;
};

class SkillStoneAscendSuccessView final : public AscendResultView {
public:
    static void Show(SkillStone& now, Action closeCall);

private:
    void OnShow() override;
};

} // namespace client
