/*
 * Builds small content folders with `BuildContent` and reads the results back through
 * `assets::Assets`, as the game does. The types at the top stand for the game's own: they reach
 * the tool as `types.json`, and the loader through the common `TypeList`. A test writes files with
 * `Write`, calls `Build`, whose list of problems is empty on success, and opens a bundle under the
 * path that `FileOf` finds in the manifest. As that path depends on the content, it has to be
 * asked for again after a build that changed something.
 */
#include "tools/build_content/build.h"

#include <gmock/gmock.h>

#include <fstream>

#include "engine/assets/registration.h"
#include "engine/base/log.h"
#include "engine/data/calls.h"
#include "engine/data/json.h"
#include "engine/graphics/resources/material.h"
#include "engine/scene/room.h"
#include "engine/scene/world.h"
#include "engine/texts/localized_text.h"
#include "engine/texts/room.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/room.h"
#include "engine/ui/text.h"
#include "library/bundles/references/references.h"
#include "library/core/serialize/known_keys.h"
#include "tools/list_types/list_types.h"

namespace build_content::house {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Merry follows Calm and is therefore 4, the number that a config file uses for it. Data files use
// the names.
NAMED_ENUM(Mood, int, Calm = 3, Merry)

struct Prices final : Asset {
    std::map<std::string, int> prices;
    Mood mood = Mood::Calm;
    // Such a pointer is followed while loading, so the bundle with the other asset must already be
    // there. The tests use it to make bundles depend on each other.
    std::shared_ptr<Prices> other;
    static void Describe(auto& type) {
        type.Field("prices", &Prices::prices);
        type.Field("mood", &Prices::mood);
        type.Field("other", &Prices::other);
    }
};

// References that are followed later.
struct Pack {
    std::string name;
    std::vector<bundles::references::BundleReference> bundles;
    static void Describe(auto& type) {
        type.Field("pack_name", &Pack::name);
        type.Field("references", &Pack::bundles);
    }
};
// Its references hold a guid and load nothing. One test writes such an asset by hand, and the
// build makes another out of the `packs` in `bundles.yaml`.
struct CommonBundlesModel final : Asset {
    std::vector<Pack> packs;
    bundles::references::SceneObjectReference start;
    bundles::references::AssetObjectReference data;
    static void Describe(auto& type) {
        type.Field("bundles_pack_models", &CommonBundlesModel::packs);
        type.Field("start", &CommonBundlesModel::start);
        type.Field("data", &CommonBundlesModel::data);
    }
};

// It is no component itself. A reference to it accepts whichever component implements it, here
// `Bell`.
struct ISounding {
    virtual ~ISounding() = default;
};
struct Bell final : scene::Component, ISounding {
    // Not described, so content cannot set it. It counts what the operations have done.
    int rings = 0;
    float volume = 1;
    void Ring(int times) { rings += times; }
    void Silence() { rings = 0; }
    static void Describe(auto& type) {
        type.Field("volume", &Bell::volume);
        // The described operations can be called from content by name. `Ring` needs a whole number
        // after its name and `Silence` takes nothing, and the build checks both.
        type.Operation("Ring", &Bell::Ring);
        type.Operation("Silence", &Bell::Silence);
    }
};
// Has a field for each kind of value that the template tests write: plain text, a colour,
// references inside the template, assets from outside and calls.
struct Door final : scene::Component {
    std::string label;
    Color color;
    Ref<ISounding> sound;
    Ref<scene::SceneObject> frame;
    std::shared_ptr<Prices> prices;
    // A whole template as a value. A template that names itself here would never come to an end,
    // so the build refuses it.
    std::shared_ptr<scene::Template> room;
    Calls opened;
    static void Describe(auto& type) {
        type.Field("label", &Door::label);
        type.Field("color", &Door::color);
        type.Field("sound", &Door::sound);
        type.Field("frame", &Door::frame);
        type.Field("prices", &Door::prices);
        type.Field("room", &Door::room);
        type.Field("opened", &Door::opened);
    }
};

// Data that the program relies on, as far as the rules about it go.
NAMED_ENUM(WindowType, int, Undefined, QuitGame)
struct WindowModelHolder final : scene::Component {};
// The build insists on `quit` alone. A window without `blocker` and `closers` is accepted.
struct QuitView final : scene::Component {
    Ref<scene::SceneObject> blocker, quit;
    std::vector<Ref<scene::SceneObject>> closers;
    static void Describe(auto& type) {
        type.Field("block_object", &QuitView::blocker);
        type.Field("buttons_close", &QuitView::closers);
        type.Field("quit", &QuitView::quit);
    }
};
// In the data the members go by the names given in `Describe`, and these are the ones that content
// has to use.
struct Window {
    WindowType type = WindowType::Undefined;
    int canvas = 0;
    std::string resource;
    static void Describe(auto& described) {
        described.Field("type", &Window::type);
        described.Field("canvas_type", &Window::canvas);
        described.Field("window_resource", &Window::resource);
    }
};
// The canvases are written by hand, while the build adds a window for each fitting template below
// `templates/windows`.
struct WindowsBundlesBundlesConfig final : Asset {
    std::vector<Window> windows, canvases;
    static void Describe(auto& type) {
        type.Field("window_references_array", &WindowsBundlesBundlesConfig::windows);
        type.Field("canvas_references_array", &WindowsBundlesBundlesConfig::canvases);
    }
};
struct Camera {
    int mask = 0;
    static void Describe(auto& type) { type.Field("culling", &Camera::mask); }
};
struct RenderPipelineObject final : Asset {
    std::vector<Camera> cameras;
    static void Describe(auto& type) { type.Field("camera_contexts", &RenderPipelineObject::cameras); }
};

// `Keys` names the keys of the record once. `KnownKeys` draws the list from it against which the
// build checks the config files.
struct Tea : core::serialize::SavedRecord<Tea> {
    std::string name;
    Mood mood = Mood::Calm;
    int sugar = 0;
    static void Keys(auto& key, auto& model) {
        key("name", model.name);
        key.AsNumber("mood", model.mood);
        // The key belongs to Merry teas alone, yet the check of config files knows it whatever the
        // mood is: a misspelt `shugar` without any mood still brings up `sugar`.
        key.When(model.mood == Mood::Merry, "sugar", model.sugar);
    }
};
// Holds teas both in a list and in a map, so that the check has to go down into either. The names
// of the guests are free, the keys below them are not.
struct TeaParty : core::serialize::SavedRecord<TeaParty> {
    std::vector<Tea> teas;
    std::map<std::string, Tea> by_guest;
    std::vector<std::string> cakes;
    static void Keys(auto& key, auto& model) {
        key("teas", model.teas);
        key("by_guest", model.by_guest);
        key("cakes", model.cakes, {});
    }
};

class BuildTest : public testing::Test {
protected:
    BuildTest() {
        // The type list belongs to the whole process, while the fixture is made anew for each
        // test. The static value adds the types the first time and skips it from then on.
        static const bool is_listed = [] {
            auto& types = TypeList::Common();
            scene::RegisterTypes(types);
            ui::RegisterTypes(types);
            texts::RegisterTypes(types);
            types.Add<Bell, Door, Prices, CommonBundlesModel, WindowsBundlesBundlesConfig, RenderPipelineObject>();
            types.Add<WindowModelHolder, QuitView>();
            return true;
        }();
        EXPECT_TRUE(is_listed);
        // An earlier process with the same number may have left its folder behind if it was
        // stopped midway.
        fs::remove_all(folder);
        // The keys of "party" are checked against its record. "read_by_hand" has no known keys, so
        // its keys pass and only the assets that it names are checked. A config under another name
        // is refused.
        const Dictionary configs{{"party", core::serialize::KnownKeys<TeaParty>()}, {"read_by_hand", {}}};
        // `Write` starts in the content folder, so the two dots put the file beside it, where
        // `Build` looks for it.
        Write("../types.json", list_types::ListTypes(TypeList::Common(), configs));
        // Assets go to the bundle that lists their folder, and one that no bundle lists is a
        // problem. Tests that need other bundles write this file again.
        Write("bundles.yaml", "packaged: [resources, art]\ninternal: { rooms: [templates], data: [data] }\n");
    }
    ~BuildTest() override { fs::remove_all(folder); }

