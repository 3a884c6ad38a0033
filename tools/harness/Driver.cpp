/*
 * Runs a program frame by frame under a script and reports through pictures and printed lines.
 * Read turns the arguments into Settings, ReadScript fills a map from frames to deeds, and Player
 * carries them out. For each frame Run calls Before, Sees, the application's Frame and then After,
 * and that order matters, since Sees leaves the picture's name for After. Problems are thrown as
 * exceptions, which Run prints before it returns 1. With a visible window the script is not read
 * at all.
 */
#include "tools/harness/Driver.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "base/Files.h"
#include "base/Text.h"
#include "engine/platform/Application.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

struct Settings {
    LaunchOptions Launch;
    double Rate = 60.0;
    // A minimum: a script that goes on longer extends the run.
    int Frames = 60;
    // With 0 there are no regular pictures.
    int Every = 0;
    std::string Script;
    std::string Out = ".";
    bool ShowsWindow = false;
};

Settings Read(int argc, char** argv) {
    Settings settings;
    settings.Launch.Headless = true;
    for (int i = 1; i < argc; ++i) {
        const std::string name = argv[i];
        // Holds i by reference, so taking a value also moves the loop past it.
        const auto value = [&]() -> std::string {
            if (i + 1 >= argc) throw std::invalid_argument(name + " needs a value");
            return argv[++i];
        };
        if (name == "--size") {
            const std::string size = value();
            if (std::sscanf(size.c_str(), "%dx%d", &settings.Launch.Width, &settings.Launch.Height) != 2)
                throw std::invalid_argument("a size looks like 390x844, not like " + size);
        } else if (name == "--rate") {
            settings.Rate = std::stod(value());
        } else if (name == "--frames") {
            settings.Frames = std::stoi(value());
        } else if (name == "--every") {
            settings.Every = std::stoi(value());
        } else if (name == "--script") {
            settings.Script = value();
        } else if (name == "--out") {
            settings.Out = value();
        } else if (name == "--data") {
            settings.Launch.Data = value();
        } else if (name == "--window") {
            settings.ShowsWindow = true;
            settings.Launch.Headless = false;
        } else {
            throw std::invalid_argument("unknown option " + name +
                                        "; there are --size --rate --frames --every --script --out --data --window");
        }
    }
    return settings;
}

// The position in the list becomes the enum's value, so "Enter" gives 2. Names must match in case.
Key KeyNamed(std::string_view name) {
    // In the order of `Key`.
    static constexpr std::string_view Names[] = {"None", "Back", "Enter", "Backspace", "Delete", "Left", "Right",
                                                 "Up",   "Down", "Home",  "End",       "Tab",    "Space"};
    const auto found = std::ranges::find(Names, name);
    if (found == std::end(Names)) throw std::invalid_argument("no key " + std::string(name));
    return static_cast<Key>(found - std::begin(Names));
}

using Script = std::multimap<int, std::string>;

// Deeds of one frame keep the order of their lines, which a multimap guarantees for equal keys.
Script ReadScript(const std::string& path) {
    Script script;
    if (path.empty()) return script;
    std::ifstream file(path);
    if (!file) throw std::invalid_argument("no script " + path);
    for (std::string line; std::getline(file, line);) {
        // Cuts off a comment; without a # find returns npos and the whole line stays. Lines that
        // then lack a frame number or a deed, such as empty ones, are skipped silently.
        std::istringstream words(line.substr(0, line.find('#')));
        int frame = 0;
        std::string deed;
        if (words >> frame && std::getline(words >> std::ws, deed)) script.emplace(frame, deed);
    }
    return script;
}

// A missing node gives a text and not an error, so a print never ends the run for that reason.
std::string PlaceOf(const std::string& name) {
    const Node* node = Scene::Find(name);
    if (!node) return "not there";
    const Vec3 angles = node->Rotation().EulerAngles();
    return std::string(node->IsActive() ? "at " : "off at ") + node->Position().ToString() + " turned " +
           angles.ToString();
}

