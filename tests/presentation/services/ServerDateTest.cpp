/*
 * Runs the HTTPS client for the date against real TLS servers on localhost, with certificates made
 * on the spot. An Identity writes a certificate and its key to disk, a Server answers from those
 * files on a thread of its own, and Ask turns the client's callback into a return value. The first
 * test sets the one acceptable answer against many that must yield nothing; the second ends a
 * client while its request is under way. An Identity has to exist before the Server and the client
 * that are given its paths.
 */
#include <gtest/gtest.h>
#include <httplib.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <chrono>
#include <filesystem>
#include <future>
#include <memory>
#include <string>
#include <thread>

#include "presentation/services/time/HttpsServerDate.h"

namespace presentation {
namespace {

using namespace std::chrono_literals;

constexpr const char* Noon = "Sat, 29 Nov 2025 12:00:00 GMT";
// The moment of Noon in ticks of 100 nanoseconds since the start of the year 1: 739,583 days and
// 12 hours are 63,900,014,400 seconds, times ten million.
constexpr std::int64_t NoonTicks = 639'000'144'000'000'000;

/// A certificate that answers for itself, and its key, in a folder of its own.
struct Identity {
    // Only a pattern at first: mkdtemp replaces the six X in place, and the paths of both files
    // are built from the result.
    std::string Folder = (std::filesystem::temp_directory_path() / "brimvale-XXXXXX").string();
    std::string Certificate;
    std::string Key;

    explicit Identity(const std::string& host) {
        if (!mkdtemp(Folder.data())) throw std::runtime_error("no folder for a certificate");
        Certificate = Folder + "/certificate.pem";
        Key = Folder + "/key.pem";
        const std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
        const std::unique_ptr<X509, void (*)(X509*)> certificate(X509_new(), X509_free);
        X509* const it = certificate.get();
        // Versions count from zero, so 2 stands for version 3, which the extensions below require.
        X509_set_version(it, 2);
        ASN1_INTEGER_set(X509_get_serialNumber(it), 1);
        X509_gmtime_adj(X509_getm_notBefore(it), -3600);
        X509_gmtime_adj(X509_getm_notAfter(it), 3600);
        X509_set_pubkey(it, key.get());
        X509_NAME* const name = X509_get_subject_name(it);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>(host.c_str()), -1,
                                   -1, 0);
        // The issuer is the subject itself, so the certificate is its own authority and a client
        // needs just this one file to accept it.
        X509_set_issuer_name(it, name);
        // The host is matched against the alternative name, and CA:TRUE lets the same certificate
        // serve as an authority.
        for (const auto& [kind, value] : {std::pair(NID_subject_alt_name, "DNS:" + host),
                                          std::pair(NID_basic_constraints, std::string("critical,CA:TRUE"))}) {
            X509_EXTENSION* const extension = X509V3_EXT_conf_nid(nullptr, nullptr, kind, value.c_str());
            X509_add_ext(it, extension, -1);
            // X509_add_ext stores a copy, so this one is still ours to free.
            X509_EXTENSION_free(extension);
        }
        // The signature covers all that was set above, so it has to come last.
        X509_sign(it, key.get(), EVP_sha256());

