/*
 * Plays generated tones through a sound device that can keep its output in memory, and measures
 * what comes out. Time passes only when a test asks for frames of a tenth of a second, so lengths
 * can be checked without waiting. Tests set fields on a source, let frames pass, then look at
 * whether it plays or at the peaks and pitch of the last frame. Device and gain are shared by the
 * process and have to be put back.
 */
#include <gtest/gtest.h>

#include "base/Files.h"
#include "engine/core/Tasks.h"
#include "engine/platform/Resources.h"
#include "engine/scene/Scene.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundDevice.h"
#include "tests/engine/Tone.h"
#include "tools/harness/AtOnce.h"

using namespace engine;

namespace {

constexpr int Second = 44'100;

std::shared_ptr<AudioClip> MakeTone(int samples, float hertz = 441.0f, int channels = 1) {
    return std::make_shared<AudioClip>("tone", Tone(samples, hertz, channels));
}

/// Sources on a node, a device that remembers what it played, and frames of a tenth of a second.
struct Sound : testing::Test {
    AtOnce Workers;
    Node& Place = Node::Create("speaker");

    ~Sound() override {
        // The sources go first, while the device they play on is still open.
        Scene::Clear();
        SoundDevice::Close();
    }

    AudioSource& Add(const std::shared_ptr<AudioClip>& clip) {
        auto& source = Place.Add<AudioSource>();
        source.Clip = clip;
        return source;
    }
    static void Pass(int tenths) {
        for (int i = 0; i < tenths; ++i) SoundDevice::Frame(0.1f);
    }

    struct Picture {
        float Left = 0.0f, Right = 0.0f, Hertz = 0.0f;
    };
    /// Strength and height of the next frame but one, when changes have settled.
    static Picture Listen() {
        Pass(2);
        const auto heard = SoundDevice::Heard();
        Picture picture;
        // Samples of left and right alternate, so each step of two is one moment.
        for (std::size_t i = 0; i < heard.size(); i += 2) {
            picture.Left = std::max(picture.Left, std::abs(heard[i]));
            picture.Right = std::max(picture.Right, std::abs(heard[i + 1]));
            // Counts where the left side rises through zero, once a wave. A frame is a tenth of a
            // second, so each crossing stands for 10 Hz, and pitches are checked to about that
            // step.
            if (i > 0 && heard[i - 2] < 0.0f && heard[i] >= 0.0f) picture.Hertz += 10.0f;
        }
        return picture;
    }
};

} // namespace

