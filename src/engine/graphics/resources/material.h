// Materials: a shader, and the values that it reads.
#pragma once

#include <string_view>
#include <variant>

#include "engine/graphics/resources/texture.h"

namespace engine::graphics {

// The name of a shader value, such as "_Alpha", stored as a number that is quick to compare. Making one takes a lookup,
// so keep those that are used often.
class ValueName {
public:
    ValueName(std::string_view name);
    ValueName(const char* name) : ValueName(std::string_view(name)) {}
    const std::string& Text() const;
    bool operator==(const ValueName&) const = default;

private:
    int number_;
};

struct PlacedTexture {
    std::shared_ptr<Texture> texture;
    Vector2 offset, scale{1, 1};
    bool operator==(const PlacedTexture&) const = default;
};

using ShaderValue = std::variant<float, Vector4, Matrix, PlacedTexture>;

// The values of shaders by name. A shader takes a value from the item that is drawn, else from its material, else its
// own default, else from `GlobalValues`.
class Values {
public:
    const ShaderValue* Find(ValueName name) const;
    void Set(ValueName name, ShaderValue value);
    void Set(ValueName name, Color c) { Set(name, Vector4{c.r, c.g, c.b, c.a}); }
    void Remove(ValueName name);
    // The value of this name; 0, black or no texture when it is not set.
    template <class T>
    T Get(ValueName name) const {
        const ShaderValue* value = Find(name);
        const T* found = value ? std::get_if<T>(value) : nullptr;
        return found ? *found : T{};
    }
    bool IsEmpty() const { return values_.empty(); }
    bool operator==(const Values&) const = default;

private:
    std::vector<std::pair<ValueName, ShaderValue>> values_;
};

// The values that every shader can read, and the keywords that are on for all shaders.
Values& GlobalValues();
std::vector<std::string>& GlobalKeywords();

// A program for the graphics card, made from a short text:
//
//     blend: one _BlendDest               source and destination: zero, one, one_minus_alpha, or a material's value
//     depth: test write                   neither when left out
//     _MainTex: white                     the values that it reads and their defaults
//     _Power: 0.5
//     _Tint: 1 1 1 0.5
//     _Time: vector                       without a default the program's value counts
//     --- paint
//     vec4 Paint() { return texture(_MainTex, uv0) * color * _Power; }
//
// Paint answers a colour multiplied by alpha. A part "--- place" with "void Place() {...}" may change what each corner
// hands on: position, color, uv0 to uv4, normal, tangent. What both parts need stands in "--- both". Keywords switch
// code (#ifdef GREY); each combination is compiled when it is first drawn.
class Shader final : public Asset {
public:
    // Throws FormatError naming the line that is wrong.
    Shader(std::string name, std::string_view text);
    ~Shader() override;

    static const std::shared_ptr<Shader>& Picture(); // "Sprites/Default"
    static const std::shared_ptr<Shader>& Letters(); // distance fields
    static const std::shared_ptr<Shader>& Solid();   // colour only: the cheapest

private:
    friend class Painter;
    struct Program;
    // A factor of the blending: 0 is zero, 1 is one, 10 is one minus the painted alpha. With `value` set, the
    // material's value of that name holds one of these numbers.
    struct Blend {
        float factor = 1;
        std::optional<ValueName> value;
    };
    enum class Kind { Number, Vector, Matrix, Texture };

    void ReadSetting(std::string_view name, std::string_view setting);
    // The compiled program for these keywords and the global ones; null when the driver refuses it.
    const Program* Prepare(const std::vector<std::string>& keywords);
    std::unique_ptr<Program> Compile(const std::vector<std::string>& keywords) const;

    std::string both_, place_, paint_;
    Blend source_{1, {}}, destination_{10, {}};
    bool tests_depth_ = false, writes_depth_ = false;
    std::vector<std::pair<ValueName, Kind>> reads_;
    Values defaults_;
    std::vector<std::unique_ptr<Program>> programs_;
};

class Material final : public Asset {
public:
    explicit Material(std::shared_ptr<Shader> shader = Shader::Picture()) : shader(std::move(shader)) {}

    std::shared_ptr<Shader> shader;
    Values values;
    std::vector<std::string> keywords;

    std::shared_ptr<Material> Copy() const;
    // The cheapest material to draw with: only the colour of the mesh, without a texture.
    static const std::shared_ptr<Material>& Plain();
};

} // namespace engine::graphics
