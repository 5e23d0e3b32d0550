// The base of all UI elements: position, appearance, a data slot and listeners.
//
//   icon->SetPosition({40, 20});            units of the root, 1080 wide; y grows downwards
//   icon->SetData(itemId);                  any value; stays while a list keeps the element for later
//   icon->OnClick().Set(Bind<&Bag::Open>(this));
//
// Elements are reference-counted. Dispose ends an element and its descendants immediately: it leaves the screen and
// gets no more events, transitions or gestures, but its members stay readable.
#pragma once

#include "platform/math/Color.h"
#include "platform/math/Rect.h"
#include "platform/ui/Event.h"

#include <optional>
#include <string>
#include <string_view>

namespace platform {
class Canvas;
class Picture;
struct Placement;
} // namespace platform

namespace platform::ui {

class Component;
class Controller;
class FrameDrawing;
class Gears;
class Group;
class PackageItem;
class Relations;
struct DrawnPart;
struct ElementDesign;

enum class ElementKind : uint8_t {
    Component,
    Button,
    ProgressBar,
    Slider,
    ComboBox,
    List,
    Text,
    RichText,
    TextInput,
    Loader,
    Image,
    MovieClip,
    Graph,
    Group,
};

class Element : public base::Object {
public:
    Element();
    ~Element() override;

    virtual ElementKind Kind() const = 0;
    template <class T>
    Maybe<T> As() {
        return dynamic_cast<T*>(this);
    }

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    // A case-insensitive prefix test.
    bool IsNameStartWith(std::string_view text) const;
    // A unique id.
    const std::string& Id() const;
    // The package item it was built from, and the item's address; null and empty for plain elements.
    const PackageItem* Item() const { return item_; }
    std::string ResourceUrl() const;

    // Null for the root and for a loader's content.
    Maybe<Component> Parent() const { return parent_ ? parent_->AsComponent() : nullptr; }
    virtual Component* AsComponent() { return nullptr; }
    Maybe<ui::Group> Group() const { return group_; }
    void SetGroup(ui::Group* group);
    bool IsInside(const Element* ancestor) const; // also true for the element itself
    void RemoveFromParent();
    bool IsOnScreen() const; // part of the root's tree
    bool IsShown() const;    // on screen, and no ancestor hides it
    virtual void Dispose();
    bool IsDisposed() const { return isDisposed_; }

    // Position of the top left corner, or of the pivot if that is the anchor.
    float X() const { return Settled().x_; }
    float Y() const { return Settled().y_; }
    Vector2 Position() const { return {X(), Y()}; }
    void SetX(float x) { SetPosition({x, Y()}); }
    void SetY(float y) { SetPosition({X(), y}); }
    void SetPosition(Vector2 position);
    void SetXY(float x, float y) { SetPosition({x, y}); }
    void SetTopLeft(Vector2 corner);
    Vector2 TopLeft() const;

    float Width() const { return Settled().width_; }
    float Height() const { return Settled().height_; }
    Vector2 Size() const { return {Width(), Height()}; }
    void SetWidth(float width) { SetSize({width, Height()}); }
    void SetHeight(float height) { SetSize({Width(), height}); }
    void SetSize(Vector2 size);
    void SetSize(float width, float height) { SetSize({width, height}); }
    // The size in the layout, before any change at runtime.
    Vector2 DesignSize() const { return designSize_; }
    float ActualWidth() const { return Width() * scale_.x; }
    float ActualHeight() const { return Height() * scale_.y; }
    void Center(); // in its parent

    Vector2 Pivot() const { return pivot_; }
    void SetPivot(Vector2 share, bool isAnchor);
    void SetPivot(Vector2 share) { SetPivot(share, isPivotAnchor_); }

    Vector2 Scale() const { return scale_; }
    float ScaleX() const { return scale_.x; }
    float ScaleY() const { return scale_.y; }
    void SetScale(Vector2 scale);
    void SetScale(float x, float y) { SetScale({x, y}); }
    float Rotation() const { return rotation_; }
    void SetRotation(float degrees); // clockwise
    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha);

    // The element's own flag; a controller, a group or a parent may still hide it.
    bool IsVisible() const { return isVisible_; }
    void SetVisible(bool isVisible);
    // Visible, not considering its ancestors.
    bool IsVisibleInParent() const;
    bool IsTouchable() const { return isTouchable_; }
    void SetTouchable(bool isTouchable) { isTouchable_ = isTouchable; }
    // Appearance only: a greyed element still takes taps, so that it can explain a refusal.
    bool IsGreyed() const { return isGreyed_; }
    virtual void SetGreyed(bool isGreyed);
    // Neither greyed nor untouchable.
    bool IsEnabled() const { return !isGreyed_ && isTouchable_; }
    void SetEnabled(bool isEnabled) {
        SetGreyed(!isEnabled);
        SetTouchable(isEnabled);
    }

    // User data. The layout's custom data is a separate text.
    const Value& Data() const { return data_; }
    void SetData(Value data) { data_ = std::move(data); }
    const std::string& CustomData() const { return customData_; }
    void SetCustomData(std::string text) { customData_ = std::move(text); }

    // Icon and text of a component; ignored by elements without them.
    virtual std::string Icon() const { return {}; }
    virtual void SetIcon(std::string_view) {}
    virtual std::string Text() const { return {}; }
    virtual void SetText(std::string_view) {}
    virtual std::optional<platform::Color> Color() const { return std::nullopt; }
    virtual void SetColor(platform::Color) {}

