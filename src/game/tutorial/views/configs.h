// What a visual step shows, as a lesson describes it. Elements are named by the ids under which their window has
// registered them, or by that of a proxy of the same step. Delays are seconds of game time.
#pragma once

#include "engine/animation/curve.h"
#include "engine/data/type.h"
#include "game/window_layer/placement/rectangles.h"

namespace tutorial::views {

using engine::Vector2;
using engine::Vector3;
using window_layer::placement::RectTransformCornerTypes;

NAMED_ENUM(TutorialGraphMaskType, std::int32_t, Soft, Hard)
NAMED_ENUM(MaskElementShape, std::int32_t, Undefined, Square, Circle, SquareRounded, SquareRoundedSmall)
NAMED_ENUM(MessageBoxType, std::int32_t, Box, BoxWithButton)
NAMED_ENUM(BubbleOrientation, std::int32_t, TopLeft, TopCenter, TopRight, BottomLeft, BottomCenter, BottomRight)
// The states of the hand's animator have the same names.
NAMED_ENUM(TutorialGraphHandAnimationType, std::int32_t, Undefined, Tap, LongTap, TapAndReleaseLoop, ZoomIn, ZoomOut)
NAMED_ENUM(TutorialGraphHandVisualType, std::int32_t, Hand, Arrow)

// What stands before the keys of a step's bubble and of a message box's button.
constexpr std::string_view terms_prefix = "Tutorials/";

// An element that lies where the location camera shows an object of the board or the map.
struct TutorialElementProxyConfig {
    std::string parent_element_id;
    std::string proxy_element_id;
    Vector2 size;

    // A member without a line here is not part of the type's description, so a new field needs
    // both its declaration and its line.
    static void Describe(auto& type) {
        type.Field("parent_element_id", &TutorialElementProxyConfig::parent_element_id);
        type.Field("proxy_element_id", &TutorialElementProxyConfig::proxy_element_id);
        type.Field("size", &TutorialElementProxyConfig::size);
    }
};

// A hole in the blackout. Soft holes take only the shape from it.
struct TutorialMaskConfig {
    // A soft mask tells only Circle from the rest: both rounded squares are drawn as plain ones.
    // With Undefined it throws an `ArgumentError` while its view is being initialized.
    MaskElementShape mask_type = MaskElementShape::Square;
    std::string masked_element_id;
    // Hard masks multiply width and height separately: a target of 100 by 40 with {1.5, 2} gives
    // 150 by 80. A circle then takes the larger side for both, here 150. Soft masks measure the
    // target alone.
    Vector2 size_multiplier = {1, 1};
    // Without it a hard hole keeps the target's own pivot, which need not be the centre, and
    // custom_pivot is not read.
    bool use_custom_pivot = false;
    // Replaces the target's pivot while the position and the size stay, so a difference between
    // the two pivots shifts the hole against its target.
    Vector2 custom_pivot = {0.5f, 0.5f};

    static void Describe(auto& type) {
        type.Field("mask_type", &TutorialMaskConfig::mask_type);
        type.Field("masked_element_id", &TutorialMaskConfig::masked_element_id);
        type.Field("size_multiplier", &TutorialMaskConfig::size_multiplier);
        type.Field("use_custom_pivot", &TutorialMaskConfig::use_custom_pivot);
        type.Field("custom_pivot", &TutorialMaskConfig::custom_pivot);
    }
};

// An element that is drawn above the blackout.
struct TutorialHighlightedElementConfig {
    std::string element_id;

    static void Describe(auto& type) { type.Field("element_id", &TutorialHighlightedElementConfig::element_id); }
};

struct TutorialHandConfig {
    TutorialGraphHandVisualType visual_type = TutorialGraphHandVisualType::Hand;
    std::string touch_element_id;
    float delay = 0;
    // Euler angles, in degrees.
    Vector3 rotation;
    // Set as the hand's local scale in place of the template's, not multiplied with it, so {1, 1,
    // 1} means no scaling rather than the template's size.
    Vector3 scale = {1, 1, 1};
    // Serves both ends of a slide: the hand starts at this corner of the first element and goes to
    // the same corner of the second.
    RectTransformCornerTypes point_element_corner = RectTransformCornerTypes::Center;
    // With Undefined the hand is still placed over its element, but HandView logs an error and
    // neither animates nor slides it.
    TutorialGraphHandAnimationType animation_type = TutorialGraphHandAnimationType::Tap;

