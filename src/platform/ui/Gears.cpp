/*
 * Ties properties of an element to the selected pages of controllers. A gear holds its values by
 * page index, and Apply passes the one for the controller's current page to Write. Display gears
 * hold page lists instead; ApplyDisplay combines them into one visibility flag. In the other
 * direction, Remember reads the element's current value into the selected page, except while Apply
 * is writing.
 */
#include "platform/ui/Gears.h"

#include "platform/ui/Component.h"
#include "platform/ui/Controller.h"

#include <algorithm>

namespace platform::ui {

void Gears::ShowOn(Controller* controller, std::vector<int> pages) {
    gears_.push_back({controller, GearKind::Display, std::move(pages), {}, {}});
    ApplyDisplay();
}

void Gears::Add(Controller* controller, GearKind kind, std::map<int, GearValue> pages) {
    // The value that the element has now becomes `other`, which Apply uses for pages without an
    // entry.
    gears_.push_back({controller, kind, {}, std::move(pages), Read(kind)});
    Apply(controller);
}

const std::vector<int>* Gears::ShownOn() const {
    // Gives the pages of the first Display gear only. The pointer can dangle once another gear is
    // added.
    for (const Gear& gear : gears_)
        if (gear.kind == GearKind::Display) return &gear.shownOn;
    return nullptr;
}

void Gears::Apply(const Controller* controller) {
    // A loop by index, because applying a gear may change the list.
    for (size_t i = 0; i < gears_.size(); i++) {
        if (gears_[i].controller != controller) continue;
        if (gears_[i].kind == GearKind::Display) {
            ApplyDisplay();
            continue;
        }
        const auto page = gears_[i].pages.find(controller->SelectedIndex());
        // A copy, because a write that changes the list could leave a reference dangling.
        const GearValue value = page != gears_[i].pages.end() ? page->second : gears_[i].other;
        isApplying_ = true;
        Write(gears_[i].kind, value);
        isApplying_ = false;
    }
}

void Gears::ApplyDisplay() {
    bool isShown = true;
    // All Display gears must agree: with pages {0, 1} on page 1 and {2} on page 0, the element is
    // hidden. Without any such gear it is shown.
    for (const Gear& gear : gears_)
        if (gear.kind == GearKind::Display)
            isShown &= std::find(gear.shownOn.begin(), gear.shownOn.end(), gear.controller->SelectedIndex()) !=
                       gear.shownOn.end();
    if (owner_->isShownByPages_ == isShown) return;
    owner_->isShownByPages_ = isShown;
    owner_->OnVisibleChanged();
    if (Component* parent = owner_->Parent()) parent->InvalidateFlow();
    owner_->Redraw();
}

void Gears::Remember(GearKind kind) {
    if (isApplying_) return;
    // If two controllers have gears of this kind, the value is stored for the selected page of
    // both.
    for (Gear& gear : gears_)
        if (gear.kind == kind) gear.pages[gear.controller->SelectedIndex()] = Read(kind);
}

GearValue Gears::Read(GearKind kind) const {
    GearValue value;
    switch (kind) {
    case GearKind::Display: break;
    case GearKind::Position: value.numbers = {owner_->X(), owner_->Y()}; break;
    case GearKind::Size: value.numbers = {owner_->Width(), owner_->Height()}; break;
    case GearKind::Scale: value.numbers = {owner_->ScaleX(), owner_->ScaleY()}; break;
    case GearKind::Alpha: value.numbers[0] = owner_->Alpha(); break;
    case GearKind::Rotation: value.numbers[0] = owner_->Rotation(); break;
    // The flag is stored as 0 or 1, which Write turns back with `!= 0`.
    case GearKind::Greyed: value.numbers[0] = owner_->IsGreyed(); break;
    case GearKind::Color: value.color = owner_->Color().value_or(platform::Color()); break;
    case GearKind::Text: value.text = owner_->Text(); break;
    case GearKind::Icon: value.text = owner_->Icon(); break;
    }
    return value;
}

void Gears::Write(GearKind kind, const GearValue& value) {
    const Vector2 numbers{value.numbers[0], value.numbers[1]};
    switch (kind) {
    case GearKind::Display: break;
    case GearKind::Position: owner_->SetPosition(numbers); break;
    case GearKind::Size: owner_->SetSize(numbers); break;
    case GearKind::Scale: owner_->SetScale(numbers); break;
    case GearKind::Alpha: owner_->SetAlpha(numbers.x); break;
    case GearKind::Rotation: owner_->SetRotation(numbers.x); break;
    case GearKind::Greyed: owner_->SetGreyed(numbers.x != 0); break;
    case GearKind::Color: owner_->SetColor(value.color); break;
    case GearKind::Text: owner_->SetText(value.text); break;
    case GearKind::Icon: owner_->SetIcon(value.text); break;
    }
}

} // namespace platform::ui
