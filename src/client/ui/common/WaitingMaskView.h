// Blocks input while a reply, a purchase or an advert is awaited. Reasons are counted: the mask stays until each has
// been withdrawn as often as it was given.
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
    // Takes the request's key (network/MsgRecord.h). A request blocks all touches, even while the mask otherwise lets
    // them through.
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
