// Locations of the client's assets.
#pragma once

#include <string_view>

namespace framework::GameResConst {

// Folder prefixes for asset names, with one file extension beside them. ModelResource.cpp pairs
// ModelPath and UIModelPath with TemplateExt in an AssetDesc, and GameResource.cpp joins folder
// and name with nothing in between. The closing slash is therefore part of the value:
// "Assets/Res/Models/" and "Hero" give "Assets/Res/Models/Hero".
inline constexpr std::string_view ConfigPath = "Assets/Res/Configs/";
inline constexpr std::string_view RawConfigPath = "Assets/Res/Configs/Config/";
inline constexpr std::string_view MapPath = "Assets/Res/Configs/Map/";
inline constexpr std::string_view BehaviourTreePath = "Assets/Res/Configs/BehaviourTrees/";
inline constexpr std::string_view RoomArticlesAssetsPath = "Assets/Res/Scenes/Templates/RoomArticles/";
// Has no closing slash, unlike the folders here, so appended text continues the name: "_01" gives
// ".../RoomArticles/Tile_01".
inline constexpr std::string_view RoomArticlesAssetsPathTile = "Assets/Res/Scenes/Templates/RoomArticles/Tile";
inline constexpr std::string_view RoomsPath = "Assets/Res/Scenes/Templates/Rooms/";
inline constexpr std::string_view TerrainPath = "Assets/Res/Scenes/Templates/Terrain/";
inline constexpr std::string_view FontPath = "Assets/Res/Fonts/";
inline constexpr std::string_view BGMEffectPath = "Assets/Res/Sounds/BGM/";
inline constexpr std::string_view SoundEffectPath = "Assets/Res/Sounds/SFX/";
inline constexpr std::string_view EffectPath = "Assets/Res/Effects/";
inline constexpr std::string_view ModelPath = "Assets/Res/Models/";
inline constexpr std::string_view UIModelPath = "Assets/Res/UIModels/";
inline constexpr std::string_view AnimatorPath = "Assets/Res/Models/Animators/";
inline constexpr std::string_view UIAnimatorPath = "Assets/Res/UIModels/Animators/";
inline constexpr std::string_view ShaderPath = "Assets/Res/Shaders/Runtime/";
inline constexpr std::string_view ILPath = "Assets/Res/IL/";

// Written without a dot, as IResLoader takes extensions.
inline constexpr std::string_view TemplateExt = "template"; // of scene objects

} // namespace framework::GameResConst
