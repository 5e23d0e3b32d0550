// Lays out and draws arbitrary text in a rich text field, as markup and as a variable's value, and searches its links.
#include "base/EngineLog.h"
#include "platform/draw/Canvas.h"
#include "platform/ui/Members.h"
#include "platform/ui/Root.h"

using namespace platform;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    base::EngineLog::SetQuiet(true);
    const std::string text(reinterpret_cast<const char*>(data), size);
    static const auto field = [] {
        auto made = base::Make<ui::RichTextField>();
        ui::Root::Inst().AddChild(made);
        return made;
    }();
    field->SetSize(200, 300);
    for (const ui::TextAutoSize autoSize : {ui::TextAutoSize::Height, ui::TextAutoSize::Shrink}) {
        field->SetAutoSize(autoSize);
        field->SetText(text);
        ui::Root::Inst().DrawFrame();
        field->SetTemplate("[b]{name}[/b] " + text);
        field->SetVar("name", text).FlushVars();
        ui::Root::Inst().DrawFrame();
    }
    ui::Root::Inst().Touch(0, TouchPhase::Began, {20, 20});
    ui::Root::Inst().Touch(0, TouchPhase::Ended, {20, 20});
    return 0;
}
