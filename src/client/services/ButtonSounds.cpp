#include "client/services/ButtonSounds.h"

#include "client/services/AudioManager.h"
#include "config/DataTableManager.h"
#include "config/records/SoundDefine.h"
#include "platform/ui/Button.h"
#include "platform/ui/List.h"
#include "platform/ui/Root.h"

namespace client {

namespace {

bool Answers(const ui::Element& element) {
    if (&element == &ui::Root::Inst()) return false; // it only watches
    if (dynamic_cast<const ui::Button*>(&element) || element.HasListener(ui::EventType::Click)) return true;
    const auto list = dynamic_cast<const ui::List*>(element.Parent().Get());
    return list && list->HasListener(ui::EventType::ClickItem);
}

void PlayDefaultClickSound(ui::EventContext& context) {
    const ui::Element* target = nullptr;
    for (const Ref<ui::Element>& element : context.Path()) {
        if (element->CustomData().find("sfx=") != std::string::npos) return;
        if (!target && Answers(*element)) target = element.Get();
    }
    const auto tables = config::DataTableManager::Instance().ConfigData(); // null during the first dialogs
    if (!target || !tables || !tables->Sound) return;
    const bool closes = ui::Root::ClosesWindow(*target);
    AudioManager::Instance().PlaySound(closes ? tables->Sound->ButtonClose : tables->Sound->ButtonClick);
}

} // namespace

void AddDefaultClickSounds(ui::Element& root) {
    root.OnClick().RemoveCapture(&PlayDefaultClickSound); // the root outlives a restart
    root.OnClick().AddCapture(&PlayDefaultClickSound);
}

} // namespace client
