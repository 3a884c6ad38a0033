/*
 * Puts pictures into the menu without loading them all at once. While Fill runs its build
 * function, _queue is set and Add leaves unpainted art there; outside of it, Add paints directly
 * and PaintSoon gives each picture a small queue and timer of its own. PaintVisible works through
 * a queue, asking only for pictures whose element is in view.
 */
#include "presentation/screens/store/StoreArtwork.h"

#include "app/catalogues/ShoeCatalog.h"
#include "presentation/imported_athlete/KitAppearance.h"
#include "presentation/imported_athlete/dressing/ModelledKit.h"
#include "presentation/shell/ApplicationShell.h"

namespace presentation {

using engine::Color;
using engine::menu::ScrollView;

namespace {

constexpr std::size_t LoadsAtOnce = 4;
/// Milliseconds.
constexpr double BetweenPaintings = 16.0;

} // namespace

AppArt& StoreArtwork::Add(Element& parent, std::string_view marks, std::string_view symbol, const Color& ink,
                          const KitInks& kit) {
    // Art that already has an answer skips the queue even in a list, so it does not first appear
    // drawn and then change.
    if (!_queue || AppArt::TryPainted(symbol)) return parent.Add<AppArt>(marks, symbol, ink, kit);
    const std::shared_ptr<AppArt> art = AppArt::Deferred(symbol, ink, kit);
    parent.Add(art).AddMarks(marks);
    // The bare reference stays valid because the same entry holds the art as its target.
    _queue->push_back(
        {art, std::string(symbol), {}, [&art = *art](const AppArt::Picture& picture) { art.ApplyPainted(picture); }});
    return *art;
}

AppArt& StoreArtwork::AddKit(Element& parent, std::string_view marks, const app::KitDefinition& kit) {
    return Add(parent, marks, (Shell.Profile()->WomensTeams ? "kit-style-w-" : "kit-style-") + kit.Id,
               KitAppearance::Regular(kit.Id),
               {.Trim = KitAppearance::ToColor(kit.Trim),
                .Pattern = kit.Pattern,
                .Number = KitAppearance::Number(kit),
                .Gradient = kit.Gradient ? std::optional(KitAppearance::ToColor(*kit.Gradient)) : std::nullopt});
}

AppArt& StoreArtwork::AddShoe(Element& parent, std::string_view marks, const app::ShoeDefinition& shoe,
                              const app::KitDefinition& kit) {
    // The drawn symbol only tells high shoes from the rest; the one by id is used when modelled
    // kits are available.
    const std::string drawn = shoe.Cut == app::ShoeCut::High ? "shoe-high" : "shoe";
    return Add(parent, marks, ModelledKit::Available(false) ? "shoe-style-" + shoe.Id : drawn,
               KitAppearance::ToColor(shoe.Upper),
               {.Trim = KitAppearance::ToColor(app::ShoeCatalog::Stripe(shoe, kit)),
                .Number = KitAppearance::ToColor(shoe.Sole)});
}

AppArt& StoreArtwork::AddSoon(Element& parent, std::string_view symbol) {
    if (AppArt::TryPainted(symbol)) return parent.Add<AppArt>({}, symbol);
    const std::shared_ptr<AppArt> art = AppArt::Deferred(symbol, Color::White);
    parent.Add(art);
    PaintSoon(
        {art, std::string(symbol), {}, [&art = *art](const AppArt::Picture& picture) { art.ApplyPainted(picture); }});
    return *art;
}

void StoreArtwork::PaintGround(Element& element, const std::string& symbol, const std::string& fallback) {
    // If neither picture exists, the null picture arrives here and the element keeps its ground.
    PaintSoon({engine::menu::Hold(element), symbol, fallback, [&element](const AppArt::Picture& picture) {
                   if (picture) element.AddClass("pictured").Set(&Style::Picture, picture);
               }});
}

void StoreArtwork::PaintSoon(Painting painting) {
    if (_queue) return _queue->push_back(std::move(painting));
    // Taken before the move, which empties the painting's target; the queue then keeps the element
    // alive.
    Element& target = *painting.Target;
    const auto queue = std::make_shared<Queue>(Queue{std::move(painting)});
    target.Every(BetweenPaintings, [queue] { PaintVisible(*queue); }).Until([queue] { return queue->empty(); });
}

void StoreArtwork::Fill(ScrollView& list, const std::function<void()>& build) {
    const auto queue = std::make_shared<Queue>();
    struct Filling {
        // Resets _queue when the block ends, even if build throws, so that later art does not land
        // in the queue of a finished list.
        explicit Filling(std::shared_ptr<Queue>& place, const std::shared_ptr<Queue>& queue) : Place(place) {
            Place = queue;
        }
        ~Filling() { Place = nullptr; }
        std::shared_ptr<Queue>& Place;
    };
    {
        const Filling filling(_queue, queue);
        build();
    }
    // The timer's action must pause the timer, but its handle exists only once Every has returned,
    // hence the shared place for it.
    const auto worker = std::make_shared<engine::menu::Scheduled>();
    *worker = list.Every(BetweenPaintings, [queue, worker] {
        if (!PaintVisible(*queue)) worker->Pause();
    });
    const auto wake = [worker] { worker->Resume(); };
    // Scrolling or a new layout may bring waiting pictures into view, so these events restart the
    // paused timer. Only scroll views that build has already added are found here.
    for (ScrollView* rail : list.FindAll<ScrollView>()) rail->On(EventKind::Changed, wake);
    list.On(EventKind::Geometry, wake);
    list.Content().On(EventKind::Geometry, wake);
    list.On(EventKind::Detached, [queue] { queue->clear(); });
}

bool StoreArtwork::PaintVisible(Queue& queue) {
    bool isBusy = false;
    std::erase_if(queue, [&](Painting& painting) {
        // Stays queued without counting as busy, so a list whose remaining pictures are all out of
        // view can rest.
        if (!IsInView(*painting.Target)) return false;
        const auto picture = AppArt::TryPainted(painting.Symbol);
        // No answer means not loaded yet, and a null picture means that there is none. A null is
        // passed on only when no fallback is left.
        if (picture && (*picture || painting.Fallback.empty())) {
            painting.Assign(*picture);
            return true;
        }
        // With "a" and the fallback "b", a missing "a" makes "b" the symbol and empties the
        // fallback. The next pass then accepts whatever "b" gives, so the entry cannot loop.
        if (picture)
            painting.Symbol = std::exchange(painting.Fallback, {});
        else
            AppArt::RequestPainted(painting.Symbol, LoadsAtOnce);
        isBusy = true;
        return false;
    });
    return isBusy;
}

bool StoreArtwork::IsInView(const Element& element) {
    const engine::Rect box = element.WorldBox();
    // An element without a size has not been laid out or is not shown, so its picture can wait.
    if (box.Width <= 0.0f || box.Height <= 0.0f) return false;
    for (const Element* above = element.Parent(); above; above = above->Parent())
        if (dynamic_cast<const ScrollView*>(above)) {
            const engine::Rect view = above->WorldBox();
            // The box must overlap every scroll view around it, so a tile in a rail is tested
            // against the rail and the list. Touching edges do not count: in a view from 0 to 100,
            // a box starting at 100 is out.
            if (box.X >= view.XMax() || box.XMax() <= view.X || box.Y >= view.YMax() || box.YMax() <= view.Y)
                return false;
        }
    return true;
}

} // namespace presentation
