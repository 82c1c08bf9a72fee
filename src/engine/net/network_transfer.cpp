/*
 * Carries one web request through libcurl on a thread of its own. Perform makes one Exchange for
 * each address and follows redirections; an exchange resets the handle, sets the options and runs
 * until it ends or is aborted, while TakeBytes and TakeHeader gather the answer. The error code
 * then goes through FinishFile, when a file is wanted, and through Judge, which makes a result of
 * it. Until `is_done_` is set, the response belongs to the thread, and the main thread reads only
 * the atomic counters.
 */
#include "engine/net/network_transfer.h"

#include "engine/base/spare_stack.h"
#include "engine/base/text.h"
#include "engine/net/curl_library.h"

namespace engine::net {

constexpr int most_redirections = 10;

static std::string SchemeOf(std::string_view url) { return Lowered(url.substr(0, url.find(':'))); }

// Scheme, host and port.
static std::string OriginOf(std::string_view url) {
    const std::size_t scheme_end = url.find("://");
    // The search starts behind "://", whose slashes would otherwise end it at once. A port that is
    // written out makes another origin than the same port left out.
    return Lowered(url.substr(0, url.find_first_of("/?#", scheme_end == url.npos ? 0 : scheme_end + 3)));
}

bool MayRedirect(std::string_view from, std::string_view to) {
    return SchemeOf(to) == "https" || (SchemeOf(to) == "http" && SchemeOf(from) == "http");
}

// Perform strips these headers when a redirection leads to another origin.
static bool IsCredential(const Headers::value_type& header) {
    const std::string name = Lowered(header.first);
    return name == "sid" || name == "authorization" || name == "cookie";
}

static std::pair<Result, std::string> Judge(int end, int server_code) {
    switch (end) {
        // Even a completed exchange may bring a refusal: 404 is a ProtocolError. A 302 that is not
        // followed, as after a POST, counts as success.
        case CURLE_OK:
            if (server_code < 400) return {Result::Success, ""};
            return {Result::ProtocolError, "The server answers with " + std::to_string(server_code)};
        case CURLE_OPERATION_TIMEDOUT:
            return {Result::Timeout, "Request timeout"};
        case CURLE_WRITE_ERROR:
        case CURLE_BAD_CONTENT_ENCODING:
            return {Result::DataProcessingError, "The answer can't be taken"};
        default:
            return {Result::ConnectionError,
                    std::string("No connection to the host: ") + Curl().easy_strerror(CURLcode(end))};
    }
}

// ---- on the main thread

NetworkTransfer::NetworkTransfer(const Request& request) : request_(request) {
    // Made before the thread, so the destructor has something to wake. It also loads libcurl on
    // the caller's thread, where a `StateError` can be caught; leaving the new thread, it would
    // end the program.
    connection_ = Curl().multi_init();
    thread_ = std::thread([this] {
        const SpareStack spare_stack;
        Perform();
        // Comes after all writes to the response, since from here on the main thread may move it
        // out.
        is_done_ = true;
        is_done_.notify_all();
    });
}

NetworkTransfer::~NetworkTransfer() {
    // Set before the wakeup, so that the loop finds it when the poll returns. The connection may
    // go only after the join, as the thread uses it to the last.
    is_aborted_ = true;
    Curl().multi_wakeup(connection_);
    thread_.join();
    Curl().multi_cleanup(connection_);
}

std::optional<Response> NetworkTransfer::TakeResponse() {
    // Moves the response out, so it can be taken only once.
    return is_done_ ? std::optional(std::move(response_)) : std::nullopt;
}

// ---- on its own thread

// Redirections are followed here: libcurl would turn a POST into a GET, and tell every host the session.
void NetworkTransfer::Perform() {
    // Lies beside the final file, so that the rename stays within one directory.
    if (!request_.save_to.empty()) unfinished_ = request_.save_to.string() + ".part";
    const bool follows = request_.method == "GET" || request_.method == "HEAD";
    std::string url = request_.url;
    Headers headers = request_.headers;
    // Stands when the loop runs out: the first request and 10 redirections make 11 exchanges, and
    // the last still led elsewhere.
    int end = CURLE_TOO_MANY_REDIRECTS;
    exchange_ = Curl().easy_init();
    for (int redirections = 0; redirections <= most_redirections; ++redirections) {
        const int exchange_end = Exchange(url, headers);
        // libcurl is not told to follow redirections, so it only reports the address to which one
        // leads.
        const char* next = nullptr;
        Curl().easy_getinfo(exchange_, CURLINFO_REDIRECT_URL, &next);
        if (exchange_end != CURLE_OK || !follows || !next) {
            end = exchange_end;
            break;
        }
        if (!MayRedirect(url, next)) {
            // Judge turns this into a ConnectionError.
            end = CURLE_UNSUPPORTED_PROTOCOL;
            break;
        }
        // What is stripped stays away for the rest of the chain, even if it leads back to the
        // first origin.
        if (OriginOf(url) != OriginOf(next)) std::erase_if(headers, IsCredential);
        // Copies the address, which belongs to the handle, before the next exchange resets that.
        url = next;
    }
    // A local file has no server code, so its success is made a 200, which FinishFile requires.
    response_.code = end == CURLE_OK && SchemeOf(url) == "file" ? 200 : ServerCode();
    // Comes before Judge, because a file that can't be written or renamed changes the result.
    if (!unfinished_.empty()) end = FinishFile(end);
    std::tie(response_.result, response_.error) = Judge(end, response_.code);
    response_.url = std::move(url);
    Curl().easy_cleanup(exchange_);
}

int NetworkTransfer::Exchange(const std::string& url, const Headers& headers) {
    // Body, headers and counters of a redirection must not mix with the next answer; opening the
    // file again empties it, too.
    response_ = {};
    received_ = expected_ = 0;
    if (!unfinished_.empty()) file_ = std::ofstream(unfinished_, std::ios::binary);
    Curl().easy_reset(exchange_);
    SetUp(url);

    // A name without a value keeps libcurl from sending a header of its own.
    curl_slist* lines = nullptr;
    for (const char* const name : {"expect", "content-type", "accept"})
        if (std::ranges::none_of(headers, [&](const auto& header) { return EqualIgnoringCase(header.first, name); }))
            lines = Curl().slist_append(lines, (name + std::string(":")).c_str());
    for (const auto& [name, value] : headers) lines = Curl().slist_append(lines, (name + ": " + value).c_str());
    // libcurl keeps only the pointer, so the list has to live until the handle has been removed
    // below.
    Curl().easy_setopt(exchange_, CURLOPT_HTTPHEADER, lines);

    Curl().multi_add_handle(connection_, exchange_);
    for (int running = 1; running && !is_aborted_;) {
        Curl().multi_perform(connection_, &running);
        // Sleeps for up to a second, unless data arrives or the destructor's wakeup cuts it short.
        if (running) Curl().multi_poll(connection_, nullptr, 0, 1000, nullptr);
    }
    int left;
    // After an abort there is usually no message, and the substitute code makes the exchange a
    // failure.
    const CURLMsg* const message = Curl().multi_info_read(connection_, &left);
    const CURLcode end = message ? message->data.result : CURLE_ABORTED_BY_CALLBACK;
    Curl().multi_remove_handle(connection_, exchange_);
    Curl().slist_free_all(lines);
    return end;
}

void NetworkTransfer::SetUp(const std::string& url) {
    // The function is variadic and converts nothing: a number has to have the very type that the
    // option expects, hence 1L and not 1.
    const auto set = [this](CURLoption option, auto value) { Curl().easy_setopt(exchange_, option, value); };
    set(CURLOPT_URL, url.c_str());
    set(CURLOPT_PROTOCOLS_STR, request_.may_be_local_file ? "http,https,file" : "http,https");
    set(CURLOPT_ACCEPT_ENCODING, "");
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);
    if (request_.longest_seconds > 0) {
        // Counted from the start of the transfer, so that redirections share one limit: of 10
        // seconds, after 4 have passed, 6000 ms are left. At least 1, because 0 would mean no
        // limit.
        const std::chrono::duration<float> passed = std::chrono::steady_clock::now() - began_;
        set(CURLOPT_TIMEOUT_MS, std::max(1L, long((request_.longest_seconds - passed.count()) * 1000)));
    }
    // A transfer ends when it stays below one byte a second for this long. That option takes whole
    // seconds: 2.7 becomes 2, and 0.5 becomes 1.
    if (const float silence = request_.longest_silence_in_seconds; silence > 0) {
        set(CURLOPT_CONNECTTIMEOUT_MS, long(silence * 1000));
        set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        set(CURLOPT_LOW_SPEED_TIME, std::max(1L, long(silence)));
    }
    // GET is the default after the reset. libcurl doesn't copy the body, so the request has to
    // outlive the thread.
    if (request_.method == "HEAD") {
        set(CURLOPT_NOBODY, 1L);
    } else if (request_.method != "GET") {
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request_.body.size()));
        set(CURLOPT_POSTFIELDS, request_.body.c_str());
        // The body has already made this a POST; for a PUT, say, only the word that is sent
        // changes.
        if (request_.method != "POST") set(CURLOPT_CUSTOMREQUEST, request_.method.c_str());
    }
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_WRITEFUNCTION, &TakeBytes);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_HEADERFUNCTION, &TakeHeader);
}

