#pragma once

#include "engine/gui/Gui.h"

namespace presentation {

struct HudSkin;

/// The letters of hints, switches and warm-ups, in the sizes of one layout.
struct LessonStyles {
    LessonStyles() = default;
    explicit LessonStyles(const HudSkin& skin);

    engine::GuiStyle Caption;
    engine::GuiStyle Sub;

    engine::GuiStyle SwitchWord;
    engine::GuiStyle SwitchWordSmall;
    engine::GuiStyle SwitchCaption;

    engine::GuiStyle Pill;
    engine::GuiStyle PillOn;
    engine::GuiStyle Tally;
    engine::GuiStyle Asked;
    engine::GuiStyle Redo;
    engine::GuiStyle Next;

    engine::GuiStyle BriefTitle;
    engine::GuiStyle BriefLine;
    engine::GuiStyle BriefChip;
    engine::GuiStyle BriefChipOn;
    engine::GuiStyle BriefReady;
    engine::GuiStyle BriefTag;
};

} // namespace presentation
