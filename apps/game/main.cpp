#include "Courtyard.h"
#include "base/Files.h"
#include "platform/Application.h"
#include "platform/screen/Screen.h"

#include <string_view>

// client                     opens the window
// client --picture FILE.png  draws two seconds of it without a window
int main(int count, char** arguments) {
    const bool drawsPicture = count == 3 && std::string_view(arguments[1]) == "--picture";
    platform::Application application({.hasWindow = !drawsPicture, .hasSound = !drawsPicture});
    const client::Courtyard courtyard;
    if (!drawsPicture) {
        application.Run();
        return 0;
    }
    for (int i = 0; i < 120; i++) application.Step();
    base::WriteFile(arguments[2], platform::Screen::Capture()->EncodePng());
}
