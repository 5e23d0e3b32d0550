/*
 * Starts a record under one key when the behaviour is created, then shows its recorded time above
 * the real time since the start on each GUI pass. Both calls must use the same key, which is why
 * it is a constant.
 */
#include "base/Text.h"
#include "client/run/tracking/TimeRecorder.h"
#include "devtools/scenes/TestScene.h"
#include "platform/time/Time.h"

namespace scenes {
namespace {

class TimeRecorderTest final : public Behaviour {
    static constexpr const char* Key = "1";

    void OnCreate() override { TimeRecorder::Instance().StartRecord(Key, false, true); }
    void OnGui() override {
        const ScenePanel panel;
        ScenePanel::Label(Format("{0}", TimeRecorder::Instance().GetRecordTime(Key)));
        ScenePanel::Label(Format("{0}", static_cast<float>(Time::RealSinceStart())));
    }
};

const TestScene timeRecorderTest{"TimeRecorderTest", "The time recorder beside the real clock.",
                                 [] { SceneObject::Create("Test").Add<TimeRecorderTest>(); }};

} // namespace
} // namespace scenes