    static void Describe(auto& type) {
        type.Field("visual_type", &TutorialHandConfig::visual_type);
        type.Field("touch_element_id", &TutorialHandConfig::touch_element_id);
        type.Field("delay", &TutorialHandConfig::delay);
        type.Field("rotation", &TutorialHandConfig::rotation);
        type.Field("scale", &TutorialHandConfig::scale);
        type.Field("point_element_corner", &TutorialHandConfig::point_element_corner);
        type.Field("animation_type", &TutorialHandConfig::animation_type);
    }
};

struct TutorialHandMoveConfig {
    std::string to_element_id;
    // Waited before each slide, so a looping hand pauses for it again on each pass. The hand's
    // animation has already been started by then.
    float delay = 0;
    // World units a second; with 0 the hand jumps.
    float speed = 0;
    // Changes the pace within a slide and not its length, which is distance divided by speed: 6
    // units at a speed of 3 take 2 seconds with either a linear or a curved easing.
    engine::animation::Ease easing = engine::animation::Ease::Linear;
    // Each further pass puts the hand back over its first element, plays its animation again and
    // slides anew.
    bool looping = false;
    // Comes at the end of a pass, once the hand has begun to blend to Hide. With 0 the next pass
    // starts at once and cuts that blend short.
    float looping_delay = 0;

    static void Describe(auto& type) {
        type.Field("to_element_id", &TutorialHandMoveConfig::to_element_id);
        type.Field("delay", &TutorialHandMoveConfig::delay);
        type.Field("speed", &TutorialHandMoveConfig::speed);
        type.Field("easing", &TutorialHandMoveConfig::easing);
        type.Field("looping", &TutorialHandMoveConfig::looping);
        type.Field("looping_delay", &TutorialHandMoveConfig::looping_delay);
    }
};

struct TutorialMessageBoxConfig {
    // Without an element the box stands in the middle.
    std::string parent_element_id;
    std::string message_text_localization_key;
    MessageBoxType message_box_type = MessageBoxType::Box;
    std::string background_sprite_id;
    float delay = 0;
    bool override_box_size = false;
    Vector2 box_size;
    // Given without terms_prefix: `Next` stands for `Tutorials/Next`.
    std::string button_text_localization_key;
    Vector3 offset;
    bool override_anchors = false;
    // None of these three vectors has a starting value written here, unlike a mask's custom_pivot,
    // so a lesson that overrides the anchors should give each of them.
    Vector2 anchor_min;
    Vector2 anchor_max;
    Vector2 pivot;

    static void Describe(auto& type) {
        type.Field("parent_element_id", &TutorialMessageBoxConfig::parent_element_id);
        type.Field("message_text_localization_key", &TutorialMessageBoxConfig::message_text_localization_key);
        type.Field("message_box_type", &TutorialMessageBoxConfig::message_box_type);
        type.Field("background_sprite_id", &TutorialMessageBoxConfig::background_sprite_id);
        type.Field("delay", &TutorialMessageBoxConfig::delay);
        type.Field("override_box_size", &TutorialMessageBoxConfig::override_box_size);
        type.Field("box_size", &TutorialMessageBoxConfig::box_size);
        type.Field("button_text_localization_key", &TutorialMessageBoxConfig::button_text_localization_key);
        type.Field("offset", &TutorialMessageBoxConfig::offset);
        type.Field("override_anchors", &TutorialMessageBoxConfig::override_anchors);
        type.Field("anchor_min", &TutorialMessageBoxConfig::anchor_min);
        type.Field("anchor_max", &TutorialMessageBoxConfig::anchor_max);
        type.Field("pivot", &TutorialMessageBoxConfig::pivot);
    }
};

struct TutorialBubbleConfig {
    std::string parent_element_id;
    float delay = 0;
    bool is_pointer = true;
    // Whether the bubble lies above its element instead of below it.
    bool is_top_forced = false;
    // Given without the prefix, like the text of a message box's button: writing `Tutorials/` here
    // too would double it.
    std::string message_text_localization_key;

    static void Describe(auto& type) {
        type.Field("parent_element_id", &TutorialBubbleConfig::parent_element_id);
        type.Field("delay", &TutorialBubbleConfig::delay);
        type.Field("is_pointer", &TutorialBubbleConfig::is_pointer);
        type.Field("is_top_forced", &TutorialBubbleConfig::is_top_forced);
        type.Field("message_text_localization_key", &TutorialBubbleConfig::message_text_localization_key);
    }
};

struct TutorialTapToContinueConfig {
    bool show_text = true;
    float delay = 0;
    Vector3 offset;

    static void Describe(auto& type) {
        type.Field("show_text", &TutorialTapToContinueConfig::show_text);
        type.Field("delay", &TutorialTapToContinueConfig::delay);
        type.Field("offset", &TutorialTapToContinueConfig::offset);
    }
};

struct TutorialButtonSkipConfig {
    float delay = 0;

