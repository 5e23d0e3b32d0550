// The network delay of a multiplayer run, in the top bar: of the connection, and of the battle's heartbeat request.
#pragma once

#include "ui/BattleInside.h"

namespace network {
struct PingInfo;
}

namespace platform::ui::BattleInside {

class UI_PingInfo : public UI_PingInfoBase {
public:
    void Init();
    void RefreshConnectPing(const network::PingInfo& ping);
    void RefreshOperationPing(const network::PingInfo& ping);

private:
    void OnBtnFolderClicked();
};

} // namespace platform::ui::BattleInside
