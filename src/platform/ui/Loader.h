// Shows the picture or component at an address.
//
//   slot->SetUrl(ui::Package::ItemUrl("General", "WeaponCom"));
//   slot->Content<General::UI_WeaponCom>()->Refresh(weapon);       created immediately; kept if the address is the same
//
// An empty address clears the loader; an unknown one clears it and is logged.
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
    // Shows a picture directly; `released` is called once it is no longer shown.
    void SetPicture(Sprite picture, Action released = {});
    const Sprite& Picture() const { return picture_; }

    void SetFit(Fit fit);
    std::optional<platform::Color> Color() const override { return color_; }
    void SetColor(platform::Color color) override;

    // Applies the loader's relations to its content, so that it follows the screen size.
    void CopyRelationToContent();
    // Gives the content its designed width and the root's height, centred on the screen.
    void HandleComponentScreenSize();

    void Dispose() override;
    Element* HitTest(Vector2 pointInParent) override;
    void Draw(Canvas& canvas) override;

protected:
    // Loads addresses outside the packages, such as files and URLs. It may call SetPicture immediately or later.
    virtual void LoadExternal();
    // Called after the component was created.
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
