// Makes sprites from pictures of the UI packages, for things in the world: drops, signs and bars.
#pragma once

#include "platform/draw/Picture.h"

#include <string_view>

namespace client::SpriteTools {

// Returns an empty sprite if no loaded package has the address.
platform::Sprite GetSpriteFromUiToolkit(std::string_view url);
platform::Sprite GetSpriteFromUiToolkit(std::string_view pkgName, std::string_view resName);

} // namespace client::SpriteTools
