#pragma once

#include <cstdint>
#include <string>

namespace presentation {

/// What is tried on in the club without being worn. Ids of the catalogues; empty for what the club wears.
struct Fitting {
    enum class Tab : std::int32_t { Team, Kits, Shoes, Court };

    /// The club's open tab.
    Tab Open = Tab::Team;
    std::string Kit;
    std::string Shoe;
    /// A court or a ball.
    std::string Look;
    /// The ball that goes with the week's court.
    std::string WeeklyBall;

    /// Nothing is tried on outside the tab where it hangs.
    void Tidy(bool inClub) {
        if (!inClub) Open = Tab::Team;
        if (Open == Tab::Team) Kit.clear(), Shoe.clear();
        if (Open != Tab::Court) Look.clear(), WeeklyBall.clear();
    }
};

} // namespace presentation
