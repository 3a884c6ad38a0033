#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/gui/Gui.h"
#include "engine/platform/Application.h"

namespace presentation {

/// Knows what the GUI painted in the last frame, for as long as it lives.
class ScreenReader {
public:
    struct Piece {
        engine::Rect Area;
        bool HasBackground;
        std::string Text;
        engine::Rect Letters;
        float FontSize;
        /// Neither fading nor popping.
        bool Settled;
    };

    ScreenReader() {
        engine::Gui::Inspector = [this](const engine::GuiPainting& piece) {
            const bool settled = engine::Gui::Tint.A == 1.0f && engine::Gui::Matrix.A == 1.0f;
            _painting.push_back(
                {piece.Area, piece.HasBackground, std::string(piece.Text), piece.Letters, piece.FontSize, settled});
        };
        _looking = engine::Application::Current().FrameEnded.Add([this] { Pieces = std::exchange(_painting, {}); });
    }
    ~ScreenReader() {
        engine::Gui::Inspector = nullptr;
        _looking.End();
    }
    ScreenReader(const ScreenReader&) = delete;
    ScreenReader& operator=(const ScreenReader&) = delete;

    /// The topmost settled piece whose text contains the words, or null.
    const Piece* Find(std::string_view words) const {
        for (auto piece = Pieces.rbegin(); piece != Pieces.rend(); ++piece)
            if (piece->Settled && piece->Text.find(words) != words.npos) return &*piece;
        return nullptr;
    }
    bool Shows(std::string_view words) const { return Find(words) != nullptr; }

    std::vector<Piece> Pieces;

private:
    std::vector<Piece> _painting;
    base::Subscription _looking;
};

} // namespace presentation
