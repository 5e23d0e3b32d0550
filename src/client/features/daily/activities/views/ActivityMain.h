// The windows of local activities. `onClose` runs each time the window closes.
#pragma once

#include "client/features/daily/activities/local/Activity.h"
#include "client/features/daily/activities/views/ActivityHostView.h"

namespace client {

class LocalActivityView : public ActivityHostView {
protected:
    void OnShow() override;
    void OnHide() override;
    void Refresh() override;

private:
    Ref<Activity> data_;
    Action onClose_;
};

// Sign-in activities.
class ActivityMain final : public LocalActivityView {
public:
    static void Show(Activity& data, Action onClose = {});
};

// Challenges and the turntable.
class ChallengeActivityMain final : public LocalActivityView {
public:
    static void Show(Activity& data, Action onClose = {});

private:
    void OnBind(ui::Component& pane) override;
    void OnCmd(const ViewCmd& cmd) override;
    void Refresh() override;
};

} // namespace client
