// Simple elements: pictures, shapes and groups.
#pragma once

#include "platform/draw/Picture.h"
#include "platform/ui/Element.h"

#include <vector>

namespace platform::ui {

struct Skin;

enum class FillMethod : uint8_t { None, Horizontal, Vertical, Radial };

class Image : public Element {
public:
    ElementKind Kind() const override { return ElementKind::Image; }

    void SetPicture(Sprite picture);
    void SetUrl(std::string_view url);
    void SetSkin(std::shared_ptr<const Skin> skin);
    std::optional<platform::Color> Color() const override { return color_; }
    void SetColor(platform::Color color) override;
    // Visible fraction, 0 to 1.
    float FillAmount() const { return fill_; }
    void SetFillAmount(float share);
    void SetFillMethod(FillMethod method);

    void Draw(Canvas& canvas) override;

protected:
    bool IsHitInside(Vector2) const override { return false; } // pictures let touches through

private:
    Sprite picture_;
    std::shared_ptr<const Skin> skin_;
    platform::Color color_;
    float fill_ = 1;
    FillMethod method_ = FillMethod::None;
};

// An animated picture.
class MovieClip : public Image {
public:
    ElementKind Kind() const override { return ElementKind::MovieClip; }
    void Draw(Canvas& canvas) override;
};

// Content that a graph can host: a model, an effect, a video.
class Native : public base::Object {
public:
    virtual void Draw(Canvas& canvas, Vector2 size) = 0;
    virtual void Placed(Element* /*where*/) {}
};

// A shape, a position marker, or the host of a native object.
class Graph : public Element {
public:
    ElementKind Kind() const override { return ElementKind::Graph; }

    void SetSkin(std::shared_ptr<const Skin> skin);
    std::optional<platform::Color> Color() const override { return color_; }
    void SetColor(platform::Color color) override;

    Maybe<Native> NativeObject() const { return native_.Get(); }
    void SetNativeObject(Ref<Native> native);

    void Dispose() override;
    void Draw(Canvas& canvas) override;

protected:
    bool IsHitInside(Vector2 local) const override;

private:
    std::shared_ptr<const Skin> skin_;
    platform::Color color_;
    Ref<Native> native_;
};

// Elements that move, hide and fade together. They remain children of the group's parent.
class Group : public Element {
public:
    ElementKind Kind() const override { return ElementKind::Group; }
    ~Group() override;

    const std::vector<Element*>& Members() const { return members_; }
    // Updates its position and size from its members; call it after they have changed.
    void EnsureBounds();
    float ShownAlpha() const;

protected:
    void OnMoved(Vector2 by) override;
    bool IsHitInside(Vector2) const override { return false; }

private:
    friend class Element;

    std::vector<Element*> members_;
    bool isMoving_ = false;
};

} // namespace platform::ui
