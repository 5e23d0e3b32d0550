// Shows whatever an address names: a picture, or a component with all that is in it.
//
//   slot->SetUrl(ui::Package::ItemUrl("General", "WeaponCom"));
//   slot->Content<General::UI_WeaponCom>()->Refresh(weapon);       there at once; the same address keeps it
//
// An empty address empties the loader, an unknown one leaves it empty with one line in the log.
#pragma once

#include "platform/draw/Picture.h"
#include "platform/ui/Element.h"

namespace platform::ui {

enum class Fit : uint8_t { None, Inside, Cover, Stretch };

class Loader : public Element {
public:
    ElementKind Kind() const override { return ElementKind::Loader; }
    ~Loader() override;

    const std::string& Url() const { return url_; }
    void SetUrl(std::string_view url);
    std::string Icon() const override { return url_; }
    void SetIcon(std::string_view url) override { SetUrl(url); }

    Maybe<ui::Component> Component() const { return content_.Get(); }
    template <class T>
    Maybe<T> Content() const {
        return dynamic_cast<T*>(content_.Get());
    }
    // A picture put in directly; `released` is called once it is no longer shown.
    void SetPicture(Sprite picture, Action released = {});
    const Sprite& Picture() const { return picture_; }

    Fit FitMode() const { return fit_; }
    void SetFit(Fit fit);
    std::optional<platform::Color> Color() const override { return color_; }
    void SetColor(platform::Color color) override;

    // The content follows the screen as the loader was designed to.
    void CopyRelationToContent();
    // The content gets its designed width and the root's height, in the middle of the screen.
    void HandleComponentScreenSize();

    void Dispose() override;
    Element* HitTest(Vector2 pointInParent) override;
    void Draw(Canvas& canvas) override;

protected:
    // For addresses that no package knows, such as files and the web. It may call SetPicture at once or later.
    virtual void LoadExternal();
    // The address named a component, and it stands.
    virtual void OnContentMade() {}
    void OnAdded() override;
    void OnRemoved() override;
    void OnSizeSet(Vector2 before) override;
    bool IsHitInside(Vector2 local) const override;

private:
    friend class Element;
    void Empty();
    void PlaceContent();

    std::string url_;
    Ref<ui::Component> content_;
    Sprite picture_;
    Action released_;
    platform::Color color_;
    Fit fit_ = Fit::Inside;
    bool ownsContentSize_ = false;
};

} // namespace platform::ui
