/*
 * Keeps one node that feeds the frame and GPU times of matches to a PictureGovernor and applies
 * the render scale again when it reports a step. The governor exists only while the graphics tier
 * asks for it; without it Cap gives 0 and MatchReady does nothing.
 */
#include "presentation/device/AndroidPictureGovernor.h"

#include <cstdio>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/Scene.h"
#include "presentation/device/FrameTimes.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/MobilePipeline.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/services/platform/PlatformServices.h"

namespace presentation {
namespace {

engine::Ref<AndroidPictureGovernor>& Instance() {
    static engine::Ref<AndroidPictureGovernor> instance;
    return instance;
}

} // namespace

void AndroidPictureGovernor::Ensure() {
    if (!Instance()) Instance() = engine::Node::Create("Brimvale match picture").Add<AndroidPictureGovernor>();
}

void AndroidPictureGovernor::MatchReady() {
    if (Instance() && Instance()->_governor) Instance()->_governor->Restart(engine::Time::Now());
}

int AndroidPictureGovernor::Cap() { return Instance() && Instance()->_governor ? Instance()->_governor->Side() : 0; }

void AndroidPictureGovernor::OnTick() {
    // Acts only when the switch and the governor disagree. The scale is applied either way,
    // because Cap may change as the governor comes or goes.
    if (GraphicsTier::PictureGovernorOn() != _governor.has_value()) {
        if (_governor)
            _governor.reset();
        else
            _governor.emplace(GraphicsTier::FrameRateFor(PlatformServices::Current().LowPowerMode()));
        MobilePipeline::ApplyRenderScale();
    }
    // Frames of menus, or with no match drawn, are kept from the governor.
    if (!_governor || MobilePipeline::Menus() || LiveMatch::Drawn() == 0) return;
    const float gpu = FrameTimes::GpuMs();
    if (!_governor->Frame(engine::Time::Delta(), gpu / 1000.0f, engine::Time::Now())) return;
    char line[80];
    std::snprintf(line, sizeof line, "MATCH PICTURE STEP %d %s (gpu %.1f ms)", _governor->Side(),
                  _governor->Reason().data(), static_cast<double>(gpu));
    engine::Log::Info(line);
    MobilePipeline::ApplyRenderScale();
}

} // namespace presentation
