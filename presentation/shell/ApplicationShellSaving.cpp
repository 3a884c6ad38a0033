/*
 * Passes changes of the profile on to the session. Unasked ones go through TryUnasked, which
 * remembers in `_refused` when each failed.
 */
#include "base/Errors.h"
#include "presentation/services/platform/PlatformServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"

namespace presentation {

bool ApplicationShell::Save(const Mutation& change, Continuation then) {
    // Before the change, so that a second tap in this frame cannot save again.
    _frame->Disarm();
    if (!then) then = [this] { Render(); };
    return _session->Save(change, std::move(then));
}

bool ApplicationShell::Save(const Rule& rule, std::string_view refusal, Continuation then) {
    return Save(
        [&](app::ProfileData& profile) {
            // A mutation refuses by throwing; the translated text travels in the error.
            if (!rule(profile)) throw base::InvalidOperationError(Loc::T(refusal));
        },
        std::move(then));
}

bool ApplicationShell::SaveUnasked(const std::string& what, const Mutation& change, Continuation then) {
    return TryUnasked(what, [&] { return Save(change, std::move(then)); });
}

bool ApplicationShell::RememberUnasked(const std::string& what, const Mutation& change) {
    return TryUnasked(what, [&] { return _session->Remember(change); });
}

bool ApplicationShell::TryUnasked(const std::string& what, const std::function<bool()>& attempt) {
    // Refused after 12 publications, a change is turned away without a try until the count is 13
    // or the day is another.
    const auto now = [this] { return Attempt{_session->Repository()->Publications(), LocalDay()}; };
    if (const auto refused = _refused.find(what); refused != _refused.end() && refused->second == now()) return false;
    if (attempt()) return true;
    // Read afresh, since the attempt itself may have moved the count or passed midnight.
    _refused[what] = now();
    return false;
}

void ApplicationShell::AskForNotificationsOnce() const {
    PlatformServices& platform = PlatformServices::Current();
    if (_isProduction && platform.NotificationPermission() == PlatformServices::Permission::NotAsked)
        platform.RequestNotifications();
}

} // namespace presentation