// What a server says about an error is no file, and neither is a part of one.
int NetworkTransfer::FinishFile(int end) {
    // Closing writes out what is still buffered, so a full disk shows in `file_` before the
    // rename.
    file_.close();
    std::error_code problem;
    if (end == CURLE_OK && response_.code == 200) {
        if (file_) std::filesystem::rename(unfinished_, request_.save_to, problem);
        if (file_ && !problem) return end;
        // The file could not be written or renamed, which Judge reports as a DataProcessingError.
        end = CURLE_WRITE_ERROR;
    }
    // With a code other than 200, `end` stays as it was, and Judge goes by the code.
    std::filesystem::remove(unfinished_, problem);
    return end;
}

int NetworkTransfer::ServerCode() const {
    // Stays 0 as long as no server has answered.
    long code = 0;
    Curl().easy_getinfo(exchange_, CURLINFO_RESPONSE_CODE, &code);
    return int(code);
}

// The unnamed size is 1 by libcurl's contract, so `count` is in bytes. Any other return value than
// `count` ends the exchange with CURLE_WRITE_ERROR.
std::size_t NetworkTransfer::TakeBytes(const char* bytes, std::size_t, std::size_t count, NetworkTransfer* transfer) {
    curl_off_t length = 0;
    Curl().easy_getinfo(transfer->exchange_, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    // An unknown length comes as -1 and is stored as 0.
    transfer->expected_ = std::uint64_t(std::max<curl_off_t>(length, 0));
    transfer->received_ += count;
    // The limit may be the exact size of a small file, which the page of an error or a redirection need not keep to.
    const bool is_wanted = transfer->ServerCode() < 300;
    // With a limit of 100 bytes, a 200 may bring 100, but the page of a 404 up to 1048576.
    const std::uint64_t largest = std::max<std::uint64_t>(transfer->request_.largest_answer, is_wanted ? 0 : 1 << 20);
    // The announced length counts as well, so an answer that is too large is refused at its first
    // bytes.
    if (transfer->received_ > largest || transfer->expected_ > largest) return 0;
    // When a file is wanted, the page of an error is counted but kept nowhere.
    if (transfer->unfinished_.empty())
        transfer->response_.body.append(bytes, count);
    else if (is_wanted && !transfer->file_.write(bytes, std::streamsize(count)))
        return 0;
    return count;
}

std::size_t NetworkTransfer::TakeHeader(const char* bytes, std::size_t, std::size_t length, NetworkTransfer* transfer) {
    const std::string_view line(bytes, length);
    Headers& headers = transfer->response_.headers;
    // Those of a provisional answer are not the answer's.
    if (line.starts_with("HTTP/")) headers.clear();
    // Splits at the first colon, so a value may contain more of them. The blank line that ends the
    // headers has none and adds nothing.
    if (const std::size_t colon = line.find(':'); colon != line.npos)
        headers.emplace_back(Lowered(line.substr(0, colon)), Trimmed(line.substr(colon + 1)));
    return length;
}

} // namespace engine::net
