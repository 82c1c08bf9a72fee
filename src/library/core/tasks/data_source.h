// Task sources that load their data when they are started.
#pragma once

#include "library/core/tasks/task_source.h"

namespace core::tasks {

template <class T = engine::Value>
class TemplateDataSource : public TaskSource, public virtual IDataSource<T> {
protected:
    // Begins the load, which ends with `TaskSuccess` or `TaskFail`, at once or later.
    virtual void OnLoadData() = 0;
    virtual void OnStopLoadData() = 0;
    // Called after a success was announced: its listeners do not see yet what is prepared here.
    virtual void OnComplete() {}
    // Drops the data. Called before the disposal is announced.
    virtual void OnClear() {}

private:
    void OnStart() final {
        const int run = RunNumber();
        OnEndStart();
        if (run == RunNumber()) OnLoadData();
    }
    void OnStop() final {
        OnStopLoadData();
        OnEndStop();
    }
    void OnSuccess() final {
        OnEndSuccess();
        OnComplete();
    }
    void OnDispose() final {
        OnClear();
        OnEndDispose();
    }
};

// A source that has succeeded or failed from the beginning.
template <class T>
class DataSourceMock final : public TemplateDataSource<T> {
public:
    DataSourceMock(bool success, T data) : data_(std::move(data)) {
        this->Start();
        this->TaskComplete(success);
    }
    T GetData() const override { return data_; }

private:
    void OnLoadData() override {}
    void OnStopLoadData() override {}

    T data_;
};

// Shows the data of another source. `GetData` converts it anew every time.
template <class In, class Out>
class DataSourceWrapper final : public TemplateDataSource<Out> {
public:
    DataSourceWrapper(std::shared_ptr<IDataSource<In>> source, std::function<Out(In)> converter)
        : source_(std::move(source)), converter_(std::move(converter)) {}
    Out GetData() const override { return converter_(source_->GetData()); }

private:
    void OnLoadData() override {
        if (source_->IsCompleted()) return this->TaskComplete(source_->IsSuccess());
        const auto end_with = [this](bool success) {
            return [this, success] {
                subscriptions_.EndAll();
                this->TaskComplete(success);
            };
        };
        subscriptions_.EndAll();
        subscriptions_ += source_->OnEventSuccess.Subscribe(end_with(true));
        subscriptions_ += source_->OnEventFail.Subscribe(end_with(false));
        source_->Start();
    }
    void OnStopLoadData() override { source_->Stop(); }

    std::shared_ptr<IDataSource<In>> source_;
    std::function<Out(In)> converter_;
    engine::Subscriptions subscriptions_;
};

} // namespace core::tasks
