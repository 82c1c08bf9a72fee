/*
 * Adds the component types of the user interface to a `TypeList` in four groups: placement, canvas
 * and masks, then pictures and text, then controls, then layouts.
 */
#include "engine/ui/room.h"

#include "engine/ui/canvas.h"
#include "engine/ui/control.h"
#include "engine/ui/image.h"
#include "engine/ui/layout_groups.h"
#include "engine/ui/scroll.h"
#include "engine/ui/text.h"

namespace engine::ui {

void RegisterTypes(TypeList& types) {
    types.Add<RectTransform, Canvas, CanvasScaler, GraphicRaycaster, CanvasGroup, Mask, RectMask>();
    types.Add<Image, RawImage, Text>();
    types.Add<Button, Toggle, ToggleGroup, Slider, ScrollRect>();
    types.Add<HorizontalLayout, VerticalLayout, GridLayout, LayoutElement, ContentSizeFitter, AspectKeeper>();
}

} // namespace engine::ui
