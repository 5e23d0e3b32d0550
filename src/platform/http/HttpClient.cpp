/*
 * Sends HTTP requests through libcurl on one worker thread. Send puts the request into a Transfer,
 * passes it to the Worker and awaits its task; the thread sets up the curl handle, gathers the
 * body and completes the task with a response or an error. A Transfer belongs to the thread once
 * it is added. The sender shares only a flag with it, which is cleared when the sending coroutine
 * ends, so that an abandoned transfer is dropped.
 */
#include "platform/http/HttpClient.h"

#include "platform/Application.h"
#include "platform/system/Device.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <cstring>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>

namespace platform {

std::string WithoutCredentials(std::string_view address) {
    std::string plain(address.substr(0, address.find_first_of("?#")));
    const size_t scheme = plain.find("://");
    if (scheme == plain.npos) return plain;
    const size_t host = scheme + 3;
    // Searches backwards from the first slash after the host, so an @ in the path isn't mistaken
    // for the separator, while one inside the password is passed over in favour of the last.
    const size_t at = plain.rfind('@', plain.find('/', host));
    if (at != plain.npos && at >= host) plain.erase(host, at + 1 - host);
    return plain;
}

namespace {

// Curl keeps pointers to the error buffer, the body and the Transfer itself, so it must not move
// in memory while its handle is in use.
struct Transfer {
    HttpRequest request;
    base::TaskSource<HttpResponse> answer;
    std::shared_ptr<std::atomic<bool>> isWanted;
    HttpResponse response;
    char error[CURL_ERROR_SIZE] = "";
    std::unique_ptr<CURL, void (*)(CURL*)> handle{nullptr, &curl_easy_cleanup};
    std::unique_ptr<curl_slist, void (*)(curl_slist*)> headers{nullptr, &curl_slist_free_all};

    void AddHeader(const std::string& header) {
        curl_slist* const all = curl_slist_append(headers.get(), header.c_str());
        // Append returns the head of the list, usually the same as before. Without the release,
        // reset would free the list that was just extended.
        static_cast<void>(headers.release());
        headers.reset(all);
    }
};

// Curl passes 1 as the first size and the number of bytes as the second. Returning another number
// than that makes curl abort the transfer with an error.
size_t OnBody(char* data, size_t, size_t size, void* user) {
    auto& transfer = *static_cast<Transfer*>(user);
    // With a limit of 1000 and 900 bytes received, a piece of 100 still fits and one of 101 ends
    // the transfer.
    const bool isTooLong = transfer.response.body.size() + size > transfer.request.largestResponse;
    if (isTooLong || !*transfer.isWanted) return 0;
    transfer.response.body.append(data, size);
    return size;
}

std::string HostOf(const std::string& address) {
    const std::unique_ptr<CURLU, void (*)(CURLU*)> url(curl_url(), &curl_url_cleanup);
    char* part = nullptr;
    curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0);
    // An address that can't be parsed gives an empty host.
    if (curl_url_get(url.get(), CURLUPART_HOST, &part, 0) != CURLUE_OK) return {};
    const std::unique_ptr<char, void (*)(void*)> host(part, &curl_free);
    // An IPv6 host comes in square brackets, which are removed: of five characters the middle
    // three remain.
    return *part == '[' ? std::string(part + 1, std::strlen(part) - 2) : part;
}

void Prepare(Transfer& transfer) {
    const HttpRequest& request = transfer.request;
    transfer.handle.reset(curl_easy_init());
    CURL* const handle = transfer.handle.get();
    curl_easy_setopt(handle, CURLOPT_URL, request.uri.c_str());
    // Curl knows further protocols, such as local files, which a request or a redirect can't reach
    // this way.
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    // The environment's proxy would look for such a server on its own machine.
    if (Device::IsThisMachine(HostOf(request.uri))) curl_easy_setopt(handle, CURLOPT_PROXY, "");
    // A captive portal still answers on the connections that it took over before the player accepted its terms.
    curl_easy_setopt(handle, CURLOPT_MAXAGE_CONN, 1L);
    // Changes only the word that is sent, not how curl behaves, so HEAD and requests with a body
    // need further options below.
    curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    // 2.5 seconds become 2500. Curl takes 0 as no limit.
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeoutSeconds * 1000));
    // Keeps curl from using signals for timeouts, which don't go well with several threads.
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, transfer.error);
    curl_easy_setopt(handle, CURLOPT_PRIVATE, &transfer);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &OnBody);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
    // Without this, curl would wait for a body that never follows a HEAD.
    if (request.method == "HEAD") curl_easy_setopt(handle, CURLOPT_NOBODY, 1L);
    if (request.method == "POST" || request.method == "PUT") {
        // The explicit size allows zero bytes in the body. Curl doesn't copy it, so it has to stay
        // in the Transfer.
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.data());
        // A name with nothing after the colon removes curl's own header. With "Expect", curl could
        // hold back a large body while it waits for the server's consent.
        transfer.AddHeader("Expect:");
        transfer.AddHeader("Content-Type:"); // no default; callers can set one
    }
    for (const std::string& header : request.headers) transfer.AddHeader(header);
    // Set after the last header is added, because the first one changes the head of the list.
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer.headers.get());
}

