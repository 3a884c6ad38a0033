/*
 * Prepares graphics states in small batches on frames that were marked as idle. Ensure makes the
 * one component, which on creation reads its settings and loads the first state collection that
 * exists for the device, or counts as done when there is none. Each tick on an idle frame first
 * moves MatchAssetPreload on, then warms a batch unless a touch or the last batch calls for a
 * rest. The static methods work on that one instance and also give an answer while it does not
 * exist.
 */
#include "presentation/preparation/PipelineWarmUp.h"

#include <algorithm>
#include <charconv>
#include <cstdio>

#include "base/Text.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/platform/Input.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/LeanPicture.h"
#include "presentation/preparation/MatchAssetPreload.h"
#include "presentation/services/DevOptions.h"
#include "presentation/venues/court/CourtEdgeCoverage.h"

namespace presentation {

namespace {

// Low enough that the test in OnTick fails for every frame number from zero up: 0 is already
// greater than -10 + 1.
constexpr std::int64_t NotIdle = -10;

/// A driver that takes long over a state holds the picture up. Afterwards it goes on for so many times as long, so that
/// the game does not stutter.
constexpr double RestForWork = 6.0;
/// Seconds after a touch: lists still roll, and screens come in.
constexpr double RestAfterTouch = 1.0;

engine::Ref<PipelineWarmUp>& WarmUpInstance() {
    static engine::Ref<PipelineWarmUp> instance;
    return instance;
}

} // namespace

void PipelineWarmUp::Ensure() {
    if (!WarmUpInstance()) WarmUpInstance() = engine::Node::Create("Brimvale pipeline warm-up").Add<PipelineWarmUp>();
}

// Has to be repeated for as long as the idle time lasts, as one call covers only this frame and
// the next.
void PipelineWarmUp::NoteIdle() {
    if (WarmUpInstance()) WarmUpInstance()->_idleFrame = engine::Time::Frame();
}

void PipelineWarmUp::NoteBusy() {
    if (WarmUpInstance()) WarmUpInstance()->_idleFrame = NotIdle;
}

// True without an instance as well, so whoever waits for it is not held up when Ensure was never
// called.
bool PipelineWarmUp::Done() { return !WarmUpInstance() || WarmUpInstance()->_done; }

float PipelineWarmUp::Progress() {
    const engine::GraphicsStates* states = WarmUpInstance() ? WarmUpInstance()->_states.get() : nullptr;
    // Nothing to warm counts as complete, which also keeps the division below from a zero total.
    if (!states || states->Total() == 0) return 1.0f;
    return static_cast<float>(states->Completed()) / static_cast<float>(states->Total());
}

std::string_view PipelineWarmUp::TierName() {
    return GraphicsTier::LowEndOn() ? "LowEnd" : GraphicsTier::MidRangeOn() ? "MidRange" : "Default";
}

std::vector<std::string> PipelineWarmUp::Candidates(std::string_view api, std::string_view tier) {
    std::vector<std::string> names;
    for (const std::string_view each :
         {tier, std::string_view("MidRange"), std::string_view("Default"), std::string_view("LowEnd")}) {
        std::string name = std::string(api) + '-' + std::string(each);
        // Keeps the first place of a name that comes twice: "GLES3" with "MidRange" gives
        // GLES3-MidRange, GLES3-Default, GLES3-LowEnd.
        if (std::ranges::find(names, name) == names.end()) names.push_back(std::move(name));
    }
    return names;
}

// Understands a text that is just "off", or one such as "perFrame=4". Without digits, or with a
// number too large for an int, the count stays 0 and the default of one per frame remains.
void PipelineWarmUp::ReadSettings() {
    const auto file = DevOptions::PreviewFile("warmup.txt");
    const std::string_view text = file ? base::Trim(*file) : std::string_view();
    constexpr std::string_view PerFrame = "perFrame=";
    _off = text == "off";
    if (!text.starts_with(PerFrame)) return;
    int count = 0;
    std::from_chars(text.data() + PerFrame.size(), text.data() + text.size(), count);
    if (count > 0) _perFrame = count;
}

void PipelineWarmUp::OnCreated() {
    ReadSettings();
    if (_off) {
        _done = true;
        return;
    }
    auto names = Candidates(engine::Platform::Current().GraphicsInterface, TierName());
    if (LeanPicture::IsOn()) names.insert(names.begin(), engine::Platform::Current().GraphicsInterface + "-Software");
    for (const std::string& name : names)
        if ((_states = engine::GraphicsStates::Load(name))) break;
    // OnTick uses the collection without a check of its own, so a missing one must set _done.
    if (!_states) {
        _done = true;
        engine::Log::Info("PIPELINE WARMUP no collection for " + names.front());
        return;
    }
    _states->HardShadows = GraphicsTier::HardShadows;
    if (!GraphicsTier::EdgeCoverageOn()) _states->LeaveOut(CourtEdgeCoverage::Keyword);
    _done = _states->Total() == 0;
    char line[160];
    std::snprintf(line, sizeof line, "PIPELINE WARMUP %s states=%d variants=%d api=%s perFrame=%d",
                  _states->Name().c_str(), _states->Total(), _states->Variants(),
                  engine::Platform::Current().GraphicsInterface.c_str(), _perFrame);
    engine::Log::Info(line);
}

bool PipelineWarmUp::Rests() {
    const double now = engine::Time::Real();
    // A finger that stays down pushes the end of the rest ahead on each call. The larger value
    // wins, so a touch never shortens a rest that is owed for work.
    if (!engine::Input::Touches().empty() || engine::Input::MouseHeld())
        _restsUntil = std::max(_restsUntil, now + RestAfterTouch);
    return now < _restsUntil;
}

void PipelineWarmUp::OnTick() {
    // With the last idle mark at frame 100, ticks in frames 100 and 101 go on and the one in 102
    // stops here. The extra frame allows for a mark that is set after this tick.
    if (engine::Time::Frame() > _idleFrame + 1) return;
    // Stands before the test of _done, so files keep loading during rests, after the last state,
    // and when warming is off.
    MatchAssetPreload::Trickle();
    if (_done || Rests()) return;
    const double began = engine::Time::Real();
    _states->WarmUp(_perFrame);
    const double now = engine::Time::Real();
    // A batch that took 20 ms is followed by 120 ms of rest.
    _restsUntil = now + (now - began) * RestForWork;
    ++_warmFrames;
    // Adds the frame's time on warming frames only, so the logged seconds leave the rests out.
    _warmSeconds += engine::Time::Delta();
    if (!_states->IsWarm()) return;
    _done = true;
    char line[160];
    std::snprintf(line, sizeof line, "PIPELINE WARMUP done %s states=%d/%d frames=%d seconds=%.1f",
                  _states->Name().c_str(), _states->Completed(), _states->Total(), _warmFrames,
                  static_cast<double>(_warmSeconds));
    engine::Log::Info(line);
}

} // namespace presentation
