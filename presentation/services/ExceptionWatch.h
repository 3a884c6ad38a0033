#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/gui/Gui.h"
#include "engine/scene/Component.h"

namespace presentation {

/// Counts what goes wrong, for those who try a build: every new kind of exception shows for some seconds at the top of
/// the screen, and the first ones are kept for a report. Nothing happens before `Install`.
class ExceptionWatch final : public engine::Component {
public:
    static constexpr std::size_t KeptStacks = 5;
    static constexpr double ToastSeconds = 6.0;

    static void Install();
    static void Uninstall();
    /// Counts from zero again.
    static void Reset();

    static int Exceptions();
    static int Errors();
    /// The first exception of each kind, cut to a readable length.
    static std::vector<std::string> FirstStacks();
    /// What counts as the same exception: the first lines of what it says, and of where it came from.
    static std::string KindOf(std::string_view condition, std::string_view stackTrace);

protected:
    void OnTick() override;
    void OnGui() override;

private:
    std::string _shown;
    /// Seconds since the program started.
    double _until = 0.0;
};

} // namespace presentation
