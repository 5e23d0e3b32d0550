// The sample world's tables and its models must fit together.
#include "base/EngineLog.h"
#include "battle/config/ConfigManager.h"
#include "client/support/GameTest.h"
#include "config/DataTableManager.h"
#include "config/records/RoleDefine.h"
#include "config/records/SkeletonDefine.h"
#include "platform/assets/AssetPackage.h"
#include "platform/files/Folders.h"
#include "platform/render/Portrait.h"
#include "platform/scene/Template.h"

namespace client {
namespace {

using SampleArtTest = BeginnerTest;

TEST_F(SampleArtTest, EveryTemplateLoadsAndRunsWithoutAnError) {
    const int listening = EngineLog::Listen([](const std::string& message, const std::string&, LogKind kind) {
        if (kind == LogKind::Error) ADD_FAILURE() << message;
    });
    const auto root = Folders::Packaged().Root();
    for (const char* folder : {"Res/Models", "Res/UIModels", "Res/Effects"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(root / folder)) {
            if (!file.is_regular_file()) continue;
            const auto handle = AssetPackage::Default().Load("Assets/" + file.path().lexically_relative(root).string());
            if (const auto* model = handle->As<Template>()) model->Instantiate();
        }
    }
    game.Run(0.2);
    EngineLog::Unlisten(listening);
}

TEST_F(SampleArtTest, EveryRoleHasItsModelAnchorsAndPortrait) {
    AssetPackage& package = AssetPackage::Default();
    const auto tables = config::DataTableManager::Instance().ConfigData();
    for (const config::RoleDefine& role : tables->Role) {
        const auto character = battle::ConfigManager::Instance().GetCharacterConfig(role.Show);
        const std::string location = "Assets/Res/Models/" + character->modelName + ".template";
        SCOPED_TRACE(location);
        ASSERT_TRUE(package.Exists(location));
        const SceneObject& model = package.Load(location)->As<Template>()->Instantiate();
        for (const config::SkeletonDefine& node : tables->Skeleton) {
            if (node.SkeletonName != character->skeletonName) continue;
            EXPECT_TRUE(model.FindChild(node.Hierarchy)) << std::string_view(node.Node);
            EXPECT_TRUE(node.Res.empty() || package.Exists("Assets/Res/Models/" + std::string(node.Res) + ".template"))
                << std::string_view(node.Res);
        }
        if (role.Icon.empty()) continue;
        const Ref<Picture> portrait = DrawPortrait(role.Icon);
        ASSERT_TRUE(portrait) << std::string_view(role.Icon);
        EXPECT_EQ(portrait->Row(portrait->Height() / 2)[portrait->Width() / 2].a, 255);
    }
}

} // namespace
} // namespace client
