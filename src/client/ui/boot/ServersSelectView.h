// The server selection: new servers first, then all; a second page lists those with the player's characters.
//
//   ServersSelectView::Show(Bind<&LoginView::SelectServer>(this));
#pragma once

#include "client/ui/common/FGUIBase.h"

#include <vector>

namespace platform::ui {
class List;
}
namespace platform::ui::Login {
class UI_ServersSelectView;
}

namespace client {

struct LogicServerData;

class ServersSelectView final : public FGUIBase {
public:
    using SelectCall = Delegate<void(const LogicServerData&)>;

    using FGUIBase::Show;
    static void Show(SelectCall onSelected);

private:
    using Servers = std::vector<const LogicServerData*>;

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void ShowAllServers(const Servers& recommended, const Servers& all);
    void AddCategory(int type, const Servers& servers);
    void Fill(ui::List& list, const Servers& servers);
    void OnClickServer(ui::EventContext& context);

    Maybe<ui::Login::UI_ServersSelectView> main_;
};

} // namespace client
