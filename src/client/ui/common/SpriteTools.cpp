#include "client/ui/common/SpriteTools.h"

#include "platform/ui/Package.h"

namespace client::SpriteTools {

using platform::ui::Package;

// The toolkit caches its pictures, so the same address gives the same picture.
platform::Sprite GetSpriteFromUiToolkit(std::string_view url) {
    const platform::ui::PackageItem* item = url.empty() ? nullptr : Package::FindByUrl(url);
    return item && item->IsPicture() ? Package::PictureOf(*item) : platform::Sprite();
}

platform::Sprite GetSpriteFromUiToolkit(std::string_view pkgName, std::string_view resName) {
    return GetSpriteFromUiToolkit(Package::ItemUrl(pkgName, resName));
}

} // namespace client::SpriteTools
