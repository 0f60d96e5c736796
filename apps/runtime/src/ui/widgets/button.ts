import type { GuiWidget } from "@halvane/shared/model/gui";
import Phaser from "phaser";
import { colorToNumber } from "../../visual/screen/colors";
import { LETTERING } from "../letters";
import { slicedImage } from "./sliced-image";
import type { WidgetContext, WidgetObject } from "./widget-context";

const LABEL = { largest: 16, smallest: 10, leastShrinking: 0.75 } as const;
const INSET = { x: 8, y: 4 } as const;
const BORDER = { x: 24, y: 10 } as const;
const PLAIN = { color: "#d9aa55", alpha: 0.85 } as const;

/** A face with a label that always fits into it. */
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
  const label = scene.add.text(width / 2, height / 2, widget.text, {
    ...LETTERING,
    fontSize: LABEL.largest,
    color: widget.color,
    align: "center",
  });
  fitLabel(label.setOrigin(0.5), Math.max(1, width - 2 * insetX), Math.max(1, height - 2 * insetY));
  const button = scene.add.container(0, 0, [face, label]);
  const { onAction } = context;
  if (onAction && widget.action !== "none") {
    button.setInteractive(new Phaser.Geom.Rectangle(0, 0, width, height), Phaser.Geom.Rectangle.Contains);
    button.on(Phaser.Input.Events.POINTER_DOWN, () => onAction(widget));
  }
  return button;
}

/** Shrinks it a little, else breaks its lines, else shrinks it as far as it takes. */
function fitLabel(label: Phaser.GameObjects.Text, width: number, height: number): void {
  const fit = () => Math.min(1, width / Math.max(1, label.width), height / Math.max(1, label.height));
  const shrinking = fit();
  if (shrinking >= LABEL.leastShrinking) {
    label.setFontSize(Math.floor(LABEL.largest * shrinking));
    return;
  }
  label.setWordWrapWidth(width);
  for (let size: number = LABEL.largest; size >= LABEL.smallest; size -= 1) {
    label.setFontSize(size);
    if (fit() === 1) return;
  }
  label.setScale(fit());
}
