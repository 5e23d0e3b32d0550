#include "platform/assets/AssetPackage.h"

#include "base/Digest.h"
#include "base/EngineLog.h"
#include "base/Json.h"
#include "platform/assets/FileServer.h"
#include "platform/assets/TextAsset.h"
#include "platform/files/Folders.h"
#include "platform/scene/Scene.h"
#include "platform/scene/Template.h"

#include <gtest/gtest.h>

#include <chrono>

using namespace platform;

namespace {

// An application whose packaged folder is defined by the test.
struct AssetTest : testing::Test {
    AssetTest() {
        // Many tests load missing or damaged files on purpose. Quiet only concerns the output:
        // functions added with Listen still get the messages.
        base::EngineLog::SetQuiet(true);
        packaged.Write("Res/Hello.txt", "packaged");
        packaged.Write("Res/Room.scene",
                       R"({"Children": [{"Name": "Door"}, {"Name": "Chest", "Children": [{"Name": "Lid"}]}]})");
    }
    ~AssetTest() override { base::EngineLog::SetQuiet(false); }

    // Runs frames until a task is done, because requests take real time.
    template <class T>
    T Wait(Task<T> task) {
        // The limit is in real time, whereas each step tells the application that 0.1 seconds have
        // passed. A task that hangs fails its test after 20 seconds instead of blocking the whole
        // run.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!task.IsDone() && std::chrono::steady_clock::now() < end) {
            application.Step(0.1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        if (!task.IsDone()) throw std::runtime_error("it takes too long");
        return task.Result();
    }
    std::string Text(std::string_view location) {
        // A missing asset and one that isn't a text both give "none", so callers can compare
        // strings without a check for null.
        const auto* text = package.Load(location)->As<TextAsset>();
        return text ? text->Bytes : "none";
    }

    // The order of these members matters. The outer application provides the persistent folder in
    // which the packaged one is made, the inner application needs that folder's path, and the
    // package is looked up last, when the inner application exists. They are destroyed in reverse,
    // so the folder outlasts the application that reads it.
    Application outer;
    base::Folder packaged{Folders::Persistent().Root() / "packaged"};
    Application application{{.packagedFolder = packaged.Root()}};
    AssetPackage& package = AssetPackage::Default();
};

TEST_F(AssetTest, HandlesKeepWhatTheyHold) {
    EXPECT_TRUE(Wait(package.Initialize(AssetPlayMode::Offline)));
    EXPECT_TRUE(package.Exists("Assets/Res/Hello.txt"));
    EXPECT_FALSE(package.Exists("Assets/Res/Missing.txt"));
    auto handle = package.Load("Assets/Res/Hello.txt");
    const auto copy = handle->Copy();
    // A weak reference doesn't keep the asset alive, so it can show whether the unloading below
    // has taken it.
    const WeakRef<base::Object> asset = handle->Asset();
    EXPECT_EQ(package.Load("Assets/Res/Hello.txt")->Asset(), asset.Get()); // loaded once
    // The copy is now the only handle left, and it alone must hold the asset through UnloadUnused.
    handle = nullptr;
    package.UnloadUnused();
    EXPECT_TRUE(asset);
    handle = copy->Copy();
    EXPECT_TRUE(handle->As<TextAsset>());

    // Loading something that is missing still gives a handle, just one without an asset, so
    // callers can go on to Asset or As without checking the handle first.
    const auto missing = package.Load("Assets/Res/Missing.txt");
    ASSERT_TRUE(missing);
    EXPECT_EQ(missing->Asset(), nullptr);
    // The first path leads back to a file that does exist, so it must be refused for its form. The
    // second leaves an absolute path once Assets/ is taken off, and joining that to a folder would
    // replace the folder.
    for (const char* outside : {"Assets/../packaged/Res/Hello.txt", "Assets//etc/passwd", "/etc/passwd", "../../x"}) {
        EXPECT_FALSE(package.Exists(outside)) << outside;
        EXPECT_EQ(package.Load(outside)->Asset(), nullptr) << outside;
    }
    EXPECT_THROW(Wait(package.Initialize(AssetPlayMode::Web)), base::ArgumentOutOfRangeException);
}

TEST_F(AssetTest, LoadsWhileFramesGoOn) {
    auto loading = package.LoadAsync("Assets/Res/Hello.txt");
    // The task mustn't finish within the call itself, even for a small packaged file. One frame is
    // then enough.
    EXPECT_FALSE(loading.IsDone());
    application.Step();
    ASSERT_TRUE(loading.IsDone());
    EXPECT_EQ(loading.Result()->As<TextAsset>()->Bytes, "packaged");
    EXPECT_EQ(Wait(package.LoadAsync("Assets/Res/Missing.txt"))->Asset(), nullptr);
}

TEST_F(AssetTest, ModelsThatNobodyHasMadeAreFigures) {
    const auto model = package.Load("Assets/Res/Models/Monster_01.template");
    ASSERT_TRUE(model->As<Template>());
    EXPECT_FALSE(package.Exists("Assets/Res/Models/Monster_01.template"));
    EXPECT_TRUE(package.Load("Assets/Res/Effects/Flash.template")->As<Template>());
    EXPECT_EQ(package.Load("Assets/Res/Sounds/Flash.wav")->Asset(), nullptr);
}

TEST_F(AssetTest, AMissingOrBrokenModelOrEffectIsLoggedOnceAndGetsAStandIn) {
    std::vector<std::string> lines;
    const int listening = base::EngineLog::Listen(
        [&](const std::string& message, const std::string&, base::LogKind) { lines.push_back(message); });
    // Torn and Cracked exist but can't be parsed, while Lost and Gone have no file. Models are
    // loaded at once and effects through a task, so both ways of loading are covered.
    packaged.Write("Res/Models/Torn.template", "{");
    packaged.Write("Res/Effects/Cracked.template", "{");
    for (const auto& [folder, name] : {std::pair<std::string, std::string>{"Models", "Torn"},
                                       {"Models", "Lost"},
                                       {"Effects", "Cracked"},
                                       {"Effects", "Gone"}}) {
        const std::string location = "Assets/Res/" + folder + "/" + name + ".template";
        lines.clear();
        EXPECT_TRUE((folder == "Models" ? package.Load(location) : Wait(package.LoadAsync(location)))->As<Template>());
        // The second load of the same location must give a template again without another message,
        // which is why exactly one line is expected after both.
        EXPECT_TRUE(package.Load(location)->As<Template>()) << name;
        EXPECT_TRUE(lines.size() == 1 && lines[0].find(name) != std::string::npos) << testing::PrintToString(lines);
    }
    // The listener refers to the local list of lines, so it has to be removed before the test
    // returns.
    base::EngineLog::Unlisten(listening);
}

TEST_F(AssetTest, ScenesComeBesideOneAnotherOrInPlace) {
    SceneObject::Create("Hall");
    // With true the scene is added to what is there, so Hall stays. With false, as below, it takes
    // the place of everything, even if its file is missing.
    const auto room = Wait(package.LoadScene("Assets/Res/Room.scene", true));
    EXPECT_TRUE(SceneObject::Find("Chest/Lid"));
    EXPECT_TRUE(SceneObject::Find("Hall"));
    room->Unload();
    EXPECT_FALSE(SceneObject::Find("Chest/Lid"));
    const auto missing = Wait(package.LoadScene("Assets/Res/Missing.scene", false));
    EXPECT_TRUE(missing->IsLoaded());
    EXPECT_FALSE(SceneObject::Find("Hall"));
}

TEST_F(AssetTest, DownloadsWhatChangedAndChecksIt) {
    FileServer server;
    const std::string news = "downloaded";
    // Only Hello.txt needs a download: Room.scene has the digest of the packaged file, and
    // Later.txt belongs to a group that isn't asked for.
    Manifest manifest{"7",
                      {{"Assets/Res/Hello.txt", base::Sha256(news), static_cast<int64_t>(news.size()), {"first_group"}},
                       {"Assets/Res/Room.scene",
                        base::Sha256(*packaged.Read("Res/Room.scene")),
                        static_cast<int64_t>(packaged.Read("Res/Room.scene")->size()),
                        {"first_group"}},
                       {"Assets/Res/Later.txt", base::Sha256("later"), 5, {"b_group"}}}};
    server.Put("manifest_7.json", base::ToJson(manifest));
    // This has 10 bytes, as many as "downloaded", so the size looks right and only the digest
    // gives the damage away.
    server.Put(base::Sha256(news), "damaged!!!");
    package.SetServers("http://127.0.0.1:1", server.Address()); // the first one doesn't answer
    Wait(package.Initialize(AssetPlayMode::Host));
    // The server has no manifest_8.json and answers 404, which must end in false and a message,
    // not in an exception.
    EXPECT_FALSE(Wait(package.UpdateManifest("8", 5)));
    EXPECT_NE(package.Error(), "");
    ASSERT_TRUE(Wait(package.UpdateManifest("7", 5))) << package.Error();
    EXPECT_EQ(package.Version(), ""); // not active yet

    // The last argument is the number of further attempts after a failure: 1 allows two attempts
    // and so two errors.
    auto downloader = package.CreateDownloader({"first_group"}, 10, 1);
    ASSERT_EQ(downloader->TotalCount(), 1); // the packaged scene is identical
    std::vector<std::string> errors;
    downloader->OnError = [&errors](const std::string& name, const std::string& error) {
        errors.push_back(name + ": " + error);
    };
    EXPECT_FALSE(Wait(downloader->Run()));
    EXPECT_EQ(errors.size(), 2u); // one for each attempt

    server.Put(base::Sha256(news), news);
    downloader = package.CreateDownloader({"first_group"}, 10, 1);
    int64_t done = 0;
    downloader->OnProgress = [&done](int, int, int64_t, int64_t bytes) { done = bytes; };
    EXPECT_TRUE(Wait(downloader->Run()));
    EXPECT_EQ(done, 10);
    // The new file is already stored, but loading keeps to the old version until FlushVersion, so
    // content doesn't change halfway through an update.
    EXPECT_EQ(Text("Assets/Res/Hello.txt"), "packaged");
    package.FlushVersion();
    EXPECT_EQ(package.Version(), "7");
    EXPECT_EQ(Text("Assets/Res/Hello.txt"), "downloaded");
    EXPECT_EQ(package.CreateDownloader({"first_group"}, 1, 0)->TotalCount(), 0);

    // The next start uses the download, unless the file is damaged.
    const ApplicationOptions next{.packagedFolder = packaged.Root(), .persistentFolder = Folders::Persistent().Root()};
    {
        Application again(next);
        // The task isn't waited for: right after the call, loading must already find the version
        // stored by the earlier application.
        Task<bool> start = AssetPackage::Default().Initialize(AssetPlayMode::Host);
        EXPECT_EQ(AssetPackage::Default().Load("Assets/Res/Hello.txt")->As<TextAsset>()->Bytes, "downloaded");
        // Only the last letter differs and the length stays 10, so the next start has to compare
        // digests to notice it and fall back to the packaged file.
        Folders::Persistent().Write("assets/files/" + base::Sha256(news), "downloadeD");
    }
    Application again(next);
    Task<bool> start = AssetPackage::Default().Initialize(AssetPlayMode::Host);
    EXPECT_EQ(AssetPackage::Default().Load("Assets/Res/Hello.txt")->As<TextAsset>()->Bytes, "packaged");
}

TEST_F(AssetTest, AsksTheSecondServerWhenTheFirstSendsRubbish) {
    FileServer first, second;
    const std::string digest = base::Sha256("downloaded");
    const Manifest manifest{"7", {{"Assets/Res/Hello.txt", digest, 10, {"first_group"}}}};
    second.Put("manifest_7.json", base::ToJson(manifest));
    second.Put(digest, "downloaded");
    package.SetServers(first.Address(), second.Address());
    Wait(package.Initialize(AssetPlayMode::Host));
    // A login page, an empty answer and a sound manifest of version 6 all arrive with status 200.
    // Each must be refused for its content, so that the second server is asked.
    for (const std::string& rubbish : {std::string("<html>Please log in to this network</html>"), std::string(),
                                       base::ToJson(Manifest{"6", manifest.Files})}) {
        first.Put("manifest_7.json", rubbish);
        EXPECT_TRUE(Wait(package.UpdateManifest("7", 5))) << package.Error();
    }
    // Six of the ten bytes. The downloader below has no further attempts, so turning to the second
    // server mustn't count as one.
    first.Put(digest, "downlo");
    const auto downloader = package.CreateDownloader({"first_group"}, 1, 0);
    EXPECT_TRUE(Wait(downloader->Run()));
}

TEST(Manifest, IsRefusedWhenItIsntSound) {
    std::string error;
    // A SHA-256 digest has 64 hexadecimal digits. Stored files are named after their digest, so
    // one such as "../../x" would lead out of their folder.
    const std::string digest(64, 'a');
    EXPECT_TRUE(Manifest::Parse(R"({"Version": "1", "Files": [{"Path": "a", "Digest": ")" + digest + R"("}]})", error));
    EXPECT_FALSE(Manifest::Parse(R"({"Version": "1", "Files": [{"Path": "a", "Digest": "../../x"}]})", error));
    EXPECT_FALSE(Manifest::Parse(R"({"Files": []})", error));
    EXPECT_FALSE(Manifest::Parse("<html>", error));
}

} // namespace
