/*
 * Lets a person search the package items, look at one with sample content, and try its pages and
 * transitions. ListItems gathers the matching names and builds a row for each, and a click on a
 * row leads to Open, which replaces the shown item and has ShowControls rebuild the buttons.
 * LookForChanges reloads the packages and opens the same address again when the time from
 * NewestFile differs from the one in seen_. The caller decides how often that check runs.
 */
#include "Browser.h"

#include "Sample.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "platform/ui/Shapes.h"
#include "platform/ui/Theme.h"

#include <algorithm>

namespace gallery {

using namespace platform;
using base::Make;

namespace {

// Width of the panel beside the 1080 wide stage, in layout units.
constexpr float Side = 640;

template <class T>
Ref<T> Add(ui::Component* parent, const Rect& place) {
    const Ref<T> element = Make<T>();
    element->SetSize(place.Size());
    element->SetTopLeft(place.Corner());
    parent->AddChild(element);
    return element;
}

// The row is 600 wide and its text 570, which leaves 14 free on the left and 16 on the right.
Ref<ui::Button> MakeRow(std::string_view skin) {
    const Ref<ui::Button> row = Make<ui::Button>();
    row->SetOpaque(true);
    row->SetSize(Side - 40, 52);
    row->SetSkin(ui::Theme::Get().Surface(skin));
    const Ref<ui::TextField> title = Add<ui::TextField>(row, {14, 0, Side - 70, 52});
    title->SetName("title");
    title->SetFormat(ui::Theme::Get().Text("body"));
    title->SetAutoSize(ui::TextAutoSize::Shrink);
    title->SetSingleLine(true);
    return row;
}

} // namespace

// NewestFile reads folder_, so folder_ must stay declared before seen_ in the class: members are
// initialised in that order.
Browser::Browser(std::filesystem::path folder, const std::string& first)
    : folder_(std::move(folder)), seen_(NewestFile()) {
    ui::Root& root = ui::Root::Inst();
    // The layout of 1720 by 1920 is exactly twice the window, so everything appears at half size.
    root.SetScreen(860, 960, {1080 + Side, 1920});
    const auto ground = Add<ui::Graph>(&root, {0, 0, 1080 + Side, 1920});
    ground->SetSkin(ui::Theme::Get().Surface("header"));
    stage_ = Add<ui::Component>(&root, {0, 0, 1080, 1920});
    // Keeps an item larger than the stage from covering the panel.
    stage_->SetClipped(true);

    const auto field = Add<ui::Graph>(&root, {1100, 20, Side - 40, 64});
    field->SetSkin(ui::Theme::Get().Surface("field"));
    filter_ = Add<ui::TextInput>(&root, {1120, 20, Side - 80, 64});
    filter_->SetFormat(ui::Theme::Get().Text("body"));
    filter_->SetPrompt("Search");
    // The handlers hold this, so the browser must stay at its address for as long as the elements
    // can call them.
    filter_->OnChanged().Add([this] { ListItems(filter_->Text()); });

    list_ = Add<ui::List>(&root, {1100, 100, Side - 40, 1060});
    list_->SetItemRenderer([this](int index, ui::Element* row) { DrawRow(index, row); });
    controls_ = Add<ui::List>(&root, {1100, 1180, Side - 40, 720});
    controls_->SetGaps(6, 0);
    // The list has to be filled first, because without a given address the first of items_ is
    // opened.
    ListItems({});
    Open(first.empty() ? items_.front() : first);
}

// Both sides are compared in lower case, so "hall/ma" finds "Hall/Main". An empty filter is found
// in every name and therefore lists everything except pictures.
void Browser::ListItems(const std::string& filter) {
    const auto lower = [](std::string text) {
        // The lambda takes an unsigned char because std::tolower is undefined for negative values,
        // which a plain char can have.
        std::transform(text.begin(), text.end(), text.begin(),
                       [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
        return text;
    };
    items_.clear();
    for (const ui::Package* package : ui::Package::All())
        for (const auto& item : package->Items())
            if (const std::string name = package->Name() + "/" + item->Name;
                !item->IsPicture() && lower(name).find(lower(filter)) != std::string::npos)
                items_.push_back(name);
    // Limited to 400 rows; the filter finds the others.
    list_->RemoveChildren();
    // Row i shows items_[i]. items_ itself keeps all matches, also those beyond the limit.
    for (size_t i = 0; i < std::min<size_t>(items_.size(), 400); i++) {
        const Ref<ui::Button> row = MakeRow("card");
        DrawRow(static_cast<int>(i), row);
        list_->AddChild(row);
    }
}

// The handler captures a copy of the address, since items_ is rebuilt with each change of the
// filter.
void Browser::DrawRow(int index, ui::Element* row) {
    const std::string address = items_[static_cast<size_t>(index)];
    row->SetText(address);
    row->OnClick().Set([this, address] { Open(address); });
}

// LookForChanges passes address_ itself, which the assignment leaves as it is. The address is
// stored before the item is created, so one that yields nothing is tried again after the next
// reload.
void Browser::Open(const std::string& address) {
    address_ = address;
    // The old item goes before the new one is made, so the stage holds one at a time.
    if (shown_) shown_->Dispose();
    shown_ = ui::Package::CreateFromUrl(address);
    if (!shown_) return;
    FillWithSamples(shown_);
    stage_->AddChild(shown_);
    shown_->Center();
    ShowControls();
}

void Browser::AddControl(const std::string& label, ui::EventHandler call) {
    const Ref<ui::Button> row = MakeRow("button.quiet");
    row->SetText(label);
    row->OnClick().Set(std::move(call));
    controls_->AddChild(row);
}

// Each button captures a Ref, which keeps its controller or transition alive while the button
// exists.
void Browser::ShowControls() {
    controls_->RemoveChildren();
    for (const Ref<ui::Controller>& controller : shown_->Controllers())
        AddControl(controller->Name() + ": " + controller->SelectedPage(), [controller](ui::EventContext& context) {
            // Steps through the pages in a circle: with three pages the index goes 0, 1, 2 and
            // back to 0.
            controller->SetSelectedIndex((controller->SelectedIndex() + 1) % controller->PageCount());
            // The sender is the clicked row, so its label follows the new page without rebuilding
            // the buttons.
            context.Sender()->SetText(controller->Name() + ": " + controller->SelectedPage());
        });
    for (const Ref<ui::Transition>& transition : shown_->Transitions())
        AddControl("play " + transition->Name(), [transition] { transition->Play(); });
}

std::filesystem::file_time_type Browser::NewestFile() const {
    std::filesystem::file_time_type newest{};
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder_))
        if (entry.is_regular_file()) newest = std::max(newest, entry.last_write_time());
    return newest;
}

void Browser::LookForChanges() {
    const auto newest = NewestFile();
    if (newest == seen_) return;
    // Remembered before the reload, so one change causes one reload.
    seen_ = newest;
    // Must come before Open, which creates the item from the packages as they are then.
    ui::Package::ReloadAll();
    Open(address_);
}

} // namespace gallery
