#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/menu/Element.h"
#include "presentation/widgets/ArtDrawings.h"
#include "presentation/widgets/NavigationPaint.h"

/// What the gallery's pages are written in: each function gives a piece, and a page reads like its tree. Texts are
/// given in English and shown in the sample language. Null pieces are left out.
namespace gallery {

using engine::Color;
using engine::menu::Element;
using engine::menu::Style;
using Piece = std::shared_ptr<Element>;
using Pieces = std::vector<Piece>;
using Paint = presentation::NavigationPaint::Kind;

Piece With(Piece parent, const Pieces& children);
Piece If(bool isThere, Piece piece);
Piece Marked(Piece piece, std::string_view marks);
template <typename T>
Piece Styled(Piece piece, T Style::*member, std::type_identity_t<T> value) {
    piece->Set(member, std::move(value));
    return piece;
}
template <typename Rows, typename F>
Pieces Each(const Rows& rows, F make) {
    Pieces pieces;
    for (const auto& row : rows) pieces.push_back(make(row));
    return pieces;
}

Piece Box(std::string_view marks, const Pieces& children = {});
Piece Scroll(std::string_view marks, const Pieces& children);
Piece Bar(std::string_view marks, float percent);
Piece Ground(Paint kind, std::string_view marks = {});
Piece Art(std::string_view name, std::string_view marks = {}, const Color& ink = Color::White,
          const presentation::KitInks& kit = {});
/// A resource, or one of the gallery's own: "Gallery/hall".
Piece Pictured(Piece piece, std::string_view path, engine::menu::Fit fit = engine::menu::Fit::Stretch);
Piece Face(int number, std::string_view marks);
Piece OwnCrest();

Piece Plain(std::string_view text, std::string_view marks = {});
Piece Title(std::string_view text, std::string_view marks = {});
Piece Copy(std::string_view text, std::string_view marks = {});
Piece Underlined(Piece label);

Piece Key(std::string_view marks, const Pieces& children = {});
Piece TextKey(std::string_view marks, std::string_view text);
Piece PrimaryKey(std::string_view marks, std::string_view title);
Piece Disabled(Piece piece);

Piece TopBar();
Piece Tabs(std::string_view chosen);

/// Runs whenever a layout has moved the piece or changed its size.
void AfterLayout(const Piece& piece, std::function<void()> work);

} // namespace gallery
