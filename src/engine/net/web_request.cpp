#include "engine/net/web_request.h"

#include <curl/curl.h>

#include "engine/base/text.h"
#include "engine/net/in_process.h"

namespace engine::net {

// ---- on the main thread

WebRequest::WebRequest(Request request) : request_(std::move(request)) {}

WebRequest::~WebRequest() {
    is_aborted_ = true;
    if (connection_) curl_multi_wakeup(connection_);
    if (thread_.joinable()) thread_.join();
    curl_multi_cleanup(connection_);
}

float WebRequest::Progress() const {
    const std::uint64_t expected = expected_;
    return expected == 0 ? 0 : std::min(1.f, float(received_) / float(expected));
}

void WebRequest::await_suspend(std::coroutine_handle<> waiter) {
    if (IsInProcess(request_.url)) {
        in_process_ = std::make_unique<InProcessTransfer>(request_);
        return Wait::await_suspend(waiter);
    }
    [[maybe_unused]] static const CURLcode is_ready = curl_global_init(CURL_GLOBAL_ALL);
    connection_ = curl_multi_init();
    thread_ = std::thread([this] {
        Perform();
        is_done_ = true;
        is_done_.notify_all();
    });
    Wait::await_suspend(waiter);
}

bool WebRequest::IsDue(const FrameTime& time) {
    if (in_process_) {
        std::optional<Response> response = in_process_->Step(time.real);
        if (!response) return false;
        response_ = std::move(*response);
        received_ = expected_ = response_.body.size();
        return true;
    }
    // On invented time an answer takes no time, or limits would be passed by chance.
    if (Waits::GetJobs() == Waits::Jobs::Inline) is_done_.wait(false);
    return is_done_;
}

Response WebRequest::await_resume() { return std::move(response_); }

// ---- on the request's own thread

void WebRequest::SetUp() {
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(transfer_, option, value); };
    set(CURLOPT_URL, request_.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_ACCEPT_ENCODING, "");
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);
    set(CURLOPT_TIMEOUT_MS, long(request_.longest_seconds * 1000));
    if (const float silence = request_.longest_silence_in_seconds; silence > 0) {
        set(CURLOPT_CONNECTTIMEOUT_MS, long(silence * 1000));
        set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        set(CURLOPT_LOW_SPEED_TIME, std::max(1L, long(silence)));
    }
    if (request_.method != "GET") {
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request_.body.size()));
        set(CURLOPT_POSTFIELDS, request_.body.c_str());
        if (request_.method != "POST") set(CURLOPT_CUSTOMREQUEST, request_.method.c_str());
    }
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_WRITEFUNCTION, &TakeBytes);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_HEADERFUNCTION, &TakeHeader);
    // What a server says about an error is no file.
    set(CURLOPT_FAILONERROR, long(!request_.save_to.empty()));
}

std::size_t WebRequest::TakeBytes(const char* bytes, std::size_t, std::size_t count, WebRequest* request) {
    curl_off_t length = 0;
    curl_easy_getinfo(request->transfer_, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    request->expected_ = std::uint64_t(std::max<curl_off_t>(length, 0));
    request->received_ += count;
    if (request->received_ > request->request_.largest_answer) return 0;
    if (request->request_.save_to.empty())
        request->response_.body.append(bytes, count);
    else if (!request->file_.write(bytes, std::streamsize(count)))
        return 0;
    return count;
}

std::size_t WebRequest::TakeHeader(const char* bytes, std::size_t, std::size_t length, WebRequest* request) {
    const std::string_view line(bytes, length);
    Headers& headers = request->response_.headers;
    // Those of a redirection are not the answer's.
    if (line.starts_with("HTTP/")) headers.clear();
    if (const std::size_t colon = line.find(':'); colon != line.npos)
        headers.emplace_back(Lowered(line.substr(0, colon)), Trimmed(line.substr(colon + 1)));
    return length;
}

static std::pair<Result, std::string> Judge(CURLcode end, int server_code) {
    switch (end) {
        case CURLE_OK:
        case CURLE_HTTP_RETURNED_ERROR:
            if (server_code < 400) return {Result::Success, ""};
            return {Result::ProtocolError, "The server answers with " + std::to_string(server_code)};
        case CURLE_OPERATION_TIMEDOUT:
            return {Result::Timeout, "Timeout"};
        case CURLE_WRITE_ERROR:
        case CURLE_BAD_CONTENT_ENCODING:
            return {Result::DataProcessingError, "The answer can't be taken"};
        default:
            return {Result::ConnectionError, std::string("No connection to the host: ") + curl_easy_strerror(end)};
    }
}

void WebRequest::Perform() {
    transfer_ = curl_easy_init();
    SetUp();
    // Large bodies would wait for a permission that many servers never give.
    curl_slist* headers = curl_slist_append(nullptr, "Expect:");
    for (const auto& [name, value] : request_.headers)
        headers = curl_slist_append(headers, (name + ": " + value).c_str());
    curl_easy_setopt(transfer_, CURLOPT_HTTPHEADER, headers);

    const std::filesystem::path unfinished = request_.save_to.string() + ".part";
    if (!request_.save_to.empty()) file_.open(unfinished, std::ios::binary);

    curl_multi_add_handle(connection_, transfer_);
    for (int running = 1; running && !is_aborted_;) {
        curl_multi_perform(connection_, &running);
        if (running) curl_multi_poll(connection_, nullptr, 0, 1000, nullptr);
    }
    int left;
    const CURLMsg* const message = curl_multi_info_read(connection_, &left);
    CURLcode end = message ? message->data.result : CURLE_ABORTED_BY_CALLBACK;

    if (!request_.save_to.empty()) {
        file_.close();
        std::error_code problem;
        if (end == CURLE_OK && file_) std::filesystem::rename(unfinished, request_.save_to, problem);
        if (end == CURLE_OK && (!file_ || problem)) end = CURLE_WRITE_ERROR;
        if (end != CURLE_OK) std::filesystem::remove(unfinished, problem);
    }

    long code = 0;
    const char* url = nullptr;
    curl_easy_getinfo(transfer_, CURLINFO_RESPONSE_CODE, &code);
    curl_easy_getinfo(transfer_, CURLINFO_EFFECTIVE_URL, &url);
    response_.code = int(code);
    response_.url = url ? url : "";
    std::tie(response_.result, response_.error) = Judge(end, response_.code);

    curl_multi_remove_handle(connection_, transfer_);
    curl_easy_cleanup(transfer_);
    curl_slist_free_all(headers);
}

} // namespace engine::net
