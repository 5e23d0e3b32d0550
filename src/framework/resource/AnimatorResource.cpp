/*
 * Splits a controller name into hero, skin and type, and switches the skin to "00" when no asset
 * exists under the full name. The check runs in the constructor, so AnimatorInfo.ToString()
 * already gives the name to load.
 */
#include "framework/resource/AnimatorResource.h"

#include "base/Logger.h"
#include "framework/resource/GameResConst.h"
#include "framework/resource/ResLoaderManager.h"

namespace framework {

namespace {

// Splits at the last two underscores: "Dark_Knight_03_UI" gives "Dark_Knight_", "03" and "UI".
// With a single underscore HeroName stays empty and the first part becomes the skin.
HeroAnimatorInfo Split(std::string_view name) {
    const size_t type = name.rfind('_');
    // For type 0, type - 1 would wrap round to npos and find the same underscore again.
    const size_t skin =
        type == std::string_view::npos || type == 0 ? std::string_view::npos : name.rfind('_', type - 1);
    if (type == std::string_view::npos) {
        const std::string failure = "the name has no skin";
        GAME_ERROR("加载模型出现错误,加载的模型名称为:{0},错误为:{1}", name, failure);
        throw base::ArgumentException(std::string(name) + ": " + failure);
    }
    const size_t skinStart = skin == std::string_view::npos ? 0 : skin + 1;
    return {std::string(name.substr(0, skinStart)), std::string(name.substr(skinStart, type - skinStart)),
            std::string(name.substr(type + 1))};
}

} // namespace

AnimatorResource::AnimatorResource(std::string_view animatorName) : AnimatorInfo(Split(animatorName)) {
    if (!Exits(AnimatorInfo.ToString())) AnimatorInfo.HeroSkinIndex = "00";
}

AnimatorResource::AnimatorResource(std::string_view characterConfigName, int32_t animatorType)
    : AnimatorResource(std::string(characterConfigName) + (animatorType == 0 ? "_UI" : "_Show")) {}

AssetDesc AnimatorResource::Desc() const {
    return {GameResConst::UIAnimatorPath, "controller"};
}

bool AnimatorResource::Exits(std::string_view resName) const {
    const AssetDesc desc = AnimatorResource::Desc();
    return ResLoaderManager::Instance().Exist(std::string(desc.assetPath) + std::string(resName), desc.assetExt);
}

} // namespace framework