TEST_F(Sound, AClipIsExactlyAsLongAsItWasRecorded) {
    const std::string folder = "build/test-data/sounds";
    base::Files::Current().CreateDirectory(folder);
    // 30,001 moments on two channels make the 60,002 samples expected below. The odd length would
    // show any rounding to whole blocks.
    base::Files::Current().Write(folder + "/loop.ogg", Tone(30'001, 441.0f, 2));
    base::Files::Current().Write(folder + "/broken.ogg", "OggS, but no more");
    Resources::SetFolder(folder);
    const auto loop = AudioClip::Find("loop");
    ASSERT_NE(loop, nullptr);
    EXPECT_EQ(loop->Name(), "loop");
    EXPECT_FLOAT_EQ(loop->Length(), 30'001.0f / 44'100.0f);
    const auto samples = loop->Samples();
    ASSERT_EQ(samples.size(), 60'002u);
    // The last 600 samples are 300 moments, or three waves of 441 Hz. A peak near half of full
    // scale shows that the end is neither cut off nor silent.
    EXPECT_NEAR(*std::max_element(samples.end() - 600, samples.end()), 16'384, 1'000);
    EXPECT_EQ(AudioClip::Find("broken"), nullptr);
    EXPECT_EQ(AudioClip::Find("missing"), nullptr);
    Resources::SetFolder("assets");
}

TEST_F(Sound, MovesOnAlikeWithAndWithoutASpeaker) {
    // Without output nothing is mixed for a listener, yet sources must end at the same time.
    for (const auto output : {SoundDevice::Output::None, SoundDevice::Output::Memory}) {
        SoundDevice::Open(output);
        AudioSource& source = Add(MakeTone(Second));
        source.Play();
        // The tone lasts a second: it still plays after 0.9 s and is over after 1.2 s.
        Pass(9);
        EXPECT_TRUE(source.IsPlaying());
        Pass(3);
        EXPECT_FALSE(source.IsPlaying());

        source.Play();
        Pass(5);
        source.Pause();
        EXPECT_FALSE(source.IsPlaying());
        // The two seconds of pause do not count. The source goes on from 0.5 s, still plays at 0.9
        // s and is over by 1.2 s.
        Pass(20);
        source.Play();
        Pass(4);
        EXPECT_TRUE(source.IsPlaying());
        Pass(3);
        EXPECT_FALSE(source.IsPlaying()) << "Play goes on after Pause";

        // At double pitch the second is over in half the time, before the 0.7 s that pass.
        source.Pitch = 2.0f;
        source.Play();
        Pass(7);
        EXPECT_FALSE(source.IsPlaying());
        source.Loops = true;
        source.Play();
        Pass(50);
        EXPECT_TRUE(source.IsPlaying());
        Place.SetActive(false);
        EXPECT_FALSE(source.IsPlaying());
        // A source on a node that is off does not start.
        source.Play();
        EXPECT_FALSE(source.IsPlaying());
        Place.SetActive(true);
        source.Clip = nullptr;
        source.Play();
        EXPECT_FALSE(source.IsPlaying());
    }
}

TEST_F(Sound, IsHeardWithItsVolumeHeightAndSide) {
    SoundDevice::Open(SoundDevice::Output::Memory);
    AudioSource& source = Add(MakeTone(20 * Second));
    source.Loops = true;
    source.Play();
    const Picture plain = Listen();
    EXPECT_NEAR(plain.Hertz, 441.0f, 11.0f);
    // The tone has a strength of 0.5, and a single channel in the middle reaches each side at
    // about 0.3.
    EXPECT_NEAR(plain.Left, 0.3f, 0.06f);
    EXPECT_NEAR(plain.Left, plain.Right, 0.01f);

    source.Volume = 0.5f;
    source.Pitch = 1.2f;
    const Picture changed = Listen();
    EXPECT_NEAR(changed.Left, plain.Left / 2.0f, 0.01f);
    // 441 * 1.2 = 529.2.
    EXPECT_NEAR(changed.Hertz, 529.0f, 11.0f);

    source.Volume = 1.0f;
    source.Pan = 0.45f;
    const Picture aside = Listen();
    EXPECT_NEAR(aside.Right / aside.Left, 2.2f, 0.5f);
    source.Pan = -1.0f;
    EXPECT_LT(Listen().Right, 0.1f);

    // Another device, as when a headset is pulled out.
    SoundDevice::Open(SoundDevice::Output::Memory);
    // The source was not started again: it must carry on by itself on the new device, still fully
    // to the left.
    EXPECT_GT(Listen().Left, 0.4f);
    source.Stop();
    EXPECT_EQ(Listen().Left, 0.0f);

    source.Clip = MakeTone(Second, 441.0f, 2);
    source.Pan = 0.0f;
    source.Play();
    const Picture wide = Listen();
    // Two channels keep their own sides, so the left arrives at its full 0.5 and not at the 0.3 of
    // a single channel.
    EXPECT_NEAR(wide.Left, 0.5f, 0.05f);
    EXPECT_LT(wide.Right, 0.01f);
}

TEST_F(Sound, IsRaisedAsAWholeAndNeverClips) {
    SoundDevice::Gain = 5.0f;
    SoundDevice::Open(SoundDevice::Output::Memory);
    AudioSource& quiet = Add(MakeTone(20 * Second));
    quiet.Volume = 0.1f;
    quiet.Play();
    // 0.3 * 0.1 * 5 = 0.15, low enough to need no limiting.
    EXPECT_NEAR(Listen().Left, 0.15f, 0.03f);
    for (const int strikes : {1, 4}) {
        // Raised fivefold, one strike alone would reach 1.5 and four together 6, far above full
        // scale.
        for (int i = 0; i < strikes; ++i) Add(MakeTone(Second)).Play();
        for (int frame = 0; frame < 4; ++frame) {
            Pass(1);
            // Looks at every frame from the first on, so the level must come down before the
            // strike is heard and not after.
            EXPECT_LT(std::ranges::max(SoundDevice::Heard()), 0.89f) << strikes;
        }
        // Six tenths have passed and the strikes still sound; they are held down, but must stay
        // loud.
        EXPECT_GT(Listen().Left, 0.6f);
        Pass(6);
        EXPECT_NEAR(Listen().Left, 0.15f, 0.03f) << "the rest is back as soon as the strikes are over";
    }
    // The gain would otherwise carry over into the next test.
    SoundDevice::Gain = 1.0f;
}

TEST_F(Sound, TheMostImportantAreHeardWhenThereAreTooMany) {
    SoundDevice::Open(SoundDevice::Output::Memory);
    const auto tone = MakeTone(Second);
    std::vector<AudioSource*> quiet;
    // Silent loops take up every voice, so whatever is heard later must have been given one.
    for (int i = 0; i < SoundDevice::MostVoices; ++i) {
        quiet.push_back(&Add(tone));
        quiet.back()->Volume = 0.0f;
        quiet.back()->Loops = true;
        quiet.back()->Play();
    }
    AudioSource& crowd = Add(tone);
    // A higher number is less important, so this source gets no voice but goes on playing unheard.
    crowd.Priority = 220;
    crowd.Loops = true;
    crowd.Play();
    EXPECT_EQ(Listen().Left, 0.0f);
    // One voice is free now, and the waiting source takes it without a new Play.
    quiet[3]->Stop();
    EXPECT_GT(Listen().Left, 0.2f);
    AudioSource& whistle = Add(nullptr);
    whistle.Priority = 80;
    // All voices are taken again, but 80 outranks the others. PlayOnce brings its own clip, so the
    // source needs none.
    whistle.PlayOnce(MakeTone(Second, 882.0f));
    EXPECT_NEAR(Listen().Hertz, 882.0f, 11.0f);
}