    void Write(const fs::path& file, std::string_view text) { WriteFile(folder / "content" / file, text); }
    // Returns the problems that were found, with the file and line of each where it has one. Tests
    // have to check that the list is empty before they read the output.
    std::vector<std::string> Build() { return BuildContent(folder / "content", folder / "types.json", output); }

    // The only bundle with that name.
    std::string FileOf(const std::string& name) const {
        // The files are named by their hash, so the manifest is the only way from a bundle's name
        // to its file. An unknown name gives an empty path.
        const Value manifest = ReadJson(ReadFile(output / "BundleResources/manifest.json"));
        for (const Value& bundle : manifest.As<Dictionary>().Find("bundles")->As<List>())
            if (bundle.As<Dictionary>().Find("BundleName")->As<std::string>() == name)
                return output / "BundleResources/bundles" / bundle.As<Dictionary>().Find("Hash")->As<std::string>();
        return {};
    }

    // The process number keeps tests that run at the same time out of each other's files. `output`
    // lies inside and is made from `folder`, so it has to be declared after it.
    const fs::path folder = fs::path(testing::TempDir()) / ("content_" + std::to_string(getpid()));
    const fs::path output = folder / "output";
};

TEST_F(BuildTest, TemplateBecomesObjects) {
    Write("colours.yaml", "plum: \"#6B4583\"\n");
    Write("data/small.yaml", "type: house.Prices\nprices: { tea: 2 }\nmood: Merry\n");
    Write("templates/gate.yaml",
          "house.Door: { label: Gate, color: plum 0.5, sound: Bell }\n"
          "at: 1 2\n"
          "Bell: { house.Bell: }\n"
          "Sign: { active: no }\n"
          "Lamp: { rotation: 90 }\n");
    // The house starts from the gate and changes it field by field. The door gets a new label but
    // keeps the gate's colour and sound, the sign goes, and the mat is put in before the lamp.
    Write("templates/house.yaml",
          "use: gate\n"
          "layer: UI\n"
          "house.Door: { label: House, prices: data/small, frame: ., opened: [Bell Ring 2, Lamp SetActive no] }\n"
          "Sign: remove\n"
          "Mat: { behind: Lamp, house.Bell: [{}, { volume: 0.5 }] }\n"
          "Bell: { scale: 2 }\n");
    ASSERT_THAT(Build(), IsEmpty());

    assets::Assets assets(output);
    // The door's prices lie in the other bundle, so it is opened as well before the template is
    // loaded.
    const auto rooms = assets.Open(FileOf("rooms")), data = assets.Open(FileOf("data"));
    const LogCapture log;
    // An asset's guid is the MD5 of "asset:" and its path below the content folder, without the
    // ending.
    const auto house = std::dynamic_pointer_cast<scene::Template>(rooms->Load(Md5("asset:templates/house")));
    ASSERT_TRUE(house);
    EXPECT_EQ(house->name, "house");
    scene::World world;
    scene::SceneObject& object = *world.Copy(*house);
    std::vector<std::string> children;
    for (const auto* child : object.Children()) children.push_back(child->name);
    // Bell and Lamp come from the gate in its order. Mat is drawn behind Lamp and so stands before
    // it, and Sign has been removed.
    EXPECT_THAT(children, ElementsAre("Bell", "Mat", "Lamp"));
    EXPECT_EQ(object.LocalPosition().XY(), Vector2(1, 2));
    // The layer was given to the root alone and reaches the children too.
    EXPECT_EQ(object.FindChild("Lamp")->Layer(), scene::ui_layer);
    EXPECT_EQ(object.FindChild("Bell")->LocalScale(), Vector3(2, 2, 2));
    // The list in the file gives the mat two bells, an unchanged one and one with the volume of
    // 0.5, and they keep that order.
    EXPECT_EQ(object.FindChild("Mat")->GetAll<Bell>().back()->volume, 0.5f);

    const Door& door = *object.Get<Door>();
    EXPECT_EQ(door.label, "House");
    EXPECT_NEAR(door.color.a, 0.5f, 0.01f);
    // References within a template lead to the objects of the copy, not to those of the template.
    // The same is checked for the bell below.
    EXPECT_EQ(door.frame.Get(), &object);
    ASSERT_TRUE(door.prices);
    EXPECT_EQ(door.prices->prices.at("tea"), 2);
    EXPECT_EQ(door.prices->mood, Mood::Merry);
    Bell& bell = *object.FindChild("Bell")->Get<Bell>();
    EXPECT_EQ(door.sound.Get(), &bell);
    // Runs the calls in the field: the bell rings twice and the lamp is switched off.
    door.opened.Invoke();
    EXPECT_EQ(bell.rings, 2);
    EXPECT_FALSE(object.FindChild("Lamp")->IsActive());
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(BuildTest, RectanglesHaveShortForms) {
    // The sheet's middle is the zero point, so its edges are at -500 and 500 across and at -400
    // and 400 upwards. The numbers expected below are counted from there.
    Write("templates/sheet.yaml",
          "size: 1000 800\n"
          "Inside: { stretch: 10 20 30 40 }\n"
          "Corner: { anchor: top right, pivot: top right, at: -5 -6, size: 100 50 }\n"
          "Bar: { use: bar, size: 0 60 }\n"
          "Group: { at: 7 8, Moved: { at: 1 2 } }\n");
    Write("templates/bar.yaml", "stretch: 0\n");
    // Changes the anchor of a child that itself comes from `bar`, so what the two files say is
    // laid over each other in three steps.
    Write("templates/foot.yaml", "use: sheet\nBar: { anchor: 0 0 1 0 }\n");
    ASSERT_THAT(Build(), IsEmpty());

    assets::Assets assets(output);
    const auto rooms = assets.Open(FileOf("rooms"));
    scene::World world;
    const auto pattern = std::dynamic_pointer_cast<scene::Template>(rooms->Load(Md5("asset:templates/foot")));
    ASSERT_TRUE(pattern);
    const auto& sheet = *world.Copy(*pattern);
    // Seen from the middle of the sheet.
    const auto place = [&](std::string_view child) {
        const auto corners = sheet.FindChild(child)->Get<ui::RectTransform>()->WorldCorners();
        // Corner 0 is the lower left one and corner 2 the upper right one.
        return Rectangle{corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
    };
    // `stretch` gives the distances from the top, right, bottom and left. So the left edge is -500
    // + 40 and the lower one -400 + 30, with a width of 1000 - 20 - 40 and a height of 800 - 10 -
    // 30.
    EXPECT_EQ(place("Inside"), (Rectangle{-460, -370, 940, 760}));
    // The pivot is the upper right corner, at 500 - 5 and 400 - 6. Taking off the size of 100 by
    // 50 gives 395 and 344.
    EXPECT_EQ(place("Corner"), (Rectangle{395, 344, 100, 50}));
    // The anchor spans the lower edge, so a width of 0 means no more than the sheet's own 1000.
    // The bar's middle lies on that edge, which puts half of its 60 below it: -400 - 30.
    EXPECT_EQ(place("Bar"), (Rectangle{-500, -430, 1000, 60}));
    // Positions add up through the group: 7 + 1 and 8 + 2.
    EXPECT_EQ(place("Group/Moved").Centre(), Vector2(8, 10));
}

TEST_F(BuildTest, SaysWhatIsWrongAndWhere) {
    Write("data/small.yaml", "type: house.Prices\n");
    Write("templates/yard.yaml", "Bell: { house.Bell: }\n");
    // Texts for `wrong.yaml`, with a part of the first problem that each must bring. The first
    // begins with an empty line so that the line number in the problem is put to the test. `small`
    // and `yard` are sound and serve as the near misses for the suggestions.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"\nhouse.Dor: {}", "wrong.yaml:2: there is no component house.Dor (did you mean house.Door?)"},
        {"house.Door:\n  lable: Gate", "wrong.yaml:2: house.Door has no field lable (did you mean label?)"},
        {"house.Door: { color: plumm }", "there is no colour plumm"},
        {"house.Door: { prices: data/smal }", "there is no house.Prices data/smal (did you mean data/small?)"},
        {"house.Door: { prices: templates/yard }", "templates/yard is a scene.Template, which does not fit here"},
        {"house.Door: { sound: Bel }\nBell:", "wrong has no Bel (did you mean Bell?)"},
        {"house.Door: { sound: Bell }\nBell:", "Bell has no component that fits here, such as house.Bell"},
        {"house.Door: { sound: ../Bell }", "../Bell leads out of the template"},
        {"house.Door: { opened: . Rin }\nhouse.Bell:", "wrong has no operation Rin (did you mean Ring?)"},
        {"house.Door: { opened: . Ring often }\nhouse.Bell:", "a whole number expected, found \"often\""},
        {"house.Door: { opened: . Silence 2 }\nhouse.Bell:", "Silence takes no argument"},
        {"house.Bell: { volume: loud }", "a number expected, found \"loud\""},
        {"actve: no", "an object has no actve (did you mean active?)"},
        {"layer: UIs", "there is no layer UIs (did you mean UI?)"},
        {"use: yards", "there is no template yards (did you mean yard?)"},
        {"use: wrong", "wrong would use itself"},
        {"house.Door: { room: wrong }", "a template needs itself: templates/wrong -> templates/wrong"},
        {"use: yard\nBall: remove", "there is no Ball to remove (did you mean Bell?)"},
        {"Bell:\nBell:", "wrong.yaml:2: Bell stands here a second time"},
        {"Bell: [", "wrong.yaml:"},
    };
    for (const auto& [text, problem] : cases) {
        Write("templates/wrong.yaml", text);
        const auto problems = Build();
        ASSERT_FALSE(problems.empty()) << text;
        EXPECT_THAT(problems[0], HasSubstr("content/templates/wrong.yaml:")) << text;
        EXPECT_THAT(problems[0], HasSubstr(problem)) << text;
        // No build in this test has succeeded so far, so a single file here would mean that a
        // failed build had written something.
        EXPECT_FALSE(fs::exists(output)) << text;
    }
    // The last wrong text would otherwise be the first problem in the cases that follow.
    fs::remove(folder / "content/templates/wrong.yaml");

    // The same for other kinds of files. Each one is removed after its build, so it is judged
    // alone beside `small` and `yard`.
    const std::tuple<fs::path, std::string_view, std::string_view> files[] = {
        {"data/wrong.yaml", "prices: {}", "content/data/wrong.yaml:1: \"type\" is missing"},
        {"data/wrong.yaml", "type: house.Prices\nmood: Angry", "content/data/wrong.yaml:2: there is no value Angry"},
        {"data/windows.yaml",
         "type: house.WindowsBundlesBundlesConfig\nwindow_references_array: [{ type: 3 }, { type: 3 }]",
         "window type 3 is listed twice"},
        {"data/windows.yaml", "type: house.WindowsBundlesBundlesConfig", "the Default canvas is missing"},
        {"data/cameras.yaml", "type: house.RenderPipelineObject\ncamera_contexts: [{ culling: 257 }, { culling: 0 }]",
         "the camera for the UI is missing"},
        {"data/small.assets.yaml", "x: { type: house.Door }", "there is no type of data asset house.Door"},
        {"data/small.yml", "", "content/data/small.yml:1: a file of this kind has no meaning here"},
        {"art/wrong.svg", "<svg viewBox=\"0 0 8 8\"><text>1</text></svg>",
         "content/art/wrong.svg:1: a drawing may not hold text"},
        {"data/wrong.yaml", "type: house.Prices\nrewards_of: configs/no.json", "wrong.yaml:2: there is no file"},
        {"art/wrong.svg", "<svg width=\"8\"/>", "needs a viewBox"},
        {"configs/wrong.json", "{\"a\" 1}", "content/configs/wrong.json:1: "},
        {"configs/read_by_hand.json", "{\"a\": \"asset:art/none\"}", "there is no asset art/none"},
        {"configs/pary.json", "{}",
         "content/configs/pary.json:1: src/game/composition/config_records.cpp names no record"},
        {"configs/party.json", "{\n\"tea\": []}", "party.json:2: the game reads no key tea here (did you mean teas?)"},
        {"configs/party.json", "{\"teas\": [{\"mood\": 4, \"sugar\": 2},\n{\"nam\": \"mint\"}]}",
         "party.json:2: the game reads no key nam here (did you mean name?)"},
        {"configs/party.json", "{\"by_guest\": {\"Ann\": {\"shugar\": 1}}}",
         "no key shugar here (did you mean sugar?)"},
        {"music/new.yaml", "type: house.Prices", "music/new is in no bundle"},
        {"resources/Prices.yaml", "type: house.Prices\nother: data/small", "whose bundle data may not be there yet"},
        {"texts/German.yaml", "Shop: { Fre: x }",
         "content/texts/German.yaml:1: Shop/Fre is not among the English texts"},
    };
    for (const auto& [file, text, problem] : files) {
        Write(file, text);
        const auto problems = Build();
        ASSERT_FALSE(problems.empty()) << problem;
        EXPECT_THAT(problems[0], HasSubstr(problem));
        fs::remove(folder / "content" / file);
    }
    // With the wrong files gone the content is good, so the problems above came from those files
    // and not from what they stood beside.
    EXPECT_THAT(Build(), IsEmpty());
}

TEST_F(BuildTest, ListsEachWindowThatHasWhatItsViewNeeds) {
    Write("data/windows.yaml",
          "type: house.WindowsBundlesBundlesConfig\ncanvas_references_array: [{ canvas_type: 0 }]");
    // This template has no `WindowModelHolder`, so it is no window: it needs no view and does not
    // get into the list.
    Write("templates/windows/card.yaml", "at: 0 0");
    const std::tuple<std::string, std::string, std::string_view> wrong[] = {
        {"quit_game", "", "quit_game.yaml:1: a window needs a view"},
        {"quit_game", "house.QuitView: {}", "quit_game.yaml:2: house.QuitView needs its quit"},
        {"quit_gam", "house.QuitView: { quit: ~ }", "quit_gam.yaml:1: there is no value QuitGam"}};
    for (const auto& [name, view, problem] : wrong) {
        Write("templates/windows/" + name + ".yaml", "house.WindowModelHolder:\n" + view);
        // Matches the whole list, so one mistake may not bring further problems with it.
        EXPECT_THAT(Build(), testing::ElementsAre(HasSubstr(problem)));
        fs::remove(folder / "content/templates/windows" / (name + ".yaml"));
    }
    Write("templates/windows/quit_game.yaml", "house.WindowModelHolder:\nhouse.QuitView: { quit: . }");
    ASSERT_THAT(Build(), IsEmpty());
    assets::Assets assets(output);
    const auto data = assets.Open(FileOf("data"));
    const auto config = std::dynamic_pointer_cast<WindowsBundlesBundlesConfig>(data->Load(Md5("asset:data/windows")));
    // The single entry was added by the build, as the file itself has no windows.
    ASSERT_EQ(config->windows.size(), 1u);
    EXPECT_EQ(config->windows[0].type, WindowType::QuitGame);
    EXPECT_EQ(config->windows[0].resource, "templates/windows/quit_game");
}

TEST_F(BuildTest, SameContentGivesSameBytes) {
    Write("art/dot.svg", "<svg viewBox=\"0 0 8 8\"><circle cx=\"4\" cy=\"4\" r=\"4\"/></svg>");
    Write("data/small.yaml", "type: house.Prices\nprices: { tea: 2 }\n");
    ASSERT_THAT(Build(), IsEmpty());
    // The file name is made from the content, so comparing the paths also compares the bytes.
    const std::string packaged = FileOf("packaged"), data = FileOf("data");
    const std::string bytes = ReadFile(data);
    EXPECT_EQ(fs::path(data).filename(), Sha256(bytes).substr(0, 32));
    // Without this the second build could leave the old files where they are, and nothing would be
    // proved.
    fs::remove_all(output);
    ASSERT_THAT(Build(), IsEmpty());
    EXPECT_EQ(FileOf("packaged"), packaged);
    EXPECT_EQ(ReadFile(data), bytes);

    Write("data/small.yaml", "type: house.Prices\nprices: { tea: 3 }\n");
    // Built over the output of the build before: the bundle that did not change keeps its file,
    // and the other gets a new one while its old one is cleared away.
    ASSERT_THAT(Build(), IsEmpty());
    EXPECT_EQ(FileOf("packaged"), packaged);
    EXPECT_NE(FileOf("data"), data);
    EXPECT_FALSE(fs::exists(data));
}

TEST_F(BuildTest, BundlesNameAllThatTheyNeed) {
    // `c` takes the folder `data` except for what other bundles list by path, so `data/a`,
    // `data/b` and `data/far` do not end up in it.
    Write("bundles.yaml",
          "packaged: [resources]\n"
          "internal: { a: [data/a], b: [data/b], c: [data] }\n"
          "external: { far: [data/far] }\n");
    Write("data/a.yaml", "type: house.Prices\nother: data/b\n");
    Write("data/b.yaml", "type: house.Prices\nother: data/c\n");
    Write("data/c.yaml", "type: house.Prices\n");
    Write("data/far.yaml", "type: house.Prices\nother: data/a\n");
    ASSERT_THAT(Build(), IsEmpty());

    const Value manifest = ReadJson(ReadFile(output / "BundleResources/manifest.json"));
    // The pointers lead into `manifest`, which therefore has to stay in place as long as the map
    // is used.
    std::map<std::string, const Dictionary*> bundles;
    for (const Value& bundle : manifest.As<Dictionary>().Find("bundles")->As<List>())
        bundles[bundle.As<Dictionary>().Find("BundleName")->As<std::string>()] = &bundle.As<Dictionary>();
    const auto dependencies = [&](const std::string& name) {
        return bundles.at(name)->Find("Dependencies")->As<List>();
    };
    const Value a = Md5("bundle:a"), b = Md5("bundle:b"), c = Md5("bundle:c");
    // Only `data/b` is named in `data/a`, but that one needs `data/c`. The manifest lists the
    // whole chain, so a loader need not look further.
    EXPECT_THAT(dependencies("a"), ElementsAre(b, c));
    EXPECT_THAT(dependencies("far"), ElementsAre(a, b, c));
    EXPECT_THAT(dependencies("c"), IsEmpty());
    // An external bundle is marked as such in the manifest and lies in a folder of its own,
    // outside `BundleResources`.
    EXPECT_EQ(*bundles.at("far")->Find("DownloadType"), Value(2));
    EXPECT_TRUE(fs::exists(output / "external" / bundles.at("far")->Find("Hash")->As<std::string>()));

    // An internal bundle may not rely on an external one, which may still have to be fetched. The
    // other direction, from `far` to `a`, was accepted above.
    Write("data/c.yaml", "type: house.Prices\nother: data/far\n");
    EXPECT_THAT(Build(), ElementsAre(HasSubstr("data/c (c) needs data/far, whose bundle far may not be there yet")));
}

TEST_F(BuildTest, ResourcesAreFoundByPath) {
    // The two assets refer to each other, so the loader must know an asset before it has finished
    // what that asset points to.
    Write("resources/Configs/B.yaml", "type: house.Prices\nother: resources/Configs/A\n");
    Write("resources/Configs/A.yaml", "type: house.Prices\nother: resources/Configs/B\nprices: { tea: 1 }\n");
    Write("resources/Configs/Deeper/C.yaml", "type: house.Prices\n");
    Write("resources/Note.txt", "hello");
    Write("resources/Entry.yaml", "Child:\n");
    Write("configs/party.json", R"({"by_guest": {"Ann": {"name": "mint"}}, "cakes": ["plum"]})");
    Write("texts/English.yaml", "Shop: { Free: Free, Count: \"{count} left\" }");
    Write("texts/German.yaml", "Shop: { Count: \"noch {count}\" }");
    ASSERT_THAT(Build(), IsEmpty());

    assets::Assets assets(output);
    const auto a = assets.Resource<Prices>("Configs/A");
    ASSERT_TRUE(a);
    // Asking again gives the same object, not a second copy.
    EXPECT_EQ(a, assets.Resource<Prices>("Configs/A"));
    ASSERT_TRUE(a->other);
    EXPECT_EQ(a->other->other, a);
    // Takes the assets of that folder and leaves out `Deeper/C`, which lies one folder below.
    EXPECT_THAT(assets.ResourcesIn<Prices>("Configs"), ElementsAre(a, a->other));
    // Two shared pointers that hold each other would never be freed, so the circle is opened by
    // hand.
    a->other = nullptr;
    EXPECT_EQ(assets.Resource<assets::TextAsset>("Note")->text, "hello");
    EXPECT_THAT(assets.Resource<assets::TextAsset>("ExternalConfigs/party")->text, HasSubstr("mint"));
    EXPECT_TRUE(assets.Resource<scene::Template>("Entry"));
    const auto& german = assets.Resource<assets::TableAsset>("Texts/German")->entries;
    // The German file has no such text, so the build filled in the English one. `Shop/Count` is
    // there in German and stays.
    EXPECT_EQ(*german.Find("Shop/Free"), Value("Free"));
    EXPECT_EQ(*german.Find("Shop/Count"), Value("noch {count}"));
    EXPECT_FALSE(assets.Resource("Configs/None"));
    // An asset of another type is treated like a missing one and gives null.
    EXPECT_FALSE(assets.Resource<assets::TextAsset>("Configs/A"));
}

TEST_F(BuildTest, ResourcesBecomeServices) {
    Write("resources/Prices.yaml", "type: house.Prices\n");
    Write("resources/Tower.yaml", "Child:\n");
    ASSERT_THAT(Build(), IsEmpty());

    assets::Assets assets(output);
    scene::World world;
    Container services;
    // The component is registered in a template that is copied into a world, and the container has
    // to know which one.
    services.AddExisting(world);
    assets::RegisterDataAssetResource<Prices>(services, assets, "Prices");
    EXPECT_EQ(&services.Get<Prices>(), assets.Resource("Prices").get());
    assets::RegisterComponentInNewTemplateResource<Bell>(services, assets, "Tower").As<ISounding>();
    // Takes away whatever is in the world by now. The tower found after it was therefore made at
    // the first `Get` and not while registering.
    world.Clear();
    // `Tower` has no bell of its own in the file, so the component was added to the new object.
    EXPECT_EQ(&services.Get<ISounding>(), world.FindRoot("Tower")->Get<Bell>());

    // Returns the message of a `StateError`, or nothing if none is thrown. Other exceptions pass
    // through and fail the test.
    const auto failure = [&](const auto& add) -> std::string {
        try {
            add();
        } catch (const StateError& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_EQ(failure([&] { assets::RegisterDataAssetResource<Prices>(services, assets, "None"); }),
              "Container registration failed: data 'Prices' asset not found with path 'None'!");
    // The asset exists but has another type, and the message names the type that was asked for,
    // without its namespace.
    EXPECT_EQ(failure([&] { assets::RegisterDataAssetResource<CommonBundlesModel>(services, assets, "Prices"); }),
              "Container registration failed: wrong data asset type 'CommonBundlesModel'!");
}

TEST_F(BuildTest, TextsAreInThePlayersLanguage) {
    Write("texts/English.yaml", "Shop: { Count: \"{count} for {name}\", Tea: tea }");
    Write("texts/German.yaml", "Shop: { Count: \"{count} für {name}\", Tea: Tee }");
    Write("templates/sign.yaml", "ui.Text: { text: \"\" }\ntexts.LocalizedText: { term: Shop/Count }\n");
    ASSERT_THAT(Build(), IsEmpty());

    assets::Assets assets(output);
    const auto rooms = assets.Open(FileOf("rooms"));
    scene::World world;
    auto& texts = world.Part<texts::Texts>();
    texts.Load(assets);
    EXPECT_THAT(texts.Languages(), ElementsAre("English", "German"));
    ASSERT_TRUE(texts.SetLanguage("English"));
    scene::SceneObject& sign = *world.Copy(dynamic_cast<scene::Template&>(*rooms->Load(Md5("asset:templates/sign"))));
    auto& label = *sign.Get<texts::LocalizedText>();
    const auto shown = [&] { return sign.Get<ui::Text>()->Content(); };
    // Gaps without a value stay in sight.
    EXPECT_EQ(shown(), "{count} for {name}");
    EXPECT_THAT(label.Gaps(), ElementsAre("count", "name"));
    label.SetValue("count", "3");
    // A value that is itself the name of a text is replaced by that text, so "Shop/Tea" becomes
    // "tea". The "3" is no such name and is shown as it is.
    label.SetValue("name", "Shop/Tea");
    EXPECT_EQ(shown(), "3 for tea");
    EXPECT_TRUE(texts.SetLanguage("German"));
    // The values are looked up again with the new language, so both the sentence and the tea
    // inside it change without another call.
    EXPECT_EQ(shown(), "3 für Tee");
    // An unknown language is refused.
    EXPECT_FALSE(texts.SetLanguage("Latin"));

    // The build compares the term with the texts, so a slip is found before any player sees it.
    Write("templates/sign.yaml", "texts.LocalizedText: { term: Shop/Cuont }\n");
    EXPECT_THAT(Build(), ElementsAre(HasSubstr("content/templates/sign.yaml:1: there is no text Shop/Cuont")));
}

TEST_F(BuildTest, ReferencesThatAreFollowedLaterNeedNoBundle) {
    Write("bundles.yaml",
          "packaged: [resources]\n"
          "internal: { rooms: [templates], data: [data] }\n"
          "external: { far: [data/far] }\n"
          "packs: { Common: [far] }\n");
    Write("templates/gate.yaml", "");
    Write("data/small.yaml", "type: house.Prices\n");
    Write("data/far.yaml", "type: house.Prices\nother: data/small\n");
    // This packaged asset names things in an internal and an external bundle. As an ordinary
    // pointer that would be a problem, but here the build stores just the guid.
    Write("resources/Start.yaml", "type: house.CommonBundlesModel\nstart: gate\ndata: data/far\n");
    ASSERT_THAT(Build(), IsEmpty());

    assets::Assets assets(output);
    const auto start = assets.Resource<CommonBundlesModel>("Start");
    ASSERT_TRUE(start);
    EXPECT_EQ(start->start.Guid(), Md5("asset:templates/gate"));
    EXPECT_EQ(start->data.Guid(), Md5("asset:data/far"));
    // Nobody wrote this asset. The build makes it at this fixed path from the `packs` in
    // `bundles.yaml`.
    const auto packs = assets.Resource<CommonBundlesModel>("Configs/BundleConfigs/CommonBundlesModel");
    ASSERT_TRUE(packs);
    ASSERT_EQ(packs->packs.size(), 1u);
    EXPECT_EQ(packs->packs[0].name, "Common");
    // With what its bundles need.
    ASSERT_EQ(packs->packs[0].bundles.size(), 2u);
    // The pack lists `far` alone. Its asset needs `data/small`, so the bundle `data` is added, and
    // it stands before the one that needs it.
    EXPECT_EQ(packs->packs[0].bundles[0].Guid(), Md5("bundle:data"));
    EXPECT_EQ(packs->packs[0].bundles[1].Guid(), Md5("bundle:far"));
}

TEST_F(BuildTest, MaterialsBringShaderAndValues) {
    Write("bundles.yaml", "packaged: [art, shaders, materials]\n");
    Write("colours.yaml", "plum: \"#FF0000\"\n");
    Write("art/left.svg", "<svg viewBox=\"0 0 8 8\"/>");
    // The value at the top is the shader's default, and the material replaces the 0.5 with 2.
    Write("shaders/wave.shader", "_Power: 0.5\n--- paint\nvec4 Paint() { return color * _Power; }\n");
    Write("materials/sea.yaml",
          "shader: wave\n_Power: 2\n_Size: [1, 2]\n_Tint: plum\n_Noise: left\nkeywords: [CALM]\n");
    ASSERT_THAT(Build(), IsEmpty());

    assets::Assets assets(output);
    // The packaged bundles are there from the start, so the asset is found without opening a file
    // first.
    const auto sea = std::dynamic_pointer_cast<graphics::Material>(assets.FindAsset(Md5("asset:materials/sea")));
    ASSERT_TRUE(sea);
    EXPECT_EQ(sea->shader, assets.FindAsset(Md5("asset:shaders/wave")));
    EXPECT_THAT(sea->keywords, ElementsAre("CALM"));
    EXPECT_EQ(sea->values.Get<float>("_Power"), 2);
    // Shorter lists are filled up with zeros to four numbers.
    EXPECT_EQ(sea->values.Get<Vector4>("_Size"), Vector4(1, 2, 0, 0));
    // The name is looked up in `colours.yaml`, and #FF0000 without an alpha is opaque red.
    EXPECT_EQ(sea->values.Get<Vector4>("_Tint"), Vector4(1, 0, 0, 1));
    // Drawings are gathered on a common sheet, so the material refers to the atlas of its bundle
    // and not to a texture called `left`.
    EXPECT_EQ(sea->values.Get<graphics::PlacedTexture>("_Noise").texture,
              assets.FindAsset(Md5("asset:atlas/packaged/0")));

    Write("shaders/wave.shader", "blend: often\n--- paint\n");
    EXPECT_THAT(Build(), ElementsAre(HasSubstr("content/shaders/wave.shader:1: ")));
}

TEST_F(BuildTest, LoadedAssetsAreSharedUntilUnloaded) {
    // One file gives two assets. The part has the guid of the main one with "#winter" after it.
    Write("data/skins.yaml", "type: house.Prices\nparts: { winter: { type: house.Prices, mood: Merry } }\n");
    ASSERT_THAT(Build(), IsEmpty());
    const std::string guid = Md5("asset:data/skins");

    assets::Assets assets(output);
    const LogCapture log;
    const auto bundle = assets.Open(FileOf("data"));
    // Opening the same file again gives the bundle that is open already, so its assets are not
    // loaded twice.
    EXPECT_EQ(assets.Open(FileOf("data")), bundle);
    EXPECT_THAT(bundle->AssetGuids(), ElementsAre(guid, guid + "#winter"));
    const auto first = bundle->Load(guid);
    EXPECT_EQ(bundle->Load(guid), first);
    EXPECT_THAT(bundle->LoadWithParts(guid), ElementsAre(first, bundle->Load(guid + "#winter")));
    // Kills the object although `first` still holds it. Whoever keeps a pointer to an asset has to
    // ask `IsDead`, and the next `Load` makes a new object.
    bundle->Unload(guid);
    EXPECT_TRUE(first->IsDead());
    const auto second = bundle->Load(guid);
    EXPECT_NE(second, first);
    EXPECT_THAT(log.Lines(), IsEmpty());

    // After this the bundle gives out nothing more, but what it loaded before lives on.
    bundle->Close(assets::Bundle::Loaded::StaysUsable);
    EXPECT_FALSE(second->IsDead());
    EXPECT_FALSE(bundle->Load(guid));
    const auto again = assets.Open(FileOf("data"));
    const auto third = again->Load(guid);
    // The bundle opened anew knows nothing of the object that outlived the old one, so there are
    // two of them for a while.
    EXPECT_NE(third, second);
    // The other way to close: the loaded assets die with the bundle.
    again->Close(assets::Bundle::Loaded::Dies);
    EXPECT_TRUE(third->IsDead());
    EXPECT_EQ(log.Count(LogChannel::Error), 1);
}

TEST_F(BuildTest, DamagedBundlesAreNotOpened) {
    Write("data/small.yaml", "type: house.Prices\n");
    ASSERT_THAT(Build(), IsEmpty());
    const std::string bytes = ReadFile(FileOf("data"));
    assets::Assets assets(output);
    const LogCapture log;
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        std::string damaged = bytes;
        // Exclusive or with a number other than zero changes the byte whatever it was, so no round
        // tests an undamaged file.
        damaged[i] = char(damaged[i] ^ 0x55);
        WriteFile(folder / "damaged", damaged);
        // Some damage may show only in the asset itself, so a bundle that does open is asked for
        // it, and that must not crash either.
        if (const auto bundle = assets.Open(folder / "damaged")) bundle->Load(Md5("asset:data/small"));
    }
    EXPECT_FALSE(assets.Open(folder / "none"));
    // At least half of the damaged files have to be noticed and reported, not merely survived.
    EXPECT_GT(log.Count(LogChannel::Error), int(bytes.size()) / 2);
}

} // namespace
} // namespace build_content::house
