// The testers' menu (docs/debug_menu.md). A page lives with the feature that it shows, whose door registers it:
//
//     services.Add<OffersDebugMenu>().As<debug_menu::IDebugMenu>();
#pragma once

namespace debug_menu {

// A page of the menu. All pages are created when the game starts, also when the menu is switched off.
class IDebugMenu {
public:
    virtual ~IDebugMenu() = default;
    virtual std::string_view Name() const = 0;
    // These two are called before the page is first drawn, and when the tester leaves it.
    virtual void Open() = 0;
    virtual void Close() = 0;
    // Called in every frame while the page is shown. Draws with gui_layout_helper.h. What it throws is logged.
    virtual void Draw() = 0;
};

// What pages can ask of the menu.
class IDebugMenuHolder {
public:
    virtual ~IDebugMenuHolder() = default;
    // Whether the panel with the pages is open.
    virtual bool IsActive() const = 0;
    virtual void SetIsActive(bool is_active) = 0;
    virtual int FontSize() const = 0;
    // Whether the button that opens the menu is drawn without a background.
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
    // Switches the menu on. Before this call it does nothing in any frame.
    virtual void Initialize(const std::vector<IDebugMenu*>& pages) = 0;
};

} // namespace debug_menu
