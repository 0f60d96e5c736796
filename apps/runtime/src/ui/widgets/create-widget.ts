import { type GuiWidget, parseAssetBinding } from "@halvane/shared/model/gui";
import { isolateBidi } from "@halvane/shared/text/isolate-bidi";
import type Phaser from "phaser";
import { colorToNumber } from "../../visual/screen/colors";
import { type HudBindingSource, resolveBindingText } from "../hud-bindings";
import { addLetters, letterScale, onRedrawNeeded, readableSize } from "../letters";
import { createButton } from "./button";
import { createGauge } from "./gauge";
import { slicedImage } from "./sliced-image";
import type { WidgetContext, WidgetObject } from "./widget-context";

export interface CreatedWidget {
  id: string;
  type: GuiWidget["type"];
  object: WidgetObject;
  /** Updates the widget with the current value of its binding. */
  refresh?(source: HudBindingSource): void;
}

type Drawn = Omit<CreatedWidget, "id" | "type">;

const PANEL = { thickestBorder: 24, skinAlpha: 0.93, plainAlpha: 0.9 } as const;
const NAME_BINDING = "party.controlled.name";
const TEXT = { smallest: 10, largest: 16, padding: 4 } as const;

/**
 * Draws one widget with its upper left corner at the origin. Returns undefined for a type that the game doesn't draw,
 * and for an image widget without a picture.
 */
export function createWidget(
  scene: Phaser.Scene,
  widget: GuiWidget,
  context: WidgetContext,
): CreatedWidget | undefined {
  const drawn = draw(scene, widget, context);
  return drawn && { id: widget.id, type: widget.type, ...drawn };
}

function draw(scene: Phaser.Scene, widget: GuiWidget, context: WidgetContext): Drawn | undefined {
  switch (widget.type) {
    case "panel":
      return { object: createPanel(scene, widget) };
    case "text":
      return createText(scene, widget, context);
    case "image":
      return createImage(scene, widget);
    case "button":
      return { object: createButton(scene, widget, context) };
    case "hp-bar":
    case "mp-bar":
      return createGauge(scene, widget, context.bundle);
    default:
      console.warn(
        `[widgetFactory] Widget type "${widget.type}" is not instantiated by the runtime — skipping widget "${widget.id}".`,
      );
      return undefined;
  }
}

function createPanel(scene: Phaser.Scene, { binding, width, height, color }: GuiWidget): WidgetObject {
  const assetId = parseAssetBinding(binding);
  if (!assetId || !scene.textures.exists(assetId)) {
    return scene.add.rectangle(0, 0, width, height, colorToNumber(color), PANEL.plainAlpha).setOrigin(0);
  }
  const source = scene.textures.get(assetId).getSourceImage();
  const border = Math.min(PANEL.thickestBorder, source.width / 3, source.height / 3);
  const borders = { left: border, right: border, top: border, bottom: border };
  const cornerScale = Math.min(1, width / (2 * border), height / (2 * border));
  return slicedImage(scene, assetId, width, height, borders, cornerScale).setAlpha(PANEL.skinAlpha);
}

function createText(scene: Phaser.Scene, widget: GuiWidget, { shown: scale }: WidgetContext): Drawn {
  const planned = Math.min(TEXT.largest, Math.max(TEXT.smallest, widget.height - TEXT.padding));
  const size = readableSize(planned, scale);
  const object = addLetters(scene, widget.text, size, widget.color, scale);
  // Enlarged letters grow upward, because a bar may be right below them.
  const growth = (size - planned) * letterScale(scale);
  object.setOrigin(0, object.originY + growth / object.height);
  if (!widget.binding) return { object };
  let shown: string | undefined;
  onRedrawNeeded(object, () => {
    shown = undefined;
  });
  return {
    object,
    refresh(source) {
      const text = resolveBindingText(widget.binding, source) ?? widget.text;
      if (text === shown) return;
      shown = text;
      object.setText(isolateBidi(text));
      if (widget.binding === NAME_BINDING) cutToWidth(object, text, widget.width);
    },
  };
}

/** Shortens a name that is too long, with an ellipsis. */
function cutToWidth(object: Phaser.GameObjects.Text, name: string, width: number): void {
  const letters = [...name];
  while (object.displayWidth > width && letters.length > 1) {
    letters.pop();
    object.setText(isolateBidi(`${letters.join("").trimEnd()}…`));
  }
}

function createImage(scene: Phaser.Scene, { id, binding, width, height }: GuiWidget): Drawn | undefined {
  const assetId = parseAssetBinding(binding);
  if (assetId && scene.textures.exists(assetId)) {
    return { object: scene.add.image(0, 0, assetId).setOrigin(0).setDisplaySize(width, height) };
  }
  console.warn(`[widgetFactory] Image widget "${id}" has no usable asset binding ("${binding}") — skipped.`);
  return undefined;
}
