/*
 * Runs HTTP requests through one libcurl multi handle, and reads local files in their place where
 * a request allows it. Send builds a State that the caller's HttpCall and the running list share;
 * libcurl holds only a plain pointer to it, so the list keeps it alive when the caller drops the
 * call. Poll moves the transfers on, turns results into answers and only then runs the callbacks.
 * No lock guards any of this, so Send, Poll and Abort belong on one thread.
 */
#include "engine/net/Http.h"
#include "engine/core/World.h"
#include "engine/net/Address.h"

#include <cstdlib>
#include <curl/curl.h>
#include <fstream>
#include <iterator>

namespace kivo {

// Can hand out a shared_ptr to itself, because Poll gets it back from libcurl as a plain pointer.
struct HttpCall::State : std::enable_shared_from_this<HttpCall::State> {
    HttpRequest request;
    HttpAnswer answer;
    Callback<const HttpAnswer&> onDone;
    CURL* transfer = nullptr;
    curl_slist* headers = nullptr;
    // libcurl writes here while the transfer lives, so a State must not move in memory.
    char problem[CURL_ERROR_SIZE] = {};
    std::size_t sent = 0;
    bool isTooLong = false, isDone = false;

    // The transfer goes first, as it still points to the headers. Both calls accept null, which is
    // what a local file leaves here.
    ~State() {
        curl_easy_cleanup(transfer);
        curl_slist_free_all(headers);
    }
    void Prepare();
    void Finish(CURLcode result);
    void ReadLocalFile();
};

namespace {

using State = HttpCall::State;

// An eleventh transfer to the same server waits inside libcurl until a connection is free.
constexpr long connectionsPerServer = 10;

// One for the program; its memory is left to the system at the end, when requests may still be under way.
struct Transfers {
    CURLM* multi = nullptr;
    // Owns each State that libcurl points to. Local files wait here too, with a null transfer.
    std::vector<std::shared_ptr<State>> running;
    std::weak_ptr<void> pump; // lives as long as the World that calls Poll

    Transfers() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
        curl_multi_setopt(multi, CURLMOPT_MAX_HOST_CONNECTIONS, connectionsPerServer);
    }
    // The hook's function alone keeps the token once this returns. When the World drops its hooks,
    // pump expires, and the next Send hooks Poll into the World of that time.
    void PumpWithFrames() {
        if (!pump.expired() || !World::Exists())
            return;
        auto token = std::make_shared<char>();
        pump = token;
        World::Current().Hook(Phase::Input, [token] { Http::Poll(); });
    }
};

// The first use also starts libcurl, so Send calls this before Prepare makes a handle.
Transfers& AllTransfers() {
    static Transfers* transfers = new Transfers;
    return *transfers;
}

// Taking less than count makes libcurl fail the transfer, and isTooLong lets Finish name the
// cause. Exactly maxBytes is still allowed: with a limit of 10 and 8 bytes held, a piece of 2
// passes and one of 3 ends it.
std::size_t TakeBytes(char* bytes, std::size_t, std::size_t count, void* user) {
    State& state = *static_cast<State*>(user);
    if (state.answer.bytes.size() + count > state.request.maxBytes) {
        state.isTooLong = true;
        return 0;
    }
    state.answer.bytes.append(bytes, count);
    return count;
}

// Keeps the text behind the number of "HTTP/1.1 404 Not Found"; every answer on the way has such a line.
std::size_t TakeHeader(char* bytes, std::size_t, std::size_t count, void* user) {
    const std::string_view line(bytes, count);
    if (line.starts_with("HTTP/")) {
        const auto number = line.find(' ');
        // In "HTTP/1.1 404 Not Found" the spaces are at 8 and 12, so the text begins at 13. A line
        // with no second space gives an empty text.
        const auto text = number == line.npos ? line.npos : line.find(' ', number + 1);
        std::string& statusText = static_cast<State*>(user)->answer.statusText;
        statusText = text == line.npos ? std::string_view() : line.substr(text + 1);
        // Where nothing but blanks is left, the search gives npos, and npos + 1 is 0, so the whole
        // text goes.
        statusText.erase(statusText.find_last_not_of("\r\n ") + 1);
    }
    return count;
}

// Copies at most what is left of the body; returning 0 tells libcurl that it is complete. A body
// of 10 bytes with room for 8 goes out as 8, 2, 0.
std::size_t GiveBytes(char* into, std::size_t, std::size_t room, void* user) {
    State& state = *static_cast<State*>(user);
    const std::size_t count = state.request.body.copy(into, room, state.sent);
    state.sent += count;
    return count;
}

// A redirected upload starts again.
int Rewind(void* user, curl_off_t offset, int) {
    static_cast<State*>(user)->sent = static_cast<std::size_t>(offset);
    return CURL_SEEKFUNC_OK;
}

// Address leaves out the brackets of IPv6, hence the bare "::1". What it can't parse counts as
// another machine.
bool IsThisMachine(const std::string& address) {
    const auto parts = Address::Parse(address);
    return parts && (parts->host == "localhost" || parts->host.starts_with("127.") || parts->host == "::1");
}

}

