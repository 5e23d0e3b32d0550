#include "client/features/daily/activities/views/ActivityHost.h"

#include "client/ui/common/FGUIBase.h"
#include "platform/ui/Loader.h"

namespace client {

ui::Component* ActivityHost::Load(ui::Loader& loader, std::string_view url) {
    loader.SetUrl(url);
    if (!loader.Component()) return nullptr;
    loader.CopyRelationToContent();
    loader.HandleComponentScreenSize();
    return loader.Component();
}

bool ActivityHost::RefreshIfFor(const ui::Component& content, const Object& shown) {
    if (!helper_ || !helper_->IsFor(shown) || &helper_->Com() != &content) return false;
    helper_->Refresh();
    return true;
}

void ActivityHost::Take(Ref<ActivityWndHelperBase> helper) {
    helper_ = std::move(helper);
    if (!helper_) return;
    view_.FindTopBar(helper_->Com());
    helper_->Refresh();
}

void ActivityHost::Close() {
    if (helper_) helper_->OnClose();
    Clear();
}

void ActivityHost::Clear() {
    if (const Ref<ActivityWndHelperBase> last = std::exchange(helper_, nullptr)) last->Dispose();
}

} // namespace client
