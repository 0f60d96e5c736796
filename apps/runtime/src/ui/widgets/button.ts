import type { GuiWidget } from "@halvane/shared/model/gui";
import Phaser from "phaser";
import { colorToNumber } from "../../visual/screen/colors";
import { addLetters, heightOfLetters, letterScale, type ShownScale } from "../letters";
import { slicedImage } from "./sliced-image";
import type { WidgetContext, WidgetObject } from "./widget-context";

const LABEL = { largest: 16, smallest: 10, leastShrinking: 0.75 } as const;
const INSET = { x: 8, y: 4 } as const;
const BORDER = { x: 24, y: 10 } as const;
const PLAIN = { color: "#d9aa55", alpha: 0.85 } as const;

interface Size {
  width: number;
  height: number;
}

/** Creates a button whose label always fits. */
export function createButton(scene: Phaser.Scene, widget: GuiWidget, context: WidgetContext): WidgetObject {
  const { width, height } = widget;
  const { visualTheme } = context.bundle;
  const skin = visualTheme?.buttonAssetId;
  let face: WidgetObject;
  let insetX: number = INSET.x;
  let insetY: number = INSET.y;
  if (skin && scene.textures.exists(skin)) {
    const source = scene.textures.get(skin).getSourceImage();
    const left = Math.min(BORDER.x, source.width / 3);
    const top = Math.min(BORDER.y, source.height / 3);
    const cornerScale = Math.min(1, height / source.height, width / (2 * left + 16));
    insetX = left * cornerScale + 4;
    insetY = top * cornerScale + 2;
    face = slicedImage(scene, skin, width, height, { left, right: left, top, bottom: top }, cornerScale);
  } else {
    const color = colorToNumber(visualTheme?.accentColor ?? PLAIN.color);
    face = scene.add.rectangle(0, 0, width, height, color, PLAIN.alpha).setOrigin(0);
  }
  const label = addLetters(scene, widget.text, LABEL.largest, widget.color, context.shown);
  label
    .setOrigin(0.5)
    .setAlign("center")
    .setPosition(width / 2, height / 2);
  const inside = { width: Math.max(1, width - 2 * insetX), height: Math.max(1, height - 2 * insetY) };
  fitLabel(label, inside, height, context.shown);
  const button = scene.add.container(0, 0, [face, label]);
  const { onAction } = context;
  if (onAction && widget.action !== "none") {
    button.setInteractive(new Phaser.Geom.Rectangle(0, 0, width, height), Phaser.Geom.Rectangle.Contains);
    button.on(Phaser.Input.Events.POINTER_DOWN, () => onAction(widget));
  }
  return button;
}

/**
 * Makes the label fit: shrinks it a little, or else wraps it. If that isn't enough, the label covers the frame and
 * shrinks as far as needed.
 */
function fitLabel(
  label: Phaser.GameObjects.Text,
  { width, height }: Size,
  wholeHeight: number,
  shown: ShownScale,
): void {
  const fit = (room: number) =>
    Math.min(1, width / Math.max(1, label.displayWidth), room / Math.max(1, heightOfLetters(label)));
  const sizeUnit = letterScale(shown);
  const shrinking = fit(height);
  if (shrinking >= LABEL.leastShrinking) {
    label.setFontSize(Math.floor(LABEL.largest * shrinking) * sizeUnit);
    return;
  }
  label.setWordWrapWidth(width * shown.x);
  for (let size: number = LABEL.largest; size >= LABEL.smallest; size -= 1) {
    label.setFontSize(size * sizeUnit);
    if (fit(height) === 1) return;
  }
  const scale = fit(wholeHeight);
  label.setScale(label.scaleX * scale, label.scaleY * scale);
}
