#pragma once

#include <chrono>
#include <memory>
#include <string>

#include "presentation/services/platform/ServerDate.h"

namespace presentation {

/// Takes the date from the answer's head. The server has to say "204 No Content": a hotel's login page says something
/// else. Its end stops a running request at once, without an answer.
class HttpsServerDate final : public ServerDate {
public:
    struct Options {
        std::chrono::milliseconds Timeout{10'000};
        /// A file of certificates to trust in place of the device's own.
        std::string Authorities = {};
    };

    HttpsServerDate() : HttpsServerDate(Options()) {}
    explicit HttpsServerDate(Options options);
    ~HttpsServerDate() override;

    /// Drops the request before it.
    void Ask(const std::string& url, Answer answer) override;

private:
    class Request;

    const Options _options;
    std::unique_ptr<Request> _request;
};

} // namespace presentation
