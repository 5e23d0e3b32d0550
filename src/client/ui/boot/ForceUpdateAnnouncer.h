// Tells the player that the servers require a newer version, what is new and where to get it. It can't be closed.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::PreLoad {
class UI_UpdateAnnouncer;
}

namespace client {

class ForceUpdateAnnouncer final : public FGUIBase {
public:
    using FGUIBase::Show;
    // The text holds all languages (AnnouncedText.h).
    static void Show(const std::string& content, Action onClickGoUpdateBtn);
    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void RefreshBtn();

    Maybe<ui::PreLoad::UI_UpdateAnnouncer> main_;
};

} // namespace client
