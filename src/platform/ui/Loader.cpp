/*
 * Turns an address into a child component or a picture and shows it as one element. SetUrl empties
 * the loader, looks the address up through Package and ends with content_, picture_ or a call to
 * LoadExternal. PlaceContent applies the fit to content until ownsContentSize_ is set; from then
 * on a resize goes to the content's relations instead. A picture isn't an element, so Draw works
 * out its rectangle from the fit at each call.
 */
#include "platform/ui/Loader.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "platform/draw/Canvas.h"
#include "platform/ui/Art.h"
#include "platform/ui/Component.h"
#include "platform/ui/Gears.h"
#include "platform/ui/Package.h"
#include "platform/ui/Relations.h"
#include "platform/ui/Root.h"

#include <cmath>

namespace platform::ui {

// Other references may keep the content alive longer than the loader, so its pointer back is
// cleared. Dispose already empties released_, so the callback doesn't run twice.
Loader::~Loader() {
    if (content_) content_->parent_ = nullptr;
    if (released_) released_();
}

void Loader::SetUrl(std::string_view url) {
    if (url_ == url) {
        const bool failed = !url_.empty() && !content_ && !picture_ && !Package::FindByUrl(url_);
        if (failed) LoadExternal(); // it may be available by now
        return;
    }
    Empty();
    url_ = url;
    if (HasGears()) Gears().Remember(GearKind::Icon);
    if (url_.empty()) return;
    const PackageItem* item = Package::FindByUrl(url_);
    if (!item) return LoadExternal();
    if (item->IsPicture()) return SetPicture(Package::PictureOf(*item));
    content_ = Package::CreateFromUrl(url_);
    if (!content_) return;
    content_->parent_ = this;
    PlaceContent();
    OnContentMade();
    if (IsOnScreen()) content_->TellScreen(true);
    Redraw();
}

void Loader::LoadExternal() {
    base::EngineLog::Warning(base::Format("The loader {0} finds nothing at \"{1}\".", Name(), url_));
}

void Loader::Empty() {
    url_.clear();
    // content_ is already null while the old component is told and disposed; the local reference
    // keeps it alive until the end of the block.
    if (const Ref<ui::Component> content = std::exchange(content_, nullptr)) {
        content->parent_ = nullptr;
        content->TellScreen(false);
        content->Dispose();
    }
    SetPicture({});
}

void Loader::SetPicture(Sprite picture, Action released) {
    picture_ = std::move(picture);
    // The new picture and callback are stored before the old callback runs, so the old one runs
    // once even if it calls SetPicture itself.
    const Action before = std::exchange(released_, std::move(released));
    if (before) before();
    Redraw();
}

void Loader::SetFit(Fit fit) {
    fit_ = fit;
    PlaceContent();
    Redraw();
}

void Loader::SetColor(platform::Color color) {
    color_ = color;
    if (HasGears()) Gears().Remember(GearKind::Color);
    Redraw();
}

void Loader::PlaceContent() {
    if (!content_ || ownsContentSize_) return;
    const Vector2 size = content_->Size();
    if (fit_ == Fit::Stretch) {
        content_->SetScale({1, 1});
        content_->SetSize(Size());
        content_->SetTopLeft({});
        return;
    }
    float scale = 1;
    // A loader of 200x100 with content of 100x100 gives x = 2 and y = 1: Inside scales by 1 and
    // places it at (50, 0), Cover scales by 2 and places it at (0, -50). Content without width or
    // height keeps scale 1, which avoids a division by zero.
    if (fit_ != Fit::None && size.x > 0 && size.y > 0) {
        const float x = Width() / size.x;
        const float y = Height() / size.y;
        scale = fit_ == Fit::Inside ? std::min(x, y) : std::max(x, y);
    }
    content_->SetPivot({0, 0}, false);
    content_->SetScale({scale, scale});
    content_->SetTopLeft((Size() - size * scale) / 2);
}

void Loader::CopyRelationToContent() {
    if (!content_) return;
    // The flag stops PlaceContent from overwriting the result. The content's parent is this
    // loader, so a copied parent relation now follows the loader's size.
    ownsContentSize_ = true;
    content_->SetScale({1, 1});
    content_->SetTopLeft({});
    content_->Relations().CopyFrom(Relations());
    content_->Relations().ApplyForCurrentSize();
}

void Loader::HandleComponentScreenSize() {
    if (!content_) return;
    ownsContentSize_ = true;
    const float width = content_->DesignSize().x;
    content_->SetScale({1, 1});
    content_->SetSize({width, Root::Inst().Height()});
    content_->SetTopLeft({std::trunc((Width() - width) / 2), 0}); // the window itself is in the middle of the screen
}

void Loader::Dispose() {
    if (IsDisposed()) return;
    const Ref<Element> keep(this);
    Element::Dispose();
    if (content_) content_->Dispose(); // content_ is kept, so that references to it stay valid
    SetPicture({});
}

void Loader::OnAdded() {
    if (content_) content_->TellScreen(true);
}

void Loader::OnRemoved() {
    if (content_) content_->TellScreen(false);
}

// Once the content has its own size, the change is passed on as a parent's resize: both rectangles
// start at the origin, so only the size difference counts.
void Loader::OnSizeSet(Vector2 before) {
    if (!content_) return;
    if (!ownsContentSize_)
        PlaceContent();
    else if (content_->HasRelations())
        content_->Relations().Follow(nullptr, Rect::Of({}, before), Rect::Of({}, Size()));
}

bool Loader::IsHitInside(Vector2 local) const {
    // An empty loader only takes touches if it has listeners for them.
    const bool isHeard = HasListener(EventType::Click) || HasListener(EventType::TouchBegin) || IsDraggable();
    return (isHeard || picture_) && Element::IsHitInside(local);
}

Element* Loader::HitTest(Vector2 pointInParent) {
    if (!IsTouchable() || !IsVisibleInParent()) return nullptr;
    const Vector2 local = PlaceInParent().Inverse().Apply(pointInParent);
    // Content is asked before the loader's own bounds, so parts that reach beyond the loader can
    // still be hit.
    if (content_)
        if (Element* hit = content_->HitTest(local)) return hit;
    return IsHitInside(local) ? this : nullptr;
}

void Loader::Draw(Canvas& canvas) {
    if (content_) return content_->DrawInParent(canvas);
    if (!picture_) return;
    const Vector2 picture = picture_.area.Size();
    Rect to{0, 0, Width(), Height()};
    if (fit_ != Fit::Stretch && picture.x > 0 && picture.y > 0) {
        const float x = Width() / picture.x;
        const float y = Height() / picture.y;
        const float scale = fit_ == Fit::None ? 1 : fit_ == Fit::Inside ? std::min(x, y) : std::max(x, y);
        to = Rect::Of((Size() - picture * scale) / 2, picture * scale);
    }
    // The width goes to Art in pixels: 50 units at 2 pixels per unit ask for 100.
    canvas.Image(Art::Fitting(picture_, to.width * canvas.ToPixels().right.Length()), to, color_);
}

} // namespace platform::ui
