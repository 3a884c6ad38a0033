/*
 * Fills a settings-style page with help, privacy and career-reset rows, each built from what the
 * platform, the services and the stored profile allow at that moment. Build runs the section
 * helpers in order and closes the groups at the end. Rows without a usable address are left out or
 * replaced by a notice, so nothing opens an invalid link. The row callbacks run long after the
 * helpers have returned, which is why they hold their strings by value.
 */
#include "presentation/screens/pages/AboutScreen.h"

#include "engine/platform/Application.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Preferences.h"
#include "presentation/screens/pages/PageBlocks.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/services/PlatformServiceConfiguration.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppVisuals.h"

namespace presentation {

using engine::Platform;

void AboutScreen::Build(Element& content) {
    PageBlocks page(Shell);
    page.RefinedPage("about");
    page.PreferenceIntro(content, Loc::T("about.intro"), {}, {});
    AddHelp(page, page.SettingsSection(content, Loc::T("about.section.help")));
    Element& privacy = page.SettingsSection(content, Loc::T("about.section.privacy"));
    AddPrivacy(page, privacy);
    // Taking away the parent removes the whole section, where removing only the empty group would
    // leave its surroundings on the page.
    if (privacy.Children().empty()) privacy.Parent()->Remove();
    page.SettingsRow(
            page.SettingsSection(content, Loc::T("about.section.career")), "#open-reset", Loc::T("about.reset"), {},
            [this] { Shell.OpenOverlay("Reset"); }, {}, Loc::T("about.reset.note"))
        .AddClass("danger-action");
    page.FinishPreferenceGroups();
    AppVisuals::Text(content, Loc::F("about.footnote", Platform::Current().Version), false)
        .AddClass("preference-footnote");
}

void AboutScreen::AddHelp(PageBlocks& page, Element& group) {
    AddRating(page, group);
    AddLink(page, group, "#support", "about.support", Shell.Services().SupportUrl(), "help");
    AddFeedback(page, group);
    // The diagnostics are read at the tap, so the copied text describes the state at that moment
    // and not when the page was built.
    const auto copy = [this] {
        engine::Application::Current().CopyText(Shell.Services().Diagnostics() + "\nBuild " +
                                                Platform::Current().BuildId);
    };
    page.SettingsRow(group, "#copy-diagnostics", Loc::T("about.copy-diagnostics"), {}, copy, {},
                     Loc::T("about.diagnostics.note"));
}

void AboutScreen::AddLink(PageBlocks& page, Element& group, std::string_view name, std::string_view text,
                          const std::string& address, std::string_view symbol) {
    // An address that fails the check gives no row and no notice; a caller that wants a notice has
    // to test the address first, as AddPrivacy does.
    if (!PageBlocks::ValidWeb(address)) return;
    page.SettingsRow(
        group, name, Loc::T(text), {}, [address] { engine::Application::Current().OpenLink(address); }, symbol);
}

void AboutScreen::AddRating(PageBlocks& page, Element& group) {
    const Platform& platform = Platform::Current();
    const std::string address = PlatformServiceConfiguration::Load().ReviewUrl(platform.Device, platform.Identifier);
    // The version is part of the key, so version 1.2 reads "Brimvale.RateTapped.1.2" and a tap
    // made under another version does not hide the row.
    const std::string key = "Brimvale.RateTapped." + platform.Version;
    if (!PageBlocks::ValidWeb(address) || engine::Preferences::Current().Int(key) != 0) return;
    const auto rate = [this, address, key] {
        // The tap is stored and saved before the link opens, since opening it may take the player
        // out of the app. Rendering comes last, when the key is already set and the row's
        // condition no longer holds.
        engine::Preferences::Current().SetInt(key, 1);
        engine::Preferences::Current().Save();
        Shell.Services().Track(ApplicationEvent::RateTapped, 0);
        engine::Application::Current().OpenLink(address);
        Shell.Render();
    };
    page.SettingsRow(group, "#rate-game", Loc::T("about.rate"), {}, rate, "star");
}

void AboutScreen::AddFeedback(PageBlocks& page, Element& group) {
    // The mail is composed while the page is built, so it carries the diagnostics of that moment,
    // unlike the copy row above it.
    const std::string mail = PlatformServiceConfiguration::Load().FeedbackMail(Shell.Services().Diagnostics());
    if (mail.empty()) return PageBlocks::AddMissing(group, "about.support.missing");
    const auto write = [this, mail] {
        Shell.Services().Track(ApplicationEvent::FeedbackTapped, 0);
        engine::Application::Current().OpenLink(mail);
    };
    page.SettingsRow(group, "#send-feedback", Loc::T("about.feedback"), {}, write, "pencil",
                     Loc::T("about.feedback.note"));
}

void AboutScreen::AddPrivacy(PageBlocks& page, Element& group) {
    const app::PlayerPreferences& chosen = Shell.Profile()->Preferences;
    // One lambda serves both switches by taking a pointer to the consent field. The inner one
    // copies that pointer because it is called later, when the player flips the switch.
    const auto share = [&](const char* text, const char* note, bool app::PlayerPreferences::*consent) {
        const auto choose = [consent](app::PlayerPreferences& preferences, bool shares) {
            preferences.*consent = shares;
            // Flipping either switch counts as having answered, so ConsentCard::ConsentPending
            // stays false from then on.
            preferences.PrivacyChoiceMade = true;
        };
        page.Preference(group, Loc::T(text), chosen.*consent, choose, Loc::T(note));
    };
    if (Shell.Services().CollectsDiagnostics()) {
        share("about.share-events", "about.share-events.note", &app::PlayerPreferences::AnalyticsConsent);
        share("about.share-crashes", "about.share-crashes.note", &app::PlayerPreferences::CrashReportsConsent);
    }
    if (Shell.Ads().PrivacyOptionsRequired())
        page.SettingsRow(
            group, "#ad-privacy-options", Loc::T("ads.privacy-options"), {}, [this] { Shell.Ads().PrivacyOptions(); },
            "privacy");
    const std::string policy = Shell.Services().PrivacyUrl();
    if (!PageBlocks::ValidWeb(policy)) return PageBlocks::AddMissing(group, "about.privacy-policy.missing");
    AddLink(page, group, "#privacy-policy", "about.privacy-policy", policy, "privacy");
}

} // namespace presentation
