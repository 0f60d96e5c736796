import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GuiWidget } from "@halvane/shared/model/gui";
import Phaser from "phaser";
import { recordsOf } from "../../core/project-records";
import { colorToNumber } from "../../visual/screen/colors";
import { type HudBindingSource, resolveBindingFraction } from "../hud-bindings";
import { slicedImage } from "./sliced-image";
import type { WidgetObject } from "./widget-context";

interface Gauge {
  object: WidgetObject;
  refresh(source: HudBindingSource): void;
}

interface Region {
  x: number;
  y: number;
  width: number;
  height: number;
}

const TROUGH = { framed: 0x303030, skinned: 0x383838, plain: 0x10151f } as const;

const EDGE_COLOR = "#d9aa55";
/**
 * The stripes of a plain bar from top to bottom. `end` is a fraction of the bar's height; the other values adjust its
 * color.
 */
const SHEEN = [
  { end: 0.2, saturation: 0.55, brightness: 1.2 },
  { end: 0.5, saturation: 1.25, brightness: 1 },
  { end: 0.85, saturation: 1.6, brightness: 0.84 },
  { end: 1, saturation: 1.8, brightness: 0.6 },
] as const;

/** Creates a bar that shows its binding's value: with the theme's frame, with its picture, or plain. */
export function createGauge(scene: Phaser.Scene, widget: GuiWidget, bundle: ProjectBundle): Gauge {
  const { visualTheme } = bundle;
  const skin = widget.type === "hp-bar" ? visualTheme?.hpBarAssetId : visualTheme?.mpBarAssetId;
  const { object, show } =
    skin && scene.textures.exists(skin)
      ? skinned(scene, widget, bundle, skin)
      : plain(scene, widget, visualTheme?.accentColor ?? EDGE_COLOR);
  return {
    object,
    refresh: (source) => show(resolveBindingFraction(widget.binding, source) ?? 1),
  };
}

type Shown = { object: WidgetObject; show(fraction: number): void };

/** A tube with light from above, in a dark groove with the theme's edge color. */
function plain(scene: Phaser.Scene, { width, height, color }: GuiWidget, edgeColor: string): Shown {
  const edge = scene.add.rectangle(-2, -2, width + 4, height + 4, colorToNumber(edgeColor)).setOrigin(0);
  const groove = scene.add.rectangle(-1, -1, width + 2, height + 2, TROUGH.plain).setOrigin(0);
  const { h, s, v } = Phaser.Display.Color.HexStringToColor(color);
  let top = 0;
  const stripes = SHEEN.map(({ end, saturation, brightness }) => {
    const bottom = Math.round(height * end);
    const tone = Phaser.Display.Color.HSVToRGB(h, Math.min(1, s * saturation), Math.min(1, v * brightness));
    const stripe = scene.add.rectangle(0, top, width, bottom - top, (tone as { color: number }).color);
    top = bottom;
    return stripe.setOrigin(0);
  });
  const fill = scene.add.container(0, 0, stripes);
  return {
    object: scene.add.container(0, 0, [edge, groove, fill]),
    show: (fraction) => fill.setScale(fraction, 1),
  };
}

function skinned(scene: Phaser.Scene, widget: GuiWidget, bundle: ProjectBundle, skin: string): Shown {
  const { width, height } = widget;
  const source = scene.textures.get(skin).getSourceImage();
  const whole = { x: 0, y: 0, width: source.width, height: source.height };
  const bounds = recordsOf(bundle).assets.get(skin)?.metadata.gaugeFillBounds;
  if (!bounds || !isInside(bounds, whole)) {
    const area = { x: 0, y: 0, width, height };
    const trough = piece(scene, skin, whole, area).setTint(TROUGH.skinned);
    const fill = piece(scene, skin, whole, area);
    return {
      object: scene.add.container(0, 0, [trough, fill]),
      show: (fraction) => cropTo(fill, whole, fraction),
    };
  }
  const right = source.width - bounds.x - bounds.width;
  const bottom = source.height - bounds.y - bounds.height;
  const scale = Math.min(height / source.height, width / source.width);
  const frame = slicedImage(
    scene,
    skin,
    width,
    height,
    { left: bounds.x, right, top: bounds.y, bottom },
    scale,
  );
  const area = {
    x: bounds.x * scale,
    y: bounds.y * scale,
    width: width - (bounds.x + right) * scale,
    height: height - (bounds.y + bottom) * scale,
  };
  const trough = piece(scene, skin, bounds, area).setTint(TROUGH.framed);
  const fill = piece(scene, skin, bounds, area);
  return {
    object: scene.add.container(0, 0, [frame, trough, fill]),
    show: (fraction) => cropTo(fill, bounds, fraction),
  };
}

function isInside(part: Region, whole: Region): boolean {
  const { x, y, width, height } = part;
  return (
    x >= 0 && y >= 0 && width > 0 && height > 0 && x + width <= whole.width && y + height <= whole.height
  );
}

/** Adds a part of the picture that fills the area exactly. */
function piece(scene: Phaser.Scene, skin: string, part: Region, area: Region): Phaser.GameObjects.Image {
  const scaleX = area.width / part.width;
  const scaleY = area.height / part.height;
  return scene.add
    .image(area.x - part.x * scaleX, area.y - part.y * scaleY, skin)
    .setOrigin(0)
    .setScale(scaleX, scaleY)
    .setCrop(part.x, part.y, part.width, part.height);
}

function cropTo(fill: Phaser.GameObjects.Image, { x, y, width, height }: Region, fraction: number): void {
  fill.setVisible(fraction > 0).setCrop(x, y, width * fraction, height);
}