void Save(const std::string& folder, const std::string& name) {
    base::Files::Current().CreateDirectory(folder);
    std::ofstream file(folder + "/" + name + ".png", std::ios::binary);
    file << Application::Current().Capture().EncodePng();
    // A file that could not be opened fails here too, since writing to it leaves the stream
    // failed.
    if (!file) throw std::runtime_error("cannot write to " + folder);
}

/// Plays a script. Deeds of fingers come before their frame, pictures and prints after it.
class Player {
public:
    // Driver and settings are held by reference and must outlive the player. The script is its own
    // copy, because Touch adds to it.
    Player(const Driver& driver, const Settings& settings)
        : _driver(driver), _settings(settings), _script(ReadScript(settings.Script)) {}

    // Asked anew before each frame, because the script grows. With 60 frames and a tap at 70 it is
    // 71 at first, then 74 once the tap has added its lift at 73.
    int LastFrame() const { return std::max(_settings.Frames, _script.empty() ? 0 : _script.rbegin()->first + 1); }
    bool HasEnded() const { return _ended; }

    void Before(int frame) {
        // Touch may insert while this loop runs; a multimap's iterators stay valid. A deed added
        // for this same frame lands before the end and is still carried out.
        for (auto [deed, end] = _script.equal_range(frame); deed != end; ++deed) Act(frame, deed->second);
    }
    /// Whether a picture of the frame is wanted.
    bool Sees(int frame) {
        const auto [first, last] = _script.equal_range(frame);
        const bool isTime = _settings.Every > 0 && frame % _settings.Every == 0;
        // Kept for After, so this must run once for each frame before it. An empty name from
        // PictureName means no regular picture, though a shot in the script can still ask for one.
        _picture = !isTime ? std::string() : _driver.PictureName ? _driver.PictureName(frame) : std::to_string(frame);
        return !_picture.empty() ||
               std::any_of(first, last, [](const auto& deed) { return deed.second.starts_with("shot"); });
    }
    void After(int frame) {
        for (auto [deed, end] = _script.equal_range(frame); deed != end; ++deed) Look(frame, deed->second);
        if (!_picture.empty()) Save(_settings.Out, _picture);
    }

private:
    // Built-in names are tested first, so an entry in Deeds cannot replace one. An unknown deed
    // throws only when its frame is reached.
    void Act(int frame, const std::string& deed) {
        std::istringstream words(deed);
        std::string what;
        words >> what;
        auto& app = Application::Current();
        if (what == "down" || what == "move" || what == "up" || what == "tap" || what == "swipe") {
            Touch(frame, what, words);
        } else if (what == "size") {
            int width = 0, height = 0;
            words >> width >> height;
            Screen::Resize(width, height);
        } else if (what == "insets") {
            float top = 0.0f, bottom = 0.0f;
            words >> top >> bottom;
            // The script gives top before bottom, while this call takes bottom first.
            Screen::SetInsets(0.0f, bottom, 0.0f, top);
        } else if (what == "back") {
            Input::PutKey(Key::Back);
        } else if (what == "key") {
            std::string name;
            words >> name;
            Input::PutKey(KeyNamed(name));
        } else if (what == "type") {
            std::string text;
            std::getline(words >> std::ws, text);
            for (const char32_t sign : base::ToUtf16(text)) Input::PutText(sign);
        } else if (what == "wheel") {
            const Vec2 at = ReadPlace(words);
            float notches = 0.0f;
            words >> notches;
            Input::PutWheel(notches, FlippedY(at, Screen::Size().Y));
        } else if (what == "pause" || what == "resume") {
            app.SetPaused(what == "pause");
        } else if (what == "blur" || what == "focus") {
            app.SetFocused(what == "focus");
        } else if (what == "renew") {
            app.RenewWindow();
        } else if (what == "end") {
            // The current frame is still run, with its pictures and prints; the loop stops before
            // the next.
            _ended = true;
        } else if (const auto own = _driver.Deeds.find(what); own != _driver.Deeds.end()) {
            std::string rest;
            std::getline(words >> std::ws, rest);
            // The program's own deed gets the rest of the line without leading spaces.
            own->second(rest);
        } else if (what != "shot" && what != "print") {
            // Shot and print pass through here untouched, since Look handles them after the frame.
            throw std::invalid_argument("the script asks for something unknown: " + deed);
        }
    }

