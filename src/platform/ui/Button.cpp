/*
 * Draws the interactive elements and turns taps and touches into state. Setters store a value and
 * ask for a redraw, and the drawing methods work out the look from the stored fields. A button
 * also mirrors its state into its "button" controller. A slider is a progress bar whose value
 * comes from the finger. Code that sets a selection or value raises no Changed event on the
 * element; taps and touches do, once the new state is stored.
 */
#include "platform/ui/Button.h"

#include "platform/draw/Canvas.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Gears.h"
#include "platform/ui/Root.h"
#include "platform/ui/Theme.h"

#include <algorithm>
#include <cmath>

namespace platform::ui {

void Button::SetMode(ButtonMode mode) {
    mode_ = mode;
    if (mode == ButtonMode::Common) isSelected_ = false;
    ShowState();
}

// isSelected_ is set before the controller is told, because the page change calls back into the
// lambda of SetRelatedPage. Deselecting leaves the controller on its page.
void Button::SetSelected(bool isSelected) {
    if (mode_ == ButtonMode::Common || isSelected_ == isSelected) return;
    isSelected_ = isSelected;
    ShowState();
    if (related_ && isSelected) related_->SetSelectedIndex(relatedPage_);
}

void Button::SetRelatedPage(Controller* controller, int page) {
    related_ = Ref<Controller>(controller);
    relatedPage_ = page;
    if (mode_ == ButtonMode::Common) mode_ = ButtonMode::Radio;
    if (!controller) return;
    // Writes isSelected_ directly: SetSelected would select the page again from within its own
    // change.
    const auto follow = [this] {
        isSelected_ = related_ && related_->SelectedIndex() == relatedPage_;
        ShowState();
    };
    follow();
    controller->OnChanged().Add(Bind(this, follow));
}

void Button::SetText(std::string_view text) {
    title_ = text;
    if (HasGears()) Gears().Remember(GearKind::Text);
    if (Element* child = GetChild("title")) child->SetText(text);
}

void Button::SetIcon(std::string_view url) {
    icon_ = url;
    if (HasGears()) Gears().Remember(GearKind::Icon);
    if (Element* child = GetChild("icon")) child->SetIcon(url);
}

void Button::SetGreyed(bool isGreyed) {
    Component::SetGreyed(isGreyed);
    ShowState();
}

void Button::SetSelectedSkin(std::shared_ptr<const Skin> skin) {
    selectedSkin_ = std::move(skin);
    Redraw();
}

void Button::Press(bool isPressed) {
    if (isPressed_ == isPressed) return;
    isPressed_ = isPressed;
    ShowState();
}

// Selected and pressed count as the same "down" state: a greyed, selected button gets
// "selectedDisabled", a pressed one "down". Without a "button" controller there is only the
// redraw.
void Button::ShowState() {
    Redraw();
    Controller* state = GetController("button");
    if (!state) return;
    const bool isDown = isSelected_ || isPressed_;
    const char* page = IsGreyed() ? (isDown ? "selectedDisabled" : "disabled") : isDown ? "down" : "up";
    state->TrySetSelectedPage(page);
}

// A tap turns a radio button on but never off, so a second tap changes nothing and raises no
// event. A check button flips each time.
void Button::Clicked() {
    if (!changesOnClick_ || mode_ == ButtonMode::Common) return;
    const bool now = mode_ == ButtonMode::Radio || !isSelected_;
    if (now == isSelected_) return;
    SetSelected(now);
    Raise(EventType::Changed);
}

// The reference keeps the button alive while handlers run, as they may drop the last other one.
// release_ holds the delayed call so that Dispose can cancel it.
void Button::FireClick(bool showPress, bool runHandlers) {
    const Ref<Element> keep(this);
    if (showPress) {
        Press(true);
        release_ = Root::Inst().CallLater(0.1f, Bind(this, [this] { Press(false); }));
    }
    if (runHandlers) RaiseUpwards(EventType::Click);
}

void Button::Dispose() {
    release_.Cancel();
    related_ = nullptr;
    Component::Dispose();
}

void Button::Draw(Canvas& canvas) {
    if (isPressed_) {
        // A pressed button is drawn slightly smaller.
        constexpr float by = 0.96f;
        // The offset centres the smaller picture: a button 100 wide is drawn 96 wide, starting at
        // 2.
        canvas.Place({{by, 0}, {0, by}, Size() * ((1 - by) / 2)});
    }
    Component::Draw(canvas);
}

void Button::DrawBehind(Canvas& canvas) {
    const Controller* state = GetController("button");
    // ShowState selects "down" for a mere press too, so a press is ruled out here; a common button
    // counts as on only if the page was selected otherwise.
    const bool isOn =
        isSelected_ || (mode_ == ButtonMode::Common && state && !isPressed_ && state->SelectedPage() == "down");
    if (isOn && selectedSkin_)
        selectedSkin_->Draw(canvas, {0, 0, Width(), Height()});
    else
        Component::DrawBehind(canvas);
}

void ProgressBar::SetMin(double min) {
    min_ = min;
    ShowValue();
}

void ProgressBar::SetMax(double max) {
    max_ = max;
    ShowValue();
}

void ProgressBar::SetValue(double value) {
    tween_.Cancel();
    value_ = value;
    ShowValue();
}

// value_ may lie outside the range and is only limited here: with a range of 100 to 200, 150 gives
// 0.5 and 250 gives 1.
double ProgressBar::Share() const {
    return max_ > min_ ? std::clamp((value_ - min_) / (max_ - min_), 0.0, 1.0) : 0;
}

void ProgressBar::TweenValue(double to, float seconds, base::Delegate<void(double)> step, Action done) {
    tween_ = Root::Inst().Animate(seconds,
                                  Bind(this,
                                       [this, from = value_, to, step = std::move(step)](float share) {
                                           // SetValue would cancel the tween that is running this,
                                           // so value_ is set directly. From 20 to 80, a share of
                                           // 0.5 gives 50.
                                           value_ = from + (to - from) * share;
                                           ShowValue();
                                           if (step) step(value_);
                                       }),
                                  std::move(done));
}

void ProgressBar::ShowValue() {
    Redraw();
}

void ProgressBar::Dispose() {
    tween_.Cancel();
    Component::Dispose();
}

void ProgressBar::DrawBehind(Canvas& canvas) {
    const Theme& theme = Theme::Get();
    const Rect all{0, 0, Width(), Height()};
    if (const auto track = theme.Surface("bar")) track->Draw(canvas, all);
    const auto fill = theme.Surface("bar.fill");
    const float inset = std::min(4.0f, Height() * 0.14f);
    const float width = (Width() - inset * 2) * static_cast<float>(Share());
    if (!fill || width <= 0) return;
    // Keeps the rounded ends undistorted by clipping the bar.
    const Canvas::Scope scope(canvas);
    canvas.Clip({inset, inset, width, Height() - inset * 2});
    // The fill is drawn at least as wide as it is high, and the clip cuts off the rest: a bar of
    // 200 by 20 at 5% draws 14.4 and shows 9.72.
    fill->Draw(canvas, {inset, inset, std::max(width, Height() - inset * 2), Height() - inset * 2});
}

Slider::Slider() {
    SetOpaque(true);
    OnTouchBegin().AddCapture([this](EventContext& context) {
        context.CaptureTouch();
        Touch(context);
    });
    OnTouchMove().AddCapture([this](EventContext& context) { Touch(context); });
    OnTouchEnd().AddCapture([this] { Raise(EventType::GripRelease); });
}

// The grip is as wide as the slider is high, and its centre follows the finger. At 200 by 40 it
// can travel 160, so a finger at x = 100 gives (100 - 20) / 160 = 0.5. The minimum of 1 avoids
// dividing by zero.
void Slider::Touch(EventContext& context) {
    const float grip = Height();
    const float range = std::max(1.0f, Width() - grip);
    const double share = std::clamp((RootToLocal(context.position).x - grip / 2) / range, 0.0f, 1.0f);
    double value = min_ + (max_ - min_) * share;
    if (wholeNumbers_) value = std::round(value);
    if (value == value_) return;
    SetValue(value);
    Raise(EventType::Changed);
}

void Slider::DrawBehind(Canvas& canvas) {
    const Theme& theme = Theme::Get();
    const float grip = Height();
    const float along = (Width() - grip) * static_cast<float>(Share());
    const Rect track{grip / 4, Height() * 0.32f, Width() - grip / 2, Height() * 0.36f};
    if (const auto bar = theme.Surface("bar")) bar->Draw(canvas, track);
    // The fill ends under the middle of the grip: at 200 by 40 and half the range it runs from 10
    // to 100, the grip from 80 to 120.
    if (const auto fill = theme.Surface("bar.fill"))
        fill->Draw(canvas, {track.x, track.y, along + grip / 4, track.height});
    if (const auto handle = theme.Surface("grip")) handle->Draw(canvas, {along, 0, grip, Height()});
}

ComboBox::ComboBox() {
    SetOpaque(true);
    OnClick().AddCapture([this] { Open(); });
}

void ComboBox::SetItems(std::vector<std::string> items) {
    items_ = std::move(items);
    // The selection is kept by index, not by text. Index 5 with three new items becomes 0; an
    // empty list gives -1 and a blank text.
    if (selected_ >= static_cast<int>(items_.size())) selected_ = -1;
    if (selected_ < 0 && !items_.empty()) selected_ = 0;
    SetText(selected_ >= 0 ? items_[static_cast<size_t>(selected_)] : std::string());
}

void ComboBox::ApplyListChange() {
    if (!dropDown_) return;
    Root::Inst().HidePopup(dropDown_);
    Open();
}

void ComboBox::SetSelectedIndex(int index) {
    if (index < -1 || index >= static_cast<int>(items_.size())) return;
    selected_ = index;
    SetText(index >= 0 ? items_[static_cast<size_t>(index)] : std::string());
}

std::string ComboBox::Value() const {
    return selected_ >= 0 && selected_ < static_cast<int>(values_.size()) ? values_[static_cast<size_t>(selected_)]
                                                                          : std::string();
}

// values_ runs parallel to items_, so the place of the first match is the item's index. An unknown
// value leaves the selection alone.
void ComboBox::SetValue(std::string_view value) {
    const auto found = std::find(values_.begin(), values_.end(), value);
    if (found != values_.end()) SetSelectedIndex(static_cast<int>(found - values_.begin()));
}

void ComboBox::SetText(std::string_view text) {
    text_ = text;
    Redraw();
}

// Builds the list anew from the current items. Its height includes margins of 8 above and below:
// three rows of 72 make 232.
void ComboBox::Open() {
    const TextFormat format = Theme::Get().Text("body");
    dropDown_ = base::Make<Component>();
    dropDown_->SetOpaque(true);
    dropDown_->SetSkin(Theme::Get().Surface("popup"));
    const float row = std::max(72.0f, Height());
    for (size_t i = 0; i < items_.size(); i++) {
        const Ref<Button> choice = base::Make<Button>();
        choice->SetOpaque(true);
        choice->SetSize(Width() - 16, row);
        choice->SetTopLeft({8, 8 + row * static_cast<float>(i)});
        if (static_cast<int>(i) == selected_) choice->SetSkin(Theme::Get().Surface("row.selected"));
        const Ref<TextField> title = base::Make<TextField>();
        title->SetName("title");
        title->SetFormat(format);
        title->SetSize(choice->Width() - 32, row);
        title->SetTopLeft({16, 0});
        title->SetVAlign(TextVAlign::Middle);
        title->SetAutoSize(TextAutoSize::Shrink);
        title->SetSingleLine(true);
        title->SetText(items_[i]);
        choice->AddChild(title);
        choice->OnClick().Set(Bind(this, [this, i] { Pick(static_cast<int>(i)); }));
        dropDown_->AddChild(choice);
    }
    dropDown_->SetSize(Width(), row * static_cast<float>(items_.size()) + 16);
    Root::Inst().ShowPopup(dropDown_, this);
}

// The list is closed and the index stored before Changed is raised, so handlers see the final
// state. Picking the selected item again raises nothing.
void ComboBox::Pick(int index) {
    const Ref<Element> keep(this);
    Root::Inst().HidePopup(dropDown_);
    const bool isNew = index != selected_;
    SetSelectedIndex(index);
    if (isNew) Raise(EventType::Changed);
}

// The list is shown through Root and isn't a child, so Component::Dispose wouldn't reach it.
void ComboBox::Dispose() {
    if (dropDown_) dropDown_->Dispose();
    dropDown_ = nullptr;
    Component::Dispose();
}

void ComboBox::DrawBehind(Canvas& canvas) {
    const Theme& theme = Theme::Get();
    if (const auto field = theme.Surface("field")) field->Draw(canvas, {0, 0, Width(), Height()});
    const TextFormat format = theme.Text("body");
    canvas.Text(text_, {20, Height() / 2 + format.size * 0.35f}, {.size = format.size, .color = format.color});
    const float x = Width() - 40;
    const float y = Height() / 2;
    const Vector2 arrow[] = {{x - 12, y - 6}, {x + 12, y - 6}, {x, y + 9}};
    canvas.FillConvex(arrow, theme.Color("accent"));
}

} // namespace platform::ui