// Only for requests that use the network. The handle receives pointers into this State, which
// therefore has to outlive the transfer.
void State::Prepare() {
    transfer = curl_easy_init();
    // The libcurl function is variadic and converts nothing, so each value needs the exact type of
    // its option: hence 1L and the casts to long.
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(transfer, option, value); };
    set(CURLOPT_URL, request.address.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(request.connectTimeout * 1000));
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(request.totalTimeout * 1000));
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_ACCEPT_ENCODING, "");
    set(CURLOPT_ERRORBUFFER, problem);
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_WRITEFUNCTION, TakeBytes);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_HEADERFUNCTION, TakeHeader);
    set(CURLOPT_HEADERDATA, this);
    if (const char* authorities = std::getenv("SSL_CERT_FILE"))
        set(CURLOPT_CAINFO, authorities);
    if (IsThisMachine(request.address))
        set(CURLOPT_PROXY, "");
    if (!request.keepAlive) {
        set(CURLOPT_FRESH_CONNECT, 1L);
        set(CURLOPT_FORBID_REUSE, 1L);
    }
    if (request.method == HttpRequest::Method::Head)
        set(CURLOPT_NOBODY, 1L);
    // With the size known beforehand, libcurl can announce the length instead of sending the body
    // in chunks.
    if (request.method == HttpRequest::Method::Put) {
        set(CURLOPT_UPLOAD, 1L);
        set(CURLOPT_INFILESIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        set(CURLOPT_READFUNCTION, GiveBytes);
        set(CURLOPT_READDATA, this);
        set(CURLOPT_SEEKFUNCTION, Rewind);
        set(CURLOPT_SEEKDATA, this);
        // A name with nothing behind its colon removes the header that libcurl would add by
        // itself.
        headers = curl_slist_append(headers, "Expect:"); // some storages never answer the question
    }
    // The list copies each text, so the temporary may go. The list itself isn't copied by the
    // transfer and stays until ~State.
    for (const auto& [name, value] : request.headers)
        headers = curl_slist_append(headers, (name + ": " + value).c_str());
    set(CURLOPT_HTTPHEADER, headers);
}

// Needs the transfer still alive, as the details are read from it. An answer such as 404 also
// comes with CURLE_OK and counts as arrived.
void State::Finish(CURLcode result) {
    if (result == CURLE_OK) {
        long status = 0, redirects = 0;
        const char* last = nullptr;
        curl_easy_getinfo(transfer, CURLINFO_RESPONSE_CODE, &status);
        curl_easy_getinfo(transfer, CURLINFO_REDIRECT_COUNT, &redirects);
        curl_easy_getinfo(transfer, CURLINFO_EFFECTIVE_URL, &last);
        answer.status = static_cast<int>(status);
        answer.wasRedirected = redirects > 0;
        answer.finalAddress = last ? last : request.address;
        return;
    }
    // Drops what had arrived before the failure, so that status is 0 again.
    answer = {};
    if (isTooLong)
        answer.problem = "the answer is longer than " + std::to_string(request.maxBytes) + " bytes";
    else
        answer.problem = *problem ? problem : curl_easy_strerror(result);
}