    EventListener& On(EventType type);
    EventListener& OnClick() { return On(EventType::Click); }
    EventListener& OnTouchBegin() { return On(EventType::TouchBegin); }
    EventListener& OnTouchMove() { return On(EventType::TouchMove); }
    EventListener& OnTouchEnd() { return On(EventType::TouchEnd); }
    EventListener& OnRollOut() { return On(EventType::RollOut); }
    EventListener& OnClickLink() { return On(EventType::ClickLink); }
    EventListener& OnChanged() { return On(EventType::Changed); }
    EventListener& OnDragStart() { return On(EventType::DragStart); }
    EventListener& OnDragMove() { return On(EventType::DragMove); }
    EventListener& OnDragEnd() { return On(EventType::DragEnd); }
    EventListener& OnPositionChanged() { return On(EventType::PositionChanged); }
    EventListener& OnSizeChanged() { return On(EventType::SizeChanged); }
    bool HasListener(EventType type) const;
    // Notifies its own listeners only.
    void Raise(EventType type, Value data = {});
    // Notifies its listeners and those of all ancestors, as a touch does.
    void RaiseUpwards(EventType type, Value data = {});
    // Simulates a click.
    virtual void FireClick(bool showPress = false, bool runHandlers = true);

    // A draggable element follows the finger. A handler may reposition it on every move without ending the drag.
    bool IsDraggable() const { return isDraggable_; }
    void SetDraggable(bool isDraggable) { isDraggable_ = isDraggable; }
    void StopDrag();

    // Converts points between this element, the root and other elements.
    Vector2 LocalToRoot(Vector2 point = {}) const;
    Vector2 RootToLocal(Vector2 point) const;
    Vector2 LocalTo(const Element* other, Vector2 point) const;
    Vector2 GetMiddlePos() const; // its middle, in the root's units

    ui::Relations& Relations();
    bool HasRelations() const { return relations_ != nullptr; }
    ui::Gears& Gears();
    bool HasGears() const { return gears_ != nullptr; }
    // The pages on which it is visible; nullopt if no controller affects its visibility.
    std::optional<std::vector<int>> DisplayPages() const;

    // The origin of its content.
    virtual Vector2 ContentOffset() const { return {}; }

    // Returns the innermost touchable element at a point in its parent's units, or null.
    virtual Element* HitTest(Vector2 pointInParent);
    // Draws in local units; transform, alpha and greying are already applied.
    virtual void Draw(Canvas&) {}
    void DrawInParent(Canvas& canvas);
    Placement PlaceInParent() const;
    // Renders the element alone, even if it isn't on the screen.
    Ref<Picture> Capture(float pixelsPerUnit = 1);
    // Marks its appearance as changed.
    void Redraw();

protected:
    // Hooks for classes with logic of their own; call the base.
    virtual void OnVisibleChanged() {}
    virtual void OnMoved(Vector2 /*by*/) {}
    virtual void OnSizeSet(Vector2 /*before*/) {}
    virtual void OnBuilt(const ElementDesign&) {} // after it was placed in its parent according to the design
    virtual void OnAdded() {}                     // added to the screen
    virtual void OnRemoved() {}                   // removed from the screen
    // Applies a list's pending layout to this element's position.
    virtual void Settle() const;
    virtual bool IsHitInside(Vector2 local) const;
    void MarkUnsettled() const { isUnsettled_ = true; }

    // Sets a size that follows from the content, without marking it as explicitly set.
    void SetSizeQuietly(Vector2 size);

private:
    friend class Component;
    friend class Controller;
    friend class Flow;
    friend class FrameDrawing;
    friend class ui::Gears;
    friend class ui::Group;
    friend class ui::Relations;
    friend class ItemBuilder;
    friend class List;
    friend class Loader;
    friend class Root;
    friend class Transition;

    const Element& Settled() const {
        if (isUnsettled_) [[unlikely]]
            Settle();
        return *this;
    }
    Vector2 AnchorOffset() const { return isPivotAnchor_ ? pivot_ * Vector2{width_, height_} : Vector2(); }
    void Placed(Vector2 from);
    void TellScreen(bool isOnScreen);

    std::string name_;
    mutable std::string id_;
    std::string customData_;
    const PackageItem* item_ = nullptr;
    Element* parent_ = nullptr; // a component or a loader
    ui::Group* group_ = nullptr;
    Value data_;
    std::vector<std::pair<EventType, std::unique_ptr<EventListener>>> listeners_;
    std::unique_ptr<ui::Relations> relations_;
    std::unique_ptr<ui::Gears> gears_;
    std::unique_ptr<DrawnPart> drawn_; // null until it is drawn

    float x_ = 0;
    float y_ = 0;
    float width_ = 0;
    float height_ = 0;
    Vector2 designSize_;
    Vector2 pivot_;
    Vector2 scale_{1, 1};
    float rotation_ = 0;
    float alpha_ = 1;
    int relatives_ = 0; // elements whose relations follow this one
    bool isPivotAnchor_ = false;
    bool isVisible_ = true;
    bool isShownByPages_ = true;
    bool isTouchable_ = true;
    bool isGreyed_ = false;
    bool isDraggable_ = false;
    bool isDisposed_ = false;
    bool wasOnScreen_ = false;
    bool isChanged_ = true; // it or something inside it has changed since it was last drawn
    mutable bool isUnsettled_ = false;
};

} // namespace platform::ui
