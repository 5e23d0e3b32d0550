// What the cheat panel does to a run: percentages on properties, invincibility, tokens, relics, and hidden parts of the
// battle's interface. It works under the same conditions as the console.
#pragma once

#include "base/Enum.h"
#include "client/Names.h"
#include "framework/mvc/BaseController.h"

#include <array>
#include <cstdint>

namespace client {

class HackController final : public BaseController<HackController> {
public:
    enum class PropertyType : int32_t { Attack, MaxHP, Defend };
    enum class UIController : int32_t {
        DPQuest,
        DamageText, // this and the next are only recorded
        PickText,
        Joystick,
        BtnSpecial,
        StageProgressInfo,
        BtnSetting,
    };
    enum class PrivilegeType : int32_t { Invincible, Add1000Silver, Add10Dice };
    static constexpr int32_t PropertyTypes = 3;
    static constexpr int32_t UIControllers = 7;
    static constexpr int32_t PrivilegeTypes = 3;

    // The current change in percent points. A change of c stands for |c| stacks of a global buff.
    int32_t PlayerStateChange(PropertyType property) const { return playerChanges_[static_cast<size_t>(property)]; }
    int32_t EnemyStateChange(PropertyType property) const { return enemyChanges_[static_cast<size_t>(property)]; }

    void IncreasePlayerProperty(PropertyType property, int32_t percent);
    void DecreasePlayerProperty(PropertyType property, int32_t percent) { IncreasePlayerProperty(property, -percent); }
    void IncreaseEnemyProperty(PropertyType property, int32_t percent);
    void DecreaseEnemyProperty(PropertyType property, int32_t percent) { IncreaseEnemyProperty(property, -percent); }

    void SetPlayerInvincible(); // or vulnerable again
    void AddItem(int32_t id, int32_t num);
    // The card's relic, at a random level.
    void IncreaseRelicCard(int32_t cardID);
    void DecreaseRelicCard(int32_t cardID);

    // True hides it.
    void SetUIControllerState(UIController part, bool isHidden);
    bool UIControllerState(UIController part) const { return isHidden_[static_cast<size_t>(part)]; }
    bool AreAllHidden() const;

    // After a run: shows everything again and forgets the changes.
    void Reset();

private:
    using Changes = std::array<int32_t, PropertyTypes>;

    Changes playerChanges_{};
    Changes enemyChanges_{};
    std::array<bool, UIControllers> isHidden_{};
    bool isInvincible_ = false; // by this panel
};

BASE_ENUM(HackController::PropertyType, Attack, MaxHP, Defend)

} // namespace client
