#include "client/app/Main.h"
#include "base/Exceptions.h"
#include "base/Files.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/Prefs.h"
#include "client/session/LaunchEvents.h"
#include "client/session/NetworkHelper.h"
#include "framework/event/EventDispatcher.h"
#include "network/ServerEntry.h"
#include "platform/Application.h"
#include "platform/draw/Painter.h"
#include "platform/screen/Screen.h"

#include <cstdio>
#include <cstdlib>
#include <optional>
#include <string>
#include <string_view>

namespace {

constexpr const char* Usage =
    R"(game [--server ADDRESS] [--language en|zh] [--size WIDTHxHEIGHT] [--seat NUMBER] [--picture FILE.png]

  --server ADDRESS      asks this server instead of the build's
  --language en|zh      English or Chinese, from now on
  --size WIDTHxHEIGHT   of the window, in pixels; otherwise it fits the screen
  --seat NUMBER         1, 2 ...: one of several windows side by side, whose players can fight together
  --picture FILE.png    draws what a player sees after two seconds, without a window
)";

// A moon in the night.
platform::Ref<platform::Picture> WindowIcon() {
    using platform::Color;
    const auto icon = base::Make<platform::Picture>(128, 128);
    platform::DrawList list;
    platform::Canvas canvas(list, {128, 128});
    canvas.FillRound({0, 0, 128, 128}, 28, {Color::Hex(0x3A3F7A), Color::Hex(0x1C1B3D)});
    canvas.FillEllipse({24, 24, 80, 80}, Color::Hex(0xFFE9A8));
    canvas.FillEllipse({50, 14, 74, 74}, Color::Hex(0x2F3369));
    platform::PaintOn(*icon, list);
    return icon;
}

int Refuse(const std::string& reason) {
    std::fprintf(stderr, "%s\n\n%s", reason.c_str(), Usage);
    return 2;
}

} // namespace

int main(int count, char** arguments) {
    platform::ApplicationOptions options{.name = "Nodford", .fitsScreen = true};
    std::string picture;
    for (int i = 1; i < count; i += 2) {
        const std::string_view name = arguments[i];
        if (name == "--help" || name == "-h") {
            std::fputs(Usage, stdout);
            return 0;
        }
        if (i + 1 == count) return Refuse("What should follow " + std::string(name) + "?");
        const std::string value = arguments[i + 1];
        if (name == "--server") {
            try {
                network::ServerEntry::ParseUri(value);
            } catch (const base::FormatException& error) {
                return Refuse(error.what());
            }
            client::NetworkHelper::UseServer(value);
        } else if (name == "--picture")
            picture = value;
        else if (name == "--language" && value == "en")
            client::Prefs::ChooseLanguageAtStart(config::LanguageSwitch::English);
        else if (name == "--language" && value == "zh")
            client::Prefs::ChooseLanguageAtStart(config::LanguageSwitch::ChineseSimplified);
        else if (name == "--language")
            return Refuse("The language is en or zh.");
        else if (name == "--seat")
            options.seat = std::atoi(value.c_str());
        else if (name != "--size")
            return Refuse("There is no option " + std::string(name) + ".");
        else if (std::sscanf(value.c_str(), "%dx%d", &options.width, &options.height) != 2 || options.width < 1 ||
                 options.height < 1 || options.width > 16384 || options.height > 16384)
            return Refuse(value + " is no size.");
        else
            options.fitsScreen = false;
    }
    options.hasWindow = options.hasSound = picture.empty();
    std::optional<platform::Application> application;
    try {
        application.emplace(options);
    } catch (const base::NotSupportedException& error) {
        std::fprintf(stderr, "%s\n--picture FILE.png draws the game without a window.\n", error.what());
        return 1;
    }
    platform::Screen::SetIcon(*WindowIcon());
    client::AutoEjectManager::IsQuiet = options.seat > 0;
    client::Main::Start();
    const base::Subscription offersMultiFight =
        framework::EventDispatcher::Listen(framework::LaunchEventDef::LoadingStage, [&options] {
            if (options.seat > 0) client::ARPGBasicConfig::Instance().EnableMultiFight = true;
        });
    if (options.hasWindow) {
        application->Run();
        return 0;
    }
    for (int i = 0; i < 120; i++) application->Step();
    try {
        base::WriteFile(picture, platform::Screen::Capture()->EncodePng());
    } catch (const base::IOException& error) {
        return Refuse(error.what());
    }
}
