/*
 * Builds the waiting screen from fixed texts, the animated court and a row of pulsing dots, and
 * tells how long ago the intro ended. The court's own clock is the only time source, so the intro
 * counts from when the court is first attached and not from construction.
 */
#include "presentation/screens/pages/CourtPreparationScreen.h"

#include <cmath>

#include "engine/menu/Label.h"
#include "engine/menu/style/StyleSheet.h"
#include "presentation/screens/pages/CourtWarmUp.h"
#include "presentation/text/Loc.h"

namespace presentation {

namespace {

constexpr std::string_view Brand = "BRIMVALE";
/// Below this height the texts stand closer.
constexpr float ShortScreen = 530.0f;

/// Six dots, along which a light runs.
class PreparationPulse final : public AnimatedDrawing {
public:
    using AnimatedDrawing::AnimatedDrawing;

protected:
    // The dots stand 14 apart around the middle, from -35 to +35. Each lags the one before it by
    // 0.65 radians, about 0.19 s, which makes the light run to the right. Cubing the wave keeps a
    // dot dim for longer: half height 0.5 becomes 0.125.
    void Draw(VectorPainter& painter) override {
        for (int i = 0; i < 6; ++i) {
            const auto dot = static_cast<float>(i);
            const float wave = 0.5f * std::cos(3.4f * Elapsed() - 0.65f * dot) + 0.5f;
            const float light = ReducedMotion ? 0.55f : wave * wave * wave;
            Disc(painter, {Box().Width / 2.0f + (dot - 2.5f) * 14.0f, 10.0f}, 2.5f,
                 CourtWarmUp::Cyan.WithAlpha(0.22f + 0.78f * light));
        }
    }
};

void AddWords(engine::menu::Element& parent, std::string_view mark, std::string_view text) {
    parent.Add<engine::menu::Label>(mark, text).SetPickable(false);
}

} // namespace

CourtPreparationScreen::CourtPreparationScreen(bool reducedMotion) : _reducedMotion(reducedMotion) {
    AddMarks("#court-preparation.court-preparation");
    AddSheet(engine::menu::StyleSheet::Load("CourtPreparation"));
    AddWords(*this, ".preparation-brand", Brand);
    Element& centre = Add(".preparation-centre");
    AddWords(centre, ".preparation-eyebrow", Loc::T("loading.lets-play"));
    // The court is held as well as added, because SinceIntroEnd asks it for its time.
    _court = engine::menu::Hold(centre.Add<CourtWarmUp>("#preparation-court.preparation-court", reducedMotion));
    AddWords(centre, ".preparation-title", Loc::T("loading.preparing"));
    AddWords(centre, ".preparation-copy", Loc::T("loading.taking-shape"));
    centre.Add<PreparationPulse>("#preparation-pulse.preparation-pulse", reducedMotion);
    AddWords(*this, ".preparation-footer", Loc::T("loading.next-point"));
}

std::optional<double> CourtPreparationScreen::SinceIntroEnd() const {
    const double intro = _reducedMotion ? 0.0 : IntroDuration;
    // With reduced motion there is no intro to wait for, so the answer is a number even before the
    // court is attached. Otherwise 4.0 s seen gives none and 5.0 s gives 0.75.
    const std::optional<double> seen = _reducedMotion ? _court->SinceStart().value_or(0.0) : _court->SinceStart();
    return seen && *seen >= intro ? std::optional(*seen - intro) : std::nullopt;
}

void CourtPreparationScreen::Handle(engine::menu::Event& event) {
    // Checked on each geometry event, so the class is also taken off again when the height grows
    // back to 530 or more.
    if (event.Kind == engine::menu::EventKind::Geometry) SetClass("preparation-short", Box().Height < ShortScreen);
}

} // namespace presentation
