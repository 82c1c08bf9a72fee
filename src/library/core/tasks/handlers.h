// Small parts that requests are made of: lists of handlers, values in a row, a run and its result.
#pragma once

#include "library/core/tasks/invoke_safe.h"

namespace core::tasks {

template <class T>
class IHandler {
public:
    virtual ~IHandler() = default;
    virtual void Handle(const T& value) = 0;
};

template <class T>
class WrapperHandler final : public IHandler<T> {
public:
    explicit WrapperHandler(std::function<void(const T&)> callback) : callback_(std::move(callback)) {}
    void Handle(const T& value) override { InvokeSafe(callback_, value); }

private:
    std::function<void(const T&)> callback_;
};

// A list of handlers, called in the order in which they were added. A handler that throws is logged, and the others
// still run.
template <class T>
class Handlers : public IHandler<T> {
public:
    // Does nothing for a handler that is in the list already.
    void AddHandler(std::shared_ptr<IHandler<T>> handler) {
        if (handler && std::ranges::find(handlers_, handler) == handlers_.end())
            handlers_.push_back(std::move(handler));
    }
    void AddHandler(std::function<void(const T&)> callback) {
        handlers_.push_back(std::make_shared<WrapperHandler<T>>(std::move(callback)));
    }
    bool IsEmpty() const { return handlers_.empty(); }
    void Handle(const T& value) override {
        for (std::size_t i = 0; i < handlers_.size(); ++i) {
            const auto handler = handlers_[i];
            try {
                handler->Handle(value);
            } catch (...) {
                detail::LogFailedHandler(typeid(*handler));
            }
        }
    }

private:
    std::vector<std::shared_ptr<IHandler<T>>> handlers_;
};

struct ErrorInfo {
    std::string Message;
};

// The functions that run and stop a piece of work, and its result. After an error the result is a default value, so a
// result does not prove a success.
template <class T>
class DefaultRunnerWithError {
public:
    // Replaces both functions and forgets the last result.
    void Set(std::function<void()> run, std::function<void()> stop = {}) {
        *this = {};
        run_ = std::move(run);
        stop_ = std::move(stop);
    }
    void Run() const { InvokeSafe(run_); }
    void Stop() const { InvokeSafe(stop_); }
    void OnSuccess(T result) { result_ = std::move(result); }
    void OnError(const ErrorInfo&) { result_ = T(); }

    bool IsProcess() const { return !result_; }
    // None until `OnSuccess` or `OnError` is called.
    const std::optional<T>& Result() const { return result_; }

private:
    std::function<void()> run_, stop_;
    std::optional<T> result_;
};

// A cursor over a list, which begins on the first item and stays on the last one.
template <class T>
class Iterator {
public:
    explicit Iterator(std::vector<T> items) : items_(std::move(items)) {}

    // The default value when there are no items.
    T Current() const { return items_.empty() ? T() : items_[index_]; }
    // False when the cursor is on the last item already.
    bool MoveNext() {
        if (index_ + 1 >= items_.size()) return false;
        ++index_;
        return true;
    }
    void Reset() { index_ = 0; }

private:
    std::vector<T> items_;
    std::size_t index_ = 0;
};

// The seconds to wait before each new attempt of a request. The last delay serves for all further attempts.
class DelayIterator : public Iterator<int> {
public:
    explicit DelayIterator(std::vector<int> delays = {1, 3, 5, 10, 30, 60, 120, 240}) : Iterator(std::move(delays)) {}
};

} // namespace core::tasks
