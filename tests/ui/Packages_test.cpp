/*
 * Registers the generated classes and packaged files of each package, then builds every item that
 * isn't a picture. Mismatches show up as log messages, so the listener is in place before the
 * first package is added, and its list must still be empty at the end.
 */
#include "base/EngineLog.h"
#include "platform/Application.h"
#include "platform/files/Folders.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "ui/AllPackages.h"
#include "ui/General.h"

#include <gtest/gtest.h>

using namespace platform;

namespace {

// Checks that descriptions, generated classes and built objects match: each item is created as its class with all
// members bound.
TEST(Packages, EveryItemIsBuiltAsItsClass) {
    std::vector<std::string> errors;
    const int listening = base::EngineLog::Listen(
        [&](const std::string& message, const std::string&, base::LogKind) { errors.push_back(message); });
    base::EngineLog::SetQuiet(true);
    Application application; // uses the packaged files
    const auto files = ui::Package::FromFolder(Folders::Packaged().Root() / "Res/FGUI");
    for (const ui::PackageBinder& one : ui::AllPackages) {
        one.bindAll();
        const std::string name(one.package);
        ASSERT_TRUE(ui::Package::Add(name + "/" + name, files)) << name;
    }
    int built = 0;
    // Runs only after all packages have been added, so that an item can use items of another
    // package.
    for (const ui::Package* package : ui::Package::All())
        for (size_t i = 0; i < package->Items().size(); i++) {
            const ui::PackageItem& item = *package->Items()[i];
            if (item.IsPicture()) continue;
            const Ref<ui::Component> object = ui::Package::CreateFromUrl(item.Url());
            ASSERT_TRUE(object) << package->Name() << "/" << item.Name;
            // Counts the objects that were built as a generated class; the minimum below keeps the
            // test from passing when hardly any class is bound.
            built += !object->ClassName().empty();
            // A panel whose height follows its texts or lists is empty at first.
            const bool hasSize = object->Width() > 0 && (object->Height() > 0 || object->NumChildren() > 0);
            EXPECT_TRUE(hasSize) << package->Name() << "/" << item.Name;
        }
    EXPECT_GT(built, 1600);
    // The streamed part is evaluated only when the check fails, so front() isn't called on an
    // empty vector.
    EXPECT_TRUE(errors.empty()) << errors.size() << " errors, first: " << errors.front();
    base::EngineLog::SetQuiet(false);
    base::EngineLog::Unlisten(listening);

    const auto bar = ui::Package::Create<ui::General::UI_TopBarBase>();
    // A nested component, too, must get its own class, and a bound member must be the very child
    // of the built object.
    EXPECT_EQ(bar->GetChild<ui::Component>("TopBarCom")->ClassName(), "UI_TopBarCom");
    EXPECT_EQ(bar->m_BtnSetting->Parent(), bar);
}

} // namespace
