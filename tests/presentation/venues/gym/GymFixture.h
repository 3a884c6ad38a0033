/*
 * Gives the gym tests a hall, a court builder and a window, with helpers that find pieces by name.
 * Dress sets the mood, builds the court and then dresses the hall; tests that skip it start with
 * an empty hall.
 */
#pragma once

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/scene/Scene.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/venues/arena/ArenaDressing.h"
#include "presentation/venues/court/GrayboxCourtBuilder.h"
#include "presentation/venues/gym/LocalLook.h"
#include "tools/harness/Headless.h"

/// The club's gym below "Hall", once a test has called `Dress`.
class GymFixture : public testing::Test {
protected:
    using Mood = presentation::LocalLook::Mood;

    // Mood and graphics tier are shared by the whole process and would leak into the next test.
    ~GymFixture() override {
        engine::Scene::Clear();
        presentation::LocalLook::Clear();
        presentation::GraphicsTier::Reload();
    }

    void Dress(Mood mood = Mood::Evening) {
        presentation::LocalLook::Set(mood);
        Builder.Build();
        presentation::ArenaDressing::Dress(Builder, Hall, true);
    }

    engine::Node& Piece(std::string_view name) {
        engine::Node* piece = Hall.Find(name);
        // Throwing names the missing piece in the test's failure instead of crashing on a null
        // pointer.
        if (!piece) throw std::runtime_error("missing: " + std::string(name));
        return *piece;
    }
    std::shared_ptr<engine::Material> Paint(std::string_view name) {
        return Piece(name).GetBelow<engine::MeshRenderer>()->Material();
    }
    /// Active pieces of that name.
    int Count(std::string_view name) {
        // The search also returns longer names that contain this one, hence the exact comparison.
        const auto isIt = [&](const engine::Node* piece) { return piece->Name == name && piece->IsActive(); };
        return static_cast<int>(std::ranges::count_if(Hall.FindContaining(name), isIt));
    }

    Headless Window;
    // Must stay above Builder, which takes it while being constructed.
    engine::Node& Hall = engine::Node::Create("Hall");
    presentation::GrayboxCourtBuilder Builder{Hall, gameplay::CourtGeometry()};
};
