// Keeps the player from acting while something is awaited: a reply, a purchase, an advertisement. It stays for as long
// as a reason is left, and a reason that was given twice is taken back twice.
//
//   const Subscription waiting = WaitingMaskView::ShowWhile("WaitListRegion");     ends with its owner
#pragma once

#include "base/Subscription.h"
#include "client/ui/common/FGUIBase.h"

#include <string>

namespace platform::ui::General {
class UI_WaitingMask;
}

namespace client {

class WaitingMaskView : public FGUIBase {
public:
    static void Show(const std::string& key);
    static void Close(const std::string& key);
    [[nodiscard]] static Subscription ShowWhile(std::string key);
    // By the request's key (network/MsgRecord.h). A request blocks every touch, also while the mask lets others
    // through.
    static void ShowRequest(const std::string& key);
    static void CloseRequest(const std::string& key);
    static void CloseAll();
    static bool HasKey(std::string_view key);

    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    Maybe<ui::General::UI_WaitingMask> main_;
};

} // namespace client
