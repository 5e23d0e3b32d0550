// Shows why the servers are closed and for how long. It checks again by itself and goes on when they open.
#pragma once

#include "client/ui/common/FGUIBase.h"

#include <functional>

namespace platform::ui::PreLoad {
class UI_MaintenanceAnnouncer;
}
namespace protocol {
struct EntryRsp;
struct MaintainInfo;
} // namespace protocol

namespace client {

class MaintenanceAnnouncer final : public FGUIBase {
public:
    // Gets the entry server's reply after the maintenance.
    using EndCall = std::function<void(const protocol::EntryRsp&)>;

    using FGUIBase::Show;
    static void Show(const protocol::MaintainInfo& info, EndCall maintainEndCall);
    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void RefreshContent(const std::string& content);
    void RefreshSocial();
    void RefreshTime();

    Task<> CheckAgain(bool isAskedFor);
    void SetEndTime(int64_t endTime);
    void OnTryLoginBtnClick();
    void OnSocialBtnClick();
    Task<> RequestSocialURL();

    Maybe<ui::PreLoad::UI_MaintenanceAnnouncer> main_;
    std::string channel_;
    std::string layoutContent_; // for an announcement without a text in the player's language
    int64_t serverEndTime_ = 0; // in seconds of game time
    Subscription atEnd_;
    bool isChecking_ = false;
};

} // namespace client
