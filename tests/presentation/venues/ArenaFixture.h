/*
 * Gives venue tests a headless window, an empty "Hall" node and a court builder bound to it. The
 * members are built in the order of their declaration, so the environment variable is set before
 * the window and the hall exists. A test calls Builder.Build() itself and then reaches the pieces
 * by name.
 */
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/models/Model.h"
#include "engine/platform/Resources.h"
#include "engine/scene/Scene.h"
#include "presentation/venues/court/GrayboxCourtBuilder.h"
#include "tools/harness/Headless.h"

/// An arena below "Hall", built but not dressed.
class ArenaFixture : public testing::Test {
protected:
    // Runs before the members are destroyed, so the scene is emptied while Window still lives.
    ~ArenaFixture() override { engine::Scene::Clear(); }

    /// The court then builds its own.
    static void LeaveOutModelledNet() {
        // A loader that yields null stands for a model that is not there.
        engine::Resources::Add<const engine::Model>("DownloadedArt/CourtNet", [] { return nullptr; });
    }
    engine::Node& Piece(std::string_view name) {
        engine::Node* piece = Hall.Find(name);
        if (!piece) throw std::runtime_error("missing: " + std::string(name));
        return *piece;
    }
    std::string Text(std::string_view name) { return Piece(name).Get<engine::TextMesh>()->Text; }
    std::shared_ptr<engine::Material> Paint(std::string_view name) {
        return Piece(name).Get<engine::Renderer>()->Material();
    }

    /// Before anything asks for the venue.
    const int Chosen = setenv("BRIMVALE_VENUE", "bowl", 1);
    Headless Window;
    engine::Node& Hall = engine::Node::Create("Hall");
    presentation::GrayboxCourtBuilder Builder{Hall, gameplay::CourtGeometry()};
};