// One thread handles all requests of the application.
class Worker {
public:
    // The comma makes curl's global setup run before the first handle is created.
    Worker() : multi_((curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init())), thread_(&Worker::Run, this) {}
    ~Worker() {
        // The flag is set before the wakeup, so the thread sees it when it wakes. The handle may
        // only be cleaned up after the join, as the thread uses it until then.
        isEnding_ = true;
        curl_multi_wakeup(multi_);
        thread_.join();
        curl_multi_cleanup(multi_);
    }

    void Add(std::unique_ptr<Transfer> transfer) {
        {
            const std::lock_guard lock(mutex_);
            added_.push_back(std::move(transfer));
        }
        // This is the call that curl allows from another thread while the worker is polling.
        curl_multi_wakeup(multi_);
    }

private:
    void Run() {
        while (!isEnding_) {
            TakeAdded();
            int running = 0;
            curl_multi_perform(multi_, &running);
            int rest = 0;
            // The result is passed on by value, since removing the handle in Finish makes the
            // message invalid.
            while (const CURLMsg* message = curl_multi_info_read(multi_, &rest))
                if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
            DropUnwanted();
            // Sleeps until there is network activity, a wakeup or a second has passed. Clearing
            // isWanted wakes nobody, so an idle transfer that was given up can stay for up to that
            // second.
            curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
        }
        // Handles have to leave the multi handle before their transfers free them. These transfers
        // end without an answer.
        for (const auto& transfer : running_) curl_multi_remove_handle(multi_, transfer->handle.get());
        running_.clear();
    }

    void TakeAdded() {
        std::vector<std::unique_ptr<Transfer>> added;
        {
            const std::lock_guard lock(mutex_);
            // Only the swap needs the lock, so Add doesn't wait while handles are prepared.
            added.swap(added_);
        }
        for (auto& transfer : added) {
            Prepare(*transfer);
            curl_multi_add_handle(multi_, transfer->handle.get());
            running_.push_back(std::move(transfer));
        }
    }

    void Finish(CURL* handle, CURLcode result) {
        Transfer* transfer = nullptr;
        curl_easy_getinfo(handle, CURLINFO_PRIVATE, &transfer);
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        HttpResponse& response = transfer->response;
        // Any answer from the server counts as success here, a 404 too: it has a status and no
        // error.
        if (result == CURLE_OK) {
            response.status = static_cast<int>(status);
        } else {
            // The buffer can hold more detail than the general text, but curl doesn't fill it for
            // every error.
            response.error = *transfer->error ? transfer->error : curl_easy_strerror(result);
            response.isTimeout = result == CURLE_OPERATION_TIMEDOUT;
            response.body.clear();
        }
        // Must come before Remove, which destroys the transfer.
        transfer->answer.Complete(std::move(response));
        Remove(transfer);
    }

    void DropUnwanted() {
        // Goes backwards, because Remove erases the element and moves those after it, which have
        // been checked already.
        for (size_t i = running_.size(); i > 0; i--)
            if (!*running_[i - 1]->isWanted) Remove(running_[i - 1].get());
    }

    void Remove(Transfer* transfer) {
        curl_multi_remove_handle(multi_, transfer->handle.get());
        std::erase_if(running_, [&](const auto& one) { return one.get() == transfer; });
    }

    CURLM* multi_;
    std::mutex mutex_;
    std::vector<std::unique_ptr<Transfer>> added_;
    std::vector<std::unique_ptr<Transfer>> running_; // only used by the thread
    std::atomic<bool> isEnding_ = false;
    // Declared last, so that the thread starts when the other members exist.
    std::thread thread_;
};

// Lives in the frame of Send, so it ends with the coroutine, whether that finishes or is destroyed
// early. The flag is shared because either side may outlast the other.
struct WantedWhileAwaited {
    static inline std::atomic<int> count = 0;
    std::shared_ptr<std::atomic<bool>> isWanted = std::make_shared<std::atomic<bool>>(true);
    WantedWhileAwaited() { count++; }
    ~WantedWhileAwaited() {
        *isWanted = false;
        count--;
    }
};

} // namespace

base::Task<HttpResponse> HttpClient::Send(HttpRequest request) {
    const WantedWhileAwaited wanted;
    auto transfer = std::make_unique<Transfer>();
    transfer->request = std::move(request);
    transfer->isWanted = wanted.isWanted;
    // The task has to be taken before the transfer is moved to the worker, which may complete and
    // delete it at once.
    base::Task<HttpResponse> response = transfer->answer.GetTask();
    Application::Service<Worker>().Add(std::move(transfer));
    co_return co_await response;
}

bool HttpClient::IsBusy() {
    return WantedWhileAwaited::count > 0;
}

} // namespace platform
