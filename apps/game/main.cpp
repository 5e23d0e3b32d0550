#include "client/app/Main.h"
#include "base/Files.h"
#include "client/app/NetworkHelper.h"
#include "platform/Application.h"
#include "platform/screen/Screen.h"

#include <string>
#include <string_view>

// game                     opens the window
// game --server ADDRESS    asks another server than the build's
// game --picture FILE.png  draws what a player sees after two seconds, without a window
int main(int count, char** arguments) {
    std::string picture;
    for (int i = 1; i + 1 < count; i += 2) {
        if (std::string_view(arguments[i]) == "--server") client::NetworkHelper::UseServer(arguments[i + 1]);
        if (std::string_view(arguments[i]) == "--picture") picture = arguments[i + 1];
    }
    const bool hasWindow = picture.empty();
    platform::Application application({.name = "Nodford", .hasWindow = hasWindow, .hasSound = hasWindow});
    client::Main::Start();
    if (hasWindow) {
        application.Run();
        return 0;
    }
    for (int i = 0; i < 120; i++) application.Step();
    base::WriteFile(picture, platform::Screen::Capture()->EncodePng());
}
