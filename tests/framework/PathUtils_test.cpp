/*
 * Runs the path helpers on real files below a folder made for the test. The fixture places the
 * application's folders under one root and deletes that root afterwards. A test writes, moves or
 * copies files there, then compares the sorted, space-separated list of what is left, and the
 * captured log tells whether a call was reported.
 */
#include "framework/common/PathUtils.h"
#include "framework/EngineLogCapture.h"
#include "platform/Application.h"

#include <gtest/gtest.h>

#include <unistd.h>

namespace fs = std::filesystem;

namespace framework {
namespace {

struct PathTest : testing::Test {
    PathTest() { fs::create_directories(root); }
    ~PathTest() override { fs::remove_all(root); }
    // Lists the files in a folder: "a b/c"
    static std::string List(const fs::path& folder) {
        std::vector<std::string> names;
        // Directory iteration has no fixed order, so the names are sorted before they are joined.
        // Empty folders don't show in the result.
        for (const auto& one : fs::recursive_directory_iterator(folder))
            if (one.is_regular_file()) names.push_back(one.path().lexically_relative(folder).string());
        std::ranges::sort(names);
        std::string text;
        for (const std::string& name : names) text += (text.empty() ? "" : " ") + name;
        return text;
    }

    // The process id keeps test processes that run at the same time apart. Declared before the
    // application, whose folders are built from it.
    fs::path root = fs::temp_directory_path() / ("paths-" + std::to_string(getpid()));
    platform::Application application{
        {.packagedFolder = root / "packaged", .persistentFolder = root / "stays", .temporaryFolder = root / "goes"}};
    EngineLogCapture log;
};

TEST_F(PathTest, ReadsAndWritesInsideItsFolders) {
    EXPECT_FALSE(PathUtils::ReadPersistentText("a/b.txt"));
    EXPECT_TRUE(PathUtils::SafeWriteAllText(PathUtils::PersistentPath() / "a/b.txt", "\xEF\xBB\xBFtext"));
    EXPECT_EQ(PathUtils::ReadPersistentText("a/b.txt"), "text");
    // The three bytes of the UTF-8 byte order mark stay in the file: 3 + 4 = 7. Only reading as
    // text drops them.
    EXPECT_EQ(PathUtils::ReadPersistentBytes("a/b.txt")->size(), 7u);
    // The file exists at that place, so the refusal comes from the path leaving the temporary
    // folder.
    EXPECT_FALSE(PathUtils::ReadTemporaryText("../stays/a/b.txt"));
    EXPECT_FALSE(PathUtils::ReadStreamingAssetsText("channel_name.txt"));
    PathUtils::DeleteTemporaryFile("../stays/a/b.txt");
    PathUtils::DeletePersistentFile("a/b.txt");
    EXPECT_EQ(List(PathUtils::PersistentPath()), "");
    EXPECT_FALSE(PathUtils::SafeWriteAllText("/", "text"));
    EXPECT_TRUE(log.lines.empty());
}

TEST_F(PathTest, MovesFoldersWithoutLosingAnything) {
    const auto write = [&](const char* path) { PathUtils::SafeWriteAllText(root / path, path); };
    write("new/1");
    write("new/sub/2");
    write("old/3");
    PathUtils::MoveDir(root / "new", root / "old.old"); // the name that MoveDir would use for the renamed old folder
    // The target already holds old/3. It is replaced, not merged, so 3 is missing from the list
    // below.
    PathUtils::MoveDir(root / "old.old", root / "old/");
    PathUtils::MoveDir(root / "old", root / "deep/er");
    EXPECT_EQ(List(root), "deep/er/1 deep/er/sub/2");
    EXPECT_TRUE(log.lines.empty());

    // Four moves that can't be done: a missing source, a folder into itself, onto its own parent,
    // and onto itself. They leave the files as they are and add four log lines in total.
    PathUtils::MoveDir(root / "none", root / "deep");
    PathUtils::MoveDir(root / "deep", root / "deep/er");
    PathUtils::MoveDir(root / "deep/er", root / "deep");
    PathUtils::MoveDir(root / "deep", root / "deep");
    EXPECT_EQ(List(root), "deep/er/1 deep/er/sub/2");
    EXPECT_EQ(log.lines.size(), 4u);
}

TEST_F(PathTest, CopiesFoldersAlsoIntoThemselves) {
    PathUtils::SafeWriteAllText(root / "a/1", "1");
    PathUtils::SafeWriteAllText(root / "a/sub/2", "2");
    // The copy lands inside its own source, yet no a/copy/copy appears.
    PathUtils::SafeCopyDir(root / "a", root / "a/copy", true, false);
    PathUtils::SafeCopyDir(root / "a", root / "flat", false, true);
    EXPECT_EQ(List(root), "a/1 a/copy/1 a/copy/sub/2 a/sub/2 flat/1");
    // flat/1 exists from the copy before, and without the last flag an existing file is an error.
    EXPECT_THROW(PathUtils::SafeCopyDir(root / "a", root / "flat", false, false), std::exception);
}

} // namespace
} // namespace framework
