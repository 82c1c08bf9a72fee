#include "engine/assets/kinds.h"

#include "engine/assets/assets.h"
#include "engine/assets/packed.h"
#include "engine/assets/template_reader.h"
#include "engine/audio/clip.h"
#include "engine/graphics/resources/material.h"
#include "engine/graphics/resources/sprite.h"
#include "engine/graphics/resources/text.h"

namespace engine::assets {

namespace {

Dictionary Fields(std::string_view bytes) { return Unpacker(bytes).TakeValue().As<Dictionary>(); }

template <class T>
std::shared_ptr<T> Needed(const Dictionary& fields, std::string_view name, ReferenceSource& assets) {
    const Value* const guid = fields.Find(name);
    auto found = std::dynamic_pointer_cast<T>(guid ? assets.FindAsset(*guid) : nullptr);
    return found ? found : throw FormatError("its " + std::string(name) + " is missing");
}

std::shared_ptr<Asset> ReadText(std::string bytes, ReferenceSource&) {
    auto text = std::make_shared<TextAsset>();
    text->text = std::move(bytes);
    return text;
}

std::shared_ptr<Asset> ReadTable(std::string bytes, ReferenceSource&) {
    auto table = std::make_shared<TableAsset>();
    table->entries = Fields(bytes);
    return table;
}

// Width, height, then the pixels.
std::shared_ptr<Asset> ReadTexture(std::string bytes, ReferenceSource&) {
    Unpacker in(bytes);
    const auto width = in.Take<std::int32_t>(), height = in.Take<std::int32_t>();
    // A few bytes can fill any size with one colour, so only this bounds the memory: twice the side of an atlas page.
    constexpr int largest = 4096;
    if (width <= 0 || height <= 0 || width > largest || height > largest) throw FormatError("no texture has this size");
    return std::make_shared<graphics::Texture>(graphics::PackedImage{width, height, std::move(bytes.erase(0, 8))});
}

std::shared_ptr<Asset> ReadSprite(std::string bytes, ReferenceSource& assets) {
    const Dictionary fields = Fields(bytes);
    const auto numbers = [&]<class T>(std::string_view name, T& numbers) {
        if (const Value* const value = fields.Find(name)) ReadValue(*value, numbers);
    };
    graphics::SpriteCut cut;
    Vector4 borders;
    numbers("place", cut.place);
    numbers("pivot", cut.pivot);
    numbers("borders", borders);
    numbers("pixels_per_unit", cut.pixels_per_unit);
    cut.borders = {borders.x, borders.y, borders.z, borders.w};
    return std::make_shared<graphics::Sprite>(Needed<graphics::Texture>(fields, "texture", assets), cut);
}

std::shared_ptr<Asset> ReadFont(std::string bytes, ReferenceSource&) {
    auto baked = graphics::ReadFont({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()});
    if (!baked) throw FormatError("the font is damaged");
    return std::make_shared<graphics::Font>(std::move(*baked));
}

std::shared_ptr<Asset> ReadShader(std::string bytes, ReferenceSource&) {
    return std::make_shared<graphics::Shader>("", bytes);
}

std::shared_ptr<Asset> ReadMaterial(std::string bytes, ReferenceSource& assets) {
    const Dictionary fields = Fields(bytes);
    auto material = std::make_shared<graphics::Material>();
    if (fields.Has("shader")) material->shader = Needed<graphics::Shader>(fields, "shader", assets);
    if (const Value* const keywords = fields.Find("keywords")) ReadValue(*keywords, material->keywords);
    const Dictionary values = fields.Find("values") ? fields.Find("values")->As<Dictionary>() : Dictionary();
    for (const auto& [key, value] : values) {
        const graphics::ValueName name(key);
        if (value.IsNumber()) {
            material->values.Set(name, float(value.ToDouble()));
        } else if (value.IsList()) {
            material->values.Set(name, FromValue<Vector4>(value));
        } else if (value.IsText() && value.As<std::string>().starts_with('#')) {
            material->values.Set(name, FromValue<Color>(value));
        } else {
            const auto sprite = Needed<graphics::Sprite>(values, key, assets);
            const Rectangle part = sprite->OuterUv();
            material->values.Set(name, graphics::PlacedTexture{sprite->Picture(), part.Corner(), part.Size()});
        }
    }
    return material;
}

std::shared_ptr<Asset> ReadTemplateFrom(std::string bytes, ReferenceSource& assets) {
    return ReadTemplate(bytes, assets);
}

// At once, from all the bytes.
template <std::shared_ptr<Asset> (*read)(std::string bytes, ReferenceSource& assets)>
std::shared_ptr<Asset> Read(FileReader file, ReferenceSource& assets) {
    return read(file(), assets);
}

std::shared_ptr<Asset> OpenSound(FileReader file, ReferenceSource&) {
    return std::make_shared<audio::Clip>(std::move(file));
}

constexpr Kind kinds[] = {
    {"assets.Text", &typeid(TextAsset), Read<ReadText>},
    {"assets.Table", &typeid(TableAsset), Read<ReadTable>},
    {"scene.Template", &typeid(scene::Template), Read<ReadTemplateFrom>},
    {"graphics.Texture", &typeid(graphics::Texture), Read<ReadTexture>},
    {"graphics.Sprite", &typeid(graphics::Sprite), Read<ReadSprite>},
    {"graphics.Font", &typeid(graphics::Font), Read<ReadFont>},
    {"graphics.Shader", &typeid(graphics::Shader), Read<ReadShader>},
    {"graphics.Material", &typeid(graphics::Material), Read<ReadMaterial>},
    {"audio.Clip", &typeid(audio::Clip), OpenSound},
};

} // namespace

std::span<const Kind> Kinds() { return kinds; }

} // namespace engine::assets