    /// A tap or a swipe also writes the rest of its way into the script.
    void Touch(int frame, const std::string& what, std::istringstream& words) {
        // A swipe that names no number of frames takes 3.
        int finger = 0, frames = 3;
        Vec2 to;
        words >> finger;
        const Vec2 at = ReadPlace(words);
        if (what == "swipe") words >> to.X >> to.Y >> frames;
        const bool begins = what != "move" && what != "up";
        const Vec2 place = FlippedY(at, Screen::Size().Y);
        Input::PutFinger(finger,
                         begins           ? TouchPhase::Began
                         : what == "move" ? TouchPhase::Moved
                                          : TouchPhase::Ended,
                         place);
        // Writes plain script lines for Act to read in later frames. They hold the place as
        // counted from the top, before the flip, and in numbers even if a control was named, so
        // the finger lifts where it went down although the control may have moved.
        const auto later = [&](int after, const char* then, Vec2 where) {
            std::ostringstream line;
            line << then << ' ' << finger << ' ' << where.X << ' ' << where.Y;
            _script.emplace(frame + after, line.str());
        };
        if (what == "tap") later(3, "up", at);
        if (what == "swipe") {
            // From Y 100 to 400 in 3 frames the finger moves to 200 and 300, then lifts at 400.
            // With 1 frame it only lifts.
            for (int i = 1; i < frames; ++i)
                later(i, "move", Vec2::Lerp(at, to, static_cast<float>(i) / static_cast<float>(frames)));
            later(frames, "up", to);
        }
    }

    // A first word of digits, dots and minus signs is X, and Y follows; any other is a control's
    // name and stands alone. Without PlaceOf a name reaches stof, which throws, as does a missing
    // place.
    Vec2 ReadPlace(std::istringstream& words) const {
        std::string first;
        words >> first;
        const bool isNumber = first.find_first_not_of("-.0123456789") == std::string::npos;
        if (!isNumber && _driver.PlaceOf) return _driver.PlaceOf(first);
        Vec2 place{std::stof(first), 0.0f};
        words >> place.Y;
        return place;
    }

    void Look(int frame, const std::string& deed) const {
        std::istringstream words(deed);
        std::string what, name;
        words >> what;
        std::getline(words >> std::ws, name);
        if (what == "shot") Save(_settings.Out, name.empty() ? std::to_string(frame) : name);
        if (what != "print") return;
        // An entry in States hides a scene node of the same name.
        const auto state = _driver.States.find(name);
        const std::string text = state != _driver.States.end() ? state->second() : PlaceOf(name);
        std::printf("%d %s: %s\n", frame, name.c_str(), text.c_str());
    }

    const Driver& _driver;
    const Settings& _settings;
    Script _script;
    /// Name of this frame's picture; empty for none.
    std::string _picture;
    bool _ended = false;
};

} // namespace

int Driver::Run(int argc, char** argv, const std::function<void(Driver&)>& firstScene) {
    try {
        const Settings settings = Read(argc, argv);
        Application app(settings.Launch);
        if (settings.ShowsWindow) {
            firstScene(*this);
            app.Run();
            return 0;
        }
        // Each frame advances the clock by the same step, 1/60 s at the default rate, however long
        // it really takes.
        app.PushClock(1.0 / settings.Rate);
        // Gets the driver so that it can fill States, Deeds and the other hooks before the first
        // frame uses them.
        firstScene(*this);
        Player player(*this, settings);
        for (int frame = 0; frame < player.LastFrame() && !player.HasEnded(); ++frame) {
            player.Before(frame);
            // Has to be set before the frame runs. Unwanted frames still advance the program.
            app.SetUnseen(!player.Sees(frame));
            if (!app.Frame()) break;
            player.After(frame);
        }
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
