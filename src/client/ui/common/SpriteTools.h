// Pictures of the UI's packages for things in the world: drops, signs, bars over heads.
#pragma once

#include "platform/draw/Picture.h"

#include <string_view>

namespace client::SpriteTools {

// Empty for an address that no loaded package knows.
platform::Sprite GetSpriteFromUiToolkit(std::string_view url);
platform::Sprite GetSpriteFromUiToolkit(std::string_view pkgName, std::string_view resName);

} // namespace client::SpriteTools
