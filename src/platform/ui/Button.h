// Interactive elements: buttons, progress bars, sliders and combo boxes.
//
//   lock->SetMode(ButtonMode::Check);
//   lock->OnClick().Set(Bind<&Cell::Lock>(this));     lock->IsSelected() has changed already when this runs
#pragma once

#include "base/Subscription.h"
#include "platform/ui/Component.h"

#include <string>
#include <vector>

namespace platform::ui {

enum class ButtonMode : uint8_t { Common, Check, Radio };

class Button : public Component {
public:
    ElementKind Kind() const override { return ElementKind::Button; }

    ButtonMode Mode() const { return mode_; }
    void SetMode(ButtonMode mode);
    bool IsSelected() const { return isSelected_; }
    // Doesn't raise Changed.
    void SetSelected(bool isSelected);
    // If off, taps run the handlers but don't change the selection.
    void SetChangeStateOnClick(bool changes) { changesOnClick_ = changes; }
    // Binds the selection to a controller's page: the button is selected while the page is shown, and a tap selects the
    // page.
    void SetRelatedPage(Controller* controller, int page);

    std::string Text() const override { return title_; }
    void SetText(std::string_view text) override;
    std::string Title() const { return title_; }
    void SetTitle(std::string_view text) { SetText(text); }
    std::string Icon() const override { return icon_; }
    void SetIcon(std::string_view url) override;
    void SetGreyed(bool isGreyed) override;

    void FireClick(bool showPress = false, bool runHandlers = true) override;

    void SetSelectedSkin(std::shared_ptr<const Skin> skin);
    void Draw(Canvas& canvas) override;
    void Dispose() override;

protected:
    void DrawBehind(Canvas& canvas) override;

private:
    friend class Root;
    void Press(bool isPressed);
    void Clicked(); // runs before the handlers
    void ShowState();

    std::string title_;
    std::string icon_;
    std::shared_ptr<const Skin> selectedSkin_;
    base::Subscription release_;
    Ref<Controller> related_;
    int relatedPage_ = 0;
    ButtonMode mode_ = ButtonMode::Common;
    bool isSelected_ = false;
    bool isPressed_ = false;
    bool changesOnClick_ = true;
};

class ProgressBar : public Component {
public:
    ElementKind Kind() const override { return ElementKind::ProgressBar; }

    double Min() const { return min_; }
    double Max() const { return max_; }
    double Value() const { return value_; }
    void SetMin(double min);
    void SetMax(double max);
    void SetValue(double value);
    // Animates in real time; `step` receives the intermediate values. A new tween replaces the running one.
    void TweenValue(double to, float seconds, base::Delegate<void(double)> step = {}, Action done = {});
    // 0 to 1; 0 if the range is empty.
    double Share() const;

    void Dispose() override;

protected:
    void DrawBehind(Canvas& canvas) override;
    virtual void ShowValue();

    double min_ = 0;
    double max_ = 100;
    double value_ = 0;

private:
    base::Subscription tween_;
};

class Slider : public ProgressBar {
public:
    ElementKind Kind() const override { return ElementKind::Slider; }
    Slider();

    void SetWholeNumbers(bool whole) { wholeNumbers_ = whole; }
    EventListener& OnGripRelease() { return On(EventType::GripRelease); }

protected:
    void DrawBehind(Canvas& canvas) override;

private:
    void Touch(EventContext& context);

    bool wholeNumbers_ = false;
};

class ComboBox : public Component {
public:
    ElementKind Kind() const override { return ElementKind::ComboBox; }
    ComboBox();

    const std::vector<std::string>& Items() const { return items_; }
    const std::vector<std::string>& Values() const { return values_; }
    // The drop-down shows new items when it is next opened, or at once after ApplyListChange.
    void SetItems(std::vector<std::string> items);
    void SetValues(std::vector<std::string> values) { values_ = std::move(values); }
    void ApplyListChange();
    int SelectedIndex() const { return selected_; }
    void SetSelectedIndex(int index);
    std::string Value() const; // of the selected item
    void SetValue(std::string_view value);
    std::string Text() const override { return text_; }
    void SetText(std::string_view text) override;

    void Dispose() override;

protected:
    void DrawBehind(Canvas& canvas) override;

private:
    void Open();
    void Pick(int index);

    std::vector<std::string> items_;
    std::vector<std::string> values_;
    std::string text_;
    int selected_ = -1;
    Ref<Component> dropDown_;
};

} // namespace platform::ui
