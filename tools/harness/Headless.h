#pragma once

#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "engine/platform/Application.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"

#ifdef __SANITIZE_ADDRESS__
/// The graphics driver stays loaded: once it is gone, what its own variables held would count as leaked.
extern "C" [[gnu::used]] inline int dlclose(void*) noexcept { return 0; }
#endif

/// A small program without a window, with a camera at the origin and a clock that moves by a sixtieth each frame.
struct Headless {
    engine::Application App;
    engine::Camera* Eye = nullptr;

    explicit Headless(int width = 64, int height = 64) : App(Options(width, height)) {
        App.PushClock(1.0 / 60.0);
        App.SetUnseen(true);
        Eye = &engine::Node::Create("Eye").Add<engine::Camera>();
        Eye->IsMain = true;
        Eye->Background = engine::Color::Black;
    }

    /// A frame with its picture. Those of `App.Frame()` are not drawn, unless a test wants the drawing itself.
    engine::Picture Frame() {
        App.SetUnseen(false);
        App.Frame();
        App.SetUnseen(true);
        return App.Capture();
    }

    /// Shows its colour as it is.
    static std::shared_ptr<engine::Material> Plain(const engine::Color& color) {
        auto material = std::make_shared<engine::Material>(engine::Shader::Find("Plain"));
        material->SetColor(color);
        return material;
    }
    static engine::MeshRenderer& Place(const std::shared_ptr<engine::Mesh>& mesh, engine::Vec3 at,
                                       std::shared_ptr<engine::Material> material, engine::Vec3 scale = engine::One) {
        engine::Node& node = engine::Node::Create("shape");
        node.SetLocalPosition(at);
        node.SetLocalScale(scale);
        return node.Add<engine::MeshRenderer>(mesh, std::move(material));
    }

private:
    /// Tests that run side by side must not write each other's preferences.
    struct DataFolder {
        std::string Own = "build/test-data/" + std::to_string(getpid());
        /// As far down as on players' devices, wherever the checkout lies.
        std::string Path = Own + "/users/somebody/a long way/to the data/of every/application";

        ~DataFolder() {
            std::error_code ignored;
            std::filesystem::remove_all(Own, ignored);
        }
    };

    static engine::LaunchOptions Options(int width, int height) {
        // Small pictures are drawn faster without the driver's threads, above all when many tests run side by side.
        setenv("LP_NUM_THREADS", "0", 0);
        engine::LaunchOptions options;
        options.Headless = true;
        options.Width = width;
        options.Height = height;
        static const DataFolder data;
        options.Data = data.Path;
        return options;
    }
};
