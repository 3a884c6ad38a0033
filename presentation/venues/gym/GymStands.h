#pragma once

namespace presentation {

/// The gym's bleachers as art/hall/stands.py builds them, in metres of the hall. The crowd sits on them, and the loose
/// ball meets them.
struct GymStands {
    int Rows;
    /// Places along a row, aisles among them, the middle of the first one, and from one to the next.
    int Seats;
    float FirstSeat;
    float Pitch;
    /// The front edge of the lowest row, towards the court.
    float Front;
    /// By how much each row is higher than the one before.
    float Rise;

    static constexpr float LowestTread = 0.15f;
    static constexpr float RowDepth = 0.4f;

    /// Along x, beyond the far end of the court.
    static const GymStands Far;
    /// Along z, left of the court. The near end has the same once more, turned.
    static const GymStands Side;
    /// The middle and the length of the steps at the side.
    static constexpr float SideMiddle = 1.66f;
    static constexpr float SideLength = 12.88f;

    /// At the side, every ninth place is an aisle.
    static constexpr int SeatsToAisle = 9;
    static constexpr bool IsAisle(int seat) { return seat % SeatsToAisle == SeatsToAisle / 2; }

    constexpr float Tread(int row) const { return LowestTread + Rise * static_cast<float>(row); }
    /// From the edge of the lowest row, away from the court.
    static constexpr float Back(int row) { return RowDepth * static_cast<float>(row); }
    constexpr float SeatAt(int seat) const { return FirstSeat + Pitch * static_cast<float>(seat); }
};

inline constexpr GymStands GymStands::Far{5, 31, -7.2f, 0.48f, 16.4f, 0.18f};
inline constexpr GymStands GymStands::Side{6, 23, -4.5f, 0.56f, -8.55f, 0.24f};

} // namespace presentation