        // Both files are closed, and thereby flushed, when the constructor ends, before a server
        // can read them.
        const std::unique_ptr<FILE, int (*)(FILE*)> certificateFile(fopen(Certificate.c_str(), "w"), fclose);
        PEM_write_X509(certificateFile.get(), it);
        const std::unique_ptr<FILE, int (*)(FILE*)> keyFile(fopen(Key.c_str(), "w"), fclose);
        PEM_write_PrivateKey(keyFile.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    }
    ~Identity() { std::filesystem::remove_all(Folder); }
};

/// A server on this machine that answers as the test wants it.
class Server {
public:
    explicit Server(const Identity& identity) : _server(identity.Certificate.c_str(), identity.Key.c_str()) {
        _server.Get("/time", [](const httplib::Request&, httplib::Response& answer) {
            answer.status = 204;
            answer.set_header("Date", Noon);
        });
        _server.Get("/page", [](const httplib::Request&, httplib::Response& answer) {
            answer.status = 200;
            answer.set_header("Date", Noon);
        });
        // The redirect has the right date itself and leads to a page that has it too, so a client
        // that believed either would give itself away.
        _server.Get("/elsewhere", [](const httplib::Request&, httplib::Response& answer) {
            answer.set_redirect("/time");
            answer.set_header("Date", Noon);
        });
        _server.Get("/dateless", [](const httplib::Request&, httplib::Response& answer) { answer.status = 204; });
        _server.Get("/broken", [](const httplib::Request&, httplib::Response& answer) {
            answer.status = 204;
            answer.set_header("Date", "the day after tomorrow");
        });
        _server.Get("/slow", [](const httplib::Request&, httplib::Response& answer) {
            std::this_thread::sleep_for(1s);
            answer.status = 204;
            answer.set_header("Date", Noon);
        });
        // The port is bound before the thread starts, so Url is right as soon as the constructor
        // returns.
        Port = _server.bind_to_any_port("localhost");
        _thread = std::thread([this] { _server.listen_after_bind(); });
    }
    ~Server() {
        // Stopping makes listen_after_bind return; without it the join would wait for ever.
        _server.stop();
        _thread.join();
    }

    std::string Url(const std::string& path) const { return "https://localhost:" + std::to_string(Port) + path; }

    int Port = 0;

private:
    httplib::SSLServer _server;
    std::thread _thread;
};

/// Waits for the answer, which comes on another thread.
std::optional<std::int64_t> Ask(ServerDate& client, const std::string& url) {
    std::promise<std::optional<std::int64_t>> answer;
    client.Ask(url, [&](std::optional<std::int64_t> ticks) { answer.set_value(ticks); });
    return answer.get_future().get();
}

TEST(ServerDate, IsBelievedOnlyFromTheRightServerInTheRightForm) {
    // The stranger has the same host name as the known server but another key, and the third
    // certificate names another host.
    const Identity known("localhost"), stranger("localhost"), other("elsewhere.test");
    const Server server(known), impostor(stranger), misnamed(other);
    HttpsServerDate client({.Authorities = known.Certificate});
    EXPECT_EQ(Ask(client, server.Url("/time")), NoonTicks);

    for (const char* path : {"/page", "/elsewhere", "/dateless", "/broken", "/nothing"})
        EXPECT_EQ(Ask(client, server.Url(path)), std::nullopt) << path;
    EXPECT_EQ(Ask(client, impostor.Url("/time")), std::nullopt) << "nobody vouches for it";
    EXPECT_EQ(Ask(client, "http://localhost:" + std::to_string(server.Port) + "/time"), std::nullopt);
    EXPECT_EQ(Ask(client, "https://localhost:1/time"), std::nullopt) << "nobody is there";

    HttpsServerDate impatient({.Timeout = 300ms, .Authorities = known.Certificate});
    EXPECT_EQ(Ask(impatient, server.Url("/slow")), std::nullopt);

    // Here the authority is accepted, so the host name is the one thing left to refuse.
    HttpsServerDate trusting({.Authorities = other.Certificate});
    EXPECT_EQ(Ask(trusting, misnamed.Url("/time")), std::nullopt) << "its certificate is for another host";
}

TEST(ServerDate, HoldsNobodyUp) {
    const Identity known("localhost");
    const Server server(known);
    const auto start = std::chrono::steady_clock::now();
    {
        HttpsServerDate client({.Authorities = known.Certificate});
        client.Ask(server.Url("/slow"), [](std::optional<std::int64_t>) { ADD_FAILURE() << "after its end"; });
        // Gives the request time to get under way, so that the client ends in the middle of it.
        // The page takes a full second, so a client that waited for its answer would miss the
        // limit of 900 ms.
        std::this_thread::sleep_for(50ms);
    }
    EXPECT_LT(std::chrono::steady_clock::now() - start, 900ms);
}

} // namespace
} // namespace presentation
