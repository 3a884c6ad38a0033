/*
 * Asks a server for the time with a request for headers only and turns the Date header into ticks.
 * Ask replaces the current Request, whose thread drives the transfer and calls the answer itself,
 * with no value when anything fails. The answer therefore runs on that thread and must neither
 * call Ask nor destroy this object, since both would make the thread join itself.
 */
#include "presentation/services/time/HttpsServerDate.h"

#include <curl/curl.h>

#include <atomic>
#include <thread>
#include <utility>

#include "base/Clock.h"

namespace presentation {
namespace {

constexpr long NoContent = 204;
/// From 0001-01-01 to 1970-01-01.
constexpr std::int64_t EpochSeconds = 62'135'596'800;
constexpr int PollMilliseconds = 1000;

struct CloseTransfer {
    void operator()(CURL* transfer) const { curl_easy_cleanup(transfer); }
};
struct CloseTransfers {
    void operator()(CURLM* transfers) const { curl_multi_cleanup(transfers); }
};

// Reports every block as taken in full; a smaller count would make curl abort the transfer.
std::size_t IgnoreBody(char*, std::size_t size, std::size_t count, void*) { return size * count; }

std::optional<std::int64_t> DateOf(CURL* transfer) {
    long status = 0;
    curl_easy_getinfo(transfer, CURLINFO_RESPONSE_CODE, &status);
    curl_header* date = nullptr;
    if (status != NoContent || curl_easy_header(transfer, "Date", 0, CURLH_HEADER, -1, &date) != CURLHE_OK)
        return std::nullopt;
    // The result is -1 for a text that is no date. Ticks count from 0001-01-01: 1970-01-02 gives
    // 86400, which makes 62135683200 seconds before the multiplication.
    const std::int64_t seconds = curl_getdate(date->value, nullptr);
    if (seconds < 0) return std::nullopt;
    return (EpochSeconds + seconds) * base::TicksPerSecond;
}

} // namespace

/// One question, on a thread of its own: those of `Tasks` are needed for loading.
class HttpsServerDate::Request {
public:
    Request(const Options& options, const std::string& url, Answer answer)
        : _transfers(curl_multi_init()), _transfer(curl_easy_init()), _answer(std::move(answer)) {
        SetUp(options, url);
        // Started last, when the transfer is set up and all other members exist, because Run uses
        // them at once.
        _thread = std::thread([this] { Run(); });
    }

    ~Request() {
        // The flag has to be set before the wake-up, or Run could wake, see no change and wait
        // again. Joining comes before the handle is removed, as the thread may still be using it;
        // after that no answer can arrive.
        _isDropped = true;
        curl_multi_wakeup(_transfers.get());
        _thread.join();
        curl_multi_remove_handle(_transfers.get(), _transfer.get());
    }

private:
    void SetUp(const Options& options, const std::string& url) {
        CURL* const transfer = _transfer.get();
        curl_easy_setopt(transfer, CURLOPT_URL, url.c_str());
        curl_easy_setopt(transfer, CURLOPT_PROTOCOLS_STR, "https");
        curl_easy_setopt(transfer, CURLOPT_SSL_VERIFYPEER, 1L);
        curl_easy_setopt(transfer, CURLOPT_SSL_VERIFYHOST, 2L);
        if (!options.Authorities.empty()) curl_easy_setopt(transfer, CURLOPT_CAINFO, options.Authorities.c_str());
        // A redirect is not followed, so its status is not 204 and DateOf gives no date.
        curl_easy_setopt(transfer, CURLOPT_FOLLOWLOCATION, 0L);
        curl_easy_setopt(transfer, CURLOPT_NOBODY, 1L);
        curl_easy_setopt(transfer, CURLOPT_WRITEFUNCTION, IgnoreBody);
        curl_easy_setopt(transfer, CURLOPT_TIMEOUT_MS, static_cast<long>(options.Timeout.count()));
        curl_easy_setopt(transfer, CURLOPT_NOSIGNAL, 1L);
        // Looking up the server's name must not hold up the program's end.
        curl_easy_setopt(transfer, CURLOPT_QUICK_EXIT, 1L);
        curl_multi_add_handle(_transfers.get(), transfer);
    }

    void Run() {
        int running = 1;
        // Polling ends on traffic, on the destructor's wake-up or after a second at the latest.
        while (!_isDropped && curl_multi_perform(_transfers.get(), &running) == CURLM_OK && running > 0)
            curl_multi_poll(_transfers.get(), nullptr, 0, PollMilliseconds, nullptr);
        if (_isDropped) return;
        int waiting = 0;
        // There is only one transfer, so the first message is its result; it is null when the loop
        // ended on an error of curl_multi_perform.
        const CURLMsg* const end = curl_multi_info_read(_transfers.get(), &waiting);
        _answer(end && end->data.result == CURLE_OK ? DateOf(_transfer.get()) : std::nullopt);
    }

    // Declared before the transfer and so destroyed after it.
    const std::unique_ptr<CURLM, CloseTransfers> _transfers;
    const std::unique_ptr<CURL, CloseTransfer> _transfer;
    const Answer _answer;
    std::atomic<bool> _isDropped = false;
    std::thread _thread;
};

HttpsServerDate::HttpsServerDate(Options options) : _options(std::move(options)) {
    // Before the threads begin, and early enough for the program's end to come first here.
    curl_global_init(CURL_GLOBAL_DEFAULT);
}

HttpsServerDate::~HttpsServerDate() = default;

void HttpsServerDate::Ask(const std::string& url, Answer answer) {
    // Waits for the old thread to end before the new one starts; assigning alone would let both
    // run for a moment.
    _request.reset();
    _request = std::make_unique<Request>(_options, url, std::move(answer));
}

ServerDate& ServerDate::Machine() {
    static HttpsServerDate machine;
    return machine;
}

} // namespace presentation
