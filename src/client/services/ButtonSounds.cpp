#include "client/services/ButtonSounds.h"

#include "client/services/AudioManager.h"
#include "config/DataTableManager.h"
#include "config/records/SoundDefine.h"
#include "platform/ui/Button.h"

namespace client {

namespace {

void PlayDefaultButtonSound(ui::EventContext& context) {
    const ui::Element* button = nullptr;
    for (const Ref<ui::Element>& element : context.Path()) {
        if (element->CustomData().find("sfx=") != std::string::npos) return;
        if (!button) button = dynamic_cast<const ui::Button*>(element.Get());
    }
    const auto tables = config::DataTableManager::Instance().ConfigData(); // null during the first dialogs
    if (!button || !tables || !tables->Sound) return;
    const bool closes = button->Name().find("Close") != std::string::npos;
    AudioManager::Instance().PlaySound(closes ? tables->Sound->ButtonClose : tables->Sound->ButtonClick);
}

} // namespace

void AddDefaultButtonSounds(ui::Element& root) {
    root.OnClick().RemoveCapture(&PlayDefaultButtonSound); // the root outlives a restart
    root.OnClick().AddCapture(&PlayDefaultButtonSound);
}

} // namespace client