    static void Describe(auto& type) { type.Field("delay", &TutorialButtonSkipConfig::delay); }
};

// Most optional parts are a flag with a config beside it. The configs are plain values and exist
// even when their flags are off, so a filled config does not tell whether its part is shown: ask
// the flag.
struct TutorialVisualStepConfig {
    bool blackout = false;
    std::vector<TutorialElementProxyConfig> element_proxies;
    TutorialGraphMaskType mask_type = TutorialGraphMaskType::Soft;
    float mask_delay = 0;
    // The order counts for soft masks: a square 300 wide followed by one 100 wide leaves both at
    // the size of the second. So does the number: if the soft holder has no view for that many
    // holes or more, showing them throws.
    std::vector<TutorialMaskConfig> masked_elements;
    std::vector<TutorialHighlightedElementConfig> highlighted_elements;
    // A press on one of these completes the step.
    std::vector<std::string> target_click_elements;
    // These elements still receive touches and drags.
    std::vector<std::string> pointer_event_handler_elements;
    bool show_hand = false;
    TutorialHandConfig hand_config;
    bool move_hand = false;
    TutorialHandMoveConfig move_config;
    bool show_message_box = false;
    TutorialMessageBoxConfig message_box_config;
    bool show_bubble = false;
    TutorialBubbleConfig bubble_config;
    bool tap_to_continue = false;
    TutorialTapToContinueConfig tap_to_continue_config;
    bool skip_steps = false;
    TutorialButtonSkipConfig button_skip_config;
    // Whether touches reach nothing but the targets.
    bool block_ray_cast = true;

    static void Describe(auto& type) {
        type.Field("blackout", &TutorialVisualStepConfig::blackout);
        type.Field("element_proxies", &TutorialVisualStepConfig::element_proxies);
        type.Field("mask_type", &TutorialVisualStepConfig::mask_type);
        type.Field("mask_delay", &TutorialVisualStepConfig::mask_delay);
        type.Field("masked_elements", &TutorialVisualStepConfig::masked_elements);
        type.Field("highlighted_elements", &TutorialVisualStepConfig::highlighted_elements);
        type.Field("target_click_elements", &TutorialVisualStepConfig::target_click_elements);
        type.Field("pointer_event_handler_elements", &TutorialVisualStepConfig::pointer_event_handler_elements);
        type.Field("show_hand", &TutorialVisualStepConfig::show_hand);
        type.Field("hand_config", &TutorialVisualStepConfig::hand_config);
        type.Field("move_hand", &TutorialVisualStepConfig::move_hand);
        type.Field("move_config", &TutorialVisualStepConfig::move_config);
        type.Field("show_message_box", &TutorialVisualStepConfig::show_message_box);
        type.Field("message_box_config", &TutorialVisualStepConfig::message_box_config);
        type.Field("show_bubble", &TutorialVisualStepConfig::show_bubble);
        type.Field("bubble_config", &TutorialVisualStepConfig::bubble_config);
        type.Field("tap_to_continue", &TutorialVisualStepConfig::tap_to_continue);
        type.Field("tap_to_continue_config", &TutorialVisualStepConfig::tap_to_continue_config);
        type.Field("skip_steps", &TutorialVisualStepConfig::skip_steps);
        type.Field("button_skip_config", &TutorialVisualStepConfig::button_skip_config);
        type.Field("block_ray_cast", &TutorialVisualStepConfig::block_ray_cast);
    }
};

struct TutorialCharacterConfig {
    // The key under which the view of the characters holds this one, so two characters shown at
    // the same time need different ids. A bubble names its character by it.
    std::string id;
    // Apart from the id, so that two figures made from one template can be shown together.
    std::string template_id;
    Vector2 position;
    bool look_to_the_right = false;
    bool show_first = false;
    // The blackout is not counted per character. If A came with it and B without, taking away B
    // ends it while A is still there.
    bool blackout = false;

    static void Describe(auto& type) {
        type.Field("id", &TutorialCharacterConfig::id);
        type.Field("template_id", &TutorialCharacterConfig::template_id);
        type.Field("position", &TutorialCharacterConfig::position);
        type.Field("look_to_the_right", &TutorialCharacterConfig::look_to_the_right);
        type.Field("show_first", &TutorialCharacterConfig::show_first);
        type.Field("blackout", &TutorialCharacterConfig::blackout);
    }
};

struct TutorialCharacterBubbleConfig {
    // Also the key under which the bubble itself is held, so a character has at most one bubble at
    // a time.
    std::string character_id;
    BubbleOrientation bubble_orientation = BubbleOrientation::TopLeft;
    bool show_hand = false;
    std::string localization_key;

    static void Describe(auto& type) {
        type.Field("character_id", &TutorialCharacterBubbleConfig::character_id);
        type.Field("bubble_orientation", &TutorialCharacterBubbleConfig::bubble_orientation);
        type.Field("show_hand", &TutorialCharacterBubbleConfig::show_hand);
        type.Field("localization_key", &TutorialCharacterBubbleConfig::localization_key);
    }
};

} // namespace tutorial::views
