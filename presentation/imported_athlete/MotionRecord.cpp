/*
 * Reads motion records from JSON, checks them, and maps seconds of playing to seconds on the clip.
 * `FromJson` rejects malformed text, unknown kinds and broken curves, but leaves marks out of
 * order and a null clip to `IsValid`. The playback methods follow the record's marks, with one
 * stretch possibly cut out, unless `TrimmedDive` holds; then the timing of `DiveGetUp` replaces
 * them.
 */
#include "presentation/imported_athlete/MotionRecord.h"

#include <algorithm>
#include <cctype>
#include <cmath>

#include "base/EnumNames.h"
#include "base/RecordJson.h"
#include "presentation/body/GetUpTiming.h"

// Has to stand before the calls of `base::NameOf` and `base::FromName` below, since a
// specialisation must be declared before a use that would instantiate it.
template <>
inline constexpr std::size_t base::EnumRange<presentation::ImportedMotion> = presentation::ImportedMotionCount;

namespace presentation {

namespace {

using base::record_json::Json;

constexpr float Tolerance = 0.001f;

// `FromJson` and `IsValid` both walk this list, so a mark that is not entered here is neither read
// nor checked for being finite.
constexpr std::pair<const char*, float MotionRecord::*> Marks[] = {
    {"ContactTime", &MotionRecord::ContactTime},
    {"SegmentBegin", &MotionRecord::SegmentBegin},
    {"SegmentEnd", &MotionRecord::SegmentEnd},
    {"FollowThroughEnd", &MotionRecord::FollowThroughEnd},
    {"TakeoffTime", &MotionRecord::TakeoffTime},
    {"LandingTime", &MotionRecord::LandingTime},
    {"TossReleaseTime", &MotionRecord::TossReleaseTime},
    {"BlendDuration", &MotionRecord::BlendDuration},
    {"SkipBegin", &MotionRecord::SkipBegin},
    {"SkipEnd", &MotionRecord::SkipEnd},
    {"SkipBlend", &MotionRecord::SkipBlend}};
constexpr std::pair<const char*, BodySupport MotionRecord::*> Supports[] = {
    {"RegularSupport", &MotionRecord::RegularSupport},
    {"StrongSupport", &MotionRecord::StrongSupport},
    {"FemaleSupport", &MotionRecord::FemaleSupport},
    {"FemaleStrongSupport", &MotionRecord::FemaleStrongSupport}};
constexpr std::pair<const char*, engine::Curve BodySupport::*> Curves[] = {
    {"RootOffset", &BodySupport::RootOffset},
    {"HipHeight", &BodySupport::HipHeight},
    {"LeftPlant", &BodySupport::LeftPlant},
    {"RightPlant", &BodySupport::RightPlant},
    {"Run", &BodySupport::Run},
    {"LateralTravel", &BodySupport::LateralTravel}};

/// Without the key the value stays as it is.
template <typename T>
void Take(const Json& object, const char* key, T& value) {
    if (const auto found = object.find(key); found != object.end()) base::record_json::Read(*found, key, value);
}

/// Times and values in turn.
engine::Curve ReadCurve(const Json& support, const char* key) {
    std::vector<float> numbers;
    Take(support, key, numbers);
    engine::Curve curve;
    // The list 0, 0.5, 1, 0.8 becomes the keys (0, 0.5) and (1, 0.8). A missing list gives an
    // empty curve without an error, and equal times are allowed.
    for (std::size_t i = 1; i < numbers.size(); i += 2) curve.Keys.push_back({numbers[i - 1], numbers[i]});
    if (numbers.size() % 2 != 0 || !std::ranges::is_sorted(curve.Keys, {}, &engine::Curve::Key::Time))
        base::record_json::Fail(key, "is not a curve");
    return curve;
}

BodySupport ReadSupport(const Json& json) {
    BodySupport support;
    Take(json, "StrideMeters", support.StrideMeters);
    if (const auto hand = json.find("TossReleaseHand"); hand != json.end()) {
        Take(*hand, "X", support.TossReleaseHand.X);
        Take(*hand, "Y", support.TossReleaseHand.Y);
        Take(*hand, "Z", support.TossReleaseHand.Z);
    }
    for (const auto& [key, curve] : Curves) support.*curve = ReadCurve(json, key);
    return support;
}

bool InOrder(float first, float middle, float last) { return first <= middle && middle <= last; }

// The cut must not begin before the follow-through and the landing are over, so the moments tied
// to the match keep their times. The fade needs room behind it: a cut that ends at 2.5 with a
// blend of 0.3 needs a segment that lasts to 2.8.
bool SkipFits(const MotionRecord& m) {
    if (m.SkipBegin < 0.0f) return m.SkipEnd < 0.0f;
    return !m.Loop && m.SkipBegin >= m.FollowThroughEnd && m.SkipBegin >= m.LandingTime && m.SkipBegin < m.SkipEnd &&
           m.SkipBlend > 0.0f && m.SkipEnd + m.SkipBlend <= m.SegmentEnd;
}

bool EndsWithIgnoringCase(std::string_view text, std::string_view end) {
    // Takes `unsigned char`, since `std::tolower` is undefined for most negative values.
    const auto lower = [](unsigned char c) { return std::tolower(c); };
    return text.size() >= end.size() &&
           std::ranges::equal(text.substr(text.size() - end.size()), end, {}, lower, lower);
}

} // namespace

std::string_view NameOf(ImportedMotion motion) { return base::NameOf(motion); }

MotionRecord MotionRecord::FromJson(std::string_view text, const ClipSource& clips) {
    // Without exceptions, broken text parses to a discarded value, which is no object and so meets
    // the same error as any other wrong text.
    const Json json = Json::parse(text, nullptr, false);
    if (!json.is_object()) throw base::FormatError("Not the JSON text of a motion");
    MotionRecord motion;
    std::string kind = "Ready", clip;
    Take(json, "Kind", kind);
    Take(json, "Clip", clip);
    Take(json, "Loop", motion.Loop);
    const auto named = base::FromName<ImportedMotion>(kind);
    if (!named) base::record_json::Fail("Kind", "names no motion");
    motion.Kind = *named;
    motion.Clip = clips(clip);
    for (const auto& [key, mark] : Marks) Take(json, key, motion.*mark);
    for (const auto& [key, support] : Supports)
        if (json.contains(key)) motion.*support = ReadSupport(json[key]);
    return motion;
}

bool MotionRecord::IsValid() const {
    // A null clip, or one that is not for a human, counts as length 0 and fails the first test.
    const float length = Clip && Clip->IsHuman() ? Clip->Length() : 0.0f;
    // The finite test also stops an infinite `BlendDuration`, which the comparisons alone would
    // let through. Takeoff, landing and toss may be negative for none; the contact may not, as it
    // must lie within the segment.
    return length > 0.0f && std::ranges::all_of(Marks, [&](const auto& m) { return std::isfinite(this->*m.second); }) &&
           BlendDuration > 0.0f && SegmentBegin >= 0.0f && SegmentBegin < SegmentEnd &&
           SegmentEnd <= length + Tolerance && InOrder(SegmentBegin, ContactTime, SegmentEnd) &&
           InOrder(ContactTime, FollowThroughEnd, SegmentEnd) &&
           (TakeoffTime < 0.0f || InOrder(SegmentBegin, TakeoffTime, ContactTime)) &&
           (LandingTime < 0.0f || InOrder(ContactTime, LandingTime, SegmentEnd)) &&
           (TossReleaseTime < 0.0f || (SegmentBegin <= TossReleaseTime && TossReleaseTime < ContactTime)) &&
           SkipFits(*this);
}

// Kind, clip name and beginning must all agree, so a record that starts the same clip elsewhere is
// played by its own marks.
bool MotionRecord::TrimmedDive() const {
    return (Kind == ImportedMotion::Dive || Kind == ImportedMotion::Recovery) && Clip &&
           EndsWithIgnoringCase(Clip->Name(), DiveGetUp::ClipName) &&
           std::abs(SegmentBegin - DiveGetUp::SegmentBegin) <= Tolerance;
}

float MotionRecord::PlaybackDuration() const {
    return TrimmedDive() ? DiveGetUp::Duration : SegmentEnd - SegmentBegin - RemovedDuration();
}

float MotionRecord::EffectiveSkipBegin() const { return TrimmedDive() ? DiveGetUp::Splice : SkipBegin; }
float MotionRecord::EffectiveSkipBlend() const { return TrimmedDive() ? DiveGetUp::SpliceBlend : SkipBlend; }
float MotionRecord::PlaybackRate(float elapsed) const { return TrimmedDive() ? DiveGetUp::Rate(elapsed) : 1.0f; }

float MotionRecord::SourceTime(float elapsed) const {
    if (TrimmedDive()) return DiveGetUp::SourceTime(elapsed);
    // With a segment from 0.2 to 2.2 and a cut from 1.0 to 1.5, 0.7 seconds of playing give 0.9 on
    // the clip, while 0.9 seconds give 1.1 + 0.5 = 1.6. Without a cut `SkipBegin` is negative and
    // the added duration is 0. Time past the end stays on the last moment, for loops too.
    const float time = SegmentBegin + elapsed;
    return base::Clamp(time >= SkipBegin ? time + RemovedDuration() : time, SegmentBegin, SegmentEnd);
}

const BodySupport& MotionRecord::SupportFor(bool strong, bool female) const {
    // Keys in `HipHeight` are the sign that the female body was measured. A strong one without
    // them takes the strong male support, not the regular female one.
    const BodySupport& hers = strong ? FemaleStrongSupport : FemaleSupport;
    if (female && !hers.HipHeight.Keys.empty()) return hers;
    return strong ? StrongSupport : RegularSupport;
}

} // namespace presentation
