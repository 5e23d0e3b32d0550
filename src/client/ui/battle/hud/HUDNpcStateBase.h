// The simple bars of monsters and of summoned creatures, with a countdown for those that have a time limit.
#pragma once

#include "client/ui/battle/hud/HUDCreatureStateBase.h"

namespace platform::ui::BattleInside {
class UI_SimpleStateBar;
}

namespace client {

class HUDNpcStateBase : public HUDCreatureStateBase {
public:
    void EnableCountdown(bool enabled);
    void SetCountdownPercent(float percent); // 0 to 1

protected:
    enum class Kind { Monster, MonsterToken, FriendToken }; // the pages of m_MonsterType
    explicit HUDNpcStateBase(Kind kind);

private:
    ui::BattleInside::UI_SimpleStateBar& Bar() const;
};

class HUDMonsterState final : public HUDNpcStateBase {
public:
    HUDMonsterState() : HUDNpcStateBase(Kind::Monster) {}
};

class HUDMonsterTokenState final : public HUDNpcStateBase {
public:
    HUDMonsterTokenState() : HUDNpcStateBase(Kind::MonsterToken) {}
};

class HUDFriendTokenState final : public HUDNpcStateBase {
public:
    HUDFriendTokenState() : HUDNpcStateBase(Kind::FriendToken) {}
};

} // namespace client
