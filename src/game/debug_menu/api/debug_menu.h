// The testers' menu (docs/debug_menu.md). A page lives with the feature that it shows, whose door registers it:
//
//     services.Add<OffersDebugMenu>().As<debug_menu::IDebugMenu>();
#pragma once

namespace debug_menu {

// One page. All are made during the start, also when the menu is switched off.
class IDebugMenu {
public:
    virtual ~IDebugMenu() = default;
    virtual std::string_view Name() const = 0;
    // Before it is first drawn, and when the tester leaves it.
    virtual void Open() = 0;
    virtual void Close() = 0;
    // Every frame while it is shown, with gui_layout_helper.h. What it throws is logged.
    virtual void Draw() = 0;
};

// The menu as its pages see it.
class IDebugMenuHolder {
public:
    virtual ~IDebugMenuHolder() = default;
    // The panel is open.
    virtual bool IsActive() const = 0;
    virtual void SetIsActive(bool is_active) = 0;
    virtual int FontSize() const = 0;
    // The button that opens it has nothing but its sign.
    virtual bool IsTransparentCheatButton() const = 0;
    virtual void SetIsTransparentCheatButton(bool is_transparent) = 0;
};

class BaseDebugMenu : public IDebugMenu {
public:
    std::string_view Name() const final { return name_; }
    void Open() override {}
    void Close() override {}

protected:
    BaseDebugMenu(IDebugMenuHolder& holder, std::string name) : holder_(holder), name_(std::move(name)) {}
    float FontSize() const { return float(holder_.FontSize()); }

    IDebugMenuHolder& holder_;

private:
    std::string name_;
};

class IMainSceneDebugMenu {
public:
    virtual ~IMainSceneDebugMenu() = default;
    // Until then it takes no part in any frame.
    virtual void Initialize(const std::vector<IDebugMenu*>& pages) = 0;
};

} // namespace debug_menu