void State::ReadLocalFile() {
    namespace fs = std::filesystem;
    std::error_code failure;
    // Both paths are resolved through links and ".." before they are compared. With the folder
    // "/data", the address "../etc/x" becomes "/etc/x", which is "../etc/x" seen from the folder,
    // and gives 404. So does a missing file.
    const fs::path folder = fs::canonical(request.localFolder, failure);
    const fs::path file = failure ? fs::path() : fs::canonical(folder / request.address, failure);
    const fs::path inside = file.lexically_relative(folder);
    if (failure || !fs::is_regular_file(file, failure) || inside.empty() || *inside.begin() == "..") {
        answer.status = 404;
        answer.statusText = "Not Found";
        return;
    }
    const std::uintmax_t size = fs::file_size(file, failure);
    if (size > request.maxBytes) {
        answer.problem = "the file is longer than " + std::to_string(request.maxBytes) + " bytes";
        return;
    }
    std::ifstream stream(file, std::ios::binary);
    answer.bytes.resize(size);
    // A file that can't be opened, or has become shorter since it was measured, gives 500; an
    // empty one gives 200.
    if (!stream.read(answer.bytes.data(), static_cast<std::streamsize>(size))) // unlike an iterator, doesn't throw
        answer.bytes.clear();
    answer.status = stream ? 200 : 500;
    answer.statusText = stream ? "OK" : "Unreadable";
    answer.finalAddress = request.address;
}

bool HttpCall::IsDone() const {
    return state && state->isDone;
}

const HttpAnswer& HttpCall::Answer() const {
    static const HttpAnswer none;
    return IsDone() ? state->answer : none;
}

// Also works from a callback on a request that Poll has just finished: its transfer is null by
// then, and isDone makes Poll skip its callback.
void HttpCall::Abort() {
    if (!state || state->isDone)
        return;
    Transfers& all = AllTransfers();
    state->isDone = true;
    state->answer.problem = "aborted";
    state->onDone = {};
    if (state->transfer)
        curl_multi_remove_handle(all.multi, state->transfer);
    std::erase(all.running, state);
}

HttpCall Http::Send(HttpRequest request, Callback<const HttpAnswer&> onDone) {
    Transfers& all = AllTransfers();
    all.PumpWithFrames();

    HttpCall call;
    call.state = std::make_shared<State>();
    call.state->request = std::move(request);
    call.state->onDone = std::move(onDone);
    // Only the first letters count: with a folder, "a.png" is read from there, but "httpd.txt"
    // goes to the network.
    const bool isLocal = !call.state->request.localFolder.empty() && !call.state->request.address.starts_with("http");
    if (!isLocal) {
        call.state->Prepare();
        curl_multi_add_handle(all.multi, call.state->transfer);
    }
    all.running.push_back(call.state);
    return call;
}

HttpCall Http::Get(std::string address, Callback<const HttpAnswer&> onDone) {
    HttpRequest request;
    request.address = std::move(address);
    return Send(std::move(request), std::move(onDone));
}

void Http::Poll() {
    Transfers& all = AllTransfers();
    if (all.running.empty())
        return;

    std::vector<std::shared_ptr<State>> finished;
    for (const auto& state : all.running)
        if (!state->transfer) {
            // Reads the whole file at once, so a large one holds up this frame.
            state->ReadLocalFile();
            finished.push_back(state);
        }
    int left = 0;
    curl_multi_perform(all.multi, &left);
    while (const CURLMsg* message = curl_multi_info_read(all.multi, &left)) {
        if (message->msg != CURLMSG_DONE)
            continue;
        // Copied now, because removing the handle makes the message invalid.
        const CURLcode result = message->data.result;
        State* state = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &state);
        curl_multi_remove_handle(all.multi, state->transfer);
        state->Finish(result);
        curl_easy_cleanup(std::exchange(state->transfer, nullptr));
        finished.push_back(state->shared_from_this());
    }
    // Works on a list of its own, since a callback may call Send or Abort, and both change
    // running.
    for (const auto& state : finished) {
        std::erase(all.running, state);
        if (std::exchange(state->isDone, true))
            continue; // an earlier callback aborted it
        // Taken out of the State, so that a callback which holds its own HttpCall doesn't keep
        // both alive for good.
        const auto onDone = std::exchange(state->onDone, {});
        onDone.Run("HTTP answer", state->answer);
    }
}

}
