#include "together/Journal.h"

#include "base/Files.h"
#include "base/Text.h"
#include "client/support/ChildProcesses.h"
#include "platform/screen/Screen.h"
#include "platform/time/Time.h"

#include <cstdlib>
#include <filesystem>

namespace client {

void Journal::Tell(const std::string& text) const {
    ChildProcesses::Report("step", base::Format("[{0}] {1:f0} s: {2}", seat_, platform::Time::UnscaledNow(), text));
}

void Journal::Fault(const std::string& text) const {
    Tell("FAULT " + text);
    ChildProcesses::Report("fault", base::Format("run {0}, player {1}: {2}", run_, seat_, text));
    TakePicture("fault");
}

void Journal::TakePicture(const std::string& name) const {
    const char* folder = std::getenv("TOGETHER_PICTURES");
    if (!folder) return;
    std::filesystem::create_directories(folder);
    const std::string file =
        base::Format("{0}/{1}-{2}-{3:f0}-{4}.png", folder, run_, seat_, platform::Time::UnscaledNow(), name);
    base::WriteFile(file, platform::Screen::Capture()->EncodePng());
}

} // namespace client
