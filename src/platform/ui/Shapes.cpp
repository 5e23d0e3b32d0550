/*
 * Draws pictures, pulsing outlines and shapes with hosted content, and moves elements as a group.
 * The setters store a value and ask for a redraw, and Draw reads the stored state later. A graph
 * tells its native object when it is placed and removed. A group derives its bounds from its
 * members with EnsureBounds and passes its own moves on to them, with isMoving_ separating the two
 * directions.
 */
#include "platform/ui/Shapes.h"

#include "platform/draw/Canvas.h"
#include "platform/ui/Gears.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "platform/ui/Skin.h"
#include "platform/ui/Window.h"

#include <algorithm>
#include <cmath>

namespace platform::ui {

void Image::SetPicture(Sprite picture) {
    picture_ = std::move(picture);
    Redraw();
}

// An unknown address, or one that isn't a picture, clears the current picture.
void Image::SetUrl(std::string_view url) {
    const PackageItem* item = Package::FindByUrl(url);
    SetPicture(item && item->IsPicture() ? Package::PictureOf(*item) : Sprite());
}

void Image::SetColor(platform::Color color) {
    color_ = color;
    // Lets the gears, if there are some, take note of the new colour.
    if (HasGears()) Gears().Remember(GearKind::Color);
    Redraw();
}

void Image::SetFillAmount(float share) {
    share = std::clamp(share, 0.0f, 1.0f);
    if (fill_ == share) return;
    fill_ = share;
    Redraw();
}

void Image::SetFillMethod(FillMethod method) {
    method_ = method;
    Redraw();
}

void Image::SetSkin(std::shared_ptr<const Skin> skin) {
    skin_ = std::move(skin);
    Redraw();
}

void Image::Draw(Canvas& canvas) {
    // A partial fill without a method is drawn horizontally, so SetFillAmount has a visible effect
    // by itself.
    const FillMethod method = method_ == FillMethod::None && fill_ < 1 ? FillMethod::Horizontal : method_;
    // The pie replaces skin and picture while it is partial; a full radial fill draws them as
    // usual.
    if (method == FillMethod::Radial && fill_ < 1) {
        canvas.FillPie(Size() / 2, std::min(Width(), Height()) / 2, 0, 360 * fill_, color_);
        return;
    }
    if (method == FillMethod::Horizontal) canvas.Clip({0, 0, Width() * fill_, Height()});
    // Fills from the bottom: at height 200 and a fill of 0.25 the clip starts at 150 and is 50
    // high.
    if (method == FillMethod::Vertical) canvas.Clip({0, Height() * (1 - fill_), Width(), Height() * fill_});
    if (skin_) skin_->Draw(canvas, {0, 0, Width(), Height()}, color_);
    if (picture_) canvas.Image(picture_, {0, 0, Width(), Height()}, color_);
}

// Draws a soft pulsing outline.
void MovieClip::Draw(Canvas& canvas) {
    // The sine is mapped to 0 to 1, so the opacity below swings between 0.25 and 0.75.
    const float glow = 0.5f + 0.5f * std::sin(static_cast<float>(Root::Inst().Time()) * 3);
    canvas.StrokeRound({0, 0, Width(), Height()}, std::min(Width(), Height()) * 0.14f, 4,
                       Color().value_or(platform::Color()).WithOpacity(0.25f + 0.5f * glow));
    Root::Inst().KeepMoving();
}

void Graph::SetSkin(std::shared_ptr<const Skin> skin) {
    skin_ = std::move(skin);
    Redraw();
}

void Graph::SetColor(platform::Color color) {
    color_ = color;
    if (HasGears()) Gears().Remember(GearKind::Color);
    Redraw();
}

void Graph::SetNativeObject(Ref<Native> native) {
    if (native_ == native) return;
    // The old object is told that it has no place before the new one gets it. Setting the same
    // object again tells neither.
    if (const Ref<Native> before = std::exchange(native_, native)) before->Placed(nullptr);
    if (native) native->Placed(this);
    Redraw();
}

// Releases the native object first, so it doesn't keep a pointer to a disposed graph.
void Graph::Dispose() {
    SetNativeObject(nullptr);
    Element::Dispose();
}

void Graph::Draw(Canvas& canvas) {
    if (skin_) skin_->Draw(canvas, SpreadOf(*this), color_);
    if (native_) native_->Draw(canvas, Size());
}

// A graph without a skin only takes touches if it has listeners for them.
bool Graph::IsHitInside(Vector2 local) const {
    const bool isHeard = HasListener(EventType::Click) || HasListener(EventType::TouchBegin) || IsDraggable();
    return (isHeard || skin_) && SpreadOf(*this).Contains(local);
}

// Members aren't owned and may outlive the group, so their pointers back to it are cleared.
Group::~Group() {
    for (Element* member : members_) member->group_ = nullptr;
}

void Group::EnsureBounds() {
    if (members_.empty()) return;
    Vector2 from = members_.front()->TopLeft();
    Vector2 to = from;
    for (const Element* member : members_) {
        const Vector2 corner = member->TopLeft();
        const Vector2 end = corner + member->Size();
        from = {std::min(from.x, corner.x), std::min(from.y, corner.y)};
        to = {std::max(to.x, end.x), std::max(to.y, end.y)};
    }
    // SetTopLeft may call OnMoved, which would shift the members although only the frame around
    // them has changed.
    isMoving_ = true;
    SetSizeQuietly(to - from);
    SetTopLeft(from);
    isMoving_ = false;
}

// Multiplies through nested groups: 0.5 within 0.5 shows as 0.25.
float Group::ShownAlpha() const {
    return Alpha() * (Element::Group() ? Element::Group()->ShownAlpha() : 1);
}

void Group::OnMoved(Vector2 by) {
    if (isMoving_) return;
    for (size_t i = 0; i < members_.size(); i++) members_[i]->SetPosition(members_[i]->Position() + by);
}

} // namespace platform::ui
