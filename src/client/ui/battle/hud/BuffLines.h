// The rows of a BuffBar. The first row shows small groups as single icons and turns a growing group into a stack icon
// with a count; the other rows hold up to two stack icons each.
//
// The owner updates its record of displayed buffs before it calls AddBuffs or RemoveBuffs.
#pragma once

#include "client/ui/battle/hud/BuffIcon.h"
#include "client/ui/battle/hud/BuffIconList.h"

#include <functional>

namespace client {

class BaseBuffLine {
public:
    BaseBuffLine(ui::Component& bar, const BuffInfoManager& displayedBuffs);
    virtual ~BaseBuffLine() = default;

    virtual bool IsSatisfyAddCondition(const BuffIcon& kind, int32_t num) const = 0;
    virtual bool IsSatisfyRemoveCondition(const BuffIcon& kind, int32_t num) const = 0;
    virtual void AddBuffs(const BuffIcon& kind, int32_t num) = 0;
    virtual void RemoveBuffs(const BuffIcon& kind, int32_t num) = 0;
    virtual void Clear() { stackIcons_.Clear(); }

    // The row gives up a kind with all its buffs. The handler may add to this row again.
    std::function<void(const BuffIcon& kind, int32_t count)> OnDiscardBuff;

protected:
    // Adds the kind's stack icon if necessary, and shows the displayed count on it.
    void ShowStack(const BuffIcon& kind);
    void DiscardStack(BuffIcon kind);
    // Returns the width that the stack icons take.
    float ArrangeStacks() const;

    ui::Component& bar_;
    const BuffInfoManager& displayedBuffs_;
    BuffIconList<ui::BattleInside::UI_BuffNum> stackIcons_;
};

class FirstBaseBuffLine final : public BaseBuffLine {
public:
    using BaseBuffLine::BaseBuffLine;
    bool IsSatisfyAddCondition(const BuffIcon& kind, int32_t num) const override;
    bool IsSatisfyRemoveCondition(const BuffIcon& kind, int32_t num) const override;
    void AddBuffs(const BuffIcon& kind, int32_t num) override;
    void RemoveBuffs(const BuffIcon& kind, int32_t num) override;
    void Clear() override;

private:
    void GrowSingles(const BuffIcon& kind);
    void CheckStackIcons();
    void Arrange() const;

    BuffIconList<ui::BattleInside::UI_BuffIcon> singleIcons_{bar_, "UI_BuffIcon"};
};

class OtherBuffLine final : public BaseBuffLine {
public:
    using BaseBuffLine::BaseBuffLine;
    bool IsSatisfyAddCondition(const BuffIcon& kind, int32_t num) const override;
    bool IsSatisfyRemoveCondition(const BuffIcon& kind, int32_t num) const override;
    void AddBuffs(const BuffIcon& kind, int32_t num) override;
    void RemoveBuffs(const BuffIcon& kind, int32_t num) override;
};

} // namespace client
