// The gallery's window: all items on the right, the selected one on the left with its pages and transitions.
#pragma once

#include "platform/ui/Members.h"

#include <filesystem>
#include <string>
#include <vector>

namespace gallery {

class Browser {
public:
    Browser(std::filesystem::path folder, const std::string& first);

    void Open(const std::string& address);
    // Rebuilds the item if a layout, the theme or the icons have changed on disk.
    void LookForChanges();

private:
    void ListItems(const std::string& filter);
    void DrawRow(int index, platform::ui::Element* row);
    void ShowControls();
    void AddControl(const std::string& label, platform::ui::EventHandler call);
    std::filesystem::file_time_type NewestFile() const;

    std::filesystem::path folder_;
    std::filesystem::file_time_type seen_;
    std::string address_;
    std::vector<std::string> items_;
    base::Ref<platform::ui::Component> stage_;
    base::Ref<platform::ui::Component> shown_;
    base::Ref<platform::ui::TextInput> filter_;
    base::Ref<platform::ui::List> list_;
    base::Ref<platform::ui::List> controls_;
};

} // namespace gallery
