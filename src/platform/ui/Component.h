// An element with children, in drawing order, and with controllers and transitions.
//
//   Maybe<ui::TextField> title = window->GetChild<ui::TextField>("TxtTitle");   null if missing or of another class
//   panel->AddChild(ui::Package::Create("General", "GeneralRewardCom"));
//
// Generated classes of package items derive from it; their members are bound once the whole subtree is built.
#pragma once

#include "platform/ui/Element.h"

#include <string_view>
#include <vector>

namespace platform::ui {

class Controller;
class Flow;
class ScrollPane;
class Transition;
struct Skin;

class Component : public Element {
public:
    Component();
    ~Component() override;
    ElementKind Kind() const override { return ElementKind::Component; }
    Component* AsComponent() override { return this; }

    int NumChildren() const { return static_cast<int>(children_.size()); }
    const std::vector<Ref<Element>>& Children() const { return children_; }
    Maybe<Element> GetChildAt(int index) const;
    Maybe<Element> GetChild(std::string_view name) const;
    template <class T>
    Maybe<T> GetChild(std::string_view name) const {
        return dynamic_cast<T*>(GetChild(name).Get());
    }
    int GetChildIndex(const Element* child) const; // -1 if it isn't a child
    // Removes the child from its previous parent. An existing child moves to the front.
    Element* AddChild(Ref<Element> child) { return AddChildAt(std::move(child), NumChildren()); }
    virtual Element* AddChildAt(Ref<Element> child, int index);
    virtual Ref<Element> RemoveChildAt(int index);
    void RemoveChild(Element* child);
    void RemoveChildren();
    // An index out of range is clamped.
    void SetChildIndex(Element* child, int index);

    Maybe<Controller> GetController(std::string_view name) const;
    const std::vector<Ref<Controller>>& Controllers() const { return controllers_; }
    void AddController(Ref<Controller> controller);

    Maybe<Transition> GetTransition(std::string_view name) const;
    const std::vector<Ref<Transition>>& Transitions() const { return transitions_; }
    void AddTransition(Ref<Transition> transition);

    // The registered class, such as "UI_TopBar"; empty for the toolkit's own.
    std::string_view ClassName() const { return className_; }

    // Null if the component doesn't scroll.
    Maybe<ui::ScrollPane> ScrollPane() const { return scroll_; }
    // An opaque component takes all touches inside it; others let touches through that don't hit a child.
    bool IsOpaque() const { return isOpaque_; }
    void SetOpaque(bool isOpaque) { isOpaque_ = isOpaque; }
    // Clips drawing and touches to its own rectangle.
    void SetClipped(bool isClipped);
    // Drawn behind the children.
    void SetSkin(std::shared_ptr<const Skin> skin);

    void Dispose() override;
    Element* HitTest(Vector2 pointInParent) override;
    void Draw(Canvas& canvas) override;
    void SetGreyed(bool isGreyed) override;

    // The children's origin, which moves with scrolling.
    Vector2 ContentOffset() const override;

    // Requests a new layout of a component with a frame. The toolkit's own elements call it when they change.
    void InvalidateFlow();

    // Does nothing, because drawing is always batched.

protected:
    // Called once the subtree is built. Generated classes bind their members here; overrides call the base first.
    virtual void OnConstruct() {}

    // Binds a member by its index in the package description. A class mismatch is logged and leaves it null.
    void BindMember(Maybe<Controller>& member, int index);
    void BindMember(Maybe<Transition>& member, int index);
    template <class T>
    void BindMember(Maybe<T>& member, int index) {
        Element* child = MemberAt(index);
        member = dynamic_cast<T*>(child);
        if (!member) ReportMember(index, base::TypeName<T>());
    }

    // Returns a member whose class is in the same package. Its type may be incomplete here: Element is a component's
    // first base, so the address is the object's own. A class mismatch is logged and returns null.
    void* ComponentMember(int index, std::string_view className) const;

    void OnAdded() override;
    void OnRemoved() override;
    void OnSizeSet(Vector2 before) override;
    bool IsHitInside(Vector2 local) const override;
    virtual void DrawBehind(Canvas& canvas);
    virtual void PageChanged(Controller* controller);
    virtual void ChildResized(Element* child); // also called when it is shown or hidden

    std::vector<Ref<Element>> children_;

private:
    friend class Controller;
    friend class Element;
    friend class Flow;
    friend class ItemBuilder;
    friend class List;
    friend class Root;
    friend class ui::ScrollPane;

    void SiblingChanged(Element* child, const Rect& from, const Rect& to);
    Element* MemberAt(int index) const;
    void ReportMember(int index, std::string_view expected) const;

    // Keeps the described children alive as long as the component, so that member pointers never dangle.
    std::vector<Ref<Element>> members_;
    std::vector<Ref<Controller>> memberControllers_;
    std::vector<Ref<Transition>> memberTransitions_;
    std::string_view className_; // as registered; empty for the toolkit's own
    std::vector<Ref<Controller>> controllers_;
    std::vector<Ref<Transition>> transitions_;
    std::shared_ptr<const Skin> skin_;
    Ref<Flow> flow_; // null without a frame

protected:
    Ref<ui::ScrollPane> scroll_;
    bool isOpaque_ = false;
    bool isClipped_ = false;
};

} // namespace platform::ui
